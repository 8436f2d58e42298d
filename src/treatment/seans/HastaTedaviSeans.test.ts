/*
 * Drives the patient's session tab as a user would, through button texts, field labels and the
 * text on the page, against a simulated server. `kur` sets up that server, signs in and mounts the
 * tab, then hands back the store, the request log and the progress codes for checking. Tests edit
 * `depo` directly to play a colleague whose change the page has not read yet, and use `araya` to
 * decide how a request to a path is answered. The first two tests need no page and call the
 * functions of `seans` directly.
 */
import { expect, it, vi } from 'vitest'
import { defineComponent, h, KeepAlive, ref } from 'vue'
import type { KlinikHasta } from '../../patient/types'
import { api } from '../../shared/api'
import { useUser } from '../../shared/oturum/user'
import { ac, alan, bul, dinlen, girisYap, sayfaMetni, sunucuKur, tikla, yaz } from '../../../test/ekran'
import HastaTedaviSeans from './HastaTedaviSeans.vue'
import { basHarfler, bitirmeEngeli, enYeniOnce, islemCiktisi } from './seans'
import type { TedaviIslem } from '../types'

/**
 * Signing in comes before the first `api.get`, so that the patient is read as the given user.
 * `hastaId` picks the fixture patient that the later assertions count on.
 */
async function kur(hastaId: number, kullanici = 'mudur') {
  const sunucu = sunucuKur()
  await girisYap(kullanici, 1)
  const hasta = ref((await api.get<KlinikHasta>(`/api/v2/klinik/hasta/${hastaId}`)).data)
  // Setting this to false renders nothing inside `KeepAlive`, which deactivates the tab without
  // destroying it, as when another tab is shown.
  const gorunur = ref(true)
  // As the card does it: the tab stays alive, and the record follows what the tab reports.
  const kart = defineComponent({
    render: () =>
      h(KeepAlive, () =>
        gorunur.value
          ? h(HastaTedaviSeans, { hastaId, hasta: hasta.value, onUpdated: (yeni) => (hasta.value = yeni) })
          : null,
      ),
  })
  await ac(kart)
  // One letter per treatment in store order, read from the store and not from the page. For
  // patient 1004 the order is three fillings, the root canal, the crown, so `BBBAA` means that
  // only the fillings have begun.
  const durumlar = () =>
    sunucu.depo.tedaviler
      .filter((t) => t.hastaId === hastaId)
      .map((t) => t.islemDurum)
      .join('')
  return { ...sunucu, durumlar, gorunur }
}
/**
 * The heading has to match exactly. A group that is not on the page gives undefined despite the
 * `!`, and the caller then throws.
 */
const grup = (ad: string) =>
  [...document.querySelectorAll('article')].find((a) => a.querySelector('h3')?.textContent === ad)!
/**
 * Clicks the first button of the group whose text contains `dugme`, so a tooth's button can be
 * found by its progress label alone.
 */
const grupta = async (ad: string, dugme: string) => {
  ;[...grup(ad).querySelectorAll('button')].find((b) => b.textContent?.includes(dugme))!.click()
  await dinlen()
}
/**
 * Finds the option by its visible text and passes on its value, which keeps ids out of the tests.
 */
const sec = async (ad: string, metin: string) =>
  yaz(ad, [...alan<HTMLSelectElement>(ad).options].find((o) => o.text.trim() === metin)!.value)

it('says why a group can not be finished yet', () => {
  // Treatments that have not begun are reported first, even though one in progress could be
  // finished.
  expect(bitirmeEngeli({ adet: { A: 2, B: 1, C: 0 } })).toBe('2 dişe henüz işlem girilmedi — önce onlara işlem ekleyin')
  expect(bitirmeEngeli({ adet: { A: 0, B: 0, C: 3 } })).toBe('Bitirilecek tedavi yok')
  expect(bitirmeEngeli({ adet: { A: 0, B: 1, C: 3 } })).toBe('')
  // Only the first and last names count, and `toUpperCase` ignores the locale: both "i" and "ı"
  // become "I", hence `II` without a dot. A single name gives its first two letters.
  expect(['  ipek  nur ışık ', 'Çağrı'].map(basHarfler)).toEqual(['II', 'ÇA'])
})

