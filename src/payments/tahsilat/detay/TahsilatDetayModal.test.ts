/*
 * Works the detail dialog through its visible labels and buttons, then compares three things: the
 * text on the page, the records in `s.depo` and the requests in `s.istekler`. Each test gets a new
 * server and reset props; `detayAc` logs in and mounts the dialog, so it comes before any `islem`.
 * Failures and delays are set with `s.araya` before the action they are to hit. What the dialog
 * reports back arrives in `kaydedildi` and in `props.modelValue`.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { defineComponent, h, reactive } from 'vue'
import { ac, alan, bul, dinlen, girisYap, sayfaMetni, sunucuKur, tikla, yaz, type Sunucu } from '../../../../test/ekran'
import { hastaTaksitleri } from '../../../../server/payments/taksitKaydi'
import { useAlert } from '../../../shared/pencere/useAlert'
import TahsilatDetayModal from './TahsilatDetayModal.vue'

/** Has a line in every state; in June one of 20.000 ₺ with 12.000 ₺ paid. */
const HASTA = 1005
/**
 * The patient the dialog switches to while an answer for the first is still under way.
 */
const BASKASI = 1004

let s: Sunucu
const kaydedildi = vi.fn()
/**
 * Reactive, so that a test can change a prop while the dialog is mounted and have it drawn again.
 */
const props = reactive({ modelValue: true, hastaId: HASTA, isMudur: true, canEdit: true, canEditNow: true })
beforeEach(() => {
  s = sunucuKur()
  kaydedildi.mockClear()
  // Refills the same object, since the mounted wrapper reads from this one; a new object would not
  // reach it.
  Object.assign(props, { modelValue: true, hastaId: HASTA, isMudur: true, canEdit: true, canEditNow: true })
})
/**
 * Mounts the dialog for June 2026, whatever the real date. The wrapper writes `update:modelValue`
 * back as a `v-model` would, so a test can see that the dialog has closed itself.
 */
async function detayAc(kullanici = 'mudur') {
  await girisYap(kullanici, 1)
  await ac(
    defineComponent(
      () => () =>
        h(TahsilatDetayModal, {
          ...props,
          currentAy: 6,
          currentYil: 2026,
          onSaved: kaydedildi,
          'onUpdate:modelValue': (acik: boolean) => void (props.modelValue = acik),
        }),
    ),
  )
}
/**
 * Reads the store anew at each call, so a check after an action sees what the server has kept and
 * not an earlier copy.
 */
const satirlar = () => hastaTaksitleri(s.depo, HASTA)
const satir = (tarih: string) => satirlar().find((t) => t.tarih === tarih)
/**
 * The last part of each path posted under `/detay/`, in order: a path that ends in
 * `/detay/rollover` gives 'rollover'.
 */
