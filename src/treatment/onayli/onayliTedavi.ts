import { para, sayi } from '../../shared/bicim'
import { tamAd } from '../../shared/metin'
import { gunMetni, tarihGoster, tarihOku } from '../../shared/tarih'
import type { Doktor } from '../../shared/types'
import type { Secenek } from '../../shared/form/SecimAlani.vue'
import type { Hal } from '../../shared/liste/isaretliler'
import type { IslemDurumu, OdemeUyari, SubeTedaviTur, Tedavi, TedaviGrupTipi } from '../types'

export const ISLEM_DURUMLARI: Record<IslemDurumu, { ad: string; isaret: string; renk: string }> = {
  A: { ad: 'Başlamadı', isaret: '○', renk: 'bg-base-100 border-base-300' },
  B: { ad: 'Devam', isaret: '◐', renk: 'bg-amber-100 border-amber-400 text-amber-950' },
  C: { ad: 'Bitti', isaret: '✓', renk: 'bg-green-100 border-green-500 text-green-950' },
}
/** A treatment without a progress code has not begun. */
const kodu = (durum: unknown) => String(durum || 'A')
export const islemDurumu = (durum: unknown) =>
  (ISLEM_DURUMLARI as Partial<Record<string, (typeof ISLEM_DURUMLARI)['A']>>)[kodu(durum)] ?? {
    ...ISLEM_DURUMLARI.A,
    ad: '-',
    isaret: '',
  }

/** What a change of several treatments rests on. */
export const TEDAVI_HALI: Hal<Tedavi> = {
  Tedavi: ({ tedaviTurAd }) => tedaviTurAd,
  Hekim: ({ doktorAdSoyad }) => doktorAdSoyad,
  Durum: ({ islemDurum }) => islemDurumu(islemDurum).ad,
}

/** The treatments of one type that one doctor carries out. */
export interface TedaviGrubu {
  anahtar: string
  ad: string
  doktorAdSoyad: string
  groupTip: TedaviGrupTipi | null
  toplam: number
  /** How many treatments are at each progress code, in the order of first occurrence. */
  durumlar: Map<string, number>
  tedaviler: Tedavi[]
}

export function tedaviGruplari(tedaviler: readonly Tedavi[]): TedaviGrubu[] {
  const gruplar = new Map<string, TedaviGrubu>()
  for (const tedavi of tedaviler) {
    const anahtar = `${tedavi.tedaviTurId || 0}/${tedavi.doktorId || 0}`
    let grup = gruplar.get(anahtar)
    if (!grup) {
      grup = {
        anahtar,
        ad: tedavi.tedaviTurAd || 'Bilinmiyor',
        doktorAdSoyad: tedavi.doktorAdSoyad || '',
        groupTip: tedavi.groupTip,
        toplam: 0,
        durumlar: new Map(),
        tedaviler: [],
      }
      gruplar.set(anahtar, grup)
    }
    grup.toplam += sayi(tedavi.ucret)
    grup.durumlar.set(kodu(tedavi.islemDurum), (grup.durumlar.get(kodu(tedavi.islemDurum)) ?? 0) + 1)
    grup.tedaviler.push(tedavi)
  }
  return [...gruplar.values()]
}

/** The server reads the day of a new treatment as the moment at which it begins here. */
export const gunBasi = (gun: string) => tarihOku(gun)?.toISOString() ?? null

/** What the patient's branch offers in the dialogs. */
export interface TedaviSecenekleri {
  turler: SubeTedaviTur[]
  hekimler: Secenek[]
}
export type YeniTedavi = Pick<Tedavi, 'planId' | 'disNo' | 'tedaviTurId' | 'doktorId' | 'ucret'> &
  Partial<Pick<Tedavi, 'islemDurum'>> & { tarih: string | null; aciklama: string | null }

/** A treatment as its correction shows and sends it. */
export const tedaviFormu = ({ disNo, tedaviTurId, doktorId, ucret, aciklama, createDate }: Tedavi) => ({
  disNo: String(disNo ?? ''),
  tedaviTurId,
  doktorId,
  ucret: ucret as number | null,
  aciklama: aciklama ?? '',
  tarih: gunMetni(createDate) || null,
})
export type TedaviFormu = ReturnType<typeof tedaviFormu>

export const hekimAdi = (hekim: Doktor) => hekim.adSoyad || tamAd(hekim)

/** What the branch is asked when recorded payments should follow a corrected treatment. */
export function odemeUyariMetni({ etkilenenler = [], yeniTedaviTipAd, yeniDoktorAdSoyad }: OdemeUyari): string {
  const degisiklik = [
    yeniTedaviTipAd && `tedavi tipi → ${yeniTedaviTipAd}`,
    yeniDoktorAdSoyad && `hekim → ${yeniDoktorAdSoyad}`,
  ].filter(Boolean)
  return [
    `${etkilenenler.length} adet ödeme kaydı etkilenecek:`,
    '',
    ...etkilenenler.map(
      (o) =>
        `• ${tarihGoster(o.odemeTarihi, '-')} — ${para(o.miktar)} (${o.tedaviTipAd ?? ''}, ${o.doktorAdSoyad ?? ''})`,
    ),
    '',
    `Bu ödemelerin ${degisiklik.join(', ')} olarak güncellenmesini ister misiniz?`,
  ].join('\n')
}
