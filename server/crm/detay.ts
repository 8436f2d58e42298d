/*
 * Finds the rows behind one figure of an agent's daily performance. The readers in isler turn
 * notes, calls, plans, appointments and messages into one common shape: a person, a moment and
 * some extra fields. KAYITLAR then adds, where a category needs it, a filter and the merging per
 * person. The route checks agent, category and dates, runs that one entry, sorts newest first and
 * lays the extra fields over the candidate's own data.
 */
import { Hono } from 'hono'
import { KATEGORILER, type PerformansKategori } from '../../src/crm/karne/kategori'
import type { PerformansDetay } from '../../src/crm/karne/types'
import { grupla, topla } from '../../src/shared/liste/liste'
import { aralikOku, govdeOku, metin, rakam } from '../girdi'
import { reddet } from '../hata'
import { kullaniciAdi, type Ortam } from '../kimlik'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { planTutarlari, sorumluKapsami } from './aday'
import {
  aramalar,
  dusenRandevular,
  gelisler,
  gorusmeler,
  mesajCevaplari,
  notAramalari,
  olumsuzMu,
  planArandi,
  planGunu,
  planlananAramalar,
  planlar,
  verilenRandevular,
  type Kapsam,
} from './sayim'
import type { AdayKaydi, CrmRandevuKaydi, LeadOlayTuru } from './tablolar'

/** What a figure counts: whom it is about, when it happened, and what its list tells of it beside the candidate. */
export interface Ardindaki {
  adayId: number | null
  /** The clinic patient, where the figure is about plans. */
  hastaId?: number
  /**
   * Compared as text, both in merging and in sorting, so it must be in a format whose alphabetical
   * order is its order in time.
   */
  an: string
  /**
   * Spread last over the candidate's data in the answer, so a key set here wins: a call shows the
   * number it was made with, not the one on the candidate's card.
   */
  ek: Partial<PerformansDetay>
}
/**
 * The h keeps patient 12 apart from candidate 12. The phone number counts only where there is
 * neither patient nor candidate; records with none of the three share one key and merge into one.
 */
export const kisi = (a: Ardindaki) => (a.hastaId ? `h${a.hastaId}` : (a.adayId ?? a.ek.telefon))

/** Each person once, by what happened last; amounts add up. */
export function kisiBasi(kayitlar: readonly Ardindaki[]): Ardindaki[] {
  return [...grupla(kayitlar, kisi).values()].map((grup) => {
    // With >= the one further back in the group wins where two have the same moment.
    const son = grup.reduce((a, b) => (b.an >= a.an ? b : a))
    // Two plans of 100 and 250 become one row of 350 that bears the date of the later plan. The
    // record is copied, so the reader's own row keeps its single amount.
    return son.ek.tutar === undefined ? son : { ...son, ek: { ...son.ek, tutar: topla(grup, (k) => k.ek.tutar) } }
  })
}

const olaylar = (turler?: LeadOlayTuru[]) => (depo: Depo, kapsam: Kapsam) =>
  gelisler(depo, kapsam, turler).map(({ adayId, an, tur, bumpKaynak }): Ardindaki => ({
    adayId,
    an,
    ek: { tur, bumpKaynak },
  }))
/**
 * The second argument decides which date becomes the moment, and so the order of the rows and
 * which appointment is a person's last. The parameter bul hides the imported lookup of the same
 * name.
 */
const randevular =
  (bul: (depo: Depo, kapsam: Kapsam) => CrmRandevuKaydi[], gunu: 'verilmeTarih' | 'baslamaTarih') =>
  (depo: Depo, kapsam: Kapsam) =>
    bul(depo, kapsam).map((r): Ardindaki => {
      const ek = { randevuVerilme: r.verilmeTarih, randevuTarih: r.baslamaTarih, randevuDurum: r.durum }
      return { adayId: r.adayId, an: r[gunu], ek }
    })
