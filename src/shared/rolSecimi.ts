import { api, listeOku } from './api'
import type { Rol } from './types'

/** A role of the signed-in user, as the desktop's chip and the pocket app's profile offer it. */
export interface SecilirRol extends Rol {
  etiket?: string
  aktif?: boolean
}

interface RolYaniti {
  aktifRolId?: number
  aktifRol?: string
  panelYolu?: unknown
}

/** The user's roles and the active one's label; none when they can't be read, and then there is nothing to switch. */
export async function rolleriOku(): Promise<{ roller: SecilirRol[]; etiket: string }> {
  try {
    const { data } = await api.post<{ etiket?: string } | null>('/api/v2/session/roller')
    return { roller: listeOku<SecilirRol>(data, 'roller'), etiket: data?.etiket ?? '' }
  } catch {
    return { roller: [], etiket: '' }
  }
}

/** Switches the role on the server; answers the role now active, and the path of its panel as the server names it. */
export async function rolDegistir(roleId: number): Promise<{ rol: Rol | null; panelYolu: unknown }> {
  const { data } = await api.post<RolYaniti | null>('/api/v2/session/rol-degistir', { roleId })
  return { rol: data?.aktifRolId ? { id: data.aktifRolId, ad: data.aktifRol ?? '' } : null, panelYolu: data?.panelYolu }
}
