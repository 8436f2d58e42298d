/** Files made in the browser. The libraries behind them are loaded when the first file is wanted. */

import { useAlert } from '../pencere/useAlert'
import { tarihOku } from '../tarih'

type Hucre = string | number | null | undefined

export interface KitapSutunu<T> {
  baslik: string
  /** Texts stay texts, whatever they begin with; numbers become numbers, and 31.12.2026 or 31.12.26 a day. */
  deger: (satir: T, sira: number) => Hucre
  /** The column's cell in the closing row of totals. */
  toplam?: (satirlar: readonly T[]) => Hucre
  /** Width in characters. */
  genislik?: number
  /** Number format of the cells, such as `#,##0.00`. */
  bicim?: string
}
export interface KitapSayfasi<T> {
  ad: string
  sutunlar: readonly KitapSutunu<T>[]
  satirlar: readonly T[]
}

const gecerliSayfaAdi = (ad: string) => ad.replace(/[\\/?*[\]:]/g, ' ').slice(0, 31) || 'Sayfa'

/** The day that a text shows. As a text it would be sorted by its first digits: 02.01.2027 before 30.12.2026. */
function gunOku(metin: string) {
  const [, gun, ay, yil] = /^(\d\d)\.(\d\d)\.((?:20)?\d\d)$/.exec(metin) ?? []
  if (!yil) return null
  const tarih = tarihOku(`20${yil.slice(-2)}-${ay}-${gun}`)
  // The workbook takes the parts that a moment has in UTC.
  return tarih && { value: new Date(Date.UTC(tarih.getFullYear(), tarih.getMonth(), tarih.getDate())), yil }
}

/** The sheet's lines from the head on; the totals close them when any column has one. */
function kitapSatirlari<T>({ sutunlar, satirlar }: KitapSayfasi<T>) {
  const hucre = (deger: Hucre, bicim?: string, kalin?: boolean) => {
    if (deger == null || deger === '') return null
    const fontWeight = kalin ? ('bold' as const) : undefined
    if (typeof deger === 'number') return { value: deger, type: Number, format: bicim, fontWeight }
    const gun = gunOku(deger)
    if (gun) return { value: gun.value, type: Date, format: gun.yil.length > 2 ? 'dd.mm.yyyy' : 'dd.mm.yy', fontWeight }
    return { value: deger, type: String, fontWeight }
  }
  return [
    sutunlar.map((s) => hucre(s.baslik, undefined, true)),
    ...satirlar.map((satir, i) => sutunlar.map((s) => hucre(s.deger(satir, i), s.bicim))),
    ...(sutunlar.some((s) => s.toplam) ? [sutunlar.map((s) => hucre(s.toplam?.(satirlar), s.bicim, true))] : []),
  ]
}

/** Saves one sheet as an Office Open XML workbook. */
export async function kitapKaydet<T>(dosyaAdi: string, sayfa: KitapSayfasi<T>) {
  const { default: yaz } = await import('write-excel-file/browser')
  const dosya = yaz(kitapSatirlari(sayfa), {
    sheet: gecerliSayfaAdi(sayfa.ad),
    columns: sayfa.sutunlar.map((s) => ({ width: s.genislik ?? 18 })),
  })
  await dosya.toFile(dosyaAdi)
}
/** The same at a button's press, which tells when it fails. */
export const kitapIndir = <T>(dosyaAdi: string, sayfa: KitapSayfasi<T>) =>
  kitapKaydet(dosyaAdi, sayfa).catch(() => useAlert().showToast('Excel dosyası oluşturulamadı.', 'error'))

/**
 * The same columns as text with semicolons, which a Turkish spreadsheet splits by itself. There a text could act as a
 * formula; an apostrophe before it keeps it a text.
 */
export function csvMetni<T>({ sutunlar, satirlar }: Pick<KitapSayfasi<T>, 'sutunlar' | 'satirlar'>): string {
  const hucre = (deger: Hucre) => {
    if (typeof deger === 'number') return String(deger).replace('.', ',')
    const metin = (deger ?? '').replace(/^(?=[=+\-@\t\r])/, "'")
    return /[;"\n\r]/.test(metin) ? `"${metin.replaceAll('"', '""')}"` : metin
  }
  return (
    '\uFEFF' +
    [sutunlar.map((s) => hucre(s.baslik)), ...satirlar.map((satir, i) => sutunlar.map((s) => hucre(s.deger(satir, i))))]
      .map((satir) => satir.join(';'))
      .join('\n')
  )
}
export function csvKaydet<T>(dosyaAdi: string, icerik: Pick<KitapSayfasi<T>, 'sutunlar' | 'satirlar'>) {
  const adres = URL.createObjectURL(new Blob([csvMetni(icerik)], { type: 'text/csv;charset=utf-8' }))
  Object.assign(document.createElement('a'), { href: adres, download: dosyaAdi }).click()
  // The browser reads the file only after the press.
  setTimeout(() => URL.revokeObjectURL(adres), 10_000)
}

/** Several files as one ZIP; files of the same name keep apart. */
export async function zipYap(dosyalar: readonly File[], ad: string): Promise<File> {
  const isci = new Worker(new URL('./zipIscisi.ts', import.meta.url), { type: 'module' })
  try {
    const icerik = await new Promise<Blob>((coz, reddet) => {
      isci.onmessage = ({ data }: MessageEvent<Blob | string>) =>
        typeof data === 'string' ? reddet(new Error(data)) : coz(data)
      isci.onerror = () => reddet(new Error('Dosyalar paketlenemedi'))
      // The list may be one that a screen watches; only a plain one can be handed over.
      isci.postMessage([...dosyalar])
    })
    return new File([icerik], ad, { type: 'application/zip' })
  } finally {
    isci.terminate()
  }
}
