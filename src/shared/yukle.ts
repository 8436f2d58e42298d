import { useEventListener, useIntervalFn, useTimeoutFn } from '@vueuse/core'
import { getCurrentScope, onActivated, ref, shallowRef, watch, type Ref } from 'vue'
import { belirsizMi, hataMetni as sunucuMetni, listeGetir, SoylenenHata } from './api'
import { odagiSakla } from './pencere/odak'
import { useAlert } from './pencere/useAlert'

export interface YukleyiciSecenek {
  /** Shown as an error toast when the server's answer is no text. */
  hataMetni?: string
  /** Background polls and look-ups tell nobody; the text is still kept in `hata`. */
  sessiz?: boolean
}

/** How long a look-up that got no answer waits before it is tried again: longer each time. */
const [EN_KISA_ARA, EN_UZUN_ARA] = [4_000, 60_000]

/** After so long without an answer the screen says so. The answer is still taken when it comes. */
const UZUN_BEKLEYIS = 30_000
const GECIKIYOR = 'Yanıt gecikiyor, hâlâ bekleniyor.'

/** The newest refusal of a load, in the server's words. */
let sonRed = ''
function reddiHatirla(hata: unknown) {
  sonRed = belirsizMi(hata) ? '' : sunucuMetni(hata, '')
}
/** Whether a reading has worked that goes past the loaders, for who reads before a write. */
export async function okunduMu(oku: () => Promise<void>): Promise<boolean> {
  try {
    await oku()
    return true
  } catch (hata) {
    reddiHatirla(hata)
    return false
  }
}
/** Reads records anew before they are written to; while they can't be read, nothing is. */
export async function yazmadanOku(yenile: () => Promise<boolean>, okunamadi: string) {
  sonRed = ''
  if (!(await yenile())) throw new SoylenenHata(sonRed || okunamadi)
}

/**
 * One load of a screen, of which the newest request wins. The data belong to the key (branch, patient, period, tab)
 * they were asked for: a new key drops the old data at once, a plain refresh keeps them until the new ones arrive.
 * `getir` also learns whether it is still the newest, for loads of several steps.
 */
export function useYukleyici<K, T>(
  getir: (anahtar: K, enYeni: () => boolean) => Promise<T>,
  bos: () => T,
  secenek: YukleyiciSecenek = {},
) {
  const veri = shallowRef(bos()) as Ref<T>
  const yukleniyor = ref(false)
  const hata = ref('')
  /** The data of this very key have arrived; until then `veri` says nothing about the records. */
  const geldi = ref(false)
  /** And no later reload of them has failed; one under way does not yet mend that. */
  const taze = ref(false)
  let sira = 0
  let sonAnahtar: string | undefined
  let sonuncu: Promise<boolean> = Promise.resolve(false)
  let yinele: (secenek?: { sessiz?: boolean }) => Promise<boolean> = async () => false
  // What could not be read for want of a connection is read when it is back.
  useEventListener(window, 'online', () => hata.value && yinele({ sessiz: true }))
  // Nobody is told of a look-up without an answer, so nobody asks again: a choice would be left without its options.
  let ara = EN_KISA_ARA
  const sonra = useTimeoutFn(
    () => hata.value && yinele({ sessiz: true }),
    () => ara,
    { immediate: false },
  )
  const ekran = getCurrentScope()

  /**
   * Answers true when the data on screen are those of this request or of a newer one for the same key. A refresh that
   * nobody pressed for (a tab shown again, the reload after a write) may ask to fail in silence.
   */
  function yukle(anahtar: K, ayar: { sessiz?: boolean } = {}): Promise<boolean> {
    const benim = ++sira
    const metin = JSON.stringify(anahtar)
    // What is tried again by itself has failed until it works.
    if (metin !== sonAnahtar || !ayar.sessiz) hata.value = ''
    if (metin !== sonAnahtar) {
      veri.value = bos()
      geldi.value = taze.value = false
    }
    sonAnahtar = metin
    yinele = (yeni = ayar) => yukle(anahtar, yeni)
    yukleniyor.value = true
    const odagiVer = odagiSakla()
    const gecildi = () => (metin === sonAnahtar ? sonuncu : false)

    async function iste() {
      const gecikme = setTimeout(() => benim === sira && (hata.value = GECIKIYOR), UZUN_BEKLEYIS)
      try {
        const yanit = await getir(anahtar, () => benim === sira)
        if (benim !== sira) return gecildi()
        veri.value = yanit
        geldi.value = taze.value = true
        hata.value = ''
        ara = EN_KISA_ARA
        return true
      } catch (e) {
        if (benim !== sira) return gecildi()
        taze.value = false
        reddiHatirla(e)
        hata.value = sunucuMetni(e, secenek.hataMetni ?? 'Liste yüklenemedi')
        if (!(ayar.sessiz ?? secenek.sessiz)) useAlert().showToast(hata.value, 'error')
        // A screen that was left while it waited needs nothing any more.
        if (secenek.sessiz && belirsizMi(e) && ekran?.active !== false) {
          sonra.start()
          ara = Math.min(2 * ara, EN_UZUN_ARA)
        }
        return false
      } finally {
        clearTimeout(gecikme)
        if (benim === sira) {
          yukleniyor.value = false
          void odagiVer()
        }
      }
    }
    return (sonuncu = iste())
  }
  /** Takes in what a write has changed. An answer that was asked for before it would undo it, and is asked for anew. */
  function degistir(degisim: (eski: T) => T) {
    veri.value = degisim(veri.value)
    if (yukleniyor.value) void yinele()
  }
  /** Forgets the data and every request under way. */
  function sifirla() {
    sira++
    sonAnahtar = undefined
    yinele = async () => false
    veri.value = bos()
    yukleniyor.value = geldi.value = taze.value = false
    hata.value = ''
  }
  return {
    veri,
    yukleniyor,
    hata,
    geldi,
    taze,
    yukle,
    /** The last load once more, told aloud. */
    tekrar: () => yinele({ sessiz: false }),
    degistir,
    sifirla,
  }
}
export type Yukleyici<K, T> = ReturnType<typeof useYukleyici<K, T>>

/** The usual load: a list, at an address that follows from an id. */
export const useListe = <T extends object>(adres: (id: number | string) => string, secenek?: YukleyiciSecenek) =>
  useYukleyici(
    (id: number | string) => listeGetir<T>(adres(id)),
    (): T[] => [],
    secenek,
  )

/**
 * A load that repeats itself in silence, for the bell, reminders and badges: at once, whenever the key changes, and every
 * `aralik` ms. Without a key there is nothing to ask. A failure leaves what was there; a slow answer is waited for.
 */
export function useYoklama<K, T>(
  anahtar: () => K | null | undefined,
  getir: (anahtar: K) => Promise<T>,
  bos: () => T,
  aralik: number,
  hataMetni?: string,
) {
  const yukleyici = useYukleyici(getir, bos, { sessiz: true, hataMetni })
  async function sor(): Promise<boolean> {
    const simdi = anahtar()
    return simdi == null ? false : yukleyici.yukle(simdi)
  }
  watch(
    () => JSON.stringify(anahtar() ?? null),
    () => (anahtar() == null ? yukleyici.sifirla() : void sor()),
    { immediate: true },
  )
  useIntervalFn(() => void (yukleyici.yukleniyor.value || sor()), aralik)
  return { ...yukleyici, sor }
}

/** Runs each time a tab that was kept alive is shown again; its first showing loads by itself. */
export function yenidenGosterilince(islem: () => void) {
  let ilk = true
  onActivated(() => {
    if (!ilk) islem()
    ilk = false
  })
}
