/*
 * Turns one agent's day into a row of ready cells, each with its text, a second line, the list it
 * opens and, for some, a colour. komutaSatiri first replaces absent figures by 0 and then hands
 * the result to the small cell builders, which calculate without further checks. komutaSirala
 * orders the finished rows by the aktif and hareket worked out there.
 */
import { sayi, yuvarla } from '../../shared/bicim'
import { gelenMeta, gelisToplami, tutar } from './karne'
import type { Hucre } from './hucre'
import type { PerformansGunluk } from './types'

/** How a day went by fixed thresholds; grey where there was nothing to judge. */
export type Bant = 'yesil' | 'sari' | 'kirmizi' | 'gri'
/**
 * Limits belong to the better colour: 85 is green, 84 yellow, 65 still yellow and 64 red.
 */
const kapsamaBandi = (yuzde: number): Bant => (yuzde >= 85 ? 'yesil' : yuzde >= 65 ? 'sari' : 'kirmizi')
/**
 * Has no grey, so a day without any call minutes is red.
 */
const ozenBandi = (dk: number): Bant => (dk >= 60 ? 'yesil' : dk >= 45 ? 'sari' : 'kirmizi')
/**
 * For counts where less is better; enCokSari is the last yellow one. With 2, a count of 2 is
 * yellow and 3 is red. Differences can fall below 0, and those are green as well.
 */
const azSayiBandi = (adet: number, enCokSari: number): Bant =>
  adet <= 0 ? 'yesil' : adet <= enCokSari ? 'sari' : 'kirmizi'

interface KomutaHucresi extends Hucre {
  /** The second line names work that was left undone. */
  uyari?: boolean
  /**
   * Left out in columns that aren't judged, which is not the same as 'gri', a judged column with
   * nothing to judge.
   */
  bant?: Bant
}
export interface KomutaSatir {
  sorumluId: number
  sorumluAdSoyad: string
  subeAd: string
  /**
   * Any lead, call, followed-up patient or talk makes the day active.
   */
  aktif: boolean
  /**
   * Leads and calls only, so an active agent can have 0 here, for instance with a single talk and
   * nothing else.
   */
  hareket: number
  /**
   * Incoming leads first, then the columns of SUREC and SONUC in their order; the position is what
   * ties a cell to its column in the tests.
   */
  hucreler: KomutaHucresi[]
}

/** The table's columns between the agent and the notes. */
export const SUREC = ['💬 Cevap Hızı', '🔁 Takip', '🗣️ Kalite', '🔍 Eski Havuz', '✅ Kapanış'] as const
export const SONUC = ['📅 Randevu', '🚶 Geldi', '🦷 Onay'] as const

/**
 * With 85 of 100 called the cell reads %85, notes 15 left over and is green.
 */
function takip(g: PerformansGunluk): KomutaHucresi {
  const eksik = g.takipKuyruk - g.takipAranan
  // An empty queue has no coverage. null keeps it apart from a real 0 percent, which is red, while
  // this becomes a dash in grey.
  const kapsama = g.takipKuyruk > 0 ? yuvarla((g.takipAranan / g.takipKuyruk) * 100) : null
  return {
    sutun: SUREC[1],
    yazi: kapsama == null ? '–' : `%${kapsama}`,
    // More calls than were due is no shortcoming.
    alt: `${g.takipAranan}/${g.takipKuyruk}${eksik > 0 ? ` · ${eksik} aranmadı` : ''}`,
    uyari: eksik > 0,
    bant: kapsama == null ? 'gri' : kapsamaBandi(kapsama),
    kategori: 'ARANMAYAN_TAKIP',
    adet: eksik,
  }
}
function cevapHizi({ cevapBekleyen, cevapZamaninda }: PerformansGunluk): KomutaHucresi {
  // Used only when nobody is waiting: it tells the answers given in time, or that there was
  // nothing to answer.
  const bekleyensiz = cevapZamaninda > 0 ? `${cevapZamaninda} zamanında` : 'bekleyen yok'
  return {
    sutun: SUREC[0],
    yazi: cevapBekleyen ? `${cevapBekleyen} bekliyor` : '✓',
    alt: cevapBekleyen ? `${cevapZamaninda} zamanında · ${cevapBekleyen} geç` : bekleyensiz,
    bant: azSayiBandi(cevapBekleyen, 2),
    kategori: 'CEVAP_BEKLEYEN',
    adet: cevapBekleyen,
  }
}
function kapanis({ gorusmeOlumsuz, olumsuzAramali }: PerformansGunluk): KomutaHucresi {
  // Of 4 negative talks with 1 called, 3 remain and the cell is yellow; with none called it is 4
  // and red. Without negative talks it is grey, as 0 left over would otherwise pass for green.
  const aramasiz = gorusmeOlumsuz - olumsuzAramali
  return {
    sutun: SUREC[4],
    yazi: `${gorusmeOlumsuz} ols.`,
    alt: !gorusmeOlumsuz ? '–' : aramasiz > 0 ? `⚠ ${aramasiz} aramasız` : '✓ hepsi aranmış',
    uyari: aramasiz > 0,
    bant: gorusmeOlumsuz ? azSayiBandi(aramasiz, 3) : 'gri',
    kategori: 'ARAMASIZ_OLUMSUZ',
    adet: aramasiz,
  }
}

