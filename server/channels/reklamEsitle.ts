/*
 * Keeps our short codes and daily figures in step with the platform's records in depo.meta. An
 * ad's code lives in two places, kisaKod here and the ref inside its message there; the routes
 * hand out new codes, compare the two sides, or let ours follow the message. okunanlar is the gate
 * to the messages: it pairs an ad with its platform record and drops those whose account refuses
 * us. Assigning or aligning codes writes to our records alone. Figures are taken over account by
 * account, and one refused account doesn't stop the others.
 */
import { Hono } from 'hono'
import { refOku, refYaz } from '../../src/channels/reklam/ref'
import type {
  CanliCekSonuc,
  MetaSyncHesap,
  MetaSyncToplam,
  PrefilledSatir,
  RefDenetim,
  RefHizalama,
} from '../../src/channels/reklam/types'
import { sutunToplamlari } from '../../src/shared/liste/liste'
import { aralikOku, aralikta, govdeOku, rakam, type Aralik } from '../girdi'
import type { Ortam } from '../kimlik'
import type { Depo } from '../store'
import { degistir, hesapHatasi, istenenHesaplar, reklamGerekli, reklamYetkisi, setGerekli } from './reklam'
import { hesaplariAl } from './reklamSeti'
import type { MetaHesapKaydi, MetaReklamKaydi, ReklamKaydi } from './tablolar'

/** The next codes that no ad has, here or in its message on the platform. */
function sonrakiKodlar(depo: Depo, adet: number): string[] {
  const kodlar = [...depo.reklamlar.map((r) => r.kisaKod), ...depo.meta.reklamlar.map((m) => refOku(m.mesaj))]
  // Only codes made of V and digits count, and the floor of 100 makes V101 the first. With V118
  // here and V119 in a platform message the next is V120, so an ad that is not yet imported keeps
  // its code.
  const sonuncu = Math.max(100, ...kodlar.map((kod) => Number(/^V(\d+)$/.exec(kod)?.[1] ?? 0)))
  return Array.from({ length: adet }, (_, i) => `V${sonuncu + 1 + i}`)
}

/** The platform's record of each ad whose account lets us in. */
function okunanlar(depo: Depo, reklamlar: readonly ReklamKaydi[]): [ReklamKaydi, MetaReklamKaydi][] {
  const acik = new Set(depo.metaHesaplar.filter((h) => !hesapHatasi(depo, h)).map((h) => h.id))
  const metaReklamlari = new Map(depo.meta.reklamlar.map((m) => [m.metaAdId, m]))
  return reklamlar.flatMap((r): [ReklamKaydi, MetaReklamKaydi][] => {
    const meta = r.metaAdId && metaReklamlari.get(r.metaAdId)
    // An ad is left out without an error when it is untied, unknown there or in a refused account,
    // so a caller can get fewer pairs than ads.
    return meta && acik.has(setGerekli(depo, r.setId).metaAccountId ?? 0) ? [[r, meta]] : []
  })
}

/**
 * Running ads take the code that their message carries. A closed ad gives its code up for that; what two running ads lay
 * claim to stays as it is.
 */
