import { api } from '../../shared/api'
import { useIslem } from '../../shared/islem'
import { useUser } from '../../shared/oturum/user'
import { useTekDegisiklik } from '../../shared/tekKayit'
import type { Olcu } from '../types'
import type { KlinikOlcuSatir } from './klinikOlcu'
import { gunceliOku, type KlinikOlculeri } from './useKlinikOlculeri'

/** What the clinic does with an order on its way: it hands it to the cargo company, and takes it in. */
export const HAREKETLER = {
  B: {
    baslik: 'Ölçü Kargoya Ver',
    dugme: 'Kargoya Ver',
    surerken: 'Gönderiliyor...',
    oldu: 'Ölçü kargoya verildi.',
    olmadi: 'Kargo gönderilemedi.',
  },
  G: {
    baslik: 'Ölçü Teslim Al',
    dugme: 'Teslim Al',
    surerken: 'Kaydediliyor...',
    oldu: 'Ölçü teslim alındı.',
    olmadi: 'Teslim alınamadı.',
  },
} as const
export interface Hareket {
  hedef: keyof typeof HAREKETLER
  olcu: KlinikOlcuSatir
  tarih: string
  aciklama: string
}

interface TopluIslem {
  baslik: string
  soru: string
  yol: string
  govde?: object
  /** The orders are seen to have been changed; asked after an answer that got lost. */
  yapildi: (bekleyen: KlinikOlcuSatir | undefined) => boolean
  /** The field of the reply that counts the orders that were changed. */
  sayan: 'onaylanan' | 'islenen'
  oldu: string
  atlandi: string
  olmadi: string
}
type TopluYanit = Partial<Record<'onaylanan' | 'islenen' | 'atlanan', number>>

const ONAYLA: TopluIslem = {
  baslik: 'Toplu Onay',
  soru: 'ölçü ve içindeki tüm dişler onaylanacak.',
  yol: 'toplu-onay',
  yapildi: (bekleyen) => !bekleyen,
  sayan: 'onaylanan',
  oldu: 'ölçü onaylandı.',
  atlandi: 'ölçü atlandı (uygun değil).',
  olmadi: 'Toplu onay başarısız.',
}
const TAKILDI: TopluIslem = {
  baslik: 'Toplu Takıldı',
  soru: 'ölçü hastaya takıldı olarak işaretlenecek.',
  yol: 'toplu-takildi',
  govde: { takildi: true },
  yapildi: (bekleyen) => !bekleyen || bekleyen.takildi,
  sayan: 'islenen',
  oldu: 'ölçü takıldı olarak işaretlendi.',
  atlandi: 'ölçü atlandı.',
  olmadi: 'Toplu işaretleme başarısız.',
}

/** The page's changes of orders, one at a time. */
export function useOlcuIslemleri(liste: KlinikOlculeri) {
  const user = useUser()
  const { mesgul, yap } = useIslem()
  const tekDegisiklik = useTekDegisiklik()
  const yenile = () => void liste.yukleyici.tekrar()

  /** The stage that the order waits for by now. */
  const durumOku = async (id: number) => (await api.get<Olcu>(`/api/v2/lab/olcu/${id}/detay`)).data.durum

  function tasi({ hedef, olcu: { id, durum: onceki }, ...form }: Hareket) {
    const { oldu, olmadi } = HAREKETLER[hedef]
    const govde = { id, subeId: user.aktifSube?.id, durum: hedef, ...form }
    return yap({
      istek: () =>
        tekDegisiklik(
          () => api.post('/api/v2/klinik/laboratuvar/durum-degistir', govde),
          async () => (await durumOku(id)) !== onceki,
        ),
      oldu,
      olmadi,
      sonra: yenile,
      // Somebody else may have been faster.
      olmayinca: yenile,
    })
  }

  function topluYap(islem: TopluIslem) {
    const olcuIds = liste.secililer.map((s) => s.id)
    const subeId = user.aktifSube?.id
    if (!olcuIds.length || !subeId) return
    return yap({
      soru: {
        title: islem.baslik,
        message: `${olcuIds.length} ${islem.soru} Onaylıyor musunuz?`,
        type: 'success',
      },
      async istek() {
        let yanit: TopluYanit = { [islem.sayan]: olcuIds.length }
        await tekDegisiklik(
          async () => {
            const govde = { subeId, olcuIds, ...islem.govde }
            yanit = (await api.post<TopluYanit>(`/api/v2/klinik/laboratuvar/${islem.yol}`, govde)).data
          },
          async () => {
            const bekleyenler = await gunceliOku(subeId, 'G')
            return olcuIds.every((id) => islem.yapildi(bekleyenler.find((s) => s.id === id)))
          },
        )
        return yanit
      },
      oldu: ({ atlanan = 0, [islem.sayan]: adet = 0 }) =>
        `${adet} ${islem.oldu}${atlanan ? ` ${atlanan} ${islem.atlandi}` : ''}`,
      etkilenen: (yanit) => yanit[islem.sayan] ?? 0,
      olmadi: islem.olmadi,
      sonra() {
        liste.sec([])
        yenile()
      },
    })
  }
  return {
    mesgul,
    yap,
    tekDegisiklik,
    durumOku,
    yenile,
    tasi,
    topluOnayla: () => topluYap(ONAYLA),
    topluTak: () => topluYap(TAKILDI),
  }
}
export type OlcuIslemleri = ReturnType<typeof useOlcuIslemleri>
