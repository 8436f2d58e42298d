import { getCurrentScope, onScopeDispose, shallowRef, watch } from 'vue'
import { belirsizMi, BelirsizYazim, BELLI_DEGIL, SoylenenHata } from './api'
import { soylenenKayitlar } from './islem'
import { kayitAdi } from './kayitAdi'
import { useUser } from './oturum/user'
import { useAlert } from './pencere/useAlert'
import {
  degisiklikSuphesi,
  degisiklikSupheliMi,
  gecikenleriBul,
  supheBul,
  supheleriOku,
  supheYaz,
  yazildi,
  type Anahtar,
  type Suphe,
} from './supheler'
import { anAlani, gunMetni, gunMu } from './tarih'
import { taslagiSil, taslaklariSil, taslakTut } from './taslak'
import { okunduMu, yazmadanOku } from './yukle'

// The life of a doubtful write, whose answer got lost:
// 1. The record is looked for in its list a few times (`bakislar`). Found, it counts as answered.
// 2. Else the attempt is remembered (`supheler.ts`), and what was typed too (`taslak.ts`), also when the form goes.
// 3. Whoever reads the list next and finds it there says so and ends the doubt: from then on the same is a new record.
// 4. A press reads the list first. What it finds is not sent again; what it doesn't is one attempt more.
// 5. With one attempt found or answered, the others may still arrive: whoever sees one is told of it (`gecikeniSoyle`).

/**
 * When a record is looked for after a lost answer, in ms: a gateway often gives up just before the server is done. Tests
 * look once.
 */
export const bakislar = { aralar: [0, 1500, 3000], sonraki: [10_000, 30_000, 120_000] }
async function bulunanaDek<T>(bak: () => Promise<T | undefined>, aralar = bakislar.aralar): Promise<T | undefined> {
  for (const ara of aralar) {
    if (ara) await new Promise((coz) => setTimeout(coz, ara))
    const bulunan = await bak()
    if (bulunan) return bulunan
  }
  return undefined
}

interface SurenYazim {
  sahip: object
  icerik: string
  is: Promise<unknown>
}
const surenler = new Map<Anahtar, SurenYazim>()

/** A page that is loaded anew knows only what the session has kept. */
export function sayfaBasi() {
  surenler.clear()
  taslaklariSil()
  supheleriOku()
}

const belliDegil = () => new BelirsizYazim(`${BELLI_DEGIL} Yeniden denerseniz önce buna bakılır.`)
/** A text is stored without the blanks around it, and an empty one often as none. */
const sade = (deger: unknown) => (typeof deger === 'string' ? deger.trim() : (deger ?? ''))
/** Whether a record holds what was sent. A day may come back with an hour, a time with its seconds or another form. */
function ayniDegerMi(gelen: unknown, giden: unknown): boolean {
  if (gunMu(giden)) return gunMetni(gelen) === giden
  const an = typeof giden === 'string' && /^\d{4}-\d\d-\d\d[T ]\d\d:\d\d(:\d\d)?$/.test(giden) && anAlani(giden)
  return an ? anAlani(gelen) === an : sade(gelen) === giden
}

/** Names a record within a sentence. */
function parantezde(icerik: object) {
  const ad = kayitAdi(icerik)
  return ad && ` (${ad})`
}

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

interface Kalici<T> {
  /** What the record is added to, as `odeme/1004`: what is known of a doubtful write then outlives the component. */
  anahtar: KaliciAnahtar
  /** What was typed, each field of it replaced and never changed from within. It is kept until the write is known. */
  form?: object
  /**
   * What is to follow when the list shows the record that this form has sent, without a further press: a dialog closes. The
   * form is emptied by itself.
   */
  bulundu?: (kayit: T) => void
  /** Where `liste` isn't the one on the screen: that one. With each reading of it `liste` is read too. */
  ekran?: () => unknown
}

/**
 * Adds a record once, even when the connection breaks while the server is still storing it. Every press begins with the
 * list as it is by then; while it can't be read, nothing is sent. After a lost answer the record is looked for among
 * those that the list didn't hold before the first attempt: at once, with every reading of the list, and before each
 * further attempt, until one has been answered. Answers what `gonder` does, or the record that was found.
 */
