/*
 * Drives the payment tab of a patient's page the way a user does, against a simulated server, and
 * compares three things: the text on screen, the lines in the server's store and the requests that
 * were sent. Tests seed or alter the store directly to play a change made elsewhere. Disturbances
 * are set with `s.araya` before the click that causes the request; one setting serves one request,
 * so the next attempt gets the ordinary answer.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import {
  alan,
  bul,
  dinlen,
  girisYap,
  sayfaAc,
  sayfaMetni,
  sunucuKur,
  tikla,
  yaz,
  type Sunucu,
} from '../../../test/ekran'
import { hastaTaksitleri, yeniTaksit } from '../../../server/payments/taksitKaydi'
import { topla } from '../../shared/liste/liste'
import { rakamlar } from '../../shared/metin'
import { plandaMi } from './taksit'

/** Just approved: 27.000 ₺ owed, nothing paid or planned. */
const YENI = 1004
/** Owes money without a plan, on the locked list of the month. */
const KILITLI = 1007
/** Has a line in every state. */
const HER_DURUM = 1005

let s: Sunucu
// A new server for each test, so no line or request carries over. `void` keeps the hook from
// returning it to vitest, which gives a hook's return value a meaning of its own.
beforeEach(() => void (s = sunucuKur()))

/**
 * The store must be seeded before this when the page is to show the lines from the start.
 */
async function ac(kullanici: string, hastaId = YENI) {
  await girisYap(kullanici, 1)
  await sayfaAc(`/klinik/hasta/${hastaId}`)
  await tikla('Ödeme', '[role=tab]')
}
/**
 * Reads the store and not the screen, so it proves what was saved: date, amount and state of each
 * line.
 */
const plan = (hastaId = YENI) => hastaTaksitleri(s.depo, hastaId).map((t) => [t.tarih, t.miktar, t.gercekDurum])
/**
 * Writes past the requests, so a seeded line doesn't show up in `gonderilen`.
 */
const satir = (tarih: string, miktar: number) => yeniTaksit(s.depo, { hastaId: YENI, tarih, miktar })
/**
 * Refused attempts count too, which lets the tests tell a retry from a request that was never
 * repeated. Loading the plan list doesn't count.
 */
const gonderilen = () => s.istekler.filter((i) => /^POST .*(planlanan-odeme|kismi-ertele)/.test(i))
const sekmeKilitli = () => bul('Bilgiler', '[role=tab]').textContent?.includes('(kilitli)')

