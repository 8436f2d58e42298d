/*
 * Collects the people who may receive a note about one patient and derives the offered channels
 * from them. Nothing is asked until `yukle` is called; until then the channels come from an empty
 * record. A run reads the user's roles first, then takes one of two routes, for the follow-up unit
 * or for the clinic, and each route yields a partial record. That part is laid over the empty
 * record and published in one assignment, with `eksik` telling whether a request of the run
 * failed.
 */
import { computed, ref, shallowRef } from 'vue'
import type { KlinikHasta } from '../../patient/types'
import { api, hataDurumu, listeOku } from '../../shared/api'
import { htbMi } from '../../shared/oturum/roller'
import { rolleriOku } from '../../shared/oturum/rolSecimi'
import { useUser } from '../../shared/oturum/user'
import type { Yukleyici } from '../../shared/yukle'
import type { TedaviPlan } from '../../treatment/types'
import { bosMuhataplar, kanallar, type Muhatap, type Muhataplar } from './notKanallari'

type Kayit = Record<string, unknown>
const metin = (deger: unknown) => (typeof deger === 'string' ? deger : '')
/**
 * Accepts numbers and numeric strings, so '12' gives 12. A missing value, '', 0 or plain text
 * gives null, which the channel rules read as no plan doctor.
 */
const kimlik = (deger: unknown) => Number(deger) || null

/** The people around one patient, asked for once, when the first note is begun. */
export function useMuhataplar(hasta: KlinikHasta, planlar: Yukleyici<string, TedaviPlan[]>) {
  const user = useUser()
  const roller = ref<string[]>([])
  const muhataplar = shallowRef<Muhataplar>(bosMuhataplar())
  // Before the first run `roller` is empty, so the current role name alone decides.
  const takipYazari = computed(() => htbMi(user.rolAd) || roller.value.some(htbMi))
  const onayli = computed(() => planlar.veri.value.some((p) => p.durum === 'O'))
  const liste = computed(() => kanallar(muhataplar.value, takipYazari.value, onayli.value))

  let eksik = false
  async function sor(istek: Promise<{ data: unknown }>): Promise<unknown> {
    try {
      return (await istek).data
    } catch (e) {
      // A refusal is an answer: these people are not offered here.
      const durum = hataDurumu(e)
      // No status means that no answer came; that and 500 upwards mark the run incomplete. A 403
      // returns null too, but leaves the flag as it is.
      eksik ||= !durum || durum >= 500
      return null
    }
  }
  const kayit = (veri: unknown): Kayit | null =>
    veri && typeof veri === 'object' && !Array.isArray(veri) ? (veri as Kayit) : null
  /** Nobody writes a note to himself. The CRM's owner is known by name only. */
  const baskalari = <T extends Muhatap>(yanit: unknown) => listeOku<T>(yanit).filter((k) => k.id !== user.user?.id)
  // The flag must be exactly true, and it is dropped when the owner's name equals the user's own,
  // which removes the CRM channel.
  const crm = (ad: unknown, aktif: unknown) => ({
    crmSorumluAd: metin(ad),
    crmSorumluAktif: aktif === true && metin(ad) !== user.adSoyad,
  })

  async function takipBirimi(): Promise<Partial<Muhataplar>> {
    // An approved patient's notes go to another list.
    if (!planlar.geldi.value && !(await planlar.yukle(String(hasta.id), { sessiz: true }))) eksik = true
    const sube = { subeId: hasta.subeId }
    // A skipped request stands as null in its place, so the four results keep their order.
    // `onayli` is read here, after the plans were waited for.
    const [hekim, personel, sorumlular, lab] = await Promise.all([
      sor(api.get(`/api/v2/htb/onayli/hasta/${hasta.id}/plan-hekim`)),
      hasta.subeId ? sor(api.post('/api/v2/htb/kesinlesmemis/sube-personel', sube)) : null,
      hasta.subeId ? sor(api.post('/api/v2/htb/kesinlesmemis/klinik-sorumlu/list', sube)) : null,
      onayli.value ? sor(api.post('/api/v2/htb/onayli/lab-muhatap/list', { hastaId: hasta.id })) : null,
    ])
    const h = kayit(hekim) ?? {}
    return {
      planHekimId: kimlik(h.hekimId),
      planHekimAd: metin(h.hekimAd),
      ...crm(h.sorumluAd, h.sorumluAktif),
      sekreterler: baskalari<Muhatap & { sekreter?: boolean }>(personel).filter((k) => k.sekreter === true),
      klinikSorumlular: baskalari(sorumlular),
      labMuhataplar: listeOku<{ ad: string }>(lab),
    }
  }
  async function klinik(): Promise<Partial<Muhataplar>> {
    const m = kayit(await sor(api.get(`/api/v2/klinik/hasta/${hasta.id}/not-muhataplar`)))
    // Without a record `adli` stays false, and `kanallar` falls back to the two plain channels.
    if (!m) return {}
    return {
      adli: true,
      planHekimId: kimlik(m.planHekimUserId),
      planHekimAd: metin(m.planHekimAd),
      ...crm(m.crmSorumluAd, m.crmSorumluAktif),
      sekreterler: baskalari(m.sekreterler),
      hekimler: baskalari(m.hekimler),
      klinikSorumlular: baskalari(m.klinikSorumlular),
    }
  }

  async function oku() {
    eksik = false
    const adlar = (await rolleriOku()).roller.map((r) => r.ad)
    // Tests the names just read, because `takipYazari` does not know them until `roller` is set
    // below.
    const bulunan = htbMi(user.rolAd) || adlar.some(htbMi) ? await takipBirimi() : await klinik()
    // Together, so that no list of channels shows before it is known who reads them.
    roller.value = adlar
    muhataplar.value = { ...bosMuhataplar(), ...bulunan, yuklendi: true, eksik }
    // Dropping the stored promise lets the next `yukle` ask again; after a complete run callers
    // keep getting the finished one.
    if (eksik) yukleme = null
  }
  let yukleme: Promise<void> | null = null
  /** Asks again only while something is missing. */
  const yukle = () => (yukleme ??= oku())
  return { muhataplar, takipYazari, onayli, liste, yukle }
}
