import { defineAsyncComponent, type Component } from 'vue'
import { sayfayiAc } from './sayfa'

const YENILENEN = 'velmer_yenilenen_adres'
const parcaYok = (hata: unknown) =>
  /dynamically imported module|importing a module script failed|unable to preload/i.test(String(hata))

/** After a new release the old files are gone: the page is loaded anew, once, at the address the user wanted. */
export function eskiParcayiYenile(hata: unknown, adres: string): boolean {
  if (!parcaYok(hata) || sessionStorage.getItem(YENILENEN) === adres) return false
  sessionStorage.setItem(YENILENEN, adres)
  sayfayiAc(adres)
  return true
}
export function parcaGeldi(adres: string) {
  if (sessionStorage.getItem(YENILENEN) === adres) sessionStorage.removeItem(YENILENEN)
}

/** A part of a screen (a tab, a dialog) that is fetched when it is first shown. */
export const istekle = (getir: () => Promise<Component | { default: Component }>): Component =>
  defineAsyncComponent({
    loader: getir as () => Promise<{ default: Component }>,
    onError: (hata, _yeniden, vazgec) => {
      eskiParcayiYenile(hata, location.pathname + location.search)
      vazgec()
    },
  })
