import { Hono } from 'hono'
import { denetimNotCevapTipleri } from '../../src/shared/denetimNot'
import { ailedenMi, htbMi } from '../../src/shared/roller'
import type { KullaniciKaydi } from '../cekirdek'
import { cevapYaz } from '../clinic/denetim'
import { govdeOku, metin, rakam, yolId } from '../girdi'
import { reddet } from '../hata'
import { subeGerekli, tamAd, type Baglam, type Ortam } from '../kimlik'
import { denetimNotYaz } from '../patient/denetim'
import { hastaGerekli } from '../patient/hasta'
import type { HastaKaydi } from '../patient/tablolar'
import type { Depo } from '../store'

/** The kinds of note that the channels write: doctor, secretary, clinic supervisor, CRM, laboratory, follow-up record. */
const KLINIK_KANALLARI: Record<string, number> = { HEKIM: 2, ISLETME: 4, KLINIK: 15, CRM: 11 }
const TAKIP_KANALLARI: Record<string, number> = { hekim: 2, sekreter: 4, klinik: 15, crm: 11, lab: 19, takip: 6 }
const EN_UZUN = 1000

export function konusmaRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  const rolAdlari = (k: KullaniciKaydi) => k.rolIdler.map((id) => depo.roller.find((r) => r.id === id)?.ad ?? '')
  const subeKisileri = (subeId: number, uygun: (k: KullaniciKaydi) => boolean) =>
    depo.kullanicilar.filter((k) => k.subeIdler.includes(subeId) && uygun(k)).map((k) => ({ id: k.id, ad: tamAd(k) }))
  const hekimMi = (k: KullaniciKaydi) => k.doktorId != null
  const sekreterMi = (k: KullaniciKaydi) => rolAdlari(k).includes('ROLE_SEKRETER')
  const sorumluMu = (k: KullaniciKaydi) => rolAdlari(k).includes('ROLE_KLINIK_SORUMLU')
  const sorumluIdler = (hasta: HastaKaydi) => subeKisileri(hasta.subeId, sorumluMu).map((k) => k.id)

  const planHekimi = (hasta: HastaKaydi) => {
    const planlar = depo.planlar.filter((p) => p.hastaId === hasta.id)
    const plan = planlar.findLast((p) => p.durum === 'O') ?? planlar.at(-1)
    return depo.doktorlar.find((d) => d.id === plan?.doktorId)
  }
  const crmSorumlusu = (hasta: HastaKaydi) => depo.kullanicilar.find((k) => k.id === hasta.sorumluId)
  /** A note that nobody would find must not count as sent. */
  const crmGerekli = (hasta: HastaKaydi) => crmSorumlusu(hasta)?.id ?? reddet(400, 'Bu hastanın CRM sorumlusu yok.')
  /** A clinic user who also belongs to the follow-up unit writes in its name. */
  const takipYazariGerekli = (c: Baglam) => {
    if (!rolAdlari(c.get('kullanici')).some(htbMi)) reddet(403, 'Bu işlem için yetkiniz yok')
  }

  function notYaz(c: Baglam, hasta: HastaKaydi, noteType: number, icerik: string, alicilar?: readonly number[]) {
    if (!icerik) reddet(400, 'Not boş olamaz')
    const not = { hastaId: hasta.id, noteType, icerik, createdBy: c.get('kullanici').id }
    return c.json({ id: denetimNotYaz(depo, not, alicilar).id })
  }

  // Whoever a note was written to may answer it, the laboratory too, which works in no branch.
  app.post('/api/v2/mobil/bildirim/:id/cevap', async (c) => {
    const id = yolId(c)
    const bildirim = depo.bildirimler.find((b) => b.id === id && b.kullaniciId === c.get('kullanici').id)
    const not = depo.denetimNotlari.find((n) => n.id === bildirim?.refId)
    if (bildirim?.kaynak !== 'NOT' || !not) return reddet(404, 'Bildirim bulunamadı')
    const tip = denetimNotCevapTipleri(c.get('rol'))[0].val
    const yanit = cevapYaz(c, depo, not, tip, await govdeOku(c))
    bildirim.okunduMu = true
    return c.json(yanit)
  })

  // Writing as a member of the clinic
  app.get('/api/v2/klinik/hasta/:id/not-muhataplar', (c) => {
    const hasta = hastaGerekli(c, depo)
    if (!ailedenMi(c.get('rol'))) return c.json(null)
    const hekim = planHekimi(hasta)
    const crm = crmSorumlusu(hasta)
    return c.json({
      planHekimUserId: depo.kullanicilar.find((k) => hekim && k.doktorId === hekim.id)?.id ?? null,
      planHekimAd: hekim?.adSoyad ?? '',
      crmSorumluAd: crm ? tamAd(crm) : '',
      crmSorumluAktif: !!crm,
      sekreterler: subeKisileri(hasta.subeId, sekreterMi),
      hekimler: subeKisileri(hasta.subeId, hekimMi),
      klinikSorumlular: subeKisileri(hasta.subeId, sorumluMu),
    })
  })
  /** Whom a note goes to. One for the secretaries that names nobody goes to all of them. */
  function klinikAlicilari(hasta: HastaKaydi, kanal: string, muhatap: number | null): number[] | undefined {
    if (kanal === 'KLINIK') return sorumluIdler(hasta)
    if (kanal === 'CRM') return [crmGerekli(hasta)]
    if (muhatap == null) return kanal === 'HEKIM' ? reddet(400, 'Lütfen hekim seçin.') : undefined
    return subeKisileri(hasta.subeId, kanal === 'HEKIM' ? hekimMi : sekreterMi).some((k) => k.id === muhatap)
      ? [muhatap]
      : reddet(400, 'Seçilen kişi bu şubede çalışmıyor')
  }
  app.post('/api/v2/klinik/hasta/:id/not-baslat', async (c) => {
    const hasta = hastaGerekli(c, depo)
    const govde = await govdeOku(c)
    const kanal = metin(govde.kanal, 20)
    const tip = Object.hasOwn(KLINIK_KANALLARI, kanal) ? KLINIK_KANALLARI[kanal] : reddet(400, 'Birim geçersiz')
    const alicilar = klinikAlicilari(hasta, kanal, rakam(govde.muhatapUserId))
    return notYaz(c, hasta, tip, metin(govde.icerik, EN_UZUN), alicilar)
  })

  // Writing as a member of the follow-up unit
  app.get('/api/v2/htb/onayli/hasta/:id/plan-hekim', (c) => {
    takipYazariGerekli(c)
    const hasta = hastaGerekli(c, depo)
    const hekim = planHekimi(hasta)
    const crm = crmSorumlusu(hasta)
    return c.json({
      hekimId: hekim?.id ?? null,
      hekimAd: hekim?.adSoyad ?? '',
      sorumluAd: crm ? tamAd(crm) : '',
      sorumluAktif: !!crm,
    })
  })
  app.post('/api/v2/htb/kesinlesmemis/sube-personel', async (c) => {
    takipYazariGerekli(c)
    const subeId = subeGerekli(c, rakam((await govdeOku(c)).subeId))
    return c.json(
      depo.kullanicilar
        .filter((k) => k.subeIdler.includes(subeId) && (sekreterMi(k) || hekimMi(k)))
        .map((k) => ({ id: k.id, ad: tamAd(k), sekreter: sekreterMi(k) })),
    )
  })
  app.post('/api/v2/htb/kesinlesmemis/klinik-sorumlu/list', async (c) => {
    takipYazariGerekli(c)
    return c.json(subeKisileri(subeGerekli(c, rakam((await govdeOku(c)).subeId)), sorumluMu))
  })
  const labMuhataplari = (hasta: HastaKaydi) =>
    depo.olculer.some((o) => o.hastaId === hasta.id)
      ? depo.kullanicilar.filter((k) => rolAdlari(k).includes('ROLE_LABMANAGER'))
      : []
  app.post('/api/v2/htb/onayli/lab-muhatap/list', async (c) => {
    takipYazariGerekli(c)
    const hasta = hastaGerekli(c, depo, rakam((await govdeOku(c)).hastaId) ?? -1)
    return c.json(labMuhataplari(hasta).map((k) => ({ ad: tamAd(k) })))
  })
  function takipAlicilari(hasta: HastaKaydi, kanal: string, muhatap: number | null): number[] {
    if (kanal === 'klinik') return sorumluIdler(hasta)
    if (kanal === 'crm') return [crmGerekli(hasta)]
    if (kanal === 'lab') return labMuhataplari(hasta).map((k) => k.id)
    if (kanal === 'sekreter') {
      const sekreter = subeKisileri(hasta.subeId, sekreterMi).find((k) => k.id === muhatap)
      return [sekreter?.id ?? reddet(400, 'Lütfen sekreter seçin.')]
    }
    if (kanal !== 'hekim') return []
    const hekim = planHekimi(hasta) ?? reddet(400, 'Bu hastanın plan hekimi yok — hekime not gönderilemez.')
    return depo.kullanicilar.filter((k) => k.doktorId === hekim.id).map((k) => k.id)
  }
  for (const bolge of ['onayli', 'kesinlesmemis'])
    app.post(`/api/v2/htb/${bolge}/not-ekle`, async (c) => {
      takipYazariGerekli(c)
      const govde = await govdeOku(c)
      const hasta = hastaGerekli(c, depo, rakam(govde.hastaId) ?? -1)
      const kanal = metin(govde.kanal, 20)
      const tip = Object.hasOwn(TAKIP_KANALLARI, kanal) ? TAKIP_KANALLARI[kanal] : reddet(400, 'Birim geçersiz')
      const alicilar = takipAlicilari(hasta, kanal, rakam(govde.muhatapUserId))
      const kopyali = govde.ccKlinik === true && (kanal === 'hekim' || kanal === 'sekreter')
      return notYaz(c, hasta, tip, metin(govde.icerik, EN_UZUN), [...alicilar, ...(kopyali ? sorumluIdler(hasta) : [])])
    })
  return app
}
