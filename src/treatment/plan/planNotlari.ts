/*
 * Describes as data each step that a user takes on a plan by writing a note. An entry carries the
 * dialog's words, the rule its note must meet and the request to send. `govde` builds the body
 * from plan, note and category, and `yapildi` recognises the effect in a plan read later.
 */
import type { TedaviPlan } from '../types'
import { gorusmeNotlari, notYeterli } from './plan'
import type { PlanIstegi } from './planIslemleri'

export interface PlanNotIslemi extends Omit<PlanIstegi, 'govde' | 'yapildi'> {
  baslik: string
  /** What is about to happen. */
  metin?: string
  /** The same, where it takes something away. */
  uyari?: { metin: string; kalin: string }
  /** What the plan's sum is here, where money hangs on the step. */
  tutar?: string
  /** The follow-up category is chosen too. */
  kategori?: boolean
  /** The plan's earlier notes are shown first. */
  oncekiler?: boolean
  etiket: string
  zorunlu?: boolean
  etiketEki?: string
  yerTutucu: string
  satir: number
  /** What the dialog opens with. */
  ilkNot?: (plan: TedaviPlan) => string | null
  yeterli?: (not: string) => boolean
  yetersiz?: string
  dugme: string
  mesgulDugme: string
  /** Stays open while its request runs. */
  kilitli?: boolean
  govde: (plan: TedaviPlan, not: string, kategori: number | null) => object
  /**
   * Unlike in `PlanIstegi`, `simdi` can't be undefined here, so a deleted plan has to be dealt
   * with before the call.
   */
  yapildi: (simdi: TedaviPlan, not: string, kategori: number | null, gorulen: TedaviPlan) => boolean
}

/**
 * Called inside `govde`, so the time is taken when the body is built. It is UTC: 01:30 at UTC+3 is
 * sent as 22:30 of the day before.
 */
const simdi = () => new Date().toISOString()
const HARF_KURALI = { zorunlu: true, yeterli: notYeterli, yetersiz: 'Görüşme notu zorunlu (en az 5 harf).' }

