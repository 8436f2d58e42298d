import { kurusa, sayi, yuvarla } from '../../shared/bicim'
import { paraTopla } from '../../shared/liste/liste'
import { ayEkle, bugun, gunEkle, gunFarki, gunMetni, gunMu, type Gun } from '../../shared/tarih'
import type { PlanlananOdeme, PlanlananOdemeDurum } from '../types'

export const ODEME_TIPLERI = { 1: 'Ara', 2: 'Plastik', 3: 'Bitim' } as const
export const odemeTipiAd = (tip: unknown) => ODEME_TIPLERI[tip as keyof typeof ODEME_TIPLERI] ?? '—'

const BEKLENIYOR = { ad: 'Bekleniyor', rozet: 'badge-warning badge-outline text-base-content', satir: '' }
/** How the plan table words and tints a line's state. */
export const TAKSIT_DURUMLARI: Record<PlanlananOdemeDurum, { ad: string; rozet: string; satir: string }> = {
  0: { ad: '✓ Alındı', rozet: 'badge-success', satir: 'bg-success/8' },
  1: BEKLENIYOR,
  2: { ad: '💀 Fail', rozet: 'badge-error', satir: 'bg-error/8' },
  3: BEKLENIYOR,
  4: BEKLENIYOR,
  5: { ad: '↪ Devredildi', rozet: 'badge-ghost', satir: 'bg-base-300/50 text-base-content/70' },
  6: BEKLENIYOR,
  7: { ad: '↘ Ertelendi', rozet: 'badge-info badge-outline', satir: 'bg-info/8' },
  8: { ad: '⚠ Kısmen', rozet: 'badge-warning', satir: 'bg-warning/15' },
}

type Tutarlar = Pick<PlanlananOdeme, 'miktar' | 'odenenMiktar' | 'ertelenenAyni' | 'ertelenenSonraki'>

/** The paid and the postponed part of a line: below that its amount can't fall. */
export const islenenTutar = (s: Tutarlar) =>
  kurusa(sayi(s.odenenMiktar) + sayi(s.ertelenenAyni) + sayi(s.ertelenenSonraki))
/** What is neither paid nor postponed yet; below 0 when more was paid than planned. */
export const satirKalani = (s: Tutarlar) => kurusa(sayi(s.miktar) - islenenTutar(s))

type Durumlu = Pick<PlanlananOdeme, 'gercekDurum'>

/** A line of the plan. What was handed over stands on another one; a draft is not agreed with the patient yet. */
export const plandaMi = (s: Durumlu) => s.gercekDurum !== 5 && s.gercekDurum !== 6

/** The part of a line's money that stands on no other one: what was postponed does, and so does what a failed one lacks. */
const kendiTutari = (s: PlanlananOdeme) =>
  s.gercekDurum === 2 ? sayi(s.odenenMiktar) : kurusa(sayi(s.miktar) - sayi(s.ertelenenAyni) - sayi(s.ertelenenSonraki))
/** What the patient signs to pay, each sum once. */
export const imzalananlar = (satirlar: readonly PlanlananOdeme[]): PlanlananOdeme[] =>
  satirlar
    .filter(plandaMi)
    .map((s) => ({ ...s, miktar: kendiTutari(s) }))
    .filter((s) => s.miktar > 0)

const ACIK: readonly PlanlananOdemeDurum[] = [1, 3, 4, 8]
/** Money still to be collected: a line marked as late, or as one to act on, is owed like any other. */
export const acikMi = (s: Durumlu) => ACIK.includes(s.gercekDurum)

/** What still has to be paid on a line. */
export const alinacak = (s: Tutarlar & Pick<PlanlananOdeme, 'kalan'>) => Math.max(0, s.kalan ?? satirKalani(s))

/** Planned, but not paid yet. */
export const planliOdenmemis = (satirlar: readonly PlanlananOdeme[]) => paraTopla(satirlar.filter(acikMi), alinacak)

/**
 * Above 0 the plan is short of the debt, below 0 it plans more than is owed. A patient who gets money back owes nothing:
 * no plan could be smaller than that.
 */
export const planFarki = (kalanBorc: number, satirlar: readonly PlanlananOdeme[]) =>
  yuvarla(kurusa(Math.max(0, kalanBorc) - planliOdenmemis(satirlar)))

/** A lira more or less is rounding, not a fault of the plan. */
export const planTutuyor = (fark: number) => Math.abs(fark) <= 1

/** The part of the debt that no instalment covers yet. */
export const taksitlendirilecek = (kalanBorc: number, satirlar: readonly PlanlananOdeme[]) =>
  Math.max(0, kurusa(kalanBorc - planliOdenmemis(satirlar)))

/** Why no instalment can be planned for this day; empty when it can. A day in another year is mostly a slip. */
export function taksitGunuHatasi(gun: Gun): string {
  if (!gunMu(gun)) return 'Tarih giriniz'
  if (gun < ayEkle(bugun(), -6)) return 'Taksit tarihi en çok altı ay öncesi olabilir.'
  return gun > ayEkle(bugun(), 60) ? 'Taksit tarihi en çok beş yıl sonrası olabilir.' : ''
}

export function vadesiGecenler(satirlar: readonly PlanlananOdeme[], gun: Gun = bugun()) {
  const gecen = satirlar.filter(
    (s) => acikMi(s) && s.gercekDurum !== 8 && s.tarih && gunMetni(s.tarih) < gun && alinacak(s) > 0,
  )
  return { adet: gecen.length, toplam: paraTopla(gecen, alinacak) }
}