it('prints from the first visit on, and texts as texts', () => {
  // The cast lets the doctor's name be left out, which is why the last printed column shows a
  // dash.
  const islem = (id: number, tarih: string | null, aciklama = '') =>
    ({ id, tarih, islemTurAd: 'Dolgu', tedaviList: [{ tedaviId: 1, disNo: 'UST' }], aciklama }) as TedaviIslem
  // The undated record goes to the end of the newest-first list, yet becomes row 1 of the
  // printout, which runs from the oldest on.
  const islemler = [islem(1, '2026-05-01'), islem(2, null, '<b>x</b>'), islem(3, '2026-06-01')]
  expect(enYeniOnce(islemler).map((i) => i.id)).toEqual([3, 1, 2])

  const { baslik, govde } = islemCiktisi(islemler, { ad: 'IŞIK', soyad: '<KAYA>', protokolNo: 5, subeAd: 'Kadıköy' })
  expect(baslik).toBe('Yapılan İşlemler — IŞIK <KAYA>')
  expect(govde.metin).not.toMatch(/<KAYA>|<b>x/)
  // Parsing the markup back shows that the escaped texts reappear as typed. Splitting on white
  // space drops the empty description, so rows 2 and 3 have five entries and row 1 has six.
  const sayfa = document.createElement('div')
  sayfa.innerHTML = govde.metin
  const hucreler = [...sayfa.querySelectorAll('tbody tr')].map((tr) => tr.textContent!.split(/\s+/).filter(Boolean))
  expect(hucreler).toEqual([
    ['1', '-', 'Dolgu', 'ÜST', '<b>x</b>', '—'],
    ['2', '01.05.2026', 'Dolgu', 'ÜST', '—'],
    ['3', '01.06.2026', 'Dolgu', 'ÜST', '—'],
  ])
})

it('records work on chosen treatments, finishes the group and takes a treatment back', async () => {
  const { depo, durumlar, istekler, araya } = await kur(1004)
  expect(sayfaMetni()).toContain('SüreçBaşlamadı')
  await grupta('Kompozit Dolgu', 'Tümünü Seç')
  // While fillings are chosen, a treatment of another type is out of reach.
  await grupta('Kanal Tedavisi', 'Başlanmadı')
  expect(sayfaMetni()).toContain('3 seçili Kompozit Dolgu')
  // A click made by script need not move the focus as a user's click does, so the button is
  // focused by hand. The check on `activeElement` further down depends on it.
  bul('İşlem Ekle').focus()
  await tikla('İşlem Ekle')
  await sec('Doktor', 'Çağrı Öztürk')
  await sec('İşlem Türü', 'Dolgu')
  await yaz('Tarih', '2026-06-10')
  // A colleague gives one of the teeth to another doctor.
  const devredilen = depo.tedaviler.find((t) => t.hastaId === 1004 && t.disNo === '16')!
  // Only the doctor changes and the progress code stays, so the message has to name `Hekim` as the
  // difference.
  devredilen.doktorId = depo.doktorlar.find((d) => d.id !== devredilen.doktorId)!.id
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('Seçilen dişler bu arada değişti: 16 (Hekim: ')
  // Two clicks without a pause: the second arrives while the first save is still running. The
  // single logged request also proves that the earlier, refused save never reached the server.
  bul('Kaydet').click()
  bul('Kaydet').click()
  await dinlen()
  expect(istekler.filter((i) => i.endsWith('islem/ekle'))).toHaveLength(1)
  expect(durumlar()).toBe('BBBAA')
  expect(sayfaMetni()).toContain('İşlem eklendi')
  // On the teeth, not on another group's "Hızlı Bitir".
  expect(document.activeElement?.textContent).toMatch(/^.*16\s*Devam/)
  expect(sayfaMetni()).toContain('Yapılan İşlemler (1)')
  expect(sayfaMetni()).toMatch(/Devam Ediyor ?10\.06\.2026/)

  await grupta('Kompozit Dolgu', 'Grubu Bitir')
  expect(sayfaMetni()).toContain('3 dişteki tedavi "Bitti" olarak işaretlenecek.')
  await tikla('Bitir')
  expect(durumlar()).toBe('CCCAA')
  // Tooth 16 is the first filling, so only the first letter goes back from C to B.
  await tikla('Tedaviyi geri al: 16')
  expect(sayfaMetni()).toContain('16 nolu diş "Bitti" → "Devam Ediyor" durumuna alınacak.')
  await tikla('Geri Al')
  expect(durumlar()).toBe('BCCAA')
  // The crown has not begun, which would bar the ordinary finish; the quick one takes it from A
  // straight to C. The first click opens the question and the next one confirms it under the same
  // label.
  await grupta('Zirkonyum Kron', 'Hızlı Bitir')
  await tikla('Hızlı Bitir')
  expect(durumlar()).toBe('BCCAC')

  // While the question is open, a colleague gives the tooth to another doctor.
  await grupta('Kompozit Dolgu', 'Grubu Bitir')
  // After the take-back, tooth 16 is the patient's only treatment in progress, so `find` can hit
  // no other.
  const tedavi = depo.tedaviler.find((t) => t.hastaId === 1004 && t.islemDurum === 'B')!
  tedavi.doktorId = depo.doktorlar.find((d) => d.id !== tedavi.doktorId)!.id
  // Confirming brings a second question because the tooth changed after the first was opened. The
  // codes stay `BCCAC` until that one is answered with yes.
  await tikla('Bitir')
  expect(sayfaMetni()).toContain('Seçtiğinizden beri değişen 1 kayıt: 16')
  expect(durumlar()).toBe('BCCAC')
  await tikla('Evet')
  expect(durumlar()).toBe('CCCAC')
  // What a reply leaves out is read anew.
  araya('/sil', { durum: 200, metin: '{"tedaviler":null,"islemler":[]}' })
  // The staged reply takes the place of the server's own, so the record is removed from the store
  // by hand. With `tedaviler` null the page can't use the reply, and the count must come from a
  // new read.
  depo.islemler.pop()
  // The selector narrows the first click to a record's delete button; the second click confirms
  // the question.
  await tikla('Sil', '[title=Sil]')
  await tikla('Sil')
  expect(sayfaMetni()).toContain('Yapılan İşlemler (1)')
})

