/*
 * Builds an agent's end-of-day summary and carries it from sending to the manager's approval.
 * crmGunSonu gathers tempo, controls, results and bonus step from the store as it is now, but
 * takes colours and verdict from the saved record once there is one. The send route runs the same
 * function, checks its result for obstacles and freezes the judgement in depo.crmGunSonlari.
 * Approval then adds the manager's evaluation to that record, so a day moves from no record to
 * SUBMITTED to APPROVED.
 */
import { Hono } from 'hono'
import {
  gonderimEngeli,
  HAVUZ,
  metrikAdi,
  ODAKLAR,
  pencereKapali,
  PERFORMANSLAR,
  VERDICTLER,
  type Renk,
  type Verdict,
} from '../../src/crm/gunSonu/gunSonu'
import type {
  CrmGunSonu,
  CrmGunSonuDurum,
  CrmGunSonuSatir,
  GunSonuKaydi,
  SurecMetrik,
} from '../../src/crm/gunSonu/types'
import type { TempoSatir } from '../../src/crm/tempo/tempo'
import { topla } from '../../src/shared/liste/liste'
import { ayBasi, simdiMetni, type Gun } from '../../src/shared/tarih'
import { temsilciler } from '../cekirdek'
import { gecmisGun, govdeOku, metin, rakam, type Govde } from '../girdi'
import { reddet } from '../hata'
import { rolGerekli, tamAd, type Baglam, type Ortam } from '../kimlik'
import type { Depo } from '../store'
import { gerekli } from '../tablo'
import { crmMi, crmYoneticisiMi, sorumluKapsami } from './aday'
import { isler, kisi, kisiBasi } from './detay'
import { crmKontrolleri } from './gunSonuKontrol'
import { primSkalasi } from './prim'
import { donemTemsilcileri, donusenler, havuz, mesajCevaplari } from './sayim'
import { tempoPanosu } from './tempo'

/** A day that an agent has sent; what it was judged by stays as it was then. */
export interface CrmGunSonuKaydi {
  id: number
  sorumluId: number
  tarih: Gun
  /**
   * The empty status is excluded because a day that wasn't sent has no record at all; durumu
   * reports it as ''.
   */
  status: Exclude<CrmGunSonuDurum, ''>
  ozet: GunSonuKaydi
}
/** What agents are told by WhatsApp. No messaging service reaches this server, so it is only kept. */
export interface TemsilciMesaji {
  sorumluId: number
  icerik: string
  an: string
}

/**
 * Grey means not measured and costs as little as green, so an agent isn't marked down for missing
 * data.
 */
const PUANLAR: Record<Renk, number> = { kirmizi: 2, sari: 1, yesil: 0, gri: 0 }
/** The day as a whole, by what went wrong in it. */
export function verdicti(metrikler: readonly SurecMetrik[]): Verdict {
  const puan = topla(metrikler, (m) => PUANLAR[m.renk])
  if (!puan) return 'Güçlü gün'
  // One yellow makes 1 and is still a good day. One red, or red with yellow, makes 2 or 3 and asks
  // for attention; two reds make 4 and reach the worst verdict.
  return puan === 1 ? 'İyi gün' : puan < 4 ? 'Dikkat gereken gün' : 'Toparlanması gereken gün'
}
const payRengi = (pay: number, payda: number): Renk => {
  // Without anything to measure there is no share, and the division below would give NaN or
  // Infinity.
  if (!payda) return 'gri'
  // Both limits belong to the better colour: 8 of 10 is green, 5 of 10 yellow, 4 of 10 red.
  return pay / payda >= 0.8 ? 'yesil' : pay / payda >= 0.5 ? 'sari' : 'kirmizi'
}
export const metrik = (key: string, renk: Renk): SurecMetrik => ({ key, renk, ad: metrikAdi(key) })

/**
 * Judges three things for one agent and day: the share of messages answered in time, the agent's
 * minutes per patient against the team's average, and the colour that the tempo board already
 * gave.
 */
