import { htbMi, type RolAdi } from '../../src/shared/oturum/roller'
import { girebilir, subeDoktorlari, type DoktorKaydi, type KullaniciKaydi } from '../cekirdek'
import { reddet } from '../hata'
import { tamAd } from '../kimlik'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { hastaninPlanlari, onayliPlan } from '../treatment/planKaydi'
import type { HastaKaydi } from './tablolar'

export const rolAdlari = (depo: Depo, k: KullaniciKaydi): RolAdi[] =>
  k.rolIdler.flatMap((id) => bul(depo.roller, id)?.ad ?? [])
/** A clinic user who also belongs to the follow-up unit counts, whichever role is in use. */
export const takipBirimindenMi = (depo: Depo, k: KullaniciKaydi | undefined) => !!k && rolAdlari(depo, k).some(htbMi)

export const hekimMi = (k: KullaniciKaydi) => k.doktorId != null
export const sekreterMi = (depo: Depo, k: KullaniciKaydi) => rolAdlari(depo, k).includes('ROLE_SEKRETER')
/** Who works at a branch and can be written to: nobody reads what reaches a blocked account. */
export const subeKullanicilari = (depo: Depo, subeId: number) =>
  depo.kullanicilar.filter((k) => girebilir(k) && k.subeIdler.includes(subeId))
/** The people to whom a branch's notes for its clinic supervisors go, as long as they work there. */
export const klinikSorumlulari = (depo: Depo, subeId: number) =>
  depo.subeKlinikSorumlulari.flatMap((s) => {
    const kullanici = s.subeId === subeId && subeKullanicilari(depo, subeId).find((k) => k.id === s.kullaniciId)
    return kullanici ? [{ kayitId: s.id, kullanici }] : []
  })
export const sorumluIdler = (depo: Depo, { subeId }: HastaKaydi) =>
  klinikSorumlulari(depo, subeId).map((s) => s.kullanici.id)

/** The plan's doctor, unless he doesn't work where the patient is now. */
export function planHekimi(depo: Depo, hasta: HastaKaydi): DoktorKaydi | undefined {
  const plan = onayliPlan(depo, hasta.id) ?? hastaninPlanlari(depo, hasta.id).at(-1)
  return subeDoktorlari(depo, hasta.subeId).find((d) => d.id === plan?.doktorId)
}
/** The accounts at which a doctor reads. */
export const hekimHesaplari = (depo: Depo, hekimId: number | null | undefined): KullaniciKaydi[] =>
  hekimId == null ? [] : depo.kullanicilar.filter((k) => k.doktorId === hekimId && girebilir(k))
export const crmSorumlusu = (depo: Depo, hasta: HastaKaydi) =>
  depo.kullanicilar.find((k) => k.id === hasta.sorumluId && girebilir(k))
/** A note that nobody would find must not count as sent. */
export const crmGerekli = (depo: Depo, hasta: HastaKaydi) =>
  crmSorumlusu(depo, hasta)?.id ?? reddet(400, 'Bu hastanın CRM sorumlusu yok.')

/** The managers of the laboratories that work for the patient. */
export function labMuhataplari(depo: Depo, hasta: HastaKaydi): KullaniciKaydi[] {
  const lablar = new Set(depo.olculer.flatMap((o) => (o.hastaId === hasta.id ? o.labSubeId : [])))
  return depo.kullanicilar.filter(
    (k) =>
      girebilir(k) && rolAdlari(depo, k).includes('ROLE_LABMANAGER') && k.labSubeIdler.some((id) => lablar.has(id)),
  )
}

/** Who answers the follow-up unit's questions about a patient now, by the kind of note. */
export function soruMuhataplari(depo: Depo, hasta: HastaKaydi, noteType: number): number[] {
  const idler = (kullanicilar: readonly (KullaniciKaydi | undefined)[]) => kullanicilar.flatMap((k) => k?.id ?? [])
  if (noteType === 2) {
    const planinki = hekimHesaplari(depo, planHekimi(depo, hasta)?.id)
    return idler(planinki.length ? planinki : hekimHesaplari(depo, hasta.muayeneDoktorId))
  }
  if (noteType === 4) return idler(subeKullanicilari(depo, hasta.subeId).filter((k) => sekreterMi(depo, k)))
  if (noteType === 11) return idler([crmSorumlusu(depo, hasta)])
  if (noteType === 19) return idler(labMuhataplari(depo, hasta))
  return noteType === 15 ? sorumluIdler(depo, hasta) : []
}

export const kisiYaniti = (k: KullaniciKaydi) => ({ id: k.id, ad: tamAd(k) })
