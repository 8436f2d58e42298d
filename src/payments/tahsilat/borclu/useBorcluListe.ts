/*
 * Joins the loaded month, the extras of its patients and the filter into one reactive object. Rows
 * run from the loader through the effective filter and the order into `gorunen`, and the sums are
 * taken from there, so they follow what is shown. The filter counts come from the unfiltered rows
 * and decide which choices act.
 */
import { computed, reactive, ref, watch } from 'vue'
import { useGorunen, useSiralama } from '../../../shared/liste/siralama'
import { bitimGunu, borcluSayilari, borcluSuz, borcluToplamlari, bosSuzgec, etkinSuzgec, type Bitimler } from './borclu'
import type { BorcluHasta } from '../types'
import { useBorcluYukleme, type BorcluOzellikleri } from './useBorcluYukleme'
import { useHastaEkleri } from './useHastaEkleri'

export type SiraAlani = keyof BorcluHasta | 'bitim'

/** What the parts of the debtor list share: the rows with what belongs to their patients, and their filter, order and sums. */
export function useBorcluListe(props: BorcluOzellikleri) {
  const ekler = useHastaEkleri(() => props.subeId)
  const { satiriTazele, ...yukleme } = useBorcluYukleme(props, ekler.yukle)
  const { etk } = ekler

  const { birlesik, yukleyici } = yukleme
  const { veri } = yukleyici
  const hastalar = computed(() => veri.value?.hastalar ?? [])
  const bitimler = computed<Bitimler>(() => ekler.bitimler.veri)

  const suzgec = reactive(bosSuzgec())
  // Null until the promises have arrived: an empty map would count every patient as having none.
  const sayilar = computed(() =>
    borcluSayilari(hastalar.value, ekler.bitimGosterilir && ekler.bitimler.geldi ? bitimler.value : null),
  )
  const etkin = computed(() => etkinSuzgec(suzgec, sayilar.value, birlesik.value))
  const siralama = useSiralama<SiraAlani>({ alan: 'toplamTedavi', yon: 'azalan', ilkTik: 'azalan' })
  const gorunen = useGorunen({
    satirlar: () => hastalar.value,
    siralama,
    deger: (h, alan) => (alan === 'bitim' ? bitimGunu(bitimler.value[h.hastaId]) : h[alan]),
    secenek: (alan) => ({ eksik: alan === 'bitim' ? 'sonda' : 'kucuk' }),
    suz: (hepsi) => {
      const kalan = borcluSuz(hepsi, etkin.value, bitimler.value)
      // An active label filter with nothing selected leaves the rows alone.
      return etk.aktif && etk.secili.length ? kalan.filter((h) => etk.match(h.hastaId)) : kalan
    },
  })

  // A branch that is no longer offered would narrow the list unseen.
  watch(
    veri,
    (gelen) => {
      // `sayilar` is computed from `veri`, so it already holds the new list's branches here.
      if (gelen && !sayilar.value.subeler.some(([ad]) => ad === suzgec.sube)) suzgec.sube = ''
    },
    { flush: 'sync' },
  )

  const secili = ref<number | null>(null)
  return reactive({
    props,
    ekler,
    ...yukleme,
    veri,
    eksikSubeler: computed(() => [...new Set([...(veri.value?.eksikSubeler ?? []), ...yukleme.ozetsizler.value])]),
    duzenlenir: computed(() => !!props.canEdit && !!props.canEditNow),
    suzgec,
    sayilar,
    etkin,
    hastalar,
    gorunen,
    siralama,
    toplam: computed(() => borcluToplamlari(gorunen.value)),
    /** The patient whose row was pressed last. */
    secili,
    sec: (hastaId: number) => void (secili.value = hastaId),
    filtreleriTemizle() {
      // Assigned into the same object, since `etkin` tracks this one.
      Object.assign(suzgec, bosSuzgec())
      etk.secili = []
    },
    async refreshHasta(hastaId?: number | string | null) {
      // No patient comes back when the whole list was reloaded instead or a newer request took
      // over; a full load asks for the extras by itself.
      const tazelenen = hastaId && (await satiriTazele(hastaId))
      if (tazelenen) ekler.tazele(tazelenen)
    },
  })
}
export type BorcluKarti = ReturnType<typeof useBorcluListe>
