/*
 * Operates the clinic's order page by its visible labels against a simulated server, and checks
 * both the text shown and the server's store. Each test starts with a fresh server; sayfa then
 * logs in, mounts the page and picks a tab. Orders taken from the store are live objects, so a
 * test can change them behind the page's back and later read what the server made of them. Answers
 * queued with sunucu.araya replace the coming ones for a matching path, which has to happen before
 * the click that sends the request.
 */
import { beforeEach, describe, expect, it, test } from 'vitest'
import {
  ac,
  alan,
  bul,
  dinlen,
  girisYap,
  istemci,
  sayfaMetni,
  sec,
  subeyeGec,
  sunucuKur,
  tikla,
  yaz,
  type Sunucu,
} from '../../../test/ekran'
import { hastaBorcu } from '../../../server/payments/borc'
import type { OlcuDurum } from '../olcu'
import KlinikLabOlcu from './KlinikLabOlcu.vue'
import { borcToplami, hastayaGore, klinikTipAd, type KlinikOlcuSatir } from './klinikOlcu'

/**
 * Lets a test give just the fields that the function under test reads.
 */
const satir = (alanlar: Partial<KlinikOlcuSatir>) => alanlar as KlinikOlcuSatir

test('orders are named by their kind and by what became of them', () => {
  const ad = (tip: KlinikOlcuSatir['tip'], durum: OlcuDurum) => klinikTipAd({ tip, durum })
  // With tip 0 or null the durum decides the name, so null with R1 gives 'Ölçü(RPT)'; tip 1 with
  // the same R1 stays 'RPT'.
  expect([ad(0, 'D'), ad(null, 'R1'), ad(0, 'R2'), ad(1, 'R1'), ad(5, 'O')]).toEqual([
    'Yeni Ölçü',
    'Ölçü(RPT)',
    'Ölçü(Düzeltme)',
    'RPT',
    'Düzeltme-Eski',
  ])
})
test('grouped by patient, whoever has waited longest comes first; a debt counts once', () => {
  const satirlar = [
    satir({ id: 4, hastaId: 1, tarih: '2026-06-09 09:00:00', kalanBorc: 500 }),
    satir({ id: 3, hastaId: 2, tarih: '2026-06-05 09:00:00', kalanBorc: 70 }),
    satir({ id: 2, hastaId: 1, tarih: '2026-06-01 09:00:00', kalanBorc: 500 }),
    satir({ id: 1, hastaId: null, tarih: '2026-06-07 09:00:00', kalanBorc: 9 }),
  ]
  // Patient 1 has waited since 1 June and leads with both orders, oldest first; patient 2 follows
  // with 5 June. The order without a patient comes last, by its 7 June.
  expect(hastayaGore(satirlar).map((s) => s.id)).toEqual([2, 4, 3, 1])
  // 500 + 70: the second 500 belongs to the same patient, and the 9 without a hastaId is left out.
  expect(borcToplami(satirlar)).toBe(570)
})

let sunucu: Sunucu
beforeEach(() => {
  sunucu = sunucuKur()
})
/**
 * Filters the store at the moment of the call: an order whose durum has changed is missing from
 * the next result, but references taken earlier stay valid.
 */
const olculer = (durum: OlcuDurum, subeId = 1) =>
  sunucu.depo.olculer.filter((o) => o.durum === durum && o.subeId === subeId)
