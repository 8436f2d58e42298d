import { computed, ref, watch } from 'vue'
import { tamAd } from '../../shared/metin'
import { hekimTarafiMi } from '../../shared/oturum/roller'
import { useSubeDoktorlari } from '../../shared/oturum/useSubeDoktorlari'
import { secimYaz } from '../../shared/oturum/secim'
import { useUser } from '../../shared/oturum/user'

/**
 * The doctor an order goes out under: the active one. Front office and managers have none, and choose among the doctors of
 * the patient's branch.
 */
export function useGonderenHekim(subeId: () => number) {
  const user = useUser()
  const secer = computed(() => !user.aktifDoktor && !hekimTarafiMi(user.rolAd))
  const hekimler = useSubeDoktorlari(() => (secer.value ? subeId() : null))
  const secilenId = ref<number | null>(null)
  watch(subeId, () => (secilenId.value = null))
  const secilmedi = computed(() => secer.value && !secilenId.value)
  const ad = computed(() => {
    const hekim = user.aktifDoktor
    return hekim ? hekim.adSoyad || tamAd({ ad: hekim.name, soyad: hekim.lastName }) : ''
  })

  /** The doctor's id, or what stands in the way. */
  function belirle(): { id: number } | { hata: string } {
    if (secer.value && secilenId.value) return { id: secilenId.value }
    const id = user.aktifDoktor?.id
    if (!id) return { hata: 'Aktif hekim seçili değil — sol panelden hekim seçin.' }
    const liste = user.user?.hekimDoktorList ?? []
    if (!liste.length || liste.some((d) => Number(d.id) === Number(id))) return { id }
    secimYaz('hekim', '')
    user.user!.aktifHekim = null
    return { hata: 'Seçili hekim listede yok — sol panelden tekrar seçin.' }
  }
  return { secer, hekimler, secilenId, secilmedi, ad, belirle }
}
