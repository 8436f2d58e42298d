import type { Odeme, OdemeTur, PlanlananOdeme } from '../../src/payments/types'
import type { Rastgele } from '../rastgele'
import type { Depo } from '../store'

export interface OdemeKaydi extends Omit<Odeme, 'doktorAdSoyad' | 'odemeTurAd'> {
  hastaId: number
}
/** What was paid on a line, and what is left of it, follow from the payments booked against it. */
export interface PlanlananOdemeKaydi extends Omit<PlanlananOdeme, 'odenenMiktar' | 'kalan'> {
  hastaId: number
}

const ODEME_TURLERI = ['Nakit', 'Kredi Kartı', 'Havale / EFT', 'Sanal Pos', 'Online Ödeme']

export function paymentsTablolari() {
  return {
    odemeTurler: ODEME_TURLERI.map((ad, i): OdemeTur => ({ id: i + 1, ad })),
    odemeler: [] as OdemeKaydi[],
    planlananOdemeler: [] as PlanlananOdemeKaydi[],
  }
}

export function paymentsDemo(_depo: Depo, _r: Rastgele) {}
