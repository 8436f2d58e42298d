/*
 * Works the ledger, shipping-cost, block and depot screens as a user would, against an in-memory
 * server, and checks a few of their pure helpers directly. Each test gets its own server in `s`:
 * records are seeded into or read from `s.depo`, then a user logs in, then a page opens, so
 * seeding has to come before the page loads. `s.araya` makes a call that is still to come fail,
 * wait or lose its answer. Other tests skip the page and post straight to the server, to show that
 * its rules hold without the form.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import {
  alan,
  bul,
  dinlen,
  girisYap,
  istemci,
  sayfaAc,
  sayfaMetni,
  sec,
  sunucuKur,
  tikla,
  yaz,
  type Sunucu,
} from '../../../test/ekran'
import { modelIste } from '../../../server/lab/durumMakinesi'
import { useUser } from '../../shared/oturum/user'
import { useAlert } from '../../shared/pencere/useAlert'
import { gonderilmeyenler } from './depo'
import { isaretliPara, kasaAdi, odemeAdlari, turOzeti } from './muhasebe'
import type { DepoTalep, MuhasebeKayit, SepetSatiri } from './types'

/**
 * Replaced before each test, so records booked by one test don't reach the next. `void` keeps the
 * hook from returning the server; vitest would take a returned function for a clean-up.
 */
let s: Sunucu
beforeEach(() => void (s = sunucuKur()))

/**
 * A paid expense of 100 without a cash box, unless `alanlar` says otherwise; it is spread last, so
 * its fields win. It has no `labSubeId`, which is why tests that put such a line on the server add
 * one.
 */
const kayit = (alanlar: Partial<MuhasebeKayit>): MuhasebeKayit => ({
  id: 1,
  tarih: '2026-06-10',
  isGelir: false,
  miktarMutlak: 100,
  turId: 1,
  turAd: 'Diğer',
  odemeTurId: 1,
  odemeTurAd: 'Nakit',
  kasaSubeId: null,
  kasaLegacy: null,
  durum: 1,
  aciklama: '',
  ...alanlar,
})

it('does not add up an income and an expense that share a type name', () => {
  const kayitlar = [
    kayit({ miktarMutlak: 400 }),
    kayit({ isGelir: true, miktarMutlak: 1000 }),
    kayit({ turAd: 'Kira', miktarMutlak: 900, odemeTurAd: '' }),
  ]
  // `odemeAdlari` drops the empty name, so "Nakit" is the single column. The 900 of "Kira"
  // therefore counts in its total, while its cell stays 0.
  const ozet = turOzeti(kayitlar, odemeAdlari(kayitlar))
  // Income comes first whatever its size, then the expenses by falling total: 900 before 400.
  expect(ozet.map((o) => [o.kayit.isGelir, o.kayit.turAd, o.hucreler, o.toplam])).toEqual([
    [true, 'Diğer', [1000], 1000],
    [false, 'Kira', [0], 900],
    [false, 'Diğer', [400], 400],
  ])
})

// In turn: a known branch, a branch id that isn't in the list, a letter with a name, a letter
// without one, and no cash box at all.
it.each([
  [{ kasaSubeId: 2, kasaLegacy: null }, 'ŞŞL'],
  [{ kasaSubeId: 99, kasaLegacy: null }, '#99'],
  [{ kasaSubeId: null, kasaLegacy: 'S' }, 'İkinci Kasa (eski)'],
  [{ kasaSubeId: null, kasaLegacy: 'X' }, 'X'],
  [{ kasaSubeId: null, kasaLegacy: null }, ''],
])('names the cash box of %j', (kasa, ad) => {
  expect(kasaAdi(kasa, [{ id: 2, ad: 'Velmer Şişli', rumuz: 'ŞŞL' }])).toBe(ad)
})

