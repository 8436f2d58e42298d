import { bitisSaati } from '../../patient/randevu/randevu'
import { grupla, sirala } from '../../shared/liste/liste'
import { trSirala } from '../../shared/metin'
import type { Gun } from '../../shared/tarih'
import { SAATLIK_RANDEVU } from '../aday'
import type { KlinikTakvimSatir } from '../types'

const RANDEVU_SURESI = 15
export const RANDEVU_SAATLERI = Array.from({ length: 15 }, (_, i) => 8 + i)
export const RANDEVU_DAKIKALARI = [0, 15, 30, 45]
/** Late evenings are bookable but never suggested. */
const ONERI_SIRASI = [11, 12, 10, 13, 14, 15, 16, 9, 17, 8, 18, 19, 20]

export const iki = (n: number) => String(n).padStart(2, '0')
export const saatBasi = (saat: number) => `${iki(saat)}:00`

/** What is booked in one clock hour of a branch. */
interface SaatYogunlugu {
  saat: number
  klinik: number
  crm: number
  dolu: boolean
  doluyor: boolean
}
type Satir = Pick<KlinikTakvimSatir, 'kaynak' | 'baslamaTarih'>
export const satirSaati = ({ baslamaTarih }: Pick<Satir, 'baslamaTarih'>) => Number(baslamaTarih.slice(11, 13))

/** Only the call centre's own appointments count against the limit. */
export function saatYogunlugu(satirlar: readonly Satir[], saat: number): SaatYogunlugu {
  const saattekiler = satirlar.filter((s) => s.baslamaTarih.length >= 13 && satirSaati(s) === saat)
  const crm = saattekiler.filter((s) => s.kaynak === 'CRM').length
  return {
    saat,
    klinik: saattekiler.length - crm,
    crm,
    dolu: crm >= SAATLIK_RANDEVU,
    doluyor: crm < SAATLIK_RANDEVU && crm >= SAATLIK_RANDEVU - 2,
  }
}
export const doluSaatler = (satirlar: readonly Satir[]) =>
  RANDEVU_SAATLERI.map((saat) => saatYogunlugu(satirlar, saat)).filter((s) => s.klinik + s.crm)

/**
 * The least crowded hour after the one that has begun (today's), of equals the one that suits a clinic best; none when
 * every hour is full or over.
 */
export function onerilenSaat(satirlar: readonly Satir[], baslayan = -1): number | null {
  const uygunlar = ONERI_SIRASI.filter((saat) => saat > baslayan)
    .map((saat) => saatYogunlugu(satirlar, saat))
    .filter((s) => !s.dolu)
  return sirala(uygunlar, (s) => s.crm)[0]?.saat ?? null
}

export const hekimProgramlari = (satirlar: readonly KlinikTakvimSatir[]) =>
  [
    ...grupla(
      satirlar.filter((s) => s.doktor),
      (s) => s.doktor!.id,
    ),
  ]
    .map(([id, randevular]) => ({
      id,
      ad: randevular[0].doktor!.adSoyad,
      randevular: sirala(randevular, (s) => s.baslamaTarih, 'artan', { metin: 'duz' }),
    }))
    .sort((a, b) => trSirala(a.ad, b.ad))

export interface RandevuZamani {
  tarih: Gun
  saat: number | null
  dakika: number | null
}
/** Start and end as they are sent; a missing minute is the full hour. */
export function randevuAraligi({ tarih, saat, dakika }: RandevuZamani) {
  const baslama = `${iki(saat ?? 0)}:${iki(dakika ?? 0)}`
  return { baslamaTarih: `${tarih} ${baslama}`, bitisTarih: `${tarih} ${bitisSaati(baslama, RANDEVU_SURESI)}` }
}
