import { api, hataMetni, listeIste } from '../../../shared/api'
import type { MetaAccount } from '../types'

const MASKE = '•'.repeat(8)
/** Of a token the client keeps the last four characters, whatever the server sent; of a short one none. */
export const tokenMaskesi = (token: string | null | undefined) =>
  token ? MASKE + (token.length > 4 ? token.slice(-4) : '').replace(/•/g, '') : ''

export const hesaplariOku = async (): Promise<MetaAccount[]> =>
  (await listeIste<MetaAccount>('/api/crm/meta-account/list')).map((hesap) => ({
    ...hesap,
    accessToken: tokenMaskesi(hesap.accessToken),
  }))

export interface BaglantiSonucu {
  ok: boolean
  mesaj: string
}
/** Whether the server reaches an account: a stored one by its id, or with what is typed. */
export async function baglantiDene(
  neyle: { id: number } | { id?: number; adAccountId: string; accessToken: string },
): Promise<BaglantiSonucu> {
  try {
    return (await api.post<BaglantiSonucu>('/api/crm/meta-account/test', neyle)).data
  } catch (hata) {
    return { ok: false, mesaj: hataMetni(hata, 'Bağlantı hatası') }
  }
}
