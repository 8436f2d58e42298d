/*
 * Runs the stage machine directly on a store that is rebuilt before each test, without any HTTP.
 * Every group takes a demo order by the stage it waits for, moves it, and then looks at the order,
 * its members, its rows and the store's other lists. The outer `beforeEach` has to run before
 * those of the groups, since `bekleyen` searches the fresh `depo`.
 */
import { beforeEach, describe, expect, test } from 'vitest'
import type { OlcuDurum } from '../../src/lab/olcu'
import { depoKur, type Depo } from '../store'
import {
  asamaBaslat,
  asamaBitir,
  asamaGeriAl,
  durumDuzelt,
  kararVer,
  klinikGecisi,
  modelBildir,
  takilacakMi,
  takildiYaz,
} from './durumMakinesi'
import type { OlcuKaydi } from './tablolar'

let depo: Depo
let olcu: OlcuKaydi
/**
 * A fixed moment, so that the day of a kept promise can be compared exactly.
 */
const yapan = { userId: 1, an: '2026-03-02 10:00:00' }
const YENI_IS = { labIslemTipId: 804, renk: '2M2', abutmentTip: 'NO' as const, rptTipIdler: [841], aciklama: 'Renk' }
/** An order of several members that waits for the stage, with nothing open. */
const bekleyen = (durum: OlcuDurum) => {
  // More than one member lets a decision on the first leave others over; a last row with an end
  // date means no stage is under way.
  const uygun = (o: OlcuKaydi) => o.durum === durum && o.uyeler.length > 1 && o.asamalar.at(-1)!.tarih
  return depo.olculer.find(uygun)!
}
beforeEach(() => {
  depo = depoKur()
})

describe("the laboratory's stages", () => {
  beforeEach(() => {
    olcu = bekleyen('D')
  })
  test('are started once, finished once, and follow the table', () => {
    expect(() => asamaBitir(depo, olcu, 'E', {}, yapan)).toThrow('Başlatılmış aşama yok')
    asamaBaslat(depo, olcu, yapan)
    // The open row bears the code of the work, E, while the order itself still waits at D.
    expect(olcu.asamalar.at(-1)).toMatchObject({ durum: 'E', tarih: null })
    expect(() => asamaBaslat(depo, olcu, yapan)).toThrow('Aşama zaten başlatılmış')
    // A refused target changes nothing: the order stays at D and the row stays open, so the finish
    // below succeeds.
    expect(() => asamaBitir(depo, olcu, 'M', {}, yapan)).toThrow('gönderilemez')
    expect(olcu.durum).toBe('D')
    asamaBitir(depo, olcu, 'E', { implantMarkaId: 861 }, yapan)
    expect(olcu).toMatchObject({ durum: 'E', implantMarkaId: 861 })
  })
  // Each case gives the answers in order, whether the first request is finished right after the
  // first answer, and the status and note of the requests left at the end. Notes are compared by
  // whole lines, so `Alt` is added although `Alt çene` already contains it.
  test.each<[neden: string, cevaplar: [0 | 1, string][], bitmis: boolean, sonuc: [number, string][]]>([
    [
      'the same yes asks once',
      [
        [1, 'Alt çene'],
        [1, ''],
      ],
      false,
      [[0, 'Alt çene']],
    ],
    [
      'an open request takes the new note',
      [
        [1, 'Alt çene'],
        [1, 'Alt'],
      ],
      false,
      [[0, 'Alt çene\nAlt']],
    ],
    [
      'a no withdraws it',
      [
        [1, 'Alt çene'],
        [0, ''],
      ],
      false,
      [],
    ],
    [
      'a finished model is not asked for again',
      [
        [1, ''],
        [1, ''],
      ],
      true,
      [[2, '']],
    ],
    [
      'a new note after it asks for another',
      [
        [1, ''],
        [1, 'Üst'],
      ],
      true,
      [
        [2, ''],
        [0, 'Üst'],
      ],
    ],
    [
      'so does a yes after a no',
      [
        [1, ''],
        [0, ''],
        [1, ''],
      ],
      true,
      [
        [2, ''],
        [0, ''],
      ],
    ],
  ])('model requests: %s', (_, cevaplar, bitmis, sonuc) => {
    // Demo requests would show up in the result, and `modelExist` must not be 1 or a first yes
    // without a note would ask for nothing.
    depo.modelTalepler = []
    olcu.modelExist = null
    cevaplar.forEach(([modelExist, not], i) => {
      modelBildir(depo, olcu, modelExist, not)
      // Status 2 is a finished request: a later yes doesn't reuse it and a no doesn't remove it.
      if (bitmis && !i) depo.modelTalepler[0].durum = 2
    })
    expect(depo.modelTalepler.map((m) => [m.durum, m.aciklama])).toEqual(sonuc)
  })
  // From D, KK and G lie past the design, so its row is closed under user 7; FR and C1 don't, so
  // the row is dropped.
  test.each<[yeni: OlcuDurum, tasarim: string[]]>([
    ['KK', ['E 7']],
    ['G', ['E 7']],
    ['FR', []],
    ['C1', []],
  ])('set by hand to %s while a design is open, credit it to its designer or not at all', (yeni, tasarim) => {
    const once = olcu.asamalar.length
    asamaBaslat(depo, olcu, { userId: 7 })
    durumDuzelt(depo, olcu, yeni)
    // Reads `olcu.asamalar` anew on each call, because breaking work off replaces the array. The
    // suffix would betray a row that was left open.
    const yapilan = () => olcu.asamalar.slice(once).map((a) => `${a.durum} ${a.userId}${a.tarih ? '' : ' open'}`)
    expect(yapilan()).toEqual(tasarim)
    // Of the two forward targets only KK has laboratory work to start. User 8 must get a row of
    // their own and leave the one of user 7 alone.
    if (yeni !== 'KK') return
    asamaBaslat(depo, olcu, { userId: 8 })
    asamaBitir(depo, olcu, 'N', {}, { userId: 8 })
    expect(yapilan()).toEqual([...tasarim, 'KK 8'])
  })
  // The clinic moves orders only from A to B and from F to G, so at D even a valid target is
  // refused.
  test('belong to the laboratory: the clinic can neither ship nor take in', () => {
    expect(() => klinikGecisi(depo, olcu, 'G', { aciklama: '' }, yapan)).toThrow('başka bir aşamaya geçti')
  })
})

