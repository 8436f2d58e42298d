/*
 * Chooses the label, colour and hint with which the clinic's frame speaks of today's closing, and
 * near the end of the day a banner too. The choice rests on the state of the closing and the hour
 * alone.
 */
import type { GunSonuDurum } from '../gunSonu/types'

interface GunSonuTonu {
  sinif: string
  ikon: string
  ad: string
  ipucu: string
  /** Told across the whole screen. */
  serit?: string
  acil?: boolean
}
/**
 * Leaving out `NOT_SENT` makes the compiler ask for an entry for each state that counts as sent.
 */
const GONDERILDI: Record<Exclude<GunSonuDurum, 'NOT_SENT'>, GunSonuTonu> = {
  APPROVED: { sinif: 'btn-success', ikon: '✓', ad: 'Onaylandı', ipucu: 'Bugünün gün sonu onaylandı' },
  SUBMITTED: {
    sinif: 'btn-soft btn-warning text-base-content',
    ikon: '⏳',
    ad: 'Onay Bekliyor',
    ipucu: 'Gönderildi, denetim onayı bekliyor',
  },
}
const GUN_ICI: GunSonuTonu = { sinif: '', ikon: '🌙', ad: 'Gün Sonu', ipucu: 'Bugünün gün sonu kontrolüne gidin' }
const YAKLASIYOR: GunSonuTonu = {
  sinif: 'btn-warning',
  ikon: '🌙',
  ad: 'Gün Sonu Yaklaşıyor',
  ipucu: 'Gün sonu için son saatler — kontrolleri yapıp gönderin',
  serit: '⏰ Bugünün gün sonu için son saatler — kontrolleri yapıp gönderin.',
}
const ACIL: GunSonuTonu = {
  sinif: 'btn-error',
  ikon: '🌙',
  ad: 'Gün Sonu Gönder!',
  ipucu: 'Gün sonu gönderme süresi dolmak üzere!',
  serit: '⚠️ Gün sonu kontrolünü tamamlayıp göndermeniz gerekiyor!',
  acil: true,
}

/** What the frame says about today's closing; nothing urgent while its state is not known. */
export function gunSonuTonu(gonderim: GunSonuDurum | null, saat: number): GunSonuTonu {
  // A closing that was sent settles the matter at any hour: `SUBMITTED` at 21 still reads "Onay
  // Bekliyor".
  if (gonderim && gonderim !== 'NOT_SENT') return GONDERILDI[gonderim]
  if (!gonderim || saat < 17) return GUN_ICI
  // Hours 17 to 19 warn, 20 to 23 are urgent.
  return saat < 20 ? YAKLASIYOR : ACIL
}
