import { defineAsyncComponent, type Component } from 'vue'
import { sekmeDepo } from './depo'
import { useAlert } from './pencere/useAlert'
import { sayfayiAc } from './sayfa'

const YENILENEN = 'velmer_yenilenen_adres'
const parcaYok = (hata: unknown) =>
  /dynamically imported module|importing a module script failed|unable to preload/i.test(String(hata))

const sunucuyaUlasilir = () =>
  fetch('/', { method: 'HEAD', cache: 'no-store' }).then(
    () => true,
    () => false,
  )

/**
 * After a new release the old files are gone: the page is loaded anew, once, at the address the user wanted.
 * Answers false when it is only the connection that is missing; a reload would then lose the page for nothing.
 */
export async function eskiParcayiYenile(hata: unknown, adres: string): Promise<boolean> {
  if (!parcaYok(hata)) return true
  if (!(await sunucuyaUlasilir())) {
    useAlert().showToast('Bağlantı yok, ekran yüklenemedi. Lütfen yeniden deneyin.', 'error')
    return false
  }
  if (sekmeDepo.getItem(YENILENEN) !== adres) {
    sekmeDepo.setItem(YENILENEN, adres)
    sayfayiAc(adres)
  }
  return true
}
export function parcaGeldi(adres: string) {
  if (sekmeDepo.getItem(YENILENEN) === adres) sekmeDepo.removeItem(YENILENEN)
}

/** A part of a screen (a tab, a dialog) that is fetched when it is first shown. */
export const istekle = (getir: () => Promise<Component | { default: Component }>): Component =>
  defineAsyncComponent({
    loader: getir as () => Promise<{ default: Component }>,
    // Without a connection its place stays empty until the part can be fetched.
    onError: async (hata, yeniden, vazgec) => {
      if (await eskiParcayiYenile(hata, location.pathname + location.search)) vazgec()
      else setTimeout(yeniden, 5000)
    },
  })
