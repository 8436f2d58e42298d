/*
 * Checks how a long list picks the records it draws. The first two tests call plain functions with
 * numbers: `aralik` walks from a known record to the range in view, `tutulacak` picks the record
 * to hold on to. The last two mount `UzunGovde` and count or read its rows.
 */
import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { h, nextTick, shallowRef } from 'vue'
import { aralik, tutulacak } from './uzunGovde'
import UzunGovde from './UzunGovde.vue'

test('the records between two heights are counted from one whose place is known', () => {
  const boylar = [10, 30, 50, 20, 40, 10]
  const bul = (sira: number, ust: number, bas: number, son: number) => {
    const { bas: ilk, son: bitis, ust: ilkUst } = aralik({ sira, ust }, boylar.length, (i) => boylar[i], bas, son)
    return [ilk, bitis, ilkUst]
  }
  // Upper edges lie at 0, 10, 40, 90, 110 and 150. Record 2 starts right at 40 and stays out.
  expect(bul(0, 0, 0, 40)).toEqual([0, 2, 0])
  expect(bul(0, 0, 45, 100)).toEqual([2, 4, 40])
  // Record 4 lies 7 px lower than the heights say: those above it follow.
  expect(bul(4, 117, 45, 100)).toEqual([1, 4, 17])
  // Beyond either end one record is still returned: the first at 0, the last at 150.
  expect(bul(4, 110, -500, -400)).toEqual([0, 1, 0])
  expect(bul(0, 0, 900, 999)).toEqual([5, 6, 150])
})

test('a refreshed list keeps its place, another sort or filter does not', () => {
  const gorunen = [11, 12, 13, 14, 15, 16].map((anahtar) => ({ anahtar }))
  const tutulan = (...liste: number[]) => tutulacak(gorunen, new Map(liste.map((anahtar, i) => [anahtar, i])))?.anahtar
  expect(tutulan(9, 10, 11, 12, 13, 14, 15, 16, 17)).toBe(11)
  // 11 is gone; 12-13, 13-14 and 15-16 still follow each other, and 3 * 2 >= 6 - 1 holds.
  expect(tutulan(99, 10, 12, 13, 14, 98, 15, 16)).toBe(12)
  expect(tutulan(17, 16, 15, 14, 13, 12, 11, 10)).toBeUndefined()
  expect(tutulan(3, 13, 23)).toBeUndefined()
  expect(tutulan(1, 2, 3)).toBeUndefined()
})

test('a long list is drawn in part, and whole while the page is printed', async () => {
  const satirlar = Array.from({ length: 900 }, (_, id) => ({ id }))
  const w = mount(UzunGovde<{ id: number }>, {
    props: { satirlar, anahtar: (s) => s.id },
    slots: { default: ({ satir }: { satir: { id: number } }) => [h('tr', h('td', satir.id)), h('tr', h('td', 'ek'))] },
  })
  const adet = () => w.findAll('tr:not([aria-hidden])').length
  const once = adet()
  expect(once).toBeLessThan(200)
  window.dispatchEvent(new Event('beforeprint'))
  // Two rows for each of 900 records, and no tick awaited: they must be there when the event
  // returns.
  expect(adet()).toBe(1800)
  window.dispatchEvent(new Event('afterprint'))
  await w.vm.$nextTick()
  expect(adet()).toBe(once)
})

test('a record that stands in two rows keeps to two when the list is sorted', async () => {
  const satirlar = [1, 2, 1, 3].map((id, sira) => ({ id, sira }))
  const dizilis = shallowRef(satirlar)
  const govde = () =>
    h(
      UzunGovde<(typeof satirlar)[0]>,
      { satirlar: dizilis.value, anahtar: (s) => s.id },
      { default: ({ satir }: { satir: { sira: number } }) => h('tr', h('td', satir.sira)) },
    )
  const w = mount(() => h('table', govde()))
  // The digits are positions in `satirlar`: 0 and 2 share id 1, so '0213' puts that record's two
  // rows next to each other.
  for (const siralar of ['3210', '0213', '1032']) {
    dizilis.value = [...siralar].map((sira) => satirlar[Number(sira)])
    await nextTick()
    expect(w.text()).toBe(siralar)
  }
})
