import { tarihGoster } from '../../shared/tarih'
import type { AnketSegmenti } from '../anket'
import { KATMANLAR } from '../anket'
import type { AnketSatiri } from '../types'

/** What can be sent by hand, in either stream. */
export const GONDERIM_TIPLERI: Record<AnketSegmenti, readonly { deger: string; ad: string }[]> = {
  ONAYLI: KATMANLAR,
  KESIN: [
    { deger: 'ANKET', ad: 'Red Nedeni (Olumsuz)' },
    { deger: 'BILGI', ad: 'Bilgi' },
  ],
}

/** What to know before a patient is asked the same once more; empty when it is the first time. */
export function tekrarUyarisi(satirlar: readonly AnketSatiri[], tip: string): string {
  if (!KATMANLAR.some((k) => k.deger === tip)) return ''
  const gidenler = satirlar.filter((s) => s.katman === tip && s.mesajDurum === 'GONDERILDI')
  const son = gidenler.at(-1)
  if (!son) return ''
  const kez = gidenler.length > 1 ? `${gidenler.length} kez ` : ''
  const sonTarih = son.tarih ? ` (son: ${tarihGoster(son.tarih)})` : ''
  const cevap = gidenler.findLast((s) => s.cevapTarih || s.nps != null || s.cevapDurum != null)
  const cevapMetni = cevap
    ? `Hasta ${cevap.cevapTarih ? `${tarihGoster(cevap.cevapTarih)}'da ` : ''}cevapladı${cevap.nps != null ? ` — NPS ${cevap.nps}/10` : ''}.`
    : 'Henüz cevap yok.'
  return `Bu hastaya ${kez}bu anket daha önce gönderildi${sonTarih}. ${cevapMetni}`
}
