import { computed, onMounted, ref, watch } from 'vue'
import { api, listeOku } from '../../shared/api'
import { useYukleyici } from '../../shared/yukle'
import { listeleriBirlestir, ozetleriBirlestir } from './borcluBirlestir'
import { herSubeden, subeKumesi, useSubeKisaAdi } from './subeler'
import type { BorcluHasta, Ilerleme, TahsilatListesi, TahsilatOzet } from './types'

export interface BorcluOzellikleri {
  /** The active branch. */
  subeId?: number
  /** The branches to merge; without them the active one stands alone. */
  subeIds?: readonly number[]
  ay: number
  yil: number
  /** A manager. */
  isMudur?: boolean
  /** The role may make the month's list and change instalments; `canEditNow`: these are open at this moment. */
  canEdit?: boolean
  canEditNow?: boolean
  detayMode?: boolean
  /** `snapshot` lists the month's frozen debtors, `yeni` those outside them. */
  mode?: 'snapshot' | 'yeni'
}

/** A month of some branches, perhaps only one doctor's patients. */
interface Kapsam {
  subeler: readonly number[]
  ay: number
  yil: number
  hekim: string
  mode: 'snapshot' | 'yeni'
}

/** Quick changes of the branch set are gathered, in ms. */
const BEKLEME = 400
const BOSTA: Ilerleme = { aktif: false, done: 0, total: 0 }

async function getir<T>(yol: string, subeId: number, { ay, yil, hekim }: Kapsam, hastaId?: number): Promise<T> {
  const params = { subeId, ay, yil, hekimAd: hekim || undefined, hastaId }
  const { data } = await api.get<T | null>(`/api/v2/klinik/tahsilat/${yol}`, { params })
  // An empty answer is no empty list.
  if (!data) throw new Error('Boş yanıt')
  return data
}
async function listeGetir(subeId: number, k: Kapsam, hastaId?: number): Promise<TahsilatListesi> {
  const yol = k.mode === 'yeni' ? 'borclu-yeni' : 'borclu-liste'
  const liste = await getir<TahsilatListesi>(yol, subeId, k, hastaId)
  return { ...liste, hastalar: listeOku(liste.hastalar), hekimListesi: listeOku(liste.hekimListesi) }
}
const ozetGetir = (subeId: number, k: Kapsam) => getir<TahsilatOzet>('ozet', subeId, k)

/**
 * The debtors of one branch or of several merged, and the month's summary. Answers of merged branches are remembered: one
 * branch more, or a month seen before, asks only for what is missing.
 */
