/*
 * Tests the notes of the follow-up unit from the dialog through the server's store to the
 * receivers' inboxes. Before each test a server is set up and one patient is prepared who has an
 * approved plan, a doctor with an account, an agent and a laboratory order. The tests sign in as
 * different users, act through the screen or by direct requests, and then check the page as well
 * as the store. Signing in changes the current user for all requests that follow, so the order of
 * steps within a test matters.
 */
import { beforeEach, describe, expect, it, test, vi } from 'vitest'
import { hastaNotOzeti } from '../../../server/followup/ozet'
import {
  ac,
  alan,
  bul,
  dinlen,
  girisYap,
  istemci,
  sayfaMetni,
  sec,
  sunucuKur,
  tikla,
  yaz,
  type Sunucu,
} from '../../../test/ekran'
import HastaHtbBildirim from './HastaHtbBildirim.vue'
import HtbBildirimYonetim from './HtbBildirimYonetim.vue'
import HtbNotModal from './HtbNotModal.vue'
import { notSonucu } from './kanallar'

let s: Sunucu
/**
 * The store's own object and not a copy, so a test that sets a field on it changes what the server
 * sees.
 */
let hasta: Sunucu['depo']['hastalar'][number]
beforeEach(() => {
  s = sunucuKur()
  // An approved plan, its doctor with an account, an agent and an order at the laboratory.
  const plan = s.depo.planlar.find(
    (p) =>
      p.durum === 'O' &&
      s.depo.kullanicilar.some((k) => k.doktorId === p.doktorId) &&
      s.depo.hastalar.some((h) => h.id === p.hastaId && h.subeId === 1 && !h.silindi) &&
      s.depo.olculer.some((o) => o.hastaId === p.hastaId),
  )!
  hasta = s.depo.hastalar.find((h) => h.id === plan.hastaId)!
  hasta.sorumluId = s.depo.kullanicilar.find((k) => k.kullaniciAdi === 'dijital_user')!.id
  // The patient starts without notes, so that the tests can expect exact counts.
  s.depo.denetimNotlari = s.depo.denetimNotlari.filter((n) => n.hastaId !== hasta.id)
})
const kimlik = (ad: string) => s.depo.kullanicilar.find((k) => k.kullaniciAdi === ad)!.id
/**
 * The extra props are spread last and so override the defaults, as with onayModu: false.
 */
const notAc = (ek = {}) =>
  ac(HtbNotModal, { modelValue: true, hastaId: hasta.id, hastaAd: 'ALİ KAYA', subeId: 1, onayModu: true, ...ek })
/**
 * Looks only at the newest note in the store, so it has to be called before another one is added.
 * It throws when there is none.
 */
const alicilar = () => {
  const { id } = s.depo.denetimNotlari.at(-1)!
  return s.depo.bildirimler.filter((b) => b.refId === id).map((b) => b.kullaniciId)
}

// Covers the four outcomes of notSonucu: nothing to send, sent, no receiver with a phone, and a
// failure although there were receivers.
test.each([
  [{}, 'Not eklendi.', 'success'],
  [{ wpDenendi: true, wpGonderilen: 2, wpHedef: 2 }, 'Not eklendi. 2 kişiye WhatsApp gitti.', 'success'],
  [{ wpDenendi: true, wpGonderilen: 0, wpHedef: 0 }, expect.stringContaining('telefonu yok'), 'warning'],
  [{ wpDenendi: true, wpGonderilen: 0, wpHedef: 2 }, expect.stringContaining('hat/servis'), 'warning'],
] as const)('a note answered with %o', (yanit, metin, tip) => {
  expect(notSonucu(yanit)).toEqual([metin, tip])
})

