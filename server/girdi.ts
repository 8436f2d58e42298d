import type { Context } from 'hono'
import { gunMetni, gunMu } from '../src/shared/tarih'
import { reddet } from './hata'

/** What a request brought, before anything is believed about it. */
export type Govde = Record<string, unknown>

async function jsonOku(c: Context): Promise<unknown> {
  const metin = await c.req.text()
  if (!metin) return {}
  try {
    return JSON.parse(metin)
  } catch {
    return reddet(400, 'İstek okunamadı')
  }
}
/** The JSON object of a request; no body counts as an empty one. */
export async function govdeOku(c: Context): Promise<Govde> {
  const veri = await jsonOku(c)
  return veri && typeof veri === 'object' && !Array.isArray(veri) ? (veri as Govde) : reddet(400, 'İstek okunamadı')
}
/** The list that a request consists of. */
export async function govdeListesi(c: Context): Promise<unknown[]> {
  const veri = await jsonOku(c)
  return Array.isArray(veri) ? veri : reddet(400, 'İstek okunamadı')
}

export const metin = (deger: unknown, enCok = 4000): string =>
  typeof deger === 'string' || typeof deger === 'number' ? String(deger).trim().slice(0, enCok) : ''

/** A finite number, or nothing for a missing or unreadable value. */
export function rakam(deger: unknown): number | null {
  if (typeof deger !== 'number' && (typeof deger !== 'string' || !deger.trim())) return null
  const n = Number(deger)
  return Number.isFinite(n) ? n : null
}
/** Ids, each once. A list with anything else in it is refused: an action on the readable rest would look complete. */
export function idListesi(deger: unknown): number[] {
  const idler = Array.isArray(deger) ? deger.map(rakam) : [null]
  return [...new Set(idler.map((id) => (id && Number.isInteger(id) ? id : reddet(400, 'Kayıt listesi okunamadı'))))]
}

/** A day as yyyy-mm-dd; a date-time counts as its local day. */
export function gun(deger: unknown): string | null {
  const sonuc = typeof deger === 'string' ? gunMetni(deger) : ''
  return gunMu(sonuc) ? sonuc : null
}
/** The id in a path. */
export const yolId = (c: Context, ad = 'id'): number => {
  const id = Number(c.req.param(ad))
  return Number.isInteger(id) ? id : reddet(404, 'Kayıt bulunamadı')
}
