/*
 * Loads the expenses of a branch and period, and describes the table and the two-way summary that
 * show them. Dates are turned into day texts on loading, before columns or summary see a row. Both
 * need no more than the fields of `HekimGider`, so a doctor's own expenses fit them too.
 */
import { listeIste } from '../../shared/api'
import { cizgili } from '../../shared/bicim'
import { type Sutun } from '../../shared/liste/tablo'
import type { DonemIstegi } from '../../shared/oturum/useSubeDonemi'
import { gunMetni } from '../../shared/tarih'
import { ozetTablosu } from './ozetTablo'
import { tutarSutunu } from './tutarSutunu'
import type { Gider, HekimGider } from './types'

export const giderleriGetir = async (istek: DonemIstegi) =>
  (await listeIste<Gider>('/api/v2/klinik/finans/gider-list', istek)).map((g) => ({
    ...g,
    tarih: gunMetni(g.tarih),
  }))

/**
 * Leaving out `eksikTutar` passes `undefined`, which makes `tutarSutunu` fall back to its own
 * default.
 */
export const giderSutunlari = (tarihAdi: string, turAdi: string, eksikTutar?: string): readonly Sutun<HekimGider>[] => [
  { alan: 'tarih', ad: tarihAdi, tur: 'tarih' },
  { alan: 'giderTurAd', ad: turAdi, suzulur: true, yaz: cizgili },
  { ...tutarSutunu('miktar', 'Miktar', eksikTutar), kalin: true },
  { alan: 'odemeTurAd', ad: 'Ödeme Şekli', suzulur: true, yaz: cizgili },
  { alan: 'aciklama', ad: 'Açıklama', siralanmaz: true, suzulur: true, uzun: true },
]
export const giderOzeti = (giderler: readonly HekimGider[]) =>
  ozetTablosu(
    giderler,
    (g) => g.giderTurAd,
    (g) => g.odemeTurAd,
    (g) => g.miktar,
  )
