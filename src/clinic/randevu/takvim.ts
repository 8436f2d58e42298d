import {
  gelisDurumu,
  randevuSaatleri,
  randevuTipAd,
  type GelisDurumu,
  type RandevuTipi,
} from '../../patient/randevu/randevu'
import type { KlinikRandevu } from '../../patient/types'
import { sirala } from '../../shared/liste/liste'
import { tamAd } from '../../shared/metin'
import { ayBasi, aySonu, gunEkle, gunKisaAyGoster, haftaBasi, saatGoster, tarihOku, type Gun } from '../../shared/tarih'
import type { CrmRandevu } from './types'

/** What both views show: the branch's own appointments and those of the call centre. */
export type Kalem = { tur: 'klinik'; kayit: KlinikRandevu } | { tur: 'crm'; kayit: CrmRandevu }

export interface RandevuSuzgeci {
  /** None: every doctor. */
  doktorId: number | null
  /** Empty: every type. */
  tip: string
  crm: boolean
  yalnizCrm: boolean
}

/** 09:00, 09:15, … 21:45 */
export const baslamaSaatleri = randevuSaatleri.filter((saat) => saat >= '09:00' && saat < '22:00')
export const sureler = [15, 30, 45, 60, 90, 120, 180]

export const tipRenkleri: Record<RandevuTipi, `#${string}`> = {
  MUAYENE: '#1e5fa8',
  KONTROL: '#0891b2',
  IMPLANT: '#b45309',
  PROVA: '#6d28d9',
  BITIM: '#be185d',
  DIGER_TEDAVI: '#047857',
  ARAMA: '#475569',
}
const BELIRSIZ = '#64748b'
const eskiTipler: Record<string, `#${string}`> = { ...tipRenkleri, PROTEZ: tipRenkleri.PROVA }
export const tipRengi = (kod?: string | null) => (kod && Object.hasOwn(eskiTipler, kod) ? eskiTipler[kod] : BELIRSIZ)
export const tipAdi = (kod?: string | null) => (kod ? randevuTipAd(kod) : '-')

const HEKIM_RENKLERI = ['#1e5fa8', '#c2410c', '#15803d', '#6d28d9', '#0e7490', '#be123c', '#65a30d', '#be185d'] as const
export const hekimRengi = (doktorId?: number | null): `#${string}` =>
  doktorId ? HEKIM_RENKLERI[doktorId % HEKIM_RENKLERI.length] : BELIRSIZ

/** The same colour at seven tenths of its light. */
const koyu = (hex: string) =>
  `#${[1, 3, 5]
    .map((i) =>
      Math.round(parseInt(hex.slice(i, i + 2), 16) * 0.7)
        .toString(16)
        .padStart(2, '0'),
    )
    .join('')}`

interface OlayRengi {
  zemin: string
  kenar: string
  yazi: string
}
const DURUM_RENKLERI: Partial<Record<GelisDurumu, OlayRengi>> = {
  A: { zemin: '#dc2626', kenar: '#7f1d1d', yazi: '#ffffff' },
  R: { zemin: '#16a34a', kenar: '#14532d', yazi: '#ffffff' },
}
/** While all doctors are shown, a clinic appointment is told by its doctor's colour alone. */
export function kalemRengi({ tur, kayit }: Kalem, tumHekimler: boolean): OlayRengi {
  const durumRengi = DURUM_RENKLERI[gelisDurumu(kayit.durum)]
  if (tur === 'crm') return durumRengi ?? { zemin: '#fbbf24', kenar: '#92400e', yazi: '#78350f' }
  if (durumRengi && !tumHekimler) return durumRengi
  const zemin = tumHekimler ? hekimRengi(kayit.doktorId) : tipRengi(kayit.randevuTipi)
  return { zemin, kenar: koyu(zemin), yazi: '#ffffff' }
}

export const hastaAdi = ({ tur, kayit }: Kalem) =>
  tur === 'crm' ? kayit.adayHastaAd || '(aday hasta)' : tamAd({ ad: kayit.hastaAd, soyad: kayit.hastaSoyad })
