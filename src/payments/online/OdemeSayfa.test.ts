/*
 * Plays a patient who opens a payment link, from agreeing to the terms to being sent to the card
 * page, and checks how the page tells of links that are paid, cancelled, expired or unknown. The
 * fake server is built anew for each test, and the function that leaves for another address is
 * replaced by the spy `gidilen`, so a test can see where the patient would go. Tests change the
 * stored request behind the open page. The two tables at the end check the helpers for the branch
 * line and the card address directly.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { alan, bul, dinlen, sayfaAc, sayfaMetni, sunucuKur, tikla, type Sunucu } from '../../../test/ekran'
import { sayfaAcici } from '../../shared/sayfa'
import { kartSayfasi, subeSatiri } from './odemeSayfasi'

let s: Sunucu
const gidilen = vi.fn()
beforeEach(() => {
  s = sunucuKur()
  // The spy is shared by the tests, so calls from an earlier one would be counted here.
  gidilen.mockClear()
  sayfaAcici(gidilen)
})
afterEach(() => sayfaAcici())

const talep = () => s.depo.odemeTalepler.find((t) => t.durum === 'BEKLIYOR')!
const HATA = 'Ödeme tamamlanamadı. Kartınız çekilmediyse tekrar deneyebilirsiniz.'

it('leads a patient who agrees to the card page, once', async () => {
  const { token, miktar } = talep()
  await sayfaAc(`/o/${token}`)
  expect(sayfaMetni()).toContain('Velmer Diş GrupKadıköy Şubesi')
  // Works for whole thousands below a million: 5000 becomes "5.000 ₺".
  expect(sayfaMetni()).toContain(`${miktar / 1000}.000 ₺`)
  expect(sayfaMetni()).not.toContain(HATA)
  expect(bul<HTMLButtonElement>('Ödemeye Geç →').disabled).toBe(true)
  alan('Mesafeli Satış Sözleşmesi').click()
  await dinlen()

  // A failed start must leave the button usable, as the next clicks go through the same page.
  s.araya('/basla', { durum: 500 })
  await tikla('Ödemeye Geç →')
  expect(sayfaMetni()).toContain(HATA)

  const dugme = bul('Ödemeye Geç →')
  dugme.click()
  dugme.click()
  await dinlen()
  expect(gidilen.mock.calls).toEqual([[`http://localhost/api/odeme/${token}/kart`]])
  expect(bul<HTMLButtonElement>('Yönlendiriliyor...').disabled).toBe(true)
})

it.each([
  ['{}', 'no address'],
  ['{"odemeSayfasiUrl":"javascript:alert(1)"}', 'an unsafe address'],
])('tells the failure when the start brings %s', async (metin) => {
  await sayfaAc(`/o/${talep().token}`)
  alan('Mesafeli Satış Sözleşmesi').click()
  await dinlen()
  // The status is a success, so just the content of the answer can stop the patient from being
  // sent on.
  s.araya('/basla', { durum: 200, metin })
  await tikla('Ödemeye Geç →')
  expect(sayfaMetni()).toContain(HATA)
  expect(gidilen).not.toHaveBeenCalled()
  expect(bul<HTMLButtonElement>('Ödemeye Geç →').disabled).toBe(false)
})

it('shows how a link has ended', async () => {
  const t = talep()
  // Coming back from a failed card payment shows the message, although the request itself is still
  // waiting.
  await sayfaAc(`/o/${t.token}?hata=1`)
  expect(sayfaMetni()).toContain(HATA)
  const kart = async (yol = `/o/${t.token}`) => {
    // Clears away the page opened before, so that the text read next belongs to the new one.
    document.body.innerHTML = ''
    await sayfaAc(yol)
    return sayfaMetni()
  }
  t.durum = 'ODENDI'
  // The name is masked: one letter of each word, then stars.
  expect(await kart()).toMatch(/Ödemeniz alındı.*Teşekkür ederiz, .\*+ .\*+\./)
  t.durum = 'IPTAL'
  expect(await kart()).toContain('Bağlantının süresi dolmuş')
  expect(bul<HTMLAnchorElement>('📞 Velmer Kadıköy Ara').href).toBe('tel:02165550101')
  t.durum = 'BEKLIYOR'
  // The state still says waiting; the creation date alone makes the link expire.
  t.createDate = '2026-06-14 09:59:00'
  expect(await kart()).toContain('Bağlantının süresi dolmuş')
  expect(await kart('/o/a%2Fb%3Fc')).toContain('Bağlantı bulunamadı')
  // The token has to stay encoded in the request, or its slash and question mark would change the
  // address.
  expect(s.istekler.at(-1)).toBe('GET /api/odeme/a%2Fb%3Fc')
  expect(await kart('/o/')).toContain('Bağlantı bulunamadı')
  // Trying again can't help a link without a token, so it isn't offered.
  expect(sayfaMetni()).not.toContain('Tekrar Dene')
})

it('notices that its link was cancelled or paid while it was open', async () => {
  const t = talep()
  await sayfaAc(`/o/${t.token}`)
  alan('Mesafeli Satış Sözleşmesi').click()
  await dinlen()
  t.durum = 'IPTAL'
  await tikla('Ödemeye Geç →')
  expect(sayfaMetni()).toContain('Bu ödeme bağlantısı artık geçerli değil.')
  expect(gidilen).not.toHaveBeenCalled()

  // Back from another window, nothing has to be pressed; without a connection the page stays as it is.
  const donus = async () => {
    // Browsers send this event when a tab is shown again.
    document.dispatchEvent(new Event('visibilitychange'))
    await dinlen()
  }
  t.durum = 'BEKLIYOR'
  await donus()
  // The lost request must not take away a page that can still be paid from.
  s.araya(t.token, { kopuk: true })
  await donus()
  expect(bul<HTMLButtonElement>('Ödemeye Geç →').disabled).toBe(false)
  t.durum = 'ODENDI'
  await donus()
  expect(sayfaMetni()).toContain('Ödemeniz alındı')
})

it('can be tried again after a lost connection', async () => {
  const { token } = talep()
  s.araya(token, { kopuk: true })
  await sayfaAc(`/o/${token}`)
  // A lost connection says nothing about the link, so it must not be reported as unknown.
  expect(sayfaMetni()).not.toContain('Bağlantı bulunamadı')
  await tikla('Tekrar Dene')
  expect(sayfaMetni()).toContain('Ödemeye Geç →')
})

// The group's name is dropped as a whole word, in any case and with spaces around it; "Velmerli"
// merely begins with it and stays. An empty name gets no "Şubesi" either.
it.each([
  ['Velmer Kadıköy', 'Kadıköy Şubesi'],
  [' VELMER Şişli ', 'Şişli Şubesi'],
  ['Dent Çınar', 'Dent Çınar Şubesi'],
  ['Velmerli', 'Velmerli Şubesi'],
  ['', ''],
])('branch "%s" reads "%s"', (ad, satir) => expect(subeSatiri(ad)).toBe(satir))

// A relative address is resolved against the page's own origin, which may be plain http here.
// Other hosts need https; `//` takes over the page's http and is therefore refused.
it.each([
  ['https://kart.example/odeme?x=1', 'https://kart.example/odeme?x=1'],
  ['/api/odeme/x/kart', 'http://localhost/api/odeme/x/kart'],
  ['http://kart.example/odeme', undefined],
  ['//kart.example/odeme', undefined],
  ['data:text/html,x', undefined],
  [undefined, undefined],
])('the card page %s is followed as %s', (adres, hedef) => expect(kartSayfasi(adres)).toBe(hedef))
