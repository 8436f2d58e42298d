import { yigin, type Pencere } from './yigin'

let ikinciYari = false

/** It holds for what the press sets off at once. */
function basisinYarisi(ikinci: boolean) {
  ikinciYari = ikinci
  if (ikinci) setTimeout(() => (ikinciYari = false))
}
/** What runs at this moment comes of the second half of a double click, or of a key held down or pressed twice. */
export const ciftTiktaMi = () => ikinciYari

/** A field to type in or choose from. */
export const ALAN = 'select, textarea, input:not([type=checkbox], [type=radio], [type=file], [readonly])'
const DENETIM = 'button, a, label, input, select, textarea, summary, [role="button"], [tabindex], tr, li'
/** What a press is meant for; what is drawn within a control may change while it is busy. */
const denetimi = (hedef: EventTarget | null) => (hedef instanceof Element && hedef.closest(DENETIM)) || hedef

// A double click is one press: its second half must not hit what has come to light there, in a dialog that it has opened
// or closed, or in a list whose next row has moved under the pointer.
let basilanUst: Pencere | undefined
let basilanDenetim: EventTarget | null = null
let kaydi = false
function tekBasis(olay: MouseEvent) {
  if (olay.type === 'mousedown') {
    const denetim = denetimi(olay.target)
    if (olay.detail < 2) [basilanUst, basilanDenetim, kaydi] = [yigin.at(-1), denetim, false]
    else kaydi = basilanUst !== yigin.at(-1) || basilanDenetim !== denetim
  }
  // A press of the keyboard comes without a button of the mouse.
  if (!kaydi || !olay.detail) return
  olay.preventDefault()
  olay.stopImmediatePropagation()
}
for (const ad of ['mousedown', 'click'] as const) document.addEventListener(ad, tekBasis, true)

// So is a key that is held down or pressed twice, while the focus goes on to another record.
const CIFT_BASIS = 500
const alanMi = (hedef: EventTarget | null) => hedef instanceof Element && hedef.matches(ALAN)
let basilanTus: { denetim: EventTarget | null; an: number } | undefined
let tusTekrari = false
function tekTus(olay: KeyboardEvent) {
  tusTekrari = false
  const basar = olay.key === 'Enter' || (olay.key === ' ' && !alanMi(olay.target))
  if (!basar) return void (basilanTus = undefined)
  const denetim = denetimi(olay.target)
  const surer = basilanTus && (olay.repeat || olay.timeStamp - basilanTus.an < CIFT_BASIS)
  if (!surer) basilanTus = { denetim, an: olay.timeStamp }
  else if (basilanTus?.denetim === denetim) {
    tusTekrari = true
    basisinYarisi(true)
  } else {
    olay.preventDefault()
    olay.stopImmediatePropagation()
  }
}
document.addEventListener('keydown', tekTus, true)
// What is pasted comes without a key that would tell the presses apart.
document.addEventListener('input', ({ target }) => alanMi(target) && (basilanTus = undefined), true)
document.addEventListener('keyup', () => (tusTekrari = false), true)
document.addEventListener('click', ({ detail }) => basisinYarisi(detail > 1 || (!detail && tusTekrari)), true)
