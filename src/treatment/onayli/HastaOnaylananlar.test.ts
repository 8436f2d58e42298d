/*
 * Checks the list of a patient's approved treatments: grouping, adding, copying, editing and
 * deleting, one by one or in bulk, and carrying payments over to a new doctor. Most tests start
 * with `kur`, which sets up a server, logs in and shows the component, and then compare the page
 * with the server's store. Many change that store directly between two steps, as a colleague at
 * another screen would, to see that the component works from the current records. The grouping and
 * the wording of the payment question are tested as plain functions.
 */
import { expect, it, vi } from 'vitest'
import type { KlinikHasta } from '../../patient/types'
import { ac, alan, bul, dinlen, girisYap, sayfaMetni, sunucuKur, tikla, yaz } from '../../../test/ekran'
import { api } from '../../shared/api'
import HastaOnaylananlar from './HastaOnaylananlar.vue'
import { odemeUyariMetni, tedaviGruplari } from './onayliTedavi'
import type { Tedavi } from '../types'

async function kur(hastaId: number, kullanici = 'mudur') {
  const sunucu = sunucuKur()
  await girisYap(kullanici, 1)
  // Filters afresh on each call, because tests and the server add, remove or replace treatments.
  // An array taken earlier keeps its old members, though these are still the same objects.
  const tedaviler = () => sunucu.depo.tedaviler.filter((t) => t.hastaId === hastaId)
  await ac(HastaOnaylananlar, { hastaId, hasta: { id: hastaId, subeId: 1 } as KlinikHasta })
  return { ...sunucu, tedaviler }
}
async function grubuAc(ad: string) {
  // The comma ends the group's name, so a longer name with the same beginning is not opened
  // instead.
  document.querySelector<HTMLElement>(`button[aria-label^="Detay / Düzenle: ${ad},"]`)!.click()
  await dinlen()
}
/**
 * Compares only the beginning of an option, so a caller can give part of a name. The field is then
 * set by the option's value, not its text.
 */
const sec = async (ad: string, metin: string) => {
  const secenek = [...alan<HTMLSelectElement>(ad).options].find((o) => o.text.trim().startsWith(metin))!
  await yaz(ad, secenek.value)
}

it('groups by type and doctor in the order of the list', () => {
  // Every sample has tooth 11, a price of 100 and status 'A' unless it says otherwise.
  const tedavi = (ek: Partial<Tedavi>) => ({ disNo: '11', ucret: 100, islemDurum: 'A', ...ek }) as Tedavi
  const gruplar = tedaviGruplari([
    tedavi({ id: 1, tedaviTurId: 9, tedaviTurAd: 'Kron', doktorId: 1 }),
    tedavi({ id: 2, ucret: undefined }),
    tedavi({ id: 3, tedaviTurId: 9, tedaviTurAd: 'Kron', doktorId: 1, islemDurum: '' as 'A' }),
    tedavi({ id: 4, tedaviTurId: 9, tedaviTurAd: 'Kron', doktorId: 2, islemDurum: 'C' }),
    tedavi({ id: 5, tedaviTurId: 0, doktorId: undefined }),
  ])
  // Treatments 1 and 3 share type and doctor and come together with 200, though 2 stands between
  // them. Treatment 2 has no price and adds nothing to the 100 of 5; a missing type and type 0
  // fall into one group. The same type with another doctor is a group of its own.
  expect(gruplar.map((g) => [g.ad, g.toplam, [...g.durumlar], g.tedaviler.map((t) => t.id)])).toEqual([
    ['Kron', 200, [['A', 2]], [1, 3]],
    ['Bilinmiyor', 100, [['A', 2]], [2, 5]],
    ['Kron', 100, [['C', 1]], [4]],
  ])
})

