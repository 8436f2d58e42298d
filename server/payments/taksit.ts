/*
 * Serves the routes that list, create, edit, delete and postpone the lines of a payment plan. A
 * change first passes planHastasi, which checks role and patient and reports whether the month's
 * lock leaves the plan open; routes for a single line get there through satirGerekli. That hands
 * over the line twice: satir as stored, and gorunen as the present debt and payments make it look.
 * Checks are made against gorunen and writes go to satir, after gorunenPlandaAnlas wherever
 * amounts or days change. Checks come before writes, so a refused request leaves the plan as it
 * was.
 */
import { Hono } from 'hono'
import {
  acikMi,
  duzeltmeyeUygun,
  islenenTutar,
  islenmemis,
  planTutuyor,
  satirKalani,
  taksitGunuHatasi,
  tasinacakTutar,
} from '../../src/payments/taksit/taksit'
import { planDuzenlerMi } from '../../src/payments/tahsilat/haklar'
import type { PlanlananOdeme, PlanlananOdemeListesi } from '../../src/payments/types'
import { para } from '../../src/shared/bicim'
import { topla } from '../../src/shared/liste/liste'
import { yoneticiMi } from '../../src/shared/oturum/roller'
import type { Gun } from '../../src/shared/tarih'
import { alanOku, type Govde, govdeOku, gunOku, metin, rakam, yolId } from '../girdi'
import { reddet } from '../hata'
import { rolGerekli, type Baglam, type Ortam } from '../kimlik'
import { hastaGerekli } from '../patient/hasta'
import type { HastaKaydi } from '../patient/tablolar'
import type { Depo } from '../store'
import { gerekli } from '../tablo'
import { kapaliMi } from './dagitim'
import { islemYapar, tutar } from './odeme'
import {
  ertele,
  gecmisYaz,
  gorunenPlandaAnlas,
  hastaTaksitleri,
  planAcik,
  planlanacakBorc,
  taksitleriSil,
  taksitYaniti,
  yeniTaksit,
} from './taksitKaydi'

/** The desk and its managers, and on the collections board the doctors too. */
const planYazarMi = (rol: string) => islemYapar(rol) || planDuzenlerMi(rol)

const EN_COK_TAKSIT = 60
export const KILITLI = 'Bu hasta aylık tahsilat listesinde ve plan düzenlemesi kapalı. Müdürünüz açabilir.'

/**
 * No kind at all, null, is as valid as 1, 2 and 3.
 */
function tipOku(deger: unknown): PlanlananOdeme['odemeTipi'] {
  const tip = rakam(deger)
  if (tip === null || tip === 1 || tip === 2 || tip === 3) return tip
  return reddet(400, 'Ödeme tipi geçersiz')
}
const satirOku = (govde: Govde, kayitliGun?: Gun) => ({
  tarih: gunOku(govde.tarih, kayitliGun, taksitGunuHatasi),
  miktar: tutar(govde.miktar),
  odemeTipi: tipOku(govde.odemeTipi),
  aciklama: metin(govde.aciklama),
})

/** Whoever changes a plan: its patient's branch and the role are checked first. */
function planHastasi(c: Baglam, depo: Depo, hastaId?: number) {
  rolGerekli(c, planYazarMi)
  // Without hastaId the patient comes from the path. Routes for a single line have the line's id
  // there, so they must pass the patient's.
  const hasta = hastaGerekli(c, depo, hastaId)
  // The lock is reported here, not enforced, because guncelle and sil still let some changes
  // through under it.
  return { hasta, yonetici: yoneticiMi(c.get('rol')), serbest: planiSerbest(c, depo, hasta) }
}
/** The lock is the branch manager's hold on the secretaries. */
const planiSerbest = (c: Baglam, depo: Depo, hasta: HastaKaydi) =>
  c.get('rol') !== 'ROLE_SEKRETER' || planAcik(depo, hasta)

/** A line that a request changes, as it is stored and as it is seen. */
export function satirGerekli(c: Baglam, depo: Depo, id = yolId(c)) {
  const satir = gerekli(depo.planlananOdemeler, id, 'Plan satırı bulunamadı')
  const haklar = planHastasi(c, depo, satir.hastaId)
  // A line can be stored and yet missing from the seen plan, when the debt has shrunk below it. It
  // is then refused like one that doesn't exist.
  return { satir, gorunen: gerekli(hastaTaksitleri(depo, satir.hastaId), id, 'Plan satırı bulunamadı'), ...haklar }
}

