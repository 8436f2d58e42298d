/*
 * Turns report rows into a workbook and a printed page. Both take the columns that the chip and
 * role give, drop those meant for the screen, and replace some with their own form: KITAPTA for
 * the workbook, BASKIDA for print. The chip BASLAYAN_BASLAMAYAN bypasses this with fixed columns
 * and rows split into two groups. raporSayfasi and raporBelgesi only build the content;
 * raporuKaydet and raporuYazdir pass it on to be saved or printed.
 */
import { paraTl, yuvarla } from '../../shared/bicim'
import { kitapKaydet, type KitapSutunu } from '../../shared/cikti/disaAktar'
import { html, pencereYazdir, type Html } from '../../shared/cikti/yazdir'
import { bugun, ikiHaneYilGoster, simdiMetni, tarihGoster, tarihSaatGoster } from '../../shared/tarih'
import type { RaporHastaSatir, RaporTaksit } from '../types'
import { RAPOR_CHIPLERI, raporSutunlari, type RaporChip, type RaporSutunu } from './gorunumler'
import { BASLAYAN_GRUPLARI, baslayanlaraAyir, odemeOrani, varsaTl } from './rapor'

type Satirlar = readonly RaporHastaSatir[]

/** What only the screen shows. */
const EKRANDA_KALAN: readonly RaporSutunu['ad'][] = ['sorumlu', 'randevu', 'yarimDis', 'bitenDis', 'gelis']
const cikanSutunlar = (chip: RaporChip, rol: string) =>
  raporSutunlari(chip, rol).filter((s) => !EKRANDA_KALAN.includes(s.ad))

/**
 * Workbook and print share this wording: the workbook joins the installments with bars in one
 * cell, print gives each its own line.
 */
const taksitMetni = (t: RaporTaksit) => `${ikiHaneYilGoster(t.tarih, '—')} · ${paraTl(t.miktar)} · ${t.durumAd || '—'}`

type Sutun = KitapSutunu<RaporHastaSatir>
/**
 * Widths hang on the exact heading, so a reworded one falls back to 14 unless it contains "Tarih".
 * "Kayıt Tarihi" gets 12 that way, "Kesinti" gets 14.
 */
function genislik(baslik: string): number {
  const belirli: Record<string, number> = { '#': 4, Hasta: 26, Telefon: 14, Hekim: 22 }
  if (belirli[baslik]) return belirli[baslik]
  if (baslik.includes('Tarih') || ['Borç', 'Ödenen', 'Plan Ücreti'].includes(baslik)) return 12
  return { 'CRM Takip': 16, 'Klinik Takip': 16, Taksitler: 60 }[baslik] ?? 14
}
const sutun = (baslik: string, deger: Sutun['deger']): Sutun => ({ baslik, deger, genislik: genislik(baslik) })

/**
 * The index runs over the whole sheet, so numbering continues from the starters into the grey
 * group; in print it restarts with each table.
 */
const SIRA = sutun('#', (_, i) => i + 1)
const HASTA = [
  sutun('Hasta', (s) => `${s.ad ?? ''} ${s.soyad ?? ''}`),
  sutun('Protokol No', (s) => String(s.protokolNo ?? '')),
]
/** Columns of the screen that are another one, or several, in the workbook. */
const KITAPTA: Partial<Record<RaporSutunu['ad'], Sutun[]>> = {
  no: [SIRA],
  hasta: HASTA,
  buAy: [
    sutun('Bu Ay Ödenen (net)', (s) => yuvarla(s.buAyOdenen)),
    sutun('Kesinti', (s) => yuvarla(s.buAyKesinti)),
    sutun('Blokede', (s) => yuvarla(s.buAyBlokede)),
  ],
  taksit: [sutun('Taksitler', (s) => (s.taksitler ?? []).map(taksitMetni).join(' | '))],
  kayit: [sutun('Kayıt Tarihi', (s) => tarihGoster(s.kayitTarihi))],
}
/**
 * The assertion in Durum holds because raporSayfasi passes these columns only rows that
 * baslayanlaraAyir has put into a group. A row with neither value would throw here.
 */
const BASLAYAN_SUTUNLARI: Sutun[] = [
  SIRA,
  sutun('Durum', (s) => BASLAYAN_GRUPLARI.find((g) => g.baslayan === s.baslayan)!.ad),
  ...HASTA,
  sutun('Telefon', (s) => s.telefon),
  sutun('Hekim', (s) => s.hekimAd),
  sutun('Plan Ücreti', (s) => yuvarla(s.onayliPlanUcret)),
  sutun('Ödenen', (s) => yuvarla(s.odenen)),
  sutun('Oran %', odemeOrani),
  sutun('Borç', (s) => yuvarla(s.kalanBorc)),
]

/** The sheet of what the report shows. */
export function raporSayfasi(chip: RaporChip, rol: string, satirlar: Satirlar) {
  // Excel allows at most 31 characters in a sheet name.
  const ad = RAPOR_CHIPLERI[chip].ad.slice(0, 30)
  if (chip === 'BASLAYAN_BASLAMAYAN')
    return { ad, sutunlar: BASLAYAN_SUTUNLARI, satirlar: baslayanlaraAyir(satirlar).flatMap((grup) => grup.satirlar) }
  // An entry in KITAPTA wins and may bring several columns, which flatMap lays side by side: buAy
  // becomes three. Otherwise a column with toplam gives a rounded number, and the rest give text,
  // where a missing value is an empty cell except for the two follow-ups, which show a dash.
  const sutunlar = cikanSutunlar(chip, rol).flatMap(
    ({ ad, baslik, metin, toplam }) =>
      KITAPTA[ad] ??
      sutun(baslik, (s) => (toplam ? yuvarla(s[toplam]) : metin?.(s) || (ad === 'crm' || ad === 'klinik' ? '—' : ''))),
  )
  return { ad, sutunlar, satirlar }
}
/** Answers false when there is nothing to save. */
export async function raporuKaydet(chip: RaporChip, rol: string, satirlar: Satirlar): Promise<boolean> {
  const sayfa = raporSayfasi(chip, rol, satirlar)
  // Counts the rows of the sheet, not those passed in: under the starters chip, rows that belong
  // to neither group are nothing to save. A failed save rejects instead of answering false.
  if (sayfa.satirlar.length) await kitapKaydet(`klinik_rapor_${bugun()}.xlsx`, sayfa)
  return sayfa.satirlar.length > 0
}

