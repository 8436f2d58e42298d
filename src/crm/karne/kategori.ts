/** Figures behind which stands a list, with the list's title. */
export const KATEGORILER = {
  GELEN_META: 'Gelen Data (Meta)',
  TEKRAR_TIKLAMA: 'Tekrar Tıklama',
  SURELI_MESAJ: 'Süreli Mesaj',
  MANUEL_ATAMA: 'Manuel Atama',
  RANDEVU_VERILEN: 'Randevu Verilen',
  RANDEVU_SONUC: 'Hasta Geldi mi? + Beklenen',
  RANDEVU_GELDI: 'Randevu Geldi',
  RANDEVU_GELMEDI: 'Randevu Gelmedi',
  RANDEVU_BEKLENIYOR: 'Bekleyen Randevu',
  GORUSME: 'Görüşme Notları',
  ARAMA: 'Aramalar',
  ONAYLANAN: 'Onaylanan',
  KESINLESMEMIS: 'Kesinleşmemiş',
  CEVAP_BEKLEYEN: 'Cevapsız Bekleyen',
  ARANMAYAN_TAKIP: 'Aranmayan Takip',
  ARAMASIZ_OLUMSUZ: 'Aramasız Olumsuz',
} as const
export type PerformansKategori = keyof typeof KATEGORILER

/** What a day's note is about: the five columns of discipline, then the three of results. */
export const KOMUTA_KRITERLERI = {
  GENEL: 'Genel',
  S1: 'S1 · Yeni Lead',
  S2: 'S2 · Takip',
  S3: 'S3 · Özen',
  S4: 'S4 · Eski Tarama',
  S5: 'S5 · Olumsuz',
  M1: 'M1 · Randevu',
  M2: 'M2 · Geldi',
  M3: 'M3 · Onay/Hedef',
} as const
export type KomutaKriter = keyof typeof KOMUTA_KRITERLERI
export const kriterAdi = (kod: string) => (KOMUTA_KRITERLERI as Record<string, string | undefined>)[kod] ?? kod
