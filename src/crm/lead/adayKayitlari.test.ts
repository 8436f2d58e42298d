/*
 * Checks how candidates are entered, merged and changed in bulk, partly through the pages and
 * partly by calling the server directly. The direct calls cover requests that the pages need not
 * offer, so that the rules are seen to hold on the server itself. Records taken from sunucu.depo
 * are the live objects: they show a change without being read again. Each test gets a new server,
 * and the rights in force are those of whoever signed in last.
 */
import { beforeEach, expect, it } from 'vitest'
import { alan, girisYap, istemci, sayfaAc, sayfaMetni, sunucuKur, tikla, yaz, type Sunucu } from '../../../test/ekran'
import { bakislar } from '../../shared/tekKayit'
import type { BirlestirmeSonucu } from './birlestirme'

let sunucu: Sunucu
beforeEach(() => {
  bakislar.aralar = [0]
  sunucu = sunucuKur()
})
/**
 * Accepts each status as a success, so a refusal comes back as a pair of status and body and does
 * not throw.
 */
const durum = (yol: string, govde: object) =>
  istemci.post(`/api/crm/${yol}`, govde, { validateStatus: () => true }).then((y) => [y.status, y.data])

it('enters a candidate once, also when the answer gets lost, and knows who is there', async () => {
  await girisYap('dijital_manager')
  await sayfaAc('/crm/aday-hasta-ekle')
  // The country code +90 becomes a leading 0, which gives the eleven digits wanted. Ten digits
  // stay as they are, with the warning. The third number is cut from fourteen digits to eleven,
  // yet is still warned about, so length alone does not make a number acceptable.
  for (const [yazilan, kalan] of [
    ['+90 555 444 33 22', '05554443322'],
    ['555 444 33 22', '5554443322'],
    ['0055 11 94443322', '00551194443'],
  ]) {
    await yaz('Telefon', yazilan)
    expect(alan('Telefon').value).toBe(kalan)
    expect(sayfaMetni().includes('11 haneli numara giriniz')).toBe(kalan !== '05554443322')
  }
  // The thirteen digits typed here are cut to 05554443322, the number by which the store is
  // searched below.
  const doldur = async (ad: string) => {
    await yaz('Ad', ad)
    await yaz('Soyad', 'Deniz')
    await yaz('Telefon', '0555-444 33 22 99')
    await tikla('Kaydet')
  }
  // A name of blanks counts as empty, so nothing may be sent.
  await doldur('  ')
  expect(sayfaMetni()).toContain('Lütfen Ad ve Soyad giriniz.')
  // The candidate is stored but the answer is lost. The page must report success, and the single
  // record found afterwards shows that it did not enter the person twice.
  sunucu.araya('hasta/ekle', { kopuk: 'yanit' })
  await doldur('Ece')
  await tikla('Tamam')
  expect(sayfaMetni()).toContain('Aday hasta başarıyla kaydedildi.')
  expect(sunucu.depo.adaylar.filter((a) => a.telefon === '05554443322')).toHaveLength(1)
  await tikla('Yeni Kayıt')
  // Another first name with the same phone number: it is the number that decides, and the message
  // names who already has it.
  await doldur('Ada')
  await tikla('Tamam')
  expect(sayfaMetni()).toContain('HASTA ZATEN EKLENMİŞTİR. LÜTFEN KONTROL EDİNİZ. Ece Deniz')
})

it('merges what was chosen: nothing hanging on the deleted records is lost or doubled', async () => {
  await girisYap('dijital_manager')
  const { depo } = sunucu
  await sayfaAc('/crm/cift-kayit')
  const once = depo.adaylar.length
  const notlar = depo.gorusmeNotlari.length
  const randevular = depo.crmRandevular.length
  await tikla('Kuru Çalıştır')
  expect(depo.adaylar).toHaveLength(once)
  // Read from the page, so the later sum checks the very number that the user was shown.
  const silinecek = Number(/(\d+) kayıt silinecek \(seçili\)/.exec(sayfaMetni())![1])
  expect(silinecek).toBeGreaterThan(3)
  // The same person calls once more before the plan is carried out.
  const { data } = await istemci.post<BirlestirmeSonucu>('/api/crm/admin/merge-telefon', { dryRun: true })
  // Copies a record due for deletion under a new id, so its group no longer matches the plan on
  // the page. The group must have someone to delete, or there would be no such record to copy.
  const { loserIds } = data.satirlar.findLast((s) => s.loserIds.length)!
  depo.adaylar.push({ ...depo.adaylar.find((a) => a.id === loserIds[0])!, id: depo.yeniId(), ad: 'Yeni' })
  await tikla('Seçilenleri Birleştir')
  await tikla('Tamam')
  await tikla('Hayır')
  expect(sayfaMetni()).toContain('✅ Uygulandı')
  expect(sayfaMetni()).toContain('Bu arada değişen 1 kayıt olduğu gibi bırakıldı: 05')
  // One record was added, and the changed group keeps its own. With 10 planned deletions, 2 of
  // them in that group, the store ends at once + 1 - 10 + 2.
  expect(depo.adaylar).toHaveLength(once + 1 - silinecek + loserIds.length)
  expect(depo.gorusmeNotlari).toHaveLength(notlar)
  // Notes all move to the surviving record, whereas one appointment, held twice, is kept once.
  expect(depo.crmRandevular).toHaveLength(randevular - 1)
  const idler = new Set(depo.adaylar.map((a) => a.id))
  expect(depo.gorusmeNotlari.every((n) => idler.has(n.adayId))).toBe(true)
  const planlilar = depo.followuplar.filter((f) => f.status === 0).map((f) => f.adayId)
  // A set as long as the list means that nobody has two open calls, even where merged records each
  // had one.
  expect(new Set(planlilar).size).toBe(planlilar.length)
  await tikla('Kuru Çalıştır')
  expect(sayfaMetni()).toContain('1 grup seçili')

  // A name is corrected on the way.
  const kalan = depo.adaylar.find((a) => a.ad === 'Yeni')!
  // Changed after the trial run, so the group again differs from its plan. This time the question
  // is answered with "Evet", and only one record with the number may remain.
  kalan.ad = 'Düzeltilmiş'
  await tikla('Seçilenleri Birleştir')
  await tikla('Tamam')
  expect(sayfaMetni()).toContain('Düzeltilmiş')
  await tikla('Evet')
  expect(sayfaMetni()).toContain('1 grup birleştirildi.')
  expect(depo.adaylar.filter((a) => a.telefon === kalan.telefon)).toHaveLength(1)
})

