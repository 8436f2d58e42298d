/*
 * Checks that a record is stored exactly once when the connection fails around its sending. A
 * table describes each form: how it is opened and filled, which request sends it, and which list
 * shows whether it arrived. Two tests run over that table, one where the answer is lost and one
 * where the form is closed in between, and a last one presses the button while the reopened form
 * is still asking. All of them compare the number of records in the store before and after.
 */
import { expect, it } from 'vitest'
import {
  ac,
  alan,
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
import type { Depo } from '../../../server/store'
import HastaCore from './HastaCore.vue'

const PNG = [0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a, 0, 0, 0, 13, 0x49, 0x48, 0x44, 0x52]
const HASTA = 1005

interface Durum {
  yol: string
  /** Where the record is looked for, and how often that is read before the record is sent. */
  liste: string
  /**
   * Counts as 1 when left out.
   */
  okunan?: number
  /** Opens the form, where it isn't there at once. */
  ac?: () => Promise<unknown>
  doldur: () => Promise<unknown>
  /** A field, and what was typed into it. */
  yazilan?: [alan: string, deger: string]
  dugme: string
  /**
   * A function, since each test sets up a store of its own.
   */
  kayitlar: (depo: Depo) => unknown[]
}
/**
 * The keys appear in the tests' titles, and `formuAc` recognises the registration page by
 * 'patient'.
 */
const durumlar: Record<string, Durum> = {
  'private note': {
    yol: '/not/ekle',
    liste: `/${HASTA}/notlar`,
    // Tied to its section because the audit notes have a button of the same name, which saves
    // there.
    ac: () => tikla('Not Ekle', 'section[aria-labelledby="ozel-notlar"] button'),
    doldur: () => yaz('Not', ' Akşam aranacak '),
    yazilan: ['Not', ' Akşam aranacak '],
    dugme: 'Kaydet',
    kayitlar: (depo) => depo.hastaNotlari,
  },
  'audit note': {
    yol: '/denetim-not/ekle',
    liste: '/denetim-notlar',
    ac: () => tikla('Denetim Notları'),
    doldur: () => yaz('Not', 'Cuma gelecek'),
    yazilan: ['Not', 'Cuma gelecek'],
    dugme: 'Not Ekle',
    kayitlar: (depo) => depo.denetimNotlari,
  },
  appointment: {
    yol: '/randevu/ekle',
    liste: '/randevular',
    ac: () => tikla('Randevu', '[role=tab]'),
    doldur: async () => {
      await yaz('Hekim', '12')
      await yaz('Açıklama', 'Ağrı var ')
    },
    yazilan: ['Hekim', '12'],
    dugme: 'Randevu Ekle',
    kayitlar: (depo) => depo.randevular,
  },
  photo: {
    yol: '/foto/ekle',
    liste: '/fotolar',
    // Has no `yazilan`, which leaves the photo out of the test that reopens the form and looks for
    // what was typed.
    doldur: async () => {
      await tikla('Foto', '[role=tab]')
      const secici = document.querySelector<HTMLInputElement>('input[type=file]')!
      const files = [new File([new Uint8Array(PNG)], 'image.png')]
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
    ac: () => tikla('Düzeltme Talebi'),
    doldur: () => yaz('Düzeltme Talebi', 'Soyadı yanlış'),
    yazilan: ['Düzeltme Talebi', 'Soyadı yanlış'],
    dugme: 'Gönder',
    kayitlar: (depo) => depo.duzeltmeTalepleri,
  },
  patient: {
    yol: '/hasta/ekle',
    liste: '/hasta/ara',
    okunan: 2,
    // The list is read twice before this record is sent, hence `okunan: 2`; one cut connection too
    // early would stop the sending itself.
    doldur: async () => {
      await yaz('Ad *', 'işıl')
      await yaz('Soyad *', 'ışık')
      await yaz('TC Kimlik No *', '99988877766')
      await yaz('Telefon *', '0532 999 88 77')
      await sec('Muayene Hekimi *', 'Ç')
      await sec('Geliş Tipi *', 'İnternet')
    },
    yazilan: ['Ad *', 'işıl'],
    dugme: 'Kaydet',
    kayitlar: (depo) => depo.hastalar,
  },
}
async function formuAc(ad: string) {
  // Registration has a page of its own; the other forms are reached from the patient's card.
  const ekran = await (ad === 'patient' ? sayfaAc('/klinik/hasta-ekle') : ac(HastaCore, { hastaId: HASTA }))
  await durumlar[ad].ac?.()
  return ekran
}

it.each(Object.entries(durumlar))('a %s whose answer got lost is not stored twice', async (ad, durum) => {
  window.alert = () => {}
  const s = sunucuKur()
  await girisYap('sekreter')
  await formuAc(ad)
  await durum.doldur()
  // Counted after filling and before sending, so the difference is what the presses stored.
  const once = durum.kayitlar(s.depo).length
  // The record reaches the store and only the answer gets lost.
  s.araya(durum.yol, { kopuk: 'yanit' })
  // The empty entries let the reads before the sending pass as usual. The cut one after them hits
  // the read that looks for the record, so after the first press the page can't know whether it
  // was stored.
  for (let i = 0; i < (durum.okunan ?? 1); i++) s.araya(durum.liste, {})
  s.araya(durum.liste, { kopuk: true })
  await tikla(durum.dugme)
  expect(sayfaMetni()).not.toMatch(/eklendi\.|gönderildi\.|Başarılı/)
  // This time the list can be read. The form finds its record there and must not send it again, so
  // one request remains in the log.
  await tikla(durum.dugme)
  expect(durum.kayitlar(s.depo)).toHaveLength(once + 1)
  expect(s.istekler.filter((i) => i.endsWith(durum.yol))).toHaveLength(1)
  // The form is done with: the button is gone, or has nothing more to send.
  const dugme = [...document.querySelectorAll('button')].findLast((d) => d.textContent?.trim() === durum.dugme)
  expect(!dugme || dugme.disabled || sayfaMetni().includes('bir daha gönderilmedi')).toBe(true)
})

it.each(Object.entries(durumlar).filter(([, d]) => d.yazilan))(
  'a %s of which nobody knows whether it was stored waits until the form is opened again',
  async (ad, durum) => {
    window.alert = () => {}
    const s = sunucuKur()
    await girisYap('sekreter')
    const { w } = await formuAc(ad)
    await durum.doldur()
    const once = durum.kayitlar(s.depo).length
    s.araya(durum.yol, { durum: 504 })
    await tikla(durum.dugme)
    // Nothing of the component survives this, so the text found below must have been kept outside
    // it.
    w.unmount()

    await formuAc(ad)
    const [etiket, deger] = durum.yazilan!
    // What was typed comes back unchanged, spaces included: ' Akşam aranacak ' for the private
    // note.
    expect(alan(etiket).value).toBe(deger)
    await tikla(durum.dugme)
    expect(durum.kayitlar(s.depo)).toHaveLength(once + 1)
  },
)

it('a press while the reopened form still asks about its last attempt stores nothing twice', async () => {
  window.alert = () => {}
  const s = sunucuKur()
  await girisYap('sekreter')
  const { w } = await formuAc('correction request')
  await yaz('Düzeltme Talebi', 'Soyadı yanlış')
  s.araya('/duzeltme-talep', { durum: 504 })
  await tikla('Gönder')
  w.unmount()
  // Stores the same request from outside the form, as if the attempt answered with 504 had arrived
  // after all. It is counted in `once`.
  await istemci.post(`/api/v2/klinik/hasta/${HASTA}/duzeltme-talep`, { duzeltme: 'Soyadı yanlış', tipV2: 'HASTA' })
  const once = s.depo.duzeltmeTalepleri.length

  const devamlar: (() => void)[] = []
  // Holds back two reads of the list, so the button is pressed while the reopened form still waits
  // for its answer.
  for (let i = 0; i < 2; i++) s.araya('/duzeltme/list', { bekle: new Promise<void>((coz) => devamlar.push(coz)) })
  await formuAc('correction request')
  await tikla('Gönder')
  // Released one after the other, with time for the page to act on each, since either answer could
  // set off a second sending.
  for (const devam of devamlar) {
    devam()
    await dinlen()
  }
  expect(s.depo.duzeltmeTalepleri).toHaveLength(once)
})
