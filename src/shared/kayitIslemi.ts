import type { AxiosResponse } from 'axios'
import { api, SoylenenHata } from './api'
import { cakisanlar, cakismaSorusu, degisenlerle, kendiYazdigiyla, yazildiMi } from './form/degisiklik'
import { useIslem, type Islem } from './islem'
import { ayir, degisenMetni, degisenSorusu, atlananMetni, type Degisen, type Hal } from './liste/isaretliler'
import { useAlert, type SoruSecenek } from './pencere/useAlert'
import { useTekDegisiklik } from './tekKayit'
import { yazmadanOku } from './yukle'

export interface Degisiklik<Y> extends Omit<Islem<Y | undefined>, 'istek'> {
  gonder: () => Promise<AxiosResponse<Y>>
  /** The records, as just read, show the change: asked after an answer that got lost. There is no reply then. */
  yapildi: () => boolean | Promise<boolean>
}
/** A record that goes, the question about it, and the list that then no longer holds it. */
interface Silme extends SoruSecenek, Partial<Pick<Islem<unknown>, 'oldu' | 'olmadi' | 'sonra'>> {
  yol: string
  govde?: object
  duruyor: () => unknown
}
/** A change of rows that were chosen in a list. */
export interface TopluDegisiklik<T, Y> extends Pick<Islem<Y | undefined>, 'soru' | 'eksik' | 'olmadi' | 'olmayinca'> {
  /** As the person has seen them. */
  gorulenler: readonly T[]
  /** As `yenile` has just read them. */
  simdikiler: () => readonly T[]
  /** Rows of which all this still reads the same are changed; the others are asked about. */
  hal?: Hal<T>
  /** What decides what the change does to a row: one of which this reads otherwise is left as it is, unasked. */
  belirleyen?: Hal<T>
  /** What is said of a row that is no longer there. */
  yoksa?: string
  ad: (satir: T) => string
  gonder: (satirlar: readonly T[]) => Promise<{ data: Y }>
  /** Whether a row shows the change; none is there when it has left the list. */
  yapildi: (simdi: T | undefined) => boolean
  /** How many of those sent the server says it has changed, when it may pass some over. */
  etkilenen?: (yanit: Y, giden: number) => number
  /** There is no reply when its answer got lost or its count didn't hold. Without this, `sonra` tells the outcome. */
  oldu?: (adet: number, yanit: Y | undefined) => string
  /** `kalanlar` were left as they are, and were named. */
  sonra: (kalanlar: readonly Degisen<T>[], yanit: Y | undefined) => unknown
}
/** A form as it was sent, and as the record had filled it. */
export interface FormDegisikligi<F extends object> {
  form: F
  ilk: F
}

/** What was sent from each form, found by what had first filled it. */
const gidenler = new WeakMap<object, object[]>()
const gidenleri = <F extends object>(ilk: F) => (gidenler.get(ilk) ?? []) as F[]
/** What a form's changes are measured against. */
const temeli = <F extends object>(ilk: F, simdi: F) => kendiYazdigiyla(ilk, gidenleri(ilk), simdi)
/** A form's changes on the record as it is now, which are about to be sent. */
function gidecek<F extends object>({ form, ilk }: FormDegisikligi<F>, simdi: F): F {
  const govde = degisenlerle(form, temeli(ilk, simdi), simdi)
  gidenler.set(ilk, [...gidenleri(ilk), { ...form }])
  return govde
}
function yazildi<T, F extends object>({ form, ilk }: FormDegisikligi<F>, kayit: T | undefined, cevir: (kayit: T) => F) {
  const simdi = kayit && cevir(kayit)
  return !!simdi && yazildiMi(form, temeli(ilk, simdi), simdi)
}

