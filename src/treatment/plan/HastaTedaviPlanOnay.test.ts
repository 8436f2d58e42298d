/*
 * Drives the patient card through the page as a user would and checks both what is on screen and
 * what the server's store then holds. Each test gets its own server in `s`: `depo` is the stored
 * data, `istekler` the requests made, and `araya` prepares the answer to a coming request, so it
 * has to be called before the click that sends it. A colleague's work is played by changing `depo`
 * or posting through `api` behind the open card. The card doesn't know of that until it reads the
 * plans again, and many of the tests are about that moment.
 */
import { beforeEach, describe, expect, it } from 'vitest'
import { ac, alan, bul, dinlen, girisYap, sayfaMetni, sunucuKur, tikla, yaz, type Sunucu } from '../../../test/ekran'
import HastaCore from '../../patient/kart/HastaCore.vue'
// Loaded beforehand: a toast lasts three seconds, the first load of a tab may take longer on a busy machine.
import '../../payments/odeme/HastaOdeme.vue'
import './HastaTedaviPlanOnay.vue'
import { api } from '../../shared/api'
import { useAlert } from '../../shared/pencere/useAlert'

let s: Sunucu
// The same patients are used over and over, so each test needs its data untouched by the one
// before. Tests about another role simply log in again.
beforeEach(async () => {
  s = sunucuKur()
  await girisYap('mudur', 1)
})
const kart = (hastaId: number) => ac(HastaCore, { hastaId, defaultTab: 'plan-onay' })
/**
 * These are the stored objects themselves: a test that keeps one sees what the server changes in
 * it, and writing to it changes what the server will answer.
 */
const planlari = (hastaId: number) => s.depo.planlar.filter((p) => p.hastaId === hastaId)
const toast = () => useAlert().toast.value?.msg
/**
 * Texts of neighbouring elements run together without a space, which is why expectations below
 * read like "Şule Yıldırım01.06.2026".
 */
const metni = (el: Element) => el.textContent!.replace(/\s+/g, ' ').trim()
const kartlar = () => [...document.querySelectorAll('article')]
const diyalog = () => document.querySelector('[role=dialog]')
/**
 * Has to be asked for again after the dialog has changed; the array is a snapshot.
 */
const kutular = () => [...document.querySelectorAll<HTMLInputElement>('[role=dialog] input[type=checkbox]')]
/**
 * The label is how `yaz` and `alan` find the field, so it must match the dialog's wording exactly.
 */
const NOT = 'Görüşme notu (zorunlu, en az 5 harf)'

it('shows each plan by its state, and what the role may do with it', async () => {
  await girisYap('sekreter')
  await kart(1008)
  const dugmeler = (el: Element) => [...el.querySelectorAll('header button')].map((b) => b.getAttribute('title'))
  // This patient has an unconfirmed plan first and a new one second; the order matters for the two
  // button lists below.
  const [k, a] = kartlar()
  expect(metni(k)).toMatch(/^PLAN-1Kesinleşmemiş.*Klinik Takip:Onaylayacak⛔ otomatik mesaj yok/)
  const cikti = 'Plan çıktısı al (hasta imzası için)'
  // An unconfirmed plan offers this role neither the step it has already taken nor deletion.
  expect(dugmeler(k)).toEqual(['Ön Onay', 'Hekim Güncelle', cikti])
  expect(dugmeler(a)).toEqual(['Ön Onay', 'Kesinleşmemiş', 'Hekim Güncelle', cikti, 'Planı Sil'])
  // Takes the first card off the page, or `kartlar()` would still find its plans before those of
  // the next patient.
  document.body.innerHTML = ''

  await kart(1004)
  // An approved plan leaves only the printout in its header, while adding a note stays possible
  // further down.
  expect(dugmeler(kartlar()[0])).toEqual([cikti])
  expect(sayfaMetni()).toContain('Not ekle')
  expect(sayfaMetni()).not.toContain('Son Fiyat')
  document.body.innerHTML = ''

  // A plan without a state reads as new, but takes none of its steps; other roles only look.
  await girisYap('admin', 1)
  await kart(1011)
  // Even an admin gets just the printout here.
  expect(kartlar().map(dugmeler)).toEqual([[cikti], [cikti]])
  expect(metni(kartlar()[0])).toContain('Görüşme Notu: eski kayıtFiyatı yüksek buldu')
  expect(metni(kartlar()[1])).toMatch(/^PLAN-2Yeni/)
  expect(metni(kartlar()[1])).not.toContain('Görüşme Notu')
})

