/** A role that a user holds. */
export interface KullaniciRolu {
  id: number
  ad: string
  etiket?: string | null
}
/** A doctor's account, as another user works for it. */
export interface SorumluHekim {
  id: number
  name: string
  lastName: string
  roleAd: string
}
/** A user account as the administration keeps it. */
export interface Hesap {
  id: number
  name: string
  lastName: string
  /** The name that the user signs in with. */
  email: string
  phone: string
  bolge: string
  /** The role in use. */
  roleAd: string
  roller: KullaniciRolu[]
  subeler: { id: number; ad: string }[]
  /** Opens first after sign-in. */
  aktifSubeId: number | null
  /** 1 when the account can't sign in. */
  blocked: number
  blockMessage: string
  isDijitalUser: number
  hekimler: Omit<SorumluHekim, 'roleAd'>[]
}
export interface HekimListeleri {
  atanmis: SorumluHekim[]
  atanabilir: SorumluHekim[]
}
/** A branch as the dialogs offer it. */
export interface SecilirSube {
  id: number
  ad: string
  rumuz?: string
  subeKategori?: string | null
}
export type HesapPenceresi = 'form' | 'sifre' | 'roller' | 'blok' | 'subeler' | 'hekimler'
