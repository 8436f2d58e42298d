import { useDebounceFn } from '@vueuse/core'
import { computed, reactive, ref } from 'vue'
import { listeIste, SoylenenHata } from '../../shared/api'
import { useKayitIslemleri } from '../../shared/kayitIslemi'
import { useAlert } from '../../shared/pencere/useAlert'
import { bugun, gunMetni, tarihGoster, type Gun } from '../../shared/tarih'
import { useYukleyici, type Yukleyici } from '../../shared/yukle'
import { gorevDegisince, gorevYaz } from './gorevYaz'
import type { BekleyenGorev, HtbGorevSatir } from './types'

export const useGorevListesi = <K extends object>() =>
  useYukleyici(
    (istek: K) => listeIste<HtbGorevSatir>('/api/v2/htb/gorev/list', istek),
    (): HtbGorevSatir[] => [],
    { hataMetni: 'Görevler yüklenemedi.' },
  )

/** What can be done to listed tasks. Each change is written into every list that holds the task. */
export function useGorevIslemleri<T extends BekleyenGorev>(
  listeler: readonly Pick<Yukleyici<never, T[]>, 'veri' | 'degistir'>[],
  yenile: () => Promise<boolean>,
) {
  const { showToast } = useAlert()
  const { mesgul, yap, degistir, oku, simdiki } = useKayitIslemleri(yenile)
  // What was changed over the list, from the reminder or the patient card; its own changes are written into the rows.
  const tazele = useDebounceFn(yenile, 300)
  gorevDegisince(() => void (mesgul.value || tazele()))
  const gorevler = computed(() => [
    ...new Map(listeler.flatMap(({ veri }) => veri.value).map((gorev) => [gorev.id, gorev])).values(),
  ])
  const bul = (id: number) => gorevler.value.find((gorev) => gorev.id === id)
  const hepsinde = (degisim: (eski: T[]) => T[]) => listeler.forEach((liste) => liste.degistir(degisim))
  const yerlestir = (yeni: T | undefined) =>
    yeni && hepsinde((eski) => eski.map((gorev) => (gorev.id === yeni.id ? yeni : gorev)))

  const tamamla = (id: number, sonucNotu: string | null = '') => gorevYaz<T>(`${id}/tamamla`, { sonucNotu })
  const tasi = (id: number, yeniHedefTarih: Gun) => gorevYaz<T>(`${id}/ertele`, { yeniHedefTarih })
  /** A task that has left the lists was changed as well: done or moved away. */
  const bittiMi = (gorev: T | undefined) => gorev?.durum !== 'ACIK'
  const tasindiMi = (gorev: T | undefined, gun: Gun) => !gorev || gunMetni(gorev.hedefTarih) === gun

  const bitir = (
    { id }: T,
    { sonucNotu, olmadi = 'İşlem başarısız.' }: { sonucNotu?: string | null; olmadi?: string } = {},
  ) =>
    degistir({
      gonder: () => tamamla(id, sonucNotu),
      yapildi: () => bittiMi(bul(id)),
      oldu: 'Görev tamamlandı.',
      olmadi,
      sonra: yerlestir,
    })
  const ertele = (
    { id, hedefTarih }: T,
    gun: Gun,
    { oldu = gun === bugun() ? 'Bugüne alındı.' : 'Ertelendi.', olmadi = 'İşlem başarısız.' } = {},
  ) =>
    degistir({
      async gonder() {
        const simdi = await simdiki(() => bul(id))
        if (gunMetni(simdi.hedefTarih) !== gunMetni(hedefTarih))
          throw new SoylenenHata(`Bu görev bu arada ${tarihGoster(simdi.hedefTarih)} gününe alınmış.`)
        return tasi(id, gun)
      },
      yapildi: () => tasindiMi(bul(id), gun),
      oldu,
      olmadi,
      sonra: yerlestir,
    })
  const sil = ({ id, baslik }: T) =>
    degistir({
      soru: { title: 'Görevi Sil', message: `"${baslik}" görevi silinsin mi?`, type: 'danger' },
      gonder: () => gorevYaz(`${id}/sil`),
      yapildi: () => !bul(id),
      oldu: 'Görev silindi.',
      olmadi: 'Silinemedi.',
      sonra: () => hepsinde((eski) => eski.filter((gorev) => gorev.id !== id)),
    })

  /** One after another. Answers which of them stayed as they were. */
  async function sirayla(
    hedefler: readonly T[],
    gonder: (id: number) => Promise<{ data: T }>,
    yapildi: (gorev: T | undefined) => boolean,
  ): Promise<readonly T[]> {
    const kalanlar: T[] = []
    for (const gorev of hedefler)
      try {
        yerlestir((await gonder(gorev.id)).data)
      } catch {
        kalanlar.push(gorev)
      }
    // Of some only the answer got lost.
    return kalanlar.length && (await yenile()) ? kalanlar.filter(({ id }) => !yapildi(bul(id))) : kalanlar
  }
  async function hepsiniBuguneAl(gecikenler: readonly T[]) {
    const gecikmisMi = (gorev: T | undefined) => gorev?.durum === 'ACIK' && gunMetni(gorev.hedefTarih) < bugun()
    const adet = gecikenler.filter(gecikmisMi).length
    if (!adet) return
    await yap({
      soru: { title: 'Bugüne Al', message: `${adet} gecikmiş görev bugüne alınsın mı?` },
      istek: async () => {
        // What a colleague has postponed since stays where it is.
        await oku()
        const hedefler = gecikenler.flatMap(({ id }) => bul(id) ?? []).filter(gecikmisMi)
        const gun = bugun()
        const kalanlar = await sirayla(
          hedefler,
          (id) => tasi(id, gun),
          (gorev) => tasindiMi(gorev, gun),
        )
        return { alinan: hedefler.length - kalanlar.length, kalan: kalanlar.length }
      },
      olmadi: 'Görevler taşınamadı.',
      sonra: ({ alinan, kalan }) => {
        if (!alinan && !kalan) showToast('Gecikmiş görev kalmamış.', 'warning')
        else if (!alinan) showToast('Görevler taşınamadı.', 'error')
        else if (kalan) showToast(`${alinan} görev bugüne alındı, ${kalan} görev taşınamadı.`, 'warning')
        else showToast(`${alinan} görev bugüne alındı.`)
      },
    })
  }
  /** `sonra` learns which of the tasks are still open. */
  async function topluBitir(secilenler: readonly T[], sonra: (kalanlar: readonly T[]) => void) {
    const hedefler = secilenler.filter((gorev) => gorev.durum === 'ACIK')
    if (!hedefler.length) return showToast('Bitirilecek açık görev seçilmedi.', 'warning')
    await yap({
      soru: { title: 'Toplu Bitir', message: `${hedefler.length} görev tamamlandı olarak işaretlensin mi?` },
      istek: async () => {
        // What a colleague has put off since is still to be done.
        await oku()
        const ertelendiMi = ({ id, hedefTarih }: T) => {
          const simdi = bul(id)
          return simdi?.durum === 'ACIK' && gunMetni(simdi.hedefTarih) !== gunMetni(hedefTarih)
        }
        const ertelenenler = hedefler.filter(ertelendiMi)
        const kalanlar = await sirayla(
          hedefler.filter((gorev) => !ertelenenler.includes(gorev)),
          (id) => tamamla(id),
          bittiMi,
        )
        return [...ertelenenler, ...kalanlar]
      },
      olmadi: 'İşlem başarısız.',
      sonra: (kalanlar) => {
        const biten = hedefler.length - kalanlar.length
        if (!biten) showToast('İşlem başarısız.', 'error')
        else if (kalanlar.length)
          showToast(`${biten} görev bitirildi, ${kalanlar.length} görev bitirilemedi.`, 'warning')
        else showToast('Seçilen görevler bitirildi.')
        sonra(kalanlar)
      },
    })
  }

  return reactive({ gorevler, mesgul, yenile, hepsinde, bitir, ertele, sil, hepsiniBuguneAl, topluBitir })
}

export type GorevPenceresi = 'not' | 'hasta' | 'karar' | 'ertele'
/** A list of whole rows: what can be done to them, and the dialogs over them. */
export function useGorevEkrani(...[listeler, yenile]: Parameters<typeof useGorevIslemleri<HtbGorevSatir>>) {
  const islemler = useGorevIslemleri(listeler, yenile)
  const pencere = ref<{ ad: GorevPenceresi; gorev: HtbGorevSatir } | null>(null)
  /** The row that was last pressed. */
  const aktifId = ref<number | null>(null)
  function ac(ad: GorevPenceresi, gorev: HtbGorevSatir) {
    if (ad === 'karar' && !gorev.planId) useAlert().showToast('Bu görev için plan bulunamadı.', 'warning')
    else pencere.value = { ad, gorev }
  }
  return reactive({ islemler, pencere, aktifId, ac })
}
export type GorevEkrani = ReturnType<typeof useGorevEkrani>
