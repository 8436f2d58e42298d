import type { AlanHatalari } from '../../shared/form/useFormHatalari'
import { harfSayisi } from '../../shared/metin'
import { bugun, gelecekGunHatasi, gunEkle, simdiMetni, type Gun } from '../../shared/tarih'

/** What an appointment may be for, in the order in which the types are offered. */
export const randevuTipleri = {
  MUAYENE: 'Muayene',
  KONTROL: 'Kontrol',
  IMPLANT: 'İmplant',
  PROVA: 'Prova',
  BITIM: 'Bitim',
  DIGER_TEDAVI: 'Tedavi',
  ARAMA: '📞 Arama',
} as const
export type RandevuTipi = keyof typeof randevuTipleri

// Older appointments still carry a code that is no longer offered.
const tipAdlari: Record<string, string> = { ...randevuTipleri, PROTEZ: 'Prova' }
export const randevuTipAd = (kod?: string | null) =>
  kod ? (Object.hasOwn(tipAdlari, kod) ? tipAdlari[kod] : kod) : 'Muayene'

export const gelisDurumlari = { B: 'Bekliyor', R: 'Geldi', A: 'Gelmedi' } as const
export type GelisDurumu = keyof typeof gelisDurumlari
export const gelisDurumu = (kod?: string | null): GelisDurumu => (kod === 'R' || kod === 'A' ? kod : 'B')

const dakika = (saat: string) => Number(saat.slice(0, 2)) * 60 + Number(saat.slice(3, 5))
const saatMetni = (dk: number) =>
  `${String(Math.floor(dk / 60) % 24).padStart(2, '0')}:${String(dk % 60).padStart(2, '0')}`

/** 08:00, 08:15, … 23:45 */
export const randevuSaatleri = Array.from({ length: 64 }, (_, i) => saatMetni(8 * 60 + i * 15))
export const randevuSureleri = [15, 30, 45, 60, 90, 120]
export const ARAMA_SURESI = 15

/** A time past midnight comes out before the start, and is refused for that. */
export const bitisSaati = (baslama: string, sureDk: number) => baslama && saatMetni(dakika(baslama) + sureDk)
export const sureHesapla = (baslama: string, bitis: string) => dakika(bitis) - dakika(baslama)

export interface RandevuFormu {
  doktorId: number | null
  randevuTipi: string
  tarih: string
  baslamaSaati: string
  bitisSaati: string
  sureDk: number
  aciklama: string
}

export const ACIKLAMA_KUSURU = 'Randevu açıklaması zorunlu (en az 5 harf).'
export const aciklamaYeterli = (aciklama: string) => harfSayisi(aciklama) >= 5

/** A visit that took place may be entered late. As its time may also be a slip, it is asked about. */
export const gecmisZiyaretMi = (gun: Gun, bitisSaati: string) =>
  gun >= gunEkle(bugun(), -7) && `${gun} ${bitisSaati}` <= simdiMetni()
export const GECMIS_SORUSU = { message: 'Bu saat geçti. Yine de kaydedilsin mi?' }

/** Why nobody can be expected then: the time is over, or so far off that the year must be a slip. */
export const randevuZamaniHatasi = (gun: Gun, bitisSaati: string): string =>
  gelecekGunHatasi(gun) || (`${gun} ${bitisSaati}` <= simdiMetni() ? 'Bu saat geçti, ileri bir saat seçiniz.' : '')

/** The same for the clinic's own book, where visits are entered late and a stored one may stay on its day, `eskiGun`. */
export const klinikZamaniHatasi = (gun: Gun, bitisSaati: string, eskiGun?: Gun): string =>
  gun === eskiGun || gecmisZiyaretMi(gun, bitisSaati) ? '' : randevuZamaniHatasi(gun, bitisSaati)

/** What keeps the appointment from being saved, field by field. A stored one, as `temel` has it, may stay on its day. */
export function randevuHatalari(
  form: RandevuFormu,
  hekimGerekli: boolean,
  temel?: RandevuFormu,
): AlanHatalari<keyof RandevuFormu> {
  const zaman = klinikZamaniHatasi(form.tarih, form.bitisSaati, temel?.tarih)
  const bugunku = form.tarih === bugun()
  return {
    doktorId: hekimGerekli && !form.doktorId && 'Hekim seçiniz.',
    tarih: !form.tarih ? 'Tarih seçiniz.' : !bugunku && zaman,
    baslamaSaati:
      !form.baslamaSaati || !form.bitisSaati
        ? 'Saat seçiniz.'
        : form.bitisSaati <= form.baslamaSaati
          ? 'Bitiş saati başlamadan sonra olmalı.'
          : bugunku && zaman,
    aciklama: !aciklamaYeterli(form.aciklama) && ACIKLAMA_KUSURU,
  }
}

/** What both the booking and the edit send. */
export const randevuGovdesi = (form: RandevuFormu) => ({
  doktorId: form.doktorId,
  randevuTipi: form.randevuTipi,
  baslamaTarih: `${form.tarih} ${form.baslamaSaati}:00`,
  bitisTarih: `${form.tarih} ${form.bitisSaati}:00`,
  aciklama: form.aciklama.trim(),
})
