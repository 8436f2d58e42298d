/*
 * Turns an appointment row into what the list shows: wording and colour for each status code, a
 * class for the day, totals, and the columns of an exported workbook. Everything here is computed
 * from the arguments, and today's date is handed in by the caller. The small name helpers feed the
 * summaries and the columns alike, so a change to one of them alters grouping as well as display.
 */
import { gelisDurumu, type GelisDurumu } from '../../patient/randevu/randevu'
import type { KitapSutunu } from '../../shared/cikti/disaAktar'
import { grupla, sirala } from '../../shared/liste/liste'
import { tamAd, trSirala } from '../../shared/metin'
import { gunAyGoster, gunKisaAyGoster, gunMetni, kisaGunAdi, saatGoster, tarihOku, type Gun } from '../../shared/tarih'
import { LEAD_DURUM_ADLARI, type AdayHastaDurumu, type TeyitDurumu } from '../aday'
import type { RandevuSatiri } from './types'

/** Arrival and confirmation as this list words them: in the choice, and in counts, filters and files. */
export const GELISLER = {
  B: { secim: '◌ Bekliyor', ad: 'Bekleniyor', renk: 'warning' },
  R: { secim: '✓ Geldi', ad: 'Geldi', renk: 'success' },
  A: { secim: '✕ Gelmedi', ad: 'Gelmedi', renk: 'error' },
} as const satisfies Record<GelisDurumu, object>
/**
 * The satisfies clause makes a TeyitDurumu code without an entry a type error, while as const
 * keeps the exact texts in the type.
 */
export const TEYITLER = {
  0: { secim: '◌ Bekliyor', ad: 'Bekliyor', renk: 'base-300' },
  1: { secim: '✓ Teyit', ad: 'Teyit', renk: 'success' },
  2: { secim: '✕ Ulaşılamadı', ad: 'Ulaşılamadı', renk: 'warning' },
  3: { secim: '✕ İptal etti', ad: 'İptal etti', renk: 'error' },
} as const satisfies Record<TeyitDurumu, object>
/**
 * Some codes share a colour (1 with 9, 4 with 6), so the colour alone does not tell the status.
 */
export const LEAD_RENKLERI: Record<AdayHastaDurumu, `#${string}`> = {
  0: '#94a3b8',
  1: '#6366f1',
  2: '#10b981',
  3: '#3b82f6',
  4: '#ef4444',
  5: '#f59e0b',
  6: '#ef4444',
  7: '#059669',
  8: '#f97316',
  9: '#6366f1',
  10: '#64748b',
}

/**
 * Null counts as 0, so the result can index TEYITLER and the counters in sayimlar without a
 * further check.
 */
export const teyidi = ({ teyitDurum }: Pick<RandevuSatiri, 'teyitDurum'>): TeyitDurumu => teyitDurum ?? 0
/**
 * The test is for null and not for falsiness, because 0 is a real status with a name of its own. A
 * code without a name gives an empty text.
 */
export const leadDurumAdi = (kod: AdayHastaDurumu | null) => (kod == null ? '' : (LEAD_DURUM_ADLARI[kod] ?? ''))
/** Older replies name branch and agent by a text alone. */
export const subeAdi = (sube: RandevuSatiri['sube']) =>
  typeof sube === 'string' ? sube : sube?.rumuz || sube?.ad || ''
/**
 * A null agent is not a string either, so it reaches tamAd with both parts undefined.
 */
export const sorumluAdi = (kisi: RandevuSatiri['sorumlu']) =>
  typeof kisi === 'string' ? kisi : tamAd({ ad: kisi?.name, soyad: kisi?.lastName })

/** 5 Oca 26 */
const kisaGun = (tarih: unknown) => `${gunKisaAyGoster(tarih)} ${gunMetni(tarih).slice(2, 4)}`
/** 5 Oca 26 Pzt 09:30 */
export const randevuAni = (an: string | null) =>
  tarihOku(an) ? `${kisaGun(an)} ${kisaGunAdi(an)} ${saatGoster(an)}` : (an ?? '')
/**
 * A text that cannot be read as a date is shown as it came; only null or an empty text becomes the
 * dash.
 */
export const kayitGunu = (tarih: string | null) => (tarihOku(tarih) ? kisaGun(tarih) : tarih || '—')

