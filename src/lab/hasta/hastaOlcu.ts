import { computed } from 'vue'
import { hekimTarafiMi, onBuroMu } from '../../shared/oturum/roller'
import { useSubeAyar } from '../../shared/oturum/useSube'
import { useUser } from '../../shared/oturum/user'

const TIPLER: Record<number, { ad: string; ton: string }> = {
  1: { ad: 'RPT', ton: 'badge-error' },
  2: { ad: 'Düzeltme', ton: 'badge-warning' },
}
/** The patient's file tells repeats and corrections from all other kinds of order. */
export const hastaOlcuTipi = (tip: unknown) => TIPLER[Number(tip)] ?? { ad: 'Yeni', ton: '' }

/** Front office, doctors and assistants see the laboratory's prices where their branch shows them. */
export function useLabTutari() {
  const user = useUser()
  const { aktif } = useSubeAyar()
  return computed(() => !(onBuroMu(user.rolAd) || hekimTarafiMi(user.rolAd)) || aktif('lab_total_goster'))
}
