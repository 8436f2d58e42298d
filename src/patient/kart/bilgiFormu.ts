/*
 * Carries a patient's data between the stored record and the form of the information tab.
 * `formaCevir` fills the form, `bilgiHatalari` compares the edited form with an untouched copy of
 * it, and `bilgiGovdesi` turns the form back into what is saved, with the record at hand for what
 * the form or the role may not decide.
 */
import type { AlanHatalari } from '../../shared/form/useFormHatalari'
import { buyukHarf } from '../../shared/metin'
import { gunMetni } from '../../shared/tarih'
import type { KlinikHasta } from '../types'
import { dogumTarihiHatasi, kayitTarihiHatasi } from './hastaKaydi'

/** The information tab's form as its fields hold it. */
interface BilgiFormu {
  ad: string
  soyad: string
  telefon: string
  tckimlik: string
  cinsiyet: string
  dogumTarihi: string
  acilDurumKisiTel: string
  tarih: string
  gelisTipi: string
  referansAdSoyad: string
  sorumluId: number | null
  adres: string
  aciklama: string
}

/**
 * Missing values become empty strings, so that fields and checks never meet null; only `sorumluId`
 * keeps it. The birth date is cut to its day: '1980-05-01T00:00:00' gives '1980-05-01'. A missing
 * or empty arrival type becomes '-1', which `bilgiGovdesi` turns back into null.
 */
export const formaCevir = (h: KlinikHasta): BilgiFormu => ({
  ad: h.ad ?? '',
  soyad: h.soyad ?? '',
  telefon: h.telefon ?? '',
  tckimlik: h.tckimlik ?? '',
  cinsiyet: h.cinsiyet ?? '',
  dogumTarihi: h.dogumTarihi?.slice(0, 10) ?? '',
  acilDurumKisiTel: h.acilDurumKisiTel ?? '',
  tarih: gunMetni(h.tarih),
  gelisTipi: h.gelisTipi || '-1',
  referansAdSoyad: h.referansAdSoyad ?? '',
  sorumluId: h.sorumluId ?? null,
  adres: h.adres ?? '',
  aciklama: h.aciklama ?? '',
})

/** The fields' names, for messages about them. */
export const bilgiAdlari: Record<keyof BilgiFormu, string> = {
  ad: 'Ad',
  soyad: 'Soyad',
  telefon: 'Telefon',
  tckimlik: 'TC Kimlik No',
  cinsiyet: 'Cinsiyet',
  dogumTarihi: 'Doğum Tarihi',
  acilDurumKisiTel: 'Acil Durum Tel',
  tarih: 'Kayıt Tarihi',
  gelisTipi: 'Geliş Tipi',
  referansAdSoyad: 'Referans Ad Soyad',
  sorumluId: 'CRM Sorumlusu',
  adres: 'Adres',
  aciklama: 'Hasta Notu',
}

/** A stored date stays as it is, `ilk`; only what was changed is judged. */
export function bilgiHatalari(form: BilgiFormu, ilk: BilgiFormu): AlanHatalari<keyof BilgiFormu> {
  const hatalar: AlanHatalari<keyof BilgiFormu> = {}
  if (!form.ad.trim()) hatalar.ad = 'Ad zorunludur.'
  if (!form.soyad.trim()) hatalar.soyad = 'Soyad zorunludur.'
  if (!form.tckimlik.trim()) hatalar.tckimlik = 'TC kimlik zorunludur.'
  // The text is judged as it stands, without removing separators: '0532 123 45 67' has 14
  // characters and is refused.
  if (!form.telefon.trim()) hatalar.telefon = 'Telefon zorunludur.'
  else if (form.telefon.length !== 11 || !form.telefon.startsWith('05'))
    hatalar.telefon = 'Telefon formatı hatalı. Örn: 05321234567'
  if (form.dogumTarihi && form.dogumTarihi !== ilk.dogumTarihi)
    hatalar.dogumTarihi = dogumTarihiHatasi(form.dogumTarihi)
  if (form.tarih && form.tarih !== ilk.tarih) hatalar.tarih = kayitTarihiHatasi(form.tarih)
  // A changed date that is fine leaves an empty string under its key, so look at the message and
  // not at whether the key exists.
  return hatalar
}

/** What a save sends. Only managers change the referrer and the patient's owner. */
export function bilgiGovdesi(form: BilgiFormu, hasta: KlinikHasta, yonetici: boolean) {
  // Taken out of the spread, so that for anyone but a manager the body has no `sorumluId` key at
  // all. A manager who clears the owner sends -1.
  const { sorumluId, ...alanlar } = form
  return {
    ...alanlar,
    ad: buyukHarf(form.ad),
    soyad: buyukHarf(form.soyad),
    uyruk: hasta.uyruk || 'TC',
    dogumTarihi: form.dogumTarihi || null,
    tarih: form.tarih || null,
    gelisTipi: form.gelisTipi === '-1' ? null : form.gelisTipi,
    referansAdSoyad: yonetici ? form.referansAdSoyad : (hasta.referansAdSoyad ?? ''),
    ...(yonetici && { sorumluId: sorumluId ?? -1 }),
  }
}