describe('an incomplete plan', () => {
  it('holds the front office until the wizard has covered the debt, with one request', async () => {
    await ac('sekreter')
    expect(sayfaMetni()).toContain("🔒 Plan eksik: 27.000 ₺ kalan borç planlanmamış — başka tab'a geçemezsiniz!")
    await tikla('Bilgiler', '[role=tab]')
    expect(sayfaMetni()).toContain('Kalan 27.000 ₺ borç plana eklenmedi — önce planı tamamlayın')

    await tikla('Plan Ekle (Zorunlu)')
    // A mandatory wizard has to survive Escape.
    document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }))
    await dinlen()
    expect(sayfaMetni()).toContain('Otomatik Taksit Planı (Zorunlu)')

    await yaz('Taksit Sayısı', '2')
    await yaz('İlk Ödeme Tarihi', '2026-08-31')
    // The first instalment stays at 14.000, so 14.000 + 12.000 leaves 1.000 of the 27.000
    // uncovered.
    await yaz('2. taksitin miktarı', '12000')
    expect(sayfaMetni()).toContain('Eksiklik: 1.000 ₺')
    expect(bul<HTMLButtonElement>('Onayla ve Oluştur').disabled).toBe(true)
    // Brings the even split back, so that from here on the dates alone can keep the button
    // disabled.
    await tikla('Otomatik')
    // No date, one far in the past and one too far ahead. The date is part of the compared value
    // so that a failure names it; the message checked after the loop belongs to the last one.
    for (const tarih of ['', '1927-08-31', '2062-08-31']) {
      await yaz('1. taksitin tarihi', tarih)
      expect([tarih, bul<HTMLButtonElement>('Onayla ve Oluştur').disabled]).toEqual([tarih, true])
    }
    expect(sayfaMetni()).toContain('Taksit tarihi en çok beş yıl sonrası olabilir.')
    await yaz('1. taksitin tarihi', '2026-08-31')

    // The button is held and clicked twice without waiting in between, as a double click would do
    // before the screen is drawn again.
    const dugme = bul('Onayla ve Oluştur')
    dugme.click()
    dugme.click()
    await dinlen()
    expect(sayfaMetni()).toContain('2 taksitli 27.000 ₺ tutarında ödeme planı oluşturulacak.')
    await tikla('Oluştur')
    // A month after 31 August is 30 September, as there is no 31st. The amounts add up to the
    // whole debt: 14.000 + 13.000.
    expect(plan()).toEqual([
      ['2026-08-31', 14000, 1],
      ['2026-09-30', 13000, 1],
    ])
    // Both instalments travel together, and the double click adds nothing.
    expect(gonderilen()).toHaveLength(1)
    expect(sayfaMetni()).toContain('= Borç (27.000 ₺) ✓')
    expect(sayfaMetni()).not.toContain('Otomatik Taksit Planı')
    expect(sekmeKilitli()).toBe(false)
  })

  it('is planned on the debt as it is at that moment, and once even if the answer got lost', async () => {
    await ac('mudur')
    await tikla('Plan Ekle')
    // Planned behind the open wizard, which still counts on 27.000. The first confirmation must
    // notice this, send nothing and offer the remaining 20.000.
    satir('2026-07-01', 7000)
    await tikla('Onayla ve Oluştur')
    expect(sayfaMetni()).toContain('Hastanın borcu veya planı bu arada değişti')
    expect(sayfaMetni()).toContain('Taksitlendirilecek:20.000 ₺')
    expect(gonderilen()).toEqual([])

    // The gateway reports a timeout, so the page can't know whether the plan was saved.
    s.araya('planlanan-odeme-toplu', { durum: 504 })
    await tikla('Onayla ve Oluştur')
    await tikla('Oluştur')
    expect(sayfaMetni()).toContain('henüz belli değil')
    // The server finishes after the gateway has given up.
    yeniTaksit(s.depo, { hastaId: YENI, tarih: '2026-06-15', miktar: 20000, aciklama: '1/1 taksit' })
    // Confirming again has to find the saved instalment instead of sending it a second time.
    await tikla('Onayla ve Oluştur')
    expect(sayfaMetni()).toContain('kaydedilmiş, bir daha gönderilmedi.')
    // One request, and two lines: the 7.000 planned elsewhere and the 20.000 that arrived late.
    expect([gonderilen().length, plan().length]).toEqual([1, 2])
  })

  it('opens the wizard by itself after a payment of the front office', async () => {
    await ac('sekreter')
    // The doctor comes from the patient's own treatment, so the test doesn't depend on a fixed id.
    await yaz('Hekim', String(s.depo.tedaviler.find((t) => t.hastaId === YENI)!.doktorId))
    await yaz('Tedavi Tipi', '2')
    await yaz('Ödeme Türü', '1')
    await yaz('Miktar', '7000')
    await tikla('Ekle')
    // Nobody clicks for the wizard, so the test polls until it appears; 27.000 less the 7.000 paid
    // leaves 20.000.
    await vi.waitFor(() => expect(sayfaMetni()).toContain('Otomatik Taksit Planı (Zorunlu)'))
    expect(sayfaMetni()).toContain('Taksitlendirilecek:20.000 ₺')
  })

  it('is only told to managers, and to a front office that could do nothing about it', async () => {
    await ac('mudur')
    expect(sayfaMetni()).toContain('Plan eksik: 27.000 ₺ kalan borç planlanmamış.')
    expect(sekmeKilitli()).toBe(false)
    // Clears the first user's page, or the searches below could hit its buttons and texts.
    document.body.innerHTML = ''
    await ac('sekreter', KILITLI)
    expect(sayfaMetni()).toContain('kalan borç planlanmamış.')
    expect(bul<HTMLButtonElement>('Plan Ekle (Zorunlu)').disabled).toBe(true)
    expect(sekmeKilitli()).toBe(false)
  })

  // The gap is worked out from payments and plan together. With either one missing it is unknown,
  // and an unknown gap must neither lock nor warn.
  it.each(['odeme-list', 'planlanan-odeme-list'])('holds nobody while %s is not known', async (liste) => {
    s.araya(liste, { durum: 500 })
    await ac('sekreter')
    expect(sekmeKilitli()).toBe(false)
    expect(sayfaMetni()).not.toContain('Plan eksik')
  })

  it('does not hold a user who has gone on to another tab before the figures came', async () => {
    // The promise's executor runs at once, so `gelsin` already releases the list when the page
    // asks for it.
    let gelsin = () => {}
    s.araya('planlanan-odeme-list', { bekle: new Promise<void>((coz) => (gelsin = coz)) })
    await ac('sekreter')
    // The user leaves while the list is still held back; the late figures must not lock the tabs
    // until the user comes back to the payments.
    await tikla('Bilgiler', '[role=tab]')
    gelsin()
    await dinlen()
    expect(sekmeKilitli()).toBe(false)
    await tikla('Ödeme', '[role=tab]')
    expect(sekmeKilitli()).toBe(true)
  })
})

