import { format } from 'date-fns'
import type {
  AdayHasta,
  AdayKlinikHastasi,
  AdayRandevu,
  CallRecord,
  Followup,
  GorusmeNot,
  LeadSatir,
} from '../../src/crm/types'
import { OLUMSUZ_KATEGORILER, cevapsizMi, type AdayHastaDurumu } from '../../src/crm/aday'
import { grupla, topla } from '../../src/shared/liste/liste'
import type { RolAdi } from '../../src/shared/oturum/roller'
import { gecmisGunHatasi, simdiMetni, tarihOku } from '../../src/shared/tarih'
import { adayReklami } from '../channels/reklam'
import { gelecekGun, kayitGunu } from '../girdi'
import { reddet } from '../hata'
import { kullaniciAdi, rolGerekli, type Baglam } from '../kimlik'
import type { Depo } from '../store'
import { bul, gerekli } from '../tablo'
import type { PlanKaydi } from '../treatment/tablolar'
import type { AdayKaydi, CallRecordKaydi, ChatKaydi, CrmRandevuKaydi, FollowupKaydi, GorusmeNotKaydi } from './tablolar'

export const crmMi = (rol: RolAdi) => rol.startsWith('ROLE_DIJITAL') || rol === 'ROLE_ADMIN'
/** They see every agent's work; an agent sees the own. */
export const crmYoneticisiMi = (rol: RolAdi) => crmMi(rol) && rol !== 'ROLE_DIJITAL_USER'

/** The agent whose work a request may see: a manager's choice (nobody for all), otherwise the user. */
export function sorumluKapsami(c: Baglam, istenen: number | null): number | null {
  rolGerekli(c, crmMi)
  return crmYoneticisiMi(c.get('rol')) ? istenen : c.get('kullanici').id
}
/** An agent sees the own candidates. */
export const adayiGorur = (c: Baglam, { sorumluId }: AdayKaydi) =>
  sorumluId === c.get('kullanici').id || crmYoneticisiMi(c.get('rol'))
/** The candidate of a request. */
export function adayGerekli(c: Baglam, depo: Depo, id: number | null): AdayKaydi {
  rolGerekli(c, crmMi)
  const aday = gerekli(depo.adaylar, id, 'Aday hasta bulunamadı')
  return adayiGorur(c, aday) ? aday : reddet(403, 'Bu aday hasta size atanmamış')
}

/** The day's leads are settled by the evening: what is still open then is explained at the end of the day. */
const AKSAM = '20:00'
export function aksamAcik(c: Baglam, aday: AdayKaydi): void {
  const acikIs = aday.durumu === 0 || aday.durumu === 9
  if (acikIs && !crmYoneticisiMi(c.get('rol')) && simdiMetni().slice(11) >= AKSAM)
    reddet(400, `Saat ${AKSAM}'den sonra aranmayan ve dönülecek hastalarda işlem yapılamaz.`)
}

/** What a call's result makes of the candidate. */
export const SONUC_DURUMU: Record<number, AdayHastaDurumu> = { 10: 2, 3: 3, 13: 8, 1: 5, 2: 4, 4: 6 }

/**
 * A note or call of this moment answers the plan: any after its time, and on its day also an earlier one. One that lies
 * nearer to the planning belongs to the talk in which the call was planned, whose note is written after the plan.
 */
export function planinAramasi({ planAt, createDate }: FollowupKaydi, an: string): boolean {
  if (an >= planAt) return true
  if (kayitGunu(an) !== kayitGunu(planAt)) return false
  return Date.parse(an) - Date.parse(createDate) > Date.parse(planAt) - Date.parse(an)
}

/**
 * Planned calls whose time has passed are over. A candidate who wasn't called for one has to be called back. It is
 * settled whenever somebody asks, so that nothing depends on a clock of the server's own.
 */
export function gecenAramalar(depo: Depo, an = simdiMetni()) {
  for (const plan of depo.followuplar) {
    if (plan.status !== 0 || plan.planAt > an) continue
    const arandi = depo.gorusmeNotlari.some((n) => n.adayId === plan.adayId && planinAramasi(plan, n.createDate))
    plan.status = arandi ? 2 : 1
    const aday = bul(depo.adaylar, plan.adayId)
    if (arandi || !aday || [2, 4, 6, 7].includes(aday.durumu)) continue
    aday.durumu = 9
    aday.donulecekSayisi++
  }
}

/** A moment that a request brings in milliseconds, as records keep it; nothing for a missing one. */
export function anOku(deger: unknown): string | null {
  if (deger == null || deger === '') return null
  const an = typeof deger === 'number' ? tarihOku(deger) : null
  return an && an.getFullYear() < 2100 ? format(an, 'yyyy-MM-dd HH:mm:ss') : reddet(400, 'Tarih okunamadı')
}

/** When a lead came in, as a manager corrects it. */
export function kayitAni(an: string): string {
  const hata = gecmisGunHatasi(kayitGunu(an)) || (an > simdiMetni() && 'Kayıt tarihi ileri bir an olamaz.')
  return hata ? reddet(400, hata) : an
}

