import { htbMi, type RolAdi } from '../../shared/oturum/roller'
import { bekleyenAd, isYapar, labYoneticisiMi, type OlcuDurum, type OlcuOncelik } from '../olcu'

interface SekmeKaydi {
  ad: string
  baslik: string
  renk: `#${string}`
}
/** The work list's tabs, in their order. All but the first list the orders that wait for the stage of their code. */
const SEKMELER = {
  TUMLAB: { ad: 'Tümü', baslik: 'Labdaki Tüm Aktif Ölçüler', renk: '#0ea5e9' },
  B: { ad: 'İş Kabul', baslik: 'İş Kabul Bekleyen', renk: '#94a3b8' },
  C: { ad: 'Freze', baslik: 'Alçı/Freze Bekleyen', renk: '#0ea5e9' },
  FR: { ad: 'Tarama', baslik: 'Tarama Bekleyen', renk: '#8b5cf6' },
  D: { ad: 'Tasarım', baslik: 'Tasarım Bekleyen', renk: '#06b6d4' },
  E: { ad: 'Kazıma', baslik: 'Kazıma Bekleyen', renk: '#3b82f6' },
  PR: { ad: 'Printer K.', baslik: 'Printer Kazıma', renk: '#ec4899' },
  E1: { ad: 'Fırın', baslik: 'Fırın Bekleyen', renk: '#f59e0b' },
  M: { ad: 'Tepim', baslik: 'Porselen Tepim', renk: '#f97316' },
  N1: { ad: 'Glaze', baslik: 'Glaze/Makyaj', renk: '#d946ef' },
  KK: { ad: 'Kalite', baslik: 'Kalite Kontrol', renk: '#6366f1' },
  N: { ad: 'Kargo', baslik: 'Kargo Bekleyen', renk: '#a855f7' },
  F: { ad: 'Teslim', baslik: 'Şube Teslim Bekleyen', renk: '#22c55e' },
  G: { ad: 'Hekim Değ.', baslik: 'Hekim Değerlendirme', renk: '#16a34a' },
} as const satisfies Record<string, SekmeKaydi>
export type SekmeKodu = keyof typeof SEKMELER
const HEPSI = Object.keys(SEKMELER) as SekmeKodu[]

/** What the laboratory has in hand: quality control is counted by itself, and F and G have left the house. */
export const LABDAKILER = ['B', 'C', 'FR', 'D', 'E', 'PR', 'E1', 'M', 'N1', 'N'] as const satisfies readonly OlcuDurum[]
export const sekmede = (sekme: SekmeKodu, durum: OlcuDurum) =>
  sekme === 'TUMLAB' ? (LABDAKILER as readonly string[]).includes(durum) : durum === sekme

const ROL_SEKMELERI: { [R in RolAdi]?: { sekmeler: readonly SekmeKodu[]; ilk: SekmeKodu } } = {
  ROLE_LABISKABUL: { sekmeler: HEPSI, ilk: 'B' },
  ROLE_LABFREZE: { sekmeler: ['C'], ilk: 'C' },
  ROLE_LABTARAMA: { sekmeler: ['FR'], ilk: 'FR' },
  ROLE_LABTASARIM: { sekmeler: ['D'], ilk: 'D' },
  ROLE_LABKAZIMA: { sekmeler: ['E', 'PR', 'E1'], ilk: 'E' },
  ROLE_LABPKAZIMA: { sekmeler: ['PR', 'KK'], ilk: 'PR' },
  ROLE_LABESTETIK: { sekmeler: ['E1', 'M', 'N1'], ilk: 'M' },
  ROLE_LABGLAZE: { sekmeler: ['E1', 'M', 'N1'], ilk: 'N1' },
  ROLE_LABKARGO: { sekmeler: ['KK', 'N', 'F'], ilk: 'N' },
  ROLE_LABMANAGER: { sekmeler: HEPSI, ilk: 'B' },
  ROLE_LABADMIN: { sekmeler: HEPSI, ilk: 'B' },
  ROLE_LABKALITE: { sekmeler: HEPSI, ilk: 'KK' },
}
/** The tabs that a role works in, and the one that the screen opens on. */
export const rolSekmeleri = (rol: string) =>
  ROL_SEKMELERI[rol as RolAdi] ?? { sekmeler: htbMi(rol) ? HEPSI : [], ilk: 'TUMLAB' as const }

