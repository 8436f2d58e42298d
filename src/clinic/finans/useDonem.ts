import { computed, reactive, ref, watch } from 'vue'
import { useBugun } from '../../shared/bugun'
import { doktorMu } from '../../shared/oturum/roller'
import { useUser } from '../../shared/oturum/user'
import type { DonemIstegi } from '../../shared/oturum/useSubeDonemi'
import { ayBasi } from '../../shared/tarih'

/**
 * The branch and period of a money screen: at first the month up to today, or today alone for those who may see no more.
 * `yukle` is told what to load, or nothing, whenever the screen's right, branch or day changes; the period bar does it by
 * `getir`.
 */
export function useDonem(
  girer: () => boolean,
  yukle: (istek: DonemIstegi | null) => void,
  yalnizBugun = () => false,
  baskaSube: () => number | null = () => null,
) {
  const user = useUser()
  const { gun } = useBugun()
  const subeId = computed(() => baskaSube() ?? user.aktifSube?.id ?? null)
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

/** The same for a doctor's own record, which also goes back to branches that the doctor has left. */
export function useHekimDonemi(yukle: (istek: DonemIstegi | null) => void) {
  const user = useUser()
  const girer = computed(() => doktorMu(user.rolAd))
  const eskiSube = ref<number | null>(null)
  watch(
    () => user.aktifSube?.id,
    () => (eskiSube.value = null),
  )
  const { donem, getir } = useDonem(
    () => girer.value,
    yukle,
    () => false,
    () => eskiSube.value,
  )
  return { girer, eskiSube, donem, getir }
}
