/*
 * Drives a patient's payments tab through the real screen against a fake server whose store and
 * request log can be read: new payments, stored ones, and online links. The server is built anew
 * before each test, then `ac` signs in and opens the tab, `doldur` types a payment, and the checks
 * compare the page text with the store. Faults are queued with `s.araya` just before the click
 * that should meet them, so their order has to follow the order of the requests. Rows put in by
 * `odenmis`, or changed in the store, play another user or a late server.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { alan, bul, dinlen, girisYap, sayfaAc, sayfaMetni, SIMDI, sunucuKur, tikla, yaz } from '../../../test/ekran'
import type { Ekran, Sunucu } from '../../../test/ekran'
import { hastaBorcu } from '../../../server/payments/borc'
import { acikApi } from '../../shared/api'
import { useAlert } from '../../shared/pencere/useAlert'

/** Owes 27.000 ₺, all of the kind "Normal", and has paid nothing. */
const HASTA = 1004
const NAKIT = '1'
const KREDI = '2'
const SANAL = '4'
const ONLINE = '5'

let s: Sunucu
let ekran: Ekran
// `void` keeps the new server from being the hook's return value; Vitest would run a returned
// function as a teardown.
beforeEach(() => void (s = sunucuKur()))

/**
 * What the first load should show must be in the store before this call; what is put there
 * afterwards is news to the open tab.
 */
async function ac(kullanici = 'mudur', hastaId = HASTA) {
  await girisYap(kullanici, 1)
  ekran = await sayfaAc(`/klinik/hasta/${hastaId}`)
  await tikla('Ödeme', '[role=tab]')
}
/**
 * A function, since `s` is replaced before each test. The patient needs a treatment in the store,
 * or the lookup fails.
 */
const doktorId = () => s.depo.tedaviler.find((t) => t.hastaId === HASTA)!.doktorId
const odemeler = () => s.depo.odemeler.filter((o) => o.hastaId === HASTA)
/**
 * Counts attempts, not successes: a request that was answered with 504 is in the log too.
 */
const istekSayisi = (yol: string) => s.istekler.filter((i) => i.includes(yol)).length

/**
 * Leaves the number of instalments alone, so a test that pays by `SANAL` has to choose it
 * afterwards.
 */
async function doldur(turId: string, miktar: number, tip = '2') {
  await yaz('Hekim', String(doktorId()))
  await yaz('Tedavi Tipi', tip)
  await yaz('Ödeme Türü', turId)
  await yaz('Miktar', String(miktar))
}
/** A payment that is on the books before the tab opens. */
function odenmis(ek: Partial<(typeof s.depo.odemeler)[number]> = {}) {
  // `miktar` is what the clinic keeps: the patient paid 1808 + 192 = 2000. Today's rate for 3
  // instalments would give floor(2000 × 9.76 / 100) = 195, so a commission that was worked out
  // again would show.
  const odeme = {
    id: s.depo.yeniId(),
    hastaId: HASTA,
    odemeTarihi: '2026-06-01',
    doktorId: doktorId(),
    miktar: 1808,
    kesintiMiktar: 192,
    odemeTurId: Number(SANAL),
    tedaviTip: 2 as const,
    taksitSayisi: 3,
    aciklama: '',
    odemePlaniDetayId: null,
    blokajda: false,
    blokeCozulmeTarihi: null,
    ...ek,
  }
  // The stored object itself is returned. A test can change it as somebody else would, and sees in
  // it what the server has written.
  s.depo.odemeler.push(odeme)
  return odeme
}

