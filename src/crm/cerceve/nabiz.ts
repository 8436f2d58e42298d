import { yuvarla } from '../../shared/bicim'
import type { TempoSatir, TempoYaniti } from '../tempo/tempo'

/** Monday to Saturday, 09:00 to 19:00. */
export const mesaideMi = (an: Date) => an.getDay() !== 0 && an.getHours() >= 9 && an.getHours() < 19

type Kiyas = 'iyi' | 'yakin' | 'az' | 'yok'
export const KIYAS_RENGI: Record<Kiyas, string> = {
  iyi: 'text-success',
  yakin: 'yazi-sari',
  az: 'yazi-turuncu',
  yok: 'opacity-60',
}
/** A figure against the average; without one there is nothing to compare. */
export function kiyasla(deger: number, ortalama: number): Kiyas | null {
  if (!ortalama) return null
  if (deger >= ortalama) return 'iyi'
  if (deger >= ortalama * 0.8) return 'yakin'
  return deger > 0 ? 'az' : 'yok'
}

/** The agent beside the two best of the team: by talk minutes, or by notes where calls are not measured. */
export function nabizKiyasi(kart: TempoSatir, yanit: TempoYaniti) {
  const [deger, olcut, birim] = kart.callLoggerYok
    ? [kart.gorusmeToplam, yanit.oncuOrtGorusme, ' görüşme']
    : [kart.dkToplam || 0, yanit.oncuOrtDk, ' dk']
  const fark = yuvarla(Math.abs(deger - olcut))
  const sonuc = { deger: `${deger}${birim}`, olcut: `${olcut || 0}${birim}` }
  if (!olcut) return { ...sonuc, renk: KIYAS_RENGI.iyi, mesaj: 'ekip henüz başlamadı' }
  if (deger >= olcut)
    return { ...sonuc, renk: KIYAS_RENGI.iyi, mesaj: fark > 0 ? `+${fark}${birim} öndesin` : 'ortalamadasın' }
  if (deger >= olcut * 0.8) return { ...sonuc, renk: KIYAS_RENGI.yakin, mesaj: 'yaklaştın' }
  return { ...sonuc, renk: 'text-error', mesaj: `${fark}${birim} kaldı` }
}

/** In percent; what it is compared with stands in the middle. */
export const kiyasBoyu = (deger: number, olcut: number) =>
  olcut > 0 ? Math.min(100, yuvarla((deger / olcut) * 50)) : deger > 0 ? 50 : 0

/** Where the agent stands in the day's ranking; nothing without one. */
export function siralamaSozu({ sira, ekipSayisi }: Pick<TempoYaniti, 'sira' | 'ekipSayisi'>, mesaj: string) {
  if (!ekipSayisi || !sira) return null
  const pay = sira / ekipSayisi
  const renk = pay <= 0.34 ? 'text-success' : pay <= 0.67 ? 'yazi-sari' : 'text-error'
  if (sira === 1) return { renk, soz: `🏆 Bugün ekipte 1. sıradasın (${ekipSayisi} kişi)` }
  const yer = `Ekipte ${sira}/${ekipSayisi}`
  if (sira <= Math.ceil(ekipSayisi / 3)) return { renk, soz: `💪 ${yer} — ön grupta` }
  if (sira <= Math.ceil((2 * ekipSayisi) / 3)) return { renk, soz: `⏱ ${yer} — ortalama bandındasın` }
  return { renk, soz: `🎯 ${yer} — ekip ortalamasına ${mesaj}` }
}