describe('approval', () => {
  it('takes the conflicting lines out, sends only the rest after a failure, and goes on to the payments', async () => {
    // The second plan of this patient has four lines, and its implants on 46 and 47 collide with
    // treatments approved elsewhere.
    await kart(1007)
    await tikla('Ön Onay')
    expect(metni(diyalog()!)).toContain('Çakışan Tedaviler — PLAN-2')
    const [, plan] = planlari(1007)
    // Both lines are taken out by reference now, because their places in the list shift once one
    // is deleted.
    const [, i46, i47] = plan.detayList
    // Only the deletion of 47 fails. The one of 46 goes through, so the dialog stays open with a
    // single box left.
    s.araya(`detay/${i47.id}/sil`, { durum: 500 })
    await tikla('Seçilenleri Sil ve Onayla')
    expect(toast()).toBe('Silme hatası')
    expect(kutular()).toHaveLength(1)

    // Emptied in place, so that from here on only the requests of the second attempt are looked
    // at.
    s.istekler.length = 0
    await tikla('Seçilenleri Sil ve Onayla')
    expect(s.istekler.filter((i) => i.includes('/sil'))).toEqual([
      `POST /api/v2/klinik/plan/${plan.id}/detay/${i47.id}/sil`,
    ])
    expect(plan.detayList).not.toContainEqual(i46)

    expect(metni(diyalog()!)).toContain('Ön Onay — PLAN-2')
    // Seven characters but only two letters: digits, spaces and signs don't count towards the
    // five.
    await yaz(NOT, 'ab12 3!')
    expect(bul<HTMLButtonElement>('Onayla').disabled).toBe(true)
    await yaz(NOT, '  Taksitle ödeyecek  ')
    const dugme = bul('Onayla')
    // Two clicks with no wait between them, so the second arrives before the page could redraw the
    // button as disabled. It must still send one approval.
    dugme.click()
    dugme.click()
    await dinlen()
    expect(s.istekler.filter((i) => i.endsWith('/onayla'))).toHaveLength(1)
    // The note is stored without the spaces around it.
    expect(plan).toMatchObject({ durum: 'O', gorusmeNotlar: [{ not: 'Taksitle ödeyecek' }] })
    // Four lines less the two that were removed: approval makes one treatment of each remaining
    // line.
    expect(s.depo.tedaviler.filter((t) => t.planId === plan.id)).toHaveLength(2)
    expect(toast()).toBe('Plan onaylandı — ödeme planına yönlendiriliyor.')
    expect(metni(document.querySelector('[role=tab][aria-selected=true]')!)).toBe('Ödeme')
    // The card knows the patient anew.
    expect(s.istekler).toContain('GET /api/v2/klinik/hasta/1007')
  })

  it('may keep the conflicts, and opens nothing when they are not known', async () => {
    await kart(1007)
    // Holds for one request only, so the second click on "Ön Onay" gets the real answer. The
    // server's own text isn't passed on to the user here.
    s.araya('cakisma-kontrol', { durum: 500, metin: 'ayrıntı' })
    await tikla('Ön Onay')
    expect([toast(), diyalog()]).toEqual(['Çakışma kontrolü yapılamadı.', null])
    await tikla('Ön Onay')
    // Lines come ticked for removal; taking every tick away means keeping them. The wait lets the
    // dialog take in each change before the next click.
    for (const kutu of kutular()) {
      kutu.click()
      await dinlen()
    }
    await tikla('Yine de Onayla')
    expect(metni(diyalog()!)).toContain('Ön Onay — PLAN-2')
    // Nothing was deleted on the way: all four lines are still there.
    expect(planlari(1007)[1].detayList).toHaveLength(4)
  })

  it('is a success even if the list can’t be read after it; a refused one keeps the note', async () => {
    await kart(1002)
    await tikla('Ön Onay')
    await yaz(NOT, 'Hemen başlıyoruz')
    // Unlike a failed conflict check, a refusal shows the server's own reason.
    s.araya('/onayla', { durum: 409, metin: 'Kasa kapalı' })
    await tikla('Onayla')
    expect([toast(), alan(NOT).value]).toEqual(['Kasa kapalı', 'Hemen başlıyoruz'])
    // The plans are read twice around an approval. The empty entry lets the read before it pass as
    // usual, so that the failure hits the one after it, when the approval is already stored.
    s.araya('plan-list', {})
    s.araya('plan-list', { durum: 500 })
    await tikla('Onayla')
    expect(toast()).toBe('Plan onaylandı — ödeme planına yönlendiriliyor.')
    expect(planlari(1002)[0].durum).toBe('O')
  })

  it('approves only the plan on screen: what others change meanwhile is shown first', async () => {
    await kart(1007)
    const [, plan] = planlari(1007)
    // Adds a line as a colleague would, past the card, which therefore still shows the old plan.
    const ekle = (disNo: string, tedaviTurId: number, ucret: number) =>
      api.post(`/api/v2/klinik/plan/${plan.id}/detay/ekle-liste`, [{ disNo, tedaviTurId, ucret }])
    // Takes out the two conflicting implants, so the next click leads straight to the approval
    // dialog and not to the conflicts.
    plan.detayList = plan.detayList.filter((d) => !['46', '47'].includes(d.disNo))
    await ekle('17', 503, 3500)
    await tikla('Ön Onay')
    // Changed since the card was drawn.
    expect(metni(diyalog()!)).toMatch(/Çıkarıldı: İmplant 46, 47 .*Toplam: 93.500 ₺ → 37.000 ₺/)
    expect(metni(diyalog()!)).toContain('Onaylanacak tutar (3 tedavi) 37.000 ₺')
    await yaz(NOT, 'Hemen başlıyoruz')

    // Changed while the note was written, by a treatment that is approved elsewhere already.
    await ekle('46', 508, 30000)
    // The click approves nothing, since the sum agreed to was 37.000 and the plan now stands at
    // 67.000. As 46 collides again, the conflicts have to be decided first.
    await tikla('Onayla')
    expect(plan.durum).toBe('A')
    expect(toast()).toContain('Eklendi: İmplant 46 (30.000 ₺)\nToplam: 37.000 ₺ → 67.000 ₺')
    expect(metni(diyalog()!)).toContain('Çakışan Tedaviler')
    // Unticked, so the implant stays in the plan and the amount below includes it.
    kutular()[0].click()
    await dinlen()
    await tikla('Yine de Onayla')
    expect(metni(diyalog()!)).toContain('Onaylanacak tutar (4 tedavi) 67.000 ₺')
    // The note written before the detour through the conflicts is still in the field.
    expect(alan(NOT).value).toBe('Hemen başlıyoruz')
    await tikla('Onayla')
    expect(plan.durum).toBe('O')
  })
})

