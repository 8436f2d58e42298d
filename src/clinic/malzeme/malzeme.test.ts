/*
 * Tests the material requests at three levels: the pure rules on who may change a request, the
 * screen as users work with it, and the server addressed directly. The screen tests start from
 * `kur`, which builds a server, logs a user in at branch 1 and mounts the page. They then compare
 * the store or the list of requests made with what the screen shows.
 */
import { expect, it, vi } from 'vitest'
import { alan, ac, dinlen, girisYap, istemci, sayfaMetni, sec, sunucuKur, tikla, yaz } from '../../../test/ekran'
import Malzeme from './Malzeme.vue'
import { sarfSilinir, talepDuzeltilir } from './talep'

async function kur(kullanici: string) {
  const sunucu = sunucuKur()
  await girisYap(kullanici, 1)
  await ac(Malzeme)
  // `sonSarf` is a function so that it finds the newest request at the time of each call; new ones
  // are expected at the end of the list.
  return { ...sunucu, sonSarf: () => sunucu.depo.malzemeTalepleri.at(-1)! }
}

// The last two columns are "may be corrected" and "may be deleted", judged on 2026-06-15. One
// minute before midnight on the 14th is already yesterday: the secretary can then still delete but
// no longer correct. In state `F` even the manager can do neither.
it.each([
  ['today, anybody', 'ROLE_ASISTAN', '2026-06-15 23:59:00', 'A', true, true],
  ['yesterday, the secretary', 'ROLE_SEKRETER', '2026-06-14 23:59:00', 'A', false, true],
  ['yesterday, a doctor', 'ROLE_DOKTOR', '2026-06-14 12:00:00', 'A', false, false],
  ['yesterday, the manager', 'ROLE_MUDUR', '2026-06-14 12:00:00', 'A', true, true],
  ['with the depot', 'ROLE_MUDUR', '2026-06-15 09:00:00', 'F', false, false],
])('what may be changed: %s', (_, rol, talepTarihi, durum, duzeltilir, silinir) => {
  const talep = { durum, talepTarihi }
  expect([talepDuzeltilir(talep, rol, '2026-06-15'), sarfSilinir(talep, rol, '2026-06-15')]).toEqual([
    duzeltilir,
    silinir,
  ])
})

it('asks for a consumable by kind and brand, once, and corrects it', async () => {
  const { depo, sonSarf, araya } = await kur('sekreter')
  const once = depo.malzemeTalepleri.length
  await tikla('Yeni Talep')
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('Cins seçiniz.')
  alan('Malzeme Cinsi').dispatchEvent(new Event('focus'))
  await new Promise((coz) => setTimeout(coz, 20))
  await tikla('Bonding', 'li')
  await sec('Marka', 'Mercan')
  await yaz('Adet', '0')
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('Adet zorunlu.')
  await yaz('Adet', '3')
  // The request is stored but its answer is lost. The screen must still report success, and the
  // count below shows that it wasn't sent twice.
  araya('/malzeme/ekle', { kopuk: 'yanit' })
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('Sarf talep kaydedildi.')
  expect(depo.malzemeTalepleri).toHaveLength(once + 1)
  expect(sonSarf()).toMatchObject({ subeId: 1, cinsAd: 'Bonding', markaAd: 'Mercan', adet: 3, durum: 'A' })

  await tikla(`${sonSarf().id} no'lu talebi düzelt`)
  await yaz('Adet', '5')
  await tikla('Kaydet')
  expect(sonSarf().adet).toBe(5)
})

it('goes on with the new day when it was left open overnight', async () => {
  const { sonSarf, depo } = await kur('mudur')
  vi.setSystemTime(new Date('2026-06-16T08:00:00'))
  // A copy of an existing request, moved to the new morning. It appears only if the period's end
  // has moved on from the 15th.
  depo.malzemeTalepleri.push({ ...sonSarf(), id: 99, subeId: 1, talepTarihi: '2026-06-16 07:50:00', cinsAd: 'Sabahki' })
  // Coming back to the window is what makes the page notice the new day.
  window.dispatchEvent(new Event('focus'))
  await dinlen()
  expect(alan('Bitiş tarihi').value).toBe('2026-06-16')
  expect(sayfaMetni()).toContain('Sabahki')
})

it('takes delivery of what was shipped, after a question', async () => {
  const { depo } = await kur('asistan')
  await tikla('İmplant & Yan Parça')
  // Counted before the delivery, since the store starts with some shipments; exactly one must
  // leave state `T`.
  const yolda = depo.implantTalepleri.filter((t) => t.subeId === 1 && t.durum === 'T').length
  await tikla('Teslim Al')
  await tikla('Evet, Teslim Al')
  expect(sayfaMetni()).toContain('Teslim alındı.')
  expect(depo.implantTalepleri.filter((t) => t.subeId === 1 && t.durum === 'T')).toHaveLength(yolda - 1)
})

it('keeps no rows of another period on the other tab, narrows the stock by a chip, and asks anew after it', async () => {
  const { istekler } = await kur('mudur')
  await tikla('İmplant & Yan Parça')
  await tikla('Sarf Malzeme')
  // Coming back to a tab in the same period uses the rows already there, so there is still one
  // request.
  expect(istekler.filter((i) => i.endsWith('/malzeme/list'))).toHaveLength(1)
  await tikla('Son 3 Ay')
  await tikla('İmplant & Yan Parça')
  // The first visit made one request. The new period emptied this tab too, so opening it again
  // makes the second.
  expect(istekler.filter((i) => i.endsWith('/implant/list'))).toHaveLength(2)

  await tikla('Yan Parça Stok')
  await tikla('Abutment', '[aria-pressed]')
  expect(alan('Tip filtresi').value).toBe('Abutment')
  await tikla('× temizle')
  expect(alan('Tip filtresi').value).toBe('')

  await tikla('İmplant & Yan Parça')
  // The period is unchanged this time, yet returning from the stock tab must load the list afresh.
  expect(istekler.filter((i) => i.endsWith('/implant/list'))).toHaveLength(3)
})

it('the depot’s requests are closed to other roles and branches, and to late changes', async () => {
  const { depo, istekler } = await kur('basic')
  expect(sayfaMetni()).toContain('Erişim Yetkiniz Yok')
  expect(istekler.filter((i) => i.includes('malzeme'))).toEqual([])
  // Goes past the screen to prove that the server itself refuses. A refusal yields its status
  // number, a success the whole response, so an unexpected success fails the comparison.
  const dene = async (kullanici: string, yol: string, govde = {}) => {
    await girisYap(kullanici, 1)
    return istemci.post(`/api/v2/klinik/malzeme/${yol}`, govde).catch((e) => e.response.status)
  }
  // An open request from before today in the given branch.
  const eski = (subeId: number) =>
    depo.malzemeTalepleri.find((t) => t.subeId === subeId && t.durum === 'A' && t.talepTarihi < '2026-06-15')!.id
  expect(await dene('basic', 'list', { subeId: 1 })).toBe(403)
  expect(await dene('sekreter', `${eski(2)}/sil`)).toBe(403)
  expect(await dene('doktor', `${eski(1)}/guncelle`, { adet: 2 })).toBe(403)
  // The manager's role is sufficient here, so the answer is 409 for the request's state and not
  // 403 for the person.
  expect(await dene('mudur', `${depo.malzemeTalepleri.find((t) => t.durum === 'C')!.id}/sil`)).toBe(409)
  expect(await dene('mudur', `${eski(1)}/onayla`)).toBe(409)
})
