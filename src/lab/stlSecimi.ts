import { STL_EN_COK } from './dosya'

/** The listed files with those just chosen, as far as there is room, and what to tell about the rest. */
export function stlEkle(listede: readonly File[], secilenler: readonly File[]): { dosyalar: File[]; uyari?: string } {
  const yer = STL_EN_COK - listede.length
  const dosyalar = [...listede]
  if (secilenler.length && !yer) return { dosyalar, uyari: `En fazla ${STL_EN_COK} STL dosyası eklenebilir.` }
  for (const dosya of secilenler.slice(0, yer))
    if (!dosyalar.some((d) => d.name === dosya.name && d.size === dosya.size)) dosyalar.push(dosya)
  return {
    dosyalar,
    uyari: secilenler.length > yer ? `En fazla ${STL_EN_COK} dosya. İlk ${yer} dosya eklendi.` : undefined,
  }
}
