/*
 * Keeps the state behind the clinic's order list: the view and period asked for, the searches, the
 * sorting, the ticked rows and the window that is open. `yukle` makes one request of the branch,
 * view, period and active doctor; `suz` narrows the rows that come back, and the totals are taken
 * from what is left in `gorunen`. A change of branch or doctor loads again by itself and a change
 * of view through `gorunumSec`, but new dates need a call of `yukle`.
 */
import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { api, listeIste } from '../../shared/api'
import { useIsaretliler } from '../../shared/liste/isaretliler'
import { metinSuz, secimiCevir, topla } from '../../shared/liste/liste'
import { useGorunen, useSiralama } from '../../shared/liste/siralama'
import { ayBasi, bugun } from '../../shared/tarih'
import { useAlert } from '../../shared/pencere/useAlert'
import { useSubeAyar } from '../../shared/oturum/useSube'
import { useUser } from '../../shared/oturum/user'
import { useYukleyici } from '../../shared/yukle'
import { klinikAsamaAd, takilmazMi } from '../olcu'
import type { Olcu } from '../types'
import {
  borcToplami,
  GORUNUMLER,
  hastayaGore,
  kararVerir,
  klinikTipAd,
  takildiIsaretler,
  tekrarlayanlar,
  type Gorunum,
  type KlinikOlcuSatir,
} from './klinikOlcu'

/**
 * A sort key that no row has as a field; while it is the active one, `suz` orders the rows by
 * patient.
 */
const HASTA_GRUP = 'hastaGrup'
const BOS_SUZGEC = { doktorAdSoyad: '', hastaAdSoyad: '', tip: '', islemTipAd: '', durum: '' }

/** What a column shows, sorts by and is searched by, where that is not the field itself. */
const DEGERLER: Partial<Record<string, (satir: KlinikOlcuSatir) => unknown>> = {
  tip: klinikTipAd,
  // An order at stage G is therefore shown and searched as "Hekim Değerlendirme", not by its code.
  durum: ({ durum }) => klinikAsamaAd(durum),
}
/**
 * Only null and undefined fall through to the raw field; an empty name from `klinikTipAd` stays
 * empty.
 */
const deger = (satir: KlinikOlcuSatir, alan: string) =>
  DEGERLER[alan]?.(satir) ?? (satir as unknown as Record<string, unknown>)[alan]

interface ListeIstegi {
  subeId: number
  labSubeId: null
  /**
   * Carries the key of a view, not a stage: Z, for one, is no stage code.
   */
  durum: Gorunum
  basTar: string
  bitTar: string
  aktifHekimId: number | null
}
/**
 * A null or missing `takildi` becomes false here, so the filters and bulk changes can rely on a
 * boolean.
 */
const olculeriGetir = async (istek: ListeIstegi) =>
  (await listeIste<KlinikOlcuSatir>('/api/v2/klinik/laboratuvar/list', istek)).map((olcu) => ({
    ...olcu,
    takildi: !!olcu.takildi,
  }))
/** The branch's orders that wait for the clinic's decision, or those of a day. */
export const gunceliOku = (subeId: number, durum: 'G' | 'Z', gun = bugun()) =>
  olculeriGetir({ subeId, labSubeId: null, durum, basTar: gun, bitTar: gun, aktifHekimId: null })

/** What has been opened for an order: its shipment, its receipt, the decision, its files, the patient's card. */
export interface Pencere {
  tur: 'B' | 'G' | 'karar' | 'dosya' | 'hasta'
  olcu: KlinikOlcuSatir
}

