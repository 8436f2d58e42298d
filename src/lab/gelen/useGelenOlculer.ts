import { useStorage } from '@vueuse/core'
import { computed, proxyRefs, reactive, ref, watch } from 'vue'
import { api, listeIste, yokMu } from '../../shared/api'
import { yerelDepo } from '../../shared/depo'
import { ARALIKLAR, useDonemTakibi } from '../../shared/donem'
import { useSiralama } from '../../shared/liste/siralama'
import { htbMi } from '../../shared/oturum/roller'
import { useUser } from '../../shared/oturum/user'
import { gunMetni } from '../../shared/tarih'
import { useYukleyici } from '../../shared/yukle'
import { isYapar, labYoneticisiMi, type OlcuDurum } from '../olcu'
import { uyeYazar, vidaYazar } from '../kart/yetki'
import { useLabOzeti } from '../ozet'
import type { OlcuListeSatiri } from '../types'
import { ARSIV_FILTRELERI, type ArsivFiltresi } from './arsiv/filtreler'
import type { SiraAlani } from './satir'
import { LABDAKILER, rolSekmeleri, sekmede, type SekmeKodu } from './sekmeler'
import { bosSuzgec } from './suzgec'
import { useSecim, type Secim } from './useSecim'

export const GORUNUMLER = [
  { deger: 'ozet', ad: 'Özet', ipucu: 'Temel kolonlar — compact dual-cell layout' },
  { deger: 'detay', ad: 'Detay', ipucu: 'Detay chipleri + Lab/Gün kolonu' },
  { deger: 'yogun', ad: 'Yoğun', ipucu: 'Eski sistem tarzı — tüm alanlar ayrı kolon' },
] as const
export type Gorunum = (typeof GORUNUMLER)[number]['deger']

/** One attribute of one order, changed in a dialog of its own. */
export type SatirIslemi =
  'asama' | 'alinmaTipi' | 'tip' | 'vida' | 'renk' | 'model' | 'tasarimci' | 'oncelik' | 'uyeler'
/** What can be done with all ticked orders at once. */
export type TopluIslem = 'basla' | 'bitir' | 'uyeDurum' | 'hekim' | 'duzeltme' | 'geriAl'

interface ListeIstegi {
  labSubeId: number | null
  tumlab?: true
  durum?: OlcuDurum
  atananTasarimciId?: number
}
interface ArsivIstegi {
  labSubeId: number | null
  filtre: ArsivFiltresi
  basTarih: string
  bitTarih: string
  provaKota: number
}
const bosListe = (): OlcuListeSatiri[] => []
/** An order without members may come without their list. */
const uyeleriyle = (satir: OlcuListeSatiri) => (satir.uyeList ? satir : { ...satir, uyeList: [] })
const satirlariIste = async (yol: string, istek: ListeIstegi | ArsivIstegi) =>
  (await listeIste<OlcuListeSatiri>(`/api/v2/lab/olcu/${yol}`, istek)).map(uyeleriyle)
const arsivIste = (istek: ArsivIstegi) => satirlariIste('arsiv-list', istek)
/** One order as the lists show it. Only what the archive tells of overcharged members depends on the quota. */
export const satirIste = (id: number, provaKota = 2) =>
  api.get<OlcuListeSatiri>(`/api/v2/lab/olcu/${id}/list-item`, { params: { provaKota } })
/** Up to so many orders are read one by one. */
const TEK_TEK = 20

/**
 * What the parts of the work list share: both lists, the tab, filters, selections, rights, and what is open. The result is
 * reactive, so that `gelen.sekme` reads the same in script and template.
 */
