/*
 * Collects what stands between an agent and a closed day, as six controls that each carry their
 * rows. crmKontrolleri sets up the shared scope, lookup and row builders first; the inner
 * functions then each pick the records of one control, and the list at the end gives them title
 * and severity. Rows for candidates and for clinic patients have the same shape, so one table can
 * show them all. Times are compared as text, which works because the year comes first.
 */
import type { CrmGunSonuKontrol, KontrolSatiri } from '../../src/crm/gunSonu/types'
import { hatirlatmasizMi } from '../../src/crm/lead/leadler'
import type { OlumsuzKategori } from '../../src/crm/aday'
import { tamAd } from '../../src/shared/metin'
import { ayBasi, gunAyGoster, gunEkle, saatGoster, simdiMetni, type Gun } from '../../src/shared/tarih'
import { kayitGunu } from '../girdi'
import { leadSahibi } from '../kayitSahibi'
import type { HastaKaydi } from '../patient/tablolar'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { adayDizini, leadSatiri } from './aday'
import { acikCrmSorusu } from './klinikHasta'
import { dusenRandevular, gorusmeler, havuz, kesinlesmemisTakipleri, mesajCevaplari } from './sayim'
import type { AdayKaydi } from './tablolar'

/** Reasons that hold whether or not the person was reached. */
const MESRU: (OlumsuzKategori | null)[] = ['YANLIS_NUMARA', 'BASKA_YERDE', 'KONUM_UZAK', 'VEFAT_SAGLIK', 'YANLIS_TIKLA']
/**
 * The row text in aramasizOlumsuzlar spells out the 7 by itself, so a change here has to be made
 * there too.
 */
const TEMAS_GUNU = 7

const anGoster = (an: string) => `${gunAyGoster(an)} ${saatGoster(an)}`

