import { sayi } from '../shared/bicim'

/** What became of a candidate so far. Screens word the codes their own way; these are the candidate card's labels. */
export const ADAY_DURUMLARI = {
  0: { ad: 'Aranmayan', renk: '#94a3b8' },
  1: { ad: '', renk: '#94a3b8' },
  2: { ad: 'Randevu Verildi', renk: '#10b981' },
  3: { ad: 'Takipte Ara', renk: '#3b82f6' },
  4: { ad: 'Olumsuz', renk: '#ef4444' },
  5: { ad: 'Ulaşılamadı', renk: '#f59e0b' },
  6: { ad: 'Kapsam Dışı', renk: '#ef4444' },
  7: { ad: 'Aktif Hasta', renk: '#059669' },
  8: { ad: 'Tekrar Aranacak', renk: '#f97316' },
  9: { ad: 'Dönülecek Hasta', renk: '#6366f1' },
  10: { ad: '', renk: '#94a3b8' },
} as const
export type AdayHastaDurumu = keyof typeof ADAY_DURUMLARI

/** The candidate's status as the lead list and the appointment list name it: every code has a name there. */
export const LEAD_DURUM_ADLARI: Record<AdayHastaDurumu, string> = {
  0: 'Aranmayan',
  1: 'Anlaşıldı Gelecek',
  2: 'Randevu Verildi',
  3: 'Takipte Ara',
  4: 'Olumsuz',
  5: 'Ulaşılmadı',
  6: 'Kapsam Dışı',
  7: 'Aktif Hasta',
  8: 'Tekrar Aranacak',
  9: 'Dönülecek Hasta',
  10: 'Süreli Mesaj',
}

/** Results of a call, in the order in which they are offered. */
export const GORUSME_SONUCLARI = [
  { kod: 10, secim: 'RANDEVU VERİLDİ', ad: 'Randevu Verildi', renk: '#10b981' },
  { kod: 3, secim: 'OLUMLU TAKİBE AL', ad: 'Olumlu Takibe Al', renk: '#3b82f6' },
  { kod: 13, secim: 'KARARSIZ TEKRAR ARA', ad: 'Kararsız Tekrar Ara', renk: '#f97316' },
  { kod: 1, secim: 'ULAŞILMIYOR - CEVAP YOK', ad: 'Ulaşılamadı / Cevap Yok', renk: '#f59e0b' },
  { kod: 2, secim: 'OLUMSUZ', ad: 'Olumsuz', renk: '#ef4444' },
  { kod: 4, secim: 'KAPSAM DIŞI', ad: 'Kapsam Dışı', renk: '#8b5cf6' },
] as const
/** The results in the short words of the lists behind the agents' figures. */
export const KISA_SONUC_ADLARI: Record<number, string> = {
  1: 'Ulaşılmıyor',
  2: 'Olumsuz',
  3: 'Olumlu Takibe',
  4: 'Yanlış No',
  10: 'Randevu',
  12: 'Fiyat Araş.',
  13: 'Kararsız',
}

/** Why a lead ended. Doubtful reasons (`gecerli` false) don't really end one. */
export const OLUMSUZ_KATEGORILER = {
  BASKA_YERDE: { ad: 'Başka yerde yaptırdı', gecerli: true, secilebilir: true },
  YANLIS_TIKLA: { ad: 'Yanlışlıkla tıkladı', gecerli: true, secilebilir: true },
  YANLIS_NUMARA: { ad: 'Yanlış numara', gecerli: true, secilebilir: true },
  VEFAT_SAGLIK: { ad: 'Vefat / sağlık engeli', gecerli: true, secilebilir: true },
  FIYAT_PAHALI: { ad: 'Fiyat pahalı', gecerli: false, secilebilir: true },
  KARARSIZ: { ad: 'Düşünecek / kararsız', gecerli: false, secilebilir: true },
  BILGI_ALDI: { ad: 'Sadece bilgi alıyordu', gecerli: false, secilebilir: true },
  VAZGECTI: { ad: 'İhtiyacı yok / vazgeçti', gecerli: false, secilebilir: true },
  TEL_ACMIYOR: { ad: 'Telefonu hiç açmıyor', gecerli: false, secilebilir: true },
  KONUM_UZAK: { ad: 'Konum uzak', gecerli: false, secilebilir: true },
  DIGER: { ad: 'Diğer', gecerli: false, secilebilir: false },
} as const
export type OlumsuzKategori = keyof typeof OLUMSUZ_KATEGORILER
export const olumsuzAdi = (kod: string | null | undefined) =>
  (OLUMSUZ_KATEGORILER as Record<string, { ad: string } | undefined>)[kod ?? '']?.ad ?? ''

