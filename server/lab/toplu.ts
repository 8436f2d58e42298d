/*
 * Changes many laboratory orders in one request, in one of two ways. Starting, finishing and
 * handing over to another doctor go through herBiri, which handles each order for itself and
 * returns the refused ones with their reasons. Corrections of type, date and member status, and
 * the step back to an earlier stage, go through hepsi, which checks the whole list before the
 * first write. Both ways compare an order with what the user had seen of it, through
 * degismeNedeni, before it is touched.
 */
import { Hono } from 'hono'
import { BEKLENENLER, isYapar, sonMu, type OlcuDurum } from '../../src/lab/olcu'
import type { LabKisi, OlcuHatasi } from '../../src/lab/types'
import { trSirala } from '../../src/shared/metin'
import { subeDoktorlari } from '../cekirdek'
import { gecmisGun, gorulduguGibi, govdeOku, idListesi, metin, rakam, type Govde } from '../girdi'
import { Red, reddet } from '../hata'
import { olcuSubesi } from '../kayitSahibi'
import type { Baglam, Ortam } from '../kimlik'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { asamaBaslat, asamaBitir, asamaGeriAl } from './durumMakinesi'
import { gunuyle, uyeDuzelt } from './duzeltme'
import { degismeNedeni } from './gorulen'
import { hastaAdi, labYoneticisiGerekli, olcuGerekli } from './olcu'
import type { OlcuKaydi } from './tablolar'
import { tipOku } from './tekDegisim'

