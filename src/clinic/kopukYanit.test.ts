/*
 * Sends six kinds of record over a connection that fails, so that the screen can't tell whether
 * the server stored them. Each screen is then closed and opened again on a working connection. If
 * the record was stored, the user must be told so and find the form without the old input; if not,
 * the typed values must be back and ready to send. Either way exactly one record may exist in the
 * end.
 */
import { expect, it } from 'vitest'
import { alan, ara, bul, dinlen, girisYap, sayfaAc, sayfaMetni, sec, sunucuKur, tikla, yaz } from '../../test/ekran'
import type { Depo } from '../../server/store'

interface Durum {
  sayfa: string
  /**
   * Part of the address of the request that stores the record; the fault is placed on it.
   */
  yol: string
  /** Where the record is looked for. */
  liste: string
  /** Opens the form, where it isn't there at once. */
  ac?: () => Promise<unknown>
  doldur: () => Promise<unknown>
  /** A field, and what was typed into it. */
  yazilan: [alan: string, deger: string]
  gonder: () => Promise<unknown>
  /**
   * Takes the store as an argument because each case builds its own server. Only the growth of the
   * list is compared, so records present from the start do no harm.
   */
  kayitlar: (depo: Depo) => unknown[]
}
const durumlar: Record<string, Durum> = {
  expense: {
    sayfa: 'finans',
    yol: 'gider-ekle',
    liste: 'gider-list',
    ac: () => tikla('Gider', '[role=tab]'),
    async doldur() {
      await yaz('Miktar', '250')
      await sec('Tür', 'Mutfak')
      await sec('Ödeme Şekli', 'Nakit')
      await yaz('Not', 'Damacana')
    },
    yazilan: ['Not', 'Damacana'],
    gonder: () => tikla('Ekle', 'form button'),
    kayitlar: (depo) => depo.giderler,
  },
  'problem report': {
    sayfa: 'sikayet',
    yol: 'sikayet/ekle',
    liste: 'sikayet/list',
    async doldur() {
      await sec('Tip', 'Arıza')
      await yaz('Açıklama', 'Röntgen açılmıyor')
    },
    yazilan: ['Açıklama', 'Röntgen açılmıyor'],
    gonder: () => tikla('Bildir', '[type=submit]'),
    kayitlar: (depo) => depo.sorunBildirimleri,
  },
  'correction request': {
    sayfa: 'duzeltme',
    yol: 'duzeltme/ekle',
    liste: 'duzeltme/list',
    async doldur() {
      await ara('Hasta (opsiyonel)', 'fatma iğdir')
      await tikla('FATMA IĞDIR', '[role=option]')
      await yaz('Talep İçeriği *', 'Adres yanlış')
    },
    yazilan: ['Hasta (opsiyonel)', 'FATMA IĞDIR'],
    async gonder() {
      await tikla('Talep Oluştur')
      await tikla('Oluştur', '[role=alertdialog] button')
    },
    kayitlar: (depo) => depo.duzeltmeTalepleri.filter((t) => t.hastaId === 1005),
  },
  consumable: {
    sayfa: 'malzeme',
    yol: 'malzeme/ekle',
    liste: 'malzeme/list',
    ac: () => tikla('Yeni Talep'),
    async doldur() {
      // The list of kinds is opened by focus, so the event is sent by hand and its effects awaited
      // before an entry is picked.
      alan('Malzeme Cinsi').dispatchEvent(new Event('focus'))
      await dinlen()
      await tikla('Bonding', 'li')
      await sec('Marka', 'Mercan')
      await yaz('Adet', '3')
    },
    yazilan: ['Adet', '3'],
    gonder: () => tikla('Kaydet'),
    kayitlar: (depo) => depo.malzemeTalepleri,
  },
  appointment: {
    sayfa: 'randevular',
    yol: 'mevcut-hasta',
    liste: '1005/randevular',
    ac: () => tikla('Yeni Randevu'),
    async doldur() {
      await sec('Hekim', 'Çağrı')
      await yaz('Açıklama', 'Ağrı var')
      await ara('Hasta Ara', 'fatma iğdir')
      await tikla('FATMA IĞDIR', '[role=option]')
    },
    yazilan: ['Açıklama', 'Ağrı var'],
    gonder: () => tikla('Kaydet'),
    kayitlar: (depo) => depo.randevular,
  },
  'answer to an audit note': {
    sayfa: 'denetim',
    yol: 'not-ekle',
    liste: '1903/konusmalar',
    async ac() {
      bul('ÜSTÜN', 'tr').querySelector<HTMLElement>('.islemler button')!.click()
      await dinlen()
    },
    doldur: () => yaz('Cevap', 'Filmler tamam'),
    yazilan: ['Cevap', 'Filmler tamam'],
    gonder: () => tikla('Gönder'),
    kayitlar: (depo) => depo.denetimNotlari,
  },
}

/**
 * Every form is tried twice, with the record lost and with it stored: six forms make twelve cases.
 */
const denemeler = Object.entries(durumlar).flatMap(([ad, durum]) =>
  [false, true].map((kaydedildi) => [ad, kaydedildi, durum] as const),
)
it.each(denemeler)(
  'a doubtful %s (stored: %s) is known when its screen is opened again',
  async (_ad, kaydedildi, { sayfa, yol, liste, ac, doldur, yazilan: [etiket, deger], gonder, kayitlar }) => {
    const s = sunucuKur()
    await girisYap('sekreter')
    const ekranAc = async () => {
      const ekran = await sayfaAc(`/klinik/${sayfa}`)
      await ac?.()
      return ekran
    }
    const { w } = await ekranAc()
    await doldur()
    const once = kayitlar(s.depo).length
    // `kopuk: 'yanit'` lets the server store the record and loses only the answer. The 504 stands
    // for a request that stored nothing, though the sender can't tell the two apart.
    s.araya(yol, kaydedildi ? { kopuk: 'yanit' } : { durum: 504 })
    // Read before the record is sent; then the connection is gone.
    s.araya(liste, {})
    // The second read of the list fails, so looking for the record after sending brings no
    // certainty and the outcome stays open.
    s.araya(liste, { kopuk: true })
    await gonder()
    // Removing the screen drops its state in memory; what the next one knows must have been kept
    // elsewhere.
    w.unmount()

    await ekranAc()
    // The typed value returns only when nothing was stored. Restoring it after a stored record
    // would invite a second one.
    expect(alan(etiket).value === deger).toBe(!kaydedildi)
    if (kaydedildi) expect(sayfaMetni()).toMatch(/Sonucu belli olmayan son gönderiminiz( \(.+\))? kaydedilmiş\./)
    else await gonder()
    expect(kayitlar(s.depo)).toHaveLength(once + 1)
  },
)