const plandakiler = (durum: 'O' | 'K') => (depo: Depo, kapsam: Kapsam) => {
  const tutari = planTutarlari(depo)
  // Plans name a patient only, so the candidate is found backwards. Where two candidates have the
  // same patient, the last in the table wins.
  const adaylar = new Map(depo.adaylar.map((a) => [a.hastaId, a.id]))
  return planlar(depo, kapsam, durum).map((p): Ardindaki => {
    const an = planGunu(p)
    return { adayId: adaylar.get(p.hastaId) ?? null, hastaId: p.hastaId, an, ek: { planTarih: an, tutar: tutari(p) } }
  })
}
const notlar = (depo: Depo, kapsam: Kapsam) => {
  const aramasi = notAramalari(depo)
  return gorusmeler(depo, kapsam).map((n): Ardindaki => {
    const arama = aramasi(n)
    const { durumu: gorusmeDurumu, olumsuzKategori, icerik } = n
    // A note without a call gets 0 seconds too, so aramaVar is what tells it from a call that
    // lasted no time.
    const ek = { gorusmeDurumu, olumsuzKategori, icerik, aramaVar: !!arama, aramaSaniye: arama?.duration ?? 0 }
    return { adayId: n.adayId, an: n.createDate, ek }
  })
}
const cagrilar = (depo: Depo, kapsam: Kapsam) =>
  aramalar(depo, kapsam).map(({ adayId, callDate, callType, duration, phoneNumber: telefon }): Ardindaki => {
    return { adayId, an: callDate, ek: { callType, callDate, duration, telefon } }
  })
/**
 * The flag arandi stands beside ek on purpose: the filter in KAYITLAR needs it, but the answer is
 * built from ek and doesn't show it.
 */
const takipler = (depo: Depo, kapsam: Kapsam) =>
  planlananAramalar(depo, kapsam).map((f): Ardindaki & { arandi: boolean } => ({
    adayId: f.adayId,
    an: f.planAt,
    ek: {},
    arandi: planArandi(depo, f),
  }))
const cevaplar = (depo: Depo, kapsam: Kapsam) =>
  mesajCevaplari(depo, kapsam).map(({ adayId, an, mesajSaat, cevapSaat, zamaninda }) => {
    return { adayId, an, ek: { mesajSaat }, bekliyor: !cevapSaat, zamaninda }
  })
/** Without a recorder on the phone nobody can tell whether a call was made. */
const olumsuzlar = (depo: Depo, kapsam: Kapsam) => {
  // The exemption holds for a single agent. With no agent in the scope it is false, and every
  // negative note without a call is flagged.
  const kayitsiz = kapsam.sorumluId != null && depo.aramaKaydiOlmayanlar.includes(kapsam.sorumluId)
  return notlar(depo, kapsam)
    .filter((n) => olumsuzMu({ durumu: n.ek.gorusmeDurumu! }))
    .map((n) => ({ ...n, aramasiz: !n.ek.aramaVar && !kayitsiz }))
}

/** What an agent's work of some days consists of, each kind of record read once. */
export const isler = {
  gelen: olaylar(),
  tekrar: olaylar(['TEKRAR_TIKLAMA']),
  sureli: olaylar(['SURELI_MESAJ']),
  manuel: olaylar(['MANUEL_ATAMA']),
  verilen: randevular(verilenRandevular, 'verilmeTarih'),
  dusen: randevular(dusenRandevular, 'baslamaTarih'),
  notlar,
  cagrilar,
  onayli: plandakiler('O'),
  kesinlesmemis: plandakiler('K'),
  cevaplar,
  takipler,
  olumsuzlar,
}

/**
 * Merging comes before the filter, so only a person's last appointment counts: one with A in the
 * morning and R in the afternoon is listed under R alone, and nobody appears in two of these
 * lists.
 */
const gelisi = (durum: string) => (depo: Depo, kapsam: Kapsam) =>
  kisiBasi(isler.dusen(depo, kapsam)).filter((r) => r.ek.randevuDurum === durum)
/** The rows behind each figure, as many as the figure says. */
const KAYITLAR: Record<PerformansKategori, (depo: Depo, kapsam: Kapsam) => Ardindaki[]> = {
  GELEN_META: isler.gelen,
  TEKRAR_TIKLAMA: isler.tekrar,
  SURELI_MESAJ: isler.sureli,
  MANUEL_ATAMA: isler.manuel,
  RANDEVU_VERILEN: (...p) => kisiBasi(isler.verilen(...p)),
  RANDEVU_SONUC: (...p) => kisiBasi(isler.dusen(...p)),
  RANDEVU_GELDI: gelisi('R'),
  RANDEVU_GELMEDI: gelisi('A'),
  RANDEVU_BEKLENIYOR: gelisi('B'),
  GORUSME: (...p) => kisiBasi(isler.notlar(...p)),
  ARAMA: isler.cagrilar,
  ONAYLANAN: (...p) => kisiBasi(isler.onayli(...p)),
  KESINLESMEMIS: (...p) => kisiBasi(isler.kesinlesmemis(...p)),
  // Here the filter comes first. Otherwise a later, answered message would hide an earlier one
  // that still waits.
  CEVAP_BEKLEYEN: (...p) => kisiBasi(isler.cevaplar(...p).filter((c) => c.bekliyor)),
  // Not merged: two missed follow-ups of one candidate are two rows.
  ARANMAYAN_TAKIP: (...p) => isler.takipler(...p).filter((t) => !t.arandi),
  ARAMASIZ_OLUMSUZ: (...p) => isler.olumsuzlar(...p).filter((n) => n.aramasiz),
}

