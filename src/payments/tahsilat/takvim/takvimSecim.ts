import { ref, watch } from 'vue'
import type { Gun } from '../../../shared/tarih'

type SecimKipi = 'tek' | 'coklu' | 'aralik'

/** Which days of the month are chosen; the keys of a file manager work as well as the three modes. */
export function useTakvimSecimi(gunler: () => readonly Gun[]) {
  const kip = ref<SecimKipi>('tek')
  const secili = ref<readonly Gun[]>([])
  /** The first day of a range whose last one is still to come. */
  const aralikBasi = ref<Gun | null>(null)
  /** The day that Shift counts from. */
  let capa: Gun | null = null

  watch(kip, () => (aralikBasi.value = null), { flush: 'sync' })
  const arasi = (a: Gun, b: Gun) => gunler().filter((g) => g >= (a < b ? a : b) && g <= (a < b ? b : a))

  function sec(gun: Gun) {
    secili.value = [gun]
    capa = gun
    aralikBasi.value = null
  }
  function tikla(gun: Gun, { shiftKey = false, ctrlKey = false, metaKey = false } = {}) {
    if (kip.value === 'aralik' && !shiftKey) {
      if (aralikBasi.value) {
        secili.value = arasi(aralikBasi.value, gun)
        kip.value = 'tek'
      } else {
        sec(gun)
        aralikBasi.value = gun
      }
    } else if (shiftKey && capa) secili.value = arasi(capa, gun)
    else if (ctrlKey || metaKey || kip.value === 'coklu') {
      secili.value = secili.value.includes(gun) ? secili.value.filter((g) => g !== gun) : [...secili.value, gun]
      capa = gun
    } else sec(gun)
  }
  function temizle() {
    secili.value = []
    capa = aralikBasi.value = null
  }
  /** Days that the month shown doesn't have leave the selection. */
  function ayaUydur() {
    const olan = (gun: Gun | null) => !!gun && gunler().includes(gun)
    secili.value = secili.value.filter(olan)
    if (!olan(capa)) capa = null
    if (!olan(aralikBasi.value)) aralikBasi.value = null
  }
  return { kip, secili, aralikBasi, sec, tikla, temizle, ayaUydur }
}
