import { computed, reactive, watch } from 'vue'
import type { Bitim, HtbGorevOzeti, HtbGorevSayi } from '../../../followup/types'
import type { HastaEtiketi } from '../../../patient/etiket/htbEtiket'
import { useHtbEtiket } from '../../../patient/etiket/useHtbEtiket'
import { api } from '../../../shared/api'
import type { OlcuTakildiOzet } from '../../../shared/OlcuTakildiRozet.vue'
import { useSubeAyar } from '../../../shared/oturum/useSube'
import { useYukleyici } from '../../../shared/yukle'

/** Records of patients, by the patient's id. */
type Harita<T> = Record<string, T>

async function sor<T>(yol: string, hastaIds: readonly number[], ek = {}): Promise<Harita<T>> {
  const { data } = await api.post<Harita<T> | null>(`/api/v2/${yol}`, { ...ek, hastaIds })
  return data && typeof data === 'object' ? data : {}
}

/** One patient's entry anew. A failure stays silent, and the entry as it was. */
async function tazele<T>(
  harita: { degistir: (degisim: (eski: Harita<T>) => Harita<T>) => void },
  getir: (hastaIds: number[]) => Promise<Harita<T>>,
  hastaId: number,
) {
  const yeni = await getir([hastaId]).catch(() => null)
  if (!yeni) return
  harita.degistir((eski) => {
    const digerleri = Object.entries(eski).filter(([id]) => id !== String(hastaId))
    return Object.fromEntries(yeni[hastaId] ? [...digerleri, [hastaId, yeni[hastaId]]] : digerleri)
  })
}

/** Until a map has arrived, a patient without an entry is not one who has none. */
function useHarita<T>(getir: (hastaIds: readonly number[]) => Promise<Harita<T>>) {
  const harita = useYukleyici(
    async (hastaIds: readonly number[]): Promise<Harita<T>> => (hastaIds.length ? getir(hastaIds) : {}),
    (): Harita<T> => ({}),
    { sessiz: true },
  )
  return { ...harita, tazele: (hastaId: number) => tazele(harita, getir, hastaId) }
}

/**
 * What belongs to the listed patients beside their debt: the doctors' promises, and for the follow-up unit its tags, tasks
 * and the lab work that waits to be fitted.
 */
export function useHastaEkleri(subeId: () => number | undefined) {
  const { aktif: ayarAktif } = useSubeAyar()
  const etk = useHtbEtiket()
  const bitimGosterilir = computed(() => etk.aktif || ayarAktif('hekim_bitim_beyani'))

  const gorevler = useHarita((idler) => sor<HtbGorevSayi>('htb/gorev/sayi-map', idler))
  const olculer = useHarita((idler) => sor<OlcuTakildiOzet>('htb/olcu/takildi-map', idler))
  const bitimler = useHarita((idler) =>
    etk.aktif ? sor<Bitim>('htb/bitim/map', idler) : sor<Bitim>('klinik/bitim/map', idler, { subeId: subeId() }),
  )
  const etiketGetir = (idler: readonly number[]) => sor<HastaEtiketi[]>('htb/etiket/hasta-map', idler)

  watch(
    () => etk.aktif,
    (aktif) => void (aktif && !etk.pool.length && etk.loadPool()),
    { immediate: true },
  )

  return reactive({
    etk,
    bitimGosterilir,
    gorevler,
    olculer,
    bitimler,
    yukle(hastaIds: number[]) {
      if (bitimGosterilir.value) void bitimler.yukle(hastaIds)
      if (!etk.aktif) return
      void etk.loadMap(hastaIds)
      void gorevler.yukle(hastaIds)
      void olculer.yukle(hastaIds)
    },
    gorevleriAl: ({ hastaId, acik, biten }: HtbGorevOzeti) =>
      gorevler.degistir((eski) => ({ ...eski, [hastaId]: { acik, biten } })),
    tazele(hastaId: number) {
      if (bitimGosterilir.value) void bitimler.tazele(hastaId)
      if (!etk.aktif) return
      void tazele(etk.harita, etiketGetir, hastaId)
      void gorevler.tazele(hastaId)
      void olculer.tazele(hastaId)
    },
  })
}
