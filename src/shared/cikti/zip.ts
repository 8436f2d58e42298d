import { Zip, ZipDeflate } from 'fflate'

/** Names for files that lie side by side, also where capitals make no difference: "a.stl", "a (2).stl". */
export function ayriAdlar(adlar: readonly string[]): string[] {
  const alinan = new Set<string>()
  return adlar.map((ad) => {
    let isim = ad
    for (let n = 2; alinan.has(isim.toLowerCase()); n++)
      isim = ad.replace(/(\.[^.]*)?$/, (uzanti) => ` (${n})${uzanti}`)
    alinan.add(isim.toLowerCase())
    return isim
  })
}

const PARCA = 4 * 1024 * 1024

/** The files as one ZIP. They are read piece by piece: several scans at once would not fit into memory. */
export async function zipYaz(dosyalar: readonly File[]): Promise<Blob> {
  const parcalar: Blob[] = []
  const zip = new Zip((hata, parca) => {
    if (hata) throw hata
    parcalar.push(new Blob([parca as Uint8Array<ArrayBuffer>]))
  })
  const adlar = ayriAdlar(dosyalar.map((dosya) => dosya.name))
  for (const [i, dosya] of dosyalar.entries()) {
    const giris = new ZipDeflate(adlar[i], { level: 6 })
    zip.add(giris)
    for (let yer = 0; yer < dosya.size; yer += PARCA)
      giris.push(new Uint8Array(await dosya.slice(yer, yer + PARCA).arrayBuffer()))
    giris.push(new Uint8Array(), true)
  }
  zip.end()
  return new Blob(parcalar)
}
