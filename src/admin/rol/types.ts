/** A role as the administration keeps it. */
export interface RolTanimi {
  id: number
  ad: string
  /** A short description. */
  rolStr: string | null
  kullaniciSayisi: number
}
