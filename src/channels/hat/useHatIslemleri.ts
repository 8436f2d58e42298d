import { onScopeDispose } from 'vue'
import type { WpHealth } from '../../crm/cerceve/hatSagligi'
import { api } from '../../shared/api'
import { useIslem } from '../../shared/islem'
import { sunucuAdresi } from '../../shared/sunucuAdresi'
import type { Yukleyici } from '../../shared/yukle'
import type { HatSatiri } from './hat'

export const saglikSor = (id: number): Promise<WpHealth | null> =>
  api.get<WpHealth>(`/api/wp/health/${id}`).then(
    ({ data }) => data,
    () => null,
  )

/** What can be done with a line; the gateway takes some seconds until it shows. */
export function useHatIslemleri(liste: Yukleyici<null, HatSatiri[]>, yenile: () => unknown) {
  const { mesgul, yap } = useIslem()
  let canli = true
  onScopeDispose(() => (canli = false))
  const sonra = (ms: number, islem: () => unknown) => void setTimeout(() => canli && islem(), ms)
  async function saglikYenile(id: number) {
    const saglik = await saglikSor(id)
    liste.degistir((hatlar) => hatlar.map((hat) => (hat.id === id ? { ...hat, saglik } : hat)))
  }
  const komut = (hat: HatSatiri, yol: string, title: string, message: string, bekle: number) =>
    yap({
      soru: {
        title,
        message: `"${hat.telefonNo}" ${message}`,
        type: yol === 'hard-reset-client' ? 'danger' : 'warning',
      },
      istek: () => api.get(`/api/wp/${yol}/${hat.id}`),
      olmadi: 'Hata: Komut hatta iletilemedi.',
      sonra: () => sonra(bekle, () => saglikYenile(hat.id)),
    })
  const baslat = (hat: HatSatiri) => komut(hat, 'start-client', 'WP Başlat', 'için WP bağlantısı başlatılsın mı?', 4000)
  const kopar = (hat: HatSatiri) =>
    komut(
      hat,
      'manual-reset',
      'Bağlantıyı Kopar',
      "bağlantısı koparılsın mı?\n(Oturum korunur — sonra ▶ Başlat ile QR'sız yeniden bağlanır)",
      3000,
    )
  const sifirla = (hat: HatSatiri) =>
    komut(
      hat,
      'hard-reset-client',
      'Hard Reset',
      'için HARD RESET yapılsın mı?\nOturum silinir, yeniden QR gerekir.',
      3000,
    )
  const tumunuBaslat = () =>
    yap({
      soru: { title: 'Tüm Hatları Başlat', message: 'Tüm aktif hatlar başlatılsın mı?' },
      istek: async () => {
        // One that can't be started shows it in the list, and must not keep the others waiting.
        for (const { id, active } of liste.veri.value)
          if (active) await api.get(`/api/wp/start-client/${id}`).catch(() => {})
      },
      olmadi: 'Hata',
      sonra: () => sonra(5000, yenile),
    })
  const aktifles = ({ id, active }: HatSatiri) =>
    yap({
      soru: {
        title: active ? 'Pasife Al' : 'Aktifleştir',
        message: `Hat ${active ? 'pasife alınsın' : 'aktifleştirilsin'} mı?`,
      },
      istek: () => api.post('/api/crm/hat/aktifles', { id, active: !active }),
      olmadi: 'Hata',
      sonra: yenile,
    })
  const sil = ({ id, telefonNo }: HatSatiri) =>
    yap({
      soru: { title: 'Hattı Sil', message: `"${telefonNo}" hattı silinecek. Emin misiniz?`, type: 'danger' },
      istek: () => api.post('/api/crm/hat/sil', { id }),
      olmadi: 'Hata',
      sonra: yenile,
    })
  const qrAc = (hat: HatSatiri) => void window.open(`${sunucuAdresi()}/qr/${hat.id}`, '_blank', 'noopener')
  return { mesgul, baslat, kopar, sifirla, tumunuBaslat, aktifles, sil, qrAc }
}
export type HatIslemleri = ReturnType<typeof useHatIslemleri>
