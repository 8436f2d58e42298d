import { createEventHook } from '@vueuse/core'
import type { TakipBeyani } from '../../patient/types'
import { grupla, sirala } from '../../shared/liste/liste'
import type { TedaviPlanDurumu } from '../../treatment/types'

/** The patient's notes have changed, and with them perhaps who is to be asked today. */
export const notlarDegisti = createEventHook()

/** What the opener of the card knows of the patient; the rest comes with the summary. */
export interface HastaBasligi {
  id: number
  ad?: string | null
  soyad?: string | null
  tel?: string | null
  protokolNo?: string | number | null
  sube?: string | null
  createDate?: string | null
  /** The candidate that the patient came from. */
  adayHastaId?: number | null
}
export interface KlinikHastaNotu {
  id: number
  tarih: string
  noteType: number
  icerik: string
  takipTipi: TakipBeyani | null
  sonrakiTarih: string | null
  parentNoteId: number | null
  silinebilir: boolean
}
/** A clinic patient as the call centre sees it. */
export interface KlinikHastaOzet extends Required<HastaBasligi> {
  fotoList: { id: number; path: string; ad: string }[]
  finansal: { anlasmaToplam: number; odenenToplam: number; kalan: number }
  planlar: {
    id: number
    durum: TedaviPlanDurumu
    hekim: string
    toplamMiktar: number
    tarih: string
    pivot: { turAd: string; adet: number; toplam: number }[]
    gorusmeNot: string
  }[]
  randevular: { id: number; baslamaTarih: string; doktor: string; sube: string; aciklama: string }[]
  odemeList: {
    id: number
    tarih: string
    hekim: string
    miktar: number
    odemeTur: string
    blokajda: boolean
    blokeCozulmeTarihi: string | null
  }[]
  denetimNotlar: KlinikHastaNotu[]
  /** The follow-up unit's question that nobody has answered yet. */
  acikSoru: Pick<KlinikHastaNotu, 'id' | 'tarih' | 'icerik'> | null
}

/** Notes with their replies below them, the oldest first. A reply whose root is not in the list stands by itself. */
export function notKonusmalari(notlar: readonly KlinikHastaNotu[]) {
  const idler = new Set(notlar.map((n) => n.id))
  const koku = ({ parentNoteId }: KlinikHastaNotu) => (parentNoteId && idler.has(parentNoteId) ? parentNoteId : null)
  const gruplar = grupla(notlar, koku)
  return (gruplar.get(null) ?? []).map((kok) => ({
    kok,
    cevaplar: sirala(gruplar.get(kok.id) ?? [], (n) => n.tarih, 'artan', { metin: 'duz' }),
  }))
}
