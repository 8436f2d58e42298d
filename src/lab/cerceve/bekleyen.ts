import { sutunToplamlari } from '../../shared/liste/liste'
import type { OlcuDurum } from '../olcu'
import type { OlcuOzetSatiri } from '../types'

/** The stages whose work lies with the laboratory or is on its way out, in the panel's order. */
const BEKLEYENLER: Partial<Record<OlcuDurum, string>> = {
  B: 'İş Kabul Bekleyen',
  C: 'Alçı/Freze Bekleyen',
  FR: 'Tarama Bekleyen',
  D: 'Tasarım Bekleyen',
  E: 'Kazıma Bekleyen',
  PR: 'Printer Bekleyen',
  E1: 'Fırın Bekleyen',
  M: 'Tepim Bekleyen',
  N1: 'Glaze Bekleyen',
  KK: 'Kalite K. Bekleyen',
  N: 'Kargo Bekleyen',
  F: 'Şube Teslim Bekleyen',
}

export const bekleyenler = (ozet: readonly OlcuOzetSatiri[]) =>
  Object.entries(BEKLEYENLER).flatMap(([kod, ad]) => {
    const satir = ozet.find(({ durum }) => durum === kod)
    return satir ? [{ ...satir, ad }] : []
  })
export type BekleyenSatiri = ReturnType<typeof bekleyenler>[number]

export const bekleyenToplami = (satirlar: readonly BekleyenSatiri[]) =>
  sutunToplamlari(satirlar, ['olcuSayisi', 'uyeSayisi', 'alarmUyeSayisi'])

/** How full the laboratory is, by the members that wait. */
export const doluluk = (uyeSayisi: number) => (uyeSayisi >= 1000 ? 'error' : uyeSayisi >= 500 ? 'warning' : 'success')
