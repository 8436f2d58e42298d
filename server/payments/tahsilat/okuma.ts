/*
 * Answers the board's read requests for a month. Each one is turned into a branch and month, run
 * through ayHesabi, cut down to what the user may see and handed to a function that shapes the
 * answer; nothing is written.
 */
import { Hono } from 'hono'
import { gun, metin, rakam } from '../../girdi'
import { reddet } from '../../hata'
import { subeGerekli, type Baglam, type Ortam } from '../../kimlik'
import type { Depo } from '../../store'
import type { Donem } from '../taksitKaydi'
import { ayHesabi, hekiminki, type AyHesabi } from './ayHesabi'
import { ayinListesi, ayOzeti, chipHastalari, chipMi } from './ozet'
import { ayTakvimi, gununYenileri } from './takvim'

/** The branch and month of a request. */
export function donemOku(c: Baglam, alanlar: { subeId?: unknown; ay?: unknown; yil?: unknown }): Donem {
  const subeId = subeGerekli(c, rakam(alanlar.subeId))
  const [ay, yil] = [rakam(alanlar.ay), rakam(alanlar.yil)]
  // The integer checks come first, so missing or fractional values never reach the range checks.
  // Months 1 to 12 and years 2000 to 2100 pass, ends included.
  if (!Number.isInteger(ay) || !Number.isInteger(yil) || ay! < 1 || ay! > 12 || yil! < 2000 || yil! > 2100)
    return reddet(400, 'Dönem okunamadı')
  return { subeId, ay: ay!, yil: yil! }
}

/** The month as the user may see it: doctors have their own patients. */
function gorunenAy(c: Baglam, depo: Depo, donem: Donem, hastaId: number | null = null): AyHesabi {
  const hesap = ayHesabi(depo, donem, hastaId)
  if (c.get('rol') !== 'ROLE_DOKTOR') return hesap
  const { doktorId } = c.get('kullanici')
  // A doctor sees patients of whom they are the current doctor, and also those with at least one
  // treatment of theirs.
  const kendi = hesap.hastalar.filter(
    (h) => h.hekimId === doktorId || h.depo.tedaviler.some((t) => t.doktorId === doktorId),
  )
  return { ...hesap, hastalar: kendi }
}

/** What the board shows of a month. */
export function okumaRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  /** All that the user may see, and the part that a doctor's name or a patient's id leaves of it. */
  function istenen(c: Baglam) {
    // Without a hastaId the whole branch is loaded; without a hekimAd both results are the same
    // month.
    const tumu = gorunenAy(c, depo, donemOku(c, c.req.query()), rakam(c.req.query('hastaId')))
    return { tumu, hesap: hekiminki(tumu, metin(c.req.query('hekimAd'))) }
  }

  for (const [yol, yeni] of [
    ['borclu-liste', false],
    ['borclu-yeni', true],
  ] as const)
    app.get(`/api/v2/klinik/tahsilat/${yol}`, (c) => {
      const { hesap, tumu } = istenen(c)
      return c.json(ayinListesi(depo, hesap, tumu, yeni))
    })
  app.get('/api/v2/klinik/tahsilat/ozet', (c) => c.json(ayOzeti(istenen(c).hesap)))
  app.get('/api/v2/klinik/tahsilat/takvim', (c) => {
    const { hesap, tumu } = istenen(c)
    return c.json(ayTakvimi(depo, hesap, tumu))
  })
  app.get('/api/v2/klinik/tahsilat/takvim/yeni-detay', (c) => {
    const tarih = gun(c.req.query('tarih')) ?? reddet(400, 'Tarih giriniz')
    // The month is taken from the day itself, so the two can't disagree.
    const [yil, ay] = tarih.split('-')
    return c.json(gununYenileri(gorunenAy(c, depo, donemOku(c, { subeId: c.req.query('subeId'), yil, ay })), tarih))
  })
  app.get('/api/v2/klinik/tahsilat/chip-hastalar', (c) => {
    const tip = metin(c.req.query('tip'))
    return chipMi(tip) ? c.json(chipHastalari(istenen(c).hesap, tip)) : reddet(400, 'Liste türü geçersiz')
  })
  return app
}
