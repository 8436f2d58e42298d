import { KONUSMA_SN, cevapsizMi } from '../../src/crm/aday'
import type { AktifHastaTipi } from '../../src/crm/klinik/types'
import { grupla, sirala, topla } from '../../src/shared/liste/liste'
import { gunEkle, simdiMetni } from '../../src/shared/tarih'
import { girebilir, tumTemsilciler } from '../cekirdek'
import { baslayanMi } from '../clinic/rapor'
import { aralikta, kayitGunu, type Aralik } from '../girdi'
import { gununSahibi, leadSahibi, planSahibi, randevuSahibi, SORUMLUSUZ, temsilcininLeadi } from '../kayitSahibi'
import type { DenetimNotKaydi } from '../patient/denetim'
import type { HastaKaydi } from '../patient/tablolar'
import { odenenTutar } from '../payments/borc'
import { yenidenEskiye } from '../sira'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { kararsizPlanlar, sonGorusme } from '../treatment/planKaydi'
import type { PlanKaydi } from '../treatment/tablolar'
import { enYeni, planinAramasi, planTutarlari } from './aday'
import type { AdayKaydi, CallRecordKaydi, FollowupKaydi, GorusmeNotKaydi, LeadOlayTuru } from './tablolar'

/**
 * What the call centre's figures are made of. Each function answers with the records themselves, so that a figure and
 * the list behind it can't differ: screens count them, add them up or show them.
 */
export interface Kapsam {
  /** Whose work; nobody named means everybody's. */
  sorumluId: number | null
  aralik: Aralik
}
const kiminki = (sorumluId: number | null) => (id: number | null) =>
  sorumluId == null || (id ?? SORUMLUSUZ) === sorumluId

/** Arrivals that count as incoming leads, wherever "Gelen (Meta)" stands. */
const META_GELISLERI: LeadOlayTuru[] = ['GELEN_DATA', 'DEVRALINAN', 'TEKRAR_TIKLAMA', 'DEVIR_GELEN']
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
/** The note tells of a talk, not of a call that nobody took. */
const ulasildiMi = ({ durumu }: GorusmeNotKaydi) => durumu !== 1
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
/** Appointments that are the agent's work, by the day they are due. */
export function dusenRandevular(depo: Depo, { sorumluId, aralik }: Kapsam) {
  const kendi = kiminki(sorumluId)
  const sahibi = randevuSahibi(depo)
  return depo.crmRandevular.filter((r) => aralikta(r.baslamaTarih, aralik) && kendi(sahibi(r)))
}
/** The lead had come in during the same month; anything else is work on earlier ones. */
export const yeniLeadMi = (aday: AdayKaydi | undefined, an: string) => aday?.createDate.slice(0, 7) === an.slice(0, 7)

/** Candidates who became clinic patients. */
export function donusenler(depo: Depo, { sorumluId, aralik }: Kapsam) {
  const kendi = kiminki(sorumluId)
  return depo.adaylar.filter((a) => a.donusumTarihi && kendi(a.donusumSorumluId) && aralikta(a.donusumTarihi, aralik))
}

/**
 * Treatment plans of the call centre's clinic patients: approved ones by their approval, for the agent of that day;
 * unconfirmed ones by the meeting, for the present agent.
 */
export function planlar(depo: Depo, { sorumluId, aralik }: Kapsam, durum: 'O' | 'K') {
  return depo.planlar.filter((p) => {
    if (p.durum !== durum || !aralikta(planGunu(p), aralik) || bul(depo.hastalar, p.hastaId)!.silindi) return false
    const kim = planSahibi(depo, p).sorumluId
    return kim != null && (sorumluId == null || kim === sorumluId)
  })
}
/** The day a plan counts for. */
export const planGunu = (p: PlanKaydi) => (p.durum === 'O' ? p.onaylamaTarih : (p.onGorusmeTarih ?? p.tarih)) ?? ''

