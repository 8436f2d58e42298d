import type { PlanlananOdemeDurum } from '../../src/payments/types'
import { topla } from '../../src/shared/liste/liste'
import { bugun, simdiMetni } from '../../src/shared/tarih'
import type { OrtoTasimaLog } from '../../src/treatment/types'
import { reddet } from '../hata'
import { tcBosOlmali, yeniProtokolNo } from '../patient/kayit'
import type { HastaKaydi } from '../patient/tablolar'
import { buAyinListesi, gorunenPlandaAnlas, hastaTaksitleri, tahsilatiBirak } from '../payments/taksitKaydi'
import type { PlanlananOdemeKaydi } from '../payments/tablolar'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { hastaninPlanlari, kalemGrubu, planinDurumu, planKalemleri } from './planKaydi'
import type { PlanDetayKaydi, PlanKaydi } from './tablolar'

/** A field that was changed, with what it held before and after. */
interface Iz {
  kayit: object
  alan: string
  eski: unknown
  yeni: unknown
}
type Sayilar = Pick<
  OrtoTasimaLog,
  'tasinanPlanSay' | 'bolunenPlanSay' | 'silinenRomSay' | 'ortoTutar' | 'randevuSay' | 'labOlcuSay' | 'tahsilatAySay'
>
/** One move or copy, with all that is needed to take it back. */
export interface OrtoTasimaKaydi extends Sayilar {
  id: number
  hastaId: number
  kopyaHastaId: number | null
  kaynakSubeId: number
  hedefSubeId: number
  tasiyanId: number
  tasimaTarih: string
  geriAlanId: number | null
  geriAlmaTarih: string | null
  izler: Iz[]
  /** Plans that were split: what stayed, and what went to the copy. */
  bolunenler: { eski: PlanKaydi; yeni: PlanKaydi }[]
  silinenTaksitler: PlanlananOdemeKaydi[]
}

const ortoMu = (depo: Depo, kalem: PlanDetayKaydi) => kalemGrubu(depo, kalem) === 2

/** A patient's plans with the prices of their orthodontic and their other lines. */
export function ortoPlanlari(depo: Depo, hastaId: number) {
  return hastaninPlanlari(depo, hastaId).flatMap((plan) => {
    const kalemler = planKalemleri(depo, plan)
    if (!kalemler.length) return []
    const orto = kalemler.filter((k) => ortoMu(depo, k))
    const diger = kalemler.filter((k) => !ortoMu(depo, k))
    return {
      plan,
      tip: !orto.length ? ('NORMAL' as const) : diger.length ? ('KARISIK' as const) : ('ORTO' as const),
      orto: topla(orto, (k) => k.ucret),
      diger: topla(diger, (k) => k.ucret),
    }
  })
}
/** Which of the two ways is open to a patient; none without orthodontics. */
export function ortoModu(planlar: ReturnType<typeof ortoPlanlari>) {
  if (planlar.every((p) => p.tip === 'NORMAL')) return null
  return planlar.every((p) => p.tip === 'ORTO') ? 'saf' : 'karma'
}

/** Lines whose money is still expected, also those that the collections board marked as late. */
const ACIK_TAKSITLER: PlanlananOdemeDurum[] = [1, 3, 4, 6, 8]
export const acikTaksitler = (depo: Depo, hastaId: number) =>
  hastaTaksitleri(depo, hastaId).filter((s) => ACIK_TAKSITLER.includes(s.gercekDurum))

type Yaz = <T extends object>(kayit: T, yeni: Partial<T>) => void
const izci = () => {
  const izler: Iz[] = []
  const yaz: Yaz = (kayit, yeni) => {
    for (const alan of Object.keys(yeni) as (keyof typeof kayit & string)[])
      if (kayit[alan] !== yeni[alan]) izler.push({ kayit, alan, eski: kayit[alan], yeni: yeni[alan] })
    Object.assign(kayit, yeni)
  }
  return { izler, yaz }
}
const kaydet = (depo: Depo, alanlar: Omit<OrtoTasimaKaydi, 'id' | 'tasimaTarih' | 'geriAlanId' | 'geriAlmaTarih'>) =>
  depo.ortoTasimalar.push({
    id: depo.yeniId(),
    tasimaTarih: simdiMetni(),
    geriAlanId: null,
    geriAlmaTarih: null,
    ...alanlar,
  })

