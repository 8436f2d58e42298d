/*
 * Loads a patient's approved treatments and carries out the changes to them. Each change goes
 * through the shared record operations, which get the request, the texts for success and failure,
 * and a follow-up that calls `bitti`. Additions and deletions start a reload in that follow-up.
 * Corrections first keep the payment warning of their reply, then wait for the reload and ask
 * whether the recorded payments should follow.
 */
import { api, BELLI_DEGIL } from '../../shared/api'
import { para } from '../../shared/bicim'
import { kayittaki } from '../../shared/form/degisiklik'
import type { Degisen, Hal } from '../../shared/liste/isaretliler'
import { useListe } from '../../shared/yukle'
import { useKayitIslemleri, type FormDegisikligi } from '../../shared/kayitIslemi'
import { disNoKisa } from '../dis/disNo'
import { useFormdanKayit } from '../formdanKayit'
import { odemeUyariMetni, TEDAVI_HALI, tedaviFormu, type TedaviFormu, type YeniTedavi } from './onayliTedavi'
import type { OdemeUyari, Tedavi } from '../types'

const YOL = '/api/v2/klinik/tedavi'
interface GuncellemeYaniti {
  mesaj?: string
  odemeUyari?: OdemeUyari
}

const HAL: Hal<Tedavi> = { Diş: ({ disNo }) => disNoKisa(disNo), ...TEDAVI_HALI }
/**
 * Used while `tutarlar()` is true. `HAL` has no fee in it, so texts built from that one cannot
 * show an amount.
 */
const UCRET_HALI: Hal<Tedavi> = { ...HAL, Ücret: ({ ucret }) => para(ucret) }

/**
 * A patient's approved treatments and what changes them; `bitti` runs as soon as a change has worked, with those that it
 * has left as they are.
 */