interface KlinikHastasi {
  hasta: HastaKaydi
  tip: AktifHastaTipi
  /** Whose the patient is in this list, and at which branch: of an agreement those of its day, else the present ones. */
  sorumluId: number | null
  subeId: number
  /** The agreements that put the patient there. */
  onayli: PlanKaydi[]
  kararsiz?: PlanKaydi
}
/**
 * The call centre's clinic patients, each in one group: by the agreements, else by the undecided plan, else by the
 * registration. The period is asked for the day that put the patient there.
 */
export function klinikHastalari(depo: Depo, { sorumluId, aralik }: Kapsam, subeId: number | null = null) {
  const planlari = grupla(depo.planlar, (p) => p.hastaId)
  const odemeleri = grupla(depo.odemeler, (o) => o.hastaId)
  const anlasmalari = grupla(planlar(depo, { sorumluId, aralik }, 'O'), (p) => p.hastaId)
  const kendi = kiminki(sorumluId)
  const tutar = planTutarlari(depo)
  return depo.hastalar
    .filter((h) => !h.silindi)
    .flatMap((hasta): KlinikHastasi[] => {
      const planlar = planlari.get(hasta.id) ?? []
      const hepsi = planlar.filter((p) => p.durum === 'O')
      if (hepsi.length) {
        const onayli = anlasmalari.get(hasta.id)
        if (!onayli) return []
        const odenen = topla(odemeleri.get(hasta.id) ?? [], odenenTutar)
        const tip = baslayanMi({ odenen, onayliPlanUcret: topla(hepsi, tutar) }) ? 'O' : 'G'
        const son = yenidenEskiye(onayli, planGunu)[0]
        const sahibi = planSahibi(depo, son)
        return [{ hasta, tip, sorumluId: sahibi.sorumluId, subeId: sahibi.subeId, onayli }]
      }
      if (!hasta.sorumluId || !kendi(hasta.sorumluId)) return []
      const kararsizlar = kararsizPlanlar({ planlar }, hasta.id)
      const kararsiz = kararsizlar.at(0)
      if (!(kararsiz ? sonGorusme(kararsizlar, aralik) : aralikta(hasta.tarih, aralik))) return []
      const tip = kararsiz ? 'K' : 'M'
      return [{ hasta, tip, sorumluId: hasta.sorumluId, subeId: hasta.subeId, onayli: [], kararsiz }]
    })
    .filter((h) => subeId == null || h.subeId === subeId)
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
  const kendi = kiminki(sorumluId)
  return depo.hastalar
    .filter((h) => !h.silindi && h.sorumluId && kendi(h.sorumluId))
    .filter((h) => planlari.get(h.id)?.every((p) => p.durum === 'K'))
    .map((hasta) => {
      const notlar = notlari.get(hasta.id) ?? []
      const takipler = crmTakipNotlari(notlar)
      return { hasta, notlar, sonTakip: takipler.at(0), beyan: takipler.find((n) => n.takipTipi) }
    })
}

const ACIK = [0, 9] as const
/** Open work as it stands now: candidates never called, and those to be called back. */
export function havuz(depo: Depo, sorumluId: number | null, durum: (typeof ACIK)[number]) {
  const kendi = kiminki(sorumluId)
  const sahibi = leadSahibi(depo)
  return depo.adaylar.filter((a) => a.durumu === durum && kendi(sahibi(a)))
}

/** The team of a period: whoever has been blocked since belongs to it when there was work done in it. */
export function donemTemsilcileri(depo: Depo, aralik: Aralik) {
  const kapsam = { sorumluId: null, aralik }
  const calisti = new Set([
    ...[...gorusmeler(depo, kapsam), ...gonderilenMesajlar(depo, kapsam)].map((k) => k.userId),
    ...aramalar(depo, kapsam).map((a) => a.sorumluId),
  ])
  return tumTemsilciler(depo).filter((k) => girebilir(k) || calisti.has(k.id))
}

