import { ref, watch, type Ref } from 'vue'
import { ciftTiktaMi } from '../pencere/ciftBasis'
import { hataliAlanaGit } from '../pencere/odak'
import { useAlert, type ToastTipi } from '../pencere/useAlert'

/** One text per wrong field; whatever is no text (`!form.tutar && 'Miktar giriniz'`) says that the field is right. */
export type AlanHatalari<A extends string> = { [K in A]?: string | false | null }

/**
 * What is wrong in a form, field by field: each `FormAlani` takes its text from `hatalar`. A text goes when its field
 * changes. `degerler` names the fields; in a form of several rows it may give them names of its own.
 */
export function useFormHatalari<D extends object>(form: Readonly<Ref<HTMLElement | null>>, degerler: () => D) {
  type Alan = Extract<keyof D, string>
  const hatalar = ref({}) as Ref<{ [K in Alan]?: string }>

  watch(
    () => ({ ...degerler() }),
    (yeni, eski) => {
      for (const alan of Object.keys(hatalar.value) as Alan[]) if (yeni[alan] !== eski[alan]) delete hatalar.value[alan]
    },
    // A text that is set in the same tick as its field's value must stay.
    { flush: 'sync' },
  )

  /** Marks what is wrong, tells the first fault and goes to it. True when there is none. */
  function denetle(bulunan: AlanHatalari<Alan>, { sessiz = false, tip = 'error' as ToastTipi } = {}): boolean {
    const yanlislar = Object.entries<string | false | null | undefined>(bulunan).filter(([, metin]) => metin)
    // The first half of a double click may have stored the record and emptied the form.
    if (yanlislar.length && ciftTiktaMi()) return false
    hatalar.value = Object.fromEntries(yanlislar) as { [K in Alan]?: string }
    if (!yanlislar.length) return true
    if (!sessiz) useAlert().showToast(String(yanlislar[0][1]), tip)
    void hataliAlanaGit(form.value)
    return false
  }
  const temizle = () => void (hatalar.value = {})
  return { hatalar, denetle, temizle }
}
