/*
 * Holds the rows of the clinic menu and picks those that one user sees at one branch. The caller
 * gathers role, branch and settings into a `MenuOlcutu`, and `gorunenMenu` tests each row against
 * it. A row needs a matching role first; its optional conditions can then only take it away. The
 * filter keeps the order of the table, so the order written here is the order on screen.
 */
import type { RolAdi } from '../shared/oturum/roller'
import type { SubeAyarAdi } from '../shared/types'
import { FINANSI_GIZLI_SUBELER } from './finans/yetki'

const SEK = 'ROLE_SEKRETER'
const BAS = 'ROLE_BASIC'
const MUD = 'ROLE_MUDUR'
const DOK = 'ROLE_DOKTOR'
const DST = 'ROLE_DOKTOR_STAF'
const AST = 'ROLE_ASISTAN'
const YRD = 'ROLE_YARDIMCI'
/**
 * Of the rows below, these four roles are named by Finans alone, so it is the whole menu for them.
 */
const GOZETIM: readonly RolAdi[] = ['ROLE_YONETIM', 'ROLE_YONETIM_SUBE', 'ROLE_DENETIM', 'ROLE_DENETIM_SUBE']

interface KlinikMenuSatir {
  key: string
  label: string
  icon: string
  /** Missing on the one row that runs an action instead. */
  to?: string
  /**
   * A role that is not listed never sees the row, whatever the other fields say.
   */
  roles: readonly RolAdi[]
  /** Shown only when the branch has a target. */
  needsHedef?: boolean
  /** Hidden at an outside partner branch. */
  hideForDis?: boolean
  /** Branches at which the front office doesn't see the row. */
  sekreterGizliSube?: readonly number[]
  /** Shown only while this branch setting is on. */
  aktifIse?: SubeAyarAdi
}

/**
 * Adding a condition to a row narrows it for every role listed there, except `sekreterGizliSube`,
 * which touches only the secretary and basic roles.
 */
const klinikMenusu: readonly KlinikMenuSatir[] = [
  { key: 'hedef', label: 'Hedef', icon: '📊', to: '/klinik/hedef', roles: [SEK, BAS, MUD], needsHedef: true },
  {
    key: 'gun-sonu-top',
    label: 'Gün Sonu',
    icon: '🌙',
    to: '/klinik/gun-sonu',
    roles: [SEK, BAS, MUD],
    hideForDis: true,
  },
  { key: 'hasta-ekle', label: 'Hasta Ekle', icon: 'ekle', to: '/klinik/hasta-ekle', roles: [SEK, BAS, MUD] },
  { key: 'hasta', label: 'Son Hasta', icon: '🧑‍⚕️', roles: [SEK, BAS, MUD, DOK, DST, AST, YRD] },
  {
    key: 'randevular',
    label: 'Randevular',
    icon: '🗓️',
    to: '/klinik/randevular',
    roles: [SEK, BAS, MUD, DOK, DST, AST, YRD],
  },
  {
    key: 'finans',
    label: 'Finans',
    icon: '₺',
    to: '/klinik/finans',
    roles: [SEK, MUD, ...GOZETIM],
    sekreterGizliSube: FINANSI_GIZLI_SUBELER,
  },
  {
    key: 'tahsilat-takip',
    label: 'Tahsilat Takip (RÖM)',
    icon: '🎯',
    to: '/klinik/tahsilat-takip',
    roles: [SEK, BAS, MUD, DOK, DST],
    hideForDis: true,
  },
  {
    key: 'lab-olcu',
    label: 'Lab Ölçü Talepleri',
    icon: '🧪',
    to: '/klinik/lab-olcu',
    roles: [SEK, MUD, DOK, DST, AST, YRD],
  },
  { key: 'implant', label: 'İmplant', icon: '🦷', to: '/klinik/implant', roles: [SEK, MUD, DOK, DST, AST] },
  {
    key: 'malzeme',
    label: 'Malzeme & İmplant Talep',
    icon: '🗃',
    to: '/klinik/malzeme',
    roles: [SEK, MUD, AST, DOK, DST],
  },
  {
    key: 'duzeltme',
    label: 'Düzeltme Talep',
    icon: 'ℹ',
    to: '/klinik/duzeltme',
    roles: [SEK, MUD, DOK],
    hideForDis: true,
  },
  { key: 'ucret', label: 'Tedavi Ücretleri', icon: '💰', to: '/klinik/ucret', roles: [SEK, MUD] },
  { key: 'orto-tasima', label: 'Orto Taşıma', icon: '🦷', to: '/klinik/orto-tasima', roles: [MUD], hideForDis: true },
  {
    key: 'denetim',
    label: 'Denetim Notları',
    icon: '📝',
    to: '/klinik/denetim',
    roles: [SEK, MUD, DOK],
    hideForDis: true,
  },
  { key: 'rapor', label: 'Raporlar', icon: '▤', to: '/klinik/rapor', roles: [SEK, BAS, MUD, DOK, AST, YRD] },
  { key: 'hekim-giderler', label: 'Giderlerim', icon: '📋', to: '/klinik/hekim-giderler', roles: [DOK] },
  { key: 'hekim-hakedis', label: 'Hakedişlerim', icon: '💵', to: '/klinik/hekim-hakedis', roles: [DOK] },
  {
    key: 'sikayet',
    label: 'Sorun Bildir',
    icon: '⚠',
    to: '/klinik/sikayet',
    roles: [SEK, BAS, MUD, DOK, DST, AST, YRD],
    hideForDis: true,
  },
  {
    key: 'bitim-plani',
    label: 'Bitim Planım',
    icon: '🏁',
    to: '/klinik/bitim-plani',
    roles: [DOK, DST],
    aktifIse: 'hekim_bitim_beyani',
  },
]

export interface MenuOlcutu {
  /**
   * Any string is accepted; a role that no row names gives an empty menu.
   */
  rol: string
  subeId: number | null
  dis: boolean
  hedefVar: boolean
  /**
   * Asked only for a row that names a setting and has passed the checks before it.
   */
  ayarAktif: (ad: SubeAyarAdi) => boolean
}

/**
 * `some` compares with a plain string, which `includes` on a list of `RolAdi` would not accept as
 * a type. At a branch in `FINANSI_GIZLI_SUBELER` a secretary loses Finans while a manager keeps
 * it. A null branch becomes 0 through `Number`, so it is looked up as branch 0.
 */
export const gorunenMenu = (o: MenuOlcutu): readonly KlinikMenuSatir[] =>
  klinikMenusu.filter(
    (satir) =>
      satir.roles.some((rol) => rol === o.rol) &&
      !(satir.needsHedef && !o.hedefVar) &&
      !(satir.hideForDis && o.dis) &&
      !([SEK, BAS].includes(o.rol) && satir.sekreterGizliSube?.includes(Number(o.subeId))) &&
      !(satir.aktifIse && !o.ayarAktif(satir.aktifIse)),
  )
