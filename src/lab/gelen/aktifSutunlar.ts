/*
 * Describes the work list's table as plain data: a column names the cells that it holds and may
 * carry a sort key, a filter box and a function that makes its total from the rows.
 * `aktifSutunlar` puts the columns together from left to right, some fixed and others depending on
 * the view, the tab and the role. Nothing is kept between calls, so a change of any argument
 * simply calls for a new list.
 */
import { topla } from '../../shared/liste/liste'
import { vidaYazar } from '../kart/yetki'
import type { OlcuSutunu, SuzgecKutusu } from './ListeTablosu.vue'
import { borcToplami, tutar, uyeDurumlari, uyeToplami, uyeUcreti } from './satir'
import { asamaGorur, borcGorur, renkGorur, takildiGorur, ucretGorur, type SekmeKodu } from './sekmeler'
import type { Gorunum } from './useGelenOlculer'

/**
 * For boxes in which text is typed, with `ornek` as the hint inside. Filters by number or by a
 * list of choices are written out at their columns.
 */
const suzgec = (alan: SuzgecKutusu['alan'], ornek: string): SuzgecKutusu => ({ alan, ornek })

/** Columns that the work list and the archive have alike. */
export const BORC: OlcuSutunu = {
  ad: 'Borç',
  ipucu: 'Hasta klinik borcu (Tahsilat ekranıyla aynı: Odeme net toplam)',
  hucreler: ['borc'],
  sira: 'kalanBorc',
  // Totals are functions of the rows handed to them, so they follow whatever set of rows the
  // caller passes.
  toplam: (s) => tutar(borcToplami(s)),
  sinif: 'w-1 text-right whitespace-nowrap',
}
export const ESKI: OlcuSutunu = {
  ad: 'E Pla/Bit',
  ipucu: 'Bu hastanın daha önceki ölçüleri — Plastik (pembe) / Bitim (mor)',
  hucreler: ['eski'],
  // Apart from the amount before it.
  sinif: 'w-1 pl-1!',
  sira: 'eskiCombo',
  // Keeps the order of the heading, plastic before final: sums of 4 and 2 read `4/2`.
  toplam: (s) =>
    `${topla(s, (o) => o.onaylananEskiPlastikOlcuSayisi)}/${topla(s, (o) => o.onaylananEskiBitimOlcuSayisi)}`,
}
/**
 * Stands outside `varsa` in the list below, so this column is there for any role, tab and view.
 */
export const UYE: OlcuSutunu = {
  ad: 'Üye',
  hucreler: ['uye'],
  sinif: 'w-1',
  sira: 'uye',
  toplam: (s) => String(uyeToplami(s)),
}

