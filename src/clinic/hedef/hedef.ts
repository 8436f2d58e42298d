import { para, sayi, tamSayi, yuvarla } from '../../shared/bicim'

/** "Yüksek" and "İdeal" are good; every other word is the low level. */
export type HedefSeviye = string

/** A branch's attainment of its targets in a period. Amounts are lira; any field may be missing. */
export interface HedefAnlik {
  /** Treatment that was planned for patients. */
  iceriGirenMiktar?: number
  beklenenIceriGiren?: number
  iceriGirenOran?: number
  iceriGirenDurum?: HedefSeviye
  iceriGirenHasta?: number
  anlasmaMiktar?: number
  beklenenAnlasmaHedef?: number
  anlasmaOran?: number
  anlasmaDurum?: HedefSeviye
  /** What reached the account, net of the bank's commission. */
  ciroMiktar?: number
  ciroKesinti?: number
  /** Card payments that the provider still holds; they are not part of the turnover. */
  ciroBlokede?: number
  ciroBlokedeAdet?: number
  beklenenCiroHedef?: number
  ciroOran?: number
  ciroDurum?: HedefSeviye
  yeniAnlasilanCiroMiktar?: number
  yeniCiroKesinti?: number
  yeniCiroBlokede?: number
  beklenenAnlasmaOranli?: number
  /** In percent, unlike its neighbours. */
  anlasmaCiroOran?: number
  anlasmaCiroDurum?: HedefSeviye
  eskiAnlasmaCiroMiktar?: number
  eskiCiroKesinti?: number
  eskiCiroBlokede?: number
  beklenenRomTahsilat?: number
  romCiroOran?: number
  romCiroDurum?: HedefSeviye
  /** In percent. */
  kabulOran?: number
  kabulDurum?: HedefSeviye
  /** In percent. */
  eskiTahsilatOran?: number
  eskiTahsilatDurum?: HedefSeviye
  /** In percent. */
  yeniTahsilatOran?: number
  yeniTahsilatDurum?: HedefSeviye
  aktifBorcOran?: number
  aktifBorcDurum?: HedefSeviye
  muayeneEdilenHasta?: number
  kesinlesmemisMiktar?: number
  netAnlasmaMiktar?: number
  tedaviBaslmayanHastaMiktar?: number
  subeHastaToplamBorc?: number
  subeHastaToplamBorcOrto?: number
  eskiAktifBorc?: number
  takilanImplantAdet?: number
  baglananImplantAdet?: number
  iceriGirenHedef?: number
  anlasmaHedef?: number
  romTahsilatHedef?: number
  ciroHedef?: number
}

/** How far a target was reached, in percent, as the cards and rows show it. */
export interface Oran {
  yuzde: string
  /** The filled part of a bar. */
  genislik: number
  /** Only when the target was reached: by how much it was passed. */
  asim?: string
}
/** Some ratios arrive as a part of 1, others in percent. */
export function oranOku(deger: number | undefined, birim: 'kesir' | 'yuzde' = 'kesir'): Oran {
  const p = Number(deger ?? NaN) * (birim === 'kesir' ? 100 : 1)
  if (!Number.isFinite(p)) return { yuzde: '0', genislik: 0 }
  return {
    yuzde: String(yuvarla(p)),
    genislik: yuvarla(Math.min(100, Math.max(0, p))),
    ...(p >= 100 && { asim: tamSayi(yuvarla(p) - 100) }),
  }
}

/** A level colours everything that tells of its figure. */
export const seviyeRenk = (seviye: HedefSeviye | undefined) =>
  seviye === 'Yüksek' ? 'success' : seviye === 'İdeal' ? 'info' : 'error'

/** What a turnover leaves out; nothing when neither part is known. */
export function netMetni(kesinti: number | undefined, blokede: number | undefined, adet?: number): string {
  const parcalar = [
    kesinti != null && `kesinti ${para(kesinti)}`,
    sayi(blokede) > 0 && `🔒 blokede ${para(blokede)}${adet ? ` (${adet})` : ''}`,
  ].filter(Boolean)
  return parcalar.length ? `net · ${parcalar.join(' · ')}` : ''
}
