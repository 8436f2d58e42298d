/*
 * Keeps the requests that are put to a clinic about single patients, and lets the clinic list the
 * waiting ones and take one on. A request starts as 'A', and the only step these routes allow is
 * to 'S'. Both routes find the branch through the patient, so the requests follow a patient who
 * changes branch. The demo rows are added straight to the same table.
 */
import { Hono } from 'hono'
import type { HtbAksiyon, HtbAksiyonTipi } from '../../src/clinic/cerceve/htbAksiyon'
import { ailedenMi } from '../../src/shared/oturum/roller'
import { bugun, gunEkle } from '../../src/shared/tarih'
import { govdeOku, rakam } from '../girdi'
import { reddet } from '../hata'
import { kullaniciAdi, rolGerekli, type Baglam, type Ortam } from '../kimlik'
import type { Depo } from '../store'
import { gerekli } from '../tablo'

/**
 * Holds ids only: the names of patient and sender are looked up when the list is read. A null
 * sonTarih means that there is no due day.
 */
export interface HtbAksiyonKaydi {
  id: number
  hastaId: number
  tip: HtbAksiyonTipi
  sonTarih: string | null
  aciklama: string
  atayanId: number
  /** Waiting for the clinic, then taken on by it. */
  durum: 'A' | 'S'
}

/** What the follow-up unit asks the clinics to do. */
export function htbAksiyonRoutes(depo: Depo) {
  const app = new Hono<Ortam>().basePath('/api/v2/htb/aksiyon')
  // Gives undefined for a deleted patient as well as for one at a branch outside the user's own,
  // so neither is listed or can be changed.
  const hastasi = (c: Baglam, { hastaId }: HtbAksiyonKaydi) =>
    depo.hastalar.find((h) => h.id === hastaId && !h.silindi && c.get('subeIdler').includes(h.subeId))

  app.post('/klinik-bekleyen', (c) => {
    // Every role of the clinic's frame asks; nothing waits for those who only watch over the branch.
    if (!ailedenMi(c.get('rol'))) return c.json([])
    const liste = depo.htbAksiyonlar.flatMap((aksiyon): HtbAksiyon[] => {
      const hasta = hastasi(c, aksiyon)
      if (!hasta || aksiyon.durum !== 'A') return []
      const { id, tip, sonTarih, hastaId, aciklama, atayanId } = aksiyon
      const atayanUserAd = kullaniciAdi(depo, atayanId)
      return [{ id, tip, sonTarih, hastaId, hastaAd: hasta.ad, hastaSoyad: hasta.soyad, aciklama, atayanUserAd }]
    })
    // Days are compared as text, and '9' sorts after a day such as '2026-06-15', so requests
    // without a due day come last.
    return c.json(liste.sort((a, b) => (a.sonTarih ?? '9').localeCompare(b.sonTarih ?? '9')))
  })
  app.post('/durum-degistir', async (c) => {
    rolGerekli(c, ailedenMi)
    const govde = await govdeOku(c)
    const aksiyon = gerekli(depo.htbAksiyonlar, rakam(govde.id), 'Aksiyon bulunamadı')
    if (!hastasi(c, aksiyon)) reddet(403, 'Bu hastanın şubesi için yetkiniz yok')
    if (govde.durum !== 'S') reddet(400, 'Klinik, aksiyonu yalnızca sürece alabilir')
    // A second click, or a colleague who was quicker, ends here instead of taking the same request
    // on twice.
    if (aksiyon.durum !== 'A') reddet(409, 'Bu aksiyon zaten süreçte.')
    aksiyon.durum = 'S'
    return c.json({})
  })
  return app
}

/** Patient, kind, days until it is due, text. */
const AKSIYONLAR: [hastaId: number, tip: HtbAksiyonTipi, gun: number | null, aciklama: string][] = [
  [1005, 'OR', -2, 'Ödeme planı borçla uyuşmuyor, hasta ile yeniden konuşulsun.'],
  [1007, 'RV', 0, 'İmplant üstü kron için randevu bekliyor.'],
  [1010, 'LT', 3, 'Pekiştirme plağının ölçüsü laboratuvara ulaştı mı?'],
  [1003, 'HB', null, 'Fiyat teklifini yazılı olarak istiyor.'],
  [2003, 'SC', -1, 'Bekleme süresinden şikâyetçi, müdür arasın.'],
  [2006, 'TG', 2, 'Planda 36 nolu diş eksik, hekim kontrol etsin.'],
  [3003, 'HG', 1, 'Aile, tedavi süresini hekimden dinlemek istiyor.'],
]
export function htbAksiyonDemo(depo: Depo) {
  // The users must already be in the store: without 'htb_manager' this line throws.
  const atayanId = depo.kullanicilar.find((k) => k.kullaniciAdi === 'htb_manager')!.id
  for (const [hastaId, tip, gun, aciklama] of AKSIYONLAR)
    depo.htbAksiyonlar.push({
      id: depo.yeniId(),
      hastaId,
      tip,
      sonTarih: gun === null ? null : gunEkle(bugun(), gun),
      aciklama,
      atayanId,
      durum: 'A',
    })
}
