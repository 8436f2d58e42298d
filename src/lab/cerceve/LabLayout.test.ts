/*
 * Checks the laboratory area in two ways. Redirects, menu, waiting figures and grouping by patient
 * are called as plain functions with small made-up rows. The rest opens real pages: each such test
 * sets up a server, logs in with a role and only then opens the address, because role and stored
 * laboratory decide what appears. Changes to the depot are made before the page or search that
 * should show them.
 */
import { describe, expect, it } from 'vitest'
import { alan, ara, bul, dinlen, girisYap, sayfaAc, sayfaMetni, sec, sunucuKur, tikla } from '../../../test/ekran'
import { acikAsama } from '../asama'
import { gorunenMenu, yonlendirme } from '../menu'
import type { OlcuDurum } from '../olcu'
import { hastayaGore, type OlcuAramaSatiri } from './arama'
import { bekleyenler, bekleyenToplami, doluluk } from './bekleyen'

const IS_LISTESI = '/lab/gelen-olculer'
// Role, address asked for, and where it leads; null means that the navigation is left alone, as it
// is for an empty role.
it.each([
  ['ROLE_LABMANAGER', '/lab', '/lab/anlik-durum'],
  ['ROLE_LABTASARIM', '/lab/', null],
  ['ROLE_LABKALITE', '/lab/panom', IS_LISTESI],
  ['ROLE_LABKALITE', '/lab/akis-suresi', null],
  ['ROLE_LABKALITE', '/lab/anlik-durum/1', null],
  ['ROLE_LABKAZIMA', '/lab/blok', null],
  ['ROLE_LABKAZIMA', '/lab/muhasebe', IS_LISTESI],
  ['ROLE_ADMIN', '/lab/depo', IS_LISTESI],
  ['', '/lab/muhasebe', null],
])('sends %s from %s to %s', (rol, yol, hedef) => expect(yonlendirme(rol, yol)).toBe(hedef))

// A menu row that is added, or opened to another role, changes these numbers.
it.each([
  ['ROLE_LABMANAGER', 10],
  ['ROLE_LABKAZIMA', 5],
  ['ROLE_LABKARGO', 4],
  ['ROLE_LABKALITE', 3],
  ['ROLE_ADMIN', 0],
])('%s sees %i menu rows', (rol, adet) => expect(gorunenMenu(rol)).toHaveLength(adet))

it('counts what waits in the laboratory, in the order of the stages', () => {
  const satir = (durum: OlcuDurum, uyeSayisi: number) => ({
    durum,
    durumAd: '',
    olcuSayisi: 1,
    uyeSayisi,
    alarmOlcuSayisi: 0,
    alarmUyeSayisi: 2,
  })
  // G and A are not among the waiting stages and drop out with their 900 and 7 members. F is given
  // before B but comes after it, since the order is that of the stage table and not of the input.
  const satirlar = bekleyenler([satir('G', 900), satir('F', 30), satir('A', 7), satir('B', 4)])
  expect(satirlar.map((s) => s.durum)).toEqual(['B', 'F'])
  expect(bekleyenToplami(satirlar)).toEqual({ olcuSayisi: 2, uyeSayisi: 34, alarmUyeSayisi: 4 })
  // Both limits belong to the higher level: 500 already warns and 1000 is already an error.
  expect([499, 500, 999, 1000].map(doluluk)).toEqual(['success', 'warning', 'warning', 'error'])
})

it('groups orders by patient, whatever the letters; orders without a name stay apart', () => {
  const satir = (id: number, hastaAdSoyad: string | null) => ({ id, hastaAdSoyad }) as OlcuAramaSatiri
  const gruplar = hastayaGore([satir(1, 'Işıl İnci'), satir(2, null), satir(3, ' IŞIL İNCİ '), satir(4, '')])
  expect(gruplar.map((g) => [g.ad, g.olculer.map((o) => o.id)])).toEqual([
    ['Işıl İnci', [1, 3]],
    ['—', [2]],
    ['—', [4]],
  ])
})

