import { computed, reactive, ref, watch } from 'vue'
import { ayBasi, bugun } from '../tarih'
import { useAlert } from '../pencere/useAlert'
import { kisaAd } from './useSube'
import { useUser } from './user'

/** The branch and the period that a list is asked for. */
export interface DonemIstegi {
  subeId: number
  basTar: string
  bitTar: string
}

/**
 * The branch that a screen works on. It follows the active one; where it can be chosen (`secilir`), the screen may show
 * another of the user's branches without changing what the rest works on.
 */
export function useCalisilanSube(secilir: boolean) {
  const user = useUser()
  const subeler = computed(() => user.user?.subeList ?? [])
  const secilen = ref<number | null>(null)
  const sube = computed(() => {
    if (!secilir) return user.aktifSube ?? null
    const bul = (id: number | null | undefined) => subeler.value.find((s) => s.id === id)
    return bul(secilen.value) ?? bul(user.aktifSube?.id) ?? subeler.value.at(0) ?? null
  })
  return {
    subeId: computed({ get: () => sube.value?.id ?? null, set: (id) => (secilen.value = id) }),
    subeAd: computed(() => kisaAd(sube.value)),
    cipler: computed(() => subeler.value.map((s) => ({ deger: s.id, ad: kisaAd(s) }))),
  }
}

/**
 * The period of a list of one branch (the active one, unless another is given), at first the month up to today. `listele`
 * has it loaded, or tells what is missing; another branch's list is loaded at once.
 */
export function useSubeDonemi(yukle: (istek: DonemIstegi) => unknown, baskaSube?: { readonly value: number | null }) {
  const user = useUser()
  const { showToast } = useAlert()
  const subeId = computed(() => (baskaSube ? baskaSube.value : (user.aktifSube?.id ?? null)))
  const donem = reactive({ bas: ayBasi(), bit: bugun() })

  function listele() {
    if (subeId.value == null) return showToast('Aktif şube bulunamadı.', 'warning')
    if (!donem.bas || !donem.bit) return showToast('Tarih aralığı seçiniz.', 'warning')
    yukle({ subeId: subeId.value, basTar: donem.bas, bitTar: donem.bit })
  }
  watch(subeId, (id) => id != null && listele())
  return { subeId, donem, listele }
}
