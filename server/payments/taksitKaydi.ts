import {
  birlesecekSatir,
  odemeTipiAd,
  sonrakiAyMi,
  taksitlendirilecek,
  tasinacakTutar,
} from '../../src/payments/taksit/taksit'
import type { PlanlananOdeme } from '../../src/payments/types'
import { kurusa } from '../../src/shared/bicim'
import { topla } from '../../src/shared/liste/liste'
import { bugun, simdiMetni, type Gun } from '../../src/shared/tarih'
import type { HastaKaydi } from '../patient/tablolar'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { hastaKalani, odenenTutar } from './borc'
import { istenenTaksitler, kapaliMi } from './dagitim'
import type { PlanlananOdemeKaydi } from './tablolar'

/** A debtor as the month's list found the patient. */
export interface ListedekiHasta {
  hastaId: number
  borc: number
  orto: boolean
  /** The debt came from a plan that was approved then. */
  onayli: boolean
  /** The patient's part of the month's target, once a manager has fixed it; orthodontics have none. */
  hedef: number | null
}
/** A branch's month. */
export interface Donem {
  subeId: number
  yil: number
  ay: number
}
/** The debtors whose money a branch has promised to collect in a month, frozen when the list was made. */
export interface AylikListeKaydi extends Donem {
  hastalar: ListedekiHasta[]
  /** When the target was fixed, and by whom. */
  hedefTarih: string | null
  hedefOnaylayanId: number | null
}
/** An instalment with all that follows from the payments and postponements. */
export type GorunenTaksit = Omit<PlanlananOdeme, 'birlesenler'> &
  Pick<PlanlananOdemeKaydi, 'cevapBekliyor' | 'tasinmayan' | 'alanSubeId' | 'gelisGunu' | 'birlesenler'>
/** One change of an instalment line, for the audit. */
interface TaksitGecmisKaydi {
  id: number
  hastaId: number
  detayId: number
  alan: 'tarih' | 'miktar' | 'odemeTipi' | 'durum' | 'rollover' | 'create' | 'delete'
  eskiDeger: string | null
  yeniDeger: string | null
  aciklama: string
  /** Nobody, where the line followed the debt. */
  kullaniciId: number | null
  tarih: string
}

export function taksitTablolari() {
  return {
    /** By patient: money booked against the plan that pays for none of it. The rest of the debt was planned without it. */
    planDisiOdemeler: {} as Record<number, number>,
    /** By patient: the day on which approved treatments last went or became cheaper. */
    borcuAzalanGunler: {} as Record<number, Gun>,
    taksitGecmisi: [] as TaksitGecmisKaydi[],
    aylikListeler: [] as AylikListeKaydi[],
    /** Branches whose front office may work on the plans of the month's list. */
    planiAcikSubeIdler: [2, 3] as number[],
  }
}

/** What a patient's agreed lines ask for now. */
function istenenPlan(depo: Depo, hastaId: number) {
  const satirlar = depo.planlananOdemeler.filter((s) => s.hastaId === hastaId)
  const alinanlar = new Map<number, number>()
  for (const o of depo.odemeler)
    if (o.hastaId === hastaId && o.odemePlaniDetayId !== null)
      alinanlar.set(o.odemePlaniDetayId, kurusa((alinanlar.get(o.odemePlaniDetayId) ?? 0) + odenenTutar(o)))
  const planDisi = depo.planDisiOdemeler[hastaId] ?? 0
  return istenenTaksitler(satirlar, { alinanlar, planDisi, borc: hastaKalani(depo, hastaId) })
}
/** A patient's instalments by due day, as every screen counts them. */
export const hastaTaksitleri = (depo: Depo, hastaId: number): GorunenTaksit[] =>
  istenenPlan(depo, hastaId).taksitler.map(({ satir, miktar, odenenMiktar, kalan, gercekDurum }) => {
    const { hastaId, ...alanlar } = satir
    const eklenen = topla(satir.birlesenler, (b) => b.netMiktar)
    return {
      odenenMiktar,
      kalan,
      ...alanlar,
      miktar,
      gercekDurum,
      // What was merged in explains the amount, also after the line was edited.
      orijinalMiktar: eklenen > 0 && miktar > eklenen ? kurusa(miktar - eklenen) : satir.orijinalMiktar,
    }
  })

