import { noktaliSayi } from '../../../shared/bicim'
import { grupla, sirala, type Yon } from '../../../shared/liste/liste'
import type { Gun } from '../../../shared/tarih'
import { cpl, figurTopla, tutar, type Figur, type MetrikDizini } from './figurler'
import { ATANMAMIS, reklamlari, sorumluAdi, subeGruplari, type GorunenSet, type SetGrubu } from './pivot'

/** One owner's or one branch's ads over the period. */
export interface ReklamKarneSatir extends Figur {
  anahtar: string
  ad: string
  setSayisi: number
  reklamSayisi: number
  ortSonuc: number
  ortHarcama: number
  cpl: number | null
  gunSeri: { tarih: Gun; sonuc: number; harcama: number }[]
}
export type KarneTuru = 'sube' | 'sorumlu'
export const KARNE_TURLERI: readonly { deger: KarneTuru; ad: string }[] = [
  { deger: 'sube', ad: '🏢 Şube' },
  { deger: 'sorumlu', ad: '👤 Sorumlu' },
]
export type KarneSirasi = 'ad' | 'sonuc' | 'ortSonuc' | 'harcama' | 'ortHarcama' | 'cpl'

/** All sets without an owner are one row here, as one person would have to see to them. */
const sorumluKarneGruplari = (setler: readonly GorunenSet[]): SetGrubu[] =>
  [...grupla(setler, ({ set }) => set.sorumlu?.id ?? Infinity)]
    .sort(([a], [b]) => (a < b ? -1 : 1))
    .map(([id, gruptakiler]) => ({
      ad: id === Infinity ? ATANMAMIS : sorumluAdi(gruptakiler[0].set),
      setler: gruptakiler,
    }))

export function karneSatirlari(
  tur: KarneTuru,
  setler: readonly GorunenSet[],
  dizin: MetrikDizini,
  gunler: readonly Gun[],
): ReklamKarneSatir[] {
  const gruplar = tur === 'sube' ? subeGruplari(setler) : sorumluKarneGruplari(setler)
  return gruplar
    .map((grup, sira): ReklamKarneSatir => {
      const reklamlar = reklamlari(grup.setler)
      const figur = figurTopla(dizin, reklamlar, gunler)
      return {
        ...figur,
        anahtar: `${tur}${sira}`,
        ad: grup.ad,
        setSayisi: grup.setler.length,
        reklamSayisi: reklamlar.length,
        ortSonuc: gunler.length ? figur.sonuc / gunler.length : 0,
        ortHarcama: gunler.length ? figur.harcama / gunler.length : 0,
        cpl: cpl(figur),
        gunSeri: gunler.map((tarih) => {
          const { sonuc, harcama } = figurTopla(dizin, reklamlar, [tarih])
          return { tarih, sonuc, harcama }
        }),
      }
    })
    .filter(({ sonuc, harcama, gosterim, erisim }) => sonuc || harcama || gosterim || erisim)
}

/** Without a lead the lead is dearer than any other. */
export const karneSirala = (satirlar: readonly ReklamKarneSatir[], alan: KarneSirasi, yon: Yon) =>
  sirala(satirlar, (satir) => (alan === 'cpl' ? (satir.cpl ?? Number.MAX_VALUE) : satir[alan]), yon)

/** Results per day: whole from ten on. */
export function gunlukSonuc(sonuc: number, gun: number, bos = '—'): string {
  if (!gun) return bos
  return sonuc / gun >= 10 ? tutar(sonuc / gun) : noktaliSayi(sonuc / gun)
}
export const gunlukHarcama = (harcama: number, gun: number) => (gun ? `${tutar(harcama / gun)}₺` : '—')

/** A bar's height in percent; a day with a result is never too low to be seen. */
export const cubukBoyu = (sonuc: number, enYuksek: number) => Math.max((sonuc / (enYuksek || 1)) * 100, sonuc ? 8 : 0)
