/*
 * Prepares the list behind a performance figure for display: names for codes, the period, calls
 * put together by person, the counts for the note chips and the text that explains a row. Codes
 * are looked up in small tables, with a visible fallback for those that have no name. Grouped
 * calls keep the shape of a row, and the extra count on them is how detayMetni later tells them
 * from single calls. The functions return new values and leave the rows as they are.
 */
import { grupla, topla } from '../../shared/liste/liste'
import { gunAyGoster, saatGoster, tarihGoster, tarihSaatGoster } from '../../shared/tarih'
import { KISA_CAGRI_ADLARI, KISA_SONUC_ADLARI, olumsuzAdi } from '../aday'
import { tutar } from './karne'
import type { PerformansKategori } from './kategori'
import type { DetayDonemi, PerformansDetay } from './types'

/**
 * The check for an own key keeps inherited names such as "constructor" from being found. Null and
 * undefined become the words "null" and "undefined", which no table here has, so they end in the
 * caller's fallback.
 */
const bul = (tablo: Record<string | number, string>, kod: unknown): string | undefined =>
  Object.hasOwn(tablo, String(kod)) ? tablo[String(kod)] : undefined

/** This list names the status shorter than the candidate's card does. */
const HASTA_DURUMLARI = {
  0: 'Aranmayan',
  1: 'Anlaşıldı',
  2: 'Randevu Verildi',
  3: 'Takipte',
  4: 'Olumsuz',
  5: 'Ulaşılmadı',
  6: 'Kapsam Dışı',
  7: 'Aktif Hasta',
  8: 'Tekrar Aranacak',
  9: 'Dönülecek',
}
/**
 * Only a missing code gives the dash, as 0 is a status of its own. An unknown code stays readable:
 * 12 becomes "?12".
 */
export const hastaDurumAdi = (kod: number | null | undefined) =>
  kod == null ? '—' : (bul(HASTA_DURUMLARI, kod) ?? `?${kod}`)
/**
 * Here a missing and an unknown code look the same.
 */
export const sonucAdi = (kod: number | null | undefined) => bul(KISA_SONUC_ADLARI, kod) ?? '—'
/**
 * Compares strictly with numbers, so the text '2' does not count.
 */
export const olumsuzSonuc = (kod: unknown) => kod === 2 || kod === 4
const GELIS_TURLERI = {
  DEVRALINAN: '🔄 WP-Devir',
  TEKRAR_TIKLAMA: '🔁 Tekrar',
  DEVIR_GELEN: '🔀 Devir-Gelen',
}
export const gelisTuru = (tur: string | undefined) => bul(GELIS_TURLERI, tur) ?? '🆕 Yeni'
const BUMP_KAYNAKLARI = {
  WP: 'WhatsApp reaktivasyon',
  TOPLU: 'Toplu güncelle',
  EDIT: 'Tekil edit',
  MANUEL: 'Manuel tarih',
}
const GELISLER = { R: 'Geldi', A: 'Gelmedi', B: 'Bekliyor' }

/**
 * A period comes either as one day or as a range. A range that starts and ends on the same day is
 * written as a single date too.
 */
export const donemYaz = (donem: DetayDonemi) => {
  const [bas, bit] = 'tarih' in donem ? [donem.tarih, donem.tarih] : [donem.basTar, donem.bitTar]
  return bas === bit ? tarihGoster(bas) : `${tarihGoster(bas)} – ${tarihGoster(bit)}`
}

/** A row of the list; calls may stand together by person. */
export interface DetaySatir extends PerformansDetay {
  id: number
  cagriSayisi?: number
  sonAramaTarih?: string
}

/** Calls by person, with the length of all and the time of the last. */
export function aramaGrupla(satirlar: readonly DetaySatir[]): DetaySatir[] {
  // The candidate's id identifies the person where there is one; otherwise name and phone together
  // do. The "h" marks keys made from an id.
  const kisi = (s: DetaySatir) => (s.adayHastaId ? `h${s.adayHastaId}` : `${s.ad}|${s.telefon}`)
  // The first call of each group lends its id and the other fields, so the order of the input
  // decides which call stands for the person. The latest time is found by comparing text, which
  // needs dates written from year down to second; a call without a date counts as the earliest.
  return [...grupla(satirlar, kisi).values()].map((grup) => ({
    ...grup[0],
    duration: topla(grup, (s) => s.duration),
    cagriSayisi: grup.length,
    sonAramaTarih: grup.reduce((son, { callDate = '' }) => (callDate > son ? callDate : son), ''),
  }))
}

