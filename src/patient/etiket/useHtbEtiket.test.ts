/*
 * Drives the tag store against a simulated server, partly through the patient card and the filter
 * bar, partly by calling it directly. Buttons are pressed by their label, and the page is compared
 * with the rows in the server's store, so a change that shows but was not stored is caught.
 * Answers can be made to fail or wait through araya, which has to be called before the action it
 * is meant for. The tests after the describe block cover another role and the completion badge.
 */
import { mount } from '@vue/test-utils'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { ac, bul, dinlen, girisYap, sayfaMetni, sunucuKur, tikla, yaz, type Sunucu } from '../../../test/ekran'
import type { Bitim } from '../../followup/types'
import { api } from '../../shared/api'
import BitimRozet from '../kart/BitimRozet.vue'
import HastaCore from '../kart/HastaCore.vue'
import HtbEtiketBar from './HtbEtiketBar.vue'
import { useHtbEtiket } from './useHtbEtiket'

let s: Sunucu
/**
 * Reads the server's store, not the screen.
 */
const atamalar = (hastaId: number) => s.depo.hastaEtiketleri.filter((k) => k.hastaId === hastaId)

describe('tags', () => {
  beforeEach(async () => {
    s = sunucuKur()
    await girisYap('htb_manager')
  })

  it('puts a tag on the card’s patient once, however often it is pressed', async () => {
    await ac(HastaCore, { hastaId: 1004 })
    expect(atamalar(1004)).toEqual([])
    await tikla('Etiket ekle/çıkar')
    // Both presses come before any answer, so the second finds the same change still under way and
    // must be dropped.
    bul('VIP').click()
    bul('VIP').click()
    await dinlen()
    expect(atamalar(1004)).toHaveLength(1)
    expect(bul('Etiket kaldır: VIP')).toBeTruthy()

    await yaz('Yeni etiket adı', 'Çok ısrarcı')
    await tikla('Oluştur')
    // Two rows: VIP and the tag just created, which goes on the patient as the dialog is open.
    expect([atamalar(1004).length, sayfaMetni().includes('Etiket oluşturuldu.')]).toEqual([2, true])
    await tikla('Kapat')
    await tikla('Etiket kaldır: VIP')
    expect(atamalar(1004)).toHaveLength(1)
  })

  it('does not tell a new tag as a success when it could not be put on the patient', async () => {
    await ac(HastaCore, { hastaId: 1004 })
    await tikla('Etiket ekle/çıkar')
    // Creating still succeeds here; just the step that puts the tag on the patient fails.
    s.araya('etiket/hasta-ekle', { durum: 500 })
    await yaz('Yeni etiket adı', 'Yeni')
    await tikla('Oluştur')
    expect(sayfaMetni()).toContain('Etiket işlemi başarısız.')
    expect(sayfaMetni()).not.toContain('Etiket oluşturuldu.')
  })

  it('does not take tags that could not be loaded for none', async () => {
    s.araya('etiket/hasta-map', { durum: 500 })
    await ac(HastaCore, { hastaId: 1003 })
    await tikla('Etiket ekle/çıkar')
    expect(sayfaMetni()).toContain('Etiketler yüklenemedi.')
    await tikla('Tekrar dene')
    expect(document.querySelectorAll('[role=dialog] [aria-pressed=true]')).toHaveLength(atamalar(1003).length)
    // Without this, the line above would also pass with zero pressed buttons and zero rows.
    expect(atamalar(1003).length).toBeGreaterThan(0)
  })

  it('filters by any of the chosen tags, renames and deletes them everywhere', async () => {
    const etk = useHtbEtiket()
    await etk.loadPool()
    const [a, b] = [etk.pool[0], etk.pool[1]]
    // Leaves out hastaSayisi, as a patient's tags carry no count.
    const cip = ({ id, ad, renk }: typeof a) => ({ id, ad, renk })
    etk.seedMap([
      { hastaId: 1001, etiketler: [cip(a)] },
      { hastaId: 1002, etiketler: [cip(b), cip(a)] },
      { hastaId: 1003, etiketler: [] },
      { hastaId: 1004, etiketler: [cip(b)] },
    ])
    await ac(HtbEtiketBar, { etk })
    const kalanlar = () => [1001, 1002, 1003, 1004].filter(etk.match)
    await tikla(`${a.ad} 2`)
    expect(kalanlar()).toEqual([1001, 1002])
    // With a and b both chosen, 1004 comes in through b alone; 1003 has no tag and stays out.
    await tikla(`${b.ad} 2`)
    expect(kalanlar()).toEqual([1001, 1002, 1004])
    await tikla('temizle')
    expect(kalanlar()).toHaveLength(4)

    await tikla('Yönet')
    await tikla(`Adı / rengi düzenle: ${a.ad}`)
    await yaz('Etiket adı', 'Zeytin')
    await tikla('Kırmızı')
    await tikla('Kaydet')
    // The new name is sorted in again, which moves the tag to the end of the pool.
    expect(etk.pool.at(-1)).toMatchObject({ id: a.id, ad: 'Zeytin', renk: '#dc2626' })
    expect(etk.map[1002]).toContainEqual({ id: a.id, ad: 'Zeytin', renk: '#dc2626' })
    // A new name goes with the colour that a colleague has chosen meanwhile.
    s.depo.htbEtiketler.find((e) => e.id === a.id)!.renk = '#16a34a'
    const gonder = vi.spyOn(api, 'post')
    await tikla('Adı / rengi düzenle: Zeytin')
    await yaz('Etiket adı', 'Zeytinlik')
    await tikla('Kaydet')
    const yeni = { id: a.id, ad: 'Zeytinlik', renk: '#16a34a' }
    expect(gonder).toHaveBeenCalledWith('/api/v2/htb/etiket/guncelle', yeni)
    expect(etk.map[1002]).toContainEqual(yeni)
    s.araya('etiket/sil', { kopuk: 'yanit' })
    await tikla(`Sil: ${b.ad}`)
    await tikla('Tamam')
    // 1004 carried b alone, so its list is now empty.
    expect([etk.etiketleriFor(1004), s.depo.hastaEtiketleri.some((k) => k.etiketId === b.id)]).toEqual([[], false])
  })

  it('drops an answer about a patient that the screen no longer shows', async () => {
    const etk = useHtbEtiket()
    await etk.loadPool()
    await etk.loadMap([1004])
    etk.openPicker(1004)
    let coz = () => {}
    s.araya('etiket/hasta-ekle', { bekle: new Promise<void>((c) => (coz = c)) })
    // This change for 1004 hangs until coz is called; by then the map covers 1006 instead.
    const gec = etk.toggleHasta(etk.pool[0])
    await etk.loadMap([1006])
    coz()
    await gec
    // Depends on 1006 alone: 1 if that patient has the tag, else 0. The late answer for 1004 adds
    // nothing.
    expect(etk.sayiFor(etk.pool[0].id)).toBe(etk.etiketleriFor(1006).some((e) => e.id === etk.pool[0].id) ? 1 : 0)
    expect(etk.etiketleriFor(1004)).toEqual([])
  })
})

