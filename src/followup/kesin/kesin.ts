/*
 * Filters, orders and exports the patients who have not agreed to a plan. A filter object from
 * bosSuzgec goes into suzgecten with the rows and today's date, and the narrowed list comes back.
 * SUTUNLAR describes the table's columns, while KITAP_SUTUNLARI turns the same rows into workbook
 * cells. No state is kept here and the day comes in as an argument.
 */
import type { KitapSutunu } from '../../shared/cikti/disaAktar'
import { metinSuz } from '../../shared/liste/liste'
import type { Sutun } from '../../shared/liste/tablo'
import { tamAd } from '../../shared/metin'
import { gunMetni, ikiHaneYilGoster, tarihOku, type Gun } from '../../shared/tarih'
import { lira, type HastaSatiri } from '../hastaListesi'
import { notSuzgecinden, type NotSuzgeci } from '../notlar'
import { crmTakibi, htbKarari, klinikTakibi } from '../takip'
import type { KesinlesmemisSatir } from './types'

/** A patient as the table holds him. */
export type KesinSatiri = HastaSatiri<KesinlesmemisSatir>

/** From this many days on an undecided patient has gone cold. */
const SOGUMA = 30
/**
 * Unknown days count as 0 and so as not cold; 29 days is not cold, 30 is.
 */
export const sogukMu = ({ sogumaGun }: Pick<KesinSatiri, 'sogumaGun'>) => (sogumaGun ?? 0) >= SOGUMA
/** The next call was due before today. */
export const vadesiGecti = (tip: string | null, sonraki: string | null, bugun: Gun) =>
  tip === 'DEVAM' && !!sonraki && gunMetni(sonraki) < bugun

type Kural = (satir: KesinSatiri, bugun: Gun) => boolean
interface Secenek {
  deger: string
  ad: string
  kural: Kural
}
const TUMU = { deger: '', ad: 'Tümü', kural: () => true }
/**
 * The anketsiz chip also takes in surveys that are planned but unsent, unlike yok in
 * ANKET_SECENEKLERI, which wants no survey at all.
 */
export const CIPLER: readonly Secenek[] = [
  TUMU,
  { deger: 'soguk', ad: '❄️ Soğumuş (30+)', kural: sogukMu },
  { deger: 'anketsiz', ad: '📩 Anket gönderilmemiş', kural: (s) => !s.anketGonderildi },
  { deger: 'cevap', ad: '💬 Cevap verdi', kural: (s) => s.anketCevap },
  { deger: 'gorevli', ad: '✅ Açık görevli', kural: (s) => s.acikGorevSayisi > 0 },
]
export const ANKET_SECENEKLERI: readonly Secenek[] = [
  TUMU,
  { deger: 'gonderildi', ad: 'Gönderildi', kural: (s) => s.anketGonderildi },
  { deger: 'sirada', ad: 'Sırada', kural: (s) => s.anketBekliyor },
  { deger: 'cevap', ad: 'Cevap var', kural: (s) => s.anketCevap },
  { deger: 'yok', ad: 'Gönderilmedi', kural: (s) => !s.anketVar },
]
export const TAKIP_SECENEKLERI: readonly Secenek[] = [
  TUMU,
  { deger: 'devam', ad: '🔄 Devam', kural: (s) => s.takipTipi === 'DEVAM' },
  {
    deger: 'gecmis',
    ad: '⏰ Vadesi geçmiş',
    // With today at 2026-06-15, a next call on the 14th matches and one on the 15th does not.
    kural: (s, bugun) => vadesiGecti(s.takipTipi, s.takipSonrakiTarih, bugun),
  },
  { deger: 'birakildi', ad: '⏹ Bırakıldı', kural: (s) => s.takipTipi === 'BIRAKILDI' },
  { deger: 'yok', ad: 'Beyan yok', kural: (s) => !s.takipTipi },
]

/**
 * Built anew on each call, so that two filters never share the arrays of ticks.
 */
