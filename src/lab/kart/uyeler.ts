import type { UyeDurum } from '../olcu'
import type { OlcuUye } from '../types'

/** The clinic's verdict on a member, as the card shows it; without one the member is active. */
export const UYE_DURUMLARI = { A: 'Aktif', O: 'Onaylı', R: 'RPT' } as const satisfies Record<UyeDurum, string>
export const uyeDurumAd = (durum: UyeDurum | '') => (durum ? UYE_DURUMLARI[durum] : '')
export const uyeIsareti = (durum: UyeDurum | '') => ({ O: '✓', R: 'R', A: '', '': '' })[durum]
export const uyeTonu = (durum: UyeDurum | '') =>
  ({ O: 'badge-success', R: 'badge-error', A: 'badge-info', '': 'badge-info' })[durum || '']

export const sutDisiMi = ({ disNo }: Pick<OlcuUye, 'disNo'>) => Number(disNo) >= 51 && Number(disNo) <= 85
