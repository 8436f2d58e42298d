/*
 * Drives the appointment part of a candidate's card from form to stored record, against a
 * simulated server whose records the tests also change behind the form's back. kur signs in an
 * agent and picks one of that agent's own candidates; doldur fills in the form and ekle sends it.
 * The last test leaves the card out and posts straight to the server, so that its rules are seen
 * to hold without the form's help.
 */
import { expect, it } from 'vitest'
import { ac, alan, bul, dinlen, girisYap, istemci, sayfaMetni, sec, sunucuKur, tikla, yaz } from '../../../test/ekran'
import AdayHastaKart from '../kart/AdayHastaKart.vue'

async function kur() {
  const s = sunucuKur()
  const user = await girisYap('dijital_user')
  const aday = s.depo.adaylar.find((a) => a.sorumluId === user.user!.id && a.durumu === 5 && a.subeId === 1)!
  // Stores the note, dated 2026-06-15, without which a booking is refused. It is a function
  // because one test has to try first without it.
  const notYaz = () =>
    s.depo.gorusmeNotlari.push({
      id: s.depo.yeniId(),
      adayId: aday.id,
      userId: user.user!.id,
      durumu: 10,
      olumsuzKategori: null,
      icerik: 'Yarın gelecek',
      createDate: '2026-06-15 09:30:00',
    })
  const randevulari = () => s.depo.crmRandevular.filter((r) => r.adayId === aday.id)
  return { ...s, aday, notYaz, randevulari }
}
async function doldur(saat: string) {
  await yaz('Randevu tarihi', '2026-06-16')
  // Lets time pass between the date and the hour, so that whatever the new date sets off within
  // 320 ms has started before dinlen waits for it.
  await new Promise((coz) => setTimeout(coz, 320))
  await dinlen()
  await sec('Saat', saat)
  await sec('Randevu hekimi', 'Çağrı')
  await yaz('Randevu açıklaması', 'İmplant muayenesi')
}
const ekle = async () => {
  // Submits the form itself instead of clicking its button, so a disabled button doesn't keep the
  // attempt from reaching the form's own checks.
  alan('Randevu açıklaması').form!.requestSubmit()
  await dinlen()
}

it('books once against the branch’s day, though the answer got lost; what was expected before is given up', async () => {
  const { depo, aday, notYaz, randevulari, araya } = await kur()
  notYaz()
  const eski = { ...depo.crmRandevular[0], id: depo.yeniId(), adayId: aday.id, durum: 'B' as const }
  depo.crmRandevular.push(eski)
  await ac(AdayHastaKart, { hastaId: aday.id })
  await doldur('11:00')
  expect(sayfaMetni()).toContain('kapasite dolu (max 6)')
  await ekle()
  // Still just the old appointment: 11:00 is full, so nothing was booked.
  expect(randevulari()).toHaveLength(1)

  await tikla('💡 10:00')
  araya('/api/crm/hasta/randevu', { kopuk: 'yanit' })
  await ekle()
  // One new record although its answer was lost. The old one has gone from B to A, and the new one
  // ends 15 minutes after its start.
  expect(randevulari()).toMatchObject([
    { durum: 'A' },
    { durum: 'B', subeId: 1, baslamaTarih: '2026-06-16 10:00:00', bitisTarih: '2026-06-16 10:15:00' },
  ])
  expect(aday.durumu).toBe(2)
  expect(sayfaMetni()).toContain('Randevular (2)')
})

it('an edited description doesn’t move an appointment back that somebody else has moved', async () => {
  const { depo, aday, randevulari, araya } = await kur()
  depo.crmRandevular.push({ ...depo.crmRandevular[0], id: depo.yeniId(), adayId: aday.id, subeId: 1, doktorId: 12 })
  // This is the stored object itself, not a copy; changing it below plays the part of a colleague
  // who edits the same appointment while the form is open.
  const [randevu] = randevulari()
  Object.assign(randevu, { baslamaTarih: '2026-06-17 14:00:00', aciklama: null })
  await ac(AdayHastaKart, { hastaId: aday.id })
  await tikla('Düzenle')
  randevu.baslamaTarih = '2026-06-18 15:30:00'
  await yaz('Açıklama', 'Röntgeniyle gelecek')
  await tikla('Kaydet')
  // The form was opened at 17 June 14:00, but its time was left alone, so the colleague's 18 June
  // 15:30 stays and the description alone is new.
  expect(randevu).toMatchObject({ baslamaTarih: '2026-06-18 15:30:00', aciklama: 'Röntgeniyle gelecek' })
  expect(document.activeElement).toBe(bul('Düzenle'))

  // The hour of the one never meets the day or the minutes of the other.
  await tikla('Düzenle')
  randevu.baslamaTarih = '2026-06-19 09:45:00'
  await sec('Saat', '16:00')
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('Zaman: 19 Haz 26 Cum 09:45')
  await tikla('Benimkini Kaydet')
  // The form opened with 18 June 15:30 and got the hour 16, so it stores 18 June 16:30. Mixing in
  // the colleague's 19 June 09:45 would have given a time that nobody chose.
  expect(randevu.baslamaTarih).toBe('2026-06-18 16:30:00')

  // An hour that was stored late, its answer lost, can be put back.
  await tikla('Düzenle')
  await sec('Saat', '17:00')
  araya('randevu/guncelle', { kopuk: true })
  await tikla('Kaydet')
  // The broken request takes effect here, by hand and after the form has seen it fail. The form
  // opened with hour 16, so choosing 16 again looks like no change, yet it has to be sent to undo
  // the 17:30.
  randevu.baslamaTarih = '2026-06-18 17:30:00'
  randevu.bitisTarih = '2026-06-18 17:45:00'
  await sec('Saat', '16:00')
  await tikla('Kaydet')
  expect(randevu.baslamaTarih).toBe('2026-06-18 16:30:00')
})

