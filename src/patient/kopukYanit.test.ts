/*
 * Runs one scenario over six forms: the server stores a record, its answer gets lost, and a second
 * press of the button must not store it again. Each entry of the table gives the paths, the steps
 * that fill the form and the array of the store to count in. The failures are queued before the
 * first press and used up by it, so the second press meets a working server.
 */
import { expect, it } from 'vitest'
import { ac, dinlen, girisYap, sayfaAc, sayfaMetni, sec, sunucuKur, tikla, yaz } from '../../test/ekran'
import type { Depo } from '../../server/store'
import HastaCore from './HastaCore.vue'

const PNG = [0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a, 0, 0, 0, 13, 0x49, 0x48, 0x44, 0x52]
const HASTA = 1005

interface Durum {
  yol: string
  /** Where the record is looked for, and how often that is read before the record is sent. */
  liste: string
  /**
   * Counts as 1 when left out. Each of these reads uses up one undisturbed answer; a wrong count
   * would let the dropped one hit the wrong read.
   */
  okunan?: number
  doldur: () => Promise<unknown>
  dugme: string
  kayitlar: (depo: Depo) => unknown[]
}
const durumlar: Record<string, Durum> = {
  'private note': {
    yol: '/not/ekle',
    liste: `/${HASTA}/notlar`,
    doldur: async () => {
      await tikla('Not Ekle', 'section[aria-labelledby="ozel-notlar"] button')
      await yaz('Not', ' Akşam aranacak ')
    },
    dugme: 'Kaydet',
    kayitlar: (depo) => depo.hastaNotlari,
  },
  'audit note': {
    yol: '/denetim-not/ekle',
    liste: '/denetim-notlar',
    doldur: async () => {
      await tikla('Denetim Notları')
      await yaz('Not', 'Cuma gelecek')
    },
    dugme: 'Not Ekle',
    kayitlar: (depo) => depo.denetimNotlari,
  },
  appointment: {
    yol: '/randevu/ekle',
    liste: '/randevular',
    doldur: async () => {
      await tikla('Randevu', '[role=tab]')
      await yaz('Hekim', '12')
      // `randevuGovdesi` trims the description, so the stored text lacks this trailing space and
      // must still be recognised as the same.
      await yaz('Açıklama', 'Ağrı var ')
    },
    dugme: 'Randevu Ekle',
    kayitlar: (depo) => depo.randevular,
  },
  photo: {
    yol: '/foto/ekle',
    liste: '/fotolar',
    doldur: async () => {
      await tikla('Foto', '[role=tab]')
      const secici = document.querySelector<HTMLInputElement>('input[type=file]')!
      const files = [new File([new Uint8Array(PNG)], 'image.png')]
      // An input's `files` does not accept a plain array, so the property is redefined on the
      // element, and the change event has to be sent by hand.
      Object.defineProperty(secici, 'files', { value: files, configurable: true })
      secici.dispatchEvent(new Event('change'))
      await dinlen()
    },
    dugme: 'Foto Ekle',
    kayitlar: (depo) => depo.fotolar,
  },
  'correction request': {
    yol: '/duzeltme-talep',
    liste: '/duzeltme/list',
    doldur: async () => {
      await tikla('Düzeltme Talebi')
      await yaz('Düzeltme Talebi', 'Soyadı yanlış')
    },
    dugme: 'Gönder',
    kayitlar: (depo) => depo.duzeltmeTalepleri,
  },
  patient: {
    yol: '/hasta/ekle',
    liste: '/hasta/ara',
    okunan: 2,
    doldur: async () => {
      await sayfaAc('/klinik/hasta-ekle')
      await yaz('Ad *', 'işıl')
      await yaz('Soyad *', 'ışık')
      await yaz('TC Kimlik No *', '99988877766')
      await yaz('Telefon *', '0532 999 88 77')
      await sec('Muayene Hekimi *', 'Ç')
      await sec('Geliş Tipi *', 'İnternet')
    },
    dugme: 'Kaydet',
    kayitlar: (depo) => depo.hastalar,
  },
}

it.each(Object.entries(durumlar))('a %s whose answer got lost is not stored twice', async (ad, durum) => {
  window.alert = () => {}
  const s = sunucuKur()
  await girisYap('sekreter')
  // The new patient's form is a page that its own `doldur` opens; the other five lie in the card.
  if (ad !== 'patient') await ac(HastaCore, { hastaId: HASTA })
  await durum.doldur()
  const once = durum.kayitlar(s.depo).length
  // Only the answer is lost here, the record itself is stored.
  s.araya(durum.yol, { kopuk: 'yanit' })
  for (let i = 0; i < (durum.okunan ?? 1); i++) s.araya(durum.liste, {})
  // The look for the record fails as well, so the first press ends without knowing whether
  // anything was saved.
  s.araya(durum.liste, { kopuk: true })
  await tikla(durum.dugme)
  expect(sayfaMetni()).not.toMatch(/eklendi\.|gönderildi\.|Başarılı/)
  await tikla(durum.dugme)
  expect(durum.kayitlar(s.depo)).toHaveLength(once + 1)
  // One post for two presses: the second finds the record in the list and sends nothing.
  expect(s.istekler.filter((i) => i.endsWith(durum.yol))).toHaveLength(1)
  // The form is done with: the button is gone, or has nothing more to send.
  const dugme = [...document.querySelectorAll('button')].findLast((d) => d.textContent?.trim() === durum.dugme)
  // The appointment form stays open for the next booking, so its success message counts as done
  // too.
  expect(!dugme || dugme.disabled || sayfaMetni().includes('Randevu eklendi.')).toBe(true)
})
