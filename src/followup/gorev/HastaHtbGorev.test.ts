/*
 * Tests the task panel on a patient's card, where adding a task also closes the open ones that the
 * panel has shown. Requests are made to fail at different points, and the tests compare what the
 * user is told with what the store then holds. The payment plan beside the tasks has a failure
 * test of its own.
 */
import { expect, it } from 'vitest'
import { ac, dinlen, girisYap, sayfaMetni, sunucuKur, tikla, yaz } from '../../../test/ekran'
import type { HtbGorev } from '../types'
import HastaHtbGorev from './HastaHtbGorev.vue'

async function kur() {
  const s = sunucuKur()
  await girisYap('htb_user', 1)
  // The patient needs a planned payment, or the last test would have no debt to show after its
  // retry.
  const hastaId = s.depo.planlananOdemeler.find((p) =>
    s.depo.hastalar.some((h) => h.id === p.hastaId && h.subeId === 1 && !h.silindi),
  )!.hastaId
  const gorev = (bolge: HtbGorev['bolge'], baslik: string): HtbGorev => ({
    id: s.depo.yeniId(),
    hastaId,
    bolge,
    baslik,
    hedefTarih: '2026-06-14',
    aciklama: null,
    durum: 'ACIK',
    tamamlanmaTarih: null,
    sonucNotu: null,
  })
  s.depo.htbGorevler = [gorev('ONAYLI', 'Prova takip'), gorev('KESINLESMEMIS', 'Tekrar ara')]
  return { ...s, hastaId }
}
const ekle = async () => {
  await tikla('Ödeme hatırlat')
  await yaz('Hedef Tarih', '2026-06-20')
  await tikla('Görev Ekle')
}

it('puts a new task in the place of all that were open, and tells when one of them stayed', async () => {
  const s = await kur()
  await ac(HastaHtbGorev, { hastaId: s.hastaId })
  expect(sayfaMetni()).toContain('🎯 14.06.2026 Gecikti')
  // Only the closing of the first task fails; the new task is stored and the second one is closed.
  s.araya(`${s.depo.htbGorevler[0].id}/tamamla`, { durum: 500 })
  await ekle()
  expect(sayfaMetni()).toContain('Görev eklendi, ancak önceki bir görev açık kaldı.')
  expect(s.depo.htbGorevler.map((g) => g.durum)).toEqual(['ACIK', 'TAMAM', 'ACIK'])

  s.araya('gorev/ekle', { kopuk: 'yanit' })
  await ekle()
  expect(sayfaMetni()).toContain('Görev eklendi, önceki görev kapatıldı.')
  // Four entries, not five: the lost answer led to no second copy. The task left open before is
  // closed now as well.
  expect(s.depo.htbGorevler.map((g) => g.durum)).toEqual(['TAMAM', 'TAMAM', 'TAMAM', 'ACIK'])
  expect(s.depo.htbGorevler[2].sonucNotu).toBe('Yeni görevle otomatik kapatıldı')
})

it('leaves open what a colleague has added unseen, and tells of a success though the list can’t be read after it', async () => {
  const s = await kur()
  await ac(HastaHtbGorev, { hastaId: s.hastaId })
  const [ilk] = s.depo.htbGorevler
  // Added to the store after the panel was loaded, so the user can't have seen it and it must stay
  // open.
  s.depo.htbGorevler.push({ ...ilk, id: s.depo.yeniId(), baslik: 'Şikâyeti var' })
  await ekle()
  expect(s.depo.htbGorevler.map((g) => g.durum)).toEqual(['TAMAM', 'TAMAM', 'ACIK', 'ACIK'])

  // Completing succeeds and only the reading of the list after it fails, so both messages are due.
  s.araya(`gorev/hasta/${s.hastaId}`, { durum: 500 })
  await tikla('Bitir')
  await tikla('Tamam')
  expect(sayfaMetni()).toContain('Görev tamamlandı.')
  expect(sayfaMetni()).toContain('Liste güncel değil')
})

it('tells a payment plan that could not be read from one that does not exist', async () => {
  const s = await kur()
  s.araya('planlanan-odeme-list', { durum: 500 })
  await ac(HastaHtbGorev, { hastaId: s.hastaId })
  expect(sayfaMetni()).toContain('Ödeme planı yüklenemedi.')
  expect(sayfaMetni()).not.toMatch(/ödeme planı yok|Toplam Borç/)
  await tikla('Tekrar dene')
  await dinlen()
  expect(sayfaMetni()).toContain('Toplam Borç')
})
