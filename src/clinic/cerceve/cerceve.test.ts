/*
 * Tests what the clinic's frame tells on every screen: the state of today's closing, the
 * collection reminder and the follow-up unit's actions. The wording is checked on plain functions
 * with fixed input. The later tests go through the rendered page, where menu, top bar and home
 * page must agree, also after a payment, a change of branch or a lost answer.
 */
import { describe, expect, it, vi } from 'vitest'
import { bul, girisYap, istemci, sayfaAc, sayfaMetni, subeyeGec, sunucuKur, tikla } from '../../../test/ekran'
import { yeniTaksit } from '../../../server/payments/taksitKaydi'
import type { Depo } from '../../../server/store'
import { useUser } from '../../shared/oturum/user'
import type { GunSonuDurum } from '../gunSonu/types'
import { gunSonuTonu } from './gunSonu'
import { hatirlatmaDugmesi, hatirlatmaYazdir, kisaRandevu } from './hatirlatma'

// The hours sit on both sides of the limits: 16 is still quiet, 17 starts the warning, 20 makes it
// urgent. A closing already sent, or a state not known, raises no banner even at 21.
it.each<[GunSonuDurum | null, number, string, boolean]>([
  ['NOT_SENT', 0, 'Gün Sonu', false],
  ['NOT_SENT', 16, 'Gün Sonu', false],
  ['NOT_SENT', 17, 'Gün Sonu Yaklaşıyor', true],
  ['NOT_SENT', 20, 'Gün Sonu Gönder!', true],
  ['SUBMITTED', 21, 'Onay Bekliyor', false],
  ['APPROVED', 21, 'Onaylandı', false],
  [null, 21, 'Gün Sonu', false],
])('closing %s at %i o’clock: %s', (gonderim, saat, ad, serit) => {
  const ton = gunSonuTonu(gonderim, saat)
  expect([ton.ad, !!ton.serit]).toEqual([ad, serit])
})

describe('collection reminder', () => {
  it('words its button by what is due', () => {
    expect(hatirlatmaDugmesi({ yarinSayi: 3 })).toMatchObject({ ton: 'info', etiket: '3 yarın' })
    // Late instalments outrank the one due today, so the tone is `error`. The missing `bugunTutar`
    // reads as 0 ₺, and 1500.4 is shown without its fraction. Tomorrow's group is empty and gets
    // no line.
    expect(hatirlatmaDugmesi({ bugunSayi: 1, gecikmisSayi: 2, gecikmisTutar: 1500.4, enEskiGecikmeGun: 9 })).toEqual({
      ton: 'error',
      etiket: '1 bugün · 2 gecikmiş',
      ipucu: '🟡 Bugün: 1 ödeme · 0 ₺\n🔴 Gecikmiş: 2 ödeme · 1.500 ₺ (en eski 9 gün)\n— Tahsilat Takip ekranını aç',
    })
    expect(hatirlatmaDugmesi({}).ipucu).toBe('Bekleyen ödeme yok')
  })
  it.each([
    ['2026-06-05', '05.06'],
    ['2026-06-05 14:30', '05.06 14:30'],
    ['yakında', 'yakında'],
    [undefined, ''],
  ])('shortens the next appointment %s', (metin, kisa) => expect(kisaRandevu(metin)).toBe(kisa))
  it('prints names as text', () => {
    let sayfa = ''
    // Whatever is written to this window ends up in `sayfa`, where the finished page can be read.
    const pencere = { document: { write: (s: string) => (sayfa = s), close() {} }, closed: true }
    vi.spyOn(window, 'open').mockReturnValue(pencere as unknown as Window)
    const satir = { detayId: 1, hastaId: 2, hastaAd: '<b>ALİ', hastaTel: null, kalan: 10 }
    hatirlatmaYazdir({ bugunSayi: 1, bugunHastalar: [satir] }, 'A & B')
    expect(sayfa).toContain('&lt;b&gt;ALİ')
    expect(sayfa).toContain('<title>Tahsilat Hatırlatma — A &amp; B</title>')
  })
})

/** Branch 1 with one instalment due today and one late, of the same patient. */
function ikiTaksit(depo: Depo) {
  depo.planlananOdemeler = []
  depo.odemeler = []
  // Due five days after the one below, which is where "en eski 5 gün" comes from.
  yeniTaksit(depo, { hastaId: 1005, tarih: '2026-06-15', miktar: 2000 })
  yeniTaksit(depo, { hastaId: 1005, tarih: '2026-06-10', miktar: 700 })
}
/**
 * Gives undefined when the menu shows no badge at all, which is not the same as a badge of 0.
 */