const gonderilen = () => s.istekler.filter((i) => /^POST .*\/detay\//.test(i)).map((i) => i.split('/').at(-1))
/** An action on the card of that day. */
async function islem(gun: string, ad: string) {
  // Takes the first card that mentions the day. The title is matched by its start, because some go
  // on after the action's name, as "Kalanı Ertele (lock'tan bağımsız)" does. A missing card or
  // button throws and so fails the test.
  const kart = [...document.querySelectorAll('li')].find((li) => li.textContent?.includes(gun))!
  kart.querySelector<HTMLButtonElement>(`button[title^="${ad}"]`)!.click()
  await dinlen()
}

// Of 20.000 ₺ there are 12.000 ₺ paid, so 8.000 ₺ have to move, in one request.
it('postpones what is left of a partly paid line, once, even when the answer gets lost', async () => {
  await detayAc()
  await islem('19.06.2026', 'Kalanı Ertele')
  // The proposed day is that of the next open instalment; the button stays disabled until a reason
  // is given.
  expect(alan('Yeni Tarih').value).toBe('2026-06-27')
  expect(bul<HTMLButtonElement>('Ertele').disabled).toBe(true)
  // A day in July would close the June line as failed, and the form has to say so before anything
  // is sent. The 29th is in the same month and has no line yet, so the rest gets a line of its own
  // there.
  await yaz('Yeni Tarih', '2026-07-02')
  expect(sayfaMetni()).toMatch(/olarak Fail\s+kapatılır/)
  await yaz('Yeni Tarih', '2026-06-29')
  await yaz('Sebep', 'Maaş günü')
  // The server does the work but its answer never arrives. The dialog must still report success,
  // and a second request would show up in `gonderilen`.
  s.araya('kismi-ertele', { kopuk: 'yanit' })
  await tikla('Ertele')
  expect(sayfaMetni()).toContain('Kalan 8.000 ₺ 29.06.2026 tarihine ertelendi')
  expect(gonderilen()).toEqual(['kismi-ertele'])
  expect(satir('2026-06-29')?.miktar).toBe(8000)
  expect(satir('2026-06-19')?.kalan).toBe(0)
  expect(kaydedildi).toHaveBeenCalledOnce()
  // The postponed money can't be postponed a second time.
  const kart = [...document.querySelectorAll('li')].find((li) => li.textContent?.includes('19.06.2026'))
  expect(kart?.querySelector('[title^="Kalanı Ertele"]')).toBeNull()
})

it('tells when the rest has joined the instalment of that day', async () => {
  await detayAc()
  await islem('19.06.2026', 'Kalanı Ertele')
  await yaz('Sebep', 'Maaş günü')
  await tikla('Ertele')
  expect(sayfaMetni()).toContain('📌 8.000 ₺, 27.06.2026 taksitiyle birleştirildi → toplam 14.000 ₺')
})

it('writes an edit onto the line as it is now, and no line without a day or an amount', async () => {
  await detayAc()
  await islem('27.06.2026', 'Güncelle')
  await yaz('Miktar', '0')
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('Miktar giriniz')
  // An amount of 0 is refused in the form itself, before a request goes out.
  expect(gonderilen()).toEqual([])
  // Changes the record behind the open form. Saving the new amount must not put the description
  // back to what the form had loaded.
  s.depo.planlananOdemeler.find((t) => t.id === satir('2026-06-27')!.id)!.aciklama = 'Başkası yazdı'
  await yaz('Miktar', '5500')
  await tikla('Kaydet')
  expect(satir('2026-06-27')).toMatchObject({ miktar: 5500, aciklama: 'Başkası yazdı' })
})

it('hands a line over with a reason, but none that has nothing left', async () => {
  await detayAc()
  await islem('27.06.2026', 'Rollover')
  await tikla('Devret')
  expect(sayfaMetni()).toContain('Sebep/açıklama girmelisiniz')
  await yaz('Sebep / Açıklama', 'Yurt dışında')
  await tikla('Devret')
  // The old line ends in state 5, and its 6.000 ₺ wait on the same day of the next month.
  expect([satir('2026-06-27')?.gercekDurum, satir('2026-07-27')?.miktar]).toEqual([5, 6000])
  // A second try on the emptied line is refused without a request, hence the single 'rollover'
  // below.
  await islem('27.06.2026', 'Rollover')
  expect(sayfaMetni()).toContain('Bu satırda devredilecek tutar kalmamış.')
  expect(gonderilen()).toEqual(['rollover'])
})

it('marks a line as received, changes its state and deletes it', async () => {
  await detayAc()
  await islem('14.06.2026', 'Manuel Alındı')
  expect(sayfaMetni()).toContain('14.06.2026 tarihli 4.000 ₺ satırı manuel olarak Alındı işaretlenecek.')
  await tikla('Tamam')
  expect(satir('2026-06-14')?.gercekDurum).toBe(0)

  await islem('27.06.2026', 'Durum')
  await yaz('Yeni Durum', '4')
  bul<HTMLInputElement>('Cevap Bekliyor', 'label').click()
  await tikla('Kaydet')
  expect(satir('2026-06-27')).toMatchObject({ gercekDurum: 4 })
  expect(sayfaMetni()).toContain('Durum güncellendi')

  await islem('27.06.2026', 'Sil')
  await tikla('Tamam')
  // With the line deleted the dialog closes by itself. `onSaved` has then fired once for each of
  // the three actions.
  expect([satir('2026-06-27'), props.modelValue]).toEqual([undefined, false])
  expect(kaydedildi).toHaveBeenCalledTimes(3)
})

it('shows nothing of one patient under another one’s name', async () => {
  await detayAc()
  expect(sayfaMetni()).toContain('FATMA IĞDIR')
  // `gelsin` will release the held answer; the promise's callback runs at once, so it is set
  // before the dialog asks again.
  let gelsin = () => {}
  s.araya(`hasta/${HASTA}/detay`, { bekle: new Promise<void>((coz) => (gelsin = coz)) })
  props.modelValue = false
  await dinlen()
  props.modelValue = true
  await dinlen()
  // The second patient's request fails, so there is no new content that could cover up the first
  // one's.
  s.araya(`hasta/${BASKASI}/detay`, { durum: 500 })
  props.hastaId = BASKASI
  await dinlen()
  // Only now does the older answer arrive, after the patient has changed. It must be dropped, and
  // the error of the second request must stay.
  gelsin()
  await dinlen()
  expect(sayfaMetni()).not.toContain('FATMA IĞDIR')
  expect(sayfaMetni()).toContain('Detay alınamadı')
  expect(sayfaMetni()).not.toContain('Bu Ay Satırları')
})

it('leaves a locked secretary the postponement alone', async () => {
  props.canEditNow = props.isMudur = false
  await detayAc('sekreter')
  // Looks at the cards' titled buttons only. The set folds the same action on several cards into
  // one, and sorting makes the order of the cards irrelevant. Adding a note stays open beside the
  // postponement.
  const dugmeler = [...document.querySelectorAll<HTMLButtonElement>('li button[title]')]
  const acik = new Set(dugmeler.filter((d) => !d.disabled).map((d) => d.title))
  expect([...acik].sort()).toEqual(["Kalanı Ertele (lock'tan bağımsız)", 'Not Ekle'])
})

describe('negotiation notes', () => {
  it('are added once from either form, and kept in the box when that fails', async () => {
    await detayAc()
    await yaz('Müzakere notu', '  Eşiyle konuşacak ')
    // Three tries fail in different ways: a refusal with a reason, a broken connection, and a lost
    // answer. After the refusal the text must still be in the box, as the next tries send it
    // without typing it again.
    s.araya('muzakere-not/ekle', { durum: 409, metin: 'Hasta silinmiş' })
    // The cards have 'Not Ekle' buttons too, so the selector picks the one that submits the form.
    await tikla('Not Ekle', '[type=submit]')
    expect(sayfaMetni()).toContain('Not eklenemedi: Hasta silinmiş')
    expect(alan('Müzakere notu').value).toContain('Eşiyle konuşacak')
    s.araya('muzakere-not/ekle', { kopuk: true })
    await tikla('Not Ekle', '[type=submit]')
    expect(useAlert().toast.value?.msg).toMatch(/^Yanıt gelmedi/)
    s.araya('muzakere-not/ekle', { kopuk: 'yanit' })
    await tikla('Not Ekle', '[type=submit]')
    await islem('27.06.2026', 'Not Ekle')
    await yaz('Not içeriği', 'Cuma aranacak')
    await tikla('Kaydet')
    const notlar = s.depo.muzakereNotlari.filter((n) => n.hastaId === HASTA).map((n) => n.icerik)
    // The patient may have earlier notes, so only the last two are compared. The first was typed
    // with spaces around it and is stored without them; the count below shows that the repeated
    // tries left one copy.
    expect(notlar.slice(-2)).toEqual(['Eşiyle konuşacak', 'Cuma aranacak'])
    expect(notlar.filter((n) => n === 'Eşiyle konuşacak')).toHaveLength(1)
    expect(sayfaMetni()).toContain('Cuma aranacak')
  })

  // A failed load must offer a retry and not claim that there are no notes. The retry succeeds,
  // and its button goes away.
  it('that could not be loaded are not "none"', async () => {
    s.araya('muzakere-notlar', { durum: 500 })
    await detayAc()
    expect(sayfaMetni()).not.toContain('Henüz müzakere notu yok.')
    await tikla('Tekrar dene')
    expect(sayfaMetni()).not.toContain('Tekrar dene')
  })
})