export function useGelenOlculer() {
  const user = useUser()
  const yonetici = computed(() => labYoneticisiMi(user.rolAd))
  const labSubeId = computed(() => user.labSubeId)

  const aktif = useYukleyici((istek: ListeIstegi) => satirlariIste('list', istek), bosListe)
  const arsiv = useYukleyici(arsivIste, bosListe)
  const ozet = useLabOzeti()

  const sekme = ref<SekmeKodu>('B')
  const secilenMod = ref<'aktif' | 'arsiv'>('aktif')
  const mod = computed(() => (yonetici.value ? secilenMod.value : 'aktif'))
  const sube = ref<string | null>(null)
  const aktifSecim = useSecim(() => aktif.veri.value, { geldi: () => aktif.geldi.value })
  const arsivSecim = useSecim(() => arsiv.veri.value, { birikir: true })
  const arsivAyari = reactive({ bas: '', bit: '', filtre: 'Z' as ArsivFiltresi, kota: 2 })
  // The bar follows midnight by itself, but is not always there.
  useDonemTakibi(
    () => arsivAyari,
    () => (mod.value === 'arsiv' ? [] : [ARALIKLAR.ay]),
    (yeni) => Object.assign(arsivAyari, yeni),
  )

  const aktifYukle = () =>
    aktif.yukle({
      labSubeId: labSubeId.value,
      ...(sekme.value === 'TUMLAB' ? { tumlab: true } : { durum: sekme.value }),
      // Designers see what has been given to them.
      ...(user.rolAd === 'ROLE_LABTASARIM' && sekme.value === 'D' && user.user
        ? { atananTasarimciId: user.user.id }
        : {}),
    })
  const arsivYukle = async () => {
    const { bas, bit, filtre, kota } = arsivAyari
    return (
      !!bas &&
      !!bit &&
      arsiv.yukle({ labSubeId: labSubeId.value, filtre, basTarih: bas, bitTarih: bit, provaKota: kota })
    )
  }
  /** The archive as it is on the screen: a period that is being typed has not been asked for yet. */
  const yukle = () => (mod.value === 'arsiv' ? arsiv.tekrar() : aktifYukle())

  let ilk = true
  watch(
    () => [user.rolAd, labSubeId.value] as const,
    ([rol, lab]) => {
      if (!rol || (!htbMi(rol) && lab === null)) return
      const { sekmeler, ilk: ilkSekme } = rolSekmeleri(rol)
      if (ilk || !sekmeler.includes(sekme.value)) sekme.value = ilkSekme
      ilk = false
      // Neither list may go on showing another laboratory's orders.
      arsivSecim.bosalt()
      void aktifYukle()
      void arsivYukle()
    },
    { immediate: true },
  )

  // The archive's are picked over several periods.
  watch([sekme, sube, mod, labSubeId], aktifSecim.bosalt)

  const kayitliGorunum = useStorage<string>('velmer_lab_view_mode', 'yogun', yerelDepo, { writeDefaults: false })
  const gorunum = computed({
    get: (): Gorunum => GORUNUMLER.find(({ deger }) => deger === kayitliGorunum.value)?.deger ?? 'yogun',
    set: (yeni) => (kayitliGorunum.value = yeni),
  })

  const vurgulu = ref<number | null>(null)
  const kart = ref<{ id: number; islem?: 'basla' | 'bitir'; durum?: OlcuDurum } | null>(null)

  const hastaId = ref<number | null>(null)
  const toplu = ref<TopluIslem | null>(null)
  const duzenlenen = ref<{ islem: SatirIslemi; satir: OlcuListeSatiri } | null>(null)

  /** Takes in a changed order wherever it is loaded; where it no longer belongs, it leaves the list. */
  function satirYaz(id: number, degisim: (satir: OlcuListeSatiri) => OlcuListeSatiri | null) {
    const isle = (
      liste: Pick<typeof aktif, 'veri' | 'degistir'>,
      secim: Secim,
      kalir: (satir: OlcuListeSatiri) => boolean,
    ) => {
      if (!liste.veri.value.some((satir) => satir.id === id)) return
      liste.degistir((eski) =>
        eski.flatMap((satir) => {
          if (satir.id !== id) return [satir]
          const yeni = degisim(satir)
          if (yeni) secim.gor(yeni)
          if (yeni && (yeni === satir || kalir(yeni))) return [yeni]
          if (vurgulu.value === id) vurgulu.value = null
          return []
        }),
      )
    }
    isle(aktif, aktifSecim, ({ durum }) => sekmede(sekme.value, durum))
    isle(arsiv, arsivSecim, ({ durum }) => ARSIV_FILTRELERI[arsivAyari.filtre].uyar(durum))
    // Moved on by the person's own hand, it is no longer among those to be moved on.
    if (!aktif.veri.value.some((satir) => satir.id === id)) aktifSecim.cikar(id)
  }
  function satirCikar(id: number) {
    satirYaz(id, () => null)
    arsivSecim.cikar(id)
  }
  /** One order as it is now; `null` when it is gone. */
  const satirOku = (id: number) =>
    satirIste(id, arsivAyari.kota).then(
      ({ data }) => (data ? uyeleriyle(data) : undefined),
      (hata: unknown) => (yokMu(hata) ? null : undefined),
    )
  const yenilemeler = new Map<number, number>()
  /** Reads one order anew, after its card has changed it. */
  async function satirYenile(id: number) {
    void ozet.sor()
    const benim = (yenilemeler.get(id) ?? 0) + 1
    yenilemeler.set(id, benim)
    const yanit = await satirOku(id).catch(() => undefined)
    if (yanit === undefined || yenilemeler.get(id) !== benim) return
    if (yanit) satirYaz(id, () => yanit)
    else satirCikar(id)
  }

  const secim = computed(() => (mod.value === 'arsiv' ? arsivSecim : aktifSecim))
  /** Orders of other periods: a few one by one, more of them with all of their days. */
  async function arsivdenOku(olculer: readonly OlcuListeSatiri[]): Promise<OlcuListeSatiri[]> {
    if (olculer.length <= TEK_TEK) return []
    const gunler = olculer.map(({ tarih }) => gunMetni(tarih)).sort()
    const donem = { basTarih: gunler[0], bitTarih: gunler.at(-1)!, provaKota: arsivAyari.kota }
    return arsivIste({ labSubeId: labSubeId.value, filtre: 'Z', ...donem })
  }
  /** The ticked orders as they are now, also those that the list doesn't hold; nothing when they can't be read. */
  async function secilileriOku(gorulenler: readonly OlcuListeSatiri[]): Promise<OlcuListeSatiri[] | null> {
    if (!(await yukle())) return null
    const arsivde = mod.value === 'arsiv'
    const satirlar = new Map((arsivde ? arsiv : aktif).veri.value.map((satir) => [satir.id, satir]))
    try {
      if (arsivde)
        for (const satir of await arsivdenOku(gorulenler.filter(({ id }) => !satirlar.has(id))))
          satirlar.set(satir.id, satir)
      const okunanlar = await Promise.all(gorulenler.map(({ id }) => satirlar.get(id) ?? satirOku(id)))
      return okunanlar.flatMap((satir) => satir ?? [])
    } catch {
      return null
    }
  }

  // A deep proxy would stand between every filter and the thousands of rows that it reads.
  return proxyRefs({
    rol: computed(() => user.rolAd),
    yonetici,
    /** The loads themselves, for the places where their lists stand. */
    aktif: proxyRefs(aktif),
    arsiv: proxyRefs(arsiv),
    aktifYukle,
    arsivYukle,
    /** The tabs' counts, and the frame's. */
    sayilariYukle: ozet.sor,
    /** The list that is on the screen. */
    yukle,

    mod,
    modSec(yeni: 'aktif' | 'arsiv') {
      secilenMod.value = yeni
      sube.value = null
    },
    sekme,
    sekmeSec(yeni: SekmeKodu) {
      sekme.value = yeni
      void aktifYukle()
    },
    /** Members by tab; nothing while they are not known. */
    sayilar: computed(() => {
      if (!ozet.geldi.value) return null
      const uye = (kod: string) => ozet.veri.value.find((satir) => satir.durum === kod)?.uyeSayisi ?? 0
      return (kod: SekmeKodu) => (kod === 'TUMLAB' ? LABDAKILER.reduce((n, d) => n + uye(d), 0) : uye(kod))
    }),

    /** Filters and sorting are the same for both lists. */
    suzgec: reactive(bosSuzgec()),
    siralama: useSiralama<SiraAlani>({ ucDurum: true }),
    /** The branch, by its label, that the list is narrowed to. */
    sube,
    subeSec: (etiket: string | null) => (sube.value = etiket),
    aktifSecim,
    arsivSecim,
    /** The selection of the list that is on the screen. */
    secim,
    secilileriOku,
    arsivAyari,
    /** How the work list is shown. */
    gorunum,
    alarm: ref(false),
    acil: ref(false),

    /** The role may start or finish the stage that the order waits for. */
    isler: (satir: OlcuListeSatiri) => isYapar(user.rolAd, satir),
    duzenler: (islem: SatirIslemi) => {
      if (islem === 'uyeler') return uyeYazar(user.rolAd)
      return islem === 'vida' ? vidaYazar(user.rolAd) : yonetici.value
    },

    /** The order opened last. */
    vurgulu,
    kart,
    kartAc(id: number) {
      vurgulu.value = id
      kart.value = { id }
    },
    /** Begins or ends the work on the stage that the row shows. */
    islemAc({ id, durum }: OlcuListeSatiri, islem: 'basla' | 'bitir') {
      vurgulu.value = id
      kart.value = { id, islem, durum }
    },
    /** The patient whose summary is open. */
    hastaId,
    hastaAc: (id: number | null) => (hastaId.value = id),
    /** The open dialog: what it changes, of which order. */
    duzenlenen,
    duzenle(islem: SatirIslemi, satir: OlcuListeSatiri) {
      duzenlenen.value = { islem, satir }
    },
    duzenlemeKapat: () => (duzenlenen.value = null),
    /** The open dialog on all ticked orders. */
    toplu,
    topluAc: (islem: TopluIslem | null) => (toplu.value = islem),

    satirYaz,
    satirCikar,
    satirYenile,
  })
}
export type GelenOlculer = ReturnType<typeof useGelenOlculer>
