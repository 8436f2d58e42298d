import type { AxiosProgressEvent } from 'axios'
import { api, listeGetir, SoylenenHata } from '../shared/api'
import { zipYap } from '../shared/cikti/disaAktar'
import { dosyaAdresi } from '../shared/sunucuAdresi'
import { useListesizTekKayit } from '../shared/tekKayit'
import type { OlcuFoto, OlcuStl } from './types'

const MB = 1024 * 1024
/** The clinic's photos; the laboratory may send larger ones. */
export const FOTO_EN_COK_MB = 15
/** One upload takes so many scan files. */
export const STL_EN_COK = 3
const STL_EN_COK_MB = 250

export const FOTO_TURLERI = 'image/jpeg,image/png,image/gif,image/webp'

/** Why a scan can't be sent. */
export const stlEngeli = ({ name, size }: File) => {
  if (!size) return `${name} boş (0 bayt), gönderilemez.`
  return size > STL_EN_COK_MB * MB ? `STL dosyası ${STL_EN_COK_MB}MB üstü olamaz` : ''
}

/** What was chosen in a file box. It is emptied, so that the same file can be chosen again. */
export function secilenDosyalar(olay: Event): File[] {
  const kutu = olay.target as HTMLInputElement
  const dosyalar = [...(kutu.files ?? [])]
  kutu.value = ''
  return dosyalar
}

/** A size as files show it: 812 B, 3.4 KB, 12.0 MB. */
export function boyutGoster(bayt: number): string {
  if (bayt < 1024) return `${bayt} B`
  return bayt < MB ? `${(bayt / 1024).toFixed(1)} KB` : `${(bayt / MB).toFixed(1)} MB`
}

/** Laboratory and clinic send an order's files by doors of their own. */
const ADRESLER = {
  lab: { kok: '/api/v2/lab/olcu', foto: 'foto/ekle', stl: 'stl/upload' },
  klinik: { kok: '/api/v2/klinik/lab-olcu', foto: 'foto', stl: 'stl' },
} as const
/** Where a sent file is looked for, by both: the clinic's own list doesn't tell the photos' names. */
const LISTELER = { foto: 'fotolar', stl: 'stl-list' } as const
export type Taraf = keyof typeof ADRESLER
export interface OlcuDosyasi {
  foto: OlcuFoto
  stl: OlcuStl
}
type Dosya = { id: number } & Partial<Pick<OlcuFoto, 'ad'> & Pick<OlcuStl, 'originalName'>>

/**
 * Sends one file to an order; scans as `stlPaketle` gives them. After an answer that got lost, the same file is sent again
 * only if the order doesn't hold it. `ilerleme` is told the share that has been sent, from 0 to 100.
 */
export async function dosyaGonder<T extends keyof OlcuDosyasi>(
  taraf: Taraf,
  tur: T,
  olcuId: number,
  dosya: File,
  ilerleme?: (yuzde: number) => void,
): Promise<OlcuDosyasi[T]> {
  const engel = tur === 'stl' && stlEngeli(dosya)
  if (engel) throw new SoylenenHata(engel)
  const yol = `${ADRESLER[taraf].kok}/${olcuId}/${ADRESLER[taraf][tur]}`
  const listeYolu = `${ADRESLER.lab.kok}/${olcuId}/${LISTELER[tur]}`

  // Cameras give many photos one name, so that a name alone tells nothing.
  const tekKayit = useListesizTekKayit(() => listeGetir<Dosya>(listeYolu), {
    anahtar: `${yol}/${dosya.name}/${dosya.size}`,
  })
  const govde = new FormData()
  govde.append('file', dosya)
  const onUploadProgress = ({ loaded, total }: AxiosProgressEvent) =>
    void (total && ilerleme?.(Math.round((loaded / total) * 100)))
  const kayit = await tekKayit(
    async () => (await api.post<Dosya>(yol, govde, { onUploadProgress })).data,
    tur === 'foto' ? { ad: dosya.name } : { originalName: dosya.name },
  )
  return kayit as OlcuDosyasi[T]
}

/** The names of the archives so far, by what they hold: the same files, also when they are chosen anew, make the same one. */
const paketAdlari = new Map<string, string>()

/** What is uploaded for the chosen scan files: a single one as it is, several as one ZIP. */
export async function stlPaketle(dosyalar: readonly File[]): Promise<File | null> {
  if (dosyalar.length < 2) return dosyalar[0] ?? null
  const icerik = dosyalar.map(({ name, size, lastModified }) => `${name}/${size}/${lastModified}`).join()
  const ad = paketAdlari.get(icerik) ?? `olcu_${Date.now()}.zip`
  paketAdlari.set(icerik, ad)
  return zipYap(dosyalar, ad)
}

/** Scans are fetched by links that the browser follows by itself. */
export const stlAdresi = (taraf: Taraf, { id }: Pick<OlcuStl, 'id'>) =>
  dosyaAdresi(`${ADRESLER[taraf].kok}/stl/${id}/download`)
export const stlAdi = ({ originalName, path }: Pick<OlcuStl, 'originalName' | 'path'>) => originalName || path

/** Fetches all scans of an order in one archive. */
export const tumStlIndir = (olcuId: number) =>
  Object.assign(document.createElement('a'), {
    href: dosyaAdresi(`${ADRESLER.lab.kok}/${olcuId}/stl/download`),
    download: `olcu_${olcuId}.zip`,
  }).click()
