/*
 * Describes the columns of a table of doctors' figures: heading, group, explanation, the field to
 * sort by and how a row becomes a cell's text. Most entries go through kolon, which picks
 * formatter and alignment from the kind of figure; the two that show a pair are written out by
 * hand, since no single field stands behind them. No rows are held here: a caller hands a row to
 * yaz and gets finished text, while sorting works on the raw field.
 */
import { para, sayi, tamSayi, yuzdeOndalik } from '../../../shared/bicim'
import type { Esikler } from '../derece'
import type { HekimAnalizSatiri } from './types'

/**
 * The emoji is part of the value, so a group matches only when it is written exactly like this.
 */
type Grup = '📋 Anlaşma' | '🎯 CRM' | '💰 Ciro' | '🏦 Bakiye'
/**
 * The remarks are a list of objects and have no order to sort by, so a column can't name them.
 */
export type SiraliAlan = Exclude<keyof HekimAnalizSatiri, 'yorumlar'>
export interface HekimKolonu {
  ad: string
  grup: Grup
  /** What the figure means, line by line. */
  ipucu: string
  /** The field it shows and sorts by; pairs of figures don't sort. */
  alan?: SiraliAlan
  /**
   * Gives the text of the cell, dash included. It must not be used for sorting, because a
   * formatted amount doesn't compare as a number.
   */
  yaz: (satir: HekimAnalizSatiri) => string
  ortali?: boolean
  /** Its figures may stand on two lines. */
  bolunur?: boolean
  vurgulu?: boolean
  /**
   * In the order that derecesi takes them, high bound first. Both bounds are inclusive: with [60,
   * 40] a rate of 60 is high, 59.9 and 40 are ideal, 39.9 is low.
   */
  esikler?: Esikler
}

/**
 * An amount of 0 shows as a dash, so that empty cells recede. Counts and rates don't pass through
 * here.
 */
const tutar = (deger: unknown) => (sayi(deger) ? para(deger) : '—')
/**
 * The kind decides two things at once: the formatter, and that amounts aren't centred while counts
 * and rates are.
 */
const kolon = (
  tur: 'adet' | 'tutar' | 'oran',
  grup: Grup,
  alan: SiraliAlan,
  ad: string,
  ipucu: readonly string[],
  ek: Pick<HekimKolonu, 'vurgulu' | 'esikler'> = {},
): HekimKolonu => {
  // Looked up once when the column is made, not for every cell.
  const bicim = { adet: (deger: unknown) => tamSayi(deger), tutar, oran: (deger: unknown) => yuzdeOndalik(deger) }[tur]
  // The extras are spread last, so they would win over a value set before them; their type admits
  // just the emphasis and the thresholds.
  return { ad, grup, ipucu: ipucu.join('\n'), alan, ortali: tur !== 'tutar', yaz: (s) => bicim(s[alan]), ...ek }
}

