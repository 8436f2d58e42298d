/*
 * Drives the incoming-orders page as different roles and compares what it shows with what the test
 * server's store holds. A test signs in, opens the page, presses tabs, boxes and buttons, and
 * reads the rows back from the DOM by their `data-kayit`. Expected values are worked out from the
 * store at run time, so they follow its sample orders. Several tests change an order in the store
 * once the page has loaded, which leaves the page out of date on purpose; the order of those steps
 * is what they test.
 */
import { beforeEach, describe, expect, it } from 'vitest'
import type { OlcuKaydi } from '../../../server/lab/tablolar'
import {
  bul,
  dinlen,
  girisYap,
  istemci,
  sayfaAc,
  sayfaMetni,
  sunucuKur,
  tikla,
  yaz,
  type Sunucu,
} from '../../../test/ekran'
import { acikAsama } from '../asama'
import OlcuKart from '../kart/OlcuKart.vue'

/**
 * Made anew before each test, so that a test may change the store's orders without touching the
 * next one.
 */
let sunucu: Sunucu
beforeEach(() => {
  // The chosen view is kept in localStorage; left there, it would decide the columns and filters
  // that the next test finds.
  localStorage.clear()
  sunucu = sunucuKur()
})

/**
 * Signing in has to come first, because the page opens for whoever is signed in. The wrapper is
 * returned for tests that must reach the card component itself.
 */
const ac = async (kim: string, yol = '/lab/gelen-olculer') => {
  await girisYap(kim)
  return (await sayfaAc(yol)).w
}
const temiz = (el: Element) => (el.textContent ?? '').replace(/\s+/g, ' ').trim()
const sekmeler = () => [...document.querySelectorAll('[aria-label=Aşamalar] [role=tab]')]
/**
 * The text ends with the tab's count, as in `Tümü 8`, so callers compare it whole, match it with a
 * pattern or cut the number off.
 */
const seciliSekme = () => temiz(sekmeler().find((s) => s.getAttribute('aria-selected') === 'true')!)
/**
 * Ids in the order in which the table shows them; a test that cares only for the set sorts both
 * sides.
 */
const satirlar = () =>
  [...document.querySelectorAll('tbody[data-kayit]')].map((el) => Number(el.getAttribute('data-kayit')))
/**
 * Gives the store's own objects, so assigning to one changes what the server answers next. The
 * stage is read at the moment of the call: an order moved on is missing from a later call. Only
 * laboratory branch 1 counts.
 */
const bekleyenler = (...durumlar: string[]) =>
  sunucu.depo.olculer.filter((o) => durumlar.includes(o.durum) && o.labSubeId === 1)
/**
 * Tabs count members, not orders: two orders with 3 and 2 members make 5.
 */
const uyeSayisi = (olculer: readonly OlcuKaydi[]) => olculer.reduce((n, o) => n + o.uyeler.length, 0)

