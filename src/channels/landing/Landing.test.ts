/*
 * Plays a visit from the ad link to the chat against a simulated server and checks what the page
 * reports on the way. Before each test the beacon and the page opener are replaced by recorders,
 * so no real page is left and each event lands in one shared list. The events arrive there
 * asynchronously, which is why the tests wait before they look. After each test the replacements
 * are taken back.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { dinlen, istemci, sayfaAc, sayfaMetni, sunucuKur, tikla } from '../../../test/ekran'
import { sayfaAcici } from '../../shared/sayfa'

let olaylar: Record<string, unknown>[]
const gidilen = vi.fn()
beforeEach(() => {
  olaylar = []
  gidilen.mockReset()
  sayfaAcici(gidilen)
  vi.stubGlobal('fetch', vi.fn())
  // It has to be configurable: one test defines it anew, and the cleanup deletes it.
  Object.defineProperty(navigator, 'sendBeacon', {
    configurable: true,
    // The text of a Blob comes as a promise, so an event isn't in the list yet when the call
    // returns.
    value: (_adres: string, govde: Blob) => void govde.text().then((metin) => olaylar.push(JSON.parse(metin))),
  })
})
afterEach(() => {
  sayfaAcici()
  Reflect.deleteProperty(navigator, 'sendBeacon')
  vi.unstubAllGlobals()
})
const gizle = async () => {
  // Only the next reading says hidden; later ones get the real state again, so the page doesn't
  // stay hidden for the rest of the test.
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValueOnce('hidden')
  document.dispatchEvent(new Event('visibilitychange'))
  await dinlen()
}
function reklamli() {
  const sunucu = sunucuKur()
  return { ...sunucu, kod: sunucu.depo.reklamlar.find((r) => r.kisaKod && r.durum === 0)!.kisaKod! }
}

it('leads from the ad to the chat and tells each step of the way', async () => {
  const { kod } = reklamli()
  // The spaces around the code must be gone by the time it stands in the chat link.
  await sayfaAc(`/velmer?ad=%20${kod}%20`)
  await gizle()
  await tikla("Elif Hanım'a WhatsApp'tan yaz")
  expect(gidilen).toHaveBeenCalledTimes(1)
  expect(decodeURIComponent(gidilen.mock.calls[0][0])).toContain(`Ref:${kod}`)
  expect(sayfaMetni()).toContain("WhatsApp'a yönlendiriliyorsunuz…")
  window.dispatchEvent(new Event('pagehide'))
  await dinlen()
  // In order: the page has loaded, it is hidden, the chat button is pressed, the page is left. The
  // names are compared as one string, so their order counts too.
  expect(olaylar.map((o) => Object.keys(o).join(' '))).toEqual([
    'sessionId bolge loadDurationMs viewportWidth',
    'sessionId timeOnPageMs scrollDepth',
    'sessionId bolge tedavi niyet kaynak firstInteractionMs timeOnPageMs scrollDepth',
    'sessionId timeOnPageMs scrollDepth',
  ])
  expect(new Set(olaylar.map((o) => o.sessionId)).size).toBe(1)
})

// A parameter given twice is refused as well, rather than one of the two being picked.
it.each(['', '?ad=', '?ad=%20%20', '?ad=A&ad=B'])('refuses the link "%s" without asking the server', async (sorgu) => {
  const { istekler } = sunucuKur()
  await sayfaAc(`/velmer${sorgu}`)
  await gizle()
  expect(sayfaMetni()).toContain('Bağlantı Geçersiz')
  expect([istekler, olaylar]).toEqual([[], []])
})

it('leads to the chat when tracking is broken, and says so when nobody can answer', async () => {
  const { kod, depo } = reklamli()
  Object.defineProperty(navigator, 'sendBeacon', {
    configurable: true,
    value: () => {
      throw new Error('engellendi')
    },
  })
  const { w } = await sayfaAc(`/velmer?ad=${kod}`)
  await tikla("Elif Hanım'a WhatsApp'tan yaz")
  expect(gidilen).toHaveBeenCalledTimes(1)
  // The first page has to go, or its button and text would still be in the document for the second
  // half.
  w.unmount()

  for (const hat of depo.wpHatlar) hat.active = false
  await sayfaAc(`/velmer?ad=${kod}`)
  await tikla("Elif Hanım'a WhatsApp'tan yaz")
  expect(sayfaMetni()).toContain('Şu An Müsait Değiliz')
})

it('keeps what a visitor tells without an account, and knows only ads that run', async () => {
  const { depo, kod } = reklamli()
  const basla = (ad: string) =>
    istemci.get('/api/mobile/landing/init', { params: { ad } }).then(
      ({ status }) => status,
      (e) => e.response.status,
    )
  expect([await basla(kod), await basla('YOKBOYLE'), await basla('')]).toEqual([200, 404, 404])
  // Every ad with this code is closed, since another one still running would keep the code valid.
  depo.reklamlar.filter((r) => r.kisaKod === kod).forEach((r) => (r.durum = 1))
  expect(await basla(kod)).toBe(404)
  await istemci.post('/api/mobile/landing/track', { sessionId: 'z1', timeOnPageMs: 1200 })
  expect(depo.landingOlaylari).toMatchObject([{ sessionId: 'z1', alanlar: { timeOnPageMs: 1200 } }])
})
