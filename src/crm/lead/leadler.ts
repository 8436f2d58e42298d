import type { GelisDurumu } from '../../patient/randevu/randevu'
import { para } from '../../shared/bicim'
import { grupla, sirala } from '../../shared/liste/liste'
import {
  bugun,
  gunAyGoster,
  gunFarki,
  gunMetni,
  ikiHaneYilGoster,
  saatGoster,
  tarihGoster,
  tarihOku,
} from '../../shared/tarih'
import { LEAD_DURUM_ADLARI, type AdayHastaDurumu } from '../aday'
import type { AdayKlinikHastasi, LeadSatir } from '../types'

const DURUM_RENKLERI: Record<AdayHastaDurumu, `#${string}`> = {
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
  10: '#0891b2',
}
/** How the lead list names and colours a status, also one that it doesn't know. */
export const durumGorunumu = (kod: number) => ({
  ad: LEAD_DURUM_ADLARI[kod as AdayHastaDurumu] ?? `Durum ${kod}`,
  renk: DURUM_RENKLERI[kod as AdayHastaDurumu] ?? '#cccccc',
})

/** Results of calls as the lead list words them; the others have no text here. */
const SONUC_ADLARI: Partial<Record<number, string>> = {
  1: 'Ulaşılmıyor',
  2: 'Olumsuz / Kapsam Dışı',
  3: 'Olumlu Takibe Al',
  10: 'Randevu Verildi',
  12: 'Fiyat Araştırması',
  13: 'Kararsız Tekrar Ara',
}
export const sonucAdi = (kod: number | undefined) => SONUC_ADLARI[kod ?? 0] ?? ''

/** Columns of the board. The first one also holds leads that stand in another. */
export const KOLONLAR = [
  { kod: 'H', ad: '⏰ Hatırlatmasız', renk: '#f59e0b', durumlar: [] },
  { kod: '9', ad: 'Dönülecek', renk: '#6366f1', durumlar: [9] },
  { kod: '0', ad: 'Aranmayan', renk: '#94a3b8', durumlar: [0] },
  { kod: '5', ad: 'Ulaşılmadı', renk: '#f59e0b', durumlar: [5] },
  { kod: '46', ad: 'Olumsuz/Kapsam', renk: '#ef4444', durumlar: [4, 6] },
  { kod: '8', ad: 'Tekrar Aranacak', renk: '#f97316', durumlar: [8] },
  { kod: '3', ad: 'Takipte Ara', renk: '#3b82f6', durumlar: [3] },
  { kod: '2', ad: 'Randevu Verildi', renk: '#10b981', durumlar: [2] },
  { kod: '7', ad: 'Kliniğe Girdi', renk: '#059669', durumlar: [7] },
] as const satisfies readonly { kod: string; ad: string; renk: `#${string}`; durumlar: readonly number[] }[]
export type KolonKodu = (typeof KOLONLAR)[number]['kod']
type Kolon = (typeof KOLONLAR)[number]

const aramasiGectiMi = ({ sonFollowUp }: LeadSatir) => (tarihOku(sonFollowUp?.planAt) ?? Infinity) <= new Date()
/** The call that is still to come, and the status that a lead gets by itself when the time of its call has passed. */
export const beklenenArama = (lead: LeadSatir) => (aramasiGectiMi(lead) ? null : lead.sonFollowUp?.planAt)
export const beklenenDurum = (lead: LeadSatir): AdayHastaDurumu =>
  aramasiGectiMi(lead) && ![2, 4, 6, 7].includes(lead.durumu) ? 9 : lead.durumu

/** Nobody has planned when to go on with this lead. */
export function hatirlatmasizMi({ durumu, sonRandevu, sonFollowUp }: LeadSatir): boolean {
  if ([4, 6, 7, 10].includes(durumu)) return false
  if (durumu === 2 && sonRandevu && sonRandevu.durum !== 'R' && sonRandevu.durum !== 'A') return false
  return !sonFollowUp?.planAt
}
export const kolondaMi = (lead: LeadSatir, { kod, durumlar }: Kolon) =>
  kod === 'H' ? hatirlatmasizMi(lead) : (durumlar as readonly number[]).includes(lead.durumu)

/** Calls are missing although notes or missed call-backs tell of work. */
export const veriTutarsizMi = ({ callCount, gorusmeNotCount, donulecekSayisi }: LeadSatir) =>
  !callCount && (gorusmeNotCount >= 2 || donulecekSayisi >= 2)
/** A lead was given up without a reason that really ends one. */
export const supheliOlumsuzMu = ({ durumu, gecerliOlumsuzNedeni }: LeadSatir) => durumu === 4 && !gecerliOlumsuzNedeni

/** Stands for the leads without a branch. */
const SUBESIZ = '?'
export const subeKodu = ({ sube }: LeadSatir) => sube?.rumuz || SUBESIZ

