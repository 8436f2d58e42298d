/*
 * Turns the totals of the branches into two cards, one for agreements and one for collections,
 * ready to be drawn. Each card function lays out all its lines, whether filled or not, and
 * ozetKartlari then drops those with amount 0 and counts them. An amount of 0 therefore means
 * "don't show", which separators use as well. Targets go through a function made in ozetKartlari,
 * since it needs the single branches and not just the totals.
 */
import { sayi } from '../../../shared/bicim'
import { topla } from '../../../shared/liste/liste'
import type { Ton } from '../../../shared/renk'
import type { SubeOzet, SubeOzetSatir } from '../../types'
import type { Esikler } from '../derece'

interface OzetOrani {
  ad: string
  deger: number | null | undefined
  /**
   * High bound first, both inclusive, as derecesi expects them.
   */
  esikler: Esikler
  ipucu: string
}
interface OzetKalemi {
  /** A plain line unless told otherwise. A title and a separator only lead to the lines below them. */
  tur?: 'baslik' | 'ana' | 'alt' | 'ayrac'
  ad: string
  tutar: number
  ipucu?: string
  ton?: Ton
  /** What the title's amount is made of. */
  paylar?: OzetPayi[]
  /**
   * Marks a line that is subtracted. The amount itself keeps its sign.
   */
  eksi?: true
  bekliyor?: true
  /** What the branches behind a target have reached, where it is not the target of all. */
  gerceklesen?: number
}
/**
 * One part of a whole, for a title's bar or the breakdown of a card.
 */
interface OzetPayi {
  ad: string
  ton: Ton
  tutar: number
  /** In percent. */
  pay: number
}
export interface OzetKarti {
  ad: string
  ton: Ton
  oranlar: OzetOrani[]
  kalemler: OzetKalemi[]
  kirilim: OzetPayi[]
  hedefler: OzetKalemi[]
}
/** The target of some branches only: what the others reached is no part of it. */
type Hedef = (ad: string, hedef: keyof SubeOzetSatir, gerceklesen: keyof SubeOzetSatir) => OzetKalemi

/**
 * No parts for a total of 0 or less, which avoids dividing by zero and shares with the wrong sign.
 * Of a total of 200, a part of 50 gets 25. The shares reach 100 only if the parts add up to the
 * total.
 */
const paylar = (toplam: number, parcalar: readonly [ad: string, ton: Ton, tutar: unknown][]): OzetPayi[] =>
  toplam > 0
    ? parcalar.map(([ad, ton, tutar]) => ({ ad, ton, tutar: sayi(tutar), pay: (sayi(tutar) / toplam) * 100 }))
    : []
/**
 * The extras come last, so they can set the kind or the colour of the line.
 */
const kalem = (ad: string, tutar: unknown, ek: Partial<OzetKalemi> = {}): OzetKalemi => ({
  ad,
  tutar: sayi(tutar),
  ...ek,
})
/**
 * A negative total shows as 0, and so its title drops out with the empty lines. The parts are
 * worked out from the unclamped total and are empty then too.
 */
const basligi = (ad: string, tutar: unknown, ipucu: string, parcalar: [string, Ton, unknown][]) =>
  kalem(ad, Math.max(0, sayi(tutar)), { tur: 'baslik', ipucu, paylar: paylar(sayi(tutar), parcalar) })
/** Stands when one of the amounts below it does. */
const ayrac = (ad: string, ...tutarlar: unknown[]) => kalem(ad, tutarlar.some(sayi) ? 1 : 0, { tur: 'ayrac' })

