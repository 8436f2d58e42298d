/*
 * Tests the appointment rules as plain functions first, then the appointment tab against a test
 * server. The rules depend on the current day, so their clock is fixed; with it today is 15 June
 * 2026. The tab's cases press the real buttons and compare the page with the stored appointments,
 * the SMS messages and the log of requests. Counts are taken before the press that should change
 * them.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { ac, alan, bul, dinlen, girisYap, sayfaMetni, SIMDI, sunucuKur, tikla, yaz } from '../../../test/ekran'
import type { KlinikHasta, KlinikRandevu } from '../types'
import HastaRandevu from './HastaRandevu.vue'
import { bitisSaati, randevuHatalari, randevuTipAd, type RandevuFormu } from './randevu'
import { randevuFormu } from './randevuKaydi'

const HASTA = 1003
const randevuAc = () => ac(HastaRandevu, { hasta: { id: HASTA, subeId: 1 } as KlinikHasta, hastaId: HASTA })

describe('rules', () => {
  // Only `Date` is faked, so real timers keep running while the rules see a fixed day.
  beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'], now: new Date(SIMDI) }))
  // A form without faults; each row below changes just the fields it is about.
  const form: RandevuFormu = {
    doktorId: 11,
    randevuTipi: 'MUAYENE',
    tarih: '2026-06-15',
    baslamaSaati: '10:00',
    bitisSaati: '10:30',
    sureDk: 30,
    aciklama: 'Ağrı var',
  }
  // The row at 23:45 shows the wrap at midnight: 15 minutes later is 24:00, which `saatMetni`
  // writes as 00:00, and that sorts before the start. From 23:30 the end is 23:45 and passes.
  // Seven days back from 2026-06-15 is 2026-06-08, still allowed, while 2026-06-07 is refused.
  // '!!! 1234 ab' has only two letters of the five required.
  it.each<[Partial<RandevuFormu>, string]>([
    [{}, ''],
    [{ doktorId: null, tarih: '' }, 'Hekim seçiniz.'],
    [{ tarih: '', aciklama: '' }, 'Tarih seçiniz.'],
    [{ baslamaSaati: '23:45', bitisSaati: bitisSaati('23:45', 15) }, 'Bitiş saati başlamadan sonra olmalı.'],
    [{ baslamaSaati: '23:30', bitisSaati: bitisSaati('23:30', 15) }, ''],
    [{ aciklama: '!!! 1234 ab' }, 'Randevu açıklaması zorunlu (en az 5 harf).'],
    [{ tarih: '2026-06-07' }, 'Tarih bugünden önce olamaz.'],
    [{ tarih: '2026-06-08' }, ''],
    [{ tarih: '2062-06-15' }, 'Tarih en çok iki yıl sonrası olabilir.'],
    [{ baslamaSaati: '09:30', bitisSaati: '10:00' }, ''],
  ])('%o: "%s"', (fark, kusur) => {
    // The values come in the order in which `randevuHatalari` lists its fields, so with several
    // faults the doctor is named before the day, and the day before the description.
    const hatalar = Object.values(randevuHatalari({ ...form, ...fark }, true))
    // A field without a fault may hold `false` or an empty string, so the first truthy value is
    // the fault to show.
    expect(hatalar.find(Boolean) || '').toBe(kusur)
  })
  it('lets a stored appointment stay on its day or move to one of the last seven, but no further back', () => {
    // A year back, far outside the seven days. It passes only because the same day is handed over
    // as the stored one.
    const eski = { ...form, tarih: '2025-06-15' }
    const kusurlar = (yeni: RandevuFormu) => Object.values(randevuHatalari(yeni, true, eski)).filter(Boolean)
    expect(kusurlar({ ...eski, aciklama: 'Düzeltildi' })).toEqual([])
    // From here on the day differs from the stored one, so the usual limit of seven days applies
    // again.
    expect(kusurlar({ ...form, baslamaSaati: '09:45', bitisSaati: '10:15' })).toEqual([])
    expect(kusurlar({ ...form, baslamaSaati: '09:30', bitisSaati: '10:00' })).toEqual([])
    expect(kusurlar({ ...form, tarih: '2026-06-08' })).toEqual([])
    expect(kusurlar({ ...form, tarih: '2026-06-07' })).toEqual(['Tarih bugünden önce olamaz.'])
    // Without a stored end the form falls back to 30 minutes, which makes 10:45 out of 10:15.
    const bitissiz = randevuFormu({ baslamaTarih: '2026-06-16 10:15:00' } as KlinikRandevu)
    expect([bitissiz.bitisSaati, bitissiz.sureDk]).toEqual(['10:45', 30])
  })

  it('reads older and unknown types', () => {
    // 'toString' is a name that every object inherits. `Object.hasOwn` keeps it from being found
    // in the table, so it comes back as it is, like any unknown code.
    expect(['PROTEZ', 'XYZ', '', 'toString'].map(randevuTipAd)).toEqual(['Prova', 'XYZ', 'Muayene', 'toString'])
  })
})

it('books one appointment, tells the patient by SMS, and keeps the choices for the next', async () => {
  const s = sunucuKur()
  await girisYap('sekreter')
  await randevuAc()
  expect(sayfaMetni()).not.toContain('Oluşturan')
  await tikla('Randevu Ekle')
  expect(sayfaMetni()).toContain('Hekim seçiniz.')
  await yaz('Hekim', '12')
  await yaz('Başlama', '14:15')
  await yaz('Süre (dk)', '45')
  // 14:15 is minute 855 of the day; 45 more make 900, which is 15:00.
  expect(sayfaMetni()).toContain('Bitiş: 15:00')
  await yaz('Açıklama', 'Ağrı var')
  const sms = s.depo.smsler.length
  // Two clicks with no wait between them, so the second comes before the first is answered. The
  // list checked below must still hold a single appointment.
  bul('Randevu Ekle').click()
  bul('Randevu Ekle').click()
  await dinlen()
  expect(s.depo.randevular.filter((r) => r.aciklama === 'Ağrı var')).toMatchObject([
    {
      hastaId: HASTA,
      subeId: 1,
      doktorId: 12,
      baslamaTarih: '2026-06-15 14:15:00',
      bitisTarih: '2026-06-15 15:00:00',
      durum: 'B',
    },
  ])
  expect(s.depo.smsler.length).toBe(sms + 1)
  // Only the description is emptied; the time stays for the next booking.
  expect([alan('Açıklama').value, alan('Başlama').value]).toEqual(['', '14:15'])
  expect(document.querySelector('tbody')?.textContent).toContain('Ağrı var')
})

it('enters a visit of yesterday once that is confirmed, without an SMS about it', async () => {
  const { depo } = sunucuKur()
  await girisYap('sekreter')
  await randevuAc()
  await yaz('Hekim', '12')
  // One day back lies within the seven that `gecmisZiyaretMi` allows, so the form asks and does
  // not refuse.
  await yaz('Tarih', '2026-06-14')
  await yaz('Açıklama', 'Ağrı ile geldi')
  const once = [depo.randevular.length, depo.smsler.length]
  await tikla('Randevu Ekle')
  expect(sayfaMetni()).toContain('Bu saat geçti. Yine de kaydedilsin mi?')
  // Until the question is answered, neither an appointment nor an SMS may exist.
  expect([depo.randevular.length, depo.smsler.length]).toEqual(once)
  await tikla('Tamam')
  expect(depo.randevular.at(-1)).toMatchObject({ aciklama: 'Ağrı ile geldi', baslamaTarih: '2026-06-14 10:00:00' })
  expect(depo.smsler.length).toBe(once[1])
})

it('books a call without a doctor and without an SMS: the server names the doctor of the last approved plan', async () => {
  const s = sunucuKur()
  await girisYap('sekreter')
  await ac(HastaRandevu, { hasta: { id: 1005, subeId: 1 } as KlinikHasta, hastaId: 1005 })
  await yaz('Hekim', '12')
  // The doctor is chosen before the type, so the field already holds a value when the call locks
  // it.
  await yaz('Randevu Tipi', 'ARAMA')
  expect(alan('Hekim').disabled).toBe(true)
  await yaz('Açıklama', 'Karar için aranacak')
  const sms = s.depo.smsler.length
  await tikla('Randevu Ekle')
  const plan = s.depo.planlar.find((p) => p.hastaId === 1005 && p.durum === 'O')!
  // A call takes `ARAMA_SURESI`, 15 minutes, so from the preset 10:00 it ends at 10:15.
  expect(s.depo.randevular.at(-1)).toMatchObject({
    randevuTipi: 'ARAMA',
    doktorId: plan.doktorId,
    bitisTarih: '2026-06-15 10:15:00',
  })
  expect(s.depo.smsler.length).toBe(sms)
})

it('locks a doctor to his own appointments', async () => {
  const s = sunucuKur()
  await girisYap('doktor')
  await randevuAc()
  expect([alan('Hekim').value, alan('Hekim').disabled]).toEqual(['11', true])
  await yaz('Randevu Tipi', 'ARAMA')
  await yaz('Açıklama', 'Sonuç sorulacak')
  await tikla('Randevu Ekle')
  // A doctor's call stays with the doctor who books it, unlike the secretary's call above, where
  // the server fills in the name.
  expect(s.depo.randevular.at(-1)).toMatchObject({ randevuTipi: 'ARAMA', doktorId: 11 })
})

it('edits, marks and deletes; the record changes only when the server agreed', async () => {
  const s = sunucuKur()
  await girisYap('mudur')
  // The oldest is the last row: 20 minutes, of a type that is no longer offered, without a state.
  const eski = s.depo.randevular.find((r) => r.hastaId === HASTA && r.randevuTipi === 'PROTEZ')!
  await randevuAc()
  // Looked up at each use, as the row may have been drawn anew after a change.
  const satir = () => document.querySelector('tbody tr:last-child')!
  const satirda = async (ad: string) => {
    satir().querySelector<HTMLButtonElement>(`[title="${ad}"]`)!.click()
    await dinlen()
  }
  expect(satir().textContent).toMatch(/Prova.*10:00 - 10:20.*Bekliyor/)

  // Refuses the first change of state only; the stored state must then still be null.
  s.araya('/durum', { durum: 500 })
  await satirda('Geldi')
  expect([sayfaMetni().includes('İşlem başarısız.'), eski.durum]).toEqual([true, null])
  await satirda('Geldi')
  await satirda('Geldi')
  // Three presses but two requests: the refused one and the one that worked. Pressing a state that
  // is already set sends nothing.
  expect([eski.durum, s.istekler.filter((i) => i.endsWith('/durum')).length]).toEqual(['R', 2])

  await satirda('Düzenle')
  // Twenty minutes is not among `randevuSureleri` and 'PROTEZ' is no longer offered, yet the edit
  // must keep both and not replace them with something from the lists.
  expect([alan('Bitiş').value, alan('Randevu Tipi').value]).toEqual(['10:20', 'PROTEZ'])
  await yaz('Açıklama', 'Köprü provası')
  await tikla('Kaydet')
  expect(eski).toMatchObject({ aciklama: 'Köprü provası', bitisTarih: expect.stringContaining('10:20:00') })
  expect(satir().textContent).toContain('Köprü provası')

  // Deleted, though the answer got lost.
  s.araya(`/${eski.id}/sil`, { kopuk: 'yanit' })
  await satirda('Sil')
  await tikla('Sil')
  expect(s.depo.randevular).not.toContain(eski)
  // A lost answer does not count as a failed deletion: the page reports success and drops the row.
  expect(sayfaMetni()).toContain('Randevu silindi.')
  expect(satir().textContent).not.toContain('Köprü provası')
})

it('an edit leaves the time to which somebody else has moved the appointment', async () => {
  const { depo } = sunucuKur()
  await girisYap('sekreter')
  await randevuAc()
  await tikla('Düzenle')
  // The description in the open form tells which of the patient's appointments is being edited.
  const randevu = depo.randevular.find((r) => r.hastaId === HASTA && r.aciklama === alan('Açıklama').value)!
  // Moved directly in the store, so the open form still holds the old time.
  Object.assign(randevu, { baslamaTarih: '2026-07-01 12:00:00', bitisTarih: '2026-07-01 12:30:00' })
  await yaz('Açıklama', 'Köprü provası')
  await tikla('Kaydet')
  // Had the form's old time been written back, the move would be undone.
  expect(randevu).toMatchObject({ aciklama: 'Köprü provası', baslamaTarih: '2026-07-01 12:00:00' })
})

it('follows the active doctor unless another was chosen', async () => {
  sunucuKur()
  const user = await girisYap('asistan')
  // Switches the user's active doctor and returns what the field shows after that.
  const hekimSec = async (id: number) => {
    user.setUser({ ...user.user!, aktifHekim: { id, name: '', lastName: '' } })
    await dinlen()
    return alan('Hekim').value
  }
  await randevuAc()
  expect([await hekimSec(11), await hekimSec(12)]).toEqual(['11', '12'])
  // From here the field holds a choice made by hand, so the later switch to 13 must leave it at
  // 11.
  await yaz('Hekim', '11')
  expect(await hekimSec(13)).toBe('11')
})

it('says so when the appointments could not be loaded', async () => {
  const s = sunucuKur()
  await girisYap('sekreter')
  // Queued once, so the retry below gets a real answer.
  s.araya('/randevular', { durum: 500 })
  await randevuAc()
  expect(sayfaMetni()).toContain('Randevular yüklenemedi.')
  // After a failed load the page must not claim that the patient has no appointments.
  expect(sayfaMetni()).not.toContain('Kayıtlı randevu yok.')
  await tikla('Tekrar dene')
  expect(document.querySelector('tbody tr')).toBeTruthy()
})
