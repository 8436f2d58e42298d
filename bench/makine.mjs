/** What the fixed piece of work takes on the machine that the limits were set on. */
const OLCU_MS = 185
/** The clinics' computers and phones are that much slower than that machine. */
const YAVASLIK = 4

/** A piece of what a list does to a browser: records are read and sorted, rows are drawn, laid out and measured. */
function sabitIs() {
  const once = performance.now()
  let boy = 0
  for (let tur = 0; tur < 2; tur++) {
    const kayitlar = Array.from({ length: 6000 }, (_, i) => ({ id: (i * 7919) % 6007, ad: `Hasta ${(i * 31) % 997}` }))
    const sirali = JSON.parse(JSON.stringify(kayitlar)).sort((a, b) => a.ad.localeCompare(b.ad, 'tr') || a.id - b.id)
    const tablo = document.createElement('table')
    for (const { id, ad } of sirali.slice(0, 1200)) {
      const satir = tablo.insertRow()
      for (const metin of [id, ad, `${id} ₺`, ad.toLocaleUpperCase('tr')]) satir.insertCell().textContent = metin
    }
    document.body.append(tablo)
    boy += [...tablo.rows].reduce((toplam, satir) => toplam + satir.offsetHeight, 0)
    tablo.remove()
  }
  return boy && performance.now() - once
}

/**
 * Tells how much a browser has to be slowed down at this moment, so that a limit in ms means the same on every machine.
 * Shared machines change their speed within seconds: it is asked before each try.
 */
export async function makineOlcer(tarayici) {
  const sayfa = await tarayici.newPage()
  // The first rounds warm the page up.
  for (let i = 0; i < 10; i++) await sayfa.evaluate(sabitIs)
  const katlar = []
  return {
    async kat() {
      const sureler = []
      for (let i = 0; i < 3; i++) sureler.push(await sayfa.evaluate(sabitIs))
      const sure = sureler.sort((a, b) => a - b)[1]
      katlar.push(Math.max(1, (YAVASLIK * OLCU_MS) / sure))
      return katlar.at(-1)
    },
    ozet: () =>
      `Tarayıcı ${Math.min(...katlar).toFixed(1)} ile ${Math.max(...katlar).toFixed(1)} kat arasında yavaşlatıldı.`,
  }
}
