import { format } from 'date-fns'
import { sayi } from '../../shared/bicim'
import { gunFarki, kisaGunAdi, saatGoster, tarihOku } from '../../shared/tarih'

/** 31-12-26 Per 14:05; an unreadable moment as it stands */
function kisaDamga(deger: unknown): string {
  const an = tarihOku(deger)
  return an ? `${format(an, 'dd-MM-yy')} ${kisaGunAdi(an)} ${saatGoster(an)}` : String(deger ?? '')
}
/** Bugün 14:05, Yarın 14:05, else the whole stamp */
export function goreliDamga(deger: unknown): string {
  const gunAdi = ['Bugün', 'Yarın'][gunFarki(new Date(), deger) ?? -1]
  return gunAdi ? `${gunAdi} ${saatGoster(deger)}` : kisaDamga(deger)
}
/** 45 sn, 2 dk 5 sn */
export function konusmaSuresi(saniye: unknown): string {
  const toplam = Math.max(0, Math.round(sayi(saniye)))
  return toplam < 60 ? `${toplam} sn` : `${Math.floor(toplam / 60)} dk ${toplam % 60} sn`
}
