import { kurusa } from '../../src/shared/bicim'
import { topla, paraTopla } from '../../src/shared/liste/liste'
import { ayBasi, ayEkle, aySonu, gunFarki, type Gun } from '../../src/shared/tarih'
import { takiliMi } from '../../src/treatment/implant/implant'
import { aralikta, kayitGunu, type Aralik } from '../girdi'
import { gelisSubesi, subeninki } from '../kayitSahibi'
import { donemKalemleri } from '../management/anlasma'
import { hastaDepolari } from '../patient/dizin'
import { borcTipi, hastaBorcu, odenenTutar, tipBorcu } from '../payments/borc'
import type { Depo } from '../store'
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
const hedef = (subeId: number, iceriGiren: number, anlasma: number, rom: number, ciro: number): SubeHedefi => ({
  subeId,
  iceriGiren,
  anlasma,
  rom,
  ciro,
})
export const hedefTablolari = () => ({
  subeHedefleri: [
    hedef(1, 900_000, 450_000, 190_000, 260_000),
    hedef(2, 700_000, 300_000, 120_000, 160_000),
    hedef(3, 120_000, 40_000, 90_000, 120_000),
    hedef(4, 200_000, 70_000, 25_000, 40_000),
    hedef(5, 220_000, 100_000, 45_000, 60_000),
    hedef(6, 200_000, 110_000, 45_000, 60_000),
    hedef(7, 300_000, 150_000, 30_000, 45_000),
    hedef(380185, 230_000, 80_000, 45_000, 70_000),
  ],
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

/** What was planned for the branch's patients, by what became of it and by the kind of treatment. */
function anlasmalar(depo: Depo, subeId: number, aralik: Aralik) {
  const baslayanlar = new Set(depo.tedaviler.filter((t) => t.islemDurum !== 'A').map((t) => t.hastaId))
  const kalemler = donemKalemleri(depo, [subeId], aralik).map((k) => ({
    ...k,
    tip: borcTipi(depo, k),
    basladi: baslayanlar.has(k.hasta.id),
  }))
  const tutar = (uygun: (k: (typeof kalemler)[number]) => boolean) => paraTopla(kalemler.filter(uygun), (k) => k.ucret)
  const anlasilan = (k: (typeof kalemler)[number]) => k.onayli && k.tip !== 3
  const [anlasmaMiktar, kesinlesmemisMiktar] = [tutar(anlasilan), tutar((k) => !k.onayli)]
  const gri = tutar((k) => anlasilan(k) && !k.basladi)
  const orto = tutar((k) => k.onayli && k.tip === 3)
  return {
    anlasmaMiktar,
    kesinlesmemisMiktar,
    iceriGirenMiktar: kurusa(anlasmaMiktar + kesinlesmemisMiktar),
    dijitalOnaylananPlanMiktar: tutar((k) => anlasilan(k) && k.crm),
    dijitalKesinlesmemisPlanMiktar: tutar((k) => !k.onayli && k.crm),
    anlasmaMiktarOrto: orto,
    tedaviBaslmayanHastaTedaviMiktar: gri,
    netAnlasma: kurusa(anlasmaMiktar - gri),
    onayTedaviMiktar: tutar((k) => k.onayli && k.tip === 2),
    onayImplantMiktar: tutar((k) => k.onayli && k.tip === 1),
    onayOrtoMiktar: orto,
    /** Bound by an agreement, whenever they are placed. */
    implantBaglamaAdet: kalemler.filter((k) => k.onayli && k.tip === 1).length,
  }
}

/** Whoever had agreed before the period's first month counts as an old patient in it. */
function eskiHastalar(depo: Depo, { bas }: Aralik) {
  const ilkAy = ayBasi(bas)
  const eskiler = new Set(depo.tedaviler.filter((t) => kayitGunu(t.createDate) < ilkAy).map((t) => t.hastaId))
  return ({ hastaId }: { hastaId: number }) => eskiler.has(hastaId)
}

/** Who came to the branch first in a period, also when the patient has moved to another since. */
export const gelenHastalar = ({ hastalar }: Depo, subeId: number, aralik: Aralik) =>
  hastalar.filter((h) => gelisSubesi(h) === subeId && !h.silindi && aralikta(h.tarih, aralik))

/**
 * A branch's figures of a period, all of which can be added up over branches. The clinic's targets and home page, the
 * follow-up unit and the management take them from here, so that they agree.
 */
export function subeRakamlari(depo: Depo, subeId: number, aralik: Aralik) {
  const { bas, bit } = aralik
  const donemde = (an: string | null | undefined) => aralikta(an, aralik)
  const kendi = hastaDepolari(depo)
  const hastalar = depo.hastalar.filter((h) => h.subeId === subeId && !h.silindi)
  const burada = subeninki(depo, subeId)
  const gelenler = gelenHastalar(depo, subeId, aralik)
  const silinenler = new Set(depo.hastalar.filter((h) => h.silindi).map((h) => h.id))
  const planlananlar = depo.planlar.filter((p) => burada(p) && !silinenler.has(p.hastaId) && donemde(p.tarih))

  const eskiMi = eskiHastalar(depo, aralik)
  const { odemeler, blokedeler, ciro, harici, kesinti, blokede, gider } = kasa(depo, subeId, bas, bit)
  const eskiler = odemeler.filter(eskiMi)
  const ciroMiktar = kurusa(ciro + harici)
  const eskiAnlasmaCiro = paraTopla(eskiler, (o) => o.miktar)
  const eskiCiroKesinti = paraTopla(eskiler, (o) => o.kesintiMiktar)
  const eskiCiroBlokede = paraTopla(blokedeler.filter(eskiMi), odenenTutar)

  const borclar = hastalar
    .map(({ id }) => ({ eski: eskiMi({ hastaId: id }), ...hastaBorcu(kendi(id), id) }))
    .filter((b) => b.kalan > 0)
  const ortoBorc = kurusa(topla(borclar, (b) => tipBorcu(b, 3)))

  const {
    iceriGiren,
    anlasma,
    rom,
    ciro: ciroHedef,
  } = depo.subeHedefleri.find((h) => h.subeId === subeId) ?? hedef(subeId, 0, 0, 0, 0)
  const pay = ayPayi(bas, bit)
  const beklenen = (aylik: number) => Math.round(aylik * pay)
  return {
    ...anlasmalar(depo, subeId, aralik),
    iceriGirenHasta: new Set([...gelenler.map((h) => h.id), ...planlananlar.map((p) => p.hastaId)]).size,
    muayeneEdilenHasta: gelenler.filter((h) => h.muayeneDoktorId).length,

    ciroMiktar,
    ciroKesinti: kesinti,
    ciroBlokede: blokede,
    ciroBlokedeAdet: blokedeler.length,
    // Whatever no earlier agreement brought in is the period's own.
    yeniAnlasilanCiroMiktar: kurusa(ciroMiktar - eskiAnlasmaCiro),
    yeniCiroKesinti: kurusa(kesinti - eskiCiroKesinti),
    yeniCiroBlokede: kurusa(blokede - eskiCiroBlokede),
    eskiAnlasmaCiro,
    eskiCiroKesinti,
    eskiCiroBlokede,
    giderMiktar: gider,
    kar: kurusa(ciroMiktar - gider),

    subeHastaToplamBorc: kurusa(paraTopla(borclar, (b) => b.kalan) - ortoBorc),
    subeHastaToplamBorcOrto: ortoBorc,
    eskiAktifBorc: paraTopla(
      borclar.filter((b) => b.eski),
      (b) => b.kalan,
    ),
    /** All that the debtors ever agreed to. */
    borclularinTedavisi: paraTopla(borclar, (b) => b.toplamBorc),
    takilanImplantAdet: depo.implantEslesmeler.filter((e) => burada(e) && takiliMi(e) && donemde(e.tarih)).length,

    beklenenIceriGiren: beklenen(iceriGiren),
    beklenenAnlasmaHedef: beklenen(anlasma),
    beklenenCiroHedef: beklenen(ciroHedef),
    beklenenAnlasmaOranli: beklenen(ciroHedef - rom),
    beklenenRomTahsilat: beklenen(rom),
  }
}
export type SubeRakamlari = ReturnType<typeof subeRakamlari>

const bol = (pay: number, payda: number) => (payda > 0 ? pay / payda : null)
export const yuzde = (pay: number, payda: number) => (payda > 0 ? (pay / payda) * 100 : null)

/** How far the targets were reached: 1 is all of it. */
export const hedefOranlari = (r: SubeRakamlari) => ({
  iceriGirenOran: bol(r.iceriGirenMiktar, r.beklenenIceriGiren),
  beklenenAnlasmaOran: bol(r.anlasmaMiktar, r.beklenenAnlasmaHedef),
  ciroOran: bol(r.ciroMiktar, r.beklenenCiroHedef),
  romCiroOran: bol(r.eskiAnlasmaCiro, r.beklenenRomTahsilat),
  /** In percent, unlike its neighbours. */
  beklenenAnlasmaCiroOran: yuzde(r.yeniAnlasilanCiroMiktar, r.beklenenAnlasmaOranli),
})
/** The rates that need no target; in percent but for the debt's. */
export const subeOranlari = (r: SubeRakamlari) => ({
  anlasmaOran: yuzde(r.anlasmaMiktar, r.iceriGirenMiktar),
  eskiTahsilatOran: yuzde(r.eskiAnlasmaCiro, r.eskiAktifBorc),
  yeniTahsilatOran: yuzde(r.yeniAnlasilanCiroMiktar, r.anlasmaMiktar),
  aktifBorcOran: bol(r.subeHastaToplamBorc + r.subeHastaToplamBorcOrto, r.borclularinTedavisi),
})
