import { para, sayi } from '../../shared/bicim'
import { sirala } from '../../shared/liste/liste'
import { ayAdi, ayYilGoster, gunEkle, haftaBasi, kisaGunAdi, tarihOku, type Gun } from '../../shared/tarih'
import { cagriSuresi } from '../aday'
import type { PerformansMod, SorumluPerformansi } from './types'

export const MODLAR: { deger: PerformansMod; ad: string }[] = [
  { deger: 'gunluk', ad: 'Günlük' },
  { deger: 'haftalik', ad: 'Haftalık' },
  { deger: 'aylik', ad: 'Aylık' },
]

const gunAy = (gun: Gun) => {
  const t = tarihOku(gun)!
  return `${t.getDate()} ${ayAdi(t.getMonth() + 1)}`
}
/** 5 Mart 2026 Per; 29 Aralık – 4 Ocak 2026; Mart 2026 */
export function donemAdi(mod: PerformansMod, donem: Gun): string {
  if (mod === 'aylik') return ayYilGoster(donem)
  if (mod === 'gunluk') return `${gunAy(donem)} ${donem.slice(0, 4)} ${kisaGunAdi(donem)}`
  const bas = haftaBasi(donem)
  const bit = gunEkle(bas, 6)
  return `${gunAy(bas)} – ${gunAy(bit)} ${bit.slice(0, 4)}`
}

const ISLER = ['yeniLead', 'wpMesaj', 'gorusmeNotu', 'randevu', 'donusum', 'anlasmaTl', 'toplamBekleyen'] as const
/** The agents by what they have agreed; managers see only those with work, done or open. */
export const gorunenler = (sorumlular: readonly SorumluPerformansi[], yonetici: boolean) =>
  sirala(
    yonetici ? sorumlular.filter((s) => ISLER.some((alan) => sayi(s[alan]) > 0)) : sorumlular,
    (s) => sayi(s.anlasmaTl),
    'azalan',
  )
/** 59sn, 1dk 1sn; nothing said reads as a dash. */
export const sureYaz = (saniye: unknown) => (sayi(saniye) ? cagriSuresi(saniye) : '—')
/** Nothing agreed reads as a dash. */
export const tutar = (deger: unknown) => para(sayi(deger) || null, '—')
export const bekleyenTonu = (adet: number) => (adet > 20 ? 'error' : adet > 10 ? 'warning' : null)
