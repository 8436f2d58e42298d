import { computed, onActivated, reactive } from 'vue'
import { api, listeOku } from '../../shared/api'
import { sayi } from '../../shared/bicim'
import { onBuroMu, yoneticiMi } from '../../shared/oturum/roller'
import { useUser } from '../../shared/oturum/user'
import { gunMetni } from '../../shared/tarih'
import { useListe, useYukleyici } from '../../shared/yukle'
import { planFarki, planliOdenmemis } from '../taksit/taksit'
import type {
  BorcKirilim,
  Odeme,
  OdemeListesi,
  OdemeTalep,
  OdemeTur,
  PlanlananOdeme,
  PlanlananOdemeListesi,
} from '../types'

/**
 * What the parts of a patient's payments tab share: the lists and who may do what. The result is reactive, so that
 * `kart.kalan` reads the same in script and template.
 */
export function useHastaOdeme(hastaId: () => number | string) {
  const user = useUser()
  const yonetici = computed(() => yoneticiMi(user.rolAd))
  const onBuro = computed(() => onBuroMu(user.rolAd))

  const liste = <T>(ad: string, hataMetni: string) =>
    useYukleyici(
      async (id: number | string): Promise<T | null> => {
        const { data } = await api.get<T>(`/api/v2/klinik/hasta/${id}/${ad}`)
        // An empty answer is no debt of 0.
        if (!data) throw new Error(hataMetni)
        return data
      },
      (): T | null => null,
      { hataMetni },
    )
  const odeme = liste<OdemeListesi>('odeme-list', 'Odeme listesi yuklenemedi')
  const plan = liste<PlanlananOdemeListesi>('planlanan-odeme-list', 'Ödeme planı yüklenemedi')
  const talep = useListe<OdemeTalep>((id) => `/api/v2/klinik/hasta/${id}/odeme-talep-liste`, { sessiz: true })

  const odemeler = computed(() =>
    listeOku<Odeme>(odeme.veri.value?.odemeler).map((o) => ({
      ...o,
      odemeTarihi: gunMetni(o.odemeTarihi),
      kesintiMiktar: sayi(o.kesintiMiktar),
    })),
  )
  const satirlar = computed(() => listeOku<PlanlananOdeme>(plan.veri.value?.items))
  const kalan = computed(() => sayi(odeme.veri.value?.kalan))
  const hazir = computed(() => odeme.taze.value && plan.taze.value)

  /** With data on the screen, the list itself says that it is out of date. */
  const odemeYukle = () => odeme.yukle(hastaId(), { sessiz: odeme.geldi.value })
  const planiYukle = () => plan.yukle(hastaId(), { sessiz: plan.geldi.value })
  /** For whom the payments are enough. */
  function odemeleriYukle() {
    void planiYukle()
    return odemeYukle()
  }
  const talepleriYukle = () => talep.yukle(hastaId())
  /** Answers true when both lists are fresh. */
  const yukle = async () => (await Promise.all([odemeYukle(), planiYukle()])).every(Boolean)

  // While one of the lists is newer than the other, what they said together still holds.
  const fark = computed<number>((onceki = 0) => {
    if (!hazir.value) return 0
    return odeme.yukleniyor.value || plan.yukleniyor.value ? onceki : planFarki(kalan.value, satirlar.value)
  })

  return reactive({
    hastaId: computed(hastaId),
    /** The loads themselves, for the places where their lists stand. */
    odeme,
    plan,
    talep,

    odemeler,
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
    /** Both lists are up to date: only then do debt and plan say anything about each other. */
    hazir,
    /** How far the plan is short of the debt (above 0) or beyond it. */
    fark,

    yonetici,
    onBuro,
    /** May record payments and work on the plan at all. */
    islemYapar: computed(() => yonetici.value || onBuro.value),
    /** May add instalment lines and edit open ones. */
    mayPlan: computed(
      () =>
        yonetici.value || (onBuro.value && (plan.veri.value?.addUnlocked === 1 || plan.veri.value?.editUnlocked === 1)),
    ),

    odemeleriYukle,
    yukle,
    talepleriYukle,
  })
}
export type HastaOdemeKarti = ReturnType<typeof useHastaOdeme>

/** What a choice of the payments tabs offers. While it can't be read, the choice stays empty; the tab asks again. */
export function useKatalog<T extends object>(ad: string) {
  const { veri, geldi, yukle } = useListe<T>((katalog) => `/api/v2/klinik/${katalog}`, { sessiz: true })
  // Runs on the first show too.
  onActivated(() => void (geldi.value || yukle(ad)))
  return veri
}
