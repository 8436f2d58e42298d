import { computed, reactive, watch } from 'vue'
import { useBugun } from '../../shared/bugun'
import { useUser } from '../../shared/oturum/user'
import type { DonemIstegi } from '../../shared/oturum/useSubeDonemi'
import { ayBasi } from '../../shared/tarih'

/**
 * The branch and period of a money screen: at first the month up to today, or today alone for those who may see no more.
 * `yukle` is told what to load, or nothing, whenever the screen's right, branch or day changes; the period bar does it by
 * `getir`.
 */
export function useDonem(girer: () => boolean, yukle: (istek: DonemIstegi | null) => void, yalnizBugun = () => false) {
  const user = useUser()
  const { gun } = useBugun()
  const subeId = computed(() => user.aktifSube?.id ?? null)
  const donem = reactive({ bas: '', bit: '' })

  watch(
    [girer, yalnizBugun],
    () => Object.assign(donem, { bas: yalnizBugun() ? gun.value : ayBasi(gun.value), bit: gun.value }),
    { immediate: true },
  )

  const getir = () =>
    yukle(
      girer() && subeId.value !== null && donem.bas && donem.bit
        ? { subeId: subeId.value, basTar: donem.bas, bitTar: donem.bit }
        : null,
    )
  watch([girer, yalnizBugun, subeId], getir, { immediate: true })
  // The period bar follows midnight by itself; here there is none.
  watch(gun, (yeni) => {
    if (!yalnizBugun()) return
    Object.assign(donem, { bas: yeni, bit: yeni })
    getir()
  })
  return { donem, subeId, gun, getir }
}
