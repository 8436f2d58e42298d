import { api, belirsizMi, listeGetir, UZUN_SURER } from '../../shared/api'
import { useKayitIslemleri } from '../../shared/kayitIslemi'
import { adlari, type Degisen, type Hal } from '../../shared/liste/isaretliler'
import { tamAd } from '../../shared/metin'
import { useUser } from '../../shared/oturum/user'
import { useListesizTekKayit } from '../../shared/tekKayit'
import type { Yukleyici } from '../../shared/yukle'
import type { AnketSatiri } from '../types'
import type { AnketGonderimSonucu } from './types'

/** None when it went out but its answer was lost: then nobody knows how many of them could be reached. */
export type GonderimSonucu = AnketGonderimSonucu | null

interface Alici {
  id: number
  ad?: string
  soyad?: string
  telefon: string | null
}
/** One send, by the approved patients' layers or by a link to the undecided. */
interface Gonderim<H extends Alici> {
  yol: 'segment2-gonder' | 'link-gonder'
  /** What the patients' process calls the message. */
  katman: string
  subeId: number
  hastalar: readonly H[]
  /** The list they were chosen in. Without one the sender has just been shown what the patient got before. */
  liste?: Pick<Yukleyici<never, readonly H[]>, 'tekrar' | 'veri'>
  /** What its rows tell of earlier surveys. */
  hal?: Hal<H>
}

export const surecOku = (hastaId: number | string) =>
  listeGetir<AnketSatiri>(`/api/v2/htb/anket-oto/hasta-surec/${hastaId}`)

/** What a message may be called. Of those to undecided patients not every server tells: then it is the one that was sent. */
const TURLER = ['A', 'B', 'C', 'ANKET', 'BILGI', 'GERI_KAZANIM']
const cepMi = ({ telefon }: Alici) => !!telefon?.startsWith('05')
/** Sends that have not been seen to work: what was typed, and to whom they went. */
const acikGonderimler = new Map<string, { form?: object; giden?: readonly Alici[] }>()

/**
 * Sends surveys, the same one to the same people only once, even when the answer gets lost and the dialog is opened anew.
 * `form` holds the text that was typed.
 */
export function useAnketGonderimi<H extends Alici>(gonderim: () => Gonderim<H>, form?: object) {
  const user = useUser()
  const { mesgul, topluDegistir } = useKayitIslemleri(async () => gonderim().liste?.tekrar() ?? true)
  const anahtarKur = ({ yol, katman, hastalar }: Gonderim<H>) =>
    [user.user?.id, 'anket', yol, katman, ...hastalar.map((h) => h.id).sort()].join('/')
  let anahtar = anahtarKur(gonderim())
  if (form) Object.assign(form, acikGonderimler.get(anahtar)?.form)

  let alicilar: readonly H[] = []
  /** Whether one of them got it tells whether a send with a lost answer happened. */
  async function alicilarinkiler() {
    const surec = await surecOku((alicilar.find(cepMi) ?? alicilar[0]).id)
    // Messages have no ids there: they are counted by age.
    return surec
      .filter((m) => m.mesajDurum === 'GONDERILDI')
      .sort((a, b) => (a.tarih ?? '').localeCompare(b.tarih ?? ''))
      .map((m, sira) => ({ id: sira + 1, katman: TURLER.includes(m.katman) ? m.katman : gonderim().katman }))
  }
  // The doubt about a send outlives its dialog, which that of a change of rows doesn't.
  const tekGonder = useListesizTekKayit<{ id: number; katman: string | null }>(alicilarinkiler, {
    anahtar: () => anahtar,
  })

  /** `sonra` also learns who was left out. Without a list it tells the outcome. */
  function gonder(icerik: object, sonra: (sonuc: GonderimSonucu, kalanlar: readonly Degisen<H>[]) => void) {
    const giden = gonderim()
    const { yol, katman, subeId, hastalar, liste, hal } = giden
    anahtar = anahtarKur(giden)
    // What a send of which nobody knows has changed in the rows is not asked about: the same people are looked at first.
    const onceki = acikGonderimler.get(anahtar)?.giden as readonly H[] | undefined
    const acik = { form: form && { ...form }, giden: onceki }
    acikGonderimler.set(anahtar, acik)
    return topluDegistir<H, GonderimSonucu>({
      gorulenler: onceki ?? hastalar,
      simdikiler: () => liste?.veri.value ?? hastalar,
      hal: onceki ? undefined : hal,
      ad: tamAd,
      async gonder(hedefler) {
        alicilar = acik.giden = hedefler
        const govde = { subeId, hastaIds: hedefler.map((h) => h.id), ...icerik }
        const yanit = await tekGonder(
          async () => ({
            ...(await api.post<AnketGonderimSonucu>(`/api/v2/htb/anket/${yol}`, govde, UZUN_SURER)).data,
          }),
          { katman },
        ).catch((hata) => {
          if (!belirsizMi(hata)) acik.giden = onceki
          throw hata
        })
        if (!('katman' in yanit)) return { data: yanit }
        return { data: hedefler.length === 1 ? { gonderilen: 1 } : null }
      },
      // A row tells of a survey, not of whose it was: the person is asked.
      yapildi: () => false,
      oldu: liste && ((_, sonuc) => sonucMetni(sonuc, alicilar)),
      eksik: (sonuc) => !sonuc?.gonderilen,
      olmadi: 'Gönderim başarısız.',
      sonra(kalanlar, sonuc) {
        acikGonderimler.delete(anahtar)
        sonra(sonuc ?? null, kalanlar)
      },
    })
  }
  return { mesgul, gonder }
}

/** How many were reached, and who could not be. */
function sonucMetni(sonuc: GonderimSonucu | undefined, alicilar: readonly Alici[]) {
  if (!sonuc) return 'Anketler gönderildi; kaç hastaya ulaştığı öğrenilemedi.'
  const { gonderilen = 0, atlanan = 0 } = sonuc
  if (!atlanan) return `${gonderilen} anket gönderildi.`
  const telefonsuzlar = alicilar.filter((h) => !cepMi(h)).map(tamAd)
  const adlar = telefonsuzlar.length ? `\nCep telefonu yok: ${adlari(telefonsuzlar)}.` : ''
  return `${gonderilen} anket gönderildi, ${atlanan} atlandı (telefon/şube).${adlar}`
}
