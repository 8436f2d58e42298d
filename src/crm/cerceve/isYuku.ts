import { createEventHook } from '@vueuse/core'

/** A candidate was called, or given another status: who counts the open work asks anew. */
export const isYukuDegisti = createEventHook()

/** One agent's open work, and the day so far. */
export interface IsYukuSatir {
  sorumluId: number
  sorumluAd: string
  aranmayan: number
  donulecek: number
  /** Appointments due today, by arrival. */
  randevuToplam: number
  randevuBekliyor: number
  randevuGeldi: number
  randevuGelmedi: number
  /** Candidates to call and appointments still awaited. */
  toplamIs: number
  /** The agent's phone reports no calls. */
  callLoggerYok: boolean
  dkToplam: number
  konusulanHasta: number
  gorusmeToplam: number
  verilenRandevu: number
}
export const IS_YUKU_SAYILARI = [
  'aranmayan',
  'donulecek',
  'randevuToplam',
  'randevuBekliyor',
  'randevuGeldi',
  'randevuGelmedi',
  'toplamIs',
  'dkToplam',
  'konusulanHasta',
  'gorusmeToplam',
  'verilenRandevu',
] as const satisfies readonly (keyof IsYukuSatir)[]

export interface IsYuku {
  tarih: string
  /** The tempo figures run up to it. */
  tempoSaat: string
  ekipOrtDk: number
  ekipOrtGorusme: number
  satirlar: IsYukuSatir[]
  toplam: Record<(typeof IS_YUKU_SAYILARI)[number], number>
}
