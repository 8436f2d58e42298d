import { ref, watch } from 'vue'
import { useUser } from '../../shared/oturum/user'

/** The user's id as the sign-in token tells it, where no user record could be had. */
export function belirtecSahibi(token: string | null): unknown {
  try {
    const [, govde] = token!.split('.')
    return (JSON.parse(atob(govde.replaceAll('-', '+').replaceAll('_', '/'))) as { sub?: unknown }).sub
  } catch {
    return undefined
  }
}

/** Light or dark, as each user chose it on this device. It is read once it is settled who the user is. */
export function useTema(girildi: Promise<void>) {
  const user = useUser()
  const koyu = ref(false)
  const anahtar = () => `crm_theme_${user.user?.id ?? belirtecSahibi(user.token) ?? 'default'}`
  const uygula = () => (document.body.dataset.theme = koyu.value ? 'dark' : 'light')

  void girildi.then(() => {
    try {
      koyu.value = localStorage.getItem(anahtar()) === 'dark'
    } catch {
      // Without storage each visit begins light.
    }
    uygula()
  })
  watch(koyu, () => {
    uygula()
    try {
      localStorage.setItem(anahtar(), koyu.value ? 'dark' : 'light')
    } catch {
      // The choice holds for this visit.
    }
  })
  return koyu
}
