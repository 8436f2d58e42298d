import { Hono } from 'hono'
import {
  ACIKLAMA_KUSURU,
  aciklamaYeterli,
  gelisDurumlari,
  klinikZamaniHatasi,
  randevuTipleri,
} from '../../src/patient/randevu/randevu'
import type { KlinikRandevu } from '../../src/patient/types'
import { doktorMu } from '../../src/shared/oturum/roller'
import { gunMu, tarihSaatGoster } from '../../src/shared/tarih'
import { doktorAdi, subeDoktorlari } from '../cekirdek'
import { govdeOku, metin, rakam, yolId, type Govde } from '../girdi'
import { reddet } from '../hata'
import { kullaniciAdi, type Baglam, type Ortam } from '../kimlik'
import type { Depo } from '../store'
import { bul, gerekli } from '../tablo'
import { hastaGerekli } from './hasta'
import { smsGonder } from './sms'
import type { HastaKaydi } from './tablolar'

/** The one table of clinic appointments: the patient card and the branch's calendar read the same records. */
export interface RandevuKaydi extends Omit<KlinikRandevu, 'doktorAdSoyad' | 'createdByAd'> {
  /** The branch at which the patient is expected. */
  subeId: number
  createdBy: number
}

export const randevuYaniti = (depo: Depo, { subeId, createdBy, ...randevu }: RandevuKaydi): KlinikRandevu => ({
  ...randevu,
  doktorAdSoyad: doktorAdi(depo, randevu.doktorId),
  createdByAd: kullaniciAdi(depo, createdBy),
})

/** A local date-time with a real day and time; seconds may be missing. */
export function anOku(deger: unknown): string {
  const [, gun, saat] = /^(\d{4}-\d{2}-\d{2})[ T]((?:[01]\d|2[0-3]):[0-5]\d)(?::\d{2})?$/.exec(metin(deger)) ?? []
  return gunMu(gun) ? `${gun} ${saat}:00` : reddet(400, 'Randevu zamanı okunamadı')
}

export const calisiyorMu = (depo: Depo, doktorId: number, subeId: number) =>
  subeDoktorlari(depo, subeId).some((d) => d.id === doktorId)

/** The fields of an appointment, checked; `eski` is the record that they change. */
function alanlariOku(depo: Depo, govde: Govde, subeIdler: readonly number[], eski?: RandevuKaydi) {
  const randevuTipi = metin(govde.randevuTipi, 30)
  if (!Object.hasOwn(randevuTipleri, randevuTipi) && randevuTipi !== eski?.randevuTipi)
    reddet(400, 'Randevu tipi geçersiz')
  const doktorId = rakam(govde.doktorId)
  if (doktorId == null && randevuTipi !== 'ARAMA') reddet(400, 'Hekim seçiniz.')
  if (doktorId != null && doktorId !== eski?.doktorId)
    if (!subeIdler.some((subeId) => calisiyorMu(depo, doktorId, subeId)))
      reddet(400, 'Seçilen hekim bu şubede çalışmıyor')
  const baslamaTarih = anOku(govde.baslamaTarih)
  const bitisTarih = anOku(govde.bitisTarih)
  if (bitisTarih.slice(0, 10) !== baslamaTarih.slice(0, 10) || bitisTarih <= baslamaTarih)
    reddet(400, 'Bitiş saati başlamadan sonra olmalı.')
  const gun = baslamaTarih.slice(0, 10)
  const zamanHatasi = klinikZamaniHatasi(gun, bitisTarih.slice(11, 16), eski?.baslamaTarih.slice(0, 10))
  if (zamanHatasi) reddet(400, zamanHatasi)
  const aciklama = metin(govde.aciklama, 1000)
  // An appointment that is only moved keeps the note it has, however short.
  if (aciklama !== eski?.aciklama && !aciklamaYeterli(aciklama)) reddet(400, ACIKLAMA_KUSURU)
  return { doktorId, randevuTipi, baslamaTarih, bitisTarih, aciklama }
}

/** The doctor whose plan the patient approved last. */
const sonPlanHekimi = (depo: Depo, hastaId: number) =>
  depo.planlar
    .filter((p) => p.hastaId === hastaId && p.durum === 'O')
    .sort((a, b) => ((a.onaylamaTarih ?? '') < (b.onaylamaTarih ?? '') ? 1 : -1))[0]?.doktorId ?? null

