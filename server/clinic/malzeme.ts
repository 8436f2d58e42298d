/*
 * Handles a branch's requests for supplies and for implant parts, and shows the stock it holds.
 * Both kinds of request share one set of routes for listing, correcting, receiving and
 * withdrawing, set up twice with different tables and status letters; only adding is written
 * separately. A request begins as 'A' and can be changed or withdrawn only in that state.
 * Receiving it requires the status that marks it as sent to the branch. These routes never set
 * that status themselves.
 */
import { Hono } from 'hono'
import { sarfSilinir, talepDuzeltilir, talepEder } from '../../src/clinic/malzeme/talep'
import type { ImplantTalep, MalzemeTalep, StoktakiImplant, YanParcaStok } from '../../src/clinic/malzeme/types'
import { icerir } from '../../src/shared/metin'
import { simdiMetni } from '../../src/shared/tarih'
import { aralikta, govdeOku, metin, rakam, yolId, type Govde } from '../girdi'
import { reddet } from '../hata'
import { rolGerekli, subeGerekli, type Baglam, type Ortam } from '../kimlik'
import type { Depo } from '../store'
import { gerekli } from '../tablo'
import { donemOku } from './finans'

interface Adli {
  id: number
  ad: string
}
/**
 * The branch is kept for filtering and for checking access; the list strips it again before
 * answering.
 */
type MalzemeTalepKaydi = MalzemeTalep & { subeId: number }
type ImplantTalepKaydi = ImplantTalep & { subeId: number }

export function malzemeTablolari() {
  return {
    malzemeCinsler: [] as Adli[],
    malzemeMarkalar: [] as (Adli & { cinsId: number })[],
    yanParcaTipler: [] as Adli[],
    yanParcaMarkalar: [] as Adli[],
    malzemeTalepleri: [] as MalzemeTalepKaydi[],
    implantTalepleri: [] as ImplantTalepKaydi[],
    yanParcaStok: [] as (YanParcaStok & { subeId: number })[],
  }
}

/** Beyond any branch's need: a slip of the keyboard. */
const EN_COK_ADET = 9999

/** What every new request begins with; the depot fills in the rest. */
const yeniTalep = (depo: Depo, govde: Govde) => ({
  id: depo.yeniId(),
  durum: 'A' as const,
  talepTarihi: simdiMetni(),
  ...degisenler(govde),
  tedarikAciklama: '',
  tedarikTarihi: null,
  onayTarihi: null,
})
function degisenler(govde: Govde) {
  const adet = rakam(govde.adet)
  // Refuses a missing count, 0, negative numbers and fractions such as 2.5 alike. It serves new
  // requests and corrections, so both keep to whole numbers from 1 to 9999.
  if (!adet || adet < 1 || !Number.isInteger(adet)) return reddet(400, 'Adet zorunlu.')
  if (adet > EN_COK_ADET) return reddet(400, `Adet en çok ${EN_COK_ADET} olabilir.`)
  return { adet, talepAciklama: metin(govde.talepAciklama, 1000) }
}
/**
 * Looks only in the list it is given, so an id that exists elsewhere is refused just like an
 * unknown one.
 */
const secilen = <T extends Adli>(liste: readonly T[], id: unknown, yoksa: string): T =>
  liste.find((kayit) => kayit.id === rakam(id)) ?? reddet(400, yoksa)

