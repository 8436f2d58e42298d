import { htmlKacis } from '../metin'
import { useAlert } from '../pencere/useAlert'

/** Markup whose texts from records have been escaped. */
export class Html {
  constructor(readonly metin: string) {}
}
/** html`<td>${ad}</td>`: every value is escaped unless it is itself such markup. */
export function html(parcalar: TemplateStringsArray, ...degerler: unknown[]): Html {
  const yaz = (deger: unknown): string =>
    deger instanceof Html ? deger.metin : Array.isArray(deger) ? deger.map(yaz).join('') : htmlKacis(deger)
  return new Html(
    parcalar.reduce((metin, parca, i) => metin + parca + (i < degerler.length ? yaz(degerler[i]) : ''), ''),
  )
}

const BICIM = `body{font:12px/1.4 system-ui,sans-serif;color:#111;margin:16px}h1{font-size:17px;margin:0 0 4px}
h2{font-size:14px;margin:14px 0 4px}table{width:100%;border-collapse:collapse}th,td{border:1px solid #bbb;padding:4px 6px;
text-align:left;vertical-align:top}th{background:#f0f3f5}.sag{text-align:right}tr{break-inside:avoid}
nav{display:flex;gap:8px;margin-bottom:16px}nav button{font:inherit;font-size:14px;padding:6px 14px;cursor:pointer}
@media print{body{margin:0;print-color-adjust:exact}nav{display:none}}`

interface PencereSecenek {
  /** Further rules of the page's looks. */
  bicim?: string
  /** Width of the window in pixels. */
  genislik?: number
  dugme?: string
  /** Told when the browser refuses the window. */
  engellendi?: string
  /** One that was opened at the press, for a page that has to wait for an answer; nothing when it was refused. */
  pencere?: Window | null
}
export const pencereAc = (genislik = 1000) => window.open('', '_blank', `width=${genislik},height=800`)
/** A page in a new window that prints itself. */
export function pencereYazdir(
  baslik: string,
  govde: Html,
  {
    bicim = '',
    genislik = 1000,
    dugme = '🖨 Yazdır / PDF olarak kaydet',
    engellendi = 'Pop-up engellendi — tarayıcı ayarlarından izin verin',
    pencere = pencereAc(genislik),
  }: PencereSecenek = {},
): void {
  if (!pencere) return useAlert().showToast(engellendi, 'warning')
  const dugmeler = html`<nav>
    <button onclick="window.print()">${dugme}</button><button onclick="window.close()">Kapat</button>
  </nav>`
  pencere.document.write(
    `<!doctype html><html lang="tr"><head><meta charset="utf-8"><title>${htmlKacis(baslik)}</title>` +
      `<style>${BICIM}${bicim}</style></head><body>${dugmeler.metin}${govde.metin}</body></html>`,
  )
  pencere.document.close()
  setTimeout(() => {
    // The user may have closed the window by now.
    if (pencere.closed) return
    pencere.focus()
    pencere.print()
  }, 250)
}
