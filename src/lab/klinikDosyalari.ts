import { hataMetni } from '../shared/api'
import { dosyaGonder, FOTO_EN_COK_MB, STL_EN_COK, stlEngeli, stlPaketle } from './dosya'
import type { OlcuStl } from './types'

/** Why the chosen photos can't be sent; one that is too large stops them all. */
export function fotoEngeli(dosyalar: readonly File[]): string {
  const buyuk = dosyalar.find((dosya) => dosya.size / 1024 / 1024 > FOTO_EN_COK_MB)
  return buyuk ? `${buyuk.name} — ${FOTO_EN_COK_MB} MB sınırını aşıyor.` : ''
}

/** What is to be told of empty scans. Packed with others, they would pass unseen. */
export const bosStller = (dosyalar: readonly File[]) =>
  dosyalar
    .filter(({ size }) => !size)
    .map(stlEngeli)
    .join(' ')

/** The listed files with those just chosen, as far as there is room, and what to tell about the rest. */
export function stlEkle(listede: readonly File[], secilenler: readonly File[]): { dosyalar: File[]; uyari?: string } {
  const yer = STL_EN_COK - listede.length
  const dosyalar = [...listede]
  if (secilenler.length && !yer) return { dosyalar, uyari: `En fazla ${STL_EN_COK} STL dosyası eklenebilir.` }
  const dolular = secilenler.filter(({ size }) => size)
  for (const dosya of dolular.slice(0, yer))
    if (!dosyalar.some((d) => d.name === dosya.name && d.size === dosya.size)) dosyalar.push(dosya)
  const fazla = dolular.length > yer && `En fazla ${STL_EN_COK} dosya. İlk ${yer} dosya eklendi.`
  return { dosyalar, uyari: [bosStller(secilenler), fazla].filter(Boolean).join(' ') }
}

const nedeniyle = (metin: string, hata: unknown) => {
  const neden = hataMetni(hata, '')
  return neden ? `${metin} (${neden})` : metin
}
/** Sends photos one after another; answers what is to be told about those that were not stored. */
export async function fotolariGonder(olcuId: number, dosyalar: readonly File[]): Promise<string[]> {
  const olmayanlar: string[] = []
  for (const dosya of dosyalar)
    await dosyaGonder('klinik', 'foto', olcuId, dosya).catch((hata) => {
      olmayanlar.push(nedeniyle(`Foto yüklenemedi: ${dosya.name}`, hata))
    })
  return olmayanlar
}
/** Sends scan files as one upload. */
export async function stlGonder(
  olcuId: number,
  dosyalar: readonly File[],
  ilerleme?: (yuzde: number) => void,
): Promise<{ stl?: OlcuStl; hata?: string }> {
  try {
    const paket = await stlPaketle(dosyalar)
    return { stl: paket ? await dosyaGonder('klinik', 'stl', olcuId, paket, ilerleme) : undefined }
  } catch (hata) {
    return { hata: nedeniyle('STL yüklenemedi.', hata) }
  }
}