describe('note dialog', () => {
  // The expected receivers are functions because the table is built before beforeEach has filled
  // the store; they are called only at the end of the test.
  it.each([
    ['🩺 Hekim', 2, () => s.depo.kullanicilar.filter((k) => k.doktorId === planHekimi()).map((k) => k.id)],
    ['🏢 Sekreter', 4, () => [kimlik('sekreter')]],
    ['🔑 Klinik Sorumlu', 15, () => s.depo.subeKlinikSorumlulari.flatMap((k) => (k.subeId === 1 ? k.kullaniciId : []))],
    ['📞 CRM', 11, () => [kimlik('dijital_user')]],
    ['🔬 Lab', 19, () => [kimlik('labmanager')]],
    ['✅ Takip', 6, () => []],
  ])('writes to %s', async (kanal, noteType, beklenen) => {
    await girisYap('htb_user', 1)
    await notAc()
    await yaz('Not içeriği', ' Arar mısınız? ')
    // Without a channel the note must be refused. The text stays typed, so the later clicks send
    // the same one.
    await tikla('Not Ekle')
    expect(sayfaMetni()).toContain('Lütfen bir birim seçin.')
    await tikla(kanal)
    // Only the secretary channel asks for a particular person; the others take their receivers
    // from the patient or the branch.
    if (noteType === 4) {
      await tikla('Not Ekle')
      expect(sayfaMetni()).toContain('Lütfen sekreter seçin.')
      await sec('Sekreter', 'İrem')
    }
    s.araya('not-ekle', { kopuk: 'yanit' })
    await tikla('Not Ekle')
    expect(sayfaMetni()).toContain('Not eklendi.')
    // Matching against an array also checks its length, so a note stored twice would fail here.
    // The blanks around the typed text must be gone.
    expect(s.depo.denetimNotlari.filter((n) => n.hastaId === hasta.id)).toMatchObject([
      { noteType, icerik: 'Arar mısınız?' },
    ])
    // Both sides are sorted because the order of the receivers does not matter here.
    expect(alicilar().sort()).toEqual(beklenen().sort())
    expect(alan('Not içeriği').value).toBe('')
  })
  const planHekimi = () => s.depo.planlar.findLast((p) => p.hastaId === hasta.id && p.durum === 'O')!.doktorId

  // Without an agent and outside onayModu neither CRM nor the laboratory is offered, and the
  // laboratory's people are not even requested.
  it('offers only who can be reached, and tells "none" from "not known"', async () => {
    hasta.sorumluId = null
    await girisYap('htb_user', 1)
    s.araya('klinik-sorumlu/list', { durum: 500 })
    await notAc({ onayModu: false })
    expect(sayfaMetni()).not.toMatch(/📞 CRM|🔬 Lab/)
    expect(s.istekler.some((i) => i.includes('lab-muhatap'))).toBe(false)
    await tikla('🔑 Klinik Sorumlu')
    // The list has failed to load, so the dialog must not claim that nobody is assigned. After the
    // retry the names appear.
    expect(sayfaMetni()).not.toContain('tanımlı değil')
    await tikla('Tekrar dene')
    expect(sayfaMetni()).toContain('(klinik sorumluları)')
  })

  // The first attempt ends in a 504, and the test then stores the same note itself, as if that
  // request had arrived late. Since the clinic's people were added in the meantime, the next click
  // only reports the earlier note; one more click sends the wider one.
  it('does not take a late note for the one that also goes to somebody else', async () => {
    await girisYap('htb_user', 1)
    await notAc()
    await tikla('🩺 Hekim')
    await yaz('Not içeriği', 'Arar mısınız?')
    s.araya('not-ekle', { durum: 504 })
    await tikla('Not Ekle')
    const ilki = { hastaId: hasta.id, kanal: 'hekim', icerik: 'Arar mısınız?' }
    await istemci.post('/api/v2/htb/onayli/not-ekle', ilki)
    await tikla('Klinik sorumlusuna da bildir', 'label')
    await tikla('Not Ekle')
    expect(sayfaMetni()).toContain('Önceki deneme (Arar mısınız?) kaydedilmiş.')
    await tikla('Not Ekle')
    expect(alicilar()).toContain(kimlik('klinik_sorumlu'))
  })

  // Escape may close only the upper dialog. The listener on update:modelValue shows that the note
  // dialog did not ask to be closed as well.
  it('keeps a typed note when Escape closes the tasks above it', async () => {
    await girisYap('htb_user', 1)
    const onKapat = vi.fn()
    await notAc({ 'onUpdate:modelValue': onKapat })
    await yaz('Not içeriği', 'Uzun bir not')
    await tikla('📌 Görev / Hatırlatma')
    expect(sayfaMetni()).toContain('📌 Görevler — ALİ KAYA')
    document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }))
    await dinlen()
    expect(sayfaMetni()).not.toContain('📌 Görevler —')
    expect(alan('Not içeriği').value).toBe('Uzun bir not')
    expect(onKapat).not.toHaveBeenCalled()
  })
})

