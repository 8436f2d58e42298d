/*
 * Tests how payout mails are matched to held card payments, first on `mailiEslestir` alone and
 * then through the page and its API. The long test runs one payment through the whole cycle of
 * selecting, marking, a conflict and undoing, and measures the effect with `kasa`, which reckons
 * the turnover from the store. Its steps build on each other, so their order matters.
 */
import { expect, it } from 'vitest'
import { girisYap, istemci, sayfaAc, sayfaMetni, sec, sunucuKur, tikla, yaz } from '../../../test/ekran'
import { kasa } from '../../../server/clinic/kasa'
import { mailiEslestir } from './eslestir'
import type { OdemeMutabakat } from './types'

it('finds the numbers of a payout mail, each once, and selects only what is still held', () => {
  const satir = (islemId: number, paymentTransactionId: string, hesabaGecti: 0 | 1 = 0) =>
    ({ islemId, paymentTransactionId, hesabaGecti }) as OdemeMutabakat
  const satirlar = [satir(1, '4100000001'), satir(2, '4100000001'), satir(3, '4100000002', 1), satir(4, '')]
  // Three different numbers of eight digits or more are found here. The seven digits after TEDAVI,
  // the amount and the number split by spaces are too short in each run.
  const metin = '4100000001 TEDAVI-1000123 4.500,00 TRY\n4100000002\n4100000001 9999999999 41 000 000 03'
  // Rows 1 and 2 share a number and are both selected; row 3 is already marked. Of three numbers
  // two are known, so 3 - 2 = 1 is reported as not found and raises the warning.
  expect(mailiEslestir(metin, satirlar, { yok: '' })).toMatchObject({
    islemIdler: [1, 2],
    mesaj: '2 işlem eşleşti ve seçildi. 1 tanesi zaten işaretliydi. 1 numara sistemde bulunamadı.',
    uyari: true,
  })
  expect(mailiEslestir('TEDAVI-1000123', satirlar, { yok: '' })).toBeNull()
})

it('tells a reversed period from one without payments', async () => {
  sunucuKur()
  await girisYap('ceo')
  await sayfaAc('/ceo/online-mutabakat')
  await sec('Durum', 'Tümü')
  // Puts the end before the start that the page has set. The refusal must not look like an empty
  // result.
  await yaz('Geçiş tarihi (bit)', '2026-05-31')
  await tikla('Listele')
  expect(sayfaMetni()).toContain('Başlangıç tarihi bitişten sonra olamaz.')
  expect(sayfaMetni()).not.toMatch(/Kayıt bulunamadı|0 işlem ·/)
})

it('finds a payment among others that have no number', async () => {
  const s = sunucuKur()
  // The numbers are null here, whatever the type promises, so the search must cope with that. It
  // must also match ışık with IŞIK, which needs Turkish letter case.
  const liste = ['ADA KAYA', 'UMUT IŞIK'].map((hastaAd, islemId) => ({ islemId, hastaAd, paymentTransactionId: null }))
  s.araya('odeme-mutabakat/list', { durum: 200, metin: JSON.stringify({ liste }) })
  await girisYap('ceo')
  await sayfaAc('/ceo/online-mutabakat')
  await yaz('Ara', 'ışık')
  expect(sayfaMetni()).toContain('UMUT IŞIK')
  expect(sayfaMetni()).not.toContain('ADA KAYA')
})

it('moves marked money into the turnover of its day, once, and back', async () => {
  const s = sunucuKur()
  await girisYap('ceo')
  await sayfaAc('/ceo/online-mutabakat')
  const odeme = s.depo.odemeler.find(
    (o) => o.islemNo && o.blokajda && !o.hesabaGecis && !o.blokeCozulmeTarihi?.startsWith('2026-05'),
  )!
  const subeId = s.depo.hastalar.find((h) => h.id === odeme.hastaId)!.subeId
  const gununCirosu = () => kasa(s.depo, subeId, '2026-06-15', '2026-06-15').ciro
  const once = gununCirosu()
  // Payments may share one number, and a mail line selects them all, so the expected counts come
  // from this list.
  const ayniNumara = s.depo.odemeler.filter((o) => o.islemNo === odeme.islemNo)
  await yaz('Payout mailinden yapıştır', `${odeme.islemNo} 100,00 TRY`)
  await tikla('Eşleştir')
  expect(sayfaMetni()).toContain(`${ayniNumara.length} işlem seçildi`)
  // What was not stored can be sent again without choosing it anew.
  await tikla('Hesaba Geçti İşaretle')
  // Planted after the dialog has opened, so that it hits the marking request and not an earlier
  // one.
  s.araya('hesaba-gecti', { durum: 504 })
  await tikla('Tamam')
  expect(sayfaMetni()).toContain(`${ayniNumara.length} işlem seçildi`)
  await tikla('Hesaba Geçti İşaretle')
  // This time the marking is stored and only the answer is lost; the page must still report the
  // full count.
  s.araya('hesaba-gecti', { kopuk: 'yanit' })
  await tikla('Tamam')
  expect(sayfaMetni()).toContain(`${ayniNumara.length} işlem işaretlendi`)
  expect(ayniNumara.every((o) => o.hesabaGecis === '2026-06-15')).toBe(true)
  expect(gununCirosu()).toBeGreaterThan(once)

  // Of two, a colleague marks one for the day before.
  for (const o of ayniNumara) delete o.hesabaGecis
  // The store was reset directly, so the page has to load its rows again before it can select them
  // as held.
  await tikla('Listele')
  await yaz('Payout mailinden yapıştır', `${odeme.islemNo} 100,00 TRY`)
  await tikla('Eşleştir')
  await tikla('Hesaba Geçti İşaretle')
  // Falls between opening the dialog and confirming it: the page still counts this payment as
  // held, but the server must keep the colleague's date.
  odeme.hesabaGecis = '2026-06-14'
  await tikla('Tamam')
  expect(sayfaMetni()).toContain(`${ayniNumara.length - 1} işlem işaretlendi`)
  expect(sayfaMetni()).toContain('Bu arada değişen 1 kayıt olduğu gibi bırakıldı: ')
  expect(odeme.hesabaGecis).toBe('2026-06-14')

  // Accepting each status keeps axios from rejecting, so refusals can be compared as plain
  // numbers.
  const dene = (yol: string, govde: object) =>
    istemci.post(`/api/v2/admin/odeme-mutabakat/${yol}`, govde, { validateStatus: () => true }).then((y) => y.status)
  expect(await dene('geri-al', { islemIds: ayniNumara.map((o) => o.id) })).toBe(200)
  // Undoing takes back both dates, the colleague's too, and the day's turnover returns to its
  // starting figure.
  expect(gununCirosu()).toBe(once)
  // The 16th is the day after the simulated today, and money can't be marked as arrived in the
  // future.
  expect(await dene('hesaba-gecti', { islemIds: [odeme.id], tarih: '2026-06-16' })).toBe(400)
  await girisYap('mudur', 1)
  expect(await dene('list', { durum: 'BEKLEYEN' })).toBe(403)
})
