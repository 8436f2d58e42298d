/*
 * Follows the photos and scans of an order from packing through upload to download and deletion.
 * kur() empties both file tables and picks one order each of branches 1 and 2, both in laboratory
 * 1; the tests then switch logins to see what each role may do with them. Uploads mostly go
 * through dosyaGonder, while direct calls of istemci show what the server itself answers. Results
 * are compared with the depot's tables, so refused or repeated uploads show up as extra rows.
 */
import { strFromU8, unzipSync } from 'fflate'
import { expect, it, vi } from 'vitest'
import { girisYap, istemci, sunucuKur } from '../../test/ekran'
import type { OlcuKaydi } from '../../server/lab/tablolar'
import { boyutGoster, dosyaGonder, stlPaketle } from './dosya'
import { stlEkle } from './klinikDosyalari'
import { fotoAdresi } from './types'

const PNG = new Uint8Array([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a, 0, 0, 0, 13, 0x49, 0x48, 0x44, 0x52])
/**
 * The bytes are the same whatever the name, also for 'image.jpg'.
 */
const foto = (ad = 'ağız içi.png') => new File([PNG], ad)
/**
 * The content defaults to the name, so a scan is empty only when a test asks for it.
 */
const stl = (ad: string, icerik = ad) => new File([icerik], ad)
const ac = (veri: unknown) =>
  Object.entries(unzipSync(new Uint8Array(veri as ArrayBuffer))).map(([ad, icerik]) => [ad, strFromU8(icerik)])
/**
 * Any success counts as 200. A failure gives the status of its response, or undefined when no
 * response came, as with a broken connection.
 */
const durumu = (istek: Promise<unknown>) =>
  istek.then(
    () => 200,
    (hata) => hata.response?.status,
  )

function kur() {
  const sunucu = sunucuKur()
  const { depo } = sunucu
  for (const ad of ['olcuFotolari', 'olcuStlleri'] as const) depo[ad] = []
  // Returns the depot's own record, so a later change of its labSubeId moves the order for the
  // server too.
  const subenin = (subeId: number): OlcuKaydi => depo.olculer.find((o) => o.subeId === subeId && o.labSubeId === 1)!
  return { ...sunucu, olcu: subenin(1), baska: subenin(2) }
}

it('packs several scans into one archive, where equal names keep apart, and a further try sends one of the same name', async () => {
  const tek = stl('üst.stl')
  expect(await stlPaketle([])).toBeNull()
  // A single file comes back as the same object, without an archive around it.
  expect(await stlPaketle([tek])).toBe(tek)
  vi.useFakeTimers({ toFake: ['Date'] })
  // Names are compared without regard to case: 'A.STL' clashes with 'a.stl' and becomes 'A
  // (3).STL', keeping its own spelling.
  const secilen = [stl('a.stl', 'bir'), stl('a.stl', 'iki'), stl('A.STL', 'üç')]
  const paket = (await stlPaketle(secilen))!
  expect(paket.name).toMatch(/^olcu_\d+\.zip$/)
  expect(paket.type).toBe('application/zip')
  expect(ac(await paket.arrayBuffer())).toEqual([
    ['a.stl', 'bir'],
    ['a (2).stl', 'iki'],
    ['A (3).STL', 'üç'],
  ])
  // A minute later the same three files must still give the same archive name, so it cannot simply
  // be the time of the call; two of the three give another.
  vi.setSystemTime(Date.now() + 60_000)
  const yeniden = async (adet: number) => (await stlPaketle(secilen.slice(0, adet)))!.name === paket.name
  expect([await yeniden(3), await yeniden(2)]).toEqual([true, false])
})

it.each([
  [812, '812 B'],
  [1024, '1.0 KB'],
  [1024 * 1024 * 12.5, '12.5 MB'],
])('shows %i bytes as %s', (bayt, metin) => expect(boyutGoster(bayt)).toBe(metin))

it('sends a file whose answer got lost once, and another of the same name as well', async () => {
  const { depo, araya, olcu } = kur()
  await girisYap('sekreter')
  const dosya = foto('image.jpg')
  araya(`${olcu.id}/foto`, {}) // The look at the list before the upload.
  // The upload is carried out but its answer is lost: the file is stored although the sender sees
  // a failure.
  araya(`${olcu.id}/foto`, { kopuk: 'yanit' })
  araya(`${olcu.id}/fotolar`, { durum: 502 })
  expect(await durumu(dosyaGonder('klinik', 'foto', olcu.id, dosya))).toBeUndefined()
  // The same File object again: the call returns the record already stored, and the table still
  // has one row.
  const kayit = await dosyaGonder('klinik', 'foto', olcu.id, dosya)
  expect(depo.olcuFotolari.map((f) => f.id)).toEqual([kayit.id])
  // A new File with equal name and bytes gets a record of its own, so those two alone do not make
  // it a repetition.
  await dosyaGonder('klinik', 'foto', olcu.id, foto('image.jpg'))
  expect(depo.olcuFotolari).toHaveLength(2)
})

