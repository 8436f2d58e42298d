/*
 * Holds the report's views as data and derives from them what a role gets to see. RAPOR_CHIPLERI
 * gives each view its summary cards, the rule its rows must meet and the date it goes by;
 * gorunenChipler picks the chips for a role, and raporSutunlari builds the columns of one view.
 * The order of the keys is the order of the chips, and the order of the array is the order of the
 * columns. Nothing is loaded or stored here: the rules and column texts are functions of one
 * patient's row.
 */
import { telefonGoster } from '../../shared/bicim'
import { hekimTarafiMi, onBuroMu } from '../../shared/oturum/roller'
import { bugun, gunMetni, tarihGoster } from '../../shared/tarih'
import type { RaporHastaSatir } from '../types'
import { crmTakipEtiketi, klinikTakipEtiketi, planEtiketi, tedaviEtiketi } from './raporEtiketleri'
import { planSapmasi, type RaporToplami } from './rapor'

/**
 * The summary figures a view can show; an empty list in a view means none of them.
 */
export type OzetKarti = 'anlasma' | 'onayli' | 'kesinlesmemis' | 'buAy' | 'odenen' | 'borc'
/**
 * Keeps the heading and the value together, so that a column titled Son Onay cannot show the day
 * of another step.
 */
interface ChipTarihi {
  baslik: 'Son Ön Görüşme' | 'Son Onay'
  deger: (satir: RaporHastaSatir) => string | null | undefined
}
/**
 * The empty name is the view of all patients. RAPOR_CHIPLERI is a Record over this type, so a name
 * added here does not compile until it has an entry there.
 */
export type RaporChip =
  | ''
  | 'YENI'
  | 'PLANSIZ'
  | 'ONAYLI'
  | 'KESINLESMEMIS'
  | 'BORCLU'
  | 'TUTARSIZ'
  | 'TEDAVI_BASLAMAMIS'
  | 'TEDAVI_DEVAM'
  | 'TEDAVI_BITEN'
  | 'BASLAYAN_BASLAMAYAN'
  | 'SUREC_KAPATMA'
  | 'PLANSIZ_BORC'
  | 'IMPLANT_ESLESMEDI'
/**
 * A view without a rule takes the rows as the server sends them. TUTARSIZ shows both ways of
 * narrowing at work: it asks for the BORCLU list and keeps the rows for which planSapmasi finds
 * something.
 */
interface ChipTanimi {
  ad: string
  kartlar: readonly OzetKarti[]
  /** What the server is asked for, where it knows no list of this name. */
  istek?: RaporChip
  /** Which of the rows it sends belong here. */
  kural?: (satir: RaporHastaSatir) => boolean
  /** The list is the same whatever the period. */
  donemsiz?: true
  /** Reached from the day's closing only: there is no chip that leads to it. */
  cipsiz?: true
  /**
   * Plain text that nothing here checks against the other fields: where it says that the date
   * filter does not apply, donemsiz has to be set as well.
   */
  ipucu?: string
  /** The day of the patients' last step on the way that the list shows. */
  tarih?: ChipTarihi
}

const SON_ONAY: ChipTarihi = { baslik: 'Son Onay', deger: (s) => s.sonOnayTarihi }
/**
 * The three treatment views differ in name and state alone, so a change here reaches all of them.
 */
const tedavide = (ad: string, durum: RaporHastaSatir['tedaviDurum']): ChipTanimi => ({
  ad,
  kartlar: ['onayli', 'odenen', 'borc'],
  // The approved plan is required too: a patient whose treatment has begun under an unconfirmed
  // plan stays out.
  kural: (s) => s.planDurum === 'ONAYLI' && s.tedaviDurum === durum,
  donemsiz: true,
  ipucu: '⏱ Tedavi durumu sekmelerinde tarih filtresi geçerli değil — onaylı plana sahip tüm hastalar listelenir.',
  tarih: SON_ONAY,
})
/**
 * Leaves out buAy, which ONAYLI alone lists.
 */
const HEPSI = ['anlasma', 'onayli', 'kesinlesmemis', 'odenen', 'borc'] as const

