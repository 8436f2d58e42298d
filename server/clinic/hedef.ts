import { Hono } from 'hono'
import type { HedefAnlik } from '../../src/clinic/hedef/hedef'
import { hedefGorurMu } from '../../src/shared/roller'
import { kurusa, paraTopla } from '../../src/payments/taksit'
import { topla } from '../../src/shared/liste'
import { ayBasi, ayEkle, aySonu, gunFarki, type Gun } from '../../src/shared/tarih'
import { takiliMi } from '../../src/treatment/implant'
import { aralikOku, aralikta, govdeOku, kayitGunu, rakam, type Aralik } from '../girdi'
import { reddet } from '../hata'
import { rolGerekli, subeGerekli, type Ortam } from '../kimlik'
import { hastaDepolari } from '../patient/dizin'
import { hastaBorcu, odenenTutar, ortoBorcu } from '../payments/borc'
import type { Depo } from '../store'
import { planYaniti } from '../treatment/planKaydi'
import { kasa } from './kasa'

/** What a branch is to reach in a month, in lira. */
interface SubeHedefi {
  subeId: number
  iceriGiren: number
  anlasma: number
  /** Collected from patients who agreed in earlier months. */
  rom: number
  ciro: number
}
export const hedefTablolari = () => ({
  subeHedefleri: [
    { subeId: 1, iceriGiren: 900_000, anlasma: 450_000, rom: 190_000, ciro: 260_000 },
    { subeId: 2, iceriGiren: 700_000, anlasma: 300_000, rom: 120_000, ciro: 160_000 },
  ] as SubeHedefi[],
})

/** How many months' targets a period asks for: half of June asks for half of June's. */
export function ayPayi(bas: Gun, bit: Gun): number {
  let toplam = 0
  for (let ay = ayBasi(bas); ay <= bit; ay = ayEkle(ay, 1)) {
    const son = aySonu(ay)
    const gunler = gunFarki(bas > ay ? bas : ay, bit < son ? bit : son)!
    toplam += (gunler + 1) / (gunFarki(ay, son)! + 1)
  }
  return toplam
}

const bol = (pay: number, payda: number) => (payda > 0 ? pay / payda : undefined)
const seviye = (oran: number | undefined, yuksek = 1, ideal = 0.8) =>
  oran === undefined ? undefined : oran >= yuksek ? 'Yüksek' : oran >= ideal ? 'İdeal' : 'Düşük'
const yuzde = (oran: number | undefined) => oran && oran * 100

