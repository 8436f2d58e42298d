/*
 * Turns a list of finished works into what the performance screens show: stage tabs, table columns
 * and two summaries. Both summaries take the same path: rows are grouped by a name, each group is
 * added up through `uyeToplami`, and `ozetSatirlari` puts the largest total first. They differ in
 * what a total holds, since a person's takes in every row and a clinic's just the Plastik and
 * Bitim ones. Nothing here keeps state or changes the rows it is given.
 */
import { tamSayi } from '../../shared/bicim'
import { grupla, topla } from '../../shared/liste/liste'
import type { Sutun } from '../../shared/liste/tablo'
import { kisaAd } from '../../shared/oturum/useSube'
import type { Renk } from '../../shared/renk'
import { tarihSaatGoster } from '../../shared/tarih'
import type { OlcuDurum } from '../olcu'
import type { OlcuPerformansSatiri } from './types'

/**
 * The two colours are separate because they can differ for one stage: İş Kabul has #94a3b8 as
 * `renk` and #0ea5e9 as `satir`.
 */
interface AsamaSekmesi {
  ad: string
  renk: Renk
  /** The stage's colour in the rows. */
  satir: Renk
}
/** The works by which the manager's list can be narrowed. */
export const ASAMA_SEKMELERI: Partial<Record<OlcuDurum, AsamaSekmesi>> = {
  A: { ad: 'Alınan', renk: '#64748b', satir: '#64748b' },
  C: { ad: 'İş Kabul', renk: '#94a3b8', satir: '#0ea5e9' },
  C1: { ad: 'Riskli', renk: '#f43f5e', satir: '#f43f5e' },
  FR: { ad: 'Freze', renk: '#0ea5e9', satir: '#8b5cf6' },
  D: { ad: 'Tarama', renk: '#8b5cf6', satir: '#06b6d4' },
  E: { ad: 'Tasarım', renk: '#06b6d4', satir: '#3b82f6' },
  E1: { ad: 'Kazıma', renk: '#3b82f6', satir: '#f59e0b' },
  PR: { ad: 'Printer K.', renk: '#ec4899', satir: '#ec4899' },
  M: { ad: 'Fırın', renk: '#f59e0b', satir: '#f97316' },
  N: { ad: 'Tepim', renk: '#f97316', satir: '#f97316' },
  N1: { ad: 'Glaze', renk: '#d946ef', satir: '#d946ef' },
  KK: { ad: 'Kalite', renk: '#6366f1', satir: '#6366f1' },
  F: { ad: 'Kargo', renk: '#22c55e', satir: '#22c55e' },
  G: { ad: 'Teslim', renk: '#16a34a', satir: '#16a34a' },
  O: { ad: 'Onay', renk: '#15803d', satir: '#15803d' },
  R1: { ad: 'RPT', renk: '#dc2626', satir: '#dc2626' },
  R2: { ad: 'Düzeltme', renk: '#ea580c', satir: '#ea580c' },
}

/**
 * Adds up members, not rows: two rows with 2 and 3 members give 5.
 */
export const uyeToplami = (satirlar: readonly OlcuPerformansSatiri[]) => topla(satirlar, (s) => s.uyeAdet)

const metinSutunu = (alan: keyof OlcuPerformansSatiri, ad: string, suzulur = true): Sutun<OlcuPerformansSatiri> => ({
  alan,
  ad,
  suzulur,
  ornek: '...',
  // An empty string, null and 0 are all falsy, so each shows as a dash.
  yaz: (deger) => String(deger || '—'),
})
/** The columns of a list of finished works; each screen takes its own. */
export const SUTUN = {
  yapan: { ...metinSutunu('userAdSoyad', 'Yapan'), uzun: true },
  asama: metinSutunu('durumAd', 'Aşama', false),
  tarih: { alan: 'tarih', ad: 'Tarih', tur: 'tarih', yaz: (deger) => tarihSaatGoster(deger, '—') },
  takip: metinSutunu('olcuId', 'Takip'),
  klinik: metinSutunu('subeAd', 'Klinik', false),
  doktor: { ...metinSutunu('doktorAdSoyad', 'Doktor'), uzun: true },
  hasta: { ...metinSutunu('hastaAdSoyad', 'Hasta'), uzun: true },
  islem: { ...metinSutunu('islemTipAd', 'İşlem'), uzun: true },
  kategori: metinSutunu('islemTipKategori', 'Kategori', false),
  olcuTipi: { ...metinSutunu('olcuTipStr', 'Ölçü Tipi', false), uzun: true },
  uye: { alan: 'uyeAdet', ad: 'Üye', tur: 'sayi', yaz: tamSayi, toplam: tamSayi },
} satisfies Record<string, Sutun<OlcuPerformansSatiri>>

/** An RPT or a correction, also one that was charged already. */
const tekrarMi = ({ olcuTip }: OlcuPerformansSatiri) => [1, 2, 4, 5].includes(olcuTip)

/**
 * An empty name is replaced after grouping, so the rows without one share a single dash row.
 * Sorting reads `toplam` from what `ozet` returns, hence the bound on T; equal totals keep the
 * order of their groups.
 */
const ozetSatirlari = <T extends { toplam: number }>(
  satirlar: readonly OlcuPerformansSatiri[],
  kime: (satir: OlcuPerformansSatiri) => string,
  ozet: (satirlar: readonly OlcuPerformansSatiri[]) => T,
) =>
  [...grupla(satirlar, kime)]
    .map(([ad, kendi]) => ({ ad: ad || '—', ...ozet(kendi) }))
    .sort((a, b) => b.toplam - a.toplam)

/** Members by who did the work. Work of neither kind counts in the total alone. */
export const yapanaGore = (satirlar: readonly OlcuPerformansSatiri[]) =>
  ozetSatirlari(
    satirlar,
    (s) => s.userAdSoyad,
    (kendi) => {
      // Repeats and new work split a category without overlap: Plastik with `olcuTip` 4 goes to
      // `plastikTekrar`, with `olcuTip` 3 to `plastikYeni`.
      const uye = (kategori: string, tekrar: boolean) =>
        uyeToplami(kendi.filter((s) => s.islemTipKategori === kategori && tekrarMi(s) === tekrar))
      return {
        plastikYeni: uye('Plastik', false),
        plastikTekrar: uye('Plastik', true),
        bitimYeni: uye('Bitim', false),
        bitimTekrar: uye('Bitim', true),
        toplam: uyeToplami(kendi),
      }
    },
  )

/** Members by the clinic that sent the order. */
export const klinigeGore = (satirlar: readonly OlcuPerformansSatiri[]) =>
  ozetSatirlari(
    satirlar,
    (s) => kisaAd({ ad: s.subeAd, rumuz: s.subeRumuz }),
    (kendi) => {
      const uye = (kategori: string) => uyeToplami(kendi.filter((s) => s.islemTipKategori === kategori))
      const [plastik, bitim] = [uye('Plastik'), uye('Bitim')]
      // The total is built from the two kinds, so a row with an empty category adds nothing. A
      // clinic with only such rows is still listed, with 0.
      return { plastik, bitim, toplam: plastik + bitim }
    },
  )
