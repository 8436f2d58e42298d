/** The approved patients' stream, and that of those who have not decided. */
export type AnketSegmenti = 'ONAYLI' | 'KESIN'
/** Layers of the approved patients' stream: welcome, process pulse, closing NPS. */
export type AnketKatmani = 'A' | 'B' | 'C'
/** Reason survey, information page, and the attempt to win somebody back. */
export type AnketMesajTipi = 'ANKET' | 'BILGI' | 'GERI_KAZANIM'
export type LinkTipi = 'anket' | 'bilgi'
export type AnketMesajDurumu = 'GONDERILDI' | 'BEKLIYOR' | 'DURDU' | 'IPTAL'
export type AnketIptalNedeni = 'CEVAP' | 'RANDEVU' | 'KATEGORI' | 'PLAN_DEGISTI' | 'CAP' | 'TELEFON'
export type NpsGrubu = 'PROMOTER' | 'PASIF' | 'DETRAKTOR'

export const KATMANLAR: readonly { deger: AnketKatmani; ad: string }[] = [
  { deger: 'A', ad: 'A · Karşılama' },
  { deger: 'B', ad: 'B · Süreç Nabzı' },
  { deger: 'C', ad: 'C · Kapanış NPS' },
]
const KAPANIS = 99
/** The welcome is the first message, up to ten pulses follow, the closing one has a number of its own. */
export const mesajKatmani = (mesajNo: number | null | undefined): AnketKatmani | null =>
  mesajNo === 1 ? 'A' : mesajNo === KAPANIS ? 'C' : mesajNo && mesajNo >= 2 && mesajNo <= 11 ? 'B' : null
export const katmanNo = (katman: AnketKatmani, turNo = 1) => (katman === 'A' ? 1 : katman === 'C' ? KAPANIS : turNo + 1)
export function mesajAdi(mesajNo: number | null | undefined): string {
  if (mesajNo == null) return '—'
  const katman = mesajKatmani(mesajNo)
  if (!katman) return `#${mesajNo}`
  return katman === 'B' ? `B · Nabız ${mesajNo - 1}` : KATMANLAR.find((k) => k.deger === katman)!.ad
}

export const MESAJ_DURUMLARI: Record<AnketMesajDurumu, { ad: string; ton: string }> = {
  GONDERILDI: { ad: 'Gönderildi', ton: 'badge-success badge-soft' },
  BEKLIYOR: { ad: 'Sırada', ton: 'badge-warning badge-soft text-base-content' },
  DURDU: { ad: 'Durdu', ton: 'badge-ghost' },
  IPTAL: { ad: 'İptal', ton: 'badge-error badge-soft' },
}
const IPTAL_NEDENLERI: Record<AnketIptalNedeni, string> = {
  CEVAP: 'cevap verdi',
  RANDEVU: 'randevu aldı',
  KATEGORI: 'kategori değişti',
  PLAN_DEGISTI: 'plan değişti',
  CAP: 'tavan',
  TELEFON: 'telefon',
}
const tablodan = (tablo: object, kod: string | null | undefined) =>
  kod && Object.hasOwn(tablo, kod) ? (tablo as Record<string, unknown>)[kod] : undefined
/** Codes that came later than this table are shown as they are. */
export const mesajDurumu = (kod: string | null | undefined): { ad: string; ton: string } =>
  (tablodan(MESAJ_DURUMLARI, kod) as { ad: string; ton: string } | undefined) ?? { ad: kod ?? '—', ton: 'badge-ghost' }
export const iptalNedeni = (kod: string | null | undefined): string =>
  (tablodan(IPTAL_NEDENLERI, kod) as string | undefined) ?? kod ?? ''

/** What a score means to the reader's eye. */
type Begeni = 'iyi' | 'orta' | 'kotu'
export const BEGENI_RENKLERI: Record<Begeni, string> = {
  iyi: 'text-success',
  orta: 'text-warning-content dark:text-warning',
  kotu: 'text-error',
}
/** The same for figures on cards. */
export const BEGENI_TONLARI = { iyi: 'success', orta: 'warning', kotu: 'error' } as const satisfies Record<
  Begeni,
  string
>
export const NPS_GRUPLARI: Record<NpsGrubu, { ad: string; begeni: Begeni }> = {
  PROMOTER: { ad: 'Promoter', begeni: 'iyi' },
  PASIF: { ad: 'Pasif', begeni: 'orta' },
  DETRAKTOR: { ad: 'Detraktör', begeni: 'kotu' },
}
/** One answer between 0 and 10. */
export const npsGrubu = (nps: number): NpsGrubu => (nps >= 9 ? 'PROMOTER' : nps >= 7 ? 'PASIF' : 'DETRAKTOR')
/** The group that a row names; one that came later than this table is shown as it is. */
export function grupGorunumu(kod: string | null | undefined): { ad: string; renk?: string } {
  const grup = tablodan(NPS_GRUPLARI, kod) as { ad: string; begeni: Begeni } | undefined
  return grup ? { ad: grup.ad, renk: BEGENI_RENKLERI[grup.begeni] } : { ad: kod || '—' }
}
/** The score over many answers; none without any. */
export const npsSkorBegenisi = (skor: number | null | undefined): Begeni | null =>
  skor == null ? null : skor >= 30 ? 'iyi' : skor >= 0 ? 'orta' : 'kotu'

export type AnketCevapDurumu = 1 | 2 | 3
export const CEVAP_DURUMLARI: Record<AnketCevapDurumu, { ikon: string; ad: string; begeni: Begeni }> = {
  1: { ikon: '😊', ad: 'Olumlu', begeni: 'iyi' },
  2: { ikon: '😐', ad: 'Nötr', begeni: 'orta' },
  3: { ikon: '😟', ad: 'Sorun', begeni: 'kotu' },
}

/** Why a patient has not decided yet. */
export const ANKET_NEDENLERI = {
  1: 'Fiyat yüksek',
  2: 'Erteliyor',
  3: 'Hekim',
  4: 'Klinik ortamı',
  5: 'Süreç bilgisi',
  6: 'Ödeme seçeneği',
  7: 'Ulaşım',
  8: 'Diğer',
  9: 'Hijyen',
}
/** What a patient asks for on the information page. */
export const ANKET_NIYETLERI = {
  1: '📞 Beni arayın',
  2: '🦷 Randevu istiyorum',
  3: '💰 Ödeme/taksit öğrenmek',
  4: '🤔 Henüz düşünüyor',
}
/** The kind of an answer that came from the information page; any other is the reason survey's. */
export const BILGI_CEVABI = 3
export function secenekAdlari(kodlar: string | null | undefined, cevapTipi: number | null | undefined): string[] {
  const adlar: Record<string, string> = cevapTipi === BILGI_CEVABI ? ANKET_NIYETLERI : ANKET_NEDENLERI
  const liste = (kodlar ?? '').split(',').map((kod) => kod.trim())
  return liste.filter(Boolean).map((kod) => adlar[kod] ?? `Seçenek ${kod}`)
}
