import { computed } from 'vue'
import { htbMi } from '../../shared/oturum/roller'
import { kisaAd } from '../../shared/oturum/useSube'
import { useUser } from '../../shared/oturum/user'

/** The branches of a screen: the set it was given, else the one branch. */
export function subeKumesi(subeIds: readonly (number | string)[], subeId: number | null | undefined): number[] {
  const idler = subeIds.map(Number).filter((id) => !!id)
  return idler.length || !subeId ? idler : [subeId]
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
  return (id: number | string | undefined) => kisaAd(user.user?.subeList?.find((s) => String(s.id) === String(id)))
}

/** Asks all branches at once. One that fails is left out and named; when all do, so does the whole. */
export function useHerSubeden() {
  const kisaAd = useSubeKisaAdi()
  return async <T>(subeler: readonly number[], getir: (subeId: number) => Promise<T>) => {
    const sonuclar = await Promise.allSettled(subeler.map(getir))
    const gelenler = sonuclar.flatMap((s) => (s.status === 'fulfilled' ? [s.value] : []))
    const hata = sonuclar.find((s) => s.status === 'rejected')
    if (hata && !gelenler.length) throw hata.reason
    const gelmeyenler = subeler.filter((_, i) => sonuclar[i].status === 'rejected')
    return { gelenler, eksikSubeler: gelmeyenler.map((id) => kisaAd(id) || `#${id}`) }
  }
}