function anlasmaKarti(t: Partial<SubeOzetSatir>, hedef: Hedef): OzetKarti {
  // Summed from the same three amounts that the breakdown divides, so its shares add up to 100.
  // The agreement amount wouldn't do as a base, because orthodontics is no part of it.
  const onaylanan = sayi(t.onayTedaviMiktar) + sayi(t.onayImplantMiktar) + sayi(t.onayOrtoMiktar)
  return {
    ad: 'Anlaşma',
    ton: 'info',
    oranlar: [{ ad: 'Kabul oranı', deger: t.anlasmaOran, esikler: [60, 40], ipucu: 'Anlaşma / içeri giren tedavi' }],
    kalemler: [
      basligi('İçeri giren tedavi', t.iceriGirenMiktar, 'Anlaşma + kesinleşmemiş', [
        ['Anlaşma', 'info', t.anlasmaMiktar],
        ['Kesinleşmemiş', 'neutral', t.kesinlesmemisMiktar],
      ]),
      kalem('Anlaşma', t.anlasmaMiktar, { tur: 'ana', ton: 'info' }),
      kalem('Gri miktar', t.tedaviBaslmayanHastaTedaviMiktar, {
        tur: 'alt',
        eksi: true,
        ipucu: 'Tedaviye başlamamış hastaların tutarı',
      }),
      kalem('Net anlaşma', t.netAnlasma, { tur: 'alt', ipucu: 'Anlaşma − gri miktar' }),
      kalem('Kesinleşmemiş', t.kesinlesmemisMiktar, { tur: 'ana', ton: 'neutral' }),
      ayrac('CRM sorumlulu hastaların payı', t.dijitalOnaylananPlanMiktar, t.dijitalKesinlesmemisPlanMiktar),
      kalem('Anlaşma', t.dijitalOnaylananPlanMiktar),
      kalem('Kesinleşmemiş', t.dijitalKesinlesmemisPlanMiktar),
      ayrac('Anlaşma dışı', t.anlasmaMiktarOrto),
      kalem('Ortodonti', t.anlasmaMiktarOrto, { ipucu: 'Anlaşma tutarına dahil değildir' }),
    ],
    kirilim: paylar(onaylanan, [
      ['Tedavi', 'info', t.onayTedaviMiktar],
      ['İmplant', 'primary', t.onayImplantMiktar],
      ['Ortodonti', 'accent', t.onayOrtoMiktar],
    ]),
    hedefler: [hedef('Beklenen anlaşma', 'beklenenAnlasmaHedef', 'anlasmaMiktar')],
  }
}
function tahsilatKarti(t: Partial<SubeOzetSatir>, hedef: Hedef): OzetKarti {
  return {
    ad: 'Tahsilat',
    ton: 'primary',
    oranlar: [
      { ad: 'Yeni tahsilat', deger: t.yeniTahsilatOran, esikler: [40, 30], ipucu: 'Anlaşma cirosu / anlaşma' },
      { ad: 'Eski tahsilat', deger: t.eskiTahsilatOran, esikler: [40, 30], ipucu: 'Eski ciro / eski aktif borç' },
    ],
    kalemler: [
      basligi('Toplam ciro', t.ciroMiktar, 'Anlaşma cirosu + eski ciro', [
        ['Anlaşma cirosu', 'primary', t.yeniAnlasilanCiroMiktar],
        ['Eski ciro', 'accent', t.eskiAnlasmaCiro],
      ]),
      kalem('Anlaşma cirosu', t.yeniAnlasilanCiroMiktar, {
        tur: 'ana',
        ton: 'primary',
        ipucu: 'Bu dönem anlaşılanlardan yapılan tahsilat',
      }),
      kalem('Eski ciro', t.eskiAnlasmaCiro, {
        tur: 'ana',
        ton: 'accent',
        ipucu: 'Önceki dönem anlaşmalarından tahsilat',
      }),
      kalem('Eski aktif borç', t.eskiAktifBorc, { tur: 'alt', ipucu: 'Eski tahsilat oranının paydası' }),
      ayrac('Ciroya dahil değil', t.blokedeMiktar),
      kalem('Blokede bekleyen', t.blokedeMiktar, {
        bekliyor: true,
        ipucu: "iyzico'da bekleyen — hesaba geçtiği gün ciroya girer",
      }),
    ],
    kirilim: [],
    hedefler: [
      hedef('Beklenen ciro', 'beklenenCiroHedef', 'ciroMiktar'),
      hedef('Beklenen anlaşma cirosu', 'beklenenAnlasmaOranli', 'yeniAnlasilanCiroMiktar'),
      hedef('Beklenen eski ciro', 'beklenenRomTahsilat', 'eskiAnlasmaCiro'),
    ],
  }
}

/** The two cards without their empty lines, and how many of those there were. */
export function ozetKartlari(veri: Partial<Pick<SubeOzet, 'satirlar' | 'toplam'>> | null) {
  // Without data both cards are still built, from an empty row, so the code below needs no case of
  // its own for it.
  const toplam: Partial<SubeOzetSatir> = veri?.toplam ?? {}
  const satirlar = veri?.satirlar ?? []
  // The branches that have a target; their number against that of all branches decides how targets
  // are labelled.
  const hedefliler = satirlar.filter((s) => s.hedefVar)
  // If 2 of 5 branches have a target, the line reads "Beklenen ciro · 2 şube" and carries what
  // those two reached, so that the target isn't measured against the turnover of all five. If all
  // or none have one, the name stays plain and no reached amount is set.
  const hedef: Hedef = (ad, beklenen, gerceklesen) =>
    hedefliler.length && hedefliler.length < satirlar.length
      ? kalem(`${ad} · ${hedefliler.length} şube`, toplam[beklenen], {
          gerceklesen: topla(hedefliler, (s) => sayi(s[gerceklesen])),
        })
      : kalem(ad, toplam[beklenen])
  const hepsi = [anlasmaKarti(toplam, hedef), tahsilatKarti(toplam, hedef)]
  // The lines that hold figures of their own. Titles repeat a sum and separators hold just 1 or 0,
  // so neither may keep a card standing or be counted as hidden.
  const degerleri = (k: OzetKarti) =>
    [...k.kalemler, ...k.hedefler].filter(({ tur }) => tur !== 'baslik' && tur !== 'ayrac')
  // A card stands if one line or target isn't 0; a negative amount counts as filled. The hidden
  // ones are counted over both cards before any is dropped: with all amounts at 0 there is no card
  // left and the count is 8 + 7 = 15.
  return {
    kartlar: hepsi
      .filter((k) => degerleri(k).some((s) => s.tutar))
      .map((k) => ({
        ...k,
        kalemler: k.kalemler.filter((s) => s.tutar),
        hedefler: k.hedefler.filter((s) => s.tutar),
      })),
    gizlenen: hepsi.flatMap(degerleri).filter((s) => !s.tutar).length,
  }
}
