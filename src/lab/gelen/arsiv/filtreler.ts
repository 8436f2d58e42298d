/*
 * Pairs each outcome in the archive with its label, its colour and the test that an order's
 * `durum` must pass; `Z` lets all of them through.
 */
import { sonMu, type OlcuDurum } from '../../olcu'

/** What the archive shows, by the outcome of the orders. */
export const ARSIV_FILTRELERI = {
  Z: { ad: 'Tüm Ölçüler', renk: '#64748b', uyar: () => true },
  O: { ad: 'Onaylanan', renk: '#15803d', uyar: sonMu },
  R1: { ad: 'RPT Edilen', renk: '#dc2626', uyar: (durum) => durum === 'R1' },
  R2: { ad: 'Düzeltme', renk: '#ea580c', uyar: (durum) => durum === 'R2' },
} as const satisfies Record<string, { ad: string; renk: `#${string}`; uyar: (durum: OlcuDurum) => boolean }>
export type ArsivFiltresi = keyof typeof ARSIV_FILTRELERI