/** Books an appointment for a patient. */
export function randevuEkle(c: Baglam, depo: Depo, hasta: HastaKaydi, govde: Govde): RandevuKaydi {
  const alanlar = alanlariOku(depo, govde, [hasta.subeId])
  const { id: createdBy, aktifHekimId } = c.get('kullanici')
  if (doktorMu(c.get('rol')) && aktifHekimId && alanlar.doktorId !== aktifHekimId)
    reddet(403, 'Yalnızca kendi adınıza randevu verebilirsiniz')
  const randevu: RandevuKaydi = {
    id: depo.yeniId(),
    hastaId: hasta.id,
    subeId: hasta.subeId,
    ...alanlar,
    doktorId: alanlar.doktorId ?? sonPlanHekimi(depo, hasta.id),
    durum: 'B',
    createdBy,
  }
  depo.randevular.push(randevu)
  const sube = bul(depo.subeler, hasta.subeId)!
  if (govde.smsGonder === 'E' && alanlar.randevuTipi !== 'ARAMA' && sube.ayarlar.randevu_sms_gonder === 'on')
    smsGonder(depo, {
      telefon: hasta.telefon,
      mesaj: `${sube.ad}: ${tarihSaatGoster(randevu.baslamaTarih)} randevunuz oluşturuldu. Bilgi: ${sube.telefon}`,
      tip: 1,
      gonderenId: createdBy,
    })
  return randevu
}

export function randevuRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  /** The appointment of a request, with those of its branches where the user works: a patient may have moved since. */
  const randevuGerekli = (c: Baglam) => {
    const randevu = gerekli(depo.randevular, yolId(c), 'Randevu bulunamadı')
    const subeIdler = c.get('subeIdler')
    if (!subeIdler.includes(randevu.subeId))
      return { randevu, subeler: [hastaGerekli(c, depo, randevu.hastaId).subeId] }
    const hastaSubeId = bul(depo.hastalar, randevu.hastaId)?.subeId ?? randevu.subeId
    return { randevu, subeler: [randevu.subeId, hastaSubeId].filter((s) => subeIdler.includes(s)) }
  }

  app.get('/api/v2/klinik/hasta/:id/randevular', (c) => {
    const id = yolId(c)
    const subeIdler = c.get('subeIdler')
    const hepsi = depo.randevular.filter((r) => r.hastaId === id)
    // A branch goes on changing what it booked for a patient who has moved since.
    const buradakiler = hepsi.filter((r) => subeIdler.includes(r.subeId))
    const tasindi = depo.hastalar.some((h) => h.id === id && !h.silindi && !subeIdler.includes(h.subeId))
    if (!tasindi || !buradakiler.length) hastaGerekli(c, depo)
    const liste = tasindi ? buradakiler : hepsi
    liste.sort((a, b) => (a.baslamaTarih < b.baslamaTarih ? 1 : -1))
    return c.json(liste.map((r) => randevuYaniti(depo, r)))
  })
  app.post('/api/v2/klinik/hasta/:id/randevu/ekle', async (c) => {
    const hasta = hastaGerekli(c, depo)
    return c.json(randevuYaniti(depo, randevuEkle(c, depo, hasta, await govdeOku(c))))
  })
  app.post('/api/v2/klinik/randevu/:id/guncelle', async (c) => {
    const { randevu, subeler } = randevuGerekli(c)
    const alanlar = alanlariOku(depo, await govdeOku(c), subeler, randevu)
    // A patient who has moved since is expected at the new branch once a doctor there takes over.
    const { doktorId } = alanlar
    if (doktorId && doktorId !== randevu.doktorId)
      randevu.subeId = subeler.find((subeId) => calisiyorMu(depo, doktorId, subeId))!
    Object.assign(randevu, alanlar)
    return c.json(randevuYaniti(depo, randevu))
  })
  app.post('/api/v2/klinik/randevu/:id/durum', async (c) => {
    const { randevu } = randevuGerekli(c)
    const durum = metin((await govdeOku(c)).durum, 10)
    if (!Object.hasOwn(gelisDurumlari, durum)) reddet(400, 'Geliş durumu geçersiz')
    randevu.durum = durum as keyof typeof gelisDurumlari
    return c.json({})
  })
  app.post('/api/v2/klinik/randevu/:id/sil', (c) => {
    const { randevu } = randevuGerekli(c)
    depo.randevular = depo.randevular.filter((r) => r !== randevu)
    return c.json({})
  })
  return app
}
