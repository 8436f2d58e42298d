import { computed, watch } from 'vue'
import { useUser } from '../../shared/oturum/user'
import { yoneticiMi } from '../../shared/oturum/roller'
import type { Doktor } from '../../shared/types'
import { useListe } from '../../shared/yukle'

/**
 * Whose plan it will be: managers choose among the doctors of the patient's branch, everybody else works for the
 * active doctor.
 */
export function usePlanHekimi(subeId: () => number) {
  const user = useUser()
  const yonetici = computed(() => yoneticiMi(user.rolAd))
  // The clinic's frame holds the doctors of the active branch; a card opened elsewhere may need others.
  const eldeVar = computed(() => user.aktifSube?.id === subeId() && user.subeDoktorList.length > 0)
  const sube = useListe<Doktor>((id) => `/api/v2/klinik/doktor/sube/${id}`, { hataMetni: 'Hekim listesi yüklenemedi' })
  watch(
    () => yonetici.value && !eldeVar.value && subeId(),
    (id) => void (id && sube.yukle(id)),
    { immediate: true },
  )
  const hekimler = computed(() => (eldeVar.value ? user.subeDoktorList : sube.veri.value))
  const hekimId = computed(() =>
    yonetici.value ? hekimler.value.find((d) => d.id === user.selectedDoktor?.id)?.id : user.aktifDoktor?.id,
  )
  const hekimSec = (id: number) => user.setSelectedDoktor(hekimler.value.find((d) => d.id === id))
  const aktifHekimAdi = computed(() => {
    const hekim = user.aktifDoktor
    return hekim ? hekim.adSoyad || `${hekim.name} ${hekim.lastName}`.trim() : ''
  })
  return { yonetici, hekimListesi: sube, hekimler, hekimId, hekimSec, aktifHekimAdi }
}