it('a plan that somebody else has approved meanwhile shows as approved, and takes what was written as a note', async () => {
  await kart(1002)
  await tikla('Ön Onay')
  await yaz(NOT, 'Hemen başlıyoruz')
  // The colleague's approval reaches the store while the dialog is open and its note not yet sent.
  await api.post(`/api/v2/klinik/plan/${planlari(1002)[0].id}/onayla`, { gorusmeNot: 'Telefonda onayladı' })
  await tikla('Onayla')
  expect(toast()).toContain('Durum: Yeni → Onaylı')
  expect(metni(kartlar()[0])).toMatch(/^PLAN-1Onaylı/)
  // There is nothing left to approve, so the dialog turns into one for a plain note, with the text
  // already in it.
  expect(metni(diyalog()!)).toContain('Görüşme Notu Ekle — PLAN-1')
  await tikla('Notu Ekle')
  expect(diyalog()).toBeNull()
  // `kaynak` tells the two apart: the first came with the approval, the second was added
  // afterwards.
  expect(planlari(1002)[0].gorusmeNotlar).toMatchObject([
    { not: 'Telefonda onayladı', kaynak: 'ONAY' },
    { not: 'Hemen başlıyoruz', kaynak: 'NOT' },
  ])
})

// The third row writes no note. A chosen category alone is not worth keeping once the plan is
// approved, so its dialog just closes.
it.each([
  ['Kesinleşmemiş', 1002, 'Görüşme Notu *', 'Düşünecek'],
  ['Klinik takip durumunu güncelle', 1003, 'Takip Notu', 'Salı aranacak'],
  ['Klinik takip durumunu güncelle', 1003, 'Takip Notu', ''],
])('of "%s" only what was written outlives a colleague’s approval (%#)', async (dugme, hastaId, etiket, not) => {
  await kart(hastaId)
  const [plan] = planlari(hastaId)
  await tikla(dugme)
  await yaz('Takip Kategorisi *', '2')
  await yaz(etiket, not)
  await api.post(`/api/v2/klinik/plan/${plan.id}/onayla`, { gorusmeNot: 'Telefonda onayladı' })
  await tikla('Kaydet')
  // With a text, saving has led to the note dialog and one more click is needed; without one there
  // is no such button to press.
  if (not) await tikla('Notu Ekle')
  expect(diyalog()).toBeNull()
  // With nothing written, the last note is still the colleague's.
  expect(plan.gorusmeNotlar.at(-1)!.not).toBe(not || 'Telefonda onayladı')
})

