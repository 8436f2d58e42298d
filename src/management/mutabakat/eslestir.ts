import type { OdemeMutabakat } from './types'

export interface Eslesme {
  /** The held payments that the text names. */
  islemIdler: number[]
  /** Every number of the text that belongs to a payment. */
  bulunanlar: ReadonlySet<string>
  mesaj: string
  uyari: boolean
}

/** The administration's copy has pictures before its words. */
export const imleyen = (admin?: boolean) => (isaret: string, metin: string) => (admin ? `${isaret} ${metin}` : metin)

/** Looks for the payments that a payout mail names; nothing when there is no number in the text. */
export function mailiEslestir(
  metin: string,
  satirlar: readonly OdemeMutabakat[],
  isaretler: { yok: string },
): Eslesme | null {
  const numaralar = new Set(metin.match(/\d{8,}/g))
  if (!numaralar.size) return null
  const uyanlar = satirlar.filter((s) => s.paymentTransactionId && numaralar.has(s.paymentTransactionId))
  const bulunanlar = new Set(uyanlar.map((s) => s.paymentTransactionId))
  const gecmisler = uyanlar.filter((s) => s.hesabaGecti).length
  const bulunmayan = numaralar.size - bulunanlar.size
  return {
    islemIdler: uyanlar.filter((s) => !s.hesabaGecti).map((s) => s.islemId),
    bulunanlar,
    mesaj: [
      `${bulunanlar.size} işlem eşleşti ve seçildi.`,
      gecmisler && ` ${gecmisler} tanesi zaten işaretliydi.`,
      bulunmayan && ` ${isaretler.yok}${bulunmayan} numara sistemde bulunamadı.`,
    ]
      .filter(Boolean)
      .join(''),
    uyari: bulunmayan > 0,
  }
}
