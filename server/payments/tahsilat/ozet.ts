/*
 * Adds up the patients of a month's account into the totals, chips and debtor lists of the
 * collection screens. Everything starts from an AyHesabi that the caller has prepared. Two marks
 * on a patient decide where the money counts: kayit, the entry in the month's list, and rom, which
 * the collection figures go by. ayOzeti makes the totals, and ayinListesi takes over some of them.
 * The CHIPLER selections have to pick patients by the same marks, or the rows behind a figure no
 * longer add up to it.
 */
import { paraTopla } from '../../../src/shared/liste/liste'
import type {
  ChipHasta,
  SubeTahsilatDurumu,
  TahsilatChip,
  TahsilatListesi,
  TahsilatOzet,
} from '../../../src/payments/tahsilat/types'
import { kullaniciAdi } from '../../kimlik'
import type { Depo } from '../../store'
import { bul } from '../../tablo'
import { hicListeYok, subePlaniAcik } from '../taksitKaydi'
import {
  ayinda,
  borcluHasta,
  hekimAdetleri,
  kimlik,
  listeDisi,
  planKalanlari,
  type AyHastasi,
  type AyHesabi,
} from './ayHesabi'
import { gidenler } from './takvimSatiri'

/**
 * A patient outside the list has no kayit and so adds 0 to the opening debt; hedefi below does the
 * same for the target.
 */
const ayBasiBorcu = (h: AyHastasi) => h.kayit?.borc ?? 0
const hedefi = (h: AyHastasi) => h.kayit?.hedef ?? 0

/** The month in figures. */
export function ayOzeti({ donem, liste, hastalar }: AyHesabi): Required<TahsilatOzet> {
  const listede = hastalar.filter((h) => h.kayit)
  const orto = listede.filter((h) => h.orto)
  const rom = hastalar.filter((h) => h.rom)
  const donenler = rom.filter((h) => h.donen)
  // One result per patient holds both this month's open plan and the later one, so the two plan
  // sums come from the same calculation.
  const planlar = rom.map((h) => planKalanlari(h, donem))
  // The day on which money left decides, not the date its instalment has now. 5.000 moved from 15
  // to 20 June goes into aylikErtelenenOut; moved to 2 July it goes into aylikFailOut.
  const giden = rom.flatMap((h) => h.taksitler.flatMap(gidenler)).filter((g) => ayinda(donem, g.gun))
  return {
    kalanBorcToplam: paraTopla(listede, (h) => h.kalanBorc),
    kalanBorcOrtoHaric: paraTopla(rom, (h) => h.kalanBorc),
    aylikBekleyenPlan: paraTopla(planlar, (p) => p.buAyPlanliKalan),
    aylikSonrakiPlan: paraTopla(planlar, (p) => p.sonrakiPlanliKalan),
    aylikOdenenToplam: paraTopla(rom, (h) => h.alinan),
    aylikBlokede: paraTopla(rom, (h) => h.blokede),
    aylikErtelenenOut: paraTopla(giden, (g) => g.ayni),
    aylikFailOut: paraTopla(giden, (g) => g.sonraki),
    hastaAdet: listede.length,
    buAyHastaAdet: listede.filter((h) => h.taksitler.some((s) => ayinda(donem, s.tarih))).length,
    ayBasiAktifBorc: paraTopla(listede, ayBasiBorcu),
    ayBasiOrtoBorc: paraTopla(orto, ayBasiBorcu),
    subeAktifBorc: paraTopla(hastalar, (h) => h.kalanBorc),
    subeAktifBorcOrto: paraTopla(
      hastalar.filter((h) => h.orto),
      (h) => h.kalanBorc,
    ),
    romHedefToplam: paraTopla(rom, hedefi),
    romHedefOnayli: liste?.hedefTarih ? 1 : 0,
    kesinDonenAdet: donenler.length,
    kesinDonenAyBasiBorc: paraTopla(donenler, ayBasiBorcu),
    kesinDonenHedef: paraTopla(donenler, hedefi),
    kesinDonenTahsilat: paraTopla(donenler, (h) => h.alinan),
  }
}

