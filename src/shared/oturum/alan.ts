import { onScopeDispose, ref, watch } from 'vue'
import { useRoute, useRouter } from 'vue-router'
import { api } from '../api'
import type { Kullanici } from '../types'
import { useYukleyici } from '../yukle'
import { alaniAc, rolDegisti } from './acikAlan'
import { ayniKisininMi } from './belirtec'
import { useUser } from './user'

/** An area as its routes declare it: whose it is, and how one comes in. */
export interface Alan {
  ad: string
  /** The roles that work here. */
  rolu: (rol: string) => boolean
  /** The address that answers with the signed-in user's record. */
  me: string
  /** The record is asked for at each opening, not only when none is held. */
  herAcilista?: boolean
  /**
   * Other roles are sent to this path, and nobody comes in before the server has confirmed the role. Without it the area
   * is open to everybody, with what the server allows. Where the server itself is asked, whom it doesn't send elsewhere
   * comes in, also when it can't answer: it refuses the data anyway.
   */
  yabanciYolu?: string | ((rolu: Alan['rolu']) => Promise<string | null>)
}
declare module 'vue-router' {
  interface RouteMeta {
    alan?: Alan
  }
}

/**
 * `sec`: the user has to choose a branch (or laboratory) first. `yok`: there is none to choose, and so nothing to show.
 */
export type AlanDurumu = 'bekliyor' | 'sec' | 'yok' | 'hazir'

/**
 * The way into an area: who is signed in, whether the role is admitted, and on which branch. The screens wait until all
 * of it is settled, since they load on it. `yerlestir` settles what they work on, from the user record that is there by
 * then; it is asked again when the role changes, which may come with other branches.
 */
export function useAlanGirisi(yerlestir: () => Exclude<AlanDurumu, 'bekliyor'> = () => 'hazir') {
  const user = useUser()
  const [router, route] = [useRouter(), useRoute()]
  const alan = route.matched[0].meta.alan!
  const durum = ref<AlanDurumu>('bekliyor')
  onScopeDispose(alaniAc(alan))

  /** Whoever has gone elsewhere meanwhile is not called away from there. */
  const git = (yol: string) => void (route.matched[0]?.meta.alan === alan && router.replace(yol))
  async function gir() {
    const { me, herAcilista, yabanciYolu } = alan
    if (!user.user || herAcilista || yabanciYolu)
      try {
        const { token } = user
        const { data } = await api.post<Kullanici>(me)
        // Signed out, or in as somebody else, meanwhile.
        if (!ayniKisininMi(user.token, token)) return
        if (data) user.setUser(data)
      } catch {
        // A closed area must know who comes in; elsewhere the stored record serves.
        if (typeof yabanciYolu === 'string') return git('/login')
      }
    if (yabanciYolu && !alan.rolu(user.rolAd)) {
      const yol = typeof yabanciYolu === 'string' ? yabanciYolu : await yabanciYolu(alan.rolu)
      if (yol) return git(yol)
    }
    // Without a record the screens tell by themselves what the server refuses.
    durum.value = user.user ? yerlestir() : 'hazir'
  }

  // The administration may change a branch, its settings or the user's branches while somebody works. The stored record
  // serves meanwhile; each further screen finds it as it is by then.
  const guncel = useYukleyici(
    async (_token: string | null) => {
      const rol = user.user?.role?.id
      const { data } = await api.post<Kullanici | null>(alan.me)
      // Whoever has switched the role here meanwhile must not be taken back to the former one.
      return rol === user.user?.role?.id ? data : null
    },
    () => null,
    { sessiz: true },
  )
  watch(guncel.veri, (yeni) => {
    const eski = user.user
    if (!yeni || yeni.id !== eski?.id) return
    const aktifSube = yeni.subeList?.find((s) => s.id === eski.aktifSube?.id) ?? null
    // What was chosen here holds.
    const kayit = { ...yeni, aktifSube, aktifHekim: eski.aktifHekim, labSube: eski.labSube }
    if (JSON.stringify(kayit) === JSON.stringify(eski)) return
    user.setUser(kayit)
    if (yeni.role && yeni.role.id !== eski.role?.id) return rolDegisti(yeni.role)
    if (eski.aktifSube && !aktifSube) durum.value = yerlestir()
  })
  const tazele = () => void (durum.value !== 'bekliyor' && guncel.yukle(user.token))
  watch(() => route.path, tazele)

  watch(
    () => user.user?.role?.id,
    (yeni, eski) => {
      if (yeni && eski && durum.value !== 'bekliyor') durum.value = yerlestir()
    },
  )
  const kayitliyla = !!user.user && !alan.herAcilista && !alan.yabanciYolu
  const girildi = gir()
  if (kayitliyla) tazele()
  return { durum, girildi }
}
