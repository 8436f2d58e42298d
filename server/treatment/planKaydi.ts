import type { SurecOlayi } from '../../src/patient/types'
import { topla } from '../../src/shared/liste/liste'
import { onBuroMu, yoneticiMi } from '../../src/shared/oturum/roller'
import { tarihOku } from '../../src/shared/tarih'
import { disNoUzun } from '../../src/treatment/dis/disNo'
import { takiliMi } from '../../src/treatment/implant/implant'
import type { TedaviPlan, TedaviPlanDurumu } from '../../src/treatment/types'
import { doktorAdi } from '../cekirdek'
import { aralikta, gun, gunOku, yolId, type Aralik } from '../girdi'
import { reddet } from '../hata'
import { planSahibi } from '../kayitSahibi'
import type { Baglam } from '../kimlik'
import { hastaGerekli } from '../patient/hasta'
import { surecYaz } from '../patient/surec'
import { borcAzalacak } from '../payments/taksitKaydi'
import { yeniOnce } from '../sira'
import type { Depo } from '../store'
import { bul, gerekli } from '../tablo'
import type { PlanDetayKaydi, PlanKaydi, TedaviKaydi } from './tablolar'

/** Who takes plans through their states. */
export const subeMi = (rol: string) => yoneticiMi(rol) || onBuroMu(rol)

/** An empty state counts as new. */
export const planinDurumu = (plan: PlanKaydi) => plan.durum || 'A'

/**
 * A plan's lines. Those of an approved plan are its treatments, so a corrected treatment shows in the plan and in the
 * debt alike. The records themselves are given: a price may be changed on them.
 */
export const planKalemleri = (depo: Depo, plan: PlanKaydi): PlanDetayKaydi[] =>
  plan.durum === 'O' ? depo.tedaviler.filter((t) => t.planId === plan.id) : plan.detayList

/** The group of a line or treatment: as it was agreed, before that the catalogue's. */
export const kalemGrubu = (depo: Depo, { groupTip, tedaviTurId }: Pick<PlanDetayKaydi, 'groupTip' | 'tedaviTurId'>) =>
  groupTip === undefined ? (bul(depo.tedaviTurler, tedaviTurId)?.groupTip ?? null) : groupTip

export const hastaninPlanlari = (depo: Depo, hastaId: number) => depo.planlar.filter((p) => p.hastaId === hastaId)

/** The patient's approved plan, the latest where there are several. */
export const onayliPlan = (depo: Depo, hastaId: number) =>
  hastaninPlanlari(depo, hastaId)
    .filter((p) => p.durum === 'O')
    .sort((a, b) => (a.onaylamaTarih ?? '').localeCompare(b.onaylamaTarih ?? ''))
    .at(-1)

/** The newest first. */
const durumdakiler = ({ planlar }: Pick<Depo, 'planlar'>, hastaId: number, durum: TedaviPlanDurumu) =>
  planlar.filter((p) => p.hastaId === hastaId && planinDurumu(p) === durum).sort(yeniOnce)
/** Plans that were talked about and not agreed to: several, when an approval was taken back. */
export const kararsizPlanlar = (depo: Pick<Depo, 'planlar'>, hastaId: number) => durumdakiler(depo, hastaId, 'K')
/** The plan that stands for a patient's undecided business. */
export const kararsizPlan = (depo: Pick<Depo, 'planlar'>, hastaId: number) => kararsizPlanlar(depo, hastaId).at(0)
/** When the patient was last talked to about such plans, if one of the talks lies in the period. */
export function sonGorusme(kararsizlar: readonly PlanKaydi[], aralik?: Aralik): string | null {
  const gunler = kararsizlar.map((p) => p.onGorusmeTarih ?? p.tarih).sort()
  return !aralik || gunler.some((gun) => aralikta(gun, aralik)) ? (gunler.at(-1) ?? null) : null
}
/** Plans whose price nobody has talked about yet. */
export const gorusulmemisPlanlar = (depo: Pick<Depo, 'planlar'>, hastaId: number) => durumdakiler(depo, hastaId, 'A')

/** What every plan begins with. */
export const yeniPlan = () => ({
  durum: 'A' as const,
  onGorusmeTarih: null,
  onaylamaTarih: null,
  onay: null,
  indirimOran: null,
  hekimIndirimi: null,
  gorusmeNotlar: [],
  klinikTakipDurumu: null,
  klinikTakipNot: null,
})

