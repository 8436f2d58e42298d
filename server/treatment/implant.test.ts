/*
 * Runs the implant and abutment routes against the demo store and checks which requests pass and
 * what the store holds afterwards. A test logs in under one role, sends requests through `gonder`,
 * and compares the status with the records in `s.depo`, which the routes change in place. Because
 * of those changes the server is set up again before each test. Requests sent together stand for
 * two users acting at once, and exactly one of them may win.
 */
import { beforeEach, describe, expect, it } from 'vitest'
import { girisYap, sunucuKur, type Sunucu } from '../../test/ekran'
import { api } from '../../src/shared/api'
import { takiliMi } from '../../src/treatment/implant/implant'

let s: Sunucu
beforeEach(() => (s = sunucuKur()))

/**
 * Accepting any status keeps a refusal from throwing, so that a test can compare 403 or 409 like
 * any other result.
 */
const gonder = async (yol: string, govde?: object) => {
  const { status, data } = await api.post(`/api/v2/klinik/${yol}`, govde, { validateStatus: () => true })
  return [status, data]
}
const ara = async (term: string) =>
  (await api.get('/api/v2/klinik/implant/ara', { params: { term } })).data as unknown[]
/** A free implant of the first branch, and what a match on patient 1030 needs besides. */
function hazirla() {
  // The free implants are listed once, before anything is matched: `implantlar[0]` stays the same
  // implant after it has been used.
  const { implantStok, implantEslesmeler } = s.depo
  const implantlar = implantStok.filter((i) => i.subeId === 1 && !implantEslesmeler.some((e) => e.implantId === i.id))
  const govde = { tedaviId: null, disNo: '21', doktorId: 12, baglayanHekimId: 11, tarih: '2026-06-15', aciklama: '' }
  // `ek` is spread last, so a test can replace any field, the implant included.
  const ekle = (ek: object = {}, hastaId = 1030) =>
    gonder(`hasta/${hastaId}/implant/ekle`, { implantId: implantlar[0].id, ...govde, ...ek })
  // Looked up at each call, since a new match is pushed to the end and an undo takes it out again.
  const sonuncu = () => s.depo.implantEslesmeler.at(-1)!
  return { implantlar, ekle, sonuncu }
}

it('starts with matches that keep its own rules', () => {
  const eslesmeler = s.depo.implantEslesmeler
  const farkli = (anahtarlar: unknown[]) => expect(new Set(anahtarlar).size).toBe(anahtarlar.length)
  expect(new Set(eslesmeler.map((e) => e.durum))).toEqual(new Set(['A', 'O', 'F']))
  farkli(eslesmeler.map((e) => e.implantId))
  // Only matches that still hold their tooth are compared; a failed one may share it with its
  // successor.
  farkli(eslesmeler.filter(takiliMi).map((e) => `${e.hastaId}/${e.disNo}`))
  // An empty array vanishes in `flatMap`, so matches without an abutment don't count as duplicates
  // of each other.
  farkli(eslesmeler.flatMap((e) => e.multiUnitId ?? []))
})

describe('a stock implant is used once only', () => {
  it('whatever arrives twice, at the same time, for two patients', async () => {
    await girisYap('mudur')
    const { implantlar, ekle } = hazirla()
    // All four name the same implant, so another patient or another tooth must not help. The
    // statuses are sorted because any of them may come first.
    const sonuclar = await Promise.all([ekle(), ekle(), ekle({}, 1031), ekle({ disNo: '22' })])
    expect(sonuclar.map(([durum]) => durum).sort()).toEqual([200, 409, 409, 409])
    expect(s.depo.implantEslesmeler.filter((e) => e.implantId === implantlar[0].id)).toHaveLength(1)
    expect(await ara(implantlar[0].seriNo)).toEqual([])
  })
  it('goes back to stock by an undo, never after a failure, which frees the tooth', async () => {
    await girisYap('mudur')
    const { implantlar, ekle, sonuncu } = hazirla()
    await ekle()
    expect(await gonder(`implant-hasta/${sonuncu().id}/eslestirme-kaldir`)).toEqual([200, {}])
    expect(await ara(implantlar[0].seriNo)).toHaveLength(1)

    await ekle()
    const ilk = sonuncu()
    expect(await ekle({ implantId: implantlar[1].id })).toEqual([409, "21 no'lu dişte zaten implant takılı."])
    expect(await gonder(`implant-hasta/${ilk.id}/fail`)).toEqual([200, {}])
    expect((await gonder(`implant-hasta/${ilk.id}/fail`))[0]).toBe(409)
    expect(await ara(implantlar[0].seriNo)).toEqual([])
    // The tooth is free after the failure, yet the same implant is still refused; the next line
    // shows that another one fits there.
    expect((await ekle())[0]).toBe(409)
    expect((await ekle({ implantId: implantlar[1].id }))[0]).toBe(200)
  })
})

