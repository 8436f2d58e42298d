import type { TedaviTipi, PlanlananOdeme, PlanlananOdemeDurum } from '../types'

/** How the server words an instalment's state on the collections board. */
export const tahsilatDurumAd: Record<PlanlananOdemeDurum, string> = {
  0: 'Alındı',
  1: 'Bekleniyor',
  2: 'Fail',
  3: 'Gecikmiş',
  4: 'Aksiyon Gerekli',
  5: 'Devredildi',
  6: 'Draft',
  7: 'Ertelendi',
  8: 'Kısmen',
}

/** The doctor filter's value for patients without a doctor. */
export const HEKIMSIZ = '__bos__'

/** An instalment line as the board's lists and its detail carry it. */
export interface TahsilatSatiri extends Omit<PlanlananOdeme, 'gercekDurum'> {
  hastaId: number
  durum: PlanlananOdemeDurum
  durumAd: string
  /** 1 while the patient's answer is waited for. */
  cevapBekliyor: number
}

/** A doctor's part of a list; an empty name counts the patients without a doctor. */
export interface HekimAdedi {
  ad: string | null
  count: number
}

/** What a branch's locks and its target say; a merged view of several branches has no locks. */
export interface SubeTahsilatDurumu {
  /** 1 while the branch's secretaries may edit the plans of the month's list. */
  editUnlocked: number
  romHedefToplam: number
  /** 1 once a manager has fixed the target. */
  romHedefOnayli: number
  romHedefTarih: string | null
  romHedefByAd: string | null
  /** 1 when the branch works with completion promises. */
  bitimPlanAktif?: number
  /** 0 while the doctors' promises are locked. */
  bitimGirisAcik?: number
  /** In a merged view, the names of the branches that didn't answer: their figures are missing in the sums. */
  eksikSubeler?: string[]
}

/** One patient of the month's list, or one of the debtors outside it. */
export interface BorcluHasta {
  hastaId: number
  adSoyad: string
  telefon: string
  hekimAd: string | null
  sorumluAd: string | null
  subeId: number
  subeAd: string
  ortodontiVarMi: boolean
  toplamTedavi: number
  odenenToplam: number
  kalanBorc: number
  planOnayTarih: string | null
  /** Money that reached the account this month. */
  buAyTahsilat: number
  /** This month's online payments that the provider still holds. */
  buAyBlokede: number
  /** Nothing until a manager has fixed the target. */
  romHedef: number | null
  /** Still to be collected: this month's and overdue, of later months, overdue alone, the whole plan. */
  buAyPlanliKalan: number
  sonrakiPlanliKalan: number
  gecmisVadeliKalan: number
  tumPlanlanmisKalan: number
  buAySatirlar: TahsilatSatiri[]
  /** How often, and for how many days, the patient's open lines were put off. */
  kronikRollover: number
  kronikSurukleneGun: number
  tedaviSureciDurumu: 0 | 1 | null
  implantOzet: string | null
  labOzet: string | null
}

/** The month's debtors of one branch. */
export interface TahsilatListesi extends SubeTahsilatDurumu {
  subeId: number | null
  subeAd: string
  donemAy: number
  donemYil: number
  /** 1 when the month's list was made. */
  listeOlusturuldu: number
  /** Of any month: until its first list, a branch may clear away what was planned before. */
  hicListeYok?: boolean
  snapshotKayitSayisi: number
  ayBasiAktifBorc: number
  /** The month's collections from the listed patients, orthodontics excluded, and what the provider still holds. */
  buAyOdenen: number
  buAyBlokede: number
  hastalar: BorcluHasta[]
  hekimListesi: HekimAdedi[]
}

/** The month in figures, as the server sends it with the summary and with the calendar. */
export interface TahsilatOzet {
  kalanBorcToplam: number
  kalanBorcOrtoHaric: number
  aylikBekleyenPlan: number
  aylikSonrakiPlan: number
  aylikOdenenToplam: number
  aylikBlokede?: number
  aylikErtelenenOut: number
  aylikFailOut: number
  hastaAdet: number
  buAyHastaAdet: number
  ayBasiAktifBorc: number
  ayBasiOrtoBorc: number
  subeAktifBorc: number
  subeAktifBorcOrto: number
  romHedefToplam: number
  romHedefOnayli: number
  /** Listed patients whose approved plan was pulled back during the month; missing in a merged view. */
  kesinDonenAdet?: number
  kesinDonenAyBasiBorc?: number
  kesinDonenHedef?: number
  kesinDonenTahsilat?: number
}

/** The debtors who would be frozen into the month's list now. */
export interface BorcluOnizleme {
  items: {
    hastaId: number
    hastaAd: string
    telefon: string
    protokolNo: number
    ortoVar: boolean
    kalanBorc: number
    toplamTedavi: number
  }[]
  hastaSayisi: number
  toplamBorc: number
  toplamTedavi: number
  ortoSayisi: number
}

/** One change of an instalment line. */
export interface PlanlananOdemeGecmis {
  id: number
  alan: 'tarih' | 'miktar' | 'odemeTipi' | 'durum' | 'rollover' | 'create' | 'delete'
  eskiDeger: string | null
  yeniDeger: string | null
  createdByAd: string
  createDate: string
  aciklama: string
}