it.each(['', 'Salı aranacak'])(
  'of a plan that is deleted meanwhile only what was written can still be read (%#)',
  async (not) => {
    await kart(1003)
    await tikla('Klinik takip durumunu güncelle')
    await yaz('Takip Kategorisi *', '2')
    await yaz('Takip Notu', not)
    // The plan goes from the store while the form for it is open.
    s.depo.planlar = s.depo.planlar.filter((p) => p.hastaId !== 1003)
    await tikla('Kaydet')
    expect(toast()).toBe('Plan bulunamadı.')
    // `diyalog()` is null once the dialog is gone, and then so is the whole expression. For an
    // empty note that is expected; for a written one the field must still hold the text.
    expect(diyalog() && alan('Takip Notu').value).toBe(not || null)
  },
)

it('a late answer opens no dialog over what the user has turned to since', async () => {
  await kart(1007)
  let cevapla = () => {}
  // The promise runs its callback at once, so `cevapla` is the real resolver by the next line. The
  // answer stays out until it is called.
  s.araya('cakisma-kontrol', { bekle: new Promise<void>((coz) => (cevapla = coz)) })
  await tikla('Ön Onay')
  // The user leaves for another tab while the conflict check is still under way.
  await tikla('Randevu', '[role=tab]')
  cevapla()
  await dinlen()
  expect(diyalog()).toBeNull()
})

it('an approval whose dialog was closed meanwhile leads to the payments all the same', async () => {
  await kart(1002)
  await tikla('Ön Onay')
  await yaz(NOT, 'Hemen başlıyoruz')
  let cevapla = () => {}
  s.araya('/onayla', { bekle: new Promise<void>((coz) => (cevapla = coz)) })
  await tikla('Onayla')
  // Closing the dialog doesn't take back the request, which is already with the server.
  await tikla('Kapat')
  expect(diyalog()).toBeNull()
  cevapla()
  await dinlen()
  expect(metni(document.querySelector('[role=tab][aria-selected=true]')!)).toBe('Ödeme')
})

