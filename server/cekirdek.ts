import { rolAdlari, type RolAdi } from '../src/shared/roller'
import type { Doktor, LabSube, Rol, Sube } from '../src/shared/types'

export interface SubeKaydi extends Sube {
  adres: string
  telefon: string
}
export interface DoktorKaydi extends Doktor {
  subeIdler: number[]
  /** Appointments with this doctor go along when a patient's orthodontics move to another branch. */
  ortoHekim: boolean
}
export interface KullaniciKaydi {
  id: number
  kullaniciAdi: string
  parolaOzeti: string
  name: string
  lastName: string
  phone: string
  address: string
  rolIdler: number[]
  aktifRolId: number
  subeIdler: number[]
  /** The user's own doctor record. */
  doktorId: number | null
  /** The doctors an assistant works for. */
  hekimIdler: number[]
  aktifHekimId: number | null
  labSubeIdler: number[]
}
interface RolKaydi extends Rol {
  ad: RolAdi
  etiket: string
}

/** Branches, doctors, laboratories and users: what every area stands on. */
export function cekirdekTablolari() {
  return {
    subeler: [] as SubeKaydi[],
    doktorlar: [] as DoktorKaydi[],
    roller: Object.entries(rolAdlari).map(([ad, etiket], i): RolKaydi => ({ id: i + 1, ad: ad as RolAdi, etiket })),
    labSubeler: [] as LabSube[],
    kullanicilar: [] as KullaniciKaydi[],
  }
}

export const doktorAdi = (depo: { doktorlar: readonly DoktorKaydi[] }, id: number | null | undefined) =>
  depo.doktorlar.find((d) => d.id === id)?.adSoyad ?? ''
