/*
 * Tests the two pages on which the unit works through its tasks: the overview by day or period,
 * and the end of the day. `kur` fills the store with one open task for each date given, `satirda`
 * presses a button in one patient's row, and the outcome is checked both on the screen and in the
 * store. Many tests change the store behind the page's back, as a colleague would, or make an
 * answer fail, to see that no message claims more than what happened.
 */
import { expect, it } from 'vitest'
import { ac, dinlen, girisYap, istemci, sayfaMetni, subeyeGec, sunucuKur, tikla, yaz } from '../../../test/ekran'
import type { HtbGorev } from '../types'
import HtbGorevlerim from './HtbGorevlerim.vue'
import HtbGunSonu from './HtbGunSonu.vue'

/** Days from the test's Monday, each a task of a patient of its own in branch 1. */
async function kur(...gunler: string[]) {
  const sunucu = sunucuKur()
  await girisYap('htb_manager', 1)
  const { depo } = sunucu
  const hastalar = depo.hastalar.filter((h) => h.subeId === 1)
  // Ids, titles and names follow the order of the dates: task 1 is 'İş 1' of İSMAİL, task 2 'İş 2'
  // of AYŞE, then CAN and DERYA. There are four names, so no more than four dates fit.
  depo.htbGorevler = gunler.map((hedefTarih, i): HtbGorev => {
    Object.assign(hastalar[i], { ad: ['İSMAİL', 'AYŞE', 'CAN', 'DERYA'][i], soyad: 'IŞIK' })
    const ortak = { aciklama: null, tamamlanmaTarih: null, sonucNotu: null, durum: 'ACIK' } as const
    return { ...ortak, id: i + 1, hastaId: hastalar[i].id, bolge: 'ONAYLI', baslik: `İş ${i + 1}`, hedefTarih }
  })
  // Looks the task up afresh at each call, and gives undefined once it has been deleted despite
  // the `!`.
  return { ...sunucu, gorev: (id: number) => depo.htbGorevler.find((g) => g.id === id)! }
}
/**
 * Takes the first table row that mentions the patient, and in it the control whose title, label or
 * text is exactly `dugme`. If there is none, the error carries the page's text, which shows what
 * was there instead.
 */
async function satirda(hasta: string, dugme: string) {
  const satir = [...document.querySelectorAll('tbody tr')].find((tr) => tr.textContent?.includes(hasta))
  const el = [...(satir?.querySelectorAll<HTMLElement>('button, input') ?? [])].find((e) =>
    [e.title, e.getAttribute('aria-label'), e.textContent?.trim()].includes(dugme),
  )
  if (!el) throw new Error(`${hasta}: "${dugme}" yok. ${sayfaMetni()}`)
  el.click()
  await dinlen()
}

it('shows what is late beside one day, and a change stays though its answer gets lost', async () => {
  const { araya, gorev } = await kur('2026-06-12', '2026-06-15', '2026-06-17')
  await ac(HtbGorevlerim)
  expect(sayfaMetni()).toContain('Gecikmiş — geçmişten devren 1')
  expect(sayfaMetni()).toContain('3 gün geç')
  // The date and the count stand in separate elements, so their texts run together: '15.06.2026'
  // and '1 görev'.
  expect(sayfaMetni()).toContain('BUGÜN — 15.06.20261 görev · 🔴 1 açık')

  await satirda('İSMAİL', 'Bugüne al')
  expect(gorev(1).hedefTarih).toBe('2026-06-15')
  expect(sayfaMetni()).not.toContain('Gecikmiş')
  await satirda('AYŞE', 'Yarına at')
  expect(gorev(2).hedefTarih).toBe('2026-06-16')
  araya('tamamla', { kopuk: 'yanit' })
  await satirda('İSMAİL', 'Bitir')
  expect(sayfaMetni()).toContain('Görev tamamlandı.')
  // AYŞE's task has moved to tomorrow, which leaves İSMAİL's as the only one today: 1 of 1 is
  // 100%.
  expect(sayfaMetni()).toContain('1 görev · ✓ 1 biten 100%')

  await tikla('Çar 17')
  expect(sayfaMetni()).toContain('ÇARŞAMBA — 17.06.20261 görev')
  await satirda('CAN', 'Sil')
  await tikla('Tamam')
  expect(gorev(3)).toBeUndefined()
  expect(sayfaMetni()).toContain('Bu güne görev yok.')
})