/** The report's views, in the order of their chips. */
export const RAPOR_CHIPLERI: Record<RaporChip, ChipTanimi> = {
  '': { ad: 'Tümü', kartlar: HEPSI },
  YENI: {
    ad: 'Yeni',
    kartlar: HEPSI,
    // Compares the first seven characters, so 2026-06-15 counts as 2026-06: the calendar month,
    // not the last thirty days. Today is read on each call, so the view moves on when the month
    // turns.
    kural: (s) => gunMetni(s.kayitTarihi).slice(0, 7) === bugun().slice(0, 7),
  },
  PLANSIZ: { ad: 'Plansız', kartlar: [], kural: (s) => s.planDurum === 'PLANSIZ' },
  ONAYLI: {
    ad: 'Onaylı',
    kartlar: ['onayli', 'buAy', 'odenen', 'borc'],
    ipucu: 'Tarih filtresi: Plan onaylama tarihi',
    tarih: SON_ONAY,
  },
  KESINLESMEMIS: {
    ad: 'Kesinleşmemiş',
    kartlar: ['kesinlesmemis'],
    ipucu: 'Tarih filtresi: Ön görüşme tarihi',
    tarih: { baslik: 'Son Ön Görüşme', deger: (s) => s.sonOnGorusmeTarihi },
  },
  BORCLU: {
    ad: 'Borçlu',
    kartlar: ['onayli', 'odenen', 'borc'],
    donemsiz: true,
    ipucu: '⏱ Borçlu sekmesinde tarih filtresi geçerli değil — anlık tüm borçlu hastalar listelenir.',
    tarih: SON_ONAY,
  },
  TUTARSIZ: { ad: '⚠ Tutarsız Plan', kartlar: HEPSI, istek: 'BORCLU', kural: (s) => !!planSapmasi(s) },
  TEDAVI_BASLAMAMIS: tedavide('Tedavi Başlamamış', 'BASLAMADI'),
  TEDAVI_DEVAM: tedavide('Tedavi Devam Eden', 'BASLADI'),
  TEDAVI_BITEN: tedavide('Tedavisi Biten', 'BITTI'),
  BASLAYAN_BASLAMAYAN: {
    ad: '🎯 Başlayan/Başlamayan',
    kartlar: [],
    ipucu: 'Onay tarihi aralığındaki onaylı planlı hastalar — şube prim eşiğine göre başlayan / gri ayrımı',
  },
  SUREC_KAPATMA: {
    ad: '🧹 Süreç Kapatma',
    kartlar: ['onayli', 'odenen'],
    donemsiz: true,
    ipucu:
      '🧹 Tedavisi fiilen bitmiş ama sistemde kapanmamış hastalar — borcu yok, ileri randevusu yok, 2 aydır gelmemiş, en az bir dişi yarım. ⚠ işareti: dişlerinden biri "başladı" durumunda, tedavisi sürüyor olabilir. Tarih filtresi geçerli değil.',
    tarih: { baslik: 'Son Onay', deger: (s) => s.sonPlanOnayTarihi ?? s.sonOnayTarihi },
  },
  PLANSIZ_BORC: {
    ad: '🌙 Taksite bağlanmamış borç',
    kartlar: ['onayli', 'odenen', 'borc'],
    donemsiz: true,
    cipsiz: true,
    ipucu: '🌙 Gün sonu kontrolü: borcu olup bir kısmı ya da tamamı için taksiti olmayan hastalar.',
    tarih: SON_ONAY,
  },
  IMPLANT_ESLESMEDI: {
    ad: '🌙 Eşleştirilmemiş implantlar',
    kartlar: [],
    donemsiz: true,
    cipsiz: true,
    ipucu: '🌙 Gün sonu kontrolü: implant işlemi başlayıp stoktan implant eşleştirilmemiş hastalar.',
    tarih: SON_ONAY,
  },
}

/** Doctors work with patients who have a plan; whether the plans fit the debts is the manager's business. */
export const gorunenChipler = (rol: string, secili?: RaporChip) =>
  (Object.keys(RAPOR_CHIPLERI) as RaporChip[]).filter((chip) => {
    // Decided before the role is looked at: such a view shows a chip just while it is the selected
    // one, for whichever role, and loses it once another is chosen.
    if (RAPOR_CHIPLERI[chip].cipsiz) return chip === secili
    // A manager gets 12 chips this way. A role on the doctors' side gets 9, because Tümü, Yeni and
    // the inconsistent plans fall away.
    return chip === 'TUTARSIZ' ? rol === 'ROLE_MUDUR' : !(hekimTarafiMi(rol) && (chip === '' || chip === 'YENI'))
  })

/**
 * A name marks a column's place and not its exact content: planUcreti and odenen are each defined
 * twice below, for two views that exclude each other, so a name occurs once at most in a result.
 */
type SutunAdi =
  | 'no'
  | 'hasta'
  | 'telefon'
  | 'hekim'
  | 'sorumlu'
  | 'plan'
  | 'tedavi'
  | 'planUcreti'
  | 'buAy'
  | 'odenen'
  | 'borc'
  | 'taksit'
  | 'randevu'
  | 'yarimDis'
  | 'bitenDis'
  | 'gelis'
  | 'crm'
  | 'klinik'
  | 'not'
  | 'tarih'
  | 'kayit'
/**
 * chipTarihi is no field of the row: its value depends on the view, through the deger function of
 * that view's date.
 */
export type RaporSirasi = keyof RaporHastaSatir | 'chipTarihi'
/**
 * A column without sira offers no key to sort by, and one without metin has no single plain text,
 * so whoever draws it must handle it by name.
 */
export interface RaporSutunu {
  ad: SutunAdi
  baslik: string
  sira?: RaporSirasi
  /** What the column says of a patient in one plain text. */
  metin?: (satir: RaporHastaSatir) => string | null | undefined
  /** On the screen it stands below the column before it, so that the view fits beside the menu. */
  altta?: boolean
  /** The figure that the column shows and its foot sums up. */
  toplam?: keyof RaporToplami
}
/**
 * tarih and kayit are hidden together, so a kayit that stands below tarih is never left hanging
 * under another column.
 */
