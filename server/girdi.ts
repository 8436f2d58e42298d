import type { Context } from 'hono'
import { gecmisGunHatasi, gelecekGunHatasi, gunMetni, type Gun } from '../src/shared/tarih'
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
/** The one field that a request is about; without it the request would empty what it means to change. */
export async function alanOku(c: Context, ad: string): Promise<unknown> {
  const govde = await govdeOku(c)
  return ad in govde ? govde[ad] : reddet(400, 'İstek okunamadı')
}
/** The list that a request consists of. */
export async function govdeListesi(c: Context): Promise<unknown[]> {
  const veri = await jsonOku(c)
  return Array.isArray(veri) ? veri : reddet(400, 'İstek okunamadı')
}

/** The fields of a page's own form, sent by the browser without a script. */
export const formOku = (c: Context) => c.req.parseBody({ all: true }).catch(() => reddet(400, 'İstek okunamadı'))

/** A text, trimmed; a missing one is empty. Cut or emptied, what can't be stored as it came would look saved. */
export function metin(deger: unknown, enCok = 4000): string {
  if (deger == null) return ''
  if (typeof deger !== 'string' && typeof deger !== 'number') return reddet(400, 'İstek okunamadı')
  const sonuc = String(deger).trim()
  return sonuc.length <= enCok ? sonuc : reddet(400, `Metin çok uzun, en çok ${enCok} karakter olabilir`)
}

/** Beyond every id and amount: whatever is larger is a slip. */
const EN_BUYUK = 1e12
/** A number; nothing for a missing one. */
export function rakam(deger: unknown): number | null {
  const yazi = metin(deger)
  if (!yazi) return null
  const n = Number(yazi)
  return Math.abs(n) <= EN_BUYUK ? n : reddet(400, 'Sayı okunamadı')
}
/** Ids, each once. A list with anything else in it is refused: an action on the readable rest would look complete. */
export function idListesi(deger: unknown): number[] {
  const idler = Array.isArray(deger) ? deger.map(rakam) : [null]
  return [...new Set(idler.map((id) => (id && Number.isInteger(id) ? id : reddet(400, 'Kayıt listesi okunamadı'))))]
}

/**
 * Whether records are still as the sender has seen them. `gorulenler` holds what was seen of each, beside its id; what it
 * doesn't tell is not asked for.
 */
export function gorulduguGibi({ gorulenler = [] }: Govde): (simdi: { id: number } & Govde) => boolean {
  if (!Array.isArray(gorulenler)) return reddet(400, 'İstek okunamadı')
  const bilinenler = new Map(gorulenler.map((gorulen: Govde | null) => [gorulen?.id, gorulen]))
  return (simdi) => {
    const gorulen = bilinenler.get(simdi.id) ?? {}
    return Object.keys(simdi).every((alan) => !(alan in gorulen) || gorulen[alan] === simdi[alan])
  }
}

/** A day as yyyy-mm-dd, a date-time as its local day; nothing for a missing one. */
export function gun(deger: unknown): string | null {
  const yazi = metin(deger)
  return yazi ? gunMetni(yazi) || reddet(400, 'Tarih okunamadı') : null
}
/** A day that passes the rule; the one that the record has already is not judged again. */
function kuralliGun(deger: unknown, hatasi: (gun: Gun) => string, kayitli?: string | null): Gun | null {
  const sonuc = gun(deger)
  const hata = sonuc && sonuc !== gunMetni(kayitli) && hatasi(sonuc)
  return hata ? reddet(400, hata) : sonuc
}
/** A day that has come. Any other is a slip, after which no period's list would show the record. */
export const gecmisGun = (deger: unknown, kayitli?: string | null) => kuralliGun(deger, gecmisGunHatasi, kayitli)
/** A day that a record can't be without. */
export const gunOku = (deger: unknown, kayitli?: string | null, hatasi: (gun: Gun) => string = gecmisGunHatasi): Gun =>
  kuralliGun(deger, hatasi, kayitli) ?? reddet(400, 'Tarih giriniz')
/** A day that something is planned for. */
export const gelecekGun = (deger: unknown) => kuralliGun(deger, gelecekGunHatasi)
/** The days that a list is asked for, both ends included. */
export interface Aralik {
  bas: Gun
  bit: Gun
}
export function aralikOku(bas: unknown, bit: unknown): Aralik {
  const [ilk, son] = [gun(bas), gun(bit)]
  if (!ilk || !son) return reddet(400, 'Tarih aralığı seçiniz.')
  return ilk <= son ? { bas: ilk, bit: son } : reddet(400, 'Başlangıç tarihi bitişten sonra olamaz.')
}
/** The day of a stored moment: reports ask for tens of thousands, so local ones aren't parsed. */
export const kayitGunu = (an: string | null | undefined): Gun =>
  an?.endsWith('Z') ? gunMetni(an) : (an?.slice(0, 10) ?? '')
/** A stored day or moment lies within. */
export const aralikta = (an: string | null | undefined, { bas, bit }: Aralik): boolean => {
  const gun = kayitGunu(an)
  return gun >= bas && gun <= bit
}

/** The id in a path. */
export const yolId = (c: Context, ad = 'id'): number => {
  const id = Number(c.req.param(ad))
  return Number.isInteger(id) ? id : reddet(404, 'Kayıt bulunamadı')
}
