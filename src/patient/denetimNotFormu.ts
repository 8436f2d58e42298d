import { computed, reactive } from 'vue'
import { useUser } from '../shared/user'
import { api } from '../shared/api'
import { denetimNotYazmaTipleri } from '../shared/denetimNot'
import { useMesgul } from '../shared/islem'
import type { DenetimNot, KlinikHasta, TakipBeyani } from './types'

export interface DenetimNotFormu {
  noteType: number
  icerik: string
  takipTipi: TakipBeyani | ''
  sonrakiTarih: string
}

/** What is still missing from the follow-up declaration; empty when it is complete. */
export function beyanEksigi({ takipTipi, sonrakiTarih }: Pick<DenetimNotFormu, 'takipTipi' | 'sonrakiTarih'>): string {
  if (!takipTipi) return 'Takip durumu seçiniz.'
  return takipTipi === 'DEVAM' && !sonrakiTarih ? 'Sonraki arama günü zorunlu.' : ''
}

/** The form of a new note. A patient whose plans are all unconfirmed also needs a follow-up declaration. */
export function useDenetimNotFormu(hasta: () => KlinikHasta) {
  const user = useUser()
  const tipler = computed(() => denetimNotYazmaTipleri(user.rolAd))
  const beyanGerekli = computed(() => hasta().sadeceKesinlesmemis === true)
  const form = reactive<DenetimNotFormu>({ noteType: 1, icerik: '', takipTipi: 'DEVAM', sonrakiTarih: '' })
  const gecerli = computed(() => !!form.icerik.trim() && !(beyanGerekli.value && beyanEksigi(form)))
  const { mesgul: kaydediliyor, calistir } = useMesgul()

  function sifirla() {
    // A note under way keeps its text until its answer is known.
    if (kaydediliyor.value) return
    Object.assign(form, { noteType: tipler.value[0]?.val ?? 1, icerik: '', takipTipi: 'DEVAM', sonrakiTarih: '' })
  }
  async function gonder(hastaId: number | string): Promise<DenetimNot> {
    const { noteType, takipTipi, sonrakiTarih } = form
    const beyan = { takipTipi, sonrakiTarih: takipTipi === 'DEVAM' ? sonrakiTarih : null }
    const { data } = await api.post<DenetimNot>(`/api/v2/klinik/hasta/${hastaId}/denetim-not/ekle`, {
      noteType,
      icerik: form.icerik.trim(),
      ...(beyanGerekli.value ? beyan : {}),
    })
    return data
  }
  return { tipler, beyanGerekli, form, gecerli, kaydediliyor, calistir, sifirla, gonder }
}
