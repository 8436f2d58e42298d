/** What a patient said about the clinic. */
export interface HastaGorus {
  id: number
  /** As it is read, and as it sorts. */
  tarih: string
  tarihIso: string
  subeAd: string
  hastaId: number | null
  hastaAd: string
  telefon: string
  hekim: string
  tedaviUcret: number | null
  nps: number | null
  /** Codes with commas between them. */
  memnunSecenekler: string
  gelismeSecenekler: string
  icerik: string
  /** 1 with the patient's consent to commercial messages. */
  ticariOnay: 0 | 1
}
export interface GorusSayilari {
  ortalamaPuan: number | null
  tavsiyeSkoru: number
  cokMemnun: number
  kararsiz: number
  memnunDegil: number
  onayliIleti: number
  onayliIletiOran: number
}
interface GorusOzet extends GorusSayilari {
  toplamGorus: number
  tedaviUcretToplam: number
}
interface SubeGorusu {
  ad: string
  toplam: number
  ortalamaPuan: number | null
}
interface HekimGorusu extends SubeGorusu, GorusSayilari {
  tedaviUcret: number
}
export interface GorusYaniti {
  satirlar: HastaGorus[]
  subeOzet: SubeGorusu[]
  hekimOzet: HekimGorusu[]
  ozet: GorusOzet
}
