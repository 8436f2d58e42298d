import { reactive, type Reactive } from 'vue'
import { api } from '../../shared/api'
import { useKayitIslemleri } from '../../shared/kayitIslemi'

interface Duzenleme<T, F extends object> {
  kayit: T
  /** The list on the screen, which `yenile` reads anew. */
  kayitlar: () => readonly T[]
  yenile: () => Promise<boolean>
  forma: (kayit: T) => F
  yol: string
  govdesi?: (form: F) => object
  /** With another value in one of these the record may leave the list. */
  ayiran: readonly (keyof F)[]
  kapat: () => void
}

/** The form of a listed record, and its saving. */
export function useDuzenleme<T extends { id: number }, F extends object>(secenek: Duzenleme<T, F>) {
  const { kayit, kayitlar, yenile, forma, yol, govdesi, ayiran, kapat } = secenek
  const ilk = forma(kayit)
  const form = reactive({ ...ilk })
  const { mesgul, degistir, formuYaz } = useKayitIslemleri(yenile)
  const bul = () => kayitlar().find(({ id }) => id === kayit.id)
  function kaydet() {
    const yeni = { ...form } as F
    const { gonder, yapildi } = formuYaz({ form: yeni, ilk }, bul, forma, (govde) =>
      api.post(`/api/v2/lab/${yol}/${kayit.id}/guncelle`, govdesi?.(govde) ?? govde),
    )
    return degistir({
      gonder,
      yapildi: () => yapildi() || (ayiran.some((alan) => yeni[alan] !== ilk[alan]) && !bul()),
      oldu: 'Güncellendi',
      olmadi: 'Güncelleme başarısız',
      sonra() {
        kapat()
        void yenile()
      },
    })
  }
  return { form: form as Reactive<F>, mesgul, kaydet }
}
