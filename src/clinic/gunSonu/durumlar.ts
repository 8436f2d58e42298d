/*
 * Gives the texts, icon and colours with which each state of a day's closing is shown.
 */
import type { GunSonuDurum } from './types'

interface Durum {
  ikon: string
  rozet: string
  rozetAlti: string
  baslik: string
  metin: string
  ton: string
}
/**
 * Keyed by the whole union, so a state added to `GunSonuDurum` won't compile until it has its
 * entry here. `ton` holds class names, either a shared tone or plain utility classes.
 */
export const GUN_SONU_DURUMLARI: Record<GunSonuDurum, Durum> = {
  NOT_SENT: {
    ikon: '🌙',
    rozet: 'Henüz Gönderilmedi',
    rozetAlti: 'Kontrolleri tamamlayıp gönderin',
    baslik: 'Gün Sonu Henüz Gönderilmedi',
    metin: 'Yukarıdaki ciro ve gider rakamlarını kontrol edin, hazır olduğunuzda onaya gönderin.',
    ton: 'ton-warning',
  },
  SUBMITTED: {
    ikon: '⏳',
    rozet: 'Onay Bekliyor',
    rozetAlti: 'Denetim onayı bekleniyor',
    baslik: 'Onay Bekliyor',
    metin: 'Sistem yöneticisinin onaylaması bekleniyor.',
    ton: 'border-orange-400 bg-orange-50',
  },
  APPROVED: {
    ikon: '✓',
    rozet: 'Onaylandı',
    rozetAlti: 'Bugün için kapanış tamam',
    baslik: 'Gün Sonu Onaylandı',
    metin: 'Bu gün için kapanış tamamlandı.',
    ton: 'ton-success',
  },
}
