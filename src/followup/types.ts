import type { AnketMesajDurumu } from './anket'

type BitimDurumu = 'ACIK' | 'GERCEKLESTI' | 'IPTAL'
export type BitimKaynagi = 'TEDAVI_BITTI' | 'OLCU_TAKILDI' | 'MANUEL'

/** A promised day that passed, and the one that took its place. */
export interface BitimErteleme {
  eskiTarih: string
  yeniTarih: string
  sebep: string
}

/** A doctor's promise of the day by which a patient's treatment will be finished. */
export interface Bitim {
  id: number
  hastaId: number
  doktorId: number
  doktorAd: string
  sozTarih: string
  /** The day now in force. */
  bitimTarih: string
  ilkBitimTarih: string
  ertelemeSayisi: number
  ertelemeler: BitimErteleme[]
  durum: BitimDurumu
  /** The promise is open and its day has passed. */
  vadesiGecti: boolean
  gerceklesmeTarih: string | null
  gerceklesmeKaynak: BitimKaynagi | null
  aciklama: string
}

/** What a branch's doctors have declared about this month. */
export interface AyDurumu {
  beyanVerildi: boolean
  /** Declared as a month in which nobody will be finished. */
  bitimYok: boolean
  /** Reminders sent so far. */
  uyariSayisi: number
}

/** A message of the patient's survey stream, with its answer. */
export interface AnketSatiri {
  katman: string
  label: string
  mesajDurum: AnketMesajDurumu
  tarih: string
  /** The text as sent; a waiting message has none yet. */
  mesajMetni: string | null
  nps: number | null
  cevapDurum: number | null
  cevapTarih: string | null
  cevapYorum: string | null
}

/** How many tasks the unit has about a patient. */
export interface HtbGorevSayi {
  acik: number
  biten: number
}

/** Follow-up of patients with an approved plan, or with one that is not confirmed. */
export type HtbBolge = 'ONAYLI' | 'KESINLESMEMIS'

/** A step that the unit has planned for a patient. */
export interface HtbGorev {
  id: number
  hastaId: number
  bolge: HtbBolge
  /** One of the region's steps, or a text of the user's own. */
  baslik: string
  aciklama: string | null
  hedefTarih: string
  durum: 'ACIK' | 'TAMAM'
  tamamlanmaTarih: string | null
  sonucNotu: string | null
}
/** What a list shows of a patient's tasks. */
export interface HtbGorevOzeti extends HtbGorevSayi {
  hastaId: number | string
  /** The earliest day among the open tasks. */
  enYakin: string | null
}
