import { inject, provide, ref, watch, type InjectionKey } from 'vue'
import { api } from '../../shared/api'
import { useBugun } from '../../shared/bugun'
import { useYoklama } from '../../shared/yukle'
import type { GunSonuDurum } from '../gunSonu/types'
import type { HatirlatmaOzet } from './hatirlatma'

// What the clinic frame asks for again and again is held once for the whole area: the menu, the top bar and the screens
// must not tell different figures, and a screen that has changed something lets the frame ask at once (`sor`).

/** The branch's instalments that are due or late. It repeats itself while `subeId` gives a branch. */
function hatirlatmaKur(subeId: () => number | null) {
  let sorulan: number | null = null
  const yoklama = useYoklama(
    subeId,
    async (id) => {
      sorulan = id
      const params = { subeId: id }
      return (await api.get<HatirlatmaOzet>('/api/v2/klinik/tahsilat/hatirlatma-ozet', { params })).data || {}
    },
    (): HatirlatmaOzet => ({}),
    600_000,
  )
  return {
    ...yoklama,
    /** For a screen that opens: the frame may just be asking for the same branch. */
    subeyiSor: (id: number) => void ((yoklama.yukleniyor.value && sorulan === id) || yoklama.yukle(id)),
  }
}
const HATIRLATMA: InjectionKey<ReturnType<typeof hatirlatmaKur>> = Symbol('hatirlatma')
export function hatirlatmaSagla(subeId: () => number | null) {
  const hatirlatma = hatirlatmaKur(subeId)
  provide(HATIRLATMA, hatirlatma)
  return hatirlatma
}
export const useHatirlatma = () => inject(HATIRLATMA)!
/** For screens that other areas' frames show too. */
export const hatirlatmaVarsa = () => inject(HATIRLATMA, null)

/** Whether the branch has sent today's closing. */
export async function gonderimOku(subeId: number): Promise<GunSonuDurum> {
  const { data } = await api.get<{ status?: GunSonuDurum } | null>('/api/v2/klinik/gunsonu/durum', {
    params: { subeId },
  })
  return data?.status ?? 'NOT_SENT'
}
function gonderimKur(subeId: () => number | null) {
  const { gun } = useBugun()
  /** What is to be said with the closing waits here while other screens are looked at. */
  const aciklama = ref('')
  watch(subeId, () => (aciklama.value = ''))
  const yoklama = useYoklama(
    () => {
      const id = subeId()
      return id == null ? null : { subeId: id, gun: gun.value }
    },
    ({ subeId }) => gonderimOku(subeId),
    (): GunSonuDurum => 'NOT_SENT',
    300_000,
  )
  return { ...yoklama, aciklama }
}
const GONDERIM: InjectionKey<ReturnType<typeof gonderimKur>> = Symbol('gun-sonu')
export function gunSonuSagla(subeId: () => number | null) {
  const gonderim = gonderimKur(subeId)
  provide(GONDERIM, gonderim)
  return gonderim
}
/** None where the screen stands outside the frame. */
export const useGunSonuGonderimi = () => inject(GONDERIM, null)