it('signs an amount without a minus before nothing', () => {
  // 0.3 rounds to nothing and must not show as minus nothing; 12.5 is rounded to 13 first and gets
  // its sign afterwards.
  expect([0.3, 12.5].map((miktarMutlak) => isaretliPara(kayit({ miktarMutlak })))).toEqual(['0 ₺', '-13 ₺'])
})

it('books a series of lines, each once though its answer got lost', async () => {
  await girisYap('labadmin')
  await sayfaAc('/lab/muhasebe')
  // The current month is there at once.
  expect(sayfaMetni()).toMatch(/Kayıtlar [1-9]/)
  // Counted before anything is booked, so that `slice(once)` later holds just the lines of this
  // test.
  const once = s.depo.muhasebeKayitlari.length
  await yaz('Miktar', '250.5')
  // Enter submits while type and payment method are still open, so the form has to refuse and name
  // them.
  alan('Miktar').dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }))
  await dinlen()
  expect(sayfaMetni()).toContain('Miktar, tür ve ödeme şekli zorunlu')

  await sec('Tür', 'Kira')
  await sec('Ödeme Şekli', 'Nakit')
  // The server books the line, but its answer never arrives. The page has to find that out and
  // report success instead of booking again.
  s.araya('muhasebe/ekle', { kopuk: 'yanit' })
  await tikla('− Gider Ekle')
  expect(sayfaMetni()).toContain('Gider eklendi')
  // The message shows the rounded amount; the ledger keeps 250.5, as the last check shows.
  expect(sayfaMetni()).toContain('Son kayıt: -251 ₺ Kira')
  expect(document.activeElement).toBe(alan('Miktar'))
  // Only the amount is typed again: type and payment method stay chosen from the line before,
  // which makes a series quick to enter.
  await yaz('Miktar', '250.5')
  await tikla('− Gider Ekle')
  // The array has to match in length too, so a third line from a repeated request would fail here.
  expect(s.depo.muhasebeKayitlari.slice(once)).toMatchObject(
    Array(2).fill({ miktarMutlak: 250.5, tarih: '2026-06-15', labSubeId: 1, durum: 1 }),
  )
})

it.each([
  ['muhasebe', 'Miktar'],
  ['depo', 'Adet'],
])('adds a line of %s for an Enter pressed twice, and finds no fault with the emptied form', async (sayfa, ad) => {
  await girisYap('labadmin')
  await sayfaAc(`/lab/${sayfa}`)
  const enter = async () => {
    // The event has to bubble for a handler above the field to hear it.
    alan(ad).dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true, cancelable: true }))
    await dinlen()
  }
  // A depot line needs a product and a brand before Enter can add it, a ledger line its type and
  // payment method.
  if (sayfa === 'depo') await urunSec('Glaze Pasta')
  else {
    await sec('Tür', 'Kira')
    await sec('Ödeme Şekli', 'Nakit')
  }
  await yaz(ad, '3')
  await enter()
  // The second press meets a form that the first has emptied. It must neither add a line nor
  // complain about the missing amount.
  await enter()
  expect(alan(ad).value).toBe('')
  // One success and nothing else: a validation message from the second Enter would be a second
  // entry.
  expect(useAlert().toastlar.value.map((t) => t.type)).toEqual(['success'])
})

it('books on the new day what is pressed first after a night', async () => {
  await girisYap('labadmin')
  await sayfaAc('/lab/muhasebe')
  await yaz('Miktar', '10')
  await sec('Tür', 'Kira')
  await sec('Ödeme Şekli', 'Nakit')
  // The clock passes midnight after the form was filled. Its date was never touched, so the line
  // has to take the new day, not the one on which the page was opened.
  vi.setSystemTime('2026-06-16T08:00')
  await tikla('− Gider Ekle')
  expect(s.depo.muhasebeKayitlari.at(-1)).toMatchObject({ miktarMutlak: 10, tarih: '2026-06-16' })
})

