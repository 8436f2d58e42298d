/*
 * Drives the finance page the way a user does, by labels and visible text, against a fake server
 * whose tables lie in `s.depo`. Each test gets a new server, signs in, acts, and then compares the
 * page with the stored rows and the requests sent. `s.araya` plans how a coming request to a path
 * turns out, so it has to be called before the click that sends it. The expected dates all rest on
 * a clock that stands at 15 June 2026.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import {
  alan,
  bul,
  dinlen,
  girisYap,
  istemci,
  sayfaAc,
  sayfaMetni,
  sec,
  subeyeGec,
  sunucuKur,
  tikla,
  yaz,
  type Sunucu,
} from '../../../test/ekran'
import { useUser } from '../../shared/oturum/user'

let s: Sunucu
// Expenses start empty, as several tests compare the whole table; the other tables keep what the
// server was set up with.
beforeEach(() => {
  s = sunucuKur()
  s.depo.giderler = []
})
/**
 * Counts since the server was set up, so a second sign-in within a test adds to the number instead
 * of starting again.
 */
const istekSayisi = (yol: string) => s.istekler.filter((i) => i.endsWith(yol)).length
/**
 * Starts at branch 1. Without `sekme` the page stays on the tab that it opens with.
 */
async function ac(kullanici: string, sekme?: string) {
  await girisYap(kullanici, 1)
  await sayfaAc('/klinik/finans')
  if (sekme) await tikla(sekme, '[role=tab]')
}
/**
 * Puts the row straight into the store and returns that same object, not a copy: a test that
 * changes it later plays a change made elsewhere while the page is open.
 */
function gider(aciklama: string, ek = {}) {
  const kayit = {
    id: s.depo.yeniId(),
    subeId: 1,
    tarih: '2026-06-15',
    miktar: 100,
    aciklama,
    giderTurId: 1,
    odemeTurId: 1,
    iadeTurId: null,
    iadeYuzde: null,
    ...ek,
  }
  s.depo.giderler.push(kayit)
  return kayit
}
/**
 * Leaves date and payee as they are. The blanks around the note are deliberate: it has to be
 * stored as `Çay`.
 */
async function doldur(tur = 'Mutfak') {
  await yaz('Miktar', '250.5')
  await sec('Tür', tur)
  await sec('Ödeme Şekli', 'Nakit')
  await yaz('Not', ' Çay ')
}

it('shows a secretary today only, and a manager any period with the patients’ instalments', async () => {
  await ac('sekreter')
  expect(sayfaMetni()).toMatch(/15 Haz ?Sadece bugünü sorgulayabilirsiniz/)
  expect(sayfaMetni()).not.toContain('Taksit Planı')
  expect(istekSayisi('plan-list')).toBe(0)

  // The secretary's screen goes first, as the manager's opens in the same document.
  document.body.innerHTML = ''
  await ac('mudur')
  expect(alan('Başlangıç tarihi').value).toBe('2026-06-01')
  expect(sayfaMetni()).toContain('Taksit Planı')
  // Taken before filtering: a filter that matches no row empties the list but must leave the total
  // of the period as it was.
  const genelToplam = /Genel Toplam₺[\d.,]+/.exec(sayfaMetni())![0]
  await yaz('Ad filtresi', 'böyle biri yok')
  expect(sayfaMetni()).toContain('Kayıt yok.')
  expect(sayfaMetni()).toContain(genelToplam)
})

it('keeps the rows of a tab only for the branch and period they were loaded for', async () => {
  gider('Kadıköy çayı')
  gider('Şişli çayı', { subeId: 2 })
  await ac('mudur', 'Gider')
  await tikla('Ödeme', '[role=tab]')
  await tikla('Gider', '[role=tab]')
  // Coming back to the tab within the same branch and period uses the rows already loaded, hence
  // one request.
  expect(istekSayisi('gider-list')).toBe(1)
  await tikla('Ödeme', '[role=tab]')
  // The branch changes while another tab is open, so the expense tab can only find out on its
  // return that its rows are stale.
  await subeyeGec(2)
  await tikla('Gider', '[role=tab]')
  expect(sayfaMetni()).toContain('Şişli çayı')
  expect(sayfaMetni()).not.toContain('Kadıköy çayı')

  // After a failed load neither the former branch's rows may stay, nor may the page claim that
  // there are none.
  s.araya('gider-list', { durum: 500 })
  await subeyeGec(1)
  expect(sayfaMetni()).toContain('Giderler yüklenemedi.')
  expect(sayfaMetni()).not.toMatch(/Şişli çayı|Kayıt yok/)
})

