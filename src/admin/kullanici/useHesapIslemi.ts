import { api } from '../../shared/api'
import { useKayitIslemleri, type Degisiklik } from '../../shared/kayitIslemi'
import type { Katalog } from '../katalog'
import type { Hesap } from './types'

interface HesapIslemi extends Pick<Degisiklik<Hesap | ''>, 'soru' | 'oldu' | 'olmadi'> {
  /** The account, as just read, shows the change. */
  yapildi: (hesap: Hesap) => boolean
  sonra?: () => void
}

/** Changes of one account, each sent at once; the list then shows its new state. */
export function useHesapIslemi(liste: Katalog<Hesap>) {
  const yenile = () => liste.yukle(null)
  const islemler = useKayitIslemleri(yenile)

  const uygula = (id: number, yol: string, govde: unknown, { yapildi, sonra, ...islem }: HesapIslemi) =>
    islemler.degistir<Hesap | ''>({
      ...islem,
      gonder: () => api.post(`/api/v2/admin/user/${id}/${yol}`, govde),
      yapildi() {
        const hesap = liste.veri.value.find((h) => h.id === id)
        return !!hesap && yapildi(hesap)
      },
      sonra(yanit) {
        if (yanit && yanit.id === id)
          liste.degistir((hesaplar) => hesaplar.map((hesap) => (hesap.id === id ? yanit : hesap)))
        sonra?.()
        void yenile()
      },
    })
  return { ...islemler, yenile, uygula }
}
