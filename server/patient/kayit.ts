/*
 * Registers patients, saves their cards and moves them to another branch. Registration and card
 * read the personal fields through the same `alanlariOku`, so both follow the same rules, and each
 * adds its own on top. A refusal leaves the handler at once and undoes nothing, so the checks
 * stand before the first write. `tcBosOlmali` and `yeniProtokolNo` work per branch, which is why a
 * move needs both again.
 */
import { Hono } from 'hono'
import { dogumTarihiHatasi, kayitTarihiHatasi } from '../../src/patient/kart/hastaKaydi'
import type { GelisTipi } from '../../src/patient/types'
import { buyukHarf } from '../../src/shared/metin'
import { ailedenMi, yoneticiMi } from '../../src/shared/oturum/roller'
import { bugun, gunMetni } from '../../src/shared/tarih'
import { girebilir, subeDoktorlari } from '../cekirdek'
import { devret } from '../crm/adayKaydi'
import { govdeOku, gun, metin, rakam, type Govde } from '../girdi'
import { reddet } from '../hata'
import { getireniYaz } from '../kayitSahibi'
import { rolGerekli, subeGerekli, tamAd, type Baglam, type Ortam } from '../kimlik'
import { tahsilatiBirak } from '../payments/taksitKaydi'
import type { Depo } from '../store'
import { hastaGerekli, hastaYaniti } from './hasta'
import { surecYaz } from './surec'
import type { HastaKaydi } from './tablolar'

/** What a person may write about a patient at registration and later on the card alike. */
function alanlariOku(govde: Govde) {
  const ad = buyukHarf(metin(govde.ad, 100)) || reddet(400, 'Ad zorunludur.')
  const soyad = buyukHarf(metin(govde.soyad, 100)) || reddet(400, 'Soyad zorunludur.')
  // '123 456 789 01' becomes '12345678901'. The length isn't tested here but only at registration,
  // so a card with a number of another length can still be saved.
  const tckimlik = metin(govde.tckimlik, 20).replace(/\s/g, '') || reddet(400, 'TC kimlik zorunludur.')
  const telefon = metin(govde.telefon, 30)
  // 05 and nine more digits. Spaces aren't removed as they are above, so a number written with
  // them is refused.
  if (!/^05\d{9}$/.test(telefon)) reddet(400, 'Telefon 05 ile başlamalı ve 11 haneli olmalıdır.')
  const dogumTarihi = gun(govde.dogumTarihi)
  // A missing date of birth is allowed and skips the check.
  const dogumHatasi = dogumTarihi && dogumTarihiHatasi(dogumTarihi)
  if (dogumHatasi) reddet(400, dogumHatasi)
  // An unknown sex or way of coming isn't refused: the first becomes empty, the second null.
  const cinsiyet = metin(govde.cinsiyet)
  const gelisTipi = metin(govde.gelisTipi)
  return {
    ad,
    soyad,
    tckimlik,
    telefon,
    dogumTarihi,
    uyruk: metin(govde.uyruk, 50) || 'TC',
    cinsiyet: cinsiyet === 'Erkek' || cinsiyet === 'Kadın' ? cinsiyet : '',
    acilDurumKisiTel: metin(govde.acilDurumKisiTel, 30),
    adres: metin(govde.adres),
    aciklama: metin(govde.aciklama),
    gelisTipi: /^[1-6]$/.test(gelisTipi) ? (gelisTipi as GelisTipi) : null,
  } satisfies Partial<HastaKaydi>
}

/** One person has one record at a branch. */
export function tcBosOlmali(depo: Depo, subeId: number, tckimlik: string, haricId?: number) {
  // Deleted records don't count, nor does the same person at another branch. `haricId` keeps a
  // patient from colliding with their own record.
  const kayitli = depo.hastalar.find(
    (h) => h.subeId === subeId && !h.silindi && h.tckimlik === tckimlik && h.id !== haricId,
  )
  if (kayitli)
    reddet(409, `Bu TC kimlik numarası bu şubede kayıtlı: ${kayitli.ad} ${kayitli.soyad} (#${kayitli.protokolNo})`)
}
/** Numbers of deleted and moved patients are not given out again while their record still carries them. */
export const yeniProtokolNo = (depo: Depo, subeId: number) =>
  1 + Math.max(0, ...depo.hastalar.filter((h) => h.subeId === subeId).map((h) => h.protokolNo))