it('needs today’s note, and shows an hour that has filled up meanwhile', async () => {
  const { depo, aday, notYaz, randevulari } = await kur()
  await ac(AdayHastaKart, { hastaId: aday.id })
  await doldur('12:00')
  await ekle()
  expect(sayfaMetni()).toContain('Önce randevu verildiğine dair görüşme notu girin.')

  notYaz()
  const ornek = depo.crmRandevular.find((r) => r.subeId === 1 && r.baslamaTarih.startsWith('2026-06-16 12'))!
  // Two copies bring the hour to the limit of six. The card is then mounted afresh, with the old
  // one cleared away first, so that labels aren't found twice.
  for (let i = 0; i < 2; i++) depo.crmRandevular.push({ ...ornek, id: depo.yeniId() })
  document.body.innerHTML = ''
  await ac(AdayHastaKart, { hastaId: aday.id })
  await doldur('12:00')
  expect(sayfaMetni()).toContain('12:00 6/6 CRM')
  expect(bul('+ Ekle').hasAttribute('disabled')).toBe(true)
  expect(randevulari()).toHaveLength(0)
})

it('the server keeps the limit, the branch’s doctors and other agents’ candidates by itself', async () => {
  const { depo, aday, notYaz, randevulari } = await kur()
  // The note has to exist before the requests below, or a refusal could come from its absence and
  // not from the rule under test.
  notYaz()
  const gonder = async (yol: string, govde: object) => {
    // Accepts every status as a normal answer; otherwise a refusal would throw and its code could
    // not be compared.
    const { status } = await istemci.post(`/api/crm/${yol}`, govde, { validateStatus: () => true })
    return status
  }
  // A booking that is valid as it stands, so each call spoils one field. The unchanged one gets
  // 200 further down, which shows that the refusals came from the changed field.
  const randevu = (ek: object) => ({
    adayHasta: { id: aday.id },
    doktor: { id: 12 },
    baslamaTarih: '2026-06-16 14:00',
    aciklama: 'Muayene',
    ...ek,
  })
  expect(await gonder('hasta/randevu', randevu({ baslamaTarih: '2026-06-16 11:45' }))).toBe(409)
  expect(await gonder('hasta/randevu', randevu({ doktor: { id: 41 } }))).toBe(400)
  expect(await gonder('hasta/randevu', randevu({ baslamaTarih: '2026-06-16 14:07' }))).toBe(400)
  // Compares the time along with the status, so that a failure names the time it happened with.
  for (const baslamaTarih of ['2026-06-15 09:45', '2025-06-16 14:00', '2062-06-16 14:00'])
    expect([baslamaTarih, await gonder('hasta/randevu', randevu({ baslamaTarih }))]).toEqual([baslamaTarih, 400])
  expect(randevulari()).toHaveLength(0)
  expect(await gonder('hasta/randevu', randevu({}))).toBe(200)
  const { id } = randevulari()[0]
  // Moving an appointment into a full hour is refused with 409, just as booking there is.
  expect(await gonder('hasta/randevu/guncelle', { ...randevu({ baslamaTarih: '2026-06-16 11:45' }), id })).toBe(409)
  expect(await gonder('hasta/randevu/sil', { id })).toBe(403)
  const yabanci = depo.crmRandevular.find((r) => r.sorumluId !== aday.sorumluId)!
  expect(await gonder('hasta/randevu/durum', { id: yabanci.id, durum: 'R' })).toBe(403)
  expect(await gonder('randevu/monitor', { tarih: '2026-06-15' })).toBe(403)

  // The role that may delete stands last, because the appointment has to exist while the others
  // are refused.
  for (const [kim, durum] of [
    ['dijital_control', 403],
    ['admin', 403],
    ['dijital_manager', 200],
  ] as const) {
    await girisYap(kim)
    expect([kim, await gonder('hasta/randevu/sil', { id })]).toEqual([kim, durum])
  }

  // Whoever has left the call centre for another role marks nothing there, not even own bookings.
  yabanci.sorumluId = (await girisYap('sekreter')).user!.id
  expect(await gonder('hasta/randevu/durum', { id: yabanci.id, durum: 'R' })).toBe(403)
})
