/*
 * Mounts the order card inside a small opener and works it as different users against an in-memory
 * server. A test picks an order from the server's records, may start its stage there, and then
 * opens the card with `kartAc`, which collects what the card reports. The picked order is the
 * server's own record: changing it after the card has loaded plays a colleague at work, and
 * reading it shows what was really saved. Many tests also lose or delay an answer, to show that
 * nothing is done twice or shown in the wrong place.
 */
import { beforeEach, describe, expect, it, test } from 'vitest'
import { defineComponent, h, ref, type Ref } from 'vue'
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
import { asamaBaslat, modelBildir } from '../../../server/lab/durumMakinesi'
import type { OlcuKaydi } from '../../../server/lab/tablolar'
import { acikAsama } from '../asama'
import type { OlcuDurum } from '../olcu'
import KartIcerigi from './KartIcerigi.vue'
import OlcuKart from './OlcuKart.vue'

let sunucu: Sunucu
beforeEach(() => {
  sunucu = sunucuKur()
})
/** An order of the main laboratory with nothing open. */
function bekleyen(durum: OlcuDurum): OlcuKaydi {
  // An order with an open stage would offer "Bitir" instead of "Başla", so those are passed over.
  // The seeded data has to hold a match for each state that is asked for.
  const uygun = (o: OlcuKaydi) => o.durum === durum && o.labSubeId === 1 && !acikAsama(o.asamalar)
  return sunucu.depo.olculer.find(uygun)!
}
/**
 * Starts the stage on the server, past the card, and hands the same record back so that calls can
 * be nested.
 */
const baslat = (olcu: OlcuKaydi) => {
  asamaBaslat(sunucu.depo, olcu, { userId: 1, an: '2026-06-15 08:00:00' })
  return olcu
}

/** The card as a screen opens it; what it tells its opener is kept in order. */
async function kartAc(kullanici: string, ilk: OlcuKaydi, autoAction?: string) {
  // The login comes before the card is mounted, as its buttons depend on the user.
  await girisYap(kullanici)
  const olaylar: string[] = []
  const olcuId = ref(ilk.id) as Ref<number | null>
  const acan = defineComponent({
    render: () =>
      h(OlcuKart, {
        olcuId: olcuId.value,
        autoAction,
        onSaved: (id) => olaylar.push(`saved ${id}`),
        onDeleted: (id) => olaylar.push(`deleted ${id}`),
        // Shows the other order in the same card, as a screen does. This isn't noted in `olaylar`;
        // tests read `olcuId` instead.
        onOpen: (id) => void (olcuId.value = id),
        onClose: () => {
          olaylar.push('close')
          olcuId.value = null
        },
      }),
  })
  return { ...(await ac(acan)), olaylar, olcuId }
}
/**
 * Compares the whole trimmed text and answers false where `bul` would throw.
 */
const dugmeVar = (ad: string) => [...document.querySelectorAll('button')].some((b) => b.textContent?.trim() === ad)

describe('who may do what', () => {
  it.each([
    ['labmanager', 'D', ['Başla', 'Düzenle', 'Sil']],
    ['labtasarim', 'D', ['Başla']],
    ['labkalite', 'N', []],
    ['labkalite', 'KK', ['Başla']],
    ['labmanager', 'O', ['Düzenle', 'Sil']],
    ['labadmin', 'G', []],
    ['htb_manager', 'D', []],
  ] as const)('%s on an order at %s', async (kullanici, durum, beklenen) => {
    await kartAc(kullanici, bekleyen(durum))
    // The filter keeps the order of this list, so the expected names have to stand in it too.
    expect(['Başla', 'Bitir', 'Düzenle', 'Sil'].filter(dugmeVar)).toEqual(beklenen)
    // Of the users tried here, only the manager of the laboratories sees amounts.
    expect(sayfaMetni().includes('₺')).toBe(kullanici === 'labmanager')
  })
})

