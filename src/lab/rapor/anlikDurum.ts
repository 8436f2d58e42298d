import { yuvarla } from '../../shared/bicim'
import { grupla, topla } from '../../shared/liste/liste'
import { gunEkle, gunFarki, gunMetni, tarihOku, type Gun } from '../../shared/tarih'
import type { AsamaKullaniciOzetSatiri, HaftalikOzetSatiri } from './types'

/** The works in the order of the grid, as this screen names them. */
const ASAMALAR: Record<string, string> = {
  A: 'Alınan Ölçüler',
  B: 'Şubeden Kargolanan',
  C: 'İş Kabul',
  C1: 'Riskli',
  FR: 'Freze Kole',
  D: 'Tarama',
  E: 'Tasarım',
  E1: 'Kazıma',
  PR: 'Printer Kazıma',
  M: 'Fırın',
  N: 'Porselen Tepim',
  N1: 'Glaze Makyaj',
  KK: 'Kalite Kontrol',
  F: 'Kargo',
  G: 'Klinik Teslim Alınan',
  MODEL: 'Model',
  O: 'Üyeler Onaylandı',
  R1: 'RPT Edilen',
  R2: 'Düzeltme İstenen',
}
/** Every order passes these; where one lags behind the one before it, work piles up. */
const ANA_HAT = [
  { ad: 'Alınan Ölçüler', kodlar: ['A'] },
  { ad: 'Şubeden Kargo', kodlar: ['B'] },
  { ad: 'İş Kabul', kodlar: ['C'] },
  { ad: 'Tasarım', kodlar: ['E'] },
  { ad: 'Kazıma', kodlar: ['E1', 'PR'] },
  { ad: 'Kalite Kontrol', kodlar: ['KK'] },
  { ad: 'Kargo', kodlar: ['F'] },
  { ad: 'Klinik Teslim', kodlar: ['G'] },
]

export interface Donem {
  bas: Gun
  bit: Gun
}
export const donemGunleri = ({ bas, bit }: Donem): Gun[] =>
  Array.from({ length: Math.max(0, (gunFarki(bas, bit) ?? -1) + 1) }, (_, i) => gunEkle(bas, i))
/** The days right before the period, as many as it has. */
export const oncekiDonem = ({ bas, bit }: Donem): Donem => ({
  bas: gunEkle(bas, -1 - (gunFarki(bas, bit) ?? 0)),
  bit: gunEkle(bas, -1),
})

export const pazarMi = (gun: Gun) => tarihOku(gun)?.getDay() === 0
/** The working days that are over. A period without any, such as today alone, is taken as it is. */
export function isGunleri(donem: Donem, bugun: Gun): Gun[] {
  const gunler = donemGunleri(donem).filter((gun) => gun <= bugun)
  const tamGunler = gunler.filter((gun) => !pazarMi(gun) && gun !== bugun)
  return tamGunler.length ? tamGunler : gunler
}

const uye = (satirlar: readonly { uyeSayisi: number }[]) => topla(satirlar, (s) => s.uyeSayisi)
/** Members by day. */
const gunlereGore = (satirlar: readonly { gun: Gun; uyeSayisi: number }[]): Record<Gun, number> =>
  Object.fromEntries([...grupla(satirlar, (s) => gunMetni(s.gun))].map(([gun, gundeki]) => [gun, uye(gundeki)]))
const gundekiler = <T extends { gun: Gun }>(satirlar: readonly T[], gunler: readonly Gun[]) =>
  satirlar.filter((s) => gunler.includes(gunMetni(s.gun)))

/** Percent by which a daily average has changed; nothing to compare with gives none. */
export const trend = (simdi: number, onceki: number | undefined): number | null =>
  onceki ? yuvarla(((simdi - onceki) / onceki) * 100) : null

export interface AsamaSatiri {
  durum: string
  ad: string
  gunler: Record<Gun, number>
  toplam: number
  ort: number
  trend: number | null
}
export interface HaftalikVeri {
  satirlar: readonly HaftalikOzetSatiri[]
  oncekiler: readonly HaftalikOzetSatiri[]
}