it('words the question about payments from what the server names', () => {
  // One payment gives the count 1 and a single bullet. New type and new doctor are both named, so
  // the closing question mentions both.
  expect(
    odemeUyariMetni({
      etkilenenler: [{ id: 1, odemeTarihi: '2026-06-01', miktar: 1500, tedaviTipAd: 'Normal', doktorAdSoyad: '' }],
      yeniTedaviTipAd: 'İmplant',
      yeniDoktorAdSoyad: 'Çağrı Öztürk',
    }),
  ).toBe(
    '1 adet ödeme kaydı etkilenecek:\n\n• 01.06.2026 — 1.500 ₺ (Normal, )\n\n' +
      'Bu ödemelerin tedavi tipi → İmplant, hekim → Çağrı Öztürk olarak güncellenmesini ister misiniz?',
  )
})

it('adds at the branch price, and copies to another tooth', async () => {
  const { tedaviler } = await kur(1004)
  const once = tedaviler().length
  await tikla('Tedavi Ekle')
  await yaz('Diş No *', ' 11')
  await sec('Tedavi Türü *', 'Zirkonyum Kron')
  // Choosing a type fills in the price, but only until one has been typed: the 9000 entered next
  // survives the change to another type.
  expect(alan('Ücret *').value).toBe('10000')
  await yaz('Ücret *', '9000')
  await sec('Tedavi Türü *', 'İmplant')
  expect(alan('Ücret *').value).toBe('9000')
  await sec('Hekim *', 'Çağrı')
  await tikla('Ekle', 'button[type=submit]')
  expect(tedaviler().at(-1)).toMatchObject({ disNo: '11', ucret: 9000, doktorId: 12, createDate: '2026-06-15' })
  expect(sayfaMetni()).toContain('Tedavi eklendi.')

  await grubuAc('İmplant')
  await tikla('Bu satırı kopyalayarak yeni tedavi ekle')
  // A copy takes over price and doctor but not the tooth, so it can't be saved until one is
  // entered.
  expect(bul<HTMLButtonElement>('Kaydet').disabled).toBe(true)
  // Places in a quarter end at 8, so 19 is no tooth.
  await yaz('Diş No *', '19')
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('Geçersiz diş numarası: 19')
  await yaz('Diş No *', '12')
  await tikla('Kaydet')
  expect(tedaviler()).toHaveLength(once + 2)
  expect(tedaviler().at(-1)).toMatchObject({ disNo: '12', ucret: 9000, doktorId: 12, islemDurum: 'A' })
  // The copy joined the group in the open dialog, which now holds two treatments and therefore
  // offers to select all.
  expect(sayfaMetni()).toContain('Tümünü Seç (0/2)')
})

it('moves treatments in bulk, closes the emptied group and offers to carry the payments over', async () => {
  const { depo, tedaviler, araya, istekler } = await kur(1004)
  // Taken before anything is moved, as the payment below must start with the old doctor.
  const [{ doktorId }] = tedaviler()
  const [yeni] = depo.doktorlar.filter((d) => d.subeIdler.includes(1) && d.id !== doktorId)
  // Only the payment made here is left for this patient, so the count in the final message can be
  // exactly 1.
  depo.odemeler = depo.odemeler.filter((o) => o.hastaId !== 1004)
  // What was paid is the price of the fillings; the other treatments are the new doctor's already.
  const odeme = {
    ...depo.odemeler[0],
    id: 1,
    hastaId: 1004,
    doktorId,
    tedaviTip: 2 as const,
    miktar: 10500,
    kesintiMiktar: 0,
  }
  depo.odemeler.push(odeme)
  // The fillings are the first three treatments. With the rest already at the new doctor, moving
  // these three leaves nothing with the old one.
  for (const t of tedaviler().slice(3)) t.doktorId = yeni.id

  await grubuAc('Kompozit Dolgu')
  alan('Tümünü Seç (0/3)').click()
  await dinlen()
  await tikla('Toplu Güncelle (3)')
  // With no field filled in there is nothing to update, so the button stays disabled.
  expect(bul<HTMLButtonElement>('Güncelle (3)', 'button[type=submit]').disabled).toBe(true)
  await sec('Hekim', yeni.adSoyad)

  // The first attempt fails; the dialog must stay open with its three treatments, so that the same
  // button can be pressed again.
  araya('toplu-guncelle', { durum: 500 })
  await tikla('Güncelle (3)', 'button[type=submit]')
  expect(sayfaMetni()).toContain('Güncelleme hatası')
  expect(sayfaMetni()).toContain('Toplu Güncelle — 3 tedavi')

  await tikla('Güncelle (3)', 'button[type=submit]')
  expect(tedaviler().every((t) => t.doktorId === yeni.id)).toBe(true)
  // The doctor is part of what makes a group, so after the move this one is empty and its dialog
  // closes.
  expect(sayfaMetni()).not.toContain('Tümünü Seç')
  expect(sayfaMetni()).toContain(`hekim → ${yeni.adSoyad}`)
  await tikla('Güncelle')
  expect(odeme.doktorId).toBe(yeni.id)
  expect(sayfaMetni()).toContain('1 ödeme kaydı güncellendi.')
  expect(istekler.filter((i) => i.includes('bulk-sync'))).toHaveLength(1)
})