/** Which patients stand behind a figure, and with what part of it. */
const CHIPLER: Record<TahsilatChip, (hesap: AyHesabi) => [AyHastasi, miktar: number, blokede?: number][]> = {
  AYBASI: ({ hastalar }) => hastalar.filter((h) => h.rom).map((h) => [h, ayBasiBorcu(h)]),
  AKTIF: ({ hastalar }) => hastalar.filter((h) => !h.orto).map((h) => [h, h.kalanBorc]),
  // Needs no filter: whoever has no target gives 0 here, and chipHastalari drops such rows.
  ROMHEDEF: ({ hastalar }) => hastalar.map((h) => [h, hedefi(h)]),
  // The third element is given just for collected money; where it is missing, chipHastalari takes
  // it as 0.
  ROMTAHSILAT: ({ hastalar }) => hastalar.filter((h) => h.rom).map((h) => [h, h.alinan, h.blokede]),
  KESINDONEN: ({ hastalar }) => hastalar.filter((h) => h.rom && h.donen).map((h) => [h, ayBasiBorcu(h)]),
  YENIBORC: (hesap) => listeDisi(hesap).map((h) => [h, h.kalanBorc]),
  YENITAHSILAT: (hesap) => listeDisi(hesap).map((h) => [h, h.alinan, h.blokede]),
}
/**
 * Looks at own keys, so an inherited name such as toString does not pass as a chip.
 */
export const chipMi = (tip: string): tip is TahsilatChip => Object.hasOwn(CHIPLER, tip)

/**
 * A row stays if either amount is above zero: 0 collected with 200 blocked is shown, 0 with
 * nothing blocked is not. Largest amount first.
 */
export const chipHastalari = (hesap: AyHesabi, tip: TahsilatChip): ChipHasta[] =>
  CHIPLER[tip](hesap)
    .filter(([, miktar, blokede = 0]) => miktar > 0 || blokede > 0)
    .map(([{ hasta, planOnayTarih }, miktar, blokede = 0]) => ({
      ...kimlik(hasta),
      miktar,
      blokede,
      sonPlanOnayTarih: planOnayTarih,
      createDate: hasta.tarih,
    }))
    .sort((a, b) => b.miktar - a.miktar)

/** What the branch's locks and its target say, beside the figures. */
export function subeDurumu(depo: Depo, { donem, liste }: AyHesabi): Omit<SubeTahsilatDurumu, 'romHedefToplam'> {
  // The period's branch must exist in the store, or reading its settings throws.
  const { ayarlar } = bul(depo.subeler, donem.subeId)!
  return {
    editUnlocked: subePlaniAcik(depo, donem.subeId) ? 1 : 0,
    romHedefOnayli: liste?.hedefTarih ? 1 : 0,
    romHedefTarih: liste?.hedefTarih ?? null,
    romHedefByAd: kullaniciAdi(depo, liste?.hedefOnaylayanId ?? null) || null,
    bitimPlanAktif: ayarlar.hekim_bitim_beyani === 'on' ? 1 : 0,
    bitimGirisAcik: depo.bitimKilitliSubeIdler.includes(donem.subeId) ? 0 : 1,
  }
}

/**
 * The month's list, or the debtors outside it. Money of those who have paid off their debt since counts as collected
 * though they are no debtors any more.
 */
export function ayinListesi(depo: Depo, hesap: AyHesabi, tumu: AyHesabi, yeni: boolean): TahsilatListesi {
  const { donem, liste } = hesap
  const ozet = ayOzeti(hesap)
  // Unlike the rows shown for yeni, this keeps patients whose debt is down to 0, so their payments
  // still reach buAyOdenen and buAyBlokede.
  const disarida = listeDisi(hesap)
  // Takes the account as a parameter because it runs twice: on hesap for the rows, and on tumu for
  // the doctors' counts, which must not shrink when one doctor is chosen.
  const satirlari = (h: AyHesabi) =>
    yeni ? listeDisi(h).filter((d) => d.kalanBorc > 0) : h.hastalar.filter((d) => d.kayit)
  return {
    ...subeDurumu(depo, hesap),
    subeId: donem.subeId,
    subeAd: bul(depo.subeler, donem.subeId)!.ad,
    donemAy: donem.ay,
    donemYil: donem.yil,
    listeOlusturuldu: liste ? 1 : 0,
    hicListeYok: hicListeYok(depo, donem.subeId),
    snapshotKayitSayisi: liste?.hastalar.length ?? 0,
    ayBasiAktifBorc: ozet.ayBasiAktifBorc,
    romHedefToplam: ozet.romHedefToplam,
    buAyOdenen: yeni ? paraTopla(disarida, (h) => h.alinan) : ozet.aylikOdenenToplam,
    buAyBlokede: yeni ? paraTopla(disarida, (h) => h.blokede) : ozet.aylikBlokede,
    hastalar: satirlari(hesap).map((h) => borcluHasta(h, donem)),
    hekimListesi: hekimAdetleri(satirlari(tumu)),
  }
}
