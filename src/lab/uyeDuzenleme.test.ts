/*
 * Runs the member editor against a fake server held in memory and checks both what was sent and
 * what ended up stored. The mocked reads copy kayitli; the mocked writes log themselves in
 * yazilan, take their fate from olaylar and change kayitli. A test makes its edits, sets those
 * variables, then saves one or more times. Comparing yazilan matters as much as comparing the
 * stored members, since a repeated change would leave no trace in them.
 */
import { AxiosError, type AxiosResponse } from 'axios'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { api } from '../shared/api'
import type { OlcuUye } from './types'
import { uyelereYaz, useUyeDuzenleme } from './uyeDuzenleme'

type Uye = Pick<OlcuUye, 'id' | 'disNo' | 'labIslemTipId' | 'durum' | 'ucret'>
const uye = (id: number, disNo: string, ucret = 100): Uye => ({ id, disNo, labIslemTipId: 801, durum: 'A', ucret })

/** What the server holds, and what becomes of the coming writes: done, refused, or done with the answer lost. */
let kayitli: Uye[]
/**
 * Both kayip and kopuk fail without a response, but only kayip has stored the write, so the editor
 * must read the members again to tell them apart.
 */
let olaylar: ('oldu' | 'red' | 'kayip' | 'kopuk')[]
/** How often the members can still be read. */
let okumalar: number
let yazilan: string[]

// The editor takes the user's id from a store, so a Pinia must be active. Uncertain saves are kept
// in a module-level map that is not reset here: a test leaving one behind on order 7 would hand
// its rows to the next.
beforeEach(() => {
  setActivePinia(createPinia())
  kayitli = [uye(1, '11'), uye(2, '12'), uye(3, '13')]
  olaylar = []
  okumalar = Infinity
  yazilan = []
  vi.spyOn(api, 'get').mockImplementation(async () => {
    // Compared before it is lowered: 1 lets one read through and fails the next, while Infinity
    // never runs down.
    if (okumalar-- <= 0) throw new AxiosError('koptu')
    return { data: { uyeList: structuredClone(kayitli) } } as never
  })
  vi.spyOn(api, 'post').mockImplementation(async (yol, govde) => {
    const olay = olaylar.shift() ?? 'oldu'
    // The id is the number right before the last part: uye/1/guncelle gives 1, olcu/7/uye/ekle
    // gives none, so additions are logged by tooth.
    const [, id, is] = /(\d+)?\/(\w+)$/.exec(yol)!
    yazilan.push(`${is} ${is === 'ekle' ? (govde as Uye).disNo : id}`)
    if (olay === 'red')
      throw new AxiosError('red', '', undefined, undefined, { status: 409, data: 'Olmaz' } as AxiosResponse)
    if (olay !== 'kopuk') {
      if (is === 'ekle') kayitli.push({ ...(govde as Uye), id: 100 + kayitli.length })
      if (is === 'sil') kayitli = kayitli.filter((u) => u.id !== +id)
      if (is === 'guncelle') kayitli = kayitli.map((u) => (u.id === +id ? { ...u, ...(govde as Uye) } : u))
    }
    if (olay !== 'oldu') throw new AxiosError('koptu')
    return { data: '' } as never
  })
})

/** Two rows added, one changed, one deleted: five writes at the most, in the order of the rows. */
function duzenle() {
  const d = useUyeDuzenleme()
  d.ac(7, kayitli)
  d.satirlar.value[0].ucret = 250
  d.sil(d.satirlar.value[1])
  d.ekle({ disNo: ' üst ', labIslemTipId: 802, ucret: 50 })
  // Equals the row above once that is stored as UST, so one stored member must not count for both.
  d.ekle({ disNo: 'UST', labIslemTipId: 802, ucret: 50 })
  return d
}
const HEPSI = ['guncelle 1', 'sil 2', 'ekle UST', 'ekle UST']
const SONUC = ['11/250', '13/100', 'UST/50', 'UST/50']
const sonuc = () => kayitli.map((u) => `${u.disNo}/${u.ucret}`)

