/*
 * Checks the pure functions behind the dialog that finishes a stage of an order. Hand-made orders
 * go in, and a form made by `bitisFormu` is passed on to `bitisHatalari` and `bitisGovdesi`, so
 * first values, messages and the body to send are checked without a screen or a server. The
 * direction of a finished design and the implant line of the note are tested by calling their
 * functions directly.
 */
import { describe, expect, it, test, vi } from 'vitest'
import type { Olcu, OlcuAsama, OlcuUye } from '../types'
import { bitisFormu, bitisGovdesi, bitisHatalari, notaImplantYaz, tasarimYonHatasi } from './bitirme'

const uye = (islemTipAd: string, islemTipTip: 1 | 2) => ({ islemTipAd, islemTipTip }) as OlcuUye
const PLASTIK = uye('Plastik Prova', 1)
const PMMA = uye('PMMA Plastik Prova', 2)
const ZIRKON = uye('Monolitik Zirkonyum', 2)
/**
 * `durum` is where the order stands, while `is` is the work of its one stage. `ek` is spread last,
 * so a case can replace any of the nulls.
 */
const olcu = (durum: string, is: string, uyeList: OlcuUye[], ek: Partial<Olcu> = {}) =>
  ({
    durum,
    uyeList,
    asamaList: [{ id: 1, durum: is, baslamaTarih: '2026-06-15 08:05:00', tarih: null } as OlcuAsama],
    atananTasarimciId: null,
    eskiOlcuTasarimId: null,
    modelExist: null,
    takipTipi: null,
    implantMarkaId: null,
    kazimaBaslamaTarih: null,
    kazimaBitisTarih: null,
    ...ek,
  }) as Olcu

describe('the finish dialog begins with', () => {
  it.each([
    ['the only stage that may follow', olcu('N', 'F', [ZIRKON]), { nextDurum: 'F' }],
    ['the printer, when a designed order holds a try-in', olcu('D', 'E', [ZIRKON, PLASTIK]), { nextDurum: 'PR' }],
    ['the mill for other designs', olcu('D', 'E', [ZIRKON]), { nextDurum: 'E' }],
    ['no stage where several may follow', olcu('B', 'C', [ZIRKON]), { nextDurum: '' }],
    [
      "the earlier order's designer, and a normal priority",
      olcu('B', 'C', [ZIRKON], { eskiOlcuTasarimId: 7, takipTipi: 'NORMAL' }),
      { atananTasarimciId: 7, takipTipi: '' },
    ],
    ['a model for work that is cut back', olcu('D', 'E', [uye('Zirkonyum CUT-BACKLİ', 2)]), { modelExist: 1 }],
    ['no model on implants', olcu('D', 'E', [uye('Cut-Back İMPLANT', 2)]), { modelExist: 0 }],
    ['what acceptance has decided', olcu('D', 'E', [uye('Cut-Back', 2)], { modelExist: 0 }), { modelExist: 0 }],
    [
      'the begin of the work as that of milling',
      olcu('PR', 'PR', [PLASTIK]),
      { kazimaBaslamaTarih: '2026-06-15T08:05', kazimaBitisTarih: '2026-06-15T10:00' },
    ],
  ])('%s', (_, kayit, beklenen) => {
    // The end of milling falls back to the present moment, so the clock has to stand still:
    // 10:00:30 becomes `2026-06-15T10:00`, without the seconds.
    vi.useFakeTimers({ now: new Date('2026-06-15T10:00:30') })
    expect(bitisFormu(kayit)).toMatchObject(beklenen)
  })
})

test('a finished design goes where its members can be made', () => {
  // Each pair holds the first word of the message for `PR` and then for `E`; an empty string means
  // that the way is open. One try-in among other members is enough to close `E`, and PMMA doesn't
  // count as a try-in although its name holds "Plastik".
  const yonler = [[PLASTIK], [PLASTIK, ZIRKON], [PMMA], [ZIRKON]].map((uyeler) => [
    tasarimYonHatasi('PR', uyeler).split(' ')[0],
    tasarimYonHatasi('E', uyeler).split(' ')[0],
  ])
  expect(yonler).toEqual([
    ['', 'Plastik'],
    ['', 'Plastik'],
    ['PMMA', ''],
    ['Zirkonyum', ''],
  ])
})

test('"no implant" is a choice, nothing chosen is not', () => {
  const form = bitisFormu(olcu('D', 'E', [ZIRKON]))
  expect(bitisHatalari('E', form, [ZIRKON])).toMatchObject({ implant: expect.any(String) })
  const yok = { ...form, implant: 'yok' as const }
  // Fields without an error may still be present as `false` or an empty string, so the values are
  // filtered instead of counting keys.
  expect(Object.values(bitisHatalari('E', yok, [ZIRKON])).filter(Boolean)).toEqual([])
  expect(bitisGovdesi('E', yok)).toMatchObject({ implantMarkaId: null })
})

test('the shipment number leads the note', () => {
  const form = bitisFormu(olcu('N', 'F', [ZIRKON]))
  // The prefix stays even when no number was typed, with its space at the end.
  expect(bitisGovdesi('F', form).aciklama).toBe('Kargo No: ')
  expect(bitisGovdesi('F', { ...form, kargoNo: ' 42 ', aciklama: 'Acil' }).aciklama).toBe('Kargo No: 42 — Acil')
})

test("the chosen implant takes the earlier one's place in the note", () => {
  const nobel = { id: 1, ad: 'NOBEL' }
  // Each note is written with a brand and without one. An earlier implant is recognised in either
  // case and ends at the dash or the line break; without a brand it is only taken out.
  expect(
    ['', 'Kenar ince', 'İmplant: OSSTEM — Kenar ince', 'IMPLANT: OSSTEM', 'implant: X\nKenar ince'].map((not) => [
      notaImplantYaz(not, nobel),
      notaImplantYaz(not, undefined),
    ]),
  ).toEqual([
    ['İmplant: NOBEL', ''],
    ['İmplant: NOBEL — Kenar ince', 'Kenar ince'],
    ['İmplant: NOBEL — Kenar ince', 'Kenar ince'],
    ['İmplant: NOBEL', ''],
    ['İmplant: NOBEL — Kenar ince', 'Kenar ince'],
  ])
})
