import { nextTick, type Ref } from 'vue'
import { useIslem, type Islem } from '../islem'

/** A form that adds one record after the other: once one is stored, the next can be typed at once, from `ilkAlan` on. */
export function useSeriGiris(form: Readonly<Ref<HTMLElement | null>>, ilkAlan = 'input[type=number]') {
  const { mesgul, yap } = useIslem()
  const ilkAlanaGit = () =>
    nextTick(() => {
      const alan = form.value?.querySelector<HTMLElement>(ilkAlan)
      alan?.focus()
      return alan
    })
  async function ekle<Y>(islem: Islem<Y>) {
    if (!(await yap(islem))) return
    const alan = await ilkAlanaGit()
    // What is kept of the last record is typed over.
    if (alan instanceof HTMLInputElement) alan.select()
  }
  return { mesgul, yap, ekle, ilkAlanaGit }
}