it('an old cash box outlasts a correction, and what the ledger refuses is told in the dialog', async () => {
  // Emptied so that the one line put in next is the line that "Düzenle" opens and that index 0
  // reads back.
  s.depo.muhasebeKayitlari.length = 0
  s.depo.muhasebeKayitlari.push({ ...kayit({ kasaLegacy: 'A', turId: 881 }), labSubeId: 1 })
  await girisYap('labadmin')
  await sayfaAc('/lab/muhasebe')
  await tikla('Bu Ay')
  // Typed, not yet asked for: what is on the screen can still be saved.
  await yaz('Başlangıç tarihi', '2026-06-14')
  await tikla('Düzenle')
  // Zero is refused inside the dialog, which stays open: the next amount goes into the same field.
  await yaz('Miktar', '0')
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('Miktar giriniz')
  await yaz('Miktar', '75')
  await tikla('Kaydet')
  // The form has no field for the old letter, so this shows that a correction doesn't wipe it.
  expect(s.depo.muhasebeKayitlari[0]).toMatchObject({ miktarMutlak: 75, kasaLegacy: 'A' })
  expect(sayfaMetni()).toContain('Birinci Kasa (eski)')
})

it('the balance stays that of the period while a search narrows the list', async () => {
  s.depo.muhasebeKayitlari.length = 0
  // An expense of 100 and an income of 30 make a balance of -70.
  s.depo.muhasebeKayitlari.push(
    { ...kayit({ id: 1, turId: 881 }), labSubeId: 1 },
    { ...kayit({ id: 2, turId: 888, isGelir: true, miktarMutlak: 30 }), labSubeId: 1 },
  )
  await girisYap('labadmin')
  await sayfaAc('/lab/muhasebe')
  await tikla('Bu Ay')
  await yaz('Tür filtresi', 'ham')
  // The search leaves one line, and the count says so, but the balance still covers both.
  expect(sayfaMetni()).toContain('Toplam (1 kayıt)-70 ₺')
  // When the new period fails to load, the totals must show a dash, not the old sums, and the list
  // must not claim that the period is empty.
  s.araya('muhasebe/list', { durum: 500 })
  await tikla('Geçen Ay')
  expect(sayfaMetni()).toContain('TOPLAM GİDER—')
  expect(sayfaMetni()).not.toContain('Bu aralıkta kayıt yok')
})

it('takes the cargo figures of the chosen branch from the server, whatever answer comes last', async () => {
  // Amounts 100, 101 and 102; the first belongs to branch 1, the other two to branch 2.
  s.depo.subeKargoGiderler = [1, 2, 2].map((subeId, i) => ({
    id: i + 1,
    labSubeId: 1,
    tarih: '2026-06-10',
    subeId,
    miktar: 100 + i,
    aciklama: '',
  }))
  await girisYap('labadmin')
  await sayfaAc('/lab/sube-kargo')
  await tikla('Bu Ay')
  let birak = () => {}
  // Holds the next list call until `birak` is called. A promise runs its executor at once, so
  // `birak` is already the real resolver when the call goes out.
  s.araya('sube-kargo/list', { bekle: new Promise<void>((coz) => (birak = coz)) })
  const filtre = [...document.querySelectorAll('select')].find((el) => el.options[0].text === 'Tümü')!
  const subeSec = async (sira: number) => {
    // Setting the index from a script fires no event, so the change has to be dispatched by hand.
    filtre.selectedIndex = sira
    filtre.dispatchEvent(new Event('change', { bubbles: true }))
    await dinlen()
  }
  // The request for this choice is the one held back. The second choice is answered first, and the
  // release then makes the older answer arrive last.
  await subeSec(1)
  await subeSec(2)
  birak()
  await dinlen()
  // 101 + 102 = 203, and half of it, 101.5, is shown as 102. Figures of the late answer would give
  // one line of 100.
  expect(sayfaMetni()).toMatch(/Kayıt2.*Toplam203 ₺.*Ortalama102 ₺/)

  // The filter above the list doesn't fill in the branch of the entry form, so adding still asks
  // for one.
  await tikla('+ Ekle')
  expect(sayfaMetni()).toContain('Şube seçiniz')
})

