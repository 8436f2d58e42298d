/*
 * Handles a single candidate from reading to becoming a clinic patient. Each route first fetches
 * the record through adayOku, then checks the input, and writes only when all checks have passed,
 * because reddet leaves the handler at once and nothing would undo a half-made change. The answers
 * are built by adayYaniti from the changed record, so the form gets the state as stored.
 * Conversion also creates a patient and links the two through hastaId.
 */
import { Hono } from 'hono'
import { LEAD_DURUM_ADLARI, type AdayHastaDurumu } from '../../src/crm/aday'
import { buyukHarf, cepOku, harfSayisi, rakamlar } from '../../src/shared/metin'
import { bugun, simdiMetni } from '../../src/shared/tarih'
import { subeDoktorlari, temsilciler } from '../cekirdek'
import { govdeOku, metin, rakam } from '../girdi'
import { reddet } from '../hata'
import { rolGerekli, type Baglam, type Ortam } from '../kimlik'
import { yeniProtokolNo } from '../patient/kayit'
import { surecYaz } from '../patient/surec'
import type { HastaKaydi } from '../patient/tablolar'
import type { Depo } from '../store'
import { adayGerekli, adaylariSil, adayYaniti, anOku, kayitAni } from './aday'
import { devret, leadGeldi } from './adayKaydi'
import type { AdayKaydi } from './tablolar'

/**
 * The form sends chosen items as objects with an id. A missing object, a missing id and 0 all
 * become null, which callers read as no choice.
 */
const icId = (deger: unknown) => rakam((deger as { id?: unknown } | null | undefined)?.id) || null

