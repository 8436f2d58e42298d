import type { SoruSecenek } from './pencere/useAlert'

/** Kinds of note that staff write on a patient, and who may write or answer with which. */
export const denetimNotTipleri = {
  1: 'Önemli',
  2: 'Hekime Not',
  3: 'Hekim Cevap',
  4: 'Sekretere Not',
  5: 'Sekreter Cevap',
  6: 'Akademi Takip',
  7: 'Marketing Takip',
  8: 'Yönetim Takip',
  9: 'Yönetim Cevap',
  10: 'Tedavi Plan',
  11: "CRM'e Not",
  12: 'Alarm',
  13: 'CRM Cevap',
  14: 'Tahsilat Müzakere',
  15: 'Klinik Sorumlu',
  16: 'Klinik Sorumlu Cevap',
  17: 'Erteleme Notu',
  18: 'CRM Takip Notu',
  19: "Lab'a Not",
  20: 'Lab Cevap',
} as const
type DenetimNotTipi = keyof typeof denetimNotTipleri

/**
 * Asked when the question that somebody was answering has been answered or replaced meanwhile: the answer would be stored
 * under the one that waits now.
 */
export const baskaSoru = (simdiki: { icerik: string }): SoruSecenek => ({
  title: 'Soru Değişmiş',
  message: `Siz yazarken bekleyen soru değişti. Şimdi bekleyen:\n\n${simdiki.icerik}\n\nYazdığınız buna cevap olarak gönderilsin mi?`,
  confirmText: 'Gönder',
  cancelText: 'Vazgeç',
})

const tablo: Record<string, string> = denetimNotTipleri
export const denetimNotAd = (kod: number | string) =>
  Object.hasOwn(tablo, String(kod)) ? tablo[String(kod)] : `Diğer (${kod})`

const secenekler = (...kodlar: DenetimNotTipi[]) => kodlar.map((val) => ({ val, label: denetimNotTipleri[val] }))

const SEKRETER: DenetimNotTipi[] = [5]
const HEKIM: DenetimNotTipi[] = [3]
const yazar: Record<string, DenetimNotTipi[]> = {
  ROLE_MUDUR: [1, 2, 3, 4, 5, 8, 10],
  ROLE_SEKRETER: SEKRETER,
  ROLE_BASIC: SEKRETER,
  ROLE_DOKTOR: HEKIM,
  ROLE_DOKTOR_STAF: HEKIM,
  ROLE_ASISTAN: HEKIM,
  ROLE_YARDIMCI: HEKIM,
}

export const denetimNotYazmaTipleri = (rol?: string | null) => secenekler(...(yazar[rol ?? ''] ?? []))
export const denetimNotCevapTipleri = (rol?: string | null) =>
  secenekler(...(rol && rol !== 'ROLE_MUDUR' && yazar[rol] ? yazar[rol] : ([5, 3] as const)))
