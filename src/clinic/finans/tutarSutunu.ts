import { paraKuruslu } from '../../shared/bicim'

/** A column of amounts with their sum below. */
export const tutarSutunu = <A extends string>(alan: A, ad: string, eksik = '0 ₺') => ({
  alan,
  ad,
  tur: 'sayi' as const,
  yaz: (deger: unknown) => paraKuruslu(deger, eksik),
  toplam: (toplam: number) => paraKuruslu(toplam),
})
