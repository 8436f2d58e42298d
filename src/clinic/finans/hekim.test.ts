/*
 * Checks the two pages on which doctors see their own money: expenses and entitlement. The
 * entitlement test replaces payments and implants in the fake server's store with a few rows, so
 * that the expected totals can be worked out by hand.
 */
import { beforeEach, expect, it } from 'vitest'
import { girisYap, sayfaAc, sayfaMetni, sunucuKur, tikla, yaz, type Sunucu } from '../../../test/ekran'

let s: Sunucu
// `void` keeps the server from becoming the hook's return value, where Vitest looks for a cleanup
// function.
beforeEach(() => void (s = sunucuKur()))

it('shows a doctor the own expenses, and tells an empty period from a failed load', async () => {
  await girisYap('doktor')
  await sayfaAc('/klinik/hekim-giderler')
  expect(sayfaMetni()).toMatch(/Toplam Gider₺[1-9]/)
  await yaz('Gider Türü filtresi', 'yok böyle tür')
  // A filter without a match has its own wording and a total of zero, unlike a period without
  // expenses.
  expect(sayfaMetni()).toContain('Filtrelenmiş Toplam₺0')
  expect(sayfaMetni()).toContain('Filtreyle eşleşen kayıt yok.')

  s.araya('hekim-gider/list', { durum: 500 })
  await tikla('Geçen Ay')
  expect(sayfaMetni()).toContain('Gider listesi yüklenemedi.')
  expect(sayfaMetni()).not.toMatch(/Bu aralıkta gider yok|Toplam Gider/)
  // Emptied before the retry, so that the same page passes from a failure to a truly empty period.
  s.depo.giderler = []
  await tikla('Tekrar dene')
  expect(sayfaMetni()).toContain('Bu aralıkta gider yok')
})

it('shows what a doctor has earned, by the method of the agreement', async () => {
  s.depo.hekimAnlasmalari.find((a) => a.doktorId === 11)!.ciroYuzde = 25
  const tur = s.depo.giderTurler.find((t) => t.doktorId === 11)!
  const atama = s.depo.giderTurSubeler.find((a) => a.giderTurId === tur.id && a.subeId === 1)!
  // The method hangs on the doctor's assignment to branch 1, while the percentage stands in the
  // agreement.
  atama.hakedisYontemi = 2
  // Anything left from the initial data would change the totals below.
  Object.assign(s.depo, { odemeler: [], implantEslesmeler: [] })
  const odeme = {
    hastaId: 1001,
    odemeTarihi: '2026-06-10',
    doktorId: 11,
    kesintiMiktar: 0,
    odemeTurId: 1,
    taksitSayisi: null,
    aciklama: '',
    odemePlaniDetayId: null,
    blokajda: false,
    blokeCozulmeTarihi: null,
  }
  s.depo.odemeler.push(
    { ...odeme, id: 1, miktar: 10_000, tedaviTip: 2 },
    { ...odeme, id: 2, miktar: 30_000, tedaviTip: 1 },
    { ...odeme, id: 3, miktar: 4_000, tedaviTip: 3 },
  )
  // The doctor's patient, another surgeon; and the other way round.
  const implant = {
    hastaId: 1001,
    tedaviId: null,
    tarih: '2026-06-10',
    aciklama: '',
    durum: 'O' as const,
    multiUnitId: null,
  }
  const [a, b, c] = s.depo.implantStok
  s.depo.implantEslesmeler.push(
    { ...implant, id: 4, implantId: a.id, disNo: '11', doktorId: 12, baglayanHekimId: 11 },
    { ...implant, id: 5, implantId: b.id, disNo: '12', doktorId: 12, baglayanHekimId: 11 },
    { ...implant, id: 6, implantId: c.id, disNo: '13', doktorId: 11, baglayanHekimId: 13 },
  )
  // Doctor 11 owes for the two implants placed by 12 and earns on the one placed for 13: 10,000 +
  // 1,500 − 2 × 1,500 = 8,500. The 4,000 of the third payment stay out.
  await girisYap('doktor')
  await sayfaAc('/klinik/hekim-hakedis')
  // 25 % of 40.000, and a fee of 1.500 for one implant against two.
  expect(sayfaMetni()).toMatch(/Yeni Yöntem1\. Toplam Hakediş .* \+ 10 − 5₺8\.500/)
  expect(sayfaMetni()).toContain('Eşleştirilen İmplantlar 2 adet')

  // The old method takes 25 % of all 44,000, which is 11,000, with no implant fees in it.
  atama.hakedisYontemi = 1
  await tikla('Getir')
  // Orthodontics count too.
  expect(sayfaMetni()).toMatch(/Eski YöntemToplam Hakediş ?₺11\.000/)
})

it.each(['hekim-giderler', 'hekim-hakedis'])('keeps %s to doctors', async (yol) => {
  await girisYap('mudur')
  await sayfaAc(`/klinik/${yol}`)
  expect(sayfaMetni()).toContain('sayfasına yalnızca Hekim rolündeki kullanıcılar erişebilir.')
})
