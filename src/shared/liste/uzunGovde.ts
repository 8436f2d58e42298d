export type Anahtar = string | number

/** A record's position in the list and the distance of its upper edge from the list's. */
export interface Nokta {
  sira: number
  ust: number
}

/** The records between two heights of the list, counted from one whose place is known. */
export function aralik(bilinen: Nokta, adet: number, boy: (sira: number) => number, ust: number, alt: number) {
  let { sira: bas, ust: basUst } = bilinen
  while (bas > 0 && basUst > ust) basUst -= boy(--bas)
  while (bas < adet - 1 && basUst + boy(bas) <= ust) basUst += boy(bas++)
  let son = bas
  let sonAlt = basUst
  while (son < adet && (son === bas || sonAlt < alt)) sonAlt += boy(son++)
  return { bas, son, ust: basUst }
}

/**
 * The record that keeps its place on the screen when the list changes: the first one in view, if most of those in view
 * still follow each other. After another sort or filter there is none.
 */
export function tutulacak<K extends { anahtar: Anahtar }>(
  gorunen: readonly K[],
  siralar: ReadonlyMap<Anahtar, number>,
) {
  const kalan = gorunen.filter(({ anahtar }) => siralar.has(anahtar))
  const yeniSira = kalan.map(({ anahtar }) => siralar.get(anahtar)!)
  const ardisik = yeniSira.filter((sira, i) => i > 0 && sira === yeniSira[i - 1] + 1).length
  return ardisik * 2 >= gorunen.length - 1 ? kalan[0] : undefined
}

/** What `el` scrolls in, from the innermost box to the page. */
function kutular(el: HTMLElement) {
  const liste: HTMLElement[] = []
  for (let ust = el.parentElement; ust; ust = ust.parentElement)
    if (ust === document.scrollingElement || /auto|scroll/.test(getComputedStyle(ust).overflowY)) liste.push(ust)
  return liste
}

/** Scrolls by so many pixels; what the innermost box can't do is left to the next. */
export function kaydir(el: HTMLElement, fark: number) {
  for (const kutu of kutular(el)) {
    if (Math.abs(fark) < 1) return
    const once = kutu.scrollTop
    kutu.scrollTop += fark
    fark -= kutu.scrollTop - once
  }
}

/** Which part of a table's records can be seen, by the distance from the first one's upper edge; a header that stays in view covers some. */
export function gorunenKisim(tablo: HTMLTableElement) {
  const tepe = tablo.tBodies[0].getBoundingClientRect().top
  const baslikAlti = tablo.tHead?.getBoundingClientRect().bottom ?? 0
  const sinirlar = kutular(tablo)
    .filter((kutu) => kutu !== document.scrollingElement)
    .map((kutu) => kutu.getBoundingClientRect())
  return {
    ust: Math.max(0, baslikAlti, ...sinirlar.map((s) => s.top)) - tepe,
    alt: Math.min(window.innerHeight, ...sinirlar.map((s) => s.bottom)) - tepe,
  }
}

/**
 * Columns keep their width while rows come and go; otherwise one long name would push them aside as it passes by. They
 * still give way to a cell that needs more, and are chosen anew when the table's own width changes.
 */
export function sutunlariTut(tablo: HTMLTableElement) {
  const satirlar = [...(tablo.tHead?.rows ?? [])].sort((a, b) => b.cells.length - a.cells.length)
  const hucreler = [...(satirlar[0]?.cells ?? [])]
  const tutulan = hucreler.map((hucre) => parseFloat(hucre.style.width))
  const olc = () => hucreler.map((hucre) => hucre.getBoundingClientRect().width)
  let enler = olc()
  if (enler.every((en, i) => Math.abs(en - tutulan[i]) <= 1)) return
  if (Math.abs(tutulan.reduce((toplam, en) => toplam + en, 0) - tablo.offsetWidth) > 1) {
    tablo.style.minWidth = ''
    for (const hucre of hucreler) hucre.style.width = ''
    enler = olc()
  }
  if (tablo.offsetWidth > tablo.parentElement!.clientWidth) tablo.style.minWidth = `${tablo.offsetWidth}px`
  hucreler.forEach((hucre, i) => (hucre.style.width = `${enler[i]}px`))
}
