import { computed, reactive, ref, shallowRef, watch } from 'vue'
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

  const secili = shallowRef<ReadonlySet<number>>(new Set())
  /** Agents settle new leads and those to be called back one by one. */
  const secilirMi = ({ durumu }: LeadSatir) => yonetici() || (durumu !== 0 && durumu !== 9)
  const secilebilenler = computed(() => gorunen.value.filter(secilirMi))
  const hepsiSecili = computed(
    () => secilebilenler.value.length > 0 && secilebilenler.value.every((l) => secili.value.has(l.id)),
  )
  const hepsiniSec = () =>
    (secili.value = new Set(hepsiSecili.value ? [] : secilebilenler.value.map((lead) => lead.id)))
  /** False for a lead that can't be ticked. */
  function sec(lead: LeadSatir): boolean {
    const yeni = new Set(secili.value)
    if (!yeni.delete(lead.id)) {
      if (!secilirMi(lead)) return false
      yeni.add(lead.id)
    }
    secili.value = yeni
    return true
  }
  const secimiBirak = (idler: readonly number[] = [...secili.value]) =>
    (secili.value = new Set([...secili.value].filter((id) => !idler.includes(id))))

  return reactive({
    suzgec,
    siralama,
    gorunen,
    boy,
    sayfa,
    sayfaSayisi,
    sayfadakiler,
    secili,
    secilebilenler,
    hepsiSecili,
    hepsiniSec,
    sec,
    secimiBirak,
  })
}
