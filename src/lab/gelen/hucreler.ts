/*
 * Turns one attribute of an order into what its table cell shows: a text, classes, a colour, hints
 * and sometimes the name of the action that a press starts. `HUCRELER` maps cell names to
 * functions of the row and the reader's role, and `hucreOku` looks a name up there and adds the
 * name and the style. The functions keep no state and open nothing themselves; they just name the
 * action, and acting on it is up to whoever draws the cell. The names that can be asked for are
 * derived from the table's keys, so a new entry is a valid name at once.
 */
import { para } from '../../shared/bicim'
import { zemin, type Renk } from '../../shared/renk'
import { alinmaTipiAd, oncelikAd, oncelikKodu } from '../olcu'
import type { OlcuListeSatiri } from '../types'
import { kisaTarih, onayliUcret, onayliUyeler, subeEtiketi, tipKisa, tutar, uyeSayisi, uyeUcreti } from './satir'
import { asamaAd, asamaKisa, asamaRenk, listeOncelikRenk } from './sekmeler'
import type { SatirIslemi } from './useGelenOlculer'

/** How an attribute of an order stands in its row. */
interface Hucre {
  metin: string | number
  sinif?: string
  /**
   * Becomes the cell's `stil` in `hucreOku`, next to the classes in `sinif`.
   */
  renk?: Renk
  ipucu?: string
  /** A press opens this dialog for whoever may change it, and tells so. */
  islem?: SatirIslemi
  /**
   * Kept apart from `ipucu` because a cell can have both: the stage tells its full name in one and
   * what a press does in the other.
   */
  islemIpucu?: string
}

const ROZET = 'badge badge-sm px-1'
const SOLUK = 'opacity-70'
/** Long names take a second line instead of pushing the other columns aside. */
const UZUN = 'uzun'

/**
 * Colours a number of days in three bands: 4 is green, 7 is a warning and 10 is already an error.
 * A missing count shows a dash on a plain badge, whereas 0 is a real count and falls into the
 * green band.
 */
const gun = (adet: number | null | undefined, ipucu: string): Hucre => {
  // Tells the upper two bands apart. For a missing count or one below 5 the value is worked out
  // too, but the class below doesn't use it.
  const ton = (adet ?? 0) >= 10 ? 'border-error/50 bg-error/15' : 'border-warning bg-warning/25'
  return {
    metin: adet ?? '—',
    sinif: `badge badge-sm min-w-6 px-0.5 ${adet == null ? '' : adet < 5 ? 'border-success/40 bg-success/10' : ton}`,
    ipucu,
  }
}
/**
 * Just the value 1 counts as requested, and then the cell has no action, so a second request can't
 * be started from it. With any other value a press leads to the request. `yok` is the wording for
 * that case, which differs between the two cells that share this function.
 */
const model = ({ modelExist }: OlcuListeSatiri, yok: string): Hucre =>
  modelExist === 1
    ? { metin: 'Model', sinif: 'text-success font-medium', ipucu: 'Model istenmiş' }
    : {
        metin: yok,
        sinif: 'whitespace-nowrap opacity-70',
        islem: 'model',
        islemIpucu: 'Model isteği oluşturmak için tıkla',
      }

