/*
 * Loads the payments and the expenses of one branch and period into two separate loaders and
 * decides when each is asked for. `useDonem` is given `yukle`, which remembers the request;
 * `sekmeyiYukle` then fetches only the open tab's list. The other list waits until its tab is
 * opened. Role changes and silent refreshes go through the same function, so they reuse the
 * remembered request.
 */
import { computed, ref, watch } from 'vue'
import { api, listeOku } from '../../shared/api'
import { sayi } from '../../shared/bicim'
import { useUser } from '../../shared/oturum/user'
import { useYukleyici } from '../../shared/yukle'
import type { DonemIstegi } from '../../shared/oturum/useSubeDonemi'
import { giderleriGetir } from './giderListesi'
import type { BlokedeOdeme, FinansHarici, FinansOdeme, FinansTaksit, Gider } from './types'
import { useDonem } from './useDonem'
import { finansaGirer, serbestDonemMi } from './yetki'

/**
 * Built by a function, so that each reset gets new arrays. The casts matter too: `FinansOdemeleri`
 * is inferred from here.
 */
const bosOdemeler = () => ({
  odemeler: [] as FinansOdeme[],
  blokedeler: [] as BlokedeOdeme[],
  blokedeToplam: 0,
  /** Of the payments, what had been charged before the period. */
  gecGelenToplam: 0,
  hariciler: [] as FinansHarici[],
  taksitler: [] as FinansTaksit[],
})
export type FinansOdemeleri = ReturnType<typeof bosOdemeler>

/**
 * `taksitli` is taken out of the body and only decides whether the plans are requested. One
 * failing request fails the whole load.
 */
async function odemeleriGetir({ taksitli, ...istek }: DonemIstegi & { taksitli: boolean }): Promise<FinansOdemeleri> {
  const sor = (yol: string) => api.post(`/api/v2/klinik/finans/${yol}`, istek)
  const [odeme, harici, taksit] = await Promise.all([
    sor('odeme-list'),
    sor('odeme-harici-list'),
    taksitli ? sor('plan-list') : null,
  ])
  const yanit = (odeme.data ?? {}) as Record<string, unknown>
  return {
    odemeler: listeOku(yanit.liste),
    blokedeler: listeOku(yanit.blokedeListe),
    blokedeToplam: sayi(yanit.blokedeToplam),
    gecGelenToplam: sayi(yanit.gecGelenToplam),
    hariciler: listeOku(harici.data),
    taksitler: listeOku(taksit?.data),
  }
}

/** What the finance screen's two tabs share: who may see what, the period, and the lists loaded for it. */
export function useFinans() {
  const user = useUser()
  const girer = computed(() => finansaGirer(user.rolAd, user.aktifSube?.id))
  const serbest = computed(() => serbestDonemMi(user.rolAd))
  const mudur = computed(() => user.rolAd === 'ROLE_MUDUR')

  const sekme = ref<'odeme' | 'gider'>('odeme')
  const odemeler = useYukleyici(odemeleriGetir, bosOdemeler, { hataMetni: 'Ödemeler yüklenemedi.' })
  const giderler = useYukleyici(giderleriGetir, (): Gider[] => [], { hataMetni: 'Giderler yüklenemedi.' })

  /** What the lists on the screen were asked for. */
  let istenen: DonemIstegi | null = null
  async function sekmeyiYukle(ayar?: { sessiz?: boolean }) {
    if (!istenen) return false
    if (sekme.value === 'gider') return giderler.yukle(istenen, ayar)
    return odemeler.yukle({ ...istenen, taksitli: mudur.value }, ayar)
  }
  function yukle(yeni: DonemIstegi | null) {
    // The other tab's rows are another branch's or period's now.
    if (JSON.stringify(yeni) !== JSON.stringify(istenen)) {
      odemeler.sifirla()
      giderler.sifirla()
    }
    // Set after the comparison above and before the load below, which reads it.
    istenen = yeni
    void sekmeyiYukle()
  }
  const { donem, subeId, gun, getir } = useDonem(
    () => girer.value,
    yukle,
    () => !serbest.value,
  )
  // The role decides whether plans are requested, so payments loaded under the former role are
  // dropped.
  watch(mudur, () => {
    odemeler.sifirla()
    void sekmeyiYukle()
  })
  watch(sekme, () => {
    // Only rows count: a period without any is asked for again whenever its tab is opened.
    const dolu = sekme.value === 'gider' ? giderler.veri.value.length : odemeler.veri.value.odemeler.length
    if (!dolu) void sekmeyiYukle()
  })
  const yenile = () => sekmeyiYukle({ sessiz: true })

  return { girer, serbest, mudur, sekme, odemeler, giderler, donem, subeId, gun, getir, yenile }
}
