import { computed, reactive, watch } from 'vue'
import { ayBasi, bugun } from './tarih'
import { useAlert } from './useAlert'
import { useUser } from './user'

/** The branch and the period that a list is asked for. */
export interface DonemIstegi {
  subeId: number
  basTar: string
  bitTar: string
}

/**
 * The period of a list of the active branch, at first the month up to today. `listele` has it loaded, or tells what is
 * missing; another branch's list is loaded at once.
 */
export function useSubeDonemi(yukle: (istek: DonemIstegi) => unknown) {
  const user = useUser()
  const { showToast } = useAlert()
  const subeId = computed(() => user.aktifSube?.id ?? null)
  const donem = reactive({ bas: ayBasi(), bit: bugun() })

  function listele() {
    if (subeId.value == null) return showToast('Aktif şube bulunamadı.', 'warning')
    if (!donem.bas || !donem.bit) return showToast('Tarih aralığı seçiniz.', 'warning')
    yukle({ subeId: subeId.value, basTar: donem.bas, bitTar: donem.bit })
  }
  watch(subeId, (id) => id != null && listele())
  return { subeId, donem, listele }
}
