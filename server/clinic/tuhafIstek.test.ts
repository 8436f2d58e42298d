/*
 * Sends requests that a form would hardly produce and expects an answer of 400 with a text, while
 * the whole store stays as it was. Each row gives a path and a function that builds the body from
 * the fresh server, so that ids come from stored records.
 */
import { expect, it } from 'vitest'
import { girisYap, istemci, sunucuKur, type Sunucu } from '../../test/ekran'
import { odenirMi } from './gider'

const taksit = (s: Sunucu) => s.depo.planlananOdemeler.find((t) => t.hastaId === 1801 && t.tarih === '2026-06-16')!.id
/**
 * The expense that the rows vary. A row changes little in it, such as 1.005 for the amount, which
 * would be 100.5 kuruş.
 */
const gider = { subeId: 1, tarih: '2026-06-15', miktar: 5, aciklama: 'Su', giderTurId: 1, odemeTurId: 1 }
const talep = (s: Sunucu) => {
  // Brand and kind come from one record, so they match and the quantity that a row adds is what
  // gets refused.
  const [{ id: markaId, cinsId }] = s.depo.malzemeMarkalar
  return { subeId: 1, cinsId, markaId, talepAciklama: '' }
}

const randevu = (gun: string) => ({
  doktorId: 11,
  randevuTipi: 'MUAYENE',
  aciklama: 'Ağrı var',
  smsGonder: 'E',
  baslamaTarih: `${gun} 14:00:00`,
  bitisTarih: `${gun} 14:30:00`,
})

it.each<[string, string, (s: Sunucu) => object]>([
  ['half a change', 'tahsilat/detay/durum', (s) => ({ detayId: taksit(s), durum: 3, cevapBekliyor: 'evet' })],
  [
    'a day that is none',
    'tahsilat/detay/rollover',
    (s) => ({ detayId: taksit(s), yeniTarih: '2026-02-31', aciklama: 'Maaş' }),
  ],
  ['an unknown payee', 'finans/gider-ekle', () => ({ ...gider, giderTurHekimId: 1 })],
  ['part of a kuruş', 'finans/gider-ekle', () => ({ ...gider, miktar: 1.005 })],
  ['a slip of the keyboard', 'malzeme/ekle', (s) => ({ ...talep(s), adet: 100000 })],
  [
    'a refund that no doctor bears',
    'finans/gider-ekle',
    (s) => ({
      ...gider,
      giderTurId: s.depo.giderTurler.find((t) => t.ad.includes('İADE'))!.id,
      giderTurHekimId: s.depo.giderTurler.find((t) => !t.genel && t.doktorId === null && odenirMi(s.depo, t.id, 1))!.id,
    }),
  ],
  ['an expense of 2062', 'finans/gider-ekle', () => ({ ...gider, tarih: '2062-06-15' })],
  ['an expense of 1926', 'finans/gider-ekle', () => ({ ...gider, tarih: '1926-06-15' })],
  ['a visit of eight days ago', 'randevu/mevcut-hasta?hastaId=1003', () => randevu('2026-06-07')],
  ['a patient for 2062', 'randevu/mevcut-hasta?hastaId=1003', () => randevu('2062-06-15')],
  ['half a piece', 'malzeme/ekle', (s) => ({ ...talep(s), adet: 1.5 })],
])('refuses %s (%s) with a text, and stores nothing of it', async (_ad, yol, govde) => {
  const s = sunucuKur()
  // Signing in comes before the snapshot, so that nothing it may write counts as a change.
  await girisYap('mudur', 1)
  const kayitlar = () => JSON.stringify(s.depo)
  const once = kayitlar()
  const { status, data } = await istemci.post(`/api/v2/klinik/${yol}`, govde(s), { validateStatus: () => true })
  expect([status, typeof data]).toEqual([400, 'string'])
  // Comparing to a boolean keeps two whole stores out of the message when a row fails.
  expect(kayitlar() === once).toBe(true)
})
