/*
 * Follows one patient's row on the audit screen through reading, answering, correcting, deleting
 * and closing its conversations. The steps within a test build on each other, since each leaves
 * notes in the store that the next one counts or edits. Results are checked in the dialog, in the
 * row behind it and in the store, and `sunucudaki` asks the server for a fresh row, to show that
 * the page's own update agrees with it.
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
import type { DenetimSatir } from '../types'

const HASTA = 1903
/**
 * Searched for on each call, as the row may have been redrawn since.
 */
const satir = () => bul('ÜSTÜN', 'tr')
const ac = async () => {
  satir().querySelector<HTMLElement>('.islemler button')!.click()
  await dinlen()
}
const konusma = (metin: string) => bul(metin, 'article')
/** The row as the server would give it now. */
async function sunucudaki() {
  // The period has to include the patient, or the search below finds no row.
  const donem = { subeId: 1, basTar: '2026-06-01', bitTar: '2026-06-15' }
  const { data } = await istemci.post<DenetimSatir[]>('/api/v2/klinik/denetim/list', donem)
  return data.find((s) => s.id === HASTA)
}

it('marks what is opened as read, keeps a begun answer, and brings the row up to date', async () => {
  const s = sunucuKur()
  await girisYap('sekreter')
  await sayfaAc('/klinik/denetim')
  await yaz('Hasta filtresi', 'üstün')
  expect(satir().querySelector('[aria-label="Okunmamış"]')).toBeTruthy()
  await ac()
  expect(satir().querySelector('[aria-label="Okunmamış"]')).toBeNull()
  // Two of the three are open.
  expect(s.istekler.filter((i) => i.endsWith('/oku'))).toHaveLength(2)
  expect(konusma('Onam formu').textContent).toMatch(/tarihinde Gülşen Aydın tarafından\s+kapatıldı/)

  // The answer is begun but not sent; closing and reopening the dialog must not lose it.
  await yaz('Cevap', 'Filmler tamam')
  await tikla('Kapat')
  await ac()
  expect(alan('Cevap').value).toBe('Filmler tamam')
  const adet = s.depo.denetimNotlari.length
  s.araya('not-ekle', { kopuk: 'yanit' })
  // Two clicks without a pause, on top of an answer that gets lost: still only one note may be
  // stored, and the field has to end up empty.
  bul('Gönder').click()
  bul('Gönder').click()
  await dinlen()
  expect([s.depo.denetimNotlari.length, alan('Cevap').value]).toEqual([adet + 1, ''])
  expect(satir().textContent).toContain('Filmler tamam')
  expect(await sunucudaki()).toMatchObject({ okunmamisKonusmaSayisi: 0, acikKonusmaSayisi: 2 })

  // The role was switched in another window.
  await yaz('Cevap', 'Hekim olarak')
  // The page stays open while the user changes. The answer has to be stored under the new role,
  // with the same `noteType` that the manager gets below by choosing "Hekim Cevap".
  await girisYap('doktor')
  await tikla('Gönder')
  expect(s.depo.denetimNotlari.at(-1)).toMatchObject({ noteType: 3, icerik: 'Hekim olarak' })
})

it('lets the manager answer for either side, correct, delete and close', async () => {
  const s = sunucuKur()
  await girisYap('mudur', 1)
  await sayfaAc('/klinik/denetim')
  await yaz('Hasta filtresi', 'üstün')
  await ac()
  const [, , ilk] = [...document.querySelectorAll('article')]
  expect(ilk.textContent).toContain('Onam formu')

  await sec('Cevap tipi', 'Hekim Cevap')
  await yaz('Cevap', 'Hekim baktı')
  await tikla('Gönder')
  expect(s.depo.denetimNotlari.at(-1)).toMatchObject({ noteType: 3, icerik: 'Hekim baktı' })

  const mesaj = (metin: string) => bul(metin, 'article li')
  mesaj('Hekim baktı').querySelector<HTMLElement>('[title="Düzenle"]')!.click()
  await dinlen()
  await yaz('Mesaj', 'Hekim filmi gördü')
  await tikla('Kaydet')
  expect(mesaj('Hekim filmi gördü').textContent).toContain('Hekim Cevap')

  // A slip that was stored though its answer got lost is put right within the same edit.
  mesaj('Hekim filmi gördü').querySelector<HTMLElement>('[title="Düzenle"]')!.click()
  await dinlen()
  await yaz('Mesaj', 'Yanlış')
  s.araya('/guncelle', { durum: 504 })
  await tikla('Kaydet')
  const not = s.depo.denetimNotlari.at(-1)!
  // Sets the store as if the write had arrived in spite of the 504. The text typed next equals the
  // one the edit began with, so a screen that skipped it as unchanged would leave "Yanlış" on the
  // server.
  not.icerik = 'Yanlış'
  await yaz('Mesaj', 'Hekim filmi gördü')
  await tikla('Kaydet')
  expect(not.icerik).toBe('Hekim filmi gördü')

  mesaj('Hekim filmi gördü').querySelector<HTMLElement>('[title="Sil"]')!.click()
  await dinlen()
  await tikla('Tamam')
  expect(sayfaMetni()).not.toContain('Hekim filmi gördü')

  await tikla('Konuşmayı kapat (sadece müdür)')
  await tikla('Tamam')
  expect(sayfaMetni()).toContain('Konuşma kapatıldı.')
  // Deleting this message takes its whole conversation away, which leaves two of the three.
  mesaj('Onam formu').querySelector<HTMLElement>('[title="Sil"]')!.click()
  await dinlen()
  await tikla('Tamam')
  expect(document.querySelectorAll('article')).toHaveLength(2)
  // Two conversations were open and one has been closed, so 1 remains; the deleted one doesn't
  // count, as it was closed from the start.
  expect(satir().querySelector('.badge')!.textContent).toBe('1')
  expect(await sunucudaki()).toMatchObject({ acikKonusmaSayisi: 1, denetimNotu: '' })
})