export function useBorcluYukleme(props: BorcluOzellikleri, listelendi: (hastaIds: number[]) => void) {
  const subeKisaAdi = useSubeKisaAdi()
  const hekim = ref('')
  const kapsam = computed<Kapsam>(() => ({
    subeler: subeKumesi(props.subeIds ?? [], props.subeId),
    ay: props.ay,
    yil: props.yil,
    hekim: hekim.value,
    mode: props.mode ?? 'snapshot',
  }))
  const birlesik = computed(() => kapsam.value.subeler.length > 1)

  // An answer that is still under way when the memory is emptied goes into the old one.
  const yeniBellek = () => ({ listeler: new Map<string, TahsilatListesi>(), ozetler: new Map<string, TahsilatOzet>() })
  let bellek = yeniBellek()
  const bellegi = (k: Kapsam) => (k.subeler.length > 1 ? bellek : yeniBellek())

  const sor = async <T>(
    k: Kapsam,
    kayitlar: Map<string, T>,
    getir: (subeId: number, k: Kapsam) => Promise<T>,
    biriGeldi?: () => void,
  ) => {
    const anahtar = [k.ay, k.yil, k.hekim, k.mode].join('|')
    const { gelenler, gelmeyenler } = await herSubeden(k.subeler, anahtar, kayitlar, (id) => getir(id, k), biriGeldi)
    return { gelenler, gelmeyenler: gelmeyenler.map((id) => subeKisaAdi(id) || `#${id}`) }
  }

  const ilerleme = ref(BOSTA)
  let gecikme = 0
  /** Tells one full load from the next. */
  let nesil = 0
  /** Merged branches that have no list for the month, and those whose summary is missing. */
  const listesizler = ref<string[]>([])
  const ozetsizler = ref<string[]>([])
  const liste = useYukleyici(
    async (k: Kapsam, enYeni): Promise<TahsilatListesi | null> => {
      nesil++
      const bekle = gecikme
      gecikme = 0
      const total = k.subeler.length
      let done = 0
      const ilerle = () => enYeni() && (ilerleme.value = { aktif: true, done: done++, total })
      ilerle()
      try {
        if (bekle) await new Promise((coz) => setTimeout(coz, bekle))
        if (!enYeni()) return null
        if (k.mode === 'snapshot') void ozet.yukle(k)
        const { gelenler, gelmeyenler } = await sor(k, bellegi(k).listeler, listeGetir, ilerle)
        if (!enYeni()) return null
        const birlesen = total > 1
        const veri = birlesen
          ? { ...listeleriBirlestir(k.ay, k.yil, gelenler), eksikSubeler: gelmeyenler }
          : gelenler[0]
        const listesiz = gelenler.filter((l) => birlesen && l.listeOlusturuldu !== 1)
        listesizler.value = listesiz.map((l) => l.subeAd || `#${l.subeId}`)
        listelendi(veri.hastalar.map((h) => h.hastaId))
        return veri
      } finally {
        if (enYeni()) ilerleme.value = BOSTA
      }
    },
    (): TahsilatListesi | null => null,
    { hataMetni: 'Borçlu liste alınamadı' },
  )
  const ozet = useYukleyici(
    async (k: Kapsam, enYeni) => {
      const { gelenler, gelmeyenler } = await sor(k, bellegi(k).ozetler, ozetGetir)
      if (enYeni()) ozetsizler.value = gelmeyenler
      return k.subeler.length > 1 ? ozetleriBirlestir(gelenler) : gelenler[0]
    },
    (): TahsilatOzet | null => null,
    { sessiz: true },
  )

  function yukle(bekle = 0) {
    const { subeler, ay, yil } = kapsam.value
    if (subeler.length && ay && yil) {
      gecikme = bekle
      return void liste.yukle(kapsam.value)
    }
    liste.sifirla()
    ilerleme.value = BOSTA
  }
  function refresh() {
    bellek = yeniBellek()
    yukle()
  }
  onMounted(refresh)
  watch(hekim, refresh)
  watch(
    () => JSON.stringify({ ...kapsam.value, hekim: '' }),
    () => {
      // The former month's summary may still be on its way.
      ozet.sifirla()
      yukle(birlesik.value ? BEKLEME : 0)
    },
  )

  const listeyiDegistir = (degisim: (eski: TahsilatListesi) => TahsilatListesi) =>
    liste.degistir((eski) => eski && degisim(eski))
  const sonSatirIstegi = new Map<string, symbol>()

  /** After a change of one patient only that row and the summary are asked for again. Answers the row's patient if so. */
  async function satiriTazele(hastaId: number | string): Promise<number | undefined> {
    const ayni = (h: BorcluHasta) => String(h.hastaId) === String(hastaId)
    const eski = liste.veri.value?.hastalar.find(ayni)
    // A list that is on its way may have been read before the change.
    if (!eski || props.mode === 'yeni' || liste.yukleniyor.value) return void refresh()

    const k = kapsam.value
    const subeId = eski.subeId || k.subeler[0]
    const benim = Symbol()
    sonSatirIstegi.set(String(hastaId), benim)
    const baslangic = nesil
    const yanit = await listeGetir(subeId, k, eski.hastaId).catch(() => null)
    if (nesil !== baslangic || sonSatirIstegi.get(String(hastaId)) !== benim) return undefined
    const gelen = yanit?.hastalar[0]
    if (!gelen) return void refresh()
    const yeni = birlesik.value ? { ...gelen, subeAd: eski.subeAd, subeId: eski.subeId } : gelen
    listeyiDegistir((l) => ({ ...l, hastalar: l.hastalar.map((h) => (ayni(h) ? yeni : h)) }))
    for (const kayitlar of [bellek.listeler, bellek.ozetler])
      for (const anahtar of kayitlar.keys()) if (anahtar.startsWith(`${subeId}|`)) kayitlar.delete(anahtar)
    void toplamlariTazele(k, baslangic)
    return eski.hastaId
  }
  async function toplamlariTazele(k: Kapsam, baslangic: number) {
    const geldi = await ozet.yukle(k)
    const yeni = ozet.veri.value
    if (geldi && yeni && nesil === baslangic)
      listeyiDegistir((l) => ({
        ...l,
        buAyOdenen: yeni.aylikOdenenToplam,
        buAyBlokede: yeni.aylikBlokede ?? l.buAyBlokede,
      }))
  }

  return { hekim, birlesik, liste, listesizler, ozetsizler, ozet, ilerleme, refresh, satiriTazele }
}
