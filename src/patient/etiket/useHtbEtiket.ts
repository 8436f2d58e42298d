/*
 * Holds the tag pool, the tags of the patients on screen, the filter and the dialog's state, and
 * keeps them in step. loadPool fills the pool; loadMap or seedMap says which patients the screen
 * shows, by fetching their tags or taking them from rows at hand. Changes pass through birKez,
 * which drops a repeat while the first is running, and once one has succeeded the local copies are
 * patched. A late answer about a patient no longer shown must not enter the map.
 */
import { computed, reactive, watch } from 'vue'
import { useUser } from '../../shared/oturum/user'
import { api, listeIste } from '../../shared/api'
import { trSirala } from '../../shared/metin'
import { htbMi } from '../../shared/oturum/roller'
import { useIslem, type Islem } from '../../shared/islem'
import { useAlert } from '../../shared/pencere/useAlert'
import { useTekDegisiklik, useTekKayit } from '../../shared/tekKayit'
import { useYukleyici } from '../../shared/yukle'
import type { HastaEtiketi, HtbEtiket } from './htbEtiket'

type HastaId = number | string
/** The tags of each patient, by the patient's id. */
type Harita = Record<string, HastaEtiketi[]>

/**
 * The follow-up unit's tags on one screen: all tags, those of the screen's patients, and the chosen filter. For every
 * other role the store stays empty. A screen makes one and hands it to its cells and its bar.
 */
