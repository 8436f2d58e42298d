import { Hono } from 'hono'
import type { SubeOzet, SubeOzetSatir } from '../../src/management/types'
import { kurusa, paraTopla } from '../../src/payments/taksit'
import { bugun, gunFarki, tarihGoster, tarihOku } from '../../src/shared/tarih'
import { hedefAnlik } from '../clinic/hedef'
import { blokajdakiler, kasa } from '../clinic/kasa'
import { aralikOku, govdeOku, type Aralik, type Govde } from '../girdi'
import { reddet } from '../hata'
import type { Ortam } from '../kimlik'
import { borcTipi } from '../payments/borc'
import { ayHesabi } from '../payments/tahsilat/ayHesabi'
import { ayOzeti } from '../payments/tahsilat/ozet'
import type { Depo } from '../store'
import { donemKalemleri } from './anlasma'
import { grupSubeleri, istenenSubeler } from './yetki'

/** What can be added up over several branches; every rate follows from these. */
type Oranlar =
  | 'anlasmaOran'
  | 'eskiTahsilatOran'
  | 'romOran'
  | 'yeniTahsilatOran'
  | 'iceriGirenOran'
  | 'beklenenAnlasmaOran'
  | 'ciroOran'
  | 'aktifBorcOran'
  | 'romCiroOran'
  | 'beklenenAnlasmaCiroOran'
  | 'giderOran'
  | 'karMarji'
interface Toplanan extends Omit<SubeOzetSatir, Oranlar | 'subeId' | 'subeAd' | 'hedefVar'> {
  beklenenIceriGiren: number
  /** All that the debtors ever agreed to. */
  borclularinTedavisi: number
  romTahsilat: number
  ayBasiBorcu: number
}

