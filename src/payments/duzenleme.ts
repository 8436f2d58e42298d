/*
 * Opens a record for editing by copying it into a form, and offers a save that hands over both the
 * form and its starting values for comparison.
 */
import { useCurrentElement } from '@vueuse/core'
import type { AxiosResponse } from 'axios'
import { reactive } from 'vue'
import { kayittaki, type AlanAdlari } from '../shared/form/degisiklik'
import { useFormHatalari } from '../shared/form/useFormHatalari'
import { useKayitIslemleri } from '../shared/kayitIslemi'

/** A record's row while it is edited: the form as the record fills it, and its save, which ends the edit. */
export function useDuzenleme<K, F extends object>(
  bul: () => K | undefined,
  formaCevir: (kayit: K) => F,
  adlar: AlanAdlari<K, F>,
  yenile: () => Promise<boolean>,
  kapat: () => void,
) {
  // The record must exist when this is called; there is no branch for a missing one.
  const ilk = formaCevir(bul()!)
  // A copy, so that typing leaves the starting values alone.
  const form = reactive({ ...ilk }) as F
  const { hatalar, denetle } = useFormHatalari(useCurrentElement<HTMLElement>(), () => form)
  const { mesgul, degistir, formuSorarakYaz } = useKayitIslemleri(yenile)

  const kaydet = (oldu: string, gonder: (govde: F, simdi: K) => Promise<AxiosResponse<unknown>>) =>
    degistir({
      ...formuSorarakYaz({ form: { ...form }, ilk }, bul, formaCevir, gonder, kayittaki(formaCevir, adlar)),
      oldu,
      olmadi: 'Hata olustu',
      // The row closes at once, without waiting for the reload.
      sonra() {
        kapat()
        void yenile()
      },
    })
  return { form, ilk, hatalar, denetle, mesgul, kaydet }
}