/** The candidate's own part of a row. */
function adayBilgisi(depo: Depo) {
  // The maps are built once for each request, so a row costs a few lookups and not a walk through
  // the tables.
  const adaylar = new Map(depo.adaylar.map((a) => [a.id, a]))
  const notlari = grupla(depo.gorusmeNotlari, (n) => n.adayId)
  const ilkSahip = new Map(depo.leadOlaylari.filter((o) => o.tur === 'GELEN_DATA').map((o) => [o.adayId, o]))
  const sube = (id: number | null | undefined) => bul(depo.subeler, id)?.ad ?? ''
  const bilinmeyen = {
    adayHastaId: null,
    ad: '',
    soyad: '',
    telefon: '',
    subeAd: '',
    reklam: '',
    metaSorumluAd: '',
    guncelSorumluAd: '',
    metaGelisTarihi: null,
    createDate: null,
    updateDate: null,
    hastaDurumu: null,
    gorusmeNotlar: [],
  }
  const adayinBilgisi = (aday: AdayKaydi): PerformansDetay => ({
    adayHastaId: aday.id,
    ad: aday.ad,
    soyad: aday.soyad,
    telefon: aday.telefon,
    subeAd: sube(aday.subeId),
    reklam: bul(depo.reklamlar, aday.reklamId)?.ad ?? '',
    metaSorumluAd: kullaniciAdi(depo, ilkSahip.get(aday.id)?.sorumluId ?? null),
    guncelSorumluAd: kullaniciAdi(depo, aday.sorumluId),
    metaGelisTarihi: ilkSahip.get(aday.id)?.an ?? null,
    createDate: aday.createDate,
    updateDate: aday.updateDate,
    hastaDurumu: aday.durumu,
    gorusmeNotlar: (notlari.get(aday.id) ?? [])
      .map(({ durumu, createDate, icerik }) => ({ durumu, tarih: createDate, icerik }))
      .sort((a, b) => (a.tarih < b.tarih ? 1 : -1)),
  })
  // The candidate goes first, then the patient, then blanks. A plan whose patient has no candidate
  // still shows name, phone and branch. The shared blank object may be returned as it is, because
  // the caller spreads it into a new one.
  return ({ adayId, hastaId }: Ardindaki): PerformansDetay => {
    const aday = adayId == null ? undefined : adaylar.get(adayId)
    if (aday) return adayinBilgisi(aday)
    const hasta = bul(depo.hastalar, hastaId)
    if (!hasta) return bilinmeyen
    const { ad, soyad, telefon, subeId } = hasta
    return { ...bilinmeyen, ad, soyad, telefon, subeAd: sube(subeId) }
  }
}

export function detayRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.post('/api/crm/performans-gunluk/detay', async (c) => {
    const govde = await govdeOku(c)
    const sorumluId = sorumluKapsami(c, rakam(govde.sorumluId)) ?? reddet(400, 'Sorumlu seçilmedi')
    const kategori = metin(govde.kategori, 40)
    // Looks at own keys only, since a word like toString is found on any object by inheritance.
    // The cast further down rests on this check.
    if (!Object.hasOwn(KATEGORILER, kategori)) reddet(400, 'Kategori geçersiz')
    // A single day in tarih serves as both ends and goes before basTar and bitTar.
    const aralik = aralikOku(govde.tarih ?? govde.basTar, govde.tarih ?? govde.bitTar)
    const bilgi = adayBilgisi(depo)
    const kayitlar = KAYITLAR[kategori as PerformansKategori](depo, { sorumluId, aralik })
    // Sorts in place, which is fine because the readers build a new array on each call. Equal
    // moments keep their order.
    const yeniden = kayitlar.sort((a, b) => (a.an < b.an ? 1 : a.an > b.an ? -1 : 0))
    return c.json(yeniden.map((k): PerformansDetay => ({ ...bilgi(k), ...k.ek })))
  })
  return app
}
