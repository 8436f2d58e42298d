import { listeOku } from '../../../shared/api'
import { useAlert } from '../../../shared/useAlert'
import type { ReklamVerisi } from '../metrik/useReklamVerisi'
import type { RefDenetim, Reklam } from '../types'
import { komutGonder, komutIste, useKomutIslemleri, yayinSorusu } from './komutIslemleri'

/** What can be done with one ad; each answer goes into the screen's own record of it. */
export function useReklamKomutlari({ setler, reklamlarDegisti }: ReklamVerisi) {
  const { showToast } = useAlert()
  const islem = useKomutIslemleri<'durum' | 'denetim' | 'duzeltme'>(() => setler.yukle(null, { sessiz: true }))
  const degisti = (id: number, yeni: Partial<Reklam>) => reklamlarDegisti(new Map([[id, yeni]]))

  function durumDegistir({ id, ad, durum }: Reklam) {
    const aktif = durum !== 0
    const bul = () => setler.veri.value.flatMap((set) => set.reklamlar).find((reklam) => reklam.id === id)
    void islem('durum', id).degistir({
      soru: yayinSorusu(ad, aktif, ['Reklamı', 'reklamı']),
      gonder: () => komutIste<Pick<Reklam, 'durum'>>('ad-durum', { reklamId: id, aktif }),
      yapildi: () => (bul()?.durum === 0) === aktif,
      oldu: aktif ? 'Reklam başlatıldı' : 'Reklam durduruldu',
      olmadi: 'Durum değişmedi',
      sonra: (yanit) => yanit && degisti(id, { durum: yanit.durum }),
    })
  }

  function refDenetle({ id, kisaKod }: Reklam) {
    const olmadi = 'REF kontrol edilemedi'
    void islem('denetim', id).yap({
      istek: async () => listeOku<RefDenetim>(await komutGonder('ref-denetle', { reklamId: id }, olmadi)),
      olmadi,
      sonra([satir]) {
        if (!satir) return showToast('Bu reklam denetlenemedi (Meta bağlantısı yok olabilir)', 'warning')
        const { refVar, mevcutRef } = satir
        degisti(id, { refVar, mevcutRef })
        if (refVar) showToast(`REF doğru: ${mevcutRef || kisaKod}`)
        else showToast(`REF uyumsuz — Meta: ${mevcutRef || 'yok'}, olması gereken: ${kisaKod || '—'}`, 'warning')
      },
    })
  }

  function refDuzelt({ id, ad, kisaKod }: Reklam) {
    const olmadi = 'REF düzeltilemedi'
    void islem('duzeltme', id).yap({
      soru: {
        title: 'REF Düzelt',
        message: `"${ad}" reklamının Meta karşılama mesajına doğru kod (${kisaKod}) yazılsın mı?`,
        type: 'warning',
        confirmText: 'Düzelt',
      },
      istek: () => komutGonder<{ degisti: boolean; yeniRef?: string | null }>('ref-duzelt', { reklamId: id }, olmadi),
      oldu: (yanit) => (yanit.degisti ? `REF düzeltildi: ${yanit.yeniRef}` : 'REF zaten doğru'),
      olmadi,
      sonra: ({ yeniRef }) => degisti(id, { refVar: true, mevcutRef: yeniRef || kisaKod }),
    })
  }
  return { islem, durumDegistir, refDenetle, refDuzelt, degisti }
}
export type ReklamKomutlari = ReturnType<typeof useReklamKomutlari>