const sayilar = <K>(leadler: readonly LeadSatir[], anahtar: (lead: LeadSatir) => K) =>
  sirala(
    [...grupla(leadler, anahtar)].map(([deger, grup]) => ({ deger, sayi: grup.length })),
    (s) => s.sayi,
    'azalan',
  )
export const subeSayilari = (leadler: readonly LeadSatir[]) => sayilar(leadler, subeKodu)
export const durumSayilari = (leadler: readonly LeadSatir[]) => sayilar(leadler, (l) => l.durumu ?? 0)

/** What the board is narrowed by; nothing chosen is null. */
export interface PanoSuzgeci {
  sube: string | null
  /** In the column of leads without a reminder */
  durum: number | null
  /** In the column of appointments */
  gelis: GelisDurumu | null
  /** In the column of clinic patients */
  anlasma: AnlasmaDurumu | null
}
export const bosPano = (): PanoSuzgeci => ({ sube: null, durum: null, gelis: null, anlasma: null })
const anlasmaDurumu = ({ hastaJson }: LeadSatir): AnlasmaDurumu => hastaJson?.anlasmaDurumu ?? 1
const ANLASMA_SIRASI: Record<number, number> = { 3: 0, 2: 1 }

/** A column's leads in their order. */
export function kolonLeadleri(leadler: readonly LeadSatir[], kolon: Kolon, suzgec: PanoSuzgeci): readonly LeadSatir[] {
  const kolondakiler = leadler.filter(
    (l) => (suzgec.sube === null || subeKodu(l) === suzgec.sube) && kolondaMi(l, kolon),
  )
  if (kolon.kod === 'H') {
    const secilen = kolondakiler.filter((l) => suzgec.durum === null || (l.durumu ?? 0) === suzgec.durum)
    return sirala(secilen, (l) => l.createDate, 'azalan', { metin: 'duz' })
  }
  if (kolon.kod === '2' && suzgec.gelis)
    return kolondakiler.filter((l) => (l.sonRandevu?.durum ?? 'B') === suzgec.gelis)
  if (kolon.kod === '7')
    return sirala(
      kolondakiler.filter((l) => !suzgec.anlasma || anlasmaDurumu(l) === suzgec.anlasma),
      (l) => ANLASMA_SIRASI[anlasmaDurumu(l)] ?? 2,
    )
  return kolondakiler
}

export type AnlasmaDurumu = AdayKlinikHastasi['anlasmaDurumu']
export const ANLASMA_ADLARI: Record<AnlasmaDurumu, string> = { 1: 'Plansız', 2: 'Onaylı', 3: 'Kesinleşmemiş' }
/** How far the clinic has got with a converted lead, and what it is worth. */
export function klinikSozu({ anlasmaDurumu, tedaviUcret }: AdayKlinikHastasi, ayrac: string): string {
  const ad = ANLASMA_ADLARI[anlasmaDurumu] ?? 'Klinik'
  return anlasmaDurumu !== 1 && tedaviUcret ? `${ad}${ayrac}${para(tedaviUcret)}` : ad
}

/** The ad or campaign that a lead came from. */
export const kaynakAdi = ({ reklam, kampanyaAd }: LeadSatir) => reklam?.kisaKod || reklam?.ad || kampanyaAd || ''

/** A day by its name when it is close, else by its date; with the time. */
function anSozu(an: string | null | undefined, yakinlar: Partial<Record<number, string>>, yaz: (an: string) => string) {
  const fark = gunFarki(bugun(), an)
  return an && fark !== null ? `${yakinlar[fark] ?? yaz(an)} ${saatGoster(an)}` : ''
}
const KAYIT_GUNLERI = { 0: 'Bugün', [-1]: 'Dün' }
export const panoKayitZamani = (an: string) =>
  anSozu(an, KAYIT_GUNLERI, gunMetni(an).startsWith(bugun().slice(0, 4)) ? gunAyGoster : ikiHaneYilGoster)
export const kayitZamani = (an: string) => anSozu(an, KAYIT_GUNLERI, tarihGoster)
/** Of planned calls, notes and calls. */
export const aramaZamani = (an: string | null | undefined) => anSozu(an, { 0: 'Bugün', 1: 'Yarın' }, tarihGoster)
export const panoCagriZamani = (an: string) => (gunFarki(bugun(), an) === 0 ? saatGoster(an) : gunAyGoster(an))
export const randevuZamani = (an: string) => (gunAyGoster(an) ? `${gunAyGoster(an)} ${saatGoster(an)}` : an)

const CAGRI_GORUNUMLERI: Partial<Record<string, { simge: string; renk: string }>> = {
  MISSED: { simge: '📵', renk: '#ef4444' },
  INCOMING: { simge: '📲', renk: '#3b82f6' },
}
export const cagriGorunumu = (tip: string) => CAGRI_GORUNUMLERI[tip] ?? { simge: '📞', renk: '#64748b' }
