import { useIntervalFn } from '@vueuse/core'
import { computed, shallowRef, watch } from 'vue'
import { randevuGovdesi, type GelisDurumu, type RandevuFormu } from '../../patient/randevu'
import { randevuDegisikligi, randevuFormu } from '../../patient/randevuKaydi'
import type { KlinikRandevu } from '../../patient/types'
import { api, listeOku } from '../../shared/api'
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

/** The appointments of some days. While there is nothing to ask for, what was read last stays. */
function useRandevuAraligi(subeId: () => number | null, gunler: () => Gunler | null) {
  const liste = <T extends object>(adres: string, hataMetni: string) =>
    useYukleyici(
      async ({ subeId, bas, bit }: Aralik) => {
        const params = { subeId, bas: `${bas} 00:00:00`, bit: `${bit} 23:59:59` }
        return listeOku<T>((await api.get(adres, { params })).data)
      },
      (): T[] => [],
      { hataMetni },
    )
  const klinik = liste<KlinikRandevu>('/api/v2/klinik/randevu/liste', 'Randevular yüklenemedi')
  const crm = liste<CrmRandevu>('/api/v2/klinik/randevu-crm/liste', 'CRM randevuları yüklenemedi')

  async function oku(tur: Kalem['tur'], sessiz = true): Promise<boolean> {
    const [sube, gun] = [subeId(), gunler()]
    if (!sube || !gun) return true
    const aralik = { subeId: sube, bas: gun[0], bit: gun[1] }
    return tur === 'crm' ? crm.yukle(aralik, { sessiz }) : klinik.yukle(aralik, { sessiz })
  }
  const hepsiniOku = (sessiz?: boolean) => Promise.all([oku('klinik', sessiz), oku('crm', sessiz)])
  watch(
    () => JSON.stringify([subeId(), gunler()]),
    () => void hepsiniOku(false),
    { immediate: true },
  )
  return {
    klinik,
    crm,
    oku,
    hepsiniOku,
  }
}

/**
 * The appointment book of a branch: the calendar's days, those of the list while it is shown, and the changes that both
 * views make. Call-backs are always looked for among the calendar's days.
 */
export function useRandevuDefteri(
  subeId: () => number | null,
  takvimGunleri: () => Gunler,
  listeGunleri: () => Gunler | null,
) {
  const takvim = useRandevuAraligi(subeId, takvimGunleri)
  const liste = useRandevuAraligi(subeId, listeGunleri)
  const acik = computed(() => (listeGunleri() ? liste : takvim))
  const acikAraliklar = () => (listeGunleri() ? [takvim, liste] : [takvim])

  const oku = async (tur: Kalem['tur']) =>
    (await Promise.all(acikAraliklar().map((aralik) => aralik.oku(tur)))).every(Boolean)
  const yenile = () => void acikAraliklar().forEach((aralik) => aralik.hepsiniOku())
  watch(acik, yenile)
  // Others book at the same time; an old calendar invites double booking.
  useIntervalFn(() => document.hidden || yenile(), 60_000)

  /** Where appointments were dropped whose move is still being saved. */
  const tasinanlar = shallowRef<ReadonlyMap<number, Zaman>>(new Map())
  function tasinmaYaz(id: number, zaman?: Zaman) {
    const yeni = new Map(tasinanlar.value)
    if (zaman) yeni.set(id, zaman)
    else yeni.delete(id)
    tasinanlar.value = yeni
  }
  const randevular = computed(() => acik.value.klinik.veri.value.map((r) => ({ ...r, ...tasinanlar.value.get(r.id) })))

  function yerindeYaz<T extends { id: number }>(listeler: Yukleyici<Aralik, T[]>[], id: number, degisim: Partial<T>) {
    for (const { degistir } of listeler) degistir((eski) => eski.map((r) => (r.id === id ? { ...r, ...degisim } : r)))
  }
  const klinikListeleri = [takvim.klinik, liste.klinik]
  const crmListeleri = [takvim.crm, liste.crm]
  /** The record as it was read last. */
  const bul = ({ tur, kayit }: Kalem): Kalem['kayit'] | undefined =>
    acikAraliklar()
      .flatMap((aralik): readonly Kalem['kayit'][] => aralik[tur].veri.value)
      .find((r) => r.id === kayit.id)

  const klinikIslemi = useKayitIslemleri(() => oku('klinik'))
  const crmIslemi = useKayitIslemleri(() => oku('crm'))

  const durumYaz = (kalem: Kalem, durum: GelisDurumu) =>
    (kalem.tur === 'crm' ? crmIslemi : klinikIslemi).degistir({
      gonder: () =>
        api.post(`/api/v2/klinik/randevu${kalem.tur === 'crm' ? '-crm' : ''}/${kalem.kayit.id}/durum`, { durum }),
      yapildi: () => bul(kalem)?.durum === durum,
      oldu: 'Durum güncellendi.',
      olmadi: 'İşlem başarısız.',
      sonra: () =>
        kalem.tur === 'crm'
          ? yerindeYaz(crmListeleri, kalem.kayit.id, { durum })
          : yerindeYaz(klinikListeleri, kalem.kayit.id, { durum }),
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
    await useIslem().yap({
      ...randevuDegisikligi(randevu, temel, yeni),
      oldu: 'Randevu güncellendi.',
      olmadi: 'Güncellenemedi.',
      sonra: () => yerindeYaz(klinikListeleri, randevu.id, { baslamaTarih, bitisTarih }),
      olmayinca: yenile,
    })
    tasinmaYaz(randevu.id)
  }

  return {
    randevular,
    crmRandevulari: computed(() => acik.value.crm.veri.value),
    takvimRandevulari: takvim.klinik.veri,
    /** For `YuklemeYeri`: without the clinic's own appointments there is nothing to show. */
    yukleyici: computed(() => {
      const { klinik, crm, hepsiniOku } = acik.value
      return {
        yukleniyor: klinik.yukleniyor.value,
        geldi: klinik.geldi.value,
        hata: klinik.hata.value || crm.hata.value,
        tekrar: () => void hepsiniOku(false),
      }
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
