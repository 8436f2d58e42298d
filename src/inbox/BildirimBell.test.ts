/*
 * Runs the notification bell against a test server that keeps its data in s.depo and logs each
 * request in s.istekler. Every test starts with a fresh server, a login as 'mudur' and a silent
 * AudioContext; a test that needs another role logs in again before it mounts the bell. Tests
 * alter the depot directly to set up a case, and count logged requests to prove what was or was
 * not asked. The last test needs no page and checks only the two text helpers.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { ac, bul, dinlen, girisYap, sayfaMetni, sunucuKur, tikla, type Sunucu } from '../../test/ekran'
import { basliktakiHasta, bildirimZamani } from './bildirim'
import BildirimBell from './BildirimBell.vue'
import { useUser } from '../shared/oturum/user'

let s: Sunucu
/**
 * One call stands for one tone. It is shared by all oscillators, so the count does not depend on
 * how many audio contexts are made.
 */
const bip = vi.fn()
/** As much of the browser's sound as the tone needs. */
class Ses {
  currentTime = 0
  destination = {}
  /**
   * As in the browser, connect returns its argument, so chained connections work.
   */
  createOscillator = () => ({ frequency: {}, connect: (x: unknown) => x, start: bip, stop() {} })
  createGain = () => ({
    gain: { setValueAtTime() {}, exponentialRampToValueAtTime() {} },
    connect: (x: unknown) => x,
  })
  close = async () => {}
}
beforeEach(async () => {
  s = sunucuKur()
  await girisYap('mudur')
  bip.mockClear()
  vi.stubGlobal('AudioContext', Ses)
})
// Otherwise the stub would stay in place after the test.
afterEach(() => vi.unstubAllGlobals())

/**
 * Reads the user at call time, so it follows a later login. The rows are the depot's own objects:
 * setting okunduMu on one changes what the server answers.
 */
const benim = () => s.depo.bildirimler.filter((b) => b.kullaniciId === useUser().user!.id)
const rozet = () => document.querySelector('[title="Bildirimler"] .badge')?.textContent
const satir = (metin: string) => [...document.querySelectorAll('li')].find((li) => li.textContent?.includes(metin))!
/**
 * With no ad given, includes('') holds for every button, so the first one of the row is clicked.
 */
const satiraTikla = async (metin: string, ad = '') => {
  const dugmeler = [...satir(metin).querySelectorAll('button')]
  dugmeler.find((d) => d.textContent?.includes(ad))!.click()
  await dinlen()
}

it('beeps only when the unread count rises after the first answer, and asks every minute', async () => {
  // setTimeout and promises stay real, so awaited work can finish while the minutes are stepped by
  // hand.
  vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'], now: new Date() })
  const { w } = await ac(BildirimBell)
  const sor = async () => {
    vi.advanceTimersByTime(60000)
    await dinlen()
    // The total since the start of the test, not the tones of this minute: 1, 1, 1 below means
    // that only the first step beeped.
    return bip.mock.calls.length
  }
  expect(bip).not.toHaveBeenCalled()
  const okunmus = benim().find((b) => b.okunduMu)!
  okunmus.okunduMu = false
  expect(await sor()).toBe(1)
  expect(await sor()).toBe(1)
  okunmus.okunduMu = true
  expect(await sor()).toBe(1)
  w.unmount()
  // Taken after unmounting; a further minute must add no request, which shows that the interval
  // was cleared.
  const adet = s.istekler.length
  await sor()
  expect(s.istekler).toHaveLength(adet)
})

it('counts open questions, 99 at most', async () => {
  const sorular = new Set(s.depo.denetimNotlari.filter((n) => n.noteType === 15).map((n) => n.id))
  const soru = benim().find((b) => sorular.has(b.refId!))!
  // All 150 copies keep the same refId, so they hang on one note and differ only in their ids.
  for (let i = 0; i < 150; i++) s.depo.bildirimler.push({ ...soru, id: 90000 + i })
  const not = s.depo.denetimNotlari.find((n) => n.id === soru.refId)!
  // Takes away the note's replies, which leaves it unanswered and all copies with it: 150 is over
  // 99 and shows as '99+'.
  s.depo.denetimNotlari = s.depo.denetimNotlari.filter((n) => n.parentNoteId !== not.id)
  await ac(BildirimBell)
  expect(rozet()).toBe('99+')
})

