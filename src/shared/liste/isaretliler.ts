import { computed, shallowRef } from 'vue'

/** What a change of many rows rests on: what each thing is called, and how it reads in a row. */
export type Hal<T> = Readonly<Record<string, (satir: T) => string | number | null | undefined>>
/** A ticked row that is no longer as it was seen: as it is now, if it is still there, and what of it has changed. */
export interface Degisen<T> {
  gorulen: T
  simdi: T | undefined
  ne: string
}

/**
 * The ticked rows of a list. Each is remembered as it was when it was ticked, for that is what the person decided on: a
 * reload changes what the list shows, not what was seen. A change of many rows reads them anew, then goes only to those
 * that are still as they were:
 *
 *     const isaretliler = useIsaretliler(() => liste.veri.value)
 *     istek: async () => {
 *       await oku()
 *       const { ayni, degisenler } = isaretliler.ayir({ Durum: (lead) => DURUM_ADLARI[lead.durumu] })
 *       if (ayni.length) await gonder(ayni)
 *       isaretliler.birak(degisenler)
 *       …
 *
 * `degisenMetni` then names the others. They stay ticked, now as they are, so that a second press includes them.
 */
export function useIsaretliler<T extends { id: number }>(liste: () => readonly T[]) {
  const gorulenler = shallowRef<ReadonlyMap<number, T>>(new Map())
  const haritasi = (satirlar: readonly T[]) => new Map(satirlar.map((satir) => [satir.id, satir]))

  /** Can be written: rows that join are remembered as the list shows them. */
  const idler = computed<readonly number[]>({
    get: () => [...gorulenler.value.keys()],
    set(yeniler) {
      const satirlar = haritasi(liste())
      gorulenler.value = haritasi(yeniler.flatMap((id) => gorulenler.value.get(id) ?? satirlar.get(id) ?? []))
    },
  })

  /** Parts the ticked rows, or some of them, into those that are as they were seen and the others. */
  function ayir(hal: Hal<T>, hangileri: readonly number[] = idler.value, simdikiler: readonly T[] = liste()) {
    const satirlar = haritasi(simdikiler)
    const ayni: T[] = []
    const degisenler: Degisen<T>[] = []
    for (const gorulen of hangileri.flatMap((id) => gorulenler.value.get(id) ?? [])) {
      const simdi = satirlar.get(gorulen.id)
      const degisti = simdi && Object.entries(hal).filter(([, oku]) => (oku(simdi) ?? '') !== (oku(gorulen) ?? ''))
      if (simdi && !degisti?.length) ayni.push(simdi)
      else {
        const ne = degisti?.map(([ad, oku]) => `${ad}: ${oku(simdi!) || '—'}`).join(', ') ?? 'artık listede yok'
        degisenler.push({ gorulen, simdi, ne })
      }
    }
    return { ayni, degisenler }
  }
  /** After the change only these are still ticked; what was told of them has been seen. */
  const birak = (kalanlar: readonly Degisen<T>[] = []) =>
    (gorulenler.value = haritasi(kalanlar.flatMap(({ simdi }) => simdi ?? [])))

  return { idler, ayir, birak }
}

/** Names rows that were left out, to follow what was done to the rest. */
export function degisenMetni<T>(degisenler: readonly Degisen<T>[], ad: (satir: T) => string): string {
  if (!degisenler.length) return ''
  const adlar = degisenler.slice(0, 5).map(({ gorulen, ne }) => `${ad(gorulen)} (${ne})`)
  return `Bu arada değişen ${degisenler.length} kayıt olduğu gibi bırakıldı: ${adlar.join('; ')}${degisenler.length > 5 ? ' …' : ''}.`
}
