/*
 * Serves the pairing of milling blocks with orders: listing and adding them for an order,
 * searching the stock for a block, and deleting a pairing. A pairing stores only the block's id
 * and the tooth numbers, so the list looks up lot, brand and shade in the stock each time. Another
 * route lists the orders of the same patient. Access to an order goes through olcuGerekli or
 * acabilir, while stock and changes also ask for a role.
 */
import { Hono } from 'hono'
import { ekYazar, eslesmeSiler } from '../../src/lab/kart/yetki'
import type { HastaGecmisSatiri, LabBlokSonucu, OlcuBlok } from '../../src/lab/types'
import { htbMi } from '../../src/shared/oturum/roller'
import { icerir, trSirala } from '../../src/shared/metin'
import { bugun, simdiMetni } from '../../src/shared/tarih'
import { gecmisGun, govdeOku, metin, rakam } from '../girdi'
import { reddet } from '../hata'
import { kullaniciAdi, rolGerekli, type Ortam } from '../kimlik'
import { yeniOnce } from '../sira'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { ekSil } from './ek'
import { acabilir, gecenGun, islemTipAd, labMi, olcuGerekli, olcuKunyesi, uyeYaniti } from './olcu'
import { labSubeleri } from './rakamlar'
import type { OlcuBlokKaydi, OlcuKaydi } from './tablolar'

const EN_COK_SONUC = 20
/** The stock is the laboratory's, not the clinics'. */
const blokGorur = (rol: string) => labMi(rol) || htbMi(rol)

/** Which block was milled for which teeth, and the patient's other orders. */
export function eslesmeRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  const kok = '/api/v2/lab/olcu'

  app.get(`${kok}/:id/blok-list`, (c) => {
    const { id } = olcuGerekli(c, depo)
    return c.json(
      depo.olcuBloklari
        .filter((e) => e.olcuId === id)
        .map(({ id, blokId, eslestirmeTarihi, uyeNoList, createdById }): OlcuBlok => {
          // A pairing whose block is no longer in the stock still shows, with blank lot, brand,
          // shade and size.
          const blok = bul(depo.labBloklar, blokId)
          return {
            id,
            createDate: eslestirmeTarihi,
            lotNo: blok?.lotNo ?? '',
            marka: blok?.marka ?? '',
            renk: blok?.renk ?? '',
            cap: blok?.cap ?? '',
            uyeNoList,
            createdByAd: kullaniciAdi(depo, createdById),
          }
        }),
    )
  })

  app.get(`${kok}/blok/search`, (c) => {
    rolGerekli(c, blokGorur)
    const aranan = metin(c.req.query('term'))
    if (aranan.length < 2) return c.json([])
    // Laboratory roles search the branches that labSubeleri gives them for this query; the other
    // role that gets this far searches the stock of every laboratory branch.
    const lablar = labMi(c.get('rol')) ? labSubeleri(c, c.req.query()) : depo.labSubeler.map((l) => l.id)
    const bulunan = depo.labBloklar
      .filter((blok) => lablar.includes(blok.labSubeId) && icerir(blok.lotNo, aranan))
      // What is used up comes last.
      .sort((a, b) => Number(a.durum === 'C') - Number(b.durum === 'C') || trSirala(a.lotNo, b.lotNo))
    // The cut comes after the sort, so with more than 20 hits the used-up blocks are the first to
    // drop out.
    return c.json(
      bulunan
        .slice(0, EN_COK_SONUC)
        .map(({ id, lotNo, marka, renk, cap, durum }): LabBlokSonucu => ({ id, lotNo, marka, renk, cap, durum })),
    )
  })

  /** The teeth of a pairing, one entry for each member that the block was milled for. */
  function disleriOku(deger: unknown, { uyeler }: OlcuKaydi): string[] {
    const disler = Array.isArray(deger) ? deger.map((dis) => metin(dis)) : []
    // A copy of the members' teeth that is used up while matching, so duplicates count. With
    // members 11, 11 and 12, a request for 11 twice passes, and a third 11 finds nothing left.
    // Without the refusal, splice(-1, 1) would quietly take away the last tooth.
    const kalan = uyeler.map((u) => u.disNo)
    for (const dis of disler) {
      const yer = kalan.indexOf(dis)
      if (yer < 0) reddet(400, 'Ölçünün üyeleri değişmiş, kartı yenileyin')
      kalan.splice(yer, 1)
    }
    return disler.length ? disler : reddet(400, 'En az bir üye seçiniz')
  }
  app.post(`${kok}/:id/blok/ekle`, async (c) => {
    rolGerekli(c, (rol) => blokGorur(rol) && ekYazar(rol))
    const olcu = olcuGerekli(c, depo)
    const govde = await govdeOku(c)
    const blokId = rakam(govde.blokId)
    // The block must lie in the laboratory branch that makes the order, even for a role that can
    // search the others.
    const blok =
      depo.labBloklar.find((b) => b.id === blokId && b.labSubeId === olcu.labSubeId) ?? reddet(400, 'Blok seçiniz')
    // The teeth are checked while this object is built, so a refusal leaves no pairing behind. The
    // day of the pairing, today if none was sent, is what the list shows as createDate; the
    // record's own createDate is the time of entry.
    const eslesme: OlcuBlokKaydi = {
      id: depo.yeniId(),
      olcuId: olcu.id,
      blokId: blok.id,
      uyeNoList: disleriOku(govde.uyeNoList, olcu),
      eslestirmeTarihi: gecmisGun(govde.eslestirmeTarihi) ?? bugun(),
      aciklama: metin(govde.aciklama),
      createDate: simdiMetni(),
      createdById: c.get('kullanici').id,
    }
    depo.olcuBloklari.push(eslesme)
    return c.json({ id: eslesme.id })
  })
  app.post(
    `${kok}/blok/:id/sil`,
    ekSil(depo, () => depo.olcuBloklari, eslesmeSiler),
  )

  app.get(`${kok}/:id/hasta-gecmis`, (c) => {
    const { hastaId } = olcuGerekli(c, depo)
    // Starts from the patient, not the order, so nothing here takes out the order that was asked
    // about. Orders that the user may not open are left out without a word.
    return c.json(
      depo.olculer
        .filter((o) => o.hastaId === hastaId && acabilir(c, depo, o))
        .sort(yeniOnce)
        .map((olcu): HastaGecmisSatiri => {
          const { id, tarih, multiUnitVidaAdet, renk, durum } = olcu
          return {
            id,
            tarih,
            multiUnitVidaAdet,
            renk,
            durum,
            ...olcuKunyesi(depo, olcu),
            uyeList: olcu.uyeler.map((u) => uyeYaniti(depo, u)),
            islemTipAd: islemTipAd(depo, olcu),
            gecenGunSayisi: gecenGun(olcu),
          }
        }),
    )
  })
  return app
}