/**
 * `no` is taken from the quantity, so two lines of the same quantity are equal in every field yet
 * remain separate objects.
 */
const satir = (adet: number): SepetSatiri => ({
  no: adet,
  talepTarihi: '2026-06-15',
  cinsId: 1,
  cinsAd: 'Alçı',
  markaId: 2,
  markaAd: 'Kayra',
  adet,
  aciklama: '',
})
it('looks for as many requests as there are equal lines', () => {
  // Shaped like a server answer: the day carries a time and the empty note is null. Both have to
  // count as equal to the basket's plain day and empty text.
  const talep = { ...satir(3), talepTarihi: '2026-06-15T00:00:00', talepAciklama: null } as unknown as DepoTalep
  const [a, b, c] = [satir(3), satir(3), satir(5)]
  // One request covers one of the two equal lines. The pair can't be told apart by `toEqual`, so
  // what counts is that one 3 and the 5 are left.
  expect(gonderilmeyenler([a, b, c], [talep])).toEqual([b, c])
})

/**
 * Chooses a product by typing into the box and clicking the suggestion, then takes the brand at
 * index 1. The short wait lets the suggestions settle before the click.
 */
async function urunSec(cins: string) {
  const kutu = alan('Ürün Tipi')
  kutu.dispatchEvent(new Event('focus'))
  await yaz('Ürün Tipi', cins)
  await new Promise((coz) => setTimeout(coz, 10))
  await dinlen()
  await tikla(cins, 'li')
  alan<HTMLSelectElement>('Marka').selectedIndex = 1
  alan('Marka').dispatchEvent(new Event('change', { bubbles: true }))
}
/**
 * Puts one line into the basket without sending it; the depot page has to be open.
 */
async function sepeteKoy(cins: string, adet: string) {
  await urunSec(cins)
  await yaz('Adet', adet)
  await tikla('Sepete Ekle')
}
it('sends the basket once, and after a lost answer only what is not there yet', async () => {
  await girisYap('labadmin')
  const { w } = await sayfaAc('/lab/depo')
  const once = s.depo.depoTalepler.length
  // Two equal lines on purpose: matching by content alone could take one arrived request for both.
  await sepeteKoy('Glaze Pasta', '2')
  await sepeteKoy('Glaze Pasta', '2')
  // The connection is gone for good: neither the answer nor the list arrives.
  s.araya('talep-ekle', { kopuk: 'yanit' })
  // Sending reads the list first, to note which requests are already there, and this empty entry
  // lets that read pass. The next entry breaks the read that would tell whether the lines arrived.
  s.araya('depo/list', {})
  s.araya('depo/list', { kopuk: true })
  await tikla('Talepleri Gönder (2)')
  expect(sayfaMetni()).toContain('henüz belli değil')
  // The page is left, and opened again.
  w.unmount()
  // The doubtful basket comes back with the page, so one more line makes three.
  await sayfaAc('/lab/depo')
  await sepeteKoy('Fırın Tepsisi', '1')
  await tikla('Talepleri Gönder (3)')
  expect(sayfaMetni()).toContain('3 talep gönderildi')
  // The first two had arrived although their answer was lost. The second sending finds them and
  // posts only the third, while the message counts all three.
  expect(s.depo.depoTalepler.slice(once).map((t) => [t.cinsAd, t.adet])).toEqual([
    ['Glaze Pasta', 2],
    ['Glaze Pasta', 2],
    ['Fırın Tepsisi', 1],
  ])
  expect(sayfaMetni()).toMatch(/Talepler .*Fırın Tepsisi/)
})

