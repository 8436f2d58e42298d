/*
 * Drives the whole appointments page against a fake server and checks both what the screen says
 * and what the server's `depo` holds. Each test builds the server, logs in and opens the page, in
 * that order; data put in by `sabah` has to be there before the page reads it. `araya` makes a
 * matching request fail, and `dinlen` waits until the page has settled. The expected dates rest on
 * a clock that stands at 2026-06-15.
 */
import { expect, it, vi } from 'vitest'
import {
  alan,
  ara,
  bul,
  dinlen,
  girisYap,
  sayfaAc,
  sayfaMetni,
  sec,
  subeyeGec,
  sunucuKur,
  tikla,
  yaz,
} from '../../../test/ekran'
import type { KlinikRandevu } from '../../patient/types'
import type { Depo } from '../../../server/store'
import Takvim from './Takvim.vue'

const YOL = '/klinik/randevular'
/**
 * Reads the page anew on every call, since the calendar may have replaced its elements after a
 * change.
 */
const olaylar = () => [...document.querySelectorAll<HTMLElement>('.fc-event')]
/**
 * Gives the first match, or undefined in spite of the `!` when there is none.
 */
const olay = (metin: string) => olaylar().find((el) => el.textContent?.includes(metin))!
/**
 * Empty when no dialog is open, so a check that a text is missing means something only after the
 * dialog was opened.
 */
const dialogMetni = () => document.querySelector('[role=dialog]')?.textContent ?? ''
/** The appointments of one morning, with names of their own. */
function sabah(depo: Depo) {
  // Serves as the template for both records, so it is taken before the list is emptied below.
  const [ilk] = depo.randevular
  const kayit = (ad: string, ek: Partial<typeof ilk>) => {
    const hasta = { ...depo.hastalar[0], id: depo.yeniId(), ad }
    depo.hastalar.push(hasta)
    // `ek` comes last and wins over the defaults; that is how the call ends up with a null doctor
    // instead of 11.
    const randevu = { ...ilk, id: depo.yeniId(), hastaId: hasta.id, subeId: 1, doktorId: 11, durum: null, ...ek }
    depo.randevular.push(randevu)
    // This is the stored object itself, not a copy: tests read the server's state from it, and
    // write to it to play a colleague.
    return randevu
  }
  // Has to come before the calls of `kayit`, which push into whatever list `depo` holds at that
  // moment.
  depo.randevular = []
  const gun = (saat: string) => `2026-06-16 ${saat}:00`
  return {
    prova: kayit('PROVACI', { baslamaTarih: gun('10:00'), bitisTarih: gun('10:45'), randevuTipi: 'PROVA' }),
    arama: kayit('ARANAN', {
      baslamaTarih: '2026-06-15 09:00:00',
      bitisTarih: '2026-06-15 09:15:00',
      randevuTipi: 'ARAMA',
      doktorId: null,
    }),
  }
}
/**
 * Takes the first option offered, so the name must be specific enough to bring the wanted patient
 * to the top.
 */
async function hastaSec(ad: string) {
  await ara('Hasta Ara', ad)
  document.querySelector<HTMLElement>('[role=option]')!.click()
  await dinlen()
}