it('records work once though the answer got lost', async () => {
  const { depo, araya } = await kur(1004)
  const adet = depo.islemler.length
  await grupta('Kanal Tedavisi', 'Tümünü Seç')
  await tikla('İşlem Ekle')
  await sec('Doktor', 'Çağrı Öztürk')
  await sec('İşlem Türü', 'Kanal Girişi')
  // The request is carried out but its reply is cut off. The page must find the record in the list
  // and report success, leaving one record more and not two.
  araya('islem/ekle', { kopuk: 'yanit' })
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('İşlem eklendi')
  expect(sayfaMetni()).toContain('Yapılan İşlemler (1)')
  expect(depo.islemler).toHaveLength(adet + 1)
})

it('keeps what was typed on treatments that are withdrawn meanwhile', async () => {
  const { depo } = await kur(1004)
  const adet = depo.islemler.length
  await grupta('Kanal Tedavisi', 'Tümünü Seç')
  await tikla('İşlem Ekle')
  await sec('Doktor', 'Çağrı Öztürk')
  await sec('İşlem Türü', 'Kanal Girişi')
  await yaz('Açıklama', 'Üç kanal bulundu')
  // All the patient's treatments vanish while the form is open. The save must read the empty list
  // and record nothing, but the form and its text must survive.
  depo.tedaviler = depo.tedaviler.filter((t) => t.hastaId !== 1004)
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('Toplam0')
  expect(alan('Açıklama').value).toBe('Üç kanal bulundu')
  expect(depo.islemler).toHaveLength(adet)
})

it('looks for the work before it is sent again, and tells it from a colleague’s', async () => {
  const { depo, araya, istekler } = await kur(1004)
  await grupta('Kanal Tedavisi', 'Tümünü Seç')
  await tikla('İşlem Ekle')
  await sec('Doktor', 'Çağrı Öztürk')
  await sec('İşlem Türü', 'Kanal Girişi')
  // A gateway timeout leaves open whether the work was recorded, so the page may report neither
  // success nor failure.
  araya('islem/ekle', { durum: 504 })
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('henüz belli değil')
  const kanal = depo.tedaviler.find((t) => t.hastaId === 1004 && t.disNo === '36')!
  const dolgu = depo.tedaviler.find((t) => t.hastaId === 1004 && t.disNo === '16')!
  const islemTurId = depo.doktorIslemTurler.find((t) => t.ad === 'Kanal Girişi')!.id
  // Matches what the form sends in all but the treatments, so that `tedaviIdler` alone decides
  // whether a record counts as the one sent.
  const islem = { hastaId: 1004, tarih: '2026-06-15', islemTurId, doktorId: 12, aciklama: '' }
  const gonderilen = () => istekler.filter((i) => i.endsWith('islem/ekle')).length
  // Another tooth's is not the one that was sent.
  depo.islemler.push({ ...islem, id: depo.yeniId(), tedaviIdler: [dolgu.id] })
  // The record on tooth 16 is no match, so the second save does go out and times out as well,
  // which makes two requests.
  araya('islem/ekle', { durum: 504 })
  await tikla('Kaydet')
  expect(gonderilen()).toBe(2)
  // Now a record on the chosen tooth 36 exists. The third save finds it and sends nothing, so the
  // count stays at 2.
  depo.islemler.push({ ...islem, id: depo.yeniId(), tedaviIdler: [kanal.id] })
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('bir daha gönderilmedi')
  expect(gonderilen()).toBe(2)
})