it('takes an empty reply for a success, and carries over only what the warning names', async () => {
  const { araya, depo } = await kur(1004)
  const odeme = { id: 7, odemeTarihi: '2026-06-01', miktar: 500, tedaviTipAd: 'Normal', doktorAdSoyad: null }
  // The warning names a new doctor but no new type.
  const uyari = { etkilenenler: [odeme], yeniTedaviTip: null, yeniDoktorId: 12, yeniDoktorAdSoyad: 'Çağrı Öztürk' }
  // Sets up the body of the reply just before saving, after the steps that could send requests of
  // their own.
  const kaydet = async (metin: string) => {
    await grubuAc('Kanal Tedavisi')
    await tikla('Düzenle')
    araya('/guncelle', { durum: 200, metin })
    await tikla('Kaydet')
  }
  await kaydet('')
  expect(sayfaMetni()).toContain('Tedavi güncellendi.')
  expect(sayfaMetni()).not.toContain('kontrol edin')
  // Gives the store a payment with the id from the warning, so that the update finds a record.
  depo.odemeler.push({ ...depo.odemeler.find((o) => o.hastaId === 1003)!, id: 7 })
  await kaydet(JSON.stringify({ odemeUyari: uyari }))
  // Watches from here on, so the earlier saves are not recorded. The call still goes through to
  // the server.
  const gonder = vi.spyOn(api, 'post')
  await tikla('Güncelle')
  // The type was null in the warning and is left out of the request.
  expect(gonder).toHaveBeenCalledWith('/api/v2/klinik/odeme/bulk-sync', { ids: [7], yeniDoktorId: 12 })
})