/** The cells of the work list's and the archive's tables that consist of one text. */
const HUCRELER = {
  tarih: (s) => ({ metin: kisaTarih(s.tarih) }),
  takipNo: (s) => ({ metin: `#${s.id}`, sinif: SOLUK }),
  sube: (s) => ({ metin: subeEtiketi(s), sinif: ROZET }),
  doktor: (s) => ({ metin: s.doktorAdSoyad || '—', sinif: UZUN }),
  // The branch settles the look alone. The action comes after it and holds for both, so that an
  // order without a priority can be given one.
  oncelik: (s) => ({
    metin: oncelikAd(s.takipTipi),
    ...(oncelikKodu(s.takipTipi)
      ? {
          sinif: `${ROZET} h-auto font-semibold ${s.takipTipi === 'CAC' ? 'nabiz' : ''}`,
          renk: listeOncelikRenk(s.takipTipi!),
        }
      : { sinif: 'text-xs opacity-70' }),
    islem: 'oncelik',
    islemIpucu: 'Önceliği değiştirmek için tıkla',
  }),
  islemTip: (s) => ({ metin: s.islemTipAd || '—', sinif: UZUN, ipucu: s.islemTipAd }),
  alinmaTipi: (s) => ({ metin: alinmaTipiAd(s.alinmaTipi) }),
  // Shows the same text as `alinmaTipi` but can be pressed; a table picks one of the two names
  // depending on whether the value is to be changed in place.
  alinmaTipiSecimi: (s) => ({
    metin: alinmaTipiAd(s.alinmaTipi),
    islem: 'alinmaTipi',
    islemIpucu: 'Alınma tipini değiştirmek için tıkla',
  }),
  model: (s) => model(s, 'Yok'),
  modelEtiketi: (s) => model(s, 'Model Yok'),
  // Type 0 and a missing type get no warning colours, as both are falsy.
  tip: (s) => ({
    metin: tipKisa(s.tip),
    sinif: `${ROZET} whitespace-nowrap ${s.tip ? 'border-warning bg-warning/20' : ''}`,
    islem: 'tip',
    islemIpucu: "Tip'i değiştirmek için tıkla",
  }),
  // The short text and the hint are worded for the reader's role, while the hint about the press
  // names the stage without it.
  asama: (s, rol) => ({
    metin: asamaKisa(s.durum, rol),
    sinif: `${ROZET} whitespace-nowrap`,
    renk: asamaRenk(s.durum),
    ipucu: asamaAd(s.durum, rol),
    islem: 'asama',
    islemIpucu: `Aşamayı değiştirmek için tıkla — ${asamaAd(s.durum)}`,
  }),
  uye: (s) => ({ metin: uyeSayisi(s), sinif: 'font-semibold', islem: 'uyeler', islemIpucu: 'Üyeleri düzenle' }),
  // Compared with null on purpose: 0 screws is a recorded count and is shown as 0 with the hint to
  // edit it. The "+" is for a count that nobody has recorded.
  vida: (s) => ({
    ...(s.multiUnitVidaAdet == null
      ? { metin: '+', sinif: SOLUK, islemIpucu: 'Vida sayısı ekle' }
      : { metin: s.multiUnitVidaAdet, sinif: ROZET, islemIpucu: 'Vida sayısını düzenle' }),
    islem: 'vida',
  }),
  // An empty text counts as no colour here, just like a missing one, and switches the hint from
  // changing to adding.
  renk: (s) => ({
    ...(s.renk
      ? { metin: s.renk, sinif: 'badge badge-sm px-1', islemIpucu: 'Renk değiştirmek için tıkla' }
      : { metin: '—', islemIpucu: 'Renk eklemek için tıkla' }),
    islem: 'renk',
  }),
  // The sign picks the colour: 1200 is shown as an error, -50 as a success. Both 0 and a missing
  // debt are faint, and `tutar` writes 0 as a dash as well.
  borc: ({ kalanBorc }) => ({
    metin: kalanBorc == null ? '—' : tutar(kalanBorc),
    sinif: !kalanBorc ? SOLUK : kalanBorc > 0 ? 'text-error' : 'text-success',
  }),
  uyeUcret: (s) => ({ metin: tutar(uyeUcreti(s)) }),
  takildi: (s) =>
    s.takildi
      ? {
          metin: `🦷 ${kisaTarih(s.takildiTarih)}`,
          sinif: 'text-success font-medium',
          ipucu: `Klinikte takıldı işaretlendi: ${kisaTarih(s.takildiTarih)}`,
        }
      : { metin: '—' },
  gunLab: ({ gecenGunSayisiLab: adet }) => gun(adet, adet == null ? "Henüz Lab'a kabul edilmedi" : "Lab'da geçen gün"),
  gun: (s) => gun(s.gecenGunSayisi, 'Toplam geçen gün (ölçü alınmadan bu yana)'),
  sonT: ({ tasarimAdSoyad: ad }) => ({ metin: ad || '—', sinif: UZUN, ipucu: ad && `Önceki tasarım: ${ad}` }),
  // An assigned designer whose name is missing still shows, as "#12" for id 12; the dash means
  // that neither name nor id is there.
  atanan: (s) => ({
    metin: s.atananTasarimciAdSoyad || (s.atananTasarimciId ? `#${s.atananTasarimciId}` : '—'),
    sinif: UZUN,
    islem: 'tasarimci',
    islemIpucu: 'Atanan tasarımcıyı değiştir',
  }),
  onayUye: (s) => ({ metin: onayliUyeler(s).length }),
  onayUcret: (s) => ({ metin: tutar(onayliUcret(s)) }),
  fazla: ({ fazlaUyeSayisi: adet, fazlaUcret }) =>
    adet
      ? {
          metin: `⚠ ${adet} · ${para(fazlaUcret)}`,
          sinif: 'badge badge-sm badge-error whitespace-nowrap',
          ipucu: `${adet} onaylı üye kotayı aşıyor (fazla faturalanmış) · ${para(fazlaUcret)} — RPT için ölçü kartını aç`,
        }
      : { metin: '—' },
} as const satisfies Record<string, (satir: OlcuListeSatiri, rol: string) => Hucre>
/** Those, and the ones that `SatirHucreleri` draws itself. */
export type HucreAdi = keyof typeof HUCRELER | 'hasta' | 'uyeDurum' | 'eski' | 'stl' | 'islem'

/**
 * A name that isn't in the table, such as `hasta`, yields an empty text instead of an error, since
 * another component draws it. The `in` check has to come before the cast, which would otherwise
 * let such a name call undefined.
 */
export function hucreOku(ad: HucreAdi, satir: OlcuListeSatiri, rol: string) {
  const hucre: Hucre = ad in HUCRELER ? HUCRELER[ad as keyof typeof HUCRELER](satir, rol) : { metin: '' }
  return { ad, ...hucre, stil: hucre.renk && zemin(hucre.renk) }
}
