/*
 * Decides which candidates for a move or copy to an orthodontics branch are listed, how their
 * values are shown and what the user is asked beforehand. It keeps no state and sends no requests:
 * filter, comparison texts and questions are worked out from the rows passed in. The questions are
 * therefore only as current as those rows.
 */
import { para, sayi } from '../../shared/bicim'
import type { Hal } from '../../shared/liste/isaretliler'
import { topla } from '../../shared/liste/liste'
import { icerir } from '../../shared/metin'
import type { SoruSecenek } from '../../shared/pencere/useAlert'
import { ayAdi } from '../../shared/tarih'
import type { OrtoAdayListesi, OrtoPlanTip, OrtoTasimaAday, OrtoTasimaLog, OrtoTasimaMod } from '../types'

/** The month whose collection record goes along. */
export const donemMetni = ({ donemAy, donemYil }: OrtoAdayListesi) =>
  donemAy ? `${ayAdi(donemAy)} ${donemYil} ayının` : 'bu ayın'

/** A missing amount and 0 say the same in these columns. */
export const varsaPara = (miktar: unknown) => (sayi(miktar) ? para(miktar) : '—')

const PLAN_TIPLERI: Record<OrtoPlanTip, { isaret: string; ipucu: string }> = {
  ORTO: { isaret: '🦷', ipucu: 'Ortodonti planı — kopyaya/hedefe taşınır' },
  KARISIK: { isaret: '✂', ipucu: 'Orto ve normal kalemi aynı planda — plan bölünür' },
  NORMAL: { isaret: '◻', ipucu: 'Normal plan — kaynak kayıtta kalır' },
}
/**
 * A type that the table does not know is shown as a normal plan instead of leaving the caller with
 * undefined.
 */
export const planTipi = (tip: OrtoPlanTip) => PLAN_TIPLERI[tip] ?? PLAN_TIPLERI.NORMAL

/**
 * An empty string in a field means that it does not filter.
 */
export interface OrtoFiltre {
  hasta: string
  telefon: string
  plan: '' | 'O' | 'K'
  uyari: '' | 'var' | 'yok'
}
/**
 * A function, so each call gives a new object: changing one filter cannot spoil the empty one used
 * for the next reset.
 */
export const bosFiltre = (): OrtoFiltre => ({ hasta: '', telefon: '', plan: '', uyari: '' })

/**
 * One of the three is enough. A mismatch between debt and collection does not count here; it only
 * colours the question before a copy.
 */
const uyarisiVar = (aday: OrtoTasimaAday) =>
  sayi(aday.acikRom) > 0 || !!aday.hedefCiftKayitId || sayi(aday.gelecekRandevu) > 0

/**
 * A missing phone becomes an empty string: it passes while no phone is typed and drops out as soon
 * as one is.
 */
const bosluksuz = (metin: unknown) => String(metin ?? '').replace(/\s/g, '')

/**
 * A candidate must pass all four conditions. `planDurumlar` is a row of letters, so 'OK' is found
 * under 'O' and under 'K', and a candidate without it fails either choice. For 'yok' the right
 * side of the last comparison is false, which lets through those without a warning.
 */
export const adaySuz = (adaylar: readonly OrtoTasimaAday[], filtre: OrtoFiltre) =>
  adaylar.filter(
    (aday) =>
      icerir(aday.adSoyad, filtre.hasta) &&
      // Shown in groups of digits, kept without; both can be typed.
      bosluksuz(aday.telefon).includes(bosluksuz(filtre.telefon)) &&
      (!filtre.plan || aday.planDurumlar?.includes(filtre.plan)) &&
      (!filtre.uyari || uyarisiVar(aday) === (filtre.uyari === 'var')),
  )

/** What goes with a patient who is moved or copied. */
export const ADAY_HALI: Hal<OrtoTasimaAday> = {
  // Two plans read like 'O 1.000 ₺ + K 500 ₺', so a change of state, amount or number of plans
  // shows in the text.
  Planlar: ({ planlar }) => planlar?.map((p) => `${p.durum} ${para(p.tutar)}`).join(' + '),
  Borç: ({ borc }) => varsaPara(borc),
  Tahsilat: ({ tahsilat }) => varsaPara(tahsilat),
  RÖM: ({ acikRom }) => acikRom,
}

