import { watch } from 'vue'
import { listeGetir } from '../../shared/api'
import type { Secenek } from '../../shared/form/SecimAlani.vue'
import { useYukleyici, type Yukleyici } from '../../shared/yukle'

interface OdenenKisi extends Secenek {
  /** False for staff, who bear no part of a refund. */
  hekim?: boolean
}
interface GenelTur extends Secenek {
  iade?: boolean
}
interface Secenekler {
  genel: GenelTur[]
  /** Doctors and staff of the branch who are paid. */
  kisiler: OdenenKisi[]
  odemeTurler: Secenek[]
}
export type GiderSecenekleri = Yukleyici<number, Secenekler>

/** What the expense forms offer at a branch. */
export function useGiderSecenekleri(subeId: () => number | null): GiderSecenekleri {
  const oku = <T extends Secenek>(yol: string, params = {}) => listeGetir<T>(`/api/v2/klinik/finans/${yol}`, { params })
  const secenekler = useYukleyici(
    async (id: number): Promise<Secenekler> => {
      const [genel, kisiler, odemeTurler] = await Promise.all([
        oku<GenelTur>('gider-tur-genel'),
        oku<OdenenKisi>('gider-tur-sube', { subeId: id }),
        oku('odeme-tur-list'),
      ])
      return { genel, kisiler, odemeTurler }
    },
    () => ({ genel: [], kisiler: [], odemeTurler: [] }),
    { hataMetni: 'Seçenekler yüklenemedi.', sessiz: true },
  )
  watch(subeId, (id) => void (id === null ? secenekler.sifirla() : secenekler.yukle(id)), { immediate: true })
  return secenekler
}
