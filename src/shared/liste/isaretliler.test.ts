/*
 * Checks how ticked rows are remembered, parted and released while the list under them is
 * replaced. Both tests drive `useIsaretliler` by writing `idler` and assigning new arrays to the
 * ref that it reads. Without `doner` a watcher prunes the memory, so the first test awaits ticks;
 * with `doner` there is no watcher, and the second runs without any.
 */
import { expect, it } from 'vitest'
import { nextTick, ref } from 'vue'
import { ayir, degisenMetni, useIsaretliler } from './isaretliler'

interface Satir {
  id: number
  ad: string
  durum: string
  not?: string
}

it('parts ticked rows by how they were when they were ticked, whatever the list has shown since', async () => {
  const liste = ref<Satir[]>([
    { id: 1, ad: 'Ali', durum: 'Açık' },
    { id: 2, ad: 'Veli', durum: 'Açık' },
    { id: 3, ad: 'Can', durum: 'Açık' },
    { id: 4, ad: 'Ece', durum: 'Açık' },
  ])
  let geldi = false
  const secim = useIsaretliler(() => liste.value, { geldi: () => geldi })
  secim.idler.value = [1, 2]
  liste.value = [
    { id: 1, ad: 'Ali', durum: 'Açık', not: 'yeni' },
    { id: 2, ad: 'Veli', durum: 'Randevulu' },
    { id: 3, ad: 'Can', durum: 'Bitti' },
  ]
  // The third is ticked only now; the fourth can no longer be.
  secim.idler.value = [1, 2, 3, 4]
  expect(secim.idler.value).toEqual([1, 2, 3])
  // Taken before row 3 goes: the computed value would lose it along with the list.
  const gorulenler = secim.gorulenler.value
  liste.value = liste.value.filter(({ id }) => id !== 3)

  const hal = { Durum: ({ durum }: Satir) => durum }
  const { ayni, degisenler } = ayir(gorulenler, liste.value, hal)
  // Only `not` differs in row 1 and `hal` doesn't read it, so it counts as unchanged, in its
  // present form.
  expect(ayni).toEqual([liste.value[0]])
  expect(degisenMetni(degisenler, ({ ad }) => ad)).toBe(
    'Bu arada değişen 2 kayıt olduğu gibi bırakıldı: Veli (Durum: Randevulu); Can (artık listede yok).',
  )

  // One that has left the list is no longer ticked, also when it comes back; an empty list may only be being loaded.
  expect(secim.idler.value).toEqual([1, 2])
  // The watcher must run while row 3 is missing, or it would be ticked again on its return.
  await nextTick()
  const satirlar = liste.value
  liste.value = []
  await nextTick()
  expect(secim.idler.value).toEqual([])
  liste.value = [...satirlar, { id: 3, ad: 'Can', durum: 'Bitti' }]
  expect(secim.idler.value).toEqual([1, 2])

  // What was told of has been seen: the next press includes it.
  secim.birak(degisenler)
  expect(secim.idler.value).toEqual([2])
  expect(ayir(secim.gorulenler.value, liste.value, hal).ayni.map(({ id }) => id)).toEqual([2])
  geldi = true
  liste.value = []
  // Without this tick the watcher would only meet the refilled list, and 2 would stay ticked.
  await nextTick()
  liste.value = satirlar
  expect(secim.idler.value).toEqual([])
})

it('keeps the ticks of a period that is left until it is back, and drops them where they are no longer meant', () => {
  const satir = (id: number): Satir => ({ id, ad: `${id}`, durum: '' })
  const [ocak, subat] = [[1, 2].map(satir), [2, 3].map(satir)]
  const liste = ref(ocak)
  const secim = useIsaretliler(() => liste.value, { doner: true })
  secim.idler.value = [1, 2]
  liste.value = []
  liste.value = subat
  expect(secim.idler.value).toEqual([2])
  // Row 1 is out of view and waits: writing `idler` keeps it beside 2 and 3.
  secim.idler.value = [2, 3]
  // Both were sent.
  secim.birak([])
  expect(secim.idler.value).toEqual([])
  liste.value = ocak
  expect(secim.idler.value).toEqual([1])
  // Another branch.
  liste.value = subat
  secim.birak()
  liste.value = ocak
  expect(secim.idler.value).toEqual([])
})
