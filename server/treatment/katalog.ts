import { Hono } from 'hono'
import { disNoGecerli } from '../../src/treatment/dis/disNo'
import { sirala } from '../../src/shared/liste/liste'
import { turUcreti } from '../../src/treatment/plan/fiyat'
import type { SubeTedaviKategori, SubeTedaviTur, TedaviTur, TedaviTurKategori } from '../../src/treatment/types'
import { metin, rakam, yolId } from '../girdi'
import { reddet } from '../hata'
import { subeGerekli, type Ortam } from '../kimlik'
import type { Depo } from '../store'
import { bul } from '../tablo'

/** A treatment type with the branch's own price. */
export const subeTuru = (depo: Depo, subeId: number, tur: TedaviTur): SubeTedaviTur => ({
  ...tur,
  subeUcret: depo.subeUcretler.find((u) => u.subeId === subeId && u.tedaviTurId === tur.id)?.ucret ?? null,
})

/** The list price of a new line: the catalogue's, or the agreed price where the catalogue has none. */
export const listeFiyati = (depo: Depo, subeId: number, tur: TedaviTur, ucret: number) =>
  turUcreti(subeTuru(depo, subeId, tur)) || ucret

export const turGerekli = (depo: Depo, id: unknown): TedaviTur =>
  bul(depo.tedaviTurler, rakam(id)) ?? reddet(400, 'Tedavi türü bulunamadı')

/** The tooth of a record: an FDI number, `UST` or `ALT`. */
export function disGerekli(deger: unknown): string {
  const disNo: unknown = metin(deger, 20)
  return disNoGecerli(disNo) ? String(disNo) : reddet(400, `Geçersiz diş numarası: ${disNo || '(boş)'}`)
}

/** An agreed price in lira, 0 included. */
export function ucretGerekli(deger: unknown): number {
  const ucret = rakam(deger)
  return ucret !== null && ucret >= 0 && ucret <= 1e9 ? ucret : reddet(400, 'Geçerli bir fiyat giriniz.')
}

/** A doctor who works at the branch. */
export function subeDoktoruGerekli(depo: Depo, subeId: number, deger: unknown): number {
  const id = rakam(deger)
  const doktor = bul(depo.doktorlar, id) ?? reddet(400, 'Hekim seçiniz.')
  return doktor.subeIdler.includes(subeId) ? doktor.id : reddet(409, 'Hekim, hastanın şubesinde çalışmıyor.')
}

export function katalogRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.get('/api/v2/klinik/tedavi-tur/sube/:id', (c) => {
    const subeId = subeGerekli(c, yolId(c))
    const turler = sirala(depo.tedaviTurler, (t) => t.sira)
    const kategorili = (kategori: TedaviTurKategori, categoryId: number | null): SubeTedaviKategori => ({
      ...kategori,
      turler: turler.filter((t) => t.categoryId === categoryId).map((t) => subeTuru(depo, subeId, t)),
    })
    // A type that has no category yet can be planned all the same.
    const diger = kategorili({ id: 0, ad: 'Diğer' }, null)
    return c.json([...depo.tedaviKategoriler.map((k) => kategorili(k, k.id)), ...(diger.turler.length ? [diger] : [])])
  })
  return app
}
