/** Whom a note can be written to from the pocket app, and what each way of writing needs. */
export interface Muhatap {
  id: number
  ad: string
}
type KanalModu = 'hekim' | 'hekimSec' | 'sekreter' | 'klinik' | 'crm' | 'lab' | 'none' | 'eski'
interface NotKanali {
  key: string
  label: string
  mod: KanalModu
  /** Sent along by the follow-up unit. */
  noteType?: number
}

/** What is known of the people around one patient. */
export interface Muhataplar {
  yuklendi: boolean
  /** Some of it could not be read: what is missing below may still exist. */
  eksik: boolean
  /** The clinic offers named recipients for this patient. */
  adli: boolean
  planHekimId: number | null
  planHekimAd: string
  crmSorumluAd: string
  crmSorumluAktif: boolean
  sekreterler: Muhatap[]
  hekimler: Muhatap[]
  klinikSorumlular: Muhatap[]
  labMuhataplar: { ad: string }[]
}
export const bosMuhataplar = (): Muhataplar => ({
  yuklendi: false,
  eksik: false,
  adli: false,
  planHekimId: null,
  planHekimAd: '',
  crmSorumluAd: '',
  crmSorumluAktif: false,
  sekreterler: [],
  hekimler: [],
  klinikSorumlular: [],
  labMuhataplar: [],
})

const DUZ_KANALLAR: readonly NotKanali[] = [
  { key: 'ISLETME', label: '🏢 Sekretere Not', mod: 'eski' },
  { key: 'CRM', label: "📞 CRM'e Not", mod: 'eski' },
]

export function kanallar(m: Muhataplar, takipYazari: boolean, onayliHasta: boolean): readonly NotKanali[] {
  const crm = !!m.crmSorumluAd && m.crmSorumluAktif
  const varsa = (kosul: boolean, kanal: NotKanali) => (kosul ? [kanal] : [])
  if (takipYazari)
    return [
      { key: 'hekim', noteType: 2, label: '🩺 Hekim', mod: 'hekim' },
      { key: 'sekreter', noteType: 4, label: '🏢 Sekreter', mod: 'sekreter' },
      { key: 'klinik', noteType: 15, label: '🔑 Klinik Sorumlu', mod: 'klinik' },
      ...varsa(crm, { key: 'crm', noteType: 11, label: '📞 CRM', mod: 'crm' }),
      ...varsa(onayliHasta && m.labMuhataplar.length > 0, { key: 'lab', noteType: 19, label: '🔬 Lab', mod: 'lab' }),
      { key: 'takip', noteType: 6, label: '✅ Takip', mod: 'none' },
    ]
  if (m.adli)
    return [
      ...varsa(m.hekimler.length > 0, { key: 'HEKIM', label: '🩺 Hekim', mod: 'hekimSec' }),
      { key: 'ISLETME', label: '🏢 Sekreter', mod: 'sekreter' },
      ...varsa(m.klinikSorumlular.length > 0, { key: 'KLINIK', label: '🔑 Klinik Sorumlu', mod: 'klinik' }),
      ...varsa(crm, { key: 'CRM', label: '📞 CRM', mod: 'crm' }),
    ]
  return DUZ_KANALLAR
}

/** What keeps a new note from being sent; empty when nothing does. */
export function notKusuru(kanal: NotKanali | undefined, m: Muhataplar, muhatapId: number | null): string {
  if (!kanal) return 'Lütfen bir birim seçin.'
  const yok = (metin: string) => (m.eksik ? 'Alıcılar yüklenemedi, tekrar deneyin.' : metin)
  if (kanal.mod === 'hekim' && !m.planHekimId) return yok('Bu hastanın plan hekimi yok — hekime not gönderilemez.')
  if (kanal.mod === 'hekimSec' && !muhatapId) return 'Lütfen hekim seçin.'
  if (kanal.mod === 'sekreter' && !muhatapId) return 'Lütfen sekreter seçin.'
  if (kanal.mod === 'klinik' && !m.klinikSorumlular.length) return yok('Bu şubede klinik sorumlusu tanımlı değil.')
  return ''
}

const adlar = (liste: readonly { ad: string }[]) => liste.map((k) => k.ad).join(', ')
/** The line under the channels that says who will read the note; nothing where a choice says it. */
export function hedefMetni(kanal: NotKanali | undefined, m: Muhataplar): string {
  if (!kanal) return '↑ Not göndermek için önce bir birim seçin'
  const yok = (metin: string) => (m.yuklendi && !m.eksik ? metin : '')
  switch (kanal.mod) {
    case 'hekim':
      if (m.planHekimId) return `→ ${m.planHekimAd} (plan hekimi)`
      return yok('⚠ Bu hastanın plan hekimi yok')
    case 'hekimSec':
      return m.hekimler.length ? '' : yok('Şubede hekim yok')
    case 'sekreter':
      return m.sekreterler.length ? '' : yok('Şubede sekreter yok')
    case 'klinik':
      if (m.klinikSorumlular.length) return `→ ${adlar(m.klinikSorumlular)} (klinik sorumluları)`
      return yok('⚠ Klinik sorumlusu tanımlı değil')
    case 'crm':
      return `→ ${m.crmSorumluAd} (CRM sorumlusu)`
    case 'lab':
      return `→ ${adlar(m.labMuhataplar)} (Lab)`
    case 'none':
      return '📋 Takip kaydı — kimseye bildirim gitmez'
    case 'eski':
      return ''
  }
}
