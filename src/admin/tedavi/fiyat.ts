import { api, listeGetir } from '../../shared/api'
import { useKayitIslemleri } from '../../shared/kayitIslemi'
import type { SoruSecenek } from '../../shared/pencere/useAlert'
import { useYukleyici } from '../../shared/yukle'
import type { Katalog } from '../katalog'
import type { OzelFiyat } from './types'

export const FIYAT_YOLU = '/api/v2/admin/tedavi-tur/sube-fiyat'

/** What one branch asks for one type, whichever of the two windows lists it. */
export interface FiyatSatiri extends OzelFiyat {
  id: number
  tedaviTurId: number
  subeId: number
  standartUcret: number
}
export const ozelMi = (satir: OzelFiyat) => satir.tedaviTurSubeId != null

/** The prices of a window that has just opened; `cevir` says what each row of the answer is about. */
export function useFiyatlar<Y extends object, T extends FiyatSatiri>(
  adres: string,
  cevir: (satir: Y) => T,
  hataMetni: string,
): Katalog<T> {
  const liste = useYukleyici(
    async (_: null) => (await listeGetir<Y>(adres)).map(cevir),
    (): T[] => [],
    { hataMetni },
  )
  void liste.yukle(null)
  return liste
}

/** Takes a branch's own price away: the standard one holds again. */
export function useFiyatSilme<T extends FiyatSatiri>(liste: Katalog<T>, oldu: string) {
  const { mesgul, degistir } = useKayitIslemleri(() => liste.yukle(null, { sessiz: true }))
  function sil({ id, tedaviTurSubeId }: T, message: string) {
    const soru: SoruSecenek = { title: 'Şube Fiyatını Sil', message, confirmText: 'Sil', cancelText: 'Vazgeç' }
    return degistir({
      soru: { ...soru, type: 'danger' },
      gonder: () => api.post(`${FIYAT_YOLU}/${tedaviTurSubeId}/sil`),
      yapildi: () => !liste.veri.value.some((s) => s.id === id && ozelMi(s)),
      oldu,
      olmadi: 'Silinemedi',
      sonra: () =>
        liste.degistir((eski) => eski.map((s) => (s.id === id ? { ...s, tedaviTurSubeId: null, ucret: null } : s))),
    })
  }
  return { mesgul, sil }
}
