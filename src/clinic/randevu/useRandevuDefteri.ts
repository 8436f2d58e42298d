import { useEventListener, useIntervalFn } from '@vueuse/core'
import { computed, reactive, shallowRef, watch } from 'vue'
import { randevuGovdesi, type GelisDurumu, type RandevuFormu } from '../../patient/randevu/randevu'
import { randevuDegisikligi, randevuFormu } from '../../patient/randevu/randevuKaydi'
import type { KlinikRandevu } from '../../patient/types'
import { api, listeGetir } from '../../shared/api'
import { useIslem } from '../../shared/islem'
import { useKayitIslemleri } from '../../shared/kayitIslemi'
import type { Gun } from '../../shared/tarih'
import { useYukleyici, type Yukleyici } from '../../shared/yukle'
import type { Kalem } from './takvim'
import type { CrmRandevu } from './types'

type Gunler = readonly [bas: Gun, bit: Gun]
interface Aralik {
  subeId: number
  bas: Gun
  bit: Gun
}
type Zaman = Pick<KlinikRandevu, 'baslamaTarih' | 'bitisTarih'>

/** The appointments of some days of a branch; without days there is nothing to ask for. */
function useAralik<T extends object>(
  adres: string,
  hataMetni: string,
  subeId: () => number | null,
  gunler: () => Gunler | null,
) {
  const yukleyici = useYukleyici(
    async ({ subeId, bas, bit }: Aralik) => {
      const params = { subeId, bas: `${bas} 00:00:00`, bit: `${bit} 23:59:59` }
      return listeGetir<T>(adres, { params })
    },
    (): T[] => [],
    { hataMetni },
  )
  async function oku(sessiz = true): Promise<boolean> {
    const [sube, gun] = [subeId(), gunler()]
    if (sube && gun) return yukleyici.yukle({ subeId: sube, bas: gun[0], bit: gun[1] }, { sessiz })
    yukleyici.sifirla()
    return true
  }
  watch(
    () => JSON.stringify([subeId(), gunler()]),
    () => void oku(false),
    { immediate: true },
  )
  return { ...yukleyici, oku }
}

/**
 * The appointment book of a branch: the days that are shown, those among which call-backs are looked for, and the changes
 * that all views make.
 */
