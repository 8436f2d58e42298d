/*
 * Checks how implants are matched to a patient's teeth, paired with abutments and listed for the
 * branch, by working the rendered screens against a simulated server. Each test starts with a
 * fresh server in `s`, takes suitable records from its store, logs in, and then compares the page
 * text with what the store holds afterwards. Failures are set up with `araya` before the step that
 * sends the request. Two tests call the helper functions directly, without a screen.
 */
import { beforeEach, describe, expect, it } from 'vitest'
import {
  ac,
  alan,
  ara,
  bul,
  dinlen,
  girisYap,
  sayfaAc,
  sayfaMetni,
  sunucuKur,
  tikla,
  yaz,
  type Sunucu,
} from '../../../test/ekran'
import type { ImplantHasta, TakilanImplant } from '../types'
import HastaImplantEslestir from './HastaImplantEslestir.vue'
import HastaMultiEslestir from './HastaMultiEslestir.vue'
import { hekimSayilari, implantDisBilgisi } from './implant'

/**
 * The helpers below read this when they are called, so they must run inside a test, after
 * beforeEach has filled it.
 */
let s: Sunucu
beforeEach(() => (s = sunucuKur()))

/** A patient with planned implants, of which one is waiting for approval and one has none yet. */
function hastaBul() {
  // Looks the records up by their properties, so no tooth or patient number is fixed here. A tooth
  // with a match of any status counts as taken, which makes the planned tooth one that has never
  // had an implant.
  const { implantEslesmeler, tedaviler, tedaviTurler } = s.depo
  const turler = tedaviTurler.filter((t) => t.groupTip === 1).map((t) => t.id)
  for (const bekleyen of implantEslesmeler.filter((e) => e.durum === 'A' && e.tedaviId && e.hastaId < 2000)) {
    const dolu = implantEslesmeler.filter((e) => e.hastaId === bekleyen.hastaId).map((e) => e.disNo)
    const planli = tedaviler.find(
      (t) => t.hastaId === bekleyen.hastaId && turler.includes(t.tedaviTurId) && !dolu.includes(t.disNo),
    )
    if (planli) return { hastaId: bekleyen.hastaId, bekleyen, planli }
  }
  // Without this, changed sample data would show up as a puzzling failure later in a test.
  throw new Error('no such patient')
}
const implantTab = (hastaId: number) => ac(HastaImplantEslestir, { hastaId, hasta: {} })
/**
 * The first row that contains the text wins, so the text has to be distinctive among the rows
 * shown.
 */
const satir = (metin: string) => {
  const tr = [...document.querySelectorAll('tbody tr')].find((el) => el.textContent.includes(metin))
  if (!tr) throw new Error(`no row with ${metin}`)
  return tr
}
/**
 * Gives undefined when there is no such button, so that a test can also check for its absence.
 */
const dugme = (kap: Element, ad: string) => [...kap.querySelectorAll('button')].find((b) => b.textContent.includes(ad))
/**
 * The event bubbles, so it also reaches a listener placed on an element around the tooth.
 */
const disiTikla = async (no: string) => {
  document.querySelector(`[data-dis="${no}"]`)!.dispatchEvent(new MouseEvent('click', { bubbles: true }))
  await dinlen()
}
async function seriAra(metin: string) {
  alan('Implant Seri No').focus()
  await ara('Implant Seri No', metin)
}
/**
 * An implant of branch 1 that no match refers to, whatever the status of that match.
 */
const stokta = () =>
  s.depo.implantStok.find((i) => i.subeId === 1 && !s.depo.implantEslesmeler.some((e) => e.implantId === i.id))!

