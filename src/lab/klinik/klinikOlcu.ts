import { grupla, topla } from '../../shared/liste/liste'
import { doktorMu } from '../../shared/oturum/roller'
import { tarihOku } from '../../shared/tarih'
import type { OlcuDurum, OlcuTip } from '../olcu'
import type { OlcuListeUyesi } from '../types'

/** An order as the clinic's own list shows it. */
export interface KlinikOlcuSatir {
  id: number
  tarih: string
  doktorAdSoyad: string
  hastaId: number | null
  hastaAdSoyad: string
  tip: OlcuTip | null
  durum: OlcuDurum
  islemTipAd: string
  renk: string | null
  uyeAdet: number
  toplamUyeUcret: number
  gecenGunSayisi: number | null
  /** The patient's remaining debt to the clinic. */
  kalanBorc: number | null
  takildi: boolean
  takildiTarih: string | null
  riskli: boolean
  uyeList: OlcuListeUyesi[]
}

/** The list's views. Work that waits for the clinic is shown whole, however old it is. */
export const GORUNUMLER = {
  Z: { ad: 'Tüm İşler', ikon: '📋', donemli: true },
  F: { ad: 'Labdan Gelen Teslim Bekleyen', ikon: '📥', donemli: false },
  G: { ad: 'Hekim Değerlendirme', ikon: '👨‍⚕️', donemli: false },
  O: { ad: 'Onaylanan', ikon: '✅', donemli: true },
  R: { ad: 'Reddedilen', ikon: '❌', donemli: true },
} as const
export type Gorunum = keyof typeof GORUNUMLER

const TIP_ADLARI: Record<number, string> = {
  1: 'RPT',
  2: 'Düzeltme',
  3: 'Yeni Ölçü (Risk)',
  4: 'RPT-Eski',
  5: 'Düzeltme-Eski',
}
const YENI_ADLARI: Partial<Record<OlcuDurum, string>> = { R1: 'Ölçü(RPT)', R2: 'Ölçü(Düzeltme)' }
export const klinikTipAd = ({ tip, durum }: Pick<KlinikOlcuSatir, 'tip' | 'durum'>) =>
  tip ? (TIP_ADLARI[tip] ?? '') : (YENI_ADLARI[durum] ?? 'Yeni Ölçü')

/** Doctors judge returned work only where their branch has left it to them. */
export const kararVerir = (rol: string, hekimOnayi: boolean) => rol === 'ROLE_MUDUR' || (doktorMu(rol) && hekimOnayi)
export const takildiIsaretler = (rol: string) => rol === 'ROLE_MUDUR' || doktorMu(rol)

/** Patients with their earliest order first, each patient's orders together. */
export function hastayaGore(satirlar: readonly KlinikOlcuSatir[]): KlinikOlcuSatir[] {
  const an = (satir: KlinikOlcuSatir) => tarihOku(satir.tarih)?.getTime() ?? 0
  const gruplar = [...grupla(satirlar, (s) => s.hastaId ?? 0)].map(([hastaId, olculer]) => ({
    hastaId,
    ilk: Math.min(...olculer.map(an)),
    olculer: olculer.toSorted((a, b) => an(a) - an(b) || a.id - b.id),
  }))
  return gruplar.sort((a, b) => a.ilk - b.ilk || a.hastaId - b.hastaId).flatMap((g) => g.olculer)
}
/** Patients who have more than one order among these. */
export const tekrarlayanlar = (satirlar: readonly KlinikOlcuSatir[]) =>
  new Set([...grupla(satirlar, (s) => s.hastaId)].flatMap(([id, { length }]) => (id && length > 1 ? id : [])))

/** A patient owes once, however many orders there are. */
export const borcToplami = (satirlar: readonly KlinikOlcuSatir[]) =>
  topla(
    [
      ...grupla(
        satirlar.filter((s) => s.hastaId),
        (s) => s.hastaId,
      ).values(),
    ],
    ([ilk]) => ilk.kalanBorc,
  )
