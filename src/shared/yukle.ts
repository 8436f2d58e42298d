import { onActivated, ref, shallowRef, type Ref } from 'vue'
import { api, hataMetni as sunucuMetni, listeOku } from './api'
import { useAlert } from './useAlert'

export interface YukleyiciSecenek {
  /** Shown as an error toast when the server's answer is no text. */
  hataMetni?: string
  /** Background polls and look-ups tell nobody; the text is still kept in `hata`. */
  sessiz?: boolean
}

/**
 * One load of a screen, of which the newest request wins. The data belong to the key (branch, patient, period, tab)
 * they were asked for: a new key drops the old data at once, a plain refresh keeps them until the new ones arrive.
 */
export function useYukleyici<K, T>(getir: (anahtar: K) => Promise<T>, bos: () => T, secenek: YukleyiciSecenek = {}) {
  const veri = shallowRef(bos()) as Ref<T>
  const yukleniyor = ref(false)
  const hata = ref('')
  let sira = 0
  let sonAnahtar: string | undefined

  /**
   * Answers true when the data on screen are now those of this very request. A refresh that nobody pressed for (a tab
   * shown again, the reload after a write) may ask to fail in silence.
   */
  async function yukle(anahtar: K, { sessiz = secenek.sessiz } = {}): Promise<boolean> {
    const benim = ++sira
    const metin = JSON.stringify(anahtar)
    if (metin !== sonAnahtar) veri.value = bos()
    sonAnahtar = metin
    yukleniyor.value = true
    hata.value = ''
    try {
      const yanit = await getir(anahtar)
      if (benim !== sira) return false
      veri.value = yanit
      return true
    } catch (e) {
      if (benim !== sira) return false
      hata.value = sunucuMetni(e, secenek.hataMetni ?? 'Liste yüklenemedi')
      if (!sessiz) useAlert().showToast(hata.value, 'error')
      return false
    } finally {
      if (benim === sira) yukleniyor.value = false
    }
  }
  /** Forgets the data and every request under way. */
  function sifirla() {
    sira++
    sonAnahtar = undefined
    veri.value = bos()
    yukleniyor.value = false
    hata.value = ''
  }
  return { veri, yukleniyor, hata, yukle, sifirla }
}

/** The usual load: a list, at an address that follows from an id. */
export const useListe = <T>(adres: (id: number | string) => string, secenek?: YukleyiciSecenek) =>
  useYukleyici(
    async (id: number | string) => listeOku<T>((await api.get(adres(id))).data),
    (): T[] => [],
    secenek,
  )

/** Runs each time a tab that was kept alive is shown again; its first showing loads by itself. */
export function yenidenGosterilince(islem: () => void) {
  let ilk = true
  onActivated(() => {
    if (!ilk) islem()
    ilk = false
  })
}

/** One press, one write: while `mesgul` is set, further presses do nothing. It is set in the same tick as the press. */
export function useMesgul() {
  const mesgul = ref(false)
  async function calistir<T>(islem: () => Promise<T>): Promise<T | undefined> {
    if (mesgul.value) return undefined
    mesgul.value = true
    try {
      return await islem()
    } finally {
      mesgul.value = false
    }
  }
  return { mesgul, calistir }
}