it('leaves families and impossible numbers alone, whatever is asked for', async () => {
  await girisYap('dijital_manager')
  const { data } = await istemci.post<BirlestirmeSonucu>('/api/crm/admin/merge-telefon', { dryRun: true })
  const kalanlar = data.satirlar.filter((s) => s.karar === 'ATLANDI_IKI_KLINIK' || s.karar === 'HATA')
  // Makes sure that both kinds of skipped group occur in the data; with an empty selection the
  // rest would prove nothing.
  expect(new Set(kalanlar.map((s) => s.karar)).size).toBe(2)
  const once = sunucu.depo.adaylar.length
  const anahtarlar = kalanlar.map((s) => s.telefonAnahtar)
  await istemci.post('/api/crm/admin/merge-telefon', { dryRun: false, anahtarlar })
  expect(sunucu.depo.adaylar).toHaveLength(once)
})

it('lets agents change only their own leads, none that was never called; a clinic patient keeps the status', async () => {
  const { id } = (await girisYap('dijital_user')).user!
  const { depo } = sunucu
  const kendi = depo.adaylar.find((a) => a.sorumluId === id && a.durumu === 5)!
  const baskasi = depo.adaylar.find((a) => a.sorumluId !== id && a.durumu === 5)!
  const yeni = depo.adaylar.find((a) => a.sorumluId === id && a.durumu === 0)!
  const hasta = depo.adaylar.find((a) => a.sorumluId === id && a.hastaId)!
  const [kod, uyari] = await durum('hasta/toplu-guncelle', {
    ids: [kendi.id, baskasi.id, yeni.id, hasta.id],
    durumu: 3,
    sorumluId: baskasi.sorumluId,
  })
  // Of the four leads only the agent's own, already called one changes, to 3. The sorumluId sent
  // along has no effect for an agent. The other three, somebody else's, the never called one and
  // the clinic patient, are the three reported as skipped.
  expect([kod, kendi.durumu, baskasi.durumu, yeni.durumu, hasta.durumu, kendi.sorumluId]).toEqual([200, 3, 5, 0, 7, id])
  expect(uyari).toContain('3 hasta atlandı')
  // Sent in milliseconds and stored as local time text. Subtracting 9e8 ms below moves it back by
  // ten days and ten hours, to a time that is refused.
  const planAt = new Date('2026-06-16T14:30:00').getTime()
  expect((await durum('hasta/toplu-followup', { ids: [kendi.id], planAt, note: null }))[0]).toBe(200)
  expect(depo.followuplar.filter((f) => f.adayId === kendi.id && f.status === 0).map((f) => f.planAt)).toEqual([
    '2026-06-16 14:30:00',
  ])
  // Each request is refused as a whole. The 409 answers cover a lead said to have been seen with
  // status 10 and a request in which no lead may be changed; the 403 ones are actions closed to
  // agents.
  for (const [yol, govde, beklenen] of [
    ['hasta/toplu-followup', { ids: [kendi.id], planAt: planAt - 9e8 }, 400],
    ['hasta/toplu-guncelle', { ids: [kendi.id], durumu: 0 }, 400],
    ['hasta/toplu-guncelle', { ids: [kendi.id], durumu: 3, gorulenler: [{ id: kendi.id, durumu: 10 }] }, 409],
    ['hasta/toplu-guncelle', { ids: [baskasi.id], durumu: 3 }, 409],
    ['hasta/toplu-sil', { ids: [kendi.id] }, 403],
    ['hasta/olumsuz-kategori-guncelle', { adayHastaId: kendi.id, olumsuzKategori: 'KARARSIZ' }, 403],
    ['hasta/ekle', {}, 403],
    ['admin/merge-telefon', { dryRun: true }, 403],
  ] as const)
    expect([yol, (await durum(yol, govde))[0]]).toEqual([yol, beklenen])
  await girisYap('dijital_manager')
  const toplu = { ids: [kendi.id, hasta.id], durumu: 8 }
  // A manager's request succeeds as long as one lead can change, and the text counts the rest.
  // With the clinic patient alone nothing can change, hence the 409 below.
  expect(await durum('hasta/toplu-guncelle', toplu)).toEqual([200, '1 hastanın durumu değişmedi: kliniğe girmiş.'])
  expect([kendi.durumu, hasta.durumu]).toEqual([8, 7])
  expect((await durum('hasta/toplu-guncelle', { ...toplu, ids: [hasta.id] }))[0]).toBe(409)
  await girisYap('admin')
  expect((await durum('hasta/toplu-sil', { ids: [kendi.id] }))[0]).toBe(403)
})