/** What the row's note chip counts it under. */
export const NOTSUZ = 'Notsuz'
/**
 * In the 'GORUSME' list the row is itself a conversation, and a missing result counts as 0.
 * Elsewhere the first note decides, so the order of the notes matters.
 */
export const notDegeri = (s: PerformansDetay, kategori: PerformansKategori): number | typeof NOTSUZ =>
  kategori === 'GORUSME' ? (s.gorusmeDurumu ?? 0) : s.gorusmeNotlar.length ? s.gorusmeNotlar[0].durumu : NOTSUZ

/** Each value present with its number of rows: the most frequent first, then by code, and what has no code last. */
export function cipSayilari<T extends number | string>(degerler: readonly T[]): { deger: T; sayi: number }[] {
  // Infinity puts values without a code behind the numbers when the counts are equal. For 3, 1, 1
  // and 'Notsuz' the result is 1 with two rows, then 3, then 'Notsuz'.
  const sira = (deger: T) => (typeof deger === 'number' ? deger : Infinity)
  return [...grupla(degerler, (d) => d)]
    .map(([deger, grup]) => ({ deger, sayi: grup.length }))
    .sort((a, b) => b.sayi - a.sayi || (sira(a.deger) < sira(b.deger) ? -1 : 1))
}

export const notlariYaz = (s: PerformansDetay) =>
  s.gorusmeNotlar.map((n) => `${sonucAdi(n.durumu)} ${n.icerik}`).join(' · ')

/** What the figure itself tells of a row. */
export function detayMetni(s: DetaySatir, kategori: PerformansKategori): string {
  // The list of all incoming leads mixes several kinds, so each row goes by its own; in other
  // lists the category holds for all rows.
  const tur = kategori === 'GELEN_META' ? (s.tur ?? '') : kategori
  // Drops empty and absent parts, so that no separator is left hanging.
  const birlikte = (...parcalar: (string | undefined | false)[]) => parcalar.filter(Boolean).join(' · ')
  if (tur.startsWith('RANDEVU_')) {
    // A bare date has 10 characters, and one with a time such as "2026-06-15 09:00" has 16. The
    // time is written only when there is one.
    const saat = (s.randevuTarih ?? '').length > 11 ? ` ${saatGoster(s.randevuTarih)}` : ''
    return birlikte(
      `Verildi: ${tarihGoster(s.randevuVerilme)}`,
      `Randevu: ${gunAyGoster(s.randevuTarih)}${saat}`,
      bul(GELISLER, s.randevuDurum) ?? '—',
    )
  }
  switch (tur) {
    case 'CEVAP_BEKLEYEN':
      return `${s.mesajSaat ? `${tarihSaatGoster(s.mesajSaat)} yazdı` : ''} · dönülmedi`
    case 'TEKRAR_TIKLAMA':
      return '🔄 Tekrar tıklama'
    case 'DEVRALINAN':
    case 'MANUEL_ATAMA':
      return `kaynak: ${bul(BUMP_KAYNAKLARI, s.bumpKaynak) ?? (s.bumpKaynak || '—')}`
    case 'DEVIR_GELEN':
      return '🔀 Tekil edit devir-gelen'
    case 'ONAYLANAN':
    case 'KESINLESMEMIS':
      return `Plan: ${tarihGoster(s.planTarih)} · ${tutar(s.tutar)}`
    case 'GORUSME': {
      // The reason is shown for result 2 alone, by its name or, where olumsuzAdi yields none, as
      // the raw code.
      const neden = s.gorusmeDurumu === 2 && s.olumsuzKategori
      const sonuc = sonucAdi(s.gorusmeDurumu) + (neden ? ` [${olumsuzAdi(neden) || neden}]` : '')
      return birlikte(sonuc, s.icerik)
    }
    case 'ARAMA':
      // Set by aramaGrupla, so a row with a count shows the number of calls and the last time, and
      // a single call its type and its own time.
      return s.cagriSayisi
        ? birlikte(`${s.cagriSayisi} çağrı`, !!s.sonAramaTarih && `son: ${tarihSaatGoster(s.sonAramaTarih)}`)
        : birlikte(bul(KISA_CAGRI_ADLARI, s.callType) ?? s.callType, tarihSaatGoster(s.callDate))
    // Kinds without a text of their own, such as 'SURELI_MESAJ', leave the column empty.
    default:
      return ''
  }
}
