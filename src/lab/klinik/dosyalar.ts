import { hataMetni } from '../../shared/api'
import { dosyaGonder, FOTO_EN_COK_MB, stlPaketle } from '../dosya'
import type { OlcuStl } from '../types'

/** Why the chosen photos can't be sent; one that is too large stops them all. */
export function fotoEngeli(dosyalar: readonly File[]): string {
  const buyuk = dosyalar.find((dosya) => dosya.size / 1024 / 1024 > FOTO_EN_COK_MB)
  return buyuk ? `${buyuk.name} — ${FOTO_EN_COK_MB} MB sınırını aşıyor.` : ''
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
