import { computed, onMounted, ref, watch } from 'vue'
import { hatirlatmaVarsa } from '../../clinic/cerceve/yoklamalar'
import { api } from '../../shared/api'
import { topla } from '../../shared/liste/liste'
import { trSirala } from '../../shared/metin'
import { useYukleyici } from '../../shared/yukle'
import { subeKumesi, useHerSubeden } from './subeler'
import { HEKIMSIZ, type HekimAdedi, type Ilerleme } from './types'

export interface AyOzellikleri {
  /** The active branch. */
  subeId?: number
  /** The branches to merge; without them the active one stands alone. */
  subeIds?: readonly number[]
  ay: number
  yil: number
}
/** A month of some branches, perhaps only one doctor's patients. */
export interface AyKapsami {
  subeler: readonly number[]
  ay: number
  yil: number
  hekim: string
}
/** Asks each branch; under the name the answers of merged ones are remembered. */
type Sor = <Y>(ad: string, getir: (subeId: number) => Promise<Y>) => Promise<{ gelenler: Y[]; eksikSubeler: string[] }>

/** Quick changes of the month or of the branch set are gathered, in ms. */
const BEKLEME = 400
const BOSTA: Ilerleme = { aktif: false, done: 0, total: 0 }

/** One branch's part of a month. */
export async function subeninAyi<T>(yol: string, subeId: number, { ay, yil, hekim }: AyKapsami, ek = {}): Promise<T> {
  const params = { subeId, ay, yil, hekimAd: hekim || undefined, ...ek }
  const { data } = await api.get<T | null>(`/api/v2/klinik/tahsilat/${yol}`, { params })
  // An empty answer is no empty month.
  if (!data) throw new Error('Boş yanıt')
  return data
}

/** The doctors' chips: all of them, then those with a name, the busiest before the others. */
export const hekimCipleri = (hekimler: readonly HekimAdedi[]) =>
  hekimler.length
    ? [
        { deger: '', ad: '👨‍⚕️ Tümü', sayi: topla(hekimler, (h) => h.count), ipucu: 'Tüm hekimler' },
        ...hekimler
          .toSorted((a, b) => Number(!a.ad) - Number(!b.ad) || b.count - a.count || trSirala(a.ad ?? '', b.ad ?? ''))
          .map(({ ad, count }) => ({
            deger: ad || HEKIMSIZ,
            ad: ad || '— Atanmamış',
            sayi: count,
            ipucu: ad ? `Sadece ${ad}` : 'Hekim atanmamış hastalar',
          })),
      ]
    : []

/**
 * The month that the debtor list or the calendar shows, with its doctor filter. Answers of merged branches are
 * remembered: one branch more, or a month seen before, asks only for what is missing.
 */
export function useAyYukleme<T extends { hekimListesi: readonly HekimAdedi[] }>(
  props: AyOzellikleri,
  getir: (k: AyKapsami, sor: Sor, enYeni: () => boolean) => Promise<T>,
  hataMetni: string,
) {
  const herSubeden = useHerSubeden()
  const hatirlatma = hatirlatmaVarsa()
  /** What the frame tells of instalments that are due may have changed. */
  const hatirlat = () => void hatirlatma?.sor()
  const hekim = ref('')
  const kapsam = computed<AyKapsami>(() => ({
    subeler: subeKumesi(props.subeIds ?? [], props.subeId),
    ay: props.ay,
    yil: props.yil,
    hekim: hekim.value,
  }))
  const birlesik = computed(() => kapsam.value.subeler.length > 1)
  /** The month without the doctor. */
  const donem = computed(() => JSON.stringify({ ...kapsam.value, hekim: '' }))

  let bellek = new Map<string, unknown>()
  const soran =
    (k: AyKapsami, biriGeldi?: () => void): Sor =>
    <Y>(ad: string, getir: (subeId: number) => Promise<Y>) => {
      // An answer that is still under way when the memory is emptied goes into the old one.
      const kayitlar = (k.subeler.length > 1 ? bellek : new Map()) as Map<string, Y>
      return herSubeden(k.subeler, async (subeId) => {
        const anahtar = [subeId, ad, k.ay, k.yil, k.hekim].join('|')
        try {
          const yanit = kayitlar.get(anahtar) ?? (await getir(subeId))
          kayitlar.set(anahtar, yanit)
          return yanit
        } finally {
          biriGeldi?.()
        }
      })
    }
  function unut(subeId: number) {
    for (const anahtar of bellek.keys()) if (anahtar.startsWith(`${subeId}|`)) bellek.delete(anahtar)
  }

  const ilerleme = ref(BOSTA)
  let gecikme = 0
  let nesil = 0
  const yukleyici = useYukleyici(
    async (k: AyKapsami, enYeni): Promise<T | null> => {
      nesil++
      const bekle = gecikme
      gecikme = 0
      const total = k.subeler.length
      let done = 0
      const ilerle = () => enYeni() && (ilerleme.value = { aktif: true, done: done++, total })
      ilerle()
      try {
        if (bekle) await new Promise((coz) => setTimeout(coz, bekle))
        return enYeni() ? await getir(k, soran(k, ilerle), enYeni) : null
      } finally {
        if (enYeni()) ilerleme.value = BOSTA
      }
    },
    (): T | null => null,
    { hataMetni },
  )

  function yukle(bekle = 0) {
    const { subeler, ay, yil } = kapsam.value
    if (subeler.length && ay && yil) {
      gecikme = bekle
      return void yukleyici.yukle(kapsam.value)
    }
    yukleyici.sifirla()
    ilerleme.value = BOSTA
  }
  function bastan() {
    bellek = new Map()
    yukle()
  }
  onMounted(bastan)
  watch(hekim, bastan)
  watch(donem, () => yukle(birlesik.value ? BEKLEME : 0))

  // The doctors' chips stay while one of them loads the month anew.
  const sayilan = ref({ donem: '', hekimler: hekimCipleri([]) })
  watch(
    yukleyici.veri,
    (gelen) => {
      if (!gelen) return
      const hekimler = hekimCipleri(gelen.hekimListesi)
      sayilan.value = { donem: donem.value, hekimler }
      // A choice that is no longer offered would narrow the month unseen.
      if (!hekimler.some((h) => h.deger === hekim.value)) hekim.value = ''
    },
    { flush: 'sync' },
  )
  const hekimler = computed(() =>
    // Another month's counts are not known before it has arrived.
    sayilan.value.hekimler.map((cip) => (sayilan.value.donem === donem.value ? cip : { ...cip, sayi: '—' })),
  )

  return {
    yukleyici,
    kapsam,
    donem,
    birlesik,
    hekim,
    hekimler,
    ilerleme,
    soran,
    unut,
    /** Tells one full load from the next. */
    nesil: () => nesil,
    hatirlat,
    /** After a change everything is read anew. */
    refresh() {
      hatirlat()
      bastan()
    },
  }
}