it('books an expense on a type or a payee, a refund on both', async () => {
  // Not every server tells doctors from staff.
  s.yalin = false
  await ac('sekreter', 'Gider')
  // Each round presses the button, meets one complaint and mends just that, which pins the order
  // of the checks: amount, type, method. The third is mended after the loop, and then note and
  // doctor follow.
  for (const eksik of ['Lütfen miktar giriniz.', 'Gider türü veya hekim ödemesi seçiniz.', 'Ödeme şekli seçiniz.']) {
    await tikla('Ekle', 'form button')
    expect(sayfaMetni()).toContain(eksik)
    if (eksik.startsWith('Lütfen')) await yaz('Miktar', '250.5')
    else if (eksik.startsWith('Gider')) await sec('Tür', 'HASTA İADE')
  }
  await sec('Ödeme Şekli', 'Nakit')
  // A note of blanks alone counts as missing.
  await yaz('Not', '  ')
  await tikla('Ekle', 'form button')
  expect(sayfaMetni()).toContain('Açıklama zorunludur.')
  await yaz('Not', 'Vazgeçti')
  await tikla('Ekle', 'form button')
  expect(sayfaMetni()).toContain('İADE için hekim seçimi zorunludur.')
  // Only a doctor can bear it.
  const kisiler = () => [...alan<HTMLSelectElement>('Hekim/Personel').options].map((o) => o.text)
  const personel = s.depo.giderTurler.filter((t) => !t.genel && t.doktorId === null).map((t) => t.ad)
  expect(kisiler().filter((ad) => personel.includes(ad))).toEqual([])
  await sec('Hekim/Personel', 'İpek Işık')
  await tikla('Ekle', 'form button')
  // A refund points to the doctor's row among the expense types, not to the doctor's own number
  // 11.
  const ipek = s.depo.giderTurler.find((t) => t.doktorId === 11)!.id
  expect(s.depo.giderler).toMatchObject([{ miktar: 250.5, tarih: '2026-06-15', iadeTurId: ipek }])
  expect(sayfaMetni()).toContain('Vazgeçti')
  // The method stays for the next entry; of type and payee the last choice counts.
  expect(alan<HTMLSelectElement>('Ödeme Şekli').selectedOptions[0].text).toBe('Nakit')
  await sec('Tür', 'Mutfak')
  await sec('Hekim/Personel', 'İpek Işık')
  // Payees are rows of the same table as the types, so the chosen payee's id must not turn up as
  // the value of the type field.
  expect(alan('Tür').value).not.toBe(String(ipek))
  expect(alan<HTMLSelectElement>('Tür').selectedOptions[0].text).toBe('Gider Tür Seçiniz')
  await sec('Tür', 'Mutfak')
  expect(alan<HTMLSelectElement>('Hekim/Personel').selectedOptions[0].text).toBe('Hekim/Personel Seçiniz')
})

it('adds an expense once though its answer got lost, also on a day that the list does not show', async () => {
  await ac('mudur', 'Gider')
  await doldur('HASTA İADE')
  await sec('Hekim/Personel', 'İpek Işık')
  // Lies outside the manager's period of 1 to 15 June, so the rows on the screen can't show
  // whether the expense arrived.
  await yaz('Tarih', '2026-04-02')
  // With `'yanit'` the server stores the row and only the answer is lost. Exactly one row
  // afterwards means that it wasn't booked a second time.
  s.araya('gider-ekle', { kopuk: 'yanit' })
  await tikla('Ekle', 'form button')
  expect(s.depo.giderler).toMatchObject([{ tarih: '2026-04-02', aciklama: 'Çay' }])
  expect(sayfaMetni()).toContain('Gider eklendi.')
})