describe('unconfirmed', () => {
  it('is judged by the plans as they are now', async () => {
    await kart(1008)
    await tikla('Kesinleşmemiş')
    // The patient has an unconfirmed plan already, so the second one is refused before any dialog
    // opens.
    expect([toast(), diyalog()]).toEqual(['En fazla bir plan kesinleşmemiş olabilir.', null])
    // Somebody else has deleted that plan meanwhile: the step is free, and the plan's number moves up.
    s.depo.planlar = s.depo.planlar.filter((p) => p.hastaId !== 1008 || p.durum !== 'K')
    await tikla('Kesinleşmemiş')
    expect(metni(diyalog()!)).toContain('Kesinleşmemiş Plan — PLAN-1')
    await yaz('Görüşme Notu *', 'Düşünecek')
    // The note alone isn't enough: this step also requires a category.
    expect(bul<HTMLButtonElement>('Kaydet').disabled).toBe(true)
    await yaz('Takip Kategorisi *', '2')
    expect(metni(diyalog()!)).toContain(
      '📩📲 Bu kategoride hastaya otomatik anket/hatırlatma mesajı gönderilecektir. Yönetime',
    )
    await tikla('Kaydet')
    // The tests count on a fixed clock: 07:00 UTC, which the card shows as 10:00.
    expect(planlari(1008)).toMatchObject([
      { durum: 'K', klinikTakipDurumu: 2, onGorusmeTarih: '2026-06-15T07:00:00.000Z' },
    ])
  })

  it('comes back from an approval, without a category until one is chosen', async () => {
    await kart(1004)
    await tikla('Kesinleşmemiş Yap')
    await yaz('Neden geri çekiliyor? *', 'Fiyat yeniden konuşulacak')
    await tikla('Evet, Çevir')
    expect(sayfaMetni()).toContain('Klinik Takip:Kategorilendirilmemiş')
    // The treatments that the approval had created disappear along with it.
    expect(s.depo.tedaviler.some((t) => t.hastaId === 1004)).toBe(false)

    await tikla('Klinik takip durumunu güncelle')
    expect(bul<HTMLButtonElement>('Kaydet').disabled).toBe(true)
    await yaz('Takip Kategorisi *', '3')
    await yaz('Takip Notu', 'Ay sonunda')
    // With the list emptied, the last request shows whether anything was read after saving.
    s.istekler.length = 0
    await tikla('Kaydet')
    // The card takes over what was sent.
    expect(s.istekler.at(-1)).toMatch(/takip-guncelle$/)
    expect(document.querySelector('[title="Ay sonunda"]')).not.toBeNull()
    await tikla('Klinik takip durumunu güncelle')
    // An emptied note is a change like any other: it is stored as null, while the category stays
    // at 3.
    await yaz('Takip Notu', '')
    await tikla('Kaydet')
    expect(document.querySelector('[title="Ay sonunda"]')).toBeNull()
    expect(planlari(1004)[0]).toMatchObject({ klinikTakipDurumu: 3, klinikTakipNot: null })

    await tikla('Klinik takip durumunu güncelle')
    await yaz('Takip Notu', 'Gelmeyecek')
    // The colleague has changed the very note that is being edited. Neither version may silently
    // win, so saving is held back and the stored note is shown.
    Object.assign(planlari(1004)[0], { klinikTakipDurumu: 4, klinikTakipNot: 'Cuma gelecek' })
    await tikla('Kaydet')
    expect(sayfaMetni()).toContain('Takip Notu: Cuma gelecek')
    // Giving up leaves the colleague's values as they are.
    await tikla('Vazgeç')
    expect(planlari(1004)[0]).toMatchObject({ klinikTakipDurumu: 4, klinikTakipNot: 'Cuma gelecek' })
  })
})

