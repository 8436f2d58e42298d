import { bugun, gelecekGunHatasi, gunEkle, gunMetni, gunMu, type Gun } from '../shared/tarih'
import type { HtbGorev, HtbGorevOzeti } from './types'

/** Due since yesterday or longer. */
export const gecikmisMi = (g: Pick<HtbGorev, 'durum' | 'hedefTarih'>) =>
  g.durum !== 'TAMAM' && !!g.hedefTarih && gunMetni(g.hedefTarih) < bugun()

/** Why no task can be for this day. What should have been done lately is noted down too, and is then late at once. */
export function gorevGunuHatasi(gun: Gun): string {
  if (!gunMu(gun) || gun >= bugun()) return gelecekGunHatasi(gun)
  return gun < gunEkle(bugun(), -90) ? 'Tarih en çok 90 gün öncesi olabilir.' : ''
}

export function gorevOzeti(hastaId: number | string, gorevler: readonly HtbGorev[]): HtbGorevOzeti {
  const acik = gorevler.filter((g) => g.durum === 'ACIK')
  const gunler = acik.map((g) => g.hedefTarih).filter(Boolean)
  return {
    hastaId,
    acik: acik.length,
    biten: gorevler.length - acik.length,
    enYakin: gunler.toSorted((a, b) => gunMetni(a).localeCompare(gunMetni(b)))[0] ?? null,
  }
}
