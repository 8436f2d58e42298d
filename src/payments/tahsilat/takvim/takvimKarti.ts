import { computed, reactive, watch } from 'vue'
import { api, listeOku, BELLI_DEGIL } from '../../../shared/api'
import { useIslem } from '../../../shared/islem'
import { yoneticiMi } from '../../../shared/oturum/roller'
import { gunMetni } from '../../../shared/tarih'
import { useUser } from '../../../shared/oturum/user'
import { subeninAyi, useAyYukleme, type AyOzellikleri } from '../ayYukleme'
import { takvimleriBirlestir } from '../birlestir'
import { secimOzeti } from './takvim'
import { useTakvimSecimi } from './takvimSecim'
import type { TahsilatTakvim, TakvimSatiri } from '../types'

/** The month of one branch or of several merged, day by day. */
const useTakvimYukleme = (props: AyOzellikleri) =>
  useAyYukleme<TahsilatTakvim>(
    props,
    async (k, sor) => {
      const { gelenler, eksikSubeler } = await sor('takvim', async (subeId): Promise<TahsilatTakvim> => {
        const takvim = await subeninAyi<TahsilatTakvim>('takvim', subeId, k)
        return { ...takvim, gunler: listeOku(takvim.gunler), hekimListesi: listeOku(takvim.hekimListesi) }
      })
      return k.subeler.length > 1 ? { ...takvimleriBirlestir(gelenler), eksikSubeler } : gelenler[0]
    },
    'Takvim alınamadı',
  )

/** What the parts of the calendar share: the month, the chosen days, and what a manager may do with them. */
export function useTakvimKarti(props: AyOzellikleri) {
  const user = useUser()
  const { yukleyici, kapsam, ...yukleme } = useTakvimYukleme(props)
  const gunler = computed(() => yukleyici.veri.value?.gunler ?? [])
  const secim = useTakvimSecimi(() => gunler.value.map((g) => gunMetni(g.tarih)))
  watch(yukleyici.veri, (gelen) => gelen && secim.ayaUydur(), { flush: 'sync' })

  const secilenler = computed(() =>
    secim.secili.value.flatMap((tarih) => gunler.value.find((g) => gunMetni(g.tarih) === tarih) ?? []),
  )
  const duzeltmeIptali = useIslem()

  return reactive({
    props,
    ...yukleme,
    yukleyici,
    veri: yukleyici.veri,
    subeler: computed(() => kapsam.value.subeler),
    gunler,
    secim,
    /** Nothing while no day is chosen. */
    ozet: computed(() => (secilenler.value.length ? secimOzeti(secilenler.value) : null)),
    /** The month-start correction is a manager's, in one branch at a time. */
    duzeltir: computed(() => !yukleme.birlesik.value && yoneticiMi(user.rolAd)),
    /** Links to days lead nowhere when the day lies in another month. */
    gunVar: (tarih: unknown) => gunler.value.some((g) => gunMetni(g.tarih) === gunMetni(tarih)),
    iptalMesgul: duzeltmeIptali.mesgul,
    duzeltmeyiKaldir: ({ detayId }: TakvimSatiri) =>
      duzeltmeIptali.yap({
        soru: {
          title: '↩ Ay Başı Onayını Kaldır',
          message:
            'Bu satırın ay başı onayı kaldırılacak. Satır tekrar "Bu Güne Ertelenmiş" listesine düşer. Devam edilsin mi?',
          confirmText: 'Evet, onayı kaldır',
          cancelText: 'Vazgeç',
        },
        istek: () => api.post(`/api/v2/klinik/tahsilat/detay/${detayId}/ay-basi-iptal`),
        oldu: 'Onay kaldırıldı',
        olmadi: 'İptal başarısız',
        belirsiz: BELLI_DEGIL,
        sonra: yukleme.refresh,
      }),
  })
}
export type TakvimKarti = ReturnType<typeof useTakvimKarti>
