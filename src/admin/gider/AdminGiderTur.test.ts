/*
 * Checks the page for expense types, which keeps several ledgers under tabs, together with the
 * helpers that turn its form into a request and read a record back. Every test gets a new store
 * and signs in as `admin`. Requests can be delayed or refused through `s.araya`, which is how late
 * answers and failed saves are produced.
 */
import { beforeEach, expect, it } from 'vitest'
import { ac, alan, girisYap, istemci, sayfaMetni, sec, sunucuKur, tikla, yaz, type Sunucu } from '../../../test/ekran'
import AdminGiderTur from './AdminGiderTur.vue'
import { giderFormu, giderGovdesi, hesapAdi, hesapNosu, KAPSAM_KODLARI } from './kapsam'
import type { GiderTur } from './types'

let s: Sunucu
beforeEach(async () => {
  s = sunucuKur()
  await girisYap('admin')
})
const SIL = '[role=alertdialog] button, [role=dialog] button'
const satirlar = () => document.querySelectorAll('tbody tr').length

it.each(KAPSAM_KODLARI)('a type of the ledger %s is stored whole and read back', async (kapsam) => {
  const yol = `/api/v2/admin/gider/${kapsam}`
  // One form holds the fields of every ledger; `giderGovdesi` picks those that belong to `kapsam`.
  // The blanks around the name must be gone when it is read back.
  const form = { ...giderFormu(), ad: ' Yeni Tür ', tip: 2, hesapAd: 'Ali Can', hesapNo: 'TR12', resmi: '2' as const }
  await istemci.post(`${yol}/ekle`, giderGovdesi(kapsam, { ...form, isGelir: true, genelmi: 'H' }))
  const kayit = (await istemci.get<GiderTur[]>(`${yol}/list`)).data.at(-1)!
  expect(kayit).toMatchObject({ ad: 'Yeni Tür', resmi: '2', sabitMiktar: 0 })
  expect([hesapAdi(kayit), hesapNosu(kayit)]).toEqual(['Ali Can', 'TR12'])
  // The branch ledger stores whether a type is general, the others whether it is income.
  expect(kapsam === 'sube' ? kayit.genelmi : kayit.isGelir).toBe(kapsam === 'sube' ? 'H' : true)
})

it('a late list of one ledger never stands under another, and a tab begins without filters', async () => {
  await ac(AdminGiderTur)
  await yaz('Ad ara', 'Kira')
  expect(satirlar()).toBe(1)
  let birak = () => {}
  // Holds back the lab list until `birak` is called. The promise runs its function at once, so
  // `birak` is already the real release when it is needed.
  s.araya('/gider/lab/list', { bekle: new Promise<void>((coz) => (birak = coz)) })
  await tikla('Lab Gider Türü', '[role=tab]')
  // While the list is still on its way, the page must not claim that there are no records.
  expect(sayfaMetni()).not.toContain('Kayıt bulunamadı')
  await tikla('Depo Gider Türü', '[role=tab]')
  // The lab list arrives when another tab is already chosen, and its rows must not appear there.
  birak()
  await tikla('Depo Gider Türü', '[role=tab]')
  expect(alan('Ad ara').value).toBe('')
  expect(sayfaMetni()).toContain('Medikal Tedarikçi')
  expect(sayfaMetni()).not.toContain('Hammadde')
})

it('a new payee is paid where the type is assigned; a refused method goes back to the stored one', async () => {
  await ac(AdminGiderTur)
  await tikla('+ Yeni Şube Gider Türü')
  await yaz('Ad', 'Ayşe Usta')
  await sec('Tip *', 'PERSONEL')
  await sec('Genel mi?', 'Hayır')
  await tikla('Kaydet')
  const tur = s.depo.giderTurler.at(-1)!
  expect(tur).toMatchObject({ ad: 'Ayşe Usta', tip: 9, genel: false })

  await yaz('Ad ara', 'Ayşe Usta')
  await tikla('Şube Atamaları')
  await sec('Şube', 'Velmer Kadıköy')
  await tikla('+ Şube Ekle')
  // A new assignment begins with method -1, the value that the select must fall back to below.
  expect(s.depo.giderTurSubeler.at(-1)).toMatchObject({ giderTurId: tur.id, subeId: 1, hakedisYontemi: -1 })
  expect(document.querySelector('tbody')!.textContent).toMatch(/HAYIR\s*1/)

  const kutu = alan<HTMLSelectElement>('Velmer Kadıköy hakediş yöntemi')
  s.araya('/guncelle', { durum: 400, metin: 'Olmaz.' })
  await sec('Velmer Kadıköy hakediş yöntemi', 'İMPLANT YÜZDESİ HARİÇ')
  expect(sayfaMetni()).toContain('Olmaz.')
  // The same element is looked at after the refusal: it has to show the stored method again, not
  // the one just picked.
  expect(kutu.value).toBe('-1')
  await sec('Velmer Kadıköy hakediş yöntemi', 'İMPLANT YÜZDESİ DAHİL')
  expect(s.depo.giderTurSubeler.at(-1)!.hakedisYontemi).toBe(2)

  const { data } = await istemci.get<{ ad: string }[]>('/api/v2/admin/gider/sube/list')
  // Being assigned to a branch must not make the type appear twice in the list.
  expect(data.filter((t) => t.ad === 'Ayşe Usta')).toHaveLength(1)
  await girisYap('mudur')
  s.yalin = false
  const kisiler = await istemci.get('/api/v2/klinik/finans/gider-tur-sube?subeId=1')
  expect(kisiler.data).toContainEqual({ id: tur.id, ad: 'Ayşe Usta', hekim: false })
})

it('what money was booked to can not be deleted', async () => {
  await ac(AdminGiderTur)
  await yaz('Ad ara', 'Kira')
  await tikla('Sil', 'tbody button')
  // The first click opens the question, this one confirms it, so the refusal comes from the
  // server.
  await tikla('Sil', SIL)
  expect(sayfaMetni()).toContain('Bu türle kaydedilmiş giderler var; silinemez.')
  expect(s.depo.giderTurler.some((t) => t.ad === 'Kira')).toBe(true)
})
