import type { ToastTipi } from '../../shared/pencere/useAlert'

export type NotKanali = 'hekim' | 'sekreter' | 'klinik' | 'crm' | 'lab' | 'takip'

/** Whom the follow-up unit writes to, in the order of the buttons, and the kind of note that this makes. */
export const NOT_KANALLARI: Record<NotKanali, { noteType: number; ad: string }> = {
  hekim: { noteType: 2, ad: '🩺 Hekim' },
  sekreter: { noteType: 4, ad: '🏢 Sekreter' },
  klinik: { noteType: 15, ad: '🔑 Klinik Sorumlu' },
  crm: { noteType: 11, ad: '📞 CRM' },
  lab: { noteType: 19, ad: '🔬 Lab' },
  takip: { noteType: 6, ad: '✅ Takip' },
}

/** What became of a note's WhatsApp message. */
export interface NotSonucu {
  /** One was to be sent. */
  wpDenendi?: boolean
  wpGonderilen?: number
  /** Receivers with a phone number. */
  wpHedef?: number
}
export function notSonucu({ wpDenendi, wpGonderilen = 0, wpHedef }: NotSonucu): [metin: string, tip: ToastTipi] {
  if (!wpDenendi) return ['Not eklendi.', 'success']
  if (wpGonderilen > 0) return [`Not eklendi. ${wpGonderilen} kişiye WhatsApp gitti.`, 'success']
  if (wpHedef === 0) return ['Not eklendi. ⚠️ Hedefin telefonu yok, WhatsApp gitmedi.', 'warning']
  return ['Not eklendi. ⚠️ WhatsApp gönderilemedi (hat/servis).', 'warning']
}

/** Someone at the branch, as the follow-up unit's lists name them. */
export interface SubePersonel {
  id: number
  ad: string
  rol: string
  sekreter: boolean
}
export interface SubeKlinikSorumlusu {
  /** The assignment, by which it is taken back. */
  kayitId: number
  id: number
  ad: string
  rol: string
}
/** The doctor of a patient's plan, and the patient's agent at the call centre. */
export interface PlanHekimi {
  hekimId?: number | null
  hekimAd?: string
  sorumluAd?: string
  sorumluAktif?: boolean
}
