import { reddet } from '../hata'
import { yolId } from '../girdi'
import type { Baglam } from '../kimlik'

interface LabKaydi {
  id: number
  labSubeId: number
}

/** Tells the records of the user's own laboratories. */
export function kendiLabi(c: Baglam) {
  const { labSubeIdler } = c.get('kullanici')
  return ({ labSubeId }: Pick<LabKaydi, 'labSubeId'>) => labSubeIdler.includes(labSubeId)
}
/** The record that a path names. */
export function labKaydi<T extends LabKaydi>(c: Baglam, kayitlar: readonly T[]): T {
  const id = yolId(c)
  const kayit = kayitlar.find((k) => k.id === id) ?? reddet(404, 'Kayıt bulunamadı')
  return kendiLabi(c)(kayit) ? kayit : reddet(403, 'Bu laboratuvar için yetkiniz yok')
}
/** Whose a new record becomes when the request names no laboratory: that of the user, the first of several. */
export const varsayilanLab = (c: Baglam): number =>
  c.get('kullanici').labSubeIdler[0] ?? reddet(403, 'Bir laboratuvarda çalışmıyorsunuz')
