import axios, { AxiosError, type AxiosInstance } from 'axios'
import { useUser } from './user'
import { istekKoku } from './sunucuAdresi'

/** The one client of the back end. Paths are relative to the page's own origin. */
export const api: AxiosInstance = axios.create()

/** For the public pages: the same client without the signed-in user's token. */
export const acikApi: AxiosInstance = axios.create()

let oturumBitti: () => void = () => {}
/** What happens when the server no longer accepts the stored token; set once at start-up. */
export const oturumBitince = (islem: () => void) => (oturumBitti = islem)

api.interceptors.request.use((istek) => {
  istek.baseURL ??= istekKoku()
  const { token } = useUser()
  if (token) istek.headers.set('Authorization', `Bearer ${token}`)
  return istek
})

api.interceptors.response.use(undefined, (hata: AxiosError) => {
  const user = useUser()
  const gonderilen = hata.config?.headers.get('Authorization')
  // A late refusal of an older session must not end the one that has begun since.
  if (hata.response?.status === 401 && user.token && gonderilen === `Bearer ${user.token}`) {
    user.logout()
    oturumBitti()
  }
  return Promise.reject(hata)
})

/** The server's answer when it is a text, else the screen's own text. */
export function hataMetni(hata: unknown, yedek: string): string {
  const veri = axios.isAxiosError(hata) ? hata.response?.data : undefined
  return typeof veri === 'string' && veri.trim() && !/^\s*</.test(veri) ? veri : yedek
}
export const hataDurumu = (hata: unknown): number | undefined =>
  axios.isAxiosError(hata) ? hata.response?.status : undefined

/** List replies are guarded: anything but a list counts as empty. */
export const listeOku = <T>(veri: unknown): T[] => (Array.isArray(veri) ? (veri as T[]) : [])
