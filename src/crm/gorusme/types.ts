import type { CallRecord } from '../types'

/** A call note with the calls that stand behind it. */
export interface GorusmeRaporSatir {
  id: number
  /** The candidate */
  hastaId: number
  createDate: string
  sorumlu: string
  subeAd: string
  hastaAdSoyad: string
  hastaCreateDate: string
  hastaDurumStr: string
  hastaTelefon: string
  durumu: number
  durumuStr: string
  icerik: string
  sonFollowUpPlanAt: string | null
  sonFollowUpNote: string
  callRecords: Pick<CallRecord, 'callType' | 'callDate' | 'duration'>[]
}

/** A candidate whose last note says "appointment given" while none is booked. */
export interface RandevuUyariSatir {
  hastaId: number
  adSoyad: string
  telefon: string
  subeAd: string
  notTarih: string
  sorumluAd?: string
}
/** What notes, calls and appointments of a period add up to. People are counted once, by their last note. */
export interface GorusmeOlculeri {
  toplam: number
  notHasta: number
  randevuVerildi: number
  olumluTakibe: number
  kararsiz: number
  ulasilmiyor: number
  olumsuz: number
  diger: number
  callAdet: number
  callHasta: number
  callAranan: number
  callSureSn: number
  waAdet: number
  waSureSn: number
  donulecek: number
  aranmayan: number
  gunRandevuGelen: number
  gunRandevuGelmedi: number
  gunRandevuBekleyen: number
  randevuHasta: number
  randevuUyari: number
  olumluHasta: number
  olumsuzHasta: number
}
interface GorusmeSubeOzeti extends GorusmeOlculeri {
  subeAd: string
  randevuUyariList: RandevuUyariSatir[]
}
export interface GorusmeOzetSatir extends GorusmeOlculeri {
  sorumluAd: string
  randevuUyariList: RandevuUyariSatir[]
  subeler: GorusmeSubeOzeti[]
}
export interface GorusmeListesi {
  items: GorusmeRaporSatir[]
  total: number
  ozet: GorusmeOzetSatir[]
}

/** Results as the report names them, in the order of its filter. */
export const RAPOR_SONUCLARI: Record<number, string> = {
  1: 'Ulaşılmıyor',
  2: 'Olumsuz',
  3: 'Olumlu Takibe Al',
  4: 'Kapsam Dışı',
  10: 'Randevu Verildi',
  12: 'Fiyat Araştırması',
  13: 'Kararsız Tekrar Ara',
}