type Hucre = readonly [baslik: string, deger: (satir: RaporHastaSatir, sira: number) => unknown, sinif?: string]
/** Columns that are printed another way than as one plain text or amount. */
const BASKIDA: Partial<Record<RaporSutunu['ad'], Hucre>> = {
  no: ['#', (_, i) => i + 1],
  hasta: ['Hasta', (s) => html`<b>${s.ad} ${s.soyad}</b><br /><small>#${s.protokolNo}</small>`],
  buAy: ['Bu Ay Ödenen', (s) => varsaTl(s.buAyOdenen), 'yesil'],
  borc: ['Borç', (s) => varsaTl(s.kalanBorc), 'turuncu'],
  taksit: [
    'Taksitler',
    (s) => (s.taksitler?.length ? s.taksitler.map((t) => html`<div>${taksitMetni(t)}</div>`) : '—'),
  ],
  not: ['Denetim Not', (s) => s.denetimNotSayisi ?? 0],
}
/**
 * Follows the same precedence as the workbook, but amounts go through varsaTl, so zero prints as a
 * dash rather than 0.
 */
const hucre = ({ ad, baslik, metin, toplam }: RaporSutunu): Hucre =>
  BASKIDA[ad] ??
  (toplam
    ? [baslik, (s) => varsaTl(s[toplam]), baslik === 'Ödenen' ? 'yesil' : '']
    : [baslik, (s) => metin?.(s) || '—'])
/**
 * BASKIDA is partial by type, hence the assertions; its entries no, hasta and borc must stay
 * defined.
 */
const BASLAYAN_HUCRELERI: Hucre[] = [
  BASKIDA.no!,
  BASKIDA.hasta!,
  ['Hekim', (s) => s.hekimAd || '—'],
  ['Plan Ücreti', (s) => varsaTl(s.onayliPlanUcret)],
  ['Ödenen', (s) => varsaTl(s.odenen), 'yesil'],
  ['Oran', (s) => `%${odemeOrani(s)}`],
  BASKIDA.borc!,
]

/**
 * Head and body walk the same list of cells, which keeps headings above their values. Plain text
 * is escaped by the html tag, while nested html pieces stay markup.
 */
const tablo = (hucreler: readonly Hucre[], satirlar: Satirlar): Html => {
  const govde = satirlar.map(
    (s, i) =>
      html`<tr>
        ${hucreler.map(([, deger, sinif]) => html`<td class="${sinif}">${deger(s, i)}</td>`)}
      </tr>`,
  )
  return html`<table>
    <thead>
      <tr>
        ${hucreler.map(([baslik]) => html`<th>${baslik}</th>`)}
      </tr>
    </thead>
    <tbody>
      ${
        govde.length
          ? govde
          : html`<tr>
              <td colspan="${hucreler.length}">Kayıt yok</td>
            </tr>`
      }
    </tbody>
  </table>`
}

/**
 * The period is a pair of first and last day and appears only in the title; the rows are not
 * filtered by it.
 */
export function raporBelgesi(
  chip: RaporChip,
  rol: string,
  satirlar: Satirlar,
  [bas, bit]: readonly [string, string],
): { baslik: string; govde: Html } {
  const ad = chip === 'BASLAYAN_BASLAMAYAN' ? 'Başlayan/Başlamayan' : RAPOR_CHIPLERI[chip].ad
  const baslik = `Klinik Rapor · ${ad} · ${tarihGoster(bas)} – ${tarihGoster(bit)}`
  const govde =
    chip === 'BASLAYAN_BASLAMAYAN'
      ? baslayanlaraAyir(satirlar).map(
          (g) =>
            html`<h2>${g.ikon} ${g.baslik} (${g.satirlar.length})</h2>
              ${tablo(BASLAYAN_HUCRELERI, g.satirlar)}`,
        )
      : tablo(cikanSutunlar(chip, rol).map(hucre), satirlar)
  // Counts every row passed in, so under the starters chip it can exceed the sum of the two group
  // headings: with one starter, one grey and one ungrouped patient it says 3.
  const ozet = `${satirlar.length} hasta · ${tarihSaatGoster(simdiMetni())}`
  return {
    baslik,
    govde: html`<h1>📋 ${baslik}</h1>
      <p>${ozet}</p>
      ${govde}`,
  }
}
/**
 * The class names here must match those given in the cells above.
 */
const BICIM = `@page{size:A4 landscape;margin:12mm}body{font-size:10px}tbody tr:nth-child(even){background:#f6f8fa}
.yesil{color:#197a45}.turuncu{color:#b45309}.yesil,.turuncu,td div{white-space:nowrap}`

export function raporuYazdir(...icerik: Parameters<typeof raporBelgesi>) {
  const { baslik, govde } = raporBelgesi(...icerik)
  pencereYazdir(baslik, govde, { bicim: BICIM, genislik: 1100 })
}
