import { ref } from 'vue'
import { belirsizMi, hataMetni, SoylenenHata } from './api'
import { odagiGeriVer } from './odak'
import { useAlert, type SoruSecenek } from './useAlert'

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
      void odagiGeriVer()
    }
  }
  return { mesgul, calistir }
}

/** Thrown by a request that itself has asked and got no yes: the change ends there, without a message. */
export class Vazgecildi extends Error {}

export interface Islem<T> {
  /** Asked first; anything but yes ends it. As a function it reads what it asks about at that moment, or finds nothing to ask. */
  soru?: SoruSecenek | (() => Promise<SoruSecenek | null>)
  istek: () => Promise<T>
  /** The success toast. */
  oldu?: string | ((yanit: T) => string)
  /** Told when the server's answer is no text. */
  olmadi: string | ((hata: unknown) => string)
  /** What follows the success, still in the same press. The write stands, whatever becomes of this. */
  sonra?: (yanit: T) => unknown
  /** After a failure; a refusal mostly means that somebody else has changed the record meanwhile. */
  olmayinca?: (hata: unknown) => unknown
}

/** One change of a record: question, request, success or refusal. `yap` answers true when it worked. */
export function useIslem() {
  const { showToast, showConfirm } = useAlert()
  const { mesgul, calistir } = useMesgul()

  async function yap<T>({ soru, istek, oldu, olmadi, sonra, olmayinca }: Islem<T>): Promise<boolean> {
    const sonuc = await calistir(async () => {
      let yanit: T
      try {
        const sorulan = typeof soru === 'function' ? await soru() : soru
        if (sorulan && !(await showConfirm(sorulan))) return false
        yanit = await istek()
      } catch (hata) {
        if (hata instanceof Vazgecildi) return false
        showToast(hataMetni(hata, typeof olmadi === 'string' ? olmadi : olmadi(hata)), 'error')
        olmayinca?.(hata)
        return false
      }
      if (oldu) showToast(typeof oldu === 'string' ? oldu : oldu(yanit))
      sonra?.(yanit)
      return true
    })
    return !!sonuc
  }
  return { mesgul, yap }
}

/**
 * When a record is looked for after a lost answer, in ms: a gateway often gives up just before the server is done. Tests
 * look once.
 */
export const bakislar = { aralar: [0, 1500, 3000] }
async function bulunanaDek<T>(bak: () => Promise<T | undefined>): Promise<T | undefined> {
  for (const ara of bakislar.aralar) {
    if (ara) await new Promise((coz) => setTimeout(coz, ara))
    const bulunan = await bak()
    if (bulunan) return bulunan
  }
  return undefined
}

/**
 * Adds a record once, even when the connection breaks while the server is still storing it. Every press begins with the
 * list as it is by then; while it can't be read, nothing is sent. After a lost answer the record is looked for among
 * those that the list didn't hold before the first attempt: at once, and again before each further attempt, until one
 * has been answered. Answers what `gonder` does, or the record that was found.
 */
export function useTekKayit<T extends { id: number }>(liste: () => readonly T[], yenile: () => Promise<boolean>) {
  let suphe: { bilinen: ReadonlySet<number>; denenenler: Partial<T>[] } | null = null

  const ayniMi = (icerik: Partial<T>) => (kayit: T) =>
    (Object.keys(icerik) as (keyof T)[]).every((ad) => kayit[ad] === icerik[ad])
  const bulunanlar = (icerik: Partial<T>, bilinen = suphe?.bilinen) =>
    liste()
      .filter((kayit) => !bilinen?.has(kayit.id))
      .filter(ayniMi(icerik))
  async function ikiKezseSoyle(icerik: Partial<T>, bilinen: ReadonlySet<number>) {
    if (await bulunanaDek(async () => ((await yenile()) && bulunanlar(icerik, bilinen).length > 1) || undefined))
      useAlert().showToast('Önceki deneme de kaydedilmiş: aynı kayıt listede iki kez var, birini silin.', 'warning')
  }

  return async <Y>(gonder: () => Promise<Y>, icerik: Partial<T>): Promise<Y | T> => {
    if (!(await yenile()))
      throw new SoylenenHata('Liste okunamadığı için kayıt gönderilmedi. Bağlantıyı kontrol edip yeniden deneyin.')
    const kaydedilen = suphe?.denenenler.find((deneme) => bulunanlar(deneme).length)
    if (kaydedilen) {
      const [kayit] = bulunanlar(kaydedilen)
      suphe = null
      if (ayniMi(icerik)(kayit)) return kayit
      throw new SoylenenHata('Önceki deneme kaydedilmiş. Listeye bakın; bu kayıt gerekliyse yeniden gönderin.')
    }
    const bilinen = suphe?.bilinen ?? new Set(liste().map((kayit) => kayit.id))
    try {
      const yanit = await gonder()
      // The success need not wait for it.
      if (suphe) void ikiKezseSoyle(icerik, suphe.bilinen)
      suphe = null
      return yanit
    } catch (hata) {
      const belirsiz = belirsizMi(hata)
      if (belirsiz) suphe = { bilinen, denenenler: [...(suphe?.denenenler ?? []), icerik] }
      else if (!suphe) throw hata
      const bak = async () => ((await yenile()) ? bulunanlar(icerik)[0] : undefined)
      // A refusal may come of the earlier attempt, which was stored only now.
      const kayit = await (belirsiz ? bulunanaDek(bak) : bak())
      if (!kayit) throw hata
      suphe = null
      return kayit
    }
  }
}

/** The same for a record that the screen's own list may not show: `oku` reads those among which it is looked for. */
export function useListesizTekKayit<T extends { id: number }>(oku: () => Promise<readonly T[]>) {
  let kayitlar: readonly T[] = []
  return useTekKayit(
    () => kayitlar,
    async () => {
      try {
        kayitlar = await oku()
        return true
      } catch {
        return false
      }
    },
  )
}

/**
 * The same for a change of records that exist. `yapildiMi` reads them anew and answers whether the change is there; it
 * fails when they can't be read.
 */
export function useTekDegisiklik() {
  let supheli = false
  return async (gonder: () => Promise<unknown>, yapildiMi: () => Promise<boolean>): Promise<void> => {
    if (supheli && (await yapildiMi())) {
      supheli = false
      return
    }
    try {
      await gonder()
      supheli = false
    } catch (hata) {
      const belirsiz = belirsizMi(hata)
      if (!belirsiz && !supheli) throw hata
      supheli = true
      const bak = () => yapildiMi().catch(() => false)
      if (!(await (belirsiz ? bulunanaDek(bak) : bak()))) throw hata
      supheli = false
    }
  }
}