export function useTekKayit<T extends { id: number }>(
  /** It learns what is looked for, of which its records may not hold all. */
  liste: (aranan?: Partial<T>) => readonly T[],
  yenile: () => Promise<boolean>,
  kalici?: Kalici<T>,
) {
  const sahip = {}
  const anahtarBul = anahtarKur(sahip, kalici?.anahtar)
  const anahtar = shallowRef(kalici?.form ? anahtarBul() : sahip)
  let canli = !!getCurrentScope()
  /** An attempt whose outcome nobody knows was made here, not by an earlier form. */
  let denendi = false
  /** Of which late ones this form has told: what comes with every reading of the list is no longer read. */
  const soylenenler = new Set<number>()

  const ayniMi = (icerik: object) => (kayit: T) =>
    Object.entries(icerik).every(([ad, deger]) => ayniDegerMi(kayit[ad as keyof T], deger))
  function bulunanlar(icerik: object, bilinen: readonly number[]) {
    const eskiler = new Set(bilinen)
    return liste(icerik).filter((kayit) => !eskiler.has(kayit.id) && ayniMi(icerik)(kayit))
  }
  /** The last of the earlier attempts that was stored after all. With time the doubt is over without one. */
  function kaydedilen({ denenenler, bilinen, son }: Suphe): { kayit: T; deneme: object } | undefined {
    for (const deneme of [...denenenler].reverse()) {
      const kayit = bulunanlar(deneme, bilinen).at(0)
      if (kayit) return { kayit, deneme }
    }
    if (son < Date.now()) supheYaz(anahtar.value, undefined)
    return undefined
  }
  /** One attempt is known by now; the others may still arrive, which its success need not wait for. */
  function bilindi(yazilan: object, suphe: Omit<Suphe, 'son'>) {
    yazildi(anahtar.value, yazilan, suphe)
    taslagiSil(anahtar.value)
    if (suphe.denenenler.length > 1) void gecikeniBekle()
  }
  /** Ends the doubt when the list, as read last, shows the record. A press under way finds out by itself. */
  function supheyiBitir() {
    const suphe = supheBul(anahtar.value)
    const bulunan = suphe && !surenler.has(anahtar.value) && kaydedilen(suphe)
    if (!bulunan) return
    const { kayit, deneme } = bulunan
    // What was typed for a later attempt is still to be sent. A form that can't be emptied may send the same once more.
    if (JSON.stringify(deneme) === JSON.stringify(suphe.denenenler.at(-1)) && !taslak?.bosalt()) return
    bilindi(deneme, suphe)
    useAlert().showToast(`Sonucu belli olmayan son gönderiminiz${parantezde(deneme)} kaydedilmiş.`)
    if (denendi) kalici?.bulundu?.(kayit)
  }
  /** Tells of earlier attempts that were stored too; true when there are any. */
  function gecikeniSoyle(): boolean {
    // What is being sent at this moment may be there before its answer is.
    if (supheBul(anahtar.value)) return false
    const gelenler = gecikenleriBul(anahtar.value)
      .map((g) => ({ ...g, kayitlar: bulunanlar(g.icerik, g.bilinen) }))
      .filter(({ kayitlar, yazilanlar = [], bilinen }) => {
        // Where the list leaves out what they differ in, one that is rightly there looks like this attempt too.
        const idler = new Set(kayitlar.map(({ id }) => id))
        const benzer = (yazilan: object) => bulunanlar(yazilan, bilinen).some(({ id }) => idler.has(id))
        return idler.size > yazilanlar.filter(benzer).length
      })
    for (const { icerik, kayitlar } of gelenler) {
      if (kayitlar.every(({ id }) => soylenenler.has(id))) continue
      for (const { id } of kayitlar) soylenenler.add(id)
      useAlert().showToast(`Önceki deneme de kaydedilmiş${parantezde(icerik)}: fazlaysa silinmeli.`, 'warning')
    }
    return gelenler.length > 0
  }
  /** Looks by itself too: the screen may not read this very list again. */
  async function gecikeniBekle() {
    const bak = async () => ((await yenile()) && gecikeniSoyle()) || undefined
    if (!(await bulunanaDek(bak)) && canli) await bulunanaDek(async () => !canli || bak(), bakislar.sonraki)
  }

  async function yaz<Y>(gonder: () => Promise<Y>, icerik: object, once?: () => Promise<void>): Promise<Y | T> {
    await yazmadanOku(yenile, 'Liste okunamadığı için kayıt gönderilmedi. Bağlantıyı kontrol edip yeniden deneyin.')
    const supheli = supheBul(anahtar.value)
    let eski = supheli && kaydedilen(supheli)
    if (!eski && once) {
      await once()
      // The list may have been read again while the question was open.
      eski = supheli && kaydedilen(supheli)
    }
    if (eski) {
      bilindi(eski.deneme, supheli!)
      const onceki = `Önceki deneme${parantezde(eski.deneme)} kaydedilmiş`
      if (!ayniMi(icerik)(eski.kayit))
        throw new SoylenenHata(`${onceki}. Yazdığınız henüz gönderilmedi; gerekliyse yeniden gönderin.`)
      // It may have been meant as one more of the same.
      useAlert().showToast(`${onceki}, bir daha gönderilmedi.`, 'warning')
      soylenenKayitlar.add(eski.kayit)
      return eski.kayit
    }
    const suphe = supheBul(anahtar.value)
    // The list may be another day's than at the first attempt.
    const bilinen = [...new Set([...(suphe?.bilinen ?? []), ...liste().map((kayit) => kayit.id)])]
    const simdiki = { bilinen, denenenler: [...(suphe?.denenenler ?? []), icerik] }
    // Whoever leaves the page before the answer doesn't learn the outcome either.
    supheYaz(anahtar.value, simdiki)
    try {
      const yanit = await gonder()
      bilindi(icerik, simdiki)
      return yanit
    } catch (hata) {
      const belirsiz = belirsizMi(hata)
      if (!belirsiz) supheYaz(anahtar.value, suphe)
      if (!belirsiz && !suphe) throw hata
      const bak = async () => ((await yenile()) ? bulunanlar(icerik, bilinen)[0] : undefined)
      // A refusal may come of the earlier attempt, which was stored only now.
      const kayit = await (belirsiz ? bulunanaDek(bak) : bak())
      if (!kayit) throw belirsiz ? belliDegil() : hata
      bilindi(icerik, belirsiz ? simdiki : suphe!)
      return kayit
    }
  }

  const taslak =
    canli && kalici?.form
      ? taslakTut(kalici.form, {
          anahtar: () => anahtar.value,
          suruyor: () => surenler.has(anahtar.value),
          buradan: () => surenler.get(anahtar.value)?.sahip === sahip,
          yenile,
          supheyiBitir,
        })
      : undefined
  if (canli) {
    onScopeDispose(() => (canli = false))
    // Whatever has the list read anew: it shows what was stored late.
    watch(
      () => (gecikenleriBul(anahtar.value).length > 0 || (taslak && supheBul(anahtar.value))) && liste(),
      () => {
        supheyiBitir()
        gecikeniSoyle()
      },
      { immediate: true },
    )
    if (kalici?.ekran)
      watch(kalici.ekran, () => void (supheBul(anahtar.value) && !surenler.has(anahtar.value) && yenile()))
  }

  /** `once` checks and asks on the list as just read. Whoever leaves the page meanwhile has sent nothing. */
  return <Y>(gonder: () => Promise<Y>, alanlar: Partial<T>, once?: () => Promise<void>): Promise<Y | T> => {
    anahtar.value = anahtarBul()
    const icerik = Object.fromEntries(Object.entries(alanlar).map(([ad, deger]) => [ad, sade(deger)]))
    const is = siraylaYaz(anahtar.value, sahip, JSON.stringify(icerik), () => yaz(gonder, icerik, once))
    is.catch((hata) => {
      if (!belirsizMi(hata)) return
      denendi = true
      taslak?.hatirla()
    })
    return is
  }
}

