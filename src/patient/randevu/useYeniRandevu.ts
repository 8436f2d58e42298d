import { computed, reactive, ref, watch } from 'vue'
import { doktorMu } from '../../shared/oturum/roller'
import { useUser } from '../../shared/oturum/user'
import type { Doktor } from '../../shared/types'
import { ARAMA_SURESI, bitisSaati, GECMIS_SORUSU, gecmisZiyaretMi, randevuGovdesi, type RandevuFormu } from './randevu'
import { hekimSecenekleri } from './randevuKaydi'

/** Whom the user can book appointments with. A doctor books only for himself, listed at the branch or not. */
export function useRandevuHekimleri(doktorlar: () => readonly Pick<Doktor, 'id' | 'adSoyad'>[]) {
  const user = useUser()
  const kendiHekim = computed(() => (doktorMu(user.rolAd) ? user.aktifDoktor : null))
  const secenekler = computed(() => {
    const kendi = kendiHekim.value
    if (!kendi) return doktorlar()
    const doktorAdSoyad = kendi.adSoyad || `${kendi.name} ${kendi.lastName}`
    return hekimSecenekleri(doktorlar(), { doktorId: kendi.id, doktorAdSoyad })
  })
  return { kendiHekim, secenekler }
}

/** The form of a new appointment. A call needs no SMS, and the server names its doctor unless a doctor books it. */
export function useYeniRandevu(tarih: string, kendiHekimId: () => number | null) {
  const form = reactive<RandevuFormu>({
    doktorId: kendiHekimId(),
    randevuTipi: 'MUAYENE',
    tarih,
    baslamaSaati: '10:00',
    bitisSaati: '10:30',
    sureDk: 30,
    aciklama: '',
  })
  const smsGonder = ref(true)
  const arama = computed(() => form.randevuTipi === 'ARAMA')
  watch(arama, (simdi) => {
    if (!simdi) return
    const bitis = bitisSaati(form.baslamaSaati, ARAMA_SURESI)
    Object.assign(form, { doktorId: kendiHekimId(), sureDk: ARAMA_SURESI, bitisSaati: bitis })
    smsGonder.value = false
  })
  /** What is asked first, what is sent, and by what the appointment is found when the answer got lost. */
  function kayit() {
    const randevu = randevuGovdesi(form)
    const { doktorId, ...hekimsiz } = randevu
    const gecti = gecmisZiyaretMi(form.tarih, form.bitisSaati)
    return {
      soru: gecti ? GECMIS_SORUSU : undefined,
      // Nobody is invited to a visit that is over.
      govde: { ...randevu, smsGonder: smsGonder.value && !arama.value && !gecti ? 'E' : 'H' },
      iz: doktorId ? randevu : hekimsiz,
    }
  }
  return { form, smsGonder, arama, kayit }
}
