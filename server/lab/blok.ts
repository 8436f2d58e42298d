/*
 * Keeps each laboratory's milling blocks and reports which orders were milled from them. Blocks
 * sit in depo.labBloklar; depo.olcuBloklari links a block to an order with the teeth cut from it,
 * and the counts, the usage report and the bar on deleting are read from there. One field reader
 * serves both adding and changing, so the same rules hold for both. The demo fills both tables and
 * needs laboratories, users and orders to exist first.
 */
import { Hono } from 'hono'
import { BLOK_DURUMLARI, BLOK_MARKALARI, BLOK_RENKLERI, blokTutar } from '../../src/lab/isletme/blok'
import type { LabBlok, LabBlokKullanim } from '../../src/lab/isletme/types'
import { OLCU_TIPLERI, labYoneticisiMi } from '../../src/lab/olcu'
import { topla } from '../../src/shared/liste/liste'
import { bugun, gunEkle, gunMetni } from '../../src/shared/tarih'
import { aralikOku, aralikta, gecmisGun, govdeOku, gun, metin, rakam, type Govde } from '../girdi'
import { reddet } from '../hata'
import { rolGerekli, type Baglam, type Ortam } from '../kimlik'
import { tutar } from '../payments/odeme'
import { rastgele } from '../rastgele'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { labKaydi, labKayitlari, yeniKaydinLabi } from './labKaydi'
import { isteyenKunyesi, labYoneticisiGerekli } from './olcu'
import type { LabBlokKaydi, OlcuBlokKaydi } from './tablolar'

/**
 * Object.hasOwn keeps inherited names such as toString from passing as a state, since
 * BLOK_DURUMLARI is later indexed with it.
 */
const durumMu = (deger: unknown): deger is LabBlokKaydi['durum'] =>
  typeof deger === 'string' && Object.hasOwn(BLOK_DURUMLARI, deger)

/** The blocks that are milled, and what has become of them. */
export function blokRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  const rolBak = (c: Baglam) => rolGerekli(c, blokTutar)
  const kullanimlar = (blokId: number) => depo.olcuBloklari.filter((e) => e.blokId === blokId)

  /** Prices are the managers' alone: what others send in their place changes nothing. */
  const alanlarOku = (c: Baglam, govde: Govde, kayitli?: LabBlokKaydi) => ({
    lotNo: metin(govde.lotNo, 100) || reddet(400, 'Lot No ve Marka zorunlu'),
    marka: metin(govde.marka, 100) || reddet(400, 'Lot No ve Marka zorunlu'),
    renk: metin(govde.renk, 50),
    cap: metin(govde.cap, 50),
    durum: durumMu(govde.durum) ? govde.durum : reddet(400, 'Durum seçiniz'),
    aciklama: metin(govde.aciklama, 500),
    alimTarihi: gecmisGun(govde.alimTarihi, kayitli?.alimTarihi) ?? '',
    ucret: labYoneticisiMi(c.get('rol')) ? rakam(govde.ucret) && tutar(govde.ucret) : (kayitli?.ucret ?? null),
  })

  app.post('/api/v2/lab/blok/list', async (c) => {
    rolBak(c)
    const govde = await govdeOku(c)
    // Either end may be left out. aralikOku runs only when both are given and its result is not
    // used, so all it can do here is refuse.
    const [bas, bit] = [gun(govde.basTarih), gun(govde.bitTarih)]
    if (bas && bit) aralikOku(bas, bit)
    const durum = metin(govde.durum, 1) || 'Z'
    const fiyatli = labYoneticisiMi(c.get('rol'))
    // A block without a purchase date holds '' and shows only while no date is asked for: '' >=
    // bas is false, but '' <= bit would be true, so the upper end also tests that there is a date.
    return c.json(
      labKayitlari(c, depo.labBloklar, govde)
        .filter((b) => durum === 'Z' || b.durum === durum)
        .filter((b) => (!bas || b.alimTarihi >= bas) && (!bit || (b.alimTarihi && b.alimTarihi <= bit)))
        .map(({ labSubeId: _, ucret, ...blok }): LabBlok => {
          // Two links of one order with 3 and 2 teeth count as 1 in olcuAdet but as 5 in uyeAdet.
          const eslesmeler = kullanimlar(blok.id)
          return {
            ...blok,
            ucret: fiyatli ? ucret : null,
            durumAd: BLOK_DURUMLARI[blok.durum].ad,
            olcuAdet: new Set(eslesmeler.map((e) => e.olcuId)).size,
            uyeAdet: topla(eslesmeler, (e) => e.uyeNoList.length),
          }
        }),
    )
  })
  app.post('/api/v2/lab/blok/ekle', async (c) => {
    rolBak(c)
    const govde = await govdeOku(c)
    // There is no stored price to fall back on here, so unless a manager adds the block its price
    // is null.
    depo.labBloklar.push({ ...alanlarOku(c, govde), labSubeId: yeniKaydinLabi(c, govde), id: depo.yeniId() })
    return c.json({})
  })
  app.post('/api/v2/lab/blok/:id{[0-9]+}/guncelle', async (c) => {
    rolBak(c)
    const govde = await govdeOku(c)
    const blok = labKaydi(c, depo.labBloklar)
    // All fields are read before Object.assign touches the record, so a refusal leaves the block
    // as it was. Neither id nor labSubeId is among them: a block stays in its laboratory.
    Object.assign(blok, alanlarOku(c, govde, blok))
    return c.json({})
  })
  app.post('/api/v2/lab/blok/:id{[0-9]+}/sil', (c) => {
    labYoneticisiGerekli(c)
    const blok = labKaydi(c, depo.labBloklar)
    // The orders would no longer tell what they were milled from.
    if (kullanimlar(blok.id).length) reddet(409, 'Bu blok ölçülerle eşleştirilmiş, silinemez. Durumunu "Bitti" yapın.')
    depo.labBloklar.splice(depo.labBloklar.indexOf(blok), 1)
    return c.json({})
  })

  app.post('/api/v2/lab/blok/analiz', async (c) => {
    rolBak(c)
    const govde = await govdeOku(c)
    const aralik = aralikOku(govde.basTarih, govde.bitTarih)
    const bloklar = new Map(labKayitlari(c, depo.labBloklar, govde).map((b) => [b.id, b]))
    // Gives a list of one or none, so that flatMap drops links whose block is not in the caller's
    // selection or whose order is gone.
    const yanit = ({ id, blokId, olcuId, eslestirmeTarihi, uyeNoList }: OlcuBlokKaydi): LabBlokKullanim[] => {
      const blok = bloklar.get(blokId)
      const olcu = bul(depo.olculer, olcuId)
      if (!blok || !olcu) return []
      return [
        {
          id,
          blokId,
          olcuId,
          eslestirmeTarihi,
          blokLotNo: blok.lotNo,
          blokMarka: blok.marka,
          blokRenk: blok.renk,
          blokCap: blok.cap,
          ...isteyenKunyesi(depo, olcu),
          olcuTipStr: OLCU_TIPLERI[olcu.tip].ad,
          uyeSayisi: uyeNoList.length,
        },
      ]
    }
    return c.json(depo.olcuBloklari.filter((e) => aralikta(e.eslestirmeTarihi, aralik)).flatMap(yanit))
  })
  return app
}

