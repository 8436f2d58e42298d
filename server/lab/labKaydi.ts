import { yolId, type Govde } from '../girdi'
import { reddet } from '../hata'
import { rolGerekli, type Baglam } from '../kimlik'
import { gerekli } from '../tablo'
import { labMi } from './olcu'
import { labSubeleri } from './rakamlar'

interface LabKaydi {
  id: number
  labSubeId: number
}

/** What the laboratory that a request names holds of it, else all of the user's. */
export function labKayitlari<T extends LabKaydi>(c: Baglam, kayitlar: readonly T[], govde: Govde): T[] {
  const subeler = labSubeleri(c, govde)
  return kayitlar.filter((k) => subeler.includes(k.labSubeId))
}
/** The record that a path names. */
export function labKaydi<T extends LabKaydi>(c: Baglam, kayitlar: readonly T[]): T {
  const kayit = gerekli(kayitlar, yolId(c), 'Kayıt bulunamadı')
  labSubeleri(c, { labSubeId: kayit.labSubeId })
  return kayit
}
/** Whose a new record becomes: the laboratory that was chosen, else the user's first. */
export const yeniKaydinLabi = (c: Baglam, govde: Govde): number =>
  labSubeleri(c, govde)[0] ?? reddet(403, 'Bir laboratuvarda çalışmıyorsunuz')

/** Models and supplies are everybody's in the laboratory but quality control's, which only judges finished work. */
export const labCalisaniGerekli = (c: Baglam) => rolGerekli(c, (rol) => labMi(rol) && rol !== 'ROLE_LABKALITE')
