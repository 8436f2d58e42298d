import { api, BELLI_DEGIL } from '../../shared/api'
import { para } from '../../shared/bicim'
import { kayittaki } from '../../shared/form/degisiklik'
import { useListe } from '../../shared/yukle'
import { useKayitIslemleri, type Degisiklik, type FormDegisikligi } from '../../shared/kayitIslemi'
import { useFormdanKayit } from '../formdanKayit'
import { odemeUyariMetni, tedaviFormu, type TedaviFormu, type YeniTedavi } from './onayliTedavi'
import type { OdemeUyari, Tedavi } from '../types'

const YOL = '/api/v2/klinik/tedavi'
interface GuncellemeYaniti {
  mesaj?: string
  odemeUyari?: OdemeUyari
}

/** A patient's approved treatments and what changes them; `bitti` runs as soon as a change has worked. */
export function useOnayliTedaviler(hastaId: () => number | string, bitti: () => void) {
  const liste = useListe<Tedavi>((id) => `/api/v2/klinik/hasta/${id}/tedavi-list`, {
    hataMetni: 'Tedaviler yüklenemedi.',
  })
  const tedaviler = liste.veri
  const yenile = () => liste.yukle(hastaId(), { sessiz: true })
  const { mesgul, yap, degistir, formuSorarakYaz } = useKayitIslemleri(yenile)
  const { tekKayit, formuTut } = useFormdanKayit(
    () => tedaviler.value,
    yenile,
    () => `tedavi/${hastaId()}`,
    bitti,
  )
  const sonra = () => {
    bitti()
    void yenile()
  }

  function ekle(yeni: YeniTedavi) {
    const { planId, disNo, tedaviTurId, doktorId, ucret } = yeni
    return yap({
      istek: () => tekKayit(() => api.post(`${YOL}/ekle`, yeni), { planId, disNo, tedaviTurId, doktorId, ucret }),
      oldu: 'Tedavi eklendi.',
      olmadi: 'Tedavi eklenemedi.',
      sonra,
    })
  }

  async function guncelle(
    metin: string,
    degisiklik: Pick<Degisiklik<GuncellemeYaniti>, 'soru' | 'gonder' | 'yapildi'>,
  ) {
    let uyari: OdemeUyari | undefined
    const oldu = await degistir({
      ...degisiklik,
      // Without a reply nobody knows which payments should follow the treatment.
      oldu: (yanit) => (yanit ? yanit.mesaj || metin : `${metin} Ödemelerin hekimini ve tedavi tipini kontrol edin.`),
      olmadi: 'Güncelleme hatası',
      sonra(yanit) {
        uyari = yanit?.odemeUyari
        bitti()
      },
    })
    if (!oldu) return
    await yenile()
    if (uyari?.etkilenenler?.length) await odemeleriTasi(uyari)
  }
  const tekiniGuncelle = (id: number, degisen: FormDegisikligi<TedaviFormu>) =>
    guncelle(
      'Tedavi güncellendi.',
      formuSorarakYaz(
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
    )
  function topluGuncelle(ids: readonly number[], degisen: Partial<Tedavi>) {
    const alanlar = Object.keys(degisen) as (keyof Tedavi)[]
    const yapildi = (t: Tedavi) => alanlar.every((alan) => t[alan] === degisen[alan])
    return guncelle('Güncellendi.', {
      gonder: () => api.post(`${YOL}/toplu-guncelle`, { ids, ...degisen }),
      yapildi: () => ids.every((id) => tedaviler.value.some((t) => t.id === id && yapildi(t))),
    })
  }
  /** The question comes again until the payments have been changed or are to stay. */
  async function odemeleriTasi(uyari: OdemeUyari) {
    const { etkilenenler = [], yeniTedaviTip, yeniDoktorId } = uyari
    const ids = etkilenenler.map((o) => o.id)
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
        istek: () => api.post('/api/v2/klinik/odeme/bulk-sync', { ids, yeniTedaviTip, yeniDoktorId }),
        oldu: `${ids.length} ödeme kaydı güncellendi.`,
        olmadi: 'Ödeme güncelleme hatası',
        belirsiz: BELLI_DEGIL,
        olmayinca: () => (olmadi = true),
      })
    } while (olmadi)
  }

  const sil = (ids: readonly number[], gonder: Degisiklik<unknown>['gonder'], metin: string) =>
    degistir({
      gonder,
      yapildi: () => !tedaviler.value.some((t) => ids.includes(t.id)),
      oldu: (yanit) => (typeof yanit === 'string' && yanit) || metin,
      olmadi: 'Silme hatası',
      sonra,
    })
  const tekiniSil = (id: number) => sil([id], () => api.post(`${YOL}/${id}/sil`), 'Tedavi silindi.')
  const topluSil = (ids: readonly number[]) => sil(ids, () => api.post(`${YOL}/toplu-sil`, { ids }), 'Silindi.')

  return { liste, yenile, mesgul, formuTut, ekle, tekiniGuncelle, topluGuncelle, tekiniSil, topluSil }
}
