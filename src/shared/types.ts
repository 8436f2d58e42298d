/** Records that the signed-in user's data consists of and that every area reads. */

/** `1` is a branch of the group itself, `2` an outside partner branch. */
export type SubeTipi = '1' | '2'

export type SubeAyarAdi =
  | 'hekim_bitim_beyani'
  | 'lab_total_goster'
  | 'hekim_olcu_onay'
  | 'tahsilat_kilit'
  | 'randevu_sms_gonder'
  | 'brifing_gitsin'

export interface Sube {
  id: number
  ad: string
  rumuz: string
  tip: SubeTipi
  ayarlar: Partial<Record<SubeAyarAdi, string>>
  ortoSube?: boolean
  /** The branch sets its own implant and prosthesis fees. */
  ucretBelirler?: boolean
  /** 1 once the branch was closed. */
  deleted?: number
}

export interface Doktor {
  id: number
  ad: string
  soyad: string
  adSoyad: string
  uzmanlik?: string
}

/** The older form in which a user's doctors may arrive. */
interface EskiHekim {
  id: number
  name: string
  lastName: string
}

export interface AktifHekim extends EskiHekim {
  uzmanlik?: string
  adSoyad?: string
}

export interface Rol {
  id: number
  ad: string
}

export interface LabSube {
  id: number
  ad: string
}

export interface Kullanici {
  id: number
  name: string
  lastName: string
  phone?: string
  role?: Rol
  subeList?: Sube[]
  /** Branches that a doctor has left, whose months that doctor can still read. */
  eskiSubeList?: Pick<Sube, 'id' | 'ad'>[]
  aktifSube?: Sube | null
  aktifHekim?: AktifHekim | null
  hekimDoktorList?: Doktor[]
  hekimList?: EskiHekim[]
  doktor?: Pick<Doktor, 'id' | 'ad' | 'soyad'> | null
  labSube?: LabSube | null
  labSubeList?: LabSube[]
}
