/*
 * Keeps the four expense ledgers in one table and turns a type into form values and then into the
 * body that is sent. giderFormu reads the account through hesapAdi and hesapNosu, so a form has
 * one pair of account fields whatever the ledger. giderGovdesi takes the ledger's own field names
 * from the table and writes the pair back under them.
 */
import type { GiderKapsami, GiderTur, GiderTurGovdesi, HakedisYontemi, HesapAlani } from './types'

interface Kapsam {
  ad: string
  ikon: string
  tipler: readonly string[]
  /**
   * The name of a property, not an account: for lab, giderGovdesi writes the form's hesapAd to
   * hesabAd and its hesapNo to iban.
   */
  hesapAd: HesapAlani
  hesapNo: HesapAlani
}
/**
 * Depo and implant share this one list, so a change here reaches both.
 */
const TEDARIK = ['GENEL', 'PERSONEL', 'TEDARİKÇİ']
/** The types' codes count from 1, in this order. */
export const GIDER_KAPSAMLARI: Record<GiderKapsami, Kapsam> = {
  sube: {
    ad: 'Şube Gider Türü',
    ikon: '🏢',
    hesapAd: 'odemeHesapAd',
    hesapNo: 'odemeHesapNo',
    tipler: [
      ...['GENEL', 'DOKTOR', 'KİRA', 'LABORATUVAR', 'DEPO', 'IMPLANT', 'SMS', 'SISTEM ÖDEME', 'PERSONEL'],
      ...['İŞ SAĞLIĞI GÜVENLİĞİ', 'İMPLANT YAN PARÇA', 'MULTİ UNİT VİDA', 'LAB KARGO'],
    ],
  },
  lab: {
    ad: 'Lab Gider Türü',
    ikon: '🔬',
    hesapAd: 'hesabAd',
    hesapNo: 'iban',
    tipler: ['GENEL', 'PERSONEL', 'SABİT', 'DEPO', 'KİRA'],
  },
  depo: { ad: 'Depo Gider Türü', ikon: '🏬', hesapAd: 'hesapAd', hesapNo: 'iban', tipler: TEDARIK },
  implant: { ad: 'İmplant Gider Türü', ikon: '🦷', hesapAd: 'hesapAd', hesapNo: 'iban', tipler: TEDARIK },
}
export const KAPSAM_KODLARI = Object.keys(GIDER_KAPSAMLARI) as GiderKapsami[]
/**
 * The id is the position plus one, so SABİT of lab is 3. Inserting a name before others would
 * shift their codes; a new one belongs at the end.
 */
export const tipSecenekleri = (kapsam: GiderKapsami) =>
  GIDER_KAPSAMLARI[kapsam].tipler.map((ad, i) => ({ id: i + 1, ad }))

export const HAKEDIS_YONTEMLERI: readonly { yontem: HakedisYontemi; ad: string }[] = [
  { yontem: 1, ad: 'İMPLANT YÜZDESİ HARİÇ' },
  { yontem: 2, ad: 'İMPLANT YÜZDESİ DAHİL HEDEF KONTROLLÜ' },
]
export const RESMI_ADLARI = { '1': 'RESMİ', '2': 'GAYRI RESMİ' } as const

/**
 * Only null and undefined pass on to the next field; an empty text counts as an answer.
 */
export const hesapAdi = (t: GiderTur) => t.odemeHesapAd ?? t.hesabAd ?? t.hesapAd ?? ''
export const hesapNosu = (t: GiderTur) => t.odemeHesapNo ?? t.iban ?? ''

/** A type as its form holds it, whichever ledger it is of. An emptied number field gives an empty text. */
export const giderFormu = (t?: GiderTur | null) => ({
  ad: t?.ad ?? '',
  tip: t?.tip ?? null,
  sabitMiktar: (t?.sabitMiktar ?? 0) as number | '',
  hesapNo: t ? hesapNosu(t) : '',
  hesapAd: t ? hesapAdi(t) : '',
  resmi: t?.resmi || null,
  isGelir: t?.isGelir === true,
  genelmi: t?.genelmi || ('E' as const),
})
type GiderFormu = ReturnType<typeof giderFormu>

export function giderGovdesi(kapsam: GiderKapsami, form: GiderFormu): GiderTurGovdesi {
  const { hesapAd, hesapNo } = GIDER_KAPSAMLARI[kapsam]
  return {
    ad: form.ad.trim(),
    tip: form.tip!,
    sabitMiktar: form.sabitMiktar === '' ? null : form.sabitMiktar,
    [hesapNo]: form.hesapNo,
    [hesapAd]: form.hesapAd,
    resmi: form.resmi,
    ...(kapsam === 'sube' ? { genelmi: form.genelmi } : { isGelir: form.isGelir }),
  }
}
