/*
 * Drives the report page as a user would, against a simulated server whose data the tests read and
 * change through s.depo. Each test sets up the server, logs in with a role and then opens the
 * page, in that order. With s.araya a test holds back, refuses or breaks the answer to a request
 * before the click that sends it. What the page says is then compared with what the server has
 * stored.
 */
import { expect, it } from 'vitest'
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
} from '../../../test/ekran'
import { useUser } from '../../shared/oturum/user'

const chip = (ad: string) => tikla(ad, '[role=tab]')
/**
 * Rows without a patient card button, such as a heading, are not counted. The document is searched
 * on each call, because the table changes between steps.
 */
const satirlar = () => [...document.querySelectorAll<HTMLElement>('tr:has([title="Hasta kartı"])')]
/**
 * The exclamation mark hides that a missing patient gives undefined, which the last test relies
 * on.
 */
const satir = (ad: string) => satirlar().find((tr) => tr.textContent!.includes(ad))!

it('shows each role its views and columns', async () => {
  const s = sunucuKur()
  await girisYap('doktor')
  await sayfaAc('/klinik/rapor')
  const chipler = () => [...document.querySelectorAll('[role=tab]')].map((t) => t.textContent!.trim())
  expect(bul('Onaylı', '[role=tab]').getAttribute('aria-selected')).toBe('true')
  expect(chipler().some((ad) => /Tümü|Yeni|Tutarsız/.test(ad))).toBe(false)
  // Counted before the click, so it stands for the opening alone: the list is asked for once.
  const adet = s.istekler.filter((i) => i.includes('hasta-listesi')).length
  await chip('Onaylı')
  expect([bul('Onaylı', '[role=tab]').getAttribute('aria-selected'), adet]).toEqual(['true', 1])
  expect(sayfaMetni()).not.toContain('Taksitler')

  // The role was switched in another window.
  useUser().setRol(s.depo.roller.find((r) => r.ad === 'ROLE_MUDUR')!)
  await dinlen()
  // Fourteen views less the two that have no chip of their own.
  expect(chipler()).toHaveLength(12)
  expect(sayfaMetni()).toContain('Taksitler')
})

it('keeps a late list out of another view, and a filter from acting where it can’t be seen', async () => {
  const s = sunucuKur()
  await girisYap('mudur', 1)
  await sayfaAc('/klinik/rapor')
  // The promise puts its own resolve function here, so the test decides when the held answer
  // arrives.
  let coz = () => {}
  s.araya('hasta-listesi', { bekle: new Promise<void>((c) => (coz = c)) })
  await chip('Plansız')
  await chip('Borçlu')
  const borclu = satirlar().length
  // The answer for Plansız comes now, after Borçlu is already on the screen, and must not replace
  // its rows.
  coz()
  await dinlen()
  expect(satirlar()).toHaveLength(borclu)

  await sec('Taksite göre süz', 'Kısmen')
  const kismen = satirlar().length
  expect(kismen).toBeLessThan(borclu)
  await chip('Tedavi Devam Eden')
  expect(sayfaMetni()).toContain(`Tedavi Devam Eden ${satirlar().length}`)
  // This view has no instalment column, so the filter chosen under Borçlu must rest: rows without
  // Kısmen show again, and the chip's count agrees with them.
  expect(satirlar().some((tr) => !tr.textContent!.includes('Kısmen'))).toBe(true)
  await chip('Borçlu')
  // Coming back brings the choice into force again; it was set aside, not cleared.
  expect([satirlar().length, alan('Taksite göre süz').value]).toEqual([kismen, 'VAR'])
})

it('claims nothing about a list that could not be loaded', async () => {
  const s = sunucuKur()
  await girisYap('mudur', 1)
  s.araya('hasta-listesi', { durum: 500 })
  await sayfaAc('/klinik/rapor')
  expect(sayfaMetni()).toContain('Liste yüklenemedi')
  // A dash and not 0 TL: a failed load must not read as a patient list without debt.
  expect(sayfaMetni()).toMatch(/Borç ?—/)
  expect(sayfaMetni()).not.toMatch(/Kayıt bulunamadı|0 TL/)
  await tikla('Tekrar dene')
  expect(satirlar().length).toBeGreaterThan(0)
})