/** By how many days a line now lies behind its first day. */
export const kayanGun = (s: Pick<PlanlananOdeme, 'orijinalTarih' | 'tarih'>) =>
  Math.max(0, gunFarki(s.orijinalTarih, s.tarih) ?? 0)

/** Taken before its first day; lines that the month's correction has placed anew don't count. */
export const erkenMi = (s: PlanlananOdeme) => !s.ayBasiBaseTarih && (gunFarki(s.orijinalTarih, s.tarih) ?? 0) < 0

/** Where a line stands among those that were rolled over from one another. */
export function zincir(s: PlanlananOdeme, satirlar: readonly PlanlananOdeme[]): { isaret: string; ipucu: string } {
  const halka = sayi(s.rolloverSayisi) + 1
  const sonrakiVar = satirlar.some((d) => d.oncekiDetayId === s.id)
  if (s.oncekiDetayId)
    return sonrakiVar
      ? { isaret: '│', ipucu: `${halka}. halka — hem Önceki Halkası hem Sonraki Halkası var` }
      : { isaret: '└', ipucu: `${halka}. halka (son) — zincirin sonu, Önceki Halkadan geldi` }
  if (sonrakiVar) return { isaret: '◦', ipucu: 'Zincir başı (1. halka) — bu satırın Sonraki Halkası var' }
  if (halka > 1)
    return {
      isaret: '⚲',
      ipucu: `${halka}. halka (yalnız) — Önceki Halkası silinmiş (C₂ migration), zincirde tek başına kaldı`,
    }
  return { isaret: '◦', ipucu: 'Bağımsız plan satırı (zincirde değil)' }
}

// Plan correction: the amounts of open future lines are changed until the plan covers the debt.

export interface DuzeltmeSatiri {
  id: number
  tarih: Gun
  aciklama: string
  mevcut: number
  kalan: number
  /** An emptied number field gives an empty text. */
  yeni: number | ''
  altSinir: number
  silinebilir: boolean
  silinecek: boolean
  /** The server has already accepted this row's change. */
  yapildi: boolean
}

export const duzeltmeyeUygun = (s: PlanlananOdeme, gun: Gun = bugun()) =>
  acikMi(s) && !!s.tarih && gunMetni(s.tarih) >= gun && satirKalani(s) > 0.5

/** Nothing was paid on the line or postponed from it. */
export const islenmemis = (s: Tutarlar) =>
  [s.odenenMiktar, s.ertelenenAyni, s.ertelenenSonraki].every((tutar) => sayi(tutar) < 0.5)

export const duzeltmeSatirlari = (satirlar: readonly PlanlananOdeme[]): DuzeltmeSatiri[] =>
  satirlar
    .filter((s) => duzeltmeyeUygun(s))
    .map((s) => ({
      id: s.id,
      tarih: gunMetni(s.tarih),
      aciklama: s.aciklama ?? '',
      mevcut: s.miktar,
      kalan: satirKalani(s),
      yeni: s.miktar,
      altSinir: Math.max(0, islenenTutar(s)),
      silinebilir: islenmemis(s),
      silinecek: false,
      yapildi: false,
    }))

const degisim = (s: DuzeltmeSatiri) => (s.silinecek ? 0 : sayi(s.yeni)) - s.mevcut
export const toplamDegisim = (satirlar: readonly DuzeltmeSatiri[]) => paraTopla(satirlar, degisim)

/** A line can't fall below what was paid on it, and one of 0 would be no line: it is deleted instead. */
export const tutarGecersiz = (s: DuzeltmeSatiri) => !s.silinecek && (sayi(s.yeni) <= 0 || sayi(s.yeni) < s.altSinir)

export const duzeltmeUygulanir = (satirlar: readonly DuzeltmeSatiri[], hedef: number) =>
  satirlar.length > 0 && Math.abs(toplamDegisim(satirlar) - hedef) < 0.5 && !satirlar.some(tutarGecersiz)

// Postponement: what is left of a line moves to another day.

/** What was postponed once isn't carried a second time. */
export const tasinacakTutar = (s: Tutarlar) => Math.max(0, satirKalani(s))

export const sonrakiAyMi = (eskiGun: unknown, yeniGun: unknown) =>
  gunMetni(yeniGun).slice(0, 7) > gunMetni(eskiGun).slice(0, 7)

const bekleyen = (s: PlanlananOdeme) => s.gercekDurum == null || acikMi(s)

/** A month after a line's day; money that is late already can't be promised for a day that has passed. */
export function birAySonra({ tarih }: Pick<PlanlananOdeme, 'tarih'>): Gun {
  const gun = gunEkle(gunMetni(tarih) || bugun(), 30)
  return gun < bugun() ? gunEkle(bugun(), 30) : gun
}
/** The next instalment that still has to be collected, so that the patient comes once; else a month later. */
export function onerilenGun(s: PlanlananOdeme, satirlar: readonly PlanlananOdeme[]): Gun {
  if (!s.tarih) return birAySonra(s)
  const sonrakiler = satirlar.filter((d) => d.id !== s.id && bekleyen(d)).map((d) => gunMetni(d.tarih))
  return sonrakiler.filter((g) => g > gunMetni(s.tarih) && g >= bugun()).sort()[0] ?? birAySonra(s)
}

/** The open line that already stands on the new day and takes the postponed amount in. */
export const birlesecekSatir = <S extends PlanlananOdeme>(id: number, yeniGun: Gun, satirlar: readonly S[]) =>
  satirlar.find((d) => d.id !== id && bekleyen(d) && !!d.tarih && gunMetni(d.tarih) === yeniGun)