const rozet = () => document.querySelector('[title^="Bugün + Gecikmiş"]')?.textContent

it('tells the same figures in the menu, the top bar and on the home page, also after a payment', async () => {
  const { depo } = sunucuKur()
  ikiTaksit(depo)
  await girisYap('sekreter')
  await sayfaAc('/klinik')
  expect(rozet()).toBe('2')
  expect(bul('1 bugün · 1 gecikmiş')).toBeTruthy()
  expect(sayfaMetni()).toMatch(/Bugün2\.000 ₺1 ödeme.*Gecikmiş700 ₺ ?1 ödeme · en eski 5 gün/)
  await tikla('FATMA IĞDIR', 'main button')
  // Settles the late instalment in the store behind the page's back. Closing the dialog has to
  // make the frame ask again: the badge falls from 2 to 1 and the remark on the oldest one goes.
  depo.planlananOdemeler[1].gercekDurum = 0
  await tikla('Kapat', '[role=dialog] button')
  expect(rozet()).toBe('1')
  expect(sayfaMetni()).not.toContain('en eski 5 gün')
})

it('shows nothing of the former branch while the new one’s reminder is on its way or lost', async () => {
  const s = sunucuKur()
  ikiTaksit(s.depo)
  await girisYap('mudur', 1)
  await sayfaAc('/klinik/sms')
  expect(rozet()).toBe('2')
  // Loses the first request for branch 2. The badge must then vanish rather than keep branch 1's
  // count of 2; the retry gets through and finds nothing due.
  s.araya('hatirlatma-ozet?subeId=2', { kopuk: true })
  await subeyeGec(2)
  expect(rozet()).toBeUndefined()
  await tikla('💰', 'header button')
  await tikla('Tekrar dene')
  expect(sayfaMetni()).toContain('✓ Bekleyen ödeme yok')
})

it.each(['denetim_sube', 'doktor', 'asistan'])('is refused nothing but the targets: %s', async (kullanici) => {
  sunucuKur()
  const reddedilen: unknown[] = []
  await girisYap(kullanici, 1)
  // Collects the address of every failed request except the targets', which these roles may be
  // refused.
  const dinleyici = istemci.interceptors.response.use(undefined, (hata) => {
    if (!hata.config?.url?.endsWith('hedef/anlik')) reddedilen.push(hata.config?.url)
    // Thrown on, so that the screens still meet the failure as they would without this listener.
    throw hata
  })
  await sayfaAc('/klinik')
  // The client is shared, so the listener must not stay behind for later tests.
  istemci.interceptors.response.eject(dinleyici)
  expect(sayfaMetni()).toContain('Bugünkü Randevular')
  expect(reddedilen).toEqual([])
})

it('leaves reminders to the front office and the manager of the group’s own branches', async () => {
  const s = sunucuKur()
  await girisYap('mudur', 4)
  await sayfaAc('/klinik/sms')
  // For this branch the frame may not even ask for reminders or the closing, while the follow-up
  // unit's actions still show.
  expect(s.istekler.filter((i) => /hatirlatma|gunsonu/.test(i))).toEqual([])
  expect(bul('7 HTB')).toBeTruthy()
})

it('takes an action of the follow-up unit on, once, also when the answer gets lost', async () => {
  const s = sunucuKur()
  await girisYap('doktor')
  await sayfaAc('/klinik/sms')
  await tikla('4 HTB')
  expect(bul('4 HTB').title).toBe('4 HTB aksiyonu (1 gecikmiş) — tıklayıp listeyi açın')
  // The server carries the change out but its answer is lost. The screen must still report
  // success, with one action under way and the count down from 4 to 3.
  s.araya('durum-degistir', { kopuk: 'yanit' })
  await tikla('▶ Süreçte')
  expect(sayfaMetni()).toContain('Aksiyon süreçte olarak işaretlendi.')
  expect(s.depo.htbAksiyonlar.filter((a) => a.durum === 'S')).toHaveLength(1)
  expect(bul('3 HTB')).toBeTruthy()
  expect(useUser().rolAd).toBe('ROLE_DOKTOR')
})
