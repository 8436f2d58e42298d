import { api, listeGetir } from '../../shared/api'
import { useIslem } from '../../shared/islem'
import { useUser } from '../../shared/oturum/user'
import { useAlert } from '../../shared/pencere/useAlert'
import { useListesizTekKayit } from '../../shared/tekKayit'
import type { AnketSatiri } from '../types'
import type { AnketGonderimSonucu } from './types'

/** None when it went out but its answer was lost: then nobody knows how many of them could be reached. */
export type GonderimSonucu = AnketGonderimSonucu | null

/** One send, by the approved patients' layers or by a link to the undecided. */
interface Gonderim {
  yol: 'segment2-gonder' | 'link-gonder'
  /** What the patients' process calls the message. */
  katman: string
  subeId: number
  hastalar: readonly { id: number; telefon: string | null }[]
}

export const surecOku = (hastaId: number | string) =>
  listeGetir<AnketSatiri>(`/api/v2/htb/anket-oto/hasta-surec/${hastaId}`)

/** The texts of sends that have not been seen to work. */
const yazilanlar = new Map<string, object>()

/**
 * Sends surveys, the same one to the same people only once, even when the answer gets lost and the dialog is opened anew.
 * `form` holds the text that was typed.
 */
export function useAnketGonderimi(gonderim: () => Gonderim, form?: object) {
  const { mesgul, yap } = useIslem()
  const { showToast } = useAlert()
  const user = useUser()

  /** Whether somebody with a mobile number got it tells whether a send with a lost answer happened. */
  async function alicininkiler() {
    const alici = gonderim().hastalar.find((h) => h.telefon?.startsWith('05'))
    const giden = alici ? (await surecOku(alici.id)).filter((m) => m.mesajDurum === 'GONDERILDI') : []
    // Messages have no ids there, and the newest comes last.
    return giden.map(({ katman }, sira) => ({ id: sira + 1, katman }))
  }
  function anahtar() {
    const { yol, katman, hastalar } = gonderim()
    return [user.user?.id, 'anket', yol, katman, ...hastalar.map((h) => h.id).sort()].join('/')
  }
  const tekGonder = useListesizTekKayit(alicininkiler, { anahtar })
  if (form) Object.assign(form, yazilanlar.get(anahtar()))

  function gonder(icerik: object, sonra: (sonuc: GonderimSonucu) => void) {
    const { yol, katman, subeId, hastalar } = gonderim()
    const yazilan = anahtar()
    const govde = { subeId, hastaIds: hastalar.map((h) => h.id), ...icerik }
    return yap({
      async istek(): Promise<GonderimSonucu> {
        try {
          const yanit = await tekGonder(
            async () => (await api.post<AnketGonderimSonucu>(`/api/v2/htb/anket/${yol}`, govde)).data,
            { katman },
          )
          yazilanlar.delete(yazilan)
          if (!('katman' in yanit)) return yanit
          return hastalar.length === 1 ? { gonderilen: 1 } : null
        } catch (hata) {
          if (form) yazilanlar.set(yazilan, { ...form })
          throw hata
        }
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