describe('roles', () => {
  it.each([
    ['labestetik', 'Fırın Tepim Glaze', 'Tepim'],
    ['labpkazima', 'Printer K. Kalite', 'Printer K.'],
    ['labkargo', 'Kalite Kargo Teslim', 'Kargo'],
  ])('%s has the tabs %s and begins at %s', async (kim, adlar, ilk) => {
    await ac(kim)
    expect(
      sekmeler()
        .map((s) => temiz(s).replace(/ \d+$/, ''))
        .join(' '),
    ).toBe(adlar)
    // The dot of `Printer K.` is escaped, or it would match any character there.
    expect(seciliSekme()).toMatch(new RegExp(`^${ilk.replace('.', '\\.')} \\d+$`))
  })

  it('quality control works only on what waits for it', async () => {
    await ac('labkalite')
    expect(seciliSekme()).toMatch(/^Kalite/)
    // One button for each order at `KK`; the tab `Kargo` below lists its orders too, but without
    // buttons or a box to tick them all.
    expect(document.querySelectorAll('tbody .islemler button').length).toBe(bekleyenler('KK').length)
    await tikla('Kargo', '[role=tab]')
    expect(satirlar()).toHaveLength(bekleyenler('N').length)
    expect(document.querySelector('tbody .islemler button, thead input[type=checkbox]')).toBeNull()
  })

  it('the follow-up unit sees all laboratories and starts nothing', async () => {
    await ac('htb_manager', '/htb/gelen-olculer')
    expect(sayfaMetni()).toContain('Klinikte Bekleyen')
    // Unlike `bekleyenler` this doesn't look at the laboratory. The heading counts these orders,
    // while the tab counts their members.
    const labda = sunucu.depo.olculer.filter((o) =>
      ['B', 'C', 'FR', 'D', 'E', 'PR', 'E1', 'M', 'N1', 'N'].includes(o.durum),
    )
    expect(sayfaMetni()).toContain(`Toplam (${labda.length} ölçü)`)
    expect(seciliSekme()).toBe(`Tümü ${uyeSayisi(labda)}`)
    expect(document.querySelector('tbody .islemler button, thead input[type=checkbox]')).toBeNull()
  })

  it('designers find what was given to them, and as much of it as the tab says', async () => {
    const user = await girisYap('labtasarim')
    const [ilk, ...digerleri] = bekleyenler('D')
    // Must happen before the page opens and loads. The other orders are given to nobody, so a list
    // or a count that ignored the assignment would come out too large.
    ilk.atananTasarimciId = user.user!.id
    for (const olcu of digerleri) olcu.atananTasarimciId = null
    await sayfaAc('/lab/gelen-olculer')
    expect(satirlar()).toEqual([ilk.id])
    expect(seciliSekme()).toBe(`Tasarım ${ilk.uyeler.length}`)
  })

  it.each([
    ['labfreze', { labSubeId: 1, durum: 'N' }],
    ['labfreze', { labSubeId: 2, durum: 'C' }],
    ['sekreter', { labSubeId: null, tumlab: true }],
  ])('%s is refused the list %j', async (kim, istek) => {
    // The request goes past the page straight to the server, so the 403 shows that the server
    // itself refuses, not merely that the page offers no such tab.
    await girisYap(kim)
    await expect(istemci.post('/api/v2/lab/olcu/list', istek)).rejects.toMatchObject({ response: { status: 403 } })
  })
})

describe('loading', () => {
  it('shows the orders of the tab that was chosen last, whichever answer comes last', async () => {
    await ac('labadmin')
    let birak = () => {}
    // Set after the page has loaded, so that the request held back is the one for `Freze`.
    // `Tarama` is then answered at once, and the older answer arrives last.
    sunucu.araya('/lab/olcu/list', { bekle: new Promise<void>((coz) => (birak = coz)) })
    await tikla('Freze', '[role=tab]')
    // While the answer is awaited, the rows of the former tab must not stand under the new one.
    expect(satirlar()).toEqual([])
    await tikla('Tarama', '[role=tab]')
    birak()
    await dinlen()
    // Numbers are sorted as text here, which does no harm since both sides are sorted alike.
    expect(satirlar().sort()).toEqual(
      bekleyenler('FR')
        .map((o) => o.id)
        .sort(),
    )
  })

  it('says that a list could not be loaded, and loads it on the spot', async () => {
    // Each prepared answer serves one request: the retry below gets the store's real list.
    sunucu.araya('/lab/olcu/list', { durum: 500 })
    sunucu.araya('/lab/olcu/ozet', { durum: 500 })
    await ac('labadmin')
    expect(sayfaMetni()).toContain('Liste yüklenemedi')
    expect(sayfaMetni()).not.toContain('Bu aşamada aktif ölçü yok.')
    // A count that isn't known shows as a dash; a 0 would claim that nothing waits.
    expect(seciliSekme()).toBe('İş Kabul —')
    await tikla('Tekrar dene')
    expect(satirlar()).toHaveLength(bekleyenler('B').length)
  })
})

it('counts members also from a summary of triples, and shows the verdicts on an order that comes without any', async () => {
  // The third number of a triple is the members: `Fırın` shows 5, not 2. `Tümü` is 5 + 3 = 8, so
  // the 9 at `KK` stay out of it, and a stage that isn't named, as for `Kargo`, counts 0.
  sunucu.araya('/lab/olcu/ozet', { durum: 200, metin: '[["E1",2,5],["M",1,3],["KK",4,9]]' })
  await ac('labadmin')
  expect(sekmeler().map(temiz)).toEqual(expect.arrayContaining(['Tümü 8', 'Fırın 5', 'Kalite 9', 'Kargo 0']))
  sunucu.araya('/lab/olcu/list', { durum: 200, metin: '[{"id":7,"durum":"G"}]' })
  await tikla('Hekim Değ.', '[role=tab]')
  expect(satirlar()).toEqual([7])
})