it('lets a note be changed by its author and the manager only', async () => {
  s.yalin = false
  // Turns success and refusal alike into a status code, since the client rejects on an error
  // status.
  const durumu = (yol: string, govde = {}) =>
    istemci.post(`/api/v2/htb/kesinlesmemis/not/${yol}`, govde).then(
      (y) => y.status,
      (e) => e.response.status,
    )
  await girisYap('htb_user', 1)
  const { data } = await istemci.post('/api/v2/htb/onayli/not-ekle', {
    hastaId: hasta.id,
    kanal: 'takip',
    icerik: 'İlk',
    wpGonder: true,
  })
  // A takip note has no receiver, so no message is attempted even though wpGonder is set.
  expect(data.wpDenendi).toBe(false)
  await girisYap('htb_kesin', 1)
  // Another member of the unit may neither change nor delete it; below, the manager changes it and
  // the author deletes it.
  expect([await durumu(`${data.id}/guncelle`, { icerik: 'Yeni' }), await durumu(`${data.id}/sil`)]).toEqual([403, 403])
  await girisYap('htb_manager', 1)
  expect(await durumu(`${data.id}/guncelle`, { icerik: 'Yeni' })).toBe(200)
  await girisYap('htb_user', 1)
  expect(await durumu(`${data.id}/sil`)).toBe(200)
  expect(s.depo.denetimNotlari.some((n) => n.hastaId === hasta.id)).toBe(false)
})

it('shows a note, its reader and its answer alike in the dialog, the lists, the card, the threads and the inbox', async () => {
  s.yalin = false
  await girisYap('htb_user', 1)
  // Hides the imported yaz within this test: here it posts a note directly and does not type into
  // a field.
  const yaz = (kanal: string, ek = {}) =>
    istemci.post('/api/v2/htb/onayli/not-ekle', { hastaId: hasta.id, kanal, icerik: `${kanal} notu`, ...ek })
  const soru = (await yaz('sekreter', { muhatapUserId: kimlik('sekreter') })).data.id
  await yaz('crm')
  await yaz('takip')

  await girisYap('sekreter', 1)
  const gelen = (await istemci.post('/api/v2/mobil/bildirim/list', {})).data.find(
    (b: { refId: number }) => b.refId === soru,
  )
  await istemci.post(`/api/v2/mobil/bildirim/${gelen.id}/cevap`, { icerik: 'Aradım' })

  await girisYap('htb_user', 1)
  // Three notes and the secretary's answer make 4. The answer counts with the secretary's note,
  // hence notIsletme 2, next to 1 for CRM and 1 for takip.
  expect(hastaNotOzeti(s.depo, hasta.id)).toMatchObject({ notSayisi: 4, notCrm: 1, notIsletme: 2, notTakip: 1 })
  const { w } = await notAc()
  expect(document.querySelectorAll('[aria-label=Notlar] li')).toHaveLength(4)
  // Taken off the page so that its text cannot satisfy the checks on the next component.
  w.unmount()

  const kart = await ac(HastaHtbBildirim, { hasta, hastaId: hasta.id })
  expect(sayfaMetni()).toContain('İrem Yılmaz ✓ okundu 15.06.2026 10:00')
  expect(sayfaMetni().match(/✓ cevaplandı|hedef yok \(takip kaydı\)|Aradım/g)).toHaveLength(3)
  kart.w.unmount()

  s.araya('htb/bildirim/list', { durum: 500 })
  await ac(HtbBildirimYonetim)
  await tikla('Tekrar dene')
  const satirlar = () =>
    [...document.querySelectorAll('tbody tr')].filter((tr) => tr.textContent!.includes(hasta.soyad))
  // Signed-in staff begin with their own notes.
  expect(alan<HTMLSelectElement>('Gönderen').value).toBe('Seda Güler')
  const bulunan = satirlar().map((tr) => tr.textContent)
  // The question and its answer must share one row.
  expect(bulunan.filter((m) => m!.includes('sekreter notu') && m!.includes('Aradım'))).toHaveLength(1)
  expect(bulunan.filter((m) => m!.includes('crm notu') && m!.includes('⏳ bekliyor'))).toHaveLength(1)
  expect(bulunan.join()).not.toContain('takip notu')
  await tikla('🔴 Açık')
  expect(sayfaMetni()).toContain('✓ Cevaplandı 0')
  expect(bul('Tümü')).toBeTruthy()
})

