import { api, UZUN_SURER } from '../../../shared/api'
import { useKayitIslemleri, type Degisiklik } from '../../../shared/kayitIslemi'
import { komut } from '../reklam'

function useKomutIslemi(yenile: () => Promise<boolean>) {
  const { mesgul, yap, birKez, formuYaz } = useKayitIslemleri(yenile)
  /** A command whose outcome the records show; its failure names it before the reason. */
  const degistir = <Y>({ gonder, yapildi, olmadi, ...islem }: Degisiklik<Y> & { olmadi: string }) =>
    yap<Y | undefined>({
      ...islem,
      olmadi,
      istek: () =>
        komut(olmadi, async () => {
          let yanit: Y | undefined
          await birKez(async () => void (yanit = (await gonder()).data), yapildi)
          return yanit
        }),
    })
  return { mesgul, yap, degistir, formuYaz }
}

/** A set's or ad's run of each command, which goes on while its dialog is closed. `yenile` reads the records anew. */
export function useKomutIslemleri<K extends string>(yenile: () => Promise<boolean>) {
  const islemler = new Map<string, ReturnType<typeof useKomutIslemi>>()
  return (ad: K, id: number) => {
    const anahtar = `${ad} ${id}`
    const islem = islemler.get(anahtar) ?? useKomutIslemi(yenile)
    islemler.set(anahtar, islem)
    return islem
  }
}

export const komutIste = <T>(ad: string, govde: object) =>
  api.post<T>(`/api/crm/reklam-komuta/${ad}`, govde, UZUN_SURER)
/** Sends a command to the platform; its failure is told after `olmadi`. */
export const komutGonder = <T>(ad: string, govde: object, olmadi: string): Promise<T> =>
  komut(olmadi, async () => (await komutIste<T>(ad, govde)).data)

/** What a set or ad is asked before it is started or stopped. */
export function yayinSorusu(ad: string, basla: boolean, [nesne, turu]: readonly [nesne: string, turu: string]) {
  const eylem = basla ? 'Başlat' : 'Durdur'
  return {
    title: `${nesne} ${eylem}`,
    message: `"${ad}" ${turu} Meta'da ${basla ? 'BAŞLATILSIN' : 'DURDURULSUN'} mu?`,
    type: basla ? ('warning' as const) : ('danger' as const),
    confirmText: eylem,
  }
}
