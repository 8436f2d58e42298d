/*
 * Decides which approved patients the list shows and how their figures read on the screen and in
 * the exported workbook. A filter made by bosSuzgec goes with the rows into suzgecten, and what
 * remains can be summed by borcToplami or laid out by either set of columns. Table and workbook
 * share the small helpers for debt, lab stage and appointment, so a change to one of these shows
 * in both. Nothing here keeps state or alters a row.
 */
import { bekleyenAd } from '../../lab/olcu'
import type { KitapSutunu } from '../../shared/cikti/disaAktar'
import { metinSuz, topla } from '../../shared/liste/liste'
import type { Sutun } from '../../shared/liste/tablo'
import { tamAd } from '../../shared/metin'
import { gunFarki, ikiHaneYilGoster } from '../../shared/tarih'
import type { HastaSatiri } from '../hastaListesi'
import { notSuzgecinden, type NotSuzgeci } from '../notlar'
import type { OnayliHastaSatir } from './types'

/** A patient as the table holds him. */
export type OnayliSatiri = HastaSatiri<OnayliHastaSatir>

/** Paid and long not seen: the treatment was probably finished without anybody saying so. */
export const bitmisOlabilir = ({ borclu, durumStr, durmusGun }: OnayliSatiri) =>
  !borclu && durumStr === 'Devam' && (durmusGun ?? 0) >= 90
/**
 * A debt is a balance below 0, so -700 gives 700. A credit of 900 or a missing balance gives 0,
 * never a negative debt.
 */
export const kalanBorc = ({ borc }: OnayliSatiri) => Math.max(0, -(borc ?? 0))

/**
 * The rules aren't exclusive, and a row may pass several. Nor do the promise chips cover
 * everybody: a patient whose promise is fulfilled is neither under "sozlu" nor under "sozsuz", as
 * he has a promise that is no longer open.
 */
export const CIPLER: readonly { deger: string; ad: string; kural: (satir: OnayliSatiri) => boolean }[] = [
  { deger: '', ad: 'Tümü', kural: () => true },
  { deger: 'borclu', ad: '💰 Borçlu', kural: (s) => s.borclu },
  { deger: 'borcsuz', ad: '✓ Borçsuz', kural: (s) => !s.borclu },
  { deger: 'gecmis', ad: '⚠️ Vadesi geçmiş', kural: (s) => s.romGecmis > 0 },
  { deger: 'randevusuz', ad: '📅 Randevusuz', kural: (s) => s.randevusuz },
  { deger: 'takilmadi', ad: '🦷 Ölçü takılmadı', kural: (s) => (s.olcuTakildi?.takilmadiAdet ?? 0) > 0 },
  { deger: 'sorun', ad: '😟 Sorun', kural: (s) => s.anketSorun },
  { deger: 'cevap', ad: '💬 Ankete cevap verdi', kural: (s) => !!s.anketCevapDurum },
  { deger: 'gorevli', ad: '✅ Açık görevli', kural: (s) => s.acikGorevSayisi > 0 },
  { deger: 'bitmis', ad: '🏁 Bitmiş olabilir', kural: bitmisOlabilir },
  { deger: 'sozlu', ad: '🏁 Bitim sözü verildi', kural: (s) => s.bitim?.durum === 'ACIK' },
  {
    deger: 'sozgecti',
    ad: '⏰ Bitim sözü vadesi geçti',
    // The state is asked first, so that a promise already kept isn't shown as overdue, whatever
    // vadesiGecti says.
    kural: (s) => s.bitim?.durum === 'ACIK' && s.bitim.vadesiGecti,
  },
  { deger: 'sozsuz', ad: '❔ Bitim sözü yok', kural: (s) => !s.bitim },
]

/**
 * A function, so that each caller gets an object of its own to change. The casts keep the types
 * wide: without them hekimId could be inferred only as null, and OnayliSuzgeci takes its type from
 * here.
 */
