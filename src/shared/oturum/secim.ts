import { sekmeDepo, yerelDepo } from '../depo'

const ANAHTARLAR = {
  sube: 'velmer_klinik_sube_id',
  /** The doctor that the clinic's screens choose for new plans. */
  doktor: 'velmer_klinik_selected_doktor_id',
  /** The doctor that an assistant works beside. */
  hekim: 'velmer_klinik_hekim_id',
  laboratuvar: 'velmer_lab_sube_id',
  /** The follow-up unit's active branch, all its branches as a JSON list, and whether they may be several ("1"). */
  htbSube: 'velmer_htb_sube_id',
  htbSubeleri: 'velmer_htb_sube_ids',
  htbCoklu: 'velmer_htb_coklu',
  /** A JSON list. */
  analizSubeleri: 'velmer_ceo_analiz_subeler',
} as const
export type Secim = keyof typeof ANAHTARLAR
const ADLAR = Object.keys(ANAHTARLAR) as Secim[]
/** Those that no later session begins with. */
export const OTURUM_SECIMLERI = [ANAHTARLAR.htbSubeleri, ANAHTARLAR.htbCoklu, ANAHTARLAR.doktor]

/** Which of them this window has worked with. What it merely began with is no choice of its own. */
const KULLANILANLAR = 'velmer_kullanilan_secimler'
const kullanilanlar = () => new Set(sekmeDepo.getItem(KULLANILANLAR)?.split(' '))

/**
 * What somebody works on belongs to the window: it outlives reloads, and no other window changes it. A window begins with
 * what the one used last works on, which mostly is the one that it was opened from. Nothing chosen is an empty text.
 */
export function secimOku(ad: Secim): string {
  const burada = sekmeDepo.getItem(ANAHTARLAR[ad])
  if (burada !== null) return burada
  // All at once: another window may be used before this one asks for the next of them.
  for (const digeri of ADLAR) {
    if (sekmeDepo.getItem(ANAHTARLAR[digeri]) !== null) continue
    secimTut(digeri, yerelDepo.getItem(ANAHTARLAR[digeri]) ?? '', false)
  }
  return secimOku(ad)
}
/** Keeps for this window what it works on without anybody having chosen it. */
export function secimTut(ad: Secim, deger: string, kullanilir = true) {
  sekmeDepo.setItem(ANAHTARLAR[ad], deger)
  if (kullanilir) sekmeDepo.setItem(KULLANILANLAR, [...kullanilanlar().add(ad)].join(' '))
}
function birak(ad: Secim, deger: string) {
  if (deger) yerelDepo.setItem(ANAHTARLAR[ad], deger)
  else yerelDepo.removeItem(ANAHTARLAR[ad])
}
/** A choice of the user's. One that a window in the background comes to by itself stays there. */
export function secimYaz(ad: Secim, deger: string | number) {
  secimTut(ad, String(deger))
  if (document.hasFocus()) birak(ad, String(deger))
}
/**
 * Has the next window begin with what this one works on; the branch is the one on screen, whichever area chose it. Where it
 * works with none, as the pocket app does, the choices of the other windows stay.
 */
export function secimleriBirak(subeId: number | undefined) {
  const kullanilan = kullanilanlar()
  for (const ad of ADLAR) if (kullanilan.has(ad)) birak(ad, secimOku(ad))
  if (subeId && (kullanilan.has('sube') || kullanilan.has('htbSube'))) birak('sube', String(subeId))
}