/** The grid: a row per stage that did something, with its averages over whole working days. */
export function haftalikTablo({ satirlar, oncekiler }: HaftalikVeri, donem: Donem, bugun: Gun) {
  const isGunu = isGunleri(donem, bugun)
  const oncekiIsGunu = isGunleri(oncekiDonem(donem), bugun)
  const ortalama = (liste: readonly HaftalikOzetSatiri[], gunler: readonly Gun[]) =>
    uye(gundekiler(liste, gunler)) / (gunler.length || 1)

  const asamalar = grupla(satirlar, (s) => s.durum as string)
  const oncekiAsamalar = grupla(oncekiler, (s) => s.durum as string)
  const kodlar = [...new Set([...Object.keys(ASAMALAR), ...asamalar.keys()])].filter((kod) => asamalar.has(kod))
  const tablo = kodlar.map((durum): AsamaSatiri => {
    const kendi = asamalar.get(durum)!
    const ort = ortalama(kendi, isGunu)
    return {
      durum,
      ad: ASAMALAR[durum] ?? durum,
      gunler: gunlereGore(kendi),
      toplam: uye(kendi),
      ort,
      trend: trend(ort, ortalama(oncekiAsamalar.get(durum) ?? [], oncekiIsGunu)),
    }
  })
  const ort = topla(tablo, (s) => s.ort)
  return { tablo, ort, trend: trend(ort, ortalama(oncekiler, oncekiIsGunu)) }
}

export interface AkisAdimi {
  ad: string
  kodlar: readonly string[]
  toplam: number
  /** What the step before it did more; the first step has none. */
  fark: number | null
  darbogaz: boolean
}
export function akisAdimlari(tablo: readonly AsamaSatiri[]): AkisAdimi[] {
  const adimlar = ANA_HAT.flatMap((adim) => {
    const satirlar = tablo.filter((s) => adim.kodlar.includes(s.durum))
    return satirlar.length ? [{ ...adim, toplam: topla(satirlar, (s) => s.toplam) }] : []
  })
  const farklar = adimlar.map(({ toplam }, i) => (i ? adimlar[i - 1].toplam - toplam : null))
  const enBuyuk = Math.max(0, ...farklar.map((fark) => fark ?? 0))
  return adimlar.map((adim, i) => ({
    ...adim,
    fark: farklar[i],
    darbogaz: enBuyuk > 0 && farklar.indexOf(enBuyuk) === i,
  }))
}

const TASARIMCI_RENKLERI = ['#0ea5e9', '#8b5cf6', '#f59e0b', '#10b981', '#ec4899', '#64748b']
export interface Tasarimci {
  userId: number | null
  adSoyad: string
  kisaAd: string
  renk: string
  toplam: number
  gunler: Record<Gun, number>
}
/** Who designed how much, the busiest first. Namesakes are told apart by the initial of their last name. */
export function tasarimcilar(satirlar: readonly AsamaKullaniciOzetSatiri[]): Tasarimci[] {
  const liste = [...grupla(satirlar, (s) => s.userId)]
    .map(([userId, kendi]) => ({
      userId,
      adSoyad: kendi[0].adSoyad || 'Bilinmiyor',
      toplam: uye(kendi),
      gunler: gunlereGore(kendi),
    }))
    .sort((a, b) => b.toplam - a.toplam)
  const kelimeler = (ad: string) => ad.trim().split(/\s+/)
  return liste.map((kisi, i) => {
    const [ilk, ...digerleri] = kelimeler(kisi.adSoyad)
    const adas = liste.some((baska) => baska !== kisi && kelimeler(baska.adSoyad)[0] === ilk)
    return {
      ...kisi,
      kisaAd: adas && digerleri.length ? `${ilk} ${digerleri.at(-1)![0]}.` : ilk || '?',
      renk: TASARIMCI_RENKLERI[i % TASARIMCI_RENKLERI.length],
    }
  })
}
