import { acikAsama } from './asama'
import type { Olcu, OlcuUye } from './types'

/**
 * One alphabet serves two things: an order's `durum` is the stage it waits for, a stage row's `durum` the work that was
 * done. The laboratory words the two apart, and the clinic has words of its own.
 */
export const ASAMALAR = {
  A: { bekleyen: 'Ölçü Alındı', is: 'Klinikte Alındı', klinik: 'Kargo Aşamasında' },
  B: { bekleyen: 'İş Kabul Bekliyor', is: 'Şube Kargo', klinik: 'İş Kabul Aşamasında' },
  C: { bekleyen: 'Alçı/Freze Bekliyor', is: 'İş Kabul', klinik: 'Alçı Freze Aşamasında' },
  C1: { bekleyen: 'Riskli', is: 'Riskli', klinik: 'Riskli Bulundu' },
  C2: { is: 'Riskli Devam', klinik: 'Riskli Devam' },
  FR: { bekleyen: 'Tarama Bekliyor', is: 'Freze', klinik: 'Freze Aşamasında' },
  D: { bekleyen: 'Tasarım Bekliyor', is: 'Tarama', klinik: 'Tasarım Aşamasında' },
  E: { bekleyen: 'Kazıma Bekliyor', is: 'Tasarım', klinik: 'Kazıma Aşamasında' },
  PR: { bekleyen: 'Printer Kazıma', is: 'Plastik Kazıma', klinik: 'Printer Kazıma' },
  E1: { bekleyen: 'Fırın Bekliyor', is: 'Bitim Kazıma', klinik: 'Fırın Aşamasında' },
  M: { bekleyen: 'Porselen Tepim', is: 'Fırın', klinik: 'Estetik Aşamasında' },
  N1: { bekleyen: 'Glaze/Makyaj', is: 'Glaze', klinik: 'Glaze/Makyaj Aşamasında' },
  KK: { bekleyen: 'Kalite Kontrol', is: 'Kalite' },
  N: { bekleyen: 'Kargo Bekliyor', is: 'Estetik', klinik: 'Lab Kargo Aşamasında' },
  F: { bekleyen: 'Şube Teslim Bekliyor', is: 'Lab Kargo', klinik: 'Klinik Teslim Aşamasında' },
  G: { bekleyen: 'Hekim Değ. Bekliyor', is: 'Klinik Teslim', klinik: 'Hekim Değerlendirme' },
  O: { bekleyen: 'Onaylandı', is: 'Onaylandı', klinik: 'Onaylandı' },
  R1: { bekleyen: 'RPT', is: 'RPT', klinik: 'RPT Edildi' },
  R2: { bekleyen: 'Düzeltme', is: 'Düzeltme', klinik: 'Düzeltme' },
  H: { klinik: 'Reddedildi' },
  R: { klinik: 'RPT' },
} as const satisfies Record<string, { bekleyen?: string; is?: string; klinik?: string }>
export type OlcuDurum = keyof typeof ASAMALAR

type AsamaAdlari = { bekleyen?: string; is?: string; klinik?: string }
const adlar = (kod: string | null | undefined): AsamaAdlari =>
  (ASAMALAR as Record<string, AsamaAdlari>)[kod ?? ''] ?? {}

/** The stage that an order waits for. */
export const bekleyenAd = (kod: string | null | undefined) => adlar(kod).bekleyen ?? adlar(kod).is ?? kod ?? ''
/** The work that a stage row records. */
export const isAdi = (kod: string | null | undefined) => adlar(kod).is ?? kod ?? ''
/** An order's stage in the clinic's words; `ad` is the server's, where the clinic has none. */
export const klinikAsamaAd = (kod: string | null | undefined, ad?: string | null) =>
  adlar(kod).klinik ?? (ad || kod || '')
/** Told where something was decided on an order that has gone on since; `ad` names its stage. */
export const asamasiGecti = (ad = '') => `Ölçü bu arada başka bir aşamaya geçti${ad && `: ${ad}`}.`

/** The stages that an order can be set to wait for, in the order in which they are offered. */
// prettier-ignore
export const BEKLENENLER = [
  'A', 'B', 'C', 'C1', 'FR', 'D', 'E', 'PR', 'E1', 'M', 'N1', 'KK', 'N', 'F', 'G', 'O', 'R1', 'R2',
] as const satisfies OlcuDurum[]
/** The works that a stage row can record, in the order in which they are offered. */
// prettier-ignore
export const ISLER = [
  'A', 'B', 'C', 'C1', 'C2', 'FR', 'D', 'E', 'E1', 'PR', 'M', 'N', 'N1', 'KK', 'F', 'G', 'O', 'R1', 'R2',
] as const satisfies OlcuDurum[]

