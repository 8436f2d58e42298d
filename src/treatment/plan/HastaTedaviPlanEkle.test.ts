/*
 * Runs the tab for treatment plans as a user would: picking teeth and treatments, storing them as
 * a new plan or in an existing one, and editing what is stored. `sekmeAc` logs in, reads the
 * patient and mounts the tab; the results are then checked both on the page and in the store of
 * the test server. Answers prepared with `araya` stand for refusals, failures and lost replies,
 * and must be set before the press that needs them.
 */
import { beforeEach, expect, it } from 'vitest'
import {
  ac,
  alan,
  bul,
  dinlen,
  girisYap,
  sayfaMetni,
  sunucuKur,
  tikla,
  yaz,
  type Ekran,
  type Sunucu,
} from '../../../test/ekran'
import HastaCore from '../../patient/kart/HastaCore.vue'
import { api } from '../../shared/api'
import HastaTedaviPlanEkle from './HastaTedaviPlanEkle.vue'

let s: Sunucu
let ekran: Ekran
beforeEach(() => {
  // Set up anew before each test, so plans stored or deleted by one do not show in the next.
  s = sunucuKur()
})
/**
 * Filters anew at each call but hands out the stored objects themselves, so a plan taken at the
 * start of a test shows later changes.
 */
const planlari = (hastaId: number) => s.depo.planlar.filter((p) => p.hastaId === hastaId)
const kapali = (ad: string) => bul<HTMLButtonElement>(ad).disabled
/**
 * The login comes first because the patient is read through the same `api`, and the tab is mounted
 * only when that record is there.
 */
async function sekmeAc(hastaId: number, kullanici = 'doktor', subeId?: number) {
  const user = await girisYap(kullanici, subeId)
  const { data: hasta } = await api.get(`/api/v2/klinik/hasta/${hastaId}`)
  ekran = await ac(HastaTedaviPlanEkle, { hasta, hastaId })
  return user
}
/**
 * Empties the search afterwards, so the next pick does not start from a narrowed list.
 */
async function turSec(ad: string) {
  await yaz('Tedavi ara', ad)
  await tikla(ad)
  await yaz('Tedavi ara', '')
}

