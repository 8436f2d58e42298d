import { tamSayi } from '../shared/bicim'
import { trSirala } from '../shared/metin'

export const lira = (tutar: number | null | undefined) => (tutar == null ? '—' : `${tamSayi(tutar)}₺`)

/** Of the ascending, the descending and any other column that the unit's lists can be sorted by. */
export const SIRA_ISARETLERI = ['▲', '▼', '↕'] as const

/** A row of a patient list. */
export type HastaSatiri<T> = T & { id: number }
export const hastaSatirlari = <T extends { hastaId: number }>(satirlar: readonly T[]): HastaSatiri<T>[] =>
  satirlar.map((satir) => ({ ...satir, id: satir.hastaId }))

/** The doctors that a list can be filtered by. */
export const hekimler = (satirlar: readonly { hekimId: number | null; hekimAd: string }[]) =>
  [...new Map(satirlar.flatMap((s) => (s.hekimId && s.hekimAd ? [[s.hekimId, s.hekimAd] as const] : [])))]
    .map(([id, ad]) => ({ id, ad }))
    .sort((a, b) => trSirala(a.ad, b.ad))
