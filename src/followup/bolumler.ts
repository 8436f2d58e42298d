/*
 * Decides which screens of the `/htb` area a role finds in its menu and which addresses it may
 * open. Both answers come from the one `MENU` table: `htbMenusu` filters it by role, while
 * `yolAcikMi` looks for the entry that covers an address. Both leave the question of role against
 * part to `bolumdeMi`.
 */
import type { MenuSatiri } from '../shared/oturum/YanMenu.vue'
import { htbMi } from '../shared/oturum/roller'

/** The parts that the follow-up unit's work is cut into, each with the role that does nothing else. */
const BOLUM_ROLLERI = {
  ONAYLI: 'ROLE_HTB_ONAYLI',
  KESIN: 'ROLE_HTB_KESIN',
  DEGERLENDIRME: 'ROLE_HTB_DEGERLENDIRME',
} as const
type HtbBolum = keyof typeof BOLUM_ROLLERI
/** Where every role of the unit works. */
const TUM = 'TUM'
type Bolumler = typeof TUM | readonly HtbBolum[]

/**
 * `htbMi` is asked first, so even `TUM` admits no role from outside the unit. The user and manager
 * roles pass for every part, the others only for their own: ROLE_HTB_KESIN passes with `IKISI` but
 * not with `ONAYLI`.
 */
export const bolumdeMi = (rol: string, bolumler: Bolumler): boolean =>
  htbMi(rol) &&
  (bolumler === TUM ||
    rol === 'ROLE_HTB_USER' ||
    rol === 'ROLE_HTB_MANAGER' ||
    bolumler.some((bolum) => BOLUM_ROLLERI[bolum] === rol))

const ONAYLI: Bolumler = ['ONAYLI']
const KESIN: Bolumler = ['KESIN']
const DEGERLENDIRME: Bolumler = ['DEGERLENDIRME']
const IKISI: Bolumler = ['ONAYLI', 'KESIN']

/**
 * Entries appear in the menu in this order. A screen that belongs to one part needs an entry here,
 * since `yolAcikMi` lets addresses without one through.
 */
const MENU: readonly (MenuSatiri & { to: string; bolumler: Bolumler })[] = [
  { key: 'gorevlerim', label: 'Görevlerim', icon: '📌', to: '/htb/gorevlerim', bolumler: TUM },
  { key: 'onayli', label: 'Onaylı Hastalar', icon: '📋', to: '/htb', bolumler: ONAYLI },
  { key: 'kesinlesmemis', label: 'Kesinleşmemiş Hastalar', icon: '⏳', to: '/htb/kesinlesmemis', bolumler: KESIN },
  {
    key: 'degerlendirme',
    label: 'Değerlendirilmemiş Hastalar',
    icon: '🆕',
    to: '/htb/degerlendirme',
    bolumler: DEGERLENDIRME,
  },
  {
    key: 'kesinlesmemise-cekilenler',
    label: 'Kesinleşmemişe Çekilenler',
    icon: '⏬',
    to: '/htb/kesinlesmemise-cekilenler',
    bolumler: IKISI,
  },
  { key: 'gunsonu', label: 'Gün Sonu', icon: '🌅', to: '/htb/gunsonu', bolumler: TUM },
  { key: 'anket-komuta', label: 'Anket Komuta', icon: '🎛️', to: '/htb/anket-komuta', bolumler: IKISI },
  { key: 'bildirimler', label: 'Bildirim Yönetimi', icon: '🔔', to: '/htb/bildirimler', bolumler: TUM },
  { key: 'duzeltme', label: 'Düzeltme Talep', icon: '🛠', to: '/htb/duzeltme', bolumler: IKISI },
  { key: 'sorun-bildirim', label: 'Teknik Sorunlar', icon: '⚠', to: '/htb/sorun-bildirim', bolumler: ONAYLI },
  { key: 'tahsilat', label: 'Tahsilat Takip', icon: '💰', to: '/htb/tahsilat-takip', bolumler: ONAYLI },
  { key: 'akis-suresi', label: 'Ölçü Akış Süresi', icon: '⏱️', to: '/htb/akis-suresi', bolumler: ONAYLI },
  { key: 'gelen-olculer', label: 'Gelen Ölçüler', icon: '🔬', to: '/htb/gelen-olculer', bolumler: ONAYLI },
]

/** The survey screens; in the menu they share the first one's entry. */
export const ANKET_SAYFALARI = [
  { ad: '🎛️ Komuta', to: '/htb/anket-komuta' },
  { ad: '📩 Anket Gönder', to: '/htb/anket' },
  { ad: '📊 Kesinleşmemiş', to: '/htb/anket-rapor' },
  { ad: '🌿 Süreç', to: '/htb/surec-analiz' },
  { ad: '📈 NPS', to: '/htb/anket-nps' },
]

/**
 * '/htb/gunsonu/' becomes '/htb/gunsonu', so a trailing slash doesn't spoil the comparisons with
 * `to`.
 */
const yalin = (yol: string) => yol.replace(/\/+$/, '') || '/htb'

/**
 * `bolumler` is taken out of each entry before it is handed on. Only two entries get an `aktif` of
 * their own; on the others the key is absent, not false.
 */
export const htbMenusu = (rol: string, yol: string): MenuSatiri[] =>
  MENU.filter((satir) => bolumdeMi(rol, satir.bolumler)).map(({ bolumler: _, ...satir }) => ({
    ...satir,
    // Every other address of the area begins with this one.
    ...(satir.to === '/htb' && { aktif: yalin(yol) === '/htb' }),
    ...(satir.key === 'anket-komuta' && { aktif: ANKET_SAYFALARI.some(({ to }) => to === yalin(yol)) }),
  }))

/** Addresses of one part; those that aren't in the menu are open to the whole unit. */
export function yolAcikMi(rol: string, yol: string): boolean {
  const yalinYol = yalin(yol)
  // This address has no entry in `MENU`, so it has to be tested before the search, which would
  // find nothing and leave it open.
  if (yalinYol === '/htb/onayli' || yalinYol.startsWith('/htb/onayli/')) return bolumdeMi(rol, ONAYLI)
  // An entry also covers what lies below it: '/htb/duzeltme/5' belongs to '/htb/duzeltme'. '/htb'
  // must match exactly, or it would claim nearly every address before the later entries are
  // reached.
  const satir = MENU.find(
    ({ to }) => yalinYol === to || (to !== '/htb' && to !== '/htb/kesinlesmemis' && yalinYol.startsWith(`${to}/`)),
  )
  return !satir || satir.bolumler === TUM || bolumdeMi(rol, satir.bolumler)
}