it('tells of a refund that was sent for another doctor before only when both are there', async () => {
  await ac('mudur', 'Gider')
  await doldur('HASTA İADE')
  const hekimler = [...alan<HTMLSelectElement>('Hekim/Personel').options].map((o) => o.text)
  // With `true` the request itself is lost and nothing is stored: two attempts, one row.
  s.araya('gider-ekle', { kopuk: true })
  // Skips the placeholder at index 0 and takes the first two doctors.
  for (const hekim of hekimler.slice(1, 3)) {
    await sec('Hekim/Personel', hekim)
    await tikla('Ekle', 'form button')
  }
  expect(s.depo.giderler).toHaveLength(1)
  expect(sayfaMetni()).toContain('Gider eklendi.')
  expect(sayfaMetni()).not.toContain('Önceki deneme')
  // It arrives after all; the next entry reads the list.
  s.depo.giderler.push({ ...s.depo.giderler[0], id: s.depo.yeniId() })
  await doldur()
  await tikla('Ekle', 'form button')
  expect(sayfaMetni()).toContain('Önceki deneme de kaydedilmiş')
})

it('tells of an expense that its list shows only later; an equal one is then a second', async () => {
  await ac('mudur', 'Gider')
  await doldur()
  s.araya('gider-ekle', { kopuk: 'yanit' })
  // The list is read before it is sent, and can't be read after it.
  s.araya('gider-list', {})
  // The empty plan above is used up by the reading before the send, so this break hits the reading
  // after it.
  s.araya('gider-list', { kopuk: true })
  await tikla('Ekle', 'form button')
  expect(sayfaMetni()).toContain('henüz belli değil')
  // Reading the list again settles the open question. The form is emptied along with it, which is
  // why the next entry is filled in anew.
  await tikla('Getir')
  expect(sayfaMetni()).toMatch(/son gönderiminiz \(.*Çay\) kaydedilmiş/)
  expect(alan('Miktar').value).toBe('')
  await doldur()
  await tikla('Ekle', 'form button')
  // The second entry has the same values on purpose: once the first is confirmed, an equal one
  // must be booked and not be taken for a repeat.
  expect(s.depo.giderler).toHaveLength(2)
})

it('follows midnight: the secretary’s period and the day of the entry', async () => {
  await ac('sekreter', 'Gider')
  await doldur()
  // The form was filled in on the 15th. Moving the clock alone does nothing visible; the focus
  // event makes the page look at the day again, and `dinlen` waits for what follows.
  vi.setSystemTime(new Date('2026-06-16T08:00:00'))
  window.dispatchEvent(new Event('focus'))
  await dinlen()
  expect(sayfaMetni()).toContain('16 Haz')
  await tikla('Ekle', 'form button')
  expect(s.depo.giderler).toMatchObject([{ tarih: '2026-06-16' }])
  // The list's period has moved as well, or the row of the 16th would not be in it.
  expect(sayfaMetni()).toContain('1 satır')
})

it('keeps a half-filled entry for the branch that it was begun at', async () => {
  // Looks the fields up at every call, since a change of branch may draw them anew.
  const yazilan = () => [alan<HTMLSelectElement>('Hekim/Personel').selectedOptions[0].text, alan('Not').value]
  await ac('mudur', 'Gider')
  await yaz('Not', 'Avans')
  await sec('Hekim/Personel', 'İpek Işık')
  await subeyeGec(2)
  expect(yazilan()).toEqual(['Hekim/Personel Seçiniz', ''])
  await subeyeGec(1)
  expect(yazilan()).toEqual(['İpek Işık', 'Avans'])
})

it('corrects and deletes an expense as it is by then', async () => {
  const kayit = gider('Su')
  await ac('mudur', 'Gider')
  await tikla('Düzenle')
  await yaz('Miktar', '0')
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('Miktar zorunlu.')
  await yaz('Tarih', '2062-06-15')
  await yaz('Miktar', '120')
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('Tarih bugünden sonra olamaz.')
  await yaz('Tarih', '2026-06-15')
  // Changed in the store while the form is open. Saving must bring in the new amount without
  // writing the old note back.
  kayit.aciklama = 'Damacana'
  await tikla('Kaydet')
  expect(kayit).toMatchObject({ miktar: 120, aciklama: 'Damacana' })

  // The question before deleting has to name 130, the amount as stored now, not the 120 last saved
  // from this page.
  kayit.miktar = 130
  await tikla('Sil', 'tbody button')
  expect(sayfaMetni()).toContain('Kira — ₺130 silinsin mi?')
  await tikla('Vazgec')
  expect(s.depo.giderler).toHaveLength(1)
  await tikla('Sil', 'tbody button')
  await tikla('Tamam')
  expect(s.depo.giderler).toEqual([])
  expect(sayfaMetni()).toContain('Kayıt yok.')
})

