/*
 * Runs the commands for a single ad: starting or stopping it, checking the code in its message,
 * and repairing that code. Every command goes through `islem`, which keeps one run per command and
 * ad id, and what comes back is merged into the screen's record through `degisti`. Starting and
 * repairing ask first; checking does not. The repair uses the check as its proof when its own
 * answer is lost.
 */
import { listeOku } from '../../../shared/api'
import { useAlert } from '../../../shared/pencere/useAlert'
import { useTekDegisiklik } from '../../../shared/tekKayit'
import type { ReklamVerisi } from '../metrik/useReklamVerisi'
import { komut } from '../reklam'
import type { RefDenetim, Reklam } from '../types'
import { komutIste, useKomutIslemleri, yayinSorusu } from './komutIslemleri'

/** What can be done with one ad; each answer goes into the screen's own record of it. */
export function useReklamKomutlari({ setler, reklamlarDegisti }: ReklamVerisi) {
  const { showToast } = useAlert()
  const islem = useKomutIslemleri<'durum' | 'denetim' | 'duzeltme'>(() => setler.yukle(null, { sessiz: true }))
  // Merges a few fields into one ad without loading the sets again.
  const degisti = (id: number, yeni: Partial<Reklam>) => reklamlarDegisti(new Map([[id, yeni]]))

  function durumDegistir({ id, ad, durum }: Reklam) {
    // 0 means running, so anything else asks for a start.
    const aktif = durum !== 0
    // Looked up at each call, because the sets may have been read anew since the press.
    const bul = () => setler.veri.value.flatMap((set) => set.reklamlar).find((reklam) => reklam.id === id)
    void islem('durum', id).degistir({
      soru: yayinSorusu(ad, aktif, ['Reklamı', 'reklamı']),
      gonder: () => komutIste<Pick<Reklam, 'durum'>>('ad-durum', { reklamId: id, aktif }),
      yapildi: () => (bul()?.durum === 0) === aktif,
      oldu: aktif ? 'Reklam başlatıldı' : 'Reklam durduruldu',
      olmadi: 'Durum değişmedi',
      // Without an answer there is nothing to merge; the records that proved the change already
      // show it.
      sonra: (yanit) => yanit && degisti(id, { durum: yanit.durum }),
    })
  }

  // The answer is a list even for one ad, and it may be empty.
  const denetle = async (reklamId: number) => listeOku<RefDenetim>((await komutIste('ref-denetle', { reklamId })).data)
  function refDenetle({ id, kisaKod }: Reklam) {
    const olmadi = 'REF kontrol edilemedi'
    void islem('denetim', id).yap({
      istek: () => komut(olmadi, () => denetle(id)),
      olmadi,
      // An empty list means that the ad could not be checked, so its earlier mark stays untouched.
      sonra([satir]) {
        if (!satir) return showToast('Bu reklam denetlenemedi (Meta bağlantısı yok olabilir)', 'warning')
        const { refVar, mevcutRef } = satir
        degisti(id, { refVar, mevcutRef })
        if (refVar) showToast(`REF doğru: ${mevcutRef || kisaKod}`)
        else showToast(`REF uyumsuz — Meta: ${mevcutRef || 'yok'}, olması gereken: ${kisaKod || '—'}`, 'warning')
      },
    })
  }

  const tekDuzeltme = useTekDegisiklik()
  function refDuzelt({ id, ad, kisaKod }: Reklam) {
    const olmadi = 'REF düzeltilemedi'
    void islem('duzeltme', id).yap({
      soru: {
        title: 'REF Düzelt',
        message: `"${ad}" reklamının Meta karşılama mesajına doğru kod (${kisaKod}) yazılsın mı?`,
        type: 'warning',
        confirmText: 'Düzelt',
      },
      istek: () =>
        komut(olmadi, async () => {
          // Holds when the repair is found done although its answer was lost; the toast then names
          // `kisaKod`, such as V104. An answer that arrives replaces it.
          let yanit: { degisti: boolean; yeniRef?: string | null } = { degisti: true, yeniRef: kisaKod }
          await tekDuzeltme(
            async () => void (yanit = (await komutIste<typeof yanit>('ref-duzelt', { reklamId: id })).data),
            async () => !!(await denetle(id))[0]?.refVar,
          )
          return yanit
        }),
      oldu: (yanit) => (yanit.degisti ? `REF düzeltildi: ${yanit.yeniRef}` : 'REF zaten doğru'),
      olmadi,
      // Marked as right even if nothing had to change, so an older wrong code, say V103, does not
      // stay on the screen.
      sonra: ({ yeniRef }) => degisti(id, { refVar: true, mevcutRef: yeniRef || kisaKod }),
    })
  }
  return { islem, durumDegistir, refDenetle, refDuzelt, degisti }
}
export type ReklamKomutlari = ReturnType<typeof useReklamKomutlari>
