/*
 * Decides which laboratory screens a role finds in its menu and where it is sent from a path that
 * isn't its own. Both answers come from `labMenusu`, so adding a role to a row opens the menu
 * entry and the path together.
 */
import type { RolAdi } from '../shared/oturum/roller'

const YONETICILER: readonly RolAdi[] = ['ROLE_LABMANAGER', 'ROLE_LABADMIN']
const CALISANLAR: readonly RolAdi[] = [
  'ROLE_LABISKABUL',
  'ROLE_LABTARAMA',
  'ROLE_LABTASARIM',
  'ROLE_LABFREZE',
  'ROLE_LABKAZIMA',
  'ROLE_LABPKAZIMA',
  'ROLE_LABESTETIK',
  'ROLE_LABGLAZE',
  'ROLE_LABKARGO',
  ...YONETICILER,
]

/**
 * The first column is also the path: "depo" leads to /lab/depo.
 */
const labMenusu = [
  ['anlik-durum', 'Anlık Durum', '📊', [...YONETICILER, 'ROLE_LABKALITE']],
  ['gelen-olculer', 'Gelen Ölçüler', '📥', [...CALISANLAR, 'ROLE_LABKALITE']],
  ['panom', 'Panom', '🎯', CALISANLAR],
  ['blok', 'Blok', '📦', [...YONETICILER, 'ROLE_LABKAZIMA']],
  ['model', 'Model', '🧱', CALISANLAR],
  ['depo', 'Depo', '🏭', CALISANLAR],
  ['muhasebe', 'Muhasebe', '💰', YONETICILER],
  ['sube-kargo', 'Şube Kargo', '🚚', YONETICILER],
  ['performans', 'Performans', '📈', YONETICILER],
  ['akis-suresi', 'Akış Süresi', '⏱️', [...YONETICILER, 'ROLE_LABKALITE']],
] as const satisfies [string, string, string, readonly RolAdi[]][]

export const gorunenMenu = (rol: string) =>
  labMenusu
    .filter(([, , , roller]) => roller.some((r) => r === rol))
    .map(([key, label, icon]) => ({ key, label, icon, to: `/lab/${key}` }))

const IS_LISTESI = '/lab/gelen-olculer'

/** Where the frame sends a role that comes to this path; null where it may stay. Screens that a role's menu lacks aren't its own. */
export function yonlendirme(rol: string, yol: string): string | null {
  if (!rol) return null
  if (/^\/lab\/?$/.test(yol)) return rol === 'ROLE_LABMANAGER' ? '/lab/anlik-durum' : null
  const acik = [IS_LISTESI, ...gorunenMenu(rol).map((satir) => satir.to)]
  // The added slash admits /lab/depo/5 but not /lab/depolar. The work list is open to every role,
  // so being sent there can't lead to another redirect.
  return acik.some((adres) => yol === adres || yol.startsWith(`${adres}/`)) ? null : IS_LISTESI
}