it('books one appointment, though the answer got lost and the button was pressed twice', async () => {
  const s = sunucuKur()
  await girisYap('sekreter')
  await sayfaAc(YOL)
  await tikla('Yeni Randevu')
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('Hekim seçiniz.')
  await sec('Hekim', 'Çağrı')
  // 21:45 plus 180 minutes is 00:45, past midnight, so the end would lie before the start.
  await sec('Başlama', '21:45')
  await sec('Süre (dk)', '180')
  await yaz('Açıklama', 'Ağrı var')
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('Bitiş saati başlamadan sonra olmalı.')
  await sec('Başlama', '14:15')
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('Hasta seçiniz.')
  await hastaSec('özge')

  const sms = s.depo.smsler.length
  // The request gets through and only its answer is lost, so the appointment may already be stored
  // when the page sees a failure.
  s.araya('mevcut-hasta', { kopuk: 'yanit' })
  // Two bare clicks with no wait between them; an awaited `tikla` could let the page react before
  // the second.
  bul('Kaydet').click()
  bul('Kaydet').click()
  await dinlen()
  // One record although two clicks and a lost answer could have made more; 14:15 plus 180 minutes
  // ends at 17:15.
  expect(s.depo.randevular.filter((r) => r.aciklama === 'Ağrı var')).toMatchObject([
    { doktorId: 12, baslamaTarih: '2026-06-15 14:15:00', bitisTarih: '2026-06-15 17:15:00', durum: 'B' },
  ])
  expect(s.depo.smsler.length).toBe(sms + 1)
  expect(sayfaMetni()).toContain('Randevu eklendi.')
  expect(olay('14:15')).toBeTruthy()
  // The next one begins at the same time, without a patient, doctor or note.
  await tikla('Yeni Randevu')
  expect([alan('Başlama').value, alan('Süre (dk)').value, alan('Açıklama').value]).toEqual(['14:15', '30', ''])
  expect(alan<HTMLSelectElement>('Hekim').selectedIndex).toBe(0)
  expect(dialogMetni()).not.toContain('Temizle')
})

it('asks for the time after a press on a day of the month', async () => {
  sunucuKur()
  await girisYap('sekreter')
  const { w } = await sayfaAc(YOL)
  // Raises the calendar's own event with an empty time, as a press on a whole day does.
  w.findComponent(Takvim).vm.$emit('bos', '2026-06-18', '')
  await dinlen()
  await sec('Hekim', 'Çağrı')
  await yaz('Açıklama', 'Ağrı var')
  await hastaSec('özge')
  await tikla('Kaydet')
  // The pressed day is taken over, but the time stays empty instead of being filled with a guess.
  expect([alan('Tarih').value, alan('Başlama').value]).toEqual(['2026-06-18', ''])
  expect(sayfaMetni()).toContain('Başlama saati seçiniz.')
})

it('a move stays when it is saved, keeps what others wrote, and is undone when it is refused', async () => {
  const s = sunucuKur()
  const { prova } = sabah(s.depo)
  await girisYap('sekreter')
  const { w } = await sayfaAc(YOL)
  // Moves the appointment as the calendar would: the record handed over carries the start read
  // from the screen, which may be older than the one on the server.
  const tasi = async (
    baslamaSaati: string,
    bitisSaati: string,
    hastaId: number | null = prova.hastaId,
    tarih = '2026-06-16',
  ) => {
    const gosterilen = { ...prova, hastaId, baslamaTarih: `2026-06-16 ${olay('PROVACI').textContent!.slice(0, 5)}:00` }
    w.findComponent(Takvim).vm.$emit('tasi', gosterilen as unknown as KlinikRandevu, {
      tarih,
      baslamaSaati,
      bitisSaati,
    })
    // After a single tick the new time must already show, before the server's answer is waited
    // for.
    await w.vm.$nextTick()
    expect(olay('PROVACI').textContent).toContain(baslamaSaati)
    await dinlen()
  }
  // Written straight to the server after the page was loaded or before it reloads, so a move that
  // sent back a whole old copy would wipe it out.
  prova.aciklama = 'Telefonda değişti'
  // An appointment may name no patient.
  await tasi('12:00', '12:30', null)
  expect(prova).toMatchObject({ baslamaTarih: '2026-06-16 12:00:00', aciklama: 'Telefonda değişti' })
  expect(olay('PROVACI').textContent).toContain('12:00')

  // The refusal puts the appointment back to 12:00, the last time that was saved.
  s.araya('/guncelle', { durum: 409, metin: 'Bu saat kapalı' })
  await tasi('15:00', '15:30')
  expect(sayfaMetni()).toContain('Bu saat kapalı')
  expect(olay('PROVACI').textContent).toContain('12:00')

  // Saved, but the answer is lost: the page has to find out that 14:00 holds, rather than report
  // an error or move back.
  s.araya('/guncelle', { kopuk: 'yanit' })
  await tasi('14:00', '14:30')
  expect(sayfaMetni()).not.toContain('Güncellenemedi')
  expect([prova.baslamaTarih.slice(11, 16), olay('PROVACI').textContent!.slice(0, 5)]).toEqual(['14:00', '14:00'])

  // Tomorrow's visit has slipped into this morning.
  await tasi('09:00', '09:30', prova.hastaId, '2026-06-15')
  expect(sayfaMetni()).toContain('Bu saat geçti. Yine de kaydedilsin mi?')
  await tikla('Vazgec')
  expect([prova.baslamaTarih, olay('PROVACI').textContent!.slice(0, 5)]).toEqual(['2026-06-16 14:00:00', '14:00'])

  // Moved by a colleague meanwhile: who leaves it at that sees where it is now.
  Object.assign(prova, { baslamaTarih: '2026-06-16 17:00:00', bitisTarih: '2026-06-16 17:30:00' })
  // The screen still says 14:00 while the server says 17:00. Giving up must show 17:00, neither
  // the old time nor the 11:00 that was tried.
  await tasi('11:00', '11:30')
  await tikla('Vazgeç')
  expect(olay('PROVACI').textContent).toContain('17:00')
})

