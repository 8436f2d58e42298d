/*
 * Groups a patient's treatments by type, counts their progress, and orders and prints the work
 * done on them. Nothing is fetched or kept here: the functions work on the lists they are given.
 * Progress is counted through `seansDurumu`, so a missing code counts as not begun, and
 * `bitirmeEngeli` judges a group by these counts alone.
 */
import { grupla, sirala } from '../../shared/liste/liste'
import { tamAd } from '../../shared/metin'
import { tarihGoster } from '../../shared/tarih'
import { html, type Html } from '../../shared/cikti/yazdir'
import type { KlinikHasta } from '../../patient/types'
import { disNoKisa } from '../dis/disNo'
import type { IslemDurumu, Tedavi, TedaviIslem } from '../types'

/** A treatment without a progress code has not begun. */
export const seansDurumu = (tedavi: Pick<Tedavi, 'islemDurum'>) => tedavi.islemDurum || 'A'
/**
 * `useSeanslar` also uses these words as the state it compares, so each code needs a word of its
 * own.
 */
export const SEANS_DURUM_ADLARI: Record<IslemDurumu, string> = { A: 'Başlanmadı', B: 'Devam', C: 'Bitti' }

export interface SeansGrubu {
  tedaviTurId: number
  ad: string
  tedaviler: Tedavi[]
  /** Treatments at each progress code. */
  adet: Record<IslemDurumu, number>
}
/**
 * Starting all codes at 0 lets callers read any of them without a check. One missing code, one B
 * and one C give 1, 1 and 1.
 */
export function durumAdetleri(tedaviler: readonly Tedavi[]): SeansGrubu['adet'] {
  const adet = { A: 0, B: 0, C: 0 }
  for (const tedavi of tedaviler) adet[seansDurumu(tedavi)]++
  return adet
}
/**
 * Groups stand in the order of their type id, not of their name. Each has at least one treatment,
 * so reading the name from the first is sound.
 */
export const seansGruplari = (tedaviler: readonly Tedavi[]): SeansGrubu[] =>
  [...grupla(tedaviler, (t) => t.tedaviTurId)]
    .sort(([a], [b]) => a - b)
    .map(([tedaviTurId, liste]) => ({
      tedaviTurId,
      ad: liste[0].tedaviTurAd,
      tedaviler: liste,
      adet: durumAdetleri(liste),
    }))

/** Why a group can't be finished yet; nothing when it can. */
export function bitirmeEngeli({ adet }: Pick<SeansGrubu, 'adet'>): string {
  if (adet.A) return `${adet.A} dişe henüz işlem girilmedi — önce onlara işlem ekleyin`
  return adet.B ? '' : 'Bitirilecek tedavi yok'
}

/**
 * "Ayşe Nur Kaya" gives "AK" and "Ali" gives "AL"; a blank name gives an empty string.
 */
export function basHarfler(adSoyad: string): string {
  const adlar = adSoyad.trim().split(/\s+/)
  const harfler = adlar.length > 1 ? adlar[0][0] + adlar[adlar.length - 1][0] : adlar[0].slice(0, 2)
  return harfler.toUpperCase()
}

/**
 * Undated records go last here, while the printout puts them first.
 */
export const enYeniOnce = (islemler: readonly TedaviIslem[]) =>
  sirala(islemler, (i) => i.tarih, 'azalan', { tur: 'tarih', eksik: 'sonda' })

/** The printed list of what was done, from the first visit on. */
export function islemCiktisi(
  islemler: readonly TedaviIslem[],
  hasta: Pick<KlinikHasta, 'ad' | 'soyad' | 'protokolNo' | 'subeAd'>,
): { baslik: string; govde: Html; bicim: string } {
  // `kucuk` ranks a missing date below every real one, so undated work opens the list. Row numbers
  // are given after sorting and are not record ids.
  const ad = tamAd(hasta) || '—'
  const satirlar = sirala(islemler, (i) => i.tarih, 'artan', { tur: 'tarih', eksik: 'kucuk' }).map(
    (i, sira) =>
      html`<tr>
        <td>${sira + 1}</td>
        <td>${tarihGoster(i.tarih, '-')}</td>
        <td><b>${i.islemTurAd || '—'}</b></td>
        <td>${i.tedaviList?.map((t) => disNoKisa(t.disNo)).join(', ') || '—'}</td>
        <td>${i.aciklama}</td>
        <td>${i.doktorAdSoyad || '—'}</td>
      </tr>`,
  )
  // Values put into `html` are escaped, but `baslik` is a plain string that holds the name as
  // typed. Whoever places it into markup has to escape it.
  return {
    baslik: `Yapılan İşlemler — ${ad}`,
    bicim: `@page{size:A4 portrait;margin:14mm}body{font-size:11px}header{display:flex;justify-content:space-between;
align-items:end;margin-bottom:10px}tbody tr:nth-child(even){background:#f5f7f9}`,
    govde: html`<header>
        <div>
          <h1>📋 Yapılan İşlemler</h1>
          Hasta: <b>${ad}</b>${hasta.protokolNo ? html` · <b>#${hasta.protokolNo}</b>` : ''}${
            hasta.subeAd ? ` · ${hasta.subeAd}` : ''
          }
        </div>
        <div>${islemler.length} işlem · ${new Date().toLocaleString('tr-TR')}</div>
      </header>
      <table>
        <thead>
          <tr>
            <th>#</th>
            <th>Tarih</th>
            <th>İşlem Türü</th>
            <th>Dişler</th>
            <th>Açıklama</th>
            <th>Doktor</th>
          </tr>
        </thead>
        <tbody>
          ${satirlar}
        </tbody>
      </table>`,
  }
}
