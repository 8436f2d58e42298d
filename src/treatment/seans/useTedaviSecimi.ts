import { computed, shallowRef } from 'vue'
import { secimiCevir } from '../../shared/liste/liste'
import { useListe } from '../../shared/yukle'
import type { DoktorIslemTur, Tedavi } from '../types'

/** Treatments that one visit's work is recorded on, and the kinds of work that fit them: all are of one type. */
export function useTedaviSecimi(tedaviler: () => readonly Tedavi[]) {
  const secim = shallowRef<{ turId: number; idler: readonly number[] } | null>(null)
  /** Those that are gone since no longer count. */
  const secili = computed(() =>
    (secim.value?.idler ?? []).flatMap(
      (id) => tedaviler().find((t) => t.id === id && t.tedaviTurId === secim.value?.turId) ?? [],
    ),
  )
  const seciliIdler = computed(() => secili.value.map((t) => t.id))
  const seciliTurId = computed(() => secili.value[0]?.tedaviTurId ?? null)
  const islemTurler = useListe<DoktorIslemTur>((turId) => `/api/v2/klinik/tedavitur/${turId}/islem-turler`, {
    sessiz: true,
  })

  function temizle() {
    secim.value = null
    islemTurler.sifirla()
  }
  /** Adds the treatments to the choice or, when all of them are in it, takes them out. */
  function degistir(hedef: readonly Tedavi[], turId = hedef[0]?.tedaviTurId) {
    const hedefIdler = hedef.filter((t) => t.tedaviTurId === turId).map((t) => t.id)
    if (!hedefIdler.length) return
    const eski = seciliTurId.value === turId ? seciliIdler.value : []
    const idler = secimiCevir(eski, hedefIdler)
    if (!idler.length) return temizle()
    secim.value = { turId, idler }
    if (!eski.length || !islemTurler.geldi.value) void islemTurler.yukle(turId)
  }
  return { secili, seciliIdler, seciliTurId, islemTurler, temizle, degistir }
}
