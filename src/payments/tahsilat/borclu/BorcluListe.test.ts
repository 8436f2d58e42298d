/*
 * Mounts the debtor list alone in a small host page and tests it against a simulated server. The
 * host passes reactive props, so a test can change month or branches in the middle of a load, and
 * it records what the list reports in `olaylar`. Tests plant failing, delayed or lost answers with
 * `s.araya`, then compare the rows on screen, the stored data in `s.depo` and the number of
 * requests in `s.istekler`. A planted answer serves one request, which is why a second attempt in
 * the same test can succeed.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { defineComponent, h, reactive } from 'vue'
import { hastaTaksitleri } from '../../../../server/payments/taksitKaydi'
import { ac, alan, bul, dinlen, girisYap, sayfaMetni, sunucuKur, tikla, yaz, type Sunucu } from '../../../../test/ekran'
import { sirala } from '../../../shared/liste/liste'
import BorcluListe from './BorcluListe.vue'
import type { RomOzet } from '../romOzet'
import type { Ilerleme, TahsilatListesi } from '../types'
import type { BorcluOzellikleri } from './useBorcluYukleme'

let s: Sunucu
beforeEach(() => void (s = sunucuKur()))

/** The list in a page that changes its month and branches, and notes what it reports. */
async function listeAc(kullanici: string, ek: Partial<BorcluOzellikleri> = {}) {
  await girisYap(kullanici, 1)
  // June 2026 in branch 1 with full rights is the default; `ek` comes last and overrides it.
  const props = reactive<BorcluOzellikleri>({ subeId: 1, ay: 6, yil: 2026, canEdit: true, canEditNow: true, ...ek })
  // Reports are kept in the order they arrive: the first entry belongs to the first load, `at(-1)`
  // to the latest.
  const olaylar = { data: [] as TahsilatListesi[], summary: [] as RomOzet[], progress: [] as Ilerleme[] }
  let liste: InstanceType<typeof BorcluListe> | undefined
  const sayfa = defineComponent({
    // The props are read inside the render function, so assigning to one of them renders the list
    // again with the new value.
    render: () =>
      h(BorcluListe, {
        ...props,
        // Keeps the mounted instance, through which tests call the methods it exposes, such as
        // `refresh` and `refreshHasta`.
        ref: (kurulan) => void (liste = kurulan as typeof liste),
        onData: (l) => olaylar.data.push(l),
        onSummary: (o) => olaylar.summary.push(o),
        onProgress: (i) => olaylar.progress.push(i),
      }),
  })
  await ac(sayfa)
  return { props, olaylar, liste: liste! }
}
/**
 * The names in the order shown, which lets one comparison check both filter and sorting.
 */
const satirlar = () =>
  [...document.querySelectorAll('.borclular [data-kayit]')].map((el) => el.querySelector('strong')!.textContent!.trim())
const satir = (ad: string) =>
  [...document.querySelectorAll<HTMLElement>('.borclular [data-kayit]')].find((el) => el.textContent!.includes(ad))!
/**
 * Searches for the button within one patient's row only, because labels such as "Ekle" recur from
 * row to row.
 */
async function bas(ad: string, metin: string) {
  const dugme = [...satir(ad).querySelectorAll('button')].find((b) => b.textContent!.includes(metin))!
  dugme.click()
  await dinlen()
}
/**
 * Counts all requests so far whose address contains the text. Tests compare it with an earlier
 * count or empty the log first.
 */
const sorulan = (yol: string) => s.istekler.filter((i) => i.includes(yol)).length

