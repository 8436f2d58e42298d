/*
 * Holds the rules and wording of the end of the day, apart from any page. Lookup tables turn the
 * stored codes for status, verdict, metric and focus into names, icons and colours, while kaydiOku
 * unpacks the record kept with a sent day. Two functions decide on the sending, pencereKapali by
 * the clock and gonderimEngeli by the open control points; both return the reason as text, and an
 * empty text means no objection. The pool is treated apart from the other points in both the help
 * and the decision, as an explanation is enough for it.
 */
import type { CrmGunSonu, CrmGunSonuKontrol, GunSonuKaydi, SurecMetrik } from './types'

const DURUMLAR: Record<string, { ad: string; rozet: string } | undefined> = {
  '': { ad: 'Bekleniyor', rozet: '' },
  SUBMITTED: { ad: 'Gönderildi', rozet: 'badge-warning' },
  APPROVED: { ad: 'Onaylandı', rozet: 'badge-success' },
}
/**
 * A missing status counts as not yet sent; an unknown one is shown by its own code, without a
 * badge colour.
 */
export const durumGorunumu = (durum: string | null) => DURUMLAR[durum ?? ''] ?? { ad: durum, rozet: '' }

export type Renk = 'yesil' | 'sari' | 'kirmizi' | 'gri'
export const YAZI_RENKLERI: Record<Renk, string> = {
  yesil: 'text-success',
  sari: 'yazi-sari',
  kirmizi: 'text-error',
  gri: 'opacity-70',
}
export const NOKTA_RENKLERI: Record<Renk, string> = {
  yesil: 'bg-success',
  sari: 'bg-warning',
  kirmizi: 'bg-error',
  gri: 'bg-base-300',
}

/**
 * The keys are the verdict texts themselves, so a changed wording no longer finds its icon. The
 * satisfies clause checks the entries yet keeps the exact keys, from which Verdict is derived.
 */
export const VERDICTLER = {
  'Güçlü gün': { ikon: '🌟', renk: 'yesil', performans: 'iyi' },
  'İyi gün': { ikon: '👍', renk: 'yesil', performans: 'iyi' },
  'Dikkat gereken gün': { ikon: '⚠️', renk: 'sari', performans: 'normal' },
  'Toparlanması gereken gün': { ikon: '🔴', renk: 'kirmizi', performans: 'zayif' },
} as const satisfies Record<string, { ikon: string; renk: Renk; performans: Performans }>
export type Verdict = keyof typeof VERDICTLER
export const verdictBul = (ad: string | undefined) =>
  (VERDICTLER as Record<string, (typeof VERDICTLER)[Verdict] | undefined>)[ad ?? '']

const METRIK_ADLARI: Record<string, string | undefined> = {
  'cevap-hizi': 'Cevap Hızı',
  'gorusme-kalitesi': 'Görüşme Kalitesi',
}
/**
 * A metric without a name here appears under its key.
 */
export const metrikAdi = (key: string) => METRIK_ADLARI[key] ?? key
/** The point to focus on by the full name of the metric it belongs to. */
export const odakAdi = (tekOdak: string, metrikler: readonly SurecMetrik[]) =>
  metrikler.find(({ ad }) => ad.includes(tekOdak) || tekOdak.includes(ad))?.ad ?? tekOdak

export const PERFORMANSLAR = { iyi: '👍 İyi', normal: '👌 Normal', zayif: '👎 Zayıf' } as const
export type Performans = keyof typeof PERFORMANSLAR
export const ODAKLAR = { hiz: 'Hız', takip: 'Takip', kalite: 'Kalite', randevu: 'Randevu' } as const
export type Odak = keyof typeof ODAKLAR
/**
 * A code that is not listed, the empty one included, comes back unchanged.
 */
export const performansAdi = (kod: string) => (PERFORMANSLAR as Record<string, string | undefined>)[kod] ?? kod
export const odakSecimi = (kod: string) => (ODAKLAR as Record<string, string | undefined>)[kod] ?? kod

/** What was kept with a sent day; a text that can't be read holds nothing. */
export function kaydiOku(metin: string | null): GunSonuKaydi {
  try {
    // Empty text is read as an empty object, and a stored JSON null becomes one too, so callers
    // can read fields without a check.
    return (JSON.parse(metin || '{}') as GunSonuKaydi | null) ?? {}
  } catch {
    return {}
  }
}

export type KontrolId =
  | 'donulecek-aranmayan'
  | 'kesinlesmemis-kontrol'
  | 'hatirlatmasiz'
  | 'bekleyen-randevu-kontrol'
  | 'cevapsiz-bekleyen'
  | 'aramasiz-olumsuz'
/** The pool is no error: what is left of it is explained. */
export const HAVUZ: KontrolId = 'donulecek-aranmayan'

