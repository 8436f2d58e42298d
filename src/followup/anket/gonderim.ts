import { api, listeOku } from '../../shared/api'
import { useIslem, useTekDegisiklik } from '../../shared/islem'
import { useAlert } from '../../shared/useAlert'
import type { AnketSatiri } from '../types'
import type { AnketGonderimSonucu } from './types'

/** One bulk send, by the approved patients' layers or by a link to the undecided. */
interface Gonderim {
  yol: 'segment2-gonder' | 'link-gonder'
  govde: { subeId: number; hastaIds: number[] } & Record<string, unknown>
  /** Somebody among them who can be reached: whether he got it tells whether a send with a lost answer happened. */
  alici: number | undefined
  sonra: (sonuc: AnketGonderimSonucu) => void
}

export const surecOku = async (hastaId: number | string) =>
  listeOku<AnketSatiri>((await api.get(`/api/v2/htb/anket-oto/hasta-surec/${hastaId}`)).data)

const gidenSayisi = async (hastaId: number | undefined) =>
  hastaId === undefined ? 0 : (await surecOku(hastaId)).filter((m) => m.mesajDurum === 'GONDERILDI').length

export const sonucMetni = ({ gonderilen = 0, atlanan = 0 }: AnketGonderimSonucu) =>
  `${gonderilen} anket gönderildi${atlanan ? `, ${atlanan} atlandı (telefon/şube)` : ''}.`

/** Sends surveys, the same one to the same people only once, even when the answer gets lost. */
export function useAnketGonderimi() {
  const { mesgul, yap } = useIslem()
  const { showToast } = useAlert()
  const denemeler = new Map<string, { tekGonder: ReturnType<typeof useTekDegisiklik>; onceki: number }>()

  function gonder({ yol, govde, alici, sonra }: Gonderim) {
    const anahtar = JSON.stringify([yol, govde])
    return yap({
      async istek() {
        const deneme = denemeler.get(anahtar) ?? {
          tekGonder: useTekDegisiklik(),
          onceki: await gidenSayisi(alici),
        }
        denemeler.set(anahtar, deneme)
        // After a lost answer only so much is known.
        let sonuc: AnketGonderimSonucu = { gonderilen: govde.hastaIds.length }
        await deneme.tekGonder(
          async () => void (sonuc = (await api.post<AnketGonderimSonucu>(`/api/v2/htb/anket/${yol}`, govde)).data),
          async () => (await gidenSayisi(alici)) > deneme.onceki,
        )
        denemeler.delete(anahtar)
        return sonuc
      },
      olmadi: 'Gönderim başarısız.',
      sonra,
    })
  }
  /** Nobody reached is no success. */
  const sonucuSoyle = (sonuc: AnketGonderimSonucu) =>
    showToast(sonucMetni(sonuc), sonuc.gonderilen ? 'success' : 'warning')
  return { mesgul, gonder, sonucuSoyle }
}