it('puts the chosen product back into the box when nothing else was chosen', async () => {
  await girisYap('labadmin')
  await sayfaAc('/lab/depo')
  await sepeteKoy('Glaze Pasta', '2')
  alan('Ürün Tipi').dispatchEvent(new Event('focus'))
  // Typed over the chosen product without picking a suggestion; leaving the box has to bring the
  // chosen name back.
  await yaz('Ürün Tipi', 'fırın')
  alan('Ürün Tipi').dispatchEvent(new Event('blur'))
  await dinlen()
  expect(alan('Ürün Tipi').value).toBe('Glaze Pasta')
})

it('receives what the depot has sent; only managers correct and delete', async () => {
  await girisYap('labfreze')
  await sayfaAc('/lab/depo')
  await tikla('Talep Listesi')
  await tikla('Bu Ay')
  // Requests of laboratory 1 in the state that "Teslim Al" ends, counted afresh at each call.
  const yolda = () => s.depo.depoTalepler.filter((t) => t.labSubeId === 1 && t.durum === 'B').length
  const once = yolda()
  await yaz('Başlangıç tarihi', '2026-06-15')
  await tikla('Teslim Al')
  await tikla('Tamam')
  expect(yolda()).toBe(once - 1)
  // `bul` throws when it finds no such button, so this says that the user isn't offered a
  // deletion.
  expect(() => bul('Sil')).toThrow()
})

it.each([
  ['labfreze', 'muhasebe/list', {}, 403],
  ['labadmin', 'muhasebe/1/sil', {}, 404],
  ['labadmin', 'muhasebe/ekle', { isGelir: true, miktar: 5, turId: 881, odemeTurId: 1 }, 400],
  ['labadmin', 'sube-kargo/ekle', { subeId: 1, miktar: -5 }, 400],
  ['labadmin', 'depo/talep-ekle', { labSubeId: 2, talepler: [{}] }, 403],
  ['labadmin', 'depo/talep-ekle', { labSubeId: 1, talepler: [null] }, 400],
  ['labkalite', 'model/list', { basTarih: '2026-06-01', bitTarih: '2026-06-30' }, 403],
  ['labkalite', 'depo/1/teslim-al', {}, 403],
  ['mudur', 'depo/list', { basTarih: '2026-06-01', bitTarih: '2026-06-30' }, 403],
])('%s asking for %s with %j is refused', async (kullanici, yol, govde, durum) => {
  await girisYap(kullanici)
  // Every status counts as success for the client, so a refusal comes back as an answer to compare
  // instead of being thrown.
  const yanit = await istemci.post(`/api/v2/lab/${yol}`, govde, { validateStatus: () => true })
  expect([yanit.status, typeof yanit.data]).toEqual([durum, 'string'])
})

it.each([
  ['muhasebe', { isGelir: false, miktar: 5, turId: 881, odemeTurId: 1 }, 'tarih'],
  ['sube-kargo', { subeId: 1, miktar: 5 }, 'tarih'],
  ['blok', { lotNo: 'L1', marka: 'UPCERA', durum: 'A' }, 'alimTarihi'],
  ['depo', { cinsId: 0, markaId: 0, adet: 1 }, 'talepTarihi'],
])('takes no day into %s that a slip has moved', async (yol, kayit, alan) => {
  // Inside this test `kayit` and `alan` are the row's body and the name of its date field; they
  // hide the helpers of the same names.
  await girisYap('labadmin')
  // Kind and brand have to belong together, so the zeros in the depot row are replaced by those of
  // a real brand.
  const [marka] = s.depo.depoMarkalar
  const dene = async (gun: string) => {
    const tekil = { ...kayit, [alan]: gun }
    const govde =
      yol === 'depo' ? { labSubeId: 1, talepler: [{ ...tekil, cinsId: marka.cinsId, markaId: marka.id }] } : tekil
    const adres = `/api/v2/lab/${yol}/${yol === 'depo' ? 'talep-ekle' : 'ekle'}`
    return (await istemci.post(adres, govde, { validateStatus: () => true })).status
  }
  // A day decades ahead or a century back is refused, yesterday is taken; apart from the day the
  // bodies are the same.
  expect([await dene('2062-06-15'), await dene('1926-06-15'), await dene('2026-06-14')]).toEqual([400, 400, 200])
})