describe("the clinic's decision", () => {
  beforeEach(() => {
    olcu = bekleyen('G')
  })
  const durumlar = () => olcu.uyeler.map((u) => u.durum).join('')

  // The columns are the decision, how many members are chosen, the status of the chosen and of the
  // others, the order's new status, and the new order's `tip` and `alinmaTipi`. Approval refuses
  // those not chosen, the other two refuse the chosen: with three members `ORR` against `ROO`.
  test.each([
    ['ONAY', 1, 'O', 'R', 'R1', 1, 'D'],
    ['RPT', 1, 'R', 'O', 'R1', 1, 'D'],
    ['DUZELTME', 1, 'R', 'O', 'R2', 2, 'A'],
  ] as const)('%s of some members makes a new order for the rest', (karar, adet, secilen, diger, son, tip, alinma) => {
    const secilenler = olcu.uyeler.slice(0, adet)
    const yeni = kararVer(
      depo,
      olcu,
      karar,
      secilenler.map((u) => u.id),
      YENI_IS,
      yapan,
    )!
    expect(durumlar()).toBe(secilen + diger.repeat(olcu.uyeler.length - 1))
    expect(olcu.durum).toBe(son)
    expect(yeni).toMatchObject({ durum: 'A', tip, alinmaTipi: alinma, hastaId: olcu.hastaId, oncekiOlcuId: olcu.id })
    expect(yeni.uyeler.map((u) => u.disNo)).toEqual(olcu.uyeler.filter((u) => u.durum === 'R').map((u) => u.disNo))
    // The order has left G, so this is refused before the search for an existing successor.
    expect(() => kararVer(depo, olcu, karar, [olcu.uyeler[0].id], YENI_IS, yapan)).toThrow('beklemiyor')
  })
  test('leaves accepted work to be fitted; what was wholly refused is fitted no longer', () => {
    // Marked as fitted first, so that the decision has a mark to keep or to clear.
    takildiYaz(depo, olcu, true)
    kararVer(depo, olcu, 'RPT', [olcu.uyeler[0].id], YENI_IS, yapan)
    expect([takilacakMi(olcu), olcu.takildiTarih !== null]).toEqual([true, true])
    // The first order is now at R1, so this finds a different one.
    olcu = bekleyen('G')
    takildiYaz(depo, olcu, true)
    kararVer(
      depo,
      olcu,
      'RPT',
      olcu.uyeler.map((u) => u.id),
      YENI_IS,
      yapan,
    )
    expect([takilacakMi(olcu), olcu.takildiTarih]).toEqual([false, null])
  })
  test('on all members ends the order; a foreign member is refused', () => {
    // The refusal comes before any change, so the same order can still be approved below.
    expect(() => kararVer(depo, olcu, 'ONAY', [1], null, yapan)).toThrow()
    expect(
      kararVer(
        depo,
        olcu,
        'ONAY',
        olcu.uyeler.map((u) => u.id),
        null,
        yapan,
      ),
    ).toBeNull()
    expect([olcu.durum, durumlar()]).toEqual(['O', 'O'.repeat(olcu.uyeler.length)])
  })
  test('is taken back together with its stage rows', () => {
    kararVer(
      depo,
      olcu,
      'ONAY',
      olcu.uyeler.map((u) => u.id),
      null,
      yapan,
    )
    // Approval added a single row O. Taking it back removes that row and returns all members to A,
    // which is what `uye` counts.
    expect(asamaGeriAl(depo, olcu, { hedefDurum: 'G', silinecekAsama: 'O' })).toEqual({
      silinen: 1,
      uye: olcu.uyeler.length,
    })
    expect([olcu.durum, durumlar()]).toEqual(['G', 'A'.repeat(olcu.uyeler.length)])
  })
  test('that was taken back makes no second new order while the first one stands', () => {
    const rpt = () => kararVer(depo, olcu, 'RPT', [olcu.uyeler[0].id], YENI_IS, yapan)
    const ilk = rpt()!
    takildiYaz(depo, olcu, true)
    // At G the work is still with the clinic, so the fitted mark outlives the step back.
    asamaGeriAl(depo, olcu, { hedefDurum: 'G', silinecekAsama: 'R1' })
    expect(olcu.takildiTarih).not.toBeNull()
    expect(rpt).toThrow(`#${ilk.id}`)
    // The link is looked up in `depo.olculer`, so once the first new order is gone from there the
    // same decision passes.
    depo.olculer = depo.olculer.filter((o) => o !== ilk)
    expect(rpt()).toMatchObject({ oncekiOlcuId: olcu.id })
    // Back on the bench, the work is in nobody's mouth.
    asamaGeriAl(depo, olcu, { hedefDurum: 'E1', silinecekAsama: null })
    expect(olcu.takildiTarih).toBeNull()
  })
})

test('fitting the work keeps the promise, and taking the mark back opens it again', () => {
  olcu = bekleyen('G')
  // Another order of this patient fitted on the same day would keep the promise, and an existing
  // mark on this one would make `takildiYaz` return at once.
  for (const o of depo.olculer) o.takildiTarih = null
  // Leaves the patient a single open promise, placed last; the remaining fields are borrowed from
  // a demo record.
  depo.bitimler = depo.bitimler
    .filter((b) => b.hastaId !== olcu.hastaId)
    .concat({
      ...depo.bitimler[0],
      hastaId: olcu.hastaId,
      durum: 'ACIK',
      gerceklesmeKaynak: null,
    })
  // Held by reference: both checks below rely on the record being changed in place.
  const soz = depo.bitimler.at(-1)!
  takildiYaz(depo, olcu, true, yapan.an)
  expect(soz).toMatchObject({ durum: 'GERCEKLESTI', gerceklesmeTarih: '2026-03-02', gerceklesmeKaynak: 'OLCU_TAKILDI' })
  takildiYaz(depo, olcu, false)
  expect(soz).toMatchObject({ durum: 'ACIK', gerceklesmeTarih: null })
})
