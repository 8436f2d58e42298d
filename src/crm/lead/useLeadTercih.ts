/*
 * Restores a user's view and open columns from storage, adapts older preferences once, and writes
 * the whole record again whenever one of the three refs changes.
 */
import { ref, watch } from 'vue'
import { jsonOku, yerelDepo } from '../../shared/depo'
import { useUser } from '../../shared/oturum/user'
import type { KolonKodu } from './leadler'

export type Gorunum = 'kanban-yatay' | 'kanban-dikey' | 'liste'

interface LeadTercih {
  view: Gorunum
  openColsYatay: KolonKodu[]
  openColsDikey: KolonKodu[]
  /** Changes of the defaults that were once carried over to older preferences. */
  olumsuzKapaliGecis: true
  hatirlatmasizGecis: true
}
const ACIK_BASLAR: KolonKodu[] = ['H', '9', '0', '5', '8', '3', '2', '7']

/** Which view and which columns each user left open on this device. */
export function useLeadTercih() {
  const user = useUser()
  const anahtar = `crm_prefs_${user.tercihSahibi}`
  const kayitli = jsonOku(anahtar) as Partial<LeadTercih> | null

  const yatay = new Set(kayitli?.openColsYatay ?? ACIK_BASLAR)
  // Both adjustments run only while their flag is missing. yaz sets the flags, so a column that
  // the user reopens or closes later stays that way.
  if (kayitli && !kayitli.olumsuzKapaliGecis) yatay.delete('46')
  if (kayitli && !kayitli.hatirlatmasizGecis) yatay.add('H')
  // A narrow window starts in the vertical view whatever was stored. The width is read only once.
  const gorunum = ref<Gorunum>(window.innerWidth <= 768 ? 'kanban-dikey' : (kayitli?.view ?? 'kanban-yatay'))
  const acikYatay = ref([...yatay])
  const acikDikey = ref(kayitli?.openColsDikey ?? [])

  function yaz() {
    const tercih: LeadTercih = {
      view: gorunum.value,
      openColsYatay: acikYatay.value,
      openColsDikey: acikDikey.value,
      olumsuzKapaliGecis: true,
      hatirlatmasizGecis: true,
    }
    yerelDepo.setItem(anahtar, JSON.stringify(tercih))
  }
  if (kayitli) yaz()
  // The watch is shallow, so the arrays must be replaced, as kolonaBas does; a push wouldn't be
  // stored.
  watch([gorunum, acikYatay, acikDikey], yaz)

  function kolonaBas(kod: KolonKodu) {
    // The list view also falls to the horizontal columns.
    const acik = gorunum.value === 'kanban-dikey' ? acikDikey : acikYatay
    acik.value = acik.value.includes(kod) ? acik.value.filter((k) => k !== kod) : [...acik.value, kod]
  }
  return { gorunum, acikYatay, acikDikey, kolonaBas }
}
