import { getCurrentScope, onScopeDispose, shallowReactive, watch } from 'vue'
import { belirsizMi, SoylenenHata } from './api'
import { useUser } from './oturum/user'
import { useAlert } from './pencere/useAlert'
import { reddiHatirla, yazmadanOku } from './yukle'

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

/** Names what a write is about: a text outlives the component that sends it, an object belongs to that component. */
type Anahtar = string | object
interface Suphe {
  /** What the list held before the first attempt. */
  bilinen: ReadonlySet<number>
  denenenler: object[]
}
interface SurenYazim {
  sahip: object
  icerik: string
  is: Promise<unknown>
}
const supheler = new Map<Anahtar, Suphe>()
const supheliDegisiklikler = new Set<Anahtar>()
const surenler = new Map<Anahtar, SurenYazim>()
/** What was typed for a write that nobody knows the outcome of, while no form shows it. */
const taslaklar = shallowReactive(new Map<Anahtar, object>())

/** A page begins without any; tests share one page. */
export const yazimlariUnut = () => [supheler, supheliDegisiklikler, surenler, taslaklar].forEach((m) => m.clear())

type KaliciAnahtar = string | (() => string)
/** Whoever signs in next has nothing to do with what the last user left open. */
const anahtarKur = (sahip: object, kalici?: KaliciAnahtar) => (): Anahtar =>
  kalici ? `${useUser().user?.id}/${typeof kalici === 'function' ? kalici() : kalici}` : sahip

/** A write that another component, gone by now, has sent is waited for; the same one is not sent again. */
async function siraylaYaz<Y>(anahtar: Anahtar, sahip: object, icerik: string, yaz: () => Promise<Y>): Promise<Y> {
  const onceki = surenler.get(anahtar)
  if (onceki && onceki.sahip !== sahip) {
    const sonuc = await onceki.is.then(
      (yanit) => ({ yanit }),
      () => null,
    )
    if (sonuc && onceki.icerik === icerik) return sonuc.yanit as Y
  }
  const is = yaz()
  surenler.set(anahtar, { sahip, icerik, is })
  try {
    return await is
  } finally {
    if (surenler.get(anahtar)?.is === is) surenler.delete(anahtar)
  }
}

interface Kalici {
  /** What the record is added to, as `odeme/1004`: what is known of a doubtful write then outlives the component. */
  anahtar: KaliciAnahtar
  /** What was typed, each field of it replaced and never changed from within. It is kept until the write is known. */
  form?: object
}

/**
 * Adds a record once, even when the connection breaks while the server is still storing it. Every press begins with the
 * list as it is by then; while it can't be read, nothing is sent. After a lost answer the record is looked for among
 * those that the list didn't hold before the first attempt: at once, and again before each further attempt, until one
 * has been answered. Answers what `gonder` does, or the record that was found.
 */
