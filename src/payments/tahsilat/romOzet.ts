/*
 * Turns the collection figures of a month into the chips of a summary bar. `romOzeti` renames the
 * server's fields, `romOranlari` works out the ratios, and `romCipleri` puts both into texts,
 * tooltips and the lists a click opens. A missing figure leaves its chip out, which keeps "not
 * sent" apart from 0. Nothing here keeps state or changes its input.
 */
import { para, sayi, yuzdeOndalik } from '../../shared/bicim'
import type { TahsilatChip, TahsilatOzet } from './types'

/** The same figures as the list and the calendar hand them to the page (`summary`). */
export interface RomOzet {
  kalan: number
  kalanOrtoHaric: number
  buAyPlanli: number
  sonrakiPlanli: number
  buAyOdenen: number
  ertelendi: number
  fail: number
  hastaAdet: number
  buAyHastaAdet: number
  ayBasiAktifBorc: number
  ayBasiOrtoBorc: number
  subeAktifBorc: number
  subeAktifBorcOrto: number
  /**
   * Taken from `romHedefToplam`; it is filled whether or not the target is approved, so read it
   * together with the flag below.
   */
  romHedefSnapshot: number
  romHedefOnayli: boolean
  /**
   * This and the next three are null when the summary doesn't have them, as in one merged from
   * several branches.
   */
  kesinDonenAdet: number | null
  kesinDonenAyBasiBorc: number | null
  kesinDonenHedef: number | null
  kesinDonenTahsilat: number | null
}
/**
 * Approval comes as a number and counts only when it is exactly 1. The optional `kesinDonen…`
 * fields turn from undefined into null, so that `RomOzet` always has every key.
 */
export const romOzeti = (o: TahsilatOzet): RomOzet => ({
  kalan: o.kalanBorcToplam,
  kalanOrtoHaric: o.kalanBorcOrtoHaric,
  buAyPlanli: o.aylikBekleyenPlan,
  sonrakiPlanli: o.aylikSonrakiPlan,
  buAyOdenen: o.aylikOdenenToplam,
  ertelendi: o.aylikErtelenenOut,
  fail: o.aylikFailOut,
  hastaAdet: o.hastaAdet,
  buAyHastaAdet: o.buAyHastaAdet,
  ayBasiAktifBorc: o.ayBasiAktifBorc,
  ayBasiOrtoBorc: o.ayBasiOrtoBorc,
  subeAktifBorc: o.subeAktifBorc,
  subeAktifBorcOrto: o.subeAktifBorcOrto,
  romHedefSnapshot: o.romHedefToplam,
  romHedefOnayli: o.romHedefOnayli === 1,
  kesinDonenAdet: o.kesinDonenAdet ?? null,
  kesinDonenAyBasiBorc: o.kesinDonenAyBasiBorc ?? null,
  kesinDonenHedef: o.kesinDonenHedef ?? null,
  kesinDonenTahsilat: o.kesinDonenTahsilat ?? null,
})

/** A figure of a summary bar. With `liste` it opens the patients behind it. */
export interface OzetCipi {
  ikon: string
  ad: string
  deger: string
  /**
   * Already formatted, as '%42.5'; left out when there is no base to measure by.
   */
  oran?: string
  /**
   * A short remark beside the figure, with `ekIpucu` as the explanation for it.
   */
  ek?: string
  ekIpucu?: string
  ipucu?: string
  /**
   * `tip` names the group of patients to list, `baslik` the heading for them.
   */
  liste?: { tip: TahsilatChip; baslik: string }
}

/** Any figure may be missing in what a server sends. */
type Ozet = { [A in keyof RomOzet]?: RomOzet[A] | null }

const lira = (tutar: unknown) => para(tutar, '—')
/**
 * Null stands for "no ratio" when the base is 0 or negative, which also avoids dividing by 0. The
 * share itself may be negative or above 100.
 */
const yuzde = (pay: number, payda: number) => (payda > 0 ? (pay / payda) * 100 : null)
/**
 * Used for target ratios only: a target of 0 or less says nothing, while 0 % collected is a real
 * result.
 */
