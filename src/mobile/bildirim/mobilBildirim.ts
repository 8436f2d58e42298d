/*
 * Interprets inbox items for display: what a title tells, where an item comes from and what its
 * link should be called. bildirimBaslikCoz looks for a leading emoji, then for known wording, then
 * at the source, and finally splits off the person concerned. The remaining helpers are small
 * checks that keep no state.
 */
import { kucukHarf } from '../../shared/metin'
import { sunucuAdresi } from '../../shared/sunucuAdresi'
import type { Bildirim } from '../types'

/** Kinds of event that an inbox item can tell of. */
type BildirimTuru = 'kayit' | 'plan' | 'onay' | 'kesin' | 'geri' | 'bitim' | 'alarm' | 'brifing'

/**
 * ikon and tur are null together when nothing was recognised; kimlik is empty when the title has
 * no separator.
 */
interface BaslikParcalari {
  ikon: string | null
  tur: BildirimTuru | null
  olay: string
  kimlik: string
}

const EMOJILER: readonly [string, BildirimTuru][] = [
  ['🆕', 'kayit'],
  ['📋', 'plan'],
  ['✅', 'onay'],
  ['⏳', 'kesin'],
  ['↩', 'geri'],
  ['🏁', 'bitim'],
  ['⏰', 'bitim'],
  ['📅', 'bitim'],
  ['🚨', 'alarm'],
]
/** Older titles lost their emoji on the way; their words still tell the event. */
const IFADELER: readonly [string, string, BildirimTuru][] = [
  ['yeni hasta kaydı', '🆕', 'kayit'],
  ["crm'den yeni hasta", '🆕', 'kayit'],
  ['tedavi planı oluşturuldu', '📋', 'plan'],
  ['plan onaylandı', '✅', 'onay'],
  ['geri çekildi', '↩', 'geri'],
  ['kesinleşmedi', '⏳', 'kesin'],
  ['bitim planı girilmedi', '🚨', 'alarm'],
  ['bitim planı bekleniyor', '⏰', 'bitim'],
  ['bitim planınızı girin', '🏁', 'bitim'],
  ['bugün bitim günü', '🏁', 'bitim'],
  ['gün kaldı', '📅', 'bitim'],
  ['bitim tarihi geçti', '📅', 'bitim'],
]

/** Takes a title apart: the event's picture, the event, and whom it concerns. */
export function bildirimBaslikCoz(baslik: string | null | undefined, kaynak?: Bildirim['kaynak']): BaslikParcalari {
  let metin = (baslik ?? '').trim()
  let ikon: string | null = null
  let tur: BildirimTuru | null = null

  const emoji = EMOJILER.find(([e]) => metin.startsWith(e))
  if (emoji) {
    ;[ikon, tur] = emoji
    // length and slice both count UTF-16 units, so an emoji made of two is removed whole. A
    // variation selector may follow it and would otherwise stay as an invisible first character.
    metin = metin
      .slice(ikon.length)
      .replace(/^\uFE0F/, '')
      .trim()
  } else {
    // A question mark left in the emoji's place is dropped. Lower case serves the search alone;
    // the text shown keeps its capitals. The first phrase that fits wins, and the source is
    // consulted only when none does.
    metin = metin.replace(/^\?\s*/, '')
    const kucuk = kucukHarf(metin)
    const ifade = IFADELER.find(([i]) => kucuk.includes(i))
    if (ifade) [, ikon, tur] = ifade
    else if (kaynak === 'BRIFING') [ikon, tur] = ['☀\uFE0F', 'brifing']
  }

  // The dash is preferred even if a spaced question mark comes earlier. The cut is at its first
  // occurrence, so "Plan onaylandı — A — B" gives "Plan onaylandı" and "A — B".
  const ayrac = [' — ', ' ? '].find((a) => metin.includes(a))
  if (!ayrac) return { ikon, tur, olay: metin, kimlik: '' }
  const yer = metin.indexOf(ayrac)
  return { ikon, tur, olay: metin.slice(0, yer).trim(), kimlik: metin.slice(yer + ayrac.length).trim() }
}

/** Made by the server from an event, as against notes and survey results. */
export const isSistemBildirim = (b: Pick<Bildirim, 'kaynak'> | null | undefined) =>
  !!b && ['SUREC', 'BITIM', 'BRIFING'].includes(b.kaynak)

export const isBrifingLink = (link: string | null | undefined) => !!link?.startsWith('/b/')

/**
 * Joins without adding a slash, so the path must begin with its own.
 */
export const tamUrl = (yol: string) => sunucuAdresi() + yol

/**
 * The briefing source is tested before the address, so its label wins whatever the link contains.
 */
export function linkEtiket(b: Pick<Bildirim, 'kaynak' | 'link'> | null | undefined): string {
  if (!b?.link) return ''
  if (b.kaynak === 'BRIFING') return '☀️ Brifingi aç'
  return b.link.includes('bitim-plani') ? '🏁 Bitim Planım' : 'Sayfayı aç'
}
