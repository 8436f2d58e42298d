/*
 * Merges two kinds of appointment rows into one list of events for the calendar grid. Rows without
 * a start are dropped, the rest are mapped to a common shape, and the doctor filter runs last over
 * both. The list recomputes whenever the rows, the branch or the doctor change.
 */
import { computed } from 'vue'
import { gelisDurumu, type GelisDurumu } from '../../patient/randevu/randevu'
import { tamAd } from '../../shared/metin'
import { gunMetni, type Gun } from '../../shared/tarih'
import type { KlinikTakvimSatir } from '../types'
import { gunDakikasi, type IzgaraOlayi } from './izgara'
import type { RandevuSatiri } from './types'
import type { Randevular } from './useRandevular'

interface TakvimOlayi extends IzgaraOlayi {
  gun: Gun
  doktorId: number | null
  hekim: string
}
const TONLAR: Record<GelisDurumu, IzgaraOlayi['ton']> = { B: 'warning', R: 'success', A: 'error' }
/**
 * Length given to an event whose end yields no minutes or 0: a start at 570 then ends at 600.
 */
const SURE = 30

/**
 * Fills what both sources share; the CRM branch spreads this result first and then overrides ton.
 * The source goes into anahtar because ids from the two lists may coincide.
 */
function olay(satir: RandevuSatiri | KlinikTakvimSatir, kaynak: 'CRM' | 'Klinik', ad: string): TakvimOlayi {
  const hekim = satir.doktor?.adSoyad ?? ''
  const bas = gunDakikasi(satir.baslamaTarih) ?? 0
  const saat = satir.baslamaTarih.slice(11, 16)
  return {
    anahtar: `${kaynak}-${satir.id}`,
    gun: gunMetni(satir.baslamaTarih),
    bas,
    bit: gunDakikasi(satir.bitisTarih) || bas + SURE,
    saat,
    ad,
    hekim,
    doktorId: satir.doktor?.id ?? null,
    ipucu: [saat, hekim, ad, kaynak].filter(Boolean).join(' · '),
    ton: 'info',
  }
}

/** What both calendars draw: the call centre's appointments, then the chosen branch's own, of one doctor or of all. */
export const useTakvimOlaylari = ({ subedekiler, klinik, doktorId }: Randevular) =>
  computed((): TakvimOlayi[] =>
    [
      ...subedekiler.value
        .filter((r) => r.baslamaTarih)
        .map((r) => ({
          ...olay(r, 'CRM', tamAd(r.hasta) || 'Hasta'),
          etiket: 'CRM',
          ton: TONLAR[gelisDurumu(r.durum)],
          adayId: r.adayHastaId,
        })),
      ...klinik.veri.value
        .filter((r) => r.baslamaTarih)
        .map((r) => olay(r, 'Klinik', r.hastaAdSoyad || 'Klinik Randevu')),
    ].filter((o) => !doktorId.value || o.doktorId === doktorId.value),
  )
