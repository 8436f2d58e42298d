/*
 * Starts a recomputation on the server and polls its state every two seconds until the server
 * reports that it has ended. `baslat` raises the running flag, posts the range of days and resumes
 * the interval. Each tick calls `bak`, which either updates the progress or stops the interval,
 * lowers the flag, shows a toast and runs the callback given to `baslat`.
 */
import { useIntervalFn } from '@vueuse/core'
import { computed, onScopeDispose, ref } from 'vue'
import { api, belirsizMi, hataDurumu, hataMetni } from '../../shared/api'
import { useAlert } from '../../shared/pencere/useAlert'
import type { HesaplamaDurumu } from './types'

const ARALIK_MS = 2000

/** The server's recomputation of some days: one for the whole screen, whoever started it. */
export function useHesaplama() {
  const { showToast } = useAlert()
  const calisiyor = ref(false)
  const ilerleme = ref<{ biten: number; toplam: number } | null>(null)
  let bitince: () => unknown = () => {}
  let soruluyor = false
  let ayrildi = false
  onScopeDispose(() => (ayrildi = true))

  const durumuSor = async () => (await api.post<HesaplamaDurumu>('/api/crm/performans-gunluk/hesapla-durum')).data
  /** Its answer got lost, which says nothing about the job. */
  const basladiMi = () =>
    durumuSor().then(
      (durum) => durum.calisiyor,
      () => false,
    )
  async function bak() {
    // Drops a tick that comes while the last question is still unanswered, so slow answers don't
    // pile up.
    if (soruluyor) return
    soruluyor = true
    try {
      const data = await durumuSor()
      // The interval may have been stopped while the request was out, as happens when the scope
      // ends. Such an answer changes nothing and shows no toast.
      if (!izleme.isActive.value) return
      ilerleme.value = { biten: data.bitenGun || 0, toplam: data.toplamGun || 0 }
      if (data.calisiyor) return
      izleme.pause()
      calisiyor.value = false
      ilerleme.value = null
      if (data.sonHata) showToast(`Hesaplama hatayla bitti: ${data.sonHata}`, 'error')
      else showToast('Hesaplama tamamlandı.')
      void bitince()
    } catch {
      // The next look may succeed.
    } finally {
      soruluyor = false
    }
  }
  const izleme = useIntervalFn(() => void bak(), ARALIK_MS, { immediate: false })

  async function baslat(basTar: string, bitTar: string, yenile: () => unknown) {
    if (calisiyor.value) return
    // Set before the first await, so a second call returns above instead of posting another job.
    calisiyor.value = true
    ilerleme.value = null
    bitince = yenile
    try {
      const { data } = await api.post<{ gunSayisi?: number }>('/api/crm/performans-gunluk/hesapla', { basTar, bitTar })
      ilerleme.value = { biten: 0, toplam: data.gunSayisi || 0 }
    } catch (hata) {
      // A 409 keeps the flag raised and goes on to the watch, so `yenile` also runs when a job
      // started elsewhere ends. An unclear error counts as a start only if the server says that a
      // job is running.
      if (hataDurumu(hata) === 409) showToast('Devam eden hesaplama var, ilerlemesi izleniyor.', 'warning')
      else if (!belirsizMi(hata) || !(await basladiMi())) {
        calisiyor.value = false
        showToast(hataMetni(hata, 'Hesaplama başlatılamadı.'), 'error')
        return
      }
    }
    // Nobody would stop a watch that begins after the screen was left.
    if (!ayrildi) izleme.resume()
  }
  const yazi = computed(() => {
    if (!calisiyor.value) return ''
    const { biten, toplam } = ilerleme.value ?? { biten: 0, toplam: 0 }
    // While `toplam` is 0 the counter is left out; with 3 of 10 days done it reads "Hesaplanıyor…
    // 3/10 gün".
    return toplam ? `Hesaplanıyor… ${biten}/${toplam} gün` : 'Hesaplanıyor…'
  })
  return { calisiyor, yazi, baslat }
}
export type Hesaplama = ReturnType<typeof useHesaplama>
