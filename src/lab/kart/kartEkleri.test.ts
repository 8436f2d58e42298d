/*
 * Drives the order card on a mounted screen against a test server, covering notes, the printed
 * form, photos, scans, blocks and the patient's other orders. Before each test the server is built
 * anew and one order is picked from its store; `kartAc` then signs a user in and mounts the card
 * on it. Tests press and type by visible labels, then compare the page with the store and the list
 * of requests. `sunucu.araya` makes a matching request fail, wait or lose its answer, and has to
 * be set before the press that sends it.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { defineComponent, h, ref } from 'vue'
import { olcuYaniti } from '../../../server/lab/olcu'
import type { OlcuKaydi } from '../../../server/lab/tablolar'
import {
  ac,
  alan,
  ara,
  bul,
  dinlen,
  girisYap,
  sayfaMetni,
  sec,
  sunucuKur,
  tikla,
  yaz,
  type Sunucu,
} from '../../../test/ekran'
import { useAlert } from '../../shared/pencere/useAlert'
import { olcuFormu } from './form'
import OlcuKart from './OlcuKart.vue'

const PNG = new Uint8Array([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a, 0, 0, 0, 13, 0x49, 0x48, 0x44, 0x52])

let sunucu: Sunucu
let olcu: OlcuKaydi
let kaydedilen: number[]
beforeEach(() => {
  sunucu = sunucuKur()
  const { depo } = sunucu
  // This is the record in the store itself, not a copy, so a test that changes `olcu` changes what
  // the store holds.
  olcu = depo.olculer.find((o) => o.durum === 'KK' && o.labSubeId === 1)!
  // Emptied so that the tests can compare whole lists with just what they have added.
  for (const ad of ['olcuNotlari', 'olcuFotolari', 'olcuStlleri', 'olcuBloklari'] as const) depo[ad] = []
  kaydedilen = []
})
/**
 * Signs in before mounting. The id is a ref that the card's own events change, so opening another
 * order or closing the card works as it would under a real parent, and the caller can read the
 * result from the returned ref.
 */
async function kartAc(kullanici: string, sekme?: string) {
  await girisYap(kullanici)
  const olcuId = ref<number | null>(olcu.id)
  await ac(
    defineComponent({
      render: () =>
        h(OlcuKart, {
          olcuId: olcuId.value,
          onSaved: (id) => kaydedilen.push(id),
          onOpen: (id) => void (olcuId.value = id),
          onClose: () => void (olcuId.value = null),
        }),
    }),
  )
  if (sekme) await tikla(sekme, '[role=tab]')
  return olcuId
}
/**
 * Buttons go by their `aria-label` where they have one, since that is what tells apart the delete
 * buttons of different entries.
 */
const dugmeler = () =>
  [...document.querySelectorAll<HTMLElement>('section button')].map((b) => b.getAttribute('aria-label') ?? b.innerText)
const toastlar = () => useAlert().toastlar.value.map((t) => t.msg)
const istekSayisi = (parca: string) => sunucu.istekler.filter((istek) => istek.includes(parca)).length

