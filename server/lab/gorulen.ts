import { acikAsama } from '../../src/lab/asama'
import { asamasiGecti, bekleyenAd } from '../../src/lab/olcu'
import { uyeHalleri } from '../../src/lab/olcuHali'
import type { OlcuHali } from '../../src/lab/types'
import { doktorAdi } from '../cekirdek'
import { gorulduguGibi, type Govde } from '../girdi'
import { reddet } from '../hata'
import type { Depo } from '../store'
import type { OlcuKaydi } from './tablolar'

/** Why a decision no longer fits its order; nothing when the order is as it was seen, or that wasn't told. */
export function degismeNedeni(depo: Depo, olcu: OlcuKaydi, ayni: ReturnType<typeof gorulduguGibi>): string {
  const { id, durum, tip, tarih, takildiTarih } = olcu
  if (!ayni({ id, durum })) return asamasiGecti(bekleyenAd(durum))
  const digerleri: Omit<OlcuHali, 'durum'> = {
    aktifAsamaDurum: acikAsama(olcu.asamalar)?.durum ?? null,
    tip,
    tarih,
    doktorAdSoyad: doktorAdi(depo, olcu.doktorId),
    takildiTarih,
    uyeler: uyeHalleri(olcu.uyeler),
  }
  return ayni({ id, ...digerleri }) ? '' : 'Ölçü bu arada başka biri tarafından değiştirildi.'
}
/** For a decision on one order, which tells in `gorulen` what was seen of it. */
export function gorulduguGibiOlmali(depo: Depo, olcu: OlcuKaydi, { gorulen }: Govde) {
  const gorulenler = gorulen && typeof gorulen === 'object' ? [{ ...gorulen, id: olcu.id }] : []
  const neden = degismeNedeni(depo, olcu, gorulduguGibi({ gorulenler }))
  if (neden) reddet(409, neden)
}
