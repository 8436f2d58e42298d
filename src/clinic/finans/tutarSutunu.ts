import { paraKuruslu } from '../../shared/bicim'

/** A column of amounts with their sum below. */
export const tutarSutunu = (alan: string, ad: string, eksik = '0 ₺') => ({
  alan,
  ad,
  tur: 'sayi' as const,
  yaz: (deger: unknown) => paraKuruslu(deger, eksik),
  toplam: (toplam: number) => paraKuruslu(toplam),
})