it('serves the same files to clinic and laboratory; only the laboratory marks them as downloaded', async () => {
  const { olcu } = kur()
  const oku = async (yol: string) => (await istemci.get(yol, { responseType: 'arraybuffer' })).data
  await girisYap('sekreter')
  const ilk = await dosyaGonder('klinik', 'stl', olcu.id, stl('çene.stl', 'bir'))
  await dosyaGonder('lab', 'stl', olcu.id, stl('çene.stl', 'iki'))
  await oku(`/api/v2/klinik/lab-olcu/stl/${ilk.id}/download`)
  // This is a laboratory address, but a secretary asks; both marks stay 0, so it is the role that
  // counts and not the address.
  await oku(`/api/v2/lab/olcu/${olcu.id}/stl/download`)
  const indirilenler = async () =>
    (await istemci.get(`/api/v2/lab/olcu/${olcu.id}/stl-list`)).data.map((s: { indirildi: number }) => s.indirildi)
  expect(await indirilenler()).toEqual([0, 0])

  await girisYap('labkalite')
  expect(strFromU8(new Uint8Array(await oku(`/api/v2/lab/olcu/stl/${ilk.id}/download`)))).toBe('bir')
  // The single download marks its own file only; the archive below marks every scan in it.
  expect(await indirilenler()).toEqual([1, 0])
  expect(ac(await oku(`/api/v2/lab/olcu/${olcu.id}/stl/download`))).toEqual([
    ['çene.stl', 'bir'],
    ['çene (2).stl', 'iki'],
  ])
  expect(await indirilenler()).toEqual([1, 1])
})

it('keeps files from other branches, other laboratories and roles that only look', async () => {
  const { olcu, baska, depo } = kur()
  await girisYap('mudur')
  await dosyaGonder('klinik', 'foto', baska.id, foto())
  const resim = (await istemci.get(`/api/v2/klinik/lab-olcu/${baska.id}/foto-list`)).data[0]
  const tarama = await dosyaGonder('klinik', 'stl', baska.id, stl('a.stl'))
  const yanit = await istemci.get(fotoAdresi(resim))
  expect(yanit.headers['content-type']).toBe('image/png')
  expect(yanit.headers['x-content-type-options']).toBe('nosniff')
  // What only calls itself an image could carry a script; a scan is never opened as a page.
  expect(await durumu(dosyaGonder('lab', 'foto', baska.id, stl('a.svg', '<svg onload="alert(1)"/>')))).toBe(415)
  expect(await durumu(dosyaGonder('lab', 'stl', baska.id, stl('a.html')))).toBe(415)
  const { headers } = await istemci.get(`/api/v2/lab/olcu/stl/${tarama.id}/download`)
  expect(headers['content-disposition']).toBe("attachment; filename*=UTF-8''a.stl")

  // Collected while the manager is logged in, who may see them; the same addresses are then tried
  // by others.
  const adresler = [
    fotoAdresi(resim),
    `/api/v2/lab/olcu/stl/${tarama.id}/download`,
    `/api/v2/lab/olcu/${baska.id}/stl/download`,
    `/api/v2/klinik/lab-olcu/${baska.id}/foto-list`,
  ]
  await girisYap('sekreter')
  // The address is passed as the message, so a failure names the one that was let through.
  for (const adres of adresler) expect(await durumu(istemci.get(adres)), adres).toBe(403)
  expect(await durumu(istemci.delete(`/api/v2/klinik/lab-olcu/foto/${resim.id}`))).toBe(403)
  // The order now lies with laboratory 2, which shuts out the administrator of laboratory 1 from
  // all four addresses.
  baska.labSubeId = 2
  await girisYap('labadmin')
  for (const adres of adresler) expect(await durumu(istemci.get(adres)), adres).toBe(403)
  await girisYap('labkalite')
  // This order is still in laboratory 1, so the refusal comes from the role, which may read but
  // not upload.
  expect(await durumu(dosyaGonder('lab', 'stl', olcu.id, stl('a.stl')))).toBe(403)

  await girisYap('mudur')
  await istemci.delete(`/api/v2/klinik/lab-olcu/foto/${resim.id}`)
  await istemci.delete(`/api/v2/klinik/lab-olcu/stl/${tarama.id}`)
  // Empty tables also show that none of the refused uploads left a record.
  expect([depo.olcuFotolari, depo.olcuStlleri]).toEqual([[], []])
})

it('takes no empty scan, also among others', async () => {
  const { olcu, depo } = kur()
  const [bos, dolu] = [stl('alt.stl', ''), stl('üst.stl')]
  expect(stlEkle([], [bos, dolu])).toEqual({ dosyalar: [dolu], uyari: 'alt.stl boş (0 bayt), gönderilemez.' })
  await girisYap('labtarama')
  await expect(dosyaGonder('lab', 'stl', olcu.id, bos)).rejects.toThrow('alt.stl boş')
  const govde = new FormData()
  govde.append('file', bos)
  // Posted past dosyaGonder, which rejects the file by itself, to show that the server refuses it
  // as well.
  expect(await durumu(istemci.post(`/api/v2/lab/olcu/${olcu.id}/stl/upload`, govde))).toBe(400)
  expect(depo.olcuStlleri).toEqual([])
})

it('takes scans that are larger than anything else may be, up to 250 MB', async () => {
  const { depo, olcu, istekler } = kur()
  await girisYap('labtarama')
  const MB = 1024 * 1024
  const yuzdeler: number[] = []
  await dosyaGonder('lab', 'stl', olcu.id, new File([new Uint8Array(61 * MB)], 'çene.zip'), (yuzde) =>
    yuzdeler.push(yuzde),
  )
  expect(depo.olcuStlleri[0].icerik().length).toBe(61 * MB)
  expect(yuzdeler.at(-1)).toBe(100)
  const once = istekler.length
  // Only the reported size is replaced, one byte above the limit, so no such amount of memory is
  // needed.
  const buyuk = Object.defineProperty(stl('b.zip'), 'size', { value: 250 * MB + 1 })
  await expect(dosyaGonder('lab', 'stl', olcu.id, buyuk)).rejects.toThrow('STL dosyası 250MB üstü olamaz')
  // The size is checked before anything is sent; not even the list is asked for.
  expect(istekler).toHaveLength(once)
})