describe('matching tab', () => {
  it('puts an implant found by its serial number into a planned tooth', async () => {
    const { hastaId, planli } = hastaBul()
    await girisYap('mudur', 1)
    await implantTab(hastaId)
    await tikla('İmplant Ekle')
    const ekle = bul<HTMLButtonElement>('Dişe İmplant Ekle')
    const implant = stokta()
    // The first character is left out, so the search has to find a serial number by a later part
    // of it.
    await seriAra(implant.seriNo.slice(1))
    await tikla(implant.seriNo, '[role=option]')
    expect(sayfaMetni()).toContain('Şube: Velmer Kadıköy')
    // Choosing the implant is not enough: the button waits for the surgeon as well.
    expect(ekle.disabled).toBe(true)
    await yaz('Cerrah Hekim *', '12')
    expect(ekle.disabled).toBe(false)
    // One more letter is another implant.
    await seriAra(`${implant.seriNo}X`)
    expect(ekle.disabled).toBe(true)
    expect(sayfaMetni()).toContain('Sonuç yok')
    await seriAra(implant.seriNo)
    await tikla(implant.seriNo, '[role=option]')

    const once = s.depo.implantEslesmeler.length
    // Stored, though the connection broke before the answer.
    s.araya('implant/ekle', { kopuk: 'yanit' })
    // Two presses without a pause between them, so the second comes before any answer. Together
    // with the broken connection this tests that one match is stored: the array compared below has
    // a single element, and toMatchObject also checks the length.
    ekle.click()
    ekle.click()
    await dinlen()
    expect(sayfaMetni()).toContain('Implant başarıyla eklendi.')
    expect(s.depo.implantEslesmeler.slice(once)).toMatchObject([
      {
        implantId: implant.id,
        tedaviId: planli.id,
        disNo: planli.disNo,
        doktorId: 12,
        tarih: '2026-06-15',
        durum: 'A',
      },
    ])
    expect(satir(implant.seriNo).textContent).toContain('Onay Bekliyor')
    expect(satir(planli.disNo).textContent).toContain('✓ Takılı')
  })

  it('offers no tooth while it is not known what stands there', async () => {
    const { hastaId, bekleyen } = hastaBul()
    await girisYap('mudur', 1)
    // The list fails on the first load. The tab must then report the failure and not claim that no
    // implant was placed.
    s.araya('implant/takilanlar', { durum: 500 })
    await implantTab(hastaId)
    expect(sayfaMetni()).toContain('Takılan implantlar yüklenemedi')
    expect(sayfaMetni()).not.toContain('Henüz implant takılmamış.')
    // Set up again so that a read started by pressing the tooth fails too. Only after the retry is
    // the tooth known to be occupied.
    s.araya('implant/takilanlar', { durum: 500 })
    await disiTikla(bekleyen.disNo)
    expect(sayfaMetni()).not.toContain('Dişe İmplant Ekle')
    await tikla('Tekrar dene')
    await disiTikla(bekleyen.disNo)
    expect(sayfaMetni()).toContain('zaten implant takılı')
  })

  it('opens from the chart: without a plan too, but not for an occupied tooth', async () => {
    const { hastaId, bekleyen } = hastaBul()
    await girisYap('htb_user', 1)
    await implantTab(hastaId)
    // This user gets no add button, so pressing a tooth in the chart is the way in.
    expect(sayfaMetni()).not.toContain('İmplant Ekle')
    await disiTikla(bekleyen.disNo)
    expect(sayfaMetni()).toContain(`${bekleyen.disNo} no'lu dişte zaten implant takılı.`)
    expect(sayfaMetni()).not.toContain('Dişe İmplant Ekle')
    await disiTikla('31')
    expect(sayfaMetni()).toContain('(Tedavi planı yok — serbest ekleme)')
    // Tooth 31 has no plan to take a doctor from, so the field still stands at its prompt.
    expect(alan<HTMLSelectElement>('Bağlayan Hekim *').selectedOptions[0].text).toBe('Bağlayan hekim seçiniz')
  })

  it('approves after a question, and marks a failure that frees the tooth', async () => {
    const { hastaId, bekleyen } = hastaBul()
    const { seriNo } = s.depo.implantStok.find((i) => i.id === bekleyen.implantId)!
    await girisYap('mudur', 1)
    await implantTab(hastaId)
    // Presses a button in the implant's row and answers the question that follows. The row is
    // looked up anew each time, since it may have been redrawn.
    const bas = async (ad: string, cevap: string) => {
      dugme(satir(seriNo), ad)!.click()
      await dinlen()
      await tikla(cevap)
    }
    // Declining must leave the stored match waiting.
    await bas('Onayla', 'Vazgec')
    expect(bekleyen.durum).toBe('A')
    s.araya('/onayla', { durum: 500 })
    await bas('Onayla', 'Tamam')
    expect(sayfaMetni()).toContain('Onaylama başarısız')
    await bas('Onayla', 'Tamam')
    expect(sayfaMetni()).toContain('Eşleştirme onaylandı.')
    // Once approved, the match can no longer be removed, only marked as failed.
    expect(dugme(satir(seriNo), 'Kaldır')).toBeUndefined()
    await bas('Fail', 'Tamam')
    expect(satir(seriNo).querySelectorAll('button')).toHaveLength(0)
    // takiliMi counts only 'A' and 'O' as placed, so after the failure the same tooth is offered
    // again.
    await disiTikla(bekleyen.disNo)
    expect(sayfaMetni()).toContain('Dişe İmplant Ekle')
  })

  it('reads the lists again when it is shown again', async () => {
    const { hastaId, bekleyen } = hastaBul()
    await girisYap('mudur', 1)
    await sayfaAc(`/klinik/hasta/${hastaId}`)
    await tikla('İmplant', '[role=tab]')
    expect(s.istekler.filter((i) => i.endsWith('/implant/takilanlar'))).toHaveLength(1)
    await tikla('Foto', '[role=tab]')
    // Changed in the store behind the page's back: the new status can only appear if returning to
    // the tab reads the list again.
    bekleyen.durum = 'O'
    await tikla('İmplant', '[role=tab]')
    expect(satir(s.depo.implantStok.find((i) => i.id === bekleyen.implantId)!.seriNo).textContent).toContain(
      'Onaylandı',
    )
  })

  it('draws planned teeth by their count and settles those with an implant', () => {
    const plan = (disNo: string | null) => ({ disNo }) as never
    // Tooth 11 is planned twice and counts 2. Tooth 12 has a placed implant, so its plan drops to
    // 0. On 13 the implant failed, so the plan still counts 1. Tooth numbers come both as number
    // and as string.
    const bilgi = implantDisBilgisi([plan('11'), plan('11'), plan('12'), plan('13'), plan(null)], [
      { disNo: 12, durum: 'A' },
      { disNo: '13', durum: 'FAIL' },
    ] as unknown as ImplantHasta[])
    expect(bilgi).toMatchObject({
      11: { count: 2, types: ['implant'], implantVar: false },
      12: { count: 0, implantVar: true, saved: true },
      13: { count: 1, implantVar: false },
    })
    // toMatchObject would overlook an extra entry, so this shows that the plan without a tooth
    // made none.
    expect(Object.keys(bilgi)).toHaveLength(3)
  })
})

