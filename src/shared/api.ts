import axios, { AxiosError, type AxiosInstance, type AxiosRequestConfig, type AxiosResponse } from 'axios'
import { kabukBul } from './kabuk'
import { useUser } from './oturum/user'
import { istekKoku } from './sunucuAdresi'

/** What a reply holds is not known until it has been looked at: without a type of its own, `data` is `unknown`. */
interface Istemci extends Pick<AxiosInstance, 'defaults' | 'interceptors'> {
  get: <T = unknown>(yol: string, ayar?: AxiosRequestConfig) => Promise<AxiosResponse<T>>
  post: <T = unknown>(yol: string, govde?: unknown, ayar?: AxiosRequestConfig) => Promise<AxiosResponse<T>>
  delete: <T = unknown>(yol: string, ayar?: AxiosRequestConfig) => Promise<AxiosResponse<T>>
}

/** A request without an answer by then counts as one whose answer got lost: no form waits for ever. */
const EN_COK = { timeout: 60_000 }
/** Goes with a call that rightly takes longer: a long report, or what other services have to do first. */
export const UZUN_SURER: AxiosRequestConfig = { timeout: 0 }

/** The one client of the back end. Paths are relative to the page's own origin. */
export const api: Istemci = axios.create(EN_COK)

/** For signing in and the public pages: the same client without the signed-in user's token. */
export const acikApi: Istemci = axios.create(EN_COK)

let oturumBitti: () => void = () => {}
/** What happens when the server no longer accepts the stored token; set once at start-up. */
export const oturumBitince = (islem: () => void) => (oturumBitti = islem)

/** A sign-in page or a proxy's notice, which may well come with status 200. */
function sayfaMi({ headers, data }: AxiosResponse): boolean {
  const tur = String(headers['content-type'] ?? '')
  return tur.startsWith('text/html') || (typeof data === 'string' && /^\s*<(!doctype|html)\b/i.test(data))
}
const PARCA_BOYU = 65_536
function cozucu(kodlama?: string): TextDecoder {
  try {
    return new TextDecoder(kodlama)
  } catch {
    // A name that no browser knows.
    return new TextDecoder()
  }
}
/** Piece by piece a large list becomes text several times faster: each piece fits into memory that is at hand. */
function metinCoz(gelen: ArrayBuffer, kodlama?: string): string {
  const coz = cozucu(kodlama)
  const parcalar: string[] = []
  for (let i = 0; i < gelen.byteLength; i += PARCA_BOYU)
    parcalar.push(coz.decode(new Uint8Array(gelen, i, Math.min(PARCA_BOYU, gelen.byteLength - i)), { stream: true }))
  return parcalar.join('') + coz.decode()
}
/** A record where it is one, else the text, as the client reads answers by itself. */
function veriOku(gelen: ArrayBuffer, basliklar: AxiosResponse['headers']): unknown {
  const metin = metinCoz(gelen, /charset="?([^\s;"]+)/i.exec(String(basliklar['content-type']))?.[1])
  try {
    return JSON.parse(metin)
  } catch {
    return metin
  }
}
/** How far the server's clock is ahead of this computer's, in ms. */
let saatFarki = 0
/** The server's time, for what is compared with times that it has written. */
export const sunucuAni = () => new Date(Date.now() + saatFarki)

for (const istemci of [api, acikApi]) {
  istemci.interceptors.request.use((istek) => {
    istek.baseURL ??= istekKoku()
    // Files take as long as the line needs.
    if (istek.responseType || istek.data instanceof FormData) Object.assign(istek, UZUN_SURER)
    // Browsers take long over a large list that they turn into text piece by piece. The shell sends by other means.
    if (!istek.responseType && !kabukBul())
      Object.assign(istek, { responseType: 'arraybuffer', transformResponse: veriOku })
    return istek
  })
  istemci.interceptors.response.use((yanit) => {
    const an = Date.parse(String(yanit.headers.date))
    if (an) saatFarki = an - Date.now()
    // Without a response of its own the failure counts as a lost answer: nobody knows what became of a write.
    if (sayfaMi(yanit)) throw new AxiosError('Veri yerine bir sayfa geldi', 'SAYFA', yanit.config, yanit.request)
    return yanit
  })
}

api.interceptors.request.use((istek) => {
  const { token } = useUser()
  if (token) istek.headers.set('Authorization', `Bearer ${token}`)
  return istek
})
api.interceptors.response.use(undefined, (hata: AxiosError) => {
  const user = useUser()
  const gonderilen = hata.config?.headers.get('Authorization')
  // A late refusal of an older session must not end the one that has begun since.
  if (hata.response?.status === 401 && user.token && gonderilen === `Bearer ${user.token}`) oturumBitti()
  return Promise.reject(hata)
})

/** A failure that this client words by itself, for the user to read. */
export class SoylenenHata extends Error {}
/** So worded: a write whose answer got lost, and that has not been found since. */
export class BelirsizYazim extends SoylenenHata {}
export const BELLI_DEGIL = 'Yanıt gelmedi: işlemin yapıldığı henüz belli değil.'

/** The server's answer when it is a text, else the screen's own text. */
export function hataMetni(hata: unknown, yedek: string): string {
  if (hata instanceof SoylenenHata) return hata.message
  const veri = axios.isAxiosError(hata) ? hata.response?.data : undefined
  return typeof veri === 'string' && veri.trim() && !/^\s*</.test(veri) ? veri : yedek
}
export const hataDurumu = (hata: unknown): number | undefined =>
  axios.isAxiosError(hata) ? hata.response?.status : undefined
/** Of a deletion or of a reading: the record is gone already, by an earlier press or by a colleague. */
export function yokMu(hata: unknown): true {
  if (hataDurumu(hata) !== 404) throw hata
  return true
}
/** What a refusal carried, where it is a record. */
export function hataKaydi(hata: unknown): Record<string, unknown> {
  const veri: unknown = axios.isAxiosError(hata) ? hata.response?.data : undefined
  return veri && typeof veri === 'object' ? (veri as Record<string, unknown>) : {}
}

/** The server's own refusal is certain; silence, or a gateway that gave up waiting, is not. */
export function belirsizMi(hata: unknown): boolean {
  if (!axios.isAxiosError(hata)) return hata instanceof BelirsizYazim
  const durum = hata.response?.status
  return !durum || durum === 408 || durum >= 502
}

/**
 * List replies are guarded: anything but a list counts as empty, and entries that are no records are left out. Some
 * servers send the list inside a record, under one of the names.
 */
export function listeOku<T extends object>(yanit: unknown, ...adlar: string[]): T[] {
  const kayit = (yanit ?? {}) as Record<string, unknown>
  const veri = Array.isArray(yanit) ? yanit : adlar.map((ad) => kayit[ad]).find(Array.isArray)
  if (!veri) return []
  const kayitlar = veri.filter((k): k is T => typeof k === 'object' && k !== null)
  if (kayitlar.length < veri.length) console.error(`${veri.length - kayitlar.length} kayıt okunamadı`, veri)
  return kayitlar
}

/** The list at an address. */
export const listeGetir = async <T extends object>(yol: string, ayar?: AxiosRequestConfig): Promise<T[]> =>
  listeOku<T>((await api.get(yol, ayar)).data)
/** A list that is asked for by what it shall hold. */
export const listeIste = async <T extends object>(
  yol: string,
  govde?: unknown,
  ayar?: AxiosRequestConfig,
): Promise<T[]> => listeOku<T>((await api.post(yol, govde, ayar)).data)
