import { sonMu, takilirMi } from '../src/lab/olcu'
import { ayBasi, gunMetni, type Gun } from '../src/shared/tarih'
import { temsilciler } from './cekirdek'
import type { AdayKaydi, CrmRandevuKaydi } from './crm/tablolar'
import type { AnketMesajKaydi } from './followup/anketKaydi'
import type { GorevKaydi } from './followup/gorev'
import type { OlcuKaydi } from './lab/tablolar'
import type { HastaKaydi } from './patient/tablolar'
import { kapaliMi } from './payments/dagitim'
import type { AlanSube, PlanlananOdemeKaydi } from './payments/tablolar'
import type { Depo } from './store'
import { bul } from './tablo'
import type { PlanKaydi, PlanOnayi, TedaviKaydi } from './treatment/tablolar'

/*
 * Whose record is this? What was taken, agreed or done belongs to the branch, doctor and agent of that day, whatever
 * becomes of the patient, the plan or the account; what is still open goes along with the patient. Reports and lists by
 * branch, doctor or agent ask as this table says. Only its last row is about who has the patient now: a
 * month's collections are such a list, also where they are narrowed to one doctor's patients.
 *
 * | record                                             | branch                   | doctor or agent           |
 * | -------------------------------------------------- | ------------------------ | ------------------------- |
 * | payment, treatment's entry                         | kayitSubesi, subeninki   | its doktorId              |
 * | placed implant                                     | kayitSubesi, subeninki   | its baglayanHekimId       |
 * | patient's opinion                                  | kayitSubesi              | the agreement's by then   |
 * | instalment                                         | taksitSubesi             |                           |
 * | agreement, undecided plan                          | planSahibi               | planSahibi                |
 * | finished treatment                                 | bitisSubesi              | its doktorId              |
 * | new patient                                        | gelisSubesi              |                           |
 * | laboratory order: who looks after it, who lists it | olcuSubesi, olcuSubeleri | its doktorId              |
 * | laboratory's finished work                         | its subeId               | its isteyenDoktorId       |
 * | follow-up unit's task                              | gorevSahibi              | gorevSahibi               |
 * | survey message                                     | anketSubesi              |                           |
 * | lead, and what was due on it on a past day         | the candidate's subeId   | leadSahibi, gununSahibi   |
 * | call, call note                                    | the candidate's subeId   | its sorumluId, its userId |
 * | call centre's appointment                          | its subeId               | randevuSahibi             |
 * | candidate who has become a patient                 | its donusumSubeId        | its donusumSorumluId      |
 * | clinic's appointment, expense, closed day          | its subeId               | its doktorId              |
 * | debt, open question, row of a list of patients     | the patient's subeId     | the patient's, the plan's |
 */

type Subeli = Pick<HastaKaydi, 'subeId'>

/** The branch that took, agreed or did something: `tahsilatiBirak` writes it down when the patient moves on. */
export const yapanSube = ({ alanSubeId }: AlanSube, hastaSubeId: number) => alanSubeId ?? hastaSubeId
type HastaninKaydi = AlanSube & { hastaId: number }
export function kayitSubesi(depo: Depo) {
  const subeler = new Map(depo.hastalar.map((h) => [h.id, h.subeId]))
  return (kayit: HastaninKaydi) => yapanSube(kayit, subeler.get(kayit.hastaId)!)
}
export function subeninki(depo: Depo, subeId: number) {
  const subesi = kayitSubesi(depo)
  return (kayit: HastaninKaydi) => subesi(kayit) === subeId
}
/** The patient may have come there since the agreement. */
export function bitisSubesi(depo: Depo) {
  const subesi = kayitSubesi(depo)
  return (tedavi: TedaviKaydi) => tedavi.bitisSubeId ?? subesi(tedavi)
}
/** A settled instalment stays with the branch that settled it; one that is still owed goes along with the patient. */
export const taksitSubesi = (taksit: Pick<PlanlananOdemeKaydi, 'gercekDurum' | 'alanSubeId'>, hasta: Subeli) =>
  kapaliMi(taksit) ? yapanSube(taksit, hasta.subeId) : hasta.subeId
/** Where the patient came to first. */
export const gelisSubesi = ({ kayitSubeId, subeId }: HastaKaydi) => kayitSubeId ?? subeId

