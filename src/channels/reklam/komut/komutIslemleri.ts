import { api } from '../../../shared/api'
import { useIslem } from '../../../shared/islem'
import { komut } from '../reklam'

/** A set's or ad's run of each command, which goes on while its dialog is closed. */
export function useKomutIslemleri<K extends string>() {
  const islemler = new Map<string, ReturnType<typeof useIslem>>()
  return (ad: K, id: number) => {
    const anahtar = `${ad} ${id}`
    const islem = islemler.get(anahtar) ?? useIslem()
    islemler.set(anahtar, islem)
    return islem
  }
}

/** Sends a command to the platform; its failure is told after `olmadi`. */
export const komutGonder = <T>(ad: string, govde: object, olmadi: string): Promise<T> =>
  komut(olmadi, async () => (await api.post<T>(`/api/crm/reklam-komuta/${ad}`, govde)).data)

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
