import { expect, it } from 'vitest'
import { ref } from 'vue'
import { ayir, degisenMetni, useIsaretliler } from './isaretliler'

interface Satir {
  id: number
  ad: string
  durum: string
  not?: string
}

it('parts ticked rows by how they were when they were ticked, whatever the list has shown since', () => {
  const liste = ref<Satir[]>([
    { id: 1, ad: 'Ali', durum: 'Açık' },
    { id: 2, ad: 'Veli', durum: 'Açık' },
    { id: 3, ad: 'Can', durum: 'Açık' },
    { id: 4, ad: 'Ece', durum: 'Açık' },
  ])
  const secim = useIsaretliler(() => liste.value)
  secim.idler.value = [1, 2]
  liste.value = [
    { id: 1, ad: 'Ali', durum: 'Açık', not: 'yeni' },
    { id: 2, ad: 'Veli', durum: 'Randevulu' },
    { id: 3, ad: 'Can', durum: 'Bitti' },
  ]
  // The third is ticked only now; the fourth can no longer be.
  secim.idler.value = [1, 2, 3, 4]
  expect(secim.idler.value).toEqual([1, 2, 3])
  liste.value = liste.value.filter(({ id }) => id !== 3)

  const hal = { Durum: ({ durum }: Satir) => durum }
  const { ayni, degisenler } = ayir(secim.gorulenler.value, liste.value, hal)
  expect(ayni).toEqual([liste.value[0]])
  expect(degisenMetni(degisenler, ({ ad }) => ad)).toBe(
    'Bu arada değişen 2 kayıt olduğu gibi bırakıldı: Veli (Durum: Randevulu); Can (artık listede yok).',
  )

  // What was told of has been seen: the next press includes it.
  secim.birak(degisenler)
  expect(secim.idler.value).toEqual([2])
  expect(ayir(secim.gorulenler.value, liste.value, hal).ayni.map(({ id }) => id)).toEqual([2])
})
