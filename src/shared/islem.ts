import { ref } from 'vue'
import { belirsizMi, BelirsizYazim, hataMetni } from './api'
import { ciftTiktaMi } from './pencere/ciftBasis'
import { odagiGeriVer, odagiTut } from './pencere/odak'
import { useAlert, type SoruSecenek } from './pencere/useAlert'

/**
 * One press, one write: while `mesgul` is set, further presses do nothing. It is set in the same tick as the press. A quick
 * server may have answered before the second half of a double click, which is no press of its own.
 */
export function useMesgul() {
  const mesgul = ref(false)
  async function calistir<T>(islem: () => Promise<T>): Promise<T | undefined> {
    if (mesgul.value || ciftTiktaMi()) return undefined
    mesgul.value = true
    odagiTut()
    try {
      return await islem()
    } finally {
      mesgul.value = false
      void odagiGeriVer()
    }
  }
  return { mesgul, calistir }
}

/** Thrown by a request that itself has asked and got no yes: the change ends there, without a message. */
export class Vazgecildi extends Error {}

/** Tells why a change has failed, after `once`. One whose outcome nobody knows has not failed. */
export function hatayiSoyle(hata: unknown, yedek: string, once = '') {
  const belirsiz = hata instanceof BelirsizYazim
  useAlert().showToast(`${belirsiz ? '' : once}${hataMetni(hata, yedek)}`, belirsiz ? 'warning' : 'error')
}

/** Records that were found and not added, as their form was told: no success is told besides. */
export const soylenenKayitlar = new WeakSet<object>()

export interface Islem<T> {
  /**
   * Asked first; anything but yes ends it. As a function it reads what it asks about at that moment, or finds nothing
   * to ask.
   */
  soru?: SoruSecenek | (() => Promise<SoruSecenek | null>)
  istek: () => Promise<T>
  /** The success toast. */
  oldu?: string | ((yanit: T) => string)
  /** Whether nothing was changed, or something was left out: that is told, but is no success. */
  eksik?: (yanit: T) => boolean
  /** Told when the server's answer is no text. */
  olmadi: string | ((hata: unknown) => string)
  /** For a write that nothing can be looked up for: what is told instead when its answer got lost. */
  belirsiz?: string
  /** What follows the success, still in the same press. The write stands, whatever becomes of this. */
  sonra?: (yanit: T) => unknown
  /** After a failure; a refusal mostly means that somebody else has changed the record meanwhile. */
  olmayinca?: (hata: unknown) => unknown
}

/** One change of a record: question, request, success or refusal. `yap` answers true when it worked. */
export function useIslem() {
  const { showToast, showConfirm } = useAlert()
  const { mesgul, calistir } = useMesgul()

  async function yap<T>({ soru, istek, oldu, eksik, olmadi, belirsiz, sonra, olmayinca }: Islem<T>): Promise<boolean> {
    const sonuc = await calistir(async () => {
      let yanit: T
      try {
        const sorulan = typeof soru === 'function' ? await soru() : soru
        if (sorulan && !(await showConfirm(sorulan))) return false
        yanit = await istek().catch((hata) => {
          throw belirsiz && belirsizMi(hata) ? new BelirsizYazim(belirsiz) : hata
        })
      } catch (hata) {
        if (hata instanceof Vazgecildi) return false
        hatayiSoyle(hata, typeof olmadi === 'string' ? olmadi : olmadi(hata))
        olmayinca?.(hata)
        return false
      }
      if (oldu && !soylenenKayitlar.has(yanit as object))
        showToast(typeof oldu === 'string' ? oldu : oldu(yanit), eksik?.(yanit) ? 'warning' : 'success')
      sonra?.(yanit)
      return true
    })
    return !!sonuc
  }
  return { mesgul, yap }
}