describe('the list', () => {
  it('narrows and sorts the month’s debtors, and tells the page its figures', async () => {
    const { olaylar } = await listeAc('mudur')
    const [veri] = olaylar.data
    // The expected first row is worked out from the data the list reported, so no name has to be
    // fixed here. Both columns are expected in descending order.
    const ilki = (alan: 'adSoyad' | 'toplamTedavi') => sirala(veri.hastalar, (k) => k[alan], 'azalan')[0].adSoyad
    expect(satirlar()[0]).toBe(ilki('toplamTedavi'))
    expect(olaylar.summary).toMatchObject([{ buAyOdenen: veri.buAyOdenen, hastaAdet: veri.hastalar.length }])
    expect(olaylar.progress.at(-1)).toEqual({ aktif: false, done: 0, total: 0 })

    await tikla('Hasta', 'th button')
    expect(satirlar()[0]).toBe(ilki('adSoyad'))
    await tikla('Kronik')
    // Typed in small letters, the name must still find HURİYE, whose dotted capital İ plain
    // lower-casing does not turn into a simple i.
    await yaz('Hasta ara', 'huriye')
    expect(satirlar()).toEqual(['HURİYE ÇINAR'])
    expect(sayfaMetni()).toContain('Toplam (1 hasta)')
    await yaz('Hasta ara', 'yok böyle biri')
    expect(sayfaMetni()).toContain('Filtreyle eşleşen hasta yok.')
    await tikla('Filtreleri temizle')
    expect(sayfaMetni()).toContain(`Toplam (${veri.hastalar.length} hasta)`)

    await tikla('İpek Işık')
    // The rows left must be as many as the doctor's own count says, and the other doctors must
    // still be on offer.
    expect(satirlar()).toHaveLength(veri.hekimListesi.find((d) => d.ad === 'İpek Işık')!.count)
    expect(bul('Şule Yıldırım')).toBeTruthy()
  })

  it('is narrowed by the follow-up unit’s tags, which hang on the filter row', async () => {
    const { olaylar } = await listeAc('htb_manager')
    const { adSoyad } = olaylar.data[0].hastalar[2]
    satir(adSoyad).querySelector<HTMLElement>('[aria-label="Etiket ekle/çıkar"]')!.click()
    await dinlen()
    await tikla('VIP', '[role=dialog] button')
    await tikla('Kapat', '[role=dialog] button')
    // The tag was given to one patient above, so filtering by it has to leave exactly that row.
    await tikla('🏷 Etiket', '[aria-haspopup=dialog]')
    await tikla('VIP', '[role=dialog] button')
    expect(satirlar()).toEqual([adSoyad])
    await tikla('temizle')
    expect(satirlar().length).toBeGreaterThan(10)
  })

  it('never shows one month’s debtors as another’s', async () => {
    const { props } = await listeAc('mudur')
    let gelsin = () => {}
    // May's answer is held back until `gelsin` is called. Meanwhile April is asked for and fails,
    // so May arrives when it is no longer wanted and must not fill the empty list.
    s.araya('borclu-liste', { bekle: new Promise<void>((coz) => (gelsin = coz)) })
    props.ay = 5
    await dinlen()
    expect(satirlar()).toEqual([])
    s.araya('borclu-liste', { durum: 500 })
    props.ay = 4
    await dinlen()
    gelsin()
    await dinlen()
    expect([satirlar(), sayfaMetni().includes('Borçlu liste alınamadı')]).toEqual([[], true])
    // A failed load must not be told as a month for which no list was made.
    expect(sayfaMetni()).not.toContain('Tahsilat Listesi Yok')
  })

  it('keeps its rows when only their refresh fails', async () => {
    const { liste } = await listeAc('mudur')
    // Unlike a change of month, a refresh that fails leaves rows that still belong to the month on
    // screen, so they stay with a warning.
    s.araya('borclu-liste', { kopuk: true })
    liste.refresh()
    await dinlen()
    expect(satirlar().length).toBeGreaterThan(10)
    expect(sayfaMetni()).toContain('Liste güncel değil: Borçlu liste alınamadı')
  })

  it('does not take promises that could not be loaded for none', async () => {
    s.araya('klinik/bitim/map', { durum: 500 })
    await listeAc('mudur')
    // A dash stands in place of the count: a zero would claim that nobody lacks a promise, and a
    // filter resting on unknown data has to be disabled.
    expect(bul<HTMLButtonElement>('Bitim sözü yok').textContent).toContain('—')
    expect(bul<HTMLButtonElement>('Bitim sözü yok').disabled).toBe(true)
  })
})

