import { computed, reactive, ref, watch } from 'vue'
import { listeIste } from '../../shared/api'
import { noktaliSayi } from '../../shared/bicim'
import { useUser } from '../../shared/oturum/user'
import { gunFarki } from '../../shared/tarih'
import { useYukleyici } from '../../shared/yukle'
import type { OlcuPerformansSatiri } from './types'

/** The works that were finished in a period, by everybody or by the signed-in user alone. */
export function usePerformans(yalnizKendi: boolean) {
  const user = useUser()
  /** As it stands in the period bar. */
  const donem = reactive({ bas: '', bit: '' })
  /** As it was asked for; the figures belong to it. */
  const istenen = ref({ basTarih: '', bitTarih: '' })

  const liste = useYukleyici(
    (istek: { basTarih: string; bitTarih: string; labSubeId?: number; onlySelf?: true }) =>
      listeIste<OlcuPerformansSatiri>('/api/v2/lab/olcu/performans-list', istek),
    (): OlcuPerformansSatiri[] => [],
  )
  function getir() {
    if (!donem.bas || !donem.bit) return
    istenen.value = { basTarih: donem.bas, bitTarih: donem.bit }
    void liste.yukle({
      ...istenen.value,
      labSubeId: user.labSubeId ?? undefined,
      ...(yalnizKendi && { onlySelf: true }),
    })
  }
  watch(() => user.labSubeId, getir)

  const gunSayisi = computed(() => {
    const fark = gunFarki(istenen.value.basTarih, istenen.value.bitTarih)
    return fark === null ? 0 : Math.max(0, fark + 1)
  })
  return {
    donem,
    istenen,
    liste,
    getir,
    gunSayisi,
    /** Over all days of the calendar. */
    gunluk: (uye: number) => noktaliSayi(gunSayisi.value ? uye / gunSayisi.value : null),
  }
}