test('a designer starts and finishes a stage; the opener hears of it', async () => {
  const olcu = bekleyen('D')
  // With "basla" the card asks at once whether to start, so the first press is already the answer.
  const { olaylar } = await kartAc('labtasarim', olcu, 'basla')
  await tikla('Tamam')
  expect(acikAsama(olcu.asamalar)).toMatchObject({ durum: 'E' })
  await tikla('Bitir')
  // Card and dialog both have a "Bitir"; the selector picks the dialog's.
  await tikla('Bitir', '[role=dialog] button[type=submit]')
  expect(sayfaMetni()).toContain("Kullanılan İmplant'ı seçin")
  await sec('Kullanılan Implant', 'NOBEL')
  // The note is filled in from the chosen brand, without typing.
  expect(alan('Tasarım Notu').value).toBe('İmplant: NOBEL')
  await tikla('Bitir', '[role=dialog] button[type=submit]')
  expect(sunucu.depo.implantMarkalar.find((m) => m.id === olcu.implantMarkaId)?.ad).toBe('NOBEL')
  expect(acikAsama(olcu.asamalar)).toBeUndefined()
  // Start and finish both changed the order, but the opener is told once, just before the card
  // closes.
  expect(olaylar).toEqual([`saved ${olcu.id}`, 'close'])
  expect(sayfaMetni()).toContain('Aşama Bitirildi')
})

describe('a stage is moved once', () => {
  test('when the answer to the start gets lost', async () => {
    const olcu = bekleyen('KK')
    await kartAc('labkalite', olcu, 'basla')
    // The stage is started on the server and only the answer is lost, so the card has to show it
    // as running.
    sunucu.araya('/basla', { kopuk: 'yanit' })
    await tikla('Tamam')
    expect(sayfaMetni()).toContain('Aşama başlatıldı')
    expect(dugmeVar('Bitir')).toBe(true)
  })
  test('when a colleague has finished it and begun the next one; the opener hears of that as well', async () => {
    const olcu = baslat(bekleyen('M'))
    const { olaylar } = await kartAc('labestetik', olcu, 'bitir')
    // A date on the open stage ends it. With the new state and another start, the card now shows a
    // stage that is over.
    acikAsama(olcu.asamalar)!.tarih = '2026-06-15 09:00:00'
    olcu.durum = 'N1'
    baslat(olcu)
    await tikla('Bitir', '[role=dialog] button[type=submit]')
    expect(sayfaMetni()).toContain('Bu aşama zaten bitirilmiş.')
    // The late press must not finish the stage that the colleague has begun.
    expect(acikAsama(olcu.asamalar)).toBeTruthy()
    await tikla('Vazgeç')
    await tikla('Kapat')
    // This user has saved nothing, yet the opener has to learn that the order moved on.
    expect(olaylar).toEqual([`saved ${olcu.id}`, 'close'])
  })
})

test('finishing a stage leaves what a manager has changed meanwhile, and asks where both did', async () => {
  const olcu = baslat(bekleyen('B'))
  // Known starting values, so that the later differences come from this test and not from the
  // seeded order.
  Object.assign(olcu, { takipTipi: null, modelExist: 0, atananTasarimciId: null, eskiOlcuTasarimId: null })
  await kartAc('labadmin', olcu, 'bitir')
  await sec('Sonraki Aşamaya Gönder', 'Tasarım')
  // The first option is the empty choice; the next two serve as the colleague's pick and this
  // user's.
  const [tasarimci, baskasi] = [...alan<HTMLSelectElement>('Atanan Tasarımcı').options].slice(1).map((o) => o.text)
  const idsi = (ad: string) => sunucu.depo.kullanicilar.find((k) => ad === `${k.name} ${k.lastName}`)!.id
  // Changed behind the open dialog. The priority is untouched in the dialog and must survive; the
  // designer is about to be changed on both sides.
  Object.assign(olcu, { takipTipi: 'CAC', atananTasarimciId: idsi(tasarimci) })
  acikAsama(olcu.asamalar)!.aciklama = 'Renge dikkat'
  modelBildir(sunucu.depo, olcu, 1, 'Alt çene')
  await sec('Atanan Tasarımcı', baskasi)
  await tikla('Bitir', '[role=dialog] button[type=submit]')
  // The question names the value that is saved now, so the user knows what would be replaced.
  expect(sayfaMetni()).toContain(`Atanan Tasarımcı: ${tasarimci}`)
  await tikla('Benimkini Kaydet')
  // Only the designer is overwritten; priority and model keep what was set meanwhile.
  expect(olcu).toMatchObject({ takipTipi: 'CAC', modelExist: 1, atananTasarimciId: idsi(baskasi) })
  expect(olcu.asamalar.at(-1)).toMatchObject({ tarih: expect.any(String), aciklama: 'Renge dikkat' })
  // The model was already reported, so finishing must not request a second one.
  expect(sunucu.depo.modelTalepler.filter((m) => m.olcuId === olcu.id)).toHaveLength(1)
})