/** A planned next call: only a planned one is active. */
export const FOLLOWUP_DURUMLARI = { 0: 'Planlandı', 1: 'Geçti', 2: 'Tamamlandı', 3: 'İptal' } as const
export type FollowupDurumu = keyof typeof FOLLOWUP_DURUMLARI

/** Confirmation of an appointment: waiting, confirmed, unreachable, cancelled by the patient. */
export type TeyitDurumu = 0 | 1 | 2 | 3

export const CAGRI_TIPLERI = {
  OUTGOING: 'GİDEN',
  INCOMING: 'GELEN',
  MISSED: 'CEVAPSIZ',
  WA_OUTGOING: '💬 GİDEN',
  WA_INCOMING: '💬 GELEN',
  WA_MISSED: '💬 CEVAPSIZ',
} as const
export type CallType = keyof typeof CAGRI_TIPLERI
/** The same in the lists of the agents' work. */
export const KISA_CAGRI_ADLARI: Record<string, string> = {
  OUTGOING: 'Giden',
  INCOMING: 'Gelen',
  MISSED: 'Cevapsız',
  WA_OUTGOING: '💬 Giden',
  WA_INCOMING: '💬 Gelen',
  WA_MISSED: '💬 Cevapsız',
}
export const cevapsizMi = (tip: string) => tip === 'MISSED' || tip === 'WA_MISSED'
/** An answered call of at least this many seconds counts as a conversation. */
export const KONUSMA_SN = 4
/** 45sn, 2dk 5sn */
export function cagriSuresi(saniye: unknown): string {
  const toplam = Math.round(sayi(saniye))
  return toplam < 60 ? `${toplam}sn` : `${Math.floor(toplam / 60)}dk ${toplam % 60}sn`
}

export type SablonTipi = 'CHAT' | 'GORUSME_NOT'

/** At most so many CRM examinations may start in one clock hour of a branch. */
export const SAATLIK_RANDEVU = 6

interface NotTaslagi {
  durumu: number
  icerik: string
  olumsuzKategori: string | null
}
const notsuzOlur = ({ durumu, olumsuzKategori }: NotTaslagi) =>
  durumu === 1 || (durumu === 2 && olumsuzKategori !== 'DIGER')

/** The result's own needs are met, so that the note can be sent off. */
export const notYeterli = (not: NotTaslagi) =>
  (not.durumu !== 2 || Boolean(not.olumsuzKategori)) && (notsuzOlur(not) || not.icerik.trim().length >= 5)

/** Why a call note can't be stored; nothing when it can. `planli`: the candidate has an active next call. */
export function notHatasi(not: NotTaslagi, planli: boolean): string | null {
  if (not.durumu === 2 && !not.olumsuzKategori) return 'Olumsuz görüşme için kategori seçiniz.'
  if (!notsuzOlur(not) && !/[a-zğüşıöç]/i.test(not.icerik.replaceAll('İ', 'i')))
    return 'Görüşme notu en az bir harf içermelidir.'
  if (![2, 4, 10].includes(not.durumu) && !planli) return 'Lütfen önce sonraki arama tarihini giriniz.'
  return null
}