export function hedefAnlik(depo: Depo, subeId: number, aralik: Aralik): HedefAnlik {
  const { bas, bit } = aralik
  const donemde = (an: string | null | undefined) => aralikta(an, aralik)
  const kendi = hastaDepolari(depo)
  const hastalar = new Set(depo.hastalar.filter((h) => h.subeId === subeId && !h.silindi).map((h) => h.id))
  const planlar = depo.planlar
    .filter((p) => hastalar.has(p.hastaId))
    .map((p) => ({ ...planYaniti(kendi(p.hastaId), p), hastaId: p.hastaId }))
  const tutar = (liste: typeof planlar) => paraTopla(liste, (p) => p.toplamMiktar)

  const yeniPlanlar = planlar.filter((p) => donemde(p.tarih))
  const onaylananlar = planlar.filter((p) => p.durum === 'O' && donemde(p.onaylamaTarih))
  const kesinlesmemis = planlar.filter((p) => p.durum === 'K' && donemde(p.onGorusmeTarih ?? p.tarih))
  const baslayanlar = new Set(depo.tedaviler.filter((t) => t.islemDurum !== 'A').map((t) => t.hastaId))
  const [baslayan, baslamayan] = [true, false].map((b) => onaylananlar.filter((p) => baslayanlar.has(p.hastaId) === b))

  /** Whoever had agreed before the period's first month counts as an old patient in it. */
  const ilkAnlasma = new Map<number, Gun>()
  for (const { hastaId, createDate } of depo.tedaviler) {
    const g = kayitGunu(createDate)
    if (g < (ilkAnlasma.get(hastaId) ?? '9')) ilkAnlasma.set(hastaId, g)
  }
  const ilkAy = ayBasi(bas)
  const eskiMi = ({ hastaId }: { hastaId: number }) => (ilkAnlasma.get(hastaId) ?? '9') < ilkAy
  const { odemeler, blokedeler, ciro, kesinti, blokede } = kasa(depo, subeId, bas, bit)
  const [eski, yeni] = [true, false].map((e) => {
    const alinan = odemeler.filter((o) => eskiMi(o) === e)
    return {
      net: paraTopla(alinan, (o) => o.miktar),
      kesinti: paraTopla(alinan, (o) => o.kesintiMiktar),
      blokede: paraTopla(
        blokedeler.filter((o) => eskiMi(o) === e),
        odenenTutar,
      ),
    }
  })

  const borclar = [...hastalar]
    .map((id) => ({ eski: eskiMi({ hastaId: id }), ...hastaBorcu(kendi(id), id) }))
    .filter((b) => b.kalan > 0)
  const borc = paraTopla(borclar, (b) => b.kalan)
  const eskiBorc = paraTopla(
    borclar.filter((b) => b.eski),
    (b) => b.kalan,
  )
  const ortoBorc = topla(borclar, ortoBorcu)

  const implantlar = depo.implantEslesmeler.filter((e) => hastalar.has(e.hastaId) && takiliMi(e))
  /** Bound by an agreement, whenever they are placed. */
  const baglananlar = onaylananlar.flatMap((p) => p.detayList).filter((k) => k.groupTip === 1)

  const hedef = depo.subeHedefleri.find((h) => h.subeId === subeId) ?? { iceriGiren: 0, anlasma: 0, rom: 0, ciro: 0 }
  const pay = ayPayi(bas, bit)
  const beklenen = (aylik: number) => Math.round(aylik * pay)
  const iceriGiren = tutar(yeniPlanlar)
  const gelenler = depo.hastalar.filter((h) => hastalar.has(h.id) && donemde(h.tarih))
  const anlasma = tutar(onaylananlar)
  const oranlar = {
    iceriGiren: bol(iceriGiren, beklenen(hedef.iceriGiren)),
    anlasma: bol(anlasma, beklenen(hedef.anlasma)),
    ciro: bol(ciro, beklenen(hedef.ciro)),
    yeni: bol(yeni.net, beklenen(hedef.ciro - hedef.rom)),
    rom: bol(eski.net, beklenen(hedef.rom)),
    kabul: bol(anlasma, anlasma + tutar(kesinlesmemis)),
    eskiTahsilat: bol(eski.net + eski.kesinti, eski.net + eski.kesinti + eskiBorc),
    yeniTahsilat: bol(yeni.net + yeni.kesinti, yeni.net + yeni.kesinti + borc - eskiBorc),
    aktifBorc: bol(
      borc,
      topla(borclar, (b) => b.toplamBorc),
    ),
  }
  return {
    iceriGirenMiktar: iceriGiren,
    beklenenIceriGiren: beklenen(hedef.iceriGiren),
    iceriGirenOran: oranlar.iceriGiren,
    iceriGirenDurum: seviye(oranlar.iceriGiren),
    iceriGirenHasta: new Set([...gelenler.map((h) => h.id), ...yeniPlanlar.map((p) => p.hastaId)]).size,
    anlasmaMiktar: anlasma,
    beklenenAnlasmaHedef: beklenen(hedef.anlasma),
    anlasmaOran: oranlar.anlasma,
    anlasmaDurum: seviye(oranlar.anlasma),
    ciroMiktar: ciro,
    ciroKesinti: kesinti,
    ciroBlokede: blokede,
    ciroBlokedeAdet: blokedeler.length,
    beklenenCiroHedef: beklenen(hedef.ciro),
    ciroOran: oranlar.ciro,
    ciroDurum: seviye(oranlar.ciro),
    yeniAnlasilanCiroMiktar: yeni.net,
    yeniCiroKesinti: yeni.kesinti,
    yeniCiroBlokede: yeni.blokede,
    beklenenAnlasmaOranli: beklenen(hedef.ciro - hedef.rom),
    anlasmaCiroOran: yuzde(oranlar.yeni),
    anlasmaCiroDurum: seviye(oranlar.yeni),
    eskiAnlasmaCiroMiktar: eski.net,
    eskiCiroKesinti: eski.kesinti,
    eskiCiroBlokede: eski.blokede,
    beklenenRomTahsilat: beklenen(hedef.rom),
    romCiroOran: oranlar.rom,
    romCiroDurum: seviye(oranlar.rom),
    kabulOran: yuzde(oranlar.kabul),
    kabulDurum: seviye(oranlar.kabul, 0.6, 0.45),
    eskiTahsilatOran: yuzde(oranlar.eskiTahsilat),
    eskiTahsilatDurum: seviye(oranlar.eskiTahsilat, 0.3, 0.15),
    yeniTahsilatOran: yuzde(oranlar.yeniTahsilat),
    yeniTahsilatDurum: seviye(oranlar.yeniTahsilat, 0.3, 0.15),
    aktifBorcOran: oranlar.aktifBorc,
    // Much debt is nothing to be proud of: it has no high level.
    aktifBorcDurum: oranlar.aktifBorc === undefined || oranlar.aktifBorc <= 0.6 ? 'İdeal' : 'Fazla',
    muayeneEdilenHasta: gelenler.filter((h) => h.muayeneDoktorId).length,
    kesinlesmemisMiktar: tutar(kesinlesmemis),
    netAnlasmaMiktar: tutar(baslayan),
    tedaviBaslmayanHastaMiktar: tutar(baslamayan),
    subeHastaToplamBorc: borc,
    subeHastaToplamBorcOrto: kurusa(ortoBorc),
    eskiAktifBorc: eskiBorc,
    takilanImplantAdet: implantlar.filter((e) => donemde(e.tarih)).length,
    baglananImplantAdet: baglananlar.length,
    iceriGirenHedef: hedef.iceriGiren,
    anlasmaHedef: hedef.anlasma,
    romTahsilatHedef: hedef.rom,
    ciroHedef: hedef.ciro,
  }
}

export function hedefRoutes(depo: Depo) {
  const app = new Hono<Ortam>().basePath('/api/v2/klinik/hedef')
  app.get('/var-mi', (c) => {
    const subeId = subeGerekli(c, rakam(c.req.query('subeId')))
    return c.json(depo.subeHedefleri.some((h) => h.subeId === subeId))
  })
  app.post('/anlik', async (c) => {
    rolGerekli(c, hedefGorurMu)
    const govde = await govdeOku(c)
    const subeId = subeGerekli(c, rakam(govde.subeId))
    const aralik = aralikOku(govde.bas, govde.bit)
    if (aralik.bas > aralik.bit) reddet(400, 'Tarih aralığı okunamadı.')
    return c.json(hedefAnlik(depo, subeId, aralik))
  })
  return app
}
