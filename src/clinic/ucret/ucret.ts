/** What a treatment type costs at one branch. */
export interface TedaviUcret {
  id: number
  groupTip: 0 | 1 | 2 | 3 | null
  tedaviTurAd: string
  ucret: number | null
  /** The branch may change it. */
  canEdit: boolean
}

/** The treatment groups in the order of the page's cards. */
export const ucretGruplari = [
  { groupTip: 1, ikon: '🦷', ad: 'İmplant' },
  { groupTip: 3, ikon: '🦴', ad: 'Protez' },
  { groupTip: 0, ikon: '🔬', ad: 'Endodonti' },
  { groupTip: 2, ikon: '😬', ad: 'Ortodonti' },
] as const