test('a late answer of one order is not shown under another, and the first is reported before the card leaves it', async () => {
  const [ilk, ikinci] = [bekleyen('D'), bekleyen('KK')]
  const { w, olaylar, olcuId } = await kartAc('labmanager', ilk)
  await sec('Öncelik', 'ÇOK ACİL!!')
  // The priority is saved as soon as it is chosen, which is why leaving the card later has
  // something to report.
  expect(ilk.takipTipi).toBe('CAC')
  w.getComponent(KartIcerigi).vm.$emit('ac', ikinci.id)
  await dinlen()
  expect(olcuId.value).toBe(ikinci.id)
  expect(olaylar).toEqual([`saved ${ilk.id}`])

  let birak = () => {}
  // Holds the first order's details while the card goes back to it and on to the second. Released
  // afterwards, they arrive when nobody wants them any more.
  sunucu.araya(`/${ilk.id}/detay`, { bekle: new Promise<void>((coz) => (birak = coz)) })
  olcuId.value = ilk.id
  await dinlen()
  olcuId.value = ikinci.id
  await dinlen()
  birak()
  await dinlen()
  expect(sayfaMetni()).toContain('Kalite Kontrol')
  await tikla('Kapat')
  // The second order was only looked at, so closing reports no save for it.
  expect(olaylar.slice(1)).toEqual(['close'])
})

test('a deleted order is told as deleted, whatever was changed before, though the answer gets lost', async () => {
  const olcu = bekleyen('D')
  const { olaylar } = await kartAc('labmanager', olcu)
  await yaz('Vida Sayısı', '3')
  // Saved at once, so a "saved" is pending when the order gets deleted. The final list shows that
  // the deletion takes its place.
  expect(olcu.multiUnitVidaAdet).toBe(3)
  const sil = async () => {
    await tikla('Sil', 'header button')
    await tikla('Tamam')
  }
  // What a colleague has gone on with is not deleted unseen.
  olcu.durum = 'E'
  // The first attempt is refused because the stage has changed since the card was loaded. After
  // that has been told, a second one may go through.
  await sil()
  expect(sayfaMetni()).toContain('Ölçü bu arada başka bir aşamaya geçti.')
  expect(sunucu.depo.olculer).toContain(olcu)
  sunucu.araya('/sil', { kopuk: 'yanit' })
  await sil()
  expect(olaylar).toEqual([`deleted ${olcu.id}`, 'close'])
  expect(sunucu.depo.olculer).not.toContain(olcu)
})

test('the stage is set by hand, with its reason among the notes; what was begun before is not finished there', async () => {
  const olcu = baslat(bekleyen('D'))
  await kartAc('labmanager', olcu)
  await tikla('Tasarım Bekliyor')
  // Saving stays off until another stage than the present one is picked.
  expect(bul<HTMLButtonElement>('Kaydet').disabled).toBe(true)
  await tikla('Hekim Değ. Bekliyor')
  await yaz('Açıklama', 'Elden teslim')
  // A colleague has moved the order on meanwhile.
  olcu.durum = 'E'
  await tikla('Kaydet')
  // The first save is held back by the colleague's move and leaves the order as it is; the second,
  // made knowingly, sets it.
  expect(olcu.durum).toBe('E')
  expect(sayfaMetni()).toContain('Ölçü bu arada başka bir aşamaya geçti.')
  await tikla('Kaydet')
  expect(olcu.durum).toBe('G')
  expect(sunucu.depo.olcuNotlari.at(-1)).toMatchObject({ olcuId: olcu.id, icerik: expect.stringContaining('Elden') })
  // The stage begun earlier is no longer offered for finishing once the order was moved by hand.
  expect(dugmeVar('Bitir')).toBe(false)
})

