import { api } from '../../shared/api'
import { sayi, tamSayi } from '../../shared/bicim'
import type { CrmKullanici, CrmSube } from '../types'

export interface PrimBasamak {
  id: number
  altLimit: number
  /** Nothing for a step without an end. */
  ustLimit: number | null
  /** In percent */
  oran: number
  /** The step that the branch's agreements have reached. */
  aktif: boolean
}
/** An agent's bonus at one branch in one month. */
export interface PrimSkalaSube {
  sube: CrmSube
  toplam: number
  oran: number
  prim: number
  sonrakiOran: number | null
  /** What is still missing to the next step; nothing at the last one. */
  sonrakiKalan: number | null
  sonrakiAltLimit: number | null
  skalaList: PrimBasamak[]
}
export interface PrimSkala {
  genelToplam: number
  genelPrim: number
  subeler: PrimSkalaSube[]
}
export interface PrimListeSatir extends PrimSkala {
  sorumlu: CrmKullanici
}
export interface PrimHastaGrubu {
  sorumlu: CrmKullanici
  hastalar: {
    id: number
    ad: string
    soyad: string
    tel: string
    sube: string
    onayTarihi: string | null
    anlasmaToplam: number
  }[]
  toplamAnlasma: number
}

/** How far the branch has come from its step to the next, in whole percent. */
export function basamakYuzdesi({ toplam, sonrakiAltLimit, skalaList }: PrimSkalaSube): number {
  if (!toplam || !sonrakiAltLimit) return 0
  const taban = sayi(skalaList.find((b) => b.aktif)?.altLimit)
  const mesafe = sonrakiAltLimit - taban
  return mesafe <= 0 ? 100 : Math.min(100, Math.round(((toplam - taban) / mesafe) * 100))
}

/** The month and the agent that a ladder belongs to; its steps are written with these, whatever is chosen meanwhile. */
export interface PrimDonemi {
  ay: number
  yil: number
}
export interface SkalaSahibi extends PrimDonemi {
  /** Nobody named: the signed-in user. */
  sorumluId: number | null
}

/** The server may leave out lists that would be empty and amounts that are 0. */
export const skalaYaniti = <S extends PrimSkala>(skala: S): S => ({
  ...skala,
  subeler: (skala.subeler ?? []).map((sube) => ({
    ...sube,
    toplam: sayi(sube.toplam),
    skalaList: (sube.skalaList ?? []).map((basamak) => ({ ...basamak, altLimit: sayi(basamak.altLimit) })),
  })),
})
export async function skalayiOku({ ay, yil, sorumluId }: SkalaSahibi): Promise<PrimSkala> {
  const istek = { ay, yil, sorumluId: sorumluId ?? undefined }
  return skalaYaniti((await api.post<PrimSkala>('/api/crm/prim/skala', istek)).data)
}
export interface SubeBasamagi extends PrimBasamak {
  subeId: number
}
/** The steps as the server has them now. */
export const basamaklariOku = async (sahip: SkalaSahibi): Promise<SubeBasamagi[]> =>
  (await skalayiOku(sahip)).subeler.flatMap(({ sube, skalaList }) => skalaList.map((b) => ({ ...b, subeId: sube.id })))

export const ustSinir = ({ ustLimit }: PrimBasamak) => (ustLimit == null ? '∞' : tamSayi(ustLimit))
