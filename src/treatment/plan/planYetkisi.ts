import { onBuroMu, yoneticiMi } from '../../shared/oturum/roller'
import type { TedaviPlan } from '../types'

/** What the active role may do with a plan in its state; a plan without a state gets nothing that belongs to `A`. */
export function planYetkisi(rol: string, durum: TedaviPlan['durum']) {
  const yonetici = yoneticiMi(rol)
  const onBuro = onBuroMu(rol)
  const sube = yonetici || onBuro
  return {
    onay: sube && (durum === 'A' || durum === 'K'),
    kesinlesmemis: sube && durum === 'A',
    geriCek: yonetici && durum === 'O',
    ekle: yonetici && durum === 'K',
    guncelle: yonetici,
    hekim: yonetici || (onBuro && durum !== 'O'),
    sil: yonetici || (onBuro && durum === 'A'),
    fiyat: yonetici || (onBuro && durum !== 'O'),
    /** Prices tooth by tooth, and back to the list prices. */
    fiyatAyrinti: yonetici,
    not: sube,
    cikti: true,
    takip: sube && durum === 'K',
    satirSil: sube && durum === 'K',
  }
}
export type PlanYetkisi = ReturnType<typeof planYetkisi>
