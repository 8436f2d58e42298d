import { KONUSMA_SN, cevapsizMi } from '../../src/crm/aday'
import type { AktifHastaTipi } from '../../src/crm/klinik/types'
import { grupla, topla } from '../../src/shared/liste'
import { gunMetni, simdiMetni } from '../../src/shared/tarih'
import { baslayanMi } from '../clinic/rapor'
import { aralikta, type Aralik } from '../girdi'
import type { DenetimNotKaydi } from '../patient/denetim'
import type { HastaKaydi } from '../patient/tablolar'
import { odenenTutar } from '../payments/borc'
import type { Depo } from '../store'
import type { PlanKaydi } from '../treatment/tablolar'
import { enYeni, planTutarlari } from './aday'
import { temsilciler } from './katalog'
import type { AdayKaydi, CallRecordKaydi, GorusmeNotKaydi, LeadOlayTuru } from './tablolar'

/**
 * What the call centre's figures are made of. Each function answers with the records themselves, so that a figure and
 * the list behind it can't differ: screens count them, add them up or show them.
 */
export interface Kapsam {
  /** Whose work; nobody named means everybody's. */
  sorumluId: number | null
  aralik: Aralik
}
/** Stands for the agent where a record has none. */
export const SORUMLUSUZ = 0
const kiminki = (sorumluId: number | null) => (id: number | null) =>
  sorumluId == null || (id ?? SORUMLUSUZ) === sorumluId

/** Arrivals that count as incoming leads, wherever "Gelen (Meta)" stands. */
export const META_GELISLERI: LeadOlayTuru[] = ['GELEN_DATA', 'DEVRALINAN', 'TEKRAR_TIKLAMA', 'DEVIR_GELEN']
export function gelisler(depo: Depo, { sorumluId, aralik }: Kapsam, turler: readonly LeadOlayTuru[] = META_GELISLERI) {
  const kendi = kiminki(sorumluId)
  return depo.leadOlaylari.filter((o) => kendi(o.sorumluId) && turler.includes(o.tur) && aralikta(o.an, aralik))
}

/** Call notes that the agent wrote. */
export function gorusmeler(depo: Depo, { sorumluId, aralik }: Kapsam) {
  const kendi = kiminki(sorumluId)
  return depo.gorusmeNotlari.filter((n) => kendi(n.userId) && aralikta(n.createDate, aralik))
}

/** WhatsApp messages that the agent sent. */
export function gonderilenMesajlar(depo: Depo, { sorumluId, aralik }: Kapsam) {
  const kendi = kiminki(sorumluId)
  return depo.chatMesajlari.filter(
    (m) => m.mesajType === 1 && m.userId != null && kendi(m.userId) && aralikta(m.createDate, aralik),
  )
}

/** Results that end a lead. */
export const olumsuzMu = ({ durumu }: { durumu: number }) => durumu === 2 || durumu === 4
/** Finds the call behind a note: the longest one with the candidate on that day. */
export function notAramalari(depo: Depo) {
  const aramalar = grupla(depo.aramaKayitlari, (a) => `${a.adayId} ${a.callDate.slice(0, 10)}`)
  return (not: GorusmeNotKaydi): CallRecordKaydi | undefined =>
    [...(aramalar.get(`${not.adayId} ${not.createDate.slice(0, 10)}`) ?? [])].sort((a, b) => b.duration - a.duration)[0]
}

/** The agent's calls, missed ones included. */
export function aramalar(depo: Depo, { sorumluId, aralik }: Kapsam) {
  const kendi = kiminki(sorumluId)
  return depo.aramaKayitlari.filter((a) => kendi(a.sorumluId) && aralikta(a.callDate, aralik))
}
/** Somebody really spoke. */
export const konusulduMu = ({ callType, duration }: CallRecordKaydi) => !cevapsizMi(callType) && duration >= KONUSMA_SN
/** Talk time in whole minutes. */
export const konusmaDk = (cagrilar: readonly Pick<CallRecordKaydi, 'duration'>[]) =>
  Math.round(topla(cagrilar, (a) => a.duration) / 60)
