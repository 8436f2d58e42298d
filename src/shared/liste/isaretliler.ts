import { computed, shallowRef, watch } from 'vue'
import type { SoruSecenek } from '../pencere/useAlert'

/** What a change of many rows rests on: what each thing is called, and how it reads in a row. */
export type Hal<T> = Readonly<Record<string, (satir: T) => string | number | null | undefined>>
/** A row that is no longer as it was seen: as it is now, if it is still there, and what of it has changed. */
export interface Degisen<T> {
  gorulen: T
  simdi: T | undefined
  ne: string
  /** Somebody else has made the very change: there is nothing left to decide on. */
  yapilmis?: boolean
}

const haritasi = <T extends { id: number }>(satirlar: readonly T[]) => new Map(satirlar.map((s) => [s.id, s]))

/** Parts rows into those that are still as they were seen, as they are now, and the others. */
export function ayir<T extends { id: number }>(
  gorulenler: readonly T[],
  simdikiler: readonly T[],
  hal: Hal<T>,
  yoksa = 'artık listede yok',
) {
  const satirlar = haritasi(simdikiler)
  const ayni: T[] = []
  const degisenler: Degisen<T>[] = []
  for (const gorulen of gorulenler) {
    const simdi = satirlar.get(gorulen.id)
    const degisti = simdi && Object.entries(hal).filter(([, oku]) => (oku(simdi) ?? '') !== (oku(gorulen) ?? ''))
    if (simdi && !degisti?.length) ayni.push(simdi)
    else {
      const ne = degisti?.map(([ad, oku]) => `${ad}: ${oku(simdi!) || '—'}`).join(', ') ?? yoksa
      degisenler.push({ gorulen, simdi, ne })
    }
  }
  return { ayni, degisenler }
}

interface IsaretSecenek {
  /** Rows are gathered over several loads of the list, also those that it no longer holds. */
  birikir?: boolean
  /** Rows that leave the list with their period are ticked again when it is back. */
  doner?: boolean
  /** Whether an empty list has arrived so; one that is asked for anew is empty for a moment. */
  geldi?: () => boolean
}

/**
 * The ticked rows of a list. What counts is in the list: a row that has left its group, tab or period is no longer ticked.
 * Each is remembered as it was when it was ticked, for that is what the person decided on: `topluDegistir` of
 * `useKayitIslemleri` asks about those that read otherwise by then:
 *
 *     const isaretliler = useIsaretliler(() => liste.veri.value)
 *     topluDegistir({
 *       gorulenler: isaretliler.gorulenler.value,
 *       sonra: isaretliler.birak,
 *       …
 */
export function useIsaretliler<T extends { id: number }>(liste: () => readonly T[], secenek: IsaretSecenek = {}) {
  const { birikir, doner, geldi } = secenek
  const secilenler = shallowRef<ReadonlyMap<number, T>>(new Map())
  const harita = computed(() => {
    if (birikir || !secilenler.value.size) return secilenler.value
    const satirlar = haritasi(liste())
    return haritasi([...secilenler.value.values()].filter(({ id }) => satirlar.has(id)))
  })
  if (!birikir && !doner)
    watch(liste, (satirlar) => {
      if (satirlar.length || geldi?.()) secilenler.value = harita.value
    })
  const bekleyenler = () => (doner ? [...secilenler.value.values()].filter(({ id }) => !isaretliMi(id)) : [])

  /** Can be written: rows that join are remembered as the list shows them. */
  const idler = computed<readonly number[]>({
    get: () => [...harita.value.keys()],
    set(yeniler) {
      const satirlar = haritasi(liste())
      secilenler.value = haritasi([
        ...bekleyenler(),
        ...yeniler.flatMap((id) => harita.value.get(id) ?? satirlar.get(id) ?? []),
      ])
    },
  })
  const gorulenler = computed<readonly T[]>(() => [...harita.value.values()])
  const isaretliMi = (id: number) => harita.value.has(id)
  /** What the person has changed in a ticked row has been seen. */
  const gor = (satir: T) => {
    if (isaretliMi(satir.id)) secilenler.value = new Map(secilenler.value).set(satir.id, satir)
  }

  /**
   * After the change only these are still ticked, as they are now: what was told of them has been seen. A row that is done
   * doesn't wait for the next press, which may mean another change. Called without any, nothing stays ticked at all.
   */
  function birak(kalanlar?: readonly Degisen<T>[]) {
    const kalir = ({ simdi, yapilmis }: Degisen<T>) => (simdi && !yapilmis && isaretliMi(simdi.id) ? simdi : [])
    secilenler.value = haritasi(kalanlar ? [...bekleyenler(), ...kalanlar.flatMap(kalir)] : [])
  }

  return { idler, gorulenler, isaretliMi, gor, birak }
}

/** Names of records for a message: the first of many. */
export const adlari = (adlar: readonly string[]) =>
  `${adlar.slice(0, 5).join('; ')}${adlar.length > 5 ? ` ve ${adlar.length - 5} kayıt daha` : ''}`
const degisenAdlari = <T>(degisenler: readonly Degisen<T>[], ad: (satir: T) => string) =>
  adlari(degisenler.map(({ gorulen, ne }) => `${ad(gorulen)} (${ne})`))
/** Asks whether a change is meant for rows that are no longer as they were ticked. */
export const degisenSorusu = <T>(degisenler: readonly Degisen<T>[], ad: (satir: T) => string): SoruSecenek => ({
  title: 'Değişen Kayıtlar',
  message: `Seçtiğinizden beri değişen ${degisenler.length} kayıt: ${degisenAdlari(degisenler, ad)}. ${degisenler.length > 1 ? 'Onlara' : 'Ona'} da uygulansın mı?`,
  confirmText: 'Evet',
  cancelText: 'Hayır',
  escapeHayir: true,
})
/** Names rows that were left out, to follow what was done to the rest. */
export function degisenMetni<T>(degisenler: readonly Degisen<T>[], ad: (satir: T) => string): string {
  if (!degisenler.length) return ''
  return `Bu arada değişen ${degisenler.length} kayıt olduğu gibi bırakıldı: ${degisenAdlari(degisenler, ad)}.`
}
/** Names rows that the server has passed over; which they are may not be known. */
export const atlananMetni = (adet: number, adlar: readonly string[]) =>
  adet > 0 ? `Yapılamayan ${adet} kayıt${adlar.length ? `: ${adlari(adlar)}` : ''}.` : ''
