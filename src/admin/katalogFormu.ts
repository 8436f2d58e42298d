import { nextTick, reactive, ref, useTemplateRef } from 'vue'
import { api } from '../shared/api'
import { useKayitIslemleri } from '../shared/kayitIslemi'
import { useTekKayit } from '../shared/tekKayit'
import { satirSilme, type Katalog } from './katalog'

interface Ayar<T, F> {
  liste: Katalog<T>
  /** `ekle` and `{id}/guncelle`, `{id}/sil` follow it. */
  yol: string
  /** What a row is called in the messages. */
  ad: string
  forma: (satir?: T) => F
  /** What is sent for a form; nothing after telling what is wrong with it. */
  govde: (form: F, duzenlenen: T | null) => F | null
  silSorusu: (satir: T) => string
  /** What else shows these rows. */
  degisince?: () => unknown
}

/**
 * A small catalogue in a dialog: one line adds a row, or changes the one that was taken into it. The line's first field has
 * the template ref `ilkAlan`: typing goes on there.
 */
export function useKatalogFormu<T extends { id: number }, F extends object>(ayar: Ayar<T, F>) {
  const { liste, yol, ad, forma } = ayar
  const form = reactive(forma()) as F
  const duzenlenen = ref<T | null>(null)
  let ilk = forma()
  const ilkAlan = useTemplateRef<HTMLInputElement>('ilkAlan')
  function duzenle(satir: T | null) {
    void nextTick(() => ilkAlan.value?.focus())
    duzenlenen.value = satir as never
    ilk = forma(satir ?? undefined)
    Object.assign(form, ilk)
  }

  const yenile = () => liste.yukle(null)
  const { mesgul, yap, degistir, formuYaz, kaydiSil } = useKayitIslemleri(yenile)
  const tekKayit = useTekKayit(() => liste.veri.value, yenile, { anahtar: yol, form })
  async function sonra() {
    duzenle(null)
    await yenile()
    ayar.degisince?.()
  }

  function kaydet() {
    const satir = duzenlenen.value as T | null
    const govde = ayar.govde({ ...form }, satir)
    if (!govde) return
    if (!satir)
      return yap({
        istek: () => tekKayit(() => api.post(`${yol}/ekle`, govde), govde as unknown as Partial<T>),
        oldu: `${ad} eklendi.`,
        olmadi: 'Kaydedilemedi',
        sonra,
      })
    return degistir({
      ...formuYaz(
        { form: govde, ilk },
        () => liste.veri.value.find((k) => k.id === satir.id),
        forma,
        (yeni) => api.post(`${yol}/${satir.id}/guncelle`, yeni),
      ),
      oldu: `${ad} güncellendi.`,
      olmadi: 'Kaydedilemedi',
      sonra,
    })
  }
  const sil = (satir: T) =>
    kaydiSil({
      title: `${ad} Sil`,
      message: ayar.silSorusu(satir),
      ...satirSilme(yol, satir.id, () => liste.veri.value),
      oldu: `${ad} silindi.`,
      async sonra() {
        if (duzenlenen.value?.id === satir.id) duzenle(null)
        await yenile()
        ayar.degisince?.()
      },
    })
  return { form, duzenlenen, duzenle, kaydet, sil, mesgul }
}