it('tells a slip of the year in the form, and what the server says to it', async () => {
  await girisYap('labadmin')
  await sayfaAc('/lab/sube-kargo')
  await yaz('Tarih', '2062-06-15')
  expect(alan('Tarih').getAttribute('aria-invalid')).toBe('true')
  await sec('Şube', s.depo.subeler[0].ad)
  await yaz('Miktar', '120')
  const once = s.depo.subeKargoGiderler.length
  await tikla('+ Ekle')
  expect(useAlert().toastlar.value.map((t) => t.msg)).toEqual(['Tarih bugünden sonra olamaz.'])
  await yaz('Tarih', '2026-06-12')
  await tikla('+ Ekle')
  // Just one new line: the press with the wrong year has booked nothing.
  expect(s.depo.subeKargoGiderler.slice(once)).toMatchObject([{ tarih: '2026-06-12', miktar: 120 }])
  // The new start lies after the line just booked, but hasn't been asked for, so that line is
  // still listed and can be corrected.
  await yaz('Başlangıç tarihi', '2026-06-15')
  await tikla('Düzenle')
  await yaz('Miktar', '777')
  await tikla('Güncelle')
  expect(s.depo.subeKargoGiderler.filter(({ miktar }) => miktar === 777)).toHaveLength(1)
})

it('books a bill before its day while it is unpaid, and has it paid on a day that has come', async () => {
  await girisYap('labadmin')
  await sayfaAc('/lab/muhasebe')
  const hatali = () => alan('Tarih').getAttribute('aria-invalid') === 'true'
  await yaz('Tarih', '2026-07-20')
  expect(hatali()).toBe(true)
  // The same day turns valid once the line counts as unpaid, since the day is judged together with
  // the payment state.
  await tikla('Ödenmedi')
  expect(hatali()).toBe(false)
  await yaz('Miktar', '900')
  await sec('Tür', 'Kira')
  await sec('Ödeme Şekli', 'Nakit')
  await tikla('− Gider Ekle')
  const fatura = s.depo.muhasebeKayitlari.at(-1)!
  expect(fatura).toMatchObject({ tarih: '2026-07-20', miktarMutlak: 900, durum: 0 })

  const yanitlar = []
  // In turn: a due day two years off, paid on a day still to come, a later due day while unpaid,
  // and paid today.
  for (const ek of [
    { tarih: '2028-07-20' },
    { durum: 1 },
    { tarih: '2026-08-20' },
    { durum: 1, tarih: '2026-06-15' },
  ]) {
    // Stored lines hold `miktarMutlak`, but the request takes the amount as `miktar`, so it is
    // added by hand.
    const govde = { ...fatura, miktar: 900, ...ek }
    const adres = `/api/v2/lab/muhasebe/${fatura.id}/guncelle`
    yanitlar.push((await istemci.post(adres, govde, { validateStatus: () => true })).status)
  }
  expect(yanitlar).toEqual([400, 400, 200, 200])
})