/** The branches' plans of the period, by the kind of treatment. */
function anlasmalar(depo: Depo, subeId: number, aralik: Aralik) {
  const baslayanlar = new Set(depo.tedaviler.filter((t) => t.islemDurum !== 'A').map((t) => t.hastaId))
  const kalemler = donemKalemleri(depo, [subeId], aralik).map((k) => ({
    ...k,
    tip: borcTipi(depo, k.tedaviTurId),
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
  }
}

function subeToplami(depo: Depo, subeId: number, aralik: Aralik): Toplanan {
  const hedef = hedefAnlik(depo, subeId, aralik)
  const { ciro, harici, gider } = kasa(depo, subeId, aralik.bas, aralik.bit)
  const ciroMiktar = kurusa(ciro + harici)
  const blokaj = blokajdakiler(depo, subeId)
  const [yil, ay] = (aralik.bit < bugun() ? aralik.bit : bugun()).split('-').map(Number)
  const rom = ayOzeti(ayHesabi(depo, { subeId, yil, ay }))
  return {
    ...anlasmalar(depo, subeId, aralik),
    iceriGirenHasta: hedef.iceriGirenHasta!,
    muayeneEdilenHasta: hedef.muayeneEdilenHasta!,
    beklenenIceriGiren: hedef.beklenenIceriGiren!,
    beklenenAnlasmaHedef: hedef.beklenenAnlasmaHedef!,
    ciroMiktar,
    yeniAnlasilanCiroMiktar: hedef.yeniAnlasilanCiroMiktar!,
    eskiAnlasmaCiro: hedef.eskiAnlasmaCiroMiktar!,
    blokedeMiktar: blokaj.toplam,
    blokedeAdet: blokaj.odemeler.length,
    beklenenCiroHedef: hedef.beklenenCiroHedef!,
    beklenenAnlasmaOranli: hedef.beklenenAnlasmaOranli!,
    beklenenRomTahsilat: hedef.beklenenRomTahsilat!,
    giderMiktar: gider,
    kar: kurusa(ciroMiktar - gider),
    subeHastaToplamBorc: kurusa(hedef.subeHastaToplamBorc! - hedef.subeHastaToplamBorcOrto!),
    subeHastaToplamBorcOrto: hedef.subeHastaToplamBorcOrto!,
    eskiAktifBorc: hedef.eskiAktifBorc!,
    borclularinTedavisi: hedef.aktifBorcOran ? hedef.subeHastaToplamBorc! / hedef.aktifBorcOran : 0,
    romTahsilat: rom.aylikOdenenToplam,
    ayBasiBorcu: kurusa(rom.ayBasiAktifBorc - rom.ayBasiOrtoBorc),
    takilanImplantAdet: hedef.takilanImplantAdet!,
    implantBaglamaAdet: hedef.baglananImplantAdet!,
  }
}

const bol = (pay: number, payda: number) => (payda > 0 ? pay / payda : null)
export const yuzde = (pay: number, payda: number) => (payda > 0 ? (pay / payda) * 100 : null)

const hedefliMi = (t: Toplanan) => t.beklenenCiroHedef > 0
const hedefOranlari = (t: Toplanan) => ({
  iceriGirenOran: bol(t.iceriGirenMiktar, t.beklenenIceriGiren),
  beklenenAnlasmaOran: bol(t.anlasmaMiktar, t.beklenenAnlasmaHedef),
  ciroOran: bol(t.ciroMiktar, t.beklenenCiroHedef),
  romCiroOran: bol(t.eskiAnlasmaCiro, t.beklenenRomTahsilat),
  beklenenAnlasmaCiroOran: yuzde(t.yeniAnlasilanCiroMiktar, t.beklenenAnlasmaOranli),
})

function satirYap(t: Toplanan, subeAd: string, subeId?: number): SubeOzetSatir {
  const { beklenenIceriGiren, borclularinTedavisi, romTahsilat, ayBasiBorcu, ...tutarlar } = t
  return {
    subeId,
    subeAd,
    ...tutarlar,
    anlasmaOran: yuzde(t.anlasmaMiktar, t.iceriGirenMiktar),
    eskiTahsilatOran: yuzde(t.eskiAnlasmaCiro, t.eskiAktifBorc),
    yeniTahsilatOran: yuzde(t.yeniAnlasilanCiroMiktar, t.anlasmaMiktar),
    romOran: yuzde(romTahsilat, ayBasiBorcu),
    ...hedefOranlari(t),
    aktifBorcOran: bol(t.subeHastaToplamBorc + t.subeHastaToplamBorcOrto, borclularinTedavisi),
    hedefVar: hedefliMi(t),
    giderOran: yuzde(t.giderMiktar, t.ciroMiktar),
    karMarji: yuzde(t.kar, t.ciroMiktar),
  }
}

const birlestir = (subeler: readonly Toplanan[]) =>
  Object.fromEntries(
    (Object.keys(subeler[0]) as (keyof Toplanan)[]).map((ad) => [ad, paraTopla(subeler, (t) => t[ad])]),
  ) as unknown as Toplanan

/** The figures of several branches, each and together. Every management screen that shows them takes them from here. */
export function subeOzeti(depo: Depo, subeIdler: readonly number[], aralik: Aralik): SubeOzet {
  const subeler = depo.subeler.filter((s) => subeIdler.includes(s.id))
  const toplananlar = subeler.map((s) => subeToplami(depo, s.id, aralik))
  const hedefliler = toplananlar.filter(hedefliMi)
  const gunSayisi = gunFarki(aralik.bas, aralik.bit)! + 1
  const pazarGun = Math.floor((gunSayisi + ((tarihOku(aralik.bas)!.getDay() + 6) % 7)) / 7)
  return {
    satirlar: subeler.map((s, i) => satirYap(toplananlar[i], s.ad, s.id)),
    toplam: toplananlar.length
      ? {
          ...satirYap(birlestir(toplananlar), 'TOPLAM'),
          // What a branch without targets earned is no part of reaching the others'.
          ...(hedefliler.length && hedefOranlari(birlestir(hedefliler))),
        }
      : null,
    basTar: tarihGoster(aralik.bas),
    bitTar: tarihGoster(aralik.bit),
    farkGun: gunSayisi - pazarGun,
    pazarGun,
  }
}

/** The period of a request for figures, which must not end before it begins. */
export function ozetAraligi({ basTar, bitTar }: Govde): Aralik {
  const aralik = aralikOku(basTar, bitTar)
  return aralik.bas <= aralik.bit ? aralik : reddet(400, 'Başlangıç tarihi bitişten sonra olamaz.')
}

export function subeOzetRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.post('/api/v2/ceo/sube-ozet/list', async (c) => {
    const govde = await govdeOku(c)
    const subeler = govde.subeIds == null ? grupSubeleri(c, depo, govde.kategori) : istenenSubeler(c, depo, govde)
    return c.json(subeOzeti(depo, subeler, ozetAraligi(govde)))
  })
  return app
}
