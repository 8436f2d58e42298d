import { computed, reactive, ref, watch } from 'vue'
import { useEkranGunu } from '../../shared/bugun'
import { grupla } from '../../shared/liste/liste'
import { bugun, gunEkle, gunMetni, haftaBasi } from '../../shared/tarih'
import { useGorevListesi } from '../gorev/useGorevIslemleri'
import { gunlukAcikSayilari } from '../gorev/gorevListesi'

/** The unit's tasks of one week. While it is open, the list shows only those patients who have one on the chosen day. */
export function useAjanda() {
  const acik = ref(false)
  const gun = ref(bugun())
  useEkranGunu(gun)
  const pazartesi = computed(() => haftaBasi(gun.value))
  const hafta = useGorevListesi<{ basTar: string; bitTar: string }>()
  async function yenile() {
    if (acik.value)
      await hafta.yukle({ basTar: pazartesi.value, bitTar: gunEkle(pazartesi.value, 6) }, { sessiz: true })
  }
  watch([acik, pazartesi], yenile)

  const gunun = computed(() =>
    grupla(
      hafta.veri.value.filter((gorev) => gunMetni(gorev.hedefTarih) === gun.value),
      (gorev) => gorev.hastaId,
    ),
  )
  return reactive({
    acik,
    gun,
    hafta,
    sayilar: computed(() => gunlukAcikSayilari(hafta.veri.value)),
    /** Who has a task on the chosen day, done or not. */
    hastaAdedi: computed(() => gunun.value.size),
    gorevleri: (hastaId: number) => (acik.value ? (gunun.value.get(hastaId) ?? []) : []),
    uyar: (hastaId: number) => !acik.value || gunun.value.has(hastaId),
    yenile,
  })
}
export type Ajanda = ReturnType<typeof useAjanda>