async function sayfa(kullanici: string, gorunum?: string) {
  await girisYap(kullanici, 1)
  await ac(KlinikLabOlcu)
  if (gorunum) await tikla(gorunum, '[role=tab]')
}
const DEGERLENDIRME = '👨‍⚕️ Hekim Değerlendirme'
/** Final work that waits for the decision, with members to tell apart. */
function degerlendirilecek() {
  // Changes the store, so it has to run before the page is opened and reads its list.
  const olcu = olculer('G')[0]
  const { id: tedaviId } = sunucu.depo.tedaviler.find((t) => t.hastaId === olcu.hastaId)!
  const uye = (id: number, disNo: string) =>
    ({ id, disNo, labIslemTipId: 804, tedaviId, durum: 'A', ucret: 1400 }) as const
  // Two single teeth and a whole upper jaw; the "(3 üye)" and "(2 onay, 1 RPT)" labels below count
  // these.
  olcu.uyeler = [uye(1, '11'), uye(2, '21'), uye(3, 'UST')]
  return olcu
}
/**
 * Puts the files on the input by redefining its property, since a plain array can't be assigned to
 * files; configurable allows a second choice on the same input. In the dialogs used here, sira 0
 * takes photos and 1 takes scans.
 */
async function dosyaSec(sira: number, ...dosyalar: File[]) {
  const secici = document.querySelectorAll<HTMLInputElement>('[role=dialog] input[type=file]')[sira]
  Object.defineProperty(secici, 'files', { value: dosyalar, configurable: true })
  secici.dispatchEvent(new Event('change'))
  await dinlen()
}
/**
 * The content counts, not just the name: '<svg/>' sent as kötü.png is refused further down.
 */
const foto = (ad: string) =>
  new File([new Uint8Array([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a, 0, 0, 0, 13, 0x49, 0x48, 0x44, 0x52])], ad)

