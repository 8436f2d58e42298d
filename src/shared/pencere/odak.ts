import { useEventListener, useMediaQuery } from '@vueuse/core'
import { nextTick, onScopeDispose, watch, type Ref } from 'vue'
import { ALAN } from './ciftBasis'
import { yigin, type Pencere } from './yigin'

const ODAKLANIR =
  'a[href], button:not([disabled]), input:not([disabled]), select:not([disabled]), textarea:not([disabled]), [tabindex]:not([tabindex="-1"])'

const odaklanirlar = (kap: HTMLElement) =>
  [...kap.querySelectorAll<HTMLElement>(ODAKLANIR)].filter((el) => el.offsetParent !== null)

const dokunmatik = useMediaQuery('(pointer: coarse)')
/** The field that a dialog begins with: it is there to be filled in. On a touch screen that would bring up the keyboard. */
function ilkAlan(kap: HTMLElement) {
  const ilk = odaklanirlar(kap).find((el) => !el.closest('header'))
  return ilk?.matches(ALAN) && !dokunmatik.value ? ilk : null
}

/**
 * Arrow keys, Home and End move the focus among the parts of a bar or menu; the last is followed by the first. A field
 * that needs these keys itself keeps them.
 */
export function oklarlaGez(olay: KeyboardEvent, kap: HTMLElement | null, eksen: 'yatay' | 'dikey') {
  const hedef = olay.target as HTMLElement
  if (!kap || olay.altKey || olay.ctrlKey || olay.metaKey || hedef.matches('input, select, textarea')) return
  const [geri, ileri] = eksen === 'yatay' ? ['ArrowLeft', 'ArrowRight'] : ['ArrowUp', 'ArrowDown']
  const liste = [...kap.querySelectorAll<HTMLElement>('button:not([disabled]), a[href], input:not([disabled])')]
  const yer = liste.indexOf(hedef)
  const yeni = { [geri]: yer < 0 ? -1 : yer - 1, [ileri]: yer + 1, Home: 0, End: -1 }[olay.key]
  if (yeni === undefined || !liste.length) return
  olay.preventDefault()
  liste.at(yeni % liste.length)?.focus()
}

const HATALI = '[aria-invalid="true"], [data-hatali] :is(button, input, select, textarea)'

/** Takes the user to the first field that was refused; it may be out of sight. */
export async function hataliAlanaGit(form: HTMLElement | null) {
  await nextTick()
  // The form may still be held by the press that found the fault.
  if (form?.querySelector(HATALI)?.matches(':disabled')) await new Promise((coz) => setTimeout(coz))
  form?.querySelector<HTMLElement>(HATALI)?.focus()
}

// A press beside an open list closes the list; the dialog whose backdrop it hits stays.
let tuketildi = false
document.addEventListener('pointerdown', () => (tuketildi = false), true)
export const basisiTuket = () => void (tuketildi = true)

// Text selected with the mouse may end on the backdrop; only a press that also began there closes.
let basilan: EventTarget | null = null
let sonBasis: MouseEvent | undefined
document.addEventListener('mousedown', (olay) => ([basilan, sonBasis] = [olay.target, olay]), true)
/** A click on a dialog's backdrop is meant to close the dialog. */
export function perdeyeBasildi({ target, currentTarget }: MouseEvent): boolean {
  const baslangic = basilan
  basilan = null
  return target === currentTarget && (!baslangic || baslangic === target) && !tuketildi
}

// In Safari a pressed button, box or link gets no focus, from which much here sets out. A key's click is no press.
document.addEventListener(
  'click',
  ({ target, detail }) => {
    if (!detail || sonBasis?.defaultPrevented || !(target instanceof Element)) return
    const el = target.closest<HTMLElement>('button, input, a[href]')
    // A date field that has the focus would go back to its first part.
    if (el !== document.activeElement) el?.focus({ preventScroll: true })
  },
  true,
)

