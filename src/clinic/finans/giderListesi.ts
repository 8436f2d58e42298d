import { api, listeOku } from '../../shared/api'
import { gunMetni } from '../../shared/tarih'
import { ozetTablosu } from './ozetTablo'
import type { ParaSutunu } from './paraListesi'
import type { DonemIstegi, Gider, HekimGider } from './types'

export const giderleriGetir = async (istek: DonemIstegi) =>
  listeOku<Gider>((await api.post('/api/v2/klinik/finans/gider-list', istek)).data).map((g) => ({
    ...g,
    tarih: gunMetni(g.tarih),
  }))

export const giderSutunlari = <T extends HekimGider>(tarihAdi: string, turAdi: string): readonly ParaSutunu<T>[] => [
  { alan: 'tarih', ad: tarihAdi, tur: 'tarih' },
  { alan: 'giderTurAd', ad: turAdi, suzulur: true },
  { alan: 'miktar', ad: 'Miktar', tur: 'tutar', kalin: true },
  { alan: 'odemeTurAd', ad: 'Ödeme Şekli', suzulur: true },
  { alan: 'aciklama', ad: 'Açıklama', siralanmaz: true, suzulur: true },
]
export const giderOzeti = (giderler: readonly HekimGider[]) =>
  ozetTablosu(
    giderler,
    (g) => g.giderTurAd,
    (g) => g.odemeTurAd,
    (g) => g.miktar,
  )