function surecMetrikleri(depo: Depo, tarih: Gun, tempo: TempoSatir, ekipDkHasta: number): SurecMetrik[] {
  const aralik = { bas: tarih, bit: tarih }
  // Messages of the last hour can wait until the morning, but a quick answer it is not.
  const cevaplar = mesajCevaplari(depo, { sorumluId: tempo.sorumluId, aralik }, simdiMetni(), '19:00')
  // Call length can be compared only if the agent's calls are logged and the team has an average
  // above zero; otherwise the metric stays grey. With 3 minutes against a team average of 4 the
  // share is 0.75, which is yellow.
  const olculur = !tempo.callLoggerYok && ekipDkHasta > 0
  return [
    metrik('cevap-hizi', payRengi(cevaplar.filter((m) => m.zamaninda).length, cevaplar.length)),
    metrik('gorusme-kalitesi', olculur ? payRengi(tempo.ortDkHasta, ekipDkHasta) : 'gri'),
    metrik('Tempo', tempo.renk === 'notr' ? 'gri' : tempo.renk),
  ]
}

/**
 * An agent has at most one record for a day, which the send route ensures by looking here before
 * it adds one.
 */
const kaydiBul = (depo: Depo, sorumluId: number, tarih: Gun) =>
  depo.crmGunSonlari.find((g) => g.sorumluId === sorumluId && g.tarih === tarih)
const durumu = (kayit: CrmGunSonuKaydi | undefined): Pick<CrmGunSonu, 'gunSonuId' | 'status' | 'summaryJson'> => ({
  gunSonuId: kayit?.id ?? null,
  status: kayit?.status ?? '',
  summaryJson: kayit ? JSON.stringify(kayit.ozet) : '',
})

/** The step that the branch with the largest agreements has reached. */
function primi(depo: Depo, sorumluId: number, tarih: Gun) {
  // The bonus scale is kept by month, so the day part of the date is dropped.
  const [yil, ay] = tarih.split('-').map(Number)
  // Branches without steps can't have reached one and are left out. The filter also yields a new
  // array, so the sort doesn't reorder the list inside the scale. If no branch remains, sube is
  // undefined and the fallbacks below apply.
  const [sube] = primSkalasi(depo, sorumluId, { ay, yil })
    .subeler.filter((s) => s.skalaList.length)
    .sort((a, b) => b.toplam - a.toplam)
  return {
    primOran: sube?.oran ?? null,
    primSubeAd: sube?.sube.ad ?? '',
    primSubeCiro: sube?.toplam ?? 0,
    primSonrakiOran: sube?.sonrakiOran ?? null,
    primSonrakiKalanTl: sube?.sonrakiKalan ?? null,
  }
}

