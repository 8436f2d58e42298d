import { computed, reactive } from 'vue'
import { api, listeOku } from '../../shared/api'
import { sayi } from '../../shared/bicim'
import type { AlanHatalari } from '../../shared/form/useFormHatalari'
import { onBuroMu, yoneticiMi } from '../../shared/oturum/roller'
import { useUser } from '../../shared/oturum/user'
import { bugun, gecmisGunHatasi, gunMetni, type Gun } from '../../shared/tarih'
import { useYukleyici } from '../../shared/yukle'
import { useKatalog } from '../odeme/useHastaOdeme'
import type { OdemeHarici, OdemeHariciTip, OdemeTur } from '../types'

/** What the parts of the tab share: the payments, what its choices offer, and who may do what. */
export function useHariciOdeme(hastaId: () => number | string) {
  const user = useUser()
  const yonetici = computed(() => yoneticiMi(user.rolAd))
  const liste = useYukleyici(
    async (id: number | string) => {
      const { data } = await api.get<{ items?: OdemeHarici[]; toplam?: number }>(
        `/api/v2/klinik/hasta/${id}/odeme-harici-list`,
      )
      const items = listeOku<OdemeHarici>(data.items).map((o) => ({ ...o, odemeTarihi: gunMetni(o.odemeTarihi) }))
      return { items, toplam: sayi(data.toplam) }
    },
    () => ({ items: [] as OdemeHarici[], toplam: 0 }),
    { hataMetni: 'Liste yuklenemedi' },
  )
  const odemeler = computed(() => liste.veri.value.items)
  /** With data on the screen, the list itself says that it is out of date. */
  const yukle = () => liste.yukle(hastaId(), { sessiz: liste.geldi.value })

  return reactive({
    hastaId: computed(hastaId),
    liste,
    odemeler,
    yukle,
    tipler: useKatalog<OdemeHariciTip>('odeme-harici-tipler'),
    odemeTurler: useKatalog<OdemeTur>('odeme-turler'),
    yonetici,
    islemYapar: computed(() => yonetici.value || onBuroMu(user.rolAd)),
  })
}
export type HariciOdemeKarti = ReturnType<typeof useHariciOdeme>

export const bosHariciForm = () => ({
  odemeTarihi: bugun(),
  hariciTipId: null as number | null,
  odemeTurId: null as number | null,
  /** An emptied number field gives an empty text. */
  miktar: '' as number | '',
  aciklama: '',
})
export type HariciForm = ReturnType<typeof bosHariciForm>

/** The day that a stored payment has already isn't judged again. */
export const hariciHatalari = (form: HariciForm, kayitliGun?: Gun): AlanHatalari<keyof HariciForm> => ({
  hariciTipId: !form.hariciTipId && 'Tip seçiniz',
  odemeTurId: !form.odemeTurId && 'Ödeme tür seçiniz',
  miktar: sayi(form.miktar) <= 0 && 'Miktar giriniz',
  odemeTarihi: form.odemeTarihi !== kayitliGun && gecmisGunHatasi(form.odemeTarihi),
})