export const bosSuzgec = () => ({
  ara: '',
  cip: '',
  hekimId: null as number | null,
  not: '' as NotSuzgeci,
  takip: '',
  anket: '',
  /** Codes of the categories that are ticked, by who gave them; no category counts as 0. */
  klinik: [] as number[],
  crm: [] as number[],
  htb: [] as number[],
})
export type KesinSuzgeci = ReturnType<typeof bosSuzgec>

export function suzgecten(satirlar: readonly KesinSatiri[], suzgec: KesinSuzgeci, bugun: Gun): readonly KesinSatiri[] {
  // The value must be one of the list's own: find gives undefined for an unknown one, and reading
  // kural then throws.
  const secilen = (secenekler: readonly Secenek[], deger: string) => secenekler.find((s) => s.deger === deger)!.kural
  const kurallar = [
    secilen(CIPLER, suzgec.cip),
    secilen(TAKIP_SECENEKLERI, suzgec.takip),
    secilen(ANKET_SECENEKLERI, suzgec.anket),
  ]
  // No tick means no restriction. With 2 and 5 ticked, code 5 passes and 0 fails; with none
  // ticked, both pass.
  const isaretliler = (kodlar: readonly number[]) => {
    const secilenler = new Set(kodlar)
    return (kod: number) => !secilenler.size || secilenler.has(kod)
  }
  // Both sides must keep the same order, or the clinic's ticks would be held against another
  // unit's codes.
  const [klinik, crm, htb] = [suzgec.klinik, suzgec.crm, suzgec.htb].map(isaretliler)
  const { hekimId, not } = suzgec
  // A row must meet every condition. A missing HTB decision counts as 0, so ticking 0 finds the
  // patients without one.
  const kalan = satirlar.filter(
    (s) =>
      (hekimId == null || s.hekimId === hekimId) &&
      kurallar.every((kural) => kural(s, bugun)) &&
      notSuzgecinden(s, not) &&
      klinik(klinikTakibi(s.klinikTakipDurumu).kod) &&
      crm(crmTakibi(s.crmTakipDurumu).kod) &&
      htb(s.htbTakipDurumu ?? 0),
  )
  return metinSuz(kalan, suzgec.ara, tamAd)
}

/** Running follow-ups by their next call, then those nobody has declared anything about, then the dropped ones. */
function takipSirasi({ takipTipi, takipSonrakiTarih }: KesinSatiri): number {
  // One below the largest safe integer comes after any real date (mid-2026 is about 1.78e12 ms,
  // the limit about 9.01e15) and still ahead of the dropped ones.
  if (!takipTipi) return Number.MAX_SAFE_INTEGER - 1
  // A date left on a dropped follow-up is ignored. A running one without a readable date gets the
  // same highest value as the dropped ones.
  const sonraki = takipTipi === 'DEVAM' ? tarihOku(takipSonrakiTarih) : null
  return sonraki?.getTime() ?? Number.MAX_SAFE_INTEGER
}

export const SUTUNLAR: readonly Sutun<KesinSatiri>[] = [
  { alan: 'secim', ad: '', siralanmaz: true, secim: tamAd },
  {
    alan: 'ad',
    ad: 'Hasta / Hekim / Sorumlu',
    deger: (s) => [tamAd(s), s.hekimAd, s.sorumluAd].join(' '),
    siraDegeri: (s) => s.ad,
    suzulur: true,
    ornek: 'Hasta / hekim / sorumlu ara…',
    // Whose row it is stays in sight at the far end of the table.
    sinif: 'whitespace-normal sm:sticky left-0 z-1 bg-base-100 [thead_&]:bg-base-200 [tr:hover_&]:bg-base-200',
  },
  {
    alan: 'gorusmeTarih',
    ad: 'Tarih',
    // The text is the treatment, which this column's search box asks for; the order goes by the
    // date instead.
    deger: (s) => s.tedaviOzet,
    // Without a readable date the row gets 0, the start of 1970, and so counts as the oldest.
    siraDegeri: (s) => tarihOku(s.gorusmeTarih)?.getTime() ?? 0,
    suzulur: true,
    ornek: 'Tedavi ara…',
  },
  { alan: 'planUcret', ad: '⏳ Ücret', tur: 'sayi', toplam: (toplam) => `⏳ ${lira(toplam)}` },
  { alan: 'sessizlikGun', ad: '📝 NOTLAR' },
  { alan: 'takipTipi', ad: '🔄 CRM Takip', siraDegeri: takipSirasi },
  { alan: 'klinikTakipTipi', ad: '🏥 Klinik Takip', siralanmaz: true, sinif: '[thead_&]:whitespace-normal' },
  { alan: 'htbTakipDurumu', ad: 'Klinik / CRM / HTB' },
  { alan: 'anket', ad: '📩 Anket', cizilen: true },
  { alan: 'acikGorevSayisi', ad: '✅ Görev' },
]

