/*
 * Checks the targeting form of an ad set as plain functions, without a screen or server. A form is
 * built from targeting as it was read, changed by hand, and then validated, turned into a request
 * or compared with another form. Places stay in one list, and a removed one is only marked, so it
 * can still be taken back.
 */
import { expect, it } from 'vitest'
import type { ReklamHedefleme } from '../types'
import { ayniHedef, hedefFormu, hedefGovdesi, hedefHatasi, hedefOzeti, yeniYer, type HedefFormu } from './hedefleme'

/**
 * Ages are left out on purpose. In the form the two circles come first and the city third, so
 * yerler[2] is Kadıköy.
 */
const OKUNAN: Partial<ReklamHedefleme> = {
  locations: [
    { idx: 0, latitude: 40.9632, longitude: 29.0635, radius: 8 },
    { idx: 1, latitude: 41.05, longitude: 28.99, radius: 5 },
  ],
  cities: [{ key: 'k', name: 'Kadıköy', region: 'İstanbul', radius: 15 }],
}
const KADIKOY = { key: 'k', name: 'Kadıköy', region: 'İstanbul', type: 'subcity' }

it.each<[string, (form: HedefFormu) => void, string]>([
  ['as read: missing ages are 18 and 65', () => {}, ''],
  ['ages the wrong way round', (f) => Object.assign(f, { ageMin: 40, ageMax: 30 }), 'Yaş aralığı geçersiz'],
  ['an emptied age', (f) => (f.ageMax = ''), 'Yaş aralığı geçersiz'],
  ['an age that the platform does not know', (f) => (f.ageMin = 12), 'Yaş aralığı geçersiz'],
  ['no place left', (f) => f.yerler.forEach((yer) => (yer.kaldir = true)), 'En az bir konum kalmalı'],
  ['an emptied radius', (f) => (f.yerler[2].yaricap = ''), 'Kadıköy: yarıçap 1-80 km olmalı'],
  ['a radius too wide', (f) => (f.yerler[0].yaricap = 81), '40.9632, 29.0635: yarıçap 1-80 km olmalı'],
  ['a wrong radius of a place that goes', (f) => Object.assign(f.yerler[2], { yaricap: '', kaldir: true }), ''],
])('%s', (_, degistir, beklenen) => {
  // Built anew for each row, so no change carries over to the next.
  const form = hedefFormu(OKUNAN)
  degistir(form)
  expect(hedefHatasi(form)).toBe(beklenen)
})

it('a place that was removed, added anew and then kept after all is written once', () => {
  const form = hedefFormu(OKUNAN)
  // A place that is already in the form can't be added again; once marked as removed, it can.
  expect(yeniYer(form, KADIKOY)).toBeNull()
  form.yerler[2].kaldir = true
  form.yerler.push(yeniYer(form, KADIKOY)!)
  form.yerler[2].kaldir = false
  // The city is in the form twice now, with the 15 km that were read and the 25 km of the new
  // entry. One is written, and the later entry wins.
  expect(hedefGovdesi(form).cities).toEqual([{ key: 'k', radius: 25 }])
  expect(hedefOzeti(form)).toBe('Yaş 18-65, Hepsi · 2 daire, 1 şehir, 0 bölge, 0 mahalle')
})

it('a circle is known by where it lies, whatever its number has become', () => {
  const form = hedefFormu(OKUNAN)
  form.yerler[0].kaldir = true
  const [, ikinci] = OKUNAN.locations!
  // With the first circle gone, the second is read back as number 0 instead of 1 and must still
  // count as the same target.
  expect(ayniHedef(form, hedefFormu({ ...OKUNAN, locations: [{ ...ikinci, idx: 0 }] }))).toBe(true)
  expect(ayniHedef(form, hedefFormu(OKUNAN))).toBe(false)
})