const artiysa = (oran: number | null) => (oran !== null && oran > 0 ? oran : null)
/**
 * Joins the lines of a tooltip. A condition that fails passes false and leaves no empty line
 * behind.
 */
const satirlar = (...metinler: (string | false)[]) => metinler.filter(Boolean).join('\n')
const TIKLA = 'Tıkla: hasta listesi'

/**
 * Shares of the month-start debt without orthodontics; the second of each pair leaves out the patients whose plan was
 * pulled back during the month.
 */
function romOranlari(o: Ozet) {
  // Missing amounts count as 0 here. With 120.000 ₺ of debt, 20.000 ₺ of it orthodontic, the base
  // is 100.000 ₺.
  const borc = sayi(o.ayBasiAktifBorc) - sayi(o.ayBasiOrtoBorc)
  const donenBorc = sayi(o.kesinDonenAyBasiBorc)
  // The pulled-back patients leave the base as well as the amounts measured by it. If they held
  // 20.000 ₺ of the debt and 500 ₺ of 42.500 ₺ collected, the second ratio is 42.000 / 80.000 =
  // 52.5 %. Taking them out on one side only would skew it.
  const kalanBorc = borc - donenBorc
  const donensizHedef = sayi(o.romHedefSnapshot) - sayi(o.kesinDonenHedef)
  const donensizTahsilat = sayi(o.buAyOdenen) - sayi(o.kesinDonenTahsilat)
  // The second ratios are null unless pulled-back patients had debt at the start of the month,
  // since they would otherwise repeat the first ones.
  return {
    borc,
    kalanBorc,
    donensizHedef,
    donensizTahsilat,
    hedef: artiysa(yuzde(sayi(o.romHedefSnapshot), borc)),
    tahsilat: yuzde(sayi(o.buAyOdenen), borc),
    hedefDonensiz: donenBorc > 0 ? artiysa(yuzde(donensizHedef, kalanBorc)) : null,
    tahsilatDonensiz: donenBorc > 0 ? yuzde(donensizTahsilat, kalanBorc) : null,
  }
}

/**
 * Meant to be spread into a chip: without an orthodontic amount the empty object adds no remark.
 */
const orto = (tutar: unknown, ekIpucu: string) =>
  sayi(tutar) > 0 ? { ek: `🦷 orto ${lira(tutar)} hariç`, ekIpucu } : {}

