/*
 * Gathers whom a note about a patient can be addressed to and derives the channels on offer from
 * that. yukle reads the user's roles, then asks one of two sources: the follow-up unit's endpoints
 * through takipBirimi, or the clinic's single one through klinik. Both return a part of the same
 * shape, which is laid over the empty set, so liste can be computed before loading as well.
 */
import { computed, ref, shallowRef } from 'vue'
import { useUser } from '../shared/user'
import { api, listeOku } from '../shared/api'
import { htbMi } from '../shared/roller'
import { rolleriOku } from '../shared/rolSecimi'
import { bosMuhataplar, kanallar, type Muhatap, type Muhataplar } from './notKanallari'

type Kayit = Record<string, unknown>
const metin = (deger: unknown) => (typeof deger === 'string' ? deger : '')
/**
 * Turns "12" into 12; a missing, zero or non-numeric id becomes null.
 */
const kimlik = (deger: unknown) => Number(deger) || null

/** The people around one patient, asked for once, when the first note is begun. */
export function useMuhataplar(hasta: { id: number; subeId?: number | null }, onayli: () => boolean) {
  const user = useUser()
  const roller = ref<string[]>([])
  const muhataplar = shallowRef<Muhataplar>(bosMuhataplar())
  const takipYazari = computed(() => htbMi(user.rolAd) || roller.value.some(htbMi))
  const liste = computed(() => kanallar(muhataplar.value, takipYazari.value, onayli()))

  // A failed request yields undefined instead of rejecting; otherwise one refusal would fail the
  // whole Promise.all in takipBirimi.
  const sor = async (istek: Promise<{ data: unknown }>) => (await istek.catch(() => null))?.data
  const kayit = (veri: unknown): Kayit | null =>
    veri && typeof veri === 'object' && !Array.isArray(veri) ? (veri as Kayit) : null

  async function takipBirimi(): Promise<Partial<Muhataplar>> {
    const sube = { subeId: hasta.subeId }
    // Without a branch the two branch questions are skipped, and null takes their place so that
    // the destructuring keeps its order.
    const [hekim, personel, sorumlular, lab] = await Promise.all([
      sor(api.get(`/api/v2/htb/onayli/hasta/${hasta.id}/plan-hekim`)),
      hasta.subeId ? sor(api.post('/api/v2/htb/kesinlesmemis/sube-personel', sube)) : null,
      hasta.subeId ? sor(api.post('/api/v2/htb/kesinlesmemis/klinik-sorumlu/list', sube)) : null,
      onayli() ? sor(api.post('/api/v2/htb/onayli/lab-muhatap/list', { hastaId: hasta.id })) : null,
    ])
    const h = kayit(hekim) ?? {}
    return {
      planHekimId: kimlik(h.hekimId),
      planHekimAd: metin(h.hekimAd),
      crmSorumluAd: metin(h.sorumluAd),
      crmSorumluAktif: h.sorumluAktif === true,
      sekreterler: listeOku<Muhatap & { sekreter?: boolean }>(personel).filter((k) => k.sekreter === true),
      klinikSorumlular: listeOku<Muhatap>(sorumlular),
      labMuhataplar: listeOku<{ ad: string }>(lab),
    }
  }
  async function klinik(): Promise<Partial<Muhataplar>> {
    const m = kayit(await sor(api.get(`/api/v2/klinik/hasta/${hasta.id}/not-muhataplar`)))
    if (!m) return {}
    return {
      adli: true,
      planHekimId: kimlik(m.planHekimUserId),
      planHekimAd: metin(m.planHekimAd),
      crmSorumluAd: metin(m.crmSorumluAd),
      crmSorumluAktif: m.crmSorumluAktif === true,
      sekreterler: listeOku<Muhatap>(m.sekreterler),
      hekimler: listeOku<Muhatap>(m.hekimler),
      klinikSorumlular: listeOku<Muhatap>(m.klinikSorumlular),
    }
  }

  let yukleme: Promise<void> | null = null
  const yukle = () =>
    (yukleme ??= (async () => {
      const adlar = (await rolleriOku()).roller.map((r) => r.ad)
      // roller is still empty at this point, so takipYazari knows just the active role; the names
      // read above are checked beside it.
      const bulunan = takipYazari.value || adlar.some(htbMi) ? await takipBirimi() : await klinik()
      // Together, so that no list of channels shows before it is known who reads them.
      roller.value = adlar
      // Later spreads win: empty defaults first, then what was found.
      muhataplar.value = { ...bosMuhataplar(), ...bulunan, yuklendi: true }
    })())
  return { muhataplar, takipYazari, liste, yukle }
}
