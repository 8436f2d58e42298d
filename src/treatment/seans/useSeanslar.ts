/*
 * Holds a patient's treatments and work records and sends the changes made to them. Each change
 * goes through the shared record helpers, which ask, send and report, and ends in `degisti`, which
 * brings the lists and then the patient up to date. Recording work takes a path of its own through
 * `tekKayit`, so that a lost reply doesn't lead to a second record. The choice in `secim` is
 * derived from the same lists and so follows every new read.
 */
import { computed } from 'vue'
import type { KlinikHasta } from '../../patient/types'
import { api, listeOku, SoylenenHata } from '../../shared/api'
import { useKayitIslemleri } from '../../shared/kayitIslemi'
import { adlari, ayir, type Hal } from '../../shared/liste/isaretliler'
import type { SoruSecenek } from '../../shared/pencere/useAlert'
import { useYukleyici } from '../../shared/yukle'
import { disNoUzun, isCene } from '../dis/disNo'
import { useFormdanKayit } from '../formdanKayit'
import { hastayiTazele } from '../hastayiTazele'
import { TEDAVI_HALI } from '../onayli/onayliTedavi'
import type { Tedavi, TedaviIslem } from '../types'
import type { IslemFormu } from './IslemEkle.vue'
import { SEANS_DURUM_ADLARI, seansDurumu, type SeansGrubu } from './seans'
import { useTedaviSecimi } from './useTedaviSecimi'

/**
 * The two lists are replaced together, since recording work changes both the records and the
 * progress of the treatments.
 */
interface Listeler {
  tedaviler: Tedavi[]
  islemler: TedaviIslem[]
}
/**
 * `yapildi` judges by the current lists whether the change already holds, independently of any
 * reply. Without `tedaviIds` the request has no body.
 */
interface Degisiklik {
  yol: string
  tedaviIds?: number[]
  yapildi: () => boolean
  soru: SoruSecenek
  oldu: string
}

const HAL: Hal<Tedavi> = { ...TEDAVI_HALI, Durum: (t) => SEANS_DURUM_ADLARI[seansDurumu(t)] }
/** Which treatments an operation covers tells it from another of the same day. */
const idMetni = (idler: readonly number[]) => idler.toSorted().join()

/**
 * A patient's approved treatments, the work done on them, which of them are chosen, and what changes them. `eklendi` runs
 * when work was recorded, `guncellendi` gets the patient as each change leaves them.
 */
