import { inject, provide, type InjectionKey } from 'vue'
import type { KlinikHasta } from '../../patient/types'
import { api, SoylenenHata } from '../../shared/api'
import { useKayitIslemleri } from '../../shared/kayitIslemi'
import type { SoruSecenek } from '../../shared/pencere/useAlert'
import { useListe } from '../../shared/yukle'
import { hastayiTazele } from '../hastayiTazele'
import type { TedaviPlan, TedaviPlanDetay } from '../types'
import { planAdi, planFarki } from './plan'

export interface PlanIstegi {
  /** After `plan/{id}/`. */
  yol: string
  /** A form that holds more than was changed in it builds this on the plan as it is now. */
  govde?: object | ((simdi: TedaviPlan) => object)
  /** Asked about the plan as it is at that moment. */
  soru?: (simdi: TedaviPlan) => SoruSecenek | null
  /** Money or approval: nothing is sent when the plan is no longer the one on screen. */
  gorulenPlan?: boolean
  /** What follows when it is not. */
  degismisse?: () => void
  oldu: string
  /** Told when the server's answer is no text. */
  olmadi: string
  /** The plan shows the change: asked after an answer that got lost. A deleted plan is missing. */
  yapildi: (simdi: TedaviPlan | undefined) => boolean
  /** The plan on screen takes over what was sent, in place of reading the list again. */
  yerinde?: boolean
  /** The patient's own record follows from the plans' states. */
  hastaDegisir?: boolean
  /** The card's tab on which the work goes on. */
  sonrakiSekme?: string
}
interface KalemSilme {
  /** Chosen from the plan as it is at that moment. */
  kalemler: (simdi: TedaviPlan) => readonly TedaviPlanDetay[]
  soru?: (kalemler: readonly TedaviPlanDetay[], simdi: TedaviPlan) => SoruSecenek
  oldu?: string
}
/** A plan that a dialog is about: as it is by now, and as it was when the user turned to it. */
export interface AcikPlan {
  plan: TedaviPlan
  gorulen: TedaviPlan
  ad: string
  silinmis?: boolean
}
interface Kart {
  hastaDegisti: (hasta: KlinikHasta) => void
  sekmeyeGec?: (key: string) => void
}

/** The patient's plans and what a tab's cards and dialogs change them with, one change at a time. */
function islemleriKur(hastaId: () => number | string, { hastaDegisti, sekmeyeGec }: Kart) {
  const planlar = useListe<TedaviPlan>((id) => `/api/v2/klinik/hasta/${id}/plan-list`, {
    hataMetni: 'Planlar yüklenemedi',
  })
  const yenile = () => planlar.yukle(hastaId(), { sessiz: true })
  const yenidenOku = () => void yenile()
  const hastaYenile = () => hastayiTazele(hastaId(), hastaDegisti)
  const islemler = useKayitIslemleri(yenile)
  const { mesgul, yap } = islemler

  const bul = ({ id }: TedaviPlan) => planlar.veri.value.find((p) => p.id === id)
  const simdiki = (plan: TedaviPlan) => islemler.simdiki(() => bul(plan), 'Plan bulunamadı.')

  function degismeMetni(plan: TedaviPlan, simdi: TedaviPlan, devami: string) {
    const fark = planFarki(plan, simdi)
    return fark.length ? ['Plan bu arada değişti:', ...fark, '', devami].join('\n') : ''
  }
  const guncelSoru = (plan: TedaviPlan, simdi: TedaviPlan, soru: SoruSecenek): SoruSecenek => ({
    ...soru,
    message: degismeMetni(plan, simdi, soru.message ?? '') || soru.message,
  })

  /** Sends one change. Answers true as soon as it worked; the cards follow. */
  function gonder(plan: TedaviPlan, istek: PlanIstegi): Promise<boolean> {
    const { yol, govde, soru } = istek
    let gonderilen: object | undefined
    let degismis = false
    return islemler.degistir({
      soru:
        soru &&
        (async () => {
          const simdi = await simdiki(plan)
          const sorulan = soru(simdi)
          return sorulan && guncelSoru(plan, simdi, sorulan)
        }),
      async gonder() {
        const simdi = istek.gorulenPlan || typeof govde === 'function' ? await simdiki(plan) : plan
        const fark = istek.gorulenPlan && degismeMetni(plan, simdi, 'İşlem yapılmadı.')
        degismis = !!fark
        if (fark) throw new SoylenenHata(fark)
        gonderilen = typeof govde === 'function' ? govde(simdi) : govde
        return api.post(`/api/v2/klinik/plan/${plan.id}/${yol}`, gonderilen)
      },
      yapildi: () => istek.yapildi(bul(plan)),
      oldu: istek.oldu,
      olmadi: istek.olmadi,
      sonra() {
        if (istek.yerinde)
          planlar.degistir((hepsi) => hepsi.map((p) => (p.id === plan.id ? { ...p, ...gonderilen } : p)))
        else yenidenOku()
        if (istek.hastaDegisir) void hastaYenile()
        if (istek.sonrakiSekme) sekmeyeGec?.(istek.sonrakiSekme)
      },
      olmayinca: () => (degismis ? istek.degismisse?.() : yenidenOku()),
    })
  }
  /** Takes lines out of a plan one after the other; the first failure ends it, and a second attempt sends the rest. */
  function kalemleriSil(plan: TedaviPlan, { kalemler, soru, oldu }: KalemSilme): Promise<boolean> {
    let silinecek = kalemler(plan)
    return yap({
      soru:
        soru &&
        (async () => {
          const simdi = await simdiki(plan)
          // When all are gone, the request itself finds out whether an earlier attempt took them out.
          if (kalemler(simdi).length) silinecek = kalemler(simdi)
          return guncelSoru(plan, simdi, soru(silinecek, simdi))
        }),
      async istek() {
        for (const { id } of silinecek) {
          const ayni = (d: TedaviPlanDetay) => d.id === id
          await islemler.birKez(
            () => api.post(`/api/v2/klinik/plan/${plan.id}/detay/${id}/sil`),
            () => !bul(plan)?.detayList.some(ayni),
          )
          planlar.degistir((hepsi) => hepsi.map((p) => ({ ...p, detayList: p.detayList.filter((d) => !ayni(d)) })))
        }
      },
      oldu,
      olmadi: 'Silme hatası',
      sonra: yenidenOku,
    })
  }
  /** With `metinli` also a plan that somebody has deleted meanwhile: what was written on it can still be read. */
  function acikPlan(gorulen: TedaviPlan, metinli: boolean): AcikPlan | null {
    const sira = planlar.veri.value.findIndex((p) => p.id === gorulen.id)
    if (sira >= 0) return { plan: planlar.veri.value[sira], gorulen, ad: planAdi(sira) }
    return metinli && planlar.geldi.value ? { plan: gorulen, gorulen, ad: 'silinmiş plan', silinmis: true } : null
  }
  return { planlar, yenile, hastaYenile, simdiki, acikPlan, mesgul, yap, gonder, kalemleriSil }
}
type PlanIslemleri = ReturnType<typeof islemleriKur>

const ANAHTAR: InjectionKey<PlanIslemleri> = Symbol('planIslemleri')
export function planIslemleriSagla(hastaId: () => number | string, kart: Kart): PlanIslemleri {
  const islemler = islemleriKur(hastaId, kart)
  provide(ANAHTAR, islemler)
  return islemler
}
export const usePlanIslemleri = () => inject(ANAHTAR)!
