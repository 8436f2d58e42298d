import { ondalik } from '../../shared/bicim'
import { sirala, topla, type Yon } from '../../shared/liste/liste'
import { dilimSkoru, type TempoDilim, type TempoSatir } from '../tempo/tempo'

/** The whole team's day. */
export interface TempoPano {
  /** The figures run up to it. */
  saat: string
  sorumlular: TempoSatir[]
  ekipOrtDkHasta: number
  /** Of the agents alone; a server that lacks it leaves the average of all rows. */
  ekipOrtGorusme?: number
  ekipToplamGorusme: number
  ekipToplamArama: number
  ekipToplamRandevu: number
}

const DILIMLER = ['10-14', '14-16', '16-18']
export const dilimi = (s: TempoSatir, label: string): TempoDilim | undefined =>
  s.dilimler.find((d) => d.label === label)

/** The parts of the day that anybody has, with the team's sums. */
export const panoDilimleri = (satirlar: readonly TempoSatir[]) =>
  DILIMLER.map((label) => ({ label, dilimler: satirlar.flatMap((s) => dilimi(s, label) ?? []) }))
    .filter(({ dilimler }) => dilimler.length)
    .map(({ label, dilimler }) => ({
      label,
      gorusme: topla(dilimler, (d) => d.gorusme),
      arama: topla(dilimler, (d) => d.arama),
    }))

type Isi = '' | 'bos' | 'az' | 'orta' | 'cok'
/** How a part of the day compares with the team's best hour. */
export function isisi(s: TempoSatir, label: string, enYuksek: number): Isi {
  const dilim = dilimi(s, label)
  if (!dilim || !enYuksek) return ''
  const oran = dilimSkoru(s, dilim) / enYuksek
  return oran === 0 ? 'bos' : oran < 0.34 ? 'az' : oran < 0.67 ? 'orta' : 'cok'
}

/** Average minutes per patient, where calls are measured. */
export const ortalamaMetni = (s: TempoSatir) =>
  s.callLoggerYok || !s.konusulanHasta ? '—' : `${s.konusulanHasta}h · ${ondalik(s.ortDkHasta)}`

/** Sorts by a part of the day's notes, by the open queue, or by a figure of the row. */
export function panoSirala(satirlar: readonly TempoSatir[], alan: string, yon: Yon): TempoSatir[] {
  const deger = (s: TempoSatir) => {
    if (alan === 'kuyruk') return s.aranmayanKuyruk + s.donulecekKuyruk
    return DILIMLER.includes(alan) ? (dilimi(s, alan)?.gorusme ?? 0) : s[alan as keyof TempoSatir]
  }
  return sirala(satirlar, deger, yon, { eksik: 'sifir' })
}