describe('plan correction', () => {
  beforeEach(() => {
    // 10.000 + 9.000 + 2.000 plans 21.000 of the 27.000, which leaves the gap of 6.000.
    satir('2026-07-01', 10000)
    satir('2026-08-01', 9000)
    satir('2026-09-01', 2000)
  })

  it('sends after a failure only what is still missing', async () => {
    await ac('mudur')
    expect(sayfaMetni()).toContain('Plan eksik: 6.000 ₺ kalan borç planlanmamış.')
    // A scripted click doesn't move the focus as a real one does, and the test later checks where
    // the focus went.
    bul('Var Olan Planı Düzelt').focus()
    await tikla('Var Olan Planı Düzelt')
    // Removes the 2.000 line. Raising the first line from 10.000 to 18.000 then gives 8.000 −
    // 2.000 = 6.000, exactly the gap.
    await tikla('Bu satırı sil')
    await yaz('1. satırın yeni miktarı', '18000')
    expect(sayfaMetni()).toContain('✓ Toplam değişim hedef ile eşit — uygulanabilir')
    // The deletion goes through before this failure, so the second attempt has just the update
    // left to send.
    s.araya('/guncelle', { durum: 500 })
    await tikla('Uygula')
    expect(sayfaMetni()).toContain('Bir hata oluştu')
    await tikla('Uygula')
    expect(sayfaMetni()).toContain('1 satır silindi · 1 satır güncellendi')
    // The pressed button has left with the gap. What follows it, an instalment's type, changes with an arrow key.
    expect(document.activeElement?.localName).toBe('button')
    // One deletion and two updates: the accepted step is not repeated.
    expect(gonderilen().map((i) => i.split('/').at(-1))).toEqual(['sil', 'guncelle', 'guncelle'])
    expect(plan()).toEqual([
      ['2026-07-01', 18000, 1],
      ['2026-08-01', 9000, 1],
    ])
  })

  it('is not applied to a plan that has changed since', async () => {
    await ac('mudur')
    await tikla('Var Olan Planı Düzelt')
    // 9.000 to 15.000 closes the gap as the form knows it, so the refusal below comes from the
    // changed plan and not from the sum.
    await yaz('2. satırın yeni miktarı', '15000')
    s.depo.planlananOdemeler.find((t) => t.hastaId === YENI && t.miktar === 9000)!.miktar = 10000
    await tikla('Uygula')
    expect(sayfaMetni()).toContain('Borç veya plan bu arada değişti')
    expect(gonderilen()).toEqual([])
  })

  it('shows what was accepted when it is given up halfway', async () => {
    await ac('mudur')
    await tikla('Var Olan Planı Düzelt')
    await tikla('Bu satırı sil')
    await yaz('1. satırın yeni miktarı', '18000')
    s.araya('/guncelle', { durum: 500 })
    await tikla('Uygula')
    await tikla('Vazgeç')
    // The deletion was accepted and the update was not: 10.000 + 9.000 remain planned, and the gap
    // has grown from 6.000 to 8.000.
    expect(sayfaMetni()).toContain('Plan eksik: 8.000 ₺')
  })
})

