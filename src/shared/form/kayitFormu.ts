import { reactive } from 'vue'
import { api } from '../api'
import { useKayitIslemleri } from '../kayitIslemi'
import { kayittaki, type AlanAdlari } from './degisiklik'
import { useTekKayit } from '../tekKayit'

interface Ayar<T, K extends T | null, F> {
  /** The record in the form; without one the form adds one. */
  kayit: K
  satirlar: () => readonly T[]
  yenile: () => Promise<boolean>
  /** `ekle` and `{id}/guncelle` follow it. */
  yol: string
  forma: (kayit: K | T) => F
  govde?: (form: F) => object
  /** By this a new record is found among the others. */
  tanitan?: (form: F) => Partial<T>
  /** For a form with a text: it asks when somebody else has changed the same field. */
  adlar?: AlanAdlari<T, F>
  /** With another value in one of these the record may leave the list. */
  ayiran?: readonly (keyof F)[]
  eklendi?: string
  guncellendi?: string
  olmadi?: string
  kapat: () => void
}

/** The form of a listed record in a dialog, which closes once the record is stored. */
export function useKayitFormu<T extends { id: number }, K extends T | null, F extends object>(ayar: Ayar<T, K, F>) {
  const { kayit, satirlar, yenile, yol, forma, govde = (f) => f, ayiran = [], olmadi = 'Kaydedilemedi' } = ayar
  const ilk = forma(kayit)
  const form = reactive({ ...ilk }) as F
  const { mesgul, yap, degistir, formuYaz, formuSorarakYaz } = useKayitIslemleri(yenile)
  const tekKayit = useTekKayit(satirlar, yenile, kayit ? undefined : { anahtar: yol, form, bulundu: sonra })
  function sonra() {
    ayar.kapat()
    void yenile()
  }

  function kaydet() {
    const yeni = { ...form }
    if (!kayit)
      return yap({
        istek: () => tekKayit(() => api.post(`${yol}/ekle`, govde(yeni)), ayar.tanitan?.(yeni) ?? {}),
        oldu: ayar.eklendi,
        olmadi,
        sonra,
      })
    const bul = () => satirlar().find((s) => s.id === kayit.id)
    const gonder = (simdi: F) => api.post(`${yol}/${kayit.id}/guncelle`, govde(simdi))
    const yazim = ayar.adlar
      ? formuSorarakYaz({ form: yeni, ilk }, bul, forma, gonder, kayittaki(forma, ayar.adlar))
      : formuYaz({ form: yeni, ilk }, bul, forma, gonder)
    return degistir({
      ...yazim,
      yapildi: () => yazim.yapildi() || (ayiran.some((alan) => yeni[alan] !== ilk[alan]) && !bul()),
      oldu: ayar.guncellendi,
      olmadi,
      sonra,
    })
  }
  return { form, mesgul, kaydet }
}