/** The clinic has decided: nothing can be started, finished or edited any more. */
export const sonMu = (durum: string) => durum === 'O' || durum === 'R1' || durum === 'R2'
/** The work has come back to the clinic, so that it can be fitted to the patient. */
export const klinikteMi = (durum: string) => durum === 'G' || sonMu(durum)

/**
 * The work can be fitted to the patient: it has come back, and not all of it was refused. What is marked as fitted can be
 * unmarked. Some lists come without the members.
 */
export function takilirMi(olcu: { durum: string; takildi?: boolean; uyeList?: readonly Pick<OlcuUye, 'durum'>[] }) {
  const { durum, takildi, uyeList } = olcu
  const kabul = (uye: string) => (durum === 'G' || durum === 'O' ? uye !== 'R' : uye === 'O')
  return Boolean(takildi) || (klinikteMi(durum) && (!uyeList || uyeList.some((uye) => kabul(uye.durum))))
}
/** All of it was refused: what is made instead is an order of its own. */
export const takilmazMi = (olcu: Parameters<typeof takilirMi>[0]) => klinikteMi(olcu.durum) && !takilirMi(olcu)

interface SonrakiAsama {
  kod: OlcuDurum
  ad: string
}
const sonraki = (kod: OlcuDurum, ad: string): SonrakiAsama => ({ kod, ad })
const TARAMA = sonraki('FR', 'Tarama')
const TEPIM = sonraki('M', 'Porselen Tepim')
const GLAZE = sonraki('N1', 'Glaze/Makyaj/Bitim')
const KALITE = sonraki('KK', 'Kalite Kontrol')
const KARGO = sonraki('N', 'Kargo')

/** Where the laboratory may send an order on to, by the stage that it waits for. Stages without a row can't be started. */
export const SONRAKI_ASAMALAR: Partial<Record<OlcuDurum, SonrakiAsama[]>> = {
  B: [
    sonraki('C', 'Alçı/Freze'),
    TARAMA,
    sonraki('D', 'Tasarım'),
    sonraki('E', 'Kazıma'),
    sonraki('PR', 'Printer Kazıma'),
    TEPIM,
    GLAZE,
    KALITE,
  ],
  C: [TARAMA, TEPIM, GLAZE, KALITE],
  FR: [sonraki('D', 'Tasarım')],
  D: [sonraki('E', 'Kazıma'), sonraki('PR', 'Printer Kazıma (REÇİNE)'), KARGO],
  E: [sonraki('E1', 'Fırın'), KALITE],
  PR: [KALITE],
  E1: [TEPIM, GLAZE],
  M: [GLAZE],
  N1: [KALITE],
  KK: [KARGO],
  N: [sonraki('F', 'Lab Kargoladı')],
}

/** An order that waits for `yeni` has the work of `durum` behind it. */
export const gecildiMi = (durum: OlcuDurum, yeni: OlcuDurum): boolean =>
  klinikteMi(yeni) || !!SONRAKI_ASAMALAR[durum]?.some(({ kod }) => kod === yeni || gecildiMi(kod, yeni))

export const plastikMi = (uye: Pick<OlcuUye, 'islemTipTip' | 'islemTipKategori'>) =>
  uye.islemTipTip === 1 || uye.islemTipKategori === 'Plastik'
export const bitimMi = (uye: Pick<OlcuUye, 'islemTipTip' | 'islemTipKategori'>) =>
  uye.islemTipTip === 2 || uye.islemTipKategori === 'Bitim'
export const pmmaMi = (uye: Pick<OlcuUye, 'islemTipAd'>) => /PMMA|Smile/.test(uye.islemTipAd ?? '')

/** Whose work it is to start and finish the stage that an order waits for. */
export const isYapar = (rol: string, { durum }: Pick<Olcu, 'durum'>) =>
  rol.startsWith('ROLE_LAB') && !sonMu(durum) && (rol !== 'ROLE_LABKALITE' || durum === 'KK')
/** The role may start the stage that the order waits for. */
export const baslatabilir = (rol: string, olcu: Pick<Olcu, 'durum' | 'asamaList'>) =>
  isYapar(rol, olcu) && !acikAsama(olcu.asamaList) && Boolean(SONRAKI_ASAMALAR[olcu.durum])
