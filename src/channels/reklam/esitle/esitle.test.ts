/*
 * Checks how ads are matched with the ad platform, first the pure functions for codes and
 * messages, then the toolbar on a simulated server. The toolbar is opened anew in each test, with
 * the chosen accounts given by their position in the server's data. Faults are planted before the
 * click that meets them, and each one hits a single request. What the toolbar hands on is caught
 * by three shared mocks, cleared before each test.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { ac, dinlen, girisYap, sayfaMetni, sunucuKur, tikla, type Sunucu } from '../../../../test/ekran'
import { refKoduVar, refYaz } from '../ref'
import { hizalamaSorusu, hizasizBilgi } from './esitle'
import EsitleCubugu from './EsitleCubugu.vue'

// Case and spaces don't matter, but the code must end where the message's code ends: V101 is not
// found in V1012, nor before a Turkish letter. A bare code without the prefix doesn't count, and
// an empty code matches nothing.
it.each([
  ['Merhaba REF:  v101', 'V101', true],
  ['Ref:V101. Bilgi alabilir miyim?', 'V101', true],
  ['Ref:V1012', 'V101', false],
  ['Ref:V101ş', 'V101', false],
  ['V101', 'V101', false],
  ['Ref:', '', false],
  ['', 'V101', false],
])('"%s" credits its sender to %s: %s', (mesaj, kod, var_) => expect(refKoduVar(mesaj, kod)).toBe(var_))

// The last case already carries the code in another spelling and is left exactly as it was typed.
it('a message takes the ad’s code in the place of another’s', () => {
  expect(refYaz('Merhaba Ref:V1012', 'V101')).toBe('Merhaba Ref:V101')
  expect(refYaz('', 'V101')).toBe('Ref:V101')
  expect(refYaz('ref: v101 merhaba', 'V101')).toBe('ref: v101 merhaba')
})

it('a long list of changes is cut, and says by how much', () => {
  // Twelve of the fifteen are listed, R0 to R11, which leaves three for the closing line.
  const degisenler = Array.from({ length: 15 }, (_, i) => ({ reklamAd: `R${i}`, eskiKod: '', yeniKod: `V${i}` }))
  const { message } = hizalamaSorusu({ taranan: 20, degisenler })
  expect(message).toContain('• R11: — → V11\n… ve 3 kayıt daha')
  expect(message).not.toContain('R12')
  const cakisanlar = Array.from({ length: 9 }, (_, i) => ({ reklamAd: `R${i}`, not: 'x' }))
  expect(hizasizBilgi({ taranan: 9, cakisanlar }).message!.match(/•/g)).toHaveLength(6)
})

let s: Sunucu
const olan = { setler: vi.fn(), metrikler: vi.fn(), denetlendi: vi.fn() }
async function ekraniAc(hesapSirasi: number[] = []) {
  // Without positions the list is empty, and the toolbar then asks once without naming an account.
  const secilenHesaplar = hesapSirasi.map((i) => s.depo.metaHesaplar[i])
  await ac(EsitleCubugu, {
    secilenHesaplar,
    bas: '2026-06-01',
    bit: '2026-06-15',
    onSetler: olan.setler,
    onMetrikler: olan.metrikler,
    onDenetlendi: olan.denetlendi,
  })
}
beforeEach(async () => {
  vi.clearAllMocks()
  s = sunucuKur()
  await girisYap('dijital_manager')
})

it('a pull without an account that could be read is no success', async () => {
  // The order of choice is the order of the requests, so the planted fault hits the account at
  // position 2, and the one at position 0 still succeeds.
  await ekraniAc([2, 0])
  s.araya('canliyi-cek', { kopuk: true })
  await tikla('Seçili 2 Hesabı Çek', 'button[title*="yapı"]')
  expect(sayfaMetni()).toContain('✓ (2 hesap) 1 hesap · yeni set 0 · güncellenen 0 · yeni reklam 1 · 1 hata')
  // One fault for each of the two accounts, so that none can be read.
  s.araya('canliyi-cek', { kopuk: true })
  s.araya('canliyi-cek', { kopuk: true })
  await tikla('Seçili 2 Hesabı Çek', 'button[title*="yapı"]')
  expect(sayfaMetni()).not.toContain('✓')
  expect(sayfaMetni()).toContain('(2 hesap) 0 hesap')
  expect(sayfaMetni()).toContain('Senkron hatası')
})

it('figures are fetched account by account: one that fails stands among the others', async () => {
  await ekraniAc([0, 1, 2])
  // The first account meets the planted fault, whose text must show in its own row. The third
  // fails without help, hence one success and two failures.
  s.araya('meta-sync', { durum: 500, metin: 'Kota doldu' })
  await tikla('⬇')
  const satirlar = [...document.querySelectorAll('[role=dialog] tbody tr')].map((tr) => tr.textContent)
  expect(satirlar[0]).toContain('Kota doldu')
  expect(satirlar[1]).toContain('✓ Başarılı')
  expect(satirlar[2]).toContain('✗ Hata')
  expect(sayfaMetni()).toContain('1 hesap başarılı, 2 hesap hatalı')
  // Three accounts are fetched, but the listener is told once for the whole run.
  expect(olan.metrikler).toHaveBeenCalledOnce()
})

it('figures that were fetched in the morning are completed, and a second run finds nothing new', async () => {
  await ekraniAc()
  // A function, so that each check reads the record as the server holds it at that moment.
  const bugunku = () => s.depo.reklamMetrikleri.find((m) => m.reklamId === 901 && m.tarih === '2026-06-15')!
  const sabah = bugunku().harcananTutar
  await tikla('⬇')
  expect(bugunku().harcananTutar).toBeGreaterThan(sabah)
  // An ad that was built since the last import.
  expect(sayfaMetni()).toContain('⚠ 1 eşleşmedi')
  await tikla('⬇')
  expect(sayfaMetni()).toContain('0 yeni · 0 güncellendi')
  // A late result changes neither views nor spend.
  s.depo.meta.metrikler.find((m) => m.tarih === '2026-06-15')!.sonuclar++
  // Only the result count differs now, and the row must still be told as updated.
  await tikla('⬇')
  expect(sayfaMetni()).toContain('0 yeni · 1 güncellendi')
})

it('codes on the platform are taken over after asking; a closed ad gives its own up', async () => {
  const reklam = (ad: string) => s.depo.reklamlar.find((r) => r.ad === ad)!
  await ekraniAc()
  await tikla('REF Denetle')
  // The outcome is a map by ad id. This ad carries V103 on the platform while the system has V104
  // for it.
  expect(olan.denetlendi.mock.calls[0][0].get(reklam('Lamine Öncesi Sonrası').id)).toEqual({
    refVar: false,
    mevcutRef: 'V103',
  })
  await tikla("Meta'dan REF Al")
  expect(sayfaMetni()).toContain('Lamine Öncesi Sonrası: V104 → V103')
  // The question is still open here, so nothing may have been written yet.
  expect(reklam('Lamine Öncesi Sonrası').kisaKod).toBe('V104')
  // The server does the work but its answer is lost; the screen must find out by itself that the
  // codes have changed.
  s.araya('ref-hizala', { kopuk: 'yanit' })
  await tikla('Tamam')
  expect(sayfaMetni()).toMatch(/\d+ reklam hizalandı/)
  expect(reklam('Lamine Öncesi Sonrası').kisaKod).toBe('V103')
  expect(reklam('İmplant Yaz Görseli').kisaKod).toBe('')
  expect(olan.setler).toHaveBeenCalledOnce()
  // A second run has nothing left to align, which shows that the first one was complete.
  await tikla("Meta'dan REF Al")
  expect(sayfaMetni()).toContain('Hizalanacak kayıt yok.')
})

// Runs once with a normal answer and once with a lost one; both must end the same way.
it.each([{}, { kopuk: 'yanit' }] as const)(
  'codes are no longer on offer once they are given away: %o',
  async (yanit) => {
    await ekraniAc()
    if ('kopuk' in yanit) s.araya('kisa-kod-ata', yanit)
    const ilki = () => document.querySelector('[role=group] button')!.textContent!.trim()
    const once = ilki()
    await tikla('Kısa Kod')
    await tikla('Tamam')
    await dinlen()
    const kodlar = s.depo.reklamlar.map((r) => r.kisaKod).filter(Boolean)
    // As many distinct codes as codes in use: no two ads share one.
    expect(new Set(kodlar).size).toBe(kodlar.length)
    expect(kodlar).toContain(once)
    expect(kodlar).not.toContain(ilki())
  },
)
