/*
 * Lets users answer a note from their inbox and start a new one to people at the patient's clinic.
 * An answer goes from the notification to its note and on to cevapYaz; a new note goes from the
 * channel to its kind and recipients, and then through notYaz to denetimNotYaz, which stores and
 * delivers it. The list of addressees offers the people from whom klinikAlicilari later accepts a
 * choice.
 */
import { Hono } from 'hono'
import { denetimNotCevapTipleri } from '../../src/shared/denetimNot'
import { ailedenMi } from '../../src/shared/oturum/roller'
import type { KullaniciKaydi } from '../cekirdek'
import { cevapYaz } from '../clinic/denetim'
import { govdeOku, metin, rakam, yolId } from '../girdi'
import { reddet } from '../hata'
import { tamAd, type Baglam, type Ortam } from '../kimlik'
import { denetimNotYaz } from '../patient/denetim'
import { hastaGerekli } from '../patient/hasta'
import {
  crmGerekli,
  crmSorumlusu,
  hekimHesaplari,
  hekimMi,
  kisiYaniti,
  klinikSorumlulari,
  planHekimi,
  sekreterMi,
  sorumluIdler,
  subeKullanicilari,
} from '../patient/muhatap'
import type { HastaKaydi } from '../patient/tablolar'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { bildirimiOku } from './bildirim'

/** The kinds of note that the clinic's channels write. */
const KLINIK_KANALLARI: Record<string, number> = { HEKIM: 2, ISLETME: 4, KLINIK: 15, CRM: 11 }
/**
 * Passed to metin as the limit for the text of a new note.
 */
const EN_UZUN = 1000

export function konusmaRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  // The writer comes from the session and not from the request body. Without alicilar, the choice
  // of inboxes is left to denetimNotYaz.
  function notYaz(c: Baglam, hasta: HastaKaydi, noteType: number, icerik: string, alicilar?: readonly number[]) {
    if (!icerik) reddet(400, 'Not boş olamaz')
    const not = { hastaId: hasta.id, noteType, icerik, createdBy: c.get('kullanici').id }
    return c.json({ id: denetimNotYaz(depo, not, alicilar).id })
  }

  // Whoever a note was written to may answer it, the laboratory too, which works in no branch.
  app.post('/api/v2/mobil/bildirim/:id/cevap', async (c) => {
    const id = yolId(c)
    // The owner is part of the search, so somebody else's notification gets the same 404 as one
    // that doesn't exist.
    const bildirim = depo.bildirimler.find((b) => b.id === id && b.kullaniciId === c.get('kullanici').id)
    const not = bul(depo.denetimNotlari, bildirim?.refId)
    if (bildirim?.kaynak !== 'NOT' || !not) return reddet(404, 'Bildirim bulunamadı')
    // The first kind of answer open to the role is used; the request can't choose another.
    const tip = denetimNotCevapTipleri(c.get('rol'))[0].val
    const yanit = cevapYaz(c, depo, not, tip, await govdeOku(c))
    // Comes after cevapYaz, so an answer refused there leaves the notification unread.
    bildirimiOku(bildirim)
    return c.json(yanit)
  })

  // Writing as a member of the clinic
  app.get('/api/v2/klinik/hasta/:id/not-muhataplar', (c) => {
    const hasta = hastaGerekli(c, depo)
    // Roles outside ailedenMi get null and not an error, though the patient is checked first.
    if (!ailedenMi(c.get('rol'))) return c.json(null)
    const hekim = planHekimi(depo, hasta)
    const crm = crmSorumlusu(depo, hasta)
    const kisiler = subeKullanicilari(depo, hasta.subeId)
    return c.json({
      planHekimUserId: hekimHesaplari(depo, hekim?.id).at(0)?.id ?? null,
      planHekimAd: hekim?.adSoyad ?? '',
      crmSorumluAd: crm ? tamAd(crm) : '',
      crmSorumluAktif: !!crm,
      sekreterler: kisiler.filter((k) => sekreterMi(depo, k)).map(kisiYaniti),
      hekimler: kisiler.filter(hekimMi).map(kisiYaniti),
      klinikSorumlular: klinikSorumlulari(depo, hasta.subeId).map((s) => kisiYaniti(s.kullanici)),
    })
  })
  /** Whom a note goes to. One for the secretaries that names nobody goes to all of them. */
  function klinikAlicilari(hasta: HastaKaydi, kanal: string, muhatap: number | null): number[] | undefined {
    // These two channels find their recipients from the patient and ignore muhatap.
    if (kanal === 'KLINIK') return sorumluIdler(depo, hasta)
    if (kanal === 'CRM') return [crmGerekli(depo, hasta)]
    if (muhatap == null) return kanal === 'HEKIM' ? reddet(400, 'Lütfen hekim seçin.') : undefined
    const uygun = (k: KullaniciKaydi) => (kanal === 'HEKIM' ? hekimMi(k) : sekreterMi(depo, k))
    // Both conditions must hold for the same person: a secretary's id sent with HEKIM is refused
    // even if they work in this branch.
    return subeKullanicilari(depo, hasta.subeId).some((k) => k.id === muhatap && uygun(k))
      ? [muhatap]
      : reddet(400, 'Seçilen kişi bu şubede çalışmıyor')
  }
  app.post('/api/v2/klinik/hasta/:id/not-baslat', async (c) => {
    const hasta = hastaGerekli(c, depo)
    const govde = await govdeOku(c)
    const kanal = metin(govde.kanal, 20)
    // hasOwn keeps inherited names out: a plain lookup of "constructor" would yield a function as
    // the note's kind.
    const tip = Object.hasOwn(KLINIK_KANALLARI, kanal) ? KLINIK_KANALLARI[kanal] : reddet(400, 'Birim geçersiz')
    // Settled before notYaz runs, so a refused recipient leaves no stored note behind.
    const alicilar = klinikAlicilari(hasta, kanal, rakam(govde.muhatapUserId))
    return notYaz(c, hasta, tip, metin(govde.icerik, EN_UZUN), alicilar)
  })
  return app
}
