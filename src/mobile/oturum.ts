import { belirtecOku } from '../shared/oturum/belirtec'
import { useUser } from '../shared/oturum/user'
import { api } from '../shared/api'

const YENILEME_YASI_MS = 720 * 60_000

let yenileme: Promise<void> | null = null
async function yenile(user: ReturnType<typeof useUser>) {
  const eski = user.token
  try {
    const { data } = await api.post<{ token?: string; dosyaToken?: string }>('/api/v2/mobil/auth/yenile')
    // Signed out, or in as somebody else, while the request was under way.
    if (data?.token && user.token === eski) user.setToken(data.token, data.dosyaToken)
  } catch {
    // The old token serves until it expires.
  }
}

/** Whether the stored session still holds; an old token is renewed on the way, once for all who ask meanwhile. */
export async function oturumGecerli(): Promise<boolean> {
  const user = useUser()
  if (!user.token) return false
  const { exp, iat } = belirtecOku(user.token)
  if (exp && exp * 1000 <= Date.now()) return false
  if (iat && Date.now() - iat * 1000 < YENILEME_YASI_MS) return true
  yenileme ??= yenile(user).finally(() => (yenileme = null))
  await yenileme
  return user.isLoggedIn
}