export function useTekKayit<T extends { id: number }>(
  liste: () => readonly T[],
  yenile: () => Promise<boolean>,
  kalici?: Kalici,
) {
  const sahip = {}
  const anahtarBul = anahtarKur(sahip, kalici?.anahtar)
  let anahtar = kalici?.form ? anahtarBul() : sahip

  const ayniMi = (icerik: object) => (kayit: T) =>
    (Object.keys(icerik) as (keyof T)[]).every((ad) => kayit[ad] === (icerik as Partial<T>)[ad])
  const bulunanlar = (icerik: object, bilinen: ReadonlySet<number> | undefined) =>
    liste()
      .filter((kayit) => !bilinen?.has(kayit.id))
      .filter(ayniMi(icerik))
  /** Of the earlier attempts, the one that was stored after all. */
  function kaydedilen(suphe: Suphe | undefined): T | undefined {
    return suphe?.denenenler.flatMap((deneme) => bulunanlar(deneme, suphe.bilinen))[0]
  }
  function bilindi() {
    supheler.delete(anahtar)
    taslaklar.delete(anahtar)
  }
  async function ikiKezseSoyle(icerik: object, bilinen: ReadonlySet<number>) {
    if (await bulunanaDek(async () => ((await yenile()) && bulunanlar(icerik, bilinen).length > 1) || undefined))
      useAlert().showToast('Önceki deneme de kaydedilmiş: aynı kayıt listede iki kez var, birini silin.', 'warning')
  }

  async function yaz<Y>(gonder: () => Promise<Y>, icerik: Partial<T>): Promise<Y | T> {
    // The form may find out by itself, while the list is read here, that the earlier attempt was stored.
    const suphe = supheler.get(anahtar)
    await yazmadanOku(yenile, 'Liste okunamadığı için kayıt gönderilmedi. Bağlantıyı kontrol edip yeniden deneyin.')
    const eski = kaydedilen(suphe)
    if (eski) {
      bilindi()
      if (ayniMi(icerik)(eski)) return eski
      throw new SoylenenHata('Önceki deneme kaydedilmiş. Listeye bakın; bu kayıt gerekliyse yeniden gönderin.')
    }
    const bilinen = suphe?.bilinen ?? new Set(liste().map((kayit) => kayit.id))
    try {
      const yanit = await gonder()
      // The success need not wait for it.
      if (suphe) void ikiKezseSoyle(icerik, suphe.bilinen)
      bilindi()
      return yanit
    } catch (hata) {
      const belirsiz = belirsizMi(hata)
      if (belirsiz) supheler.set(anahtar, { bilinen, denenenler: [...(suphe?.denenenler ?? []), icerik] })
      else if (!suphe) throw hata
      const bak = async () => ((await yenile()) ? bulunanlar(icerik, bilinen)[0] : undefined)
      // A refusal may come of the earlier attempt, which was stored only now.
      const kayit = await (belirsiz ? bulunanaDek(bak) : bak())
      if (!kayit) throw hata
      bilindi()
      return kayit
    }
  }

  /** The form takes over what an earlier one had left open, and leaves behind what is open when it goes. */
  function taslakTut(form: object) {
    const bos = { ...form }
    const sakli = taslaklar.get(anahtar)
    onScopeDispose(() => {
      if (supheler.has(anahtar) || surenler.has(anahtar)) taslaklar.set(anahtar, { ...form })
      else taslaklar.delete(anahtar)
    })
    if (!sakli) return
    Object.assign(form, sakli)
    watch(
      () => taslaklar.has(anahtar),
      (duruyor) => {
        if (duruyor || JSON.stringify(form) !== JSON.stringify(sakli)) return
        Object.assign(form, bos)
        void yenile()
      },
    )
    if (supheler.has(anahtar)) void sakliyiSor()
  }
  async function sakliyiSor() {
    if ((await yenile()) && kaydedilen(supheler.get(anahtar))) {
      bilindi()
      useAlert().showToast('Sonucu belli olmayan son gönderiminiz kaydedilmiş.')
    } else if (supheler.has(anahtar))
      useAlert().showToast(
        'Son gönderiminizin kaydedildiği henüz belli değil, yazdıklarınız duruyor. Yeniden gönderdiğinizde önce buna bakılır.',
        'warning',
      )
  }
  if (kalici?.form && getCurrentScope()) taslakTut(kalici.form)

  return <Y>(gonder: () => Promise<Y>, icerik: Partial<T>): Promise<Y | T> => {
    anahtar = anahtarBul()
    return siraylaYaz(anahtar, sahip, JSON.stringify(icerik), () => yaz(gonder, icerik))
  }
}

/** The same for a record that the screen's own list may not show: `oku` reads those among which it is looked for. */
export function useListesizTekKayit<T extends { id: number }>(oku: () => Promise<readonly T[]>, kalici?: Kalici) {
  let kayitlar: readonly T[] = []
  return useTekKayit(
    () => kayitlar,
    async () => {
      try {
        kayitlar = await oku()
        return true
      } catch (hata) {
        reddiHatirla(hata)
        return false
      }
    },
    kalici,
  )
}

/**
 * The same for a change of records that exist. `yapildiMi` reads them anew and answers whether the change is there; it
 * fails when they can't be read. A change that must not happen twice (a message, a day's closing) has a key of its own,
 * which says what is changed and how.
 */
export function useTekDegisiklik(kalici?: KaliciAnahtar) {
  const sahip = {}
  const anahtarBul = anahtarKur(sahip, kalici)

  async function yaz(anahtar: Anahtar, gonder: () => Promise<unknown>, yapildiMi: () => Promise<boolean>) {
    const supheli = supheliDegisiklikler.has(anahtar)
    if (!supheli || !(await yapildiMi()))
      try {
        await gonder()
      } catch (hata) {
        const belirsiz = belirsizMi(hata)
        if (!belirsiz && !supheli) throw hata
        supheliDegisiklikler.add(anahtar)
        const bak = () => yapildiMi().catch(() => false)
        if (!(await (belirsiz ? bulunanaDek(bak) : bak()))) throw hata
      }
    supheliDegisiklikler.delete(anahtar)
  }
  return (gonder: () => Promise<unknown>, yapildiMi: () => Promise<boolean>): Promise<void> => {
    const anahtar = anahtarBul()
    return siraylaYaz(anahtar, sahip, '', () => yaz(anahtar, gonder, yapildiMi))
  }
}
