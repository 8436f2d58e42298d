/*
 * Lists the columns of a table of orders and words the quota text that the surplus column's hint
 * uses. An entry ties cell names, which `hucreOku` can turn into texts, to a sort field, and may
 * add a filter box and a function that totals the rows handed to it. The totals use the helpers
 * that the cells use too, so a total and its cells follow the same idea of an approved member.
 */
import { topla } from '../../../shared/liste/liste'
import { OLCU_TIPLERI } from '../../olcu'
import { BORC, ESKI, UYE } from '../aktifSutunlar'
import type { OlcuSutunu } from '../ListeTablosu.vue'
import { onayliUcret, onayliUyeler, tutar } from '../satir'
import type { ArsivFiltresi } from './filtreler'

/** How the laboratory tells its people what may be charged. */
export const kotaMetni = (kota: number) => `kotayı (gerçek prova ${kota} / bitim 1) aşan, fazla faturalanmış`

/**
 * The filter decides whether the surplus column is there, and the quota goes into its hint, so the
 * list has to be built again when either changes. Sort field and filter field may differ in one
 * column: Takip No sorts by `id` but filters `takipNo`.
 */
export const arsivSutunlari = (filtre: ArsivFiltresi, kota: number): OlcuSutunu[] => [
  { ad: 'Tarih', hucreler: ['tarih'], sira: 'tarih' },
  { ad: 'Takip No', hucreler: ['takipNo'], sira: 'id', suzgec: { alan: 'takipNo', ornek: 'Ara...' } },
  { ad: 'Klinik', hucreler: ['sube'], sira: 'sube' },
  { ad: 'Doktor', hucreler: ['doktor'], sira: 'doktor', suzgec: { alan: 'doktor', ornek: 'Ara...' } },
  { ad: 'Hasta', hucreler: ['hasta'], sira: 'hasta', suzgec: { alan: 'hasta', ornek: 'Ara...' } },
  { ad: 'İşlem', hucreler: ['islemTip'], sira: 'islemTip', suzgec: { alan: 'islemTip', ornek: 'İşlem...' } },
  {
    ad: 'Tip',
    hucreler: ['tip'],
    sira: 'tip',
    suzgec: { alan: 'tip', secenekler: OLCU_TIPLERI.map(({ kisa }, tip) => [String(tip), kisa] as const) },
  },
  { ad: 'Aşama', hucreler: ['asama'], sira: 'durum' },
  UYE,
  {
    ad: 'Onay.Üye',
    hucreler: ['onayUye'],
    sira: 'onayUye',
    suzgec: { alan: 'onayUyeMin', ornek: '≥', sayi: true },
    // Counts members, not orders: rows with 2, 0 and 1 approved members total 3.
    toplam: (s) => String(topla(s, (o) => onayliUyeler(o).length)),
  },
  {
    ad: 'Onay.Ücret',
    hucreler: ['onayUcret'],
    sira: 'onayUcret',
    suzgec: { alan: 'onayUcretMin', ornek: '≥ ₺', sayi: true },
    // The raw charges are added up and then formatted once; `tutar` rounds, so a sum of rounded
    // cells could differ.
    toplam: (s) => tutar(topla(s, onayliUcret)),
    sinif: 'text-right whitespace-nowrap',
  },
  BORC,
  { ...ESKI, suzgec: { alan: 'eskiMin', ornek: '≥', sayi: true } },
  ...(filtre === 'O'
    ? [
        {
          ad: '⚠ Fazla',
          ipucu: `Aynı hasta+diş+işlem tipi için ${kotaMetni(kota)} onaylı üye sayısı + tutarı (Monolitik Zirkonyum Bitim varyantları birbirinin tekrarı sayılır)`,
          hucreler: ['fazla'],
          sira: 'fazla',
          // The summed charge picks the text. Rows with 2 and 1 surplus members charged 300 and
          // 150 give "⚠ 3 · 450 ₺"; a charge of 0 gives the dash.
          toplam: (s) => {
            const ucret = topla(s, (o) => o.fazlaUcret)
            return ucret ? `⚠ ${topla(s, (o) => o.fazlaUyeSayisi)} · ${tutar(ucret)}` : '—'
          },
        } satisfies OlcuSutunu,
      ]
    : []),
]
