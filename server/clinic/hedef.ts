/*
 * Serves a branch's attainment of its targets through two routes: one tells whether the branch has
 * a target row, the other answers with the figures of a period. For the second, the amounts are
 * counted once for the branch and period, both sets of ratios are derived from those same amounts,
 * and the stored targets are laid beside them. A ratio that cannot be given is null inside the
 * server and simply absent from the JSON. Nothing here writes to the store.
 */
import { Hono } from 'hono'
import type { HedefAnlik } from '../../src/clinic/hedef/hedef'
import { kurusa } from '../../src/shared/bicim'
import { hedefGorurMu } from '../../src/shared/oturum/roller'
import { aralikOku, govdeOku, rakam, type Aralik } from '../girdi'
import { rolGerekli, subeGerekli, type Ortam } from '../kimlik'
import type { Depo } from '../store'
import { hedefOranlari, subeOranlari, subeRakamlari } from './subeRakamlari'

/** The same bounds as on the management's screens. */
const seviye = (oran: number | null, yuksek = 1, ideal = 0.9) =>
  oran === null ? undefined : oran >= yuksek ? 'Yüksek' : oran >= ideal ? 'İdeal' : 'Düşük'
/**
 * Takes ratios on a scale of 100, where seviye by itself expects a scale of 1. Both bounds belong
 * to the higher level: with 60 and 40, a ratio of 60 is 'Yüksek', 45 and 40 are 'İdeal' and 39 is
 * 'Düşük'. Mixing up the two helpers would make nearly every percentage 'Yüksek'.
 */
const yuzdeSeviyesi = (yuzde: number | null, yuksek = 100, ideal = 90) => seviye(yuzde, yuksek, ideal)

/** A branch's attainment of its targets, as the clinic's screens read it. */
function hedefAnlik(depo: Depo, subeId: number, aralik: Aralik): HedefAnlik {
  const r = subeRakamlari(depo, subeId, aralik)
  const oranlar = { ...hedefOranlari(r), ...subeOranlari(r) }
  // A branch without a target row still gets its counted figures; only the four target fields at
  // the end stay undefined and drop out of the JSON.
  const hedef = depo.subeHedefleri.find((h) => h.subeId === subeId)
  return {
    iceriGirenMiktar: r.iceriGirenMiktar,
    beklenenIceriGiren: r.beklenenIceriGiren,
    iceriGirenOran: oranlar.iceriGirenOran ?? undefined,
    iceriGirenDurum: seviye(oranlar.iceriGirenOran),
    iceriGirenHasta: r.iceriGirenHasta,
    anlasmaMiktar: r.anlasmaMiktar,
    beklenenAnlasmaHedef: r.beklenenAnlasmaHedef,
    anlasmaOran: oranlar.beklenenAnlasmaOran ?? undefined,
    anlasmaDurum: seviye(oranlar.beklenenAnlasmaOran),
    ciroMiktar: r.ciroMiktar,
    ciroKesinti: r.ciroKesinti,
    ciroBlokede: r.ciroBlokede,
    ciroBlokedeAdet: r.ciroBlokedeAdet,
    beklenenCiroHedef: r.beklenenCiroHedef,
    ciroOran: oranlar.ciroOran ?? undefined,
    ciroDurum: seviye(oranlar.ciroOran),
    yeniAnlasilanCiroMiktar: r.yeniAnlasilanCiroMiktar,
    yeniCiroKesinti: r.yeniCiroKesinti,
    yeniCiroBlokede: r.yeniCiroBlokede,
    beklenenAnlasmaOranli: r.beklenenAnlasmaOranli,
    anlasmaCiroOran: oranlar.beklenenAnlasmaCiroOran ?? undefined,
    anlasmaCiroDurum: yuzdeSeviyesi(oranlar.beklenenAnlasmaCiroOran),
    eskiAnlasmaCiroMiktar: r.eskiAnlasmaCiro,
    eskiCiroKesinti: r.eskiCiroKesinti,
    eskiCiroBlokede: r.eskiCiroBlokede,
    beklenenRomTahsilat: r.beklenenRomTahsilat,
    romCiroOran: oranlar.romCiroOran ?? undefined,
    romCiroDurum: seviye(oranlar.romCiroOran),
    kabulOran: oranlar.anlasmaOran ?? undefined,
    kabulDurum: yuzdeSeviyesi(oranlar.anlasmaOran, 60, 40),
    eskiTahsilatOran: oranlar.eskiTahsilatOran ?? undefined,
    eskiTahsilatDurum: yuzdeSeviyesi(oranlar.eskiTahsilatOran, 40, 30),
    yeniTahsilatOran: oranlar.yeniTahsilatOran ?? undefined,
    yeniTahsilatDurum: yuzdeSeviyesi(oranlar.yeniTahsilatOran, 40, 30),
    aktifBorcOran: oranlar.aktifBorcOran ?? undefined,
    // Much debt is nothing to be proud of: it has no high level.
    aktifBorcDurum: oranlar.aktifBorcOran === null || oranlar.aktifBorcOran <= 0.6 ? 'İdeal' : 'Fazla',
    muayeneEdilenHasta: r.muayeneEdilenHasta,
    kesinlesmemisMiktar: r.kesinlesmemisMiktar,
    netAnlasmaMiktar: r.netAnlasma,
    tedaviBaslmayanHastaMiktar: r.tedaviBaslmayanHastaTedaviMiktar,
    subeHastaToplamBorc: kurusa(r.subeHastaToplamBorc + r.subeHastaToplamBorcOrto),
    subeHastaToplamBorcOrto: r.subeHastaToplamBorcOrto,
    eskiAktifBorc: r.eskiAktifBorc,
    takilanImplantAdet: r.takilanImplantAdet,
    baglananImplantAdet: r.implantBaglamaAdet,
    iceriGirenHedef: hedef?.iceriGiren,
    anlasmaHedef: hedef?.anlasma,
    romTahsilatHedef: hedef?.rom,
    ciroHedef: hedef?.ciro,
  }
}

export function hedefRoutes(depo: Depo) {
  const app = new Hono<Ortam>().basePath('/api/v2/klinik/hedef')
  app.get('/var-mi', (c) => {
    const subeId = subeGerekli(c, rakam(c.req.query('subeId')))
    // One row with this branch's id is enough for true, whatever targets the row holds.
    return c.json(depo.subeHedefleri.some((h) => h.subeId === subeId))
  })
  app.post('/anlik', async (c) => {
    // The role is checked before the body is read, so a user without it is turned away whatever
    // was sent.
    rolGerekli(c, hedefGorurMu)
    const govde = await govdeOku(c)
    const subeId = subeGerekli(c, rakam(govde.subeId))
    return c.json(hedefAnlik(depo, subeId, aralikOku(govde.bas, govde.bit)))
  })
  return app
}
