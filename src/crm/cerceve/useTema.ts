import { ref, watch } from 'vue'
import { yerelDepo } from '../../shared/depo'
import { useUser } from '../../shared/oturum/user'

/** Light or dark, as each user chose it on this device. It is read once it is settled who the user is. */
export function useTema(girildi: Promise<void>) {
  const user = useUser()
  const koyu = ref(false)
  const anahtar = () => `crm_theme_${user.tercihSahibi}`
  const uygula = () => (document.body.dataset.theme = koyu.value ? 'dark' : 'light')

  void girildi.then(() => {
    koyu.value = yerelDepo.getItem(anahtar()) === 'dark'
    uygula()
  })
  watch(koyu, () => {
    uygula()
    yerelDepo.setItem(anahtar(), koyu.value ? 'dark' : 'light')
  })
  return koyu
}
