import { ref, watch } from 'vue'
import { listeOku } from '../../../shared/api'
import { useYukleyici } from '../../../shared/yukle'
import { subeninAyi, useAyYukleme, type AyKapsami, type AyOzellikleri } from '../ayYukleme'
import { listeleriBirlestir, ozetleriBirlestir } from '../birlestir'
import type { BorcluHasta, TahsilatListesi, TahsilatOzet } from '../types'

export interface BorcluOzellikleri extends AyOzellikleri {
  /** A manager. */
  isMudur?: boolean
  /** The role may make the month's list and change instalments; `canEditNow`: these are open at this moment. */
  canEdit?: boolean
  canEditNow?: boolean
  detayMode?: boolean
  /** `snapshot` lists the month's frozen debtors, `yeni` those outside them. */
  mode?: 'snapshot' | 'yeni'
}

/** The month's debtors and its summary. */
export function useBorcluYukleme(props: BorcluOzellikleri, listelendi: (hastaIds: number[]) => void) {
  async function listeGetir(subeId: number, k: AyKapsami, hastaId?: number): Promise<TahsilatListesi> {
    const yol = props.mode === 'yeni' ? 'borclu-yeni' : 'borclu-liste'
    const liste = await subeninAyi<TahsilatListesi>(yol, subeId, k, { hastaId })
    return { ...liste, hastalar: listeOku(liste.hastalar), hekimListesi: listeOku(liste.hekimListesi) }
  }

  /** Merged branches that have no list for the month, and those whose summary is missing. */
  const listesizler = ref<string[]>([])
  const ozetsizler = ref<string[]>([])
  const { yukleyici, kapsam, soran, unut, nesil, ...ay } = useAyYukleme<TahsilatListesi>(
    props,
    async (k, sor, enYeni): Promise<TahsilatListesi> => {
      // The rows are asked for first: the summary must not keep them waiting.
      const istenen = sor('liste', (subeId) => listeGetir(subeId, k))
      if (props.mode !== 'yeni') void ozet.yukle(k)
      const { gelenler, eksikSubeler } = await istenen
      const birlesik = k.subeler.length > 1
      const liste = birlesik ? { ...listeleriBirlestir(k.ay, k.yil, gelenler), eksikSubeler } : gelenler[0]
      if (enYeni()) {
        const listesiz = gelenler.filter((l) => birlesik && l.listeOlusturuldu !== 1)
        listesizler.value = listesiz.map((l) => l.subeAd || `#${l.subeId}`)
        listelendi(liste.hastalar.map((h) => h.hastaId))
      }
      return liste
    },
    'Borçlu liste alınamadı',
  )
  const ozet = useYukleyici(
    async (k: AyKapsami, enYeni) => {
      const { gelenler, eksikSubeler } = await soran(k)('ozet', (subeId) => subeninAyi<TahsilatOzet>('ozet', subeId, k))
      if (enYeni()) ozetsizler.value = eksikSubeler
      return k.subeler.length > 1 ? ozetleriBirlestir(gelenler) : gelenler[0]
    },
    (): TahsilatOzet | null => null,
    { hataMetni: 'Özet alınamadı', sessiz: true },
  )
  // The former month's summary may still be on its way; at once, for the new one's is asked for with the list.
  watch(ay.donem, ozet.sifirla, { flush: 'sync' })

  const listeyiDegistir = (degisim: (eski: TahsilatListesi) => TahsilatListesi) =>
    yukleyici.degistir((eski) => eski && degisim(eski))
  const sonSatirIstegi = new Map<string, symbol>()

  /** After a change of one patient only that row and the summary are asked for again. Answers the row's patient if so. */
  async function satiriTazele(hastaId: number | string): Promise<number | undefined> {
    const ayni = (h: BorcluHasta) => String(h.hastaId) === String(hastaId)
    const [eski, oteki] = yukleyici.veri.value?.hastalar.filter(ayni) ?? []
    // A list that is on its way may have been read before the change. A patient of two branches has a row for each.
    if (!eski || oteki || props.mode === 'yeni' || yukleyici.yukleniyor.value) return void ay.refresh()

    ay.hatirlat()
    const k = kapsam.value
    const subeId = eski.subeId || k.subeler[0]
    const benim = Symbol()
    sonSatirIstegi.set(String(hastaId), benim)
    const baslangic = nesil()
    const yanit = await listeGetir(subeId, k, eski.hastaId).catch(() => null)
    if (nesil() !== baslangic || sonSatirIstegi.get(String(hastaId)) !== benim) return undefined
    const gelen = yanit?.hastalar[0]
    if (!gelen) return void ay.refresh()
    const yeni = ay.birlesik.value ? { ...gelen, subeAd: eski.subeAd, subeId: eski.subeId } : gelen
    listeyiDegistir((l) => ({ ...l, hastalar: l.hastalar.map((h) => (ayni(h) ? yeni : h)) }))
    unut(subeId)
    void toplamlariTazele(k, baslangic)
    return eski.hastaId
  }
  async function toplamlariTazele(k: AyKapsami, baslangic: number) {
    const geldi = await ozet.yukle(k)
    const yeni = ozet.veri.value
    if (geldi && yeni && nesil() === baslangic)
      listeyiDegistir((l) => ({
        ...l,
        buAyOdenen: yeni.aylikOdenenToplam,
        buAyBlokede: yeni.aylikBlokede ?? l.buAyBlokede,
      }))
  }

  return { ...ay, yukleyici, listesizler, ozetsizler, ozet, satiriTazele }
}
