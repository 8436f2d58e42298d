import { computed, watch } from 'vue'
import { useRouter } from 'vue-router'
import { useUser } from '../shared/user'

/**
 * A laboratory screen that is not for every role: whoever has another one, or takes it on later, goes on to the work list.
 * Answers whether the screen may be shown.
 */
export function useLabErisimi(uygun: (rol: string) => boolean) {
  const user = useUser()
  const router = useRouter()
  const girer = computed(() => uygun(user.rolAd))
  watch(
    () => user.rolAd,
    (rol) => rol && !uygun(rol) && void router.replace('/lab/gelen-olculer'),
    { immediate: true },
  )
  return girer
}
