import { inject, provide, type InjectionKey, type Ref } from 'vue'
import { api, hataMetni } from '../shared/api'
import { useAlert, type SoruSecenek } from '../shared/useAlert'
import { useMesgul } from '../shared/islem'
import type { TedaviPlan } from './types'

export interface PlanIstegi {
  /** After `plan/{id}/`. */
  yol: string
  govde?: unknown
  basari: string
  /** Asked first. */
  soru?: SoruSecenek
  /** Told when the server's answer is no text. */
  yedek: string
  /** Fields that the plan on screen takes over, in place of reading the list again. */
  yerinde?: Partial<TedaviPlan>
  /** The patient's own record follows from the plans' states. */
  durumDegisir?: boolean
  /** The card's tab on which the work goes on. */
  sonrakiSekme?: string
}
interface Kaynak {
  planlar: Ref<TedaviPlan[]>
  /** Reads the list again without a word; answers whether it worked. */
  yenile: () => Promise<boolean>
  /** A read of the list is under way. */
  yukleniyor: Ref<boolean>
  hastaYenile: () => Promise<void>
  sekmeyeGec: (key: string) => void
}

const planYolu = (planId: number, yol: string) => `/api/v2/klinik/plan/${planId}/${yol}`

/** What the plan tab's cards and dialogs change plans with; one change at a time for the whole tab. */
function islemleriKur({ planlar, yenile, yukleniyor, hastaYenile, sekmeyeGec }: Kaynak) {
  const { showToast, showConfirm } = useAlert()
  const { mesgul, calistir } = useMesgul()

  /** The change stands even when the list can't be read after it; the cards are then known to be old. */
  async function tazele(basari: string) {
    if (!(await yenile())) showToast(`${basari}\nPlanlar yenilenemedi.`, 'warning')
  }
  /** Sends one change. Answers true as soon as it worked; the cards follow. */
  async function gonder(plan: TedaviPlan, istek: PlanIstegi): Promise<boolean> {
    const oldu = await calistir(async () => {
      if (istek.soru && !(await showConfirm(istek.soru))) return false
      try {
        await api.post(planYolu(plan.id, istek.yol), istek.govde)
        return true
      } catch (e) {
        showToast(hataMetni(e, istek.yedek), 'error')
        // A refusal mostly means that somebody else has changed the plan meanwhile.
        void yenile()
        return false
      }
    })
    if (!oldu) return false
    showToast(istek.basari)
    if (istek.yerinde) planlar.value = planlar.value.map((p) => (p.id === plan.id ? { ...p, ...istek.yerinde } : p))
    // A list that was asked for before the change would bring the old fields back.
    const tazelenen = !istek.yerinde || yukleniyor.value ? tazele(istek.basari) : null
    if (istek.durumDegisir) void hastaYenile()
    const { sonrakiSekme } = istek
    if (sonrakiSekme) void tazelenen?.then(() => sekmeyeGec(sonrakiSekme))
    return true
  }
  /**
   * Takes lines out of a plan one after the other; the first failure ends it. `silindi` hears of each one that is
   * gone, so that a second attempt sends only the rest. Answers true when all are gone; the list is read in any case.
   */
  async function kalemleriSil(
    plan: TedaviPlan,
    idler: readonly number[],
    { soru, basari, silindi }: { soru?: SoruSecenek; basari?: string; silindi?: (id: number) => void },
  ): Promise<boolean> {
    const oldu = await calistir(async () => {
      if (soru && !(await showConfirm(soru))) return false
      let hepsi = true
      try {
        for (const id of idler) {
          await api.post(planYolu(plan.id, `detay/${id}/sil`))
          silindi?.(id)
        }
        if (basari) showToast(basari)
      } catch (e) {
        hepsi = false
        showToast(hataMetni(e, 'Silme hatası'), 'error')
      }
      if (!(await yenile()) && hepsi) showToast(`${basari ?? ''}\nPlanlar yenilenemedi.`.trim(), 'warning')
      return hepsi
    })
    return !!oldu
  }
  return { mesgul, gonder, kalemleriSil }
}
type PlanIslemleri = ReturnType<typeof islemleriKur>

const ANAHTAR: InjectionKey<PlanIslemleri> = Symbol('planIslemleri')
export function planIslemleriSagla(kaynak: Kaynak): PlanIslemleri {
  const islemler = islemleriKur(kaynak)
  provide(ANAHTAR, islemler)
  return islemler
}
export const usePlanIslemleri = () => inject(ANAHTAR)!