it('moves only the late tasks that the filters leave, and tells of those that stayed', async () => {
  const { araya, gorev } = await kur('2026-06-10', '2026-06-11', '2026-06-12')
  await ac(HtbGorevlerim)
  // Typed in small letters, the name must still find 'İSMAİL IŞIK', which takes the Turkish pairs
  // İ/i and I/ı.
  await yaz('Hasta / Hekim / Sorumlu filtresi', 'ismail ışık')
  expect(sayfaMetni()).toContain('(1 filtreli)')
  await yaz('Hasta / Hekim / Sorumlu filtresi', '')
  await yaz('Görev filtresi', 'iş 3')
  await tikla('→ Hepsini bugüne al')
  expect(sayfaMetni()).toContain('1 gecikmiş görev bugüne alınsın mı?')
  await tikla('Tamam')
  expect([1, 2, 3].map((id) => gorev(id).hedefTarih)).toEqual(['2026-06-10', '2026-06-11', '2026-06-15'])

  await yaz('Görev filtresi', '')
  // Tasks 1 and 2 are still late. The first fails and is named in the message, the second is moved
  // all the same.
  araya('gorev/1/ertele', { durum: 500 })
  await tikla('→ Hepsini bugüne al')
  await tikla('Tamam')
  expect(sayfaMetni()).toContain('1 görev bugüne alındı. Yapılamayan 1 kayıt: İSMAİL IŞIK, İş 1.')
})

it('leaves tasks where a colleague has put them meanwhile', async () => {
  const { gorev } = await kur('2026-06-10', '2026-06-11', '2026-06-12')
  await ac(HtbGorevlerim)
  // Changed in the store only: the page still shows 10 June when the button is pressed.
  gorev(1).hedefTarih = '2026-06-18'
  await satirda('İSMAİL', 'Bugüne al')
  expect(sayfaMetni()).toContain('Bu görev bu arada 18.06.2026 gününe alınmış.')
  gorev(2).hedefTarih = '2026-06-19'
  await tikla('→ Hepsini bugüne al')
  await tikla('Tamam')
  expect(sayfaMetni()).toContain('1 görev bugüne alındı.')
  // Of the three only the last was still on the day that the page had shown, so only that one
  // moves to today.
  expect([1, 2, 3].map((id) => gorev(id).hedefTarih)).toEqual(['2026-06-18', '2026-06-19', '2026-06-15'])
})

it('does not take a task that a colleague has put off beyond the lists for done, after an answer got lost', async () => {
  const { araya, gorev } = await kur('2026-06-15', '2026-06-15', '2026-06-15')
  const { w } = await ac(HtbGorevlerim)
  // A 504 leaves open whether the server has done the work, so the page may report neither success
  // nor failure.
  araya('tamamla', { durum: 504 })
  await satirda('İSMAİL', 'Bitir')
  expect(sayfaMetni()).toContain('henüz belli değil')
  // 20 July lies outside what the page loads. That a task is missing from the lists therefore
  // doesn't prove that it was completed or moved as asked.
  for (const id of [1, 2]) gorev(id).hedefTarih = '2026-07-20'
  await satirda('AYŞE', 'Yarına at')
  expect(sayfaMetni()).toContain('Bu kayıt artık listede yok')
  expect(sayfaMetni()).not.toContain('Ertelendi.')

  // The first page has to go, or its rows and messages would be found along with those of the
  // second.
  w.unmount()
  await ac(HtbGunSonu)
  araya('tamamla', { durum: 504 })
  await satirda('CAN', '✓ Tamamla')
  await tikla('Tamamla')
  gorev(3).hedefTarih = '2026-07-20'
  await tikla('Tamamla')
  // Message and store are checked together: the success may be reported because the second press
  // did complete the task.
  expect([sayfaMetni().includes('Görev tamamlandı.'), gorev(3).durum]).toEqual([true, 'TAMAM'])
})

it('completes the selected tasks that are still as they were seen, and keeps the others selected', async () => {
  const { araya, gorev } = await kur('2026-06-02', '2026-06-03', '2026-06-04')
  await ac(HtbGorevlerim)
  await tikla('📊 Aralık')
  expect(sayfaMetni()).toContain('Toplam 3🔴 Açık 3⚠️ Gecikmiş 3✓ Biten 0')
  await tikla('Görünenlerin hepsini seç', 'input')
  // Prepares three different outcomes for one click: task 1 succeeds, task 2 fails at the server,
  // and task 3 has been moved by somebody else.
  araya('gorev/2/tamamla', { durum: 500 })
  // Beyond the period: the list no longer holds it.
  gorev(3).hedefTarih = '2026-07-20'
  await tikla('✓ Seçilenleri Bitir (3)')
  await tikla('Tamam')
  expect(sayfaMetni()).toContain(
    '1 görev bitirildi. Yapılamayan 1 kayıt: AYŞE IŞIK, İş 2. Bu arada değişen 1 kayıt olduğu gibi bırakıldı: CAN IŞIK, İş 3 (başka güne alınmış ya da silinmiş).',
  )
  expect([1, 2, 3].map((id) => gorev(id).durum)).toEqual(['TAMAM', 'ACIK', 'ACIK'])
  // The server refuses as well what was seen on another day.
  const istek = istemci.post('/api/v2/htb/gorev/3/tamamla', { gorulenTarih: '2026-06-04' })
  await expect(istek).rejects.toMatchObject({ response: { status: 409 } })
  // Only the failed task stays ticked, so the next click tries that one again and nothing else.
  expect(sayfaMetni()).toContain('· 1 seçili')
  await tikla('✓ Seçilenleri Bitir (1)')
  await tikla('Tamam')
  expect(gorev(2).durum).toBe('TAMAM')
  expect(sayfaMetni()).toContain('Seçilen görevler bitirildi.')
})