it('a note needs a type and words, stands first at once, and is stored once though its answer gets lost', async () => {
  await kartAc('labmanager')
  expect(sayfaMetni()).toContain('Not yok')
  await tikla('+ Not Ekle')
  // The button that opens the dialog and the one that sends it have the same label, so the second
  // needs a selector. This press has no type chosen and gives the first of the two messages
  // expected below.
  await tikla('+ Not Ekle', '[role=dialog] footer button')
  await sec('Not Tipi', 'Lab Notu')
  await yaz('İçerik', '   ')
  await tikla('+ Not Ekle', '[role=dialog] footer button')
  expect(toastlar()).toEqual(['Lütfen not tipi seçin', 'Not içeriği boş olamaz'])
  // Both refusals happen in the browser; nothing has been sent so far.
  expect(istekSayisi('not/ekle')).toBe(0)

  await yaz('İçerik', ' Kenar net değil ')
  // It never arrives; what was typed is there when the dialog is opened again.
  sunucu.araya('not/ekle', { kopuk: true })
  await tikla('+ Not Ekle', '[role=dialog] footer button')
  await tikla('Vazgeç')
  await tikla('+ Not Ekle')
  expect(alan('İçerik').value).toBe(' Kenar net değil ')
  // This time the note is stored and only the answer is lost. The card has to find that out,
  // because taking it for a failure or sending it again blindly would show an error or leave two
  // notes.
  sunucu.araya('not/ekle', { kopuk: 'yanit' })
  await tikla('+ Not Ekle', '[role=dialog] footer button')
  // The spaces around the words were kept in the field for the next attempt, but are gone from
  // what is stored.
  expect(sunucu.depo.olcuNotlari.map((n) => n.icerik)).toEqual(['Kenar net değil'])
  expect(sayfaMetni()).toMatch(/Notlar.*Lab Notu.*Kenar net değil/)
  expect(toastlar()).toContain('Not eklendi')

  await tikla('Notu sil: Kenar net değil')
  await tikla('Tamam')
  expect(sunucu.depo.olcuNotlari).toEqual([])
  expect(sayfaMetni()).toContain('Not yok')
  await tikla('Kapat', 'header button')
  // A note was added and deleted, yet `onSaved` has been called just once by the time the card is
  // closed.
  expect(kaydedilen).toEqual([olcu.id])
})

it('the form’s window is opened at the press, and filled when the notes are there', async () => {
  sunucu.depo.olcuNotlari = []
  await kartAc('labmanager')
  const belge = { write: vi.fn(), close: vi.fn() }
  const pencere = vi.spyOn(window, 'open').mockReturnValue({ document: belge, closed: true } as never)
  let birak = () => {}
  // The promise runs its callback at once, so `birak` already holds the release when it is called
  // further down.
  sunucu.araya('/notlar', { bekle: new Promise<void>((coz) => (birak = coz)) })
  // A bare click without waiting, so that the next line sees the state at the press itself: the
  // window is open and nothing has been written to it. A window opened only after the notes
  // arrived could be blocked by the browser.
  bul('Yazdır').click()
  expect([pencere.mock.calls.length, belge.write.mock.calls.length]).toEqual([1, 0])
  birak()
  await dinlen()
  expect(belge.write.mock.calls.join()).toContain(`Takip No: ${olcu.id}`)
  expect(pencere).toHaveBeenCalledTimes(1)
})

