import { readFileSync } from 'node:fs'
import { serve } from '@hono/node-server'
import { serveStatic } from '@hono/node-server/serve-static'
import { Hono } from 'hono'
import { uygulamaKur } from '../server/app'
import { depoKur, type Depo } from '../server/store'

const HASTA_TABLOLARI = [
  ...['hastalar', 'planlar', 'tedaviler', 'islemler', 'odemeler', 'planlananOdemeler', 'denetimNotlari'],
  ...['surecGunlukleri', 'olculer', 'bitimler', 'anketMesajlari', 'htbGorevler', 'hastaEtiketleri'],
]
const ADAY_TABLOLARI = ['adaylar', 'gorusmeNotlari', 'followuplar', 'chatMesajlari', 'aramaKayitlari', 'leadOlaylari']

/** Between the ids of a record and its copies. */
const KOPYA_ARASI = 1_000_000

type Kayit = Record<string, unknown> & { id: number; hastaId?: number }

/** Adds copies of records, which name each other as the originals do. */
function cogalt(depo: Depo, adlar: string[], kat: number, secilir: (kayit: Kayit) => boolean = () => true) {
  const hepsi = depo as unknown as Record<string, Kayit[]>
  const tablolar = adlar.map((ad) => [hepsi[ad], hepsi[ad].filter(secilir)] as const)
  const idler = new Set<unknown>(tablolar.flatMap(([, asillar]) => asillar.map((k) => k.id)))
  const kopyala = (deger: unknown, fark: number, alan = ''): unknown => {
    if (Array.isArray(deger)) return deger.map((d) => kopyala(d, fark, alan))
    if (deger && typeof deger === 'object')
      return Object.fromEntries(Object.entries(deger).map(([ad, d]) => [ad, kopyala(d, fark, ad)]))
    return /^id$|Id(ler)?$/.test(alan) && idler.has(deger) ? (deger as number) + fark : deger
  }
  for (let n = 1; n < kat; n++)
    for (const [tablo, asillar] of tablolar)
      for (const kayit of asillar) tablo.push(kopyala(kayit, n * KOPYA_ARASI) as Kayit)
}

/** A large chain's records: thousands of patients, debtors and leads in one branch, and a week in which nobody is idle. */
function buyukDepo(): Depo {
  const depo = depoKur()
  const aylikListeler = depo.aylikListeler.filter((l) => l.subeId === 1)
  const borclular = new Set(aylikListeler.flatMap((l) => l.hastalar.map((h) => h.hastaId)))
  const tedavililer = new Set(depo.tedaviler.map((t) => t.hastaId))
  const cogalan = new Set(
    depo.hastalar.filter((h) => h.subeId === 1 && (borclular.has(h.id) || !tedavililer.has(h.id))).map((h) => h.id),
  )
  cogalt(depo, HASTA_TABLOLARI, 190, (kayit) => cogalan.has(kayit.hastaId ?? kayit.id))
  for (const liste of aylikListeler)
    liste.hastalar = liste.hastalar.flatMap((h) =>
      Array.from({ length: 75 }, (_, n) => ({ ...h, hastaId: h.hastaId + n * KOPYA_ARASI })),
    )
  cogalt(depo, ['randevular'], 8, (kayit) => kayit.subeId === 1)
  cogalt(depo, ADAY_TABLOLARI, 9)
  return depo
}

/** Serves the built client with these records. */
export function buyukSunucu(port: number, dist = 'dist') {
  const api = uygulamaKur(buyukDepo(), { jwtAnahtari: 'olcum' })
  const app = new Hono()
  app.all('/api/*', (c) => api.fetch(c.req.raw))
  app.use('/assets/*', serveStatic({ root: dist }))
  app.get('*', (c) => c.html(readFileSync(`${dist}/index.html`, 'utf8')))
  return serve({ fetch: app.fetch, port, hostname: '127.0.0.1' })
}
