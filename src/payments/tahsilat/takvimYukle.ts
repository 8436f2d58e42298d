import { computed, onMounted, ref, watch } from 'vue'
import { api, listeOku } from '../../shared/api'
import { useYukleyici } from '../../shared/yukle'
import { hekimCipleri } from './borclu'
import { herSubeden, subeKumesi, useSubeKisaAdi } from './subeler'
import { takvimleriBirlestir } from './takvimBirlestir'
import type { Ilerleme, TahsilatTakvim } from './types'

export interface TakvimOzellikleri {
  /** The active branch. */
  subeId?: number
  /** The branches to merge; without them the active one stands alone. */
  subeIds?: readonly number[]
  ay: number
  yil: number
}
interface Kapsam {
  subeler: readonly number[]
  ay: number
  yil: number
  hekim: string
}

/** Quick changes of the month or of the branch set are gathered, in ms. */
const BEKLEME = 400
const BOSTA: Ilerleme = { aktif: false, done: 0, total: 0 }

async function takvimGetir(subeId: number, { ay, yil, hekim }: Kapsam): Promise<TahsilatTakvim> {
  const params = { subeId, ay, yil, hekimAd: hekim || undefined }
  const { data } = await api.get<TahsilatTakvim | null>('/api/v2/klinik/tahsilat/takvim', { params })
  // An empty answer is no empty month.
  if (!data) throw new Error('Boş yanıt')
  return { ...data, gunler: listeOku(data.gunler), hekimListesi: listeOku(data.hekimListesi) }
}

/** The month of one branch or of several merged, perhaps only one doctor's patients. Merged answers are remembered. */
export function useTakvimYukleme(props: TakvimOzellikleri) {
  const subeKisaAdi = useSubeKisaAdi()
  const hekim = ref('')
  const kapsam = computed<Kapsam>(() => ({
    subeler: subeKumesi(props.subeIds ?? [], props.subeId),
    ay: props.ay,
    yil: props.yil,
    hekim: hekim.value,
  }))
  const birlesik = computed(() => kapsam.value.subeler.length > 1)

  let bellek = new Map<string, TahsilatTakvim>()
  let gecikme = 0
  const ilerleme = ref(BOSTA)

  const takvim = useYukleyici(
    async (k: Kapsam, enYeni): Promise<TahsilatTakvim | null> => {
      const bekle = gecikme
      gecikme = 0
      // An answer that is still under way when the memory is emptied goes into the old one.
      const kayitlar = k.subeler.length > 1 ? bellek : new Map<string, TahsilatTakvim>()
      const total = k.subeler.length
      let done = 0
      const ilerle = () => enYeni() && (ilerleme.value = { aktif: true, done: done++, total })
      ilerle()
      try {
        if (bekle) await new Promise((coz) => setTimeout(coz, bekle))
        if (!enYeni()) return null
        const { gelenler, gelmeyenler } = await herSubeden(
          k.subeler,
          [k.ay, k.yil, k.hekim].join('|'),
          kayitlar,
          (id) => takvimGetir(id, k),
          ilerle,
        )
        if (total === 1) return gelenler[0]
        const eksikSubeler = gelmeyenler.map((id) => subeKisaAdi(id) || `#${id}`)
        return { ...takvimleriBirlestir(gelenler), eksikSubeler }
      } finally {
        if (enYeni()) ilerleme.value = BOSTA
      }
    },
    (): TahsilatTakvim | null => null,
    { hataMetni: 'Takvim alınamadı' },
  )

  function yukle(bekle = 0) {
    const { subeler, ay, yil } = kapsam.value
    if (subeler.length && ay && yil) {
      gecikme = bekle
      return void takvim.yukle(kapsam.value)
    }
    takvim.sifirla()
    ilerleme.value = BOSTA
  }
  function refresh() {
    bellek = new Map()
    yukle()
  }
  onMounted(refresh)
  watch(hekim, refresh)
  watch(
    () => JSON.stringify({ ...kapsam.value, hekim: '' }),
    () => yukle(birlesik.value ? BEKLEME : 0),
  )

  // The doctors' chips stay while one of them loads the month anew.
  const hekimler = ref<ReturnType<typeof hekimCipleri>>([])
  watch(
    takvim.veri,
    (gelen) => {
      if (!gelen) return
      hekimler.value = hekimCipleri(gelen.hekimListesi)
      // A choice that is no longer offered would narrow the figures unseen.
      if (hekim.value && !hekimler.value.some((h) => h.deger === hekim.value)) hekim.value = ''
    },
    { flush: 'sync' },
  )
  return { takvim, hekim, hekimler, birlesik, kapsam, ilerleme, refresh }
}
