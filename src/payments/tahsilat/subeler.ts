import { computed } from 'vue'
import { htbMi } from '../../shared/roller'
import { useUser } from '../../shared/user'

/** The branches of a screen: the set it was given, else the one branch. */
export function subeKumesi(subeIds: readonly (number | string)[], subeId: number | null | undefined): number[] {
  const idler = subeIds.map(Number).filter((id) => !!id)
  return idler.length || !subeId ? idler : [subeId]
}

/**
 * Asks all branches at once, except those whose answer is remembered. One that fails is left out and named; when all do,
 * so does the whole.
 */
export async function herSubeden<T>(
  subeler: readonly number[],
  anahtar: string,
  kayitlar: Map<string, T>,
  getir: (subeId: number) => Promise<T>,
  biriGeldi?: () => void,
): Promise<{ gelenler: T[]; gelmeyenler: number[] }> {
  const sonuclar = await Promise.allSettled(
    subeler.map(async (subeId) => {
      try {
        const yanit = kayitlar.get(`${subeId}|${anahtar}`) ?? (await getir(subeId))
        kayitlar.set(`${subeId}|${anahtar}`, yanit)
        return yanit
      } finally {
        biriGeldi?.()
      }
    }),
  )
  const gelenler = sonuclar.flatMap((s) => (s.status === 'fulfilled' ? [s.value] : []))
  const hata = sonuclar.find((s) => s.status === 'rejected')
  if (hata && !gelenler.length) throw hata.reason
  return { gelenler, gelmeyenler: subeler.filter((_, i) => sonuclar[i].status === 'rejected') }
}

/** What the collections board works on: the follow-up unit may join several branches, everybody else has one. */
export function useTahsilatSubeleri() {
  const user = useUser()
  const subeId = computed(() => user.aktifSube?.id)
  const subeIds = computed<number[]>((eski) => {
    const yeni = subeKumesi(htbMi(user.rolAd) ? user.htbSubeIds : [], subeId.value)
    // The lists load whenever they get another set.
    return eski && String(eski) === String(yeni) ? eski : yeni
  })
  return { subeId, subeIds, birlesik: computed(() => subeIds.value.length > 1) }
}

/** A branch's short name; empty when it is not the user's. */
export function useSubeKisaAdi() {
  const user = useUser()
  return (id: number | string | undefined) => {
    const sube = user.user?.subeList?.find((s) => String(s.id) === String(id))
    return sube?.rumuz || sube?.ad || ''
  }
}
