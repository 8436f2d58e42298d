/*
 * Prepares ledger lines for the screen: the form of a line, the name of its cash box, its signed
 * amount, and sums by direction, type and cash box. Amounts are stored without a sign, so
 * `isGelir` decides everywhere whether they add or subtract. Both summaries run through `ozetle`
 * and take their columns from `odemeAdlari`.
 */
import { para, yuvarla } from '../../shared/bicim'
import { grupla, paraTopla } from '../../shared/liste/liste'
import { trSirala } from '../../shared/metin'
import { bugun, gunMetni } from '../../shared/tarih'
import { kisaAd } from '../../shared/oturum/useSube'
import type { Sube } from '../../shared/types'
import type { MuhasebeKayit } from './types'

export interface MuhasebeFormu {
  isGelir: boolean
  tarih: string
  /** An emptied number field gives an empty text. */
  miktar: number | ''
  turId: number | null
  odemeTurId: number | null
  kasaSubeId: number | null
  durum: 0 | 1
  aciklama: string
}
/**
 * A line without a day gets today, one without a payment state counts as paid. The old cash box
 * letter isn't carried into the form.
 */
export const forma = (kayit: MuhasebeKayit): MuhasebeFormu => ({
  isGelir: kayit.isGelir,
  tarih: gunMetni(kayit.tarih) || bugun(),
  miktar: kayit.miktarMutlak,
  turId: kayit.turId,
  odemeTurId: kayit.odemeTurId,
  kasaSubeId: kayit.kasaSubeId ?? null,
  durum: kayit.durum ?? 1,
  aciklama: kayit.aciklama ?? '',
})

const ESKI_KASALAR: Readonly<Record<string, string>> = {
  A: 'Birinci Kasa (eski)',
  S: 'İkinci Kasa (eski)',
  D: 'Diğer (eski)',
}
type Kasali = Pick<MuhasebeKayit, 'kasaSubeId' | 'kasaLegacy'>
export const kasaAdi = (
  { kasaSubeId, kasaLegacy }: Kasali,
  subeler: readonly Pick<Sube, 'id' | 'ad' | 'rumuz'>[],
): string => {
  // The branch id goes before the letter; an unknown id still shows, as "#99".
  if (kasaSubeId) return kisaAd(subeler.find((s) => s.id === kasaSubeId)) || `#${kasaSubeId}`
  return kasaLegacy ? (ESKI_KASALAR[kasaLegacy] ?? kasaLegacy) : ''
}

/**
 * Rounds before negating: 12.5 becomes 13 and then -13, whereas `Math.round(-12.5)` gives -12.
 */
export const isaretliPara = ({ isGelir, miktarMutlak }: Pick<MuhasebeKayit, 'isGelir' | 'miktarMutlak'>) =>
  isGelir ? `+${para(miktarMutlak)}` : para(-yuvarla(miktarMutlak))

const miktar = (kayit: MuhasebeKayit) => kayit.miktarMutlak
/**
 * `gider` stays positive and is taken off in `net`: 30 in and 100 out make -70.
 */
export function toplamlar(kayitlar: readonly MuhasebeKayit[]) {
  const [gelirler, giderler] = [true, false].map((gelir) => kayitlar.filter((k) => k.isGelir === gelir))
  const [gelir, gider] = [paraTopla(gelirler, miktar), paraTopla(giderler, miktar)]
  return { gelir, gider, net: gelir - gider, gelirAdet: gelirler.length, giderAdet: giderler.length }
}

export interface OzetSatiri {
  /** Stands for its group. */
  kayit: MuhasebeKayit
  /** One sum per payment method. */
  hucreler: number[]
  toplam: number
}
/**
 * Lines without a payment method get no column, so a row's cells may add up to less than its
 * total.
 */
export const odemeAdlari = (kayitlar: readonly MuhasebeKayit[]) =>
  [...new Set(kayitlar.map((k) => k.odemeTurAd).filter(Boolean))].sort(trSirala)

function ozetle(
  kayitlar: readonly MuhasebeKayit[],
  odemeler: readonly string[],
  grubu: (kayit: MuhasebeKayit) => string,
): OzetSatiri[] {
  const toplami = (grup: readonly MuhasebeKayit[]) => paraTopla(grup, miktar)
  // Groups are made from lines, so `grup[0]` exists. Income sorts first, then the larger total.
  return [...grupla(kayitlar, grubu).values()]
    .map((grup) => ({
      kayit: grup[0],
      hucreler: odemeler.map((ad) => toplami(grup.filter((k) => k.odemeTurAd === ad))),
      toplam: toplami(grup),
    }))
    .sort((a, b) => Number(b.kayit.isGelir) - Number(a.kayit.isGelir) || b.toplam - a.toplam)
}
/** By type. An income and an expense may share a name, and are no sum. */
export const turOzeti = (kayitlar: readonly MuhasebeKayit[], odemeler: readonly string[]) =>
  ozetle(kayitlar, odemeler, (k) => `${k.isGelir} ${k.turAd}`)
/** What each cash box has paid. */
export const kasaOzeti = (kayitlar: readonly MuhasebeKayit[], odemeler: readonly string[]) =>
  ozetle(
    kayitlar.filter((k) => !k.isGelir && (k.kasaSubeId || k.kasaLegacy)),
    odemeler,
    (k) => String(k.kasaSubeId || k.kasaLegacy),
  )