it('pairs an abutment with an implant that has none', async () => {
  const { implantEslesmeler, implantStok, multiUnitStok } = s.depo
  const seri = (e: { implantId: number }) => implantStok.find((i) => i.id === e.implantId)!.seriNo
  const dolu = implantEslesmeler.find((e) => e.multiUnitId && e.hastaId < 2000)!
  // A second implant of the same patient, still without an abutment and not failed.
  const bos = implantEslesmeler.find((e) => e.hastaId === dolu.hastaId && !e.multiUnitId && e.durum !== 'F')!
  await girisYap('doktor', 1)
  await ac(HastaMultiEslestir, { hastaId: dolu.hastaId, hasta: {} })
  const satiraBas = async (metin: string) => {
    satir(metin).dispatchEvent(new MouseEvent('click', { bubbles: true }))
    await dinlen()
  }
  const multi = multiUnitStok.filter((m) => m.subeId === 1).at(-1)!

  // The free implant is chosen first and the occupied one pressed after it. The refusal must not
  // replace the choice, which the question and the stored pair confirm further down.
  await satiraBas(seri(bos))
  await satiraBas(seri(dolu))
  expect(sayfaMetni()).toContain('Bu implanta multi unit zaten eşleştirilmiş.')
  await satiraBas(multi.seriNo)
  // Hidden by the filter, the abutment stays chosen.
  await yaz('Multi unit filtresi', 'olmayan')
  expect(sayfaMetni()).toContain('Stokta multi unit yok.')
  await tikla('Eşleştir')
  expect(sayfaMetni()).toContain(`${bos.disNo} nolu dişe ${multi.seriNo} seri nolu`)
  await tikla('Tamam')
  expect(sayfaMetni()).toContain('Multi Unit başarıyla eşleştirildi.')
  expect(bos.multiUnitId).toBe(multi.id)
  expect(satir(seri(bos)).textContent).toContain(multi.seriNo)
  // The choice is cleared after pairing, so the next abutment can't go to the same implant by
  // mistake.
  expect(alan('Seçilen İmplant').value).toBe('')
})