it('opens the patient behind an item, marks it read, and asks anew when the card closes', async () => {
  await girisYap('klinik_sorumlu')
  await ac(BildirimBell)
  await tikla('Bildirimler')
  expect(sayfaMetni()).toMatch(/🔴 \d+ açık✓ \d+ cevaplandı/)
  // Without a patient there is nothing to open: the panel stays.
  await satiraTikla('Günün brifingi hazır')
  expect(sayfaMetni()).toContain('Tümünü okundu')

  const kayit = benim().find((b) => b.baslik.includes('Yeni hasta kaydı'))!
  await satiraTikla('Yeni hasta kaydı')
  expect([kayit.okunduMu, sayfaMetni().includes('Tümünü okundu')]).toEqual([true, false])
  const hasta = s.depo.hastalar.find((h) => h.id === kayit.hastaId)!
  expect(document.querySelector('[role=dialog] h1')?.textContent).toBe(`${hasta.ad} ${hasta.soyad}`)
  const sayilar = () => s.istekler.filter((i) => i.endsWith('/sayi')).length
  // Taken while the card is open, so the one further request is due to closing it.
  const once = sayilar()
  await tikla('Kapat')
  expect([sayilar(), document.querySelector('[role=dialog]')]).toEqual([once + 1, null])
})

it('marks everything read, one after the other, once', async () => {
  await girisYap('klinik_sorumlu')
  await ac(BildirimBell)
  await tikla('Bildirimler')
  const okunmamis = benim().filter((b) => !b.okunduMu).length
  bul('Tümünü okundu').click()
  // The second click comes before any answer could arrive; the number of requests below must still
  // equal the unread items counted before.
  bul('Tümünü okundu').click()
  await dinlen()
  // The requests go out in sequence, so a single dinlen may return before the last one is done.
  await vi.waitFor(() => expect(benim().every((b) => b.okunduMu)).toBe(true))
  expect(s.istekler.filter((i) => i.endsWith('/oku'))).toHaveLength(okunmamis)
  await dinlen()
  expect(sayfaMetni()).not.toContain('Tümünü okundu')
  await satiraTikla('Günün brifingi hazır')
  expect(s.istekler.filter((i) => i.endsWith('/oku'))).toHaveLength(okunmamis)
})

it('offers the follow-up unit the notes beside the card', async () => {
  await girisYap('htb_user')
  await ac(BildirimBell, { htbNot: true })
  await tikla('Bildirimler')
  await satiraTikla('Yeni hasta kaydı', 'Hasta Notları')
  expect(sayfaMetni()).toMatch(/Notlar — \p{L}+ \p{L}+/u)
  // The patient's own record is not fetched: the notes opened without the card.
  expect(s.istekler.some((i) => /klinik\/hasta\/\d+$/.test(i))).toBe(false)
})

it('says so when the inbox could not be loaded', async () => {
  s.araya('bildirim/list', { durum: 500 })
  await ac(BildirimBell)
  await tikla('Bildirimler')
  expect(sayfaMetni()).toContain('Bildirimler yüklenemedi.')
})

it('brings a new note to the one it is written to', async () => {
  const { istemci: api } = await import('../../test/ekran')
  await api.post('/api/v2/klinik/hasta/1005/denetim-not/ekle', { noteType: 4, icerik: 'Filmi yüklenmemiş' })
  await girisYap('sekreter')
  const { data } = await api.post('/api/v2/mobil/bildirim/list', {})
  expect(data[0]).toMatchObject({
    ozet: 'Filmi yüklenmemiş',
    tipAd: 'Sekretere Not',
    cevapBekler: true,
    cevaplandiMi: false,
    okunduMu: false,
    hastaId: 1005,
  })
  expect((await api.post(`/api/v2/mobil/bildirim/${data[0].id}/oku`)).status).toBe(200)
  // Nobody reads for somebody else.
  await girisYap('doktor')
  // The id belongs to the secretary's item, and the doctor gets the answer for one that does not
  // exist.
  await expect(api.post(`/api/v2/mobil/bildirim/${data[0].id}/oku`)).rejects.toThrow('404')
})

it('reads titles and times', () => {
  // The name ends at ' ·' in the first title and at ' #' in the second; the third has no separator
  // and gives an empty text.
  expect(['KDK · ALİ IŞIK · #3', '🆕 Yeni kayıt — ALİ IŞIK #3', 'Yeni kayıt'].map(basliktakiHasta)).toEqual([
    'ALİ IŞIK',
    'ALİ IŞIK',
    '',
  ])
  // Holds only while bugun() is the day of the first value, which therefore shows its time; the
  // day before shows as day and month.
  expect(['2026-06-15 09:05:00', '2026-06-14 23:59:00', null, 'x'].map(bildirimZamani)).toEqual([
    '09:05',
    '14.06',
    '',
    '',
  ])
})