describe('the edit mode', () => {
  let olcu: OlcuKaydi
  beforeEach(async () => {
    olcu = bekleyen('D')
    // A time other than midnight, so that a save which keeps just the day would show.
    olcu.tarih = '2026-06-01 14:35:00'
    await kartAc('labmanager', olcu)
    await tikla('Düzenle')
  })
  // Adds a tooth within the edit mode; the tests still press "Kaydet" for it.
  async function uyeEkle(disNo: string) {
    await tikla('+ Yeni Üye Ekle')
    await yaz('Diş No', disNo)
    await sec('İşlem', 'Porselen Zirkonyum')
    await tikla('Tamam')
  }
  test('a save without a change keeps the hour of the impression', async () => {
    await tikla('Kaydet')
    expect(olcu.tarih).toBe('2026-06-01 14:35:00')
    expect(sayfaMetni()).toContain('01-06-2026 14:35')
  })
  test('a save that broke off is taken up where it stopped', async () => {
    const once = olcu.uyeler.length
    await uyeEkle('38')
    await uyeEkle('48')
    await yaz('Açıklama', 'Düzeltildi')
    // Breaks the save at the stage's note. The teeth must not be added again when the save is
    // repeated.
    sunucu.araya('/asama/', { durum: 500 })
    await tikla('Kaydet')
    expect(sayfaMetni()).toContain('Kayıt hatası')
    await tikla('Kaydet')
    // Each tooth appears once, with the price of its treatment, after two presses of "Kaydet".
    expect(olcu.uyeler.slice(once).map((u) => [u.disNo, u.durum, u.ucret])).toEqual([
      ['38', 'A', 1800],
      ['48', 'A', 1800],
    ])
    expect(olcu.asamalar.map((a) => a.aciklama)).toContain('Düzeltildi')
    expect(sayfaMetni()).not.toContain('Düzenleme modu')
  })
  test('does not undo what a colleague changed meanwhile, and is no failure when only its answer got lost', async () => {
    // Set after the form was opened, which still holds the old priority. The save may send only
    // what was changed in the form.
    olcu.takipTipi = 'AC'
    await yaz('Renk', '3M2')
    await yaz('Açıklama', 'Düzeltildi')
    // Both calls do their work and lose their answers; the card has to recognise its own values on
    // the server.
    for (const yol of ['/meta-guncelle', '/asama/']) sunucu.araya(yol, { kopuk: 'yanit' })
    await tikla('Kaydet')
    expect(sayfaMetni()).toContain('Kaydedildi')
    expect(olcu).toMatchObject({ takipTipi: 'AC', renk: '3M2' })
    expect(olcu.asamalar.map((a) => a.aciklama)).toContain('Düzeltildi')
  })
  test('tells what a colleague has written on a stage before it is written over', async () => {
    const asama = olcu.asamalar.at(-1)!
    await yaz('Açıklama', 'Bizim')
    // Written while the user's own text is already in the field. The first save only tells of it,
    // the second writes over it.
    asama.aciklama = 'Onların'
    await tikla('Kaydet')
    expect(sayfaMetni()).toContain('aşaması bu arada değişti (Açıklama: Onların)')
    expect(asama.aciklama).toBe('Onların')
    await tikla('Kaydet')
    expect(asama.aciklama).toBe('Bizim')
  })
  test('is not lost by a press beside the card', async () => {
    await yaz('Renk', '3M2')
    await tikla('Kapat')
    expect(sayfaMetni()).toContain('Düzenleme kaydedilmedi')
    // Staying in the edit mode keeps what was typed.
    await tikla('Vazgec')
    expect(alan('Renk').value).toBe('3M2')
  })
})