let sonOdak: HTMLElement | null = null
/** What the focus goes on to when `sonOdak` is gone. */
let yerine: readonly HTMLElement[] = []
document.addEventListener('focusin', (olay) => {
  if (olay.target === sonOdak) return
  sonOdak = olay.target as HTMLElement
  yerine = []
  bekci.disconnect()
})

/** The like controls of a list: its rows' "Sil" buttons. They may all be disabled while one of them is busy. */
function benzerler(el: HTMLElement): HTMLElement[] {
  // A patient's name opens that patient's card: the same name elsewhere is somebody else.
  if (el.matches('button:not(.btn), a:not(.btn)')) return []
  const ayni = (d: HTMLElement) => d.innerHTML === el.innerHTML && d.getAttribute('type') === el.getAttribute('type')
  for (let kap = el.parentElement; kap && !kap.matches('body, main, form, [role="dialog"]'); kap = kap.parentElement) {
    const bulunan = [...kap.querySelectorAll<HTMLElement>(el.localName)].filter((d) => d === el || ayni(d))
    if (bulunan.length > 1) return bulunan
  }
  return []
}
/** The controls of its column: the next row's button has another name where each row is at a stage of its own. */
function sutundakiler(el: HTMLElement): HTMLElement[] {
  const hucre = el.closest('td')
  const secici = `tbody td:nth-child(${(hucre?.cellIndex ?? 0) + 1}) ${el.localName}`
  return [...(hucre?.closest('table')?.querySelectorAll<HTMLElement>(secici) ?? [])]
}
/** Read while the control is there, for what is removed has no neighbours: the next row's like control comes first. */
function komsulariOku() {
  const el = sonOdak
  if (!el?.isConnected || yerine.length) return
  const sirala = (liste: HTMLElement[]) => {
    const sonra = (d: HTMLElement) => el.compareDocumentPosition(d) & Node.DOCUMENT_POSITION_FOLLOWING
    return [...liste.filter(sonra), ...liste.filter((d) => d !== el && !sonra(d)).reverse()]
  }
  const kap = el.closest<HTMLElement>('main, [role="dialog"]') ?? document.body
  // Nobody who did something else finds the keyboard on a deletion, or on a record's choice: an arrow key would change it.
  const TEHLIKELI = '.btn-error, [class*="text-error"], [title^="Sil"], tbody select'
  const kalan = odaklanirlar(kap).filter((d) => !d.matches(TEHLIKELI))
  // What is done to ticked rows leaves with their ticks; it stands far from them, beside other rows' buttons.
  const ISARETLI = 'tbody [type="checkbox"]:checked, article li > [aria-pressed="true"]'
  const isaretliler = el.closest('tr, li') ? [] : kalan.filter((d) => d.matches(ISARETLI))
  yerine = [...sirala(benzerler(el)), ...sirala(sutundakiler(el)), ...isaretliler, ...sirala(kalan)]
}

/** Of a bar of tabs, the one whose contents are shown takes over. */
const acikSekme = (el: HTMLElement) =>
  el.closest('[role="tablist"]')?.querySelector<HTMLElement>('[aria-selected="true"]') ?? el

function odakla() {
  if (document.activeElement !== document.body) return
  // A button that waits for its emptied form to be filled in again hands over to the form.
  const form = sonOdak?.isConnected && sonOdak.matches(':disabled') && (sonOdak as HTMLButtonElement).form
  if (form) {
    const ilk = ilkAlan(form) ?? odaklanirlar(form).find((el) => !el.matches(ALAN))
    return ilk?.focus({ preventScroll: true })
  }
  const [eski, komsular] = [sonOdak, yerine]
  for (const aday of [eski, ...komsular]) {
    if (!aday?.isConnected) continue
    const el = aday === eski ? aday : acikSekme(aday)
    el.focus({ preventScroll: true })
    if (document.activeElement !== el) continue
    // Whoever works by keyboard sees where it goes on; under a mouse the page stays still.
    if (el !== eski && el.matches(':focus-visible')) el.scrollIntoView({ block: 'nearest' })
    return
  }
}
/** A row often leaves only when its list has been read anew. */
const bekci = new MutationObserver(() => {
  if (!sonOdak?.isConnected) odakla()
})
function bekle() {
  komsulariOku()
  bekci.observe(document.body, { childList: true, subtree: true })
}
// A long list takes away what is scrolled out of sight.
document.addEventListener('scroll', () => bekci.disconnect(), true)