export function useHtbEtiket() {
  const user = useUser()
  const { showToast } = useAlert()

  const ayar = { sessiz: true, hataMetni: 'Etiketler yüklenemedi.' }
  const havuz = useYukleyici(
    async () => (await listeIste<HtbEtiket>('/api/v2/htb/etiket/list', {})).sort((a, b) => trSirala(a.ad, b.ad)),
    (): HtbEtiket[] => [],
    ayar,
  )
  // Some lists bring their patients' tags along.
  const harita = useYukleyici(
    async ({ hastaIds, hazir }: { hastaIds: readonly HastaId[]; hazir?: Harita }) => {
      // An empty hazir object is still truthy, so rows that came without tags cause no request
      // either.
      if (hazir || !hastaIds.length) return hazir ?? {}
      return (await api.post<Harita | null>('/api/v2/htb/etiket/hasta-map', { hastaIds })).data ?? {}
    },
    (): Harita => ({}),
    ayar,
  )

  const etk = reactive({
    aktif: computed(() => htbMi(user.rolAd)),
    havuz,
    harita,
    pool: computed(() => havuz.veri.value),
    map: computed(() => harita.veri.value),
    secili: [] as number[],
    modal: { open: false, hastaId: null as HastaId | null, hastaAd: '', set: [] as number[] },
    yonetim: false,
    yeniAd: '',
    /** Changes under way; their buttons wait. */
    bekleyen: new Set<string>(),
  })
  // Patients that the map speaks for. An answer about somebody else comes too late.
  let kapsam = new Set<string>()

  const havuzda = (id: number) => etk.pool.find((e) => e.id === id)
  const etiketleriFor = (hastaId: HastaId): HastaEtiketi[] => etk.map[hastaId] ?? []
  // Compared as text, since ids come as numbers or strings: 1004 and "1004" are the same patient.
  const modalda = (hastaId: HastaId) => String(etk.modal.hastaId) === String(hastaId)

  // Sorted again after a change, because a rename can move a tag.
  const havuzuDegistir = (degisim: (eski: HtbEtiket[]) => HtbEtiket[]) =>
    havuz.degistir((eski) => degisim(eski).toSorted((a, b) => trSirala(a.ad, b.ad)))
  const haritayiDegistir = (degisim: (etiketler: HastaEtiketi[]) => HastaEtiketi[]) =>
    harita.degistir((eski) => Object.fromEntries(Object.entries(eski).map(([id, e]) => [id, degisim(e)])))

  /** One change of its kind at a time, however often it is asked for. */
  async function birKez<T>(anahtar: string, islem: Islem<T>): Promise<boolean> {
    // Check and entry happen with no await between them, so two clicks in a row cannot both get
    // through. Keys name the thing changed: "1004/7" is a tag on a patient, "etiket/7" the tag
    // itself, so a rename and a delete of one tag exclude each other.
    if (etk.bekleyen.has(anahtar)) return false
    etk.bekleyen.add(anahtar)
    try {
      return await useIslem().yap(islem)
    } finally {
      // Freed on failure too, or the button would wait for good.
      etk.bekleyen.delete(anahtar)
    }
  }

  const loadPool = async () => etk.aktif && havuz.yukle(null)
  function haritayiYukle(istek: { hastaIds: readonly HastaId[]; hazir?: Harita }) {
    // Set before the request goes out, so that answers about the former patients are ignored while
    // the new map is still loading.
    kapsam = new Set(istek.hastaIds.map(String))
    return harita.yukle(istek)
  }
  // The dialog may have been opened before the patient's tags were known.
  watch(
    harita.veri,
    () => {
      const { hastaId } = etk.modal
      // The map does not speak for a patient outside the scope; reading it for one would wrongly
      // clear the dialog's marks.
      if (hastaId != null && kapsam.has(String(hastaId))) etk.modal.set = etiketleriFor(hastaId).map((e) => e.id)
    },
    { flush: 'sync' },
  )
  const loadMap = (hastaIds: readonly HastaId[]) => haritayiYukle({ hastaIds: etk.aktif ? hastaIds : [] })
  function seedMap(satirlar: readonly { hastaId?: HastaId | null; etiketler?: HastaEtiketi[] | null }[]) {
    if (!etk.aktif || !Array.isArray(satirlar)) return
    const hazir = Object.fromEntries(
      satirlar.flatMap(({ hastaId, etiketler }) => (hastaId && etiketler?.length ? [[hastaId, etiketler]] : [])),
    )
    // Patients without tags count as in scope though the map has no entry for them: a row with id
    // 1003 and no tags still accepts a tag put on later.
    void haritayiYukle({ hastaIds: satirlar.flatMap((s) => s.hastaId ?? []), hazir })
  }

  const tekDegisiklik = useTekDegisiklik()
  const takiliMi = async (hastaId: HastaId, etiketId: number) => {
    const { data } = await api.post<Harita | null>('/api/v2/htb/etiket/hasta-map', { hastaIds: [hastaId] })
    return !!data?.[hastaId]?.some((e) => e.id === etiketId)
  }
  /** Puts a tag on a patient or takes it off. */
  const ata = (hastaId: HastaId, etiketId: number, koy: boolean, olmadi: string) =>
    birKez(`${hastaId}/${etiketId}`, {
      istek: () =>
        tekDegisiklik(
          () => api.post(`/api/v2/htb/etiket/hasta-${koy ? 'ekle' : 'sil'}`, { hastaId, etiketId }),
          async () => (await takiliMi(hastaId, etiketId)) === koy,
        ),
      olmadi,
      // The map is patched if the patient is in scope, the pool's count in any case, the dialog if
      // it still holds this patient. The old entry is filtered out before the new one is appended,
      // so the tag cannot stand there twice.
      sonra: () => {
        const etiket = havuzda(etiketId)
        const yeni = koy && etiket ? [{ id: etiketId, ad: etiket.ad, renk: etiket.renk }] : []
        if (kapsam.has(String(hastaId)))
          harita.degistir((eski) => ({
            ...eski,
            [hastaId]: [...(eski[hastaId] ?? []).filter((e) => e.id !== etiketId), ...yeni],
          }))
        havuzuDegistir((eski) =>
          eski.map((e) => (e.id === etiketId ? { ...e, hastaSayisi: Math.max(0, e.hastaSayisi + (koy ? 1 : -1)) } : e)),
        )
        if (modalda(hastaId))
          etk.modal.set = [...etk.modal.set.filter((id) => id !== etiketId), ...(koy ? [etiketId] : [])]
      },
    })

  function openPicker(hastaId: HastaId, hastaAd = '') {
    etk.modal = { open: true, hastaId, hastaAd, set: etiketleriFor(hastaId).map((e) => e.id) }
  }
  async function toggleHasta(etiket: Pick<HtbEtiket, 'id'>) {
    const { hastaId, set } = etk.modal
    return hastaId != null && ata(hastaId, etiket.id, !set.includes(etiket.id), 'Etiket işlemi başarısız.')
  }
  const removeHasta = (hastaId: HastaId, etiket: Pick<HtbEtiket, 'id'>) =>
    ata(hastaId, etiket.id, false, 'Etiket kaldırılamadı.')

  const tekKayit = useTekKayit(() => havuz.veri.value, loadPool, { anahtar: 'htbEtiket' })
  async function olustur() {
    const ad = etk.yeniAd.trim()
    if (!ad) return
    // Remembered before waiting, as the dialog may close or turn to another patient meanwhile.
    const { open, hastaId } = etk.modal
    await birKez('yeni', {
      istek: () =>
        tekKayit(async () => (await api.post<HtbEtiket | null>('/api/v2/htb/etiket/ekle', { ad })).data, { ad }),
      olmadi: 'Etiket oluşturulamadı.',
      sonra: async (yeni) => {
        etk.yeniAd = ''
        // The tag must be in the pool before toggleHasta runs, since ata looks up its name and
        // colour there.
        if (yeni?.id && !havuzda(yeni.id))
          havuzuDegistir((eski) => [...eski, { ...yeni, hastaSayisi: yeni.hastaSayisi ?? 0 }])
        // Told as a success only when the tag is also on the patient it was made for.
        const takilacak = yeni?.id && open && etk.modal.open && etk.modal.hastaId === hastaId
        // Runs inside the birKez of 'yeni', but under its own patient key, so it is not held back.
        if (takilacak && !etk.modal.set.includes(yeni.id) && !(await toggleHasta(yeni))) return
        showToast('Etiket oluşturuldu.')
      },
    })
  }
  async function guncelle(eski: HastaEtiketi, yeniAd: string, yeniRenk?: string | null): Promise<boolean> {
    const ad = yeniAd.trim()
    if (!ad) return false
    return birKez(`etiket/${eski.id}`, {
      istek: async () => {
        // Name and colour are sent together: who changed one must not bring an older other back.
        const ayniRenk = !yeniRenk || yeniRenk === eski.renk
        // If just the name was changed, the colour is taken from a freshly loaded pool, and the
        // other way round: with a red tag that a colleague made green, a rename sends the new name
        // with green. When both are new, no reload is needed.
        if (ad === eski.ad || ayniRenk) await loadPool()
        const simdiki = havuzda(eski.id) ?? eski
        const govde = {
          id: eski.id,
          ad: ad === eski.ad ? simdiki.ad : ad,
          renk: (ayniRenk ? simdiki.renk : yeniRenk) || undefined,
        }
        const { data } = await api.post<Partial<HtbEtiket> | null>('/api/v2/htb/etiket/guncelle', govde)
        return { ad: data?.ad || govde.ad, renk: data?.renk || govde.renk || null }
      },
      oldu: 'Etiket güncellendi.',
      olmadi: 'Etiket güncellenemedi.',
      belirsiz: 'Etiketin güncellenip güncellenmediği belli değil. Listeye bakın.',
      olmayinca: loadPool,
      sonra: (yeni) => {
        const degisen = <E extends HastaEtiketi>(e: E) => (e.id === eski.id ? { ...e, ...yeni } : e)
        havuzuDegistir((hepsi) => hepsi.map(degisen))
        haritayiDegistir((etiketler) => etiketler.map(degisen))
      },
    })
  }
  const sil = ({ id, ad }: Pick<HtbEtiket, 'id' | 'ad'>) =>
    birKez(`etiket/${id}`, {
      soru: { title: 'Etiketi Sil', type: 'danger', message: `"${ad}" etiketi ve tüm atamaları kaldırılsın mı?` },
      // The second function fetches the list again: the delete counts as done if the id is gone
      // from it.
      istek: () =>
        tekDegisiklik(
          () => api.post('/api/v2/htb/etiket/sil', { id }),
          async () => !(await listeIste<HtbEtiket>('/api/v2/htb/etiket/list', {})).some((e) => e.id === id),
        ),
      oldu: 'Etiket silindi.',
      olmadi: 'Etiket silinemedi.',
      // The id must leave the filter too: left in secili, it would go on hiding patients through
      // match although none carries the tag any more.
      sonra: () => {
        havuzuDegistir((eski) => eski.filter((e) => e.id !== id))
        haritayiDegistir((etiketler) => etiketler.filter((e) => e.id !== id))
        etk.secili = etk.secili.filter((secilen) => secilen !== id)
        etk.modal.set = etk.modal.set.filter((secilen) => secilen !== id)
      },
    })

  function toggleFiltre(id: number) {
    etk.secili = etk.secili.includes(id) ? etk.secili.filter((s) => s !== id) : [...etk.secili, id]
  }
  // Counts patients in the current map, unlike the pool's hastaSayisi: a tag on 1001 and 1002
  // gives 2.
  const sayiFor = (id: number) => Object.values(etk.map).filter((liste) => liste.some((e) => e.id === id)).length
  // One chosen tag in common is enough, and an empty choice lets each patient through. It uses no
  // this, so it can be handed straight to filter.
  const match = (hastaId: HastaId) =>
    !etk.secili.length || etiketleriFor(hastaId).some((e) => etk.secili.includes(e.id))

  return Object.assign(etk, {
    loadPool,
    loadMap,
    seedMap,
    etiketleriFor,
    openPicker,
    toggleHasta,
    removeHasta,
    olustur,
    guncelle,
    sil,
    toggleFiltre,
    sayiFor,
    match,
  })
}
export type HtbEtiketDeposu = ReturnType<typeof useHtbEtiket>