export const bosSuzgec = () => ({ ara: '', cip: '', hekimId: null as number | null, not: '' as NotSuzgeci })
export type OnayliSuzgeci = ReturnType<typeof bosSuzgec>
/**
 * The conditions are joined: a row must pass the chip, the doctor and the note filter, and only
 * then is its name searched. The order of the rows given is kept up to that search.
 */
export function suzgecten(satirlar: readonly OnayliSatiri[], { ara, cip, hekimId, not }: OnayliSuzgeci) {
  // The chip must be one of CIPLER, the empty one included; any other value throws here.
  const { kural } = CIPLER.find((c) => c.deger === cip)!
  // For hekimId null means every doctor, and the empty note filter lets every row through.
  const kalan = satirlar.filter((s) => kural(s) && (hekimId == null || s.hekimId === hekimId) && notSuzgecinden(s, not))
  // The search runs on the full name, so a text may reach from the first name into the surname.
  return metinSuz(kalan, ara, tamAd)
}

/** What the debtors among the rows owe and have paid; both together are the price of their plans. */
export function borcToplami(satirlar: readonly OnayliSatiri[]) {
  // The flag decides, not the balance. What others have paid must stay out, or the plan total
  // would mix in plans without debt.
  const borclular = satirlar.filter((s) => s.borclu)
  const kalan = topla(borclular, kalanBorc)
  const odenen = topla(borclular, (s) => s.odenen)
  // Debts of 700 and 0 with payments of 300 and 50 give a plan total of 1050.
  return { kalan, odenen, plan: kalan + odenen }
}

/** The stage that the patient's lab order waits for, in short. */
export const labAsamaAdi = ({ labAsama }: OnayliSatiri) =>
  labAsama === 'A' ? 'Ölçü Alımı' : bekleyenAd(labAsama).replace(' Bekliyor', '') || 'işlemde'
/** From two weeks in one stage on, somebody should ask. */
export const LAB_BEKLEME = 14
/**
 * Reads the clock at each call, so a number already shown doesn't grow by itself.
 */
export const gecenGun = (tarih: string | null) => gunFarki(tarih, new Date())
/**
 * No date gives an empty text, 3 gives "3g", and 0 or a day still ahead gives "bugün".
 */
export const gunMetniyle = (gun: number | null) => (gun === null ? '' : gun > 0 ? `${gun}g` : 'bugün')

/** Appointments come as a day and a time. */
export const randevuGunu = (randevu: string | null) => ikiHaneYilGoster(randevu, randevu ?? '')

/** Breaks its lines, so that the whole table fits beside the menu. */
const DAR = 'whitespace-normal'
/**
 * The full name labels the tick box, which is also how the tests find a patient's box.
 */
const SECIM: Sutun<OnayliSatiri> = { alan: 'secim', ad: '', siralanmaz: true, secim: tamAd }
/**
 * Only with htb does the table get its tick boxes; without them there is no choice on which a bulk
 * action could work.
 */
export const sutunlar = (htb: boolean): readonly Sutun<OnayliSatiri>[] => [
  ...(htb ? [SECIM] : []),
  {
    alan: 'ad',
    ad: 'Hasta / Hekim',
    // Whose row it is stays in sight at the far end of the table.
    sinif: 'whitespace-normal sm:sticky left-0 z-1 bg-inherit [thead_&]:bg-base-200',
  },
  { alan: 'durumStr', ad: 'Durum' },
  { alan: 'planOnayTarih', ad: 'Plan', tur: 'tarih' },
  { alan: 'borc', ad: '💰 Borç/RÖM', tur: 'sayi', sinif: DAR },
  { alan: 'lab', ad: '🔩 İmp/Lab', cizilen: true, sinif: DAR },
  { alan: 'randevu', ad: '📅 Randevu', cizilen: true, sinif: DAR },
  { alan: 'bitim', ad: '🏁 Bitim', cizilen: true, sinif: DAR },
  // Nobody has written about the longest silent ones.
  { alan: 'sessizlikGun', ad: '📝 NOTLAR', siraDegeri: (s) => s.sessizlikGun ?? -1, suzulur: true },
  { alan: 'anket', ad: '🌿 Anket', cizilen: true, sinif: DAR },
  { alan: 'acikGorevSayisi', ad: '✅ Görev', tur: 'sayi', sinif: DAR },
]

