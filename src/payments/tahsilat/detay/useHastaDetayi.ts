/*
 * Loads one patient's detail and offers its lines as one flat list, the active line first. `ac`
 * sets the patient and the optional line that later requests rely on, so it has to run before
 * `yenile`.
 */
import { computed, reactive } from 'vue'
import { api } from '../../../shared/api'
import { useYukleyici } from '../../../shared/yukle'
import { detaySatirlari } from './detay'
import type { TahsilatHastaDetay, TahsilatSatiri } from '../types'

/** One patient's plan, as the detail dialog and its forms share it. */
export function useHastaDetayi() {
  let secilen: number | null | undefined
  const detay = useYukleyici(
    async (hastaId: number) =>
      (
        await api.get<TahsilatHastaDetay>(`/api/v2/klinik/tahsilat/hasta/${hastaId}/detay`, {
          params: secilen ? { detayId: secilen } : {},
        })
      ).data,
    (): TahsilatHastaDetay | null => null,
    { hataMetni: 'Detay alınamadı' },
  )
  const satirlar = computed(() => detaySatirlari(detay.veri.value))
  let hasta: number | undefined

  return reactive({
    ...detay,
    satirlar,
    ac(hastaId: number, detayId?: number | null) {
      hasta = hastaId
      secilen = detayId
      return detay.yukle(hastaId)
    },
    /** The same patient anew; what made it necessary has been told already. */
    async yenile() {
      // Asks again for the line that is active now, which may differ from the one given to `ac`.
      // With nothing loaded, none is asked for.
      secilen = detay.veri.value?.aktifDetay?.id
      // Before any `ac` there is no patient, and the result is false.
      return hasta !== undefined && detay.yukle(hasta, { sessiz: true })
    },
    bul: (id: number): TahsilatSatiri | undefined => satirlar.value.find((s) => s.id === id),
  })
}
export type HastaDetayi = ReturnType<typeof useHastaDetayi>
