/*
 * Sends requests to the advertising routes to check who may use them, what they refuse and that a
 * refusal leaves the store as it was. One server is set up for all the tests, so each test logs in
 * first and reads the records behind the routes through s.depo. Refusals are judged by status
 * code, the ad list by its rows.
 */
import { beforeAll, expect, it } from 'vitest'
import { girisYap, istemci, sunucuKur, type Sunucu } from '../../test/ekran'

let s: Sunucu
// void keeps the hook from returning the server, since vitest takes a function returned from
// beforeAll for a teardown.
beforeAll(() => void (s = sunucuKur()))
/**
 * Accepts each status, as axios would otherwise reject the promise on a 4xx and leave no code to
 * compare.
 */
const durumu = (yol: string, govde: object) =>
  istemci.post(`/api/crm/${yol}`, govde, { validateStatus: () => true }).then((y) => y.status)

it.each(['dijital_user', 'sekreter', 'admin'])('advertising is closed to %s', async (kim) => {
  await girisYap(kim)
  const { label } = s.depo.metaHesaplar[0]
  for (const [yol, govde] of [
    ['meta-account/list', {}],
    ['meta-account/save', { id: 961, label: 'x' }],
    ['meta-account/delete', { id: 961 }],
    ['reklam-seti/list', {}],
    ['reklam-seti/ata', { reklamSetiId: 951, subeId: null, sorumluId: null }],
    ['reklam/kisa-kod-ata', {}],
    ['reklam-komuta/butce-guncelle', { reklamSetiId: 951, yeniButce: 5 }],
    ['reklam-komuta/prefilled-yaz', { reklamId: 901, mesaj: 'x', alan: 'autofill' }],
    ['reklam-metrik/meta-sync', { since: '2026-06-01', until: '2026-06-15' }],
  ] as const)
    expect([yol, await durumu(yol, govde)]).toEqual([yol, 403])
  expect(s.depo.metaHesaplar[0].label).toBe(label)
})

it('refuses half an assignment, owners who are no agents, and deleting an account in use', async () => {
  await girisYap('dijital_manager')
  const [set] = s.depo.reklamSetleri
  // set is the live record, so a copy is needed to see whether a refused assignment wrote to it.
  const once = { ...set }
  const sekreter = s.depo.kullanicilar.find((k) => k.kullaniciAdi === 'sekreter')!.id
  expect(await durumu('reklam-seti/ata', { reklamSetiId: set.id, subeId: 2 })).toBe(400)
  expect(await durumu('reklam-seti/ata', { reklamSetiId: set.id, subeId: 2, sorumluId: sekreter })).toBe(400)
  expect(set).toEqual(once)
  expect(await durumu('meta-account/delete', { id: set.metaAccountId })).toBe(409)
})

it('commands refuse what is not tied to the platform, accounts that it closed, and what they cannot read', async () => {
  await girisYap('dijital_manager')
  const [ilk] = s.depo.reklamSetleri
  const bagsiz = s.depo.reklamSetleri.find((x) => !x.metaAdSetId)!.id
  const kapali = s.depo.reklamSetleri.find((x) => x.ad.includes('eski ajans'))!.id
  // Deep, since a command could change a nested targeting object, which a shallow copy would
  // share.
  const once = structuredClone([s.depo.reklamSetleri, s.depo.meta])
  // Ad 901 holds an 'autofill' message, so the last row gets past the check of alan and is refused
  // for its blank text.
  for (const [yol, govde, durum] of [
    ['set-durum', { reklamSetiId: bagsiz, aktif: false }, 400],
    ['butce-guncelle', { reklamSetiId: bagsiz, yeniButce: 100 }, 400],
    ['butce-guncelle', { reklamSetiId: kapali, yeniButce: 100 }, 409],
    ['butce-guncelle', { reklamSetiId: ilk.id, yeniButce: -5 }, 400],
    ['set-durum', { reklamSetiId: ilk.id }, 400],
    ['targeting-yaz', { reklamSetiId: ilk.id, ageMin: 20, ageMax: 40, cinsiyet: 'Hepsi' }, 400],
    ['targeting-yaz', { reklamSetiId: ilk.id, ageMin: 20, ageMax: 40, cinsiyet: 'Hepsi', locations: [null] }, 400],
    ['prefilled-yaz', { reklamId: 901, mesaj: ' ', alan: 'autofill' }, 400],
  ] as const)
    expect([yol, await durumu(`reklam-komuta/${yol}`, govde)]).toEqual([yol, durum])
  expect([s.depo.reklamSetleri, s.depo.meta]).toEqual(once)
})

it('a candidate’s ad is one of the ad sets’, told by its name, code and image alone', async () => {
  await girisYap('dijital_manager')
  const { data } = await istemci.post('/api/crm/reklam/list', {})
  // SETLER seeds 4 + 4 + 3 + 3 + 4 + 3 + 2 + 2 = 25 ads; the one added on the platform afterwards
  // has no record here.
  expect(data).toHaveLength(25)
  expect(Object.keys(data[0]).sort()).toEqual(['ad', 'goruntuUrl', 'id', 'kisaKod'])
  expect(s.depo.adaylar.every((a) => !a.reklamId || s.depo.reklamlar.some((r) => r.id === a.reklamId))).toBe(true)
})
