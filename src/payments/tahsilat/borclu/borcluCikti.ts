/*
 * Turns the debtor list, and the preview of debtors about to be frozen, into a workbook or a print
 * page. For a workbook, rows become records keyed by column title and go to kitapKaydet; for
 * paper, a markup template goes to pencereYazdir. The sums are taken as given and not added up
 * from the rows here, so the caller must pass totals that belong to the rows it passes. Money
 * columns hold rounded numbers in the workbook and formatted text on paper.
 */
import { para, yuvarla } from '../../../shared/bicim'
import { kitapKaydet, type KitapSutunu } from '../../../shared/cikti/disaAktar'
import { ayAdi, donemMetni, gunAyGoster, simdiMetni, tarihGoster, tarihSaatGoster } from '../../../shared/tarih'
import { html, pencereYazdir } from '../../../shared/cikti/yazdir'
import { ODEME_TIPLERI } from '../../taksit/taksit'
import { surec, type BorcluToplamlari } from './borclu'
import type { BorcluHasta, BorcluOnizleme, TahsilatSatiri } from '../types'

interface Donem {
  /**
   * Counted from 1: 6 is June.
   */
  ay: number
  yil: number
}
/** The list as it stands on the screen: filtered, in its order. */
export interface ListeCiktisi extends Donem {
  hastalar: readonly BorcluHasta[]
  /**
   * Must be made from the same filtered `hastalar`, or the closing rows contradict the rows above
   * them.
   */
  toplam: BorcluToplamlari
  /** The month's collections of the whole list. */
  alinan: number
  /**
   * Adds the treatment process, implant and lab columns, on the sheet and on paper alike.
   */
  detay: boolean
}

const donemAdi = ({ ay, yil }: Donem) => `${ayAdi(ay)} ${yil}`
/**
 * June 2026 gives 2026_06, so the detailed list is saved as tahsilat_2026_06_detay.xlsx.
 */
const dosyaDonemi = ({ ay, yil }: Donem) => donemMetni(yil, ay).replace('-', '_')
const lira = (tutar: unknown) => para(tutar, '—')

/**
 * Partial on purpose of the lookup below: a status that is not listed prints no sign. 5 and 7
 * share one.
 */
const SONUC: Partial<Record<TahsilatSatiri['durum'], string>> = {
  0: ' ✓',
  2: ' ✗',
  5: ' ↻',
  7: ' ↻',
}
/**
 * One text for a patient's instalments of the month, in the order given. 2500 on 2026-06-05 with
 * type 1 and status 0 reads "05.06: 2.500 ₺ (Ara) ✓"; no instalments give an empty text.
 */
export const taksitlerMetni = (satirlar: readonly TahsilatSatiri[]) =>
  satirlar
    .map(({ tarih, miktar, odemeTipi, durum }) => {
      // A type of 0 is treated like a missing one and gets no label.
      const tip = odemeTipi ? ` (${ODEME_TIPLERI[odemeTipi]})` : ''
      return `${gunAyGoster(tarih, '—')}: ${lira(miktar)}${tip}${SONUC[durum] ?? ''}`
    })
    .join(' | ')

/** A sheet whose closing rows differ from each other: every row is a record under the columns' titles. */
type Satir = Record<string, string | number | undefined>
/**
 * Columns stand in the order of the object's keys. JavaScript moves whole-number keys to the
 * front, so a title such as "2026" would not stay in its place. A row without a given title yields
 * undefined for that cell, which is how the closing rows leave columns out.
 */
const sutunlar = (genislikler: Record<string, number>): KitapSutunu<Satir>[] =>
  Object.entries(genislikler).map(([baslik, genislik]) => ({ baslik, genislik, deger: (satir) => satir[baslik] }))

/**
 * Patients come first, then the total, then either two orthodontic rows or none. The keys written
 * here must match the titles in listeyiIndir letter for letter, for a cell is found by its title
 * alone.
 */