/** Called as a change begins: afterwards the keyboard goes on where it was, or with the next record. */
export function odagiTut() {
  bekci.disconnect()
  komsulariOku()
}
/** A control that was disabled while it was busy has lost the focus, and so has one whose row is gone. */
export async function odagiGeriVer() {
  await nextTick()
  odakla()
  bekle()
}

/** A button is mostly disabled while what it asked for is read. The answer's end gives it the focus back. */
export function odagiSakla() {
  const el = document.activeElement as HTMLElement | null
  return async () => {
    if (!el || el === document.body) return
    await nextTick()
    if (document.activeElement === document.body && sonOdak === el) el.focus({ preventScroll: true })
  }
}

export function useOdakTuzagi(
  kutu: Readonly<Ref<HTMLElement | null>>,
  acik: Readonly<Ref<boolean>>,
  escape?: () => void,
  geri = () => (escape?.(), !!escape),
) {
  const ben: Pencere = { donus: [], geri }

  function kapat() {
    const yer = yigin.indexOf(ben)
    if (yer < 0) return
    yigin.splice(yer, 1)
    const { donus } = ben
    ben.donus = []
    // What was opened over this dialog keeps the focus, and can no longer give it back to this one.
    if (yigin[yer]) {
      yigin[yer].donus = donus
      return
    }
    // The button that opened the dialog may still be busy with what was asked there.
    const [donulen = null, ...kalan] = donus.filter((el) => el.isConnected)
    sonOdak = donulen && donulen !== donus[0] ? acikSekme(donulen) : donulen
    yerine = kalan
    sonOdak?.focus()
    // The row that it was opened from may leave with what was asked there.
    if (sonOdak && document.activeElement === sonOdak) bekle()
  }
  watch(
    acik,
    (yeni) => {
      if (!yeni) return kapat()
      if (yigin.includes(ben)) return
      komsulariOku()
      ben.donus = sonOdak ? [sonOdak, ...yerine] : []
      yigin.push(ben)
      void nextTick(() => {
        if (kutu.value && !kutu.value.contains(document.activeElement)) {
          const hedef = kutu.value.querySelector<HTMLElement>('[autofocus]') ?? ilkAlan(kutu.value) ?? kutu.value
          if (hedef === kutu.value) kutu.value.tabIndex = -1
          hedef.focus()
        }
      })
    },
    { immediate: true },
  )
  onScopeDispose(kapat)
  const enUstte = () => yigin.at(-1) === ben

  useEventListener(document, 'keydown', (olay: KeyboardEvent) => {
    if (!acik.value || !enUstte()) return
    if (olay.key === 'Escape' && escape) {
      // The dialog below must not see the same key once this one is gone.
      olay.stopImmediatePropagation()
      escape()
    }
    if (olay.key !== 'Tab' || !kutu.value) return
    const liste = odaklanirlar(kutu.value)
    if (!liste.length) return olay.preventDefault()
    const ilk = liste[0]
    const son = liste[liste.length - 1]
    const simdi = document.activeElement
    const disarida = !kutu.value.contains(simdi)
    if (olay.shiftKey && (simdi === ilk || simdi === kutu.value || disarida)) {
      olay.preventDefault()
      son.focus()
    } else if (!olay.shiftKey && (simdi === son || disarida)) {
      olay.preventDefault()
      ilk.focus()
    }
  })
  return { enUstte }
}