/** The active branch's laboratory orders, as the page and its table show them. */
export function useKlinikOlculeri() {
  const user = useUser()
  const { aktif: ayarAktif } = useSubeAyar()
  const { showToast } = useAlert()

  const gorunum = ref<Gorunum>('Z')
  const donem = reactive({ bas: ayBasi(), bit: bugun() })
  const takildi = ref<'' | 'VAR' | 'YOK'>('')
  const suzgec = reactive({ ...BOS_SUZGEC })
  const siralama = useSiralama<string>()
  // Ids of the rows whose details are unfolded. The array is replaced at each change, because a
  // shallow ref doesn't notice a change inside it.
  const detaylilar = shallowRef<readonly number[]>([])
  const pencere = shallowRef<Pencere | null>(null)
  /** The details read since the list was loaded. */
  let detaylar = new Map<number, Olcu>()

  const yukleyici = useYukleyici(
    (istek: ListeIstegi) => {
      // Unfolded rows and their details belong to the list they were read with, so both go before
      // the next one is asked for.
      detaylilar.value = []
      detaylar = new Map()
      return olculeriGetir(istek)
    },
    (): KlinikOlcuSatir[] => [],
    { hataMetni: 'Liste yüklenemedi.' },
  )
  const subeId = computed(() => user.aktifSube?.id ?? null)
  // Without a branch the list is emptied silently. Views with `donemli` also need both dates, else
  // the list is emptied and a warning shown; F and G load even when a date is missing.
  function yukle() {
    if (subeId.value === null) return yukleyici.sifirla()
    if (GORUNUMLER[gorunum.value].donemli && !(donem.bas && donem.bit)) {
      yukleyici.sifirla()
      return showToast('Tarih aralığı seçiniz.', 'warning')
    }
    void yukleyici.yukle({
      subeId: subeId.value,
      labSubeId: null,
      durum: gorunum.value,
      basTar: donem.bas,
      bitTar: donem.bit,
      aktifHekimId: user.aktifDoktor?.id ?? null,
    })
  }
  const isaretliler = useIsaretliler(() => yukleyici.veri.value, { geldi: () => yukleyici.geldi.value })
  watch(
    [subeId, () => user.aktifDoktor?.id],
    () => {
      // The ticks were made in another branch's or doctor's list, so they are dropped before the
      // new one loads.
      isaretliler.birak()
      yukle()
    },
    { immediate: true },
  )

  const gruplu = computed(() => siralama.durum.alan === HASTA_GRUP)
  const sirala = (alan: string) => Object.assign(siralama.durum, { alan, yon: 'artan' })
  function gorunumSec(yeni: Gorunum) {
    gorunum.value = yeni
    isaretliler.birak()
    // Grouping by patient ends with a change of view, while a sorting by any other column stays.
    if (gruplu.value) sirala('tarih')
    yukle()
  }

  // YOK leaves out orders that can't be fitted at all: one at R1 with every member refused appears
  // under neither VAR nor YOK. The column searches then run one after another, each on what the
  // last one left.
  function suz(satirlar: readonly KlinikOlcuSatir[]) {
    const kalan = takildi.value
      ? satirlar.filter((s) => (takildi.value === 'VAR' ? s.takildi : !s.takildi && !takilmazMi(s)))
      : satirlar
    const bulunan = Object.entries(suzgec).reduce(
      (liste, [alan, aranan]) => metinSuz(liste, aranan, (s) => deger(s, alan)),
      kalan,
    )
    // With orders of patient 7 on the 3rd and 20th and one of patient 9 on the 10th, the result is
    // 3rd, 20th, 10th.
    return gruplu.value ? hastayaGore(bulunan) : bulunan
  }
  const gorunen = useGorunen({
    satirlar: () => yukleyici.veri.value,
    siralama,
    deger,
    secenek: (alan) => ({ eksik: 'kucuk', tur: alan === 'tarih' ? 'tarih' : 'deger' }),
    suz,
  })

  const isaretler = computed(() => takildiIsaretler(user.rolAd))
  // Rows can be ticked for bulk changes only in view G, and only by a role that may mark orders as
  // fitted.
  const secimli = computed(() => gorunum.value === 'G' && isaretler.value)
  // Counted among the visible rows, so a second order hidden by a filter doesn't make its patient
  // a repeated one.
  const tekrarlar = computed(() => (gruplu.value ? tekrarlayanlar(gorunen.value) : new Set()))

  return reactive({
    yukleyici,
    yukle,
    gorunum,
    gorunumSec,
    donem,
    takildi,
    suzgec,
    suzuluyor: computed(() => Object.values(suzgec).some(Boolean)),
    // Writes the empty values into the same reactive object, which keeps its bindings alive; the
    // `takildi` filter isn't touched.
    suzgeciBosalt: () => Object.assign(suzgec, BOS_SUZGEC),
    siralama,
    gruplu,
    grupla: () => sirala(gruplu.value ? 'tarih' : HASTA_GRUP),
    gorunen,
    /** What sets a row apart. */
    tonu: (satir: KlinikOlcuSatir) => ({
      secili: isaretliler.isaretliMi(satir.id) || detaylilar.value.includes(satir.id),
      riskli: satir.riskli,
      tekrar: tekrarlar.value.has(satir.hastaId),
    }),
    ucretToplami: computed(() => topla(gorunen.value, (s) => s.toplamUyeUcret)),
    borcToplami: computed(() => borcToplami(gorunen.value)),

    /** What the user may do here. */
    isaretler,
    kararVerir: computed(() => kararVerir(user.rolAd, ayarAktif('hekim_olcu_onay'))),
    secimli,
    /** The ticked orders as they were then; a filter may hide them. */
    secililer: isaretliler.gorulenler,
    secimiBirak: isaretliler.birak,
    seciliMi: isaretliler.isaretliMi,
    sec: (idler: readonly number[]) => (isaretliler.idler.value = idler),
    secimiCevir: (id: number) => (isaretliler.idler.value = secimiCevir(isaretliler.idler.value, [id])),

    pencere,
    ac: (yeni: Pencere) => (pencere.value = yeni),
    kapat: () => (pencere.value = null),
    // The row is looked up again after the change, since the spread has made a new object of it.
    // An id that isn't in the list changes no row and reaches no tick.
    satirYaz(id: number, yeni: Partial<KlinikOlcuSatir>) {
      yukleyici.degistir((eski) => eski.map((s) => (s.id === id ? { ...s, ...yeni } : s)))
      const satir = yukleyici.veri.value.find((s) => s.id === id)
      if (satir) isaretliler.gor(satir)
    },

    detayliMi: (id: number) => detaylilar.value.includes(id),
    detayCevir: (id: number) => (detaylilar.value = secimiCevir(detaylilar.value, [id])),
    async detayOku(id: number) {
      // The map is held from before the wait. If the list is loaded again meanwhile, the late
      // answer goes into the old map and can't pass for a detail of the new list. A failed request
      // stores nothing, so the next call asks again.
      const buListe = detaylar
      const detay = buListe.get(id) ?? (await api.get<Olcu>(`/api/v2/lab/olcu/${id}/detay`)).data
      buListe.set(id, detay)
      return detay
    },
  })
}
export type KlinikOlculeri = ReturnType<typeof useKlinikOlculeri>