it('books on the active doctor as he is switched, unless one was chosen in the form', async () => {
  await kur(1004, 'asistan')
  const user = useUser()
  // Switches the active doctor in the user store while the page is open, then waits for the page
  // to follow.
  const hekimeGec = async (id: number, adSoyad: string) => {
    user.user!.aktifHekim = { id, name: '', lastName: '', adSoyad }
    await dinlen()
  }
  const hekim = () => alan<HTMLSelectElement>('Doktor').selectedOptions[0].text.trim()
  await hekimeGec(12, 'Çağrı Öztürk')
  await grupta('Kanal Tedavisi', 'Tümünü Seç')
  await tikla('İşlem Ekle')
  expect(hekim()).toBe('Çağrı Öztürk')
  await hekimeGec(13, 'Şule Yıldırım')
  expect(hekim()).toBe('Şule Yıldırım')
  // A choice made by hand ends the following: the next switch must leave the field alone.
  await sec('Doktor', 'İpek Işık')
  await hekimeGec(12, 'Çağrı Öztürk')
  expect(hekim()).toBe('İpek Işık')
})

it('keeps a closed form, but not the operation of another treatment type', async () => {
  await kur(1004, 'doktor')
  await grupta('Kompozit Dolgu', 'Tümünü Seç')
  await tikla('İşlem Ekle')
  // Doctors record their own work.
  expect(alan<HTMLSelectElement>('Doktor').disabled).toBe(true)
  expect(alan<HTMLSelectElement>('Doktor').selectedOptions[0].text).toBe('İpek Işık')
  await sec('İşlem Türü', 'Dolgu')
  await yaz('Açıklama', 'Yarım kaldı')
  await tikla('Vazgeç')
  // The operations on offer are loaded per treatment type, so the one chosen for fillings can't be
  // carried over to a root canal. The description can, and saving stays barred until an operation
  // is chosen.
  await grupta('Kanal Tedavisi', 'Tümünü Seç')
  await tikla('İşlem Ekle')
  expect(alan('Açıklama').value).toBe('Yarım kaldı')
  expect(alan<HTMLSelectElement>('İşlem Türü').selectedOptions[0].text).toBe('Seçiniz...')
  expect(bul<HTMLButtonElement>('Kaydet').disabled).toBe(true)
})

it('chooses on the chart the treatments of the type that the tooth lists first', async () => {
  await kur(1005)
  // Finds a tooth by the start of its title or label. The dash after the number makes sure that
  // the whole number matches.
  const dis = async (no: string) => {
    const el = [...document.querySelectorAll<HTMLElement>('button, [role=button]')].find((e) =>
      [e.title, e.getAttribute('aria-label') ?? ''].some((m) => m.startsWith(`${no} —`)),
    )!
    el.click()
    await dinlen()
  }
  await dis('24')
  expect(sayfaMetni()).toContain('1 seçili İmplant')
  await dis('26')
  expect(sayfaMetni()).toContain('2 seçili İmplant')
  // A second click takes a tooth out again, and with the last one gone the choice bar disappears.
  await dis('24')
  await dis('26')
  expect(sayfaMetni()).not.toContain('seçili')
})

it('reads again when the tab is shown again, and keeps what is still there chosen', async () => {
  const { depo, gorunur } = await kur(1004)
  await grupta('Kompozit Dolgu', 'Tümünü Seç')
  gorunur.value = false
  await dinlen()
  // Drops the patient's first treatment, which is one of the three chosen fillings. The inner
  // `find` still searches the old array, as the assignment happens only after the filter has run.
  depo.tedaviler = depo.tedaviler.filter((t) => t !== depo.tedaviler.find((x) => x.hastaId === 1004))
  gorunur.value = true
  await dinlen()
  expect(sayfaMetni()).toContain('2 seçili Kompozit Dolgu')
})

it('gives the follow-up unit no way to enter or delete work', async () => {
  await kur(1005, 'htb_user')
  // Choosing still works for this user; only entering and deleting are withheld.
  await grupta('İmplant', 'Tümünü Seç')
  expect(sayfaMetni()).toContain('4 seçili')
  expect(sayfaMetni()).not.toContain('İşlem Ekle')
  expect(document.querySelector('[title="Sil"]')).toBeNull()
  // `window.open` returns null when a browser blocks the window, which is the case that the page
  // has to report.
  const ac = vi.spyOn(window, 'open').mockReturnValue(null)
  await tikla('PDF Çıktı')
  expect(sayfaMetni()).toContain('Pop-up engellendi')
  ac.mockRestore()
})
