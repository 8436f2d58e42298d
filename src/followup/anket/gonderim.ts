import { api, listeGetir, listeOku, SoylenenHata } from '../../shared/api'
import { useIslem } from '../../shared/islem'
import { adlari, ayir, degisenMetni, type Degisen } from '../../shared/liste/isaretliler'
import { tamAd } from '../../shared/metin'
import { useUser } from '../../shared/oturum/user'
import { useAlert } from '../../shared/pencere/useAlert'
import { bugun, gunMetni, saatGoster, tarihOku, tarihSaatGoster } from '../../shared/tarih'
import { useListesizTekKayit } from '../../shared/tekKayit'
import { yazmadanOku, type Yukleyici } from '../../shared/yukle'
import { mesajKatmani } from '../anket'
import type { AnketSatiri } from '../types'
import type { AnketGonderimSonucu, NpsGonderimi, OtomasyonSatiri } from './types'

/** None when it went out but its answer was lost: then nobody knows how many of them could be reached. */
export type GonderimSonucu = (AnketGonderimSonucu & { telefonsuzlar?: readonly Ad[] }) | null

interface Ad {
  ad?: string
  soyad?: string
}
interface Alici extends Ad {
  id: number
  telefon: string | null
  /** When the list told of the patient; of one who is chosen elsewhere the sender has just been told. */
  okunma?: number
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

/** Messages that the sender has sent, or been told of. */
const bilinenler = new Set<number>()
const bilindi = (mesajlar: readonly Giden[]) => mesajlar.forEach(({ id }) => bilinenler.add(id))

type Giden = NpsGonderimi & Partial<Pick<OtomasyonSatiri, 'mesajTip'>>
const katmani = ({ mesajTip, mesajNo }: Giden) => mesajTip ?? mesajKatmani(mesajNo)
/** What the chosen patients have got since the list told of them, today in any case. */
async function gidenleriOku<H extends Alici>({ yol, subeId, hastalar }: Gonderim<H>): Promise<readonly Giden[]> {
  const gunBasi = tarihOku(bugun())!.getTime()
  const baslar = new Map(hastalar.map(({ id, okunma = gunBasi }) => [id, Math.min(gunBasi, okunma)]))
  const basTar = gunMetni(new Date(Math.min(...baslar.values())))
  const [rapor, alan] = yol === 'link-gonder' ? ['rapor', 'satirlar'] : ['nps-rapor', 'gonderimSatirlar']
  const { data } = await api.post(`/api/v2/htb/anket-oto/${rapor}`, { subeId, basTar, bitTar: bugun() })
  return listeOku<Giden>(data, alan).filter(
    ({ durum, hastaId, gonderimTarih }) =>
      durum === 'GONDERILDI' && (tarihOku(gonderimTarih)?.getTime() ?? 0) >= (baslar.get(hastaId) ?? Infinity),
  )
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

  /** Whether one of them got it tells whether a send with a lost answer happened. */
  async function alicilarinkiler() {
    const giden = gonderim()
    if (giden.liste) return (await gidenleriOku(giden)).map((mesaj) => ({ id: mesaj.id, katman: katmani(mesaj) }))
    const surec = (await surecOku(giden.hastalar[0].id)).filter((m) => m.mesajDurum === 'GONDERILDI')
    // Messages have no ids there, and the newest comes last.
    return surec.map(({ katman }, sira) => ({ id: sira + 1, katman }))
  }
  function anahtar() {
    const { yol, katman, hastalar } = gonderim()
    return [user.user?.id, 'anket', yol, katman, ...hastalar.map((h) => h.id).sort()].join('/')
  }
  const tekGonder = useListesizTekKayit<{ id: number; katman: string | null }>(alicilarinkiler, { anahtar })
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
      // A colleague, or the engine, may have written to some of them.
      const yeniler = (await gidenleriOku(giden)).filter(({ id }) => !bilinenler.has(id))
      const yazilmislar = ayni.flatMap((hasta): Degisen<H>[] => {
        const mesajlar = yeniler.filter((m) => m.hastaId === hasta.id)
        const an = mesajlar.at(0)?.gonderimTarih
        const ne = gunMetni(an) === bugun() ? `bugün ${saatGoster(an)}` : tarihSaatGoster(an)
        const yapilmis = mesajlar.some((m) => katmani(m) === katman)
        return an ? [{ gorulen: hasta, simdi: hasta, ne: `${ne} anket gitti`, yapilmis }] : []
      })
      kalanlar = [...degisenler, ...yazilmislar]
      telefonsuzlar = ayni.filter((h) => !h.telefon?.startsWith('05'))
      if (gidecekler().length) return
      bilindi(yeniler)
      throw new SoylenenHata(degisenMetni(kalanlar, tamAd))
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
          if (giden.liste) void gidenleriOku(giden).then(bilindi, () => {})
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
  useAlert().showToast(metinler.filter(Boolean).join('\n'), gonderilen && !kalanlar.length ? 'success' : 'warning')
}