it('gives the keyboard back to the appointment whose arrival was marked, not to its neighbour', async () => {
  const { depo } = sunucuKur()
  const { prova } = sabah(depo)
  // A second appointment at the same time with another patient gives the focus a wrong place to
  // land.
  depo.randevular.push({ ...prova, id: depo.yeniId(), hastaId: depo.hastalar[0].id })
  await girisYap('sekreter')
  await sayfaAc(YOL)
  // A click made by script does not move the focus, so it is set by hand first.
  olay('PROVACI').focus()
  olay('PROVACI').click()
  await dinlen()
  await tikla('Geldi')
  await tikla('Kapat')
  expect(prova.durum).toBe('R')
  expect(document.activeElement?.textContent).toContain('PROVACI')

  // Deleted by a colleague, after the calendar was scrolled: the next one takes over, not the page.
  document.dispatchEvent(new Event('scroll'))
  // Works by identity, as `prova` is the very object in the list.
  depo.randevular = depo.randevular.filter((r) => r !== prova)
  document.dispatchEvent(new Event('visibilitychange'))
  await dinlen()
  expect(document.activeElement?.hasAttribute('data-olay')).toBe(true)
})

it('"back" from a patient finds the calendar as it was left', async () => {
  sunucuKur()
  await girisYap('sekreter')
  const { router } = await sayfaAc(YOL)
  // The state to compare: whether the week view is pressed, the heading with the period, and
  // whether the doctor's filter is on.
  const hal = () => [
    bul('Hafta', '[aria-label="Takvim görünümü"] button').getAttribute('aria-pressed'),
    document.querySelector('h2[aria-live]')?.textContent?.trim(),
    bul('Çağrı').getAttribute('aria-pressed'),
  ]
  const bugunku = hal()
  await tikla('Sonraki hafta')
  await tikla('Çağrı')
  const birakilan = hal()
  // Without a real change beforehand, the last comparison would pass even if nothing were
  // remembered.
  expect(birakilan).not.toEqual(bugunku)
  await router.push('/klinik/hasta/1005')
  await dinlen()
  router.back()
  await dinlen()
  expect(hal()).toEqual(birakilan)
})

it('a calendar that could not be read never looks free', async () => {
  const s = sunucuKur()
  await girisYap('sekreter')
  await sayfaAc(YOL)
  expect(document.querySelector('.ortu.tam')).toBeNull()
  // Fails one reading of the list; the retry below succeeds without anything being reset.
  s.araya('randevu/liste', { durum: 500 })
  await tikla('Sonraki hafta')
  expect(document.querySelector('.ortu.tam')?.textContent).toContain('Randevular yüklenemedi')
  await tikla('Tekrar dene')
  expect(document.querySelector('.ortu.tam')).toBeNull()
  expect(olaylar().length).toBeGreaterThan(20)
})

