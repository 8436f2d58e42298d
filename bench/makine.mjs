/** What the fixed piece of work takes on the machine that the limits were set on. */
const OLCU_MS = 100
/** The clinics' computers and phones are that much slower than that machine. */
const YAVASLIK = 4

/** A piece of what a list does to a browser: records are read and sorted, rows are drawn, laid out and measured. */
function sabitIs() {
  const once = performance.now()
  let boy = 0
  for (let tur = 0; tur < 4; tur++) {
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

/** How much the browser has to be slowed down, so that a limit in ms means the same on every machine. */
export async function yavaslatmaBul(tarayici) {
  const sayfa = await tarayici.newPage()
  const sureler = []
  for (let i = 0; i < 15; i++) sureler.push(await sayfa.evaluate(sabitIs))
  await sayfa.close()
  // The first rounds warm the browser up; of the rest the quickest was disturbed least.
  const sure = Math.min(...sureler.slice(5))
  const kat = Math.max(1, (YAVASLIK * OLCU_MS) / sure)
  console.log(
    `Bu makine: sabit iş ${sure.toFixed(0)} ms (ölçü ${OLCU_MS} ms); tarayıcı ${kat.toFixed(1)} kat yavaşlatılıyor`,
  )
  return kat
}
