/*
 * Reports finished work from the stages that bitenIsler collects for the permitted laboratories
 * and the requested period. The two summaries group those stages through ozetle and are open to
 * managers and quality control, while the performance list gives one row per stage to anyone in
 * the laboratory. The weekly summary also adds finished models, which are kept in a table of their
 * own.
 */
import { Hono } from 'hono'
import { isAdi, ISLER, labYoneticisiMi, OLCU_TIPLERI } from '../../src/lab/olcu'
import type { AsamaKullaniciOzetSatiri, HaftalikOzetSatiri, OlcuPerformansSatiri } from '../../src/lab/rapor/types'
import { aralikOku, aralikta, govdeOku, kayitGunu, type Govde } from '../girdi'
import { reddet } from '../hata'
import { kullaniciAdi, rolGerekli, type Baglam, type Ortam } from '../kimlik'
import type { Depo } from '../store'
import { islemKategori, islemTipAd, isteyenKunyesi, labGerekli } from './olcu'
import { bitenIsler, labSubeleri, ozetle, type BitenIs } from './rakamlar'

/** The laboratory's managers and its quality control read the figures of everybody's work. */
const genelGorurMu = (rol: string) => labYoneticisiMi(rol) || rol === 'ROLE_LABKALITE'

/**
 * No status means no filter, whereas a code that ISLER doesn't hold is refused instead of giving
 * an empty report.
 */
const asamaOku = (durum: unknown) =>
  durum == null ? null : (ISLER.find((kod) => kod === durum) ?? reddet(400, 'Aşama bulunamadı'))

/** What the laboratory has finished: by day, by person, and row by row. */
export function labRaporRoutes(depo: Depo) {
  const app = new Hono<Ortam>()

  function istenenIsler(c: Baglam, govde: Govde) {
    const durum = asamaOku(govde.durum)
    const isler = bitenIsler(depo, labSubeleri(c, govde), aralikOku(govde.basTarih, govde.bitTarih))
    return durum ? isler.filter(({ asama }) => asama.durum === durum) : isler
  }

  app.post('/api/v2/lab/olcu/haftalik-ozet', async (c) => {
    rolGerekli(c, genelGorurMu)
    const govde = await govdeOku(c)
    const subeler = labSubeleri(c, govde)
    const aralik = aralikOku(govde.basTarih, govde.bitTarih)
    const modeller = depo.modelTalepler.flatMap(({ olcuId, modelBitimTarihi }) => {
      // A model whose order belongs to another laboratory finds no order here and drops out. One
      // that counts brings all the order's members, so an order of 4 adds 4 to its day.
      const olcu = depo.olculer.find((o) => o.id === olcuId && subeler.includes(o.labSubeId))
      return olcu && aralikta(modelBitimTarihi, aralik)
        ? { durum: 'MODEL' as const, gun: kayitGunu(modelBitimTarihi), uyeAdet: olcu.uyeler.length }
        : []
    })
    const isler = bitenIsler(depo, subeler, aralik).map(({ asama: { durum, tarih }, uyeAdet }) => ({
      durum,
      gun: kayitGunu(tarih),
      uyeAdet,
    }))
    return c.json(
      ozetle(
        [...isler, ...modeller],
        ({ durum, gun }) => ({ durum, gun }),
        ({ uyeAdet }) => uyeAdet,
      ) satisfies HaftalikOzetSatiri[],
    )
  })

  app.post('/api/v2/lab/olcu/asama-kullanici-ozet', async (c) => {
    rolGerekli(c, genelGorurMu)
    return c.json(
      ozetle(
        istenenIsler(c, await govdeOku(c)),
        ({ asama: { tarih, userId } }) => ({ gun: kayitGunu(tarih), userId, adSoyad: kullaniciAdi(depo, userId) }),
        ({ uyeAdet }) => uyeAdet,
      ) satisfies AsamaKullaniciOzetSatiri[],
    )
  })

  // The id is the stage's, since an order with several finished stages gives several rows.
  const performansSatiri = ({ olcu, asama, uyeAdet }: BitenIs): OlcuPerformansSatiri => ({
    id: asama.id,
    olcuId: olcu.id,
    durum: asama.durum,
    durumAd: isAdi(asama.durum),
    tarih: asama.tarih,
    userAdSoyad: kullaniciAdi(depo, asama.userId),
    islemTipAd: islemTipAd(depo, olcu),
    islemTipKategori: islemKategori(depo, olcu),
    olcuTip: olcu.tip,
    olcuTipStr: OLCU_TIPLERI[olcu.tip].ad,
    uyeAdet,
    ...isteyenKunyesi(depo, olcu),
  })
  app.post('/api/v2/lab/olcu/performans-list', async (c) => {
    labGerekli(c)
    const govde = await govdeOku(c)
    const isler = istenenIsler(c, govde)
    // Whoever isn't a manager sees only their own work, whatever is asked for.
    const yalnizKendi = govde.onlySelf === true || !labYoneticisiMi(c.get('rol'))
    // The filter compares with the person recorded on the stage, not with the designer assigned to
    // the order.
    const benim = c.get('kullanici').id
    return c.json(isler.filter(({ asama }) => !yalnizKendi || asama.userId === benim).map(performansSatiri))
  })
  return app
}
