/*
 * Describes the list of model requests as data: how each state looks, and which columns there are
 * and how they sort, filter and print.
 */
import { cizgili } from '../../shared/bicim'
import { type Sutun } from '../../shared/liste/tablo'
import { tarihGoster } from '../../shared/tarih'
import type { ModelTalep, ModelTalepDurum } from './types'

export const MODEL_DURUMLARI = {
  0: { ad: 'Talep Edildi', ikon: '📋', renk: '#94a3b8' },
  1: { ad: 'Başlandı', ikon: '⏳', renk: '#f59e0b' },
  2: { ad: 'Bitti', ikon: '✓', renk: '#16a34a' },
} as const satisfies Record<ModelTalepDurum, object>

/**
 * Start and finish are null until they happen, so a dash goes along for them.
 */
const tarih = (deger: unknown) => tarihGoster(deger, '—')
/**
 * Shared by the columns that are filtered and printed alike; the note column sets its own and
 * leaves out `yaz`.
 */
const suzulen = { suzulur: true, ornek: '...', yaz: cizgili } as const
/**
 * `klinik` is no field of a request: its value is the branch's short name, or the full one if that
 * is empty.
 */
export const MODEL_SUTUNLARI: readonly Sutun<ModelTalep>[] = [
  { alan: 'modelTalepTarihi', ad: 'Talep Tarihi', tur: 'tarih', yaz: tarih },
  { alan: 'olcuId', ad: 'Takip', ...suzulen },
  { alan: 'klinik', ad: 'Klinik', siralanmaz: true, deger: (m) => m.subeRumuz || m.subeAd },
  { alan: 'doktorAdSoyad', ad: 'Doktor', siralanmaz: true, uzun: true, ...suzulen },
  { alan: 'hastaAdSoyad', ad: 'Hasta', siralanmaz: true, uzun: true, ...suzulen },
  { alan: 'modelBaslamaTarihi', ad: 'Başlama', siralanmaz: true, yaz: tarih },
  { alan: 'modelBitimTarihi', ad: 'Bitiş', siralanmaz: true, yaz: tarih },
  { alan: 'durum', ad: 'Durum', siralanmaz: true },
  { alan: 'aciklama', ad: 'Açıklama', siralanmaz: true, suzulur: true, ornek: '...', uzun: true },
]