describe('merged branches', () => {
  const birlesik = { subeIds: [1, 2], canEdit: false, canEditNow: false }

  it('names a branch that does not answer, and asks only that one again', async () => {
    // The text matches only requests for branch 2, so branch 1 answers normally and its rows can
    // be shown.
    s.araya('borclu-liste?subeId=2', { durum: 500 })
    const { olaylar } = await listeAc('htb_manager', birlesik)
    expect(olaylar.data[0]).toMatchObject({ eksikSubeler: ['ŞŞL'] })
    expect(sayfaMetni()).toContain('Verisi alınamayan şube(ler): ŞŞL')
    const once = sorulan('borclu-liste')
    await tikla('Tekrar dene')
    // One request more, not two: the answer of branch 1 is remembered and only the missing one is
    // fetched.
    expect(sorulan('borclu-liste')).toBe(once + 1)
    expect(new Set(olaylar.data.at(-1)!.hastalar.map((h) => h.subeId))).toEqual(new Set([1, 2]))
    expect(sayfaMetni()).not.toContain('alınamayan')
  })

  it('keeps each branch’s figures of a patient whom both list', async () => {
    const [hasta] = s.depo.aylikListeler.find((l) => l.subeId === 1 && l.ay === 6)!.hastalar
    // The same patient record is put on the June lists of both branches, so `hastaId` alone no
    // longer identifies a row.
    s.depo.aylikListeler.find((l) => l.subeId === 2 && l.ay === 6)!.hastalar.push(hasta)
    const { olaylar, liste } = await listeAc('htb_manager', birlesik)
    const satirlari = () => olaylar.data.at(-1)!.hastalar.filter((h) => h.hastaId === hasta.hastaId)
    const once = satirlari()
    expect(once.map((h) => h.subeId)).toEqual([1, 2])
    // Reading the patient anew must put each branch's figures back into that branch's row;
    // matching by patient only would give both rows the same ones.
    await liste.refreshHasta(hasta.hastaId)
    await dinlen()
    expect(satirlari()).toEqual(once)
  })

  it('has not loaded when no branch answers', async () => {
    // With one branch missing the rest is still shown, but with none left there is nothing to show
    // and the load counts as failed.
    for (const id of birlesik.subeIds) s.araya(`borclu-liste?subeId=${id}`, { durum: 500 })
    await listeAc('htb_manager', birlesik)
    expect(sayfaMetni()).toContain('Borçlu liste alınamadı')
    expect(sayfaMetni()).not.toContain('Tahsilat Listesi Yok')
  })

  it('asks only for a branch that joins, after quick changes of the set', async () => {
    const { props, olaylar } = await listeAc('htb_manager', birlesik)
    const once = sorulan('borclu-liste')
    props.subeIds = [1, 2, 3]
    await dinlen()
    // The second change comes within the waiting time for merged branches, so the set with branch
    // 3 is never asked for. Branches 1 and 2 are remembered, which leaves a single request, for
    // branch 4.
    props.subeIds = [1, 2, 4]
    await vi.waitFor(() => expect(olaylar.data).toHaveLength(2), 3000)
    expect(sorulan('borclu-liste')).toBe(once + 1)
    await dinlen()
    expect(sayfaMetni()).toContain('oluşturulmamış şube(ler): Dent Çınar')
  })
})

