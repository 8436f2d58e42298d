/*
 * Builds a printable sheet from a calendar selection and hands it to a print window. `bolumler`
 * first turns the selection's plan lines and payments into four sections of one shape, with
 * amounts and dates already worded. `secimiYazdir` then walks that same array twice, for the boxes
 * at the top and for the tables below, so a section's count and total agree in both places.
 * `yazdirilir` tells beforehand whether there is anything to put on paper.
 */
import { para, telefonGoster } from '../../../shared/bicim'
import { simdiMetni, tarihGoster, tarihSaatGoster } from '../../../shared/tarih'
import { html, pencereYazdir } from '../../../shared/cikti/yazdir'
import { tedaviTipiAd } from '../../odeme/tedaviTipi'
import { akibetler, erkenAlindiMi, gecikme, gecikmeMetni, type SecimOzeti } from './takvim'
import { tahsilatDurumAd, type TakvimSatiri, type TakvimTahsilat } from '../types'

/**
 * A section as text ready to print. `sayi` decides its shape: at zero the sentence in `bos` stands
 * in place of the table.
 */
interface Bolum {
  baslik: string
  altBaslik?: string
  sayi: number
  toplam: string
  ek?: string
  bos: string
  /**
   * Five names, in the order of the cells in `satirlar`; the row number is put in front of both
   * when printing.
   */
  sutunlar: readonly string[]
  /** Three columns, the amount last of them, then two of the list's own. */
  satirlar: readonly (readonly unknown[])[]
}

/**
 * An empty label falls through as well as a missing one, because of `||`.
 */
const durumAd = (s: TakvimSatiri) => s.durumAd || tahsilatDurumAd[s.durum] || '—'
const rozet = (metin: string) => html`<span class="rozet">${metin}</span> `
const hasta = (kisi: TakvimSatiri | TakvimTahsilat, isaret = '') =>
  html`${isaret && rozet(isaret)}<b>${kisi.hastaAd || '—'}</b>`

/**
 * Amounts are joined by two spaces; a line without any outcome gets a dash.
 */
const akibet = (s: TakvimSatiri) =>
  akibetler(s)
    .map(({ isaret, tutar }) => `${isaret} ${para(tutar)}`)
    .join('  ') || '—'
/**
 * Gives for example `← 05.06.2026 ↪2`, or an empty string for a line with neither a first date nor
 * a rollover.
 */
const kaynak = (s: TakvimSatiri) =>
  [s.orijinalTarih && `← ${tarihGoster(s.orijinalTarih)}`, s.rolloverSayisi > 0 && `↪${s.rolloverSayisi}`]
    .filter(Boolean)
    .join(' ')

/**
 * The order here is the order on paper. The two payment lists show a dash for their total when
 * empty, while the two plan lists show the formatted amount. In the last list a negative `gecikme`
 * marks a payment as early, and zero or more as late.
 */
const bolumler = ({ satirlar, odemeler, toplam, erkenSayisi }: SecimOzeti): Bolum[] => [
  {
    baslik: '📋 İlk Plan Listesi',
    altBaslik: erkenSayisi ? ` (⚡ ${erkenSayisi} erken alınan dahil)` : '',
    sayi: satirlar.plan.length,
    toplam: para(toplam.plan),
    ek: erkenSayisi ? ` · ⚡ ${erkenSayisi}` : '',
    bos: 'bu güne orijinal plan çıkarılmamış',
    sutunlar: ['Hasta', 'Telefon', 'Miktar', 'Akıbet', 'Durum'],
    satirlar: satirlar.plan.map((s) => [
      hasta(s, erkenAlindiMi(s) ? '⚡ Erken' : ''),
      s.telefon,
      para(s.miktar),
      akibet(s),
      durumAd(s),
    ]),
  },
  {
    baslik: '↗ Bu Güne Ertelenmiş',
    sayi: satirlar.eklenen.length,
    toplam: para(toplam.eklenen),
    bos: 'bu güne ertelenmiş satır yok',
    sutunlar: ['Hasta', 'Telefon', 'Miktar', 'Kaynak', 'Durum'],
    satirlar: satirlar.eklenen.map((s) => [hasta(s), telefonGoster(s.telefon), para(s.miktar), kaynak(s), durumAd(s)]),
  },
  {
    baslik: '⭐ Plan Dışı',
    sayi: odemeler.plandisi.length,
    toplam: odemeler.plandisi.length ? para(toplam.plandisi) : '—',
    bos: 'plan dışı tahsilat yok',
    sutunlar: ['Hasta', 'Telefon', 'Tutar', 'Ödeme Türü', 'Tedavi Tipi'],
    satirlar: odemeler.plandisi.map((o) => [
      hasta(o),
      o.telefon,
      para(o.toplam),
      o.odemeTurAd,
      tedaviTipiAd[o.tedaviTip],
    ]),
  },
  {
    baslik: '💰 Erken veya Geç Tahsilat',
    sayi: odemeler.bugunAlinan.length,
    toplam: odemeler.bugunAlinan.length ? para(toplam.bugunAlinan) : '—',
    bos: 'bu güne ileri tarihli plandan alınan ödeme yok',
    sutunlar: ['Hasta', 'Telefon', 'Tutar', 'Ödeme Türü', 'Plan Tarihi'],
    satirlar: odemeler.bugunAlinan.map((o) => [
      hasta(o, gecikme(o) < 0 ? '⚡ Erken' : '📅 Geç'),
      o.telefon,
      para(o.toplam),
      o.odemeTurAd,
      `📅 ${tarihGoster(o.planTarih)} planı (${gecikmeMetni(gecikme(o))})`,
    ]),
  },
]
/**
 * One row in one list is enough; the empty lists then print their `bos` sentence.
 */
