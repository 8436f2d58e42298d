import { grupla } from '../../shared/liste/liste'
import { trSirala } from '../../shared/metin'
import { gunMetni } from '../../shared/tarih'
import type { Doktor } from '../../shared/types'
import { bosDis, buildToothInfo } from '../dis/disBilgisi'
import type { ImplantHasta, ImplantHastaDurum, TakilanImplant, Tedavi } from '../types'

/** What the matching tab reads of an approved implant treatment. */
export type PlanliImplant = Pick<Tedavi, 'id' | 'disNo' | 'doktorId' | 'doktorAdSoyad' | 'tedaviTurAd'>

/** A failed implant may stay in the patient's list, under any other code, but its tooth is free for the next one. */
export const takiliMi = ({ durum }: { durum?: ImplantHastaDurum }) => durum === 'A' || durum === 'O'

/**
 * The chart of the matching tab: planned implants as a count, placed ones as a mark. A placed implant settles its
 * tooth, so that its plans are no longer counted.
 */
export function implantDisBilgisi(planlananlar: readonly PlanliImplant[], takilanlar: readonly ImplantHasta[]) {
  const bilgi = buildToothInfo(
    planlananlar.filter((t) => t.disNo),
    { detectIcon: () => 'implant' },
  )
  for (const { disNo } of takilanlar.filter((t) => t.disNo && takiliMi(t)))
    bilgi[String(disNo)] = { ...bosDis(), implantVar: true, saved: true }
  return bilgi
}

/** Length and diameter: 10×4.1 */
export const boyCap = ({ boy, cap }: { boy: unknown; cap: unknown }, arasi = '×') =>
  [boy, cap].filter((olcu) => olcu != null && olcu !== '').join(arasi)

/** The doctors of a choice: Cerrahi Çağrı Öztürk */
export const hekimSecenekleri = (hekimler: readonly Doktor[]) =>
  hekimler.map(({ id, uzmanlik, adSoyad }) => ({ id, ad: `${uzmanlik ?? ''} ${adSoyad}`.trim() }))

/** A match as its correction shows and sends it. */
export const implantFormu = ({ tarih, disNo, baglayanHekimId, doktorId, aciklama }: TakilanImplant) => ({
  tarih: gunMetni(tarih),
  disNo: String(disNo ?? ''),
  baglayanHekimId: baglayanHekimId ?? null,
  doktorId: doktorId ?? null,
  aciklama: aciklama ?? '',
})
export type ImplantFormu = ReturnType<typeof implantFormu>

/** The badge of a match: approved, failed, else waiting. */
export const durumTonu = (durum: ImplantHastaDurum) =>
  durum === 'O' ? 'badge-success' : durum === 'F' ? 'badge-neutral' : 'badge-warning'

export type HekimAlani = 'doktorAdSoyad' | 'baglayanHekimAdSoyad'
const HEKIMSIZ = '— belirtilmemiş —'
/** How many implants each doctor has, most first. Those without one can't be asked for. */
export const hekimSayilari = (satirlar: readonly TakilanImplant[], alan: HekimAlani) =>
  [...grupla(satirlar, (satir) => satir[alan] || HEKIMSIZ)]
    .map(([ad, grup]) => ({ deger: ad, ad, sayi: grup.length, kapali: ad === HEKIMSIZ }))
    .sort((a, b) => b.sayi - a.sayi || trSirala(a.ad, b.ad))
