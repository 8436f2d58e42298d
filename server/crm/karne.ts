/*
 * Computes the agents' performance figures and serves them with the tempo board and the managers'
 * notes. performansGunlukleri fetches each agent's lists for the whole range once, runs sayilar on
 * them for the totals, then splits the same lists by day and runs sayilar again for each day. Thus
 * a day and the range follow the same rules, though people can't be added up from days. The
 * recomputation job keeps its state in the closure of karneRoutes, shared by all callers, and
 * touches no figures.
 */
import { Hono } from 'hono'
import { KOMUTA_KRITERLERI } from '../../src/crm/karne/kategori'
import type {
  AralikHaritalari,
  HesaplamaDurumu,
  KomutaNot,
  PerformansGunluk,
  PerformansGunlukListe,
} from '../../src/crm/karne/types'
import { KONUSMA_SN, cevapsizMi } from '../../src/crm/aday'
import { grupla, topla } from '../../src/shared/liste/liste'
import { bugun, gunEkle, gunFarki, gunMetni, simdiMetni } from '../../src/shared/tarih'
import { aralikOku, gecmisGun, govdeOku, gun, metin, rakam, type Aralik } from '../girdi'
import { reddet } from '../hata'
import { SORUMLUSUZ } from '../kayitSahibi'
import { rolGerekli, type Ortam } from '../kimlik'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { crmYoneticisiMi, sorumluKapsami } from './aday'
import { isler, kisi, kisiBasi, type Ardindaki } from './detay'
import { calisanlar, donusenler, yeniLeadMi } from './sayim'
import { tempoPanosu } from './tempo'

/** Leads that came longer ago than this are the old pool. */
const ESKI_HAVUZ_GUN = 30
/** How many days a recomputation gets on between two questions about it. */
const HESAP_ADIMI = 10

type Is = keyof typeof isler
/**
 * Ties each kind of work to the result type of its own function, so sayilar can read fields that
 * only some kinds have, such as bekliyor or arandi.
 */
type Isler = { [I in Is]: ReturnType<(typeof isler)[I]> }

/** Figures of any number of days, all of them lengths or sums of the lists behind them. */
function sayilar(is: Isler, adaylar: ReadonlyMap<number | null, Depo['adaylar'][number]>) {
  // Gives total, new and old, where the last two always add up to the first: five records with two
  // new leads give 5, 2 and 3. Whether a lead is new is judged at the time of the record and not
  // today.
  const kirilim = (kayitlar: Ardindaki[]): [number, number, number] => {
    const yeni = kayitlar.filter((k) => yeniLeadMi(adaylar.get(k.adayId), k.an)).length
    return [kayitlar.length, yeni, kayitlar.length - yeni]
  }
  const tur = (ad: string) => is.gelen.filter((o) => o.ek.tur === ad).length
  // Counts people and not records, so three calls to one person make one.
  const kisiler = (kayitlar: readonly Ardindaki[]) => new Set(kayitlar.map(kisi)).size
  const dusen = kisiBasi(is.dusen)
  const gelis = (durum: string) => dusen.filter((r) => r.ek.randevuDurum === durum).length
  // A conversation is an answered call of at least KONUSMA_SN seconds; shorter ones count as calls
  // but not as talks.
  const konusulan = is.cagrilar.filter((a) => !cevapsizMi(a.ek.callType!) && a.ek.duration! >= KONUSMA_SN)
  const eski = is.cagrilar.filter((a) => {
    const aday = adaylar.get(a.adayId)
    // The age is measured on the day of the call. A lead of exactly 30 days isn't old yet, and a
    // call without a known candidate is never counted as old.
    return !!aday && (gunFarki(aday.createDate, a.an) ?? 0) > ESKI_HAVUZ_GUN
  })
  const [randevuVerilen, randevuYeni, randevuEski] = kirilim(kisiBasi(is.verilen))
  // People are counted once here, while onaylananTl below sums all records: two approved entries
  // for one person add 1 to the count and both amounts to the sum.
  const [onaylananSayi, onaylananYeni, onaylananEski] = kirilim(kisiBasi(is.onayli))
  const [kesinlesmemisSayi, kesinlesmemisYeni, kesinlesmemisEski] = kirilim(kisiBasi(is.kesinlesmemis))
  // Call time is rounded once, after adding: three calls of 40 seconds make 2 minutes, where
  // rounding each call would make 3.
  return {
    gelenData: tur('GELEN_DATA'),
    devralinan: tur('DEVRALINAN'),
    tekrarGelen: is.tekrar.length,
    devirGelen: tur('DEVIR_GELEN'),
    sureliMesaj: is.sureli.length,
    manuelAtama: is.manuel.length,
    randevuVerilen,
    randevuYeni,
    randevuEski,
    randevuGeldi: gelis('R'),
    randevuGelmedi: gelis('A'),
    randevuBekleniyor: gelis('B'),
    randevuSonucYeni: kirilim(dusen)[1],
    gorusmeHasta: kisiler(is.notlar),
    gorusmeNot: is.notlar.length,
    aramaSayisi: is.cagrilar.length,
    aramaDk: Math.round(topla(is.cagrilar, (a) => a.ek.duration) / 60),
    aramaHasta: kisiler(is.cagrilar),
    aramaKonusulan: kisiler(konusulan),
    onaylananSayi,
    onaylananTl: topla(is.onayli, (p) => p.ek.tutar),
    onaylananYeni,
    onaylananEski,
    kesinlesmemisSayi,
    kesinlesmemisTl: topla(is.kesinlesmemis, (p) => p.ek.tutar),
    kesinlesmemisYeni,
    kesinlesmemisEski,
    cevapBekleyen: is.cevaplar.filter((c) => c.bekliyor).length,
    cevapZamaninda: is.cevaplar.filter((c) => c.zamaninda).length,
    takipKuyruk: is.takipler.length,
    takipAranan: is.takipler.filter((t) => t.arandi).length,
    konusulanHasta4sn: kisiler(konusulan),
    eskiCagri: eski.length,
    eskiHasta: kisiler(eski),
    gorusmeOlumsuz: is.olumsuzlar.length,
    olumsuzAramali: is.olumsuzlar.filter((n) => !n.aramasiz).length,
  }
}