/** The work list's columns, by who looks at which stage, and how closely. */
export function aktifSutunlar(gorunum: Gorunum, sekme: SekmeKodu, rol: string, takipNo: string): OlcuSutunu[] {
  // The third view, `ozet`, sets neither flag. Conditions on `!yogun` therefore hold for both
  // `detay` and `ozet`, which join clinic with doctor and patient with priority in one column
  // each.
  const yogun = gorunum === 'yogun'
  // The detailed view also gathers small cells in a column `Detay`. That one takes in `renk` only
  // when the role has no colour column of its own, so the cell never appears twice.
  const detay = gorunum === 'detay'
  // The tabs on which the designer of earlier orders is shown, beside or above the one assigned
  // now.
  const onceki = sekme === 'B' || sekme === 'D'
  // Spreading an empty array adds nothing, so a column that is left out leaves no gap and the
  // others keep their order. The column objects are built even when the condition fails; only
  // their use depends on it.
  const varsa = (kosul: boolean, ...sutunlar: OlcuSutunu[]) => (kosul ? sutunlar : [])
  // Used in two places, of which one is in the list: a column of its own in the dense view, the
  // joined column otherwise. The same goes for `hasta`.
  const doktor = suzgec('doktor', 'Doktor...')
  const hasta = suzgec('hasta', 'Hasta...')
  // Exactly one column carries this filter. `!yogun && onceki` gives the joined `Son T / Atanan`,
  // and its opposite, `yogun || !onceki`, gives `Atanan` alone; change one condition and the other
  // must follow.
  const atanan = suzgec('tasarimci', 'Atanan...')

  return [
    {
      ad: detay ? 'Tarih / Takip' : 'Tarih',
      hucreler: detay ? ['tarih', 'takipNo'] : ['tarih'],
      sira: 'tarih',
      // What was typed in the detailed view goes on acting in the others, and can be taken back there.
      suzgec: detay || takipNo ? suzgec('takipNo', 'Takip...') : undefined,
    },
    ...varsa(
      yogun,
      { ad: 'Klinik', hucreler: ['sube'], sira: 'sube' },
      { ad: 'Doktor', hucreler: ['doktor'], sira: 'doktor', suzgec: doktor },
      { ad: 'Hasta', hucreler: ['hasta'], sira: 'hasta', suzgec: hasta },
      { ad: 'Öncelik', hucreler: ['oncelik'] },
    ),
    ...varsa(
      !yogun,
      { ad: 'Klinik / Doktor', hucreler: ['sube', 'doktor'], sira: 'sube', suzgec: doktor },
      { ad: 'Hasta / Öncelik', hucreler: ['hasta', 'oncelik'], sira: 'hasta', suzgec: hasta },
    ),
    { ad: 'İşlem', hucreler: ['islemTip'], sira: 'islemTip', suzgec: suzgec('islemTip', 'İşlem...') },
    ...varsa(yogun && ['B', 'KK', 'N'].includes(sekme), { ad: 'A.Tipi', hucreler: ['alinmaTipi'] }),
    ...varsa(yogun, { ad: 'Model', hucreler: ['model'] }),
    ...varsa(asamaGorur(rol) && gorunum !== 'ozet', { ad: 'Tip', hucreler: ['tip'], sira: 'tip' }),
    ...varsa(asamaGorur(rol), { ad: 'Aşama', hucreler: ['asama'], sira: 'durum' }),
    UYE,
    ...varsa(vidaYazar(rol), {
      ad: 'Vida',
      ipucu: 'Multi-Unit vida sayısı — tıklayarak düzenle',
      hucreler: ['vida'],
      sira: 'vida',
      sinif: 'w-1',
      suzgec: { alan: 'vida', sayi: true },
      // Sums screws, not orders that have them: 3 and 2 make 5.
      toplam: (s) => String(topla(s, (o) => o.multiUnitVidaAdet)),
    }),
    ...varsa(renkGorur(rol), {
      ad: 'Renk',
      ipucu: 'Ölçü rengi',
      hucreler: ['renk'],
      sira: 'renk',
      suzgec: suzgec('renk', 'Renk...'),
      sinif: 'w-1',
    }),
    ...varsa(borcGorur(rol), BORC),
    ...varsa(
      sekme === 'G' && ucretGorur(rol),
      {
        ad: 'Üye Ücret',
        ipucu: 'Üye toplam ücreti',
        hucreler: ['uyeUcret'],
        sira: 'uyeUcret',
        // Only on tab `G`, and only for roles that may see fees; the same condition brings the
        // column of the members' verdicts after it.
        toplam: (s) => tutar(topla(s, uyeUcreti)),
        sinif: 'w-1 text-right whitespace-nowrap',
      },
      {
        ad: 'Üye Durum',
        ipucu: 'Üye durum dağılımı — Onaylı sayısına göre sırala (✓ Onaylı / ⏳ Bekliyor / ✗ RPT)',
        hucreler: ['uyeDurum'],
        sira: 'uyeDurumOnayli',
        suzgec: {
          alan: 'uyeDurum',
          ipucu: 'Üye durum filtresi',
          secenekler: [
            ['O', '✓ Tamamı Onaylı'],
            ['KARISIK', '⏳ Karışık'],
            ['NONE', '✗ Hiç Onaylı Yok'],
          ],
        },
        // One sign with its count for each entry that `uyeDurumlari` gives, parted by spaces.
        toplam: (s) =>
          uyeDurumlari(s)
            .map(({ isaret, adet }) => `${isaret} ${adet}`)
            .join(' '),
      },
    ),
    ...varsa(sekme === 'G' && takildiGorur(rol), {
      ad: 'Takıldı',
      ipucu: 'Klinik 🦷 Takıldı işareti (muhasebe/onaydan bağımsız) — takıldı tarihine göre sırala',
      hucreler: ['takildi'],
      sira: 'takildi',
      suzgec: {
        alan: 'takildi',
        ipucu: 'Takıldı filtresi',
        secenekler: [
          ['1', '🦷 Takıldı'],
          ['0', 'Takılmadı'],
        ],
      },
      // Counts orders, not members, since the mark is read from the order: one fitted order with 4
      // members adds 1.
      toplam: (s) => `🦷 ${s.filter((o) => o.takildi).length}`,
      toplamIpucu: 'Takıldı işaretli ölçü sayısı',
    }),
    ESKI,
    ...varsa(detay, {
      ad: 'Detay',
      hucreler: ['alinmaTipiSecimi', ...(renkGorur(rol) ? [] : (['renk'] as const)), 'modelEtiketi'],
      yanYana: true,
      sinif: 'min-w-20',
    }),
    ...varsa(
      yogun,
      { ad: 'Lab', ipucu: "Lab'a kabulden bu yana geçen gün", hucreler: ['gunLab'], sira: 'gunLab' },
      { ad: 'Gün', ipucu: 'Ölçü alındıktan bu yana toplam gün', hucreler: ['gun'], sira: 'gun' },
    ),
    ...varsa(detay, {
      ad: 'Lab/Gün',
      ipucu: "Sol: Lab'da geçen gün / Sağ: Toplam geçen gün (ölçüden bu yana)",
      hucreler: ['gunLab', 'gun'],
      yanYana: true,
      sinif: 'w-1 whitespace-nowrap',
      sira: 'gunLab',
    }),
    ...varsa(yogun && onceki, {
      ad: 'Son T',
      ipucu: 'Önceki ölçülerde Tasarım yapan tasarımcı',
      hucreler: ['sonT'],
      sira: 'sonT',
    }),
    ...varsa(!yogun && onceki, {
      ad: 'Son T / Atanan',
      ipucu: 'Üst: Önceki ölçülerde Tasarım yapan / Alt: Bu ölçüye atanan tasarımcı',
      hucreler: ['sonT', 'atanan'],
      sira: 'sonT',
      suzgec: atanan,
    }),
    ...varsa(yogun || !onceki, {
      ad: 'Atanan',
      ipucu: 'Bu ölçüye atanan tasarımcı',
      hucreler: ['atanan'],
      sira: 'atanan',
      suzgec: atanan,
    }),
    { ad: 'STL', hucreler: ['stl'], sinif: 'w-1' },
    {
      ad: 'İşlem',
      ipucu: 'Başla/Bitir durumuna göre sırala',
      hucreler: ['islem'],
      sira: 'islem',
      // While the clinic judges there is nothing to begin: the button need not stand over the columns before it.
      sinif: sekme === 'G' ? 'w-1' : 'islemler w-1',
    },
  ]
}
