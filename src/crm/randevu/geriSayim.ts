/*
 * Puts an appointment's distance from a given moment into words, with a class for before, during
 * or after; the caller passes the moment in, so nothing here reads the clock.
 */
import { tarihOku } from '../../shared/tarih'

interface GeriSayim {
  metin: string
  sinif: 'starting-soon' | 'live' | 'done'
}
/**
 * 85 minutes read "1s 25dk".
 */
const uzunluk = (dk: number) => (dk < 60 ? `${dk} dk` : `${Math.floor(dk / 60)}s ${dk % 60}dk`)

/** How an appointment stands to the clock, whatever was marked; nothing while a time is missing. */
export function geriSayim(baslama: string | null, bitis: string | null, simdi: Date): GeriSayim | null {
  const bas = tarihOku(baslama)
  const bit = tarihOku(bitis)
  if (!bas || !bit) return null
  // Rounds to the nearest minute: 20 seconds give 0, which gets its own wording below, and 40 give
  // 1.
  const dakika = (ilk: Date, son: Date) => Math.max(0, Math.round((son.getTime() - ilk.getTime()) / 60_000))
  if (simdi < bas) {
    const dk = dakika(simdi, bas)
    return { metin: dk ? `⏰ ${uzunluk(dk)}` : '⏰ az kaldı', sinif: 'starting-soon' }
  }
  if (simdi <= bit) {
    const dk = dakika(simdi, bit)
    return { metin: dk ? `🟢 ${dk} dk` : '🟢 Şimdi', sinif: 'live' }
  }
  const dk = dakika(bit, simdi)
  return { metin: dk ? `✓ ${uzunluk(dk)} önce` : '✓ Bitti', sinif: 'done' }
}