function hedefeGirebilmeli(depo: Depo, hasta: HastaKaydi, hedefSubeId: number) {
  if (hasta.tckimlik) tcBosOlmali(depo, hedefSubeId, hasta.tckimlik, hasta.id)
}

/** Moves a patient whole: what carries a branch of its own changes it, all else follows the patient. */
export function hastaTasi(depo: Depo, hasta: HastaKaydi, hedefSubeId: number, tasiyanId: number) {
  const planlar = ortoPlanlari(depo, hasta.id)
  if (ortoModu(planlar) !== 'saf') reddet(409, 'yalnız ortodonti tedavisi olan bir hasta değil')
  hedefeGirebilmeli(depo, hasta, hedefSubeId)
  const { izler, yaz } = izci()
  const kaynakSubeId = hasta.subeId
  tahsilatiBirak(depo, hasta)
  yaz(hasta, { subeId: hedefSubeId, protokolNo: yeniProtokolNo(depo, hedefSubeId) })
  const randevular = depo.randevular.filter((r) => r.hastaId === hasta.id && r.subeId === kaynakSubeId)
  for (const kayit of randevular) yaz(kayit, { subeId: hedefSubeId })
  kaydet(depo, {
    hastaId: hasta.id,
    kopyaHastaId: null,
    kaynakSubeId,
    hedefSubeId,
    tasiyanId,
    ortoTutar: topla(planlar, (p) => p.orto),
    randevuSay: randevular.length,
    labOlcuSay: depo.olculer.filter((o) => o.hastaId === hasta.id).length,
    tahsilatAySay: aylikListeTasi(depo, hasta.id, kaynakSubeId, hedefSubeId, yaz),
    tasinanPlanSay: 0,
    bolunenPlanSay: 0,
    silinenRomSay: 0,
    izler,
    bolunenler: [],
    silinenTaksitler: [],
  })
}
/** Hands the patient's place on this month's collection list over; a branch without a list has none to give or take. */
function aylikListeTasi(depo: Depo, hastaId: number, kaynakSubeId: number, hedefSubeId: number, yaz: Yaz): 0 | 1 {
  const kaynak = buAyinListesi(depo, kaynakSubeId)
  const hedef = buAyinListesi(depo, hedefSubeId)
  const kayit = kaynak?.hastalar.find((h) => h.hastaId === hastaId)
  if (!kaynak || !kayit || !hedef) return 0
  yaz(kaynak, { hastalar: kaynak.hastalar.filter((h) => h !== kayit) })
  yaz(hedef, { hastalar: [...hedef.hastalar, kayit] })
  return 1
}

