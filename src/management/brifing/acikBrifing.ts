import { useRoute } from 'vue-router'
import { acikApi, hataDurumu, SoylenenHata } from '../../shared/api'
import { useYukleyici } from '../../shared/yukle'
import { brifingOku } from './brifing'
import type { Brifing } from './types'

/** The report that the address names, read without signing in. `acilamadi` is said where the link may still be good. */
export function useAcikBrifing(acilamadi: string) {
  const { params } = useRoute()
  const token = String(params.token ?? '')
  const { veri, yukleniyor, hata, yukle } = useYukleyici(
    async (belirtec: string) => {
      try {
        return brifingOku((await acikApi.get<Brifing>(`/api/brifing/${encodeURIComponent(belirtec)}`)).data)
      } catch (e) {
        const durum = hataDurumu(e)
        if (durum === 410) throw new SoylenenHata('Bu brifing linkinin süresi doldu')
        throw new SoylenenHata(durum === 404 ? 'Brifing bulunamadı' : acilamadi)
      }
    },
    (): Brifing | null => null,
    { sessiz: true },
  )
  void yukle(token)
  return { token, brifing: veri, yukleniyor, hata }
}
