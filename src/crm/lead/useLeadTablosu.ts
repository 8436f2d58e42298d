import { computed, reactive, ref, watch } from 'vue'
import { useIsaretliler } from '../../shared/liste/isaretliler'
import { secimiCevir } from '../../shared/liste/liste'
import { useGorunen, useSiralama } from '../../shared/liste/siralama'
import type { LeadSatir } from '../types'
import { bosSuzgec, siraDegeri, siraSecenegi, suz, type SiraAlani } from './suzgec'

export const SAYFA_BOYLARI = [50, 100, 200, 500, 1000]

/** The table's filters, order, page and ticked leads; they outlast a change of view. */
export function useLeadTablosu(leadler: () => readonly LeadSatir[], yonetici: () => boolean) {
  const suzgec = reactive(bosSuzgec())
  const siralama = useSiralama<SiraAlani>({ isaretler: ['↑', '↓', '↕'] })
  const etkin = () => (yonetici() ? suzgec : { ...suzgec, sorumlu: '', supheli: '' as const, olumsuz: '' })
  const gorunen = useGorunen({
    satirlar: leadler,
    siralama,
    deger: siraDegeri,
    secenek: siraSecenegi,
    suz: (hepsi) => suz(hepsi, etkin()),
  })

  const boy = ref(100)
  const istenen = ref(1)
  const sayfaSayisi = computed(() => Math.max(1, Math.ceil(gorunen.value.length / boy.value)))
  /** A reload may leave fewer pages than the one that was open. */
  const sayfa = computed({
    get: () => Math.min(istenen.value, sayfaSayisi.value),
    set: (no) => (istenen.value = no),
  })
  watch([() => ({ ...suzgec }), () => ({ ...siralama.durum }), boy], () => (istenen.value = 1))
  const sayfadakiler = computed(() => gorunen.value.slice((sayfa.value - 1) * boy.value, sayfa.value * boy.value))

  const isaretliler = useIsaretliler(leadler, { birikir: true })
  const { idler, isaretliMi } = isaretliler
  /** Agents settle new leads and those to be called back one by one. */
  const secilirMi = ({ durumu }: LeadSatir) => yonetici() || (durumu !== 0 && durumu !== 9)
  const secilebilenler = computed(() => gorunen.value.filter(secilirMi))
  const hepsiSecili = computed(
    () => secilebilenler.value.length > 0 && secilebilenler.value.every(({ id }) => isaretliMi(id)),
  )
  const hepsiniSec = () => (idler.value = hepsiSecili.value ? [] : secilebilenler.value.map(({ id }) => id))
  /** False for a lead that can't be ticked. */
  function sec(lead: LeadSatir): boolean {
    if (!isaretliMi(lead.id) && !secilirMi(lead)) return false
    idler.value = secimiCevir(idler.value, [lead.id])
    return true
  }

  return reactive({
    suzgec,
    siralama,
    gorunen,
    boy,
    sayfa,
    sayfaSayisi,
    sayfadakiler,
    isaretliler,
    secilebilenler,
    hepsiSecili,
    hepsiniSec,
    sec,
  })
}