it("shows the branch's orders with the patients' debts, and another branch's at once", async () => {
  await sayfa('mudur', DEGERLENDIRME)
  const [olcu] = olculer('G')
  const { data } = await istemci.post('/api/v2/klinik/laboratuvar/list', { subeId: 1, durum: 'G' })
  const beklenen = hastaBorcu(sunucu.depo, olcu.hastaId).kalan
  expect(data.find((s: KlinikOlcuSatir) => s.id === olcu.id).kalanBorc).toBe(beklenen)
  expect(sayfaMetni()).toContain('tüm zamanlar gösteriliyor')
  expect(sayfaMetni()).toContain(`Toplam (${olculer('G').length} satır)`)
  // The other branch's list fails, so the first branch's rows must be gone and the failure must
  // not pass for an empty list or a total.
  sunucu.araya('/laboratuvar/list', { durum: 500 })
  await subeyeGec(2)
  expect(sayfaMetni()).toContain('Liste yüklenemedi.')
  expect(sayfaMetni()).not.toMatch(/Kayıt yok|Toplam \(/)
})

describe('on its way', () => {
  it('is shipped once, with a tracking number, also when the answer gets lost', async () => {
    await sayfa('sekreter')
    const [olcu] = olculer('A')
    await tikla(`#${olcu.id} Kargoya Ver`)
    await tikla('Kargoya Ver')
    expect(sayfaMetni()).toContain('Kargo numarası zorunlu.')
    await yaz('Kargo No', 'TR 77')
    // A slip of two swapped digits in the year, which the form has to catch.
    await yaz('Tarih', '2062-06-15')
    await tikla('Kargoya Ver')
    expect(sayfaMetni()).toContain('Tarih bugünden sonra olamaz.')
    await yaz('Tarih', '2026-06-15')
    // The server stores the change but its answer is lost. The page has to find out that it went
    // through; the single B stage below shows that it wasn't recorded twice.
    sunucu.araya('durum-degistir', { kopuk: 'yanit' })
    await tikla('Kargoya Ver')
    expect(sayfaMetni()).toContain('Ölçü kargoya verildi.')
    expect(olcu.asamalar.filter((a) => a.durum === 'B').map((a) => a.aciklama)).toEqual(['Yurt İçi Kargo TR 77'])
    expect(document.querySelector('[role=dialog]')).toBeNull()

    const [baskasinin] = olculer('A')
    // Moved on by someone else after the page read its list. The unchanged request count below
    // proves that the page looks at the current state before it sends anything.
    baskasinin.durum = 'B'
    await tikla(`#${baskasinin.id} Kargoya Ver`)
    await yaz('Kargo No', 'TR 78')
    const gidenler = () => sunucu.istekler.filter((istek) => istek.includes('durum-degistir')).length
    const once = gidenler()
    await tikla('Kargoya Ver')
    expect(sayfaMetni()).toContain('başka bir aşamaya geçti: İş Kabul Aşamasında.')
    expect(gidenler()).toBe(once)
    await tikla('Vazgeç')
    expect(() => bul(`#${baskasinin.id} Kargoya Ver`)).toThrow()
  })

  it("leaves another order's dialog open when a slow answer comes", async () => {
    await sayfa('sekreter')
    const [ilk, ikinci] = olculer('A')
    let birak = () => {}
    // Holds the answer for the first order until birak is called. By then that dialog is closed
    // and the second one half filled, so the late answer must neither close it nor empty its
    // field.
    sunucu.araya('durum-degistir', { bekle: new Promise<void>((coz) => (birak = coz)) })
    await tikla(`#${ilk.id} Kargoya Ver`)
    await yaz('Kargo No', '1')
    await tikla('Kargoya Ver')
    await tikla('Vazgeç')
    await tikla(`#${ikinci.id} Kargoya Ver`)
    await yaz('Kargo No', '2')
    birak()
    await dinlen()
    expect(ilk.durum).toBe('B')
    expect(alan('Kargo No').value).toBe('2')
    await tikla('Kargoya Ver')
    expect(ikinci.durum).toBe('B')
  })
})

describe('back in the clinic', () => {
  it('is approved in bulk only by those to whom the branch leaves it', async () => {
    const sube = sunucu.depo.subeler.find((s) => s.id === 1)!
    sube.ayarlar = { ...sube.ayarlar, hekim_olcu_onay: 'off' }
    const [olcu] = olculer('G')
    olcu.doktorId = 11
    await sayfa('doktor', DEGERLENDIRME)
    await tikla('Tümünü seç', 'input')
    expect(sayfaMetni()).toContain('Seçilenleri Takıldı İşaretle')
    expect(sayfaMetni()).not.toContain('Seçilenleri Onayla')

    const karar = { karar: 'ONAY', uyeIds: olcu.uyeler.map((u) => u.id) }
    // Calls the server past the page and turns a refusal into its status number, showing that the
    // server itself refuses and doesn't depend on hidden buttons.
    const dene = (yol: string, govde: object) =>
      istemci.post(`/api/v2/klinik/laboratuvar/${yol}`, govde).then(
        () => 200,
        (e) => e.response.status,
      )
    expect(await dene('toplu-onay', { olcuIds: [olcu.id] })).toBe(403)
    expect(await dene(`${olcu.id}/karar`, karar)).toBe(403)
    // An order of branch 2: one in 'G' if there is any, otherwise one in 'A'.
    expect(await dene('toplu-takildi', { olcuIds: [olculer('G', 2)[0]?.id ?? olculer('A', 2)[0].id] })).toBe(403)
    await girisYap('sekreter')
    expect(await dene(`${olcu.id}/takildi`, { takildi: true })).toBe(403)
    await girisYap('labmanager')
    const [yolda] = olculer('A')
    expect(await dene('durum-degistir', { id: yolda.id, durum: 'B' })).toBe(403)
    // The refused calls left no trace in either order.
    expect([olcu.durum, yolda.durum]).toEqual(['G', 'A'])
  })

  it('is approved in bulk as it was when ticked; what others have judged or deleted since is named', async () => {
    await sayfa('mudur', DEGERLENDIRME)
    const bekleyenler = olculer('G')
    await tikla('Tümünü seç', 'input')
    // The same members, answered in another order.
    for (const olcu of bekleyenler) olcu.uyeler.reverse()
    // Of n ticked orders one is judged and one deleted before the bulk approval, so n - 2 are
    // approved and 2 are named. The reversed members must not count as a change.
    bekleyenler[0].durum = 'R1'
    sunucu.depo.olculer.splice(sunucu.depo.olculer.indexOf(bekleyenler[1]), 1)
    await tikla('✓ Seçilenleri Onayla')
    await tikla('Tamam')
    expect(sayfaMetni()).toContain(`${bekleyenler.length - 2} ölçü onaylandı. Bu arada değişen 2 kayıt`)
    expect(sayfaMetni()).toMatch(/\(Durum: RPT Edildi\); #\d+ .+ \(artık listede yok\)/)
    expect(bekleyenler[0].durum).toBe('R1')
    expect(olculer('G')).toEqual([])
  })

  it('is marked as fitted, row by row, also when the answer gets lost', async () => {
    await sayfa('mudur', DEGERLENDIRME)
    const olcu = olculer('G').find((o) => !o.takildiTarih)!
    sunucu.araya('/takildi', { kopuk: 'yanit' })
    await tikla(`#${olcu.id} Hastaya takıldı olarak işaretle`)
    expect(olcu.takildiTarih).toContain('2026-06-15')
    expect(sayfaMetni()).toContain('Takıldı olarak işaretlendi.')
    await tikla(`#${olcu.id} Takıldı: 15.06.2026 — geri almak için tıklayın`)
    expect(olcu.takildiTarih).toBeNull()
  })

  it('can still be marked after the decision, as far as something was accepted', async () => {
    const [kabul, red] = olculer('G')
    for (const [olcu, durum] of [
      [kabul, 'O'],
      [red, 'R'],
    ] as const) {
      // Both orders are rejected as a whole and differ in their one member: accepted in the first,
      // refused in the second. So just the first can be fitted.
      Object.assign(olcu, { durum: 'R1', takildiTarih: null, tarih: '2026-06-10 09:00:00' })
      olcu.uyeler = [{ ...olcu.uyeler[0], durum }]
    }
    // The patient has gone on to a branch that the manager can't enter.
    sunucu.depo.hastalar.find((h) => h.id === kabul.hastaId)!.subeId = 4
    await sayfa('mudur_sube', '❌ Reddedilen')
    // Finds the row anew on each call through a button that both rows have, so it also sees the
    // text after a change.
    const satiri = (id: number) => bul(`#${id} Foto / Not`).closest('tr')!.textContent
    expect([satiri(kabul.id)!.includes('TAKILMADI'), satiri(red.id)!.includes('TAKILMADI')]).toEqual([true, false])
    expect(() => bul(`#${red.id} Hastaya takıldı`)).toThrow()
    sunucu.araya('/takildi', { kopuk: 'yanit' })
    await tikla(`#${kabul.id} Hastaya takıldı olarak işaretle`)
    expect(sayfaMetni()).toContain('Takıldı olarak işaretlendi.')
    expect(satiri(kabul.id)).toContain('15.06.2026')
  })
})

describe('the decision', () => {
  const kararla = async (id: number, karar: string) => {
    await tikla(`#${id} Onay / RPT / Düzeltme`)
    await tikla(karar)
  }
  // Prepares the order first, then opens the page and the dialog at the chosen decision; the
  // returned order is the live one.
  async function karariAc(karar: string) {
    const olcu = degerlendirilecek()
    await sayfa('mudur', DEGERLENDIRME)
    await kararla(olcu.id, karar)
    return olcu
  }
  // Fills what the decision tests share; abutment type and photos are left to the single test.
  async function formuDoldur() {
    await sec('Yeni İş Tipi', 'Porselen Zirkonyum')
    await sec('Renk', '2M2')
    await tikla('Sebep seçiniz...')
    await tikla('Renk Uyumsuz', 'label')
  }

  it('sends what was not accepted once more, with its photos, and once only', async () => {
    const olcu = await karariAc('Onay')
    // All members start out accepted, so this click takes tooth 21 out and leaves it for the new
    // order.
    await tikla('21')
    await tikla('Devam → (2 onay, 1 RPT)')
    await formuDoldur()
    await sec('Abutment Tipi', 'TBASE')
    await tikla('✓ Onayla + Kalanı RPT Gönder')
    expect(sayfaMetni()).toContain('En az bir fotoğraf zorunludur.')
    await tikla('Anladım')
    await dosyaSec(0, foto('ağız.png'))
    await dosyaSec(1, new File(['1'], 'üst.stl'), new File(['2'], 'alt.stl'))
    const once = sunucu.depo.olculer.length
    sunucu.araya('/karar', { kopuk: 'yanit' })
    await tikla('✓ Onayla + Kalanı RPT Gönder')
    expect(sayfaMetni()).toContain('Seçili üyeler onaylandı, kalanı için yeni Dijital RPT oluşturuldu.')
    // One new order, although the answer to the decision was lost.
    expect(sunucu.depo.olculer).toHaveLength(once + 1)
    expect(olcu.uyeler.map((u) => u.durum)).toEqual(['O', 'R', 'O'])
    const yeni = sunucu.depo.olculer.at(-1)!
    expect(yeni).toMatchObject({ tip: 1, durum: 'A', abutmentTip: 'TB', oncekiOlcuId: olcu.id })
    expect(yeni.uyeler.map((u) => u.disNo)).toEqual(['21'])
    expect(sunucu.depo.olcuFotolari.filter((f) => f.olcuId === yeni.id)).toHaveLength(1)
    // The two scan files arrive as a single upload.
    expect(sunucu.depo.olcuStlleri.filter((s) => s.olcuId === yeni.id)).toHaveLength(1)
  })

  // Runs once with the decision stored and its answer lost, once with a 504 and nothing stored. In
  // both cases the page can't tell at first.
  it.each([false, true])('left in doubt, loses no photo without a word; stored: %s', async (kaydedildi) => {
    const olcu = await karariAc('Düzeltme (Analog)')
    await tikla('Tümü')
    await tikla('Düzeltme için Devam → (3 üye)')
    await formuDoldur()
    await dosyaSec(0, foto('ağız.png'))
    const once = sunucu.depo.olculer.length
    // Once the decision is sent, the new order can't be looked for, nor the list be read anew.
    for (const yanit of [{}, {}, { durum: 502 }, { durum: 502 }]) sunucu.araya('/laboratuvar/list', yanit)
    sunucu.araya('/karar', kaydedildi ? { kopuk: 'yanit' } : { durum: 504 })
    await tikla('Düzeltme Gönder')
    expect(sayfaMetni()).toContain('dosyaları yeni ölçünün "Foto / Not" penceresinden ekleyin')
    await tikla('Vazgeç')
    await tikla(`#${olcu.id} Onay / RPT / Düzeltme`)
    if (kaydedildi) expect(sayfaMetni()).toContain('(yeni ölçü, dosyaları hariç) kaydedilmiş.')
    else await tikla('Düzeltme Gönder')
    const yeni = sunucu.depo.olculer.at(-1)!
    const fotolar = sunucu.depo.olcuFotolari.filter((f) => f.olcuId === yeni.id)
    // One new order either way. If it was stored at once, its photo is missing and the user was
    // told to add it; otherwise the second sending takes the photo along.
    expect([sunucu.depo.olculer.length - once, fotolar.length]).toEqual([1, kaydedildi ? 0 : 1])
  })

  it('stands when a photo fails, and says which', async () => {
    const olcu = await karariAc('Düzeltme (Analog)')
    await tikla('Tümü')
    await tikla('Düzeltme için Devam → (3 üye)')
    await formuDoldur()
    await dosyaSec(0, foto('ön.png'), foto('yan.png'))
    // Answers are used up in order: an earlier request to the path takes the empty list, so the
    // 500 hits ön.png. yan.png gets the server's normal answer and isn't named.
    sunucu.araya('/foto', { durum: 200, metin: '[]' })
    sunucu.araya('/foto', { durum: 500 })
    await tikla('Düzeltme Gönder')
    const yeni = sunucu.depo.olculer.at(-1)!
    expect(yeni).toMatchObject({ tip: 2, alinmaTipi: 'A', abutmentTip: 'NO', oncekiOlcuId: olcu.id })
    expect(sayfaMetni()).toContain(`yeni ölçüye (#${yeni.id}) şu dosyalar eklenemedi: Foto yüklenemedi: ön.png`)
    expect(sayfaMetni()).not.toContain('yüklenemedi: yan.png')
  })

  it('speaks of the members that were shown with it', async () => {
    const olcu = await karariAc('Onay')
    // A fourth member appears while the dialog shows three. The first approval is held back and
    // the button then counts 4, so the user approves what is really there.
    olcu.uyeler.push({ ...olcu.uyeler[0], id: 4, disNo: '12' })
    await tikla('✓ Tümünü Onayla (3)')
    expect(sayfaMetni()).toContain('Ölçünün üyeleri bu arada değişti.')
    expect(olcu.durum).toBe('G')
    await tikla('✓ Tümünü Onayla (4)')
    expect(olcu.durum).toBe('O')
  })

  it('approves a whole order at once; a try-in can only be approved', async () => {
    const olcu = degerlendirilecek()
    // Turns the members into a try-in, for which RPT is disabled. It has to happen before the page
    // opens, hence no karariAc here.
    for (const uye of olcu.uyeler) uye.labIslemTipId = 801
    await sayfa('mudur', DEGERLENDIRME)
    await tikla(`#${olcu.id} seç`, 'input')
    await tikla(`#${olcu.id} Onay / RPT / Düzeltme`)
    expect(bul('Plastik prova için RPT geçerli değil').matches(':disabled')).toBe(true)
    await tikla('Onay')
    // Another order of the same members isn't a change, unlike the added member in the test above.
    olcu.uyeler.reverse()
    await tikla('✓ Tümünü Onayla (3)')
    // The order was ticked for bulk approval too; once decided, it must drop out of the selection.
    expect(sayfaMetni()).not.toContain('ölçü seçildi')
    expect(sayfaMetni()).toContain('Ölçü onaylandı.')
    expect(olcu.durum).toBe('O')
  })
})

it('keeps photos and notes; only the manager deletes', async () => {
  await sayfa('asistan')
  const [olcu] = olculer('A')
  await tikla(`#${olcu.id} Foto / Not`)
  await dosyaSec(0, foto('iyi.png'), new File(['<svg/>'], 'kötü.png'))
  expect(sayfaMetni()).toContain('Foto yüklenemedi: kötü.png')
  expect(sayfaMetni()).not.toContain('Foto eklendi.')
  expect(sayfaMetni()).toContain('Fotoğraflar (1)')
  const taramalar = sunucu.depo.olcuStlleri.length
  // One empty file stops the whole scan upload, so üst.stl isn't stored either.
  await dosyaSec(1, new File(['1'], 'üst.stl'), new File([], 'alt.stl'))
  expect(sayfaMetni()).toContain('alt.stl boş')
  expect(sunucu.depo.olcuStlleri).toHaveLength(taramalar)
  await sec('Not tipi', 'Klinik')
  await yaz('Not içeriği', '  Renk koyu  ')
  await tikla('+ Ekle')
  expect(sunucu.depo.olcuNotlari.filter((n) => n.olcuId === olcu.id).map((n) => n.icerik)).toEqual(['Renk koyu'])
  expect(document.querySelector('[title=Sil]')).toBeNull()

  // The user changes while the page and its dialog stay open; the delete buttons have to follow
  // the new role.
  await girisYap('mudur', 1)
  await dinlen()
  await tikla('Notu sil: Renk koyu')
  await tikla('Tamam')
  expect(sayfaMetni()).toContain('Henüz not yok.')
})
