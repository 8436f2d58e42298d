/*
 * Leads one mounted dialog from closed to a first patient, on to a second before the first answer
 * is in, and back to the first with a failing request.
 */
import { expect, it } from 'vitest'
import { nextTick, ref } from 'vue'
import { defineComponent, h } from 'vue'
import { ac, dinlen, girisYap, sayfaMetni, sunucuKur } from '../../../test/ekran'
import LabHastaModal from './LabHastaModal.vue'

it('shows the patient asked for last, and nothing of another one', async () => {
  const { depo, araya } = sunucuKur()
  await girisYap('labadmin')
  // A patient can have several orders; the set makes sure that two different patients are taken.
  const idler = [...new Set(depo.olculer.filter((o) => o.labSubeId === 1).map((o) => o.hastaId))]
  const [ilk, ikinci] = idler.map((id) => depo.hastalar.find((x) => x.id === id)!)
  const hastaId = ref<number | null>(null)
  await ac(
    defineComponent(() => () => h(LabHastaModal, { modelValue: hastaId.value !== null, hastaId: hastaId.value })),
  )
  expect(document.querySelector('[role=dialog]')).toBeNull()

  let birak = () => {}
  araya(`/hasta/${ilk.id}`, { bekle: new Promise<void>((coz) => (birak = coz)) })
  hastaId.value = ilk.id
  // Lets the first request start; without it both changes would fall into one update and nothing
  // would be held back.
  await nextTick()
  hastaId.value = ikinci.id
  await dinlen()
  birak()
  await dinlen()
  expect(sayfaMetni()).toContain(`Hasta Bilgisi — ${ikinci.ad} ${ikinci.soyad}`)
  expect(sayfaMetni()).not.toContain(`${ilk.ad} ${ilk.soyad}`)

  araya(`/hasta/${ilk.id}`, { durum: 500, metin: '{"reason":"x"}' })
  hastaId.value = ilk.id
  await dinlen()
  expect(sayfaMetni()).not.toContain(ikinci.soyad)
  expect(sayfaMetni()).toContain('Tekrar dene')
})