describe('a new payment', () => {
  it('by card is asked about with all its figures, and sent once', async () => {
    await ac()
    await doldur(KREDI, 1000)
    // 1000 × 3.74 / 100 = 37.4, rounded down to 37, which leaves 963.
    expect(sayfaMetni()).toContain('Kesinti Oranı:%3.74Banka Kesintisi:37 ₺Kliniğe Kalacak:963 ₺')
    const dugme = bul('Ekle')
    // Nothing is awaited between the two clicks, so the second one comes before the page has had
    // time to redraw.
    dugme.click()
    dugme.click()
    await dinlen()
    expect(sayfaMetni()).toContain(
      'Ödeme Normal olarak kaydedilecektir. Kesinti Miktarı: 37 ₺ Hastadan Alınacak Ücret: 1.000 ₺ Kliniğe Kalacak: 963 ₺',
    )
    // Refusing the question must leave the store empty and the typed amount in place.
    await tikla('Vazgec')
    expect(odemeler()).toEqual([])
    expect(alan('Miktar').value).toBe('1000')

    await tikla('Ekle')
    await tikla('Kaydet')
    // `toMatchObject` also compares the length of an array, so a second payment would fail here.
    expect(odemeler()).toMatchObject([
      { miktar: 963, kesintiMiktar: 37, taksitSayisi: null, odemeTarihi: '2026-06-15' },
    ])
    expect(istekSayisi('odeme-ekle')).toBe(1)
    // The debt falls by the 1,000 that the patient paid, not by the 963 that the clinic keeps:
    // 27,000 − 1,000 = 26,000.
    expect(sayfaMetni()).toContain('Kalan Borç:26.000 ₺')
    // The next one can be typed at once.
    expect([alan('Miktar').value, document.activeElement]).toEqual(['', alan('Hekim')])
    // The second half of a double click finds the emptied form.
    bul('Ekle').dispatchEvent(new MouseEvent('click', { detail: 2, bubbles: true, cancelable: true }))
    await dinlen()
    expect([sayfaMetni().includes('Hekim seçiniz'), alan('Hekim').getAttribute('aria-invalid')]).toEqual([
      false,
      'false',
    ])
  })

  it('whose answer got lost is not taken a second time', async () => {
    await ac()
    await doldur(NAKIT, 1000)
    // With `'yanit'` the server does its work and just the answer is lost; with `true`, as used
    // further down, the payment isn't stored either.
    s.araya('odeme-ekle', { kopuk: 'yanit' })
    // The list is read before the payment is sent, and can't be read after it.
    s.araya('/odeme-list', {})
    s.araya('/odeme-list', { kopuk: true })
    await tikla('Ekle')
    expect(sayfaMetni()).toContain('henüz belli değil')
    // Still no connection: nothing is sent while nobody knows.
    s.araya('/odeme-list', { kopuk: true })
    await tikla('Ekle')
    // The click before this one failed to read the list and sent nothing. Now the list can be
    // read, shows the payment, and the form is settled without another request.
    await tikla('Ekle')
    expect(sayfaMetni()).toContain('kaydedilmiş, bir daha gönderilmedi')
    expect(sayfaMetni()).not.toContain('Ödeme eklendi')
    expect(odemeler()).toHaveLength(1)

    await doldur(NAKIT, 1000)
    s.araya('odeme-ekle', { kopuk: true })
    await tikla('Ekle')
    expect(sayfaMetni()).toContain('henüz belli değil')
    // An equal payment of 1,000 from the first round is already listed. It must not be taken for
    // this attempt, which the server never stored, so here the payment has to be sent again.
    await tikla('Ekle')
    expect(odemeler()).toHaveLength(2)

    await doldur(NAKIT, 3000)
    s.araya('odeme-ekle', { durum: 504 })
    await tikla('Ekle')
    expect(sayfaMetni()).toContain('henüz belli değil')
    // The server finishes after the gateway has given up.
    odenmis({ odemeTarihi: '2026-06-15', odemeTurId: Number(NAKIT), miktar: 3000, kesintiMiktar: 0 })
    await tikla('Ekle')
    expect([odemeler().length, alan('Miktar').value]).toEqual([3, ''])
  })

  it('that the list shows after a lost answer is told of, and an equal one is then a second payment', async () => {
    await ac()
    await doldur(NAKIT, 1000)
    s.araya('odeme-ekle', { durum: 504 })
    await tikla('Ekle')
    // The server finishes after the gateway has given up.
    odenmis({ odemeTarihi: '2026-06-15', odemeTurId: Number(NAKIT), miktar: 1000, kesintiMiktar: 0 })
    // Leaving the tab and coming back is enough to have the open attempt looked up; `Ekle` isn't
    // pressed for it.
    await tikla('Bilgiler', '[role=tab]')
    await tikla('Ödeme', '[role=tab]')
    expect(sayfaMetni()).toContain('Sonucu belli olmayan son gönderiminiz (15.06.2026 · 1.000 ₺) kaydedilmiş.')
    expect([alan('Miktar').value, odemeler().length]).toEqual(['', 1])
    await doldur(NAKIT, 1000)
    await tikla('Ekle')
    // The same figures typed again are a new payment once the lost one is accounted for: two
    // requests, two rows.
    expect([odemeler().length, istekSayisi('odeme-ekle')]).toEqual([2, 2])
  })

  it('of which nobody knows whether it was stored stays typed when the page is left', async () => {
    await ac()
    await doldur(SANAL, 3000)
    await yaz('Taksit Sayısı', '3')
    s.araya('odeme-ekle', { durum: 504 })
    await tikla('Ekle')
    await tikla('Kaydet')
    // Takes the whole page down and opens it anew, so that what was typed can't survive in the
    // mounted components.
    const donus = async () => {
      ekran.w.unmount()
      await ac()
      return alan('Miktar').value
    }
    // The array is filled from left to right: `donus` has reopened the page before the instalments
    // are read from it.
    expect([await donus(), alan('Taksit Sayısı').value]).toEqual(['3000', '3'])
    // The server finishes after the gateway has given up.
    odenmis({ odemeTarihi: '2026-06-15', miktar: 2708, kesintiMiktar: 292 })
    // The late row fits the attempt: 3000 × 9.76 / 100 = 292.8, so 292 is kept back and 2708
    // remains. Once it is found, the typed form is dropped.
    expect(await donus()).toBe('')
    expect([odemeler().length, istekSayisi('odeme-ekle')]).toEqual([1, 1])
  })

  it('on the virtual terminal needs the number of instalments, which goes with the method', async () => {
    await ac()
    await doldur(SANAL, 1000)
    await tikla('Ekle')
    expect(sayfaMetni()).toContain('Taksit sayısı seçiniz')
    await yaz('Taksit Sayısı', '9')
    await yaz('Ödeme Türü', NAKIT)
    expect(sayfaMetni()).not.toContain('Kesinti Oranı')
    await yaz('Ödeme Türü', SANAL)
    // Going to cash and back must not bring the 9 instalments back, or a commission would be taken
    // on a number nobody chose this time.
    expect(alan<HTMLSelectElement>('Taksit Sayısı').selectedIndex).toBe(0)
    await yaz('Taksit Sayısı', '3')
    await tikla('Ekle')
    await tikla('Kaydet')
    // 1000 × 9.76 / 100 = 97.6, rounded down to 97; 903 is left for the clinic.
    expect(odemeler()).toMatchObject([{ miktar: 903, kesintiMiktar: 97, taksitSayisi: 3 }])
  })

  it('may pay off its kind of debt, but no lira more', async () => {
    await ac()
    await doldur(NAKIT, 27001)
    await tikla('Ekle')
    expect(sayfaMetni()).toContain('Normal kalan borcu 27.000 ₺, ödeme miktarı (27.001 ₺) bunu aşıyor')
    // A single lira is too much for a kind that owes nothing, however much is owed for another
    // kind.
    await yaz('Tedavi Tipi', '1')
    await yaz('Miktar', '1')
    await tikla('Ekle')
    expect(sayfaMetni()).toContain('İmplant kalan borcu 0 ₺')
    // Both refusals must come before the request; the server isn't asked to sort them out.
    expect(istekSayisi('odeme-ekle')).toBe(0)
    // Exactly the remaining debt fits: 27,000 − 27,000 = 0 stays below the 0.005 from which
    // `tipAsimi` speaks of too much.
    await doldur(NAKIT, 27000)
    await tikla('Ekle')
    expect(hastaBorcu(s.depo, HASTA).kalan).toBe(0)
  })

  it('whose answer got lost keeps the form, and is looked for before it is sent again', async () => {
    await ac('sekreter')
    await doldur(NAKIT, 5000)
    s.araya('odeme-ekle', { kopuk: true })
    await tikla('Ekle')
    expect(sayfaMetni()).toContain('henüz belli değil')
    expect(alan('Miktar').value).toBe('5000')

    // Whether the first attempt was stored can't be known now, so nothing is sent.
    s.araya('/odeme-list', { durum: 500 })
    await tikla('Ekle')
    expect(sayfaMetni()).toContain('kayıt gönderilmedi')
    expect(odemeler()).toHaveLength(0)

    // One click covers the whole recovery: the list shows that the first attempt wasn't stored,
    // the payment is sent, its answer gets lost, and the list read afterwards proves that it has
    // arrived.
    s.araya('odeme-ekle', { kopuk: 'yanit' })
    await tikla('Ekle')
    expect([odemeler().length, alan('Miktar').value]).toEqual([1, ''])
  })

  it('that was stored is a success even if the reload fails', async () => {
    await ac('sekreter')
    await doldur(NAKIT, 5000)
    // The empty entry uses up the read that comes before the payment, so that the 500 meets the
    // reload after it.
    s.araya('/odeme-list', {})
    s.araya('/odeme-list', { durum: 500 })
    await tikla('Ekle')
    expect(odemeler()).toHaveLength(1)
    expect(alan('Miktar').value).toBe('')
    // Comparing the whole list of messages also rules out an error message beside the success.
    expect(useAlert().toastlar.value.map((t) => t.msg)).toEqual(['Ödeme eklendi'])
    expect(sayfaMetni()).toContain('Liste güncel değil: Odeme listesi yuklenemedi')
    // Waits in real time, as a dialog that opens with a delay would otherwise pass unnoticed.
    await new Promise((coz) => setTimeout(coz, 350))
    // On old figures nobody is made to complete a plan.
    expect(sayfaMetni()).not.toContain('Otomatik Taksit Planı')
    await tikla('Tekrar dene')
    expect(sayfaMetni()).toContain('Kalan Borç:22.000 ₺')
  })

  it.each(['/odeme-list', '/planlanan-odeme-list'])(
    'leaves no plan too large while %s is still on its way',
    async (gec) => {
      await ac('sekreter', 1005)
      const kalan = sayfaMetni().match(/Plan Kalan: [\d.]+ ₺ = Borç/)?.[0]
      // `doldur` would enter the doctor of patient 1004, so the fields are filled by hand for
      // 1005.
      await yaz('Hekim', String(s.depo.tedaviler.find((t) => t.hastaId === 1005)!.doktorId))
      await yaz('Tedavi Tipi', '2')
      await yaz('Ödeme Türü', NAKIT)
      await yaz('Miktar', '1500')
      // The promise below runs its callback at once, so `gelsin` is the real release by the time
      // it is called.
      let gelsin = () => {}
      // The payments are also read before the write.
      if (gec === '/odeme-list') s.araya(gec, {})
      s.araya(gec, { bekle: new Promise<void>((coz) => (gelsin = coz)) })
      await tikla('Ekle')
      expect(s.depo.odemeler.at(-1)).toMatchObject({ hastaId: 1005, miktar: 1500 })
      // One list already knows the payment and the other doesn't. `fark` keeps its earlier value
      // while either of them loads, so no difference may be reported in between.
      expect(sayfaMetni()).not.toMatch(/Plan (fazla|eksik)/)
      gelsin()
      await dinlen()
      expect(sayfaMetni()).not.toMatch(/Plan (fazla|eksik)/)
      // The figure must have moved in the end; otherwise the checks above would also pass on a
      // page that never reloaded.
      expect(sayfaMetni().match(/Plan Kalan: [\d.]+ ₺ = Borç/)?.[0]).not.toBe(kalan)
    },
  )

  it('is measured against the debt as it is at that moment', async () => {
    await ac()
    await doldur(NAKIT, 20000)
    // Stored after the tab has loaded, so the page still shows 27,000 when 17,000 is left. The
    // check has to read the debt again before it compares.
    odenmis({ miktar: 10000, kesintiMiktar: 0 })
    await tikla('Ekle')
    expect(sayfaMetni()).toContain('Normal kalan borcu 17.000 ₺, ödeme miktarı (20.000 ₺) bunu aşıyor')
    expect(alan('Miktar').getAttribute('aria-invalid')).toBe('true')
    expect(istekSayisi('odeme-ekle')).toBe(0)
  })
})

