/*
 * Asks the language model for an order of work and keeps its answer per browser tab. The
 * composable starts from the stored plan, and analizEt replaces that plan as a whole only when a
 * usable answer has come. Each entry holds a copy of its lead as it was at planning. The live list
 * in leadler is compared with these copies to tell which leads have been worked since.
 */
import { computed, reactive, ref, shallowRef } from 'vue'
import { api, hataMetni, listeOku, UZUN_SURER } from '../../shared/api'
import { sekmeDepo } from '../../shared/depo'
import { useMesgul } from '../../shared/islem'
import { ANAHTAR, useUser } from '../../shared/oturum/user'
import { useAlert } from '../../shared/pencere/useAlert'
import type { LeadSatir } from '../types'
import { analizEdilecekler, type OncelikOgesi, type OncelikPlani } from './oncelik'
import type { Leadler } from './useLeadler'

type PlanOgesi = OncelikOgesi & { lead: LeadSatir }
interface KayitliPlan {
  sonuc: PlanOgesi[]
  analizlenen: number
}
/**
 * Yields a plan in every case: nothing stored parses as null and gives an empty one, as does text
 * that is not JSON.
 */
function planOku(): KayitliPlan {
  try {
    const plan = JSON.parse(sekmeDepo.getItem(ANAHTAR.oncelikPlani) ?? 'null') as Partial<KayitliPlan> | null
    // An entry without its lead is dropped, because islenenler reads lead.id of each entry.
    return { sonuc: listeOku<PlanOgesi>(plan?.sonuc).filter((oge) => oge.lead), analizlenen: plan?.analizlenen ?? 0 }
  } catch {
    return { sonuc: [], analizlenen: 0 }
  }
}

/** In which order to work the leads that are due, as the language model advises; kept for the browser's tab. */
export function useOncelikPlani(leadler: Leadler) {
  const user = useUser()
  const { showInfo } = useAlert()
  const { mesgul, calistir } = useMesgul()
  // Shallow, so only assigning a new object to plan.value is noticed; changing an entry in place
  // would update nothing.
  const plan = shallowRef(planOku())
  const acik = ref(plan.value.sonuc.length > 0)
  const hata = ref('')
  /** Leads with a newer note than in the plan, which itself stays as it was: the next call is the first without. */
  const islenenler = computed(() => {
    const planlananlar = new Map(plan.value.sonuc.map(({ lead }) => [lead.id, lead.sonGorusmeNot?.createDate]))
    // The has() check comes first because a lead outside the plan would look up undefined and
    // differ from it by any note. A planned lead that had no note counts as soon as it gets one.
    const islendi = ({ id, sonGorusmeNot }: LeadSatir) =>
      planlananlar.has(id) && sonGorusmeNot?.createDate !== planlananlar.get(id)
    return new Set(leadler.liste.veri.filter(islendi).map((lead) => lead.id))
  })

  // An agent's own name, or for a manager the name of the agent whose list is loaded; empty when
  // no such user is found.
  function sorumluAd() {
    if (!leadler.yonetici) return user.adSoyad
    const sorumlu = leadler.kullanicilar.find((k) => k.id === leadler.yuklenen.sorumluId)
    return sorumlu ? `${sorumlu.name} ${sorumlu.lastName}` : ''
  }
  const analizEt = () =>
    calistir(async () => {
      const gidecekler = analizEdilecekler(leadler.liste.veri, new Date())
      if (!gidecekler.length) return void showInfo({ message: 'Analiz edilecek uygun lead bulunamadı.' })
      hata.value = ''
      try {
        const { data } = await api.post<OncelikPlani>(
          '/api/crm/ai/analiz/oncelik-plani',
          {
            leadler: gidecekler,
            sorumluAd: sorumluAd(),
          },
          UZUN_SURER,
        )
        // A raw reply means there is no plan to read. Returning here leaves the former plan, shown
        // and stored, as it was.
        if (data.hamYanit) {
          hata.value = `AI yanıtı işlenemedi. Ham yanıt: ${data.hamYanit.slice(0, 200)}`
          return
        }
        // Built after the answer has come, so an id that is not in the list by then is left out of
        // the plan.
        const bulunan = new Map(leadler.liste.veri.map((lead) => [lead.id, lead]))
        plan.value = {
          sonuc: listeOku<OncelikOgesi>(data.oncelikler).flatMap((oge) => {
            const lead = bulunan.get(oge.id)
            return lead ? [{ ...oge, lead }] : []
          }),
          analizlenen: data.toplamAnalizlenen || gidecekler.length,
        }
        // The whole leads are stored with their note dates, so the comparison in islenenler still
        // works after a reload.
        sekmeDepo.setItem(ANAHTAR.oncelikPlani, JSON.stringify(plan.value))
      } catch (e) {
        hata.value = hataMetni(e, 'Bilinmeyen hata')
      }
    })
  return reactive({ plan, islenenler, acik, hata, mesgul, analizEt })
}
export type OncelikDurumu = ReturnType<typeof useOncelikPlani>