test.each<[string, typeof olaylar, boolean, string[]]>([
  ['all goes well', [], true, HEPSI],
  ['one addition is refused', ['oldu', 'oldu', 'oldu', 'red'], true, [...HEPSI, 'ekle UST']],
  [
    'an addition never arrives',
    ['oldu', 'oldu', 'kopuk'],
    true,
    ['guncelle 1', 'sil 2', 'ekle UST', 'ekle UST', 'ekle UST'],
  ],
  ['every answer is lost', ['kayip', 'kayip', 'kayip', 'kayip'], true, HEPSI],
  ['an answer is lost and the members can not be read', ['oldu', 'oldu', 'kayip'], false, HEPSI],
])('nothing is sent twice, and nothing is left out, when %s', async (_, gelecek, okunurMu, beklenen) => {
  const d = duzenle()
  olaylar = gelecek
  // Whoever saves has read them just before.
  if (!okunurMu) okumalar = 1
  await d.kaydet().catch(() => {})
  if (!okunurMu) {
    await expect(d.kaydet()).rejects.toThrow('okunamadı')
    okumalar = Infinity
  }
  // Sends just the remainder: after the unreadable case three writes are logged, the third turns
  // out to be stored, and one addition is left.
  await d.kaydet()
  expect(yazilan).toEqual(beklenen)
  expect(sonuc()).toEqual(SONUC)
})

test('after a save that broke off the rows can be edited further, added ones too', async () => {
  const d = duzenle()
  olaylar = ['oldu', 'oldu', 'oldu', 'red']
  okumalar = 1
  await expect(d.kaydet()).rejects.toThrow('red')
  // Finds the first UST row, which was stored but has no id yet; its new tooth must go out as a
  // change to that member.
  const eklenen = d.satirlar.value.find((s) => s.disNo === 'UST')!
  eklenen.disNo = '22'
  kayitli = [...kayitli.filter((u) => u.id !== 3), uye(50, '47')]
  okumalar = Infinity
  await d.kaydet()
  expect(sonuc()).toEqual(['11/250', '22/50', '47/100', 'UST/50'])
  expect(d.satirlar.value.map((s) => s.disNo)).toEqual(['11', '22', 'UST', '47'])
})

test('what somebody else has changed is told before anything is written over it', async () => {
  const d = duzenle()
  // The same price of the first, another state of the one to be deleted, and one of the new members.
  kayitli = [
    uye(1, '11', 300),
    { ...uye(2, '12'), durum: 'O' },
    uye(3, '13', 70),
    { ...uye(9, 'UST'), labIslemTipId: 802 },
  ]
  await expect(d.kaydet()).rejects.toThrow('11 (Ücret: 300 ₺); 12 (Durum: Onaylı); ÜST (başkası da ekledi); ÜST (')
  // Member 13 goes unmentioned because its row was not edited here.
  expect([yazilan, d.satirlar.value[0].ucret]).toEqual([[], 250])
  await d.kaydet()
  expect(sonuc()).toEqual(['11/250', '13/70', 'UST/100', 'UST/50', 'UST/50'])

  d.satirlar.value[0].ucret = 260
  // The row leaves the editor once its deletion was told, so the next save has nothing to send.
  kayitli = kayitli.slice(1)
  await expect(d.kaydet()).rejects.toThrow('11 (silindi)')
  await d.kaydet()
  expect(yazilan).toEqual(HEPSI)
})

test('a save goes on with its own order when another one is opened meanwhile', async () => {
  const d = duzenle()
  const kayit = d.kaydet()
  // Runs while the save still waits for its first read.
  d.ac(8, [uye(9, '31')])
  d.satirlar.value[0].ucret = 1
  await kayit
  expect(yazilan).toEqual(HEPSI)
})

test('new rows need a tooth and a work type; several rows take only the fields that were filled in', () => {
  const d = useUyeDuzenleme()
  d.ac(7, [...kayitli, { ...uye(4, '14'), deleted: 1 }])
  expect(d.satirlar.value).toHaveLength(3)
  const yeni = d.ekle({}, d.satirlar.value[0])
  expect(d.eksik()).toBe('Yeni üye için diş no zorunlu')
  yeni.disNo = '24'
  expect(d.eksik()).toBe('Yeni üye için işlem tipi zorunlu')
  d.sil(yeni)
  expect([d.eksik(), d.satirlar.value.length]).toEqual(['', 3])

  expect(uyelereYaz(d.satirlar.value, { labIslemTipId: null, durum: '', ucret: '' })).toBe(false)
  // A price of 0 is a value and gets written; only null and empty text are passed over.
  expect(uyelereYaz(d.satirlar.value, { labIslemTipId: null, durum: 'O', ucret: 0 })).toBe(true)
  expect(d.satirlar.value[2]).toMatchObject({ labIslemTipId: 801, durum: 'O', ucret: 0 })
})
