import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { useUser } from '../shared/user'
import { api, listeOku } from '../shared/api'
import { sayi } from '../shared/bicim'
import { onBuroMu, yoneticiMi } from '../shared/roller'
import { useListe, useYukleyici } from '../shared/yukle'
import { planFarki, planliOdenmemis } from './taksit'
import type { BorcKirilim, Odeme, OdemeListesi, OdemeTur, PlanlananOdeme, PlanlananOdemeListesi } from './types'

/**
 * What the parts of a patient's payments tab share: both lists, who may do what, and the delete question. The result
 * is reactive, so that `kart.kalan` reads the same in script and template.
 */
export function useHastaOdeme(hastaId: () => number | string) {
  const user = useUser()
  const yonetici = computed(() => yoneticiMi(user.rolAd))
  const onBuro = computed(() => onBuroMu(user.rolAd))

  const odeme = tazeYukleyici<OdemeListesi>(hastaId, 'odeme-list', 'Odeme listesi yuklenemedi')
  const plan = tazeYukleyici<PlanlananOdemeListesi>(hastaId, 'planlanan-odeme-list', 'Ödeme planı yüklenemedi')

  const satirlar = computed(() => listeOku<PlanlananOdeme>(plan.veri.value?.items))
  const kalan = computed(() => sayi(odeme.veri.value?.kalan))
  const hazir = computed(() => odeme.taze.value && plan.taze.value)

  const silme = shallowRef<{ metin: string; sil: () => void } | null>(null)

  return reactive({
    hastaId: computed(hastaId),

    odemeler: computed(() => listeOku<Odeme>(odeme.veri.value?.odemeler)),
    toplamBorc: computed(() => sayi(odeme.veri.value?.toplamBorc)),
    toplamOdeme: computed(() => sayi(odeme.veri.value?.toplamOdeme)),
    /** The remaining debt. */
    kalan,
    toplamKesinti: computed(() => sayi(odeme.veri.value?.toplamKesinti)),
    tedaviTipKirilim: computed(() => listeOku<BorcKirilim>(odeme.veri.value?.tedaviTipKirilim)),
    hekimKirilim: computed(() => listeOku<BorcKirilim>(odeme.veri.value?.hekimKirilim)),
    doktorlar: computed(() => listeOku<{ id: number; adSoyad: string }>(odeme.veri.value?.doktorListesi)),

    odemeTurler: useKatalog<OdemeTur>('odeme-turler'),

    satirlar,
    /** Planned, but not paid yet. */
    planli: computed(() => planliOdenmemis(satirlar.value)),
    /** How far the plan is short of the debt (above 0) or beyond it. Without both lists nothing can be said about it. */
    fark: computed(() => (hazir.value ? planFarki(kalan.value, satirlar.value) : 0)),

    /** The plan on screen is this very patient's, and no later reload of it has failed. */
    planTaze: plan.taze,
    /** The same of both lists: only then do debt and plan say anything about each other. */
    hazir,
    /** The first load of this patient's payments; a plain reload leaves the screen as it is. */
    ilkYukleme: computed(() => odeme.yukleniyor.value && !odeme.veri.value),

    yonetici,
    onBuro,
    /** May record payments and work on the plan at all. */
    islemYapar: computed(() => yonetici.value || onBuro.value),
    /** May add instalment lines and edit open ones. */
    mayPlan: computed(
      () =>
        yonetici.value || (onBuro.value && (plan.veri.value?.addUnlocked === 1 || plan.veri.value?.editUnlocked === 1)),
    ),

    odemeleriYukle: odeme.yukle,
    planiYukle: plan.yukle,
    /** Answers true when both lists are fresh. */
    async yukle() {
      const sonuc = await Promise.all([odeme.yukle(), plan.yukle()])
      return sonuc.every(Boolean)
    },

    silme,
    /** Opens the tab's delete question; `sil` runs when it is answered yes. */
    silSor(metin: string, sil: () => void) {
      silme.value = { metin, sil }
    },
  })
}
export type HastaOdemeKarti = ReturnType<typeof useHastaOdeme>

/** What a choice of the payments tabs offers. While it can't be read, the choice stays empty. */
export function useKatalog<T extends object>(ad: string) {
  const { veri, yukle } = useListe<T>((katalog) => `/api/v2/klinik/${katalog}`, { sessiz: true })
  void yukle(ad)
  return veri
}

/** One list of the patient that also knows whether it can still be relied on. */
function tazeYukleyici<T>(hastaId: () => number | string, liste: string, hataMetni: string) {
  const { veri, yukleniyor, hata, yukle } = useYukleyici(
    async (id: string): Promise<T | null> => (await api.get<T>(`/api/v2/klinik/hasta/${id}/${liste}`)).data,
    (): T | null => null,
    { hataMetni },
  )
  const bozuk = ref(false)
  // The list may also be read again by itself, once the connection is back.
  watch(veri, () => (bozuk.value = false), { flush: 'sync' })
  return {
    veri,
    yukleniyor,
    taze: computed(() => veri.value !== null && !bozuk.value),
    async yukle() {
      const oldu = await yukle(String(hastaId()))
      // An answer that came too late says nothing about the newer one.
      if (!oldu && hata.value) bozuk.value = true
      return oldu
    },
  }
}