async function dosyaSec(ad: string, dosya: File) {
  const secici = alan(ad)
  // A script can't put a plain array into a file input, so the property is laid over the element's
  // own. It is `configurable` because the same input may get another file later, and no `change`
  // event comes of it, which is why one is sent by hand.
  Object.defineProperty(secici, 'files', { value: [dosya], configurable: true })
  secici.dispatchEvent(new Event('change'))
  await dinlen()
}
it('photos and scans are added, downloaded and deleted; a list that failed can be asked for again', async () => {
  const inen: string[] = []
  // Downloads are links that are clicked from code. The replacement notes the address and file
  // name without leaving the page; it reads the `href` attribute because the property would add
  // the origin.
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
    inen.push(`${this.getAttribute('href')} ${this.download}`)
    // Tells the screen of the press without following the link.
    this.dispatchEvent(new Event('click', { bubbles: true }))
  })
  sunucu.araya('stl-list', { durum: 500 })
  await kartAc('labiskabul', 'Foto')
  expect(sayfaMetni()).toContain('Fotoğraf yok')
  // A list that couldn't be loaded shows a dash instead of a number, and doesn't claim to be
  // empty. The failure covers one request, so the retry gets the real, empty list.
  expect(sayfaMetni()).toContain('STL Dosyaları (—)')
  expect(sayfaMetni()).not.toContain('STL yok')
  await tikla('Tekrar dene')
  expect(sayfaMetni()).toContain('STL yok')

  await dosyaSec('Fotoğraf seç', new File([PNG], 'ağız.png'))
  await tikla('+ Yükle')
  expect(document.querySelector<HTMLImageElement>('img[alt="ağız.png"]')!.getAttribute('src')).toBe(
    `/api/v2/lab/olcu/foto/${sunucu.depo.olcuFotolari[0].id}/dosya`,
  )
  // The size is only declared: 262,144,001 bytes, one more than 250 MB, without making a file that
  // large.
  const buyuk = Object.defineProperty(new File(['x'], 'b.stl'), 'size', { value: 250 * 1024 * 1024 + 1 })
  await dosyaSec('STL dosyası seç', buyuk)
  await tikla('+ Ekle')
  expect(toastlar()).toContain('STL dosyası 250MB üstü olamaz')
  for (const ad of ['üst.stl', 'alt.stl']) {
    // Checked with no scan and then with one; the download of all is offered only once there are
    // two.
    expect(sayfaMetni()).not.toContain('Tümünü İndir')
    await dosyaSec('STL dosyası seç', new File([ad], ad))
    await tikla('+ Ekle')
  }
  expect(sayfaMetni()).toContain('STL Dosyaları (2)')

  const durumlar = () => sayfaMetni().match(/İndirildi|Bekliyor/g)
  // Counted before the downloads, so that the comparison below proves that the marks change on the
  // screen without another request being sent.
  const once = sunucu.istekler.length
  await tikla('üst.stl indir')
  expect(durumlar()).toEqual(['İndirildi', 'Bekliyor'])
  await tikla('Tümünü İndir')
  expect(durumlar()).toEqual(['İndirildi', 'İndirildi'])
  expect(sunucu.istekler).toHaveLength(once)
  expect(inen).toEqual([
    `/api/v2/lab/olcu/stl/${sunucu.depo.olcuStlleri[0].id}/download üst.stl`,
    `/api/v2/lab/olcu/${olcu.id}/stl/download olcu_${olcu.id}.zip`,
  ])
  vi.restoreAllMocks()

  for (const ad of ['üst.stl sil', 'Fotoğrafı sil: ağız.png']) {
    await tikla(ad)
    await tikla('Tamam')
  }
  const { olcuStlleri, olcuFotolari } = sunucu.depo
  expect([olcuStlleri.map((s) => s.originalName), olcuFotolari]).toEqual([['alt.stl'], []])

  // Stored, but the answer doesn't hold the record.
  olcuStlleri.push({ ...olcuStlleri[0], id: 1, originalName: 'yan.stl' })
  // The upload is answered with a bare success, and the record was put into the store by hand just
  // above. The card must still end up showing both scans, though the answer tells it nothing about
  // the new one.
  sunucu.araya('stl/upload', { durum: 200 })
  await dosyaSec('STL dosyası seç', new File(['yan'], 'yan.stl'))
  await tikla('+ Ekle')
  expect(sayfaMetni()).toMatch(/STL Dosyaları \(2\).*yan\.stl/)
})

// Each row gives a user and the labels expected, in the order in which they are first met: on the
// opening tab, then on Foto, then on Blok.
it.each([
  ['labkalite', []],
  ['labkazima', ['+ Not Ekle', '+ Ekle', 'a.stl sil', 'Blok Eşleştir']],
  ['labiskabul', ['+ Not Ekle', 'Fotoğrafı sil: a.png', '+ Ekle', 'a.stl sil', 'Blok Eşleştir']],
  ['labadmin', ['+ Not Ekle', 'Notu sil: Not', 'Fotoğrafı sil: a.png', '+ Ekle', 'a.stl sil', 'Blok Eşleştir']],
])('%s may do on the card: %j', async (kullanici, beklenen) => {
  const { depo } = sunucu
  // `icerik` gives the bytes of the files. The note sets its own `icerik` after the spread, so
  // there it is a text instead.
  const ortak = { olcuId: olcu.id, createDate: olcu.tarih, createdById: 101, icerik: () => PNG }
  depo.olcuNotlari.push({ ...ortak, id: 1, noteTypeId: 831, icerik: 'Not' })
  depo.olcuFotolari.push({ ...ortak, id: 2, ad: 'a.png', tur: 'image/png' })
  depo.olcuStlleri.push({ ...ortak, id: 3, originalName: 'a.stl', indirildi: false })
  await kartAc(kullanici)
  const gorulen = dugmeler()
  for (const sekme of ['Foto', 'Blok']) {
    await tikla(sekme, '[role=tab]')
    gorulen.push(...dugmeler())
  }
  // Only actions that this table is about are compared; buttons with other labels don't make a row
  // fail. The Set drops those that are seen on more than one tab.
  const aranan = /^(\+ Not Ekle|Notu sil|\+ Ekle|Fotoğrafı sil|a\.stl sil|Blok Eşleştir)/
  expect([...new Set(gorulen.map((ad) => ad.trim()).filter((ad) => aranan.test(ad)))]).toEqual(beklenen)
})

