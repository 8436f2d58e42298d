import type { Bitim, BitimKaynagi } from '../../src/followup/types'
import { bugun, type Gun } from '../../src/shared/tarih'
import { doktorAdi } from '../cekirdek'
import type { Depo } from '../store'

/** What follows from the postponements and from today's date is computed when a promise is read. */
export type BitimKaydi = Omit<Bitim, 'doktorAd' | 'ilkBitimTarih' | 'ertelemeSayisi' | 'vadesiGecti'>
/** What a branch's doctors have declared about a month. */
export interface BitimAyKaydi {
  subeId: number
  /** yyyy-mm */
  donem: string
  beyanVerildi: boolean
  bitimYok: boolean
  uyariSayisi: number
}

export const bitimYaniti = (depo: Depo, kayit: BitimKaydi): Bitim => ({
  ...kayit,
  doktorAd: doktorAdi(depo, kayit.doktorId),
  ilkBitimTarih: kayit.ertelemeler[0]?.eskiTarih ?? kayit.bitimTarih,
  ertelemeSayisi: kayit.ertelemeler.length,
  vadesiGecti: kayit.durum === 'ACIK' && kayit.bitimTarih < bugun(),
})

/** The promise in force: the latest one, unless it was taken back. */
export function guncelBitim(depo: Depo, hastaId: number): BitimKaydi | undefined {
  const son = depo.bitimler.findLast((b) => b.hastaId === hastaId)
  return son?.durum === 'IPTAL' ? undefined : son
}
export function acikBitim(depo: Depo, hastaId: number): BitimKaydi | undefined {
  const soz = guncelBitim(depo, hastaId)
  return soz?.durum === 'ACIK' ? soz : undefined
}

/** Whatever finishes the patient's treatment keeps the promise. */
export function sozuTut(depo: Depo, hastaId: number, gerceklesmeKaynak: BitimKaynagi, gerceklesmeTarih: Gun) {
  const soz = acikBitim(depo, hastaId)
  if (soz) Object.assign(soz, { durum: 'GERCEKLESTI', gerceklesmeTarih, gerceklesmeKaynak })
}
/** What had kept the promise was taken back: it is open again, unless a later one took its place. */
export function sozuGeriAc(depo: Depo, hastaId: number, kaynak: BitimKaynagi) {
  const soz = guncelBitim(depo, hastaId)
  if (soz?.gerceklesmeKaynak === kaynak)
    Object.assign(soz, { durum: 'ACIK', gerceklesmeTarih: null, gerceklesmeKaynak: null })
}