it('figures that could not be loaded are no debt of 0, and can be tried again', async () => {
  // The slash matters: `planlanan-odeme-list` ends in the same words and has a fault of its own.
  s.araya(`${HASTA}/odeme-list`, { durum: 500 })
  // A web page in place of the data must count as a failed load, although its status is 200.
  s.araya('planlanan-odeme-list', { durum: 200, metin: '<!doctype html><title>Giriş</title>' })
  await ac()
  expect(sayfaMetni()).toContain('Odeme listesi yuklenemedi')
  expect(sayfaMetni()).toContain('Ödeme planı yüklenemedi')
  // `\b` lets amounts such as 27.000 ₺ pass, since their last zero doesn't begin a number.
  expect(sayfaMetni()).not.toMatch(/\b0 ₺|Henüz ödeme kaydı yok|Planlanan ödeme yok|Ödeme Ekle/)
  // Two lists have failed, so it takes two retries.
  await tikla('Tekrar dene')
  await tikla('Tekrar dene')
  expect(sayfaMetni()).toContain('Kalan Borç:27.000 ₺')
  expect(sayfaMetni()).toContain('Planlanan ödeme yok.')
})

describe('a stored payment', () => {
  it('keeps amount, commission and instalments when only its note is edited', async () => {
    const odeme = odenmis()
    await ac()
    await tikla('Düzenle')
    await yaz('Açıklama', 'Eşi ödedi')
    // Meanwhile somebody corrects the day in another window.
    odeme.odemeTarihi = '2026-05-30'
    s.araya('/guncelle', { kopuk: 'yanit' })
    alan('Açıklama').dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }))
    await dinlen()
    // The note is written, while the day that was corrected elsewhere stays: a save must not send
    // back old values of fields that weren't touched.
    expect(odeme).toMatchObject({
      aciklama: 'Eşi ödedi',
      odemeTarihi: '2026-05-30',
      miktar: 1808,
      kesintiMiktar: 192,
      taksitSayisi: 3,
    })
    // The answer got lost, the change did not.
    expect(useAlert().toastlar.value.map((t) => t.msg)).toEqual(['Ödeme güncellendi'])
  })

  it('takes an edited amount without commission, and a kind only if that still owes so much', async () => {
    const odeme = odenmis()
    await ac()
    await tikla('Düzenle')
    await yaz('Tedavi Tip', '1')
    await tikla('Kaydet')
    // What counts against the debt is what the patient paid, 1808 + 192 = 2,000, not the stored
    // 1808.
    expect(sayfaMetni()).toContain('İmplant kalan borcu 0 ₺, ödeme miktarı (2.000 ₺) bunu aşıyor')
    await yaz('Tedavi Tip', '2')
    // A payment that keeps its kind isn't measured against the debt.
    await yaz('Ödeme Miktarı', '30000')
    await tikla('Kaydet')
    expect(odeme).toMatchObject({ miktar: 30000, kesintiMiktar: 0, tedaviTip: 2 })
    expect(sayfaMetni()).toContain('Ödeme güncellendi')

    await tikla('Düzenle')
    await yaz('Ödeme Miktarı', '4000')
    // Two people correct the same figure: neither is overwritten unseen.
    odeme.miktar = 5000
    // The form was opened on 30,000, holds 4,000, and the store now says 5,000. As all three
    // differ, the save is refused and the newer amount is shown.
    await tikla('Kaydet')
    expect(sayfaMetni()).toContain('Ödeme Miktarı: ₺5.000')
    expect(odeme.miktar).toBe(5000)
  })

  it('is deleted after a question, by managers', async () => {
    odenmis()
    await ac()
    await tikla('Sil', '[title=Sil]')
    expect(sayfaMetni()).toContain('1.808 ₺ tutarındaki ödeme silinecek. Emin misiniz?')
    // The row and the question both have a button `Sil`; the selector picks the one in the
    // question.
    await tikla('Sil', 'footer button')
    expect(odemeler()).toEqual([])
    expect(sayfaMetni()).toContain('Henüz ödeme kaydı yok.')
  })

  it('whose deletion is answered late counts as deleted', async () => {
    const odeme = odenmis()
    await ac()
    await tikla('Sil', '[title=Sil]')
    s.araya('/sil', { durum: 504 })
    await tikla('Sil', 'footer button')
    expect(sayfaMetni()).toContain('henüz belli değil')
    await tikla('Sil', '[title=Sil]')
    // The first attempt works while the question stands for the second time; the server then knows no such payment.
    s.depo.odemeler.splice(s.depo.odemeler.indexOf(odeme), 1)
    // Being told that there is no such payment is what the user wanted, so it has to read as
    // success.
    await tikla('Sil', 'footer button')
    expect(sayfaMetni()).toContain('Ödeme silindi')
    expect(sayfaMetni()).not.toContain('Ödeme bulunamadı')
  })

  it('shows what it is booked against, and that its money is still on the way', async () => {
    // No plan line has this id, so `bagliPlan` falls back to the bare number.
    odenmis({ odemePlaniDetayId: 77, blokajda: true })
    odenmis({ blokajda: true, blokeCozulmeTarihi: '2026-06-22', kesintiMiktar: 0 })
    await ac('doktor')
    expect(sayfaMetni()).toContain('#77')
    expect(sayfaMetni()).toContain('⏳ Blokede · 22.06.2026')
    expect(sayfaMetni()).toContain('— Plan Dışı —')
    // Doctors only read.
    expect(sayfaMetni()).not.toContain('Ödeme Ekle')
    expect(document.querySelector('[title=Düzenle]')).toBeNull()
  })
})

