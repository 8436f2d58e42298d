import type { AdayHastaDurumu } from '../../crm/aday'

/** A candidate's conversation, as its last message left it. */
export interface ChatSatir {
  adayHastaId: number
  ad: string
  soyad: string
  telefon: string
  subeAd: string
  sorumluAdSoyad: string
  durumu: AdayHastaDurumu | null
  content: string
  chatTarihi: string
  adayHastaCreateDate: string
  /** The planned next call. */
  lastPlanAt: string | null
  lastPlanNote: string | null
  callCount: number
  /** In seconds */
  totalCallDuration: number
}
