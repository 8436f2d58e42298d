/*
 * Turns a branch's summary of unpaid instalments into the frame's button and a printable list.
 * Both go through `hatirlatmaGruplari`, which drops empty groups and formats the sums, so that
 * button and print tell the same figures in the same order. The summary may lack any of its
 * fields; the defaults are filled in here, and callers need not prepare it.
 */
import { para, sayi } from '../../shared/bicim'
import { html, pencereYazdir } from '../../shared/cikti/yazdir'
import type { Ton } from '../../shared/renk'
import { tarihSaatGoster } from '../../shared/tarih'

/** An instalment that the branch has to ask for. */
export interface HatirlatmaSatir {
  detayId: number
  hastaId: number
  /**
   * An empty name is printed as a dash.
   */
  hastaAd: string
  hastaTel: string | null
  /** What is still to be paid of it. */
  kalan: number
  /** yyyy-mm-dd, mostly with HH:MM. */
  sonrakiRandevuTarih?: string
}
/** A branch's instalments by when they fall due; whatever is missing counts as 0. */
export interface HatirlatmaOzet {
  yarinSayi?: number
  yarinTutar?: number
  yarinHastalar?: HatirlatmaSatir[]
  bugunSayi?: number
  bugunTutar?: number
  bugunHastalar?: HatirlatmaSatir[]
  gecikmisSayi?: number
  gecikmisTutar?: number
  gecikmisHastalar?: HatirlatmaSatir[]
  /**
   * Days since the oldest late instalment fell due; 0 or missing leaves the remark "en eski" out.
   */
  enEskiGecikmeGun?: number
}

interface HatirlatmaGrubu {
  ad: 'Yarın' | 'Bugün' | 'Gecikmiş'
  isaret: string
  sayi: number
  /**
   * Already formatted for display, such as "1.500 ₺", so it can't be added up any more.
   */
  tutar: string
  hastalar: readonly HatirlatmaSatir[]
  /**
   * Set for the late group alone.
   */
  enEski?: number
}
/** The groups that hold an instalment, the next ones first. */
export const hatirlatmaGruplari = (o: HatirlatmaOzet): HatirlatmaGrubu[] =>
  (
    [
      { ad: 'Yarın', isaret: '🔵', sayi: o.yarinSayi, tutar: o.yarinTutar, hastalar: o.yarinHastalar },
      { ad: 'Bugün', isaret: '🟡', sayi: o.bugunSayi, tutar: o.bugunTutar, hastalar: o.bugunHastalar },
      {
        ad: 'Gecikmiş',
        isaret: '🔴',
        sayi: o.gecikmisSayi,
        tutar: o.gecikmisTutar,
        hastalar: o.gecikmisHastalar,
        enEski: o.enEskiGecikmeGun,
      },
    ] as const
  )
    .map((g) => ({ ...g, sayi: sayi(g.sayi), tutar: para(g.tutar), hastalar: g.hastalar ?? [] }))
    .filter((g) => g.sayi > 0)

/**
 * Adds up the counts that came with the summary, not the lengths of the lists: `{ yarinSayi: 3 }`
 * gives 3 even without a list of patients.
 */
export const hatirlatmaAdedi = (o: HatirlatmaOzet) => sayi(o.yarinSayi) + sayi(o.bugunSayi) + sayi(o.gecikmisSayi)
/** What has to be collected by this evening. */
export const vadesiGelen = (o: HatirlatmaOzet) => sayi(o.bugunSayi) + sayi(o.gecikmisSayi)

/**
 * The names as they read after a number. It is keyed by the group's `ad`, so a new group needs its
 * entry here too.
 */
const kucuk = { Yarın: 'yarın', Bugün: 'bugün', Gecikmiş: 'gecikmiş' }
/**
 * One due today and two late give "1 bugün" and "2 gecikmiş"; the caller joins them as it needs.
 */
const adetleri = (gruplar: readonly HatirlatmaGrubu[]) => gruplar.map((g) => `${g.sayi} ${kucuk[g.ad]}`)

/** How the frame's button words and colours the summary. */
export function hatirlatmaDugmesi(o: HatirlatmaOzet): { ton: Ton | null; etiket: string; ipucu: string } {
  const gruplar = hatirlatmaGruplari(o)
  // From here on at least one group holds something, which lets the tone below fall back to
  // `info`: only tomorrow's instalments can be left then.
  if (!gruplar.length) return { ton: null, etiket: 'Tahsilat', ipucu: 'Bekleyen ödeme yok' }
  const satirlar = gruplar.map(
    (g) => `${g.isaret} ${g.ad}: ${g.sayi} ödeme · ${g.tutar}${g.enEski ? ` (en eski ${g.enEski} gün)` : ''}`,
  )
  // The most pressing group decides: a single late instalment makes the button `error`, however
  // many are due today or tomorrow.
  return {
    ton: o.gecikmisSayi ? 'error' : o.bugunSayi ? 'warning' : 'info',
    etiket: adetleri(gruplar).join(' · '),
    ipucu: [...satirlar, '— Tahsilat Takip ekranını aç'].join('\n'),
  }
}

/** 05.06 or 05.06 14:30; a text of another form stays as it is. */
export const kisaRandevu = (metin: string | undefined) =>
  (metin ?? '').replace(/^\d{4}-(\d{2})-(\d{2})(?:\s+(\d{2}:\d{2}))?.*$/s, (_, ay, gun, saat) =>
    [`${gun}.${ay}`, saat].filter(Boolean).join(' '),
  )

export function hatirlatmaYazdir(o: HatirlatmaOzet, subeAd: string) {
  const gruplar = hatirlatmaGruplari(o)
  const adet = hatirlatmaAdedi(o)
  // Kept as plain text, because it serves as the heading and as the window's title, and each place
  // escapes it for itself.
  const baslik = `Tahsilat Hatırlatma — ${subeAd}`
  // `html` escapes the values put into it, so a name such as "<b>ALİ" is printed as it is written.
  // The inner sections and rows are built with `html` as well; as ordinary strings their tags
  // would come out as text.
  const govde = html`<h1>💰 ${baslik}</h1>
    <p>${tarihSaatGoster(new Date())} · ${adet} ödeme</p>
    ${gruplar.map(
      (g) =>
        html`<section>
          <h2>
            ${g.isaret} <b>${g.ad}</b> ${g.sayi} ödeme · ${g.tutar}${g.enEski ? ` · en eski ${g.enEski} gün` : ''}
          </h2>
          <table>
            <thead>
              <tr>
                <th>#</th>
                <th>Hasta</th>
                <th>Telefon</th>
                <th>Sonraki Randevu</th>
                <th class="sag">Kalan</th>
              </tr>
            </thead>
            <tbody>
              ${g.hastalar.map(
                (s, i) =>
                  html`<tr>
                    <td>${i + 1}</td>
                    <td>${s.hastaAd || '—'}</td>
                    <td>${s.hastaTel}</td>
                    <td>${kisaRandevu(s.sonrakiRandevuTarih)}</td>
                    <td class="sag">${para(s.kalan)}</td>
                  </tr>`,
              )}
            </tbody>
          </table>
        </section>`,
    )}
    <p><b>Toplam: ${adet} ödeme</b> · ${gruplar.map((g, i) => `${i ? ' · ' : ''}${g.isaret} ${adetleri([g])[0]}`)}</p>`
  // The style keeps a group from being split between two printed pages where it fits on one.
  pencereYazdir(baslik, govde, { bicim: 'section{break-inside:avoid}', dugme: '🖨 Yazdır / PDF' })
}