describe('an instalment', () => {
  it('is added once though its answer gets lost; only the patient’s row is read anew', async () => {
    const { olaylar } = await listeAc('mudur')
    // A patient with debt and no planned instalment, so that the form can offer the whole debt as
    // the amount.
    const plansiz = olaylar.data[0].hastalar.find((k) => k.kalanBorc > 1 && !k.tumPlanlanmisKalan)!
    const taksitler = () => hastaTaksitleri(s.depo, plansiz.hastaId).filter((t) => t.tarih === '2026-06-15')
    await bas(plansiz.adSoyad, 'Ekle')
    expect([alan('Tarih').value, alan('Miktar').value]).toEqual(['2026-06-15', String(plansiz.kalanBorc)])
    await yaz('Miktar', '0')
    expect(bul<HTMLButtonElement>('Ekle', '[type=submit]').disabled).toBe(true)
    await yaz('Miktar', String(plansiz.kalanBorc))
    // The connection breaks on the answer only: the server has already stored the instalment when
    // the page sees a failure. A repeated attempt must therefore not store a second one.
    s.araya('planlanan-odeme-ekle', { kopuk: 'yanit' })
    // Empties the request log, so the counts below cover only what saving causes.
    s.istekler.length = 0
    bul('Ekle', '[type=submit]').click()
    // A second click before the first has settled must not add another instalment either.
    bul('Ekle', '[type=submit]').click()
    await dinlen()
    expect(sayfaMetni()).toContain('Plan satırı eklendi')
    expect(taksitler()).toMatchObject([{ miktar: plansiz.kalanBorc, odemeTipi: 1 }])
    // One request for the row and one for the summary.
    expect([sorulan('borclu-liste'), sorulan('tahsilat/ozet')]).toEqual([1, 1])
    expect(satir(plansiz.adSoyad).textContent).toMatch(/15\.06 [\d.]+K\s+Ara/)

    // The whole debt is now planned, so there is nothing left to plan and the form gives way to a
    // message.
    await bas(plansiz.adSoyad, 'Ekle')
    expect(sayfaMetni()).toContain('Plan Zaten Dolu')
  })

  it('stays open with what was typed when it is refused, and while its question is answered', async () => {
    await listeAc('mudur')
    await bas('CAFER TOK', '24.06')
    await yaz('Açıklama', 'Ay sonunda')
    // The refusal must leave the form open with its text, so that the next click on save can send
    // the same words again.
    s.araya('/guncelle', { durum: 409, metin: 'Bu satır kapanmış' })
    await tikla('Kaydet')
    expect([sayfaMetni().includes('Bu satır kapanmış'), alan('Açıklama').value]).toEqual([true, 'Ay sonunda'])
    await tikla('Kaydet')
    expect(hastaTaksitleri(s.depo, 1806)[0].aciklama).toBe('Ay sonunda')

    await bas('CAFER TOK', '24.06')
    await tikla('Sil')
    expect(sayfaMetni()).toContain('24.06.2026 tarihli 59.750 ₺ satırı silinecek.')
    // A real press begins with this event, which a bare click does not send. The question lies
    // outside the form, and pressing there must not close the form as a click elsewhere might.
    bul('Vazgec').dispatchEvent(new Event('pointerdown', { bubbles: true }))
    await tikla('Vazgec')
    expect(alan('Açıklama').value).toBe('Ay sonunda')
    await tikla('Sil')
    await tikla('Tamam')
    expect(hastaTaksitleri(s.depo, 1806)).toEqual([])
    expect(satir('CAFER TOK').textContent).toContain('PLANSIZ')
  })

  it('is closed to whoever may not change it', async () => {
    await listeAc('sekreter', { canEditNow: false })
    expect(sayfaMetni()).not.toContain('+ Ekle')
    // The instalment can still be pressed, but it answers with the reason instead of the form.
    await bas('CAFER TOK', '24.06')
    expect(sayfaMetni()).toContain('Düzenleme kilidi kapalı')
    expect(sayfaMetni()).not.toContain('Plan Düzenle')
  })
})