/** A line as the screens read it: whose books it is in, and how its money got there, is the server's to know. */
export const taksitYaniti = ({ alanSubeId, tasinmayan, gelisGunu, birlesenler, ...satir }: GorunenTaksit) => ({
  ...satir,
  birlesenler: birlesenler.map(({ gelisGunu, ...birlesen }) => birlesen),
})

/**
 * What a patient has paid, agreed to, had done and thought of it stays with that branch, wherever the patient goes, and
 * so do the instalments that are settled. What is still owed goes along.
 */
export function tahsilatiBirak(depo: Depo, hasta: HastaKaydi) {
  const { id, subeId } = hasta
  hasta.kayitSubeId ??= subeId
  const kapananlar = new Set(hastaTaksitleri(depo, id).map((s) => (kapaliMi(s) ? s.id : 0)))
  const taksitler = depo.planlananOdemeler.filter((s) => kapananlar.has(s.id))
  const yapilanlar = [depo.planlar, depo.tedaviler, depo.islemler, depo.implantEslesmeler, depo.hastaGorusleri]
  for (const tablo of [depo.odemeler, depo.odemeHariciler, taksitler, ...yapilanlar])
    for (const kayit of tablo) if (kayit.hastaId === id) kayit.alanSubeId ??= subeId
}

/** The part of the patient's debt that no open line covers. */
export const planlanacakBorc = (depo: Depo, hastaId: number) =>
  taksitlendirilecek(hastaKalani(depo, hastaId), hastaTaksitleri(depo, hastaId))

export const ayListesi = (depo: Depo, { subeId, yil, ay }: Donem) =>
  depo.aylikListeler.find((l) => l.subeId === subeId && l.yil === yil && l.ay === ay)
export const hicListeYok = (depo: Depo, subeId: number) => !depo.aylikListeler.some((l) => l.subeId === subeId)
export function buAy(subeId: number): Donem {
  const [yil, ay] = bugun().split('-').map(Number)
  return { subeId, yil, ay }
}
export const buAyinListesi = (depo: Depo, subeId: number) => ayListesi(depo, buAy(subeId))

export const planKilidiVar = (depo: Depo, subeId: number) => bul(depo.subeler, subeId)?.ayarlar.tahsilat_kilit === 'on'
export const subePlaniAcik = (depo: Depo, subeId: number) =>
  !planKilidiVar(depo, subeId) || depo.planiAcikSubeIdler.includes(subeId)

/** Patients outside the month's list are free; for those on it the branch manager opens and closes the plans. */
export const planAcik = (depo: Depo, hasta: Pick<HastaKaydi, 'id' | 'subeId'>): boolean =>
  subePlaniAcik(depo, hasta.subeId) || !buAyinListesi(depo, hasta.subeId)?.hastalar.some((h) => h.hastaId === hasta.id)

export function gecmisYaz(
  depo: Depo,
  satir: PlanlananOdemeKaydi,
  kullaniciId: number | null,
  alan: TaksitGecmisKaydi['alan'],
  eski: unknown,
  yeni: unknown,
  aciklama = '',
) {
  const yaz = (deger: unknown) => (deger == null ? null : alan === 'odemeTipi' ? odemeTipiAd(deger) : String(deger))
  depo.taksitGecmisi.push({
    id: depo.yeniId(),
    hastaId: satir.hastaId,
    detayId: satir.id,
    alan,
    eskiDeger: yaz(eski),
    yeniDeger: yaz(yeni),
    aciklama,
    kullaniciId,
    tarih: simdiMetni(),
  })
}

export const yeniTaksit = (
  depo: Depo,
  alanlar: Pick<PlanlananOdemeKaydi, 'hastaId' | 'tarih' | 'miktar'> & Partial<PlanlananOdemeKaydi>,
): PlanlananOdemeKaydi => {
  const satir: PlanlananOdemeKaydi = {
    id: depo.yeniId(),
    orijinalTarih: alanlar.tarih,
    orijinalMiktar: null,
    ertelenenAyni: 0,
    ertelenenSonraki: 0,
    aciklama: '',
    odemeTipi: 1,
    gercekDurum: 1,
    oncekiDetayId: null,
    rolloverSayisi: 0,
    birlesenler: [],
    ayBasiBaseTarih: null,
    olusturmaTipi: 'MANUEL',
    cevapBekliyor: 0,
    tasinmayan: 0,
    ...alanlar,
  }
  depo.planlananOdemeler.push(satir)
  return satir
}

