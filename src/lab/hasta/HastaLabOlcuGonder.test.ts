/*
 * Drives the laboratory order screen of patient 1005 by its labels and buttons against a simulated
 * server, then checks the page text and the orders that server holds. The setup empties the stored
 * orders, signs a role in and opens the screen; further helpers pick the work for tooth 36, go on
 * to the form and fill it. Answers that are to fail or get lost are laid in with `araya`, which
 * has to happen before the press that sends the request. The cases run from the choice of teeth,
 * over lost answers and failed files, to the doctor the order goes out under.
 */
import { expect, it } from 'vitest'
import { ac, alan, bul, dinlen, girisYap, sayfaMetni, sec, sunucuKur, tikla, yaz } from '../../../test/ekran'
import HastaLabOlcuGonder from './HastaLabOlcuGonder.vue'

const PNG = new Uint8Array([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a, 0, 0, 0, 13, 0x49, 0x48, 0x44, 0x52])

/** Tooth 36 awaits a crown; 14, 16, 24 and 26 await one on an implant, which 24 still lacks. */
async function kur(kim = 'doktor') {
  const sunucu = sunucuKur()
  const { depo } = sunucu
  depo.olculer = []
  const user = await girisYap(kim)
  const hasta = depo.hastalar.find((h) => h.id === 1005)!
  // Handed out as a function so that a test can unmount the screen and open it again on the same
  // server and session.
  const ekraniAc = () => ac(HastaLabOlcuGonder, { hasta, hastaId: 1005 })
  const { w } = await ekraniAc()
  return { ...sunucu, user, w, ekraniAc }
}
async function dosyaSec(ad: string, ...dosyalar: File[]) {
  const secici = alan(ad)
  // A script can't put a plain array into a file input's `files`, so the property is covered by an
  // own one; `configurable` lets a second call on the same input replace it. Defining it fires no
  // event, hence the `change` sent by hand.
  Object.defineProperty(secici, 'files', { value: dosyalar, configurable: true })
  secici.dispatchEvent(new Event('change'))
  await dinlen()
}
async function formaGec() {
  await tikla('Zirkonyum Kron: tümü')
  await tikla('Monolitik Zirkonyum')
  await tikla('Devam Et')
}
async function doldur() {
  await formaGec()
  await sec('İstenen Renk', 'OM1')
  await sec('Abutment Tipi', 'TBASE')
  await tikla('Yok')
  // The leading blank is deliberate: `olcuGovdesi` sends the note as typed, and the stored stage
  // is expected without it.
  await yaz('Not', ' Kontaklar sıkı olmasın')
}
/**
 * `:disabled` also matches a button that is disabled through its fieldset, which the button's own
 * `disabled` property would not tell.
 */
const gonderilebilir = () => !bul('Ölçü Gönder').matches(':disabled')

it('takes teeth and work that fit together, each pair once', async () => {
  await kur()
  await tikla('Monolitik Zirkonyum')
  expect(sayfaMetni()).toContain('Lütfen önce diş seçiniz.')
  await tikla('14')
  await tikla('36')
  // 14 carries an implant and 36 does not; one implant among the chosen teeth is enough for
  // `uyeEngeli` to demand work made for implants.
  await tikla('Monolitik Zirkonyum')
  expect(sayfaMetni()).toContain('Seçili dişlerde implant var. Lütfen implant üstü bir işlem seçiniz.')
  await tikla('Monolitik Zirkonyum Vidalı')
  expect(sayfaMetni()).toContain('Laba Gidecek Üyeler (2)')
  // Adding has emptied the choice, so this press chooses 36 alone. Refused work leaves the choice
  // standing, which is why 36 is pressed once more further down to let it go.
  await tikla('36')
  await tikla('Monolitik Zirkonyum Vidalı')
  expect(sayfaMetni()).toContain('Seçili dişlerde implant yok. Lütfen standart bir işlem seçiniz.')
  await tikla('Plastik Prova')
  expect(sayfaMetni()).toContain('Hem plastik hem zirkon aynı ölçüde gönderilemez.')
  await tikla('36')
  await tikla('14')
  await tikla('Monolitik Zirkonyum Vidalı')
  expect(sayfaMetni()).toContain('Seçili dişler zaten eklenmiş.')
  await tikla('14 Monolitik Zirkonyum Vidalı: kaldır')
  expect(sayfaMetni()).toContain('Laba Gidecek Üyeler (1)')
})

it('sends what an analog impression needs, and none of it with a digital one', async () => {
  const { depo } = await kur()
  await doldur()
  expect(gonderilebilir()).toBe(true)
  await sec('Ölçü Alınma Tipi', 'Analog')
  await sec('Oklüzyon', 'SİLİKON')
  expect(gonderilebilir()).toBe(false)
  await sec('Ölçü Malzemesi', 'Aljinat')
  expect(gonderilebilir()).toBe(true)
  // Silicone and alginate were chosen by now; `olcuGovdesi` sends null for both as soon as the
  // type is no longer `A`.
  await sec('Ölçü Alınma Tipi', 'Dijital')
  await tikla('Ölçü Gönder')
  const [olcu] = depo.olculer
  expect(sayfaMetni()).toContain(`Takip No: #${olcu.id}`)
  expect(olcu).toMatchObject({
    durum: 'A',
    doktorId: 11,
    renk: 'OM1',
    alinmaTipi: 'D',
    okluzyon: null,
    olcuMalzemesi: null,
    uyeler: [{ disNo: '36', ucret: 1400 }],
    asamalar: [{ durum: 'A', aciklama: 'Kontaklar sıkı olmasın' }],
  })
  await tikla('Yeni Ölçü Gönder')
  expect(sayfaMetni()).toContain('Laba Gidecek Üyeler (0)')
})

