/** The administration's catalogues: its menu, its home page and the titles of its screens read from here. */
interface Modul {
  /**
   * Also the last part of the screen's address, through modulYolu, so changing it moves the
   * screen.
   */
  key: string
  /**
   * The wording used where neither anaLabel nor title gives another.
   */
  label: string
  icon: string
  /** The older page that still does the work; without one the screen is here. */
  eskiSayfa?: string
  /** In the side menu only, or on the home page only. */
  yalniz?: 'menu' | 'ana'
  /** Where the home page or the screen itself is worded otherwise. */
  anaLabel?: string
  /**
   * Lets a shortened label be written out in full: duzeltme-tip is 'Düzeltme Talep Tip.' by label
   * and 'Düzeltme Talep Tipleri' by title.
   */
  title?: string
}
/**
 * The keys are all different and have to stay so, since two entries with one key would get the
 * same path. Expense types stand here in two ways: the side menu has the single entry gider-tur,
 * while the home page has an entry each for depo, lab and implant.
 */
export const MODULLER: readonly Modul[] = [
  { key: 'sube', label: 'Şube', icon: '🏢' },
  { key: 'user', label: 'Kullanıcılar', icon: '👤' },
  { key: 'rol', label: 'Roller', icon: '🔐' },
  { key: 'sube-tedavi', label: 'Şube Tedavi Türleri', icon: '💉', eskiSayfa: '/admin-sube-tedavi' },
  { key: 'sube-ortaklar', label: 'Şube Ortakları', icon: '👥', eskiSayfa: '/admin-subeortaklar' },
  { key: 'doktor', label: 'Doktorlar', icon: '👨‍⚕️' },
  { key: 'doktor-param', label: 'Doktor Parametreleri', icon: '⚙', eskiSayfa: '', yalniz: 'ana' },
  { key: 'doktor-hedef', label: 'Doktor Hedefleri', icon: '🎯', eskiSayfa: '/admin-doktor-hedef' },
  { key: 'tedavi-tur', label: 'Tedavi Türleri', icon: '🦷' },
  { key: 'tedavi-tur-islem', label: 'Tedavi Tür İşlemleri', icon: '🔧' },
  { key: 'abutment', label: 'Abutment', icon: '🔩', eskiSayfa: '/admin-abutment' },
  { key: 'yan-parca', label: 'Yan Parça', icon: '⚙', eskiSayfa: '/admin-yanparca' },
  { key: 'implant-ihtiyac', label: 'İmplant İhtiyaç', icon: '📦', eskiSayfa: '/admin-implant-ihtiyac' },
  { key: 'depo', label: 'Depolar', icon: '🏬', eskiSayfa: '/admin-depo' },
  { key: 'laboratuvar', label: 'Laboratuvar', icon: '🔬' },
  { key: 'menu', label: 'Menü', icon: '📑', eskiSayfa: '/admin-menu' },
  { key: 'anket-soru', label: 'Anket Soruları', icon: '❓', eskiSayfa: '/admin-anketsoru' },
  { key: 'rpt-tip', label: 'RPT Tipleri', icon: '📋', eskiSayfa: '/admin-rpttip' },
  {
    key: 'duzeltme-tip',
    label: 'Düzeltme Talep Tip.',
    icon: '✎',
    eskiSayfa: '/admin-duzeltmetaleptip',
    title: 'Düzeltme Talep Tipleri',
  },
  {
    key: 'lab-not-tip',
    label: 'Lab Ölçü Not Tipleri',
    icon: '📝',
    eskiSayfa: '/admin-labOlcuNotTip',
    anaLabel: 'Lab Ölçü Not Tip.',
  },
  {
    key: 'odeme-harici-tip',
    label: 'Ödeme Harici Tip.',
    icon: '💳',
    eskiSayfa: '/admin-odemeharicitip',
    title: 'Ödeme Harici Tipleri',
  },
  { key: 'gider-tur', label: 'Gider Türleri', icon: '💸', yalniz: 'menu' },
  { key: 'snapshot', label: 'Aylık Snapshot', icon: '📸', yalniz: 'menu' },
  { key: 'online-mutabakat', label: 'Online Ödeme Mutabakat', icon: '🏦', yalniz: 'menu' },
  { key: 'yon-gelir-tur', label: 'Yönetim Gelir Türü', icon: '💰', eskiSayfa: '', yalniz: 'ana' },
  { key: 'depo-gider-tur', label: 'Depo Gider Türü', icon: '📤', eskiSayfa: '', yalniz: 'ana' },
  { key: 'lab-gider-tur', label: 'Lab Gider Türü', icon: '📤', eskiSayfa: '', yalniz: 'ana' },
  { key: 'implant-gider-tur', label: 'İmplant Gider Türü', icon: '📤', eskiSayfa: '', yalniz: 'ana' },
]
/**
 * Built from the key alone, also for entries with an older page: depo gives /admin/depo, not
 * /admin-depo.
 */
export const modulYolu = ({ key }: Modul) => `/admin/${key}`
/**
 * True only where eskiSayfa is not given at all: sube is here, depo with its '/admin-depo' is not.
 * Moving a screen over therefore means removing the property from its entry.
 */
export const buradaMi = ({ eskiSayfa }: Modul) => eskiSayfa === undefined