/** What the branch asks of the central depot, and the stock it holds. */
export function malzemeRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  const rolBak = (c: Baglam) => rolGerekli(c, talepEder)

  /** List, correction, receipt and withdrawal are the same for both kinds of request. */
  function talepRotalari<T extends MalzemeTalepKaydi | ImplantTalepKaydi>(
    yol: string,
    talepler: () => T[],
    gonderilen: T['durum'],
    teslimAlinan: T['durum'],
    silinir: typeof talepDuzeltilir,
  ) {
    // The branch is taken from the stored request, not from the body, so a user cannot reach
    // another branch's request by naming an own one.
    function talepGerekli(c: Baglam) {
      rolBak(c)
      const talep = gerekli(talepler(), yolId(c), 'Talep bulunamadı')
      subeGerekli(c, talep.subeId)
      return talep
    }
    // The state comes before the date rule: once the depot has begun, no role can change the
    // request. Correcting and withdrawing pass their own rule as uygun.
    function yeniMi(c: Baglam, talep: T, uygun: typeof talepDuzeltilir) {
      if (talep.durum !== 'A') reddet(409, 'Depo bu talebi işleme almış, değiştirilemez.')
      if (!uygun(talep, c.get('rol'))) reddet(403, 'Talep tarihi geçtiği için değişiklik yapılamaz (sadece müdür)')
    }
    app.post(`${yol}/list`, async (c) => {
      rolBak(c)
      const govde = await govdeOku(c)
      const donem = donemOku(c, govde)
      // An empty status counts as 'Z', which lets every status through.
      const durum = metin(govde.durum, 1) || 'Z'
      return c.json(
        talepler()
          .filter((t) => t.subeId === donem.subeId && aralikta(t.talepTarihi, donem))
          .filter((t) => durum === 'Z' || t.durum === durum)
          .map(({ subeId: _, ...talep }) => talep),
      )
    })
    // Only digits match as an id, so words in the path such as 'implant' are not taken for one.
    app.post(`${yol}/:id{[0-9]+}/guncelle`, async (c) => {
      // The body is awaited before the request is looked up. From there to the assignment nothing
      // waits, so no other call can change the state between check and change.
      const yeni = degisenler(await govdeOku(c))
      const talep = talepGerekli(c)
      yeniMi(c, talep, talepDuzeltilir)
      Object.assign(talep, yeni)
      return c.json({})
    })
    app.post(`${yol}/:id{[0-9]+}/onayla`, (c) => {
      const talep = talepGerekli(c)
      if (talep.durum !== gonderilen) reddet(409, 'Yalnızca şubeye gönderilen talep teslim alınabilir.')
      talep.durum = teslimAlinan
      talep.onayTarihi = simdiMetni()
      return c.json({})
    })
    app.post(`${yol}/:id{[0-9]+}/sil`, (c) => {
      const talep = talepGerekli(c)
      yeniMi(c, talep, silinir)
      // Removes the row in place. The table is fetched through a function each time, so the routes
      // keep working on the current array even if the store is given a new one.
      talepler().splice(talepler().indexOf(talep), 1)
      return c.json({})
    })
  }

  const SARF = '/api/v2/klinik/malzeme'
  // A supply request is received from 'B' to 'C', and its withdrawal has a rule of its own, apart
  // from that for correction.
  talepRotalari(SARF, () => depo.malzemeTalepleri, 'B', 'C', sarfSilinir)
  app.get(`${SARF}/cins-list`, (c) => {
    rolBak(c)
    // A lone '*' asks for the whole list; any other text is searched for within the names.
    const aranan = metin(c.req.query('term'), 100)
    return c.json(depo.malzemeCinsler.filter((cins) => aranan === '*' || icerir(cins.ad, aranan)))
  })
  app.get(`${SARF}/marka-list`, (c) => {
    rolBak(c)
    const cinsId = rakam(c.req.query('cinsId'))
    return c.json(depo.malzemeMarkalar.filter((m) => m.cinsId === cinsId).map(({ id, ad }) => ({ id, ad })))
  })
  app.post(`${SARF}/ekle`, async (c) => {
    rolBak(c)
    const govde = await govdeOku(c)
    const subeId = subeGerekli(c, rakam(govde.subeId))
    const cins = secilen(depo.malzemeCinsler, govde.cinsId, 'Cins seçiniz.')
    // Narrowing the brands to the chosen kind first means that a brand of another kind is refused
    // with 'Marka seçiniz.'.
    const markalar = depo.malzemeMarkalar.filter((m) => m.cinsId === cins.id)
    depo.malzemeTalepleri.push({
      ...yeniTalep(depo, govde),
      subeId,
      cinsAd: cins.ad,
      markaAd: secilen(markalar, govde.markaId, 'Marka seçiniz.').ad,
      depoFiyat: null,
      toplamFiyat: null,
      kargoNo: '',
    })
    return c.json({})
  })

  const IMPLANT = `${SARF}/implant`
  // Implant requests go from 'T' to 'O', and here one rule decides both correction and withdrawal.
  talepRotalari(IMPLANT, () => depo.implantTalepleri, 'T', 'O', talepDuzeltilir)
  app.get(`${IMPLANT}/yp-tip-list`, (c) => (rolBak(c), c.json(depo.yanParcaTipler)))
  app.get(`${IMPLANT}/yp-marka-list`, (c) => (rolBak(c), c.json(depo.yanParcaMarkalar)))
  app.post(`${IMPLANT}/ekle`, async (c) => {
    rolBak(c)
    const govde = await govdeOku(c)
    // The row is built completely before push runs, so a refusal over count, branch, type or brand
    // leaves the table as it was.
    depo.implantTalepleri.push({
      ...yeniTalep(depo, govde),
      subeId: subeGerekli(c, rakam(govde.subeId)),
      tipAd: secilen(depo.yanParcaTipler, govde.tipId, 'Tip seçiniz.').ad,
      markaAd: secilen(depo.yanParcaMarkalar, govde.markaId, 'Marka seçiniz.').ad,
      birimFiyat: null,
      klinikBorc: null,
      pesinOdeme: false,
    })
    return c.json({})
  })

  app.get(`${SARF}/stok/list`, (c) => {
    rolBak(c)
    const subeId = subeGerekli(c, rakam(c.req.query('subeId')))
    return c.json(depo.yanParcaStok.filter((s) => s.subeId === subeId).map(({ subeId: _, ...satir }) => satir))
  })
  app.get(`${SARF}/stok/implant-list`, (c) => {
    rolBak(c)
    const subeId = subeGerekli(c, rakam(c.req.query('subeId')))
    // Other values are refused rather than ignored, as the answer below marks each row as
    // 'STOKTA'.
    if (c.req.query('durum') !== 'A') return reddet(400, 'Yalnızca stoktaki implantlar listelenir')
    // An implant that is matched to a patient has left the stock, though its row remains in
    // implantStok. The set spares a search through all the matches for each implant.
    const kullanilan = new Set(depo.implantEslesmeler.map((e) => e.implantId))
    return c.json(
      depo.implantStok
        .filter((i) => i.subeId === subeId && !kullanilan.has(i.id))
        .map(({ id, alinmaTarih, seriNo, markaAd, modelAd, boy, cap, yuzey }): StoktakiImplant => ({
          id,
          alinmaTarih,
          seriNo,
          marka: markaAd,
          model: modelAd,
          boy,
          cap,
          yuzey,
          durumStr: 'STOKTA',
        })),
    )
  })
  return app
}
