import { sayi } from '../../shared/bicim'

type Derece = 'yuksek' | 'ideal' | 'dusuk'
/** From which value on a rate is high, and from which one it will do. */
export type Esikler = readonly [yuksek: number, ideal: number]

const DERECELER: Record<Derece, { ad: string; yazi: string; renk: string }> = {
  yuksek: { ad: 'Yüksek', yazi: 'text-success', renk: 'var(--color-success)' },
  ideal: { ad: 'İdeal', yazi: 'yazi-sari', renk: 'var(--color-warning)' },
  dusuk: { ad: 'Düşük', yazi: 'text-error', renk: 'var(--color-error)' },
}
export const derecesi = (deger: number | null | undefined, [yuksek, ideal]: Esikler) =>
  deger == null ? undefined : DERECELER[sayi(deger) >= yuksek ? 'yuksek' : deger >= ideal ? 'ideal' : 'dusuk']