/** Plans a candidate's next call. One is active at a time: the new one takes the former's place. */
export function aramaPlanla(
  depo: Depo,
  plan: Pick<FollowupKaydi, 'adayId' | 'planAt' | 'note' | 'hatirlatmaAktif' | 'createdById'>,
): FollowupKaydi {
  if (plan.planAt <= simdiMetni()) reddet(400, 'Sonraki arama tarihi şu andan ileri olmalı.')
  gelecekGun(plan.planAt)
  for (const eski of depo.followuplar) if (eski.adayId === plan.adayId && eski.status === 0) eski.status = 3
  const yeni: FollowupKaydi = { ...plan, id: depo.yeniId(), status: 0, createDate: simdiMetni() }
  depo.followuplar.push(yeni)
  return yeni
}

/** Deletes candidates with all that hangs on them. Calls stay as the recorder reported them, with their number. */
export function adaylariSil(depo: Depo, idler: ReadonlySet<number>) {
  const kalan = <T extends { adayId: number }>(kayitlar: T[]) => kayitlar.filter((k) => !idler.has(k.adayId))
  depo.adaylar = depo.adaylar.filter((a) => !idler.has(a.id))
  depo.gorusmeNotlari = kalan(depo.gorusmeNotlari)
  depo.followuplar = kalan(depo.followuplar)
  depo.chatMesajlari = kalan(depo.chatMesajlari)
  depo.crmRandevular = kalan(depo.crmRandevular)
  depo.leadOlaylari = kalan(depo.leadOlaylari)
  for (const arama of depo.aramaKayitlari) if (arama.adayId && idler.has(arama.adayId)) arama.adayId = null
}

/** What each plan is worth; an approved plan's lines are its treatments. */
export function planTutarlari(depo: Depo): (plan: PlanKaydi) => number {
  const tedaviler = grupla(depo.tedaviler, (t) => t.planId)
  return (plan) => topla(plan.durum === 'O' ? (tedaviler.get(plan.id) ?? []) : plan.detayList, (k) => k.ucret)
}

/** Everything that hangs on candidates, found by candidate; made once per request. */
export function adayDizini(depo: Depo) {
  const adaya = <T extends { adayId: number | null }>(kayitlar: readonly T[]) => {
    const gruplar = grupla(kayitlar, (k) => k.adayId)
    return (id: number): T[] => gruplar.get(id) ?? []
  }
  return {
    notlar: adaya(depo.gorusmeNotlari),
    planlar: adaya(depo.followuplar),
    mesajlar: adaya(depo.chatMesajlari),
    randevular: adaya(depo.crmRandevular),
    aramalar: adaya(depo.aramaKayitlari),
    hastalar: new Map(depo.hastalar.map((h) => [h.id, h])),
    tedaviPlanlari: grupla(depo.planlar, (p) => p.hastaId),
    planTutari: planTutarlari(depo),
  }
}
type AdayDizini = ReturnType<typeof adayDizini>

/** The newest first; of one moment, what was recorded last. */
export const enYeni = <T extends { id: number }>(kayitlar: readonly T[], an: (k: T) => string) =>
  [...kayitlar].sort((a, b) => (an(a) < an(b) ? 1 : an(a) > an(b) ? -1 : b.id - a.id))

const notYaniti = ({ id, durumu, olumsuzKategori, icerik, createDate }: GorusmeNotKaydi): GorusmeNot => ({
  id,
  durumu,
  olumsuzKategori,
  icerik,
  createDate,
})
export const planYaniti = (depo: Depo, plan: FollowupKaydi): Followup => ({
  id: plan.id,
  adayHastaId: plan.adayId,
  planAt: plan.planAt,
  note: plan.note,
  hatirlatmaAktif: plan.hatirlatmaAktif,
  status: plan.status,
  createdByAd: kullaniciAdi(depo, plan.createdById),
})
export function randevuYaniti(depo: Depo, randevu: CrmRandevuKaydi): AdayRandevu {
  const doktor = bul(depo.doktorlar, randevu.doktorId)
  return {
    id: randevu.id,
    baslamaTarih: randevu.baslamaTarih.slice(0, 16),
    bitisTarih: randevu.bitisTarih.slice(0, 16),
    doktor: doktor ? { id: doktor.id, ad: doktor.ad, soyad: doktor.soyad, adSoyad: doktor.adSoyad } : null,
    sube: bul(depo.subeler, randevu.subeId)?.ad ?? '',
    aciklama: randevu.aciklama,
    verilmeTarih: randevu.verilmeTarih.slice(0, 16),
    durum: randevu.durum,
    teyitDurum: randevu.teyitDurum,
    teyitTarih: randevu.teyitTarih,
  }
}
const aramaYaniti = ({ adayId: _, sorumluId: __, sesVar, ...arama }: CallRecordKaydi): CallRecord => ({
  ...arama,
  audioPath: sesVar ? `${arama.id}.wav` : null,
})

