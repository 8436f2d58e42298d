/*
 * Checks the rules behind the lists without a page or a server: filtering, sorting, totals and
 * when an order is late. The rows carry just the fields that a case needs and are cast to the full
 * type, so a rule that begins to read another field will find it undefined here. `SATIRLAR` serves
 * both the filters and the count of member states, so a change to it shifts the expectations of
 * both.
 */
import { expect, it } from 'vitest'
import { sirala } from '../../shared/liste/liste'
import { alarmda } from '../alarm'
import type { OlcuDurum } from '../olcu'
import type { OlcuListeSatiri, OlcuListeUyesi } from '../types'
import { borcToplami, SIRALAMA, tutar, uyeDurumlari, type SiraAlani } from './satir'
import { bosSuzgec, suz, type Suzgec, type SuzgecAlani } from './suzgec'

/**
 * One character makes one member charged 100, and a space makes one with an empty state. "OR " is
 * thus an approved member, a rejected one and one without a decision.
 */
const uyeler = (durumlar: string) =>
  [...durumlar].map((durum, id) => ({ id, durum: durum.trim(), ucret: 100 }) as OlcuListeUyesi)
const satir = (id: number, alanlar: Partial<OlcuListeSatiri> = {}) =>
  ({ id, uyeList: [], durum: 'B', ...alanlar }) as unknown as OlcuListeSatiri

/**
 * The ids share the beginning "10" in two rows, and the screw counts include both a missing one
 * and 0. The names mix dotted and dotless i, on which a plain comparison of lower-case texts would
 * fail.
 */
const SATIRLAR = [
  satir(101, { hastaAdSoyad: 'IŞIL İNAN', multiUnitVidaAdet: null, uyeList: uyeler('OO'), takildi: true }),
  satir(102, { hastaAdSoyad: 'Ilgaz Er', multiUnitVidaAdet: 2, uyeList: uyeler('OR ') }),
  satir(203, { hastaAdSoyad: 'ÖMER', multiUnitVidaAdet: 0, uyeList: uyeler('AR'), tip: 1 }),
  satir(204, { hastaAdSoyad: '', multiUnitVidaAdet: 1 }),
]

// "il" finds both IŞIL and Ilgaz, as the kinds of i are treated alike. `NONE` means no approved
// member: it takes in "AR" as well as an order without members. With a minimum charge of 100,
// order 101 would pass with its 200, but it is fitted, so 102 remains.
it.each<[Partial<Suzgec>, number[]]>([
  [{}, [101, 102, 203, 204]],
  [{ takipNo: '10' }, [101, 102]],
  [{ hasta: 'ışıl' }, [101]],
  [{ hasta: 'il' }, [101, 102]],
  // Without recorded screws there are none.
  [{ vida: '0' }, [101, 203]],
  [{ uyeDurum: 'O' }, [101]],
  [{ uyeDurum: 'KARISIK' }, [102]],
  [{ uyeDurum: 'NONE' }, [203, 204]],
  [{ takildi: '0' }, [102, 203, 204]],
  [{ onayUcretMin: '100', takildi: '0' }, [102]],
  [{ tip: '1' }, [203]],
  [{ tip: '0' }, [101, 102, 204]],
])('filter %j lets %j through', (suzgec, idler) => {
  // The fields that a case sets stand for the boxes on the screen; the other filters are filled in
  // empty.
  const alanlar = Object.keys(suzgec) as SuzgecAlani[]
  expect(suz(SATIRLAR, { ...bosSuzgec(), ...suzgec }, alanlar).map((s) => s.id)).toEqual(idler)
  // A filter whose box is not on the screen does nothing.
  expect(suz(SATIRLAR, { ...bosSuzgec(), ...suzgec }, [])).toHaveLength(4)
})

it('sorts orders without a debt before all others, and started work between work to be started and work that is done', () => {
  const satirlar = [
    satir(1, { kalanBorc: 0, durum: 'O' }),
    satir(2, { kalanBorc: null, aktifAsamaDurum: 'C' }),
    satir(3, { kalanBorc: -50 }),
  ]
  // `eksik: 'kucuk'` puts missing values first, so the debts come as null, -50, 0. By work, order
  // 3 waits at `B`, order 2 has been started and order 1 at `O` is done.
  const sirali = (alan: SiraAlani) => sirala(satirlar, SIRALAMA[alan], 'artan', { eksik: 'kucuk' }).map((s) => s.id)
  expect(sirali('kalanBorc')).toEqual([2, 3, 1])
  expect(sirali('islem')).toEqual([3, 2, 1])
})

it('counts the debt of a patient with several orders once, and writes nothing as a dash', () => {
  // Two orders share patient 7, so the total is 1200.4 and not 2400.8.
  const borclu = { hastaId: 7, kalanBorc: 1200.4 }
  const toplam = borcToplami([satir(1, borclu), satir(2, borclu), satir(3, { hastaId: 8, kalanBorc: null })])
  // Amounts are rounded to whole ones, which makes -0.3 a zero and therefore a dash.
  expect([toplam, 0, -0.3].map(tutar)).toEqual(['1.200 ₺', '—', '—'])
  // "OO", "OR " and "AR" hold three O and two R; the two that wait are the A and the member
  // without a state.
  expect(uyeDurumlari(SATIRLAR).map(({ isaret, adet }) => `${isaret} ${adet}`)).toEqual(['✓ 3', '⏳ 2', '✗ 2'])
})

// The limit depends on the stage: `B` is late from day 2 and `F` from day 9, while at `G` and `C1`
// even 99 days raise no alarm.
it.each<[OlcuDurum, number, boolean]>([
  ['B', 1, false],
  ['B', 2, true],
  ['F', 8, false],
  ['F', 9, true],
  ['G', 99, false],
  ['C1', 99, false],
])('an order at %s that has waited %i days is late: %s', (durum, gecenGunSayisi, gec) => {
  expect(alarmda({ durum, gecenGunSayisi })).toBe(gec)
})
