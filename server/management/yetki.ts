import { yonetimMi } from '../cekirdek'
import { idListesi, rakam, type Govde } from '../girdi'
import { reddet } from '../hata'
import { rolGerekli, type Baglam } from '../kimlik'
import type { Depo } from '../store'

/** The open branches that a manager decides on. */
export function yonetimSubeleri(c: Baglam, depo: Depo) {
  rolGerekli(c, yonetimMi)
  return depo.subeler.filter((s) => !s.deleted && c.get('subeIdler').includes(s.id))
}
/** Those that a request names, each of which must be one of the manager's. */
export function istenenSubeler(c: Baglam, depo: Depo, { subeIds }: Govde): number[] {
  const izinli = new Set(yonetimSubeleri(c, depo).map((s) => s.id))
  const idler = idListesi(subeIds)
  if (!idler.length) reddet(400, 'Lütfen en az bir şube seçiniz.')
  return idler.every((id) => izinli.has(id)) ? idler : reddet(403, 'Bu şube için yetkiniz yok')
}

/** The management's four groups of branches, by the number that its screens send; each is the category of this code. */
export const GRUP_KODLARI: readonly string[] = ['istanbul', 'bolge', 'dijital', 'franchise']

/** The manager's branches of one group. */
export function grupSubeleri(c: Baglam, depo: Depo, kategori: unknown): number[] {
  const kod = GRUP_KODLARI[(rakam(kategori) ?? 0) - 1] ?? reddet(400, 'Şube grubu bulunamadı')
  return yonetimSubeleri(c, depo).flatMap((s) => (s.subeKategori === kod ? [s.id] : []))
}
