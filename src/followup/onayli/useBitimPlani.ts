/*
 * Keeps what is known of a branch's current month and lets a doctor declare that nobody will be
 * finished in it. The state is loaded at once and again whenever the branch or the month changes;
 * a declaration then updates it in place, and a failed one loads it anew.
 */
import { computed, reactive, watch } from 'vue'
import { api, BELLI_DEGIL } from '../../shared/api'
import { useBugun } from '../../shared/bugun'
import { useIslem } from '../../shared/islem'
import { useSubeAyar } from '../../shared/oturum/useSube'
import { ayBasi } from '../../shared/tarih'
import { useYukleyici } from '../../shared/yukle'
import type { AyDurumu } from '../types'

interface BuAy {
  /**
   * Null means not known, as before the first answer, which differs from a month known to have no
   * declaration.
   */
  ayDurum: AyDurumu | null
  /**
   * Only an explicit false locks the entry; a missing value leaves it open.
   */
  girisAcik?: boolean
}
/** The month of a branch: whether its doctors have said who will be finished, and whether they still can. */
export function useBitimPlani(subeId: () => number | undefined) {
  const ayar = useSubeAyar()
  const ay = useYukleyici(
    async ({ sube }: { sube: number; ay: string }): Promise<BuAy> => {
      const { data } = await api.post<BuAy | null>('/api/v2/klinik/bitim/ay-durum', { subeId: sube })
      // An answer without a state counts as nothing declared and no reminders sent, so null stays
      // reserved for the unknown.
      return { ...data, ayDurum: data?.ayDurum ?? { beyanVerildi: false, bitimYok: false, uyariSayisi: 0 } }
    },
    (): BuAy => ({ ayDurum: null }),
    { sessiz: true },
  )
  const { gun } = useBugun()
  function yukle() {
    const sube = subeId()
    // Without a branch nothing is asked; the watcher below calls again once there is one.
    if (sube) void ay.yukle({ sube, ay: ayBasi(gun.value) })
  }
  // Watches the first of the month and not the day, so midnight causes a new load only when the
  // month turns.
  watch([subeId, () => ayBasi(gun.value)], yukle, { immediate: true })

  const { mesgul, yap } = useIslem()
  const buAyYok = () =>
    yap({
      soru: {
        title: 'Bu ay bitim yok',
        message: 'Bu ay hiçbir hastanızın bitimi yapılmayacak — böyle beyan ediyor musunuz?',
        type: 'warning',
      },
      istek: async () => {
        const sube = subeId()
        const { data } = await api.post<AyDurumu>('/api/v2/klinik/bitim/bu-ay-yok', { subeId: sube })
        return { sube, ayDurum: data }
      },
      oldu: 'Beyan kaydedildi: bu ay bitim yok.',
      olmadi: 'Kaydedilemedi.',
      belirsiz: BELLI_DEGIL,
      // The user may have changed the branch while the request ran, and the answer must not land
      // on the other one. Spreading the old value keeps girisAcik, which this answer doesn't
      // bring.
      sonra: ({ sube, ayDurum }) => sube === subeId() && ay.degistir((eski) => ({ ...eski, ayDurum })),
      olmayinca: yukle,
    })

  return reactive({
    acik: computed(() => ayar.aktif('hekim_bitim_beyani')),
    kilitli: computed(() => ay.veri.value.girisAcik === false),
    ayDurum: computed(() => ay.veri.value.ayDurum),
    mesgul,
    yukle,
    buAyYok,
  })
}
export type BitimPlani = ReturnType<typeof useBitimPlani>