describe('postponement', () => {
  it('asks before a later month, keeps the form on a failure and tells a merge', async () => {
    satir('2026-06-20', 7000)
    satir('2026-07-10', 20000)
    await ac('sekreter')
    await tikla('1. taksiti ertele')
    // The form proposes the day of the next open instalment, and says what is already due then.
    expect(alan('Yeni Tarih *').value).toBe('2026-07-10')
    expect(sayfaMetni()).toContain('Bu tarihte 20.000 ₺ açık taksit var')
    // The blanks must not help two letters past the required length.
    await yaz('Açıklama *', ' ab ')
    expect(bul<HTMLButtonElement>('💀 Sonraki Aya Ertele').disabled).toBe(true)
    await yaz('Açıklama *', 'Maaş günü')
    s.araya('kismi-ertele', { durum: 500 })
    await tikla('💀 Sonraki Aya Ertele')
    await tikla('Evet, sonraki aya ertele')
    expect(sayfaMetni()).toContain('Erteleme başarısız')
    // The note isn't typed again, which shows that the form outlived the failure.
    await tikla('💀 Sonraki Aya Ertele')
    expect(sayfaMetni()).toContain('7.000 ₺, 10.07.2026 tarihinde BEKLEYEN taksite eklenecek')
    // The money joins an existing line, so the question must not speak of a new one.
    expect(sayfaMetni()).not.toMatch(/yeni (bir BEKLEMEDE )?satır/i)
    await tikla('Evet, sonraki aya ertele')
    expect(sayfaMetni()).toContain('📌 7.000 ₺, 10.07.2026 taksitiyle birleştirildi → toplam 27.000 ₺')
    // The old line keeps its amount but changes its state, and July grows to 20.000 + 7.000.
    expect(plan()).toEqual([
      ['2026-06-20', 7000, 2],
      ['2026-07-10', 27000, 1],
    ])
  })

  it('whose answer got lost is found, wherever the form points by then', async () => {
    satir('2026-06-20', 27000)
    await ac('sekreter')
    await tikla('1. taksiti ertele')
    await yaz('Yeni Tarih *', '2026-06-25')
    await yaz('Açıklama *', 'Kart limiti')
    // The request reaches the server and is carried out; what gets lost is the answer.
    s.araya('kismi-ertele', { kopuk: 'yanit' })
    // Before it is sent the line is read once, and after it nothing can be read.
    s.araya('planlanan-odeme-list', {})
    s.araya('planlanan-odeme-list', { kopuk: true })
    await tikla('↪ Aynı Ay Ertele')
    expect(sayfaMetni()).toContain('henüz belli değil')
    // The form now points to the 28th, but the lost request had moved the money to the 25th. The
    // page must report that date and send nothing more.
    await yaz('Yeni Tarih *', '2026-06-28')
    await tikla('↪ Aynı Ay Ertele')
    expect(sayfaMetni()).toContain('↪ Aynı ay: 27.000 ₺ 25.06.2026 tarihine ertelendi')
    expect(gonderilen()).toHaveLength(1)
  })

  it('moves within the month without a question', async () => {
    satir('2026-06-20', 27000)
    await ac('sekreter')
    await tikla('1. taksiti ertele')
    await yaz('Yeni Tarih *', '2026-06-25')
    await yaz('Açıklama *', 'Kart limiti')
    await tikla('↪ Aynı Ay Ertele')
    expect(sayfaMetni()).toContain('↪ Aynı ay: 27.000 ₺ 25.06.2026 tarihine ertelendi')
    // The screen counts the days from the old date to the new one: 20 to 25 June.
    expect(sayfaMetni()).toContain('↗ Ertelendi → 25.06.2026 (5 gün)')
  })
})