/** The steps that are taken with a note: they differ in their words, in what they demand and in what they send. */
export const PLAN_NOT_ISLEMLERI = {
  onay: {
    baslik: 'Ön Onay',
    metin: 'Tedavi ve ödeme kayıtları oluşturulacaktır.',
    etiket: 'Görüşme Notu',
    etiketEki: 'yeni not — önceki notlar korunur',
    yerTutucu: 'Görüşme notu (zorunlu, en az 5 harf)',
    satir: 4,
    ...HARF_KURALI,
    dugme: 'Onayla',
    mesgulDugme: 'İşleniyor...',
    yol: 'onayla',
    // `?? null` keeps both discount keys in the body, since JSON drops undefined ones; a discount
    // of 0 stays 0.
    govde: (plan, gorusmeNot) => ({
      onaylamaTarih: simdi(),
      indirimOran: plan.indirimOran ?? null,
      hekimIndirimi: plan.hekimIndirimi ?? null,
      gorusmeNot,
    }),
    oldu: 'Plan onaylandı — ödeme planına yönlendiriliyor.',
    olmadi: 'Onaylanamadı',
    hastaDegisir: true,
    sonrakiSekme: 'odeme',
    tutar: 'Onaylanacak tutar',
    gorulenPlan: true,
    yapildi: (p) => p.durum === 'O',
  },
  kesinlesmemis: {
    baslik: 'Kesinleşmemiş Plan',
    metin: 'Plan kesinleşmemiş olarak işaretlenecek. Takip kategorisi ve görüşme notu zorunludur.',
    kategori: true,
    etiket: 'Görüşme Notu',
    yerTutucu: 'Tedavi fiyatı uygun gelmedi, indirim oranı beğenilmedi, hasta kararsız...',
    satir: 5,
    ...HARF_KURALI,
    dugme: 'Kaydet',
    mesgulDugme: 'İşleniyor...',
    yol: 'kesinlesmemis',
    // The parameter names become the body's field names, so renaming one changes what is sent.
    govde: (_plan, gorusmeNot, klinikTakipDurumu) => ({ onGorusmeTarih: simdi(), gorusmeNot, klinikTakipDurumu }),
    yapildi: (p) => p.durum === 'K',
    oldu: 'Plan kesinleşmemiş olarak işaretlendi.',
    olmadi: 'İşlem başarısız',
    hastaDegisir: true,
  },
  geriCek: {
    baslik: 'Kesinleşmemiş Yap',
    uyari: { metin: 'Onaylı plan kesinleşmemişe çevrilecek.', kalin: 'Tedavi ve borç kayıtları silinecek.' },
    etiket: 'Neden geri çekiliyor?',
    yerTutucu: 'Geri çekme sebebi (zorunlu, en az 5 harf) — görüşme notlarına eklenir',
    satir: 4,
    ...HARF_KURALI,
    dugme: 'Evet, Çevir',
    mesgulDugme: 'İşleniyor...',
    kilitli: true,
    yol: 'kesinlesmemis-yap',
    govde: (_plan, gorusmeNot) => ({ gorusmeNot }),
    tutar: 'Silinecek borç',
    gorulenPlan: true,
    // `kesinlesmemis` ends in the same state but starts from a new plan, this step from an
    // approved one.
    yapildi: (p) => p.durum === 'K',
    oldu: 'Plan kesinleşmemişe çevrildi.',
    olmadi: 'İşlem başarısız',
    hastaDegisir: true,
  },
  not: {
    baslik: 'Görüşme Notu Ekle',
    oncekiler: true,
    etiket: 'Yeni not',
    yerTutucu: 'Yeni görüşme notu — önceki notların altına eklenir',
    satir: 5,
    // Looser than `HARF_KURALI`: "ok" passes, only blank text fails.
    yeterli: (not) => !!not.trim(),
    yetersiz: 'Not boş olamaz.',
    dugme: 'Notu Ekle',
    mesgulDugme: 'Kaydediliyor...',
    kilitli: true,
    yol: 'gorusme-not',
    govde: (_plan, gorusmeNot) => ({ gorusmeNot }),
    // The same text alone proves nothing, as an earlier note may read alike. If note 4 was seen
    // and 4 and 9 now share the text, the unseen id 9 counts.
    yapildi: (p, not, _kategori, gorulen) =>
      gorusmeNotlari(p).some((n) => n.not === not && !gorusmeNotlari(gorulen).some((eski) => eski.id === n.id)),
    oldu: 'Görüşme notu eklendi.',
    olmadi: 'Kaydedilemedi',
  },
  takip: {
    baslik: 'Klinik Takip',
    kategori: true,
    etiket: 'Takip Notu',
    yerTutucu: 'Takip notu (opsiyonel)',
    satir: 4,
    // Saving replaces this note, so a blank start would wipe the earlier text.
    ilkNot: (plan) => plan.klinikTakipNot,
    dugme: 'Kaydet',
    mesgulDugme: 'Kaydediliyor...',
    kilitli: true,
    yol: 'takip-guncelle',
    // With `yerinde` this body is merged into the plan on screen, so its keys must be the plan's
    // own field names.
    govde: (_plan, not, klinikTakipDurumu) => ({ klinikTakipDurumu, klinikTakipNot: not || null }),
    // An empty note is sent as null, so null is read back as '' before comparing.
    yapildi: (p, not, kategori) => p.klinikTakipDurumu === kategori && (p.klinikTakipNot ?? '') === not,
    yerinde: true,
    oldu: 'Klinik takip durumu güncellendi.',
    olmadi: 'Güncellenemedi',
  },
} as const satisfies Record<string, PlanNotIslemi>
export type PlanNotIslemAdi = keyof typeof PLAN_NOT_ISLEMLERI
