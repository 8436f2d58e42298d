/*
 * Checks the briefing from its small helpers up to the pages, against a test server that is set up
 * anew for each test. The signed-in preview is asked directly for its figures and opened as a page
 * for its messages; the public link is opened without a session. A preview may come from a stored
 * copy, so tests that change data ask for a new computation with onizleme(true).
 */
import { beforeEach, expect, it } from 'vitest'
import { hastaTaksitleri } from '../../../server/payments/taksitKaydi'
import { dinlen, girisYap, istemci, sayfaAc, sayfaMetni, sunucuKur, tikla, type Sunucu } from '../../../test/ekran'
import { paraTopla } from '../../shared/liste/liste'
import { degisim, derece, hastaListesi, kisaSubeAdi } from './brifing'
import type { BrifingBugun, BrifingOnizleme } from './types'

it('rates by the exact figure and rounds only what is shown', () => {
  // 99.5 would round to 100 and 84.6 to 85, yet both stay in the lower class. A figure equal to
  // its bound, 55 of 55, reaches the class.
  expect([derece(99.5), derece(84.6), derece(null), derece(55, 55, 40)]).toEqual(['orta', 'kotu', 'yok', 'iyi'])
  expect([degisim(-12.5).metin, degisim(0).metin, degisim(null).metin]).toEqual(['▼ %12', '▲ %0', '—'])
  expect(kisaSubeAdi('VELMER  Merkez')).toBe('Merkez')
})
it('finds patients only under the keys of the lists', () => {
  const bugun = {
    subeler: [{}],
    gecikenler: [{ ad: 'A' }],
    gecikenlerGizli: 3,
    gunSonuUyari: 'x',
  } as unknown as BrifingBugun
  expect(hastaListesi(bugun, 'gecikenler')).toMatchObject({ satirlar: [{ ad: 'A' }], gizli: 3 })
  // The first two are real fields that aren't patient lists; "constructor" and "__proto__" are
  // found on any plain object by inheritance. None of them may be taken for a list, since the key
  // can come from the address.
  for (const anahtar of ['subeler', 'gunSonuUyari', 'constructor', '__proto__', ''])
    expect(hastaListesi(bugun, anahtar)).toEqual({ satirlar: [], gizli: 0 })
})

let s: Sunucu
const onizleme = async (yeniden = false) =>
  (await istemci.post<BrifingOnizleme>('/api/v2/klinikSorumlu/brifing/onizleme', { yeniden })).data
/**
 * Read from the store at the moment of the call, so the briefings must exist by then.
 */
const linkler = () => s.depo.brifingler.map((b) => `/b/${b.token}`)
const ayar = (deger: string) => {
  for (const sube of s.depo.subeler) sube.ayarlar = { ...sube.ayarlar, brifing_gitsin: deger }
}
beforeEach(async () => {
  s = sunucuKur()
  await girisYap('klinik_sorumlu')
})

it('adds up: the branches make the totals, the lists their counts', async () => {
  const b = await onizleme()
  expect(b.subeler).toHaveLength(2)
  expect(paraTopla(b.subeler, (x) => x.ciroDun)).toBe(b.ciro.dun)
  expect(paraTopla(b.subeler, (x) => x.romAy)).toBe(b.rom.ay)
  // Only plans can be accepted.
  expect(b.dunNot.muayeneEdilenHasta > 0).toBe(b.dunNot.kabulOran !== null)
  expect(paraTopla(b.subeler, (x) => x.gecenAnlasma)).toBe(b.anlasma.gecenAyAyniDilim)
  const { bugun } = b
  // The lists are cut, so the shown and the hidden patients have to make up the count together.
  expect(bugun.gecikenler.length + bugun.gecikenlerGizli).toBe(bugun.romGecikenHasta)
  expect(bugun.randevusuzlar.length + bugun.randevusuzlarGizli).toBe(bugun.randevusuzOnayliHasta)
  expect(paraTopla(bugun.subeler, (x) => x.romGecikenTutar)).toBe(bugun.romGecikenTutar)
})

it('yesterday’s paid instalments stay with their branch when the patient moves on', async () => {
  // Looks for a payment whose instalment has state 0 and whose patient is in branch 1, so that the
  // later move to branch 3 really changes the branch.
  const odeme = s.depo.odemeler.find((o) => {
    const taksit = hastaTaksitleri(s.depo, o.hastaId).find((t) => t.id === o.odemePlaniDetayId)
    return taksit?.gercekDurum === 0 && s.depo.hastalar.some((h) => h.id === o.hastaId && h.subeId === 1)
  })!
  s.depo.planlananOdemeler.find((t) => t.id === odeme.odemePlaniDetayId)!.tarih = '2026-06-13'
  // Forced, because a stored copy wouldn't know the date that was just changed.
  const { romTahsil } = (await onizleme(true)).dunNot
  expect(romTahsil).toBeGreaterThan(0)
  // The move is made under another role, so the first one has to sign in again before the briefing
  // is asked for once more.
  await girisYap('mudur', 1)
  await istemci.post(`/api/v2/klinik/hasta/${odeme.hastaId}/sube-guncelle`, { subeId: 3 })
  await girisYap('klinik_sorumlu')
  expect((await onizleme(true)).dunNot).toMatchObject({ romTahsil })
})