it.each([
  ['muhasebe/list', {}],
  ['sube-kargo/list', {}],
  ['model/list', {}],
  ['blok/list', { basTarih: undefined, bitTarih: undefined }],
  ['blok/analiz', {}],
  ['olcu/ozet', {}],
  ['akis/bekleyen', { limit: 999 }],
])('%s answers for the laboratory that is asked for, without one for both', async (yol, ek) => {
  // Gives each laboratory a model request, without which the count of `model/list` might be zero
  // for one of them.
  for (const labSubeId of [1, 2])
    modelIste(
      s.depo,
      s.depo.olculer.find((o) => o.labSubeId === labSubeId && o.modelExist !== 1)!,
      'Alt çene',
    )
  await girisYap('labmanager')
  // Counts orders where a row sums up several in `olcuSayisi`, and rows elsewhere, so that both
  // kinds of answer can be added up and compared.
  const adet = async (labSubeId?: number) => {
    const govde = { basTarih: '2025-01-01', bitTarih: '2026-06-15', labSubeId, ...ek }
    const { data } = await istemci.post(`/api/v2/lab/${yol}`, govde)
    const satirlar: { olcuSayisi?: number }[] = data.items ?? data
    return satirlar.reduce((toplam, satir) => toplam + (satir.olcuSayisi ?? 1), 0)
  }
  const [merkez, anadolu] = [await adet(1), await adet(2)]
  // Both counts have to be above zero, or the sum would prove nothing about the two being kept
  // apart.
  expect([merkez > 0, anadolu > 0, await adet()]).toEqual([true, true, merkez + anadolu])
  await girisYap('labadmin')
  await expect(adet(2)).rejects.toMatchObject({ response: { status: 403 } })
})

it('shows the chosen laboratory alone, and the other one at once when it is chosen', async () => {
  s.depo.muhasebeKayitlari = [1, 2].map((labSubeId) => ({
    ...kayit({ id: labSubeId, turId: 881, aciklama: `Lab ${labSubeId}` }),
    labSubeId,
  }))
  // The laboratory chosen earlier is remembered in the browser, so it has to be stored before the
  // login.
  localStorage.setItem('velmer_lab_sube_id', '1')
  await girisYap('labmanager')
  await sayfaAc('/lab/muhasebe')
  expect(sayfaMetni()).toMatch(/1 \/ 1 kayıt.*Lab 1/)
  // The other laboratory's list fails to load. The old lines must vanish all the same, or they
  // would stand under the wrong name.
  s.araya('muhasebe/list', { durum: 500 })
  await sec('Laboratuvar', 'Velmer Lab Anadolu')
  expect(sayfaMetni()).not.toContain('Lab 1')
  await tikla('Tekrar dene')
  expect(sayfaMetni()).toMatch(/1 \/ 1 kayıt.*Lab 2/)
  // Also while the period is half typed.
  await yaz('Başlangıç tarihi', '')
  await sec('Laboratuvar', 'Velmer Lab Merkez')
  expect(sayfaMetni()).not.toContain('Lab 2')
})

it.each([
  ['/lab/muhasebe', 'Not'],
  ['/lab/sube-kargo', 'Miktar'],
  ['/lab/blok', 'Lot No'],
  ['/lab/depo', 'Not'],
])('%s keeps a half-filled entry for the laboratory that it was begun at', async (yol, ad) => {
  await girisYap('labmanager')
  // Gives the user the first laboratory as their own, so the entry is begun at a known place.
  useUser().user!.labSube = useUser().user!.labSubeList![0]
  await sayfaAc(yol)
  await yaz(ad, '7')
  await sec('Laboratuvar', 'Velmer Lab Anadolu')
  // The other laboratory starts with an empty form; the 7 is kept aside, not carried over.
  expect(alan(ad).value).toBe('')
  await sec('Laboratuvar', 'Velmer Lab Merkez')
  expect(alan(ad).value).toBe('7')
})

it('keeps the other laboratory’s ledger closed', async () => {
  await girisYap('labadmin')
  const oteki = s.depo.muhasebeKayitlari.find((k) => k.labSubeId === 2)!
  const donem = { basTarih: '2026-01-01', bitTarih: '2026-06-30' }
  // No laboratory is named in the request, and the answer must still leave out the other one's
  // line.
  const { data } = await istemci.post('/api/v2/lab/muhasebe/list', donem)
  expect(data.some((k: MuhasebeKayit) => k.id === oteki.id)).toBe(false)
  // Knowing the id isn't enough: the deletion is refused as well.
  const { status } = await istemci.post(`/api/v2/lab/muhasebe/${oteki.id}/sil`, {}, { validateStatus: () => true })
  expect(status).toBe(403)
})
