import type { RolAdi } from '../../shared/oturum/roller'
import type { Renk } from '../../shared/renk'
import { bugun, gunMetni } from '../../shared/tarih'
import type { ImplantTalepDurum, MalzemeTalepDurum } from './types'

export interface DurumTanimi {
  ad: string
  renk: Renk
}
const INDIGO = '#4f46e5'
const TURUNCU = '#ea580c'

export const MALZEME_DURUMLARI: Record<MalzemeTalepDurum, DurumTanimi> = {
  A: { ad: 'Tedarik Sürecinde', renk: INDIGO },
  F: { ad: 'Firma Fiyatı Alımında', renk: 'warning' },
  B: { ad: 'Şubeye Gönderildi', renk: TURUNCU },
  C: { ad: 'Onaylandı', renk: 'success' },
}
export const IMPLANT_DURUMLARI: Record<ImplantTalepDurum, DurumTanimi> = {
  A: { ad: 'Talep Edildi', renk: INDIGO },
  B: { ad: 'Tedarik Ediliyor', renk: TURUNCU },
  T: { ad: 'Şubeye Kargolandı', renk: TURUNCU },
  O: { ad: 'Teslim Alındı', renk: 'success' },
}

const TALEP_EDENLER: readonly string[] = [
  'ROLE_SEKRETER',
  'ROLE_MUDUR',
  'ROLE_ASISTAN',
  'ROLE_DOKTOR',
  'ROLE_DOKTOR_STAF',
] satisfies RolAdi[]
export const talepEder = (rol: string) => TALEP_EDENLER.includes(rol)

/** Fractions are refused by the server; what is no count at all is told beside the field. */
export const adetHatasi = (adet: number | '' | null): string | false => (!adet || adet < 1 ? 'Adet zorunlu.' : false)

type Talep = { durum: string; talepTarihi: string }
/** New requests can be changed on the day they were made; later only by the manager. */
export const talepDuzeltilir = (talep: Talep, rol: string, gun = bugun()) =>
  talep.durum === 'A' && (rol === 'ROLE_MUDUR' || gunMetni(talep.talepTarihi) === gun)
/** Consumables can be taken back by the secretary on later days too. */
export const sarfSilinir = (talep: Talep, rol: string, gun = bugun()) =>
  talepDuzeltilir(talep, rol, gun) || (talep.durum === 'A' && rol === 'ROLE_SEKRETER')