export function useRandevuDefteri(
  subeId: () => number | null,
  gunler: () => Gunler,
  aramaGunleri: () => Gunler | null,
) {
  const LISTE = '/api/v2/klinik/randevu/liste'
  const klinik = useAralik<KlinikRandevu>(LISTE, 'Randevular yüklenemedi', subeId, gunler)
  const aramalar = useAralik<KlinikRandevu>(LISTE, 'Aranacaklar yüklenemedi', subeId, aramaGunleri)
  const crm = useAralik<CrmRandevu>('/api/v2/klinik/randevu-crm/liste', 'CRM randevuları yüklenemedi', subeId, gunler)

  const klinikOku = async () => (await Promise.all([klinik.oku(), aramalar.oku()])).every(Boolean)
  const yenile = () => void Promise.all([klinikOku(), crm.oku()])
  // Others book at the same time; an old calendar invites double booking.
  const gorunuyorsaYenile = () => document.hidden || yenile()
  useIntervalFn(gorunuyorsaYenile, 60_000)
  useEventListener(document, 'visibilitychange', gorunuyorsaYenile)

  /** Where appointments were dropped whose move is still being saved. */
  const tasinanlar = shallowRef<ReadonlyMap<number, Zaman>>(new Map())
  function tasinmaYaz(id: number, zaman?: Zaman) {
    const yeni = new Map(tasinanlar.value)
    if (zaman) yeni.set(id, zaman)
    else yeni.delete(id)
    tasinanlar.value = yeni
  }
  const randevular = computed(() => klinik.veri.value.map((r) => ({ ...r, ...tasinanlar.value.get(r.id) })))

  const yerindeYaz = <T extends { id: number }>(
    { degistir }: Pick<Yukleyici<Aralik, T[]>, 'degistir'>,
    id: number,
    degisim: Partial<T>,
  ) => degistir((eski) => eski.map((r) => (r.id === id ? { ...r, ...degisim } : r)))
  const klinikYaz = (id: number, degisim: Partial<KlinikRandevu>) =>
    [klinik, aramalar].forEach((liste) => yerindeYaz(liste, id, degisim))
  /** The record as it is shown. */
  const bul = ({ tur, kayit }: Kalem): Kalem['kayit'] | undefined =>
    (tur === 'crm' ? crm.veri.value : [...randevular.value, ...aramalar.veri.value]).find((r) => r.id === kayit.id)

  const klinikIslemi = useKayitIslemleri(klinikOku)
  const crmIslemi = useKayitIslemleri(() => crm.oku())

  const durumYaz = (kalem: Kalem, durum: GelisDurumu) =>
    (kalem.tur === 'crm' ? crmIslemi : klinikIslemi).degistir({
      gonder: () =>
        api.post(`/api/v2/klinik/randevu${kalem.tur === 'crm' ? '-crm' : ''}/${kalem.kayit.id}/durum`, { durum }),
      yapildi: () => bul(kalem)?.durum === durum,
      oldu: 'Durum güncellendi.',
      olmadi: 'İşlem başarısız.',
      sonra: () =>
        kalem.tur === 'crm' ? yerindeYaz(crm, kalem.kayit.id, { durum }) : klinikYaz(kalem.kayit.id, { durum }),
    })

  const sil = (randevu: KlinikRandevu, silinince: () => void) =>
    klinikIslemi.degistir({
      soru: {
        title: 'Randevu Sil',
        message: 'Randevu silinecek. Emin misiniz?',
        confirmText: 'Sil',
        type: 'danger',
      },
      gonder: () => api.post(`/api/v2/klinik/randevu/${randevu.id}/sil`),
      yapildi: () => !bul({ tur: 'klinik', kayit: randevu }),
      oldu: 'Randevu silindi.',
      olmadi: 'Silinemedi.',
      sonra: () => {
        silinince()
        yenile()
      },
    })

  /** Stays where it was dropped while it is being saved; a refusal puts it back. */
  async function tasi(randevu: KlinikRandevu, yer: Pick<RandevuFormu, 'tarih' | 'baslamaSaati' | 'bitisSaati'>) {
    const temel = randevuFormu(randevu)
    const yeni = { ...temel, ...yer }
    const { baslamaTarih, bitisTarih } = randevuGovdesi(yeni)
    tasinmaYaz(randevu.id, { baslamaTarih, bitisTarih })
    // Each move is a change of its own: the next one need not wait for it.
    const tasindi = await useIslem().yap({
      ...randevuDegisikligi(randevu, temel, yeni),
      oldu: 'Randevu güncellendi.',
      olmadi: 'Güncellenemedi.',
      sonra: () => klinikYaz(randevu.id, { baslamaTarih, bitisTarih }),
    })
    tasinmaYaz(randevu.id)
    // Mostly somebody else has moved it meanwhile.
    if (!tasindi) yenile()
  }

  return {
    randevular,
    crmRandevulari: crm.veri,
    aramaRandevulari: aramalar.veri,
    /** For `YuklemeYeri`: without the clinic's own appointments there is nothing to show. */
    yukleyici: reactive({
      yukleniyor: klinik.yukleniyor,
      geldi: klinik.geldi,
      hata: computed(() => klinik.hata.value || aramalar.hata.value || crm.hata.value),
      tekrar: () => Promise.all([klinik, aramalar, crm].map((liste) => liste.oku(false))),
    }),
    tasiniyor: (id: number) => tasinanlar.value.has(id),
    mesgul: computed(() => klinikIslemi.mesgul.value || crmIslemi.mesgul.value),
    bul,
    yenile,
    durumYaz,
    sil,
    tasi,
  }
}
