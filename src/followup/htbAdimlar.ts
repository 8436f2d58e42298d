/*
 * Holds the ready-made step titles for approved and for undecided treatments, and derives a step's
 * icon and chip colours. A title is first stripped of leading signs, then lowercased and searched
 * for key words.
 */
import { kucukHarf } from '../shared/metin'
import type { HtbBolge } from './types'

export const onayliAdimlar: readonly string[] = [
  'Hastayı ara',
  'Ödeme hatırlat',
  'Randevu planla',
  'Cerrahi / İmplant takip',
  'İyileşme / kontrol takip',
  'Dijital ölçü takip',
  'Prova takip',
  'Bitim / Teslim takip',
  'Tahsilat kapanışı',
]
export const kesinlesmemisAdimlar: readonly string[] = [
  'Tekrar ara',
  'Fiyat / bütçe görüş',
  'İndirim / son fiyat sun',
  'Ödeme planı / kapora',
  'İleri tarih hatırlat',
  'Kararını öğren',
  'Rakip teklifini öğren',
  'Planı gözden geçir',
  'Randevusu Vardı',
  'Olumsuz — takibi kapat',
]

/** The first group with a word that occurs in the title gives its icon. */
const IKONLAR: readonly [ikon: string, kelimeler: readonly string[]][] = [
  ['🏥', ['rakip']],
  ['📅', ['randevu']],
  ['🦷', ['cerrahi', 'implant']],
  ['🔧', ['iyileşme', 'kontrol']],
  ['📐', ['ölçü', 'olcu']],
  ['🎭', ['prova']],
  ['✅', ['bitim', 'teslim']],
  ['🎯', ['indirim']],
  ['💰', ['ödeme', 'tahsilat', 'kapora', 'fiyat', 'bütçe', 'para']],
  ['🤔', ['karar']],
  ['❌', ['olumsuz', 'kapat', 'iptal']],
  ['⏰', ['ileri tarih', 'hatırlat']],
  ['📞', ['ara']],
  ['📋', ['plan']],
]

/** Older titles begin with an icon of their own. */
export const adimTemizle = (baslik: unknown) =>
  String(baslik ?? '')
    .replace(/^[^\p{L}\p{N}]+/u, '')
    .trim()

/**
 * The order of the groups decides. "Kararını öğren" contains "karar" but also "ara", and gets 🤔
 * because that group stands before 📞. A short word therefore belongs below the longer ones that
 * contain it.
 */
export function adimIkon(baslik: unknown): string {
  const metin = kucukHarf(adimTemizle(baslik))
  // Matches parts of words, so "randevu" also finds "Randevusu Vardı". An empty title or one
  // without a known word gets 📌.
  return IKONLAR.find(([, kelimeler]) => kelimeler.some((kelime) => metin.includes(kelime)))?.[0] ?? '📌'
}

/** The style of a step's chip. */
export const bolgeRenk = (bolge: HtbBolge | null | undefined) =>
  bolge === 'KESINLESMEMIS' ? { background: '#fef3c7', color: '#b45309' } : { background: '#dbeafe', color: '#1d4ed8' }
