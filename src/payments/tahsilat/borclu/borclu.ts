import type { Bitim } from '../../../followup/types'
import { para, sayi } from '../../../shared/bicim'
import { grupla, metinSuz, topla } from '../../../shared/liste/liste'
import { rakamlar, trSirala } from '../../../shared/metin'
import { bugun, donemMetni, type Gun } from '../../../shared/tarih'
import type { BorcluHasta } from '../types'

/** A lira more or less is rounding. */
const PAY = 1

interface PlanUyumsuzlugu {
  tur: 'eksik' | 'fazla'
  tutar: number
  metin: string
}
/** An open plan that does not add up to the debt. No plan at all is a matter of its own. */
export function uyumsuzluk(h: Pick<BorcluHasta, 'kalanBorc' | 'tumPlanlanmisKalan'>): PlanUyumsuzlugu | null {
  const borc = sayi(h.kalanBorc)
  const plan = sayi(h.tumPlanlanmisKalan)
  const fark = borc - plan
  if (plan <= PAY || Math.abs(fark) <= PAY) return null
  return fark > 0
    ? { tur: 'eksik', tutar: fark, metin: `Plan eksik: ${para(fark)} (borç ${para(borc)} > plan ${para(plan)})` }
    : { tur: 'fazla', tutar: -fark, metin: `Plan fazla: ${para(-fark)} (plan ${para(plan)} > borç ${para(borc)})` }
}
export const farkMetni = ({ tur, tutar }: PlanUyumsuzlugu) =>
  `${tur === 'eksik' ? '↑ Plan eksik' : '↓ Plan fazla'} ${para(tutar)}`
export const plansizMi = (h: Pick<BorcluHasta, 'kalanBorc' | 'tumPlanlanmisKalan'>) =>
  sayi(h.kalanBorc) > PAY && sayi(h.tumPlanlanmisKalan) <= PAY

/** The part of the debt that the open plan leaves room for. */
export const planBoslugu = (h: Pick<BorcluHasta, 'kalanBorc' | 'tumPlanlanmisKalan'>) =>
  sayi(h.kalanBorc) - sayi(h.tumPlanlanmisKalan)
export const planDolu = (h: Pick<BorcluHasta, 'kalanBorc' | 'tumPlanlanmisKalan'>) => planBoslugu(h) <= PAY

/** A new instalment falls on today; in the list of another month, on its middle. */
export function onerilenTaksitGunu(ay: number, yil: number): Gun {
  const donem = donemMetni(yil, ay)
  return bugun().startsWith(donem) ? bugun() : `${donem}-15`
}

/** How badly a patient's instalments are put off again and again. */
export function kronik(h: Pick<BorcluHasta, 'kronikRollover' | 'kronikSurukleneGun'>): 'kirmizi' | 'sari' | null {
  const kez = sayi(h.kronikRollover)
  const gun = sayi(h.kronikSurukleneGun)
  if (kez >= 6 || gun >= 45) return 'kirmizi'
  return kez >= 3 || gun >= 21 ? 'sari' : null
}

type BitimHali = 'acik' | 'gecti' | 'gerceklesti' | 'yok'
export function bitimHali(bitim: Pick<Bitim, 'durum' | 'vadesiGecti'> | undefined): BitimHali {
  if (!bitim || bitim.durum === 'IPTAL') return 'yok'
  if (bitim.durum === 'GERCEKLESTI') return 'gerceklesti'
  return bitim.vadesiGecti ? 'gecti' : 'acik'
}
export const bitimGunu = (bitim: Bitim | undefined) =>
  (bitim?.durum === 'GERCEKLESTI' && bitim.gerceklesmeTarih) || bitim?.bitimTarih || null

export type Bitimler = Record<string, Bitim>
type Isaret = 'tutarsiz' | 'plansiz' | 'kronik'
/** What the filter bar narrows the list by; an empty text lets every row through. */
export interface BorcluSuzgeci {
  ara: string
  sube: string
  isaretler: readonly Isaret[]
  orto: '' | 'only' | 'haric'
  tahsilat: '' | 'var' | 'yok' | 'blokede'
  bitim: '' | 'verildi' | 'gecti' | 'gerceklesti' | 'yok'
}
export const bosSuzgec = (): BorcluSuzgeci => ({
  ara: '',
  sube: '',
  isaretler: [],
  orto: '',
  tahsilat: '',
  bitim: '',
})

const subeAdi = (h: Pick<BorcluHasta, 'subeAd'>) => h.subeAd || '—'