it('builds a plan from teeth and treatments picked in either order', async () => {
  await sekmeAc(1001)
  await tikla('16')
  await tikla('17')
  // Typed without the Turkish letters and taken with Enter, it must still find 'Gömülü Diş
  // Çekimi', once for each of the two picked teeth.
  await yaz('Tedavi ara', 'gomulu')
  alan('Tedavi ara').dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }))
  await dinlen()
  expect(sayfaMetni()).toContain('2 tedavi eklendi.')
  expect(alan('Tedavi ara').value).toBe('')

  await turSec('Gömülü Diş Çekimi')
  // The selector keeps to the teeth of the chart, as the number 17 by now also belongs to a picked
  // line.
  await tikla('17', '[data-dis]')
  expect(sayfaMetni()).toContain('1 diş zaten seçili tedavide.')

  // A whole jaw as one unit gives way to a tooth, and a unit pressed twice is dropped.
  await tikla('Üst çene tek birim — ücret diş sayısıyla çarpılmaz')
  await tikla('Üst çene tek birim — ücret diş sayısıyla çarpılmaz')
  // On, off and on again: the upper jaw is picked when tooth 36 is pressed and replaces it, which
  // the stored line for 36 confirms.
  await tikla('Üst çene tek birim — ücret diş sayısıyla çarpılmaz')
  await tikla('36')
  await turSec('Muayene')
  await turSec('Total Protez')
  await tikla('Alt çene tek birim — ücret diş sayısıyla çarpılmaz')
  await turSec('Zirkonyum Kron')
  await tikla('Üst çene tümü')
  // Two extractions, one examination on 36, one prosthesis for the lower jaw and a crown on each
  // of the 16 upper teeth make 20.
  expect(sayfaMetni()).toContain('Seçilen Tedaviler (20)')

  // Tooth 17 has two lines by now. The crown goes and the extraction stays, as the stored lines
  // below show, which leaves 19.
  await tikla('Sil: 17')
  await yaz('Hekim notu', 'kron 12345 !')
  expect(kapali('Tedavi Planı Ekle')).toBe(true)
  await yaz('Hekim notu', 'kronlar')
  // Calling `click()` from a script does not move the focus. It is put on the button by hand, so
  // that the last check can tell where the focus goes from there.
  bul('Tedavi Planı Ekle').focus()
  await tikla('Tedavi Planı Ekle')
  expect(sayfaMetni()).toContain('19 tedavi seçildi. Toplam')

  // A refusal must leave the question open with its message and store nothing, so that the same
  // button can be pressed again.
  s.araya('plan/ekle', { durum: 409, metin: 'Şimdi olmaz.' })
  await tikla('Evet, oluştur')
  expect(sayfaMetni()).toContain('Şimdi olmaz.')
  expect(planlari(1001)).toHaveLength(0)
  // Two presses without a pause between them; the single plan afterwards shows that the second one
  // stores nothing.
  bul('Evet, oluştur').click()
  await tikla('Evet, oluştur')
  expect(sayfaMetni()).toContain('Tedavi planı kaydedildi.')
  expect(planlari(1001)).toHaveLength(1)
  const [plan] = planlari(1001)
  expect(plan).toMatchObject({ durum: 'A', doktorId: 11, aciklama: 'kronlar' })
  const satirlar = plan.detayList.map((d) => [d.disNo, d.tedaviTurId, d.ucret])
  expect(satirlar.slice(0, 5)).toEqual([
    ['16', 507, 7500],
    ['17', 507, 7500],
    ['36', 501, 500],
    ['ALT', 513, 32000],
    ['18', 510, 10000],
  ])
  expect(satirlar).toHaveLength(19)
  expect(sayfaMetni()).toContain('Henüz tedavi seçilmedi.')
  expect(sayfaMetni()).toContain('PLAN-1')
  // Not on the new plan's teeth, whose press deletes.
  expect(document.activeElement).toBe(alan('Hekim notu'))
})

it('adds to a plan that still takes treatments, and says why another one does not', async () => {
  // The approved plan comes first and the new one second; the tests on this patient rely on that
  // order.
  const [onayli, yeni] = planlari(1007)
  await sekmeAc(1007)
  await tikla('15', '[data-dis]')
  await turSec('Kanal Tedavisi')
  bul('Varolan Plana Ekle').focus()
  await tikla('Varolan Plana Ekle')
  expect(kapali('Plana Ekle')).toBe(true)
  expect(sayfaMetni()).toContain('15 — Kanal Tedavisi — 6.500 ₺')
  // Without such a radio button the optional call does nothing, and the mistake shows only in the
  // checks that follow.
  const sec = (id: number) => document.querySelector<HTMLInputElement>(`input[type=radio][value="${id}"]`)?.click()
  sec(onayli.id)
  await dinlen()
  await tikla('Plana Ekle')
  // The refusal keeps the picked treatment, so it can go to the other plan without being picked
  // again.
  expect(sayfaMetni()).toContain('Onaylı plana tedavi eklenemez.')
  expect(sayfaMetni()).toContain('Seçilen Tedaviler (1)')
  sec(yeni.id)
  await dinlen()
  await tikla('Plana Ekle')
  expect(yeni.detayList.at(-1)).toMatchObject({ disNo: '15', tedaviTurId: 504, ucret: 6500 })
  expect(sayfaMetni()).toContain('Henüz tedavi seçilmedi.')
  expect(document.activeElement).toBe(alan('Hekim notu'))
})