it('keeps an approved match', async () => {
  await girisYap('mudur')
  const { ekle, sonuncu } = hazirla()
  await ekle()
  expect((await gonder(`implant-hasta/${sonuncu().id}/onayla`))[0]).toBe(200)
  // Approval and undo both need a waiting match, so the first approval closes the way to either.
  expect((await gonder(`implant-hasta/${sonuncu().id}/onayla`))[0]).toBe(409)
  expect((await gonder(`implant-hasta/${sonuncu().id}/eslestirme-kaldir`))[0]).toBe(409)
})

it('refuses what no tab would send', async () => {
  await girisYap('mudur')
  const { implantlar, ekle } = hazirla()
  const baskasinin = s.depo.tedaviler.find((t) => t.hastaId !== 1030)!
  const adet = s.depo.implantEslesmeler.length
  // The pair holds `ek` on both sides only so that a failing case names itself. The last case
  // sends the other treatment's own tooth along, so a differing tooth can't be the reason for its
  // refusal.
  for (const [ek, durum] of [
    [{ disNo: '19' }, 400],
    [{ tarih: '2026-02-31' }, 400],
    [{ doktorId: null }, 400],
    [{ baglayanHekimId: 999 }, 400],
    [{ implantId: -1 }, 400],
    [{ tedaviId: baskasinin.id, disNo: baskasinin.disNo }, 409],
  ] as const)
    expect([ek, (await ekle(ek))[0]]).toEqual([ek, durum])
  // Some of these are refused while the new record is being put together, and even then nothing
  // may be stored.
  expect(s.depo.implantEslesmeler).toHaveLength(adet)

  await girisYap('sekreter')
  expect((await ekle({ implantId: s.depo.implantStok.find((i) => i.subeId === 2)!.id }))[0]).toBe(403)
  expect((await ekle({ implantId: implantlar[0].id }, 2001))[0]).toBe(403)
  expect((await ekle({ doktorId: 22 }))[0]).toBe(403)
})

it('corrects the tooth of a failed implant too, also to one that carries another by now', async () => {
  await girisYap('mudur')
  const { ekle, implantlar, sonuncu } = hazirla()
  await ekle()
  await ekle({ implantId: implantlar[1].id, disNo: '22' })
  const eslesme = sonuncu()
  await gonder(`implant-hasta/${eslesme.id}/fail`)
  // The route rewrites date, doctors and note as well, so the whole record is sent back with just
  // the tooth replaced.
  const duzelt = async (disNo: string) =>
    (await gonder(`implant/takilan/${eslesme.id}/guncelle`, { ...eslesme, disNo }))[0]
  expect(await duzelt('19')).toBe(400)
  expect(await duzelt('21')).toBe(200)
  expect(eslesme.disNo).toBe('21')
})

it.each([
  ['sekreter', { onayla: 403, 'eslestirme-kaldir': 403, fail: 200 }],
  ['htb_user', { fail: 403, onayla: 200 }],
  ['doktor', { onayla: 403, fail: 200 }],
])('%s may do on a waiting match: %o', async (kullanici, haklar) => {
  await girisYap(kullanici)
  const id = s.depo.implantEslesmeler.find((e) => e.durum === 'A' && e.hastaId < 2000)!.id
  // The order of the entries matters: refused actions come first and leave the match waiting, then
  // the permitted one changes its state.
  for (const [islem, durum] of Object.entries(haklar))
    expect((await gonder(`implant-hasta/${id}/${islem}`))[0]).toBe(durum)
})

it('pairs one abutment with one implant', async () => {
  const bos = s.depo.implantEslesmeler.filter((e) => e.hastaId < 2000 && e.multiUnitId == null)
  const [a, b, d] = bos.filter((e) => e.durum !== 'F')
  const kullanilan = new Set(s.depo.implantEslesmeler.map((e) => e.multiUnitId))
  const [m, n, o] = s.depo.multiUnitStok.filter((x) => x.subeId === 1 && !kullanilan.has(x.id)).map((x) => x.id)
  const eslestir = async (implantHastaId: number, abutmentId: number) =>
    (await gonder('multiunit/eslestir', { implantHastaId, abutmentId }))[0]

  await girisYap('sekreter')
  expect(await eslestir(a.id, m)).toBe(403)
  await girisYap('doktor')
  expect(await eslestir(bos.find((e) => e.durum === 'F')!.id, m)).toBe(409)
  // Requests that are sent at once may arrive in any order: one of them succeeds.
  expect((await Promise.all([eslestir(a.id, m), eslestir(a.id, n)])).sort()).toEqual([200, 409])
  // Either abutment may have won the first race; the one left over is what the next two implants
  // compete for.
  const bosta = a.multiUnitId === m ? n : m
  expect((await Promise.all([eslestir(b.id, bosta), eslestir(d.id, bosta)])).sort()).toEqual([200, 409])
  // The default sort compares as text, where digits come before "null", so the id stands first
  // whichever implant got it.
  expect([b.multiUnitId, d.multiUnitId].sort()).toEqual([bosta, null])
  const stok = (await api.get('/api/v2/klinik/multiunit/stok', { params: { subeId: 1 } })).data as { id: number }[]
  expect(stok.map((x) => x.id)).toContain(o)
  expect(stok.map((x) => x.id)).not.toContain(m)
  expect(stok.map((x) => x.id)).not.toContain(n)
})