/** Opens a second record at the target branch, which takes the patient's orthodontics over. */
export function hastaKopyala(depo: Depo, hasta: HastaKaydi, hedefSubeId: number, tasiyanId: number) {
  const planlar = ortoPlanlari(depo, hasta.id)
  if (ortoModu(planlar) !== 'karma') reddet(409, 'hem ortodonti hem normal tedavisi olan bir hasta değil')
  if (depo.ortoTasimalar.some((t) => t.hastaId === hasta.id && t.kopyaHastaId && !t.geriAlmaTarih))
    reddet(409, 'zaten kopya kaydı var')
  hedefeGirebilmeli(depo, hasta, hedefSubeId)

  tahsilatiBirak(depo, hasta)
  gorunenPlandaAnlas(depo, hasta.id)
  const { izler, yaz } = izci()
  const kopya: HastaKaydi = {
    ...hasta,
    id: depo.yeniId(),
    subeId: hedefSubeId,
    protokolNo: yeniProtokolNo(depo, hedefSubeId),
    tarih: bugun(),
    kayitSubeId: undefined,
    // The CRM's candidate stays with the first record.
    sorumluId: null,
    crmNot: '',
  }
  const kopyanin = { hastaId: kopya.id }
  const taksitler = hastaTaksitleri(depo, hasta.id)

  const bolunenler: OrtoTasimaKaydi['bolunenler'] = []
  for (const { plan, tip } of planlar) {
    if (tip === 'ORTO') yaz(plan, kopyanin)
    if (tip !== 'KARISIK') continue
    const yeni: PlanKaydi = {
      ...plan,
      ...kopyanin,
      id: depo.yeniId(),
      gorusmeNotlar: plan.gorusmeNotlar.map((n) => ({ ...n, id: depo.yeniId() })),
      detayList: plan.detayList.filter((k) => ortoMu(depo, k)),
    }
    plan.detayList = plan.detayList.filter((k) => !ortoMu(depo, k))
    bolunenler.push({ eski: plan, yeni })
  }
  const ortolar = depo.tedaviler.filter((t) => t.hastaId === hasta.id && ortoMu(depo, t))
  const ortoIdler = new Set(ortolar.map((t) => t.id))
  for (const tedavi of ortolar) {
    const planId = bolunenler.find((b) => b.eski.id === tedavi.planId)?.yeni.id ?? tedavi.planId
    yaz(tedavi, { ...kopyanin, planId })
  }
  for (const islem of depo.islemler) if (islem.tedaviIdler.some((id) => ortoIdler.has(id))) yaz(islem, kopyanin)

  // A paid line stays paid although its payment goes; the open ones would plan a debt that is no longer here.
  const satirlar = new Map(depo.planlananOdemeler.map((s) => [s.id, s]))
  for (const { id, gercekDurum } of taksitler) if (gercekDurum === 0) yaz(satirlar.get(id)!, { gercekDurum })
  const silinecek = new Set(taksitler.filter((s) => ACIK_TAKSITLER.includes(s.gercekDurum)).map((s) => s.id))
  const silinenTaksitler = depo.planlananOdemeler.filter((s) => silinecek.has(s.id))
  depo.planlananOdemeler = depo.planlananOdemeler.filter((s) => !silinecek.has(s.id))
  for (const satir of depo.planlananOdemeler)
    if (satir.oncekiDetayId && silinecek.has(satir.oncekiDetayId)) yaz(satir, { oncekiDetayId: null })
  for (const odeme of depo.odemeler) {
    if (odeme.hastaId !== hasta.id) continue
    if (odeme.tedaviTip === 3) yaz(odeme, { ...kopyanin, odemePlaniDetayId: null })
    else if (odeme.odemePlaniDetayId && silinecek.has(odeme.odemePlaniDetayId)) yaz(odeme, { odemePlaniDetayId: null })
  }
  for (const talep of depo.odemeTalepler) if (talep.hastaId === hasta.id && talep.tedaviTip === 3) yaz(talep, kopyanin)

  const ortoHekimler = new Set(depo.doktorlar.filter((d) => d.ortoHekim).map((d) => d.id))
  const randevular = depo.randevular.filter(
    (r) => r.hastaId === hasta.id && r.doktorId !== null && ortoHekimler.has(r.doktorId),
  )
  for (const randevu of randevular) yaz(randevu, { ...kopyanin, subeId: hedefSubeId })

  depo.hastalar.push(kopya)
  depo.planlar.push(...bolunenler.map((b) => b.yeni))
  kaydet(depo, {
    hastaId: hasta.id,
    kopyaHastaId: kopya.id,
    kaynakSubeId: hasta.subeId,
    hedefSubeId,
    tasiyanId,
    ortoTutar: topla(planlar, (p) => p.orto),
    randevuSay: randevular.length,
    labOlcuSay: 0,
    tahsilatAySay: 0,
    tasinanPlanSay: planlar.filter((p) => p.tip === 'ORTO').length,
    bolunenPlanSay: bolunenler.length,
    silinenRomSay: silinenTaksitler.length,
    izler,
    bolunenler,
    silinenTaksitler,
  })
}