it('changes dates and doctor, adds a note and deletes', async () => {
  await kart(1002)
  await tikla('Plan Güncelle')
  await yaz('Plan Tarih', '2026-06-01')
  await yaz('Hekim', '13')
  await tikla('Güncelle')
  expect(metni(kartlar()[0])).toContain('Şule Yıldırım01.06.2026')
  await tikla('Hekim Güncelle')
  await yaz('Yeni Hekim', '12')
  await tikla('Güncelle')
  expect(planlari(1002)[0].doktorId).toBe(12)
  await tikla('Not ekle')
  // The five-letter rule of the approval doesn't apply to a free note: blanks are refused, but a
  // single letter will do.
  await yaz('Yeni not', ' ')
  expect(bul<HTMLButtonElement>('Notu Ekle').disabled).toBe(true)
  await yaz('Yeni not', 'a')
  await tikla('Notu Ekle')
  expect(metni(kartlar()[0])).toContain('15.06.2026 10:00 · Gülşen Aydın a')
  await tikla('Planı Sil')
  await tikla('Evet, Sil')
  // After the only plan is gone the tab says so, which it may do only when the plans were really
  // read.
  expect(sayfaMetni()).toContain('Henüz oluşturulmuş tedavi planı yok.')
  expect(planlari(1002)).toEqual([])
})

it('saves what was changed in a form, not what others have changed meanwhile', async () => {
  await kart(1003)
  const [plan] = planlari(1003)
  await tikla('Klinik takip durumunu güncelle')
  await yaz('Takip Kategorisi *', '4')
  // Changed behind the form in a field the user hasn't touched, so there is no conflict: the new
  // category and the colleague's note both stand.
  plan.klinikTakipNot = 'Salı aranacak'
  await tikla('Kaydet')
  expect(plan).toMatchObject({ klinikTakipDurumu: 4, klinikTakipNot: 'Salı aranacak' })

  // The same for date and doctor: the form must not send back the doctor it was opened with.
  await tikla('Plan Güncelle')
  await yaz('Plan Tarih', '2026-06-01')
  plan.doktorId = 13
  await tikla('Güncelle')
  expect(plan).toMatchObject({ tarih: '2026-06-01', doktorId: 13 })
})

// The helpers take each change up to its last button, so that the lost answer meets the request
// that stores it.
describe('a change whose answer gets lost', () => {
  const not = async () => {
    await tikla('Not ekle')
    await yaz('Yeni not', 'Arayacak')
  }
  const sonFiyat = async () => {
    await yaz('Son Fiyat', '70000')
    await tikla('Son fiyatı uygula')
  }
  const disSil = () => tikla('İmplant, 46: plandan sil')
  const onay = async () => {
    await tikla('Ön Onay')
    await yaz(NOT, 'Hemen başlıyoruz')
  }
  // The path picks out the request, both for the prepared answer and for the count. "/sil" serves
  // for a single line as well as for the whole plan.
  it.each([
    ['gorusme-not', not, 'Notu Ekle', 'Görüşme notu eklendi.'],
    ['son-fiyat', sonFiyat, 'Uygula', 'Fiyat güncellendi.'],
    ['/sil', disSil, 'Tamam', 'Diş plandan silindi.'],
    ['/sil', () => tikla('Planı Sil'), 'Evet, Sil', 'Plan silindi.'],
    ['/onayla', onay, 'Onayla', 'Plan onaylandı — ödeme planına yönlendiriliyor.'],
  ])('%s is a success once it is stored, and made once', async (yol, hazirla, dugme, oldu) => {
    await kart(1003)
    await hazirla()
    // The server does its work, but the answer never arrives. The card has to find out from the
    // stored data.
    s.araya(yol, { kopuk: 'yanit' })
    await tikla(dugme)
    // The whole list of toasts is compared, so an error shown in passing would fail the test too.
    expect(useAlert().toastlar.value.map((t) => t.msg)).toEqual([oldu])
    expect(s.istekler.filter((i) => i.startsWith('POST') && i.endsWith(yol))).toHaveLength(1)
  })
  it('is looked for before it is sent again, when the server was slow to store it', async () => {
    await kart(1003)
    const [plan] = planlari(1003)
    await not()
    // Unlike above, the change isn't in the store yet when the card looks, so it can claim neither
    // success nor failure.
    s.araya('gorusme-not', { durum: 504 })
    await tikla('Notu Ekle')
    expect(toast()).toContain('henüz belli değil')
    // Stands for the first request being stored late. The second click finds that note and doesn't
    // add another.
    await api.post(`/api/v2/klinik/plan/${plan.id}/gorusme-not`, { gorusmeNot: 'Arayacak' })
    await tikla('Notu Ekle')
    expect([toast(), plan.gorusmeNotlar.length]).toEqual(['Görüşme notu eklendi.', 2])

    await disSil()
    s.araya('/sil', { durum: 504 })
    await tikla('Tamam')
    // Again the late effect of the first request: the line is gone, but the card still shows it
    // and lets it be deleted once more. Three of four lines left means no second one was lost.
    plan.detayList = plan.detayList.slice(1)
    await disSil()
    await tikla('Tamam')
    expect([toast(), plan.detayList.length]).toEqual(['Diş plandan silindi.', 3])
  })
})

