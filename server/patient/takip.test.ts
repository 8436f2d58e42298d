/*
 * Drives the server through its HTTP interface as different users and compares the answers with
 * the store behind it. Each test sets up a server of its own with the demo data, signs somebody in
 * and sends requests; signing in again changes the user, so one test can play both sides of a
 * conversation. The first test runs through refusals, the others follow notes, appointments and
 * completion promises across several steps.
 */
import { AxiosError } from 'axios'
import { expect, it } from 'vitest'
import { girisYap, sunucuKur } from '../../test/ekran'
import { istemci as api } from '../../test/ekran'

/**
 * A valid booking for branch 1, where doctor 11 works. Each test overrides just the field it is
 * about, so a refusal can be put down to that field.
 */
const randevu = (fark: object = {}) => ({
  doktorId: 11,
  randevuTipi: 'KONTROL',
  baslamaTarih: '2026-06-15 10:00:00',
  bitisTarih: '2026-06-15 10:30:00',
  aciklama: 'Kontrole gelecek',
  ...fark,
})
/**
 * Demo ids are the branch times 1000 plus a running number, so this is the third patient of branch
 * 1.
 */
const HASTA = '/api/v2/klinik/hasta/1003'
const RANDEVU = `${HASTA}/randevu/ekle`
const SMS = { telefon: '05321234567', mesaj: '1234' }
const GOREV = '/api/v2/htb/gorev/ekle'
const gorev = { hastaId: 1003, bolge: 'ONAYLI', baslik: 'Hastayı ara' }
const KIMLIK = { ad: 'Ali', soyad: 'Işık', tckimlik: '10000000146', telefon: '05321234567' }
const UZAK = 'Tarih en çok iki yıl sonrası olabilir.'
const NOT = `${HASTA}/denetim-not/ekle`

// The dates take 15 June 2026 as today, which is why 14 June is refused as past. 31 February has
// the right shape and fails only as a calendar day. Doctor 21 belongs to branch 2, and so does
// patient 2003 in the last row, whom the secretary may not touch.
it.each<[kim: string, yol: string, govde: object, durum: number, metin: string]>([
  ['sekreter', NOT, { noteType: 1, icerik: 'Not' }, 403, 'Bu tipte not yazma yetkiniz yok'],
  ['htb_user', NOT, { noteType: 5, icerik: 'Not' }, 403, 'Bu tipte not yazma yetkiniz yok'],
  ['sekreter', NOT, { noteType: 5, icerik: 'Not', takipTipi: null }, 400, 'Takip durumu seçiniz.'],
  [
    'sekreter',
    NOT,
    { noteType: 5, icerik: 'Not', takipTipi: 'DEVAM', sonrakiTarih: '2026-06-14' },
    400,
    'Tarih bugünden önce olamaz.',
  ],
  ['mudur', '/api/v2/htb/kesinlesmemis/not/1/sil', {}, 403, 'Bu işlem için yetkiniz yok'],
  ['sekreter', `${HASTA}/not/ekle`, { tip: 5, tarih: '2062-06-15', note: 'x' }, 400, UZAK],
  ['mudur', `${HASTA}/guncelle`, { ...KIMLIK, tarih: '2062-06-15' }, 400, 'Kayıt tarihini kontrol edin.'],
  ['mudur', `${HASTA}/guncelle`, { ...KIMLIK, dogumTarihi: '2062-06-15' }, 400, 'Doğum tarihini kontrol edin.'],
  ['htb_user', GOREV, { ...gorev, hedefTarih: '2062-06-15' }, 400, UZAK],
  ['htb_user', GOREV, { ...gorev, hedefTarih: '2025-06-15' }, 400, 'Tarih en çok 90 gün öncesi olabilir.'],
  ['sekreter', `${HASTA}/not/ekle`, { tip: 5, tarih: '1926-06-15', note: 'x' }, 400, 'Tarihin yılını kontrol edin.'],
  ['mudur', '/api/v2/htb/etiket/list', {}, 403, 'Bu işlem için yetkiniz yok'],
  ['basic', '/sendSms', SMS, 403, 'Bu işlem için yetkiniz yok'],
  ['labmanager', '/sendSms', SMS, 403, 'Bu işlem için yetkiniz yok'],
  ['mudur', '/api/v2/htb/bitim/map', { hastaIds: [1005] }, 403, 'Bu işlem için yetkiniz yok'],
  ['sekreter', RANDEVU, randevu({ doktorId: 21 }), 400, 'Seçilen hekim bu şubede çalışmıyor'],
  ['sekreter', RANDEVU, randevu({ bitisTarih: '2026-06-16 11:00:00' }), 400, 'Bitiş saati başlamadan sonra olmalı.'],
  ['sekreter', RANDEVU, randevu({ baslamaTarih: '2026-02-31 10:00' }), 400, 'Randevu zamanı okunamadı'],
  ['doktor', RANDEVU, randevu({ doktorId: 12 }), 403, 'Yalnızca kendi adınıza randevu verebilirsiniz'],
  ['sekreter', RANDEVU.replace('1003', '2003'), randevu(), 403, 'Bu hastanın şubesi için yetkiniz yok'],
])('refuses %s at %s with %o', async (kim, yol, govde, durum, metin) => {
  const { depo } = sunucuKur()
  await girisYap(kim)
  // A refusal must come before anything is written, so both tables have to be as long afterwards
  // as they were.
  const once = [depo.denetimNotlari.length, depo.randevular.length]
  // The rejection is turned into a value to look at. Should the request succeed, there is no
  // `response` on it and the comparison below fails.
  const hata = (await api.post(yol, govde).catch((e) => e)) as AxiosError
  expect([hata.response?.status, hata.response?.data]).toEqual([durum, metin])
  expect([depo.denetimNotlari.length, depo.randevular.length]).toEqual(once)
})