it('completes selected tasks after one’s own changes: one is done, one was put off, one beyond the period', async () => {
  const { gorev } = await kur('2026-06-02', '2026-06-03', '2026-06-04', '2026-06-05')
  await ac(HtbGorevlerim)
  await tikla('📊 Aralık')
  await tikla('Görünenlerin hepsini seç', 'input')
  await satirda('İSMAİL', 'Bitir')
  // The user's own changes: one task goes to another day that is still in view, the other beyond
  // the period.
  for (const [hasta, gun] of [
    ['AYŞE', '2026-06-15'],
    ['CAN', '2026-07-20'],
  ]) {
    await satirda(hasta, 'Ertele')
    await yaz('Yeni Hedef Tarih', gun)
    // The rows have buttons with the same text, so the search is limited to the dialog.
    await tikla('Ertele', '[role=dialog] button')
  }
  await tikla('✓ Seçilenleri Bitir (4)')
  // Four are ticked, but İSMAİL's is finished already, so the question speaks of 3.
  expect(sayfaMetni()).toContain('3 görev tamamlandı olarak işaretlensin mi?')
  await tikla('Tamam')
  // Tasks that now have another day are listed with it and need a second consent before they are
  // completed.
  expect(sayfaMetni()).toContain('AYŞE IŞIK, İş 2 (Hedef tarih: 15.06.2026); CAN IŞIK, İş 3 (Hedef tarih: 20.07.2026).')
  await tikla('Evet')
  expect(sayfaMetni()).toContain('Seçilen görevler bitirildi.')
  // That wording is kept for changes made by others, not for one's own.
  expect(sayfaMetni()).not.toContain('Bu arada değişen')
  expect([1, 2, 3, 4].map((id) => gorev(id).durum)).toEqual(['TAMAM', 'TAMAM', 'TAMAM', 'TAMAM'])
})

it('completes a task that was put off beyond the period and ticked only then, while another period is typed', async () => {
  const { gorev } = await kur('2026-06-02', '2026-06-03')
  await ac(HtbGorevlerim)
  await tikla('📊 Aralık')
  await satirda('AYŞE', 'Ertele')
  await yaz('Yeni Hedef Tarih', '2026-07-20')
  await tikla('Ertele', '[role=dialog] button')
  // The row put off to 20 July can still be ticked, so two are selected.
  await tikla('Görünenlerin hepsini seç', 'input')
  // İSMAİL's task of 2 June would fall outside a period that starts on 14 June. Typing the date
  // alone must not drop it from the selection.
  await yaz('Başlangıç', '2026-06-14')
  await tikla('✓ Seçilenleri Bitir (2)')
  await tikla('Tamam')
  expect(sayfaMetni()).toContain('Seçilen görevler bitirildi.')
  expect([1, 2].map((id) => gorev(id).durum)).toEqual(['TAMAM', 'TAMAM'])
})

it('says nothing about tasks that could not be loaded', async () => {
  const { araya } = await kur('2026-06-15')
  // Each call spoils one request, so a second request for the list fails too.
  araya('gorev/list', { durum: 500 })
  araya('gorev/list', { durum: 500 })
  await ac(HtbGorevlerim)
  expect(sayfaMetni()).toContain('Görevler yüklenemedi.')
  expect(sayfaMetni()).not.toContain('Bu güne görev yok.')
})

it('ends the day: each task that is due is completed or moved on', async () => {
  const { gorev } = await kur('2026-06-14', '2026-06-15', '2026-06-16')
  await ac(HtbGunSonu)
  // CAN's task is for tomorrow, and this page shows only what is due by today.
  expect(sayfaMetni()).not.toContain('CAN')
  await satirda('İSMAİL', '✓ Tamamla')
  await yaz('Sonuç notu', '  ')
  await tikla('Tamamla')
  // A note of nothing but spaces is stored as null.
  expect(gorev(1)).toMatchObject({ durum: 'TAMAM', sonucNotu: null })

  await satirda('AYŞE', '↪ Ertele')
  // Today doesn't count as putting off; the earliest day accepted here is 16 June.
  await yaz('Yeni hedef tarih', '2026-06-15')
  await tikla('Ertele')
  expect(sayfaMetni()).toContain('Erteleme tarihi ileri bir gün olmalı.')
  await yaz('Yeni hedef tarih', '2026-06-16')
  await tikla('Ertele')
  expect(gorev(2).hedefTarih).toBe('2026-06-16')
  expect(sayfaMetni()).toContain('🎉 Bugün için bekleyen görev yok.')

  // Changed in the store, so the page learns of it only by loading again, which the way to branch
  // 2 and back brings about.
  Object.assign(gorev(3), { hedefTarih: '2026-06-15' })
  await subeyeGec(2)
  expect(sayfaMetni()).not.toContain('CAN')
  await subeyeGec(1)
  expect(sayfaMetni()).toContain('CAN')
})