it('keeps a question when its writer is deleted, and hands it on when those who were asked have left', async () => {
  const post = async <T>(yol: string, govde = {}) => (await istemci.post<T>(`/api/v2/${yol}`, govde)).data
  const icerik = 'Bekleme süresi için görüşür müsünüz?'
  // Signs in as the person whose inbox it reads and leaves that user signed in.
  const kutu = async (kim: string) => {
    await girisYap(kim)
    return (await post<{ id: number; ozet: string }[]>('mobil/bildirim/list')).filter((b) =>
      [icerik, 'Görüştüm'].includes(b.ozet),
    )
  }
  await girisYap('htb_user')
  await post('htb/onayli/not-ekle', { hastaId: hasta.id, kanal: 'klinik', icerik })
  expect(alicilar()).toEqual([kimlik('mudur'), kimlik('klinik_sorumlu')])

  // The writer is deleted, one receiver is moved to branch 2 and the other is blocked, which
  // leaves branch 1 with nobody for this channel.
  await girisYap('admin')
  await post(`admin/user/${kimlik('htb_user')}/sil`)
  await post(`admin/user/${kimlik('klinik_sorumlu')}/subeler`, { subeIds: [2] })
  await post(`admin/user/${kimlik('mudur')}/block`)
  await girisYap('htb_manager')
  const { threads, htbUsers } = await post<{ threads: { notIcerik: string }[]; htbUsers: { ad: string }[] }>(
    'htb/bildirim/list',
    { basTar: '2026-06-15', bitTar: '2026-06-15' },
  )
  // The writer's name must outlive the account, both on the thread and in the list of senders.
  expect(threads).toContainEqual(expect.objectContaining({ notIcerik: icerik, gonderenAd: 'Seda Güler' }))
  expect(htbUsers).toContainEqual(expect.objectContaining({ ad: 'Seda Güler' }))
  const yeniNot = { hastaId: hasta.id, kanal: 'klinik', icerik: 'Yeni' }
  // With nobody to receive it, a new note to the clinic is refused.
  await expect(post('htb/onayli/not-ekle', yeniNot)).rejects.toThrow('400')

  // The newly assigned person must find the old open question in her inbox, while the one who was
  // moved away no longer does.
  await post('htb/kesinlesmemis/klinik-sorumlu/ekle', { subeId: 1, userId: kimlik('sekreter') })
  const [soru] = await kutu('sekreter')
  expect(await kutu('klinik_sorumlu')).toEqual([])
  // Needed again because the last kutu call signed in somebody else.
  await girisYap('sekreter')
  await post(`mobil/bildirim/${soru.id}/cevap`, { icerik: 'Görüştüm' })
  // The writer is gone, so the answer must reach the manager.
  expect(await kutu('htb_manager')).toHaveLength(1)
})
