import type { RolAdi } from '../shared/oturum/roller'

const MUDUR: readonly RolAdi[] = ['ROLE_DIJITAL_MANAGER']
const YONETENLER: readonly RolAdi[] = [...MUDUR, 'ROLE_DIJITAL_CONTROL']
const SAHIPLER: readonly RolAdi[] = [...MUDUR, 'ROLE_ADMIN']

/** The call centre's screens; a row without roles is everybody's. */
const crmMenusu: readonly [key: string, label: string, icon: string, roller?: readonly RolAdi[]][] = [
  ['dashboard', 'Dashboard', '⊞'],
  ['leads', 'Leads', '👤'],
  ['aday-hasta-ekle', 'Hasta Ekle', '+', MUDUR],
  ['klinik', 'Klinik', '🏥', [...MUDUR, 'ROLE_DIJITAL_USER']],
  ['prim', 'Prim', '💰', MUDUR],
  ['randevu', 'Randevular', '📅'],
  ['randevu-monitor', 'Randevu Monitor', '🖥️', YONETENLER],
  ['sonraki-arama', 'Sonraki Arama', '📞'],
  ['performans', 'Performans', '📈', YONETENLER],
  ['performans-dashboard', 'Karne', '📊'],
  ['gorusme-notlar', 'Görüşme Notlar', '📋'],
  ['chat', 'Chats', '💬'],
  ['reklam-metrik', 'Reklam', '📢', YONETENLER],
  ['gun-sonu', 'Gün Sonu', '✅'],
  ['hat', 'Hat Yönetimi', '📡', YONETENLER],
  ['hat-karsilama', 'Karşılama', '👋', SAHIPLER],
  ['ayarlar', 'Ayarlar', '⚙', MUDUR],
  ['ai-analiz', 'AI Analiz', '🤖', MUDUR],
  ['cift-kayit', 'Çift Kayıt', '🔗', SAHIPLER],
]

const yolu = (key: string) => `/crm/${key}`
export const gorunenMenu = (rol: string) =>
  crmMenusu
    .filter(([, , , roller]) => !roller || roller.some((r) => r === rol))
    .map(([key, label, icon]) => ({ key, label, icon, to: yolu(key) }))

/** Screens that are reached by their address alone. */
const menusuzler = [['reklam', 'Reklam Setleri']] as const

/** The title of the screen at the path, whether or not the user's menu has it. */
export const ekranBasligi = (yol: string) =>
  [...crmMenusu, ...menusuzler].find(([key]) => yol === yolu(key) || yol.startsWith(`${yolu(key)}/`))?.[1] ??
  'Dashboard'
