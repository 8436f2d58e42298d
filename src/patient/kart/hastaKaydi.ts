/*
 * Holds the rules for registering a patient: the empty form, the checks on it and the body that is
 * sent, along with date checks that other forms of the card share. The page starts from
 * `bosKayit`, sends only when `kayitHatalari` reports nothing, and builds the request with
 * `kayitGovdesi`. Both of the latter must be given the same `gelisSorulur`, or fields are required
 * that are then dropped, or sent unchecked.
 */
import type { AlanHatalari } from '../../shared/form/useFormHatalari'
import { buyukHarf, rakamlar } from '../../shared/metin'
import { bugun, gelecekGunHatasi, gunMu, type Gun } from '../../shared/tarih'

/** The registration page's form as its fields hold it. */
interface HastaKayitFormu {
  ad: string
  soyad: string
  tckimlik: string
  cinsiyet: string
  telefon: string
  dogumTarihi: string
  acilDurumKisiTel: string
  adres: string
  aciklama: string
  muayeneDoktorId: number | null
  gelisTipi: string
  referansAdSoyad: string
}
/**
 * Makes a new object on each call, so no two forms share their fields. Arrival type '-1' means
 * that nothing is chosen yet, which `kayitHatalari` refuses.
 */
export const bosKayit = (): HastaKayitFormu => ({
  ad: '',
  soyad: '',
  tckimlik: '',
  cinsiyet: 'Erkek',
  telefon: '',
  dogumTarihi: '',
  acilDurumKisiTel: '',
  adres: '',
  aciklama: '',
  muayeneDoktorId: null,
  gelisTipi: '-1',
  referansAdSoyad: '',
})

/**
 * Days are compared as text, which works because year, month and day stand in this order with
 * fixed widths. '1900-01-01' is greater than its own beginning '1900', so that day is allowed, as
 * is today.
 */
export const dogumTarihiHatasi = (gun: Gun): string =>
  gunMu(gun) && gun >= '1900' && gun <= bugun() ? '' : 'Doğum tarihini kontrol edin.'
/** Whoever is registered on another day than he came is missing from that day's and year's figures. */
export const kayitTarihiHatasi = (gun: Gun): string =>
  gunMu(gun) && gun >= '2000' && gun <= bugun() ? '' : 'Kayıt tarihini kontrol edin.'

/** A note may be about long ago or about a day to come, but not about another century. */
export function notTarihiHatasi(gun: Gun): string {
  // Invalid and future days are judged by the shared rule; past ones only by their year:
  // '1999-12-31' is refused, '2000-01-01' is not.
  if (!gunMu(gun) || gun > bugun()) return gelecekGunHatasi(gun)
  return gun < '2000' ? 'Tarihin yılını kontrol edin.' : ''
}

/** `gelisSorulur`: the role also says how the patient came and who examines. */
export function kayitHatalari(form: HastaKayitFormu, gelisSorulur: boolean): AlanHatalari<keyof HastaKayitFormu> {
  const hatalar: AlanHatalari<keyof HastaKayitFormu> = {}
  if (!form.ad.trim()) hatalar.ad = 'Ad zorunludur.'
  if (!form.soyad.trim()) hatalar.soyad = 'Soyad zorunludur.'
  const tc = form.tckimlik.trim()
  if (!tc) hatalar.tckimlik = 'TC kimlik alanı zorunludur.'
  else if (tc.length !== 11) hatalar.tckimlik = 'TC kimlik 11 haneli olmalıdır.'
  // Only the digits count, so '(0532) 123-45 67' is checked as 05321234567 and passes.
  const telefon = rakamlar(form.telefon)
  if (!telefon) hatalar.telefon = 'Telefon alanı zorunludur.'
  else if (!/^05\d{9}$/.test(telefon)) hatalar.telefon = 'Telefon 05 ile başlamalı ve 11 haneli olmalıdır.'
  if (form.dogumTarihi) hatalar.dogumTarihi = dogumTarihiHatasi(form.dogumTarihi)
  // Roles that aren't asked about the arrival must stop here, or errors on fields they can't fill
  // would block them.
  if (!gelisSorulur) return hatalar

  if (!form.gelisTipi || form.gelisTipi === '-1') hatalar.gelisTipi = 'Geliş tipi seçiniz.'
  // Only arrival type '1' needs a referrer.
  if (form.gelisTipi === '1' && !form.referansAdSoyad.trim()) hatalar.referansAdSoyad = 'Referans adı zorunludur.'
  if (!form.muayeneDoktorId) hatalar.muayeneDoktorId = 'Muayene hekimi seçiniz.'
  return hatalar
}

/**
 * The entries after the spread replace the form's raw values, so the spread has to stay first.
 */
export const kayitGovdesi = (form: HastaKayitFormu, subeId: number | undefined, gelisSorulur: boolean) => ({
  ...form,
  subeId,
  uyruk: 'TC',
  ad: buyukHarf(form.ad.trim()),
  soyad: buyukHarf(form.soyad.trim()),
  tckimlik: form.tckimlik.trim(),
  telefon: rakamlar(form.telefon),
  acilDurumKisiTel: rakamlar(form.acilDurumKisiTel),
  dogumTarihi: form.dogumTarihi || null,
  gelisTipi: gelisSorulur ? form.gelisTipi : null,
  referansAdSoyad: gelisSorulur ? form.referansAdSoyad.trim() : null,
  muayeneDoktorId: gelisSorulur ? form.muayeneDoktorId : null,
  isFaturali: !gelisSorulur,
})
