import { birlesecekSatir, sonrakiAyMi, taksitlendirilecek, tasinacakTutar } from '../../src/payments/taksit'
import type { PlanlananOdeme } from '../../src/payments/types'
import { topla } from '../../src/shared/liste'
import { bugun, simdiMetni, type Gun } from '../../src/shared/tarih'
import type { HastaKaydi } from '../patient/tablolar'
import type { Depo } from '../store'
import { hastaBorcu, odenenTutar, satirDurumu, satirKalan } from './borc'
import type { PlanlananOdemeKaydi } from './tablolar'

/** The patients whose instalments a branch has promised to collect in a month. */
interface AylikListeKaydi {
  subeId: number
  yil: number
  ay: number
  hastaIdler: number[]
}
/** One change of an instalment line, for the audit. */
interface TaksitGecmisKaydi {
  id: number
  hastaId: number
  detayId: number
  alan: 'tarih' | 'miktar' | 'odemeTipi' | 'durum' | 'rollover' | 'create' | 'delete'
  eskiDeger: string | null
  yeniDeger: string | null
  aciklama: string
  kullaniciId: number
  tarih: string
}

export function taksitTablolari() {
  return {
    /** Deleted lines are kept apart: nothing that counts or lists lines has to pass them over. */
    silinenTaksitler: [] as PlanlananOdemeKaydi[],
    taksitGecmisi: [] as TaksitGecmisKaydi[],
    aylikListeler: [] as AylikListeKaydi[],
    /** Branches whose front office may work on the plans of the month's list. */
    planiAcikSubeIdler: [2, 3] as number[],
  }
}

/** A patient's lines by due day, with all that follows from the payments booked against them. */
export function hastaTaksitleri(depo: Depo, hastaId: number): PlanlananOdeme[] {
  const odenenler = new Map<number | null, number>()
  for (const o of depo.odemeler)
    if (o.hastaId === hastaId)
      odenenler.set(o.odemePlaniDetayId, (odenenler.get(o.odemePlaniDetayId) ?? 0) + odenenTutar(o))
  return depo.planlananOdemeler
    .filter((s) => s.hastaId === hastaId)
    .sort((a, b) => a.tarih.localeCompare(b.tarih) || a.id - b.id)
    .map((satir) => {
      const { hastaId: _, ...alanlar } = satir
      const odenenMiktar = odenenler.get(satir.id) ?? 0
      const eklenen = topla(satir.birlesenler, (b) => b.netMiktar)
      return {
        ...alanlar,
        // What was merged in explains the amount, also after the line was edited.
        orijinalMiktar: eklenen > 0 && satir.miktar > eklenen ? satir.miktar - eklenen : satir.orijinalMiktar,
        odenenMiktar,
        kalan: satirKalan(satir, odenenMiktar),
        gercekDurum: satirDurumu(satir, odenenMiktar),
      }
    })
}

/** The part of the patient's debt that no open line covers. */
export const planlanacakBorc = (depo: Depo, hastaId: number) =>
  taksitlendirilecek(hastaBorcu(depo, hastaId).kalan, hastaTaksitleri(depo, hastaId))

/** Patients outside the month's list are free; for those on it the branch manager opens and closes the plans. */
export function planAcik(depo: Depo, hasta: Pick<HastaKaydi, 'id' | 'subeId'>): boolean {
  const kilitli = depo.subeler.find((s) => s.id === hasta.subeId)?.ayarlar.tahsilat_kilit === 'on'
  if (!kilitli || depo.planiAcikSubeIdler.includes(hasta.subeId)) return true
  const [yil, ay] = bugun().split('-').map(Number)
  const liste = depo.aylikListeler.find((l) => l.subeId === hasta.subeId && l.yil === yil && l.ay === ay)
  return !liste?.hastaIdler.includes(hasta.id)
}

export function gecmisYaz(
  depo: Depo,
  satir: PlanlananOdemeKaydi,
  kullaniciId: number,
  alan: TaksitGecmisKaydi['alan'],
  eski: unknown,
  yeni: unknown,
  aciklama = '',
) {
  depo.taksitGecmisi.push({
    id: depo.yeniId(),
    hastaId: satir.hastaId,
    detayId: satir.id,
    alan,
    eskiDeger: eski == null ? null : String(eski),
    yeniDeger: yeni == null ? null : String(yeni),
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
    ...alanlar,
  }
  depo.planlananOdemeler.push(satir)
  return satir
}

/** Nothing is left of a line whose amount was pushed into a later month: it counts as failed from then on. */
export const kapanisDurumu = (satir: PlanlananOdemeKaydi, odenen: number) =>
  satir.ertelenenSonraki > 0 && satirKalan(satir, odenen) <= 0.5 ? 2 : 1

/**
 * Carries what is left of a line to another day: into the open line that already stands there, else as a new line.
 * The old one keeps its amount, made up of what was paid and what was postponed; a later month makes it a failed one.
 * Answers the line that received the amount; a new line goes by the old one's id, so that another id means a merge.
 */
export function ertele(
  depo: Depo,
  satir: PlanlananOdemeKaydi,
  yeniGun: Gun,
  neden: string,
  kullaniciId: number,
): { id: number; miktar: number } {
  gecmisYaz(depo, satir, kullaniciId, 'tarih', satir.tarih, yeniGun, neden)
  const satirlar = hastaTaksitleri(depo, satir.hastaId)
  const gorunen = satirlar.find((s) => s.id === satir.id)!
  const tutar = tasinacakTutar(gorunen)
  const hedefId = birlesecekSatir(satir.id, yeniGun, satirlar)?.id
  const hedef = depo.planlananOdemeler.find((s) => s.id === hedefId)
  const orijinalTarih = satir.orijinalTarih ?? satir.tarih
  const rolloverSayisi = satir.rolloverSayisi + 1

  satir[sonrakiAyMi(satir.tarih, yeniGun) ? 'ertelenenSonraki' : 'ertelenenAyni'] += tutar
  satir.gercekDurum = kapanisDurumu(satir, gorunen.odenenMiktar)
  if (hedef) {
    hedef.miktar += tutar
    hedef.birlesenler.push({ id: satir.id, orijinalTarih, netMiktar: tutar, rolloverSayisi })
    return { id: hedef.id, miktar: hedef.miktar }
  }
  yeniTaksit(depo, {
    hastaId: satir.hastaId,
    tarih: yeniGun,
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