it('a block is looked for by its lot number and paired with the chosen teeth', async () => {
  const [uye] = olcu.uyeler
  // The second member is a copy with another id and treatment, so both have the same tooth number.
  olcu.uyeler = [uye, { ...uye, id: 1, labIslemTipId: 801 }]
  const blok = sunucu.depo.labBloklar.find((b) => b.labSubeId === 1)!
  blok.lotNo = 'İZ-778'
  await kartAc('labkazima', 'Blok')
  expect(sayfaMetni()).toContain('Henüz blok eşleştirilmemiş.')
  // Two members on one tooth: their number says how many are meant, and both stay marked.
  const cipler = () => [...document.querySelectorAll<HTMLElement>('form .badge')]
  // The choice is a list of numbers with repeats. Of two equal entries one press takes out one,
  // which leaves a count of 1, while both chips still find their number in the list.
  cipler()[0].click()
  await dinlen()
  expect(sayfaMetni()).toContain('Seçili: 1 / 2')
  expect(cipler().map((cip) => cip.getAttribute('aria-pressed'))).toEqual(['true', 'true'])

  // A single letter is too short to send a search.
  await ara('Lot no yaz', 'i')
  expect(istekSayisi('blok/search')).toBe(0)
  // Typed with a plain small i, this must find the lot number with the dotted capital İ. Ordinary
  // lower-casing turns İ into an i with a combining dot, which wouldn't match.
  await ara('Lot no yaz', 'iz-7')
  await tikla('İZ-778', '[role=option]')
  expect(alan('Lot no yaz').value).toBe('İZ-778')
  expect(bul('Blok Eşleştir', 'form button').matches(':disabled')).toBe(false)
  // Changing the text after a choice gives the choice up, even though it still fits the same lot.
  // Otherwise a block could be paired that the field no longer names.
  await ara('Lot no yaz', 'iz-77')
  expect(bul('Blok Eşleştir', 'form button').matches(':disabled')).toBe(true)
  await tikla('İZ-778', '[role=option]')
  await yaz('Eşleştirme Tarihi', '2026-06-12')
  sunucu.araya('blok-list', {}) // The look at the list before the pairing; the one after it tells when it was entered.
  sunucu.araya('blok/ekle', { kopuk: 'yanit' })
  // Stands in the list that is read after the answer to the pairing was lost. `createDate` is the
  // moment of entry, the 15th, and differs from the pairing date chosen above, the 12th.
  const girilen = { id: 1, createDate: '2026-06-15T10:00:00', lotNo: blok.lotNo, uyeNoList: [uye.disNo] }
  sunucu.araya('blok-list', { durum: 200, metin: JSON.stringify([girilen]) })
  await tikla('Blok Eşleştir', 'form button')
  expect(sunucu.depo.olcuBloklari).toHaveLength(1)
  // The one entry left in the choice is sent, so the tooth appears once although two members stand
  // on it.
  expect(sunucu.depo.olcuBloklari[0]).toMatchObject({ blokId: blok.id, uyeNoList: [uye.disNo] })
  // The row shows the chosen pairing date, not the day of entry.
  expect(sayfaMetni()).toContain('12.06.2026İZ-778')
  expect(sayfaMetni()).toContain('Seçili: 2 / 2')
  expect(alan('Lot no yaz').value).toBe('')
  await tikla('Özet', '[role=tab]')
  expect(sayfaMetni()).toContain('No: İZ-778')
})

