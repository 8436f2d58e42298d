import { useTimeoutFn } from '@vueuse/core'
import { computed, onScopeDispose, reactive, ref, watch } from 'vue'
import { isNavigationFailure, NavigationFailureType, useRoute, useRouter } from 'vue-router'
import { listeIste, UZUN_SURER } from '../../shared/api'
import { ARALIKLAR, gunleri, useDonemTakibi, type HazirAralik } from '../../shared/donem'
import { sirala } from '../../shared/liste/liste'
import { useUser } from '../../shared/oturum/user'
import { ayBasi, ayEkle, bugun, type Gun } from '../../shared/tarih'
import { useYukleyici } from '../../shared/yukle'
import { OLUMSUZ_KATEGORILER } from '../aday'
import { useCrmSubeleri, useTemsilciler } from '../secenekler'
import type { AdayHasta, AdayKlinikHastasi, LeadSatir } from '../types'
import { bosPano, type KolonKodu } from './leadler'
import { bosSuzgec, durumOku, type TabloSuzgeci } from './suzgec'
import { useLeadTablosu } from './useLeadTablosu'
import { useLeadTercih } from './useLeadTercih'

const sonAylar = (adet: number): HazirAralik => ({
  ad: `Son ${adet} Ay`,
  bas: (gun) => ayEkle(ayBasi(gun), 1 - adet),
  bit: (gun) => gun,
})
/** Periods that end today. */
export const HIZLI_DONEMLER: readonly (HazirAralik & { yoneticiye?: boolean })[] = [
  { ...ARALIKLAR.bugun, yoneticiye: true },
  { ...ARALIKLAR.hafta, yoneticiye: true },
  ARALIKLAR.ay,
  sonAylar(2),
  sonAylar(3),
]

/** What is counted without a period where a link leads here: all leads, those never called, those to be called back. */
const DONEMSIZLER: readonly TabloSuzgeci['durum'][] = ['', 0, 9]
/** From before the first lead. */
const HER_ZAMAN: HazirAralik = { ad: 'Tümü', bas: () => '2015-01-01', bit: (gun) => gun }

interface Secim {
  bas: string
  bit: string
  /** A manager looks at one agent's leads (0 for those without one), or at one branch's. */
  sorumluId: number | null
  subeId: number | null
}

export const leadleriGetir = async (govde: object) =>
  (await listeIste<LeadSatir>('/api/crm/leads', govde, UZUN_SURER)).map((lead) => ({
    ...lead,
    donulecekSayisi: lead.donulecekSayisi ?? 0,
  }))

const dolular = <T extends object>(kayit: T) =>
  Object.fromEntries(Object.entries(kayit).filter(([, deger]) => deger != null)) as Partial<T>
/** What is empty in a record when it lacks it. All else that it lacks, only the list tells. */
const BOSALAN = { ad: '', soyad: '', telefon: '', sube: null, sorumluJson: null, reklam: null, sonFollowUp: null }

