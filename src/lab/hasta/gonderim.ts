import { grupla } from '../../shared/liste/liste'
import type { ToastTipi } from '../../shared/pencere/useAlert'
import type { AbutmentTip, AlinmaTipi, Okluzyon, OlcuMalzemesi } from '../olcu'
import type { LabIslemTip } from '../types'

/** A treatment of the patient whose work the laboratory makes. */
export interface LabTedavisi {
  id: number
  disNo: string
  tedaviTurAd: string
  groupTip?: number | null
  /** The tooth carries an implant. */
  implantVarmi: boolean
}

/** A tooth, or a jaw, and the work that will be ordered for it. */
export interface YeniUye {
  disNo: string
  tedaviId: number
  labIslemTipId: number
  ad: string
  tip: LabIslemTip['tip']
}

type Uyari = [metin: string, tip: ToastTipi]
/** Why the work can't be ordered for the chosen teeth. */
export function uyeEngeli(
  uyeler: readonly YeniUye[],
  secilenler: readonly LabTedavisi[],
  islem: LabIslemTip,
): Uyari | null {
  if (!secilenler.length) return ['Lütfen önce diş seçiniz.', 'warning']
  const implantli = secilenler.some((t) => t.implantVarmi)
  if (implantli && islem.implantUstu !== 1)
    return ['Seçili dişlerde implant var. Lütfen implant üstü bir işlem seçiniz.', 'warning']
  if (!implantli && islem.implantUstu === 1)
    return ['Seçili dişlerde implant yok. Lütfen standart bir işlem seçiniz.', 'warning']
  if (uyeler.length && uyeler[0].tip !== islem.tip) return ['Hem plastik hem zirkon aynı ölçüde gönderilemez.', 'error']
  return null
}
/** The members with the work on the chosen teeth; a tooth has each work once. */
export function uyeEkle(
  uyeler: readonly YeniUye[],
  secilenler: readonly LabTedavisi[],
  { id, ad, tip }: LabIslemTip,
): YeniUye[] {
  const sonuc = [...uyeler]
  for (const { disNo, id: tedaviId } of secilenler)
    if (!sonuc.some((u) => u.disNo === disNo && u.labIslemTipId === id))
      sonuc.push({ disNo, tedaviId, labIslemTipId: id, ad, tip })
  return sonuc
}
export const uyeGruplari = (uyeler: readonly YeniUye[]) =>
  [...grupla(uyeler, (u) => u.labIslemTipId)]
    .sort(([a], [b]) => a - b)
    .map(([id, grup]) => ({ id, ad: grup[0].ad, uyeler: grup }))

export interface OlcuFormu {
  renk: string
  alinmaTipi: AlinmaTipi | ''
  okluzyon: Okluzyon | ''
  olcuMalzemesi: OlcuMalzemesi | ''
  abutmentTip: AbutmentTip | ''
  videoVar: 0 | 1 | null
  aciklama: string
}
export const bosForm = (videoVar: OlcuFormu['videoVar'] = null): OlcuFormu => ({
  renk: '',
  alinmaTipi: 'D',
  okluzyon: '',
  olcuMalzemesi: '',
  abutmentTip: '',
  videoVar,
  aciklama: '',
})
/** What is still to be filled in, by the fields' labels. */
export function eksikler(form: OlcuFormu): string[] {
  const analog = form.alinmaTipi === 'A'
  const alanlar: [dolu: unknown, ad: string][] = [
    [form.renk, 'İstenen Renk'],
    [form.alinmaTipi, 'Ölçü Alınma Tipi'],
    [!analog || form.okluzyon, 'Oklüzyon'],
    [!analog || form.olcuMalzemesi, 'Ölçü Malzemesi'],
    [form.abutmentTip, 'Abutment Tipi'],
    [form.videoVar !== null, 'Video'],
    [form.aciklama.trim(), 'Not'],
  ]
  return alanlar.flatMap(([dolu, ad]) => (dolu ? [] : ad))
}
/** The order as it is sent. What was chosen for an analog impression does not go with a digital one. */
export const olcuGovdesi = (form: OlcuFormu, uyeler: readonly YeniUye[]) => ({
  ...form,
  okluzyon: form.alinmaTipi === 'A' ? form.okluzyon : null,
  olcuMalzemesi: form.alinmaTipi === 'A' ? form.olcuMalzemesi : null,
  uyeList: uyeler.map(({ disNo, labIslemTipId, tedaviId }) => ({ disNo, labIslemTipId, tedaviId })),
})