/** The lines of a patient's payment plan. */
export function taksitRoutes(depo: Depo) {
  const app = new Hono<Ortam>()

  app.get('/api/v2/klinik/hasta/:id/planlanan-odeme-list', (c) => {
    const hasta = hastaGerekli(c, depo)
    const acik = planiSerbest(c, depo, hasta) ? 1 : 0
    const yanit: PlanlananOdemeListesi = {
      items: hastaTaksitleri(depo, hasta.id).map(taksitYaniti),
      addUnlocked: acik,
      editUnlocked: acik,
    }
    return c.json(yanit)
  })

  function planla(c: Baglam, hastaId: number, satirlar: readonly ReturnType<typeof satirOku>[]) {
    // Comes before the new lines: otherwise agreed amounts that the present debt hides could come
    // up again beside them.
    gorunenPlandaAnlas(depo, hastaId)
    for (const alanlar of satirlar) {
      const satir = yeniTaksit(depo, { hastaId, ...alanlar })
      gecmisYaz(depo, satir, c.get('kullanici').id, 'create', null, satir.miktar)
    }
  }
  app.post('/api/v2/klinik/hasta/:id/planlanan-odeme-toplu', async (c) => {
    // Narrower than the check in planHastasi: whoever may edit plans only through planDuzenlerMi
    // can add single lines, but not a whole plan.
    rolGerekli(c, islemYapar)
    const { hasta, serbest } = planHastasi(c, depo)
    if (!serbest) reddet(403, KILITLI)
    const { items } = await govdeOku(c)
    if (!Array.isArray(items) || !items.length || items.length > EN_COK_TAKSIT)
      return reddet(400, 'Taksitler okunamadı')
    // All lines are read before one is written, so a bad one leaves nothing half planned. An entry
    // of null is read as an empty one and fails on its fields.
    const satirlar = (items as (Govde | null)[]).map((govde) => satirOku(govde ?? {}))
    // Also a second window's copy of the same plan ends here: its part of the debt is planned by then.
    if (!planTutuyor(topla(satirlar, (s) => s.miktar) - planlanacakBorc(depo, hasta.id)))
      reddet(409, 'Hastanın borcu veya planı bu arada değişti. Taksitleri yeniden hesaplayın.')
    planla(c, hasta.id, satirlar)
    return c.json({})
  })

  app.post('/api/v2/klinik/hasta/:id/planlanan-odeme-ekle', async (c) => {
    const { hasta, serbest } = planHastasi(c, depo)
    if (!serbest) reddet(403, KILITLI)
    const satir = satirOku(await govdeOku(c))
    const bos = planlanacakBorc(depo, hasta.id)
    // A single line may leave debt unplanned, but may exceed it by 1 at most: with 5000 unplanned,
    // 5001 passes and 5002 doesn't.
    if (satir.miktar > bos + 1) reddet(409, `Planlanmamış borç ${para(bos)}. Daha fazlası planlanamaz.`)
    planla(c, hasta.id, [satir])
    return c.json({})
  })

  async function guncelle(c: Baglam) {
    const { satir, gorunen, yonetici, serbest } = satirGerekli(c, depo)
    const govde = await govdeOku(c)
    // The stored kind stands in when the request names none, and the postponed amounts stay unless
    // a manager sends others.
    const yeni = {
      ...satirOku({ odemeTipi: satir.odemeTipi, ...govde }, satir.tarih),
      ertelenenAyni: satir.ertelenenAyni,
      ertelenenSonraki: satir.ertelenenSonraki,
    }
    if (yonetici)
      for (const alan of ['ertelenenAyni', 'ertelenenSonraki'] as const) {
        if (!(alan in govde)) continue
        const ertelenen = rakam(govde[alan]) ?? 0
        if (ertelenen < 0) reddet(400, 'Ertelenen negatif olamaz')
        // Zero bypasses tutar, which refuses it as an amount, so that a postponement can be
        // cleared.
        yeni[alan] = ertelenen && tutar(ertelenen)
      }
    if (gorunen.gercekDurum === 2 || gorunen.gercekDurum === 5) reddet(409, 'Bu satır kapanmış, düzenlenemez')
    // Under the lock the front office can still make the plan fit the debt, by the amounts of future lines alone.
    const yalnizTutar =
      yeni.tarih === satir.tarih && yeni.aciklama === satir.aciklama && yeni.odemeTipi === satir.odemeTipi
    if (!serbest && !(yalnizTutar && duzeltmeyeUygun(gorunen))) reddet(403, KILITLI)
    // With 1500 paid, a new amount of 1000 is refused and 1500 is allowed; the half absorbs
    // rounding.
    if (islenenTutar({ ...gorunen, ...yeni }) > yeni.miktar + 0.5)
      reddet(409, "Ödenen + Ertelenen toplamı Miktar'dan büyük olamaz")

    // Only what the line would ask for on top of now needs unplanned debt. Raising 10,000 to
    // 12,000 with 4000 paid gives 8000 - 6000 = 2000. Lowering a line passes even when the plan
    // already exceeds the debt.
    const acilan = satirKalani({ ...gorunen, ...yeni }) - satirKalani(gorunen)
    const bos = planlanacakBorc(depo, satir.hastaId)
    if (acilan > 0 && acilan > bos + 1) {
      const baskaAcik = hastaTaksitleri(depo, satir.hastaId).some((s) => s.id !== satir.id && acikMi(s))
      const cozum = baskaAcik ? 'Bu taksiti artırmak için önce bir başkasını azaltın.' : 'Daha fazlası planlanamaz.'
      reddet(409, `Planlanmamış borç ${para(bos)}. ${cozum}`)
    }

    const kullaniciId = c.get('kullanici').id
    // Compared with the seen line, not the stored one. If 10,000 is stored and 2000 shown, a form
    // sent back with 2000 changes nothing, and the stored amount is put back below.
    const degisir = (['tarih', 'miktar', 'ertelenenAyni', 'ertelenenSonraki'] as const).some(
      (alan) => yeni[alan] !== gorunen[alan],
    )
    if (degisir) gorunenPlandaAnlas(depo, satir.hastaId)
    // A corrected note or kind leaves alone what was agreed beyond the present debt.
    else yeni.miktar = satir.miktar
    // Has to run before Object.assign, while satir still holds the old values.
    for (const alan of ['tarih', 'miktar', 'odemeTipi'] as const)
      if (satir[alan] !== yeni[alan]) gecmisYaz(depo, satir, kullaniciId, alan, satir[alan], yeni[alan], yeni.aciklama)
    // Remembers how much was paid or postponed before the day changed. Of 10,000 with 4000 paid,
    // the calendar then moves 6000 and leaves 4000 on the old day.
    if (satir.tarih !== yeni.tarih) satir.tasinmayan = islenenTutar(gorunen)
    Object.assign(satir, yeni)
    return c.json({})
  }
  function sil(c: Baglam) {
    const { satir, gorunen, yonetici, serbest } = satirGerekli(c, depo)
    // Others than managers can delete an open line with nothing paid or postponed on it; under the
    // lock it must also be one whose amount they could still correct.
    const silinir = acikMi(gorunen) && islenmemis(gorunen) && (serbest || duzeltmeyeUygun(gorunen))
    if (!yonetici && !silinir) reddet(403, 'Bu plan satırını yalnızca müdür silebilir')
    gorunenPlandaAnlas(depo, satir.hastaId)
    taksitleriSil(depo, [satir])
    // What was paid on it pays for no other line.
    depo.planDisiOdemeler[satir.hastaId] += gorunen.odenenMiktar
    gecmisYaz(depo, satir, c.get('kullanici').id, 'delete', satir.miktar, null)
    return c.json({})
  }
  app.post('/api/v2/klinik/planlanan-odeme/:id/guncelle', guncelle)
  app.post('/api/v2/klinik/planlanan-odeme/:id/sil', sil)
  // The collections board works on the same lines, and there the lock leaves its secretaries no exception.
  for (const [yol, islem] of [
    ['guncelle', guncelle],
    ['sil', sil],
  ] as const)
    app.post(`/api/v2/klinik/tahsilat/detay/:id/${yol}`, (c) => {
      // Checked ahead of the shared handler, so its exceptions for future lines don't apply here.
      if (!satirGerekli(c, depo).serbest) reddet(403, KILITLI)
      return islem(c)
    })

  app.post('/api/v2/klinik/planlanan-odeme/:id/tip-degistir', async (c) => {
    const { satir } = satirGerekli(c, depo)
    const tip = tipOku(await alanOku(c, 'odemeTipi'))
    // Choosing the same kind again leaves no entry in the history.
    if (tip !== satir.odemeTipi) gecmisYaz(depo, satir, c.get('kullanici').id, 'odemeTipi', satir.odemeTipi, tip)
    satir.odemeTipi = tip
    return c.json({})
  })

  app.post('/api/v2/klinik/tahsilat/detay/:id/kismi-ertele', async (c) => {
    const { satir, gorunen } = satirGerekli(c, depo)
    const govde = await govdeOku(c)
    const yeniTarih = gunOku(govde.yeniTarih, null, taksitGunuHatasi)
    const neden = metin(govde.aciklama)
    if (neden.length < 3) reddet(400, 'Erteleme nedenini yazın')
    if (yeniTarih === satir.tarih) reddet(409, 'Yeni tarih satırın kendi gününden farklı olmalı')
    // Taken from the seen line, so money that the debt no longer covers is not carried along.
    const kalan = tasinacakTutar(gorunen)
    if (kalan <= 0 || kapaliMi(gorunen)) reddet(409, 'Bu satırda ertelenecek tutar kalmamış')
    // The rest that the screen showed is optional. If it is sent, it must match: 1500 against an
    // open 2000 means the line changed meanwhile.
    const beklenen = rakam(govde.yeniMiktar)
    if (beklenen !== null && !planTutuyor(beklenen - kalan))
      reddet(409, 'Satırın kalanı bu arada değişti. Listeyi yenileyip yeniden deneyin.')
    // The answer names the line that was joined on the new day, with its new total, or else the
    // postponed line with the amount moved.
    return c.json(ertele(depo, satir, yeniTarih, neden, c.get('kullanici').id))
  })
  return app
}
