/*
 * Builds the printed list of one day's appointments and opens it in a window for printing.
 * `gunuYazdir` makes the page around the table, and `satir` turns each appointment into its own
 * table body. Values pass through the `html` tag, which escapes plain text, so a patient's name
 * cannot become markup.
 */
import { gelisDurumlari, gelisDurumu } from '../../patient/randevu/randevu'
import { telefonGoster } from '../../shared/bicim'
import { html, pencereYazdir } from '../../shared/cikti/yazdir'
import { sunucuAdresi } from '../../shared/sunucuAdresi'
import { gunKisaAyGoster, kisaGunAdi, saatGoster, tarihGoster, type Gun } from '../../shared/tarih'
import { hastaAdi, hastaTelefonu, hekimAdi, tipAdi, type Kalem } from './takvim'

/**
 * The stripes count table bodies, not rows, so a note keeps the colour of its appointment. The
 * colours for states R and A override the stripes, and `break-inside` keeps a note on the same
 * sheet as its appointment.
 */
const BICIM = `@page{margin:10mm}tbody:nth-of-type(even) td{background:#f5f7f9}tbody.R td{background:#f0fdf4!important}
tbody.A td{background:#fef2f2!important}tbody{break-inside:avoid}.not{font-size:11px;font-style:italic}
footer{margin-top:12px;color:#555;text-align:center}`

function satir(kalem: Kalem) {
  const durum = gelisDurumu(kalem.kayit.durum)
  // A note of nothing but spaces becomes empty and gets no row.
  const not = kalem.kayit.aciklama?.trim()
  return html`<tbody class="${durum}">
    <tr>
      <td>${saatGoster(kalem.kayit.baslamaTarih)}</td>
      <td>${hekimAdi(kalem)}</td>
      <td><b>${hastaAdi(kalem)}</b></td>
      <td>${telefonGoster(hastaTelefonu(kalem))}</td>
      <td>${kalem.tur === 'crm' ? '🟡 CRM' : tipAdi(kalem.kayit.randevuTipi)}</td>
      <td>${gelisDurumlari[durum]}</td>
    </tr>
    ${
      not
        ? html`<tr>
            <td></td>
            <td colspan="5" class="not">📝 ${not}</td>
          </tr>`
        : ''
    }
  </tbody>`
}

/** The day's appointments on paper, for the reception desk. */
export function gunuYazdir(gun: Gun, kalemler: readonly Kalem[], subeAd: string) {
  const baslik = `${kisaGunAdi(gun)} ${gunKisaAyGoster(gun)} — ${subeAd}`
  // Taken once, so that the printed date and time belong to the same moment.
  const simdi = new Date()
  const sayfa = html`<h1>${baslik}</h1>
    <p>Toplam: ${kalemler.length} randevu • Yazdırma: ${tarihGoster(simdi)} ${simdi.toLocaleTimeString('tr-TR')}</p>
    <table>
      <thead>
        <tr>
          ${['Saat', 'Hekim', 'Hasta', 'Telefon', 'Tip', 'Durum'].map((ad) => html`<th>${ad}</th>`)}
        </tr>
      </thead>
      ${kalemler.map(satir)}
    </table>
    <footer>${new URL(sunucuAdresi()).host}</footer>`
  pencereYazdir(baslik, sayfa, { genislik: 900, bicim: BICIM, engellendi: 'Pop-up engellendi. Lütfen izin verin.' })
}