describe('an online payment link', () => {
  it('is shown until the patient has paid, then books the payment', async () => {
    await ac()
    // Faked only after the tab is open, and without `setTimeout`, so that other waiting goes on in
    // real time while the test moves the clock for the polling.
    vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'], now: new Date(SIMDI) })
    await doldur(ONLINE, 5000)
    await tikla('Link Oluştur')
    const talep = s.depo.odemeTalepler.find((t) => t.hastaId === HASTA)!
    expect(talep).toMatchObject({ miktar: 5000, kanal: 'QR', durum: 'BEKLIYOR' })
    expect(alan('Ödeme linki').value).toBe(`http://localhost/o/${talep.token}`)
    expect(document.querySelector('img[alt="Ödeme linki QR"]')).not.toBeNull()
    await tikla('SMS Gönder')
    expect(bul('SMS Tekrar Gönder')).toBeTruthy()
    expect(sayfaMetni()).toContain('5.000 ₺ ödeme linki bekliyor · SMS gönderildi · 15.06 10:00')

    // Moves the clock far enough for the next look at the link, then lets its answer arrive.
    const tik = async () => {
      vi.advanceTimersByTime(4000)
      await dinlen()
    }
    const odemeForm = new URLSearchParams({ taksit: '3', sonuc: 'ode' })
    // Pays as the patient would, past the clinic's own screen. `validateStatus` accepts any
    // status, so that axios doesn't throw; what matters is what the tab finds out.
    await acikApi.post(`/api/odeme/${talep.token}/kart`, odemeForm, { validateStatus: () => true })
    // One lost poll must neither end the waiting nor be shown as a failure.
    s.araya('odeme-talep-liste', { kopuk: true })
    await tik()
    expect(sayfaMetni()).toContain('Ödeme bekleniyor')
    await tik()
    expect(sayfaMetni()).toContain('Ödeme alındı')
    expect(sayfaMetni()).toContain('✓ Online ödeme alındı: 5.000 ₺')
    // 5000 × 9.76 / 100 = 488.
    expect(sayfaMetni()).toContain('Taksit3 taksitBanka kesintisi488 ₺')
    expect(sayfaMetni()).toContain('Kalan Borç:22.000 ₺')
    expect(sayfaMetni()).not.toContain('ödeme linki bekliyor')

    // Once the payment is in, the polling has to stop: another 4 seconds bring no further request.
    const sayi = istekSayisi('odeme-talep-liste')
    await tik()
    expect(istekSayisi('odeme-talep-liste')).toBe(sayi)
  })

  it('is made once, even if the answer got lost', async () => {
    await ac()
    await doldur(ONLINE, 5000)
    s.araya('odeme-talep-olustur', { kopuk: 'yanit' })
    await tikla('Link Oluştur')
    // The link that was stored is found and shown, instead of a second one being made.
    expect(s.depo.odemeTalepler.filter((t) => t.hastaId === HASTA)).toHaveLength(1)
    expect(alan('Ödeme linki').value).toContain('/o/')
  })

  it('is gone as soon as its debt has been paid at the desk, and back when that payment is deleted', async () => {
    await ac()
    await doldur(ONLINE, 5000)
    await tikla('Link Oluştur')
    await tikla('Kapat')
    expect(sayfaMetni()).toContain('5.000 ₺ ödeme linki bekliyor')
    // Pays off the full 27,000, so nothing is left that the link could collect. Deleting this
    // payment restores the debt, and the link with it.
    await doldur(NAKIT, 27000)
    await tikla('Ekle')
    expect(sayfaMetni()).not.toContain('ödeme linki bekliyor')
    await tikla('Sil', '[title=Sil]')
    await tikla('Sil', 'footer button')
    expect(sayfaMetni()).toContain('5.000 ₺ ödeme linki bekliyor')
  })

  it('can be cancelled by whoever opens the tab', async () => {
    // Dates are compared as text: a time on 15 June is longer than the bare day and so sorts after
    // it.
    const bekleyen = s.depo.odemeTalepler.findLast((t) => t.durum === 'BEKLIYOR' && t.createDate > '2026-06-15')!
    await ac('doktor', bekleyen.hastaId)
    await tikla('İptal')
    expect(sayfaMetni()).toContain('Hasta artık bu linkten ödeyemez.')
    await tikla('Tamam')
    expect(bekleyen.durum).toBe('IPTAL')
    // This patient had two waiting links; the other one must stay.
    expect(sayfaMetni().match(/ödeme linki bekliyor/g)).toHaveLength(1)
  })
})