export const yazdirilir = ({ satirlar, odemeler }: SecimOzeti) =>
  [satirlar.plan, satirlar.eklenen, odemeler.plandisi, odemeler.bugunAlinan].some((liste) => liste.length > 0)

/**
 * `table-row-group` makes the total an ordinary last row, since a browser may repeat a real table
 * footer on each printed page. The fourth cell is the amount, which must not wrap.
 */
const BICIM = `header{display:flex;justify-content:space-between;gap:16px}.kutular{display:flex;gap:8px;margin:10px 0}
.kutular div{flex:1;border:1px solid #bbb;border-radius:4px;padding:6px 8px}.kutular b{display:block;font-size:15px}
tfoot td{background:#fff3d6;font-weight:700}tfoot{display:table-row-group}td:nth-child(4){white-space:nowrap}
.rozet{border:1px solid #999;border-radius:3px;padding:0 3px;font-size:10px}`

/** The four lists of the chosen days on paper. */
export function secimiYazdir(ozet: SecimOzeti, subeAd: string) {
  // Stays empty for a single day, which also drops the word `toplam` beside the sum further down.
  const gunSayisi = ozet.sayi > 1 ? ` · ${ozet.sayi} gün` : ''
  const hepsi = bolumler(ozet)
  // With `#` in front, index 3 is the amount in header and body alike. The footer spans 3 + 1 + 2
  // = 6 cells, the number and five columns, so another column means changing these spans.
  const govde = html`<header>
      <h1>📅 ${ozet.baslik}${gunSayisi}</h1>
      <span>${[subeAd, tarihSaatGoster(simdiMetni())].filter(Boolean).join(' · ')}</span>
    </header>
    <div class="kutular">
      ${hepsi.map(({ baslik, toplam, sayi, ek = '' }) => html`<div>${baslik}<b>${toplam}</b>(${sayi}${ek})</div>`)}
    </div>
    ${hepsi.map(
      ({ baslik, altBaslik = '', sayi, toplam, bos, sutunlar, satirlar }) =>
        html`<h2>${baslik}${altBaslik}</h2>
          ${
            sayi
              ? html`<p>${sayi} kayıt · Σ <b>${toplam}</b>${gunSayisi && `${gunSayisi} toplam`}</p>
                  <table>
                    <thead>
                      <tr>
                        ${['#', ...sutunlar].map((ad, i) => html`<th class="${i === 3 ? 'sag' : ''}">${ad}</th>`)}
                      </tr>
                    </thead>
                    <tbody>
                      ${satirlar.map(
                        (satir, sira) =>
                          html`<tr>
                            ${[sira + 1, ...satir].map((d, i) => html`<td class="${i === 3 ? 'sag' : ''}">${d}</td>`)}
                          </tr>`,
                      )}
                    </tbody>
                    <tfoot>
                      <tr>
                        <td colspan="3">TOPLAM (${sayi} kayıt)</td>
                        <td class="sag">${toplam}</td>
                        <td colspan="2"></td>
                      </tr>
                    </tfoot>
                  </table>`
              : html`<p>— ${bos}</p>`
          }`,
    )}`
  pencereYazdir(`Tahsilat Detayı — ${ozet.baslik}`, govde, { bicim: BICIM, dugme: '🖨 Yazdır / PDF' })
}
