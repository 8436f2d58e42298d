import type { AnketGonderimi } from '../../src/crm/klinik/types'
import {
  mesajAdi,
  mesajKatmani,
  npsGrubu,
  type AnketCevapDurumu,
  type AnketIptalNedeni,
  type AnketMesajDurumu,
  type AnketMesajTipi,
  type AnketSegmenti,
  type NpsGrubu,
} from '../../src/followup/anket'
import type { AnketSatiri } from '../../src/followup/types'
import { secenekAdlari } from '../../src/followup/anket'
import { simdiMetni } from '../../src/shared/tarih'
import type { Depo } from '../store'
import { bul } from '../tablo'

/** What a patient wrote on the page behind a message; an appointment taken instead counts as an answer too. */
export interface AnketCevapKaydi {
  tarih: string
  /** Answer to the closing message. */
  nps: number | null
  /** Mood, in answer to the welcome and to a pulse. */
  durum: AnketCevapDurumu | null
  yorum: string | null
  memnun: string | null
  gelisme: string | null
  /** Of those who have not decided: -1 an appointment, 3 the information page, 1 the reason survey. */
  tip: -1 | 1 | 3 | null
  secenekler: string | null
  diger: string | null
  genel: string | null
  /** The clinic was told of the problem. */
  bildirimYapildi: boolean
}
/** One survey message of either stream, planned or sent. */
export interface AnketMesajKaydi {
  id: number
  hastaId: number
  /** The patient's branch when the message was sent or stopped: what he answers is about that one. */
  subeId: number
  segment: AnketSegmenti
  mesajNo: number
  /** Of the stream of those who have not decided. */
  mesajTip: AnketMesajTipi | null
  /** The clinic's category of the plan when the message was planned. */
  kategori: number | null
  kanal: 'WP' | 'SMS' | null
  durum: AnketMesajDurumu
  iptalNedeni: AnketIptalNedeni | null
  /** The plan's moment from which the stream's schedule is counted. */
  anchorTarih: string | null
  planlananTarih: string
  gonderimTarih: string | null
  /** Written when the message is sent. */
  mesajMetni: string | null
  kaynak: 'OTO' | 'MANUEL'
  cevap: AnketCevapKaydi | null
  /** Sent, but not yet marked on the patient: lists and card don't show it. */
  islenmedi?: boolean
}

export const bosCevap = (): AnketCevapKaydi => ({
  tarih: simdiMetni(),
  nps: null,
  durum: null,
  yorum: null,
  memnun: null,
  gelisme: null,
  tip: null,
  secenekler: null,
  diger: null,
  genel: null,
  bildirimYapildi: false,
})

const hastaSubesi = (depo: Depo, hastaId: number) => bul(depo.hastalar, hastaId)!.subeId
/** Stores a message; what is not said is that of one sent by hand, now. */
export function anketMesajiYaz(
  depo: Depo,
  mesaj: Pick<AnketMesajKaydi, 'hastaId' | 'segment' | 'mesajNo'> & Partial<AnketMesajKaydi>,
): AnketMesajKaydi {
  const kayit: AnketMesajKaydi = {
    id: depo.yeniId(),
    subeId: hastaSubesi(depo, mesaj.hastaId),
    mesajTip: null,
    kategori: null,
    kanal: 'WP',
    durum: 'GONDERILDI',
    iptalNedeni: null,
    anchorTarih: null,
    planlananTarih: mesaj.gonderimTarih ?? simdiMetni(),
    gonderimTarih: mesaj.durum && mesaj.durum !== 'GONDERILDI' ? null : simdiMetni(),
    mesajMetni: null,
    kaynak: 'MANUEL',
    cevap: null,
    ...mesaj,
  }
  depo.anketMesajlari.push(kayit)
  return kayit
}

/** A planned message is sent or stopped. */
export const mesajiSonuclandir = (depo: Depo, mesaj: AnketMesajKaydi, alanlar: Partial<AnketMesajKaydi>) =>
  Object.assign(mesaj, alanlar, { subeId: hastaSubesi(depo, mesaj.hastaId) })

export const gonderildiMi = (m: AnketMesajKaydi) => m.durum === 'GONDERILDI' && !m.islenmedi
const NPS_DURUMLARI: Record<NpsGrubu, AnketCevapDurumu> = { PROMOTER: 1, PASIF: 2, DETRAKTOR: 3 }
/** The mood that an answer tells of; a score tells of one as well. */
export const cevapDurumu = ({ durum, nps }: Pick<AnketCevapKaydi, 'durum' | 'nps'>): AnketCevapDurumu | null =>
  durum ?? (nps == null ? null : NPS_DURUMLARI[npsGrubu(nps)])
/** The patient told of something that somebody must look after. */
export const sorunMu = (cevap: Pick<AnketCevapKaydi, 'durum' | 'nps'>) => cevapDurumu(cevap) === 3

/** A message as the patient's own process shows it. */
export function surecSatiri({ segment, mesajNo, mesajTip, durum, cevap, ...m }: AnketMesajKaydi): AnketSatiri {
  const kararsiz = segment === 'KESIN'
  return {
    katman: kararsiz ? (mesajTip ?? 'BILGI') : (mesajKatmani(mesajNo) ?? ''),
    label: kararsiz ? (mesajTip === 'ANKET' ? 'Neden vazgeçtiniz anketi' : 'Bilgi mesajı') : mesajAdi(mesajNo),
    mesajDurum: durum,
    tarih: m.gonderimTarih ?? m.planlananTarih,
    mesajMetni: m.mesajMetni,
    nps: cevap?.nps ?? null,
    cevapDurum: cevap?.durum ?? null,
    cevapTarih: cevap?.tarih ?? null,
    cevapYorum:
      cevap && kararsiz
        ? cevap.tip === -1
          ? 'Randevu aldı'
          : [...secenekAdlari(cevap.secenekler, cevap.tip), cevap.diger, cevap.genel].filter(Boolean).join(' · ')
        : (cevap?.yorum ?? null),
  }
}

/** A message that was sent to somebody undecided, as the call centre reads it. */
export const crmGonderimi = ({ mesajTip, kaynak, cevap, ...m }: AnketMesajKaydi): AnketGonderimi => ({
  gonderimTarih: m.gonderimTarih!,
  mesajTip: mesajTip === 'ANKET' ? 'ANKET' : 'BILGI',
  kaynak,
  mesajMetni: m.mesajMetni ?? '',
  cevapTarih: cevap?.tarih ?? null,
  cevapTip: cevap?.tip ?? null,
  cevapSecenekler: cevap?.secenekler ?? null,
  cevapDiger: cevap?.diger ?? null,
  cevapGenel: cevap?.genel ?? null,
})
