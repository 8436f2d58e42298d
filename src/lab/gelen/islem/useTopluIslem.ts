import { shallowRef } from 'vue'
import { useKayitIslemleri } from '../../../shared/kayitIslemi'
import type { Degisen, Hal } from '../../../shared/liste/isaretliler'
import { disNoKisa } from '../../../treatment/dis/disNo'
import { klinikteMi } from '../../olcu'
import type { OlcuHali, OlcuHatasi, OlcuListeSatiri } from '../../types'
import { kisaTarih, subeEtiketi, uyeDurumlari } from '../satir'
import { asamaAd, sekmede } from '../sekmeler'
import type { GelenOlculer } from '../useGelenOlculer'

/** What a change of ticked orders rests on: it leaves those of which this reads otherwise by now. */
export type OlcuHal = Hal<OlcuListeSatiri>
export const ASAMA_HALI: OlcuHal = {
  Aşama({ durum, aktifAsamaDurum }) {
    const is = aktifAsamaDurum ? ', başlanmış' : klinikteMi(durum) ? '' : ', başlanmamış'
    return `${asamaAd(durum)}${is}`
  },
}
export const HEKIM_HALI: OlcuHal = { Klinik: subeEtiketi, Hekim: (satir) => satir.doktorAdSoyad }
/** The clinic's verdicts, tooth by tooth. */
const uyeler = (satir: OlcuListeSatiri) =>
  uyeDurumlari([satir])
    .map(({ kod, isaret }) => {
      const kararlilar = satir.uyeList.filter(({ durum }) => (durum || 'A') === kod)
      return `${isaret} ${kararlilar.map(({ disNo }) => disNoKisa(disNo)).join(' ')}`
    })
    .join(' ')
export const UYE_HALI: OlcuHal = { ...ASAMA_HALI, Üyeler: uyeler }
export const KLINIK_HALI: OlcuHal = {
  ...UYE_HALI,
  Takıldı: ({ takildiTarih }) => takildiTarih && kisaTarih(takildiTarih),
}

const olcuHali = (satir: OlcuListeSatiri): OlcuHali & { id: number } => ({
  id: satir.id,
  durum: satir.durum,
  aktifAsamaDurum: satir.aktifAsamaDurum,
  tip: satir.tip,
  tarih: satir.tarih,
  doktorAdSoyad: satir.doktorAdSoyad,
  takildiTarih: satir.takildiTarih,
  uyeler: Object.fromEntries(satir.uyeList.map(({ id, durum }) => [id, durum])),
})
/** The orders of a change, and how they were seen. */
export const olculerGovdesi = (satirlar: readonly OlcuListeSatiri[]) => ({
  olcuIds: satirlar.map(({ id }) => id),
  gorulenler: satirlar.map(olcuHali),
})

/** What a bulk change answers; the orders that were refused come with the reason. */
export interface TopluYanit {
  basarili?: unknown[]
  hatalar?: OlcuHatasi[]
}

/** Changes of the ticked orders: `topluDegistir({ ...secililer(), hal, gonder, …, sonra: bitti })`. */
export function useTopluIslem(gelen: GelenOlculer) {
  const simdikiler = shallowRef<readonly OlcuListeSatiri[]>([])
  const { mesgul, topluDegistir } = useKayitIslemleri(async () => {
    const okunanlar = await gelen.secilileriOku()
    if (okunanlar) simdikiler.value = okunanlar
    return !!okunanlar
  })
  const secililer = () => ({
    gorulenler: gelen.secim.gorulenler,
    simdikiler: () => simdikiler.value,
    ad: ({ id, hastaAdSoyad }: OlcuListeSatiri) => `#${id} ${hastaAdSoyad}`.trim(),
  })
  /** The dialog goes. Orders that were left as they are stay ticked, unless they have left the tab. */
  function bitti(kalanlar: readonly Degisen<OlcuListeSatiri>[]): Promise<boolean> {
    const kalir = ({ durum }: OlcuListeSatiri) => gelen.mod === 'arsiv' || sekmede(gelen.sekme, durum)
    gelen.topluAc(null)
    gelen.secim.birak(kalanlar.filter(({ simdi }) => simdi && kalir(simdi)))
    void gelen.sayilariYukle()
    return gelen.yukle()
  }
  return { mesgul, topluDegistir, secililer, bitti }
}
