import { listeIste } from '../../shared/api'
import { tarihOku } from '../../shared/tarih'
import type { Karsilama } from './types'

const SESSIZ_MS = 3 * 86_400_000

/** A greeting that is on should have been sent by now: the phone may have lost its line, or greets by itself. */
export function gecikti({ aktif, sonGonderim }: Karsilama, simdi: Date): boolean {
  if (aktif !== 1) return false
  const son = tarihOku(sonGonderim)
  return !son || simdi.getTime() - son.getTime() > SESSIZ_MS
}

/** Why the form can't be stored; nothing when it can. */
export function karsilamaHatasi(form: { aktif: boolean; beklemeGun: number | ''; metin: string }): string | null {
  if (form.aktif && !form.metin.trim()) return 'Karşılama açıkken metin boş olamaz.'
  const gun = form.beklemeGun
  return gun === '' || gun < 0 || gun > 365 ? 'Bekleme günü 0-365 arasında olmalı.' : null
}

export const karsilamalariOku = () => listeIste<Karsilama>('/api/crm/hat-karsilama/list', {})
