import type { AktifHekim, Kullanici } from '../shared/types'

/** The doctors whom an assistant works for, from either form in which the user record may carry them. */
export function hekimleriOku(user: Kullanici | null): AktifHekim[] {
  if (!user?.hekimDoktorList?.length) return user?.hekimList ?? []
  return user.hekimDoktorList.map((d) => ({
    id: d.id,
    name: d.ad || (d.adSoyad ?? '').split(' ')[0] || '',
    lastName: d.soyad ?? '',
    uzmanlik: d.uzmanlik ?? '',
    adSoyad: d.adSoyad || `${d.ad ?? ''} ${d.soyad ?? ''}`.trim(),
  }))
}
