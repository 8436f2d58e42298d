import { computed, ref } from 'vue'
import { secimOku, secimTut, secimYaz } from '../shared/oturum/secim'
import { useUser } from '../shared/oturum/user'

/**
 * The branches that a follow-up user works on: one, or several that the collections board joins. The first of them is the
 * active branch, to which every write goes.
 */
export function useHtbSubeleri() {
  const user = useUser()
  const subeler = computed(() => user.user?.subeList ?? [])
  const coklu = ref(secimOku('htbCoklu') === '1')

  function kullan(idler: readonly number[]) {
    const ilk = subeler.value.find((s) => s.id === idler[0])
    if (!ilk || !user.user) return
    user.setUser({ ...user.user, aktifSube: ilk })
    user.setHtbSubeIds(idler)
    secimYaz('htbSube', ilk.id)
    secimTut('htbCoklu', coklu.value ? '1' : '0')
  }
  /** The last choice, as far as these branches are still the user's. */
  function yerlestir() {
    const sonuncu = secimOku('htbSube')
    const sube = subeler.value.find((s) => String(s.id) === sonuncu) ?? subeler.value[0]
    if (sube) {
      const digerleri = user.htbSubeIds.filter((id) => id !== sube.id && subeler.value.some((s) => s.id === id))
      kullan([sube.id, ...(coklu.value ? digerleri : [])])
    }
    // Some parts need no branch.
    return 'hazir' as const
  }
  function sec(id: number) {
    const secilenler = user.htbSubeIds
    if (!coklu.value) kullan([id])
    else if (!secilenler.includes(id)) kullan([...secilenler, id])
    else if (secilenler.length > 1) kullan(secilenler.filter((s) => s !== id))
  }
  function cokluDegistir() {
    coklu.value = !coklu.value
    secimYaz('htbCoklu', coklu.value ? '1' : '0')
    if (!coklu.value) kullan(user.htbSubeIds.slice(0, 1))
  }
  return { subeler, coklu, yerlestir, sec, cokluDegistir }
}
