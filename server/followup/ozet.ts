import { gorevOzeti } from '../../src/followup/gorev'
import { mesajKatmani } from '../../src/followup/anket'
import { notOzeti, type NotOzeti } from '../../src/followup/notlar'
import type { PlanTakibi, TedaviGrubu } from '../../src/followup/takip'
import { grupla, topla } from '../../src/shared/liste/liste'
import { doktorAdi } from '../cekirdek'
import { kullaniciAdi } from '../kimlik'
import { denetimNotYaniti } from '../patient/denetim'
import type { HastaKaydi } from '../patient/tablolar'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { planKalemleri } from '../treatment/planKaydi'
import type { PlanDetayKaydi, PlanKaydi } from '../treatment/tablolar'
import { cevapDurumu, gonderildiMi, sorunMu, type AnketMesajKaydi } from './anketKaydi'

/*
 * What the follow-up unit's lists show of one patient. Each screen takes its figures from here, so that they agree. The
 * store given may be the patient's own (`hastaDepolari`), which makes long lists quick.
 * A row made of several of these begins with a field of its own: an object that begins with a spread takes V8 a hundred
 * times as long.
 */

export const hastaNotOzeti = (depo: Depo, hastaId: number): NotOzeti =>
  notOzeti(depo.denetimNotlari.filter((n) => n.hastaId === hastaId).map((n) => denetimNotYaniti(depo, n)))

export function hastaGorevOzeti(depo: Depo, hastaId: number) {
  const { acik, biten, enYakin } = gorevOzeti(
    hastaId,
    depo.htbGorevler.filter((g) => g.hastaId === hastaId),
  )
  return { acikGorevSayisi: acik, bitenGorevSayisi: biten, enYakinHedef: enYakin }
}

/** How far the approved patients' stream has come with a patient, and how he feels by his latest answer. */
export function onayliAnketOzeti(depo: Depo, hastaId: number) {
  const gidenler = depo.anketMesajlari.filter((m) => m.hastaId === hastaId && m.segment === 'ONAYLI' && gonderildiMi(m))
  const katmandan = (katman: string) => gidenler.filter((m) => mesajKatmani(m.mesajNo) === katman).length
  const son = gidenler
    .flatMap((m) => m.cevap ?? [])
    .sort((a, b) => a.tarih.localeCompare(b.tarih))
    .at(-1)
  return {
    anketA: katmandan('A') > 0,
    anketBTur: katmandan('B'),
    anketC: katmandan('C') > 0,
    anketCevapDurum: son ? cevapDurumu(son) : null,
    anketSorun: !!son && sorunMu(son),
  }
}

/** What became of some surveys, in short. */
const anketIzi = (mesajlar: readonly AnketMesajKaydi[]) => ({
  anketGonderildi: mesajlar.some(gonderildiMi),
  anketBekliyor: mesajlar.some((m) => m.durum === 'BEKLIYOR'),
  anketCevap: mesajlar.some((m) => gonderildiMi(m) && m.cevap),
})
/** The same of both streams together. */
export const anketOzeti = (depo: Depo, hastaId: number) =>
  anketIzi(depo.anketMesajlari.filter((m) => m.hastaId === hastaId && !m.islenmedi))

/** How far the stream of those who have not decided has come with a patient. */
export function kesinAnketOzeti(depo: Depo, hastaId: number) {
  const mesajlar = depo.anketMesajlari.filter((m) => m.hastaId === hastaId && m.segment === 'KESIN' && !m.islenmedi)
  const bekleyenler = mesajlar.filter((m) => m.durum === 'BEKLIYOR').map((m) => m.planlananTarih)
  const iz = anketIzi(mesajlar)
  return {
    ...iz,
    anketVar: iz.anketGonderildi || iz.anketBekliyor,
    anketBekleyenTarih: bekleyenler.sort().at(0) ?? null,
  }
}

/** How the treatment groups are named in the lists; any other is "Diğer". */
const GRUP_ADLARI: Record<number, string> = { 1: 'İmp', 2: 'Orto', 3: 'Zirk' }
/** A plan's treatments in short. The unit price is told where all of a group cost the same. */
export const planOzeti = (depo: Depo, plan: PlanKaydi) => kalemOzeti(depo, planKalemleri(depo, plan))
export function kalemOzeti(depo: Depo, hepsi: readonly PlanDetayKaydi[]) {
  const kalemler = hepsi.map((k) => ({
    ucret: k.ucret,
    tur: bul(depo.tedaviTurler, k.tedaviTurId),
  }))
  const turler = grupla(kalemler, (k) => k.tur?.ad ?? 'Diğer')
  const gruplar = grupla(kalemler, (k) => GRUP_ADLARI[k.tur?.groupTip ?? -1] ?? 'Diğer')
  return {
    tutar: topla(kalemler, (k) => k.ucret),
    tedaviOzet: [...turler].map(([ad, { length }]) => `${length} ${ad}`).join(', '),
    gruplar: [...gruplar].map(([ad, grup]): TedaviGrubu => ({
      ad,
      adet: grup.length,
      birimFiyat: grup.every((k) => k.ucret === grup[0].ucret) ? grup[0].ucret : null,
    })),
  }
}
/** What clinic, call centre and follow-up unit think of a plan. */
export const planTakibi = (plan: PlanKaydi | undefined): PlanTakibi => ({
  planId: plan?.id ?? null,
  klinikTakipDurumu: plan?.klinikTakipDurumu ?? null,
  crmTakipDurumu: plan?.crmTakipDurumu ?? null,
  htbTakipDurumu: plan?.htbTakipDurumu ?? null,
  htbTakipNot: plan?.htbTakipNot ?? null,
})
/** Who a row is about, with the plan's doctor and the CRM agent who owns the patient. */
export const hastaKimligi = (depo: Depo, hasta: HastaKaydi, plan: PlanKaydi | undefined) => ({
  hastaId: hasta.id,
  ad: hasta.ad,
  soyad: hasta.soyad,
  telefon: hasta.telefon,
  hekimId: plan?.doktorId ?? null,
  hekimAd: doktorAdi(depo, plan?.doktorId),
  sorumluAd: kullaniciAdi(depo, hasta.sorumluId),
})
