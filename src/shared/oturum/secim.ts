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

/** Which of them have been chosen, or taken off, in this window or in the one that it was opened from. */
const SECILMISLER = 'velmer_secilmisler'
const secilmisler = () => new Set(sekmeDepo.getItem(SECILMISLER)?.split(' '))
const secildi = (ad: Secim) => sekmeDepo.setItem(SECILMISLER, [...secilmisler().add(ad)].join(' '))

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
    const deger = yerelDepo.getItem(ANAHTARLAR[digeri])
    secimTut(digeri, deger ?? '')
    if (deger) secildi(digeri)
  }
  return secimOku(ad)
}
/** Keeps for this window what it works on without anybody having chosen it. */
export function secimTut(ad: Secim, deger: string) {
  sekmeDepo.setItem(ANAHTARLAR[ad], deger)
}
function birak(ad: Secim, deger: string) {
  if (deger) yerelDepo.setItem(ANAHTARLAR[ad], deger)
  else yerelDepo.removeItem(ANAHTARLAR[ad])
}
/** A choice of the user's. One that a window in the background comes to by itself stays there. */
export function secimYaz(ad: Secim, deger: string | number) {
  secimTut(ad, String(deger))
  secildi(ad)
  if (document.hasFocus()) birak(ad, String(deger))
}
/**
 * Has the next window begin with what was chosen in this one; the branch is the one on screen, whichever area chose it. What
 * nobody has chosen here leaves the choices of the other windows alone.
 */
export function secimleriBirak(subeId: number | undefined) {
  const secilmis = secilmisler()
  for (const ad of ADLAR) if (secilmis.has(ad)) birak(ad, secimOku(ad))
  if (subeId && (secilmis.has('sube') || secilmis.has('htbSube'))) birak('sube', String(subeId))
}
