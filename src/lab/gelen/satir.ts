/*
 * Derives what the lists show of an order: labels, member counts, fees and debts, for one row or
 * summed over many. Fee and count functions build on onayliUyeler and uyeSayisi, and the sort
 * table at the end reuses the same functions, so sorting and totals agree. Nothing here keeps
 * state or changes a row.
 */
import { para, sayi, yuvarla } from '../../shared/bicim'
import { topla } from '../../shared/liste/liste'
import { ikiHaneYilGoster } from '../../shared/tarih'
import { OLCU_TIPLERI, oncelikKodu, sonMu } from '../olcu'
import type { OlcuListeSatiri } from '../types'

/** How the work list and the archive read an order. */

export const subeEtiketi = ({ subeRumuz, subeAd }: Pick<OlcuListeSatiri, 'subeRumuz' | 'subeAd'>) =>
  subeRumuz || subeAd || '—'
export const tipKisa = (tip: number) => OLCU_TIPLERI[tip]?.kisa ?? '—'
/**
 * A recorded count wins even when it is 0; the list's length is used only when uyeAdet is null or
 * undefined.
 */
export const uyeSayisi = ({ uyeAdet, uyeList }: OlcuListeSatiri) => uyeAdet ?? uyeList?.length ?? 0
export const uyeToplami = (satirlar: readonly OlcuListeSatiri[]) => topla(satirlar, uyeSayisi)

/**
 * Needs uyeList to be an array, if only an empty one; a row without it throws here, unlike in
 * uyeSayisi.
 */
export const onayliUyeler = ({ uyeList }: OlcuListeSatiri) => uyeList.filter((uye) => uye.durum === 'O')
export const onayliUcret = (satir: OlcuListeSatiri) => topla(onayliUyeler(satir), (uye) => uye.ucret)
export const uyeUcreti = ({ uyeList }: OlcuListeSatiri) => topla(uyeList, (uye) => uye.ucret)
export const eskiOlcuSayisi = (satir: OlcuListeSatiri) =>
  sayi(satir.onaylananEskiPlastikOlcuSayisi) + sayi(satir.onaylananEskiBitimOlcuSayisi)

/** The clinic's verdicts on the members, each with its mark. */
export function uyeDurumlari(satirlar: readonly OlcuListeSatiri[]) {
  const adetler = { O: 0, A: 0, R: 0 }
  // A member without a verdict counts as 'A'.
  for (const { uyeList } of satirlar) for (const { durum } of uyeList) adetler[durum || 'A']++
  return (
    [
      { kod: 'O', isaret: '✓', adet: adetler.O },
      { kod: 'A', isaret: '⏳', adet: adetler.A },
      { kod: 'R', isaret: '✗', adet: adetler.R },
    ] as const
  ).filter(({ adet }) => adet > 0)
}

/** Not a normal order: urgent, risky, on hold. */
export const acilMi = ({ takipTipi, riskli }: OlcuListeSatiri) => !!oncelikKodu(takipTipi) || riskli

/** A patient owes once, however many orders there are. */
export function borcToplami(satirlar: readonly OlcuListeSatiri[]) {
  const borclar = new Map<number | string, number>()
  // Keyed by patient, the name standing in when there is no id, so a later row replaces an earlier
  // one instead of adding to it. Two orders of one patient with 300 each and one of another with
  // 200 give 500, not 800. A null debt is skipped and can't erase a known one, while 0 does
  // replace it.
  for (const { hastaId, hastaAdSoyad, kalanBorc } of satirlar)
    if (kalanBorc != null) borclar.set(hastaId ?? hastaAdSoyad, kalanBorc)
  return topla([...borclar.values()], (borc) => borc)
}

/** 05.03.25 */
export const kisaTarih = (deger: unknown) => ikiHaneYilGoster(deger, '—')
/** 1.234 ₺, and a dash for nothing. */
export const tutar = (deger: unknown) => (yuvarla(deger) ? para(deger) : '—')

/** What a list can be sorted by. */
export const SIRALAMA = {
  id: (s) => s.id,
  tarih: (s) => s.tarih,
  // Without the dash of subeEtiketi, so a row with no branch stays empty for the sort.
  sube: (s) => s.subeRumuz || s.subeAd,
  doktor: (s) => s.doktorAdSoyad,
  hasta: (s) => s.hastaAdSoyad,
  islemTip: (s) => s.islemTipAd,
  sonT: (s) => s.tasarimAdSoyad,
  atanan: (s) => s.atananTasarimciAdSoyad,
  renk: (s) => s.renk,
  tip: (s) => s.tip,
  durum: (s) => s.durum,
  uye: uyeSayisi,
  onayUye: (s) => onayliUyeler(s).length,
  onayUcret: onayliUcret,
  eskiCombo: eskiOlcuSayisi,
  fazla: (s) => s.fazlaUcret ?? 0,
  gunLab: (s) => s.gecenGunSayisiLab,
  gun: (s) => s.gecenGunSayisi,
  vida: (s) => s.multiUnitVidaAdet,
  kalanBorc: (s) => s.kalanBorc,
  uyeUcret: uyeUcreti,
  takildi: (s) => s.takildiTarih,
  uyeDurumOnayli: (s) => onayliUyeler(s).length,
  /** To be started, started, done. */
  islem: (s) => (s.aktifAsamaDurum ? 1 : sonMu(s.durum) ? 2 : 0),
} as const satisfies Record<string, (satir: OlcuListeSatiri) => unknown>
export type SiraAlani = keyof typeof SIRALAMA
