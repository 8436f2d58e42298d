import { useIntervalFn } from '@vueuse/core'
import { expect, test, vi } from 'vitest'
import { ac, alan, bul, dinlen, girisYap, sayfaMetni, sunucuKur, tikla, yaz } from '../../../test/ekran'
import PerformansDashboard from './PerformansDashboard.vue'

/** The job's watch, which the tests look through by hand. */
const bakislar = vi.hoisted(() => [] as (() => void)[])
vi.mock('@vueuse/core', async (asil) => {
  const modul = await asil<typeof import('@vueuse/core')>()
  const kendi: typeof useIntervalFn = (islem, ...ek) => {
    if (ek[0] === 2000) bakislar.push(islem)
    return modul.useIntervalFn(islem, ...ek)
  }
  return { ...modul, useIntervalFn: kendi }
})

async function baslat(kullanici = 'dijital_manager') {
  const s = sunucuKur()
  await girisYap(kullanici)
  await ac(PerformansDashboard)
  return s
}

test('a figure opens its list, from there the candidate; an agent sees the scorecard alone', async () => {
  await baslat()
  const dugme = document.querySelector<HTMLElement>('[aria-label^="Verilen Randevu: "]')!
  const adet = dugme.textContent!.trim()
  dugme.click()
  await dinlen()
  expect(document.querySelector('[role=dialog]')?.textContent).toContain(`${adet} / ${adet} satır`)
  document.querySelector<HTMLElement>('[role=dialog] tbody .link')!.click()
  await dinlen()
  expect(document.querySelector('[aria-label="Aday hasta kartı"]')).toBeTruthy()
  await girisYap('dijital_user')
  await dinlen()
  expect(sayfaMetni()).toContain('Performans Karne')
  expect(sayfaMetni()).not.toContain('Günlük Komuta')
})

test('calls sort by their length under "Detay" too, statuses in their own order', async () => {
  await baslat()
  document.querySelector<HTMLElement>('[aria-label^="Arama: "]')!.click()
  await dinlen()
  const sutun = (ad: string) => {
    const basliklar = [...document.querySelectorAll('[role=dialog] thead tr:first-child th')]
    const sira = basliklar.findIndex((th) => th.textContent!.trim().startsWith(ad))
    return [...document.querySelectorAll(`[role=dialog] tbody tr td:nth-child(${sira + 1})`)].map((td) =>
      td.textContent!.trim(),
    )
  }
  const enUzunlar = sutun('Süre').slice(0, 10)
  await tikla('Detay')
  expect(sutun('Süre')[0]).toBe('0sn')
  await tikla('Detay')
  expect(sutun('Süre').slice(0, 10)).toEqual(enUzunlar)
  await tikla('Durum')
  expect([...new Set(sutun('Durum'))].slice(0, 2)).toEqual(['Randevu Verildi', 'Takipte'])
})

test('the late answer of an earlier period leaves the newer one alone; a failed one can be tried again', async () => {
  const s = await baslat()
  let birak = () => {}
  s.araya('performans-gunluk/liste', { bekle: new Promise<void>((coz) => (birak = coz)) })
  await yaz('Başlangıç tarihi', '2026-05-01')
  await tikla('Getir')
  // The bar is busy meanwhile, but a recomputation that ends loads too.
  alan('Başlangıç tarihi').form!.dispatchEvent(new Event('submit', { cancelable: true }))
  await yaz('Başlangıç tarihi', '2026-06-10')
  alan('Başlangıç tarihi').form!.dispatchEvent(new Event('submit', { cancelable: true }))
  await dinlen()
  birak()
  await dinlen()
  expect(sayfaMetni()).toContain('2026-06-10 → 2026-06-15')

  s.araya('performans-gunluk/liste', { durum: 500 })
  await yaz('Başlangıç tarihi', '2026-06-01')
  await tikla('Getir')
  expect(sayfaMetni()).toContain('Veri yüklenemedi.')
  expect(sayfaMetni()).not.toContain('Bu aralıkta veri yok')
  await tikla('Tekrar dene')
  expect(sayfaMetni()).toContain('2026-06-01 → 2026-06-15')
})

test('a recomputation that is already running is followed to its end, then the tab loads anew', async () => {
  const s = await baslat()
  s.araya('/hesapla', { durum: 409 })
  await tikla('Yeniden Hesapla')
  expect(sayfaMetni()).toContain('Devam eden hesaplama var, ilerlemesi izleniyor.')
  expect(bul<HTMLButtonElement>('Hesaplanıyor…').disabled).toBe(true)
  s.istekler.length = 0
  bakislar.at(-1)!()
  await dinlen()
  expect(sayfaMetni()).toContain('Hesaplama tamamlandı.')
  expect(s.istekler).toEqual(['POST /api/crm/performans-gunluk/hesapla-durum', 'POST /api/crm/performans-gunluk/liste'])
})

test('a note on a day is stored once though its answer got lost, and counted in the row', async () => {
  const s = await baslat()
  await tikla('Günlük Komuta')
  const [ilk] = document.querySelectorAll<HTMLElement>('button[title$="günün notları"]')
  const once = s.depo.komutaNotlari.length
  ilk.click()
  await dinlen()
  await yaz('Not', '  Öğleden sonra sessiz  ')
  s.araya('komuta-not/kaydet', { kopuk: 'yanit' })
  await tikla('+ Ekle')
  expect(s.depo.komutaNotlari).toHaveLength(once + 1)
  expect(s.depo.komutaNotlari[0]).toMatchObject({
    icerik: 'Öğleden sonra sessiz',
    tarih: '2026-06-14',
    kriter: 'GENEL',
  })
  expect(sayfaMetni()).toContain('Not eklendi.')
  expect(alan('Not').value).toBe('')
  await tikla('Sil')
  expect(s.depo.komutaNotlari).toHaveLength(once)
})

test('the tempo board keeps the chosen view', async () => {
  await baslat()
  await tikla('Tempo Panosu')
  await tikla('Liste')
  expect(sayfaMetni()).toContain('Ø Ekip')
  expect(localStorage.getItem('tempoGorunum')).toBe('liste')
})