interface Calisan {
  id: number
  name: string
  lastName: string
  adSoyad: string
  subeIdler: readonly number[]
}
/**
 * Whose rows a period's figures need to add up to their totals: the agents, then whoever else has records in it, such as
 * a manager or an account that is gone. So do the messages and planned calls of leads without an agent, and with
 * `bekleyenler` those that wait for a call.
 */
export function calisanlar(depo: Depo, aralik: Aralik, { bekleyenler = false } = {}): Calisan[] {
  const kapsam = { sorumluId: null, aralik }
  const sahipsizBekler = bekleyenler && ACIK.some((durum) => havuz(depo, SORUMLUSUZ, durum).length)
  const idler = new Set<number>([
    ...donemTemsilcileri(depo, aralik).map((k) => k.id),
    ...[...gorusmeler(depo, kapsam), ...gonderilenMesajlar(depo, kapsam)].map((k) => k.userId!),
    ...[...planlar(depo, kapsam, 'O'), ...planlar(depo, kapsam, 'K')].map((p) => planSahibi(depo, p).sorumluId!),
    ...[
      ...depo.leadOlaylari.filter((o) => aralikta(o.an, aralik)),
      ...aramalar(depo, kapsam),
      ...verilenRandevular(depo, kapsam),
    ].map((k) => k.sorumluId ?? SORUMLUSUZ),
    ...dusenRandevular(depo, kapsam).map(randevuSahibi(depo)),
    ...donusenler(depo, kapsam).map((a) => a.donusumSorumluId ?? SORUMLUSUZ),
    ...[...planlananAramalar(depo, kapsam), ...mesajCevaplari(depo, kapsam)].map((k) => k.sahibi),
    ...(sahipsizBekler ? [SORUMLUSUZ] : []),
  ])
  return [...idler].map((id) => {
    const { name, lastName, subeIdler } = bul(depo.kullanicilar, id) ?? {
      name: 'Sorumlusuz',
      lastName: '',
      subeIdler: [],
    }
    return { id, name, lastName, adSoyad: `${name} ${lastName}`.trim(), subeIdler }
  })
}

/** Next calls that were planned for the days, in every state, as the list of the agent who has the candidates now. */
export function aramaPlanlari(depo: Depo, { sorumluId, aralik }: Kapsam) {
  const kendininkiler = new Set(depo.adaylar.filter(temsilcininLeadi(depo, sorumluId)).map((a) => a.id))
  return depo.followuplar.filter((f) => kendininkiler.has(f.adayId) && aralikta(f.planAt, aralik))
}
/** Next calls that are or were due on the days, each with the agent who had the candidate on its day. */
export function planlananAramalar(depo: Depo, { sorumluId, aralik }: Kapsam) {
  const kendi = kiminki(sorumluId)
  const gunSahibi = gununSahibi(depo)
  const adaylar = new Map(depo.adaylar.map((a) => [a.id, a]))
  return depo.followuplar
    .filter((f) => f.status !== 3 && aralikta(f.planAt, aralik))
    .map((f) => ({ ...f, sahibi: gunSahibi(adaylar.get(f.adayId)!, kayitGunu(f.planAt)) }))
    .filter((f) => kendi(f.sahibi))
}
/** The planned call was made on its day: the candidate was called, or a note written. */
export const planArandi = (depo: Depo, plan: FollowupKaydi) => {
  const gun = kayitGunu(plan.planAt)
  const buArama = (adayId: number | null, an: string) =>
    adayId === plan.adayId && kayitGunu(an) === gun && planinAramasi(plan, an)
  return (
    depo.aramaKayitlari.some((a) => buArama(a.adayId, a.callDate)) ||
    depo.gorusmeNotlari.some((n) => buArama(n.adayId, n.createDate))
  )
}

