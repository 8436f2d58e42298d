import { gunAyGoster, gunMetni, bugun, saatGoster } from '../shared/tarih'

/** 14:05 for today, 31.12 for any other day. */
export const bildirimZamani = (tarih: unknown) => (gunMetni(tarih) === bugun() ? saatGoster(tarih) : gunAyGoster(tarih))

/** A note's title names the patient between the branch and the protocol number. */
export const basliktakiHasta = (baslik: string) => baslik.split(' · ')[1] ?? ''