it('changes a plan’s category in its row, also for a doctor, beginning with what was saved last', async () => {
  const s = sunucuKur()
  await girisYap('doktor')
  const plan = s.depo.planlar.find((p) => p.hastaId === 1003)!
  // Back ends may log changes of the category only: this note came later than the last of them.
  plan.klinikTakipNot = 'Kardeşi de gelecek'
  await sayfaAc('/klinik/rapor')
  await chip('Kesinleşmemiş')
  const hasta = s.depo.hastalar.find((h) => h.id === 1003)!
  // Looked up anew each time, since saving may redraw the row; the last badge in it is the
  // clinic's category.
  const dugme = () => [...satir(`#${hasta.protokolNo}`).querySelectorAll<HTMLElement>('button.badge')].at(-1)!
  expect(dugme().textContent).toContain('Fiyat Araştırıyor')
  dugme().click()
  await dinlen()
  expect(alan('Not (opsiyonel)').value).toBe('Kardeşi de gelecek')
  await tikla('İptal')
  // Written straight into the log while the plan keeps its older note, so the text expected next
  // can come from the log alone. The panel has to read the log again when it is reopened.
  s.depo.klinikTakipLoglari.push({
    id: 1,
    planId: plan.id,
    degisimTarih: '2026-06-15 10:00:00',
    oncekiDurum: 1,
    yeniDurum: 2,
    takipNot: 'Yüzde on istiyor',
  })
  dugme().click()
  await dinlen()
  expect(alan('Not (opsiyonel)').value).toBe('Yüzde on istiyor')
  expect(sayfaMetni()).toMatch(/15.06.2026 10:00 ?Fiyat Araştırıyor → ?İndirim Talebi/)
  await tikla('Onaylayacak')
  s.araya('takip-guncelle', { durum: 500 })
  await tikla('Kaydet')
  // The panel stays open after a refusal, with the choice kept: Kaydet is clicked again without
  // choosing anew.
  expect(sayfaMetni()).toContain('Güncellenemedi')
  s.araya('takip-guncelle', { kopuk: 'yanit' })
  await tikla('Kaydet')
  expect(dugme().textContent).toContain('Onaylayacak')
  expect(plan).toMatchObject({ klinikTakipDurumu: 3, klinikTakipNot: 'Yüzde on istiyor' })
  // The answer to the second attempt was lost, yet the change counts as saved and stands in the
  // log once.
  expect(s.depo.klinikTakipLoglari.filter((l) => l.planId === plan.id && l.yeniDurum === 3)).toHaveLength(1)

  // A colleague writes a note while the panel is open.
  dugme().click()
  await dinlen()
  await tikla('Olumsuz')
  const yol = `/api/v2/klinik/plan/${plan.id}/takip-guncelle`
  // Goes past the page, so the open panel still holds the older note.
  await istemci.post(yol, { klinikTakipDurumu: 3, klinikTakipNot: 'Cuma gelecek' })
  await tikla('Kaydet')
  // The user touched the category only, so the save carries that and leaves the colleague's note
  // in place.
  expect(plan).toMatchObject({ klinikTakipDurumu: 5, klinikTakipNot: 'Cuma gelecek' })
})

it('adds an audit note to a patient whose plans are all unconfirmed, and counts it', async () => {
  const s = sunucuKur()
  await girisYap('basic')
  await sayfaAc('/klinik/rapor')
  await chip('Kesinleşmemiş')
  const hasta = s.depo.hastalar.find((h) => h.id === 1003)!
  const dugme = () => satir(`#${hasta.protokolNo}`).querySelector<HTMLElement>('[title="Denetim notları"]')!
  const adet = s.depo.denetimNotlari.filter((n) => n.hastaId === 1003).length
  dugme().click()
  await dinlen()
  expect(sayfaMetni()).toContain('Sekreter rolü: sadece Sekreter Cevap')
  // Blanks alone do not make a note.
  await yaz('Not', '  ')
  expect(bul<HTMLButtonElement>('Not Ekle').disabled).toBe(true)
  await yaz('Not', 'Cuma günü arandı')
  s.araya('denetim-not/ekle', { kopuk: 'yanit' })
  await tikla('Not Ekle')
  // Matching against a list of one also proves that the lost answer did not lead to a second note.
  expect(s.depo.denetimNotlari.filter((n) => n.icerik === 'Cuma günü arandı')).toMatchObject([{ noteType: 5 }])
  expect(dugme().textContent).toContain(String(adet + 1))
})

it('closes a process tooth by tooth; the patient leaves the list with the last one', async () => {
  const s = sunucuKur()
  await girisYap('basic')
  await sayfaAc('/klinik/rapor')
  await chip('Süreç Kapatma')
  await tikla('🧹 Kapat')
  expect(sayfaMetni()).toContain('Diş bitirme yetkiniz yok.')

  // The same server and page go on under another role; the list is not opened again.
  await girisYap('sekreter')
  await dinlen()
  const kapat = async () => {
    satir('ÜSTÜN').querySelector<HTMLElement>('[title^="Dişleri bitir"]')!.click()
    await dinlen()
  }
  await kapat()
  expect(sayfaMetni()).toContain('3 diş seçili')
  // Of tooth 36 only the crown is left, of tooth 46 both.
  await tikla('36 İmplant Üstü Kron', 'input')
  await tikla('46 İmplant Üstü Kron', 'input')
  // Three were ticked and two are taken out, so one is finished and two stay half done.
  await tikla('Seçilenleri Bitir')
  expect(sayfaMetni()).toMatch(/1 diş bitirildi \([\d.]+ tarihiyle\) — hastanın yarım dişi kaldı, süreç açık\./)
  expect(satir('ÜSTÜN').querySelector('.text-amber-800')!.textContent).toContain('2')
  const adet = satirlar().length
  await kapat()
  // The doctor finishes one of the two in the meantime.
  const hasta = s.depo.hastalar.find((h) => h.soyad === 'ÜSTÜN')!
  // Done behind the page's back: it still offers two, but only the one left open may be reported
  // as finished.
  s.depo.tedaviler.find((t) => t.hastaId === hasta.id && t.islemDurum !== 'C')!.islemDurum = 'C'
  s.araya('surec-kapatma/bitir', { kopuk: 'yanit' })
  await tikla('Seçilenleri Bitir')
  expect(sayfaMetni()).toContain('1 diş bitirildi · tedavi süreci kapatıldı')
  expect(sayfaMetni()).toContain('(Durum: Bitti)')
  // With no half-done tooth left the patient drops out, so the list is one row shorter and satir
  // finds nothing.
  expect([satirlar().length, satir('ÜSTÜN')]).toEqual([adet - 1, undefined])
})
