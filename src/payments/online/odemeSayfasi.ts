import { buyukHarf } from '../../shared/metin'

/** The place's name alone: every branch of the group carries the same first name. */
export function subeSatiri(subeAd: string | undefined): string {
  const ad = (subeAd ?? '').trim()
  const yer = buyukHarf(ad).startsWith('VELMER ') ? ad.slice('VELMER '.length).trim() : ad
  return yer && `${yer} Şubesi`
}

/** A card provider is reached over https only; a page of this very site will do too. */
export function kartSayfasi(adres: unknown): string | undefined {
  if (typeof adres !== 'string' || !adres.trim()) return undefined
  try {
    const url = new URL(adres, location.origin)
    return url.protocol === 'https:' || url.origin === location.origin ? url.href : undefined
  } catch {
    return undefined
  }
}
