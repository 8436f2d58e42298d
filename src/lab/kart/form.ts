/*
 * Builds the A5 tracking form of an order and hands it to the print window. `olcuFormu` sorts the
 * remarks on stages and the separate notes into one cell for the doctor and one for the
 * laboratory, and puts them into a page of tables. `olcuFormuYazdir` adds the styles and passes
 * that page on to a window that its caller supplies.
 */
import { html, pencereYazdir, type Html } from '../../shared/cikti/yazdir'
import { tarihGoster } from '../../shared/tarih'
import { disNoKisa } from '../../treatment/dis/disNo'
import { OLCU_TIPLERI, type OlcuDurum } from '../olcu'
import type { Olcu, OlcuNot } from '../types'

/** On paper an order that was sent back no longer reads as a new one. */
function tipAdi({ tip, durum }: Olcu): string {
  if (tip === 0 && durum === 'R1') return 'Ölçü (RPT)'
  if (tip === 0 && durum === 'R2') return 'Ölçü (Düzeltme)'
  // An unknown type gives an empty string, and the heading then leaves out the dash as well.
  return OLCU_TIPLERI[tip]?.ad ?? ''
}
/**
 * Stages whose remarks are printed as laboratory notes. `A` is missing because its remark goes to
 * the doctor's cell; a remark on a stage in neither place, such as `FR`, isn't printed.
 */
const LAB_NOTU_ISLERI: readonly OlcuDurum[] = ['C', 'D', 'E', 'N', 'F', 'G']
/**
 * A plain string is escaped by `html`, while an `Html` value keeps its markup. Typed notes must
 * therefore come in as strings.
 */
const tarihli = (metin: Html | string, tarih: string | null) =>
  html`<div class="not">${metin}${tarih ? html` <i>(${tarihGoster(tarih)})</i>` : ''}</div>`

/** The tracking form that goes through the laboratory with the order. */
export function olcuFormu(olcu: Olcu, notlar: readonly OlcuNot[]): Html {
  const alinma = olcu.asamaList.find(({ durum }) => durum === 'A')
  // The order's own date counts only when there is no `A` stage. If there is one, its begin is
  // taken, or else its `tarih`.
  const tarih = alinma ? (alinma.baslamaTarih ?? alinma.tarih) : olcu.tarih
  const tip = tipAdi(olcu)
  const notluAsamalar = olcu.asamaList.filter(({ aciklama }) => aciklama)
  // A note without a type name gives `undefined` here and so lands among the laboratory notes.
  const hekimNotuMu = ({ noteTypeAd }: OlcuNot) => noteTypeAd?.toLowerCase().includes('hekim')
  const yaz = (liste: readonly OlcuNot[]) => liste.map((not) => tarihli(not.icerik, not.createDate))
  const hekim = [
    ...notluAsamalar.filter(({ durum }) => durum === 'A').map((a) => tarihli(html`<b>${a.aciklama}</b>`, a.tarih)),
    ...yaz(notlar.filter(hekimNotuMu)),
  ]
  // The `!` holds because `notluAsamalar` has only stages with a remark.
  const lab = [
    ...notluAsamalar.filter(({ durum }) => LAB_NOTU_ISLERI.includes(durum)).map((a) => tarihli(a.aciklama!, a.tarih)),
    ...yaz(notlar.filter((not) => !hekimNotuMu(not))),
  ]
  const bilgiler = (satirlar: [etiket: string, deger: string | number | null][]) =>
    html`<table>
      ${satirlar.map(
        ([etiket, deger]) =>
          html`<tr>
            <th>${etiket}</th>
            <td>${deger}</td>
          </tr>`,
      )}
    </table>`
  // A non-breaking space keeps a cell without notes from being empty.
  const hucre = (satirlar: readonly Html[]) => (satirlar.length ? satirlar : html`&nbsp;`)

  return html`<main>
    <h1>VELMER DİŞ LABORATUVAR &nbsp;/&nbsp; ÖLÇÜ TAKİP FORMU</h1>
    <hr />
    <p class="no">Takip No: ${olcu.id}${tip && ` - ${tip}`}</p>
    <div class="bilgi">
      ${bilgiler([
        ['Tarih :', tarihGoster(tarih)],
        ['Hasta :', olcu.hastaAdSoyad],
        ['Hekim :', olcu.doktorAdSoyad],
        ['Klinik :', olcu.subeAd],
      ])}
      ${bilgiler([
        ['Adet :', olcu.uyeList.length],
        [
          'Üyeler :',
          olcu.uyeList
            .map((uye) => disNoKisa(uye.disNo))
            .filter(Boolean)
            .join(', '),
        ],
        ['Renk :', olcu.renk],
        ['İşlem :', [...new Set(olcu.uyeList.map((uye) => uye.islemTipAd))].filter(Boolean).join(', ')],
      ])}
    </div>
    <h2>Açıklamalar</h2>
    <table class="cizgili">
      <tr>
        <th>Hekim Not</th>
        <td>${hucre(hekim)}</td>
      </tr>
      <tr>
        <th>Lab Not</th>
        <td>${hucre(lab)}</td>
      </tr>
    </table>
    <h2>Parça Bilgileri</h2>
    <table class="cizgili">
      <tr>
        <th>Abutment Tip</th>
        <td>
          ${olcu.abutmentTipStr || '-'}${
            olcu.multiUnitVidaAdet ? html` &nbsp;/&nbsp; Multi-Unit Vida: <b>${olcu.multiUnitVidaAdet}</b>` : ''
          }
        </td>
      </tr>
    </table>
  </main>`
}

/**
 * `pre-line` keeps the line breaks typed into notes. The 148mm limit shows the width of an A5
 * sheet on screen and is lifted in print, where the page margins already narrow it.
 */
const BICIM = `@page{size:A5 portrait;margin:8mm}body{font:10px/1.35 Arial,sans-serif}main{max-width:148mm;margin:0 auto}
h1{font-size:13px;text-align:center}h2{font-size:11px;font-style:italic;text-decoration:underline}.no{font-size:12px;font-weight:bold}
.bilgi{display:grid;grid-template-columns:1fr 1fr;gap:4mm}.bilgi :is(th,td){border:0;background:none;padding:1px 4px}
.bilgi th{width:1%;white-space:nowrap}.cizgili th{width:24mm}.not{white-space:pre-line}.not i{color:#666;font-style:normal}
@media print{main{max-width:none}}`

/**
 * The window comes from outside so that it can be opened during the press itself, before the notes
 * are loaded; browsers tend to block one that is opened later.
 */
export const olcuFormuYazdir = (olcu: Olcu, notlar: readonly OlcuNot[], pencere: Window | null) =>
  pencereYazdir(`Ölçü ${olcu.id}`, olcuFormu(olcu, notlar), {
    bicim: BICIM,
    pencere,
    engellendi: 'Popup engellendi. Tarayıcı ayarından izin verin.',
  })