export function useOnayliTedaviler(
  hastaId: () => number | string,
  tutarlar: () => boolean,
  bitti: (kalanlar?: readonly Degisen<Tedavi>[]) => void,
) {
  const liste = useListe<Tedavi>((id) => `/api/v2/klinik/hasta/${id}/tedavi-list`, {
    hataMetni: 'Tedaviler yüklenemedi.',
  })
  const tedaviler = liste.veri
  // Asks for the patient at the time of the call, so a reload after a switch of patients reads the
  // list of the current one.
  const yenile = () => liste.yukle(hastaId(), { sessiz: true })
  const { mesgul, yap, degistir, topluDegistir, formuSorarakYaz } = useKayitIslemleri(yenile)
  const { tekKayit, formuTut } = useFormdanKayit(
    () => tedaviler.value,
    yenile,
    () => `tedavi/${hastaId()}`,
    () => bitti(),
  )
  // The reload is not awaited: `bitti` runs while the list still holds the old rows.
  const sonra = () => {
    bitti()
    void yenile()
  }

  function ekle(yeni: YeniTedavi) {
    const { planId, disNo, tedaviTurId, doktorId, ucret } = yeni
    return yap({
      // The server gets all of `yeni`, while `tekKayit` is handed five fields only: date, note and
      // progress code are not among them.
      istek: () => tekKayit(() => api.post(`${YOL}/ekle`, yeni), { planId, disNo, tedaviTurId, doktorId, ucret }),
      oldu: 'Tedavi eklendi.',
      olmadi: 'Tedavi eklenemedi.',
      sonra,
    })
  }

  // Without a reply nobody knows which payments should follow the treatment.
  const guncellendi = (metin: string, yanit: GuncellemeYaniti | null | undefined) =>
    yanit === undefined ? `${metin} Ödemelerin hekimini ve tedavi tipini kontrol edin.` : yanit?.mesaj || metin
  // Waits for the reload, so that the question about payments comes after the list is up to date.
  // A failed change asks nothing, nor does a reply whose warning is missing or names no payments.
  async function odemeleriSor(oldu: boolean, uyari: OdemeUyari | undefined) {
    if (!oldu) return
    await yenile()
    if (uyari?.etkilenenler?.length) await odemeleriTasi(uyari)
  }
  async function tekiniGuncelle(id: number, degisen: FormDegisikligi<TedaviFormu>) {
    // Set inside `sonra`, since the call itself gives back only whether the change has worked.
    let uyari: OdemeUyari | undefined
    const oldu = await degistir<GuncellemeYaniti>({
      ...formuSorarakYaz(
        degisen,
        () => tedaviler.value.find((t) => t.id === id),
        tedaviFormu,
        (govde) => api.post(`${YOL}/${id}/guncelle`, govde),
        kayittaki(tedaviFormu, {
          disNo: 'Diş No',
          tedaviTurId: ['Tedavi', (t) => t.tedaviTurAd],
          doktorId: ['Hekim', (t) => t.doktorAdSoyad],
          ucret: ['Ücret', (t) => para(t.ucret)],
          aciklama: 'Açıklama',
          tarih: 'Tarih',
        }),
      ),
      oldu: (yanit) => guncellendi('Tedavi güncellendi.', yanit),
      olmadi: 'Güncelleme hatası',
      sonra(yanit) {
        uyari = yanit?.odemeUyari
        bitti()
      },
    })
    await odemeleriSor(oldu, uyari)
    // Speaks of the treatment alone: it stays true when the payments are left as they are.
    return oldu
  }

  const secililer = (gorulenler: readonly Tedavi[]) => ({
    gorulenler,
    // A function, not a value, so that each call sees the list as last loaded and not as it was
    // when the change began.
    simdikiler: () => tedaviler.value,
    hal: tutarlar() ? UCRET_HALI : HAL,
    ad: ({ disNo }: Tedavi) => disNoKisa(disNo),
  })
  // Beside the ids go the values that the rows carry in the list passed in, so the request also
  // says which state of each treatment the change rests on.
  const topluGovde = (secilenler: readonly Tedavi[]) => ({
    ids: secilenler.map(({ id }) => id),
    gorulenler: secilenler.map(({ id, disNo, tedaviTurId, doktorId, ucret, islemDurum }) => ({
      id,
      disNo,
      tedaviTurId,
      doktorId,
      ucret,
      islemDurum,
    })),
  })
  async function topluGuncelle(gorulenler: readonly Tedavi[], degisen: Partial<Tedavi>) {
    const alanlar = Object.keys(degisen) as (keyof Tedavi)[]
    let uyari: OdemeUyari | undefined
    const oldu = await topluDegistir<Tedavi, GuncellemeYaniti>({
      ...secililer(gorulenler),
      // The new values lie at the top level, next to `ids` and `gorulenler`; the old ones stay
      // inside `gorulenler`, so the two cannot be mixed up.
      gonder: (secilenler) => api.post(`${YOL}/toplu-guncelle`, { ...topluGovde(secilenler), ...degisen }),
      // Compares just the fields that were sent: for `{ doktorId: 21 }` a row counts as changed
      // once its doctor is 21, whatever else differs. The comparison is strict, so both sides need
      // the same type, and a row that is gone does not count as changed.
      yapildi: (tedavi) => !!tedavi && alanlar.every((alan) => tedavi[alan] === degisen[alan]),
      oldu: (_, yanit) => guncellendi('Güncellendi.', yanit),
      olmadi: 'Güncelleme hatası',
      sonra(kalanlar, yanit) {
        uyari = yanit?.odemeUyari
        bitti(kalanlar)
      },
    })
    await odemeleriSor(oldu, uyari)
  }
  /** The question comes again until the payments have been changed or are to stay. */
  async function odemeleriTasi(uyari: OdemeUyari) {
    const { etkilenenler = [], yeniTedaviTip, yeniDoktorId } = uyari
    const ids = etkilenenler.map((o) => o.id)
    // What the warning leaves empty is to stay as it is in the payments.
    const govde = { ids, yeniTedaviTip: yeniTedaviTip ?? undefined, yeniDoktorId: yeniDoktorId ?? undefined }
    // Reset at the start of each round. Left true from a failed try, it would bring the question
    // back after a later success.
    let olmadi: boolean
    do {
      olmadi = false
      await yap({
        soru: {
          type: 'warning',
          title: 'Ödeme Kayıtları Güncelleme',
          message: odemeUyariMetni(uyari),
          confirmText: 'Güncelle',
          cancelText: 'Hayır',
        },
        istek: () => api.post('/api/v2/klinik/odeme/bulk-sync', govde),
        oldu: `${ids.length} ödeme kaydı güncellendi.`,
        olmadi: 'Ödeme güncelleme hatası',
        belirsiz: BELLI_DEGIL,
        olmayinca: () => (olmadi = true),
      })
    } while (olmadi)
  }

  const tekiniSil = (id: number) =>
    degistir({
      gonder: () => api.post(`${YOL}/${id}/sil`),
      yapildi: () => !tedaviler.value.some((t) => t.id === id),
      // A reply becomes the message only if it is text and not empty; an object or no reply gives
      // the fixed sentence.
      oldu: (yanit) => (typeof yanit === 'string' && yanit) || 'Tedavi silindi.',
      olmadi: 'Silme hatası',
      sonra,
    })
  const topluSil = (gorulenler: readonly Tedavi[]) =>
    topluDegistir<Tedavi, unknown>({
      ...secililer(gorulenler),
      gonder: (secilenler) => api.post(`${YOL}/toplu-sil`, topluGovde(secilenler)),
      // A row that is no longer found is the goal here, whereas in `topluGuncelle` it speaks
      // against success.
      yapildi: (tedavi) => !tedavi,
      oldu: (_, yanit) => (typeof yanit === 'string' && yanit) || 'Silindi.',
      olmadi: 'Silme hatası',
      sonra(kalanlar) {
        bitti(kalanlar)
        void yenile()
      },
    })

  return { liste, yenile, mesgul, formuTut, ekle, tekiniGuncelle, topluGuncelle, tekiniSil, topluSil }
}