/**
 * The kinds are read from isler itself, so one that is added there is fetched and split by day
 * without a change here.
 */
const isAdlari = Object.keys(isler) as Is[]
/** The same kinds of work, each made by one function. */
const isleriKur = (yap: (ad: Is) => Ardindaki[]) => Object.fromEntries(isAdlari.map((ad) => [ad, yap(ad)])) as Isler

/** The days that have records; a range may reach far beyond them. */
function gunleri(depo: Depo, { bas, bit }: Aralik): string[] {
  // The search starts from today, so a store without lead events begins today and not at an
  // undefined day.
  const ilk = depo.leadOlaylari.reduce((enEski, o) => (o.an < enEski ? o.an : enEski), bugun()).slice(0, 10)
  // Cuts the range at both ends. With first records on the 10th and today the 12th, a range from
  // the 1st to the 31st becomes the 10th to the 12th.
  const [a, b] = [bas > ilk ? bas : ilk, bit < bugun() ? bit : bugun()]
  // Both ends count, hence the added day. A range that lies wholly in the future or before the
  // first records gives a negative length, which becomes an empty list.
  return Array.from({ length: Math.max(0, (gunFarki(a, b) ?? -1) + 1) }, (_, i) => gunEkle(a, i))
}

/** Every agent's days, and what only the range as a whole can tell. */
function performansGunlukleri(depo: Depo, sorumluId: number | null, aralik: Aralik): PerformansGunlukListe {
  // The key type admits null so that records without a candidate can be looked up as well; they
  // simply find nothing.
  const adaylar = new Map(depo.adaylar.map((a) => [a.id as number | null, a]))
  const gunler: PerformansGunluk[] = []
  const h: AralikHaritalari = {
    randevuVerilen: {},
    randevuSonuc: {},
    aramaHasta: {},
    aramaKonusulan: {},
    gorusmeStats: {},
    onaylananKirilim: {},
    kesinlesmemisKirilim: {},
  }
  // A null sorumluId stands for everyone. The loose comparison also covers undefined.
  const kimler = calisanlar(depo, aralik).filter((k) => sorumluId == null || k.id === sorumluId)
  for (const k of kimler) {
    const kapsam = { sorumluId: k.id, aralik }
    const hepsi = isleriKur((ad) => isler[ad](depo, kapsam))
    // These totals can't be had by adding up the days: someone called on Monday and Tuesday is one
    // person in each day and still one in the range.
    const t = sayilar(hepsi, adaylar)
    h.randevuVerilen[k.id] = [t.randevuVerilen, t.randevuYeni, t.randevuEski]
    h.randevuSonuc[k.id] = [t.randevuGeldi, t.randevuGelmedi, t.randevuBekleniyor, t.randevuSonucYeni]
    h.aramaHasta[k.id] = t.aramaHasta
    h.aramaKonusulan[k.id] = t.aramaKonusulan
    h.gorusmeStats[k.id] = [t.gorusmeHasta, t.gorusmeNot]
    h.onaylananKirilim[k.id] = [t.onaylananSayi, t.onaylananYeni, t.onaylananEski]
    h.kesinlesmemisKirilim[k.id] = [t.kesinlesmemisSayi, t.kesinlesmemisYeni, t.kesinlesmemisEski]

    // Splits the lists already fetched, so the store isn't searched again for each day.
    const gunluk = Object.fromEntries(
      isAdlari.map((ad) => [ad, grupla<Ardindaki, string>(hepsi[ad], (r) => gunMetni(r.an))]),
    )
    // Conversions aren't among the kinds in isler and are grouped separately, by the day of
    // conversion.
    const donusenGunleri = grupla(donusenler(depo, kapsam), (a) => gunMetni(a.donusumTarihi))
    const subeAd = bul(depo.subeler, k.subeIdler[0])?.ad ?? ''
    // A day without work still gets a row, filled with zeros, so each agent has the same days.
    for (const tarih of gunleri(depo, aralik)) {
      // The new leads among appointment results are reported for the range alone, in randevuSonuc,
      // and are taken out of the daily row.
      const { randevuSonucYeni: _, ...gununki } = sayilar(
        isleriKur((ad) => gunluk[ad].get(tarih) ?? []),
        adaylar,
      )
      const donusenSayi = donusenGunleri.get(tarih)?.length ?? 0
      gunler.push({ tarih, sorumluId: k.id, sorumluAdSoyad: k.adSoyad, subeAd, donusenSayi, ...gununki })
    }
  }
  return { gunler, ...h }
}

