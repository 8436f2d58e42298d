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
} as const
type Secim = keyof typeof ANAHTARLAR

/**
 * What somebody works on belongs to the window: it outlives reloads, and no other window changes it. Where a window begins,
 * the last choice made in any of them is taken. Nothing chosen is an empty text.
 */
export function secimOku(ad: Secim): string {
  const burada = sessionStorage.getItem(ANAHTARLAR[ad])
  return burada ?? secimTut(ad, localStorage.getItem(ANAHTARLAR[ad]) ?? '')
}
/** Keeps for this window what it works on without anybody having chosen it. */
export function secimTut(ad: Secim, deger: string): string {
  sessionStorage.setItem(ANAHTARLAR[ad], deger)
  return deger
}
/** A choice of the user's, with which later windows begin too. */
export function secimYaz(ad: Secim, deger: string | number) {
  secimTut(ad, String(deger))
  if (deger === '') localStorage.removeItem(ANAHTARLAR[ad])
  else localStorage.setItem(ANAHTARLAR[ad], String(deger))
}
/** The next user of this window begins anew. */
export function secimleriUnut() {
  for (const anahtar of Object.values(ANAHTARLAR)) sessionStorage.removeItem(anahtar)
}