/** What an agent still has to do or to explain before the day can be closed. */
export function crmKontrolleri(depo: Depo, sorumluId: number, gun: Gun, an = simdiMetni()): CrmGunSonuKontrol[] {
  const kapsam = { sorumluId, aralik: { bas: gun, bit: gun } }
  const adaylar = new Map(depo.adaylar.map((a) => [a.id, a]))
  const subeRumuzu = (id: number | null) => bul(depo.subeler, id)?.rumuz ?? ''
  // The extra fields are spread last and so replace the null appointment values, which stay for
  // controls that have no appointment to show.
  const satir = (aday: AdayKaydi, bilgi = '', ek: Partial<KontrolSatiri> = {}): KontrolSatiri => ({
    id: aday.id,
    hastaId: aday.hastaId,
    createDate: aday.createDate,
    adSoyad: tamAd(aday),
    telefon: aday.telefon,
    subeRumuz: subeRumuzu(aday.subeId),
    durumu: aday.durumu,
    bilgi,
    randevuTarih: null,
    randevuDurum: null,
    ...ek,
  })
  // A clinic patient may have no candidate behind it, in which case id is null and only hastaId
  // identifies the row. Status 7 is the one that conversion gives a candidate.
  const hastaSatiri = (hasta: HastaKaydi, bilgi: string): KontrolSatiri => ({
    id: depo.adaylar.find((a) => a.hastaId === hasta.id)?.id ?? null,
    hastaId: hasta.id,
    createDate: hasta.tarih ?? '',
    adSoyad: tamAd(hasta),
    telefon: hasta.telefon,
    subeRumuz: subeRumuzu(hasta.subeId),
    durumu: 7,
    bilgi,
    randevuTarih: null,
    randevuDurum: null,
  })

  function kesinlesmemisler(): KontrolSatiri[] {
    return kesinlesmemisTakipleri(depo, sorumluId).flatMap(({ hasta, notlar, sonTakip, beyan }) => {
      // An open question comes before everything else, so it is listed even for a patient whose
      // follow-up was given up.
      if (acikCrmSorusu(notlar)) return hastaSatiri(hasta, '↩ HTB soru bekliyor')
      if (beyan?.takipTipi === 'BIRAKILDI') return []
      // On the 10th, a follow-up day of the 9th has passed and one of the 10th is due. One of the
      // 11th isn't reported here but still has to pass the monthly test below.
      if (beyan?.sonrakiTarih && beyan.sonrakiTarih <= gun)
        return hastaSatiri(
          hasta,
          beyan.sonrakiTarih < gun ? `⏰ takip günü geçti (${gunAyGoster(beyan.sonrakiTarih)})` : '⏰ takip günü bugün',
        )
      // The last follow-up note must be from the month of the asked day. A note on the 30th
      // therefore no longer counts on the 1st, even though it is only a day or two old.
      const buAy = sonTakip && sonTakip.createDate >= ayBasi(gun)
      return buAy ? [] : hastaSatiri(hasta, '📝 bu ay takip notu yok')
    })
  }

  /** Those of the pool have a control of their own. */
  function hatirlatmasizlar(): KontrolSatiri[] {
    // Built once before the loop, since leadSatiri needs it for each candidate.
    const dizin = adayDizini(depo)
    return depo.adaylar.flatMap((aday) => {
      if (aday.sorumluId !== sorumluId || aday.durumu === 0 || aday.durumu === 9) return []
      const lead = leadSatiri(depo, aday, dizin)
      if (!hatirlatmasizMi(lead)) return []
      const { sonRandevu } = lead
      // Takes the latest plan of status 1, or undefined if there is none. The text times sort in
      // order of time, so the last one is the newest.
      const gecen = dizin
        .planlar(aday.id)
        .filter((p) => p.status === 1)
        .map((p) => p.planAt)
        .sort()
        .at(-1)
      // A call whose time has passed is named first, because it tells the agent most. A missed
      // appointment comes next, and the bare text remains for leads with neither.
      const bilgi = gecen
        ? `⏰ sonraki arama ${anGoster(gecen)} geçti`
        : sonRandevu?.durum === 'A'
          ? '🚫 randevuya gelmedi · yeni adım yok'
          : '🚫 yeni adım yok'
      return satir(aday, bilgi, {
        randevuTarih: sonRandevu?.baslamaTarih ?? null,
        randevuDurum: sonRandevu?.durum ?? null,
      })
    })
  }

  const sahibi = leadSahibi(depo)
  // An appointment is asked about from its starting minute on: at 14:30 one of 15:00 is still left
  // alone. As a blocker it would otherwise hold up the day before it could be marked.
  const bekleyenRandevular = () =>
    dusenRandevular(depo, kapsam)
      .filter((r) => r.durum === 'B' && r.baslamaTarih <= an)
      .map((r) =>
        satir(adaylar.get(r.adayId)!, `${saatGoster(r.baslamaTarih)} randevusu işaretlenmedi`, {
          randevuTarih: r.baslamaTarih,
          randevuDurum: r.durum,
        }),
      )

  /** Whoever has the candidate now answers, also for a day on which another had it. */
  const cevapsizlar = () =>
    mesajCevaplari(depo, { ...kapsam, sorumluId: null }, an)
      .filter((m) => !m.cevapSaat && sahibi(adaylar.get(m.adayId)!) === sorumluId)
      .map(({ adayId, mesajSaat }) => {
        // A message of the day itself shows just its time; one from another day needs its date as
        // well.
        const zaman = kayitGunu(mesajSaat) === gun ? saatGoster(mesajSaat) : anGoster(mesajSaat)
        return satir(adaylar.get(adayId)!, `💬 ${zaman} mesajı cevapsız`)
      })

  /** Without a recorder on the phone nobody can tell whether a call was made. */
  function aramasizOlumsuzlar(): KontrolSatiri[] {
    if (depo.aramaKaydiOlmayanlar.includes(sorumluId)) return []
    const bas = gunEkle(gun, -TEMAS_GUNU)
    // A set, so that a candidate with several such notes gives one row and can be struck off by
    // the two loops below.
    const idler = new Set(gorusmeler(depo, kapsam).flatMap((n) => (n.durumu === 2 ? n.adayId : [])))
    // A call counts whoever made it and however it ended, also when it came after the note.
    for (const a of depo.aramaKayitlari) if (a.adayId && a.callDate >= bas) idler.delete(a.adayId)
    // Only messages that carry a userId count, so a message without one doesn't excuse the agent.
    for (const m of depo.chatMesajlari) if (m.userId && m.createDate >= bas) idler.delete(m.adayId)
    return [...idler].flatMap((id) => {
      const aday = adaylar.get(id)!
      // The note is history, the candidate is the present: one that has since left status 4, or
      // whose reason holds without contact, is no longer listed.
      const duruyor = aday.durumu === 4 && !MESRU.includes(aday.olumsuzKategori)
      return duruyor ? satir(aday, 'son 7 günde temas yok') : []
    })
  }

  const [aranmayan, donulecek] = [havuz(depo, sorumluId, 0), havuz(depo, sorumluId, 9)]
  // The count is always taken from the rows, so number and list can't disagree.
  const kontrol = (
    id: CrmGunSonuKontrol['id'],
    title: string,
    severity: CrmGunSonuKontrol['severity'],
    items: KontrolSatiri[],
    bilgi = '',
  ): CrmGunSonuKontrol => ({ id, title, severity, count: items.length, bilgi, items })
  return [
    kontrol(
      'donulecek-aranmayan',
      'Aranmayan / Dönülecek',
      'error',
      [...aranmayan, ...donulecek].map((a) => satir(a)),
      `${aranmayan.length} aranmayan · ${donulecek.length} dönülecek`,
    ),
    kontrol('kesinlesmemis-kontrol', 'Kesinleşmemiş Takip', 'error', kesinlesmemisler(), 'takip bekliyor'),
    kontrol('hatirlatmasiz', 'Hatırlatmasız', 'error', hatirlatmasizlar(), 'sonraki adımı yok'),
    kontrol('bekleyen-randevu-kontrol', 'Bekleyen Randevu', 'blocker', bekleyenRandevular(), 'geldi / gelmedi girin'),
    kontrol('cevapsiz-bekleyen', 'Cevapsız Mesaj', 'blocker', cevapsizlar(), 'cevap bekliyor'),
    kontrol('aramasiz-olumsuz', 'Aramasız Olumsuz', 'warn', aramasizOlumsuzlar(), 'temas etmeden olumsuz'),
  ]
}
