import { computed, reactive, ref, watch } from 'vue'
import { api } from '../../shared/api'
import { useUser } from '../../shared/oturum/user'
import { ayBasi, bugun } from '../../shared/tarih'
import { useYukleyici } from '../../shared/yukle'

/** What the survey reports share: a period, their load, the patient card, and one marked row on the whole screen. */
export function useAnketRaporu<T>(adres: string, hataMetni: string, { subeli = false } = {}) {
  const user = useUser()
  const donem = reactive({ bas: ayBasi(), bit: bugun() })
  const subeId = computed(() => user.aktifSube?.id ?? null)
  const rapor = useYukleyici(
    async (istek: { subeId?: number; basTar: string; bitTar: string }) =>
      (await api.post<T>(`/api/v2/htb/anket-oto/${adres}`, istek)).data,
    (): T | null => null,
    { hataMetni },
  )
  function listele() {
    if (!donem.bas || !donem.bit || (subeli && subeId.value === null)) return
    const istek = { basTar: donem.bas, bitTar: donem.bit }
    void rapor.yukle(subeli ? { subeId: subeId.value!, ...istek } : istek)
  }
  if (subeli) watch(subeId, listele)

  const kartId = ref<number | null>(null)
  const isaretli = ref('')
  /** How a table's rows are marked, for its `v-bind`. */
  const satirIsareti = (tablo: string) => ({
    acilir: () => true,
    satirSinifi: ({ id }: { id: number }) => (isaretli.value === `${tablo} ${id}` ? 'bg-primary/15' : undefined),
    onAc: ({ id }: { id: number }) => (isaretli.value = `${tablo} ${id}`),
  })
  return { donem, rapor, listele, kartId, satirIsareti }
}

/** Rows that come without an id of their own, for the tables. */
export const numarali = <T extends object>(satirlar: readonly T[] | undefined): (T & { id: number })[] =>
  (satirlar ?? []).map((satir, id) => ({ ...satir, id }))

/** Chips over all rows of a table, each with what it would show. */
export function cipler<T>(
  satirlar: readonly T[],
  kod: (satir: T) => string | null,
  adlar: Record<string, { ad: string }>,
) {
  return [
    { deger: 'HEPSI', ad: 'Hepsi', sayi: satirlar.length },
    ...Object.entries(adlar).map(([deger, { ad }]) => ({
      deger,
      ad,
      sayi: satirlar.filter((s) => kod(s) === deger).length,
    })),
  ]
}
