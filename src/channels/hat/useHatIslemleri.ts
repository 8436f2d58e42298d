/*
 * Reads the lines, asks the gateway for the health of a line and offers the commands of the list.
 * Those that change something go through the shared record helper, which is handed the question,
 * the request and what to do afterwards. A start or reset shows only some seconds later, so it
 * plans a fresh look at that one line, while starting all of them plans a reload of the list.
 * Activating and deleting look the line up in the loaded list to tell whether the change has
 * arrived. Call it inside a Vue scope, whose end silences the timers still waiting.
 */
import { onScopeDispose } from 'vue'
import type { WpHealth } from '../../crm/cerceve/hatSagligi'
import type { WpHat } from '../../crm/types'
import { api, listeIste } from '../../shared/api'
import { telefonGoster } from '../../shared/bicim'
import { useKayitIslemleri } from '../../shared/kayitIslemi'
import { dosyaAdresi } from '../../shared/sunucuAdresi'
import type { Yukleyici } from '../../shared/yukle'
import type { HatSatiri } from './hat'

export const hatlariOku = () => listeIste<WpHat>('/api/crm/hat/tum-liste')

/** A line that the gateway hangs on must not keep the whole list waiting. */
const SAGLIK_MS = 10_000
/**
 * Doesn't reject: a timeout or a refused request becomes null, which the list takes as a line that
 * gave no answer.
 */
export const saglikSor = (id: number): Promise<WpHealth | null> =>
  api.get<WpHealth>(`/api/wp/health/${id}`, { timeout: SAGLIK_MS }).then(
    ({ data }) => data,
    () => null,
  )

/** What can be done with a line; the gateway takes some seconds until it shows. */
export function useHatIslemleri(liste: Yukleyici<null, HatSatiri[]>, yenile: () => Promise<boolean>) {
  const { mesgul, yap, degistir, kaydiSil } = useKayitIslemleri(yenile)
  const bul = (id: number) => liste.veri.value.find((hat) => hat.id === id)
  let canli = true
  onScopeDispose(() => (canli = false))
  // The timers aren't cleared; each looks at the flag when it fires, so one that outlives the
  // screen does nothing.
  const sonra = (ms: number, islem: () => unknown) => void setTimeout(() => canli && islem(), ms)
  async function saglikYenile(id: number) {
    const saglik = await saglikSor(id)
    // Only the row with this id gets a new object. A line that has left the list meanwhile matches
    // nothing and isn't brought back.
    liste.degistir((hatlar) => hatlar.map((hat) => (hat.id === id ? { ...hat, saglik } : hat)))
  }
  const komut = (hat: HatSatiri, yol: string, title: string, message: string, bekle: number) =>
    yap({
      soru: {
        title,
        message: `"${telefonGoster(hat.telefonNo)}" ${message}`,
        type: yol === 'hard-reset-client' ? 'danger' : 'warning',
      },
      istek: () => api.get(`/api/wp/${yol}/${hat.id}`),
      olmadi: 'Hata: Komut hatta iletilemedi.',
      // The inner call returns at once, so the command doesn't count as running during the wait.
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
    degistir({
      soru: {
        title: active ? 'Pasife Al' : 'Aktifleştir',
        message: `Hat ${active ? 'pasife alınsın' : 'aktifleştirilsin'} mı?`,
      },
      // The wanted state is sent rather than a toggle, so a repeated request asks for the same
      // thing.
      gonder: () => api.post('/api/crm/hat/aktifles', { id, active: !active }),
      // A line that is gone gives undefined, which equals neither state and so doesn't pass for
      // done.
      yapildi: () => bul(id)?.active === !active,
      oldu: active ? 'Hat pasife alındı.' : 'Hat aktifleştirildi.',
      olmadi: 'Hata',
      sonra: yenile,
    })
  const sil = ({ id, telefonNo }: HatSatiri) =>
    kaydiSil({
      title: 'Hattı Sil',
      message: `"${telefonGoster(telefonNo)}" hattı silinecek. Emin misiniz?`,
      yol: '/api/crm/hat/sil',
      govde: { id },
      duruyor: () => bul(id),
      oldu: 'Hat silindi.',
      olmadi: 'Hata',
    })
  const qrAc = (hat: HatSatiri) => void window.open(dosyaAdresi(`/qr/${hat.id}`), '_blank', 'noopener')
  return { mesgul, baslat, kopar, sifirla, tumunuBaslat, aktifles, sil, qrAc }
}
export type HatIslemleri = ReturnType<typeof useHatIslemleri>
