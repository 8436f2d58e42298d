/*
 * Runs the block and model screens of the laboratory against a simulated server, signed in under
 * different roles. Steps on the screen are mixed with direct requests, which show that the server
 * itself refuses what a role or a record's state does not allow. The server's data is changed by
 * hand where a test needs a known price, a request of another laboratory or a colleague's edit.
 */
import { beforeEach, expect, it } from 'vitest'
import {
  alan,
  bul,
  girisYap,
  istemci,
  sayfaAc,
  sayfaMetni,
  sec,
  sunucuKur,
  tikla,
  yaz,
  type Sunucu,
} from '../../../test/ekran'
import type { LabBlok, LabBlokKullanim } from './types'

let s: Sunucu
// Vitest takes a function returned from `beforeEach` for a cleanup; `void` keeps the assigned
// value from being returned.
beforeEach(() => void (s = sunucuKur()))

/**
 * Every status counts as an answer here, so a refusal such as 403 or 409 comes back as a number
 * instead of a thrown error.
 */
const dene = (yol: string, govde = {}) =>
  istemci.post(`/api/v2/lab/${yol}`, govde, { validateStatus: () => true }).then((yanit) => yanit.status)

it('hides prices from the milling role, whose corrections leave them as they are', async () => {
  // One known price for all blocks lets the page be searched for 1.234, the way it would be
  // written there.
  for (const blok of s.depo.labBloklar) blok.ucret = 1234
  await girisYap('labkazima')
  await sayfaAc('/lab/blok')
  expect(sayfaMetni()).not.toMatch(/Ücret|Birim Fiyat|1\.234/)
  expect(() => bul('Sil')).toThrow()
  await yaz('Başlangıç tarihi', '2026-06-15')
  await tikla('Düzenle')
  await yaz('Çap', '99')
  await tikla('Kaydet')
  const duzeltilen = s.depo.labBloklar.find((b) => b.cap === '99')!
  expect(duzeltilen.ucret).toBe(1234)
  expect(await dene(`blok/${duzeltilen.id}/sil`)).toBe(403)
})

it('puts a new block once into the chosen laboratory, and counts only what it has loaded', async () => {
  localStorage.setItem('velmer_lab_sube_id', '2')
  await girisYap('labmanager')
  await sayfaAc('/lab/blok')
  const once = s.depo.labBloklar.length
  await yaz('Lot No', 'YENI-1')
  await sec('Marka', 'UPCERA')
  // The block is stored but the answer is lost; the screen must still report success, and the
  // slice below must hold one new block, not two.
  s.araya('blok/ekle', { kopuk: 'yanit' })
  await tikla('Ekle')
  expect(sayfaMetni()).toContain('Blok eklendi')
  expect(s.depo.labBloklar.slice(once)).toMatchObject([{ lotNo: 'YENI-1', labSubeId: 2, ucret: null }])
  // What is the same for the next one stays; who comes back from the other laboratory can't store this one again.
  const yazilan = () => [alan('Lot No').value, alan('Marka').value]
  expect(yazilan()).toEqual(['YENI-1', 'UPCERA'])
  await sec('Laboratuvar', 'Velmer Lab Merkez')
  await sec('Laboratuvar', 'Velmer Lab Anadolu')
  expect(yazilan()).toEqual(['', 'UPCERA'])

  await tikla('Bitti', '[aria-pressed]')
  // Only the finished blocks are loaded now, so the other counts show a dash, not a 0 that would
  // be untrue.
  expect(sayfaMetni()).toMatch(/Tümü — Stokta — Kullanımda — Bitti \d+/)
})

it('counts the use of a block like the analysis, and keeps blocks that orders name', async () => {
  await girisYap('labadmin')
  const { data: bloklar } = await istemci.post<LabBlok[]>('/api/v2/lab/blok/list', { durum: 'Z' })
  const aralik = { basTarih: '2025-01-01', bitTarih: '2026-06-30' }
  const { data: kullanim } = await istemci.post<LabBlokKullanim[]>('/api/v2/lab/blok/analiz', aralik)
  const blok = bloklar.find((b) => b.uyeAdet > 2)!
  const kendisi = kullanim.filter((k) => k.blokId === blok.id)
  expect(blok.uyeAdet).toBe(kendisi.reduce((toplam, k) => toplam + k.uyeSayisi, 0))
  // Members are summed, orders counted once: rows for orders 7, 7 and 9 with 1, 2 and 1 members
  // would make `uyeAdet` 4 and `olcuAdet` 2.
  expect(blok.olcuAdet).toBe(new Set(kendisi.map((k) => k.olcuId)).size)
  expect(await dene(`blok/${blok.id}/sil`)).toBe(409)
  expect(await dene(`blok/${blok.id}/guncelle`, { ...blok, lotNo: '' })).toBe(400)
  expect(await dene(`blok/${bloklar.find((b) => !b.olcuAdet)!.id}/sil`)).toBe(200)
})

it('leads a model from request to finish, once each', async () => {
  const olcu = s.depo.olculer.find((o) => o.labSubeId === 1)!
  const yabanci = s.depo.olculer.find((o) => o.labSubeId === 2)!
  const talep = (id: number, olcuId: number) => ({
    id,
    olcuId,
    durum: 0 as const,
    modelTalepTarihi: '2026-06-12 10:00:00',
    modelBaslamaTarihi: null,
    modelBitimTarihi: null,
    aciklama: 'Alt çene',
  })
  // The second request belongs to an order of laboratory 2: it must not show in the list, and
  // deleting it is refused with 403 at the end.
  s.depo.modelTalepler = [talep(1, olcu.id), talep(2, yabanci.id)]
  await girisYap('labadmin')
  await sayfaAc('/lab/model')
  await tikla('Bu Ay')
  expect(sayfaMetni()).toContain('1 / 1 talep')
  // Typed, not yet asked for: the models on the screen are still those of the month.
  await yaz('Başlangıç tarihi', '2026-06-14')
  s.araya('model/1/basla', { kopuk: 'yanit' })
  await tikla('Başla')
  expect(sayfaMetni()).toContain('Modele başlandı')
  expect(await dene('model/1/basla')).toBe(409)
  await tikla('Bitir')
  expect(s.depo.modelTalepler[0]).toMatchObject({ durum: 2, modelBitimTarihi: '2026-06-15 10:00:00' })

  await tikla('Not Ekle')
  await yaz('Açıklama', '')
  await tikla('Kaydet')
  expect(s.depo.modelTalepler[0].aciklama).toBe('')

  // A colleague writes one too: whose holds is asked, and nothing was typed in vain.
  await tikla('Not Ekle')
  await yaz('Açıklama', 'Vidalar eksik')
  // Written behind the open form, so the save meets a note other than the one the form began with
  // and has to ask before replacing it.
  s.depo.modelTalepler[0].aciklama = 'Kurye bekleniyor'
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('Açıklama: Kurye bekleniyor')
  expect(s.depo.modelTalepler[0].aciklama).toBe('Kurye bekleniyor')
  await tikla('Benimkini Kaydet')
  expect(s.depo.modelTalepler[0].aciklama).toBe('Vidalar eksik')

  // Set by hand, so that the 0 below can only come from deleting the request.
  olcu.modelExist = 1
  await tikla('Sil')
  await tikla('Tamam')
  expect(sayfaMetni()).toContain('Bu aralıkta model talebi yok.')
  expect(olcu.modelExist).toBe(0)
  expect(await dene('model/2/sil')).toBe(403)
})
