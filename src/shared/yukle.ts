import { useEventListener } from '@vueuse/core'
import { onActivated, ref, shallowRef, type Ref } from 'vue'
import { api, hataDurumu, hataMetni as sunucuMetni, listeOku } from './api'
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
  let yinele = () => {}
  // What could not be read for want of a connection is read when it is back.
  useEventListener(window, 'online', () => hata.value && yinele())

  /**
   * Answers true when the data on screen are now those of this very request. A refresh that nobody pressed for (a tab
   * shown again, the reload after a write) may ask to fail in silence.
   */
  async function yukle(anahtar: K, { sessiz = secenek.sessiz } = {}): Promise<boolean> {
    const benim = ++sira
    const metin = JSON.stringify(anahtar)
    if (metin !== sonAnahtar) veri.value = bos()
    sonAnahtar = metin
    yinele = () => void yukle(anahtar, { sessiz: true })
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

/**
 * Adds a record once, even when the connection breaks after the server has stored it: before the failure is told, the
 * record is looked for among those that the list didn't hold yet. While the list can't be read either, nothing is sent a
 * second time. Fails as the request does.
 */
export function useTekKayit<T extends { id: number }>(liste: () => readonly T[], yenile: () => Promise<boolean>) {
  let kopan: { hata: unknown; bilinen: Set<number> } | null = null
  return async (gonder: () => Promise<unknown>, icerik: Partial<T>) => {
    async function kayitliMi() {
      const { hata, bilinen } = kopan!
      if (!(await yenile())) throw hata
      kopan = null
      const ayni = (kayit: T) => (Object.keys(icerik) as (keyof T)[]).every((ad) => kayit[ad] === icerik[ad])
      return liste().some((kayit) => !bilinen.has(kayit.id) && ayni(kayit))
    }
    if (kopan && (await kayitliMi())) return
    const bilinen = new Set(liste().map((kayit) => kayit.id))
    try {
      await gonder()
    } catch (hata) {
      const durum = hataDurumu(hata)
      // The server's own refusal is certain; silence, or a gateway that gave up waiting, is not.
      if (durum && durum < 502) throw hata
      kopan = { hata, bilinen }
      if (!(await kayitliMi())) throw hata
    }
  }
}