/**
 * Whoever changes a plan agrees to it as the screens show it: what the debt no longer reaches isn't agreed any more, and
 * money that pays for no line stays out of the plan. What the debt had taken off before is no work of theirs.
 */
export function gorunenPlandaAnlas(depo: Depo, hastaId: number) {
  const { taksitler, artan } = istenenPlan(depo, hastaId)
  const istenen = new Map(taksitler.map(({ satir, miktar }) => [satir, miktar]))
  depo.planDisiOdemeler[hastaId] = artan
  for (const satir of depo.planlananOdemeler.filter((s) => s.hastaId === hastaId)) {
    const miktar = istenen.get(satir)
    if (miktar === satir.miktar) continue
    gecmisYaz(depo, satir, null, miktar ? 'miktar' : 'delete', satir.miktar, miktar, 'Borç azaldı')
    if (miktar) satir.miktar = miktar
    else taksitleriSil(depo, [satir])
  }
}

/**
 * Before treatments go or become cheaper: the plan is agreed as it is shown. What comes back the same day was a slip, and
 * finds it so.
 */
export function borcAzalacak(depo: Depo, hastaId: number) {
  if (depo.borcuAzalanGunler[hastaId] !== bugun()) gorunenPlandaAnlas(depo, hastaId)
  depo.borcuAzalanGunler[hastaId] = bugun()
}

export function taksitleriSil(depo: Depo, satirlar: readonly PlanlananOdemeKaydi[]) {
  const silinen = new Set(satirlar.map((s) => s.id))
  depo.planlananOdemeler = depo.planlananOdemeler.filter((s) => !silinen.has(s.id))
  for (const s of depo.planlananOdemeler) if (silinen.has(s.oncekiDetayId ?? 0)) s.oncekiDetayId = null
}

/**
 * Carries what is left of a line to another day: into the open line that already stands there, else as a new line.
 * The old one keeps its amount, made up of what was paid and what was postponed; a later month makes it a failed one.
 * Answers the line that received the amount; a new line goes by the old one's id, so that another id means a merge.
 * Handed over by a manager (`devret`), the amount always gets a line of its own, and an unpaid line counts no more.
 */
export function ertele(
  depo: Depo,
  satir: PlanlananOdemeKaydi,
  yeniGun: Gun,
  neden: string,
  kullaniciId: number,
  devret = false,
): { id: number; miktar: number } {
  gorunenPlandaAnlas(depo, satir.hastaId)
  gecmisYaz(depo, satir, kullaniciId, devret ? 'rollover' : 'tarih', satir.tarih, yeniGun, neden)
  const satirlar = hastaTaksitleri(depo, satir.hastaId)
  const gorunen = satirlar.find((s) => s.id === satir.id)!
  const tutar = tasinacakTutar(gorunen)
  const hedefId = devret ? undefined : birlesecekSatir(satir.id, yeniGun, satirlar)?.id
  const hedef = bul(depo.planlananOdemeler, hedefId)
  const orijinalTarih = satir.orijinalTarih ?? satir.tarih
  const rolloverSayisi = satir.rolloverSayisi + 1

  const alan = sonrakiAyMi(satir.tarih, yeniGun) ? 'ertelenenSonraki' : 'ertelenenAyni'
  satir[alan] = kurusa(satir[alan] + tutar)
  satir.gercekDurum = devret && gorunen.odenenMiktar <= 0 ? 5 : 1
  if (hedef) {
    hedef.miktar = kurusa(hedef.miktar + tutar)
    hedef.birlesenler.push({ id: satir.id, orijinalTarih, netMiktar: tutar, rolloverSayisi, gelisGunu: yeniGun })
    return { id: hedef.id, miktar: hedef.miktar }
  }
  yeniTaksit(depo, {
    hastaId: satir.hastaId,
    tarih: yeniGun,
    gelisGunu: yeniGun,
    orijinalTarih,
    miktar: tutar,
    aciklama: satir.aciklama,
    odemeTipi: satir.odemeTipi,
    oncekiDetayId: satir.id,
    rolloverSayisi,
    olusturmaTipi: 'ROLLOVER',
  })
  return { id: satir.id, miktar: tutar }
}
