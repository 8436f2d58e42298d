/** Files made in the browser. The libraries behind them are loaded when the first file is wanted. */

export interface KitapSutunu<T> {
  baslik: string
  /** Texts stay texts, whatever they begin with; numbers become numbers. */
  deger: (satir: T, sira: number) => string | number | null | undefined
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

/** Saves one sheet as an Office Open XML workbook. */
export async function kitapKaydet<T>(dosyaAdi: string, sayfa: KitapSayfasi<T>) {
  const { default: yaz } = await import('write-excel-file/browser')
  const basliklar = sayfa.sutunlar.map((s) => ({ value: s.baslik, type: String, fontWeight: 'bold' as const }))
  const satirlar = sayfa.satirlar.map((satir, i) =>
    sayfa.sutunlar.map((s) => {
      const deger = s.deger(satir, i)
      if (deger == null || deger === '') return null
      return typeof deger === 'number'
        ? { value: deger, type: Number, format: s.bicim }
        : { value: deger, type: String }
    }),
  )
  const dosya = yaz([basliklar, ...satirlar], {
    sheet: gecerliSayfaAdi(sayfa.ad),
    columns: sayfa.sutunlar.map((s) => ({ width: s.genislik ?? 18 })),
  })
  await dosya.toFile(dosyaAdi)
}

/** Several files as one ZIP with DEFLATE; files of the same name keep apart. */
export async function zipYap(dosyalar: readonly File[], ad: string): Promise<File> {
  const { zip } = await import('fflate')
  const icerik: Record<string, Uint8Array> = {}
  for (const dosya of dosyalar) {
    let isim = dosya.name
    for (let n = 2; isim in icerik; n++) isim = dosya.name.replace(/(\.[^.]*)?$/, (uzanti) => ` (${n})${uzanti}`)
    icerik[isim] = new Uint8Array(await dosya.arrayBuffer())
  }
  const veri = await new Promise<Uint8Array>((coz, reddet) =>
    zip(icerik, { level: 6 }, (hata, sonuc) => (hata ? reddet(hata) : coz(sonuc))),
  )
  return new File([veri as Uint8Array<ArrayBuffer>], ad, { type: 'application/zip' })
}