describe('an order that its card has changed', () => {
  // An order leaves a tab whose stages no longer include its own. `Tümü` covers `E1` but not `KK`,
  // so only the second case keeps the row.
  it.each([
    ['Kazıma', 'E1', false],
    ['Tümü', 'E1', true],
    ['Tümü', 'KK', false],
  ] as const)('on the tab %s, now waiting for %s, stays: %s', async (sekme, yeni, kalir) => {
    const w = await ac('labadmin')
    await tikla(sekme, '[role=tab]')
    const [olcu] = bekleyenler('E')
    olcu.durum = yeni
    // The card's event is raised directly, without opening the card; it is what makes the page
    // look at the changed order again.
    w.findComponent(OlcuKart).vm.$emit('saved', olcu.id)
    await dinlen()
    expect(satirlar().includes(olcu.id)).toBe(kalir)
  })
})

describe('filters', () => {
  it('keep ticked orders that they hide, and stay in reach on a tab that would not offer them', async () => {
    const [ilk] = bekleyenler('N')
    // Exactly one order at `N` passes the filter, and with the next line none at `C` does, so that
    // `Freze` alone would give no reason to offer the box.
    for (const olcu of bekleyenler('N')) olcu.takipTipi = olcu === ilk ? 'AC' : null
    for (const olcu of bekleyenler('C')) Object.assign(olcu, { takipTipi: null, tip: 0, subeId: 2 })
    await ac('labadmin')
    await tikla('Kargo', '[role=tab]')
    await tikla('Tümünü Seç / Kaldır', 'input')
    const adet = satirlar().length
    // Looked up anew at each use, because the box can disappear from the page, as the last line
    // expects.
    const kutu = () => [...document.querySelectorAll('label')].find((l) => temiz(l) === 'Sadece Acil/Riskli')
    kutu()!.click()
    await dinlen()
    expect(satirlar()).toEqual([ilk.id])
    expect(sayfaMetni()).toContain(`☑ ${adet} ölçü seçildi`)

    // The filter is still on after the change of tab, so its box must stay although nothing
    // matches; once unticked, it goes.
    await tikla('Freze', '[role=tab]')
    expect(sayfaMetni()).toContain('Filtreyle eşleşen ölçü yok.')
    kutu()!.click()
    await dinlen()
    expect(satirlar()).toHaveLength(bekleyenler('C').length)
    expect(kutu()).toBeUndefined()
  })

  it('a tracking number typed in the detailed view can be taken back in the others', async () => {
    await ac('labadmin')
    const [ilk] = bekleyenler('B')
    await tikla('Detay')
    await yaz('Takip...', String(ilk.id))
    await tikla('Özet')
    expect(localStorage.velmer_lab_view_mode).toBe('ozet')
    // The filter still acts in a view whose column has no tracking number, so its box must be
    // there to empty.
    expect(satirlar()).toEqual([ilk.id])
    await yaz('Takip...', '')
    expect(satirlar()).toHaveLength(bekleyenler('B').length)
  })

  it('find orders by their number of screws', async () => {
    const [ilk] = bekleyenler('B')
    for (const olcu of bekleyenler('B')) olcu.multiUnitVidaAdet = olcu === ilk ? 3 : null
    await ac('labadmin')
    await yaz('Vida filtresi', '3')
    expect(satirlar()).toEqual([ilk.id])
  })
})

it('a press on a row opens its order; a press on a part of it that others may change does not', async () => {
  const w = await ac('labfreze')
  const kart = () => w.findComponent(OlcuKart).props('olcuId')
  const [ilk] = satirlar()
  const satir = document.querySelector(`[data-kayit="${ilk}"]`)!
  // This text sits in a cell that is edited in place; its press must not also reach the row and
  // open the card.
  bul('Yok', 'tbody span').click()
  await dinlen()
  expect(kart()).toBeUndefined()
  satir.querySelector('td')!.click()
  await dinlen()
  expect(kart()).toBe(ilk)
})

it('a press on a row that is out of date begins nothing on the stage that the order waits for by now', async () => {
  await ac('labkazima')
  // With a stage already open the row would not offer `Başla`.
  const [olcu] = bekleyenler('E').filter((o) => !acikAsama(o.asamalar))
  // The page has loaded the order at `E`; only the store knows that it has moved on.
  olcu.durum = 'E1'
  await tikla('Başla', `[data-kayit="${olcu.id}"] button`)
  expect(sayfaMetni()).toContain('Ölçünün aşaması bu arada değişmiş')
  expect(sayfaMetni()).not.toContain('İşleme Başla')
  await tikla('Kapat', '[role=dialog] button')
  // Closing the message must leave a list that agrees with the store.
  expect(satirlar()).not.toContain(olcu.id)
})
