/*
 * Changes orders from the clinic's list: one is shipped or taken in by `tasi`, the ticked ones are
 * approved or marked as fitted together by `topluYap`. `tasi` compares the order's stage on the
 * server with the one seen before it writes. For bulk changes `isaretlileriOku` puts the present
 * rows into `simdikiler`, to be set against the rows as they were ticked. What differs between the
 * two bulk changes stands in `ONAYLA` and `TAKILDI`. The list is loaded again after a change.
 */
import { shallowRef } from 'vue'
import { api, SoylenenHata, yokMu } from '../../shared/api'
import { para } from '../../shared/bicim'
import { useKayitIslemleri } from '../../shared/kayitIslemi'
import type { Hal } from '../../shared/liste/isaretliler'
import { useUser } from '../../shared/oturum/user'
import { tarihGoster } from '../../shared/tarih'
import { useTekDegisiklik } from '../../shared/tekKayit'
import { okunduMu } from '../../shared/yukle'
import { asamasiGecti, klinikAsamaAd } from '../olcu'
import { olcuAdi, olculerGovdesi, uyeKararlari } from '../olcuHali'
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
  /**
   * Also the stage code that the order gets: B once shipped, G once taken in.
   */
  hedef: keyof typeof HAREKETLER
  /**
   * The row as the user saw it; its `durum` is what `tasi` expects to find on the server.
   */
  olcu: KlinikOlcuSatir
  tarih: string
  aciklama: string
}

/**
 * Each count may be missing from the reply and is then taken as 0.
 */
type TopluYanit = Partial<Record<'onaylanan' | 'islenen' | 'atlanan', number>>
interface TopluIslem {
  baslik: string
  /**
   * Follows the number of ticked orders, as in "3 ölçü hastaya takıldı olarak işaretlenecek."
   */
  soru: string
  yol: string
  govde?: object
  hal?: Hal<KlinikOlcuSatir>
  /** The clinic's decision by now. */
  belirleyen: Hal<KlinikOlcuSatir>
  /**
   * Whether the row already stands as this change would leave it.
   */
  yapildi: (satir: KlinikOlcuSatir) => boolean
  /** The field of the reply that counts the orders that were changed. */
  sayan: 'onaylanan' | 'islenen'
  oldu: string
  atlandi: string
  olmadi: string
}
const ASAMA: Hal<KlinikOlcuSatir> = { Durum: ({ durum }) => klinikAsamaAd(durum) }
/**
 * Approval covers all teeth of an order, so the verdicts on them count beside the stage: a tooth
 * refused meanwhile makes a difference even while the order stays at G.
 */
const ONAYLA: TopluIslem = {
  baslik: 'Toplu Onay',
  soru: 'ölçü ve içindeki tüm dişler onaylanacak.',
  yol: 'toplu-onay',
  belirleyen: { ...ASAMA, Dişler: uyeKararlari },
  hal: { İşlem: (satir) => satir.islemTipAd, Ücret: ({ toplamUyeUcret }) => para(toplamUyeUcret) },
  yapildi: ({ durum }) => durum === 'O',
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
  belirleyen: ASAMA,
  hal: { Takıldı: ({ takildiTarih }) => tarihGoster(takildiTarih) },
  yapildi: ({ takildi }) => takildi,
  sayan: 'islenen',
  oldu: 'ölçü takıldı olarak işaretlendi.',
  atlandi: 'ölçü atlandı.',
  olmadi: 'Toplu işaretleme başarısız.',
}

