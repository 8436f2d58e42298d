/*
 * Runs the patient's list of sent orders against a mock server and checks the text on the screen.
 * Every test first calls kur, which prepares the data and logs in, and then opens the screen;
 * changes made to the store before opening are what the first load finds. Failures are queued with
 * araya just before the step that should meet them.
 */
import { expect, it } from 'vitest'
import { ac, bul, dinlen, girisYap, istemci, sayfaMetni, sec, sunucuKur, tikla, yaz } from '../../../test/ekran'
import HastaGonderilenOlculer from './HastaGonderilenOlculer.vue'

async function kur(kim: string) {
  const sunucu = sunucuKur()
  const { depo } = sunucu
  // Orders that already belong to patient 1005 are left out, and the store keeps only these four,
  // so the patient has exactly four orders and counts such as "3 / 4" hold.
  const olculer = depo.olculer.filter((o) => o.subeId === 1 && o.hastaId !== 1005).slice(0, 4)
  depo.olculer = olculer
  olculer.forEach((olcu, i) =>
    Object.assign(olcu, {
      hastaId: 1005,
      tip: [0, 3, 1, 4][i],
      durum: ['KK', 'G', 'F', 'O'][i],
      takildiTarih: i === 3 ? '2026-06-10 12:00:00' : null,
    }),
  )
  const user = await girisYap(kim, 1)
  return { ...sunucu, olculer, user }
}
const ekrani = () => ac(HastaGonderilenOlculer, { hastaId: 1005 })
/**
 * Read from the page anew at each call, so it reflects the filters set by then.
 */
const satirlar = () => [...document.querySelectorAll('section:first-of-type tbody tr')].map((tr) => tr.textContent!)
const satiri = (id: number) => satirlar().find((metin) => metin.includes(`#${id}`))!

it('shows each order in the clinic’s words, and filters by what is shown', async () => {
  const { olculer } = await kur('mudur')
  await ekrani()
  // In the order of the states set in kur. Kinds 0, 3 and 4 all read as "Yeni" and only 1 as
  // "RPT", hence 3 of 4 after filtering by "Yeni".
  const beklenen = [
    ['Yeni', 'KK', '—'],
    ['Yeni', 'Hekim Değerlendirme', 'TAKILMADI'],
    ['RPT', 'Klinik Teslim Aşamasında', '—'],
    ['Yeni', 'Onaylandı', '🦷 TAKILDI'],
  ]
  beklenen.forEach((metinler, i) => metinler.forEach((m) => expect(satiri(olculer[i].id)).toContain(m)))
  await sec('Tip filtresi', 'Yeni')
  expect(sayfaMetni()).toContain('3 / 4 ölçü')
  await yaz('Renk filtresi', 'yok böyle')
  expect(sayfaMetni()).toContain('Filtreye uyan ölçü yok.')
})

it('shows amounts to front office, doctors and assistants only where the branch does', async () => {
  const { user, olculer } = await kur('asistan')
  await ekrani()
  expect(sayfaMetni()).toContain('Tutar')
  // Switches the setting while the screen is open, so the column has to go without a reload; the
  // opened order must then list its members without any amount.
  user.subeSec({ ...user.aktifSube!, ayarlar: { lab_total_goster: 'off' } })
  await dinlen()
  expect(sayfaMetni()).not.toContain('Tutar')
  await tikla(`#${olculer[0].id}`)
  expect(sayfaMetni()).toContain('Üyeler · İşlem Bazlı')
  expect(sayfaMetni()).not.toContain('₺')
})

it('tells a promise that fitted work has kept, and one whose day has passed', async () => {
  const { depo, olculer } = await kur('mudur')
  // The changes are spread last, so they override the copied promise, and its postponements are
  // emptied.
  const bitim = (fark: object) => ({ ...depo.bitimler[0], hastaId: 1005, ertelemeler: [], ...fark })
  depo.bitimler = [
    bitim({ id: 1, durum: 'GERCEKLESTI', gerceklesmeTarih: '2026-05-02', gerceklesmeKaynak: 'TEDAVI_BITTI' }),
    bitim({ id: 2, durum: 'ACIK', bitimTarih: '2026-06-14', gerceklesmeTarih: null, gerceklesmeKaynak: null }),
  ]
  await ekrani()
  expect(sayfaMetni()).toContain('02.05.2026 · tedavi bitti')
  await sec('Durum filtresi', '⏰ Vadesi geçti')
  expect(sayfaMetni()).toContain('1 / 2 söz')

  // Sent straight to the server, past the screen, which is why the screen is opened again. Fitting
  // an order fulfils the open promise: it was due on 14.06 and now shows 15.06 as its day.
  await istemci.post('/api/v2/klinik/laboratuvar/toplu-takildi', { olcuIds: [olculer[1].id], takildi: true })
  await ekrani()
  expect(sayfaMetni()).toContain('15.06.2026 · ölçü takıldı')
})

it('adds a note to the order once, though its answer gets lost, and keeps one that was refused', async () => {
  const { depo, araya, olculer } = await kur('sekreter')
  const [{ id }] = olculer
  depo.olcuNotlari = []
  await ekrani()
  await tikla(`#${id}`)
  araya('note-tipler', { durum: 500 })
  await tikla('📝 Notlar / Foto')
  await tikla('Tekrar dene')
  expect(sayfaMetni()).toContain('Not yok.')
  await yaz('Not içeriği', '   ')
  expect(bul('+ Not Ekle').matches(':disabled')).toBe(true)
  await yaz('Not içeriği', 'Hasta salı günü gelecek')
  araya('not/ekle', { durum: 500, metin: '{"hata":1}' })
  await tikla('+ Not Ekle')
  // The refused note is not stored. The next click sends it without typing it again, which works
  // only if the text stayed in its box.
  expect([sayfaMetni().includes('Not eklenemedi'), depo.olcuNotlari.length]).toEqual([true, 0])
  // Here the answer is lost rather than the request refused. The store must end with a single
  // note, as toMatchObject also compares the array's length.
  araya('not/ekle', { kopuk: 'yanit' })
  await tikla('+ Not Ekle')
  expect(sayfaMetni()).toContain('Notlar (1)')
  expect(depo.olcuNotlari).toMatchObject([{ olcuId: id, icerik: 'Hasta salı günü gelecek' }])
})

it('does not take orders that could not be loaded for none', async () => {
  const { araya } = await kur('sekreter')
  araya('/olculer', { durum: 500 })
  araya('/bitim/hasta', { durum: 500 })
  await ekrani()
  expect(sayfaMetni()).toContain('Ölçü listesi yüklenemedi.')
  // An error must not be shown as an empty result, neither for the orders nor for the promises.
  expect(sayfaMetni()).not.toMatch(/gönderilmiş ölçü yok|bitim tarihi vermedi/)
})
