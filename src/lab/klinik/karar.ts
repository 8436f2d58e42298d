import { grupla } from '../../shared/liste/liste'
import { bosDis, type ToothInfo } from '../../treatment/dis/disBilgisi'
import type { Cene } from '../../treatment/dis/disNo'
import type { AbutmentTip, OlcuKarar } from '../olcu'
import type { OlcuListeUyesi } from '../types'

export const KARARLAR: Record<OlcuKarar, { ad: string; isaret: string; ipucu: string; ton: string }> = {
  ONAY: { ad: 'Onay', isaret: '✓', ipucu: 'Kabul ettiğiniz üyeleri seçin', ton: 'ton-success' },
  RPT: { ad: 'RPT (Dijital)', isaret: '↻', ipucu: 'Yeni dijital ölçü gönder', ton: 'ton-error' },
  DUZELTME: { ad: 'Düzeltme (Analog)', isaret: '✎', ipucu: 'Yeni analog ölçü gönder', ton: 'ton-warning' },
}
export const KATEGORILER = { 1: 'Plastik', 2: 'Bitim' } as const
/** A try-in or final work, whichever the order's members are. */
export const olcuKategorisi = (uyeler: readonly OlcuListeUyesi[]) => uyeler.find((u) => u.islemTip)?.islemTip ?? null

/** The order that takes the place of what was not accepted. */
export interface YeniIsFormu {
  labIslemTipId: number | null
  /** In the order in which they were ticked. */
  rptTipIds: number[]
  renk: string
  abutmentTip: AbutmentTip | ''
  aciklama: string
  fotolar: File[]
  stller: File[]
}

const CENE_BASLARI: Record<Cene, string> = { ust: '1256', alt: '3478' }
/** The members on teeth of a jaw, milk teeth among them; a whole jaw as one unit is none of its teeth. */
export const ceneninUyeleri = (uyeler: readonly OlcuListeUyesi[], cene: Cene) =>
  uyeler.filter((u) => CENE_BASLARI[cene].includes(u.disNo[0]))

export function uyeDisBilgisi(uyeler: readonly OlcuListeUyesi[], secilen: readonly number[]): ToothInfo {
  return Object.fromEntries(
    [...grupla(uyeler, (u) => u.disNo)].map(([disNo, disteki]) => [
      disNo,
      {
        ...bosDis(),
        count: disteki.length,
        types: ['protez'],
        selected: disteki.some((u) => secilen.includes(u.id)),
        label: [...new Set(disteki.flatMap((u) => u.islemAd || []))].join(', '),
      },
    ]),
  )
}
