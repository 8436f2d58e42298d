import { ref, type Ref } from 'vue'
import { api, SoylenenHata } from '../../shared/api'
import { useBugun } from '../../shared/bugun'
import { useIslem, Vazgecildi } from '../../shared/islem'
import { useTekDegisiklik } from '../../shared/tekKayit'
import { gonderimOku, useGunSonuGonderimi } from '../cerceve/yoklamalar'
import type { SubeGunSonu } from './types'

/** Sends today's closing, on figures read at that moment. `yukle` reads them and tells by itself when it can't. */
export function useGonderim(
  ozet: Readonly<Ref<SubeGunSonu | null>>,
  tarih: () => string,
  yukle: () => Promise<boolean>,
) {
  const { tazele } = useBugun()
  const { mesgul, yap } = useIslem()
  const gonderim = useGunSonuGonderimi()
  let kapanis = ''
  const tekDegisiklik = useTekDegisiklik(() => `gun-sonu/${kapanis}`)
  const aciklama = gonderim?.aciklama ?? ref('')

  /** The server closes the day it is by then; whoever has seen yesterday's figures must look again. */
  function gunAyniOlmali(gun: string) {
    if (tazele() !== gun) throw new SoylenenHata('Gün değişti. Yeni günün rakamlarını kontrol edip yeniden gönderin.')
  }
  async function gonder(subeId: number) {
    const gun = tarih()
    const not = aciklama.value
    kapanis = `${subeId}/${gun}`
    await yap({
      async soru() {
        gunAyniOlmali(gun)
        if (!(await yukle()) || !ozet.value) throw new Vazgecildi()
        if ((ozet.value.durumStatus || 'NOT_SENT') !== 'NOT_SENT')
          throw new SoylenenHata('Bugünün gün sonu zaten gönderilmiş.')
        if (ozet.value.gondermeyeUygun === false)
          throw new SoylenenHata('Çözülmemiş kontrol noktaları var — önce onları tamamlayın.')
        return {
          title: 'Gün Sonu Gönder',
          message: 'Bugünün gün sonu kapanışını onaya göndermek istediğinize emin misiniz?',
        }
      },
      istek: () =>
        tekDegisiklik(
          async () => {
            gunAyniOlmali(gun)
            await api.post('/api/v2/klinik/gunsonu/onaya-gonder', { subeId, tarih: gun, aciklama: not })
          },
          async () => (await gonderimOku(subeId)) !== 'NOT_SENT',
        ),
      oldu: 'Gün sonu onaya gönderildi.',
      olmadi: 'Gönderilemedi.',
      sonra() {
        aciklama.value = ''
        void yukle()
        // The top bar goes on asking for it otherwise.
        void gonderim?.sor()
      },
    })
  }
  return { aciklama, mesgul, gonder }
}