/** The leads of a period, with the choices that all views of them share. */
export function useLeadler() {
  const user = useUser()
  const route = useRoute()
  const router = useRouter()
  const yonetici = computed(() => user.isManagerOrControl)
  const tercih = useLeadTercih()

  const secim = reactive<Secim>({ ...gunleri(ARALIKLAR.ay, bugun()), sorumluId: null, subeId: null })
  const hizli = ref<string | null>(ARALIKLAR.ay.ad)
  const { tazele } = useDonemTakibi(
    () => secim,
    () => [...HIZLI_DONEMLER.filter(({ ad }) => ad === hizli.value), HER_ZAMAN],
    (yeni) => {
      const yuklu = !bekleyen.value
      Object.assign(secim, yeni)
      if (yuklu) void yukle()
    },
  )
  const liste = useYukleyici(
    async ({ bas, bit, sorumluId, subeId }: Secim) => {
      const govde = {
        baslamaTarih: bas,
        bitisTarih: bit,
        ...(subeId ? { subeJson: { id: subeId } } : sorumluId != null && { sorumluJson: { id: sorumluId } }),
      }
      return leadleriGetir(govde)
    },
    (): LeadSatir[] => [],
    { hataMetni: 'Veri yüklenemedi.', sessiz: true },
  )
  /** What the leads on screen were asked for; a choice that waits for "Yükle" doesn't count yet. */
  const yuklenen = ref<Secim>({ ...secim })
  const bekleyen = computed(() => JSON.stringify(yuklenen.value) !== JSON.stringify(secim))
  function yukle() {
    tazele()
    yuklenen.value = { ...secim }
    return liste.yukle(yuklenen.value)
  }
  const yenile = () => liste.yukle(yuklenen.value)

  const ters = computed(() => secim.bas > secim.bit)

  function donemSec(aralik: HazirAralik) {
    Object.assign(secim, gunleri(aralik, tazele()))
    hizli.value = aralik.ad
    void yukle()
  }
  function tarihYaz(uc: 'bas' | 'bit', gun: Gun) {
    if (gun === secim[uc]) return
    secim[uc] = gun
    hizli.value = null
    // While 01.12.2026 is typed over a day of January 2027, the browser reports December 2027 first.
    if (!yonetici.value && !ters.value) void yukle()
  }

  const kullanicilar = useTemsilciler()
  const subeler = useCrmSubeleri()
  const tablo = useLeadTablosu(
    () => liste.veri.value,
    () => yonetici.value,
  )
  /** The board's choices, and how many cards its columns show. */
  const pano = { suzgec: reactive(bosPano()), sinirlar: reactive<Partial<Record<KolonKodu, number>>>({}) }
  const acikAday = ref<number | null>(null)
  const klinikLeadi = ref<LeadSatir | null>(null)

  /** An address may name an agent and a status; true when it did. No other choice then narrows what it leads to. */
  function adrestenAl(): boolean {
    const { sorumluId, durum } = route.query
    const sorumlu = yonetici.value && !!sorumluId
    if (!sorumlu && !durum) return false
    if (sorumlu) Object.assign(secim, { sorumluId: Number(sorumluId), subeId: null })
    if (durum) tercih.gorunum.value = 'liste'
    Object.assign(tablo.suzgec, bosSuzgec(), { durum: durumOku(String(durum ?? '')) })
    Object.assign(pano.suzgec, bosPano())
    if (DONEMSIZLER.includes(tablo.suzgec.durum)) {
      Object.assign(secim, gunleri(HER_ZAMAN, bugun()))
      hizli.value = null
    }
    return true
  }
  if (yonetici.value) {
    void kullanicilar.yukle(null)
    void subeler.yukle(null)
  }
  adrestenAl()
  acikAday.value = Number(route.query.openKart) || null
  // Coming back to this page later must not open the card once more.
  if (acikAday.value) void router.replace({ query: { ...route.query, openKart: undefined } })
  void yukle()
  watch(
    () => [route.query.sorumluId, route.query.durum],
    () => adrestenAl() && yukle(),
  )
  // The frame's counts link here as well, also to the address that is already open: its filter and the newest leads.
  onScopeDispose(
    router.afterEach((_, __, engel) => {
      if (isNavigationFailure(engel, NavigationFailureType.duplicated) && adrestenAl()) void yukle()
    }),
  )

  const { start: yenileBirazdan } = useTimeoutFn(() => void yenile(), 2500, { immediate: false })
  /** Somebody wrote; a lead that isn't on the list has perhaps just come in. */
  function mesajGeldi(adayId: number | undefined) {
    if (adayId && !liste.veri.value.some((l) => l.id === adayId)) yenileBirazdan()
  }

  const satirDegistir = (id: number, yeni: (eski: LeadSatir) => LeadSatir) =>
    liste.degistir((leadler) => leadler.map((l) => (l.id === id ? yeni(l) : l)))
  function guncellendi(aday: AdayHasta) {
    // The whole record may have all appointments and notes instead of the last.
    const [randevu = null] = (aday.randevuJsonList ?? []).toSorted((a, b) => (a.baslamaTarih < b.baslamaTarih ? 1 : -1))
    const notlar = sirala(aday.gorusmeNotJsonList ?? [], (not) => not.createDate, 'azalan', { tur: 'tarih' })
    const neden = notlar[0]?.olumsuzKategori ?? null
    satirDegistir(aday.id, (eski) => ({
      ...eski,
      ...BOSALAN,
      sonGorusmeNot: notlar[0] ?? null,
      sonGorusmeNotList: notlar.slice(0, 3),
      // What was put right in the list holds until the next note.
      ...(notlar[0]?.createDate !== eski.sonGorusmeNot?.createDate && {
        olumsuzKategori: neden,
        gecerliOlumsuzNedeni: !!neden && !!OLUMSUZ_KATEGORILER[neden]?.gecerli,
      }),
      ...dolular(aday),
      sonRandevu: aday.sonRandevu ?? (aday.randevuJsonList ? randevu : eski.sonRandevu),
      hastaJson: aday.hastaJson && ({ ...eski.hastaJson, ...dolular(aday.hastaJson) } as AdayKlinikHastasi),
    }))
    // A ticked lead that the list no longer holds is looked for by its day.
    const gorulen = tablo.isaretliler.gorulenler.find(({ id }) => id === aday.id)
    if (gorulen) tablo.isaretliler.gor({ ...gorulen, createDate: aday.createDate })
  }
  function silindi(id: number) {
    liste.degistir((leadler) => leadler.filter((l) => l.id !== id))
    acikAday.value = null
  }

  /** One lead is open at a time, here or at the clinic. */
  function adayAc(id: number | null) {
    klinikLeadi.value = null
    acikAday.value = id
  }
  const klinikAc = (lead: LeadSatir | null) => void (klinikLeadi.value = lead)

  return reactive({
    yonetici,
    ...tercih,
    secim,
    ters,
    hizli,
    liste,
    bekleyen,
    yuklenen,
    yukle,
    yenile,
    donemSec,
    tarihYaz,
    kullanicilar: kullanicilar.veri,
    subeler: subeler.veri,
    tablo,
    pano,
    acikAday,
    klinikLeadi,
    adayAc,
    klinikAc,
    mesajGeldi,
    satirDegistir,
    guncellendi,
    silindi,
  })
}
export type Leadler = ReturnType<typeof useLeadler>