/** The role may finish the stage that is open. */
export const bitirebilir = (rol: string, olcu: Pick<Olcu, 'durum' | 'asamaList'>) =>
  isYapar(rol, olcu) && Boolean(acikAsama(olcu.asamaList))

/** The two roles that manage the laboratory. */
export const labYoneticisiMi = (rol: string) => rol === 'ROLE_LABMANAGER' || rol === 'ROLE_LABADMIN'

/** Kinds of order, as the laboratory's card names them and, short, in its lists. */
export const OLCU_TIPLERI = [
  { ad: 'Yeni Ölçü', kisa: 'Yeni' },
  { ad: 'RPT', kisa: 'RPT' },
  { ad: 'Düzeltme', kisa: 'Düzeltme' },
  { ad: 'Yeni Ölçü (Risk)', kisa: 'Yeni-Riskli' },
  { ad: 'RPT-Eski (Ücreti Alınmış)', kisa: 'RPT-Ücretli' },
  { ad: 'Düzeltme-Eski (Ücreti Alınmış)', kisa: 'Düz.-Ücretli' },
] as const
export type OlcuTip = 0 | 1 | 2 | 3 | 4 | 5

/** Priorities; an order without one is a normal order. */
export const ONCELIKLER = {
  AC: 'ACİL!',
  CAC: 'ÇOK ACİL!!',
  R: 'RİSKLİ',
  BE: 'BEKLEMEDE',
  DB: 'DİREK BİTİM',
} as const
export type OlcuOncelik = keyof typeof ONCELIKLER
/** The stored priority; the word NORMAL means none. */
export const oncelikKodu = (takipTipi: string | null | undefined) =>
  takipTipi && takipTipi !== 'NORMAL' ? takipTipi : null
export const oncelikAd = (takipTipi: string | null | undefined) => {
  const kod = oncelikKodu(takipTipi)
  return kod ? ((ONCELIKLER as Record<string, string>)[kod] ?? kod) : 'NORMAL'
}

export const ALINMA_TIPLERI = { A: 'Analog', D: 'Dijital' } as const
export type AlinmaTipi = keyof typeof ALINMA_TIPLERI
export const alinmaTipiAd = (kod: string | null | undefined) =>
  (ALINMA_TIPLERI as Record<string, string>)[kod ?? ''] ?? '—'

export const OLCU_MALZEMELERI = { A: 'A Tipi Silikon', B: 'C Tipi Silikon', C: 'Aljinat' } as const
export type OlcuMalzemesi = keyof typeof OLCU_MALZEMELERI

export const OKLUZYONLAR = {
  A: 'Hastanın oklüzyonu mevcut (Mum Isırtıldı)',
  B: 'KAIDE Hastanın oklüzyonu tespit edildi',
  C: 'SİLİKON - MUM',
} as const
export type Okluzyon = keyof typeof OKLUZYONLAR

export const ABUTMENT_TIPLERI = {
  NO: 'ABUTMENT YOK',
  NO2: 'ABUTMENT HASTA AĞZINDA',
  NODIS: 'ABUTMENT DIŞ STOKTA',
  TB: 'TBASE',
  MU: 'MULTI-UNIT',
  MT: 'MULTI-UNIT / MULTI-TBASE',
  SI: 'SİMANTE (KESİK DİŞ)',
  SIAB: 'SİMANTE (ABUTMENT)',
  CS: 'CUSTOM',
} as const
export type AbutmentTip = keyof typeof ABUTMENT_TIPLERI

/** The shades of the 3D-Master guide; OM1 to OM3 are written with the letter O. */
export const RENKLER =
  '1M1 1M2 2L1.5 2L2.5 2M1 2M2 2M3 2R1.5 2R2.5 3L1.5 3L2.5 3M1 3M2 3M3 3R1.5 3R2.5 4L1.5 4L2.5 4M1 4M2 4M3 4R1.5 4R2.5 5M1 5M2 5M3 OM1 OM2 OM3'.split(
    ' ',
  )

/** The clinic's verdict on one member. */
export type UyeDurum = 'A' | 'O' | 'R'

/** The clinic's decision: `ONAY` accepts members, `RPT` asks for a new digital order, `DUZELTME` for a new analog one. */
export type OlcuKarar = 'ONAY' | 'RPT' | 'DUZELTME'