it('tells who had asked of a note written on the card, which answers no question by itself', async () => {
  const { depo } = sunucuKur()
  // The demo's own notes and notifications would spoil the exact counts below.
  depo.denetimNotlari = []
  depo.bildirimler = []
  const soru = { hastaId: 1001, kanal: 'sekreter', muhatapUserId: depo.kullanicilar.find((k) => k.name === 'İrem')!.id }
  await girisYap('htb_user')
  for (const icerik of ['Film yüklendi mi?', 'Yarın 10.00 uygun mu?'])
    await api.post('/api/v2/htb/onayli/not-ekle', { ...soru, icerik })
  await girisYap('sekreter')
  for (const icerik of ['Yüklendi', 'Geldi'])
    await api.post('/api/v2/klinik/hasta/1001/denetim-not/ekle', { noteType: 5, icerik })
  // Two questions and two card notes, none linked to another: a note written on the card doesn't
  // name the question it might answer.
  expect(depo.denetimNotlari.map((n) => n.parentNoteId)).toEqual([null, null, null, null])
  // For the same reason both questions are still open for the secretary, although she has written
  // two notes since.
  expect((await api.get('/api/v2/mobil/bildirim/sayi')).data.acik).toBe(2)
  await girisYap('htb_user')
  const { data } = await api.post('/api/v2/mobil/bildirim/list', {})
  // The unit that asked is told of both notes, the latest first.
  expect(data.map((b: { ozet: string }) => b.ozet)).toEqual(['Geldi', 'Yüklendi'])
})

it('moves an appointment whose old note is too short, but takes no new short note', async () => {
  const { depo } = sunucuKur()
  await girisYap('mudur')
  const kayit = depo.randevular.find((r) => r.hastaId === 1003)!
  // Written straight into the store, since the route would refuse a note this short. `kayit` is
  // the stored object itself, so changes made by the route show up in it.
  kayit.aciklama = 'xx'
  const yol = `/api/v2/klinik/randevu/${kayit.id}/guncelle`
  // Doctor and note stay as they are, so neither is checked again and only the time changes.
  await api.post(yol, randevu({ doktorId: kayit.doktorId, aciklama: 'xx' }))
  expect(kayit.baslamaTarih).toBe('2026-06-15 10:00:00')
  await expect(api.post(yol, randevu({ aciklama: 'yy' }))).rejects.toThrow('400')
})

it('lets a doctor of the new branch take over the appointment of a patient who has moved', async () => {
  const { depo } = sunucuKur()
  await girisYap('mudur')
  const kayit = depo.randevular.find((r) => r.hastaId === 1003 && r.doktorId === 11)!
  await api.post(`${HASTA}/sube-guncelle`, { subeId: 2 })
  const yol = `/api/v2/klinik/randevu/${kayit.id}/guncelle`
  // The patient is at branch 2 by now, but the doctor stays the same, so the appointment remains
  // with branch 1.
  await api.post(yol, randevu({ doktorId: 11 }))
  expect(kayit.subeId).toBe(1)
  // A change of doctor makes the route look for a branch where the new one works. Doctor 21 is
  // found at branch 2, and the appointment goes there with him.
  await api.post(yol, randevu({ doktorId: 21 }))
  expect(kayit).toMatchObject({ subeId: 2, doktorId: 21 })
})

it('answers with the promise in force, never with a cancelled one', async () => {
  const { depo } = sunucuKur()
  await girisYap('htb_user')
  const iptal = depo.bitimler.find((b) => b.durum === 'IPTAL')!
  // Needs at least one postponement, because the original date is read from the first of them.
  const gecen = depo.bitimler.find((b) => b.durum === 'ACIK' && b.bitimTarih < '2026-06-15' && b.ertelemeler.length)!
  // One id goes as a number, the other as text; the answer must hold the second all the same.
  const { data } = await api.post('/api/v2/htb/bitim/map', { hastaIds: [iptal.hastaId, String(gecen.hastaId)] })
  expect(Object.keys(data)).toEqual([String(gecen.hastaId)])
  expect(data[gecen.hastaId]).toMatchObject({
    vadesiGecti: true,
    ertelemeSayisi: gecen.ertelemeler.length,
    ilkBitimTarih: gecen.ertelemeler[0].eskiTarih,
  })
})