export function useSeanslar(
  hastaId: () => number | string,
  eklendi: () => void,
  guncellendi: (hasta: KlinikHasta) => void,
) {
  const listeler = useYukleyici(
    async (id: number | string): Promise<Listeler> => {
      // If either read fails, both are rejected, so a new list is never paired with an old one.
      const [tedaviler, islemler] = await Promise.all(
        ['tedaviler', 'islemler'].map((ad) => api.get(`/api/v2/klinik/hasta/${id}/${ad}`)),
      )
      return { tedaviler: listeOku(tedaviler.data), islemler: listeOku(islemler.data) }
    },
    (): Listeler => ({ tedaviler: [], islemler: [] }),
  )
  const yenile = () => listeler.yukle(hastaId(), { sessiz: true })
  const tedaviler = computed(() => listeler.veri.value.tedaviler)
  const islemler = computed(() => listeler.veri.value.islemler)
  const secim = useTedaviSecimi(() => tedaviler.value)

  const { mesgul, yap, degistir, topluDegistir } = useKayitIslemleri(yenile)
  // Gives each known record an `idler` text built just as `islemEkle` builds it for the form, so
  // the two can be compared. Ids are sorted as text: 12 and 7 give "12,7" in whichever order they
  // were chosen.
  const { tekKayit, formuTut } = useFormdanKayit(
    () => islemler.value.map((i) => ({ ...i, idler: idMetni((i.tedaviList ?? []).map((t) => t.tedaviId)) })),
    yenile,
    () => `islem/${hastaId()}`,
    () => {
      degisti(undefined)
      islemEklendi()
    },
  )
  /** The reply brings the lists as they are now, or they are read anew; without a reply they just have been. */
  function degisti(yanit: Partial<Listeler> | undefined) {
    // Both lists present, even empty ones, are taken over as they are. A reply with one of them
    // null or absent causes a new read, and `undefined`, meaning no reply, causes none.
    const { tedaviler, islemler } = yanit || {}
    if (tedaviler && islemler) listeler.degistir(() => ({ tedaviler, islemler }))
    else if (yanit !== undefined) void yenile()
    void hastayiTazele(hastaId(), guncellendi)
  }
  function islemEklendi() {
    eklendi()
    secim.temizle()
  }

  /** A colleague who has just worked on the same teeth may have recorded it already. */
  function ayniOlmali(gorulenler: readonly Tedavi[]) {
    // Returns quietly when nothing differs. Otherwise it throws an error whose text names each
    // changed tooth and what changed on it.
    const { degisenler } = ayir(gorulenler, tedaviler.value, HAL)
    const neler = degisenler.map(({ gorulen, ne }) => `${disNoUzun(gorulen.disNo)} (${ne})`)
    if (neler.length)
      throw new SoylenenHata(`Seçilen dişler bu arada değişti: ${adlari(neler)}. Uygunsa yeniden kaydedin.`)
  }
  /** Records work on the chosen treatments. */
  async function islemEkle(form: IslemFormu, doktorAdSoyad: string | undefined) {
    // The choice is captured before anything is awaited. `tekKayit` can bring in newer lists, and
    // without the earlier copy `ayniOlmali` would compare the new state with itself.
    const { tarih, aciklama, islemTurId } = form
    const tedaviIds = secim.seciliIdler.value
    const gorulenler = secim.secili.value
    // Describes the work in the terms of a listed record, which carries the names of operation and
    // doctor but not their ids. An unknown doctor's name is left out altogether.
    const icerik = {
      tarih,
      aciklama,
      idler: idMetni(tedaviIds),
      islemTurAd: secim.islemTurler.veri.value.find((tur) => tur.id === islemTurId)?.ad,
      ...(doktorAdSoyad && { doktorAdSoyad }),
    }
    // Stays undefined when the post never ran or its reply was lost, which `degisti` tells apart
    // from an incomplete reply.
    let yanit: Partial<Listeler> | undefined
    const oldu = await yap({
      istek: () =>
        tekKayit(async () => {
          // Has to stand before the post: its error keeps the request from going out.
          ayniOlmali(gorulenler)
          yanit = (await api.post<Listeler>(`/api/v2/klinik/hasta/${hastaId()}/islem/ekle`, { tedaviIds, ...form }))
            .data
        }, icerik),
      oldu: 'İşlem eklendi',
      olmadi: 'Hata oluştu',
      sonra: () => degisti(yanit),
    })
    // A failed save keeps the treatments chosen, so the user can try again.
    if (oldu) islemEklendi()
  }

  const gonder = ({ yol, tedaviIds, ...islem }: Degisiklik) =>
    degistir<Partial<Listeler>>({
      ...islem,
      gonder: () => api.post(`/api/v2/klinik/hasta/${hastaId()}/${yol}`, tedaviIds && { tedaviIds }),
      olmadi: 'Hata oluştu',
      sonra: degisti,
    })
  const islemSil = ({ id }: TedaviIslem) =>
    gonder({
      yol: `islem/${id}/sil`,
      // Also holds when a colleague deleted the record first, as only its absence counts.
      yapildi: () => !islemler.value.some((i) => i.id === id),
      soru: {
        type: 'danger',
        title: 'İşlem Sil',
        message: 'Bu işlem kaydı silinecek. Emin misiniz?',
        confirmText: 'Sil',
      },
      oldu: 'İşlem silindi',
    })

  function grubuBitir(grup: SeansGrubu, hizli: boolean) {
    // The quick way takes everything unfinished, the ordinary way only what is in progress. With
    // codes A, B and C that makes two treatments against one.
    const bitecekler = grup.tedaviler.filter((t) => (hizli ? seansDurumu(t) !== 'C' : seansDurumu(t) === 'B'))
    const adet = bitecekler.length
    const dugme = hizli ? 'Hızlı Bitir' : 'Bitir'
    return topluDegistir<Tedavi, Partial<Listeler>>({
      soru: {
        type: 'warning',
        title: `${grup.ad} — ${hizli ? dugme : 'Grubu Bitir'}`,
        message: hizli
          ? `${adet} dişteki tedavi tek adımda "Bitti" olarak işaretlenecek. İşlemi olmayan dişlere işlem türü (tedavi türünün varsayılanı) ve hekim (dişin hekimi) otomatik atanır. Emin misiniz?`
          : `${adet} dişteki tedavi "Bitti" olarak işaretlenecek. Emin misiniz?`,
        confirmText: dugme,
      },
      gorulenler: bitecekler,
      // Read when called, so that the treatments seen at the question can be compared with the
      // list as it is by then.
      simdikiler: () => tedaviler.value,
      hal: HAL,
      ad: ({ disNo }) => disNoUzun(disNo),
      // Sends the treatments that `topluDegistir` hands over, not `bitecekler`, so its decision on
      // what to include is kept.
      gonder: (disler) =>
        api.post(`/api/v2/klinik/hasta/${hastaId()}/tedavi/${hizli ? 'hizli-bitir' : 'bitir'}`, {
          tedaviIds: disler.map(({ id }) => id),
        }),
      // A treatment that is gone does not count as finished.
      yapildi: (t) => !!t && seansDurumu(t) === 'C',
      oldu: () => (hizli ? 'Grup hızlı bitirildi' : 'Tedavi grubu tamamlandı'),
      olmadi: 'Hata oluştu',
      sonra(_, yanit) {
        degisti(yanit)
        // A choice within another treatment type is left as it is.
        if (secim.seciliTurId.value === grup.tedaviTurId) secim.temizle()
      },
    })
  }
  const geriAl = ({ id, disNo }: Tedavi) =>
    gonder({
      yol: 'tedavi/geri-al',
      tedaviIds: [id],
      // Unlike finishing, this also counts as done when the treatment has vanished: it only must
      // no longer stand as finished.
      yapildi: () => !tedaviler.value.some((t) => t.id === id && seansDurumu(t) === 'C'),
      soru: {
        type: 'warning',
        title: 'Tedaviyi Geri Al',
        message: `${isCene(disNo) ? disNoUzun(disNo) : `${disNo} nolu diş`} "Bitti" → "Devam Ediyor" durumuna alınacak. Emin misiniz?`,
        confirmText: 'Geri Al',
      },
      oldu: 'Tedavi geri alındı',
    })

  return { listeler, tedaviler, islemler, secim, mesgul, formuTut, islemEkle, islemSil, grubuBitir, geriAl }
}