/**
 * Removes only `false`, the result of a condition that does not hold. Empty strings are kept, as
 * they are the blank lines between paragraphs; a filter for truthy values would lose them.
 */
const satirlar = (...liste: (string | false)[]) => liste.filter((satir) => satir !== false).join('\n')

/** What is about to happen to the chosen patients; the risky cases give the question its red face. */
export function tasimaSorusu(
  mod: OrtoTasimaMod,
  secilen: readonly OrtoTasimaAday[],
  { hedefAd, subeAd }: { hedefAd: string; subeAd: string },
): SoruSecenek {
  const adet = secilen.length
  const tutar = para(topla(secilen, (a) => a.ortoTutar))
  const rom = topla(secilen, (a) => a.acikRom)
  if (mod === 'saf') {
    // Counts patients, because the field holds the id of a record, while the appointments below
    // are numbers to be added up.
    const cift = secilen.filter((a) => a.hedefCiftKayitId).length
    const gelecek = topla(secilen, (a) => a.gelecekRandevu)
    return {
      type: cift ? 'danger' : 'info',
      title: 'Orto Taşıma',
      confirmText: 'Taşı',
      message: satirlar(
        `${adet} hasta "${hedefAd}" şubesine taşınacak.`,
        '',
        `Orto tutarı: ${tutar}`,
        gelecek > 0 && `İleri tarihli randevu: ${gelecek} (hedef şube takvimine geçecek)`,
        rom > 0 && `Açık RÖM satırı: ${rom} (hasta ile birlikte gider)`,
        cift > 0 && `⚠ ${cift} hastanın hedef şubede aynı isimle kaydı var — çift kayıt oluşabilir`,
        '',
        'Taşıma geri alınabilir.',
      ),
    }
  }
  const bolunen = topla(secilen, (a) => a.karisikPlanSay)
  const tutarsiz = secilen.filter((a) => a.tahsilatTutarsiz === 1).length
  const giden = topla(secilen, (a) => a.ortoRandevuSay)
  // What stays is the rest: 6 appointments in all, 1 of them orthodontic, leave 5. At 0 the line
  // is dropped.
  const kalan = topla(secilen, (a) => a.randevuSay) - giden
  return {
    type: tutarsiz ? 'danger' : 'info',
    title: 'Kopya Oluştur',
    confirmText: 'Kopya Oluştur',
    message: satirlar(
      `${adet} hasta için "${hedefAd}" şubesinde KOPYA kayıt açılacak.`,
      `Hastalar ${subeAd}'de kalmaya devam eder, normal planları orada kalır.`,
      '',
      `Kopyaya taşınacak orto tutarı: ${tutar}`,
      bolunen > 0 && `Bölünecek plan: ${bolunen} (orto kalemleri yeni plana ayrılır)`,
      rom > 0 && `Açık RÖM satırı: ${rom} — SİLİNECEK, sekreter yeniden girer`,
      giden > 0 && `Kopyaya geçecek randevu: ${giden} (orto hekimi)`,
      kalan > 0 && `Kaynak kayıtta kalacak randevu: ${kalan}`,
      tutarsiz > 0 && `⚠ ${tutarsiz} hastada orto borcu ile tahsilat uyuşmuyor, ödeme kaydı elle kontrol edilmeli`,
      '',
      'İşlem geri alınabilir.',
    ),
  }
}

/**
 * The part about reopened rows brings its own comma, so with 0 rows the sentence ends right after
 * the plans. It is used for `tip` 2 only; any other value gets the text of a move.
 */
export function geriAlSorusu({ tip, hastaAdSoyad, kaynakSubeAd, silinenRomSay }: OrtoTasimaLog): SoruSecenek {
  const rom = sayi(silinenRomSay) > 0 ? `, silinen ${silinenRomSay} RÖM satırı geri açılır` : ''
  return {
    type: 'danger',
    title: 'Taşımayı Geri Al',
    confirmText: 'Geri Al',
    message:
      tip === 2
        ? `${hastaAdSoyad} için açılan kopya kayıt silinecek. Orto planları, tedavileri, ödemeleri ve randevuları "${kaynakSubeAd}" kaydına geri döner; bölünen plan tekrar birleşir${rom}.`
        : `${hastaAdSoyad} "${kaynakSubeAd}" şubesine geri dönecek. Randevular, lab ölçüleri ve bu ayın tahsilat kaydı da geri alınır.`,
  }
}
