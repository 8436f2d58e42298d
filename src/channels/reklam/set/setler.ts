/*
 * Narrows a list of ad sets by the filters of a screen and gathers the campaign names to choose
 * from. Neither function changes the list it is given: both work on new arrays.
 */
import { icerir, trSirala } from '../../../shared/metin'
import type { ReklamSeti } from '../types'

/**
 * An empty text, a null id or "hepsi" leaves that filter out.
 */
export interface SetSuzgeci {
  ad: string
  hesapId: number | null
  kampanya: string
  subeId: number | null
  durum: 'aktif' | 'pasif' | 'hepsi'
}

/** The sets that pass every filter in use, by name. */
export const setleriSuz = (setler: readonly ReklamSeti[], suzgec: SetSuzgeci): ReklamSeti[] =>
  setler
    .filter(
      (set) =>
        icerir(set.ad, suzgec.ad) &&
        (!suzgec.hesapId || set.metaAccount?.id === suzgec.hesapId) &&
        (!suzgec.kampanya || set.metaCampaignName === suzgec.kampanya) &&
        (!suzgec.subeId || set.sube?.id === suzgec.subeId) &&
        (suzgec.durum === 'hepsi' || set.durum === (suzgec.durum === 'aktif' ? 0 : 1)),
    )
    .sort((a, b) => trSirala(a.ad, b.ad))

/**
 * Sets without a campaign add nothing and repeated names count once: "A", null, "A" gives ["A"].
 */
export const kampanyalar = (setler: readonly ReklamSeti[]) =>
  [...new Set(setler.flatMap((set) => set.metaCampaignName || []))].sort()
