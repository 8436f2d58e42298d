import { computed, reactive, watch } from 'vue'
import { useSecenekler, useTemsilciler } from '../../../crm/secenekler'
import type { CrmSube } from '../../../crm/types'
import { tamAd } from '../../../shared/metin'
import type { ReklamSeti } from '../types'
import type { SetKomutlari } from './setKomutlari'

const kisi = ({ id, name, lastName }: { id: number; name: string; lastName: string }) => ({
  id,
  ad: tamAd({ ad: name, soyad: lastName }),
})

/** The branches and owners that a set can be given to. */
export function useAtamaSecenekleri() {
  const subeler = useSecenekler<null, CrmSube>('/api/crm/sube/list', () => ({ all: true }))
  const temsilciler = useTemsilciler()
  void subeler.yukle(null)
  void temsilciler.yukle(null)
  return { subeler: subeler.veri, sorumlular: computed(() => temsilciler.veri.value.map(kisi)) }
}

/** A set's branch and owner as two choices, each saved as it is made; one that was refused is taken back. */
export function useAtama(set: () => ReklamSeti, komutlar: SetKomutlari) {
  const secim = reactive({ subeId: null as number | null, sorumluId: null as number | null })
  function kayittakiler() {
    secim.subeId = set().sube?.id ?? null
    secim.sorumluId = set().sorumlu?.id ?? null
  }
  watch([() => set().sube?.id, () => set().sorumlu?.id], kayittakiler, { immediate: true })
  return {
    secim,
    ataniyor: computed(() => komutlar.islem('atama', set().id).mesgul.value),
    kayitliSorumlu: computed(() => set().sorumlu && kisi(set().sorumlu!)),
    ata: async () => void ((await komutlar.ata(set(), { ...secim })) || kayittakiler()),
  }
}
