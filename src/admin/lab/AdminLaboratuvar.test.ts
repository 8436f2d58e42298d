/*
 * Tests the laboratory administration by its labels and checks the results in s.depo. The first
 * test follows one price through saving, refusal and a conflict; the second takes a kind of work
 * from creation over pricing to deletion. Steps build on each other, so their order matters.
 */
import { beforeEach, expect, it } from 'vitest'
import {
  ac,
  alan,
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
import type { LabIslemTip } from '../../lab/types'
import AdminLaboratuvar from './AdminLaboratuvar.vue'

let s: Sunucu
beforeEach(async () => {
  s = sunucuKur()
  await girisYap('admin')
  await ac(AdminLaboratuvar)
})
const KUTU = 'Velmer Lab Merkez Gece Plağı fiyatı'
async function fiyatYaz(deger: string) {
  await yaz(KUTU, deger)
  // Typing alone sends nothing; leaving the box does.
  alan(KUTU).dispatchEvent(new Event('blur'))
  await dinlen()
}
const fiyati = () => s.depo.labFiyatlar.find((f) => f.labSubeId === 1 && f.labIslemTipId === 812)!.ucret

it('a price is saved when its box is left; a refused one comes back, an emptied one is 0', async () => {
  await tikla('Fiyat Tarifesi', '[role=tab]')
  await yaz('İşlem ara', 'gece')
  await fiyatYaz('900')
  // 900 is the price already stored, so leaving the box unchanged sends no update.
  expect(s.istekler.join()).not.toContain('guncelle')
  await fiyatYaz('-50')
  expect(sayfaMetni()).toContain('Geçerli bir fiyat giriniz.')
  expect([alan(KUTU).value, fiyati()]).toEqual(['900', 900])
  await fiyatYaz('950')
  expect(fiyati()).toBe(950)
  const kayit = s.depo.labFiyatlar.find((f) => f.labSubeId === 1 && f.labIslemTipId === 812)!
  // Somebody else's change: the box still stands on 950, so 980 is refused and the box takes over
  // 1000. From there the next 950 is accepted.
  kayit.ucret = 1000
  await fiyatYaz('980')
  expect(sayfaMetni()).toContain('başka bir yerde değiştirildi')
  expect([alan(KUTU).value, fiyati()]).toEqual(['1000', 1000])
  await fiyatYaz('950')

  await girisYap('labmanager')
  const olcu = s.depo.olculer.find((o) => o.labSubeId === 1)!
  // The laboratory's own screen must get the new price as well.
  const { data } = await istemci.get<LabIslemTip[]>(`/api/v2/lab/olcu/lab-islem-tipler?olcuId=${olcu.id}`)
  expect(data.find((t) => t.id === 812)?.ucret).toBe(950)
  await girisYap('admin')
  await fiyatYaz('')
  expect(fiyati()).toBe(0)
})

it('a new kind of work is priced, and deleted only without its price; each tab keeps its search', async () => {
  await tikla('İşlem Tipleri', '[role=tab]')
  await tikla('+ Yeni İşlem Tipi')
  await yaz('İşlem Adı', 'İnley')
  await sec('Tip', 'Bitim')
  await tikla('Kaydet')
  const { id } = s.depo.labIslemTipler.at(-1)!
  await yaz('İşlem ara', 'inley')

  await tikla('Fiyat Tarifesi', '[role=tab]')
  await tikla('+ Yeni Fiyat')
  await sec('Laboratuvar *', 'Velmer Lab Anadolu')
  await sec('İşlem Tipi', 'İnley (Bitim)')
  await yaz('Ücret (₺)', '700')
  await tikla('Kaydet')
  expect(s.depo.labFiyatlar.at(-1)).toMatchObject({ labSubeId: 2, labIslemTipId: id, ucret: 700 })

  await tikla('İşlem Tipleri', '[role=tab]')
  // The price tab was used in between, yet this search kept its text.
  expect(alan('İşlem ara').value).toBe('inley')
  await tikla('Sil', 'tbody button')
  await tikla('Sil', '[role=alertdialog] button, [role=dialog] button')
  expect(sayfaMetni()).toContain('Bu işlem tipinin laboratuvar fiyatları var')
  // Takes away the price added above directly in the store; with it gone, the same deletion goes
  // through.
  s.depo.labFiyatlar.pop()
  await tikla('Sil', 'tbody button')
  await tikla('Sil', '[role=alertdialog] button, [role=dialog] button')
  expect(s.depo.labIslemTipler.some((t) => t.id === id)).toBe(false)
})