it('is closed to the front office of some branches, and to roles without money screens', async () => {
  await girisYap('cok_rol', 380185)
  const user = useUser()
  const sekreter = s.depo.roller.find((r) => r.ad === 'ROLE_SEKRETER')!
  // The role is switched both in the stored user and in the signed-in one, so that server and page
  // agree on it.
  s.depo.kullanicilar.find((k) => k.kullaniciAdi === 'cok_rol')!.aktifRolId = sekreter.id
  user.setRol(sekreter)
  await sayfaAc('/klinik/finans')
  expect(sayfaMetni()).toContain('Finans modülüne yalnızca Müdür, Yönetim ve Denetim')
  // A closed page must not even ask for the payments. The same role at branch 1 then sends the
  // first request.
  expect(istekSayisi('odeme-list')).toBe(0)
  await subeyeGec(1)
  expect(bul('Ödeme', '[role=tab]')).toBeTruthy()
  expect(istekSayisi('odeme-list')).toBe(1)
})

it('lets a branch’s manager correct what the branch took from a patient who has moved on, and nothing else of him', async () => {
  // Only here do the payments bring along what their correction needs.
  s.yalin = false
  const { depo } = s
  await girisYap('mudur', 1)
  // Dates are compared as text: `'2026-06-01' > '2026-06'` holds because the longer text with the
  // same beginning is the greater, so the whole of June counts.
  const odeme = depo.odemeler.find(
    (o) => !o.blokajda && o.odemeTarihi > '2026-06' && depo.hastalar.some((h) => h.id === o.hastaId && h.subeId === 1),
  )!
  const { hastaId } = odeme
  const baskaIs = { hariciTipId: 1, odemeTurId: 1, odemeTarihi: '2026-06-15', miktar: 700, aciklama: 'Gece plağı' }
  // Has to come before the move to branch 3, so that this payment too was taken while the patient
  // belonged to branch 1.
  await istemci.post(`/api/v2/klinik/hasta/${hastaId}/odeme-harici-ekle`, baskaIs)
  await istemci.post(`/api/v2/klinik/hasta/${hastaId}/sube-guncelle`, { subeId: 3 })
  // A twin without a receiving branch. The 403 below shows that the former branch has no say over
  // such a payment.
  const yeni = { ...odeme, id: depo.yeniId(), alanSubeId: undefined }
  depo.odemeler.push(yeni)
  const hasta = depo.hastalar.find((h) => h.id === hastaId)!
  // One who doesn't work at the patient's branch.
  document.body.innerHTML = ''
  await ac('mudur_sube')
  await yaz('Ad filtresi', hasta.ad)
  await yaz('Soyad filtresi', hasta.soyad)
  await tikla(hasta.ad, 'td button')
  expect(sayfaMetni()).toContain('artık başka bir şubenin hastası')
  await yaz('Miktar', '1250')
  await tikla('Kaydet')
  const duzelen = depo.odemeler.filter((o) => o.hastaId === hastaId && o.miktar === 1250)
  // Only the amount was typed; doctor and receiving branch have to survive the correction.
  expect(duzelen).toMatchObject([{ alanSubeId: 1, kesintiMiktar: 0, doktorId: odeme.doktorId }])

  // `validateStatus` accepts every status, so a refusal comes back as a number to compare instead
  // of a thrown error.
  const sil = ({ id }: { id: number }) =>
    istemci.post(`/api/v2/klinik/odeme/${id}/sil`, {}, { validateStatus: () => true }).then((y) => y.status)
  expect(await sil(yeni)).toBe(403)
  await tikla(hasta.ad, 'td button')
  await tikla('Ödemeyi Sil')
  await tikla('Tamam')
  expect(depo.odemeler).not.toContain(duzelen[0])

  await tikla('Gece plağı', 'td')
  await yaz('Miktar', '900')
  await sec('Tip', depo.odemeHariciTipler[1].ad)
  await tikla('Kaydet')
  // Spreading `baskaIs` first checks that date, method and note are kept, while amount and type
  // are the new ones.
  expect(depo.odemeHariciler.at(-1)).toMatchObject({
    ...baskaIs,
    miktar: 900,
    hariciTipId: depo.odemeHariciTipler[1].id,
  })
})
