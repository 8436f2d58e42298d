import type { Odeme, OdemeHarici, OdemeHariciTip, OdemeTalep, OdemeTur, PlanlananOdeme } from '../../src/payments/types'
import type { Rastgele } from '../rastgele'
import type { Depo } from '../store'
import { odemeDemo } from './demo'
import type { MuzakereNotKaydi } from './tahsilat/muzakere'
import { taksitDemo, taksitSonrasiDemo } from './taksitDemo'
import { taksitTablolari } from './taksitKaydi'

/** The branch that took the money, agreed on the treatment or did the work, once the patient has moved on. */
export interface AlanSube {
  alanSubeId?: number
}
export interface OdemeKaydi extends Omit<Odeme, 'doktorAdSoyad' | 'odemeTurAd'>, AlanSube {
  hastaId: number
  /** The card provider's number of an online payment. */
  islemNo?: string
  /** The day on which somebody saw the money on the clinic's bank account, before the provider's own day. */
  hesabaGecis?: string
}
/** What was paid on a line, and what is left of it, follow from the payments booked against it. */
export interface PlanlananOdemeKaydi extends Omit<PlanlananOdeme, 'odenenMiktar' | 'kalan' | 'birlesenler'>, AlanSube {
  hastaId: number
  /** What had been paid or postponed when the line was last given another day: that part didn't move. */
  tasinmayan: number
  /** The day that money postponed from other lines came to; wherever it is moved by hand, it had been due then. */
  gelisGunu?: string
  birlesenler: (PlanlananOdeme['birlesenler'][number] & { gelisGunu?: string })[]
  /** 1 while the patient's answer is waited for. */
  cevapBekliyor: number
}
/** That a request has expired follows from its age and from the debt, its link from the token. */
export interface OdemeTalepKaydi extends Omit<OdemeTalep, 'link' | 'durum'> {
  hastaId: number
  durum: 'BEKLIYOR' | 'ODENDI' | 'IPTAL'
  token: string
  /** Made for a debt of that size, and not in advance: it ends with the debt. */
  borcIcin: boolean
  /** Something was owed when it was made, be it less or for another kind: it ends when nothing is owed any more. */
  borcVardi: boolean
}
export interface OdemeHariciKaydi extends Omit<OdemeHarici, 'hariciTipAd' | 'odemeTurAd'>, AlanSube {
  hastaId: number
}

const ODEME_TURLERI = ['Nakit', 'Kredi Kartı', 'Havale / EFT', 'Sanal Pos', 'Online Ödeme']
const HARICI_TIPLER = ['Ağız Bakım Ürünü', 'Gece Plağı', 'Rapor / Evrak', 'Diğer']

export function paymentsTablolari() {
  return {
    odemeTurler: ODEME_TURLERI.map((ad, i): OdemeTur => ({ id: i + 1, ad })),
    odemeler: [] as OdemeKaydi[],
    planlananOdemeler: [] as PlanlananOdemeKaydi[],
    ...taksitTablolari(),
    muzakereNotlari: [] as MuzakereNotKaydi[],
    odemeTalepler: [] as OdemeTalepKaydi[],
    odemeHariciTipler: HARICI_TIPLER.map((ad, i): OdemeHariciTip => ({ id: i + 1, ad })),
    odemeHariciler: [] as OdemeHariciKaydi[],
  }
}

export function paymentsDemo(depo: Depo, r: Rastgele) {
  taksitDemo(depo, r)
  odemeDemo(depo, r)
  taksitSonrasiDemo(depo, r)
}