/** Each person once, whether a candidate or only a number. */
export const farkliKisi = (kayitlar: readonly { adayId: number | null; phoneNumber?: string }[]) =>
  new Set(kayitlar.map((k) => k.adayId ?? k.phoneNumber)).size

/** Appointments that the agent gave, by the day they were given. */
export function verilenRandevular(depo: Depo, { sorumluId, aralik }: Kapsam) {
  const kendi = kiminki(sorumluId)
  return depo.crmRandevular.filter((r) => kendi(r.sorumluId) && aralikta(r.verilmeTarih, aralik))
}
/** Appointments that the agent gave, by the day they are due. */
export function dusenRandevular(depo: Depo, { sorumluId, aralik }: Kapsam) {
  const kendi = kiminki(sorumluId)
  return depo.crmRandevular.filter((r) => kendi(r.sorumluId) && aralikta(r.baslamaTarih, aralik))
}
/** The lead had come in during the same month; anything else is work on earlier ones. */
export const yeniLeadMi = (aday: AdayKaydi | undefined, an: string) => aday?.createDate.slice(0, 7) === an.slice(0, 7)

/** Candidates who became clinic patients. */
export function donusenler(depo: Depo, { sorumluId, aralik }: Kapsam) {
  const kendi = kiminki(sorumluId)
  return depo.adaylar.filter((a) => kendi(a.sorumluId) && a.donusumTarihi && aralikta(a.donusumTarihi, aralik))
}

/** Treatment plans of the agent's clinic patients: approved ones by their approval, unconfirmed ones by the meeting. */
export function planlar(depo: Depo, { sorumluId, aralik }: Kapsam, durum: 'O' | 'K') {
  const sorumlu = new Map(depo.hastalar.filter((h) => !h.silindi).map((h) => [h.id, h.sorumluId]))
  return depo.planlar.filter((p) => {
    const kim = sorumlu.get(p.hastaId)
    if (p.durum !== durum || !kim || (sorumluId != null && kim !== sorumluId)) return false
    return aralikta(planGunu(p), aralik)
  })
}
/** The day a plan counts for. */
export const planGunu = (p: PlanKaydi) => (p.durum === 'O' ? p.onaylamaTarih : (p.onGorusmeTarih ?? p.tarih)) ?? ''

/** Clinic patients whom the agent brought in. */
function getirilenler(depo: Depo, sorumluId: number | null) {
  const kendi = kiminki(sorumluId)
  return depo.hastalar.filter((h) => !h.silindi && h.sorumluId && kendi(h.sorumluId))
}

/**
 * Clinic patients whom the call centre brought in, each in one group: by the latest agreement, else by the undecided plan,
 * else by the registration. The period is asked for the day that put the patient there.
 */
export function klinikHastalari(depo: Depo, { sorumluId, aralik }: Kapsam, subeId: number | null = null) {
  const planlari = grupla(depo.planlar, (p) => p.hastaId)
  const odemeleri = grupla(depo.odemeler, (o) => o.hastaId)
  const tutar = planTutarlari(depo)
  return getirilenler(depo, sorumluId)
    .filter((h) => subeId == null || h.subeId === subeId)
    .flatMap((hasta): { hasta: HastaKaydi; tip: AktifHastaTipi; onayli: PlanKaydi[]; kararsiz?: PlanKaydi }[] => {
      const planlar = planlari.get(hasta.id) ?? []
      const onayli = planlar.filter((p) => p.durum === 'O')
      if (onayli.length) {
        const odenen = topla(odemeleri.get(hasta.id) ?? [], odenenTutar)
        const tip = baslayanMi({ odenen, onayliPlanUcret: topla(onayli, tutar) }) ? 'O' : 'G'
        return onayli.some((p) => aralikta(planGunu(p), aralik)) ? [{ hasta, tip, onayli }] : []
      }
      const kararsiz = planlar.find((p) => p.durum === 'K')
      if (!aralikta(kararsiz ? planGunu(kararsiz) : hasta.tarih, aralik)) return []
      return [{ hasta, tip: kararsiz ? 'K' : 'M', onayli, kararsiz }]
    })
}