const MESAI_BASI = '09:00'
/** Answers within so many minutes are in time. */
const ZAMANINDA_DK = 30
interface MesajCevabi {
  adayId: number
  /** Who had the candidate on the day. */
  sahibi: number
  /** Since when an agent could answer on the day. */
  an: string
  /** When the candidate wrote, and when somebody answered, talked or noted a talk; nothing while nobody has. */
  mesajSaat: string
  cevapSaat: string | null
  zamaninda: boolean
}
/**
 * What candidates wrote, and what became of each day's conversation. Whatever comes after work belongs to the next
 * morning, and who is left without an answer stands on every day until somebody answers.
 */
export function mesajCevaplari(
  depo: Depo,
  { sorumluId, aralik }: Kapsam,
  an = simdiMetni(),
  mesaiSonu = '18:00',
): MesajCevabi[] {
  const kendi = kiminki(sorumluId)
  const gunSahibi = gununSahibi(depo)
  const adaylar = new Map(depo.adaylar.map((a) => [a.id, a]))
  const yazilanlar = grupla(
    depo.chatMesajlari.filter((m) => m.mesajType !== 1 && m.createDate <= an),
    (m) => m.adayId,
  )
  const cevaplar = grupla(
    [
      ...depo.chatMesajlari.filter((m) => m.userId).map((m) => ({ adayId: m.adayId, zaman: m.createDate })),
      ...depo.gorusmeNotlari.filter(ulasildiMi).map((n) => ({ adayId: n.adayId, zaman: n.createDate })),
      ...depo.aramaKayitlari.filter(konusulduMu).map((a) => ({ adayId: a.adayId, zaman: a.callDate })),
    ],
    (cevap) => cevap.adayId,
  )
  const sonGun = [aralik.bit, kayitGunu(an)].sort()[0]

  const hepsi = [...yazilanlar].flatMap(([adayId, mesajlar]) => {
    const aday = adaylar.get(adayId)!
    const zamanlar = (cevaplar.get(adayId) ?? []).map((c) => c.zaman).sort()
    /** The last message of each day. */
    const sonlar = new Map(
      sirala(mesajlar, (m) => m.createDate, 'artan', { metin: 'duz' }).map(({ createDate }) => {
        const basladi = cevapBasi(createDate, mesaiSonu)
        return [kayitGunu(basladi), { basladi, mesajSaat: createDate }]
      }),
    )
    return [...sonlar].flatMap(([gun, { basladi, mesajSaat }], i, gunler): MesajCevabi[] => {
      const cevapSaat = zamanlar.find((zaman) => zaman >= mesajSaat) ?? null
      const satir = (bas: string) => ({
        adayId,
        sahibi: gunSahibi(aday, kayitGunu(bas)),
        an: bas,
        mesajSaat,
        cevapSaat,
        zamaninda: false,
      })
      if (cevapSaat) {
        const dk = (Date.parse(cevapSaat) - Date.parse(basladi)) / 60_000
        // What was settled in the evening is nothing that the next day has to do.
        return dk >= 0 && aralikta(basladi, aralik) ? [{ ...satir(basladi), zamaninda: dk <= ZAMANINDA_DK }] : []
      }
      const sonraki = gunler.at(i + 1)?.[0] ?? gunEkle(sonGun, 1)
      const satirlar: MesajCevabi[] = []
      for (let g = gun > aralik.bas ? gun : aralik.bas; g <= sonGun && g < sonraki; g = gunEkle(g, 1))
        satirlar.push(satir(g === gun ? basladi : `${g} ${MESAI_BASI}:00`))
      return satirlar
    })
  })
  return hepsi.filter((m) => kendi(m.sahibi))
}
/** From when on a message can be answered. */
function cevapBasi(an: string, mesaiSonu: string): string {
  const [gun, saat] = [kayitGunu(an), an.slice(11, 16)]
  if (saat >= MESAI_BASI && saat < mesaiSonu) return an
  return `${saat < MESAI_BASI ? gun : gunEkle(gun, 1)} ${MESAI_BASI}:00`
}