function refHizala(depo: Depo, uygula: boolean): RefHizalama {
  const hepsi = okunanlar(depo, depo.reklamlar).map(([reklam, meta]) => ({ reklam, kod: refOku(meta.mesaj) }))
  const calisan = hepsi.filter(({ reklam }) => reklam.durum === 0)
  const degisenler: { reklam: ReklamKaydi; kod: string }[] = []
  const devralinan: ReklamKaydi[] = []
  const cakisanlar: { reklamAd: string; not: string }[] = []
  for (const { reklam, kod } of calisan) {
    if (!kod || kod === reklam.kisaKod) continue
    const ayniKodlu = calisan.find((d) => d.reklam !== reklam && d.kod === kod)?.reklam
    const sahibi = depo.reklamlar.find((r) => r !== reklam && r.kisaKod === kod)
    // A running owner blocks even if it is about to move to another code itself, since all
    // comparisons use the codes from before the run; a second run can then succeed.
    const engel = ayniKodlu ?? (sahibi?.durum === 0 ? sahibi : undefined)
    if (engel) {
      cakisanlar.push({ reklamAd: reklam.ad, not: `${kod} kodu "${engel.ad}" reklamında da var` })
      continue
    }
    // In the demo the running V104 ad carries V103, whose owner is paused: the owner ends with no
    // code and the running ad goes from V104 to V103.
    if (sahibi) devralinan.push(sahibi)
    degisenler.push({ reklam, kod })
  }
  // Built before anything is written, because eskiKod is read from the live records.
  const sonuc: RefHizalama = {
    taranan: hepsi.length,
    degisenler: degisenler.map(({ reklam, kod }) => ({ reklamAd: reklam.ad, eskiKod: reklam.kisaKod, yeniKod: kod })),
    cakisanlar,
    refsizler: hepsi.filter(({ kod }) => !kod).map(({ reklam }) => ({ reklamAd: reklam.ad })),
    devralinanlar: devralinan.map(({ ad, kisaKod }) => ({ reklamAd: ad, eskiKod: kisaKod })),
  }
  if (!uygula) return sonuc
  for (const reklam of devralinan) reklam.kisaKod = ''
  for (const { reklam, kod } of degisenler) reklam.kisaKod = kod
  return { ...sonuc, hizalanan: degisenler.length }
}

/** Takes over an account's daily figures of a period. */
function metrikleriAl(depo: Depo, hesap: MetaHesapKaydi, aralik: Aralik): MetaSyncHesap {
  const { id, label } = hesap
  const hata = hesapHatasi(depo, hesap)
  // A refusal becomes a row with its reason instead of an error, which would end the whole
  // request.
  if (hata) return { id, label, ok: false, mesaj: hata }
  const setler = new Set(depo.meta.setler.filter((s) => s.adAccountId === hesap.adAccountId).map((s) => s.metaAdSetId))
  const reklamlari = new Set(depo.meta.reklamlar.filter((r) => setler.has(r.metaAdSetId)).map((r) => r.metaAdId))
  const bizdeki = new Map(depo.reklamlar.map((r) => [r.metaAdId, r.id]))
  // Finds a stored row by ad and day, under a key such as '901 2026-06-01'. Rows added below don't
  // enter the map, so the platform is expected to hold a day once per ad.
  const satirlar = new Map(depo.reklamMetrikleri.map((m) => [`${m.reklamId} ${m.tarih}`, m]))
  const sayi = { yeni: 0, guncellendi: 0, eslestirilmedi: 0 }
  // Running this again over the same figures gives 0 new and 0 updated, as degistir reports a row
  // only when a value differs.
  for (const { metaAdId, ...metrik } of depo.meta.metrikler) {
    if (!reklamlari.has(metaAdId) || !aralikta(metrik.tarih, aralik)) continue
    const reklamId = bizdeki.get(metaAdId)
    const satir = satirlar.get(`${reklamId} ${metrik.tarih}`)
    if (!reklamId) sayi.eslestirilmedi++
    else if (!satir) {
      depo.reklamMetrikleri.push({ reklamId, ...metrik })
      sayi.yeni++
    } else if (degistir(satir, metrik)) sayi.guncellendi++
  }
  return { id, label, ok: true, ...sayi, mesaj: 'Tamamlandı' }
}