/** The plan of a request, whose patient must be at a branch where the user works. */
export function planGerekli(c: Baglam, depo: Depo) {
  const plan = gerekli(depo.planlar, yolId(c), 'Plan bulunamadı.')
  return { plan, hasta: hastaGerekli(c, depo, plan.hastaId) }
}

/** The plan as the screens read it. */
export function planYaniti(depo: Depo, plan: PlanKaydi): TedaviPlan {
  const {
    hastaId,
    alanSubeId,
    onay,
    crmTakipDurumu,
    crmTakipNot,
    crmManagerNot,
    htbTakipDurumu,
    htbTakipNot,
    geriCekme,
    ...alanlar
  } = plan
  const kalemler = planKalemleri(depo, plan)
  return {
    ...alanlar,
    doktorAdSoyad: doktorAdi(depo, plan.doktorId),
    toplamMiktar: topla(kalemler, (k) => k.ucret),
    listeFiyat: topla(kalemler, (k) => k.listeFiyat),
    detayList: kalemler.map((kalem) => {
      const { id, disNo, tedaviTurId, ucret, listeFiyat } = kalem
      const tedaviTurAd = bul(depo.tedaviTurler, tedaviTurId)?.ad ?? ''
      return { id, disNo, tedaviTurId, tedaviTurAd, groupTip: kalemGrubu(depo, kalem), ucret, listeFiyat }
    }),
  }
}

/** Approval: each line becomes a treatment of the plan's doctor, and the patient's debt with it. */
export function tedavileriOlustur(depo: Depo, plan: PlanKaydi, onaylamaTarih: string) {
  for (const kalem of plan.detayList)
    depo.tedaviler.push({
      ...kalem,
      groupTip: kalemGrubu(depo, kalem),
      hastaId: plan.hastaId,
      planId: plan.id,
      doktorId: plan.doktorId,
      islemDurum: 'A',
      createDate: onaylamaTarih,
      aciklama: '',
    })
  Object.assign(plan, { durum: 'O', onaylamaTarih, onay: planSahibi(depo, plan), detayList: [] })
}
/** Takes the approval back: the plan has its lines again, and is the patient's to decide on. */
export function onayiGeriAl(depo: Depo, plan: PlanKaydi) {
  Object.assign(plan, { detayList: tedavileriKaldir(depo, plan), durum: 'K', onaylamaTarih: null, onay: null })
}

/** The planned treatment of an implant that sits in the mouth. */
export const implantTakili = (depo: Depo, tedavi: TedaviKaydi) =>
  depo.implantEslesmeler.some((e) => e.tedaviId === tedavi.id && takiliMi(e))

/** Treatments with an implant in place can't be taken away: the match would fulfil nothing. */
export function implantsizOlmali(depo: Depo, tedaviler: readonly TedaviKaydi[]): void {
  const takili = tedaviler.find((t) => implantTakili(depo, t))
  if (takili)
    reddet(409, `${disNoUzun(takili.disNo)} nolu dişe implant takılı. Önce implant eşleştirmesini kaldırınız.`)
}

/** Takes an approved plan's treatments, and so their debt, away. Work that was done must not vanish with them. */
export function tedavileriKaldir(depo: Depo, plan: PlanKaydi): PlanDetayKaydi[] {
  const tedaviler = depo.tedaviler.filter((t) => t.planId === plan.id)
  const baslayan = tedaviler.filter((t) => t.islemDurum === 'B' || t.islemDurum === 'C')
  if (baslayan.length)
    reddet(409, `Bu planda işlem yapılmış ${baslayan.length} tedavi var. Önce bu tedavilerin işlemlerini silin.`)
  implantsizOlmali(depo, tedaviler)
  borcAzalacak(depo, plan.hastaId)
  depo.tedaviler = depo.tedaviler.filter((t) => t.planId !== plan.id)
  return tedaviler.map(({ id, disNo, tedaviTurId, groupTip, ucret, listeFiyat }) => ({
    id,
    disNo,
    tedaviTurId,
    groupTip,
    ucret,
    listeFiyat,
  }))
}

/** A moment that the client recorded; now, where it recorded none. */
export const anOku = (deger: unknown) => (gun(deger) && gunOku(deger) ? tarihOku(deger)! : new Date()).toISOString()

/** Each step of a plan stands in its patient's process log. */
export const planiGunlugeYaz = (c: Baglam, depo: Depo, plan: PlanKaydi, olay: SurecOlayi) =>
  surecYaz(depo, { hastaId: plan.hastaId, olay, aktorId: c.get('kullanici').id, doktorId: plan.doktorId })
