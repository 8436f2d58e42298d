/*
 * Holds a screen's tag state in one reactive object and keeps it in step with the server without
 * fetching lists again. Loading or seeding decides which patients the map covers, and later
 * changes patch the pool, the map and the dialog in place. A change goes to the server first and
 * touches the local state only once that has succeeded; a failure ends as a toast and the answer
 * false. Filtering and counting work on the loaded map alone and send nothing.
 */
import { computed, reactive } from 'vue'
import { useUser } from '../shared/user'
import { api, hataMetni, listeOku } from '../shared/api'
import { trSirala } from '../shared/metin'
import { htbMi } from '../shared/roller'
import { useAlert } from '../shared/useAlert'
import type { HastaEtiketi, HtbEtiket } from './htbEtiket'

/**
 * Ids arrive as number or text, so they are compared through String: 7 and '7' are one patient and
 * share one key of the map.
 */
type HastaId = number | string

/**
 * The follow-up unit's tags on one screen: all tags, those of the screen's patients, and the chosen filter. For every
 * other role the store stays empty. A screen makes one and hands it to its cells and its bar.
 */
export function useHtbEtiket() {
  const user = useUser()
  const { showToast, showConfirm } = useAlert()

  const etk = reactive({
    aktif: computed(() => htbMi(user.rolAd)),
    pool: [] as HtbEtiket[],
    map: {} as Record<string, HastaEtiketi[]>,
    secili: [] as number[],
    modal: { open: false, hastaId: null as HastaId | null, hastaAd: '', set: [] as number[] },
    yonetim: false,
    yeniAd: '',
    /** Changes under way; their buttons wait. */
    bekleyen: new Set<string>(),
  })
  // Patients that the map speaks for. An answer about somebody else comes too late.
  let kapsam = new Set<string>()
  // Number of the latest load or seed. A reply that finds a higher number here than its own is
  // dropped.
  let sira = 0

  const sirala = () => etk.pool.sort((a, b) => trSirala(a.ad, b.ad))
  const havuzda = (id: number) => etk.pool.find((e) => e.id === id)
  const etiketleriFor = (hastaId: HastaId): HastaEtiketi[] => etk.map[hastaId] ?? []
  const modalda = (hastaId: HastaId) => String(etk.modal.hastaId) === String(hastaId)

  /** One change of its kind at a time, however often it is asked for. */
  async function birKez(anahtar: string, hata: string, islem: () => Promise<unknown>): Promise<boolean> {
    // A second click gets false without a toast, the same answer as a failure, so callers can't
    // tell the two apart.
    if (etk.bekleyen.has(anahtar)) return false
    etk.bekleyen.add(anahtar)
    try {
      await islem()
      return true
    } catch (e) {
      showToast(hataMetni(e, hata), 'error')
      return false
    } finally {
      etk.bekleyen.delete(anahtar)
    }
  }

  async function loadPool() {
    if (!etk.aktif) return
    try {
      etk.pool = listeOku<HtbEtiket>((await api.post('/api/v2/htb/etiket/list', {})).data)
      sirala()
    } catch {
      // The tags known so far stay.
    }
  }
  async function loadMap(hastaIds: readonly HastaId[]) {
    // With two loads under way the first holds 1 and the second 2. Whichever reply comes first,
    // the one holding 1 fails the check below and changes nothing.
    const benim = ++sira
    kapsam = new Set(hastaIds.map(String))
    // The counter has gone up by now, so an older reply still on its way can't refill the emptied
    // map.
    if (!etk.aktif || !hastaIds.length) {
      etk.map = {}
      return
    }
    let harita = {}
    try {
      const { data } = await api.post('/api/v2/htb/etiket/hasta-map', { hastaIds })
      if (data && typeof data === 'object') harita = data
    } catch {
      // No tags are better than another list's.
    }
    if (benim !== sira) return
    etk.map = harita
    // The dialog may have been opened before the patient's tags were known.
    const { open, hastaId } = etk.modal
    if (open && hastaId != null && kapsam.has(String(hastaId))) etk.modal.set = etiketleriFor(hastaId).map((e) => e.id)
  }
  function seedMap(satirlar: readonly { hastaId?: HastaId | null; etiketler?: HastaEtiketi[] | null }[]) {
    if (!etk.aktif || !Array.isArray(satirlar)) return
    // The rows bring their tags along, so a load still running must not overwrite them.
    sira++
    // Patients without tags count as covered too, though they get no entry in the map; otherwise
    // their first tag would not show up.
    kapsam = new Set(satirlar.map((s) => String(s.hastaId)))
    etk.map = Object.fromEntries(
      satirlar.flatMap(({ hastaId, etiketler }) => (hastaId && etiketler?.length ? [[hastaId, etiketler]] : [])),
    )
  }

  /** Puts a tag on a patient or takes it off. */
  const ata = (hastaId: HastaId, etiketId: number, koy: boolean, hata: string) =>
    birKez(`${hastaId}/${etiketId}`, hata, async () => {
      await api.post(`/api/v2/htb/etiket/hasta-${koy ? 'ekle' : 'sil'}`, { hastaId, etiketId })
      const etiket = havuzda(etiketId)
      // Name and colour come from the pool, so a tag that the pool doesn't know is not added to
      // the map.
      const yeni = koy && etiket ? [{ id: etiketId, ad: etiket.ad, renk: etiket.renk }] : []
      if (kapsam.has(String(hastaId)))
        etk.map[hastaId] = [...etiketleriFor(hastaId).filter((e) => e.id !== etiketId), ...yeni]
      // The count stops at 0, even when the known number was already too low.
      if (etiket) etiket.hastaSayisi = Math.max(0, etiket.hastaSayisi + (koy ? 1 : -1))
      // The dialog may have moved to another patient while the request ran, and that one's ticks
      // must stay as they are.
      if (modalda(hastaId))
        etk.modal.set = [...etk.modal.set.filter((id) => id !== etiketId), ...(koy ? [etiketId] : [])]
    })

  function openPicker(hastaId: HastaId, hastaAd = '') {
    etk.modal = { open: true, hastaId, hastaAd, set: etiketleriFor(hastaId).map((e) => e.id) }
  }
  // The dialog's own set decides the direction: a tag in it is taken off, any other is put on.
  // With no patient chosen the answer is false.
  async function toggleHasta(etiket: Pick<HtbEtiket, 'id'>) {
    const { hastaId, set } = etk.modal
    return hastaId != null && ata(hastaId, etiket.id, !set.includes(etiket.id), 'Etiket işlemi başarısız.')
  }
  const removeHasta = (hastaId: HastaId, etiket: Pick<HtbEtiket, 'id'>) =>
    ata(hastaId, etiket.id, false, 'Etiket kaldırılamadı.')

  async function olustur() {
    const ad = etk.yeniAd.trim()
    if (!ad) return
    // Remembered before the request, so that the new tag goes only to the patient whose dialog was
    // open when it was asked for.
    const { open, hastaId } = etk.modal
    await birKez('yeni', 'Etiket oluşturulamadı.', async () => {
      const { data } = await api.post<HtbEtiket | null>('/api/v2/htb/etiket/ekle', { ad })
      etk.yeniAd = ''
      if (data?.id && !havuzda(data.id)) {
        etk.pool.push({ ...data, hastaSayisi: data.hastaSayisi ?? 0 })
        sirala()
      }
      // Told as a success only when the tag is also on the patient it was made for.
      const takilacak = data?.id && open && etk.modal.open && etk.modal.hastaId === hastaId
      // A tag already in the set is skipped, since toggling would take it off. The inner change
      // has a key of its own, patient/tag, so the running 'yeni' doesn't block it.
      if (takilacak && !etk.modal.set.includes(data.id) && !(await toggleHasta(data))) return
      showToast('Etiket oluşturuldu.')
    })
  }
  async function guncelle(etiket: Pick<HtbEtiket, 'id'>, yeniAd: string, renk?: string | null): Promise<boolean> {
    const ad = yeniAd.trim()
    if (!ad) return false
    // Deleting uses the same key, so a tag can't be renamed and deleted at once.
    return birKez(`etiket/${etiket.id}`, 'Etiket güncellenemedi.', async () => {
      const { data } = await api.post<Partial<HtbEtiket> | null>('/api/v2/htb/etiket/guncelle', {
        id: etiket.id,
        ad,
        ...(renk ? { renk } : {}),
      })
      const kayit = havuzda(etiket.id)
      if (kayit) {
        kayit.ad = data?.ad || ad
        kayit.renk = data?.renk || kayit.renk
        // The map's tags are objects apart from the pool's, so each copy has to be renamed as
        // well.
        for (const liste of Object.values(etk.map))
          for (const e of liste) if (e.id === kayit.id) Object.assign(e, { ad: kayit.ad, renk: kayit.renk })
        sirala()
      }
      showToast('Etiket güncellendi.')
    })
  }
  async function sil(etiket: Pick<HtbEtiket, 'id' | 'ad'>) {
    const onay = await showConfirm({
      title: 'Etiketi Sil',
      type: 'danger',
      message: `"${etiket.ad}" etiketi ve tüm atamaları kaldırılsın mı?`,
    })
    if (!onay) return
    await birKez(`etiket/${etiket.id}`, 'Etiket silinemedi.', async () => {
      await api.post('/api/v2/htb/etiket/sil', { id: etiket.id })
      etk.pool = etk.pool.filter((e) => e.id !== etiket.id)
      // Left in the filter, the deleted id would match nobody, and as the only choice it would
      // hide the whole list.
      etk.secili = etk.secili.filter((id) => id !== etiket.id)
      etk.modal.set = etk.modal.set.filter((id) => id !== etiket.id)
      for (const id in etk.map) etk.map[id] = etk.map[id].filter((e) => e.id !== etiket.id)
      showToast('Etiket silindi.')
    })
  }

  function toggleFiltre(id: number) {
    etk.secili = etk.secili.includes(id) ? etk.secili.filter((s) => s !== id) : [...etk.secili, id]
  }
  const sayiFor = (id: number) => Object.values(etk.map).filter((liste) => liste.some((e) => e.id === id)).length
  // One chosen tag is enough: with 3 and 5 chosen, a patient who has only 5 passes. With none
  // chosen everybody does.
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