/** Short codes, their traces on the platform, and fetching anew what the platform holds. */
export function reklamEsitleRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.get('/api/crm/reklam/sonraki-kisa-kod', (c) => {
    reklamYetkisi(c)
    // Clamped to 1 to 50 and rounded down afterwards: 80 gives 50 and 2.7 gives 2. The codes are
    // only proposed, so asking twice without assigning returns the same ones.
    const adet = Math.min(Math.max(rakam(c.req.query('adet')) ?? 1, 1), 50)
    return c.json({ kodlar: sonrakiKodlar(depo, Math.floor(adet)) })
  })
  app.post('/api/crm/reklam/kisa-kod-ata', (c) => {
    reklamYetkisi(c)
    // This takes in paused ads too, such as one that gave its code up in refHizala. The message on
    // the platform is not changed.
    const kodsuzlar = depo.reklamlar.filter((r) => r.metaAdId && !r.kisaKod)
    const kodlar = sonrakiKodlar(depo, kodsuzlar.length)
    kodsuzlar.forEach((reklam, i) => (reklam.kisaKod = kodlar[i]))
    return c.text(kodlar.length ? `${kodlar.length} reklama kısa kod atandı` : 'Kısa kodu olmayan reklam yok')
  })
  app.get('/api/crm/reklam/prefilled-liste', (c) => {
    reklamYetkisi(c)
    const kodlular = depo.reklamlar.filter((r) => r.metaAdId && r.kisaKod)
    // Keyed by the record itself. An unreadable ad has no entry, which differs from an ad whose
    // message is empty.
    const mesajlar = new Map(okunanlar(depo, kodlular).map(([reklam, { mesaj }]) => [reklam, mesaj]))
    const durumu = ({ durum }: { durum: number }) => (durum === 0 ? 'Aktif' : 'Pasif')
    return c.json(
      kodlular.map((reklam): PrefilledSatir => {
        const set = setGerekli(depo, reklam.setId)
        const mesaj = mesajlar.get(reklam)
        return {
          metaAdId: reklam.metaAdId!,
          reklamAd: reklam.ad,
          reklamSeti: set.ad,
          setiDurum: durumu(set),
          durum: durumu(reklam),
          kisaKod: reklam.kisaKod,
          mevcutMesaj: mesaj ?? "Meta'dan okunamadı",
          yeniMesaj: mesaj == null ? '' : refYaz(mesaj, reklam.kisaKod),
        }
      }),
    )
  })
  app.post('/api/crm/reklam-komuta/ref-denetle', async (c) => {
    reklamYetkisi(c)
    const id = rakam((await govdeOku(c)).reklamId)
    return c.json(
      okunanlar(depo, id ? [reklamGerekli(depo, id)] : depo.reklamlar).map(([reklam, meta]): RefDenetim => {
        const mevcutRef = refOku(meta.mesaj)
        // Without the first test, an ad with neither a code nor a ref would pass as matching.
        return { reklamId: reklam.id, refVar: !!mevcutRef && mevcutRef === reklam.kisaKod, mevcutRef }
      }),
    )
  })
  app.post('/api/crm/reklam-komuta/ref-hizala', async (c) => {
    reklamYetkisi(c)
    // Anything but a literal true gives a preview, which writes nothing and lacks hizalanan.
    return c.json(refHizala(depo, (await govdeOku(c)).uygula === true))
  })
  app.post('/api/crm/reklam-komuta/canliyi-cek', async (c) => {
    reklamYetkisi(c)
    const { hesaplar: _, ...sonuc } = hesaplariAl(depo, rakam((await govdeOku(c)).accountId))
    return c.json(sonuc satisfies CanliCekSonuc)
  })
  app.post('/api/crm/reklam-metrik/meta-sync', async (c) => {
    reklamYetkisi(c)
    const { since, until, accountId } = await govdeOku(c)
    const aralik = aralikOku(since, until)
    const hesaplar = istenenHesaplar(depo, rakam(accountId)).map((h) => metrikleriAl(depo, h, aralik))
    const basariliHesap = hesaplar.filter((h) => h.ok).length
    return c.json({
      hesaplar,
      basariliHesap,
      hataliHesap: hesaplar.length - basariliHesap,
      ...sutunToplamlari(hesaplar, ['yeni', 'guncellendi', 'eslestirilmedi']),
    } satisfies MetaSyncToplam & { hesaplar: MetaSyncHesap[] })
  })
  return app
}