/** A patient's plan as the board works on it. */
export interface TahsilatHastaDetay {
  hastaId: number
  hastaAdSoyad: string
  protokolNo: number
  telefon: string
  toplamAnlasma: number
  odenenToplam: number
  kalanBorc: number
  /** The line that was asked for. */
  aktifDetay: TahsilatSatiri | null
  /** All the others. */
  gecmisDetayList: TahsilatSatiri[]
  historyList: PlanlananOdemeGecmis[]
}

export interface MuzakereNot {
  id: number
  icerik: string
  createdByAd: string
  createDate: string
}

/** An instalment line in the calendar, where it goes by `detayId`. */
export interface TakvimSatiri {
  detayId: number
  hastaId: number
  hastaAd: string
  telefon: string
  protokolNo: number
  /** The day it is active on, and its first one. */
  tarih: string
  orijinalTarih: string | null
  ayBasiBaseTarih: string | null
  miktar: number
  odenenMiktar: number
  ertelenenAyni: number
  ertelenenSonraki: number
  kalan: number
  durum: PlanlananOdemeDurum
  durumAd: string
  rolloverSayisi: number
  odemeTipi: PlanlananOdeme['odemeTipi']
  odemeler: { odemeId: number; miktar: number; odemeTarihi: string; odemeTurAd: string }[]
  /** Named when several branches are merged. */
  subeAd?: string
}

/** A payment on the day it reached the account. */
export interface TakvimTahsilat {
  odemeId: number
  hastaId: number
  hastaAd: string
  telefon: string
  toplam: number
  odemeTurAd: string
  tedaviTip: TedaviTipi
  /** It counts for the month's programme. */
  rom: boolean
  linkedDetayId: number | null
  planTarih: string | null
  odemeTarihi: string
  subeAd?: string
}

export interface TahsilatTakvimGun {
  gun: number
  tarih: string
  /** 1 Monday to 7 Sunday. */
  haftaGun: number
  orijinalPlan: number
  planToplam: number
  odenenToplam: number
  romOdenenToplam: number
  romDisiOdenenToplam: number
  ertelemeIn: number
  ertelenenOut: number
  failOut: number
  bekleniyor: number
  yeniHastaPlanToplam: number
  satirSayisi: number
  ertelenenSatirSayisi: number
  yeniHastaSayi: number
  /** First planned for this day; postponed into it. */
  planSatirlar: TakvimSatiri[]
  eklenenSatirlar: TakvimSatiri[]
  ertelendiSatirlar: TakvimSatiri[]
  failSatirlar: TakvimSatiri[]
  bekleniyorSatirlar: TakvimSatiri[]
  satirlar: TakvimSatiri[]
  tahsilatlar: TakvimTahsilat[]
}

/** The month of one branch, day by day. */
export interface TahsilatTakvim extends TahsilatOzet, SubeTahsilatDurumu {
  romHedefToplam: number
  romHedefOnayli: number
  subeId: number | null
  subeAd: string
  donemAy: number
  donemYil: number
  /** 1 when the month's list was not made. */
  snapshotYok: number
  aylikPlanToplam: number
  aylikErtelemeIn: number
  gunler: TahsilatTakvimGun[]
  hekimListesi: HekimAdedi[]
  /** By patient id. */
  hastaTaksitMap: Record<
    string,
    {
      sonPlanOnayTarih: string | null
      taksitler: { tarih: string; miktar: number; durum: PlanlananOdemeDurum; durumAd: string }[]
    }
  >
}

/** A line of a patient outside the month's list, on one day of the calendar. */
export type YeniHastaSatiri = Pick<
  TakvimSatiri,
  'detayId' | 'hastaId' | 'hastaAd' | 'protokolNo' | 'miktar' | 'odenenMiktar' | 'odemeTipi' | 'durum' | 'durumAd'
>

/** Lines of earlier months that are still open in this one. */
export interface AyBasiOnizleme {
  satirlar: (Pick<
    TakvimSatiri,
    | 'detayId'
    | 'hastaAd'
    | 'telefon'
    | 'orijinalTarih'
    | 'tarih'
    | 'miktar'
    | 'kalan'
    | 'durum'
    | 'durumAd'
    | 'rolloverSayisi'
  > & {
    /** 1 when the line was corrected already. */
    onayliMi: number
  })[]
  toplamHastaSayisi: number
  toplamKalanBorc: number
}

/** The figures of the summary bars that open a list of patients. */
export type TahsilatChip = 'AYBASI' | 'AKTIF' | 'ROMHEDEF' | 'ROMTAHSILAT' | 'KESINDONEN' | 'YENIBORC' | 'YENITAHSILAT'

export interface ChipHasta {
  hastaId: number
  hastaAd: string
  protokolNo: number
  telefon: string
  miktar: number
  /** What the provider still holds. */
  blokede: number
  sonPlanOnayTarih: string | null
  createDate: string | null
  subeAd?: string
}

/** How far a load has come: branches that have answered, of those asked (`progress`). */
export interface Ilerleme {
  aktif: boolean
  done: number
  total: number
}
/** A patient's plan is wanted, perhaps because of one of its lines (`open-detay`). */
export interface DetayIstegi {
  hastaId: number
  detayId?: number | null
}