/** Blocks in every state; each order that has been milled was milled from one or two of them. */
export function blokDemo(depo: Depo) {
  const r = rastgele(710)
  for (const { id: labSubeId } of depo.labSubeler) {
    const bloklar = Array.from({ length: 40 }, (_, i): LabBlokKaydi => {
      // Newest first: i = 1 was bought 3 days ago, i = 39 98 days ago. The 14 newest are in state
      // A, the next 6 in B and the other 20 in C.
      const gunOnce = Math.round(i * 2.5)
      const durum = i < 14 ? 'A' : i < 20 ? 'B' : 'C'
      return {
        id: depo.yeniId(),
        labSubeId,
        alimTarihi: i === 25 ? '' : gunEkle(bugun(), -gunOnce),
        lotNo: `L${r.arasi(10_000, 99_999)}`,
        marka: r.sec(BLOK_MARKALARI),
        renk: r.sec(BLOK_RENKLERI),
        cap: r.sec(['14', '16', '18', '20', '22', '25']),
        ucret: i % 9 === 4 ? null : r.arasi(12, 60) * 50,
        durum,
        aciklama: i % 8 === 3 ? 'Kenarında çatlak var, önce küçük işlerde kullanılsın' : '',
      }
    })
    depo.labBloklar.push(...bloklar)
    // Links are drawn from these alone, so a block in state A has none and can still be deleted.
    const acilanlar = bloklar.filter((b) => b.durum !== 'A')
    const kaziyan = depo.kullanicilar.find((k) => k.kullaniciAdi === 'labkazima')!.id
    for (const olcu of depo.olculer.filter((o) => o.labSubeId === labSubeId)) {
      // The first dated E1 or PR stage gives the day of the match; an order that has not come that
      // far gets no link.
      const kazima = olcu.asamalar.find((a) => (a.durum === 'E1' || a.durum === 'PR') && a.tarih)
      if (!kazima?.tarih) continue
      const disler = olcu.uyeler.map((u) => u.disNo)
      // Five teeth are split into 3 and 2, each with its own link; three or fewer stay together,
      // and the empty second part is filtered out below.
      const yarisi = disler.length > 3 ? Math.ceil(disler.length / 2) : disler.length
      for (const uyeNoList of [disler.slice(0, yarisi), disler.slice(yarisi)].filter((d) => d.length))
        depo.olcuBloklari.push({
          id: depo.yeniId(),
          olcuId: olcu.id,
          blokId: r.sec(acilanlar).id,
          uyeNoList,
          eslestirmeTarihi: gunMetni(kazima.tarih),
          aciklama: '',
          createDate: kazima.tarih,
          createdById: kaziyan,
        })
    }
  }
}