it('a call without a doctor can be corrected and marked; once made it is called back no more', async () => {
  const { depo } = sunucuKur()
  const { arama } = sabah(depo)
  // Missed last week.
  Object.assign(arama, { baslamaTarih: '2026-06-10 09:00:00', bitisTarih: '2026-06-10 09:15:00' })
  await girisYap('sekreter')
  await sayfaAc(YOL)
  await tikla('Liste')
  // Looked up on each call, so it gives null once the panel is gone.
  const panel = () => document.querySelector('[aria-labelledby=aranacaklar]')
  expect(panel()?.textContent).toMatch(/ARANAN.*gecikti/)
  await tikla('ARANAN', '[aria-labelledby=aranacaklar] button')
  expect(alan('Hekim').disabled).toBe(true)
  await yaz('Açıklama', 'Akşam aranacak')
  await tikla('Kaydet')
  expect(arama).toMatchObject({ aciklama: 'Akşam aranacak', doktorId: null })
  await tikla('ARANAN', '[aria-labelledby=aranacaklar] button')
  await tikla('Geldi')
  expect(bul('Geldi').getAttribute('aria-pressed')).toBe('true')
  // The panel disappears because its only call has been made.
  expect([arama.durum, panel()]).toEqual(['R', null])
  await tikla('Sil')
  // The first press asks for confirmation; the selector picks the filled button that confirms, not
  // the outlined one.
  await tikla('Sil', '.btn-error:not(.btn-outline)')
  expect(depo.randevular).not.toContain(arama)
})

it('proposes the doctor whose calendar is shown, and leaves another one who was chosen', async () => {
  sunucuKur()
  await girisYap('sekreter')
  const { w } = await sayfaAc(YOL)
  const hekim = () => alan<HTMLSelectElement>('Hekim').selectedOptions[0].text
  // Returns the doctor proposed on opening, then picks Şule and cancels. Each later call therefore
  // starts with Şule left in the form.
  async function acilinca(ac: () => unknown) {
    await ac()
    await dinlen()
    const oneri = hekim()
    await sec('Hekim', 'Şule')
    await tikla('Vazgeç')
    return oneri
  }
  const dugme = () => tikla('Yeni Randevu')
  await tikla('İpek Işık')
  expect(await acilinca(dugme)).toBe('İpek Işık')
  expect(await acilinca(dugme)).toMatch(/^Şule/)
  // A press in the calendar proposes the doctor shown there again, even though the button had kept
  // Şule.
  expect(await acilinca(() => w.findComponent(Takvim).vm.$emit('bos', '2026-06-18', '11:00'))).toBe('İpek Işık')
  await tikla('Çağrı')
  expect(await acilinca(dugme)).toMatch(/^Çağrı/)
})

it('another branch shows its own calendar, whatever doctor, patient and filter were chosen before', async () => {
  sunucuKur()
  await girisYap('mudur', 1)
  await sayfaAc(YOL)
  await tikla('Yeni Randevu')
  await sec('Hekim', 'Şule')
  await yaz('Açıklama', 'Ağrı var')
  await hastaSec('özge')
  await tikla('Vazgeç')
  await tikla('İpek Işık')
  await subeyeGec(2)
  expect(new Set(olaylar().map((el) => el.querySelector('i')?.textContent))).toContain('Oğuz Şimşek')
  await tikla('Yeni Randevu')
  expect(alan<HTMLSelectElement>('Hekim').selectedIndex).toBe(0)
  expect([alan('Açıklama').value, dialogMetni().includes('Temizle')]).toEqual(['', false])
  await tikla('Vazgeç')
  // Back at the first branch the unfinished form returns, so it was set aside rather than thrown
  // away.
  await subeyeGec(1)
  await tikla('Yeni Randevu')
  expect([alan('Açıklama').value, dialogMetni().includes('Temizle')]).toEqual(['Ağrı var', true])
})