/**
 * The same for a record that the screen's own list may not show: `oku` reads those among which it is looked for, and
 * `tamamla` fills in what they don't tell.
 */
export function useListesizTekKayit<T extends { id: number }>(
  oku: () => Promise<readonly T[]>,
  kalici?: Kalici<T>,
  tamamla: (kayit: T, aranan?: Partial<T>) => T = (kayit) => kayit,
) {
  const kayitlar = shallowRef<readonly T[]>([])
  return useTekKayit(
    (aranan) => kayitlar.value.map((kayit) => tamamla(kayit, aranan)),
    () => okunduMu(async () => void (kayitlar.value = await oku())),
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
    const supheli = degisiklikSupheliMi(anahtar)
    if (!supheli || !(await yapildiMi())) {
      degisiklikSuphesi(anahtar, true)
      try {
        await gonder()
      } catch (hata) {
        const belirsiz = belirsizMi(hata)
        if (!belirsiz && !supheli) {
          degisiklikSuphesi(anahtar, false)
          throw hata
        }
        const bak = () => yapildiMi().catch(() => false)
        if (!(await (belirsiz ? bulunanaDek(bak) : bak()))) throw belirsiz ? belliDegil() : hata
      }
    }
    degisiklikSuphesi(anahtar, false)
  }
  return (gonder: () => Promise<unknown>, yapildiMi: () => Promise<boolean>): Promise<void> => {
    const anahtar = anahtarBul()
    return siraylaYaz(anahtar, sahip, '', () => yaz(anahtar, gonder, yapildiMi))
  }
}