/** What is done with many orders at once. */
export function topluRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  const kok = '/api/v2/lab/olcu'

  /** Each order for itself: those that are refused come back with the reason. */
  function herBiri(c: Baglam, govde: Govde, islem: (olcu: OlcuKaydi) => void) {
    const basarili: number[] = []
    const hatalar: OlcuHatasi[] = []
    const ayni = gorulduguGibi(govde)
    for (const id of idListesi(govde.olcuIds)) {
      try {
        const olcu = olcuGerekli(c, depo, id)
        const neden = degismeNedeni(depo, olcu, ayni)
        if (neden) reddet(409, neden)
        islem(olcu)
        basarili.push(id)
      } catch (hata) {
        // Only a refusal is put down to its order. Any other error ends the whole request, so that
        // a fault does not pass for a refusal.
        if (!(hata instanceof Red)) throw hata
        const olcu = bul(depo.olculer, id)
        // The patient's name is left out on a 403, since the user may have no right to that order.
        // For a deleted order there is no record to take it from.
        hatalar.push({ id, hastaAd: olcu && hata.durum !== 403 ? hastaAdi(depo, olcu.hastaId) : '', msg: hata.message })
      }
    }
    return { basarili, hatalar }
  }
  /** All of them or none. One that was deleted or changed since it was ticked must not hold up the others. */
  function hepsi(c: Baglam, govde: Govde) {
    const idler = idListesi(govde.olcuIds)
    const kalanlar = idler.filter((id) => depo.olculer.some((o) => o.id === id))
    const ayni = gorulduguGibi(govde)
    const hatalar: OlcuHatasi[] = []
    // If no order is left, the ids are tried as they came, so that olcuGerekli refuses the
    // request. With 1 deleted, [1, 57] becomes [57], but [1] stays [1] and ends in 404 instead of
    // a success that changed nothing.
    const olculer = (kalanlar.length ? kalanlar : idler).flatMap((id) => {
      // This throws outside any try, so one foreign order refuses the whole request while nothing
      // has been written yet.
      const olcu = olcuGerekli(c, depo, id)
      const msg = degismeNedeni(depo, olcu, ayni)
      if (!msg) return olcu
      hatalar.push({ id, hastaAd: hastaAdi(depo, olcu.hastaId), msg })
      return []
    })
    return { olculer, hatalar }
  }

  // Called within herBiri, so a missing right refuses that one order and the others go on. These
  // two routes have no check for managers: the role is weighed against each order.
  const isGerekli = (c: Baglam, olcu: OlcuKaydi) =>
    isYapar(c.get('rol'), olcu) || reddet(403, 'Bu aşama için yetkiniz yok')
  app.post(`${kok}/toplu-basla`, async (c) => {
    const yapan = { userId: c.get('kullanici').id }
    return c.json(
      herBiri(c, await govdeOku(c), (olcu) => {
        isGerekli(c, olcu)
        asamaBaslat(depo, olcu, yapan)
      }),
    )
  })
  app.post(`${kok}/toplu-bitir`, async (c) => {
    const govde = await govdeOku(c)
    const yapan = { userId: c.get('kullanici').id }
    return c.json(
      herBiri(c, govde, (olcu) => {
        isGerekli(c, olcu)
        // The same next stage is asked for every order; one for which asamaBitir refuses it comes
        // back among hatalar.
        asamaBitir(depo, olcu, govde.nextDurum, {}, yapan)
      }),
    )
  })

  app.get(`${kok}/hekim-list`, (c) => {
    labYoneticisiGerekli(c)
    const subeId = rakam(c.req.query('subeId')) ?? reddet(400, 'Şube seçilmedi')
    return c.json(
      subeDoktorlari(depo, subeId)
        .map(({ id, adSoyad }): LabKisi => ({ id, adSoyad }))
        .sort((a, b) => trSirala(a.adSoyad, b.adSoyad)),
    )
  })
  app.post(`${kok}/toplu-hekim-degistir`, async (c) => {
    labYoneticisiGerekli(c)
    const govde = await govdeOku(c)
    // Looked up before the loop, so an unknown doctor refuses the whole request, while a doctor of
    // another branch refuses only the orders concerned.
    const doktor = bul(depo.doktorlar, rakam(govde.doktorId)) ?? reddet(400, 'Hekim seçiniz.')
    return c.json(
      herBiri(c, govde, (olcu) => {
        if (!doktor.subeIdler.includes(olcuSubesi(depo, olcu))) reddet(409, 'Hekim, ölçünün şubesinde çalışmıyor')
        olcu.doktorId = doktor.id
        // Before the laboratory has begun, and once all is done, a wrong doctor is corrected; in between one takes over.
        if (olcu.durum === 'A' || olcu.durum === 'B' || sonMu(olcu.durum)) olcu.isteyenDoktorId = doktor.id
      }),
    )
  })

  app.post(`${kok}/bulk-tip-uye-durum`, async (c) => {
    labYoneticisiGerekli(c)
    const govde = await govdeOku(c)
    const tip = rakam(govde.tip) === null ? null : tipOku(govde.tip)
    const tarih = gecmisGun(govde.tarih)
    const durum = metin(govde.uyeDurum)
    // The type is compared with null because 0 is a valid type and would otherwise count as not
    // chosen.
    if (tip === null && !tarih && !durum) reddet(400, 'En az bir alan seçilmeli.')
    // The type and the day are read before this, and the writes come after it, so a value refused
    // there or a foreign order here leaves all orders untouched.
    const { olculer, hatalar } = hepsi(c, govde)
    const uyeler = durum ? olculer.flatMap((o) => o.uyeler) : []
    for (const uye of uyeler) uyeDuzelt(depo, uye, { durum })
    for (const olcu of olculer) {
      if (tip !== null) olcu.tip = tip
      if (tarih) olcu.tarih = gunuyle(olcu, tarih)
    }
    return c.json({ olcuGuncellenen: olculer.length, uyeGuncellenen: uyeler.length, hatalar })
  })
  // An empty value means that this field was not asked for and gives null. Any other must be one
  // of BEKLENENLER, or the request is refused.
  const asamaOku = (deger: unknown): OlcuDurum | null =>
    metin(deger) ? (BEKLENENLER.find((kod) => kod === deger) ?? reddet(400, 'Aşama seçiniz')) : null
  app.post(`${kok}/bulk-asama-geri-al`, async (c) => {
    labYoneticisiGerekli(c)
    const govde = await govdeOku(c)
    const hedefDurum = asamaOku(govde.hedefDurum)
    const silinecekAsama = asamaOku(govde.silinecekAsama)
    if (!hedefDurum && !silinecekAsama) reddet(400, 'En az bir alan seçilmeli.')
    const { olculer, hatalar } = hepsi(c, govde)
    // May run only on the list from hepsi, which has already left out the orders that changed
    // meanwhile.
    const sonuclar = olculer.map((olcu) => asamaGeriAl(depo, olcu, { hedefDurum, silinecekAsama }))
    return c.json({
      olcuGuncellenen: sonuclar.length,
      asamaSilinen: sonuclar.reduce((n, s) => n + s.silinen, 0),
      uyeGuncellenen: sonuclar.reduce((n, s) => n + s.uye, 0),
      hatalar,
    })
  })
  return app
}
