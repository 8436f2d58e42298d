import { gunEkle, gunMetni, saatGoster, tarihSaatGoster, type Gun } from '../../shared/tarih'
import type { ChatSatir } from './types'

/** The candidate's status as the chat list words and colours it; any other code has no name here. */
export const CHAT_DURUMLARI: Record<number, { ad: string; renk?: string } | undefined> = {
  0: { ad: 'Aranmayan' },
  1: { ad: 'Anlaşıldı Gelecek', renk: 'badge-info' },
  2: { ad: 'Randevu Verildi', renk: 'badge-success' },
  3: { ad: 'Takipte Ara' },
  4: { ad: 'Olumsuz', renk: 'badge-error' },
  5: { ad: 'Ulaşılamadı' },
  6: { ad: 'Kapsam Dışı', renk: 'badge-error' },
  7: { ad: 'Aktif Hasta', renk: 'badge-accent' },
  8: { ad: 'Tekrar Aranacak' },
  9: { ad: 'Dönülecek Hasta' },
}

/** The candidate wrote on the very day of being recorded. */
export function yeniMi({ adayHastaCreateDate, chatTarihi }: ChatSatir): boolean {
  const kayit = gunMetni(adayHastaCreateDate)
  return !!kayit && kayit === gunMetni(chatTarihi)
}
export const aramaRengi = (adet: number) => (adet >= 3 ? 'badge-success' : adet ? 'badge-warning' : '')

/** Bugün 14:05, Dün 09:30, 31.12.2026 14:05 */
export function neZaman(an: string | null | undefined, bugun: Gun): string {
  const gun = gunMetni(an)
  if (gun === bugun) return `Bugün ${saatGoster(an)}`
  return gun === gunEkle(bugun, -1) ? `Dün ${saatGoster(an)}` : tarihSaatGoster(an, '-')
}