/**
 * Parts that don't apply turn into false and are dropped before joining. Welcome, two pulses and a
 * reported problem give "A · B2 · SORUN"; with 0 pulses the B is left out.
 */
const anketMetni = ({ anketA, anketBTur, anketC, anketSorun }: OnayliSatiri) =>
  [anketA && 'A', anketBTur > 0 && `B${anketBTur}`, anketC && 'NPS'].filter(Boolean).join(' · ') +
  (anketSorun ? ' · SORUN' : '')
/**
 * Groups thousands and shows no decimals. The cell still holds the number itself, so it can be
 * summed.
 */
const TUTAR = '#,##0'
/**
 * Amounts and counts go out as numbers, dates as text. An empty "Erteleme" means no promise, while
 * 0 means one that was never moved. The lab stage is written only for an active order, because
 * labAsamaAdi would otherwise say "işlemde" for patients who have none.
 */
export const KITAP_SUTUNLARI: readonly KitapSutunu<OnayliSatiri>[] = [
  { baslik: '#', deger: (_, i) => i + 1, genislik: 5 },
  { baslik: 'Hasta', deger: tamAd, genislik: 26 },
  { baslik: 'Hekim', deger: (s) => s.hekimAd, genislik: 20 },
  { baslik: 'Durum', deger: (s) => s.durumStr },
  { baslik: 'Plan Onay', deger: (s) => ikiHaneYilGoster(s.planOnayTarih) },
  { baslik: 'Plan ₺', deger: (s) => s.planUcret ?? 0, bicim: TUTAR },
  { baslik: 'Tedavi', deger: (s) => s.tedaviOzet, genislik: 40 },
  { baslik: 'Borç ₺', deger: kalanBorc, bicim: TUTAR },
  { baslik: 'RÖM Bu Ay ₺', deger: (s) => s.romBuAyBekleyen ?? 0, bicim: TUTAR },
  { baslik: 'RÖM Geçmiş ₺', deger: (s) => s.romGecmis ?? 0, bicim: TUTAR },
  { baslik: 'Gelecek Randevu', deger: (s) => randevuGunu(s.gelecekRandevu) },
  { baslik: 'Son Randevu', deger: (s) => randevuGunu(s.sonRandevu) },
  { baslik: 'Bitim Sözü', deger: (s) => ikiHaneYilGoster(s.bitim?.bitimTarih) },
  { baslik: 'İlk Söz', deger: (s) => ikiHaneYilGoster(s.bitim?.ilkBitimTarih) },
  { baslik: 'Erteleme', deger: (s) => s.bitim && (s.bitim.ertelemeSayisi ?? 0) },
  { baslik: 'Bitim Durum', deger: (s) => s.bitim?.durum },
  { baslik: 'Lab', deger: (s) => (s.labAktif ? labAsamaAdi(s) : '') },
  { baslik: 'Ölçü Takılmadı', deger: (s) => s.olcuTakildi?.takilmadiAdet ?? 0 },
  { baslik: 'Son Takılma', deger: (s) => ikiHaneYilGoster(s.olcuTakildi?.sonTakildiTarih) },
  { baslik: 'Not Toplam', deger: (s) => s.notSayisi ?? 0 },
  { baslik: 'Son Not', deger: (s) => ikiHaneYilGoster(s.sonNotTarih) },
  { baslik: 'Son Not İçerik', deger: (s) => s.sonNotSnippet, genislik: 40 },
  { baslik: 'Anket', deger: anketMetni },
  { baslik: 'Açık Görev', deger: (s) => s.acikGorevSayisi ?? 0 },
  { baslik: 'Biten Görev', deger: (s) => s.bitenGorevSayisi ?? 0 },
  { baslik: 'Telefon', deger: (s) => s.telefon, genislik: 14 },
]
