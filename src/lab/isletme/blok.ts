/*
 * Describes the laboratory's stock of blocks for the screens: states, brands and colours to choose
 * from, the table columns, and who may keep the stock. A stored block becomes a form through
 * `forma`, where missing texts turn into empty ones, and `govdesi` turns the form into what is
 * sent. The summary by brand counts the blocks it is handed and asks the server for nothing.
 */
import { para, cizgili } from '../../shared/bicim'
import { grupla } from '../../shared/liste/liste'
import type { Sutun } from '../../shared/liste/tablo'
import { trSirala } from '../../shared/metin'
import { tarihGoster } from '../../shared/tarih'
import { labYoneticisiMi } from '../olcu'
import type { LabBlok, LabBlokDurum, LabBlokKullanim } from './types'

export const BLOK_DURUMLARI = {
  A: { ad: 'Stokta', renk: '#16a34a' },
  B: { ad: 'Kullanımda', renk: '#0ea5e9' },
  C: { ad: 'Bitti', renk: '#dc2626' },
} as const satisfies Record<LabBlokDurum, object>

export const BLOK_MARKALARI = ['DURADENT', 'NACERA', 'XTCERA', 'UPCERA', 'SERAMIK', 'DENTAL_DIREKT', 'PLASTIK']
export const BLOK_RENKLERI = 'HT A1,RENKSIZ,A1,A2,A3,A4,B1,B2,B3,B4,C1,C2,C3,C4,D1,D2,D3,D4,OM0,OM1,OM2'.split(',')

/** Who keeps the stock: the managers, and those who mill. */
export const blokTutar = (rol: string) => labYoneticisiMi(rol) || rol === 'ROLE_LABKAZIMA'

export interface BlokFormu {
  alimTarihi: string
  lotNo: string
  marka: string
  renk: string
  cap: string
  /** An emptied number field gives an empty text. */
  ucret: number | '' | null
  durum: LabBlokDurum
  aciklama: string
}
/**
 * Text fields need a text, so null becomes ''. The price keeps its null, which `govdesi` also
 * restores once the number field has been emptied. A block without a state opens as `A`.
 */
export const forma = (blok: LabBlok): BlokFormu => ({
  alimTarihi: blok.alimTarihi ?? '',
  lotNo: blok.lotNo ?? '',
  marka: blok.marka ?? '',
  renk: blok.renk ?? '',
  cap: blok.cap ?? '',
  ucret: blok.ucret,
  durum: blok.durum || 'A',
  aciklama: blok.aciklama ?? '',
})
/** As it is sent: no price is none, not an empty text. */
export const govdesi = (form: BlokFormu) => ({ ...form, ucret: form.ucret === '' ? null : form.ucret })

const tarih = (deger: unknown) => tarihGoster(deger, '—')
/**
 * Spread last into a column, so its `yaz` would win over one written before it.
 */
const suzulen = { suzulur: true, ornek: '...', yaz: cizgili } as const

/**
 * The clinic shows `subeRumuz`, and `subeAd` where that is empty.
 */
export const KULLANIM_SUTUNLARI: readonly Sutun<LabBlokKullanim>[] = [
  { alan: 'eslestirmeTarihi', ad: 'Eşl.Tarih', tur: 'tarih', yaz: tarih },
  { alan: 'blokLotNo', ad: 'Lot', ...suzulen },
  { alan: 'blokMarka', ad: 'Marka', ...suzulen },
  { alan: 'blokRenk', ad: 'Renk', siralanmaz: true, yaz: cizgili },
  { alan: 'blokCap', ad: 'Çap', siralanmaz: true, yaz: cizgili },
  { alan: 'olcuId', ad: 'Takip', siralanmaz: true, ...suzulen },
  { alan: 'klinik', ad: 'Klinik', siralanmaz: true, deger: (k) => k.subeRumuz || k.subeAd },
  { alan: 'doktorAdSoyad', ad: 'Doktor', siralanmaz: true, uzun: true, ...suzulen },
  { alan: 'hastaAdSoyad', ad: 'Hasta', siralanmaz: true, uzun: true, ...suzulen },
  { alan: 'olcuTipStr', ad: 'Ölçü Tipi', siralanmaz: true, yaz: cizgili },
  { alan: 'uyeSayisi', ad: 'Diş', tur: 'sayi', siralanmaz: true, toplam: String },
]
export const STOK_SUTUNLARI: readonly Sutun<LabBlok>[] = [
  { alan: 'alimTarihi', ad: 'Alım Tarihi', tur: 'tarih', yaz: tarih },
  { alan: 'marka', ad: 'Marka', ...suzulen },
  { alan: 'lotNo', ad: 'Lot No', ...suzulen },
  { alan: 'renk', ad: 'Renk', ...suzulen },
  { alan: 'cap', ad: 'Çap', ...suzulen },
  { alan: 'ucret', ad: 'Ücret', tur: 'sayi', yaz: (ucret) => para(ucret, '—'), toplam: para },
  { alan: 'olcuAdet', ad: 'Kullanım', sinif: 'text-right' },
  { alan: 'durum', ad: 'Durum', siralanmaz: true },
  { alan: 'aciklama', ad: 'Açıklama', siralanmaz: true, suzulur: true, ornek: '...', uzun: true },
]

export interface MarkaSatiri {
  marka: string
  adetler: Record<LabBlokDurum, number>
}
/** How many blocks of each brand are in which state. */
export const markaOzeti = (bloklar: readonly LabBlok[]): MarkaSatiri[] =>
  [...grupla(bloklar, (b) => b.marka || '—')]
    .map(([marka, grup]) => {
      const say = (durum: LabBlokDurum) => grup.filter((b) => b.durum === durum).length
      // All three states are written out, so a state without blocks gives 0 instead of a gap:
      // three blocks of one brand in A, A and C give A 2, B 0, C 1. Blocks without a brand share
      // the row '—'.
      return { marka, adetler: { A: say('A'), B: say('B'), C: say('C') } }
    })
    .sort((a, b) => trSirala(a.marka, b.marka))
