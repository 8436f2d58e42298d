/*
 * Checks the merging functions on small hand-made answers, without a page or a server. The
 * builders fill in only the fields that a case needs and cast the rest away, so each expectation
 * can be worked out by hand. The cases turn mainly on the approval flag, on branches that have no
 * list, and on rows keeping the name of their branch.
 */
import { expect, test } from 'vitest'
import { listeleriBirlestir, ozetleriBirlestir, takvimleriBirlestir } from './birlestir'
import type { TahsilatListesi, TahsilatOzet } from './types'

test('several branches as one list', () => {
  // Each branch pays in 100 and lists one patient whose id is ten times its own; `ek` comes last
  // and overrides these defaults.
  const sube = (subeId: number, ek: Partial<TahsilatListesi>) =>
    ({
      subeId,
      subeAd: `Şube ${subeId}`,
      listeOlusturuldu: 1,
      romHedefOnayli: 1,
      buAyOdenen: 100,
      hastalar: [{ hastaId: subeId * 10 }],
      hekimListesi: [{ ad: 'Veli', count: 1 }],
      ...ek,
    }) as TahsilatListesi
  const birlesik = listeleriBirlestir(6, 2026, [
    sube(1, { editUnlocked: 1 }),
    sube(2, {
      hekimListesi: [
        { ad: null, count: 3 },
        { ad: 'Veli', count: 1 },
      ],
    }),
    sube(3, { listeOlusturuldu: 0, romHedefOnayli: 0, hastalar: [] }),
  ])
  // Three times 100 makes 300, so a branch without a list still adds its payments, while its
  // missing approval is ignored. The open lock of branch 1 does not carry over.
  expect(birlesik).toMatchObject({ listeOlusturuldu: 1, romHedefOnayli: 1, buAyOdenen: 300, editUnlocked: 0 })
  expect(birlesik.hastalar.map((h) => [h.hastaId, h.subeAd])).toEqual([
    [10, 'Şube 1'],
    [20, 'Şube 2'],
  ])
  // Veli has 1 in each branch and the patients without a doctor are 3 in one, a tie that keeps the
  // order of first appearance.
  expect(birlesik.hekimListesi).toEqual([
    { ad: 'Veli', count: 3 },
    { ad: null, count: 3 },
  ])
  // With no list at all, nothing counts as approved.
  expect(listeleriBirlestir(6, 2026, [sube(3, { listeOlusturuldu: 0 })]).romHedefOnayli).toBe(0)

  // A branch without listed patients waits for no approval.
  const ozet = (hastaAdet: number, romHedefOnayli: number) => ({ hastaAdet, romHedefOnayli }) as TahsilatOzet
  expect(ozetleriBirlestir([ozet(4, 1), ozet(0, 0)])).toMatchObject({ hastaAdet: 4, romHedefOnayli: 1 })
  expect(ozetleriBirlestir([ozet(4, 1), ozet(2, 0)]).romHedefOnayli).toBe(0)
})

test('merged months add up day by day; the target is approved when every branch with a list has approved it', () => {
  // A day needs all seven row lists, even empty ones, because the merge maps over each of them.
  const gun = (no: number, orijinalPlan = 0, ...detayIdler: number[]) => {
    const bos = { eklenenSatirlar: [], ertelendiSatirlar: [], failSatirlar: [], bekleniyorSatirlar: [], satirlar: [] }
    return { gun: no, orijinalPlan, ...bos, tahsilatlar: [], planSatirlar: detayIdler.map((detayId) => ({ detayId })) }
  }
  const ay = (alanlar: object) =>
    ({ snapshotYok: 0, romHedefOnayli: 1, hekimListesi: [], gunler: [], hastaTaksitMap: {}, ...alanlar }) as never
  const a = ay({ subeAd: 'A', gunler: [gun(1, 500, 1)] })
  const b = ay({ subeAd: 'B', gunler: [gun(1, 300, 2), gun(2)] })
  const listesiz = ay({ snapshotYok: 1, romHedefOnayli: 0 })

  const birlesik = takvimleriBirlestir([a, b, listesiz])
  expect(birlesik).toMatchObject({ snapshotYok: 0, romHedefOnayli: 1 })
  // Day 1 is in both months, 500 + 300 = 800; day 2 comes from B alone.
  expect(birlesik.gunler.map((g) => g.orijinalPlan)).toEqual([800, 0])
  expect(birlesik.gunler[0].planSatirlar.map((s) => [s.detayId, s.subeAd])).toEqual([
    [1, 'A'],
    [2, 'B'],
  ])
  expect(takvimleriBirlestir([a, ay({ romHedefOnayli: 0 })]).romHedefOnayli).toBe(0)
  expect(takvimleriBirlestir([listesiz])).toMatchObject({ snapshotYok: 1, romHedefOnayli: 0 })
})