it('plans that can’t be read are not "none"', async () => {
  // A gateway's error page instead of JSON; its content must not reach the user as plans or as an
  // empty list.
  s.araya('plan-list', { durum: 502, metin: '<html>' })
  await kart(1003)
  expect(sayfaMetni()).toContain('Planlar yüklenemedi')
  expect(sayfaMetni()).not.toContain('Henüz oluşturulmuş')
  // The failure was for one request, so the retry gets the real list.
  await tikla('Tekrar dene')
  expect(kartlar()).toHaveLength(1)
})

describe('prices', () => {
  it('follow a new total to the lira', async () => {
    await kart(1003)
    await tikla('İmplant: birim fiyatı güncelle')
    // Two implants at 27.000 make 54.000. Half of 50.001 rounds up to 25.001, and the first tooth
    // takes the remaining 25.000, which keeps the total exact.
    await yaz('Yeni Toplam Fiyat', '50001')
    expect(alan('Yeni Birim Fiyat *').value).toBe('25001')
    expect(metni(diyalog()!)).toContain('Uygulanacak toplam: 50.001 ₺ (1 × 25.001 ₺ + 1 × 25.000 ₺) (-3.999 ₺)')
    await tikla('Uygula')
    expect(planlari(1003)[0].detayList.map((d) => d.ucret)).toEqual([25000, 25001, 9900, 9900])
  })
  it('may be set tooth by tooth', async () => {
    await kart(1003)
    await tikla('İmplant: birim fiyatı güncelle')
    await tikla('Diş diş ayarla')
    // In this mode each tooth has a field labelled with its number. Zero is refused here.
    await yaz('46', '0')
    await tikla('Uygula')
    expect(toast()).toBe('Tüm dişlere geçerli bir fiyat girin.')
    await yaz('46', '1000')
    // Total and unit price follow the single teeth: 1.000 + 27.000 = 28.000, on average 14.000.
    expect([alan('Yeni Toplam Fiyat').value, alan('Yeni Birim Fiyat *').value]).toEqual(['28000', '14000'])
    await tikla('Uygula')
    expect(planlari(1003)[0].detayList.map((d) => d.ucret)).toEqual([1000, 27000, 9900, 9900])
  })
  it('of the whole plan are asked about, and go back to the list', async () => {
    await kart(1003)
    // The present total is 2 × 27.000 + 2 × 9.900 = 73.800, so there is nothing to apply.
    await yaz('Son Fiyat', '73800')
    await tikla('Son fiyatı uygula')
    expect(toast()).toBe('Son fiyat mevcut toplamla aynı.')
    await yaz('Son Fiyat', '70001')
    // Somebody else has lowered a price since.
    planlari(1003)[0].detayList[0].ucret = 26000
    await tikla('Son fiyatı uygula')
    expect(sayfaMetni()).toContain('Yeni fiyat: İmplant 46 (26.000 ₺) Toplam: 73.800 ₺ → 72.800 ₺')
    // The question is asked about the total as it is now, 1.000 lower than on the card, and
    // nothing is stored before it is answered.
    expect(sayfaMetni()).toContain('Plan toplami 72.800 ₺ → 70.001 ₺')
    expect(planlari(1003)[0].detayList[0].ucret).toBe(26000)
    await tikla('Uygula')
    expect([alan('Son Fiyat').value, metni(kartlar()[0]).includes('70.001 ₺')]).toEqual(['', true])
    await tikla('Liste fiyatına sıfırla')
    await tikla('Sifirla')
    expect(metni(kartlar()[0])).not.toContain('Liste:')
    // With every price back at its list price there is nothing left to reset.
    expect(bul<HTMLButtonElement>('Liste fiyatına sıfırla').disabled).toBe(true)
  })
})