export function listeSatirlari({ hastalar, toplam: t, alinan, detay }: ListeCiktisi): Satir[] {
  // The number is the place in the list as passed, so it changes with filter and order. Without
  // `detay` the spread of false adds no keys.
  const satirlar = hastalar.map((h, i): Satir => ({
    '#': i + 1,
    Hasta: h.adSoyad,
    Telefon: h.telefon,
    Hekim: h.hekimAd ?? '',
    'Onay Tarihi': tarihGoster(h.planOnayTarih),
    'Toplam Tedavi': yuvarla(h.toplamTedavi),
    Ödenen: yuvarla(h.odenenToplam),
    'Kalan Borç': yuvarla(h.kalanBorc),
    ...(detay && {
      'Tedavi Süreci': surec(h.tedaviSureciDurumu).ad,
      İmplant: h.implantOzet ?? '',
      'Lab Ölçü': h.labOzet ?? '',
    }),
    'Bu Ay Planlı': yuvarla(h.buAyPlanliKalan),
    'Sonraki Aylar Planlı': yuvarla(h.sonrakiPlanliKalan),
    'Bu Ay Planlanan Ödemeler': taksitlerMetni(h.buAySatirlar),
  }))
  // The two figures in the last column can cover different patients: Bekleyen sums the filtered
  // rows, Alınan the whole list.
  const toplam: Satir = {
    Hasta: `TOPLAM (${t.adet} hasta)`,
    'Toplam Tedavi': yuvarla(t.tedavi),
    Ödenen: yuvarla(t.odenen),
    'Kalan Borç': yuvarla(t.kalan),
    'Bu Ay Planlı': yuvarla(t.buAy),
    'Sonraki Aylar Planlı': yuvarla(t.sonraki),
    'Bu Ay Planlanan Ödemeler': `Bekleyen: ${para(t.buAy)} / Alınan: ${para(alinan)}`,
  }
  // Fills the plan columns alone, as the totals hold no orthodontic share of the debt, the
  // treatment or the payments.
  const planlar = (ad: string, buAy: number, sonraki: number): Satir => ({
    Hasta: ad,
    'Bu Ay Planlı': yuvarla(buAy),
    'Sonraki Aylar Planlı': yuvarla(sonraki),
  })
  // Decided by planned amounts, not by patients: an orthodontic patient with nothing planned
  // brings no extra rows. The rest is subtracted from the unrounded sums and rounded once.
  const ortolar =
    t.buAyOrto > 0 || t.sonrakiOrto > 0
      ? [
          planlar('🦷 ORTO ALT-TOPLAM', t.buAyOrto, t.sonrakiOrto),
          planlar('ORTO HARİÇ (RÖM Plan)', t.buAy - t.buAyOrto, t.sonraki - t.sonrakiOrto),
        ]
      : []
  return [...satirlar, toplam, ...ortolar]
}
/**
 * Column order and widths are set here. A field added to listeSatirlari stays off the sheet until
 * its title is listed here too, under the same `detay` condition if it has one.
 */
export const listeyiIndir = (cikti: ListeCiktisi) =>
  kitapKaydet(`tahsilat_${dosyaDonemi(cikti)}${cikti.detay ? '_detay' : ''}.xlsx`, {
    ad: donemAdi(cikti),
    sutunlar: sutunlar({
      '#': 4,
      Hasta: 28,
      Telefon: 14,
      Hekim: 22,
      'Onay Tarihi': 11,
      'Toplam Tedavi': 12,
      Ödenen: 12,
      'Kalan Borç': 12,
      ...(cikti.detay && { 'Tedavi Süreci': 13, İmplant: 32, 'Lab Ölçü': 38 }),
      'Bu Ay Planlı': 13,
      'Sonraki Aylar Planlı': 15,
      'Bu Ay Planlanan Ödemeler': 60,
    }),
    satirlar: listeSatirlari(cikti),
  })

/**
 * Shared by both print pages. As a header group the titles repeat on every printed page; as an
 * ordinary row group the footer is printed once, after the last row, where a real footer group
 * could repeat the totals.
 */
const BICIM = `@page{size:A4 landscape;margin:12mm}header{display:flex;align-items:baseline;gap:16px;margin-bottom:8px}
thead{display:table-header-group}tfoot{display:table-row-group}tbody tr:nth-child(even){background:#f6f8fa}
tfoot td{background:#fff3d6;font-weight:700}small{display:block}.yesil{color:#197a45}.turuncu{color:#b45309}
.kirmizi{color:#b92c2c}.sag{white-space:nowrap}.uyari{border:1px solid #d9a21b;background:#fff7e0;padding:6px 10px}
.sayilar{display:flex;gap:28px;margin:8px 0}.sayilar b{display:block;font-size:15px}`
const simdi = () => tarihSaatGoster(simdiMetni())

/**
 * Narrower than the sheet: the phone sits under the name, and the later months and orthodontic
 * rows are left out. The footer spans go by column count, 4 up to the approval date and 3 for the
 * detail columns, so a new column means a new span.
 */
export function listeyiYazdir(cikti: ListeCiktisi) {
  const { hastalar, toplam: t, alinan, detay } = cikti
  const baslik = `Tahsilat Listesi${detay ? ' (Detay)' : ''} · ${donemAdi(cikti)}`
  const govde = html`<header>
      <h1>💰 ${baslik}</h1>
      <span>${t.adet} hasta · ${simdi()}</span>
    </header>
    <table>
      <thead>
        <tr>
          <th>#</th>
          <th>Hasta</th>
          <th>Hekim</th>
          <th>Onay</th>
          <th class="sag">Toplam</th>
          <th class="sag">Ödenen</th>
          <th class="sag">Kalan</th>
          ${
            detay
              ? html`<th>Tedavi Süreci</th>
                  <th>İmplant</th>
                  <th>Lab Ölçü</th>`
              : ''
          }
          <th>Bu Ay Planlanan</th>
        </tr>
      </thead>
      <tbody>
        ${hastalar.map(
          (h, i) =>
            html`<tr>
              <td>${i + 1}</td>
              <td><b>${h.adSoyad}</b><small>${h.telefon}</small></td>
              <td>${h.hekimAd || '—'}</td>
              <td>${tarihGoster(h.planOnayTarih, '—')}</td>
              <td class="sag">${lira(h.toplamTedavi)}</td>
              <td class="sag yesil">${lira(h.odenenToplam)}</td>
              <td class="sag turuncu"><b>${lira(h.kalanBorc)}</b></td>
              ${
                detay
                  ? html`<td>${surec(h.tedaviSureciDurumu).ad}</td>
                      <td>${h.implantOzet || '—'}</td>
                      <td>${h.labOzet || '—'}</td>`
                  : ''
              }
              <td>${taksitlerMetni(h.buAySatirlar)}</td>
            </tr>`,
        )}
      </tbody>
      <tfoot>
        <tr>
          <td colspan="4">TOPLAM (${t.adet} hasta)</td>
          <td class="sag">${para(t.tedavi)}</td>
          <td class="sag">${para(t.odenen)}</td>
          <td class="sag">${para(t.kalan)}</td>
          ${detay ? html`<td colspan="3"></td>` : ''}
          <td>Bekleyen: <b>${para(t.buAy)}</b> / Alınan: ${para(alinan)}</td>
        </tr>
      </tfoot>
    </table>`
  pencereYazdir(baslik, govde, { bicim: BICIM, genislik: 1100 })
}

