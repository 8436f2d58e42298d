import { gunMetni, tarihOku } from '../../shared/tarih'
import type { LeadSatir } from '../types'

/** What the language model learns of a lead: no surname, phone or other contact data. */
export interface OncelikLead {
  id: number
  ad: string
  durumu: number
  kayitGunSayisi: number | null
  callCount: number
  gorusmeNotCount: number
  donulecekSayisi: number
  sonNotOzet: string | null
  /** Negative when overdue */
  sonFollowupGunFarki: number | null
  subeRumuz: string
}
export interface OncelikOgesi {
  id: number
  oncelik: number | string
  gerekce: string
}
export interface OncelikPlani {
  oncelikler: OncelikOgesi[]
  toplamAnalizlenen: number
  /** The model's answer where the server could not read it. */
  hamYanit?: string
}

const EN_COK = 150
const DURUM_PUANI: Partial<Record<number, number>> = { 8: 70, 3: 60, 5: 40, 2: 20 }
/** Never called, to be called back, or done with: other lists are for them. */
const DISARIDA = [0, 1, 4, 6, 7, 9]

function gunFarki(an: string | null | undefined, simdi: Date): number | null {
  const tarih = tarihOku(an)
  return tarih && Math.floor((tarih.getTime() - simdi.getTime()) / 86_400_000)
}

export function oncelikSkoru(lead: LeadSatir, simdi: Date): number {
  const fark = gunFarki(lead.sonFollowUp?.planAt, simdi) ?? 0
  return (
    (DURUM_PUANI[lead.durumu] ?? 0) +
    Math.min(50, 5 * Math.max(0, -fark)) +
    (lead.callCount ? 0 : 20) +
    (lead.donulecekSayisi >= 3 ? 10 : 0)
  )
}

/** The leads that are due by today, the most pressing first. */
export function analizEdilecekler(satirlar: readonly LeadSatir[], simdi: Date): OncelikLead[] {
  const bugun = gunMetni(simdi)
  return satirlar
    .filter((l) => !DISARIDA.includes(l.durumu) && gunMetni(l.sonFollowUp?.planAt) <= bugun)
    .map((lead) => ({ lead, skor: oncelikSkoru(lead, simdi) }))
    .sort((a, b) => b.skor - a.skor)
    .slice(0, EN_COK)
    .map(({ lead }) => {
      const kayit = tarihOku(lead.createDate)
      return {
        id: lead.id,
        ad: lead.ad ?? '',
        durumu: lead.durumu,
        kayitGunSayisi: kayit && Math.floor((simdi.getTime() - kayit.getTime()) / 86_400_000),
        callCount: lead.callCount ?? 0,
        gorusmeNotCount: lead.gorusmeNotCount ?? 0,
        donulecekSayisi: lead.donulecekSayisi ?? 0,
        sonNotOzet: lead.sonGorusmeNot?.icerik?.slice(0, 60) ?? null,
        sonFollowupGunFarki: gunFarki(lead.sonFollowUp?.planAt, simdi),
        subeRumuz: lead.sube?.rumuz ?? '',
      }
    })
}
