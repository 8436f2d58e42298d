import { doktorMu, onBuroMu } from '../../shared/oturum/roller'
import type { DenetimKonusma, DenetimSatir } from '../types'

/** The patient list's text columns, by the kind of note they gather. */
export const NOT_SUTUNLARI = [
  [6, 'akademiTakip'],
  [4, 'denetimNotu'],
  [7, 'marketingTakip'],
  [5, 'subeCevap'],
  [3, 'hekimCevap'],
] as const satisfies [tip: number, alan: keyof DenetimSatir][]
type NotAlani = (typeof NOT_SUTUNLARI)[number][1]

/** What a patient's row in the list tells of the conversations. */
export function konusmaOzeti(
  konusmalar: readonly Pick<DenetimKonusma, 'durum' | 'okumaDate' | 'mesajlar'>[],
): Pick<DenetimSatir, NotAlani | 'acikKonusmaSayisi' | 'okunmamisKonusmaSayisi'> {
  const mesajlar = konusmalar.flatMap((k) => k.mesajlar)
  const metni = (tip: number) => mesajlar.flatMap((m) => (m.noteType === tip ? [m.icerik ?? ''] : [])).join('\n')
  const acik = konusmalar.filter((k) => k.durum !== 'KAPATILDI')
  return {
    ...(Object.fromEntries(NOT_SUTUNLARI.map(([tip, alan]) => [alan, metni(tip)])) as Record<NotAlani, string>),
    acikKonusmaSayisi: acik.length,
    okunmamisKonusmaSayisi: acik.filter((k) => !k.okumaDate).length,
  }
}

/** Whether a role may answer with this kind of note: nobody writes in the other side's name. */
export const cevapTipiUygun = (rol: string, noteType: number | null) =>
  noteType === 3 ? !onBuroMu(rol) : noteType === 5 && !doktorMu(rol)

/** An answer that was begun. */
export interface CevapTaslagi {
  noteType: number
  icerik: string
}