/** What a server leaves out counts as 0. */
const SAYILAR = [
  'gelenData',
  'devralinan',
  'tekrarGelen',
  'devirGelen',
  'cevapBekleyen',
  'cevapZamaninda',
  'takipKuyruk',
  'takipAranan',
  'aramaSayisi',
  'aramaDk',
  'konusulanHasta4sn',
  'eskiCagri',
  'eskiHasta',
  'gorusmeHasta',
  'gorusmeOlumsuz',
  'olumsuzAramali',
  'randevuVerilen',
  'randevuYeni',
  'randevuEski',
  'randevuGeldi',
  'randevuGelmedi',
  'randevuBekleniyor',
  'onaylananSayi',
  'onaylananTl',
  'kesinlesmemisSayi',
  'kesinlesmemisTl',
] as const
type Sayilar = Record<(typeof SAYILAR)[number], number>

/**
 * Expects the raw day from the server, in which figures may be absent.
 */
export function komutaSatiri(ham: PerformansGunluk): KomutaSatir {
  // The cleaned figures are spread last so that they win over the raw ones. A figure used in a
  // cell has to be listed in SAYILAR, or its absence would show as undefined or NaN.
  const g = { ...ham, ...(Object.fromEntries(SAYILAR.map((alan) => [alan, sayi(ham[alan])])) as Sayilar) }
  const gelen = gelenMeta(g)
  // Shared by the call quality and old pool cells. Both open the full list of calls, so adet is
  // the number of calls and not the figure written in the cell.
  const aramalar = { kategori: 'ARAMA', adet: g.aramaSayisi } as const
  return {
    sorumluId: g.sorumluId,
    sorumluAdSoyad: g.sorumluAdSoyad,
    subeAd: g.subeAd,
    aktif: gelen + g.aramaSayisi + g.takipAranan + g.gorusmeHasta > 0,
    hareket: gelen + g.aramaSayisi,
    hucreler: [
      {
        sutun: 'Gelen',
        yazi: String(gelen),
        alt: g.devralinan || g.tekrarGelen ? `${g.gelenData}y/${g.devralinan}d` : undefined,
        kategori: 'GELEN_META',
        adet: gelen,
      },
      cevapHizi(g),
      takip(g),
      {
        sutun: SUREC[2],
        yazi: `${g.aramaDk} dk`,
        alt: `🗣 ${g.konusulanHasta4sn} konuşulan`,
        bant: ozenBandi(g.aramaDk),
        ...aramalar,
      },
      { sutun: SUREC[3], yazi: String(g.eskiCagri), alt: `${g.eskiHasta} hasta`, ...aramalar },
      kapanis(g),
      {
        sutun: SONUC[0],
        yazi: String(g.randevuVerilen),
        alt: `${g.randevuYeni}y/${g.randevuEski}e`,
        kategori: 'RANDEVU_VERILEN',
        adet: g.randevuVerilen,
      },
      {
        sutun: SONUC[1],
        yazi: `${g.randevuGeldi} / ${g.randevuGelmedi} / ${g.randevuBekleniyor}`,
        alt: 'geldi/gelmedi/bekleyen',
        kategori: 'RANDEVU_SONUC',
        adet: gelisToplami(g),
      },
      {
        sutun: SONUC[2],
        yazi: tutar(g.onaylananTl),
        alt: `${g.onaylananSayi} kişi${g.kesinlesmemisSayi > 0 ? ` · ${tutar(g.kesinlesmemisTl)} K` : ''}`,
        kategori: 'ONAYLANAN',
        adet: g.onaylananSayi,
      },
    ],
  }
}

/** Who worked comes first, the busiest on top. */
export const komutaSirala = (satirlar: readonly KomutaSatir[]) =>
  [...satirlar].sort((a, b) => Number(b.aktif) - Number(a.aktif) || b.hareket - a.hareket)