describe('plan table', () => {
  it('edits a line in place, and keeps the edit when the server refuses it', async () => {
    satir('2026-07-01', 27000)
    await ac('sekreter')
    await tikla('1. taksiti düzenle')
    await yaz('Taksit miktarı', '')
    await tikla('Kaydet')
    expect(sayfaMetni()).toContain('Miktar giriniz')
    await yaz('Taksit miktarı', '26000')
    await yaz('Taksit tarihi', '2026-07-03')
    // The server's own words are shown. The edit stays open, so the next click saves the same
    // amount and date.
    s.araya('/guncelle', { durum: 409, metin: 'Plan kapandı' })
    await tikla('Kaydet')
    expect(sayfaMetni()).toContain('Plan kapandı')
    await tikla('Kaydet')
    expect(plan()).toEqual([['2026-07-03', 26000, 1]])
    // Saving less than the debt is allowed here; the table shows that 26.000 doesn't match 27.000.
    expect(sayfaMetni()).toContain('≠ Borç (27.000 ₺)')
  })

  it('changes a type at once, and shows the old one when that is refused', async () => {
    const { id } = satir('2026-07-01', 27000)
    await ac('sekreter')
    s.araya('tip-degistir', { durum: 500 })
    await yaz('1. taksitin tipi', '3')
    // After the refusal the field must fall back to the stored type, or it would show a change
    // that never happened.
    expect(alan('1. taksitin tipi').value).toBe('1')
    await yaz('1. taksitin tipi', '3')
    expect(sayfaMetni()).toContain('Tip değiştirildi: Bitim')
    expect(s.depo.planlananOdemeler.find((t) => t.id === id)?.odemeTipi).toBe(3)
  })

  it('deletes a line after the question', async () => {
    satir('2026-07-01', 27000)
    await ac('mudur')
    await tikla('1. taksiti sil')
    expect(sayfaMetni()).toContain('01.07.2026 27.000 ₺ planlanan ödeme silinecek. Emin misiniz?')
    // The selector confines the search to the dialog, away from the delete buttons in the table.
    await tikla('Sil', '[role=dialog] button')
    expect(plan()).toEqual([])
  })

  it('tells every state, and gives each role its own actions', async () => {
    const islemler = () => [...document.querySelectorAll('button[aria-label$="ertele"], button[aria-label$="düzenle"]')]
    await ac('mudur', HER_DURUM)
    // Kept as the yardstick for the second visit, where the same lines come without `kalan` and
    // the page must still read the same.
    const metin = sayfaMetni()
    for (const durum of ['✓ Alındı', '💀 Fail', '↪ Devredildi', '↘ Ertelendi', '⚠ Kısmen', 'Bekleniyor', '⚡', '⚲'])
      expect(metin).toContain(durum)
    expect(bul('Devredilmiş kaydı sil')).toBeTruthy()
    expect(bul('Düzenle (müdür)')).toBeTruthy()
    // Not every server tells what is left of a line.
    const items = hastaTaksitleri(s.depo, HER_DURUM).map((t) => ({ ...t, kalan: null }))
    s.araya('planlanan-odeme-list', { durum: 200, metin: JSON.stringify({ items }) })
    document.body.innerHTML = ''
    await ac('mudur', HER_DURUM)
    expect(sayfaMetni()).toBe(metin)

    await tikla('Plan Çıktısı')
    // Runs of white space in the markup are folded into one blank so that the patterns below can
    // match.
    const yaprak = document.querySelector('.yazdir-yaprak')!.textContent!.replace(/\s+/g, ' ')
    // Nobody signs for postponed money twice.
    const borclu = hastaTaksitleri(s.depo, HER_DURUM).filter(plandaMi)
    // The two sums in the total row, amount and paid. The dots must go before `Number`, which
    // would read 27.000 as 27.
    const [tutar, odenen] = /TOPLAM([\d.]+) ₺([\d.]+) ₺/
      .exec(yaprak)!
      .slice(1)
      .map((m) => Number(rakamlar(m)))
    // What the sheet leaves to pay has to equal what is open on the lines that `plandaMi` accepts.
    expect(tutar - odenen).toBe(topla(borclu, (t) => t.kalan))
    expect(yaprak).toContain(`Yukarıda belirtilen ${borclu.filter((t) => t.kalan || t.odenenMiktar).length} adet`)
    document.body.innerHTML = ''

    await ac('doktor', HER_DURUM)
    expect(sayfaMetni()).toContain('Borç Ödeme Tablosu')
    // A doctor can read and print the plan but gets no button to postpone or edit.
    expect(islemler()).toHaveLength(0)
    expect(bul('Plan Çıktısı')).toBeTruthy()
  })
})