it.each([
  ['2027-01-01', 0, '31.12.2026'],
  // The branches were closed on the day before.
  ['2027-01-02', 0, '31.12.2026'],
  ['2027-01-04', 1, '02.01.2027'],
])('judges and compares the month only after a working day: %s', async (gun, gecenIsGunu, dunTarihStr) => {
  // Replaces the server of beforeEach by one with another date, which needs a sign-in of its own.
  // In the last case the day before is a Sunday, so the report goes back to Saturday, 2 January.
  s = sunucuKur(`${gun}T10:00:00`)
  await girisYap('klinik_sorumlu')
  const b = await onizleme()
  expect(b).toMatchObject({ gecenIsGunu, dunTarihStr })
  expect(b.hukum.includes('henüz iş günü geçmedi')).toBe(!gecenIsGunu)
  const oranlar = [b.ciro.ayOran, b.ciro.gecenAyDegisim, ...b.subeler.map((x) => x.ciroAyOran)]
  // With no working day behind it the month may show no rate at all; after one, at least one rate
  // has to be there.
  expect(oranlar.some((oran) => oran != null)).toBe(!!gecenIsGunu)
  expect(paraTopla(b.subeler, (x) => x.gecenCiro) > 0).toBe(!!gecenIsGunu)
})

it('shows the morning’s copy, computes anew when asked, and keeps it through a failure', async () => {
  await sayfaAc('/klinik-sorumlu/brifing')
  expect(sayfaMetni()).toContain('SABAH 09:00 KAYDI')
  await tikla('↻ Yeniden hesapla')
  expect(sayfaMetni()).toContain('ANLIK HESAP')
  s.araya('brifing/onizleme', { durum: 500 })
  await tikla('↻ Yeniden hesapla')
  expect(sayfaMetni()).toContain('Brifing hesaplanamadı.')
  expect(sayfaMetni()).not.toMatch(/Dün ne oldu|ANLIK HESAP|hesaplandı/)
  // With the setting off in all branches the page must name the setting as the reason, not report
  // a failed computation. It is turned on again so that the next press brings a report.
  ayar('off')
  await tikla('↻ Yeniden hesapla')
  expect(sayfaMetni()).toContain("Şubelerinizde 'brifing_gitsin' ayarı açık değil.")
  ayar('on')
  await tikla('↻ Yeniden hesapla')
  await tikla('hastayı göster')
  await tikla('plan onayı')
  expect(document.querySelector('[role=dialog]')).toBeTruthy()
})

it('stands without the lists that were left out', async () => {
  const b = await onizleme()
  const bugun = { ...b.bugun, subeler: null, bugunVadesi: null }
  // The answer is given as raw text, which allows nulls where the types promise lists.
  s.araya('brifing/onizleme', { durum: 200, metin: JSON.stringify({ ...b, maddeler: null, subeler: null, bugun }) })
  await sayfaAc('/klinik-sorumlu/brifing')
  // Asks for a text near the top and one further down, in this order, so the page has to get past
  // the missing lists.
  expect(sayfaMetni()).toMatch(/geciken tahsilat.*Rakamlar nasıl okunmalı/)
})

it('has no copy before nine', async () => {
  s = sunucuKur('2026-06-15T08:59:00')
  await girisYap('klinik_sorumlu')
  expect((await onizleme()).kayitli).toBe(false)
  // Filtered by the day, so that older copies in the store don't matter.
  expect(s.depo.brifingler.filter((b) => b.tarih === '2026-06-15')).toEqual([])
})

it('opens to whoever holds the link, until it expires', async () => {
  // Relies on the order of the store: the expired briefing comes first, the valid one second.
  const [eski, yeni] = linkler()
  // Drops the session, so that the link alone has to open the page.
  localStorage.clear()
  await sayfaAc(yeni)
  expect(sayfaMetni()).toContain('bu sayfa size özeldir')
  await tikla('hastanın listesini aç')
  expect(sayfaMetni()).toContain('Randevusuz onaylı hasta')
  expect(sayfaMetni()).toContain('TOPLAM')
  // The key names a field that exists but holds branches; the page must treat it as an empty list.
  await sayfaAc(`${yeni}/liste/subeler`)
  expect(sayfaMetni()).toContain('Bu listede hasta yok.')
  // The second token contains an encoded slash and question mark. It has to be encoded again for
  // the request, or it would change the path instead of being looked up and not found.
  for (const [yol, metin] of [
    [eski, 'Bu brifing linkinin süresi doldu'],
    ['/b/yok%2Fboyle%3F', 'Brifing bulunamadı'],
    [`${eski}/liste/gecikenler`, 'Bu brifing linkinin süresi doldu'],
  ]) {
    await sayfaAc(yol)
    await dinlen()
    expect(sayfaMetni()).toContain(metin)
  }
  // A broken connection says nothing about the link, so the page's own message appears and not
  // that the link has expired.
  s.araya('/api/brifing/', { kopuk: true })
  await sayfaAc(`${yeni}/liste/gecikenler`)
  expect(sayfaMetni()).toContain('Liste açılamadı')
  // Blocking the accounts closes a link that was still valid a moment ago, with the same message
  // as an expired one.
  for (const kisi of s.depo.kullanicilar) kisi.blocked = true
  await sayfaAc(yeni)
  await dinlen()
  expect(sayfaMetni()).toContain('Bu brifing linkinin süresi doldu')
})
