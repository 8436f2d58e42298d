import { SoylenenHata } from '../../../shared/api'
import { para, sayi } from '../../../shared/bicim'
import { sirala } from '../../../shared/liste/liste'
import { donemMetni, gunMetni, tarihGoster, type Gun } from '../../../shared/tarih'
import { alinacak, birlesecekSatir, onerilenGun, sonrakiAyMi } from '../../taksit/taksit'
import type { PlanlananOdeme } from '../../types'
import { tahsilatDurumAd, type PlanlananOdemeGecmis, type TahsilatHastaDetay, type TahsilatSatiri } from '../types'

/** Colours of the states in the detail dialog; others stay plain. */
export const DETAY_DURUM_ROZETI: Partial<Record<TahsilatSatiri['durum'], string>> = {
  0: 'badge-success',
  1: 'badge-info',
  2: 'badge-error',
  3: 'bg-orange-700 text-white',
  4: 'badge-error badge-soft',
  5: 'badge-ghost',
  6: 'badge-ghost',
}
export const OLUSTURMA_TIPLERI: Record<PlanlananOdeme['olusturmaTipi'], string> = {
  MANUEL: '✍️ Manuel',
  AYLIK: '📅 Aylık',
  ROLLOVER: '↻ Rollover',
  MIGRATION: '📦 Migration',
}
export const GECMIS_ALANLARI: Record<PlanlananOdemeGecmis['alan'], { ikon: string; ad: string }> = {
  tarih: { ikon: '📅', ad: 'Tarih değiştirildi' },
  miktar: { ikon: '💰', ad: 'Miktar değiştirildi' },
  odemeTipi: { ikon: '🏷', ad: 'Ödeme tipi' },
  durum: { ikon: '🔀', ad: 'Durum değiştirildi' },
  rollover: { ikon: '↻', ad: 'Devir' },
  create: { ikon: '➕', ad: 'Yeni satır' },
  delete: { ikon: '🗑', ad: 'Silme' },
}

export const kismenMi = (s: Pick<TahsilatSatiri, 'miktar' | 'odenenMiktar'>) =>
  sayi(s.odenenMiktar) > 0 && sayi(s.odenenMiktar) < sayi(s.miktar)

export const detaySatirlari = (detay: TahsilatHastaDetay | null): TahsilatSatiri[] =>
  detay ? [...(detay.aktifDetay ? [detay.aktifDetay] : []), ...(detay.gecmisDetayList ?? [])] : []

/** The lines of the month that is worked on, and those that are only listed. */
export function aylaraAyir(satirlar: readonly TahsilatSatiri[], ay?: number, yil?: number) {
  const donem = ay && yil ? donemMetni(yil, ay) : ''
  const buAyda = (s: TahsilatSatiri) => !donem || !s.tarih || gunMetni(s.tarih).startsWith(donem)
  const sirali = sirala(satirlar, (s) => s.tarih, 'artan', { tur: 'tarih', eksik: 'kucuk' })
  return { buAy: sirali.filter(buAyda), diger: sirali.filter((s) => !buAyda(s)) }
}

/** Money is moved only as the form has shown it. */
export function degismemisOlmali(simdi: TahsilatSatiri, acilista: TahsilatSatiri) {
  if (simdi.tarih !== acilista.tarih || alinacak(simdi) !== alinacak(acilista))
    throw new SoylenenHata('Bu satır bu arada değişti. Bu pencereyi kapatıp yeniden açın.')
}

/** How a partly paid line ends when its rest moves on: a later month makes it a failed one. */
export const kapanis = ({ tarih }: TahsilatSatiri, yeniGun: Gun) => tahsilatDurumAd[sonrakiAyMi(tarih, yeniGun) ? 2 : 0]

const plandaki = (s: TahsilatSatiri): PlanlananOdeme => ({ ...s, gercekDurum: s.durum })
/** The same proposal as on the patient's payments tab. */
export const ertelemeGunu = (satir: TahsilatSatiri, satirlar: readonly TahsilatSatiri[]): Gun =>
  onerilenGun(plandaki(satir), satirlar.map(plandaki))

/** A line that already waits on the new day takes the postponed money in. */
export const ertelemeAlani = ({ id }: TahsilatSatiri, yeniGun: Gun, satirlar: readonly TahsilatSatiri[]) =>
  birlesecekSatir(id, yeniGun, satirlar.map(plandaki))

/** Older entries hold days as the server's own long text: "Tue Jul 14 00:00:00 TRT 2026". */
const UZUN_TARIH = /^[A-Z][a-z]{2} ([A-Z][a-z]{2} \d{1,2})\b.*?\b(\d{4})\b/
export function gecmisDegeri(alan: string, deger: string | null): string {
  if (deger == null || deger === '' || deger === 'null') return '—'
  const uzun = UZUN_TARIH.exec(deger)
  if (uzun) return tarihGoster(new Date(`${uzun[1]} ${uzun[2]}`), deger)
  if (alan === 'tarih' || alan === 'rollover') return tarihGoster(deger, deger)
  if (alan === 'miktar' && Number.isFinite(Number(deger))) return para(deger)
  return kisalt(deger, 16)
}
export const kisalt = (metin: string, boy: number) => (metin.length > boy ? `${metin.slice(0, boy)}…` : metin)

/** Gülşen A. */
export function kisaKisiAdi(ad: string) {
  const parcalar = ad.trim().split(/\s+/)
  return parcalar.length > 1 ? `${parcalar[0]} ${parcalar.at(-1)![0]}.` : ad
}
