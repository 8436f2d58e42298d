import { api, listeGetir, listeOku, SoylenenHata } from '../../shared/api'
import { useIslem } from '../../shared/islem'
import { adlari, ayir, degisenMetni, type Degisen } from '../../shared/liste/isaretliler'
import { grupla } from '../../shared/liste/liste'
import { tamAd } from '../../shared/metin'
import { useUser } from '../../shared/oturum/user'
import { useAlert } from '../../shared/pencere/useAlert'
import { bugun, saatGoster } from '../../shared/tarih'
import { useListesizTekKayit } from '../../shared/tekKayit'
import { yazmadanOku, type Yukleyici } from '../../shared/yukle'
import type { AnketSatiri } from '../types'
import type { AnketGonderimSonucu, NpsGonderimi } from './types'

/** None when it went out but its answer was lost: then nobody knows how many of them could be reached. */
export type GonderimSonucu = (AnketGonderimSonucu & { telefonsuzlar?: readonly Ad[] }) | null

interface Ad {
  ad?: string
  soyad?: string
}
interface Alici extends Ad {
  id: number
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
}

export const surecOku = (hastaId: number | string) =>
  listeGetir<AnketSatiri>(`/api/v2/htb/anket-oto/hasta-surec/${hastaId}`)

/** How many of a day's surveys to a patient the sender knows of: own ones, and those that were told of. */
const bilinenler = new Map<string, number>()
const gunluk = (id: number) => `${bugun()}/${id}`
const bildir = (id: number, adet = (bilinenler.get(gunluk(id)) ?? 0) + 1) => bilinenler.set(gunluk(id), adet)

/** Patients whom a colleague, or the engine, has written to today. */
async function bugunYazilanlar<H extends Alici>(
  { yol, subeId }: Gonderim<H>,
  hastalar: readonly H[],
): Promise<Degisen<H>[]> {
  const [rapor, alan] = yol === 'link-gonder' ? ['rapor', 'satirlar'] : ['nps-rapor', 'gonderimSatirlar']
  const istek = { subeId, basTar: bugun(), bitTar: bugun() }
  const { data } = await api.post(`/api/v2/htb/anket-oto/${rapor}`, istek)
  const gidenler = grupla(
    listeOku<NpsGonderimi>(data, alan).filter((m) => m.durum === 'GONDERILDI'),
    (m) => m.hastaId,
  )
  return hastalar.flatMap((hasta) => {
    const kendi = gidenler.get(hasta.id) ?? []
    if (kendi.length <= (bilinenler.get(gunluk(hasta.id)) ?? 0)) return []
    bildir(hasta.id, kendi.length)
    return { gorulen: hasta, simdi: hasta, ne: `bugün ${saatGoster(kendi[0].gonderimTarih)} anket gitti` }
  })
}

/** The texts of sends that have not been seen to work. */
const yazilanlar = new Map<string, object>()

/**
 * Sends surveys, the same one to the same people only once, even when the answer gets lost and the dialog is opened anew.
 * `form` holds the text that was typed.
 */
export function useAnketGonderimi<H extends Alici>(gonderim: () => Gonderim<H>, form?: object) {
  const { mesgul, yap } = useIslem()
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

  /** `sonra` also learns who was left out, for somebody else has just written to them. */
  function gonder(icerik: object, sonra: (sonuc: GonderimSonucu, kalanlar: readonly Degisen<H>[]) => void) {
    const giden = gonderim()
    const { yol, katman, subeId, hastalar } = giden
    const yazilan = anahtar()
    let kalanlar: readonly Degisen<H>[] = []
    let telefonsuzlar: readonly H[] = []
    const gidecekler = () => hastalar.filter((hasta) => !kalanlar.some(({ gorulen }) => gorulen.id === hasta.id))
    async function ayikla() {
      const { liste } = giden
      if (!liste) return
      await yazmadanOku(liste.tekrar, 'Liste okunamadığı için anket gönderilmedi.')
      const { ayni, degisenler } = ayir(hastalar, liste.veri.value, {})
      kalanlar = [...degisenler, ...(await bugunYazilanlar(giden, ayni))]
      telefonsuzlar = ayni.filter((h) => !h.telefon?.startsWith('05'))
      if (!gidecekler().length) throw new SoylenenHata(degisenMetni(kalanlar, tamAd))
    }
    async function yolla() {
      const govde = { subeId, hastaIds: gidecekler().map((h) => h.id), ...icerik }
      return (await api.post<AnketGonderimSonucu>(`/api/v2/htb/anket/${yol}`, govde)).data
    }
    return yap({
      async istek(): Promise<GonderimSonucu> {
        try {
          const yanit = await tekGonder(yolla, { katman }, ayikla)
          yazilanlar.delete(yazilan)
          gidecekler().forEach(({ id }) => bildir(id))
          if (!('katman' in yanit)) return { ...yanit, telefonsuzlar }
          return hastalar.length === 1 ? { gonderilen: 1 } : null
        } catch (hata) {
          if (form) yazilanlar.set(yazilan, { ...form })
          throw hata
        }
      },
      olmadi: 'Gönderim başarısız.',
      sonra: (sonuc) => sonra(sonuc, kalanlar),
    })
  }
  return { mesgul, gonder }
}

/** Tells how many were reached, and who was left out. */
export function sonucuSoyle<H extends Alici>(sonuc: GonderimSonucu, kalanlar: readonly Degisen<H>[]) {
  const { gonderilen = 0, atlanan = 0, telefonsuzlar = [] } = sonuc ?? {}
  const atlananlar = atlanan ? `, ${atlanan} atlandı (telefon/şube)` : ''
  const metinler = [
    sonuc ? `${gonderilen} anket gönderildi${atlananlar}.` : 'Anketler gönderildi; kaç hastaya ulaştığı öğrenilemedi.',
    atlanan && telefonsuzlar.length && `Cep telefonu yok: ${adlari(telefonsuzlar.map(tamAd))}.`,
    degisenMetni(kalanlar, tamAd),
  ]
  // Nobody reached is no success.
  useAlert().showToast(metinler.filter(Boolean).join(' '), gonderilen && !kalanlar.length ? 'success' : 'warning')
}