/** The debtors who would be frozen now, in the order shown. */
export type OnizlemeCiktisi = BorcluOnizleme & Donem

/**
 * The closing row takes its counts and sums from the preview itself, not from `items`. The ORTO
 * column says "Evet" or stays blank for a patient and holds the count at the end.
 */
export const onizlemeyiIndir = (o: OnizlemeCiktisi) =>
  kitapKaydet(`borclu_onizleme_${dosyaDonemi(o)}.xlsx`, {
    ad: `Onizleme ${donemAdi(o)}`,
    sutunlar: sutunlar({
      '#': 4,
      Hasta: 28,
      Telefon: 14,
      'Protokol No': 10,
      ORTO: 6,
      'Kalan Borç': 13,
      'Toplam Tedavi': 14,
    }),
    satirlar: [
      ...o.items.map((h, i) => ({
        '#': i + 1,
        Hasta: h.hastaAd,
        Telefon: h.telefon,
        'Protokol No': h.protokolNo,
        ORTO: h.ortoVar ? 'Evet' : '',
        'Kalan Borç': yuvarla(h.kalanBorc),
        'Toplam Tedavi': yuvarla(h.toplamTedavi),
      })),
      {
        Hasta: `TOPLAM (${o.hastaSayisi} hasta)`,
        ORTO: `🦷 ${o.ortoSayisi}`,
        'Kalan Borç': yuvarla(o.toplamBorc),
        'Toplam Tedavi': yuvarla(o.toplamTedavi),
      },
    ],
  })

export function onizlemeyiYazdir(o: OnizlemeCiktisi) {
  const baslik = `Borçlu Hasta Önizleme — ${donemAdi(o)}`
  // Title, value and style class. Counts go in as they are, money through para; an empty class
  // keeps the normal colour.
  const sayilar = [
    ['Toplam Hasta', o.hastaSayisi, ''],
    ['Σ Kalan Borç', para(o.toplamBorc), 'kirmizi'],
    ['Σ Toplam Tedavi', para(o.toplamTedavi), ''],
    ['🦷 Ortodonti', o.ortoSayisi, ''],
  ] as const
  // The footer's span of 4 covers the columns before the two amounts and must follow any change to
  // them.
  const govde = html`<header>
      <h1>👀 ${baslik}</h1>
      <span>${simdi()}</span>
    </header>
    <p class="uyari">
      ⚠ Bu liste henüz snapshot olarak kaydedilmemiştir. "Aylık Liste Oluştur"a basılırsa bu kayıtlar dondurulur.
    </p>
    <div class="sayilar">
      ${sayilar.map(([ad, deger, ton]) => html`<span>${ad}<b class="${ton}">${deger}</b></span>`)}
    </div>
    <table>
      <thead>
        <tr>
          <th>#</th>
          <th>Hasta</th>
          <th>Telefon</th>
          <th>🦷</th>
          <th class="sag">Kalan Borç</th>
          <th class="sag">Toplam Tedavi</th>
        </tr>
      </thead>
      <tbody>
        ${o.items.map(
          (h, i) =>
            html`<tr>
              <td>${i + 1}</td>
              <td>${h.hastaAd || '—'}</td>
              <td>${h.telefon}</td>
              <td>${h.ortoVar ? '🦷' : ''}</td>
              <td class="sag kirmizi">${lira(h.kalanBorc)}</td>
              <td class="sag">${lira(h.toplamTedavi)}</td>
            </tr>`,
        )}
      </tbody>
      <tfoot>
        <tr>
          <td colspan="4">TOPLAM (${o.hastaSayisi} hasta)</td>
          <td class="sag">${para(o.toplamBorc)}</td>
          <td class="sag">${para(o.toplamTedavi)}</td>
        </tr>
      </tfoot>
    </table>`
  pencereYazdir(baslik, govde, { bicim: BICIM, genislik: 1100, dugme: '🖨 Yazdır / PDF' })
}
