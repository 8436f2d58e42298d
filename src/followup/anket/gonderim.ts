import { api, listeOku } from '../../shared/api'
import { useIslem, useTekDegisiklik } from '../../shared/islem'
import { useAlert } from '../../shared/useAlert'
import type { AnketSatiri } from '../types'
import type { AnketGonderimSonucu } from './types'

/** None when it went out but its answer was lost: then nobody knows how many of them could be reached. */
export type GonderimSonucu = AnketGonderimSonucu | null

/** One send, by the approved patients' layers or by a link to the undecided. */
interface Gonderim {
  yol: 'segment2-gonder' | 'link-gonder'
  subeId: number
  hastalar: readonly { id: number; telefon: string | null }[]
  /** What they get. */
  govde: Record<string, unknown>
  sonra: (sonuc: GonderimSonucu) => void
}

export const surecOku = async (hastaId: number | string) =>
  listeOku<AnketSatiri>((await api.get(`/api/v2/htb/anket-oto/hasta-surec/${hastaId}`)).data)

const gidenSayisi = async (hastaId: number | undefined) =>
  hastaId === undefined ? 0 : (await surecOku(hastaId)).filter((m) => m.mesajDurum === 'GONDERILDI').length

/** Sends surveys, the same one to the same people only once, even when the answer gets lost. */
export function useAnketGonderimi() {
  const { mesgul, yap } = useIslem()
  const { showToast } = useAlert()
  const denemeler = new Map<string, { tekGonder: ReturnType<typeof useTekDegisiklik>; onceki: number }>()

  function gonder({ yol, subeId, hastalar, govde: icerik, sonra }: Gonderim) {
    const govde = { subeId, hastaIds: hastalar.map((h) => h.id), ...icerik }
    // Whether somebody with a mobile number got it tells whether a send with a lost answer happened.
    const alici = hastalar.find((h) => h.telefon?.startsWith('05'))?.id
    const anahtar = JSON.stringify([yol, govde])
    return yap({
      async istek() {
        const deneme = denemeler.get(anahtar) ?? {
          tekGonder: useTekDegisiklik(),
          onceki: await gidenSayisi(alici),
        }
        denemeler.set(anahtar, deneme)
        let sonuc: GonderimSonucu = hastalar.length === 1 ? { gonderilen: 1 } : null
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
  function sonucuSoyle(sonuc: GonderimSonucu) {
    if (!sonuc) return showToast('Anketler gönderildi; kaç hastaya ulaştığı öğrenilemedi.', 'warning')
    const { gonderilen = 0, atlanan = 0 } = sonuc
    const atlananlar = atlanan ? `, ${atlanan} atlandı (telefon/şube)` : ''
    // Nobody reached is no success.
    showToast(`${gonderilen} anket gönderildi${atlananlar}.`, gonderilen ? 'success' : 'warning')
  }
  return { mesgul, gonder, sonucuSoyle }
}