export const HEKIM_KOLONLARI: readonly HekimKolonu[] = [
  kolon('adet', '📋 Anlaşma', 'gorusulenHasta', 'Görü\u00adşülen', [
    'Dönemde bu hekimin planı açılan TEKİL hasta sayısı.',
    'Onaylı ve kesinleşmemiş planlar birlikte sayılır; aynı hastanın iki planı varsa bir kez sayılır.',
  ]),
  kolon(
    'tutar',
    '📋 Anlaşma',
    'onay',
    'Onaylanan',
    [
      'Dönemde ONAYLANAN plan satırlarının tutarı (tedavi_plan_detay.ucret).',
      'Tarih ölçütü: planın onaylanma tarihi.',
      'Görüşme sırasında plandan çıkarılan (silinen) diş satırları HARİÇTİR.',
    ],
    { vurgulu: true },
  ),
  kolon('tutar', '📋 Anlaşma', 'kesinlesmemis', 'Kesinleş\u00admemiş', [
    'Görüşülmüş ama onaya dönmemiş plan tutarı.',
    'Tarih ölçütü: ön görüşme tarihi. Yani "masaya yatan ama kapanmayan iş".',
  ]),
  kolon(
    'oran',
    '📋 Anlaşma',
    'kabulOran',
    'Kabul',
    [
      'Onaylanan ÷ (Onaylanan + Kesinleşmemiş)',
      'Hekimin önüne gelen işin yüzde kaçını anlaşmaya çevirdiği.',
      'Eşikler: Yüksek ≥%60 · İdeal ≥%40 · altı düşük.',
    ],
    { esikler: [60, 40] },
  ),
  kolon('tutar', '📋 Anlaşma', 'hastaBasi', 'Hasta başı', [
    'Onaylanan ÷ planı onaylanan hasta sayısı.',
    'Bir anlaşmanın ortalama büyüklüğü — vaka profilini gösterir.',
    'Yüksek hasta başı + düşük kabul oranı = büyük plan yapıp az kapatmak.',
  ]),
  kolon('tutar', '🎯 CRM', 'crmOnay', 'CRM onay', [
    'CRM sorumlusu atanmış hastalardan gelen onaylı tutar.',
    'Ayrım hasta.sorumlu üzerinden yapılır: sorumlusu dijital kullanıcı ise CRM,',
    'sorumlusu yoksa direkt (walk-in) sayılır.',
  ]),
  kolon('oran', '🎯 CRM', 'crmPayi', 'CRM payı', [
    'CRM onay ÷ toplam onay.',
    'Hekimin işinin ne kadarının reklamla gelen hastadan geldiği.',
    'Yüksek pay = bu hekimin performansı doğrudan CRM maliyetine (CAC) bağlı.',
  ]),
  {
    ad: 'CRM / Direkt kabul',
    grup: '🎯 CRM',
    ortali: true,
    bolunur: true,
    ipucu: [
      'Her kaynak için ayrı kabul oranı: CRM hastası / direkt hasta.',
      'Aralarındaki fark büyükse hekim hasta kaynağına bağımlı demektir.',
      'Örnek: direkt %70 · CRM %36 → soğuk lead ikna edilemiyor.',
    ].join('\n'),
    // Both rates are formatted on their own, so one that is missing doesn't take the other with
    // it.
    yaz: (s) => `${yuzdeOndalik(s.crmKabulOran)} / ${yuzdeOndalik(s.direktKabulOran)}`,
  },
  kolon(
    'tutar',
    '💰 Ciro',
    'ciro',
    'Ciro',
    [
      'Dönemde bu hekime yazılan TAHSİLAT — kasaya giren para.',
      'Kaynak: ödeme kayıtlarının hekime bağlı olanları (tedaviye bağlı borç satırları değil).',
      "iyzico'da blokede bekleyen tutar HARİÇTİR; hesaba geçtiği gün ciroya girer.",
      'Not: harici ödemelerin hekim bilgisi tutulmadığı için bu kolona dağıtılamaz.',
    ],
    { vurgulu: true },
  ),
  kolon('tutar', '💰 Ciro', 'donemBorc', 'Üretilen iş', [
    'Dönemde OLUŞAN BORÇ — hekimin bu ay ürettiği iş hacmi.',
    '',
    'Bir tedavi hastaya işlendiğinde sisteme negatif bir borç kaydı düşer;',
    'bu kolon o kayıtların toplamıdır (işaret çevrilmiş hâli).',
    '',
    'Neden ayrı bir kolon: CİRO ile bu ayın işi aynı şey değildir.',
    'Bu ay kasaya giren para, aylar önce anlaşılmış bir planın taksiti olabilir.',
    'İkisini yan yana görünce "bu ay ürettiğinin ne kadarını tahsil etti" sorusu cevaplanır.',
    '',
    'ANLAŞMA ile de aynı değildir: anlaşma plan onaylandığında oluşur,',
    'üretilen iş ise tedavi fiilen hastaya işlendiğinde oluşur.',
  ]),
  kolon(
    'oran',
    '💰 Ciro',
    'ciroUretimOran',
    'Ciro / Üretim',
    [
      'Ciro ÷ Üretilen iş.',
      '%100 civarı = tahsilat üretimle aynı hızda ilerliyor.',
      '%100 altı = bu ay üretilen işin bir kısmı henüz tahsil edilmemiş.',
      '%100 üstü = eski dönemlerin tahsilatı da bu aya girmiş.',
    ],
    { esikler: [100, 80] },
  ),
  {
    ad: 'İmplant bağ. → tak.',
    grup: '💰 Ciro',
    ortali: true,
    ipucu: [
      'Bağlanan: dönemde ONAYLANAN plandaki implant adedi (satış).',
      'Takılan: dönemde fiilen UYGULANAN implant adedi (bağlayan hekim üzerinden).',
      '',
      'İkisi eşit olmak zorunda değildir; takılan implant önceki dönemde bağlanmış olabilir.',
      'Bağlanan > Takılan = uygulama geriden geliyor.',
      'Takılan > Bağlanan = önceki dönem planları uygulanıyor.',
    ].join('\n'),
    // The counts are written as they are, so a zero stays readable: "3 → 0" means three sold and
    // none placed yet.
    yaz: (s) => `${s.baglananImplant} → ${s.takilanImplant}`,
  },
  kolon('tutar', '🏦 Bakiye', 'bakiye', 'Hekime yazılan', [
    'TÜM ZAMANLAR · −Σ(ödeme + kesinti)',
    'Bu hekime yazılmış borç ve tahsilatların birikmiş farkı;',
    'yani geçmişten bugüne yaptığı işin ne kadarı hâlâ tahsil edilmemiş.',
    '',
    'DİKKAT: Şubenin aktif borcuna eşit değildir.',
    'Şube hesabı yalnızca bakiyesi negatif olan hastaları sayar ve eski hastaları dışlar;',
    'burada ise her ödeme satırı hekimine dağıtılır.',
  ]),
]
