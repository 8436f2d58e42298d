import type { SurecGunluk, SurecOlayi } from '../../src/patient/types'
import { simdiMetni } from '../../src/shared/tarih'
import { doktorAdi } from '../cekirdek'
import { kullaniciAdi } from '../kimlik'
import { sureciBildir } from '../mobile/bildirim'
import { eskiOnce } from '../sira'
import type { Depo } from '../store'

/** One event of a patient's process log. Names are looked up when the log is read. */
export interface SurecKaydi {
  id: number
  hastaId: number
  olay: SurecOlayi
  /** yyyy-mm-dd HH:mm:ss */
  tarih: string
  /** The user who did it. */
  aktorId: number | null
  /** The doctor concerned. */
  doktorId: number | null
  aciklama: string
}

const OLAY_ADLARI: Record<SurecOlayi, string> = {
  KAYIT: 'Hasta Kaydı',
  PLAN_OLUSTU: 'Plan Oluşturuldu',
  PLAN_ONAYLANDI: 'Plan Onaylandı',
  PLAN_KESINLESMEDI: 'Plan Kesinleşmedi',
  PLAN_GERI_CEKILDI: 'Plan Onayı Geri Çekildi',
}

type YeniSurec = Pick<SurecKaydi, 'hastaId' | 'olay'> & Partial<SurecKaydi>

/** Only writes the event down, as the demo data's past needs it. */
export function surecKaydet(depo: Depo, olay: YeniSurec): SurecKaydi {
  const kayit = { id: depo.yeniId(), aktorId: null, doktorId: null, aciklama: '', tarih: simdiMetni(), ...olay }
  depo.surecGunlukleri.push(kayit)
  return kayit
}
/** Whatever moves a patient on is written down here, in the same step as the change itself, and told to the branch. */
export const surecYaz = (depo: Depo, olay: YeniSurec): void => sureciBildir(depo, surecKaydet(depo, olay))

/** A patient's log from the first event to the latest. */
export function surecOku(depo: Depo, hastaId: number): SurecGunluk[] {
  return depo.surecGunlukleri
    .filter((s) => s.hastaId === hastaId)
    .sort(eskiOnce)
    .map(({ id, olay, tarih, aktorId, doktorId, aciklama }) => ({
      id,
      olay,
      olayAd: OLAY_ADLARI[olay],
      tarih,
      aktorAd: kullaniciAdi(depo, aktorId),
      doktorAd: doktorAdi(depo, doktorId),
      aciklama,
    }))
}