/** What to do about the open cases; *bold* stands between asterisks. */
const YARDIMLAR: Partial<Record<KontrolId, string>> = {
  'kesinlesmemis-kontrol':
    'Hastaya tıklayıp kartını açın. *↩ HTB soru bekliyor* satırlarında amber şeritten *Cevapla* deyin — takip notu yazmak o satırı düşürmez. *📝 bu ay takip notu yok* satırlarında *Takip Notu* ekleyin; HTB sorusuna verdiğiniz cevap da takip sayılır. *⏰ takip günü geçti* satırlarında verdiğiniz takip günü geçmiş — yeni takip notu girip *yeni bir tarih* verin ya da takibi bırakın.',
  hatirlatmasiz:
    'Satırdaki sebep: *🚫 randevuya gelmedi · yeni adım yok* → hasta takvimde boşlukta, randevu ya da sonraki arama girin. *⏰ sonraki arama … geçti* → söz verilen gün geçmiş; arayıp görüşme notu ekleyin ya da yeni bir tarih koyun.',
  'cevapsiz-bekleyen':
    'Bu hastalar sana yazdı ve son sözü onlarda kaldı; mesajdan sonra henüz arama/görüşme notu yok. *Ara*, *görüşme notu ekle* ya da *WhatsApp\'tan cevap ver* — dönünce hasta listeden otomatik düşer. Liste *18:00\'a kadar* gelen mesajları kapsar; 18:00–19:00 arası gelenler gün sonunu kilitlemez ama "Cevap Hızı" metriğinde geç sayılır.',
  'aramasiz-olumsuz':
    'Bu hastalara *son 7 günde hiç temas etmeden* (ne arama ne WhatsApp) "olumsuz" dedin. Olumsuz kalıcı bir karardır: lead görünürlükten düşer, bir daha kimse dokunmaz. Ara ve doğrula, ya da meşru kategori seç (yanlış numara / başka yerde / konum uzak / vefat / yanlış tıkla).',
}
/** The bold word that leads to the pool's people. */
export const HAVUZ_SAYFASI = 'Leads'
const HAVUZ_YARDIMI = ` — bu hastaların listesi *${HAVUZ_SAYFASI}* sayfasında; durum filtresinden "Aranmayan" ve "Dönülecek" seçip çalışabilirsiniz. Saat 20:00'dan sonra bu hastalarda görüşme notu girilemez ve durum değiştirilemez.`
const HAVUZ_ACIKLAMASI =
  ' *Bitiremediyseniz sayfanın altındaki açıklama kutusuna sebebini yazın — yöneticinize iletilir, yazmadan gün sonu gönderilemez.*'

/** The help on a control point in pieces, of which every second one is bold. */
export function kontrolYardimi({ id, bilgi, count }: CrmGunSonuKontrol): string[] {
  // The empty first piece puts bilgi in second place and so makes it bold. The rest begins with
  // plain text, which keeps the alternation: Leads becomes the fourth piece and is bold again. An
  // asterisk inside bilgi does no harm, as it is not split.
  if (id === HAVUZ) return ['', bilgi, ...`${HAVUZ_YARDIMI}${count > 0 ? HAVUZ_ACIKLAMASI : ''}`.split('*')]
  // Splitting at the asterisks puts bold text at the odd indexes, provided that they come in
  // pairs; a point without help gives an empty list.
  return YARDIMLAR[id]?.split('*') ?? []
}

const iki = (n: number) => String(n).padStart(2, '0')
/**
 * Minutes since midnight as a clock time: 1425 gives 23 and 45, hence 23:45.
 */
const saat = (dakika: number) => `${iki(Math.floor(dakika / 60))}:${iki(dakika % 60)}`
const ACILIS = 18 * 60
const KAPANIS = 23 * 60 + 45
/** Why no day can be sent at this time; empty in the evening. */
export function pencereKapali(an: Date): string {
  // Seconds are dropped and the hours are local to the device. As the comparison below is strict,
  // the closing minute still belongs to the window: 23:45:59 gives 1425 and passes, 23:46 gives
  // 1426 and does not.
  const dakika = an.getHours() * 60 + an.getMinutes()
  if (dakika < ACILIS) return `${saat(ACILIS)}'dan sonra gönderilebilir`
  return dakika > KAPANIS ? `${saat(KAPANIS)}'ten sonra gönderilemez` : ''
}

/** What keeps a day from being sent, apart from the time. */
export function gonderimEngeli({ controls }: Pick<CrmGunSonu, 'controls'>, aciklama: string): string {
  // Points with nothing open don't count, and a missing list is taken as empty.
  const acik = (controls ?? []).filter((k) => k.count > 0)
  // The pool is asked about first, so with a blocker open as well the agent reads of the
  // explanation until one is written; blanks don't count.
  if (acik.some((k) => k.id === HAVUZ) && !aciklama.trim()) return '✍️ Kalan hastalar için açıklama yaz'
  // Severities error and warn don't hold the day back, nor does the pool once explained, whatever
  // its severity.
  return acik.some((k) => k.id !== HAVUZ && k.severity === 'blocker')
    ? '🔒 Blocker hatalar var — önce kontrolleri tamamla'
    : ''
}