const isaretli: Record<Isaret, (h: BorcluHasta) => boolean> = {
  tutarsiz: (h) => !!uyumsuzluk(h),
  plansiz: plansizMi,
  kronik: (h) => !!kronik(h),
}
const tahsilatli: Record<'var' | 'yok' | 'blokede', (h: BorcluHasta) => boolean> = {
  var: (h) => sayi(h.buAyTahsilat) > 0,
  yok: (h) => !(sayi(h.buAyTahsilat) > 0),
  blokede: (h) => sayi(h.buAyBlokede) > 0,
}
const bitimli = (secim: BorcluSuzgeci['bitim'], hal: BitimHali) =>
  secim === 'verildi' ? hal === 'acik' || hal === 'gecti' : hal === secim

/** How many rows each filter would select. Without the promises their counts are not known. */
export function borcluSayilari(hastalar: readonly BorcluHasta[], bitimler: Bitimler | null) {
  const say = (kosul: (h: BorcluHasta) => boolean) => hastalar.filter(kosul).length
  const haller = bitimler && hastalar.map((h) => bitimHali(bitimler[h.hastaId]))
  const bitimSay = (secim: BorcluSuzgeci['bitim']) => haller && haller.filter((hal) => bitimli(secim, hal)).length
  return {
    hepsi: hastalar.length,
    tutarsiz: say(isaretli.tutarsiz),
    plansiz: say(isaretli.plansiz),
    kronik: say(isaretli.kronik),
    orto: say((h) => h.ortodontiVarMi),
    tahsilatli: say(tahsilatli.var),
    blokede: say(tahsilatli.blokede),
    bitim: {
      verildi: bitimSay('verildi'),
      gecti: bitimSay('gecti'),
      gerceklesti: bitimSay('gerceklesti'),
      yok: bitimSay('yok'),
    },
    subeler: [...grupla(hastalar, subeAdi)]
      .map(([ad, onunkiler]) => [ad, onunkiler.length] as const)
      .sort(([a], [b]) => trSirala(a, b)),
  }
}
type BorcluSayilari = ReturnType<typeof borcluSayilari>

/** A filter acts only while its control can be seen. */
export function etkinSuzgec(s: BorcluSuzgeci, sayilar: BorcluSayilari, birlesik: boolean): BorcluSuzgeci {
  const bitimBilinmez = sayilar.bitim.verildi === null
  return {
    ...s,
    sube: birlesik ? s.sube : '',
    orto: sayilar.orto ? s.orto : '',
    tahsilat: s.tahsilat === 'blokede' && !sayilar.blokede ? '' : s.tahsilat,
    bitim: bitimBilinmez || (s.bitim === 'gerceklesti' && !sayilar.bitim.gerceklesti) ? '' : s.bitim,
  }
}

export function borcluSuz(hastalar: readonly BorcluHasta[], s: BorcluSuzgeci, bitimler: Bitimler) {
  // A number may be typed in groups, as it is shown.
  const aranan = /^[\d\s]+$/.test(s.ara) ? rakamlar(s.ara) : s.ara
  return metinSuz(hastalar, aranan, (h) => `${h.adSoyad ?? ''}\n${h.telefon ?? ''}`).filter(
    (h) =>
      (!s.sube || subeAdi(h) === s.sube) &&
      s.isaretler.every((isaret) => isaretli[isaret](h)) &&
      (!s.orto || !!h.ortodontiVarMi === (s.orto === 'only')) &&
      (!s.tahsilat || tahsilatli[s.tahsilat](h)) &&
      (!s.bitim || bitimli(s.bitim, bitimHali(bitimler[h.hastaId]))),
  )
}

/** The sums under the table. Orthodontic patients are in them; the programme's plan figures leave them out. */
export function borcluToplamlari(hastalar: readonly BorcluHasta[]) {
  const orto = hastalar.filter((h) => h.ortodontiVarMi)
  return {
    adet: hastalar.length,
    tedavi: topla(hastalar, (h) => h.toplamTedavi),
    odenen: topla(hastalar, (h) => h.odenenToplam),
    alinan: topla(hastalar, (h) => h.buAyTahsilat),
    blokede: topla(hastalar, (h) => h.buAyBlokede),
    kalan: topla(hastalar, (h) => h.kalanBorc),
    hedef: topla(hastalar, (h) => h.romHedef),
    buAy: topla(hastalar, (h) => h.buAyPlanliKalan),
    buAyOrto: topla(orto, (h) => h.buAyPlanliKalan),
    sonraki: topla(hastalar, (h) => h.sonrakiPlanliKalan),
    sonrakiOrto: topla(orto, (h) => h.sonrakiPlanliKalan),
  }
}
export type BorcluToplamlari = ReturnType<typeof borcluToplamlari>

const SUREC = {
  '': { ad: 'Başlamamış', rozet: 'badge-ghost' },
  0: { ad: 'Devam Ediyor', rozet: 'badge-info' },
  1: { ad: 'Bitti', rozet: 'badge-success' },
} as const
export const surec = (durum: BorcluHasta['tedaviSureciDurumu']) => SUREC[durum ?? ''] ?? { ad: '?', rozet: '' }