/** The page's changes of orders, one at a time. */
export function useOlcuIslemleri(liste: KlinikOlculeri) {
  const user = useUser()
  const simdikiler = shallowRef<readonly KlinikOlcuSatir[]>([])
  const { mesgul, yap, topluDegistir } = useKayitIslemleri(isaretlileriOku)
  const tekDegisiklik = useTekDegisiklik()
  const yenile = () => void liste.yukleyici.tekrar()

  /** The stage that the order waits for by now. */
  const durumOku = async (id: number) => (await api.get<Olcu>(`/api/v2/lab/olcu/${id}/detay`)).data.durum
  /** The ticked orders, also those that no longer wait for the clinic. */
  function isaretlileriOku() {
    // One read of the orders at G serves the ticked ones still waiting there; each of the others
    // costs a request of its own. For those only `durum` is fresh, the other fields are as they
    // were when ticked.
    return okunduMu(async () => {
      const bekleyenler = await gunceliOku(user.aktifSube!.id, 'G')
      const satirlar = liste.secililer.map(async (satir) => {
        const bekleyen = bekleyenler.find(({ id }) => id === satir.id)
        return (
          bekleyen ??
          durumOku(satir.id).then(
            (durum) => ({ ...satir, durum }),
            (hata) => (yokMu(hata), []),
          )
        )
      })
      // An empty array stands for an order to be left out, and `flat` removes it. If one read
      // rejects, nothing is assigned and the earlier rows remain.
      simdikiler.value = (await Promise.all(satirlar)).flat()
    })
  }

  function tasi({ hedef, olcu: { id, durum: onceki }, ...form }: Hareket) {
    const { oldu, olmadi } = HAREKETLER[hedef]
    const govde = { id, subeId: user.aktifSube?.id, durum: hedef, ...form }
    return yap({
      istek: () =>
        tekDegisiklik(
          async () => {
            const simdi = await durumOku(id)
            // Nothing is posted for an order that has moved on. Seen at F but approved since, it
            // gives "Ölçü bu arada başka bir aşamaya geçti: Onaylandı."
            if (simdi !== onceki) throw new SoylenenHata(asamasiGecti(klinikAsamaAd(simdi)))
            await api.post('/api/v2/klinik/laboratuvar/durum-degistir', govde)
          },
          async () => (await durumOku(id)) === hedef,
        ),
      oldu,
      olmadi,
      sonra: yenile,
      // Somebody else may have been faster.
      olmayinca: yenile,
    })
  }

  // Does nothing without ticked orders or an active branch. The ticked rows are taken once, so the
  // number in the question and the rows sent for comparison are the same orders.
  function topluYap({ baslik, soru, yol, govde, yapildi, sayan, oldu, atlandi, ...islem }: TopluIslem) {
    const subeId = user.aktifSube?.id
    const { secililer } = liste
    if (!secililer.length || !subeId) return
    return topluDegistir<KlinikOlcuSatir, TopluYanit>({
      soru: { title: baslik, message: `${secililer.length} ${soru} Onaylıyor musunuz?`, type: 'success' },
      gorulenler: secililer,
      // Passed as a function, because `isaretlileriOku` replaces the array and a value taken here
      // would be the old one.
      simdikiler: () => simdikiler.value,
      ...islem,
      ad: olcuAdi,
      gonder: (satirlar) =>
        api.post(`/api/v2/klinik/laboratuvar/${yol}`, { subeId, ...olculerGovdesi(satirlar), ...govde }),
      // An order without a row counts as not done.
      yapildi: (satir) => !!satir && yapildi(satir),
      etkilenen: (yanit) => yanit[sayan] ?? 0,
      // With 3 changed and 1 skipped, approval tells "3 ölçü onaylandı. 1 ölçü atlandı (uygun
      // değil)."; with none skipped the second sentence falls away.
      oldu: (adet, yanit) => `${adet} ${oldu}${yanit?.atlanan ? ` ${yanit.atlanan} ${atlandi}` : ''}`,
      sonra(kalanlar) {
        // Of the remaining orders only those now at G are handed on; one that has no present row
        // is left out.
        liste.secimiBirak(kalanlar.filter(({ simdi }) => simdi?.durum === 'G'))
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
    /** Decided by the person's own hand, the order is no longer among those to be decided on. */
    kararVerildi(id: number) {
      // Checked first, because switching the tick of an unticked order would tick it.
      if (liste.seciliMi(id)) liste.secimiCevir(id)
      yenile()
    },
    tasi,
    topluOnayla: () => topluYap(ONAYLA),
    topluTak: () => topluYap(TAKILDI),
  }
}
export type OlcuIslemleri = ReturnType<typeof useOlcuIslemleri>
