import { useCurrentElement } from '@vueuse/core'
import { reactive } from 'vue'
import { api, SoylenenHata } from '../shared/api'
import { degisenlerle } from '../shared/degisiklik'
import { useIslem } from '../shared/islem'
import { useFormHatalari } from '../shared/useFormHatalari'

type Kayit = { id: number }

/** Reads lists anew. Nothing about money is asked or changed on figures that may be old. */
export async function tazele(yukle: () => Promise<boolean>) {
  if (!(await yukle()))
    throw new SoylenenHata('Liste okunamadığı için işlem yapılmadı. Bağlantıyı kontrol edip yeniden deneyin.')
}

/** Records that are changed one by one, below the address `yol`. */
export const kayitlar = <T extends Kayit>(yol: string, liste: () => readonly T[], yukle: () => Promise<boolean>) => ({
  yol: `/api/v2/klinik/${yol}`,
  yukle,
  /** The record as it is at this moment; nothing when it is gone. */
  async bul(id: number): Promise<T | undefined> {
    await tazele(yukle)
    return liste().find((k) => k.id === id)
  },
})
export type Kayitlar<T extends Kayit> = ReturnType<typeof kayitlar<T>>

/**
 * For a change that does no harm when it is sent twice: a refusal, too, may only mean that an earlier attempt, whose
 * answer got lost, has worked.
 */
export async function olduysaTamam(istek: () => Promise<unknown>, olduMu: () => Promise<boolean>) {
  try {
    await istek()
  } catch (hata) {
    if (!(await olduMu().catch(() => false))) throw hata
  }
}

/** A record's row while it is edited. A save writes what was changed in it onto the record as it is by now. */
export function useDuzenleme<K extends Kayit, F extends object>(
  kayit: K,
  { yol, bul, yukle }: Kayitlar<K>,
  formla: (kayit: K) => F,
  kapat: () => void,
) {
  const ilk = formla(kayit)
  const form = reactive({ ...ilk }) as F
  const { hatalar, denetle } = useFormHatalari(useCurrentElement<HTMLElement>(), () => form)
  const { mesgul, yap } = useIslem()
  const degisti = (alan: keyof F) => form[alan] !== ilk[alan]

  const kaydet = (oldu: string, govde: (yeni: F, simdi: K) => object) =>
    yap({
      async istek() {
        const simdi = await bul(kayit.id)
        if (!simdi) throw new SoylenenHata('Bu kayıt bu arada silinmiş.')
        const simdiki = formla(simdi)
        const cakisan = (Object.keys(form) as (keyof F)[]).some(
          (alan) => degisti(alan) && simdiki[alan] !== ilk[alan] && simdiki[alan] !== form[alan],
        )
        if (cakisan)
          throw new SoylenenHata(
            'Bu kayıt bu arada başka bir yerde değiştirildi. Yeni haline bakıp yeniden düzenleyin.',
          )
        await api.post(`${yol}/${kayit.id}/guncelle`, govde(degisenlerle(form, ilk, simdiki), simdi))
      },
      oldu,
      olmadi: 'Hata olustu',
      sonra() {
        kapat()
        void yukle()
      },
      // What was refused, or got lost on the way, may stand in the list all the same.
      olmayinca: yukle,
    })
  return { form, hatalar, denetle, degisti, mesgul, kaydet }
}