const DARDA_GIZLI: readonly SutunAdi[] = ['hekim', 'sorumlu', 'tedavi', 'bitenDis', 'tarih', 'kayit']

/** A view's columns, on a narrow screen fewer. The table, the workbook and the printed page go by them. */
export function raporSutunlari(chip: RaporChip, rol: string, dar = false): RaporSutunu[] {
  const mudur = rol === 'ROLE_MUDUR'
  const onayli = chip === 'ONAYLI'
  const kesinlesmemis = chip === 'KESINLESMEMIS'
  const surec = chip === 'SUREC_KAPATMA'
  // Instalments are for the manager, in the approved view and the three that deal with debts. The
  // flag also moves other columns below their neighbours, to make room for the two it adds.
  const taksitli = mudur && (onayli || ['BORCLU', 'TUTARSIZ', 'PLANSIZ_BORC'].includes(chip))
  const { tarih } = RAPOR_CHIPLERI[chip]
  // Columns that do not apply become false or undefined and keep their place in the order until
  // the filter at the end. For a manager KESINLESMEMIS yields 14 columns; on a narrow screen
  // hekim, sorumlu, tarih and kayit go and 10 remain.
  const sutunlar: (RaporSutunu | false | undefined)[] = [
    { ad: 'no', baslik: '#' },
    { ad: 'hasta', baslik: 'Hasta', sira: 'ad' },
    { ad: 'telefon', baslik: 'Telefon', sira: 'telefon', metin: (s) => telefonGoster(s.telefon) },
    { ad: 'hekim', baslik: 'Hekim', sira: 'hekimAd', metin: (s) => s.hekimAd },
    (mudur || (onBuroMu(rol) && kesinlesmemis)) && {
      ad: 'sorumlu',
      baslik: 'Sorumlu',
      sira: 'sorumluAd',
      // The manager has this column in each view, the front desk among the unconfirmed plans
      // alone.
      metin: (s) => s.sorumluAd,
    },
    { ad: 'plan', baslik: 'Plan', sira: 'planDurum', metin: (s) => planEtiketi(s.planDurum).ad },
    !kesinlesmemis && {
      ad: 'tedavi',
      baslik: 'Tedavi',
      sira: 'tedaviDurum',
      altta: taksitli,
      // It can stand below plan because plan is present in each view and comes directly before it.
      metin: (s) => tedaviEtiketi(s.tedaviDurum).ad,
    },
    onayli && { ad: 'planUcreti', baslik: 'Plan Ücreti', toplam: 'onayliPlanUcret' },
    kesinlesmemis && { ad: 'planUcreti', baslik: 'Plan Ücreti', toplam: 'kesinlesmemisPlanUcret' },
    onayli && { ad: 'buAy', baslik: 'Bu Ay Ödenen (net)', toplam: 'buAyOdenen' },
    onayli && { ad: 'odenen', baslik: 'Toplam Ödenen', toplam: 'odenen' },
    kesinlesmemis && { ad: 'odenen', baslik: 'Ödenen', toplam: 'odenen' },
    { ad: 'borc', baslik: 'Borç', sira: 'kalanBorc', toplam: 'kalanBorc' },
    taksitli && { ad: 'taksit', baslik: 'Taksitler' },
    taksitli && { ad: 'randevu', baslik: 'Son Randevu' },
    surec && { ad: 'yarimDis', baslik: 'Yarım Diş', sira: 'yarimDisSayisi', toplam: 'yarimDisSayisi' },
    surec && { ad: 'bitenDis', baslik: 'Biten Diş', sira: 'bitenDisSayisi', toplam: 'bitenDisSayisi' },
    surec && { ad: 'gelis', baslik: 'Son Randevu', sira: 'sonRandevuTarih' },
    kesinlesmemis && { ad: 'crm', baslik: 'CRM Takip', metin: (s) => crmTakipEtiketi(s)?.ad },
    kesinlesmemis && { ad: 'klinik', baslik: 'Klinik Takip', metin: (s) => klinikTakipEtiketi(s)?.ad },
    kesinlesmemis && { ad: 'not', baslik: 'Denetim Not', toplam: 'denetimNotSayisi' },
    tarih && { ad: 'tarih', baslik: tarih.baslik, sira: 'chipTarihi', metin: (s) => tarihGoster(tarih.deger(s)) },
    {
      ad: 'kayit',
      baslik: 'Kayıt',
      sira: 'kayitTarihi',
      altta: taksitli && !!tarih,
      // TUTARSIZ has instalments but no date of its own. There the column before this one would be
      // the last appointment, so kayit keeps a place to itself.
      metin: (s) => tarihGoster(s.kayitTarihi),
    },
  ]
  // The gaps must be sorted out first, as s.ad cannot be read from false or undefined. Without dar
  // nothing is hidden, so a caller that leaves it out gets the full set.
  return sutunlar.filter((s): s is RaporSutunu => !!s && !(dar && DARDA_GIZLI.includes(s.ad)))
}
