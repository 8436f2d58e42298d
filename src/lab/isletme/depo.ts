/*
 * Gives the laboratory's requests to the depot their state names, colours and table columns, and
 * finds out which lines of a basket have not become requests yet. That comparison goes by content,
 * since a basket line is not matched by any id.
 */
import { cizgili } from '../../shared/bicim'
import { type Sutun } from '../../shared/liste/tablo'
import { gunMetni, tarihGoster } from '../../shared/tarih'
import type { Renk } from '../../shared/renk'
import type { DepoTalep, SepetSatiri } from './types'

/** The states of a request that the laboratory follows; it may come back with others, which only the depot knows. */
export const DEPO_DURUMLARI = {
  A: { ad: 'Yeni Talep', kart: '📋 Yeni Talep', renk: '#94a3b8' },
  B: { ad: 'Depodan Gönderilen', kart: '🚚 Yolda', renk: '#0ea5e9' },
  C: { ad: 'Teslim Alınan', kart: '✓ Teslim Alındı', renk: '#16a34a' },
} as const satisfies Record<string, { ad: string; kart: string; renk: Renk }>

/**
 * Colours come from the followed states, so they can't drift apart; `F` has a colour here but no
 * name. Any other code falls back to the grey that `A` has too.
 */
const renkler: Readonly<Record<string, Renk>> = {
  ...Object.fromEntries(Object.entries(DEPO_DURUMLARI).map(([kod, { renk }]) => [kod, renk])),
  F: '#f59e0b',
}
export const durumRengi = (kod: string): Renk => renkler[kod] ?? '#94a3b8'

const tarih = (deger: unknown) => tarihGoster(deger, '—')
export const DEPO_SUTUNLARI: readonly Sutun<DepoTalep>[] = [
  { alan: 'talepTarihi', ad: 'Talep Tarih', tur: 'tarih', yaz: tarih },
  { alan: 'id', ad: 'No', siralanmaz: true, suzulur: true, ornek: '...', yaz: (id) => `#${id}` },
  { alan: 'durum', ad: 'Durum', siralanmaz: true },
  { alan: 'cinsAd', ad: 'Cinsi', suzulur: true, ornek: '...', yaz: cizgili },
  { alan: 'markaAd', ad: 'Marka', suzulur: true, ornek: '...' },
  { alan: 'adet', ad: 'Adet', siralanmaz: true },
  { alan: 'tedarikTarihi', ad: 'Tedarik Tarih', siralanmaz: true, sinif: 'whitespace-normal', yaz: tarih },
  { alan: 'kargoNo', ad: 'Kargo No', siralanmaz: true, suzulur: true, ornek: '...', yaz: cizgili },
  { alan: 'onayTarihi', ad: 'Onay Tarih', siralanmaz: true, sinif: 'whitespace-normal', yaz: tarih },
  { alan: 'talepAciklama', ad: 'Not', siralanmaz: true, suzulur: true, ornek: '...', uzun: true, yaz: cizgili },
]

/**
 * The request's time of day is cut off before comparing, and a missing note equals an empty one.
 */
const ayniMi = (satir: SepetSatiri, talep: DepoTalep) =>
  gunMetni(talep.talepTarihi) === satir.talepTarihi &&
  talep.cinsAd === satir.cinsAd &&
  talep.markaAd === satir.markaAd &&
  talep.adet === satir.adet &&
  (talep.talepAciklama ?? '') === satir.aciklama

/** The lines that none of the requests has come of; equal lines need a request each. */
export function gonderilmeyenler(sepet: readonly SepetSatiri[], talepler: readonly DepoTalep[]): SepetSatiri[] {
  // A copy, because each match is taken out of it. Two equal lines and one such request: the first
  // line uses the request up, the second finds none and is returned.
  const kalan = [...talepler]
  return sepet.filter((satir) => {
    const yer = kalan.findIndex((talep) => ayniMi(satir, talep))
    if (yer >= 0) kalan.splice(yer, 1)
    return yer < 0
  })
}
