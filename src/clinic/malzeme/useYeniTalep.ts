import { api, listeIste } from '../../shared/api'
import { useIslem } from '../../shared/islem'
import { bugun } from '../../shared/tarih'
import { useListesizTekKayit } from '../../shared/tekKayit'
import type { Talep } from './talepTurleri'

/** Adds a branch's request to the depot's list at `adres`; `form` is what the dialog holds. */
export function useYeniTalep<T extends Talep>(adres: string, subeId: number, form: object) {
  const { mesgul, yap } = useIslem()
  const tekKayit = useListesizTekKayit(
    // A new request is one of today's, whatever period the list shows.
    async () => {
      const sorgu = { subeId, basTar: bugun(), bitTar: bugun(), durum: 'Z' }
      return listeIste<T>(`${adres}/list`, sorgu)
    },
    { anahtar: `${adres}/${subeId}`, form },
  )
  /** `icerik` is what tells the request apart in the list. */
  const ekle = (govde: object, icerik: Partial<T>, oldu: string) =>
    yap({
      istek: () => tekKayit(() => api.post(`${adres}/ekle`, { subeId, ...govde }), icerik),
      oldu,
      olmadi: 'Kaydedilemedi.',
    })
  return { mesgul, ekle }
}