/** One candidate patient: reading, changing and deleting the record, and making a clinic patient of it. */
export function hastaRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  const adayOku = (c: Baglam, id: unknown) => adayGerekli(c, depo, rakam(id))

  function subeOku(c: Baglam, aday: AdayKaydi, subeId: number) {
    const yonetir = c.get('rol') !== 'ROLE_DIJITAL_USER'
    if (!depo.subeler.some((s) => s.id === subeId)) reddet(400, 'Şube bulunamadı')
    // A plain user may choose among their own branches, but may also keep the candidate's present
    // one; otherwise they couldn't save any other field of a candidate from elsewhere.
    if (!yonetir && subeId !== aday.subeId && !c.get('subeIdler').includes(subeId))
      reddet(403, 'Bu şube için yetkiniz yok')
    return subeId
  }
  /** What only managers and controllers change; other roles' forms don't show it. */
  function yoneticiAlanlari(aday: AdayKaydi, govde: Record<string, unknown>) {
    // A field that the form leaves out keeps its present value, here as with the agent and the
    // date below.
    const durumu = rakam(govde.durumu) ?? aday.durumu
    if (!Object.hasOwn(LEAD_DURUM_ADLARI, durumu)) reddet(400, 'Durum geçersiz')
    const sorumluId = icId(govde.sorumluJson) ?? aday.sorumluId
    // The agent is checked only when changed, so a candidate of someone who is no longer an agent
    // can still be saved.
    if (sorumluId !== aday.sorumluId && !temsilciler(depo).some((k) => k.id === sorumluId))
      reddet(400, 'Temsilci bulunamadı')
    // The form knows no seconds; a day that wasn't changed keeps them, and with them the lead's place among others.
    const an = anOku(govde.createDate) ?? aday.createDate
    // Sixteen characters reach to the minute. A record of 09:15:42 sent back as 09:15 keeps its 42
    // seconds, while 09:16 is a new time and goes through kayitAni.
    const createDate = an.slice(0, 16) === aday.createDate.slice(0, 16) ? aday.createDate : kayitAni(an)
    return { durumu: durumu as AdayHastaDurumu, sorumluId, createDate }
  }

  app.post('/api/crm/hasta/detail', async (c) => {
    const aday = adayOku(c, (await govdeOku(c)).id)
    return c.json(adayYaniti(depo, aday))
  })

  app.post('/api/crm/hasta/guncelle', async (c) => {
    const govde = await govdeOku(c)
    const aday = adayOku(c, govde.id)
    const yonetir = ['ROLE_DIJITAL_MANAGER', 'ROLE_DIJITAL_CONTROL'].includes(c.get('rol'))
    // Any note on the candidate is enough, whoever wrote it.
    if (!yonetir && !depo.gorusmeNotlari.some((n) => n.adayId === aday.id))
      reddet(400, 'Güncelleme yapabilmek için önce görüşme notu giriniz.')
    const subeId = icId(govde.sube)
    const reklamId = icId(govde.reklam) ?? aday.reklamId
    // The present ad is tested too, so a candidate without a known one can't be saved until one is
    // chosen.
    if (!depo.reklamlar.some((r) => r.id === reklamId)) reddet(400, 'Güncelleme yapabilmek için reklam seçiniz.')
    // The agent is taken out of the fields assigned below, because devret has to find the
    // candidate still with the old one. For other roles yonetici stays empty and whatever they
    // sent for these fields is ignored.
    const { sorumluId, ...yonetici } = yonetir ? yoneticiAlanlari(aday, govde) : { sorumluId: null }
    const yeni: Partial<AdayKaydi> = {
      ad: metin(govde.ad, 100) || reddet(400, 'Ad zorunludur.'),
      soyad: metin(govde.soyad, 100),
      telefon: metin(govde.telefon, 30),
      aciklama: metin(govde.aciklama),
      subeId: subeId ? subeOku(c, aday, subeId) : aday.subeId,
      reklamId,
      updateDate: simdiMetni(),
      ...yonetici,
    }
    Object.assign(aday, yeni)
    // Null stands for a role that can't hand over, and an unchanged agent needs no event. Only a
    // real change reaches devret and is then recorded as a lead arriving at the new agent.
    if (sorumluId && sorumluId !== aday.sorumluId) {
      devret(depo, aday, sorumluId)
      leadGeldi(depo, aday.id, sorumluId, 'DEVIR_GELEN', { bumpKaynak: 'EDIT' })
    }
    return c.json(adayYaniti(depo, aday))
  })

  app.post('/api/crm/hasta/sube-guncelle', async (c) => {
    const govde = await govdeOku(c)
    const aday = adayOku(c, govde.id)
    aday.subeId = subeOku(c, aday, rakam(govde.subeId) ?? reddet(400, 'Şube seçilmedi'))
    aday.updateDate = simdiMetni()
    return c.json(adayYaniti(depo, aday))
  })

  app.post('/api/crm/hasta/sil', async (c) => {
    rolGerekli(c, (rol) => rol === 'ROLE_DIJITAL_MANAGER')
    const aday = adayOku(c, (await govdeOku(c)).id)
    adaylariSil(depo, new Set([aday.id]))
    return c.json({})
  })

  app.post('/api/crm/hasta/donustur', async (c) => {
    const govde = await govdeOku(c)
    const aday = adayOku(c, govde.id)
    // The conversion date marks a candidate as done; without this test a second request could
    // create another patient.
    if (aday.donusumTarihi) reddet(400, 'Bu aday zaten kliniğe dönüştürülmüş.')
    // Names are put in capitals before the search below, which compares them exactly.
    const ad = buyukHarf(metin(govde.ad, 100)) || reddet(400, 'Ad zorunludur.')
    const soyad = buyukHarf(metin(govde.soyad, 100)) || reddet(400, 'Soyad zorunludur.')
    const telefon = cepOku(metin(govde.telefon, 30))
    if (!/^05\d{9}$/.test(telefon)) reddet(400, 'Telefon 05 ile başlamalı ve 11 haneli olmalıdır.')
    const crmNot = metin(govde.aciklama)
    if (harfSayisi(crmNot) < 5) reddet(400, 'Hekime not en az 5 harf içermelidir.')
    // The branch comes from the saved candidate and not from the request, so a change made in the
    // form has to be saved first.
    const subeId = aday.subeId ?? reddet(400, 'Önce adayın şubesini kaydediniz.')
    const muayeneDoktorId = rakam(govde.muayeneDoktorId)
    // A missing doctor is null, matches nobody and is refused with the same text.
    if (!subeDoktorlari(depo, subeId).some((d) => d.id === muayeneDoktorId))
      reddet(400, 'Seçilen hekim adayın kayıtlı şubesinde çalışmıyor.')
    // Deleted patients don't stand in the way, and phones are compared by digits, so spaces or
    // brackets make no difference. All three values must agree; a relative with the same phone can
    // be registered.
    const kayitli = depo.hastalar.find(
      (h) => !h.silindi && h.ad === ad && h.soyad === soyad && rakamlar(h.telefon) === rakamlar(telefon),
    )
    if (kayitli) reddet(409, `Bu isim ve telefon ile hasta zaten kayıtlı. (#${kayitli.protokolNo})`)

    const hasta: HastaKaydi = {
      id: depo.yeniId(),
      protokolNo: yeniProtokolNo(depo, subeId),
      ad,
      soyad,
      telefon,
      tckimlik: '',
      uyruk: 'TC',
      cinsiyet: '',
      dogumTarihi: null,
      tarih: bugun(),
      acilDurumKisiTel: '',
      adres: '',
      aciklama: '',
      gelisTipi: null,
      referansAdSoyad: '',
      muayeneDoktorId,
      sorumluId: aday.sorumluId,
      subeId,
      crmNot,
    }
    depo.hastalar.push(hasta)
    surecYaz(depo, { hastaId: hasta.id, olay: 'KAYIT', aktorId: c.get('kullanici').id, doktorId: muayeneDoktorId })
    const an = simdiMetni()
    // Agent and branch are copied as they are at this moment, so a later handover or move doesn't
    // change whose conversion it was. One time serves both dates, so they can't differ.
    Object.assign(aday, {
      hastaId: hasta.id,
      donusumTarihi: an,
      donusumSorumluId: aday.sorumluId,
      donusumSubeId: subeId,
      updateDate: an,
      durumu: 7,
    })
    return c.json(adayYaniti(depo, aday))
  })
  return app
}
