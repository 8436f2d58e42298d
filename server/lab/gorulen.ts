import { acikAsama } from '../../src/lab/asama'
import { bekleyenAd } from '../../src/lab/olcu'
import type { OlcuHali } from '../../src/lab/types'
import { doktorAdi } from '../cekirdek'
import { rakam, type Govde } from '../girdi'
import { reddet } from '../hata'
import type { Depo } from '../store'
import type { OlcuKaydi } from './tablolar'

const hali = (depo: Depo, olcu: OlcuKaydi): OlcuHali => ({
  durum: olcu.durum,
  aktifAsamaDurum: acikAsama(olcu.asamalar)?.durum ?? null,
  tip: olcu.tip,
  tarih: olcu.tarih,
  doktorAdSoyad: doktorAdi(depo, olcu.doktorId),
  takildiTarih: olcu.takildiTarih,
  uyeler: Object.fromEntries(olcu.uyeler.map(({ id, durum }) => [id, durum])),
})
const kayit = (deger: unknown) =>
  deger && typeof deger === 'object' ? (deger as Govde) : reddet(400, 'İstek okunamadı')

/** Why a decision no longer fits its order; nothing when the order is as it was seen, or that wasn't told. */
export function degismeNedeni(depo: Depo, olcu: OlcuKaydi, gorulen: unknown): string {
  if (gorulen === undefined) return ''
  const simdi = hali(depo, olcu)
  const bilinen = kayit(gorulen)
  const degisen = (Object.keys(simdi) as (keyof OlcuHali)[]).find(
    (alan) => alan in bilinen && JSON.stringify(bilinen[alan]) !== JSON.stringify(simdi[alan]),
  )
  if (!degisen) return ''
  return degisen === 'durum'
    ? `Ölçü bu arada “${bekleyenAd(olcu.durum)}” aşamasına geçti`
    : 'Ölçü bu arada başka biri tarafından değiştirildi'
}
export function gorulduguGibiOlmali(depo: Depo, olcu: OlcuKaydi, gorulen: unknown) {
  const neden = degismeNedeni(depo, olcu, gorulen)
  if (neden) reddet(409, neden)
}
/** The same for many orders: what was seen of each, by its id. */
export function gorulenlerOku({ gorulenler = [] }: Govde): ReadonlyMap<number | null, Govde> {
  if (!Array.isArray(gorulenler)) return reddet(400, 'İstek okunamadı')
  return new Map(gorulenler.map(kayit).map((gorulen) => [rakam(gorulen.id), gorulen]))
}
