import type {
  AdayHastaDurumu,
  CallType,
  FollowupDurumu,
  OlumsuzKategori,
  SablonTipi,
  TeyitDurumu,
} from '../../src/crm/aday'
import type { KomutaNot } from '../../src/crm/karne/types'
import type { LeadBildirim } from '../../src/crm/cerceve/useLeadBildirim'
import type { GelisDurumu } from '../../src/patient/randevu/randevu'
import type { Gun } from '../../src/shared/tarih'
import type { Depo } from '../store'
import { gostergeDemo } from './gostergeler'
import { aktifHastaDemo } from './aktifHastaDemo'
import { adayDemo } from './demo'
import type { CrmGunSonuKaydi, TemsilciMesaji } from './gunSonu'
import { crmGunSonuDemo } from './gunSonuDemo'
import { primDemo, type PrimBasamakKaydi } from './prim'
import { leadDemo } from './leadDemo'
import { kartDemo } from './kartDemo'
import { karneDemo } from './karneDemo'
import { randevuDemo } from './randevuDemo'

/** A candidate patient. All moments are local, as `yyyy-mm-dd hh:mm:ss`. */
export interface AdayKaydi {
  id: number
  ad: string
  soyad: string
  telefon: string
  rumuz: string
  wpLid: string | null
  aciklama: string
  durumu: AdayHastaDurumu
  createDate: string
  updateDate: string
  sorumluId: number | null
  /** Who had the candidate before, and on which day each handed it over. Read it with `gununSahibi`. */
  oncekiSorumlular: { sorumluId: number | null; gun: Gun }[]
  subeId: number | null
  reklamId: number | null
  kampanyaAd: string
  olumsuzKategori: OlumsuzKategori | null
  /** How many planned calls passed without the candidate being called. */
  donulecekSayisi: number
  /** When the candidate became a clinic patient, by whose work and at which branch, whoever has the two since. */
  donusumTarihi: string | null
  donusumSorumluId: number | null
  donusumSubeId: number | null
  /** The clinic patient that the candidate became. */
  hastaId: number | null
}
export interface GorusmeNotKaydi {
  id: number
  adayId: number
  userId: number
  durumu: number
  olumsuzKategori: OlumsuzKategori | null
  icerik: string
  createDate: string
}
export interface FollowupKaydi {
  id: number
  adayId: number
  planAt: string
  note: string
  hatirlatmaAktif: 0 | 1
  status: FollowupDurumu
  createdById: number
  createDate: string
}
export interface ChatKaydi {
  id: number
  adayId: number
  /** 1 for the clinic's messages, 0 for the candidate's. */
  mesajType: 0 | 1
  messageFromPhone: string
  content: string
  createDate: string
  /** Who wrote for the clinic; nobody did when the line greeted by itself. */
  userId: number | null
}
/** An examination booked for a candidate patient; the clinic reads it too and marks the arrival. */
export interface CrmRandevuKaydi {
  id: number
  adayId: number
  subeId: number
  doktorId: number | null
  /** The agent who booked it. */
  sorumluId: number | null
  randevuTipi: string | null
  baslamaTarih: string
  bitisTarih: string
  aciklama: string
  verilmeTarih: string
  durum: GelisDurumu
  durumTarih: string | null
  /** Whose candidate it was when the result came. Read it with `randevuSahibi`. */
  sonucSorumluId: number | null
  teyitDurum: TeyitDurumu
  teyitTarih: string | null
}
/** A call that the recorder reported; it is linked to a candidate by the number. */
export interface CallRecordKaydi {
  id: number
  adayId: number | null
  sorumluId: number
  callType: CallType
  callDate: string
  /** In seconds */
  duration: number
  phoneNumber: string
  responsibleNumber: string
  sesVar: boolean
}
interface SablonKaydi {
  id: number
  userId: number
  tip: SablonTipi
  baslik: string
  icerik: string
}
/**
 * How a lead reached an agent: new from an ad, taken over, clicked again, handed over by an edit, by a timed message or
 * assigned by hand.
 */
export type LeadOlayTuru =
  'GELEN_DATA' | 'DEVRALINAN' | 'TEKRAR_TIKLAMA' | 'DEVIR_GELEN' | 'SURELI_MESAJ' | 'MANUEL_ATAMA'
export interface LeadOlayKaydi {
  id: number
  adayId: number
  sorumluId: number
  tur: LeadOlayTuru
  bumpKaynak: 'WP' | 'TOPLU' | 'EDIT' | 'MANUEL' | null
  an: string
}

export function crmTablolari() {
  return {
    adaylar: [] as AdayKaydi[],
    gorusmeNotlari: [] as GorusmeNotKaydi[],
    followuplar: [] as FollowupKaydi[],
    chatMesajlari: [] as ChatKaydi[],
    crmRandevular: [] as CrmRandevuKaydi[],
    aramaKayitlari: [] as CallRecordKaydi[],
    leadOlaylari: [] as LeadOlayKaydi[],
    crmSablonlari: [] as SablonKaydi[],
    /** Agents whose phones report no calls. */
    aramaKaydiOlmayanlar: [] as number[],
    /** Who is told of a candidate's message as it comes in. */
    leadDinleyicileri: new Set<(bildirim: LeadBildirim) => void>(),
    /** Agents whose phones don't answer at the moment. */
    uyuyanTelefonlar: [] as number[],
    komutaNotlari: [] as KomutaNot[],
    primBasamaklari: [] as PrimBasamakKaydi[],
    crmGunSonlari: [] as CrmGunSonuKaydi[],
    temsilciMesajlari: [] as TemsilciMesaji[],
  }
}

export function crmDemo(depo: Depo) {
  adayDemo(depo)
  leadDemo(depo)
  kartDemo(depo)
  karneDemo(depo)
  primDemo(depo)
  crmGunSonuDemo(depo)
  gostergeDemo(depo)
  randevuDemo(depo)
  aktifHastaDemo(depo)
}