/** An agent's day: results, tempo and open points as they are now, and the judgement that a sent day was given. */
export function crmGunSonu(depo: Depo, sorumluId: number, tarih: Gun): CrmGunSonu {
  const kapsam = { sorumluId, aralik: { bas: tarih, bit: tarih } }
  // The month's figures stop at the asked day, so a past day shows the month as far as it had come
  // by then.
  const aydaki = { sorumluId, aralik: { bas: ayBasi(tarih), bit: tarih } }
  const pano = tempoPanosu(depo, tarih)
  // An agent may have no row on the board. Then there is no tempo, and an unsent day gets no
  // metrics either.
  const tempo = pano.sorumlular.find((s) => s.sorumluId === sorumluId) ?? null
  const kayit = kaydiBul(depo, sorumluId, tarih)

  const surecMetrikler =
    kayit?.ozet.surecRenkler ?? (tempo ? surecMetrikleri(depo, tarih, tempo, pano.ekipOrtDkHasta) : [])
  // An empty metric list scores nothing, so without a tempo row an unsent day counts as 'Güçlü
  // gün'.
  const verdict = (kayit?.ozet.verdict as Verdict | undefined) ?? verdicti(surecMetrikler)
  // Sorted as a copy, because the list may be the one inside the saved record. Equal colours keep
  // their order, so of two reds the metric listed first becomes the focus.
  const enKotu = [...surecMetrikler].sort((a, b) => PUANLAR[b.renk] - PUANLAR[a.renk]).at(0)
  // The controls are worked out anew also for a sent day, so they may differ from what the agent
  // saw when sending.
  const controls = crmKontrolleri(depo, sorumluId, tarih)

  // The people who came in as leads on this day. Appointments given to them count as new below,
  // the remaining ones as old.
  const tazeler = new Set(isler.gelen(depo, kapsam).map(kisi))
  const verilen = kisiBasi(isler.verilen(depo, kapsam))
  const tazeden = verilen.filter((r) => tazeler.has(kisi(r))).length
  const dusen = kisiBasi(isler.dusen(depo, kapsam))
  const gelis = (durum: string) => dusen.filter((r) => r.ek.randevuDurum === durum).length
  // Returns the number of people and the sum of their amounts, both from the list reduced by
  // kisiBasi, so that count and sum rest on the same entries.
  const planlari = (tur: 'onayli' | 'kesinlesmemis', aralik: typeof kapsam) => {
    const kisiler = kisiBasi(isler[tur](depo, aralik))
    return [kisiler.length, topla(kisiler, (k) => k.ek.tutar)]
  }
  const [onaylananBugunCount, onaylananBugunTl] = planlari('onayli', kapsam)
  const [kesinlesmemisBugunCount, kesinlesmemisBugunTl] = planlari('kesinlesmemis', kapsam)
  const [onaylananAyCount, onaylananAyTl] = planlari('onayli', aydaki)
  const [kesinlesmemisAyCount, kesinlesmemisAyTl] = planlari('kesinlesmemis', aydaki)
  // toplamHata leaves out the pool and the blockers, so it isn't the sum of all control counts.
  // tekOdak stays empty if even the worst metric costs no points.
  return {
    ...durumu(kayit),
    controls,
    toplamHata: topla(
      controls.filter((k) => k.id !== HAVUZ && k.severity !== 'blocker'),
      (k) => k.count,
    ),
    tempo,
    tempoEkipOrtGorusme: pano.ekipOrtGorusme,
    tempoEkipOrtDk: pano.ekipOrtDkHasta,
    surecMetrikler,
    tekOdak: enKotu && PUANLAR[enKotu.renk] ? enKotu.ad : '',
    verdict,
    verdictRenk: VERDICTLER[verdict].renk,
    verdictIkon: VERDICTLER[verdict].ikon,
    sonucGeldi: gelis('R'),
    sonucGelmedi: gelis('A'),
    sonucBekleyen: gelis('B'),
    sonucDonusen: donusenler(depo, kapsam).length,
    onaylananBugunCount,
    onaylananBugunTl,
    kesinlesmemisBugunCount,
    kesinlesmemisBugunTl,
    onaylananAyCount,
    onaylananAyTl,
    kesinlesmemisAyCount,
    kesinlesmemisAyTl,
    toplamBugunAday: tazeler.size,
    sonucRandevu: verilen.length,
    sonucRandevuYeni: tazeden,
    sonucRandevuEski: verilen.length - tazeden,
    konusulanHasta: tempo?.konusulanHasta ?? 0,
    konusmaDk: tempo?.dkToplam ?? 0,
    ...primi(depo, sorumluId, tarih),
  }
}