it('keeps a stored order whose file failed, and sends only that file again', async () => {
  const { depo, araya, istekler } = await kur()
  await doldur()
  await dosyaSec('Ölçü Foto', new File([PNG], 'ağız.png'))
  await dosyaSec('STL / Tarama Dosyası', new File(['a'], 'a.stl'), new File(['b'], 'b.stl'))
  araya('/stl-list', {})
  araya('/stl', { durum: 413, metin: 'Gönderilen dosya çok büyük' })
  await tikla('Ölçü Gönder')
  const [{ id }] = depo.olculer
  expect(sayfaMetni()).toContain(`Ölçü kaydedildi (Takip No: #${id}), ancak dosyası gönderilemedi.`)
  expect(sayfaMetni()).toContain('STL yüklenemedi. (Gönderilen dosya çok büyük)')
  expect([document.querySelector('fieldset')!.disabled, bul('Geri').matches(':disabled')]).toEqual([true, true])

  // Emptied in place, so that what is counted below comes from the second press alone. By then
  // `olcuId` is set and `gidenler.foto` is true, so `gonder` skips the order and the photo.
  istekler.length = 0
  await tikla('Eksik Dosyaları Gönder')
  expect(istekler.filter((i) => i.startsWith('POST'))).toEqual([`POST /api/v2/klinik/lab-olcu/${id}/stl`])
  expect(sayfaMetni()).toContain('Ölçü başarı ile gönderildi')
  expect(depo.olculer).toHaveLength(1)
  expect(depo.olcuFotolari.filter((f) => f.olcuId === id)).toHaveLength(1)
})

it('does not order twice when the answer gets lost, and tells changed work from what was stored', async () => {
  const { depo, araya } = await kur()
  await doldur()
  araya('/gonder', { kopuk: 'yanit' })
  await tikla('Ölçü Gönder')
  expect(sayfaMetni()).toContain(`Takip No: #${depo.olculer[0].id}`)
  expect(depo.olculer).toHaveLength(1)

  await tikla('Yeni Ölçü Gönder')
  await doldur()
  // The first reading of the orders goes through and the second fails, so after the lost answer
  // nobody can tell whether the order was stored.
  araya('/olculer', {})
  araya('/olculer', { durum: 502 })
  araya('/gonder', { kopuk: 'yanit' })
  await tikla('Ölçü Gönder')
  expect(sayfaMetni()).toContain('henüz belli değil')
  await tikla('Geri')
  await tikla('Tümünü Kaldır')
  await tikla('36')
  await tikla('Porselen Zirkonyum')
  await tikla('Devam Et')
  await tikla('Ölçü Gönder')
  // Another work on 36 changes the text of `icerikMetni`, so the stored order is not taken for
  // this one. The new work is not sent either: the two orders are the first and the doubtful one.
  expect(sayfaMetni()).toContain('Önceki deneme (ölçü, dosyaları hariç) kaydedilmiş.')
  expect(depo.olculer).toHaveLength(2)
})

it('keeps the photo of an order that was left in doubt, until it has followed the order', async () => {
  const { depo, araya, w, ekraniAc } = await kur()
  await doldur()
  await dosyaSec('Ölçü Foto', new File([PNG], 'ağız.png'))
  araya('/gonder', { durum: 504 })
  await tikla('Ölçü Gönder')
  w.unmount()
  await ekraniAc()
  // Nothing was filled in again after reopening; the order goes out from what was kept. Its photo
  // fails once here and has to arrive with the next press, without a second order.
  araya('/foto', { durum: 500 })
  await tikla('Ölçü Gönder')
  await tikla('Eksik Dosyaları Gönder')
  expect([depo.olculer.length, depo.olcuFotolari.filter((f) => f.olcuId === depo.olculer[0].id).length]).toEqual([1, 1])
})

it('goes out under the active doctor; who has none chooses one of the branch', async () => {
  const { depo, user } = await kur('asistan')
  await doldur()
  await tikla('Ölçü Gönder')
  expect(sayfaMetni()).toContain('Aktif hekim seçili değil — sol panelden hekim seçin.')
  user.user!.aktifHekim = { id: 13, name: 'Şule', lastName: 'Yıldırım' }
  await tikla('Ölçü Gönder')
  expect(sayfaMetni()).toContain('Seçili hekim listede yok — sol panelden tekrar seçin.')
  expect([user.aktifDoktor, depo.olculer.length]).toEqual([null, 0])

  // The first screen is still on the page, and its labels would be found along with those of the
  // second.
  document.body.innerHTML = ''
  const { depo: baska } = await kur('sekreter')
  await doldur()
  expect([sayfaMetni().includes('Eksik: Hekim'), gonderilebilir()]).toEqual([true, false])
  await sec('Hekim', 'Çağrı Öztürk')
  await tikla('Ölçü Gönder')
  expect(baska.olculer).toMatchObject([{ doktorId: 12 }])
})

it('does not take treatments that could not be loaded for none', async () => {
  // `kur` would open the screen at once, but the failure has to be laid in before the treatments
  // are first asked for.
  const { depo, araya } = sunucuKur()
  await girisYap('doktor')
  araya('/tedaviler', { durum: 500 })
  await ac(HastaLabOlcuGonder, { hasta: depo.hastalar.find((h) => h.id === 1005), hastaId: 1005 })
  expect(sayfaMetni()).not.toContain('Laba gönderilebilir tedavi bulunmuyor.')
  await tikla('Tekrar dene')
  expect(sayfaMetni()).toContain('Tedavi Grupları (5 tedavi)')
})
