import { reactive, watch } from 'vue'
import { useYukleyici } from '../../shared/yukle'
import { secilenLab } from '../labSecimi'

export interface LabDonemi {
  basTarih: string
  bitTarih: string
  labSubeId?: number
}

/** A period's records of the chosen laboratory; `donem` is what stands in the period bar. */
export function useDonemListesi<T>(getir: (istek: LabDonemi) => Promise<T[]>) {
  const donem = reactive({ bas: '', bit: '' })
  const liste = useYukleyici(getir, (): T[] => [])
  const yenile = async () =>
    !!donem.bas && !!donem.bit && liste.yukle({ basTarih: donem.bas, bitTarih: donem.bit, labSubeId: secilenLab() })
  // Also while the period is half typed, another laboratory's records don't stay under its name.
  watch(secilenLab, () => {
    liste.sifirla()
    void yenile()
  })
  return { donem, liste, yenile }
}