it("the patient's other orders can be looked into and opened in the card", async () => {
  const diger = sunucu.depo.olculer.find((o) => o !== olcu && o.labSubeId === 1)!
  diger.hastaId = olcu.hastaId
  sunucu.araya('hasta-gecmis', { durum: 500 })
  const olcuId = await kartAc('labmanager', 'Hasta Geçmiş')
  expect(sayfaMetni()).toContain('Hasta geçmiş yüklenemedi')
  // A failed request says nothing about whether the patient has other orders, so the message for
  // an empty history must not appear.
  expect(sayfaMetni()).not.toContain('Ölçü kaydı bulunamadı')
  await tikla('Tekrar dene')
  expect(sayfaMetni()).toContain('📍 Bu Ölçü')

  const ad = `#${diger.id} detayı`
  sunucu.araya(`${diger.id}/detay`, { durum: 500 })
  await tikla(ad)
  expect(sayfaMetni()).toContain('Yüklenemedi.')
  await tikla(ad)
  await tikla(ad)
  expect(sayfaMetni()).toContain('Alınma Tipi:')
  await tikla(ad)
  await tikla(ad)
  // The five presses open, close, open, close and open the details. The first opening fails and
  // isn't kept, so the second asks again; the third uses what was loaded. That makes two requests,
  // the failed one included.
  expect(istekSayisi(`${diger.id}/detay`)).toBe(2)

  await tikla(`#${diger.id}`, 'td button.link')
  expect(olcuId.value).toBe(diger.id)
  // The card was on the history tab; another order starts again on the summary.
  expect(bul('Özet', '[role=tab]').getAttribute('aria-selected')).toBe('true')
})

it('the printed form tells kind, notes and parts of the order, and takes texts as texts', () => {
  const not = { id: 1, createDate: '2026-06-10 09:00:00', createdByAd: '' }
  const veri = olcuYaniti(sunucu.depo, olcu)
  // The form is parsed as real HTML. A note with markup must give no image element, yet its
  // characters must be readable in the text. Runs of white space, non-breaking spaces included,
  // become one space so that the layout of the template doesn't matter.
  const metin = (ek: Partial<typeof veri>) => {
    const kok = document.createElement('div')
    kok.innerHTML = olcuFormu({ ...veri, ...ek }, [
      { ...not, noteTypeAd: 'Hekim Notu', icerik: '<img src=x> & "renk"' },
      { ...not, noteTypeAd: 'Risk Notu', icerik: 'Kırılabilir' },
    ]).metin
    expect(kok.querySelector('img')).toBeNull()
    return kok.textContent!.replace(/\s+/g, ' ')
  }
  const asama = { id: 1, durumAd: '', baslamaTarih: null, userId: null, userAdSoyad: '' }
  const geri = metin({
    tip: 0,
    durum: 'R2',
    multiUnitVidaAdet: 0,
    abutmentTipStr: 'TBASE',
    asamaList: [
      { ...asama, durum: 'A', tarih: '2026-06-08 10:00:00', aciklama: 'Doğal olsun' },
      { ...asama, durum: 'FR', tarih: null, aciklama: 'Basılmaz' },
      { ...asama, durum: 'F', tarih: '2026-06-12 10:00:00', aciklama: 'Kargo No: 7' },
    ],
  })
  expect(geri).toContain(`Takip No: ${olcu.id} - Ölçü (Düzeltme)`)
  // The `A` stage has no begin here, so its `tarih` is printed.
  expect(geri).toContain('Tarih : 08.06.2026')
  // The order is fixed: remarks on stages come before notes in each cell. The pattern leaves no
  // room for the remark on `FR`, and the risk note counts as a laboratory note.
  expect(geri).toMatch(
    /Hekim Not Doğal olsun \(08\.06\.2026\) ?<img src=x> & "renk" \(10\.06\.2026\) Lab Not Kargo No: 7 \(12\.06\.2026\) ?Kırılabilir \(10\.06\.2026\) Parça/,
  )
  // A screw count of 0 prints nothing after the abutment type; the 3 in the next case does.
  expect(geri).toMatch(/Abutment Tip TBASE $/)
  expect(metin({ tip: 2, multiUnitVidaAdet: 3 })).toMatch(/ - Düzeltme .* \/ Multi-Unit Vida: 3 $/)
})
