/*
 * Builds a complete page from a title, a body and an optional class for its main element. Hono's
 * html escapes plain strings such as the title, but inserts a body made with html as markup, hence
 * the type Icerik.
 */
import { html } from 'hono/html'
import { SIRKET_UNVANI } from '../../src/payments/online/sirket'

type Icerik = ReturnType<typeof html>

/**
 * Inserted as a plain string and therefore escaped. Quotes, ampersands or the child selector would
 * arrive as entities, which a style element doesn't decode, so the rules must do without them.
 */
const BICIM = `body{margin:0;background:#f3f6f8;color:#1c2a36;font:16px/1.6 system-ui,sans-serif}
main{max-width:44rem;margin:2rem auto;padding:1.5rem;background:#fff;border-radius:10px}
.kart{max-width:24rem}h1{font-size:1.4rem;line-height:1.3;margin:0 0 1rem}h2{font-size:1.05rem;margin:1.5rem 0 .25rem}
p,ul{margin:.5rem 0}.tutar{font-size:2rem;font-weight:700;text-align:center}
.uyari{background:#fff4d6;border-left:4px solid #f3b63a;padding:.5rem .75rem}
select,button{box-sizing:border-box;width:100%;padding:.7rem;margin-top:.5rem;font:inherit;border:1px solid #b8c4ce;border-radius:6px;background:#fff}
button{cursor:pointer;font-weight:600}.ode{background:#0f5c75;color:#fff}
footer{margin-top:1.5rem;font-size:.85rem;color:#4a5f70}`

/** A page that needs no script and nothing of the client. */
export const duzSayfa = (baslik: string, govde: Icerik, sinif = '') =>
  html`<!doctype html>
    <html lang="tr">
      <head>
        <meta charset="utf-8" />
        <meta name="viewport" content="width=device-width, initial-scale=1" />
        <meta name="referrer" content="no-referrer" />
        <title>${baslik}</title>
        <style>
          ${BICIM}
        </style>
      </head>
      <body>
        <main class="${sinif}">
          <h1>${baslik}</h1>
          ${govde}
          <footer>${SIRKET_UNVANI}</footer>
        </main>
      </body>
    </html>`