describe('laboratory choice', () => {
  it('is asked for once and kept, apart from the user record', async () => {
    sunucuKur()
    // The browser storage outlives a test, and a choice left there would suppress the dialog.
    localStorage.removeItem('velmer_lab_sube_id')
    const user = await girisYap('labmanager')
    const { router, w } = await sayfaAc('/lab')
    expect(router.currentRoute.value.path).toBe('/lab/anlik-durum')
    await tikla('Velmer Lab Anadolu', '[role=dialog] button')
    expect(user.labSubeId).toBe(2)
    await sec('Laboratuvar', 'Velmer Lab Merkez')
    expect(user.labSubeId).toBe(1)
    expect(localStorage.getItem('velmer_lab_sube_id')).toBe('1')
    w.unmount()

    // A second login with the storage kept: the dialog stays away and laboratory 1 is still
    // chosen.
    await girisYap('labmanager')
    await sayfaAc('/lab')
    expect(sayfaMetni()).not.toContain('Laboratuvar Seçin')
    expect(user.labSubeId).toBe(1)
  })
  it('is no question for who works in one', async () => {
    sunucuKur()
    localStorage.removeItem('velmer_lab_sube_id')
    const user = await girisYap('labtasarim')
    await sayfaAc('/lab/panom')
    expect(user.labSubeId).toBe(1)
    expect(localStorage.getItem('velmer_lab_sube_id')).toBeNull()
    // bul throws when nothing matches, so this asserts that the text is absent.
    expect(() => bul('Tasarım yükü')).toThrow()
  })
})

it('finds orders by patient and number, and keeps the table open behind the card', async () => {
  const { depo, istekler } = sunucuKur()
  await girisYap('labkargo')
  await sayfaAc('/lab/depo')
  const [olcu] = depo.olculer.filter((o) => o.labSubeId === 1)
  const hasta = depo.hastalar.find((h) => h.id === olcu.hastaId)!
  Object.assign(hasta, { ad: 'IŞIL', soyad: 'İNCİTEK' })
  const olculer = depo.olculer.filter((o) => o.hastaId === hasta.id && o.labSubeId === 1)
  // Leaves the patient exactly two orders in laboratory 1: surplus ones move to laboratory 2, and
  // a single one is doubled below under a new id. The clone is deep, so the two share no stages.
  olculer.slice(2).forEach((o) => (o.labSubeId = 2))
  if (olculer.length < 2) depo.olculer.push({ ...structuredClone(olcu), id: 99_001 })

  // Only one character is left once the blanks are trimmed, so no request may go out.
  await ara('Ölçü ara', ' i ')
  expect(sayfaMetni()).toContain('En az 2 karakter yaz')
  expect(istekler.some((i) => i.includes('hasta-ara'))).toBe(false)
  await ara('Ölçü ara', 'ışıl incitek')
  bul('IŞIL İNCİTEK2 ölçü', '[role=option]').click()
  await dinlen()
  await tikla(`#${olcu.id}`, '[role=dialog] button')
  expect(sayfaMetni()).toContain('IŞIL İNCİTEK · 2 ölçü')
  // The patient's table and, over it, the card of the order.
  expect(document.querySelectorAll('[role=dialog]')).toHaveLength(2)

  // The hits stay for the next look.
  expect(alan('Ölçü ara').value).toBe('ışıl incitek')
  await ara('Ölçü ara', `#${olcu.id}`)
  expect(bul(`#${olcu.id}`, '[role=option]').textContent).toContain('IŞIL İNCİTEK')
})

it('counts anew what waits when an order was changed from the search', async () => {
  const { depo, istekler } = sunucuKur()
  await girisYap('labkargo')
  await sayfaAc('/lab/depo')
  // Needs an order at N with no stage open, so that it can still be started; starting it opens
  // stage F.
  const olcu = depo.olculer.find((o) => o.durum === 'N' && o.labSubeId === 1 && !acikAsama(o.asamalar))!
  const sayim = () => istekler.filter((i) => i.endsWith('olcu/ozet')).length
  const once = sayim()
  await ara('Ölçü ara', `#${olcu.id}`)
  bul(`#${olcu.id}`, '[role=option]').click()
  await dinlen()
  await tikla('Başla')
  await tikla('Tamam')
  await tikla('Kapat')
  expect(acikAsama(olcu.asamalar)?.durum).toBe('F')
  // Start, confirmation and closing together cause one recount, not one each.
  expect(sayim()).toBe(once + 1)
})

it('tells other roles that the area is not theirs', async () => {
  sunucuKur()
  await girisYap('sekreter')
  await sayfaAc('/lab')
  expect(sayfaMetni()).toContain('Erişim Yetkiniz Yok')
})

it('stands whatever the designers’ figures are answered with, and calls them unknown', async () => {
  const s = sunucuKur()
  await girisYap('labmanager')
  // Both answers have status 200 but hold no figures: a bare null, and a toplam without fields.
  // The page must show a dash for them.
  for (const metin of ['null', '{"toplam":{}}']) s.araya('olcu/tasarimci-', { durum: 200, metin })
  await sayfaAc('/lab/muhasebe')
  expect(sayfaMetni()).toMatch(/Yük —.*Bugün ?—/)
})