export const ARAMA_SINIFLARI = {
  yok: { renk: '', ipucu: 'Açık hatırlatma araması yok' },
  gecmis: { renk: 'badge-error', ipucu: 'Hatırlatma vadesi geçmiş, hâlâ aranmamış' },
  bugun: { renk: 'badge-warning', ipucu: 'Hatırlatma bugün' },
  ileri: { renk: 'badge-success', ipucu: 'Planlı sonraki arama' },
}
type AramaSinifi = keyof typeof ARAMA_SINIFLARI
/** Counted by whole days: a call due this morning is still today's. */
export function aramaSinifi(an: string | null, bugun: Gun): AramaSinifi {
  const gun = gunMetni(an)
  // This has to come before the comparison: an empty text sorts before any day and would count as
  // overdue.
  if (!gun) return 'yok'
  // Days compare as yyyy-mm-dd texts, whose alphabetical order is their date order. With bugun
  // 2026-06-15, a call on 2026-06-14 is gecmis and one on 2026-06-16 is ileri.
  return gun < bugun ? 'gecmis' : gun === bugun ? 'bugun' : 'ileri'
}
/**
 * Unlike randevuAni, an unreadable moment is not passed through but reads as no call.
 */
export const aramaAni = (an: string | null) => (tarihOku(an) ? `${gunAyGoster(an)} ${saatGoster(an)}` : 'yok')

/** Past appointments that nobody has marked stand out, and today's. */
export function satirTonu({ baslamaTarih, durum }: RandevuSatiri, bugun: Gun) {
  const gun = gunMetni(baslamaTarih)
  if (gun === bugun) return 'bugun'
  return gun && gun < bugun && gelisDurumu(durum) === 'B' ? 'gecmis' : ''
}

/**
 * Each row adds one to gelis and one to teyit, so both sets sum to the number of rows. Codes that
 * no row has stay at 0 instead of missing: two rows with teyitDurum null and 1 give teyit 1, 1, 0,
 * 0.
 */
export function sayimlar(satirlar: readonly RandevuSatiri[]) {
  const gelis = { B: 0, R: 0, A: 0 }
  const teyit = { 0: 0, 1: 0, 2: 0, 3: 0 }
  for (const satir of satirlar) {
    gelis[gelisDurumu(satir.durum)]++
    teyit[teyidi(satir)]++
  }
  return { gelis, teyit }
}
const SUBESIZ = 'Şube Yok'
/**
 * Groups by the shown name and not by id, so a branch that came as text joins the one that came as
 * an object with the same name.
 */
export const subeOzeti = (satirlar: readonly Pick<RandevuSatiri, 'sube'>[]) =>
  [...grupla(satirlar, (s) => subeAdi(s.sube) || SUBESIZ)].map(([ad, kendi]) => ({ ad, sayi: kendi.length }))

/** Per agent: how many, at which branches, and the rows themselves for whatever else is counted. */
export const sorumluOzeti = <T extends Pick<RandevuSatiri, 'sube' | 'sorumlu'>>(satirlar: readonly T[]) =>
  sirala(
    [...grupla(satirlar, (s) => sorumluAdi(s.sorumlu) || 'Atanmamış')].map(([ad, kendi]) => ({
      ad,
      satirlar: kendi,
      subeler: subeOzeti(kendi).sort((a, b) => trSirala(a.ad, b.ad)),
    })),
    (k) => k.satirlar.length,
    'azalan',
  )

/**
 * Files take the plain ad wording, without the symbols of secim. A missing branch or agent leaves
 * its cell empty here, whereas the summaries give it a name.
 */
export const kitapSutunlari: KitapSutunu<RandevuSatiri>[] = [
  { baslik: 'Tarih', deger: (r) => randevuAni(r.baslamaTarih), genislik: 22 },
  { baslik: 'Hasta', deger: (r) => tamAd(r.hasta), genislik: 24 },
  { baslik: 'Telefon', deger: (r) => r.hasta.telefon },
  { baslik: 'Kayıt Tarihi', deger: (r) => kayitGunu(r.kayitTarih) },
  { baslik: 'Şube', deger: (r) => subeAdi(r.sube) },
  { baslik: 'Sorumlu', deger: (r) => sorumluAdi(r.sorumlu) },
  { baslik: 'Hekim', deger: (r) => r.doktor?.adSoyad },
  { baslik: 'Lead Durumu', deger: (r) => leadDurumAdi(r.hasta.durumu) },
  { baslik: 'Sonraki Arama', deger: (r) => aramaAni(r.sonrakiArama) },
  { baslik: 'Durum', deger: (r) => GELISLER[gelisDurumu(r.durum)].ad },
  { baslik: 'Teyit', deger: (r) => TEYITLER[teyidi(r)].ad },
  { baslik: 'Açıklama', deger: (r) => r.aciklama, genislik: 40 },
]
