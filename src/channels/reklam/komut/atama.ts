import { computed, reactive, watch } from 'vue'
import { atanabilirler, useSecenekler, useTemsilciler } from '../../../crm/secenekler'
import type { CrmSube } from '../../../crm/types'
import { api } from '../../../shared/api'
import type { useKayitIslemleri } from '../../../shared/kayitIslemi'
import { tamAd } from '../../../shared/metin'
import type { ReklamSeti } from '../types'

const kisi = ({ id, name, lastName }: { id: number; name: string; lastName: string }) => ({
  id,
  ad: tamAd({ ad: name, soyad: lastName }),
})

/** The branches and owners that a set can be given to, and all those that one can belong to. */
export function useAtamaSecenekleri() {
  const subeler = useSecenekler<null, CrmSube>('/api/crm/sube/list', () => ({ all: true }))
  const temsilciler = useTemsilciler()
  void subeler.yukle(null)
  void temsilciler.yukle(null)
  return {
    subeler: subeler.veri,
    sorumlular: computed(() => atanabilirler(temsilciler.veri.value).map(kisi)),
    tumSorumlular: computed(() => temsilciler.veri.value.map(kisi)),
  }
}

type Atama = Pick<ReklamSeti, 'sube' | 'sorumlu'>
export interface AtamaSecimi {
  subeId: number | null
  sorumluId: number | null
}
const atamasi = ({ sube, sorumlu }: Atama): AtamaSecimi => ({
  subeId: sube?.id ?? null,
  sorumluId: sorumlu?.id ?? null,
})

/** Both are written at once: the one that wasn't touched goes out as it is by now, not as it was when it was loaded. */
export const atamaYazimi = (
  formuYaz: ReturnType<typeof useKayitIslemleri>['formuYaz'],
  set: ReklamSeti,
  bul: () => ReklamSeti | undefined,
  secim: AtamaSecimi,
) =>
  formuYaz({ form: secim, ilk: atamasi(set) }, bul, atamasi, (govde) =>
    api.post<Partial<Atama>>('/api/crm/reklam-seti/ata', { reklamSetiId: set.id, ...govde }),
  )

/** A set's branch and owner as two choices, each saved as it is made; one that was refused is taken back. */
export function useAtama(
  set: () => ReklamSeti,
  {
    ata,
    ataniyor,
  }: { ata: (set: ReklamSeti, secim: AtamaSecimi) => Promise<boolean>; ataniyor: (set: ReklamSeti) => boolean },
) {
  const secim = reactive(atamasi(set()))
  const kayittakiler = () => Object.assign(secim, atamasi(set()))
  watch([() => set().sube?.id, () => set().sorumlu?.id], kayittakiler)
  return {
    secim,
    ataniyor: computed(() => ataniyor(set())),
    kayitliSorumlu: computed(() => set().sorumlu && kisi(set().sorumlu!)),
    ata: async () => void ((await ata(set(), { ...secim })) || kayittakiler()),
  }
}
