import { gunMetni, tarihOku, type Gun } from '../../shared/tarih'

export type DonemKey = 'BUAY' | 'SON2' | 'SON3' | 'TUMU'
export const donemler: Record<DonemKey, string> = { BUAY: 'Bu Ay', SON2: 'Son 2 Ay', SON3: 'Son 3 Ay', TUMU: 'Tümü' }

/** The first day of a period that ends today. A day the earlier month lacks runs over into the next one. */
export function donemBasi(donem: DonemKey): Gun {
  const bugun = new Date()
  const ayOnce = (ay: number) => gunMetni(new Date(bugun.getFullYear(), bugun.getMonth() - ay, bugun.getDate()))
  if (donem === 'TUMU') return '2015-01-01'
  if (donem === 'BUAY') return gunMetni(new Date(bugun.getFullYear(), bugun.getMonth(), 1))
  return ayOnce(donem === 'SON2' ? 2 : 3)
}

/** How long ago the last step was, in whole days of 24 hours. */
export function oncesi(tarih: unknown): string {
  const an = tarihOku(tarih)
  const gun = an ? Math.floor((Date.now() - an.getTime()) / 86_400_000) : 0
  return gun < 1 ? 'bugün' : `${gun} gün önce`
}