/** Takes a move or a copy back. What was recorded since stays with the patient. */
export function tasimaGeriAl(depo: Depo, tasima: OrtoTasimaKaydi, geriAlanId: number) {
  if (tasima.geriAlmaTarih) reddet(409, 'Bu taşıma zaten geri alınmış.')
  const { kaynakSubeId, hedefSubeId, kopyaHastaId } = tasima
  const hasta = depo.hastalar.find((h) => h.id === tasima.hastaId && !h.silindi) ?? reddet(409, 'Hasta kaydı silinmiş.')
  const giden = kopyaHastaId ? bul(depo.hastalar, kopyaHastaId)! : hasta
  if (giden.subeId !== hedefSubeId) reddet(409, 'Hasta artık hedef şubede değil, taşıma geri alınamaz.')
  if (!kopyaHastaId) hedefeGirebilmeli(depo, hasta, kaynakSubeId)

  tahsilatiBirak(depo, giden)
  for (const { kayit, alan, eski, yeni } of tasima.izler.toReversed()) {
    const alanlar = kayit as Record<string, unknown>
    if (alanlar[alan] === yeni) alanlar[alan] = eski
  }
  if (kopyaHastaId) {
    gorunenPlandaAnlas(depo, kopyaHastaId)
    kopyayiKapat(depo, tasima, giden)
  } else {
    const numara = hasta.protokolNo
    if (depo.hastalar.some((h) => h !== hasta && h.subeId === kaynakSubeId && h.protokolNo === numara))
      hasta.protokolNo = yeniProtokolNo(depo, kaynakSubeId)
    // What was booked since (ids only rise) follows the patient; all else is back where it was.
    for (const kayit of depo.randevular)
      if (kayit.hastaId === hasta.id && kayit.id > tasima.id) kayit.subeId = kaynakSubeId
    // The lists may have been changed or made anew since.
    aylikListeTasi(depo, hasta.id, hedefSubeId, kaynakSubeId, Object.assign)
  }
  Object.assign(tasima, { geriAlanId, geriAlmaTarih: simdiMetni(), izler: [], bolunenler: [], silinenTaksitler: [] })
}
function kopyayiKapat(
  depo: Depo,
  { hastaId, kaynakSubeId, bolunenler, silinenTaksitler }: OrtoTasimaKaydi,
  kopya: HastaKaydi,
) {
  // The instalments entered for the copy planned the debt that the reopened lines plan again.
  const fazla = new Set(
    acikTaksitler(depo, kopya.id)
      .filter((s) => s.odenenMiktar <= 0)
      .map((s) => s.id),
  )
  depo.planlananOdemeler = depo.planlananOdemeler.filter((s) => !fazla.has(s.id))
  depo.planlananOdemeler.push(...silinenTaksitler)

  const tablolar: { hastaId: number | null }[][] = [
    depo.planlar,
    depo.tedaviler,
    depo.islemler,
    depo.implantEslesmeler,
    depo.odemeler,
    depo.odemeHariciler,
    depo.odemeTalepler,
    depo.planlananOdemeler,
    depo.hastaNotlari,
    depo.denetimNotlari,
    depo.muzakereNotlari,
    depo.duzeltmeTalepleri,
    depo.fotolar,
    depo.surecGunlukleri,
    depo.bitimler,
    depo.anketMesajlari,
    depo.bildirimler,
    depo.olculer,
  ]
  for (const tablo of tablolar) for (const kayit of tablo) if (kayit.hastaId === kopya.id) kayit.hastaId = hastaId
  for (const kayit of depo.randevular)
    if (kayit.hastaId === kopya.id) Object.assign(kayit, { hastaId, subeId: kaynakSubeId })

  for (const { eski, yeni } of bolunenler) {
    // A plan that went its own way at the copy comes back as a plan of its own.
    if (!depo.planlar.includes(eski) || !depo.planlar.includes(yeni) || planinDurumu(eski) !== planinDurumu(yeni))
      continue
    eski.detayList = [...eski.detayList, ...yeni.detayList].sort((a, b) => a.id - b.id)
    for (const tedavi of depo.tedaviler) if (tedavi.planId === yeni.id) tedavi.planId = eski.id
    depo.planlar.splice(depo.planlar.indexOf(yeni), 1)
  }
  kopya.silindi = true
}
