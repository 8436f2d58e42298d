import type { SurecGunluk, SurecOlayi } from '../../src/patient/types'
import { simdiMetni } from '../../src/shared/tarih'
import { doktorAdi } from '../cekirdek'
import { kullaniciAdi } from '../kimlik'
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

/** Whatever moves a patient on writes it down here, in the same step as the change itself. */
export function surecYaz(
  depo: Depo,
  olay: Pick<SurecKaydi, 'hastaId' | 'olay'> & Partial<Omit<SurecKaydi, 'id' | 'hastaId' | 'olay'>>,
): void {
  depo.surecGunlukleri.push({
    id: depo.yeniId(),
    aktorId: null,
    doktorId: null,
    aciklama: '',
    ...olay,
    tarih: olay.tarih ?? simdiMetni(),
  })
}

/** A patient's log from the first event to the latest. */
export function surecOku(depo: Depo, hastaId: number): SurecGunluk[] {
  return depo.surecGunlukleri
    .filter((s) => s.hastaId === hastaId)
    .sort((a, b) => a.tarih.localeCompare(b.tarih) || a.id - b.id)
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