/** The follow-up unit waits for the clinic's verdict, not for the laboratory. */
export const sekmeBilgisi = (kod: SekmeKodu, rol: string): SekmeKaydi =>
  kod === 'G' && htbMi(rol)
    ? {
        ...SEKMELER.G,
        ad: 'Klinikte Bekleyen',
        baslik: 'Klinikte Bekleyen — lab teslim etti, hekim değerlendirmesi yapılmadı',
      }
    : SEKMELER[kod]

/** Stages as the badges of the lists name them. */
const KISA_ADLAR: Partial<Record<string, string>> = {
  A: 'Ölçü A.',
  B: 'İş K. B.',
  C: 'Freze B.',
  C1: 'Riskli',
  FR: 'Tarama B.',
  D: 'Tas. B.',
  E: 'Kaz. B.',
  PR: 'Printer K.',
  E1: 'Fırın B.',
  M: 'Tepim',
  N1: 'Glaze',
  KK: 'KK',
  N: 'Kargo B.',
  F: 'Şube T.',
  G: 'Hekim D.',
  O: 'Onaylı',
  R1: 'RPT',
  R2: 'Düz.',
} satisfies Partial<Record<OlcuDurum, string>>

export const asamaAd = (kod: string, rol = '') => {
  if (kod === 'G' && htbMi(rol)) return 'Klinikte Bekleyen'
  return KISA_ADLAR[kod] ? bekleyenAd(kod) : kod || '—'
}
export const asamaKisa = (kod: string, rol = '') =>
  kod === 'G' && htbMi(rol) ? 'Klinikte B.' : (KISA_ADLAR[kod] ?? (kod || '—'))
export const asamaRenk = (kod: string) =>
  kod in SEKMELER && kod !== 'TUMLAB' ? SEKMELER[kod as SekmeKodu].renk : '#64748b'

/** Who sees a column, and who may change what stands in it. */
const gorur =
  (...roller: RolAdi[]) =>
  (rol: string) =>
    htbMi(rol) || labYoneticisiMi(rol) || (roller as string[]).includes(rol)
export const asamaGorur = gorur('ROLE_LABISKABUL', 'ROLE_LABKALITE')
export const renkGorur = gorur(
  'ROLE_LABKAZIMA',
  'ROLE_LABESTETIK',
  'ROLE_LABGLAZE',
  'ROLE_LABKARGO',
  'ROLE_LABPKAZIMA',
  'ROLE_LABKALITE',
)
export const borcGorur = (rol: string) => htbMi(rol) || rol.startsWith('ROLE_LAB')
export const ucretGorur = gorur()
export const takildiGorur = (rol: string) => labYoneticisiMi(rol) || rol === 'ROLE_LABKALITE'

/** The work list has priority colours of its own; the risky mark counts like the priority. */
const ONCELIK_RENKLERI: Record<OlcuOncelik, `#${string}`> = {
  AC: '#1d4ed8',
  CAC: '#c81e1e',
  R: '#facc15',
  BE: '#6d28d9',
  DB: '#0e7490',
}
export const listeOncelikRenk = (kod: string): `#${string}` => ONCELIK_RENKLERI[kod as OlcuOncelik] ?? '#64748b'

export type CubukTuru = 'asama' | 'degerlendirme' | 'tumu'
/** What a role can do at once with several orders of a tab; where there is nothing, none can be ticked. */
export function cubukTuru(sekme: SekmeKodu, rol: string): CubukTuru | null {
  if (sekme === 'E1' || sekme === 'N' || sekme === 'KK') return isYapar(rol, { durum: sekme }) ? 'asama' : null
  if (!labYoneticisiMi(rol)) return null
  return sekme === 'G' ? 'degerlendirme' : sekme === 'TUMLAB' ? 'tumu' : null
}