const CRM_TAKIP_NOTLARI = [13, 18]
/** The call centre's notes on a patient, the newest first. */
export const crmTakipNotlari = (notlar: readonly DenetimNotKaydi[]) =>
  enYeni(
    notlar.filter((n) => CRM_TAKIP_NOTLARI.includes(n.noteType)),
    (n) => n.createDate,
  )

/**
 * Patients with nothing but unconfirmed plans, who are followed up until they decide: with their notes, the call centre's
 * last one, and its last word on when to ask again.
 */
export function kesinlesmemisTakipleri(depo: Depo, sorumluId: number | null) {
  const planlari = grupla(depo.planlar, (p) => p.hastaId)
  const notlari = grupla(depo.denetimNotlari, (n) => n.hastaId)
  return getirilenler(depo, sorumluId)
    .filter((h) => planlari.get(h.id)?.every((p) => p.durum === 'K'))
    .map((hasta) => {
      const notlar = notlari.get(hasta.id) ?? []
      const takipler = crmTakipNotlari(notlar)
      return { hasta, notlar, sonTakip: takipler.at(0), beyan: takipler.find((n) => n.takipTipi) }
    })
}

const ACIK = [0, 9] as const
/** Who works on a lead. One whose agent has left waits for the managers, like one that was given to nobody. */
export function leadSahibi(depo: Depo) {
  const ekip = new Set(temsilciler(depo).map((k) => k.id))
  return ({ sorumluId }: AdayKaydi): number => (sorumluId && ekip.has(sorumluId) ? sorumluId : SORUMLUSUZ)
}
/** Open work as it stands now: candidates never called, and those to be called back. */
export function havuz(depo: Depo, sorumluId: number | null, durum: (typeof ACIK)[number]) {
  const kendi = kiminki(sorumluId)
  const sahibi = leadSahibi(depo)
  return depo.adaylar.filter((a) => a.durumu === durum && kendi(sahibi(a)))
}

export interface Calisan {
  id: number
  name: string
  lastName: string
  adSoyad: string
  subeIdler: readonly number[]
}
/**
 * Whose rows a period's figures need to add up to their totals: the agents, then whoever else has records in it, such as
 * a manager or an account that is gone. With `bekleyenler`, leads that wait without an agent have a row too.
 */
export function calisanlar(depo: Depo, aralik: Aralik, { bekleyenler = false } = {}): Calisan[] {
  const kapsam = { sorumluId: null, aralik }
  const getiren = new Map(depo.hastalar.map((h) => [h.id, h.sorumluId]))
  const idler = new Set<number>([
    ...temsilciler(depo).map((k) => k.id),
    ...[...gorusmeler(depo, kapsam), ...gonderilenMesajlar(depo, kapsam)].map((k) => k.userId!),
    ...[...planlar(depo, kapsam, 'O'), ...planlar(depo, kapsam, 'K')].map((p) => getiren.get(p.hastaId)!),
    ...[
      ...depo.leadOlaylari.filter((o) => aralikta(o.an, aralik)),
      ...aramalar(depo, kapsam),
      ...verilenRandevular(depo, kapsam),
      ...dusenRandevular(depo, kapsam),
      ...donusenler(depo, kapsam),
    ].map((k) => k.sorumluId ?? SORUMLUSUZ),
    ...(bekleyenler && ACIK.some((durum) => havuz(depo, SORUMLUSUZ, durum).length) ? [SORUMLUSUZ] : []),
  ])
  return [...idler].map((id) => {
    const { name, lastName, subeIdler } = depo.kullanicilar.find((k) => k.id === id) ?? {
      name: 'Sorumlusuz',
      lastName: '',
      subeIdler: [],
    }
    return { id, name, lastName, adSoyad: `${name} ${lastName}`.trim(), subeIdler }
  })
}

