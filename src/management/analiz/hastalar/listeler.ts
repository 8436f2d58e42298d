import type { RaporTedaviDurumu } from '../../../clinic/types'

interface HastaListesi {
  kod: string
  ad: string
  /** Which day of the patient has to lie in the period. */
  eksen: string
  ipucu: string
  /** Only patients whose treatment has come so far; the server may send every approved one. */
  tedavi?: RaporTedaviDurumu
}
/** The lists that the server makes, in the order of their chips. */
export const HASTA_LISTELERI: readonly HastaListesi[] = [
  { kod: '', ad: 'Tümü', eksen: 'Hasta kayıt tarihi', ipucu: 'Dönemde kaydı açılan tüm hastalar' },
  { kod: 'ONAYLI', ad: 'Onaylı', eksen: 'Plan onay tarihi', ipucu: 'Dönemde planı onaylanan hastalar' },
  {
    kod: 'KESINLESMEMIS',
    ad: 'Kesinleşmemiş',
    eksen: 'Ön görüşme tarihi',
    ipucu: 'Görüşülmüş ama onaya dönmemiş planlar',
  },
  {
    kod: 'BORCLU',
    ad: 'Borçlu',
    eksen: 'Tarih ekseni yok — anlık',
    ipucu: 'Bakiyesi açık tüm hastalar (tüm zamanlar)',
  },
  {
    kod: 'BASLAYAN_BASLAMAYAN',
    ad: 'Başlayan/Gri',
    eksen: 'Plan onay tarihi',
    ipucu: 'Onaylı plandan ödemesi şube eşiğinin altında kalanlar “gri”',
  },
  {
    kod: 'TEDAVI_BASLAMAMIS',
    ad: 'Tedavi Başlamamış',
    eksen: 'Tarih ekseni yok',
    ipucu: 'Onaylı planı olup tedavisi hiç başlamamış',
    tedavi: 'BASLAMADI',
  },
  {
    kod: 'TEDAVI_DEVAM',
    ad: 'Tedavi Devam',
    eksen: 'Tarih ekseni yok',
    ipucu: 'Tedavisi başlamış, borcu süren hastalar',
    tedavi: 'BASLADI',
  },
  {
    kod: 'TEDAVI_BITEN',
    ad: 'Tedavi Biten',
    eksen: 'Tarih ekseni yok',
    ipucu: 'Tedavisi tamamlanmış hastalar',
    tedavi: 'BITTI',
  },
]
export const hastaListesi = (kod: string) => HASTA_LISTELERI.find((l) => l.kod === kod) ?? HASTA_LISTELERI[0]