describe('a month without a list', () => {
  it('shows whom it would hold, and is made once', async () => {
    await listeAc('mudur', { subeId: 4 })
    expect(sayfaMetni()).toContain('Haziran 2026 ayı için henüz aylık tahsilat listesi oluşturulmamış.')
    await tikla('Aktif Borçlu Hastaları Görüntüle')
    expect(sayfaMetni()).toMatch(/Toplam \([1-9]\d* hasta\)/)
    // A null return is what the browser gives when it blocks the new window.
    vi.spyOn(window, 'open').mockReturnValue(null)
    await tikla('Yazıcı / PDF')
    expect(sayfaMetni()).toContain('Pop-up engellendi')
    s.araya('ay-listesi-olustur', { kopuk: 'yanit' })
    await tikla('Aylık Liste Oluştur')
    await tikla('Tamam')
    expect(satirlar().length).toBeGreaterThan(0)
    // The list was made although its answer was lost, so the repeated attempt has to end with that
    // one list and without an error message.
    expect(s.depo.aylikListeler.filter((l) => l.subeId === 4)).toHaveLength(1)
    expect(sayfaMetni()).not.toContain('oluşturulamadı')
  })

  it('is made for the branch that it was asked for, also when another one is on the screen by the second attempt', async () => {
    const { props } = await listeAc('mudur', { subeId: 4 })
    const once = s.depo.aylikListeler.length
    let birak = () => {}
    // The first attempt is held and then fails, and the page moves to branch 1 in between. The
    // repeat has to keep the branch it started with instead of reading the current props.
    s.araya('ay-listesi-olustur', { kopuk: true, bekle: new Promise<void>((coz) => (birak = coz)) })
    await tikla('Aylık Liste Oluştur')
    await tikla('Tamam')
    props.subeId = 1
    birak()
    await dinlen()
    expect(s.depo.aylikListeler.slice(once).map((l) => l.subeId)).toEqual([4])
  })

  // Branch 1 has a list for June, so a missing one in July is merely the turn of the month; branch
  // 4 has none to go by.
  it.each([
    [4, 'before the branch’s first one', true],
    [1, 'at the turn of a month', false],
  ])('of branch %d, %s: old plans can be cleared is %s', async (subeId, _, temizlenir) => {
    // Not every server tells whether there ever was a list.
    s.yalin = temizlenir
    await listeAc('mudur', { subeId, ay: 7, isMudur: true })
    expect(sayfaMetni()).toContain('Bu Ay İçin Tahsilat Listesi Yok')
    expect(sayfaMetni().includes('Eski Plan Verilerini Temizle')).toBe(temizlenir)
  })

  it('has old plans cleared only for a branch that had no list either in this month or in the last', async () => {
    await listeAc('mudur', { subeId: 4, ay: 7, isMudur: true })
    // Returns how many clearing requests have been sent in the whole test, so 0 means that the
    // page stopped before sending one.
    const temizle = async () => {
      await tikla('Eski Plan Verilerini Temizle')
      await tikla('Tamam')
      return sorulan('eski-planlari-temizle')
    }
    const [liste] = s.depo.aylikListeler.filter((l) => l.subeId === 1 && l.ay === 6)
    // The list of May appears only after the page has loaded. Clearing is refused all the same, so
    // the page must look for lists again at that moment and not rely on what it knew.
    s.depo.aylikListeler.push({ ...liste, subeId: 4, ay: 5 })
    expect(await temizle()).toBe(0)
    expect(sayfaMetni()).toContain('Şubenin tahsilat listesi var; planları artık topluca temizlenemez')
    s.depo.aylikListeler.pop()
    // If that look fails, nothing is known about earlier lists and the plans must stay untouched.
    s.araya('borclu-liste', { kopuk: true })
    expect(await temizle()).toBe(0)
    expect(sayfaMetni()).toContain('Liste okunamadığı için işlem yapılmadı')
    expect(await temizle()).toBe(1)
    expect(sayfaMetni()).toMatch(/\d+ eski plan satırı temizlendi/)
  })

  it.each([
    ['doktor', true, 'sekreter/müdür tarafındadır'],
    ['denetim', false, 'Yetkili kullanıcı (sekreter/müdür) bu listeyi oluşturmalı.'],
  ])('tells %s who can make it', async (kullanici, canEdit, metin) => {
    // Neither user may make the list: the doctor is told so even with `canEdit` set, and the
    // button is missing for both.
    await listeAc(kullanici, { ay: 1, canEdit })
    expect(sayfaMetni()).toContain(metin)
    expect(sayfaMetni()).not.toContain('Aylık Liste Oluştur')
  })
})