/**
 * Sent and answered gives "Gönderildi · Cevap", merely planned gives "Sırada".
 */
function anketMetni({ anketVar, anketGonderildi, anketCevap }: KesinSatiri): string {
  if (!anketVar) return ''
  return `${anketGonderildi ? 'Gönderildi' : 'Sırada'}${anketCevap ? ' · Cevap' : ''}`
}
const TUTAR = '#,##0'
/**
 * Missing amounts and counts are written as 0, but the days of cooling and silence go out as they
 * are, so that an unknown span does not read as zero days.
 */
export const KITAP_SUTUNLARI: readonly KitapSutunu<KesinSatiri>[] = [
  { baslik: '#', deger: (_, i) => i + 1, genislik: 5 },
  { baslik: 'Hasta', deger: tamAd, genislik: 26 },
  { baslik: 'Hekim', deger: (s) => s.hekimAd, genislik: 20 },
  { baslik: 'Sorumlu', deger: (s) => s.sorumluAd, genislik: 20 },
  { baslik: 'Görüşme Tarihi', deger: (s) => ikiHaneYilGoster(s.gorusmeTarih) },
  { baslik: 'Soğuma (gün)', deger: (s) => s.sogumaGun },
  { baslik: 'Kesinleşmemiş ₺', deger: (s) => s.planUcret ?? 0, bicim: TUTAR },
  { baslik: 'Onaylanmış ₺', deger: (s) => s.onaylanmisUcret ?? 0, bicim: TUTAR },
  { baslik: 'Tedavi', deger: (s) => s.tedaviOzet, genislik: 40 },
  { baslik: 'Klinik Kat.', deger: (s) => klinikTakibi(s.klinikTakipDurumu).ad, genislik: 24 },
  { baslik: 'CRM Kat.', deger: (s) => crmTakibi(s.crmTakipDurumu).ad, genislik: 22 },
  { baslik: 'HTB Kararı', deger: (s) => htbKarari(s.htbTakipDurumu).ad, genislik: 20 },
  { baslik: 'HTB Not', deger: (s) => s.htbTakipNot, genislik: 30 },
  { baslik: 'Anket', deger: anketMetni },
  { baslik: 'Not Toplam', deger: (s) => s.notSayisi ?? 0 },
  { baslik: 'Not CRM', deger: (s) => s.notCrm ?? 0 },
  { baslik: 'Not Sekreter', deger: (s) => s.notIsletme ?? 0 },
  { baslik: 'Not Takip', deger: (s) => s.notTakip ?? 0 },
  { baslik: 'Son Not', deger: (s) => ikiHaneYilGoster(s.sonNotTarih) },
  { baslik: 'Son Not İçerik', deger: (s) => s.sonNotSnippet, genislik: 40 },
  { baslik: 'Sessizlik (gün)', deger: (s) => s.sessizlikGun },
  { baslik: 'Açık Görev', deger: (s) => s.acikGorevSayisi ?? 0 },
  { baslik: 'Telefon', deger: (s) => s.telefon, genislik: 14 },
]