/** The clinic patient that the candidate became, and how far an agreement has got. */
function klinikHastasi({ hastaId }: AdayKaydi, dizin: AdayDizini): AdayKlinikHastasi | null {
  const hasta = hastaId ? dizin.hastalar.get(hastaId) : undefined
  if (!hasta || hasta.silindi) return null
  const planlar = dizin.tedaviPlanlari.get(hasta.id) ?? []
  const onayli = planlar.filter((p) => p.durum === 'O')
  const gecerli = onayli.length ? onayli : planlar.filter((p) => p.durum === 'K')
  return {
    id: hasta.id,
    protokolNo: String(hasta.protokolNo),
    createDate: hasta.tarih ?? '',
    anlasmaDurumu: onayli.length ? 2 : gecerli.length ? 3 : 1,
    tedaviUcret: topla(gecerli, (p) => dizin.planTutari(p)),
  }
}

/** The conversation without the greetings that the lines send by themselves: what people wrote. */
export const elleYazilanlar = (mesajlar: readonly ChatKaydi[]) =>
  mesajlar.filter((m) => m.mesajType === 0 || m.userId != null)

/** A candidate as the lead list shows it. */
export function leadSatiri(depo: Depo, aday: AdayKaydi, dizin: AdayDizini): LeadSatir {
  const notlar = enYeni(dizin.notlar(aday.id), (n) => n.createDate)
  const aramalar = enYeni(dizin.aramalar(aday.id), (a) => a.callDate)
  const sonChat = enYeni(elleYazilanlar(dizin.mesajlar(aday.id)), (m) => m.createDate)[0]
  const sonRandevu = enYeni(dizin.randevular(aday.id), (r) => r.baslamaTarih)[0]
  const plan = dizin.planlar(aday.id).find((p) => p.status === 0)
  const sube = bul(depo.subeler, aday.subeId)
  const kendi = <T>(kayitlar: readonly T[], kim: (k: T) => number) =>
    kayitlar.filter((k) => kim(k) === aday.sorumluId).length
  return {
    id: aday.id,
    ad: aday.ad,
    soyad: aday.soyad,
    telefon: aday.telefon,
    durumu: aday.durumu,
    createDate: aday.createDate,
    sube: sube ? { id: sube.id, ad: sube.ad, rumuz: sube.rumuz } : null,
    sorumluJson: aday.sorumluId ? { id: aday.sorumluId, name: kullaniciAdi(depo, aday.sorumluId) } : null,
    reklam: adayReklami(depo, aday.reklamId),
    kampanyaAd: aday.kampanyaAd,
    olumsuzKategori: aday.olumsuzKategori,
    gecerliOlumsuzNedeni: Boolean(aday.olumsuzKategori && OLUMSUZ_KATEGORILER[aday.olumsuzKategori].gecerli),
    gercekAramaVar: aramalar.some((a) => !cevapsizMi(a.callType)),
    callCount: kendi(aramalar, (a) => a.sorumluId),
    callCountTotal: aramalar.length,
    audioSayisi: aramalar.filter((a) => a.sesVar).length,
    gorusmeNotCount: kendi(notlar, (n) => n.userId),
    gorusmeNotCountTotal: notlar.length,
    donulecekSayisi: aday.donulecekSayisi,
    sonFollowUp: plan ? planYaniti(depo, plan) : null,
    sonRandevu: sonRandevu ? { durum: sonRandevu.durum, baslamaTarih: sonRandevu.baslamaTarih.slice(0, 16) } : null,
    sonChat: sonChat
      ? { mesajType: sonChat.mesajType, content: sonChat.content, createDate: sonChat.createDate }
      : null,
    sonGorusmeNot: notlar[0] ? notYaniti(notlar[0]) : null,
    sonGorusmeNotList: notlar.slice(0, 3).map(({ id, createDate, icerik }) => ({ id, createDate, icerik })),
    callRecordJsonList: aramalar.map(({ callType, callDate }) => ({ callType, callDate })),
    hastaJson: klinikHastasi(aday, dizin),
  }
}

/** A candidate whole, as the card and every change of it answer. */
export function adayYaniti(depo: Depo, aday: AdayKaydi): AdayHasta {
  const dizin = adayDizini(depo)
  return {
    ...leadSatiri(depo, aday, dizin),
    rumuz: aday.rumuz,
    wpLid: aday.wpLid,
    aciklama: aday.aciklama,
    donusturuldu: aday.donusumTarihi ? 1 : 0,
    donusumTarihi: aday.donusumTarihi,
    gorusmeNotJsonList: enYeni(dizin.notlar(aday.id), (n) => n.createDate).map(notYaniti),
    followupJsonList: enYeni(dizin.planlar(aday.id), (p) => p.planAt).map((p) => planYaniti(depo, p)),
    chatJsonList: enYeni(dizin.mesajlar(aday.id), (m) => m.createDate)
      .reverse()
      .map(({ adayId: _, userId: __, ...mesaj }) => mesaj),
    randevuJsonList: enYeni(dizin.randevular(aday.id), (r) => r.baslamaTarih).map((r) => randevuYaniti(depo, r)),
    callRecordJsonList: enYeni(dizin.aramalar(aday.id), (a) => a.callDate).map(aramaYaniti),
  }
}
