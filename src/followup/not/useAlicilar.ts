/*
 * Works out which channels a note on a patient can go to and who would receive it. yukle fetches
 * the people, and the computed values combine them with the props and the form. The caller runs
 * yukle when the patient is known, changes the channel through kanalSec and asks kusur before
 * sending. Answers that are still on their way are kept apart from empty ones, so that nobody is
 * reported missing too early.
 */
import { computed } from 'vue'
import { api, listeIste } from '../../shared/api'
import { useYukleyici } from '../../shared/yukle'
import { NOT_KANALLARI, type NotKanali, type PlanHekimi, type SubeKlinikSorumlusu, type SubePersonel } from './kanallar'

interface Hasta {
  hastaId?: number | string | null
  subeId?: number | string | null
  hekimId?: number | string | null
  hekimAd?: string
  sorumluAd?: string
  onayModu?: boolean
  kararsiz?: boolean
}

/** Who can get a note on the patient: the channels, the people behind each, and what is missing for the chosen one. */
export function useAlicilar(props: Hasta, form: { kanal: NotKanali | null; muhatapId: number | null }) {
  const kisiler = <T extends object>(adres: string) =>
    useYukleyici(
      (govde: object) => listeIste<T>(adres, govde),
      (): T[] => [],
      { sessiz: true },
    )
  const personel = kisiler<SubePersonel>('/api/v2/htb/kesinlesmemis/sube-personel')
  const sorumlular = kisiler<SubeKlinikSorumlusu>('/api/v2/htb/kesinlesmemis/klinik-sorumlu/list')
  const lab = kisiler<{ ad: string }>('/api/v2/htb/onayli/lab-muhatap/list')
  // An answer of null becomes an empty object, so the fields can be read without a check.
  const planHekimi = useYukleyici(
    async (id: number | string) =>
      (await api.get<PlanHekimi | null>(`/api/v2/htb/onayli/hasta/${id}/plan-hekim`)).data ?? {},
    (): PlanHekimi => ({}),
    { sessiz: true },
  )

  function yukle() {
    // Everything is reset first, or the previous patient's people would stay on offer. The
    // requests then run side by side, and those lacking an id are skipped.
    for (const yukleyici of [personel, sorumlular, lab, planHekimi]) yukleyici.sifirla()
    const { hastaId, subeId, onayModu } = props
    if (!hastaId) return
    void planHekimi.yukle(hastaId)
    if (onayModu) void lab.yukle({ hastaId })
    if (!subeId) return
    void personel.yukle({ subeId })
    void sorumlular.yukle({ subeId })
  }

  const hekimId = computed(() => props.hekimId ?? planHekimi.veri.value.hekimId)
  // If the caller gives a doctor's id without a name, the plan doctor's name is not borrowed, as
  // it may belong to somebody else.
  const hekimAd = computed(() => props.hekimAd || (props.hekimId == null ? planHekimi.veri.value.hekimAd : ''))
  // The agent from the server counts only when marked active; a name passed by the caller is taken
  // as it is.
  const crmAd = computed(() => {
    const { sorumluAd, sorumluAktif } = planHekimi.veri.value
    return props.sorumluAd || (sorumluAktif === true && sorumluAd) || ''
  })
  const sekreterler = computed(() => personel.veri.value.filter((k) => k.sekreter))
  const adlar = (kayitlar: readonly { ad: string }[]) => kayitlar.map((k) => k.ad).join(', ')

  // Keeps the key order of NOT_KANALLARI. CRM needs an agent or kararsiz; the laboratory needs
  // onayModu and at least one person.
  const kanallar = computed(() =>
    (Object.keys(NOT_KANALLARI) as NotKanali[]).filter((kanal) => {
      if (kanal === 'crm') return props.kararsiz || !!crmAd.value
      return kanal !== 'lab' || (props.onayModu && lab.veri.value.length > 0)
    }),
  )
  /** A channel that is no longer offered counts as none. */
  const kanal = computed(() => (form.kanal && kanallar.value.includes(form.kanal) ? form.kanal : null))
  function kanalSec(secilen: NotKanali) {
    form.kanal = secilen
    // A chosen person belongs to the previous channel and must not be carried over.
    form.muhatapId = null
  }
  const kopyalanabilir = computed(
    () => (kanal.value === 'hekim' || kanal.value === 'sekreter') && sorumlular.veri.value.length > 0,
  )

  /** The people of the chosen channel as far as they had to be asked for: until they are here, nobody is "missing". */
  const muhataplar = computed(() => {
    // Doctor and agent are waited for only while unknown. If the props already name them, this
    // ends in null and nothing is pending.
    if ((kanal.value === 'hekim' && !hekimId.value) || (kanal.value === 'crm' && !crmAd.value)) return planHekimi
    if (kanal.value === 'sekreter') return personel
    return kanal.value === 'klinik' ? sorumlular : null
  })
  const bilinmeyen = computed(() => {
    const yukleyici = muhataplar.value
    if (!yukleyici || yukleyici.geldi.value) return ''
    if (yukleyici.hata.value) return 'Alıcılar yüklenemedi.'
    return yukleyici.yukleniyor.value ? 'Alıcılar yükleniyor…' : ''
  })
  // Reads the lists as they stand, so its warnings about missing people hold only once bilinmeyen
  // is empty.
  const hedef = computed(() => {
    switch (kanal.value) {
      case null:
        return '↑ Not göndermek için önce bir birim seçin'
      case 'hekim':
        return hekimId.value ? `→ ${hekimAd.value} (plan hekimi)` : '⚠ Bu hastanın plan hekimi yok'
      case 'crm':
        return crmAd.value ? `→ ${crmAd.value} (CRM sorumlusu)` : '⚠ Bu hastanın CRM sorumlusu yok'
      case 'lab':
        return `→ ${adlar(lab.veri.value)} (Lab)`
      case 'klinik':
        return sorumlular.veri.value.length
          ? `→ ${adlar(sorumlular.veri.value)} (klinik sorumluları)`
          : `⚠ Klinik sorumlusu tanımlı değil ${props.kararsiz ? '— üstteki 🔑 butonundan ekle' : '(🔑 butonundan ekle)'}`
      case 'sekreter':
        return sekreterler.value.length ? '' : 'Şubede sekreter yok'
      default:
        return '📋 Takip kaydı — kimseye bildirim gitmez'
    }
  })
  // Gives the first obstacle to sending, or an empty text if there is none. The check of
  // bilinmeyen has to precede those for missing people, because a list still loading is empty too.
  function kusur(): string {
    if (!kanal.value) return 'Lütfen bir birim seçin.'
    if (bilinmeyen.value) return bilinmeyen.value
    if (kanal.value === 'hekim' && !hekimId.value) return 'Bu hastanın plan hekimi yok — hekime not gönderilemez.'
    if (kanal.value === 'sekreter' && !form.muhatapId) return 'Lütfen sekreter seçin.'
    if (kanal.value === 'klinik' && !sorumlular.veri.value.length)
      return `Bu şubede klinik sorumlusu tanımlı değil.${props.kararsiz ? ' 🔑 butonundan ekleyin.' : ''}`
    if (kanal.value === 'crm' && !crmAd.value) return 'Bu hastanın CRM sorumlusu yok.'
    return ''
  }
  const klinikSorumlulari = computed(() => adlar(sorumlular.veri.value))

  return {
    yukle,
    kanallar,
    kanal,
    kanalSec,
    hedef,
    kusur,
    bilinmeyen,
    muhataplar,
    hekimId,
    sekreterler,
    klinikSorumlulari,
    kopyalanabilir,
  }
}