/**
 * Changes of records that a screen lists. `yenile` reads the list anew and answers whether that worked; every refusal
 * does so too.
 *
 *     const { mesgul, degistir, simdiki } = useKayitIslemleri(() => liste.yukle(props.hastaId, { sessiz: true }))
 *     function kapat({ id }: Not) {
 *       const bul = () => liste.veri.value.find((not) => not.id === id)
 *       return degistir({
 *         soru: async () => ({ message: `${(await simdiki(bul)).baslik} kapatılsın mı?` }),
 *         gonder: () => api.post(`/api/not/${id}/kapat`),
 *         yapildi: () => !!bul()?.kapali,
 *         …
 *
 * A record that is added goes through `useTekKayit`.
 */
export function useKayitIslemleri(yenile: () => Promise<boolean>) {
  const { mesgul, yap } = useIslem()
  const tekDegisiklik = useTekDegisiklik()
  const olmayinca = () => void yenile()

  /** Nothing is asked or changed on records that may be old. */
  const oku = () =>
    yazmadanOku(yenile, 'Liste okunamadığı için işlem yapılmadı. Bağlantıyı kontrol edip yeniden deneyin.')
  /** The record as it is at this moment. */
  async function simdiki<T>(
    bul: () => T | undefined,
    yoksa = 'Bu kayıt artık listede yok: silinmiş ya da değiştirilmiş olabilir.',
  ): Promise<T> {
    await oku()
    const kayit = bul()
    if (!kayit) throw new SoylenenHata(yoksa)
    return kayit
  }
  /** One request of a change that takes several. */
  const birKez = (gonder: () => Promise<unknown>, yapildi: () => boolean | Promise<boolean>) =>
    tekDegisiklik(gonder, async () => oku().then(yapildi))
  const degistir = <Y>({ gonder, yapildi, ...islem }: Degisiklik<Y>) =>
    yap<Y | undefined>({
      olmayinca,
      ...islem,
      async istek() {
        let yanit: Y | undefined
        await birKez(async () => void (yanit = (await gonder()).data), yapildi)
        return yanit
      },
    })
  const kaydiSil = ({
    yol,
    govde,
    duruyor,
    oldu,
    olmadi = 'Silinemedi',
    sonra = () => void yenile(),
    ...soru
  }: Silme) =>
    degistir({
      soru: { ...soru, type: 'danger' },
      gonder: () => api.post(yol, govde),
      yapildi: () => !duruyor(),
      oldu,
      olmadi,
      sonra,
    })
  /**
   * Changes many rows. It asks about those that are no longer as they were seen, whoever changed them, and names what it has
   * left as it is.
   */
  const topluDegistir = <T extends { id: number }, Y>(toplu: TopluDegisiklik<T, Y>) => {
    const { gorulenler, simdikiler, hal, belirleyen = {}, yoksa, ad, gonder, yapildi, ...sonuc } = toplu
    const { etkilenen, oldu, eksik, sonra, ...islem } = sonuc
    const yapildiMi = ({ id }: T) => yapildi(simdikiler().find((satir) => satir.id === id))
    async function bol() {
      const satirlar = simdikiler()
      const { ayni, degisenler } = ayir(gorulenler, satirlar, { ...belirleyen, ...hal }, yoksa)
      const uygunlar = new Set(ayir(gorulenler, satirlar, belirleyen).ayni.filter((satir) => !yapildi(satir)))
      const sorulanlar = degisenler.filter(({ simdi }) => simdi && uygunlar.has(simdi))
      if (!sorulanlar.length || !(await useAlert().showConfirm(degisenSorusu(sorulanlar, ad))))
        return { ayni, degisenler }
      return {
        ayni: [...ayni, ...sorulanlar.flatMap(({ simdi }) => simdi ?? [])],
        degisenler: degisenler.filter((degisen) => !sorulanlar.includes(degisen)),
      }
    }
    return yap({
      olmayinca,
      ...islem,
      async istek() {
        let yanit: Y | undefined
        let bolum = { ayni: gorulenler, degisenler: [] as Degisen<T>[] }
        await birKez(
          async () => {
            await oku()
            bolum = await bol()
            if (bolum.ayni.length) yanit = (await gonder(bolum.ayni)).data
          },
          () => bolum.ayni.every(yapildiMi),
        )
        const { ayni } = bolum
        const degisenler = bolum.degisenler.map((d) => ({ ...d, yapilmis: !!d.simdi && yapildi(d.simdi) }))
        let adet = yanit !== undefined && etkilenen ? etkilenen(yanit, ayni.length) : ayni.length
        let sayan = yanit
        let atlananlar: T[] = []
        if (adet < ayni.length && (await yenile())) {
          atlananlar = ayni.filter((satir) => !yapildiMi(satir))
          const yapilan = ayni.length - atlananlar.length
          // A server may count only what was new to it, or nothing at all: none of its figures is told then.
          if (yapilan > adet) [adet, sayan] = [yapilan, undefined]
        }
        return { yanit, sayan, adet, atlanan: ayni.length - adet, atlananlar, degisenler }
      },
      sonra({ yanit, sayan, adet, atlanan, atlananlar, degisenler }) {
        if (oldu) {
          // Where all were left as they are, nothing was done that could be told.
          const yapilan = adet || !degisenler.length ? oldu(adet, sayan) : ''
          const kalan = [atlananMetni(atlanan, atlananlar.map(ad)), degisenMetni(degisenler, ad)].filter(Boolean)
          const tamam = adet > 0 && !kalan.length && !eksik?.(yanit)
          useAlert().showToast([yapilan, ...kalan].filter(Boolean).join('\n'), tamam ? 'success' : 'warning')
        }
        return sonra([...degisenler, ...atlananlar.map((satir) => ({ gorulen: satir, simdi: satir, ne: '' }))], yanit)
      },
    })
  }
  /**
   * Writes what was changed in a form onto the record as it is now, unless somebody else has changed the same field. For
   * forms whose few choices and figures are quickly made again.
   */
  const formuYaz = <T, F extends object, Y>(
    { form, ilk }: FormDegisikligi<F>,
    bul: () => T | undefined,
    formaCevir: (kayit: T) => F,
    gonder: (govde: F, simdi: T) => Promise<AxiosResponse<Y>>,
  ): Pick<Degisiklik<Y>, 'gonder' | 'yapildi'> => ({
    async gonder() {
      const kayit = await simdiki(bul)
      const simdi = formaCevir(kayit)
      if (cakisanlar(form, temeli(ilk, simdi), simdi).length)
        throw new SoylenenHata('Bu kayıt bu arada başka bir yerde değiştirildi. Yeni haline bakıp yeniden düzenleyin.')
      return gonder(gidecek({ form, ilk }, simdi), kayit)
    },
    yapildi: () => yazildi({ form, ilk }, bul(), formaCevir),
  })
  /** The same for forms with a text, which must not have been typed in vain: asks whose value holds. */
  function formuSorarakYaz<T, F extends object, Y>(
    { form, ilk }: FormDegisikligi<F>,
    bul: () => T | undefined,
    formaCevir: (kayit: T) => F,
    gonder: (govde: F, simdi: T) => Promise<AxiosResponse<Y>>,
    goster: (alan: keyof F & string, kayit: T) => string,
    yoksa?: string,
  ): Pick<Degisiklik<Y>, 'gonder' | 'yapildi'> & { soru: () => Promise<SoruSecenek | null> } {
    /** Read for the question, when there was none to ask. */
    let okunan: T | undefined
    return {
      async soru() {
        await oku()
        const kayit = bul()
        const simdi = kayit && formaCevir(kayit)
        const soru = simdi ? cakismaSorusu(form, temeli(ilk, simdi), simdi, (alan) => goster(alan, kayit)) : null
        okunan = soru ? undefined : kayit
        return soru
      },
      async gonder() {
        const kayit = okunan ?? (await simdiki(bul, yoksa))
        return gonder(gidecek({ form, ilk }, formaCevir(kayit)), kayit)
      },
      yapildi: () => yazildi({ form, ilk }, bul(), formaCevir),
    }
  }
  return {
    mesgul,
    degistir,
    kaydiSil,
    topluDegistir,
    birKez,
    oku,
    simdiki,
    formuYaz,
    formuSorarakYaz,
    yap: <Y>(islem: Islem<Y>) => yap({ olmayinca, ...islem }),
  }
}
