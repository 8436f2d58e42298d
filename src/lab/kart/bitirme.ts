import { farklar } from '../../shared/form/degisiklik'
import { kucukHarf } from '../../shared/metin'
import { anAlani } from '../../shared/tarih'
import { acikAsama } from '../asama'
import { bitimMi, oncelikKodu, plastikMi, pmmaMi, SONRAKI_ASAMALAR, type OlcuDurum } from '../olcu'
import type { ImplantMarka, Olcu, OlcuUye } from '../types'

/** What is told when a stage is finished. Which fields there are follows from the work that was done. */
interface BitisFormu {
  nextDurum: OlcuDurum | ''
  aciklama: string
  tarih: string
  atananTasarimciId: number | null
  takipTipi: string
  modelExist: 0 | 1 | null
  modelNot: string
  kazimaBaslamaTarih: string
  kazimaBitisTarih: string
  kargoNo: string
  /** A brand, or that there is none; empty until one of them is chosen. */
  implant: number | 'yok' | ''
}

/** Final work that is cut back by hand gets a stone model, except on implants. */
const modelGerekir = ({ islemTipAd }: OlcuUye) => {
  const ad = kucukHarf(islemTipAd ?? '')
  return ad.includes('cut-back') && !ad.includes('implant')
}

export function bitisFormu(olcu: Olcu): BitisFormu {
  const acik = acikAsama(olcu.asamaList)
  const sonrakiler = SONRAKI_ASAMALAR[olcu.durum] ?? []
  const simdi = anAlani(new Date())
  const tasarimYonu = olcu.uyeList.some(plastikMi) ? 'PR' : olcu.uyeList.some(bitimMi) ? 'E' : ''
  const tasarim = acik?.durum === 'E'
  return {
    nextDurum: sonrakiler.length === 1 ? sonrakiler[0].kod : tasarim ? tasarimYonu : '',
    aciklama: '',
    tarih: simdi,
    atananTasarimciId: olcu.atananTasarimciId ?? olcu.eskiOlcuTasarimId ?? null,
    takipTipi: oncelikKodu(olcu.takipTipi) ?? '',
    modelExist: olcu.modelExist ?? (olcu.uyeList.some(modelGerekir) ? 1 : 0),
    modelNot: '',
    kazimaBaslamaTarih: anAlani(olcu.kazimaBaslamaTarih ?? acik?.baslamaTarih),
    kazimaBitisTarih: anAlani(olcu.kazimaBitisTarih) || simdi,
    kargoNo: '',
    implant: (tasarim && olcu.implantMarkaId) || '',
  }
}

/** What others change on the order as well. */
const ortakAlanlar = (olcu: Olcu) => ({
  atananTasarimciId: olcu.atananTasarimciId,
  takipTipi: oncelikKodu(olcu.takipTipi) ?? '',
  modelExist: olcu.modelExist,
})
/** The dialog's first form, with what others have changed on the order since. */
export const guncelBitisFormu = (ilk: BitisFormu, ilkOlcu: Olcu, simdi: Olcu): BitisFormu => ({
  ...ilk,
  ...farklar(ortakAlanlar(simdi), ortakAlanlar(ilkOlcu)),
})

/** Why a finished design can't go on to this stage: try-ins are printed, everything else is milled. */
export function tasarimYonHatasi(nextDurum: string, uyeler: readonly OlcuUye[]): string {
  const plastik = uyeler.some(plastikMi)
  if (nextDurum === 'PR' && !plastik)
    return uyeler.some(pmmaMi)
      ? 'PMMA ölçüler Printer Kazımaya gönderilemez.'
      : 'Zirkonyum ölçüler Printer Kazımaya gönderilemez.'
  return nextDurum === 'E' && plastik ? 'Plastik ölçüler normal Kazımaya gönderilemez. Printer Kazıma seçin.' : ''
}

export function bitisHatalari(is: OlcuDurum, form: BitisFormu, uyeler: readonly OlcuUye[]) {
  if (!form.nextDurum) return { nextDurum: 'Sonraki aşamayı seçin' }
  if (is === 'C') return { modelExist: form.modelExist === null && 'Model İsteniyor mu? seçiniz.' }
  if (is !== 'E') return {}
  return {
    implant: form.implant === '' && `Kullanılan İmplant'ı seçin (Implant yoksa "Implant Yok" seçin).`,
    nextDurum: tasarimYonHatasi(form.nextDurum, uyeler),
  }
}

export function bitisGovdesi(is: OlcuDurum, form: BitisFormu) {
  const { nextDurum, modelExist } = form
  const aciklama = form.aciklama.trim()
  const genel = { nextDurum, aciklama: aciklama || null, tarih: form.tarih || null }
  const model = { modelExist, modelNot: (modelExist === 1 && form.modelNot.trim()) || null }
  if (is === 'C')
    return { ...genel, atananTasarimciId: form.atananTasarimciId, takipTipi: form.takipTipi || null, ...model }
  if (is === 'E') return { ...genel, implantMarkaId: typeof form.implant === 'number' ? form.implant : null, ...model }
  if (is === 'E1' || is === 'PR')
    return {
      ...genel,
      kazimaBaslamaTarih: form.kazimaBaslamaTarih || null,
      kazimaBitisTarih: form.kazimaBitisTarih || null,
    }
  if (is === 'F') return { ...genel, aciklama: `Kargo No: ${form.kargoNo.trim()}${aciklama && ` — ${aciklama}`}` }
  return genel
}

/** The note begins with the implant that was chosen; another choice takes the place of the first. */
export function notaImplantYaz(not: string, marka: ImplantMarka | undefined): string {
  const kalan = not.replace(/^[İIiı]mplant:[^—\n]*(?:— ?)?/i, '').trimStart()
  return marka ? [`İmplant: ${marka.ad}`, kalan].filter(Boolean).join(' — ') : kalan
}
