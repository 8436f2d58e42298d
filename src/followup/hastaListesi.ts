import { computed, ref, watch, type Ref, type WatchSource } from 'vue'
import { tamSayi } from '../shared/bicim'
import { trSirala } from '../shared/metin'

export const lira = (tutar: number | null | undefined) => (tutar == null ? '—' : `${tamSayi(tutar)}₺`)

/** The doctors that a list can be filtered by. */
export const hekimler = (satirlar: readonly { hekimId: number | null; hekimAd: string }[]) =>
  [...new Map(satirlar.flatMap((s) => (s.hekimId && s.hekimAd ? [[s.hekimId, s.hekimAd] as const] : [])))]
    .map(([id, ad]) => ({ id, ad }))
    .sort((a, b) => trSirala(a.ad, b.ad))

/** The rows chosen for a message: nobody of the branch before gets one, nor whoever has left the list since. */
export function useSecilenler<T extends { id: number }>(satirlar: Readonly<Ref<readonly T[]>>, subeId: WatchSource) {
  const secilenler = ref<readonly number[]>([])
  watch(subeId, () => (secilenler.value = []))
  const secilenSatirlar = computed(() => {
    const idler = new Set(secilenler.value)
    return satirlar.value.filter((s) => idler.has(s.id))
  })
  return { secilenler, secilenSatirlar }
}
