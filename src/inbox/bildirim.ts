import { gunAyGoster, gunMetni, bugun, saatGoster } from '../shared/tarih'

/** 14:05 for today, 31.12 for any other day. */
export const bildirimZamani = (tarih: unknown) => (gunMetni(tarih) === bugun() ? saatGoster(tarih) : gunAyGoster(tarih))

/** "KDK · ALİ IŞIK · #3" of a note, "Yeni hasta kaydı — ALİ IŞIK #3" of an event. */
export const basliktakiHasta = (baslik: string) => / [·—] (.+?)(?: ·| #|$)/.exec(baslik)?.[1] ?? ''
