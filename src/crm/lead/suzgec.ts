/*
 * Narrows the table's leads and supplies what is needed to sort them. suz turns each filter that
 * is set into a condition, and a lead stays when it meets them all. Sorting itself happens
 * elsewhere: siraDegeri gives the value of a lead in a column and siraSecenegi the way to compare
 * it.
 */
import type { SiralaSecenek } from '../../shared/liste/liste'
import { aramaMetni, tamAd } from '../../shared/metin'
import { olumsuzAdi } from '../aday'
import type { LeadSatir } from '../types'
import { hatirlatmasizMi, kaynakAdi, supheliOlumsuzMu, type AnlasmaDurumu } from './leadler'

/** What the table is narrowed by; an empty text lets every lead through. */
export interface TabloSuzgeci {
  ara: string
  /** A status as a number, `46` for both ways of being given up, `H` for leads without a reminder */
  durum: number | '46' | 'H' | ''
  sube: string
  sorumlu: string
  klinik: AnlasmaDurumu | ''
  arama: 'var' | 'yok' | ''
  supheli: 'suphe' | ''
  olumsuz: string
}
/**
 * Each call returns a fresh object, because the table makes its filter reactive and changes it in
 * place.
 */
export const bosSuzgec = (): TabloSuzgeci => ({
  ara: '',
  durum: '',
  sube: '',
  sorumlu: '',
  klinik: '',
  arama: '',
  supheli: '',
  olumsuz: '',
})

/** A status as an address names it. */
export const durumOku = (deger: string): TabloSuzgeci['durum'] =>
  deger === 'H' || deger === '46' || deger === '' ? deger : Number(deger)

const bosluksuz = (metin: string | null | undefined) => (metin ?? '').replace(/\s+/g, '')

export function suz(leadler: readonly LeadSatir[], s: TabloSuzgeci): readonly LeadSatir[] {
  const ad = aramaMetni(s.ara)
  const telefon = bosluksuz(s.ara)
  const kosullar: ((l: LeadSatir) => boolean)[] = []
  // The status is compared with '' instead of being tested for truth, since 0 is a real status.
  if (s.durum === '46') kosullar.push((l) => l.durumu === 4 || l.durumu === 6)
  else if (s.durum === 'H') kosullar.push(hatirlatmasizMi)
  else if (s.durum !== '') kosullar.push((l) => l.durumu === s.durum)
  if (s.sube) kosullar.push((l) => l.sube?.rumuz === s.sube)
  if (s.sorumlu) kosullar.push((l) => l.sorumluJson?.name === s.sorumlu)
  // A match in either name or phone is enough. The check on ad matters: for blank input telefon is
  // '', which every number includes.
  if (ad) kosullar.push((l) => aramaMetni(tamAd(l)).includes(ad) || bosluksuz(l.telefon).includes(telefon))
  // A lead without this value matches no choice here, while the board counts it as 1.
  if (s.klinik) kosullar.push((l) => l.hastaJson?.anlasmaDurumu === s.klinik)
  if (s.arama === 'var') kosullar.push((l) => !!l.sonFollowUp?.planAt)
  // This isn't the reverse of 'var': leads in 4, 6 or 7 without a planned call appear under
  // neither.
  if (s.arama === 'yok') kosullar.push((l) => !l.sonFollowUp?.planAt && ![4, 6, 7].includes(l.durumu))
  if (s.supheli) kosullar.push(supheliOlumsuzMu)
  if (s.olumsuz) kosullar.push((l) => l.olumsuzKategori === s.olumsuz)
  return leadler.filter((l) => kosullar.every((kosul) => kosul(l)))
}

/**
 * The keys define SiraAlani. A new column of names must also go into ADLAR to be compared with
 * 'tr'.
 */
const SIRA_DEGERLERI = {
  createDate: (l) => l.createDate,
  sube: (l) => l.sube?.rumuz,
  sorumlu: (l) => l.sorumluJson?.name,
  ad: tamAd,
  reklam: kaynakAdi,
  callSayisi: (l) => l.callCount ?? 0,
  audioVar: (l) => l.audioSayisi ?? 0,
  notSayisi: (l) => l.gorusmeNotCount ?? 0,
  donulecekSayisi: (l) => l.donulecekSayisi ?? 0,
  // A missing status gets 99, beyond the known ones, so it isn't mixed up with 0.
  durumu: (l) => l.durumu ?? 99,
  olumsuzKat: (l) => olumsuzAdi(l.olumsuzKategori),
  randevu: (l) => l.sonRandevu?.baslamaTarih,
  sonChat: (l) => l.sonChat?.createDate,
  sonCagri: (l) => l.callRecordJsonList?.[0]?.callDate,
  sonGorusme: (l) => l.sonGorusmeNot?.createDate,
  sonrakiArama: (l) => l.sonFollowUp?.planAt,
  klinik: (l) => l.hastaJson?.anlasmaDurumu ?? 0,
} satisfies Record<string, (lead: LeadSatir) => unknown>
export type SiraAlani = keyof typeof SIRA_DEGERLERI
export const siraDegeri = (lead: LeadSatir, alan: SiraAlani): unknown => SIRA_DEGERLERI[alan](lead)

/** Names go by the alphabet, moments by their digits. */
const ADLAR: readonly SiraAlani[] = ['sube', 'sorumlu', 'ad', 'reklam', 'olumsuzKat']
export const siraSecenegi = (alan: SiraAlani): SiralaSecenek => ({
  eksik: 'sifir',
  metin: ADLAR.includes(alan) ? 'tr' : 'duz',
})