/** The agent's closing of the day, up to the manager's approval. */
export function crmGunSonuRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  // reddet ends the request, so whatever follows a call of this helper can rely on having a day.
  const tarihi = (govde: Govde) => gecmisGun(govde.tarih) ?? reddet(400, 'Tarih seçiniz.')
  const temsilciGerekli = (id: number | null, yoksa = 'Sorumlu bulunamadı') =>
    temsilciler(depo).find((k) => k.id === id) ?? reddet(400, yoksa)
  const mesajGonder = (sorumluId: number, icerik: string) =>
    depo.temsilciMesajlari.push({ sorumluId, icerik, an: simdiMetni() })
  const yonetici = (c: Baglam) => rolGerekli(c, crmYoneticisiMi)
  // An empty choice is allowed and stored as ''. Object.hasOwn looks at the table's own keys, so a
  // word such as 'toString' isn't taken for an option.
  const secim = <T extends string>(deger: unknown, secenekler: Record<T, string>) => {
    const kod = metin(deger, 20)
    return !kod || Object.hasOwn(secenekler, kod) ? (kod as T | '') : reddet(400, 'Değerlendirme geçersiz')
  }

  app.post('/api/crm/gun-sonu/ozet', async (c) => {
    const govde = await govdeOku(c)
    // A null scope means no particular agent, but a summary needs one, so the caller's own day is
    // shown.
    const sorumluId = sorumluKapsami(c, rakam(govde.sorumluId)) ?? c.get('kullanici').id
    return c.json(crmGunSonu(depo, sorumluId, tarihi(govde)))
  })
  app.post('/api/crm/gun-sonu/gonder', async (c) => {
    // Managers approve days and don't send any, so their role is refused although it may also pass
    // crmMi.
    rolGerekli(c, (rol) => crmMi(rol) && !crmYoneticisiMi(rol))
    const govde = await govdeOku(c)
    const tarih = tarihi(govde)
    const aciklama = metin(govde.kalanAciklama, 1000)
    // The sender comes from the session and not from the body, so nobody can send a day in
    // another's name.
    const { id: sorumluId } = temsilciGerekli(c.get('kullanici').id)
    // Nothing is awaited from here to the push, so two requests at once can't both find the day
    // unsent.
    if (kaydiBul(depo, sorumluId, tarih)) reddet(409, 'Bu günün gün sonu zaten gönderilmiş.')
    const ozet = crmGunSonu(depo, sorumluId, tarih)
    // The first obstacle wins: a closed sending window is reported before anything that is wrong
    // with the day itself.
    const engel = pencereKapali(new Date()) || gonderimEngeli(ozet, aciklama)
    if (engel) reddet(400, engel)
    const [aranmayan, donulecek] = [havuz(depo, sorumluId, 0).length, havuz(depo, sorumluId, 9).length]
    const { verdict, verdictRenk, surecMetrikler: surecRenkler } = ozet
    const id = depo.yeniId()
    // What is left in the pool is saved together with its explanation. With an empty pool the
    // spread of false adds nothing, and the explanation is dropped.
    depo.crmGunSonlari.push({
      id,
      sorumluId,
      tarih,
      status: 'SUBMITTED',
      ozet: {
        verdict,
        verdictRenk,
        surecRenkler,
        ...(aranmayan + donulecek > 0 && { kalanIsler: { aranmayan, donulecek, aciklama } }),
      },
    })
    return c.json(id)
  })

  app.post('/api/crm/gun-sonu/yonetici-liste', async (c) => {
    yonetici(c)
    const tarih = tarihi(await govdeOku(c))
    // The includes test below compares objects by identity, so donemTemsilcileri has to return the
    // store's own user objects and not copies.
    const ekip = donemTemsilcileri(depo, { bas: tarih, bit: tarih })
    // A day that was sent waits for its approval also when its sender has left.
    const kimler = depo.kullanicilar.filter((k) => ekip.includes(k) || kaydiBul(depo, k.id, tarih))
    return c.json(
      kimler.map((k): CrmGunSonuSatir => ({
        sorumluId: k.id,
        sorumluAdSoyad: tamAd(k),
        aranmayanCount: havuz(depo, k.id, 0).length,
        ...durumu(kaydiBul(depo, k.id, tarih)),
      })),
    )
  })
  app.post('/api/crm/gun-sonu/onayla', async (c) => {
    yonetici(c)
    const govde = await govdeOku(c)
    const kayit = gerekli(depo.crmGunSonlari, rakam(govde.gunSonuId), 'Gün sonu bulunamadı')
    // Both choices are checked before the record is touched, so a refused request leaves the day
    // as it was.
    const degerlendirme = {
      performans: secim(govde.performans, PERFORMANSLAR),
      yarinOdak: secim(govde.yarinOdak, ODAKLAR),
      yorum: metin(govde.yorum),
    }
    if (kayit.status !== 'SUBMITTED') reddet(409, 'Bu gün sonu zaten onaylanmış.')
    // The evaluation is added beside the frozen verdict and colours and doesn't replace them. The
    // record itself is changed in place and keeps its id.
    Object.assign(kayit, { status: 'APPROVED', ozet: { ...kayit.ozet, yonetici: degerlendirme } })
    if (degerlendirme.yorum) mesajGonder(kayit.sorumluId, degerlendirme.yorum)
    return c.json({})
  })
  app.post('/api/crm/gun-sonu/hatirlat', async (c) => {
    yonetici(c)
    // Only someone among the present agents can be reminded; for anyone else the request ends with
    // the text about the closed account.
    const { id } = temsilciGerekli(rakam((await govdeOku(c)).sorumluId), 'Hesabı kapalı, hatırlatma ulaşmaz.')
    mesajGonder(id, 'Gün sonunuzu göndermeyi unutmayın.')
    return c.json({})
  })
  return app
}
