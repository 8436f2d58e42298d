/*
 * Holds the state of a new audit note, decides when it may be saved and sends it. `sifirla` has to
 * run before `ekle`, as it fills the form and sets the `tekKayit` through which the note is sent.
 * After a successful save the caller's `sonra` runs first, then the note list is refreshed.
 */
import { computed, reactive } from 'vue'
import { useUser } from '../../shared/oturum/user'
import { api } from '../../shared/api'
import { denetimNotYazmaTipleri } from '../../shared/denetimNot'
import { gelecekGunHatasi } from '../../shared/tarih'
import { useIslem } from '../../shared/islem'
import { useAcilis } from '../../shared/pencere/acilis'
import { useTekKayit } from '../../shared/tekKayit'
import type { DenetimNot, KlinikHasta, TakipBeyani } from '../types'
import { useDenetimNotlari, type DenetimNotlari } from './useDenetimNotlari'

export interface DenetimNotFormu {
  noteType: number
  icerik: string
  takipTipi: TakipBeyani | ''
  sonrakiTarih: string
}

/** What is still missing from the follow-up declaration; empty when it is complete. */
export function beyanEksigi({ takipTipi, sonrakiTarih }: Pick<DenetimNotFormu, 'takipTipi' | 'sonrakiTarih'>): string {
  if (!takipTipi) return 'Takip durumu seçiniz.'
  // Only a follow-up that goes on needs a day; the other declaration is complete by itself.
  if (takipTipi !== 'DEVAM') return ''
  return sonrakiTarih ? gelecekGunHatasi(sonrakiTarih) : 'Sonraki arama günü zorunlu.'
}

/** The form of a new note. A patient whose plans are all unconfirmed also needs a follow-up declaration. */
export function useDenetimNotFormu(
  hasta: () => Pick<KlinikHasta, 'sadeceKesinlesmemis'>,
  hastaId: () => number | string,
  notlar: DenetimNotlari = useDenetimNotlari(hastaId),
) {
  const user = useUser()
  const tipler = computed(() => denetimNotYazmaTipleri(user.rolAd))
  const beyanGerekli = computed(() => hasta().sadeceKesinlesmemis === true)
  const form = reactive<DenetimNotFormu>({ noteType: 1, icerik: '', takipTipi: 'DEVAM', sonrakiTarih: '' })
  // A missing day blocks the save only where a declaration is required; otherwise a text that is
  // not blank is enough.
  const gecerli = computed(() => !!form.icerik.trim() && !(beyanGerekli.value && beyanEksigi(form)))
  const { mesgul: kaydediliyor, yap } = useIslem()
  const yenile = () => notlar.yenile(hastaId())
  let tekKayit: ReturnType<typeof useTekKayit<DenetimNot>>
  const formuAc = useAcilis(() => {
    // Type 1 is the fallback for a role whose list of types is empty.
    Object.assign(form, { noteType: tipler.value[0]?.val ?? 1, icerik: '', takipTipi: 'DEVAM', sonrakiTarih: '' })
    return useTekKayit(() => notlar.veri.value, yenile, { anahtar: `denetimNot/${hastaId()}`, form })
  })

  function sifirla() {
    // A note under way keeps its text until its answer is known.
    if (!kaydediliyor.value) tekKayit = formuAc()
  }
  function ekle({
    oldu = 'Denetim notu eklendi.',
    olmadi,
    sonra,
  }: {
    oldu?: string
    olmadi: string
    sonra: () => void
  }) {
    // Read once at the press, so typing during the save does not change what is sent.
    const { noteType, takipTipi, sonrakiTarih } = form
    // A day left over from an earlier choice is dropped: 'BIRAKILDI' with '2026-07-02' in the form
    // sends null.
    const beyan = { takipTipi: takipTipi || null, sonrakiTarih: takipTipi === 'DEVAM' ? sonrakiTarih : null }
    // Spreading `false` adds nothing, so without the need for a declaration the body lacks both of
    // its fields.
    const not = { noteType, icerik: form.icerik.trim(), ...(beyanGerekli.value && beyan) }
    return yap({
      istek: () => tekKayit(() => api.post(`/api/v2/klinik/hasta/${hastaId()}/denetim-not/ekle`, not), not),
      oldu,
      olmadi,
      sonra: () => {
        sonra()
        // Not awaited, so the save does not wait for the list.
        void yenile()
      },
    })
  }
  return { notlar, tipler, beyanGerekli, form, gecerli, kaydediliyor, sifirla, ekle }
}
export type DenetimNotYazimi = ReturnType<typeof useDenetimNotFormu>
