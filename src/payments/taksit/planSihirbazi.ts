import { kurusa } from '../../shared/bicim'
import { paraTopla } from '../../shared/liste/liste'
import { ayEkle, bugun, gunEkle, gunMu, type Gun } from '../../shared/tarih'
import { taksitGunuHatasi } from './taksit'

interface PlanAyari {
  sayi: number
  aralik: 'aylik' | 'yarim'
  baslangicTarih: Gun
  /** Rounding step in lira; 0 splits evenly. */
  yuvarlama: number
  /** For every instalment but the last; an emptied number field gives an empty text. */
  sabitTutar: number | '' | null
}
export interface PlanSatiri {
  tarih: Gun
  miktar: number | ''
}

export const ilkAyar = (tutar: number): PlanAyari => ({
  sayi: tutar <= 30_000 ? 1 : tutar <= 60_000 ? 2 : 3,
  aralik: 'aylik',
  baslangicTarih: bugun(),
  yuvarlama: 1000,
  sabitTutar: null,
})

/**
 * Splits an amount so that the parts always add up to it: the last one takes whatever is left. No parts when the fixed
 * amounts alone already reach it.
 */
export function bol(tutar: number, adet: number, yuvarlama: number, sabit: number): number[] {
  const parcala = (parca: number) => [...Array<number>(adet - 1).fill(parca), kurusa(tutar - parca * (adet - 1))]
  if (sabit > 0) return tutar - sabit * (adet - 1) > 0 ? parcala(sabit) : []
  if (yuvarlama > 0 && tutar >= 2 * yuvarlama) {
    const parca = Math.round(tutar / adet / yuvarlama) * yuvarlama
    const son = tutar - parca * (adet - 1)
    if (son > 0 && son <= 2 * parca) return parcala(parca)
  }
  return parcala(Math.floor(tutar / adet))
}

/** Monthly days keep the first day's number, and fall back to the month's last day where it is missing. */
export function onizle(
  tutar: number,
  { sayi, aralik, baslangicTarih, yuvarlama, sabitTutar }: PlanAyari,
): PlanSatiri[] {
  if (!(tutar > 0) || !(sayi >= 1) || !gunMu(baslangicTarih)) return []
  return bol(tutar, sayi, yuvarlama, Number(sabitTutar) || 0).map((miktar, i) => ({
    tarih: aralik === 'aylik' ? ayEkle(baslangicTarih, i) : gunEkle(baslangicTarih, 15 * i),
    miktar,
  }))
}

export const planToplami = (satirlar: readonly PlanSatiri[]) => paraTopla(satirlar, (s) => s.miktar)

/** Why a line can't be created as it stands; empty when it can. */
export const satirHatasi = (s: PlanSatiri): string =>
  gunMu(s.tarih) && Number(s.miktar) > 0
    ? taksitGunuHatasi(s.tarih)
    : 'Her taksitin tarihi ve 0’dan büyük bir tutarı olmalı'
