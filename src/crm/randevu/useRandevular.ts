import { computed, reactive, ref, watch } from 'vue'
import { listeIste } from '../../shared/api'
import { useEkranGunu } from '../../shared/bugun'
import { useSiralama } from '../../shared/liste/siralama'
import { tamAd, trSirala } from '../../shared/metin'
import { useUser } from '../../shared/oturum/user'
import { bugun, type Gun } from '../../shared/tarih'
import { useYukleyici } from '../../shared/yukle'
import { useSecenekler, useTemsilciler } from '../secenekler'
import type { AdayHasta, CrmSube, KlinikTakvimSatir } from '../types'
import { useRandevuIsaretleri } from './isaretle'
import type { RandevuSatiri } from './types'

/** What the views of the appointments screen share: the period with its rows, the branch and the doctor looked at. */
export function useRandevular(donem: { bas: Gun; bit: Gun }) {
  const user = useUser()
  const yonetir = computed(() => user.isManagerOrControl)
  const sorumluId = ref<number | null>(null)
  const subeId = ref<number | null>(null)
  const doktorId = ref<number | null>(null)

  const liste = useYukleyici(
    (govde: { startDate: Gun; endDate: Gun; sorumluId?: number }) =>
      listeIste<RandevuSatiri>('/api/crm/randevu/list', govde),
    (): RandevuSatiri[] => [],
    { hataMetni: 'Randevular yüklenemedi.' },
  )
  const klinik = useYukleyici(
    async (govde: { startDate: Gun; endDate: Gun; subeId: number }) =>
      (await listeIste<KlinikTakvimSatir>('/api/crm/randevu/klinik-list', govde)).filter((r) => r.kaynak !== 'CRM'),
    (): KlinikTakvimSatir[] => [],
    { hataMetni: 'Klinik randevuları yüklenemedi.' },
  )
  const subeler = useSecenekler<{ sorumluId?: number }, CrmSube>('/api/crm/sube/list', (govde) => govde)
  const kullanicilar = useTemsilciler()

  const sorumlu = () => (yonetir.value && sorumluId.value ? { sorumluId: sorumluId.value } : {})
  /** The days whose rows are on screen, whatever stands in the date fields by now. */
  const yuklenen = ref({ ...donem })
  function klinigiYukle() {
    const { bas: startDate, bit: endDate } = yuklenen.value
    if (subeId.value) void klinik.yukle({ startDate, endDate, subeId: subeId.value })
    else klinik.sifirla()
  }
  function yukle() {
    yuklenen.value = { ...donem }
    void liste.yukle({ startDate: donem.bas, endDate: donem.bit, ...sorumlu() })
    klinigiYukle()
  }
  function gunlereGit(bas: Gun, bit: Gun) {
    Object.assign(donem, { bas, bit })
    yukle()
  }
  const subeleriYukle = () => subeler.yukle(sorumlu())
  watch(subeler.veri, ([ilk]) => (subeId.value ??= ilk?.id ?? null))
  watch(subeId, () => {
    doktorId.value = null
    klinigiYukle()
  })
  watch(sorumluId, () => {
    subeId.value = doktorId.value = null
    void subeleriYukle()
    yukle()
  })

  /** At the chosen branch, else everywhere. */
  const subedekiler = computed(() =>
    liste.veri.value.filter((r) => !subeId.value || (typeof r.sube === 'object' && r.sube?.id === subeId.value)),
  )
  const doktorlar = computed(() => {
    const bulunan = new Map<number, string>()
    for (const { doktor } of [...klinik.veri.value, ...subedekiler.value])
      if (doktor?.id && doktor.adSoyad) bulunan.set(doktor.id, doktor.adSoyad)
    return [...bulunan].map(([id, ad]) => ({ id, ad })).sort((a, b) => trSirala(a.ad, b.ad))
  })
  // A doctor who has nothing in the new period can no longer be unchosen there.
  watch([liste.geldi, klinik.geldi, doktorlar], () => {
    const hepsi = liste.geldi.value && (!subeId.value || klinik.geldi.value)
    if (hepsi && !doktorlar.value.some((d) => d.id === doktorId.value)) doktorId.value = null
  })

  /** What was marked, moved or deleted on a candidate's card shows in the list below it. */
  function adayDegisti(aday: AdayHasta) {
    const kayitlar = new Map(aday.randevuJsonList.map((r) => [r.id, r]))
    liste.degistir((eski) =>
      eski.flatMap((satir) => {
        if (satir.adayHastaId !== aday.id) return satir
        const randevu = kayitlar.get(satir.id)
        if (!randevu) return []
        const { doktor } = randevu
        return {
          ...satir,
          ...randevu,
          sube: satir.sube,
          // The card's doctors may have their names in two parts only.
          doktor:
            doktor?.id === satir.doktor?.id
              ? satir.doktor
              : doktor && { ...doktor, adSoyad: doktor.adSoyad || tamAd(doktor) },
          hasta: { ...satir.hasta, durumu: aday.durumu },
        }
      }),
    )
  }

  void subeleriYukle()
  if (yonetir.value) void kullanicilar.yukle(null)
  const acikAday = ref<number | null>(null)
  /** The day of the agent's agenda. */
  const ajandaGunu = ref(bugun())
  return {
    yonetir,
    donem,
    bugun: useEkranGunu(ajandaGunu).gun,
    liste,
    klinik,
    subeler: subeler.veri,
    kullanicilar: kullanicilar.veri,
    sorumluId,
    subeId,
    doktorId,
    doktorlar,
    subedekiler,
    /** The table's filters and its order outlast the next load. */
    suzgec: reactive<Record<string, string>>({}),
    siralama: useSiralama<string>({ alan: 'baslamaTarih', isaretler: ['↑', '↓', '↕'] }),
    acikAday,
    adayDegisti,
    yukle,
    gunlereGit,
    ...useRandevuIsaretleri(liste),
    ajandaGunu,
  }
}
export type Randevular = ReturnType<typeof useRandevular>
