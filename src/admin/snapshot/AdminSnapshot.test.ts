/*
 * Runs monthly snapshots through the page and through the server's own addresses, and compares
 * what the store holds afterwards. Each test starts with a fresh server, an administrator signed
 * in and the page open. The tests cover filling gaps and overwriting, refused months, listing and
 * correcting rows, and which treatments count as debt.
 */
import { beforeEach, expect, it } from 'vitest'
import {
  ac,
  alan,
  bul,
  girisYap,
  istemci,
  sayfaMetni,
  sec,
  sunucuKur,
  tikla,
  yaz,
  type Sunucu,
} from '../../../test/ekran'
import type { SubeOzet } from '../../management/types'
import AdminSnapshot from './AdminSnapshot.vue'

let s: Sunucu
beforeEach(async () => {
  s = sunucuKur()
  await girisYap('admin')
  await ac(AdminSnapshot)
})
const ONAY = '[role=alertdialog] button, [role=dialog] button'
async function calistir() {
  await tikla('▶ Çalıştır')
  await tikla('Çalıştır', ONAY)
}
/**
 * Filters anew on each call, so rows that a run has added are seen; the rows themselves are the
 * store's own objects.
 */
const nisan = () => s.depo.aylikSnapshotlar.filter((k) => k.donem === '2026-04')

it('a run fills the gap and leaves the others, unless they are to be taken again', async () => {
  expect(nisan().some((k) => k.subeId === 2)).toBe(false)
  const kadikoy = nisan().find((k) => k.subeId === 1)!
  // A marker that no real sum would give: it survives the first run only if existing rows are
  // skipped, and must be gone after the run that overwrites.
  kadikoy.aktifBorc = 1
  await yaz('Manuel Çalıştır', '2026-04')
  await calistir()
  expect(sayfaMetni()).toContain('Snapshot tamamlandı.')
  expect(nisan().find((k) => k.subeId === 2)).toMatchObject({ kaynak: 'manuel' })
  expect(kadikoy.aktifBorc).toBe(1)

  alan('Üzerine yaz').click()
  await sec('Hangi şube', 'Velmer Kadıköy')
  await calistir()
  expect(kadikoy.kaynak).toBe('manuel')
  const { data } = await istemci.post<SubeOzet>('/api/v2/ceo/sube-ozet/list', {
    subeIds: [1],
    basTar: '2026-04-01',
    bitTar: '2026-04-30',
  })
  // The retaken debt must equal what the management's summary reports for the same branch and the
  // same month.
  expect(kadikoy.aktifBorc).toBe(data.satirlar[0].subeHastaToplamBorc)

  // Only the answer is lost here, so the run may well have happened; the page must not call it a
  // failure.
  s.araya('/calistir', { kopuk: 'yanit' })
  await calistir()
  expect(sayfaMetni()).toContain('Yanıt alınamadı, çalışma sürüyor olabilir.')
  expect(sayfaMetni()).not.toContain('Snapshot çalıştırılamadı')

  for (const [donem, hata] of [
    ['2027-01', 'Tarih bugünden sonra olamaz.'],
    ['1926-06', 'Tarih en çok beş yıl öncesi olabilir.'],
  ]) {
    // Page and server must refuse the month with the same words: the page by its message and a
    // disabled button, the server by status 400.
    await yaz('Manuel Çalıştır', donem)
    expect([sayfaMetni().includes(hata), bul('▶ Çalıştır').matches(':disabled')]).toEqual([true, true])
    const yanit = await istemci.post('/api/v2/admin/snapshot/calistir', { donem }, { validateStatus: null })
    expect([yanit.status, yanit.data]).toEqual([400, hata])
  }
})

it('lists the months that were asked for; a row is corrected and deleted', async () => {
  await sec('Şube', 'Velmer Kadıköy')
  await yaz('Dönem (başlangıç)', '2026-05')
  expect(document.querySelectorAll('tbody tr').length).toBeGreaterThan(10)
  await tikla('🔍 Listele')
  // Choosing a start month alone changes nothing in the table; the rows are narrowed when the list
  // button is pressed.
  expect(document.querySelectorAll('tbody tr')).toHaveLength(1)

  await yaz('Dönem (bitiş)', '2026-04')
  await tikla('🔍 Listele')
  expect(sayfaMetni()).toContain('Başlangıç tarihi bitişten sonra olamaz.')
  await yaz('Dönem (bitiş)', '2026-06')
  await tikla('🔍 Listele')

  await tikla('Düzenle')
  await yaz('Aktif Borç', '1234.5')
  await yaz('RÖM Hedef', '')
  await tikla('Kaydet')
  // The table rounds 1234.5 to 1.235 ₺ while the store keeps the half; an emptied target is stored
  // as null and shown as a dash.
  expect(document.querySelector('tbody')!.textContent).toMatch(/1\.235 ₺.*—/)
  expect(s.depo.aylikSnapshotlar.find((k) => k.aktifBorc === 1234.5)).toMatchObject({ subeId: 1, romHedef: null })
  await tikla('Sil', 'tbody button')
  await tikla('Tamam', ONAY)
  expect(sayfaMetni()).toContain('Kayıt yok. Manuel çalıştırarak başla.')
})

// Takes the same snapshot twice, with an orthodontic treatment of 100 given to every patient of
// branch 1 in between, and expects equal figures.
it('orthodontics beside another treatment change neither the debt nor who owes it', async () => {
  const al = async () => {
    await istemci.post('/api/v2/admin/snapshot/calistir-sube', { subeId: 1, donem: '2026-04', overwrite: true })
    const { aktifBorc, borcluHastaSayisi } = nisan().find((k) => k.subeId === 1)!
    return { aktifBorc, borcluHastaSayisi }
  }
  const once = await al()
  // Without any debtor at the start, the comparison at the end would prove little.
  expect(once.borcluHastaSayisi).toBeGreaterThan(0)
  const { id: tedaviTurId, groupTip } = s.depo.tedaviTurler.find((t) => t.groupTip === 2)!
  const [ornek] = s.depo.tedaviler
  for (const { id: hastaId } of s.depo.hastalar.filter((h) => h.subeId === 1))
    s.depo.tedaviler.push({ ...ornek, id: s.depo.yeniId(), hastaId, tedaviTurId, groupTip, ucret: 100 })
  expect(await al()).toEqual(once)
})
