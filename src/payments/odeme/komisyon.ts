import type { KlinikHasta } from '../../patient/types'
import { icerir } from '../../shared/metin'

/** What the bank keeps of a card payment, in percent. Client and server work it out by the same rules. */
const KREDI_KARTI = 3.74

/** On a virtual card terminal the rate follows from the number of instalments. */
export const taksitSecenekleri = [
  { taksit: 1, ad: 'Tek Çekim', oran: 3.77 },
  { taksit: 2, ad: '2 Taksit', oran: 7.59 },
  { taksit: 3, ad: '3 Taksit', oran: 9.76 },
  { taksit: 4, ad: '4 Taksit', oran: 11.95 },
  { taksit: 5, ad: '5 Taksit', oran: 13.85 },
  { taksit: 6, ad: '6 Taksit', oran: 16.04 },
  { taksit: 7, ad: '7 Taksit', oran: 18.6 },
  { taksit: 8, ad: '8 Taksit', oran: 20.73 },
  { taksit: 9, ad: '9 Taksit', oran: 22.89 },
] as const

/** Outside branches that take credit cards through the group's bank contract. */
const KREDI_KARTI_SUBELERI = [380185]

type OdemeYolu = 'online' | 'taksitli' | 'kredi' | 'duz'
type HastaSubesi = Pick<KlinikHasta, 'subeTip' | 'subeId'>

/** How a payment by this method goes, at the patient's own branch. */
export function odemeYolu(turAd: string, hasta: HastaSubesi): OdemeYolu {
  const grup = hasta.subeTip === '1'
  if (icerir(turAd, 'online')) return 'online'
  if (grup && icerir(turAd, 'sanal')) return 'taksitli'
  if ((grup || KREDI_KARTI_SUBELERI.includes(Number(hasta.subeId))) && icerir(turAd, 'kredi')) return 'kredi'
  return 'duz'
}

export const taksitOrani = (taksit: number | null) => taksitSecenekleri.find((s) => s.taksit === taksit)?.oran ?? 0

export function kesintiOrani(yol: OdemeYolu, taksit: number | null): number {
  if (yol === 'taksitli') return taksitOrani(taksit)
  return yol === 'kredi' ? KREDI_KARTI : 0
}

/** The commission on what the patient pays, rounded down to a whole lira. */
export const kesintiTutari = (odenen: number, oran: number) =>
  odenen > 0 && oran > 0 ? Math.floor((odenen * oran) / 100) : 0
