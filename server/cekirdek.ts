import { rolAdlari, type RolAdi } from '../src/shared/oturum/roller'
import type { Doktor, LabSube, Rol, Sube } from '../src/shared/types'
import { bul } from './tablo'

export interface SubeKaydi extends Sube {
  adres: string
  telefon: string
  /** Online payments are billed with it. */
  il: string
  /** The category's `kod`; empty when the branch has none. */
  subeKategori: string
  mudurTelefon: string
  indirimOrani: number | null
  primAltLimit: number | null
  /** Each setting by its definition's name. */
  ayarlar: Partial<Record<string, string>>
}
interface SubeKategoriKaydi {
  id: number
  kod: string
  ad: string
  sira: number | null
}
export interface DoktorKaydi extends Doktor {
  subeIdler: number[]
  /** Branches that the doctor has left. What was earned there stays the doctor's to read. */
  eskiSubeIdler?: number[]
  /** Appointments with this doctor go along when a patient's orthodontics move to another branch. */
  ortoHekim: boolean
  /** A passive doctor is offered nowhere; what was done stays in the doctor's name. */
  aktif: boolean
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
  /** Opens first after sign-in. */
  aktifSubeId: number | null
  bolge: string
  isDijital: boolean
  blocked: boolean
  /** What a blocked user reads when signing in. */
  blockMessage: string
  /** A deleted user holds no rights any more, only the name that older records show. */
  silindi: boolean
}
/** People sign in with it however it was written. */
export const ayniHesapAdi = (a: string, b: string) => a.toLowerCase() === b.toLowerCase()
export const girebilir = (k: KullaniciKaydi) => !k.blocked && !k.silindi

/** A laboratory; what it is reached by is the administration's. */
interface LabSubeKaydi extends LabSube {
  adres: string
  telefon: string
}

interface RolKaydi extends Rol {
  /** Roles that were added here have other names: whoever looks something up by it needs an answer for those. */
  ad: RolAdi
  etiket: string
}

/** Branches, doctors, laboratories and users: what every area stands on. */
export function cekirdekTablolari() {
  return {
    subeler: [] as SubeKaydi[],
    subeKategoriler: [] as SubeKategoriKaydi[],
    ayarTanimlari: [] as { id: number; ad: string }[],
    doktorlar: [] as DoktorKaydi[],
    roller: Object.entries(rolAdlari).map(([ad, etiket], i): RolKaydi => ({ id: i + 1, ad: ad as RolAdi, etiket })),
    labSubeler: [] as LabSubeKaydi[],
    kullanicilar: [] as KullaniciKaydi[],
  }
}

export const yonetimMi = (rol: RolAdi | undefined) => rol === 'ROLE_CEO' || rol === 'ROLE_ADMIN'
type Calisanlar = { subeler: readonly SubeKaydi[]; roller: readonly RolKaydi[] }
/** Where a user works. A manager to whom no branch was assigned has them all, also one that opens tomorrow. */
export const calistigiSubeler = (depo: Calisanlar, { subeIdler, aktifRolId }: KullaniciKaydi): number[] =>
  !subeIdler.length && yonetimMi(bul(depo.roller, aktifRolId)?.ad) ? depo.subeler.map((s) => s.id) : subeIdler

/** The doctors that a branch can choose from. */
export const subeDoktorlari = (depo: { doktorlar: readonly DoktorKaydi[] }, subeId: number | null) =>
  depo.doktorlar.filter((d) => d.aktif && subeId !== null && d.subeIdler.includes(subeId))

/** Everybody who holds a role, whichever is in use. */
export function rolundekiler(depo: { roller: RolKaydi[]; kullanicilar: KullaniciKaydi[] }, ad: RolAdi) {
  const rol = depo.roller.find((r) => r.ad === ad)
  return depo.kullanicilar.filter((k) => rol && k.rolIdler.includes(rol.id))
}

/** The call centre's agents, blocked ones too: what they did is still looked for, judged and paid. */
export const tumTemsilciler = (depo: Parameters<typeof rolundekiler>[0]) => rolundekiler(depo, 'ROLE_DIJITAL_USER')
/** Those to whom candidates can be given. */
export const temsilciler = (depo: Parameters<typeof rolundekiler>[0]) => tumTemsilciler(depo).filter(girebilir)

export const doktorAdi = (depo: { doktorlar: readonly DoktorKaydi[] }, id: number | null | undefined) =>
  bul(depo.doktorlar, id)?.adSoyad ?? ''
