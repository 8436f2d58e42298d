/*
 * Describes, as plain data, how single attributes of an order are changed: how the value is read,
 * which choices there are, what is sent and which message follows. Nothing is sent from here and
 * no state is kept. A dialog can start from `deger`, offer `secenekler`, build its request with
 * `istek` and use `satira` to express the new value as a change of the row. `deger` and `satira`
 * of an entry have to speak of the same field, or the row would not show what was stored.
 */
import type { Renk } from '../../../shared/renk'
import {
  ALINMA_TIPLERI,
  BEKLENENLER,
  OLCU_TIPLERI,
  ONCELIKLER,
  oncelikKodu,
  RENKLER,
  type OlcuDurum,
  type OlcuTip,
} from '../../olcu'
import type { OlcuListeSatiri } from '../../types'
import { asamaAd, asamaRenk, listeOncelikRenk } from '../sekmeler'
import type { SatirIslemi } from '../useGelenOlculer'

/**
 * Members and the model request don't come down to swapping one stored value, so they are left
 * out. `ALANLAR` is keyed by this type: a new row action needs an entry there or an exclusion here
 * before the code compiles.
 */
export type AlanIslemi = Exclude<SatirIslemi, 'uyeler' | 'model'>
type Deger = string | number | null
export interface AlanSecenegi {
  /**
   * `null` is a choice of its own, such as NORMAL for the priority, and 0 is a valid type.
   * "Nothing chosen yet" therefore can't be told by testing for a falsy value.
   */
  deger: Deger
  ad: string
  renk?: Renk
}

interface Alan {
  baslik: string
  boy?: 'md'
  /** The value as it is stored, and as it then stands in the row. */
  deger: (satir: OlcuListeSatiri) => Deger
  /**
   * Returns just the changed field, so that the rest of the row is left alone when it is laid over
   * it.
   */
  satira: (deger: Deger) => Partial<OlcuListeSatiri>
  /** What is sent, below the orders' address. */
  istek: (id: number, deger: Deger, aciklama: string | null) => [yol: string, govde: object]
  /** Choices that don't come from the server. */
  secenekler?: readonly AlanSecenegi[]
  secimAdi?: string
  /** A note can be sent along; this stands in its empty box. */
  aciklama?: string
  oldu: string
}

/** Attributes of an order that are changed from its row. */
export const ALANLAR: Record<AlanIslemi, Alan> = {
  asama: {
    baslik: 'Aşama Değiştir',
    boy: 'md',
    deger: (s) => s.durum,
    satira: (durum) => ({ durum: durum as OlcuDurum }),
    // The one entry that passes the note on; the others take no third argument and ask for no
    // note.
    istek: (id, durum, aciklama) => ['durum-degistir', { id, durum, aciklama }],
    secenekler: BEKLENENLER.map((kod) => ({ deger: kod, ad: `${kod} ${asamaAd(kod)}`, renk: asamaRenk(kod) })),
    aciklama: 'Neden değiştiriyorsunuz?',
    oldu: 'Aşama güncellendi',
  },
  alinmaTipi: {
    baslik: 'Alınma Tipi',
    // Turns a missing field into `null`, which is the value of the "—" choice below.
    deger: (s) => s.alinmaTipi ?? null,
    satira: (alinmaTipi) => ({ alinmaTipi: alinmaTipi as OlcuListeSatiri['alinmaTipi'] }),
    istek: (id, alinmaTipi) => ['alinma-tipi-degistir', { id, alinmaTipi }],
    secenekler: [
      { deger: 'D', ad: ALINMA_TIPLERI.D },
      { deger: 'A', ad: ALINMA_TIPLERI.A },
      { deger: null, ad: '—' },
    ],
    oldu: 'Alınma tipi güncellendi',
  },
  tip: {
    baslik: 'Tip Değiştir',
    // A missing type reads as 0. Types are positions in `OLCU_TIPLERI`, as the choices below show,
    // so reordering that list would change the meaning of stored values.
    deger: (s) => s.tip ?? 0,
    satira: (tip) => ({ tip: tip as OlcuTip }),
    istek: (id, tip) => ['tip-degistir', { id, tip }],
    secenekler: OLCU_TIPLERI.map(({ kisa }, tip) => ({ deger: tip, ad: kisa })),
    oldu: 'Tip güncellendi',
  },
  vida: {
    baslik: 'Vida Sayısı',
    deger: (s) => s.multiUnitVidaAdet ?? null,
    satira: (adet) => ({ multiUnitVidaAdet: adet as number | null }),
    // Here the id goes into the path and not into the body, unlike in the other entries.
    istek: (id, multiUnitVidaAdet) => [`${id}/vida-guncelle`, { multiUnitVidaAdet }],
    oldu: 'Vida sayısı güncellendi',
  },
  renk: {
    baslik: 'Renk Değiştir',
    boy: 'md',
    deger: (s) => s.renk ?? null,
    satira: (renk) => ({ renk: renk as string }),
    istek: (id, renk) => ['renk-degistir', { id, renk }],
    secenekler: [...RENKLER.map((kod) => ({ deger: kod, ad: kod })), { deger: 'NOR', ad: 'NORITAKE' }],
    secimAdi: 'Yeni Renk (3D Master / VITA)',
    oldu: 'Renk güncellendi',
  },
  tasarimci: {
    baslik: 'Atanan Tasarımcı',
    deger: (s) => s.atananTasarimciId ?? null,
    satira: (id) => ({ atananTasarimciId: id as number | null }),
    // The body calls the field `tasarimciId`, although the row has it as `atananTasarimciId`.
    istek: (id, tasarimciId) => ['tasarimci-degistir', { id, tasarimciId }],
    oldu: 'Atanan tasarımcı güncellendi',
  },
  oncelik: {
    baslik: 'Öncelik Değiştir',
    // Goes through `oncelikKodu` instead of handing out the raw field, as the choices below are
    // priority codes or `null`.
    deger: (s) => oncelikKodu(s.takipTipi),
    satira: (kod) => ({ takipTipi: kod as string | null }),
    istek: (id, takipTipi) => ['takip-tipi-degistir', { id, takipTipi }],
    secenekler: [
      { deger: null, ad: 'NORMAL' },
      ...Object.entries(ONCELIKLER).map(([kod, ad]) => ({ deger: kod, ad, renk: listeOncelikRenk(kod) })),
    ],
    oldu: 'Öncelik güncellendi',
  },
}
