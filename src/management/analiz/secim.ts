/*
 * Puts a choice of branches into a few words, trying the most telling name first: none, all, a
 * single branch, a whole category, then the bare count.
 */
import type { YonetimSubeleri } from '../types'

/** What the picker's button tells of the choice. */
export function secimOzeti({ subeler, kategoriler }: YonetimSubeleri, secilen: readonly number[]): string {
  const adet = secilen.length
  if (!adet) return 'Şube seçin'
  if (adet === subeler.length) return `Tüm şubeler (${adet})`
  const secililer = subeler.filter((s) => secilen.includes(s.id))
  if (adet === 1) return secililer[0]?.rumuz ?? '1 şube'
  // Equal counts and no branch from elsewhere together mean the category is chosen completely.
  const kategori = kategoriler.find((k) => k.adet === adet && secililer.every((s) => s.kategori === k.kod))
  return kategori ? `${kategori.ad} (${adet})` : `${adet} şube`
}