it('stores a plan once, however often its answer gets lost, and tells another one from it', async () => {
  await sekmeAc(1001)
  await tikla('16')
  await turSec('Kanal Tedavisi')
  await yaz('Hekim notu', 'kanallar')
  await tikla('Tedavi Planı Ekle')
  // The plan is stored although its reply is lost: the store holds 1 while the page cannot tell
  // yet.
  s.araya('plan/ekle', { kopuk: 'yanit' })
  // The server is still storing it when the list is read after the lost answer, and after the failure.
  s.araya('plan-list', {})
  for (let i = 0; i < 2; i++) s.araya('plan-list', { durum: 200, metin: '[]' })
  await tikla('Evet, oluştur')
  expect([sayfaMetni().includes('henüz belli değil'), planlari(1001).length]).toEqual([true, 1])
  // The prepared empty lists are used up, so the plan is found this time and the second press
  // sends nothing: the store still holds 1.
  await tikla('Evet, oluştur')
  expect([sayfaMetni().includes('bir daha gönderilmedi.'), planlari(1001).length]).toEqual([true, 1])

  // The same price on another tooth is another plan.
  await tikla('17', '[data-dis]')
  await turSec('Kanal Tedavisi')
  await yaz('Hekim notu', 'kanallar')
  await tikla('Tedavi Planı Ekle')
  s.araya('plan/ekle', { durum: 504 })
  await tikla('Evet, oluştur')
  // What was picked and typed outlives the card while nobody knows.
  ekran.w.unmount()
  await sekmeAc(1001)
  expect([sayfaMetni().includes('Seçilen Tedaviler (1)'), alan('Hekim notu').value]).toEqual([true, 'kanallar'])
  await tikla('Tedavi Planı Ekle')
  await tikla('Evet, oluştur')
  // Teeth 16 and 17 once each: neither the lost reply nor the 504 has led to a double plan.
  expect(planlari(1001).map((p) => p.detayList[0].disNo)).toEqual(['16', '17'])
})

it('says what could not be read, and offers to read it again', async () => {
  // Each of the three reads fails once, so the retry below gets the ordinary answer.
  for (const yol of ['plan-list', 'tedavi-tur', 'tedavi-list']) s.araya(yol, { durum: 500 })
  await sekmeAc(1007)
  // A failed read must not pass for a branch without treatment types.
  expect(sayfaMetni()).not.toContain('Şubeye tanımlı tedavi türü yok.')
  for (const metin of ['Planlar yüklenemedi', 'Tedavi türleri yüklenemedi', 'Onaylı tedaviler yüklenemedi']) {
    // Several alerts stand side by side, so the one to retry is found by its text and its own
    // button is pressed.
    const yer = [...document.querySelectorAll('[role=alert]')].find((e) => e.textContent.includes(metin))
    yer!.querySelector('button')!.click()
    await dinlen()
  }
  expect(sayfaMetni()).toContain('Tedavi Planları (2)')
  expect(document.body.textContent).not.toContain('Tekrar dene')
})

