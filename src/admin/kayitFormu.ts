import { reactive } from 'vue'
import { api } from '../shared/api'
import { useTekKayit } from '../shared/islem'
import { useKayitIslemleri } from '../shared/kayitIslemi'

interface Ayar<T, F> {
  /** The record in the form; without one the form adds one. */
  kayit: T | null
  satirlar: () => readonly T[]
  yenile: () => Promise<boolean>
  /** `ekle` and `{id}/guncelle` follow it. */
  yol: string
  forma: (kayit: T | null) => F
  govde: (form: F) => object
  /** By this a new record is found among the others. */
  tanitan?: (form: F) => Partial<T>
  eklendi?: string
  guncellendi?: string
  olmadi?: string
  kapat: () => void
}

/** The form of a catalogue's record in a dialog, which closes once the record is stored. */
export function useKayitFormu<T extends { id: number }, F extends object>(ayar: Ayar<T, F>) {
  const { kayit, satirlar, yenile, yol, forma, govde, olmadi = 'Kaydedilemedi' } = ayar
  const ilk = forma(kayit)
  const form = reactive({ ...ilk }) as F
  const { mesgul, yap, degistir, formuYaz } = useKayitIslemleri(yenile)
  const tekKayit = useTekKayit(satirlar, yenile, kayit ? undefined : { anahtar: yol, form })
  function sonra() {
    ayar.kapat()
    void yenile()
  }

  function kaydet() {
    const yeni = { ...form }
    if (!kayit)
      return yap({
        istek: () => tekKayit(() => api.post(`${yol}/ekle`, govde(yeni)), ayar.tanitan?.(yeni) ?? {}),
        ...{ oldu: ayar.eklendi, olmadi, sonra },
      })
    return degistir({
      ...formuYaz(
        { form: yeni, ilk },
        () => satirlar().find((s) => s.id === kayit.id),
        forma,
        (simdi) => api.post(`${yol}/${kayit.id}/guncelle`, govde(simdi)),
      ),
      ...{ oldu: ayar.guncellendi, olmadi, sonra },
    })
  }
  return { form, mesgul, kaydet }
}