/** Users of the CRM, who may own a patient. */
function sorumlular(depo: Depo) {
  // One CRM role among all of a user's roles is enough; it needn't be the one in use.
  const crmRolleri = depo.roller.filter((r) => r.ad.startsWith('ROLE_DIJITAL')).map((r) => r.id)
  return depo.kullanicilar.filter((k) => girebilir(k) && k.rolIdler.some((id) => crmRolleri.includes(id)))
}

export function kayitRoutes(depo: Depo) {
  const app = new Hono<Ortam>()

  /** The referrer and the owner, which only managers change. */
  function yoneticiAlanlari(c: Baglam, hasta: HastaKaydi, govde: Govde): Partial<HastaKaydi> {
    // Returns just what is to change, so an empty object leaves the record as it is. It writes
    // nothing itself.
    const yonetici = yoneticiMi(c.get('rol'))
    const istenen = rakam(govde.sorumluId)
    // Other roles' forms name no owner, and repeat the referrer as it was when they were opened.
    if (!yonetici && istenen === null) return {}
    const referansAdSoyad = metin(govde.referansAdSoyad, 200)
    // No value keeps the owner, -1 removes the owner, and any other number is the new owner's id.
    const sorumluId = istenen === null ? hasta.sorumluId : istenen === -1 ? null : istenen
    // Comes before the refusal, so a form that merely repeats the stored values passes for every
    // role.
    if (sorumluId === hasta.sorumluId && referansAdSoyad === hasta.referansAdSoyad) return {}
    if (!yonetici) reddet(403, 'Referansı ve CRM sorumlusunu yalnızca yönetici değiştirebilir. Sayfayı yenileyiniz.')
    // Only a new owner must be on the list. One who has left the CRM doesn't stop a manager from
    // correcting the referrer.
    if (sorumluId && sorumluId !== hasta.sorumluId && !sorumlular(depo).some((k) => k.id === sorumluId))
      reddet(400, 'CRM sorumlusu bulunamadı')
    return { referansAdSoyad, sorumluId }
  }

  app.post('/api/v2/klinik/hasta/ekle', async (c) => {
    rolGerekli(c, ailedenMi)
    const govde = await govdeOku(c)
    const subeId = subeGerekli(c, rakam(govde.subeId))
    const alanlar = alanlariOku(govde)
    // Spaces are already gone, so '123 456 789 01' passes.
    if (alanlar.tckimlik.length !== 11) reddet(400, 'TC kimlik 11 haneli olmalıdır.')
    tcBosOlmali(depo, subeId, alanlar.tckimlik)

    // The small front office registers without knowing how the patient came or who will examine.
    const tamKayit = c.get('rol') !== 'ROLE_BASIC'
    // Refused rather than ignored, so that nobody believes these fields were saved.
    if (!tamKayit && (govde.gelisTipi || govde.referansAdSoyad || govde.muayeneDoktorId))
      reddet(403, 'Geliş tipini ve muayene hekimini bu rolle giremezsiniz. Sayfayı yenileyiniz.')
    const muayeneDoktorId = tamKayit ? rakam(govde.muayeneDoktorId) : null
    const referansAdSoyad = tamKayit ? metin(govde.referansAdSoyad, 200) : ''
    if (tamKayit) {
      if (!alanlar.gelisTipi) reddet(400, 'Geliş tipi seçiniz.')
      if (alanlar.gelisTipi === '1' && !referansAdSoyad) reddet(400, 'Referans adı zorunludur.')
      // The doctor must work at this very branch. A missing one is null, matches nobody and is
      // refused as well.
      if (!subeDoktorlari(depo, subeId).some((d) => d.id === muayeneDoktorId)) reddet(400, 'Muayene hekimi seçiniz.')
    }
    // The fields from the form come first, so that those set by the server win, such as
    // `gelisTipi` for the small front office. A new patient has no owner; one is chosen later on
    // the card.
    const hasta: HastaKaydi = {
      ...alanlar,
      id: depo.yeniId(),
      protokolNo: yeniProtokolNo(depo, subeId),
      subeId,
      tarih: bugun(),
      gelisTipi: tamKayit ? alanlar.gelisTipi : null,
      referansAdSoyad,
      muayeneDoktorId,
      faturali: govde.isFaturali === true,
      sorumluId: null,
      crmNot: '',
    }
    depo.hastalar.push(hasta)
    surecYaz(depo, { hastaId: hasta.id, olay: 'KAYIT', aktorId: c.get('kullanici').id, doktorId: muayeneDoktorId })
    return c.json(hastaYaniti(depo, hasta))
  })

  app.post('/api/v2/klinik/hasta/:id/guncelle', async (c) => {
    rolGerekli(c, ailedenMi)
    const hasta = hastaGerekli(c, depo)
    const govde = await govdeOku(c)
    const alanlar = alanlariOku(govde)
    const tarih = gun(govde.tarih)
    // The date already stored is accepted without a check, so that an old card which breaks
    // today's rule can still be saved.
    const tarihHatasi = tarih && tarih !== gunMetni(hasta.tarih) && kayitTarihiHatasi(tarih)
    if (tarihHatasi) reddet(400, tarihHatasi)
    // Checked only when the number changes, so a duplicate that is already stored doesn't block
    // other corrections.
    if (alanlar.tckimlik !== hasta.tckimlik) tcBosOlmali(depo, hasta.subeId, alanlar.tckimlik, hasta.id)

    // Must run before the writes below, since it may refuse the whole form.
    const yonetici = yoneticiAlanlari(c, hasta, govde)
    // The default applies only when the key is missing. Null, for an owner who is removed, stays
    // null and counts as a change.
    const { sorumluId = hasta.sorumluId } = yonetici
    if (sorumluId !== hasta.sorumluId) {
      // Called while `hasta` still carries the old owner; the new one is assigned further down.
      getireniYaz(depo, hasta, sorumluId)
      const aday = depo.adaylar.find((a) => a.hastaId === hasta.id)
      // The patient's candidate record follows a new owner. When the owner is removed, there is
      // nobody to hand it to.
      if (aday && sorumluId) devret(depo, aday, sorumluId)
      hasta.sorumluKarttan = true
    }
    Object.assign(hasta, alanlar, { tarih }, yonetici)
    return c.json(hastaYaniti(depo, hasta))
  })

  app.post('/api/v2/klinik/hasta/:id/sube-guncelle', async (c) => {
    rolGerekli(c, yoneticiMi)
    const hasta = hastaGerekli(c, depo)
    const subeId = subeGerekli(c, rakam((await govdeOku(c)).subeId))
    // Choosing the present branch again must not use up a new number.
    if (subeId !== hasta.subeId) {
      // Refuses before `tahsilatiBirak` runs, which still sees the patient at the old branch.
      tcBosOlmali(depo, subeId, hasta.tckimlik, hasta.id)
      tahsilatiBirak(depo, hasta)
      // The number is worked out before anything is assigned, so the patient isn't yet counted at
      // the new branch. If the highest number there is 12, the patient gets 13.
      Object.assign(hasta, { protokolNo: yeniProtokolNo(depo, subeId), subeId })
    }
    return c.json(hastaYaniti(depo, hasta))
  })

  app.get('/api/v2/klinik/hasta/sorumlular', (c) => {
    rolGerekli(c, yoneticiMi)
    // Passes on only id and name, so nothing else of the user records leaves the server.
    return c.json(sorumlular(depo).map((k) => ({ id: k.id, adSoyad: tamAd(k) })))
  })
  return app
}