/** Next calls that were planned for the days, in every state. */
export function aramaPlanlari(depo: Depo, { sorumluId, aralik }: Kapsam) {
  const kendi = kiminki(sorumluId)
  const sahibi = leadSahibi(depo)
  const kendininkiler = new Set(depo.adaylar.filter((a) => kendi(sahibi(a))).map((a) => a.id))
  return depo.followuplar.filter((f) => kendininkiler.has(f.adayId) && aralikta(f.planAt, aralik))
}
/** Next calls that are or were due on the days. */
export const planlananAramalar = (depo: Depo, kapsam: Kapsam) =>
  aramaPlanlari(depo, kapsam).filter((f) => f.status !== 3)
/** The candidate was called, or a note written, on the day of the planned call. */
export const planArandi = (depo: Depo, plan: { adayId: number; planAt: string }) => {
  const gun = gunMetni(plan.planAt)
  return (
    depo.aramaKayitlari.some((a) => a.adayId === plan.adayId && gunMetni(a.callDate) === gun) ||
    depo.gorusmeNotlari.some((n) => n.adayId === plan.adayId && gunMetni(n.createDate) === gun)
  )
}

/** Answers within so many minutes are in time. */
const ZAMANINDA_DK = 30
export interface MesajCevabi {
  adayId: number
  /** When the candidate wrote, and when the clinic answered, called or noted a talk; nothing while it has not. */
  mesajSaat: string
  cevapSaat: string | null
  zamaninda: boolean
}
/** Messages that candidates wrote during working hours, and what became of each day's conversation. */
export function mesajCevaplari(
  depo: Depo,
  { sorumluId, aralik }: Kapsam,
  an = simdiMetni(),
  mesaiSonu = '18:00',
): MesajCevabi[] {
  const adaylar = new Map(depo.adaylar.map((a) => [a.id, a]))
  const kendi = kiminki(sorumluId)
  const sonlar = new Map<string, { adayId: number; mesajSaat: string }>()
  for (const m of depo.chatMesajlari) {
    const saat = m.createDate.slice(11, 16)
    if (m.mesajType === 1 || !aralikta(m.createDate, aralik) || saat < '09:00' || saat >= mesaiSonu) continue
    if (!kendi(adaylar.get(m.adayId)?.sorumluId ?? null) || m.createDate > an) continue
    const anahtar = `${m.adayId} ${gunMetni(m.createDate)}`
    const onceki = sonlar.get(anahtar)
    if (!onceki || m.createDate > onceki.mesajSaat) sonlar.set(anahtar, { adayId: m.adayId, mesajSaat: m.createDate })
  }
  const cevaplar = grupla(
    [
      ...depo.chatMesajlari.filter((m) => m.mesajType === 1).map((m) => ({ adayId: m.adayId, zaman: m.createDate })),
      ...depo.gorusmeNotlari.map((n) => ({ adayId: n.adayId, zaman: n.createDate })),
      ...depo.aramaKayitlari.map((a) => ({ adayId: a.adayId, zaman: a.callDate })),
    ],
    (cevap) => cevap.adayId,
  )
  return [...sonlar.values()].map(({ adayId, mesajSaat }) => {
    const sonraki = (cevaplar.get(adayId) ?? []).map((c) => c.zaman).filter((zaman) => zaman >= mesajSaat)
    const cevapSaat = sonraki.sort()[0] ?? null
    const dk = cevapSaat ? (Date.parse(cevapSaat) - Date.parse(mesajSaat)) / 60_000 : Infinity
    return { adayId, mesajSaat, cevapSaat, zamaninda: dk <= ZAMANINDA_DK }
  })
}