describe('branch list', () => {
  // Rows hidden from assistive technology hold no match and would spoil the counts.
  const satirlar = () => [...document.querySelectorAll('tbody tr:not([aria-hidden])')]

  it('counts, filters by chip and text, and sorts', async () => {
    await girisYap('sekreter')
    await sayfaAc('/klinik/implant')
    const toplam = satirlar().length
    expect(toplam).toBeGreaterThan(3)
    expect(sayfaMetni()).toContain(`${toplam} / ${toplam} satır`)
    expect(sayfaMetni()).not.toContain('İşlem')
    await tikla('Tarih')
    // Turns day.month.year into year,month,day, so that comparing the strings as text puts them in
    // order of time.
    const gunler = satirlar().map((tr) => tr.children[1].textContent!.split('.').reverse().join())
    expect(gunler).toEqual([...gunler].sort())

    const cip = bul('Filtrelemek için tıklayın')
    // The chip shows a name followed by its count, as in "Ilgın 2"; the filter receives the name
    // alone.
    const ad = cip.textContent!.replace(/\s*\d+\s*$/, '').trim()
    cip.click()
    await dinlen()
    expect(alan('Bağlayan Hekim filtresi').value).toBe(ad)
    expect(satirlar().every((tr) => tr.children[4].textContent === ad)).toBe(true)
    await tikla('Bağlayan hekim filtresini temizle')
    await yaz('Hasta filtresi', 'böyle biri yok')
    expect(sayfaMetni()).toContain('Filtreyle eşleşen kayıt yok.')
    expect(sayfaMetni()).toContain(`0 / ${toplam} satır`)
  })

  it('tells an empty period from a failed load', async () => {
    // Emptied before the page opens, so that the successful second load really finds nothing.
    s.depo.implantEslesmeler = []
    await girisYap('sekreter')
    s.araya('takilan-list', { durum: 500 })
    await sayfaAc('/klinik/implant')
    expect(sayfaMetni()).toContain('Liste yüklenemedi.')
    await tikla('Getir')
    expect(sayfaMetni()).toContain('Bu aralıkta takılan implant yok')
  })

  it('lets the manager correct a match in place', async () => {
    await girisYap('mudur', 1)
    await sayfaAc('/klinik/implant')
    const seriNo = satirlar()[0].children[6].textContent!
    // Goes from the serial number in the row to the implant's id and from there to its match, the
    // object the later checks look at.
    const eslesme = s.depo.implantEslesmeler.find(
      (e) => e.implantId === s.depo.implantStok.find((i) => i.seriNo === seriNo)!.id,
    )!
    dugme(satirlar()[0], 'Düzenle')!.click()
    await dinlen()
    // Blanks alone count as empty and disable the button, while 99 passes that check and is
    // refused on saving.
    await yaz('Diş No *', '  ')
    expect(bul<HTMLButtonElement>('Kaydet').disabled).toBe(true)
    await yaz('Diş No *', '99')
    await tikla('Kaydet')
    expect(sayfaMetni()).toContain('Geçerli bir diş numarası giriniz')
    await yaz('Diş No *', ' 38 ')
    await yaz('Cerrah Hekim', '13')
    await tikla('Kaydet')
    // The number is stored without its blanks, and the match no longer points to a planned
    // treatment.
    expect(eslesme).toMatchObject({ disNo: '38', doktorId: 13, tedaviId: null })
    expect(sayfaMetni()).toContain('Eşleştirme güncellendi.')
    expect(satir(seriNo).textContent).toContain('Şule Yıldırım')
  })

  it('orders the doctors by count, then by the alphabet', () => {
    // Ilgın and İpek both count 2, and the Turkish alphabet puts the dotless letter first. The
    // other three count 1 each, and the empty name appears under its placeholder.
    const adlar = ['Ilgın', 'İpek', '', 'Çağrı', 'İpek', 'Ilgın', 'Zeki'].map((doktorAdSoyad) => ({ doktorAdSoyad }))
    expect(hekimSayilari(adlar as TakilanImplant[], 'doktorAdSoyad').map((h) => `${h.ad} ${h.sayi}`)).toEqual([
      'Ilgın 2',
      'İpek 2',
      '— belirtilmemiş — 1',
      'Çağrı 1',
      'Zeki 1',
    ])
  })
})