it('asks before it changes in bulk what is no longer as it was when ticked, and names what it leaves', async () => {
  const { depo, tedaviler } = await kur(1004)
  const dolgular = tedaviler().slice(0, 3)
  // Prices are kept as plain numbers, since the treatments themselves change during the test.
  const eskiler = dolgular.map((t) => t.ucret)
  await grubuAc('Kompozit Dolgu')
  alan('Tümünü Seç (0/3)').click()
  await dinlen()
  // A colleague corrects one price and gives another treatment to another doctor.
  dolgular[0].ucret = 4321
  dolgular[1].doktorId = depo.doktorlar.find((d) => d.id !== dolgular[1].doktorId)!.id
  await tikla('Toplu Güncelle (3)')
  await yaz('Ücret (her diş için)', '900')
  await tikla('Güncelle (3)', 'button[type=submit]')
  // Declining spares the two treatments that changed in the meantime, while the untouched third
  // one is still updated.
  await tikla('Hayır')
  // In order: the colleague's price, the old price of the one given to another doctor, and the new
  // price.
  expect(dolgular.map((t) => t.ucret)).toEqual([4321, eskiler[1], 900])
  // The message names both treatments left out, each with what changed: the price of one, the
  // doctor of the other.
  expect(sayfaMetni()).toMatch(/1 tedavi güncellendi\. Bu arada değişen 2 kayıt .+\(Ücret: 4\.321 ₺\); .+\(Hekim: /)
  // The one that is still in this group can be included now.
  await tikla('Toplu Sil (1)')
  await tikla('Evet, 1 Tedaviyi Sil')
  // Compares the objects themselves, so a treatment that only looks alike would not count.
  expect(tedaviler()).not.toContain(dolgular[0])
  expect(tedaviler()).toContain(dolgular[1])
})

it('deletes in bulk only what is still in the open group', async () => {
  const { depo, tedaviler, araya } = await kur(1004)
  const dolgular = tedaviler().slice(0, 3)
  const [eski, yeni] = depo.doktorlar
    .filter((d) => d.subeIdler.includes(1))
    .sort((a) => (a.id === dolgular[0].doktorId ? -1 : 1))
  const hepsiniSec = async () => {
    await grubuAc('Kompozit Dolgu')
    alan('Tümünü Seç (0/3)').click()
    await dinlen()
  }
  // It is refused, and a colleague has given them all to another doctor: there is nothing left to ask about.
  await hepsiniSec()
  await tikla('Toplu Sil (3)')
  // The promise's executor runs at once and puts its resolve function here, so `birak` is ready
  // before the request is sent.
  let birak = () => {}
  // The refusal is held back until `birak()` is called, which leaves time to move the fillings
  // while the deletion is still under way.
  araya('toplu-sil', { durum: 409, metin: 'Olmaz.', bekle: new Promise<void>((coz) => (birak = coz)) })
  await tikla('Evet, 3 Tedaviyi Sil')
  for (const t of dolgular) t.doktorId = yeni.id
  birak()
  await dinlen()
  expect(sayfaMetni()).toContain('Olmaz.')
  // The refusal is shown, but the group it concerned is empty, so neither the question nor the
  // dialog stays.
  expect(document.querySelector('[role=dialog]')).toBeNull()

  // The three fillings are together again under the new doctor. Editing one moves it back to the
  // old doctor, and the selection must drop from 3 to 2.
  await hepsiniSec()
  document.querySelector<HTMLElement>('[role=dialog] [title="Düzenle"]')!.click()
  await dinlen()
  await sec('Hekim', eski.adSoyad)
  await tikla('Kaydet')
  await tikla('Toplu Sil (2)')
  await tikla('Evet, 2 Tedaviyi Sil')
  // Only the treatment that left the group remains; the other two are deleted.
  expect(tedaviler().filter((t) => dolgular.includes(t))).toEqual([dolgular[0]])
})

it('deletes after a question that stays open when it fails', async () => {
  const { tedaviler, araya } = await kur(1004)
  await grubuAc('Kanal Tedavisi')
  // A group with a single treatment has nothing to select in bulk.
  expect(sayfaMetni()).not.toContain('Tümünü Seç')
  await tikla('Sil')
  expect(sayfaMetni()).toContain('36 — Kanal Tedavisi silinecek.')
  araya('/sil', { durum: 409, metin: 'Olmaz.' })
  await tikla('Evet, Sil')
  expect(sayfaMetni()).toContain('Olmaz.')
  // Pressed again without reopening anything, which shows that the question outlasted the failure.
  await tikla('Evet, Sil')
  expect(tedaviler()).toHaveLength(4)
  expect(sayfaMetni()).not.toContain('Evet, Sil')
})

it('shows each role what it may see and do', async () => {
  const { tedaviler } = await kur(1004, 'basic')
  expect(sayfaMetni()).not.toMatch(/₺|Tutar|Tedavi Ekle/)
  await grubuAc('Kanal Tedavisi')
  await tikla('Düzenle')
  expect(alan('Diş No').disabled).toBe(true)
  // This role sees no prices, so saving a description must leave the stored one as it was.
  const { ucret } = tedaviler()[3]
  await yaz('Açıklama...', 'Kontrol edildi')
  await tikla('Kaydet')
  expect(tedaviler()[3]).toMatchObject({ aciklama: 'Kontrol edildi', ucret })

  // Each `kur` adds another screen to the same document. Without clearing it, text from the
  // previous role would be found by the checks for the next.
  document.body.innerHTML = ''
  await kur(1004, 'doktor')
  expect(sayfaMetni()).toContain('Toplam Tutar')
  expect(document.querySelector('[title="Detay / Düzenle"]')).toBeNull()

  document.body.innerHTML = ''
  await kur(1001)
  expect(sayfaMetni()).toContain('Onaylanmış tedavi bulunmuyor !!')
  expect(sayfaMetni()).not.toContain('Tedavi Ekle')
})

it('says neither "none" nor a sum before the treatments have arrived, and can be tried again', async () => {
  // `kur` can't be used here, because the failure must be in place before the component makes its
  // first request.
  const sunucu = sunucuKur()
  await girisYap('mudur', 1)
  sunucu.araya('tedavi-list', { durum: 500 })
  await ac(HastaOnaylananlar, { hastaId: 1004, hasta: { id: 1004, subeId: 1 } as KlinikHasta })
  expect(sayfaMetni()).toContain('Tedaviler yüklenemedi.')
  // After a failed load the treatments are unknown, so both the empty message and a sum would be
  // wrong.
  expect(sayfaMetni()).not.toMatch(/bulunmuyor|Toplam/)
  await tikla('Tekrar dene')
  expect(sayfaMetni()).toContain('Toplam Tedavi 5')
})

it('adds once though the gateway gave up before the server had finished', async () => {
  const { tedaviler, araya, depo, istekler } = await kur(1004)
  await grubuAc('Kanal Tedavisi')
  await tikla('Bu satırı kopyalayarak yeni tedavi ekle')
  await yaz('Diş No *', 'ust')
  // A 504 leaves open whether the treatment was stored, so the page must not report either success
  // or failure.
  araya('tedavi/ekle', { durum: 504 })
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('henüz belli değil')
  // The server finishes late and stores the tooth in capitals. The second press has to recognise
  // the record in spite of that and send nothing more.
  depo.tedaviler.push({ ...tedaviler()[3], id: depo.yeniId(), disNo: 'UST' })
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('bir daha gönderilmedi')
  expect(istekler.filter((i) => i.endsWith('tedavi/ekle'))).toHaveLength(1)
})

it('writes only what was changed in the dialog, and asks before a deletion about the treatment as it is now', async () => {
  const { tedaviler, depo } = await kur(1004)
  const [yeni] = depo.doktorlar.filter((d) => d.subeIdler.includes(1) && d.id !== tedaviler()[3].doktorId)
  await grubuAc('Kanal Tedavisi')
  await tikla('Düzenle')
  // Price and doctor change while the dialog still shows the old ones. Sending the whole form
  // would undo both, so only the edited description may be written.
  Object.assign(tedaviler()[3], { ucret: 7000, doktorId: yeni.id })
  await yaz('Açıklama...', 'Kanal dar')
  await tikla('Kaydet')
  expect(tedaviler()[3]).toMatchObject({ ucret: 7000, doktorId: yeni.id, aciklama: 'Kanal dar' })

  await grubuAc('Zirkonyum Kron')
  // Changed after the group was opened: the question has to name tooth 46, not the number first
  // shown.
  tedaviler()[4].disNo = '46'
  await tikla('Sil')
  expect(sayfaMetni()).toContain('46 — Zirkonyum Kron silinecek.')
  await tikla('Vazgeç')

  // Gone with all the others, it leaves what was typed.
  await tikla('Düzenle')
  await yaz('Açıklama...', 'Porselen kırık')
  // Replaces the list with one that has no treatment of this patient. The save finds no record,
  // yet the form stays open so that the typed text isn't lost.
  depo.tedaviler = depo.tedaviler.filter((t) => t.hastaId !== 1004)
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('Bu kayıt artık listede yok')
  expect(alan('Açıklama...').value).toBe('Porselen kırık')
})