it('what was left in doubt at one branch waits there, and is nothing to another', async () => {
  const s = sunucuKur()
  await girisYap('mudur', 1)
  const { router } = await sayfaAc(YOL)
  await tikla('Yeni Randevu')
  await sec('Hekim', 'Şule')
  await yaz('Açıklama', 'Ağrı var')
  await hastaSec('özge')
  s.araya('mevcut-hasta', { kopuk: true })
  await tikla('Kaydet')
  // Goes by way of another page, so the appointments page is left and opened again, unlike a
  // change of branch while it stays open.
  const subedeAc = async (id: number) => {
    await router.push('/klinik/sms')
    await subeyeGec(id)
    await router.push(YOL)
    await dinlen()
    await tikla('Yeni Randevu')
    return [alan('Açıklama').value, dialogMetni().includes('Temizle')]
  }
  expect([await subedeAc(2), await subedeAc(1)]).toEqual([
    ['', false],
    ['Ağrı var', true],
  ])
})

it('a doctor sees and books only his own', async () => {
  sunucuKur()
  await girisYap('doktor')
  await sayfaAc(YOL)
  expect(sayfaMetni()).not.toContain('Hekimler:')
  const ipuclari = olaylar().map((el) => el.title)
  // Makes sure there are events at all; the check for other doctors would pass on an empty
  // calendar.
  expect(ipuclari.length).toBeGreaterThan(5)
  expect(ipuclari.filter((ipucu) => !ipucu.includes('İpek Işık'))).toEqual([])
  await tikla('Yeni Randevu')
  expect([alan('Hekim').value, alan('Hekim').disabled]).toEqual(['11', true])
})

it('lists and prints seven days from today; a name is never markup', async () => {
  const s = sunucuKur()
  const { prova } = sabah(s.depo)
  s.depo.hastalar.find((h) => h.id === prova.hastaId)!.ad = '<img src=x>'
  await girisYap('sekreter')
  await sayfaAc(YOL)
  expect(olay('<img src=x>').querySelector('img')).toBeNull()
  await tikla('Liste')
  expect([bul<HTMLButtonElement>('Önceki 7 Gün').disabled, sayfaMetni().includes('15 Haz – 21 Haz 2026')]).toEqual([
    true,
    true,
  ])
  // Null is what `window.open` returns when the browser blocks the window.
  const acan = vi.spyOn(window, 'open').mockReturnValue(null)
  await tikla('Çıktı')
  expect(sayfaMetni()).toContain('Pop-up engellendi. Lütfen izin verin.')
  const write = vi.fn()
  acan.mockReturnValue({ document: { write, close() {} }, closed: true } as unknown as Window)
  for (const dugme of document.querySelectorAll<HTMLElement>('button[title=Yazdır]')) dugme.click()
  // Joins everything written for all the printed days, so the checks below cover every page at
  // once.
  const sayfalar = write.mock.calls.flat().join('')
  expect(sayfalar).toContain('&lt;img src=x&gt;')
  expect(sayfalar).not.toContain('<img')
  acan.mockRestore()
  await tikla('Sonraki 7 Gün')
  expect(sayfaMetni()).toContain('22 Haz – 28 Haz 2026')
})

it('a calendar left open on today shows the new week in the morning, one left elsewhere stays there', async () => {
  sunucuKur()
  await girisYap('sekreter')
  await sayfaAc(YOL)
  async function uyan(an: string) {
    vi.setSystemTime(an)
    window.dispatchEvent(new Event('focus'))
    await dinlen()
  }
  // 22 June is the Monday after the week shown, and the focus event tells the page that someone is
  // back.
  await uyan('2026-06-22T08:00:00')
  expect(sayfaMetni()).toContain('22 Haz – 28 Haz 2026')
  await tikla('Sonraki hafta')
  // The calendar was moved on to another week by hand, so a new day must not pull it back.
  await uyan('2026-06-23T08:00:00')
  expect(sayfaMetni()).toContain('29 Haz – 5 Tem 2026')
})