export const hastaTelefonu = ({ tur, kayit }: Kalem) => (tur === 'crm' ? kayit.adayHastaTelefon : kayit.hastaTelefon)
export const hekimAdi = ({ tur, kayit }: Kalem) => kayit.doktorAdSoyad || (tur === 'crm' ? 'CRM' : '—')

/** The clinic's own come first. The type tells nothing about the call centre's bookings. */
export function suz(
  klinik: readonly KlinikRandevu[],
  crm: readonly CrmRandevu[],
  { doktorId, tip, crm: crmGoster, yalnizCrm }: RandevuSuzgeci,
): Kalem[] {
  const hekimin = (r: { doktorId: number | null }) => !doktorId || r.doktorId === doktorId
  return [
    ...(yalnizCrm ? [] : klinik)
      .filter((r) => hekimin(r) && (!tip || r.randevuTipi === tip))
      .map((kayit): Kalem => ({ tur: 'klinik', kayit })),
    ...(crmGoster ? crm : []).filter(hekimin).map((kayit): Kalem => ({ tur: 'crm', kayit })),
  ]
}

/** The seven days of the list that have appointments, each in order of time. */
export function gunlereAyir(kalemler: readonly Kalem[], ilkGun: Gun): { gun: Gun; kalemler: Kalem[] }[] {
  const sirali = sirala(kalemler, (k) => k.kayit.baslamaTarih, 'artan', { metin: 'duz' })
  return Array.from({ length: 7 }, (_, i) => gunEkle(ilkGun, i))
    .map((gun) => ({ gun, kalemler: sirali.filter((k) => k.kayit.baslamaTarih?.startsWith(gun)) }))
    .filter((g) => g.kalemler.length)
}

/** Call-backs still to be made; those of past days are late. */
export const aranacaklar = (klinik: readonly KlinikRandevu[], doktorId: number | null, bugun: Gun) =>
  klinik
    .filter((r) => r.randevuTipi === 'ARAMA' && gelisDurumu(r.durum) === 'B' && (!doktorId || r.doktorId === doktorId))
    .sort((a, b) => (a.baslamaTarih < b.baslamaTarih ? -1 : 1))
    .map((randevu) => ({ randevu, gecikti: randevu.baslamaTarih < bugun }))

export type TakvimGorunumu = 'ay' | 'hafta' | 'gun'
/** First day of the period that a day lies in. */
export const donemBasi = (gorunum: TakvimGorunumu, gun: Gun): Gun =>
  ({ ay: ayBasi, hafta: haftaBasi, gun: (g: Gun) => g })[gorunum](gun)
/** The days that the calendar draws; a month stands in whole weeks. */
export function takvimGunleri(gorunum: TakvimGorunumu, gun: Gun): [bas: Gun, bit: Gun] {
  const bas = donemBasi(gorunum, gun)
  if (gorunum === 'ay') return [haftaBasi(bas), gunEkle(haftaBasi(aySonu(gun)), 6)]
  return [bas, gorunum === 'hafta' ? gunEkle(bas, 6) : bas]
}
/** 15 Haz – 21 Haz 2026 */
export const aralikGoster = (bas: Gun, bit: Gun) =>
  `${gunKisaAyGoster(bas)} – ${gunKisaAyGoster(bit)} ${bit.slice(0, 4)}`

/** The grid runs from 9 to 22 o'clock, and further where something is booked outside: it must not look free. */
export function izgaraSaatleri(kalemler: readonly Kalem[]): [bas: string, bit: string] {
  const saatler = kalemler.flatMap(({ kayit }) => tarihOku(kayit.baslamaTarih)?.getHours() ?? [])
  const yaz = (saat: number) => `${String(saat).padStart(2, '0')}:00`
  return [yaz(Math.min(9, ...saatler)), yaz(Math.max(22, ...saatler.map((s) => s + 1)))]
}

export const saatAraligi = ({ baslamaTarih, bitisTarih }: { baslamaTarih: string; bitisTarih: string }) =>
  `${saatGoster(baslamaTarih)} - ${saatGoster(bitisTarih)}`