/** The month's summary bar. */
export function romCipleri(o: Ozet): OzetCipi[] {
  const r = romOranlari(o)
  // The sentence with the ratio, the amount and the reduced base, or false, which `satirlar` then
  // drops.
  const donensiz = (oran: number | null, tutar: number) =>
    oran !== null && `K'ya dönenler hariç: ${yuzdeOndalik(oran)} (${lira(tutar)} / ${lira(r.kalanBorc)})`
  // Tests for null and not for falsiness, so that a ratio of 0 is still shown.
  const oran = (deger: number | null) => (deger === null ? undefined : yuzdeOndalik(deger))
  // The order here is the order on the bar. Each entry is a chip or false. Most conditions compare
  // with null, so that a figure of 0 keeps its chip; the month-start debt must also be above 0
  // once orthodontics is taken off, and the pulled-back chip needs at least one patient. A target
  // that is not yet approved keeps its chip, but without amount, ratio or list.
  const cipler: (OzetCipi | false)[] = [
    o.ayBasiAktifBorc != null &&
      r.borc > 0 && {
        ikon: '💼',
        ad: 'Ay Başı Borç',
        deger: lira(r.borc),
        ...orto(o.ayBasiOrtoBorc, "Ortodonti hastalarının ay başı borcu — Ay Başı Borç'a ve oranlara dahil değil"),
        ipucu: 'Snapshot — ay başı dondurulmuş aktif borç (ORTODONTİ HARİÇ) — tıkla: hasta listesi',
        liste: { tip: 'AYBASI', baslik: 'Ay Başı Aktif Borç (orto hariç)' },
      },
    o.subeAktifBorc != null && {
      ikon: '⏳',
      ad: 'Anlık Aktif Borç',
      deger: lira(o.subeAktifBorc - sayi(o.subeAktifBorcOrto)),
      ...orto(o.subeAktifBorcOrto, "Ortodonti hastalarının aktif borcu — Aktif Borç'a dahil değil"),
      ipucu: satirlar(
        'Anlık Aktif Borç — şubenin ŞU ANKİ tüm borcu, ortodonti hariç.',
        'Ay başı listesinde olmayan, ay içinde borçlanan yeni hastalar da DAHİL.',
        'Ay Başı Borç ise yalnız ay başı listesini sayar — ikisinin farkı tahsilat değil, yeni hastaları da içerir.',
        TIKLA,
      ),
      liste: { tip: 'AKTIF', baslik: 'Anlık Aktif Borç (tüm şube, orto hariç)' },
    },
    o.romHedefSnapshot != null &&
      (o.romHedefOnayli
        ? {
            ikon: '🎯',
            ad: 'RÖM Hedef',
            deger: lira(o.romHedefSnapshot),
            oran: oran(r.hedef),
            ipucu: satirlar(
              "Onaylı RÖM Hedefi — Ay Başı Borç'un %oranı taksitlendirildi",
              donensiz(r.hedefDonensiz, r.donensizHedef),
              TIKLA,
            ),
            liste: { tip: 'ROMHEDEF', baslik: 'RÖM Hedef' },
          }
        : { ikon: '🎯', ad: 'RÖM Hedef', deger: '— bekliyor', ipucu: 'Henüz müdür onaylamadı' }),
    o.buAyPlanli != null && {
      ikon: '📅',
      ad: 'RÖM Plan',
      deger: lira(o.buAyPlanli),
      ipucu: "Bu ay alınması beklenen açık plan toplamı (= tablo 'Bu Ay Planlı')",
    },
    o.buAyOdenen != null && {
      ikon: '✓',
      ad: 'RÖM Tahsilat',
      deger: lira(o.buAyOdenen),
      oran: oran(r.tahsilat),
      ipucu: satirlar(
        'Bu ay snapshot hastalardan alınan tahsilat (ortodonti hariç)',
        donensiz(r.tahsilatDonensiz, r.donensizTahsilat),
        TIKLA,
      ),
      liste: { tip: 'ROMTAHSILAT', baslik: 'RÖM Tahsilat' },
    },
    o.ertelendi != null && {
      ikon: '↘',
      ad: 'Ertelendi',
      deger: lira(o.ertelendi),
      ipucu: 'Bu ay ertelenen (aynı ay içi) toplam',
    },
    o.fail != null && { ikon: '💀', ad: 'Fail', deger: lira(o.fail), ipucu: 'Bu ay fail (sonraki aya kaçan) toplam' },
    sayi(o.kesinDonenAdet) > 0 && {
      ikon: '↩',
      ad: 'Kesinleşmemişe Dönen',
      deger: lira(o.kesinDonenAyBasiBorc),
      ek: `${o.kesinDonenAdet} hasta${sayi(o.kesinDonenHedef) > 0 ? ` · hedef ${lira(o.kesinDonenHedef)}` : ''}`,
      ipucu: satirlar(
        "Ay başı snapshot'a onaylı girip ay içinde kesinleşmemişe çekilen hastalar — Ay Başı Borç ve RÖM Hedef bu tutarı hâlâ içerir.",
        `Hedef payı: ${lira(sayi(o.kesinDonenHedef))} · Tahsilat payı: ${lira(sayi(o.kesinDonenTahsilat))}`,
        r.tahsilatDonensiz !== null &&
          `K'ya dönenler hariç RÖM oranı: ${yuzdeOndalik(r.tahsilatDonensiz)}${r.hedefDonensiz === null ? '' : ` · hedef oranı: ${yuzdeOndalik(r.hedefDonensiz)}`}`,
        TIKLA,
      ),
      liste: { tip: 'KESINDONEN', baslik: 'Kesinleşmemişe Dönen' },
    },
    o.hastaAdet != null && {
      ikon: '👥',
      ad: 'hasta',
      deger: String(o.hastaAdet),
      ek: o.buAyHastaAdet == null ? undefined : `${o.buAyHastaAdet} RÖM`,
    },
  ]
  // Takes out the entries whose condition failed; the callers get chips only.
  return cipler.filter((cip) => !!cip)
}