describe('lines', () => {
  // Reads the number of chosen places from the dialog, such as "1 diş ×", or undefined while none
  // is shown.
  const secili = () => metni(diyalog()!).match(/(\d+) (diş|çene) ×/)?.[0]
  const dis = async (no: number) => {
    document.querySelector<HTMLElement>(`[data-dis="${no}"]`)!.click()
    await dinlen()
  }
  it('are added for any treatment, but not twice on a tooth', async () => {
    await kart(1003)
    await tikla('Diş Ekle')
    // Chosen before the treatment: the tooth that has it already drops out.
    await dis(46)
    await dis(45)
    // Typed without the Turkish dotted İ and still finds "İmplant".
    await yaz('Tedavi türü ara...', 'IMPLANT')
    await tikla('İmplant 30.000 ₺')
    expect([toast(), secili()]).toEqual(['46 bu tedavide zaten var.', '1 diş ×'])
    await dis(47)
    expect([toast(), secili()]).toEqual(['47 bu tedavide zaten var.', '1 diş ×'])
    // The lower jaw has 16 teeth. 46 and 47 have the implant already, and 45 counts once although
    // it was chosen before, which leaves 14.
    await tikla('Alt çene tümü')
    expect(secili()).toBe('14 diş ×')
    // Teeth and whole jaws exclude each other: choosing one kind clears the other, in both
    // directions.
    await tikla('ÜST ÇENE')
    expect(secili()).toBe('1 çene ×')
    await dis(45)
    expect(secili()).toBe('1 diş ×')
    await yaz('Diş Başı Ücret', '25000')
    await tikla('Plana Ekle')
    expect(toast()).toBe('1 kayıt plana eklendi.')
    // A price of one's own doesn't touch the list price kept beside it.
    expect(planlari(1003)[0].detayList.at(-1)).toMatchObject({ disNo: '45', ucret: 25000, listeFiyat: 30000 })
    expect(diyalog()).toBeNull()
  })
  it('are copied at the row’s average, with the way back to the list price', async () => {
    await kart(1003)
    await tikla('İmplant: başka dişe ekle')
    expect(metni(diyalog()!)).toContain('İmplant — kopyalanan tedavi, değiştirilemez')
    // Both implants cost 27.000, so that is their average; the list price is 30.000.
    expect(alan('Diş Başı Ücret').value).toBe('27000')
    await tikla('listeye dön')
    expect(alan('Diş Başı Ücret').value).toBe('30000')
  })
  it('are removed one by one or by the row, never the last', async () => {
    await kart(1003)
    await tikla('İmplant, 46: plandan sil')
    expect(sayfaMetni()).toContain('İmplant — 46 nolu diş (27.000 ₺) plandan silinecek. Emin misiniz?')
    await tikla('Tamam')
    expect(planlari(1003)[0].detayList).toHaveLength(3)
    // Removes both crowns at once and leaves the implant on 47 as the plan's last line.
    await tikla('İmplant Üstü Kron: plandan sil')
    await tikla('Tamam')
    // Whether by row or by tooth, the last line is refused without a question, each way with its
    // own message.
    await tikla('İmplant: plandan sil')
    expect(toast()).toBe('Plandaki son tedavi silinemez — planı komple silin.')
    await tikla('İmplant, 47: plandan sil')
    expect(toast()).toBe('Plandaki son kayıt silinemez — planı komple silin.')
    expect(planlari(1003)[0].detayList).toHaveLength(1)
  })
})
