import type { AxiosResponse } from 'axios'
import { SoylenenHata } from './api'
import { useIslem, useTekDegisiklik, type Islem } from './islem'
import { degisenlerle } from './degisiklik'

export interface Degisiklik<Y> extends Omit<Islem<Y | undefined>, 'istek'> {
  gonder: () => Promise<AxiosResponse<Y>>
  /** The records, as just read, show the change: asked after an answer that got lost. There is no reply then. */
  yapildi: () => boolean
}

/** Changes of the records that a screen lists. `yenile` reads them anew; so does every refusal. */
export function useKayitIslemleri(yenile: () => Promise<boolean>) {
  const { mesgul, yap } = useIslem()
  const tekDegisiklik = useTekDegisiklik()
  const olmayinca = () => void yenile()

  async function oku() {
    if (!(await yenile())) throw new SoylenenHata('Liste okunamadığı için işlem yapılmadı. Yeniden deneyin.')
  }
  /** The record as it is now. */
  async function simdiki<T>(bul: () => T | undefined): Promise<T> {
    await oku()
    const kayit = bul()
    if (!kayit) throw new SoylenenHata('Bu kayıt artık listede yok.')
    return kayit
  }
  const degistir = <Y>({ gonder, yapildi, ...islem }: Degisiklik<Y>) =>
    yap<Y | undefined>({
      olmayinca,
      ...islem,
      async istek() {
        let yanit: Y | undefined
        await tekDegisiklik(
          async () => void (yanit = (await gonder()).data),
          async () => oku().then(yapildi),
        )
        return yanit
      },
    })
  /** Writes what was changed in a form onto the record as it is now. */
  const formuYaz = <T, F extends object, Y>(
    { form, ilk }: FormDegisikligi<F>,
    bul: () => T | undefined,
    formaCevir: (kayit: T) => F,
    gonder: (govde: F) => Promise<AxiosResponse<Y>>,
  ): Pick<Degisiklik<Y>, 'gonder' | 'yapildi'> => ({
    gonder: async () => gonder(degisenlerle(form, ilk, formaCevir(await simdiki(bul)))),
    yapildi() {
      const kayit = bul()
      const simdi = kayit && formaCevir(kayit)
      return !!simdi && JSON.stringify(simdi) === JSON.stringify(degisenlerle(form, ilk, simdi))
    },
  })
  return { mesgul, yap: <Y>(islem: Islem<Y>) => yap({ olmayinca, ...islem }), degistir, simdiki, formuYaz }
}

/** A form as it was sent, and as the record had filled it. */
export interface FormDegisikligi<F extends object> {
  form: F
  ilk: F
}