it('keeps the tools from every other role', async () => {
  // The beforeEach above does not reach here, so the server is set up anew.
  s = sunucuKur()
  await girisYap('mudur')
  await ac(HastaCore, { hastaId: 1003 })
  expect(s.istekler.filter((i) => i.includes('/htb/'))).toEqual([])
  expect(document.querySelector('[title="Etiket ekle/çıkar"]')).toBeNull()
})

it.each<[string, Partial<Bitim> | null, string, string]>([
  ['none', null, '—', 'Hekim bu hasta için bitim tarihi vermedi'],
  ['cancelled', { durum: 'IPTAL' }, '—', 'Hekim bu hasta için bitim tarihi vermedi'],
  ['open', {}, '🏁 20.06.2026', 'Hekimin bitim sözü: 20.06.2026'],
  [
    'late and postponed',
    { vadesiGecti: true, ertelemeSayisi: 2 },
    '⏰ 20.06.2026↻ 2 erteleme',
    'Söz vadesi geçti: 20.06.2026\nİlk söz: 01.06.2026 · 2 kez ertelendi',
  ],
  [
    'kept and postponed',
    { durum: 'GERCEKLESTI', ertelemeSayisi: 1, gerceklesmeTarih: '2026-06-18' },
    '✅ 18.06.2026↻ 1 erteleme',
    'Bitim gerçekleşti: 18.06.2026 · söz: 20.06.2026',
  ],
])('completion promise: %s', (_, fark, metin, ipucu) => {
  const bitim = { durum: 'ACIK', bitimTarih: '2026-06-20', ilkBitimTarih: '2026-06-01', ertelemeSayisi: 0, ...fark }
  // A null fark goes in as null, while {} is truthy and passes the base promise for 20 June.
  const w = mount(BitimRozet, { props: { bitim: fark && (bitim as Bitim) } })
  expect([w.text(), w.get('.badge').attributes('title')]).toEqual([metin, ipucu])
})