/** Of an approved plan the branch, doctor and agent of the approval, of one that is still open the present ones. */
export function planSahibi(depo: Pick<Depo, 'hastalar'>, { hastaId, doktorId, onay }: PlanKaydi): PlanOnayi {
  if (onay) return onay
  const { subeId, sorumluId, sorumluKarttan } = bul(depo.hastalar, hastaId)!
  return { subeId, doktorId, sorumluId, karttan: sorumluKarttan }
}
/** This month's agreements can still be corrected; those of a past month stay with whoever was paid by them. */
const buAyOnaylandi = ({ onaylamaTarih }: PlanKaydi) => ayBasi(gunMetni(onaylamaTarih)) === ayBasi()
export function planHekiminiDegistir(plan: PlanKaydi, doktorId: number) {
  plan.doktorId = doktorId
  if (plan.onay && buAyOnaylandi(plan)) plan.onay = { ...plan.onay, doktorId }
}
/** The card now names another agent: a wrong choice is corrected, a missing one made up for. */
export function getireniYaz({ planlar }: Depo, { id, sorumluId: eskisi }: HastaKaydi, sorumluId: number | null) {
  for (const plan of planlar) {
    const { onay } = plan
    if (plan.hastaId !== id || !onay || onay.sorumluId !== eskisi || !buAyOnaylandi(plan)) continue
    if (onay.karttan || eskisi === null) plan.onay = { ...onay, sorumluId, karttan: true }
  }
}

/** Where the patient of an order is now. */
export const olcuHastasininSubesi = (depo: Depo, { hastaId, subeId }: OlcuKaydi) =>
  bul(depo.hastalar, hastaId)?.subeId ?? subeId
/** An order goes along with the patient until the clinic has decided on it. */
export const olcuSubesi = (depo: Depo, olcu: OlcuKaydi): number =>
  sonMu(olcu.durum) ? olcu.subeId : olcuHastasininSubesi(depo, olcu)
/** Something is left to do for the clinic, if only to fit the work. */
export const olcuAcikMi = ({ durum, takildiTarih, uyeler }: OlcuKaydi) =>
  !sonMu(durum) || (!takildiTarih && takilirMi({ durum, uyeList: uyeler }))
/**
 * The branches in whose lists an order stands: the patient's as long as something is left to do, besides that the one
 * where the impression still lies, and afterwards those that ordered it and ended it.
 */
export function olcuSubeleri(depo: Depo, olcu: OlcuKaydi): (number | null)[] {
  const { durum, subeId, kararSubeId } = olcu
  const yapanlar = sonMu(durum) ? [subeId, kararSubeId] : durum === 'A' ? [subeId] : []
  return olcuAcikMi(olcu) ? [olcuHastasininSubesi(depo, olcu), ...yapanlar] : yapanlar
}

/** Of a finished task those of that day; of an open one the patient's, and the doctor of the plan that it is about. */
export const gorevSahibi = (
  { bitis }: Pick<GorevKaydi, 'bitis'>,
  { subeId, sorumluId }: HastaKaydi,
  plan?: PlanKaydi,
): NonNullable<GorevKaydi['bitis']> => bitis ?? { subeId, sorumluId, doktorId: plan?.doktorId ?? null }
/** What was sent stays with the branch that it was about. */
export const anketSubesi = ({ durum, subeId }: AnketMesajKaydi, hasta: Subeli) =>
  durum === 'BEKLIYOR' ? hasta.subeId : subeId

/** Stands for the agent where a record has none. */
export const SORUMLUSUZ = 0
/** Who works on a lead. Without an agent, or with one who has left or is blocked, it waits for the managers. */
export function leadSahibi(depo: Depo) {
  const ekip = new Set(temsilciler(depo).map((k) => k.id))
  return ({ sorumluId }: AdayKaydi): number => (sorumluId && ekip.has(sorumluId) ? sorumluId : SORUMLUSUZ)
}
/** Lists of one agent's leads also hold those that wait for the managers since the agent was blocked. */
export function temsilcininLeadi(depo: Depo, sorumluId: number | null) {
  const sahibi = leadSahibi(depo)
  return (aday: AdayKaydi) => sorumluId === null || aday.sorumluId === sorumluId || sahibi(aday) === sorumluId
}
/** Whose lead it was on a day; whoever took it over during the day has all of that day's work on it. */
export function gununSahibi(depo: Depo) {
  const sahibi = leadSahibi(depo)
  return (aday: AdayKaydi, gun: Gun): number => {
    const onceki = aday.oncekiSorumlular.find((o) => o.gun > gun)
    return onceki ? (onceki.sorumluId ?? SORUMLUSUZ) : sahibi(aday)
  }
}
/**
 * Whose work an appointment is: as long as the candidate is awaited, the present agent's, whoever gave it; then it stays
 * with the one who had the candidate when the result came.
 */
export function randevuSahibi(depo: Depo) {
  const sahibi = leadSahibi(depo)
  const adaylar = new Map(depo.adaylar.map((a) => [a.id, a]))
  return ({ adayId, durum, sonucSorumluId }: CrmRandevuKaydi): number =>
    durum === 'B' ? sahibi(adaylar.get(adayId)!) : (sonucSorumluId ?? SORUMLUSUZ)
}