test('brands: a double is refused, a deleted one still names the implant of its orders, a colleague’s name holds until it was told', async () => {
  const olcu = baslat(bekleyen('D'))
  // The order carries the brand that is deleted below, which is why "NOBEL" is still among its
  // options at the end.
  olcu.implantMarkaId = 862
  await kartAc('labadmin', olcu, 'bitir')
  await tikla('Marka listesini düzenle')
  // Differs from a listed brand in its letters' case alone and still counts as a double.
  await yaz('Yeni marka adı', 'osstem')
  await tikla('+ Ekle')
  expect(sayfaMetni()).toContain('markası listede var')
  await tikla('Sil: NOBEL')
  await tikla('Tamam')
  expect(sayfaMetni()).toContain('Marka silindi')
  await yaz('Marka adı: OSSTEM', 'HIOSSEN')
  await yaz('Marka adı: STRAUMANN', 'STRAUMANN BLX')
  const marka = sunucu.depo.implantMarkalar.find(({ ad }) => ad === 'STRAUMANN')!
  // Renamed on the server while the user's own new name waits in the form, so saving has to stop
  // and tell.
  marka.ad = 'STRAUMANN TL'
  await tikla('Değişiklikleri Kaydet')
  expect(sayfaMetni()).toContain('Şimdi kayıtlı olan: STRAUMANN: STRAUMANN TL')
  await tikla('Vazgeç', '[role=alertdialog] button')
  // After the refusal the field goes by the colleague's name. Entering that same name leaves it
  // standing, and the other renaming is saved.
  await yaz('Marka adı: STRAUMANN TL', 'STRAUMANN TL')
  await tikla('Değişiklikleri Kaydet')
  expect([...alan<HTMLSelectElement>('Kullanılan Implant').options].map((o) => o.text)).toEqual([
    '— Seçin —',
    'Implant Yok',
    'STRAUMANN TL',
    'HIOSSEN',
    'MEDENTIKA',
    'NOBEL',
  ])
})

test('the server alone refuses what the card would not offer', async () => {
  const olcu = baslat(bekleyen('D'))
  const [uye] = olcu.uyeler
  const kok = '/api/v2/lab/olcu'
  // Logs in and posts without a card. The client throws on a refusal, so both outcomes are turned
  // into a plain status.
  const sonuc = async (kullanici: string, yol: string, govde: object = {}) => {
    await girisYap(kullanici)
    return istemci.post(kok + yol, govde).then(
      () => 200,
      (hata) => hata.response.status,
    )
  }
  // The first four fail on who is asking, the others on what is asked: a next stage that doesn't
  // fit, an unknown tooth, no date, a state that can't be set, half a screw.
  const istekler: [string, string, object?][] = [
    ['labkalite', `/${olcu.id}/bitir`, { nextDurum: 'E' }],
    ['sekreter', `/${olcu.id}/basla`],
    ['labtasarim', `/${olcu.id}/sil`],
    ['labtasarim_7', `/${olcu.id}/uye/ekle`, { disNo: '11', labIslemTipId: 804 }],
    ['labtasarim', `/${olcu.id}/bitir`, { nextDurum: 'PR' }],
    ['labmanager', `/uye/${uye.id}/guncelle`, { disNo: '99' }],
    ['labmanager', `/${olcu.id}/meta-guncelle`, { tarih: null }],
    ['labmanager', `/durum-degistir`, { id: olcu.id, durum: 'C2' }],
    ['labmanager', `/${olcu.id}/vida-guncelle`, { multiUnitVidaAdet: 1.5 }],
  ]
  const sonuclar = []
  // One after the other, since each request logs in first and the login is shared; run together,
  // they could go out under the wrong user.
  for (const istek of istekler) sonuclar.push(await sonuc(...istek))
  expect(sonuclar).toEqual([403, 403, 403, 403, 400, 400, 400, 400, 400])
})
