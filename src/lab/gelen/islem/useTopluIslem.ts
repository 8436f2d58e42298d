import { shallowRef } from 'vue'
import { useKayitIslemleri } from '../../../shared/kayitIslemi'
import type { Degisen, Hal } from '../../../shared/liste/isaretliler'
import { klinikteMi } from '../../olcu'
import { olcuAdi, uyeKararlari } from '../../olcuHali'
import type { OlcuHatasi, OlcuListeSatiri } from '../../types'
import { kisaTarih, subeEtiketi } from '../satir'
import { asamaAd } from '../sekmeler'
import type { GelenOlculer } from '../useGelenOlculer'

/** What a change of ticked orders rests on. */
export type OlcuHal = Hal<OlcuListeSatiri>
export const ASAMA_HALI: OlcuHal = {
  Aşama({ durum, aktifAsamaDurum }) {
    const is = aktifAsamaDurum ? ', başlanmış' : klinikteMi(durum) ? '' : ', başlanmamış'
    return `${asamaAd(durum)}${is}`
  },
}
/** The doctors on offer are the branch's. */
export const HEKIM_HALI = {
  belirleyen: { Klinik: subeEtiketi } as OlcuHal,
  hal: { Hekim: (satir) => satir.doktorAdSoyad } as OlcuHal,
}
export const UYE_HALI: OlcuHal = { ...ASAMA_HALI, Üyeler: uyeKararlari }
export const KLINIK_HALI: OlcuHal = {
  ...UYE_HALI,
  Takıldı: ({ takildiTarih }) => takildiTarih && kisaTarih(takildiTarih),
}

/** What a bulk change answers; the orders that were refused come with the reason. */
export interface TopluYanit {
  basarili?: unknown[]
  hatalar?: OlcuHatasi[]
}

/**
 * Changes of the orders that were ticked when the dialog opened, whatever becomes of them in the list behind it:
 * `topluDegistir({ ...secililer, hal, gonder, …, sonra: bitti })`.
 */
export function useTopluIslem(gelen: GelenOlculer) {
  const { gorulenler, satirlar, adet, sube } = gelen.secim
  const simdikiler = shallowRef<readonly OlcuListeSatiri[]>([])
  const { mesgul, topluDegistir } = useKayitIslemleri(async () => {
    const okunanlar = await gelen.secilileriOku(gorulenler)
    if (okunanlar) simdikiler.value = okunanlar
    return !!okunanlar
  })
  const secililer = { gorulenler, simdikiler: () => simdikiler.value, ad: olcuAdi }
  /** The dialog goes. Orders that were left as they are stay ticked, unless they have left the tab. */
  function bitti(kalanlar: readonly Degisen<OlcuListeSatiri>[]): Promise<boolean> {
    gelen.topluAc(null)
    gelen.secim.birak(kalanlar)
    void gelen.sayilariYukle()
    return gelen.yukle()
  }
  return { secim: { satirlar, adet, sube }, mesgul, topluDegistir, secililer, bitti }
}