export function karneRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  const donemi = (govde: Record<string, unknown>) => aralikOku(govde.basTar, govde.bitTar)

  app.post('/api/crm/performans-gunluk/liste', async (c) => {
    const govde = await govdeOku(c)
    // sorumluKapsami settles whose figures the caller gets, so this route needs no role check of
    // its own.
    return c.json(performansGunlukleri(depo, sorumluKapsami(c, rakam(govde.sorumluId)), donemi(govde)))
  })

  // The figures here are always those of the records; the job only runs as long as one on the real back end would.
  const hesap: HesaplamaDurumu = { calisiyor: false, bitenGun: 0, toplamGun: 0, sonHata: '' }
  app.post('/api/crm/performans-gunluk/hesapla', async (c) => {
    rolGerekli(c, crmYoneticisiMi)
    const { bas, bit } = donemi(await govdeOku(c))
    const gunSayisi = (gunFarki(bas, bit) ?? 0) + 1
    // Tested after the body has been read, with no await before the state is set, so two requests
    // at once can't both start a job.
    if (hesap.calisiyor) reddet(409, 'Devam eden hesaplama var')
    Object.assign(hesap, { calisiyor: true, bitenGun: 0, toplamGun: gunSayisi, sonHata: '' })
    return c.json({ gunSayisi })
  })
  app.post('/api/crm/performans-gunluk/hesapla-durum', (c) => {
    rolGerekli(c, crmYoneticisiMi)
    if (hesap.calisiyor) {
      // The job moves on only when asked about. For 25 days the answers are 10, 20 and 25, and the
      // third one already says that it has finished, because the step comes before the answer.
      hesap.bitenGun = Math.min(hesap.toplamGun, hesap.bitenGun + HESAP_ADIMI)
      hesap.calisiyor = hesap.bitenGun < hesap.toplamGun
    }
    return c.json(hesap)
  })

  app.post('/api/crm/tempo-panosu', async (c) => {
    rolGerekli(c, crmYoneticisiMi)
    return c.json(tempoPanosu(depo, gun((await govdeOku(c)).tarih) ?? bugun()))
  })

  app.post('/api/crm/performans-gunluk/komuta-not/liste', async (c) => {
    rolGerekli(c, crmYoneticisiMi)
    const govde = await govdeOku(c)
    const [tarih, sorumluId] = [gun(govde.tarih), rakam(govde.sorumluId)]
    // Without a valid day nothing matches and the list is empty; without an agent all notes of the
    // day are returned.
    return c.json(depo.komutaNotlari.filter((n) => n.tarih === tarih && (!sorumluId || n.sorumluId === sorumluId)))
  })
  app.post('/api/crm/performans-gunluk/komuta-not/kaydet', async (c) => {
    rolGerekli(c, crmYoneticisiMi)
    const govde = await govdeOku(c)
    // A missing criterion means a general note, but an unknown one is refused below and not turned
    // into 'GENEL'.
    const kriter = metin(govde.kriter, 10) || 'GENEL'
    const not: KomutaNot = {
      id: depo.yeniId(),
      tarih: gecmisGun(govde.tarih) ?? reddet(400, 'Tarih seçilmedi'),
      sorumluId: rakam(govde.sorumluId) ?? reddet(400, 'Sorumlu seçilmedi'),
      kriter: Object.hasOwn(KOMUTA_KRITERLERI, kriter) ? kriter : reddet(400, 'Kriter geçersiz'),
      icerik: metin(govde.icerik) || reddet(400, 'Not boş olamaz'),
      createDate: simdiMetni(),
    }
    // Whoever has a row can be written about, be the account gone or the row that of leads without an agent.
    if (not.sorumluId !== SORUMLUSUZ && !depo.kullanicilar.some((k) => k.id === not.sorumluId))
      reddet(400, 'Sorumlu bulunamadı')
    // Put at the front, so the newest notes come first in the list route, which keeps the stored
    // order.
    depo.komutaNotlari.unshift(not)
    return c.json(not)
  })
  app.post('/api/crm/performans-gunluk/komuta-not/sil', async (c) => {
    rolGerekli(c, crmYoneticisiMi)
    const id = rakam((await govdeOku(c)).id)
    if (!depo.komutaNotlari.some((n) => n.id === id)) reddet(404, 'Not bulunamadı')
    // The array is replaced and not changed in place, so other code must read it from depo each
    // time and not hold on to it.
    depo.komutaNotlari = depo.komutaNotlari.filter((n) => n.id !== id)
    return c.json({})
  })
  return app
}