it('takes lines out of new plans only, deletes them, and keeps their notes', async () => {
  const [onayli, yeni] = planlari(1007)
  await sekmeAc(1007)
  // Of the two plans only the new one offers deletion, and the buttons for single lines are as
  // many as its lines.
  expect(document.querySelectorAll('[title="Planı sil"]')).toHaveLength(1)
  expect(document.querySelectorAll('[title^="Sil: "]')).toHaveLength(yeni.detayList.length)

  const once = yeni.detayList.length
  await tikla('Sil: 15')
  expect(sayfaMetni()).toContain('Kompozit Dolgu · Diş No: 15 tedavisi plandan silinecek.')
  s.araya('/sil', { durum: 500 })
  await tikla('Evet, Sil')
  expect(sayfaMetni()).toContain('Silinemedi')
  await tikla('Evet, Sil')
  expect(yeni.detayList).toHaveLength(once - 1)

  bul('Notu düzenle').click()
  await dinlen()
  await yaz('Hekim notu', '')
  // Written straight into the store, like a note by somebody else while the editor is open. The
  // first save only warns and shows that text; the second one replaces it with the empty note.
  yeni.aciklama = 'Önce film'
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('kaydederseniz silinir: Önce film')
  await tikla('Kaydet')
  expect(yeni.aciklama).toBe('')
  expect(sayfaMetni()).toContain('Henüz hekim notu eklenmedi.')

  await tikla('Planı sil')
  expect(sayfaMetni()).toContain('PLAN-2 silinecek.')
  await tikla('Evet, sil')
  expect(planlari(1007)).toEqual([onayli])
  expect(sayfaMetni()).toContain('Tedavi Planları (1)')

  // A colleague deletes the last one: what was typed can still be read.
  await tikla(onayli.aciklama ? 'Notu düzenle' : 'Not ekle')
  await yaz('Hekim notu', 'Greft gerekli')
  s.depo.planlar = s.depo.planlar.filter((p) => p !== onayli)
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('📝 Hekim Notu — silinmiş plan')
  expect(alan('Hekim notu').value).toBe('Greft gerekli')
  await tikla('Vazgeç')
  expect(sayfaMetni()).not.toContain('Tedavi Planları')
})

it('lets a manager choose among the doctors of the patient’s branch, wherever the card was opened', async () => {
  // The manager is logged in at branch 1, yet the choice must follow the patient's branch.
  const user = await sekmeAc(2001, 'mudur', 1)
  const secenekler = () => [...alan<HTMLSelectElement>('Hekim:').options].map((o) => o.text)
  expect(secenekler()).toEqual([
    'Hekim seçin...',
    'Çağrı Öztürk — Cerrahi',
    'Ilgın Güneş — Protez',
    'Oğuz Şimşek — Cerrahi',
  ])
  await tikla('Süt')
  // Pressed while the milk teeth are shown; the check for tooth 12 proves that the chart has gone
  // back to the permanent ones.
  await tikla('ALL-ON-4')
  // What was added is in view.
  expect(document.querySelector('[data-dis="12"]')).not.toBeNull()
  await yaz('Hekim notu', 'Tam çene')
  // Treatments and note are there, so the missing doctor is what still holds the button back.
  expect(kapali('Tedavi Planı Ekle')).toBe(true)
  await yaz('Hekim:', '21')
  bul('Tedavi Planı Ekle').focus()
  await tikla('Tedavi Planı Ekle')
  await tikla('Evet, oluştur')
  expect(planlari(2001).at(-1)).toMatchObject({ doktorId: 21 })
  // The choice is kept on the logged-in user as well, not just in the stored plan.
  expect(user.selectedDoktor?.id).toBe(21)
  // Not in the choice of the doctor, which an arrow key would change for the next plan.
  expect(document.activeElement).toBe(alan('Hekim notu'))
})

it('warns of missing films only when it knows of none, and looks again when the tab is shown again', async () => {
  await girisYap('doktor')
  s.depo.fotolar = s.depo.fotolar.filter((f) => f.hastaId !== 1001)
  // The store has no films for this patient, but the read fails, so the page does not know that
  // and must stay silent.
  s.araya('fotolar', { durum: 500 })
  // Mounts the whole card and not just the tab, because the test leaves the tab and comes back to
  // it.
  await ac(HastaCore, { hastaId: 1001, defaultTab: 'plan-ekle' })
  expect(sayfaMetni()).not.toContain('Film girilmemiş.')
  await tikla('16')
  await turSec('Kanal Tedavisi')
  await tikla('Onaylı Ted.')
  // Coming back reads the films again. This time the answer is an empty list, and only now may the
  // warning appear.
  await tikla('Plan Ekle', '[role=tab]')
  expect(sayfaMetni()).toContain('Film girilmemiş.')
  // What was picked waits for the user.
  expect(sayfaMetni()).toContain('Seçilen Tedaviler (1)')
})
