/*
 * Loads task lists and carries out changes on their rows: completing, putting off and deleting,
 * for one task or many. A change goes out through gorevYaz, and the row that comes back is written
 * into the given lists, so they need not be read anew. When an answer is lost, the current state
 * of the task is looked up to tell whether the change was made after all. Bulk changes run one
 * request after another and count what succeeded. The screen part adds the open dialog and the
 * last pressed row on top of these operations.
 */
import { useDebounceFn } from '@vueuse/core'
import { computed, reactive, ref } from 'vue'
import { listeGetir, listeIste, SoylenenHata } from '../../shared/api'
import { useKayitIslemleri, type TopluDegisiklik } from '../../shared/kayitIslemi'
import type { Hal } from '../../shared/liste/isaretliler'
import { useAlert } from '../../shared/pencere/useAlert'
import { bugun, gunMetni, tarihGoster, type Gun } from '../../shared/tarih'
import { useYukleyici, type Yukleyici } from '../../shared/yukle'
import type { HtbGorev } from '../types'
import { gorevDegisince, gorevYaz } from './gorevYaz'
import type { BekleyenGorev, HtbGorevSatir } from './types'

/**
 * K is the shape of the request, which differs by screen; the empty array is the value the loader
 * starts from.
 */
export const useGorevListesi = <K extends object>() =>
  useYukleyici(
    (istek: K) => listeIste<HtbGorevSatir>('/api/v2/htb/gorev/list', istek),
    (): HtbGorevSatir[] => [],
    { hataMetni: 'Görevler yüklenemedi.' },
  )

const HEDEF: Hal<BekleyenGorev> = { 'Hedef tarih': ({ hedefTarih }) => tarihGoster(hedefTarih) }

/** What can be done to listed tasks. Each change is written into every list that holds the task. */
export function useGorevIslemleri<T extends BekleyenGorev>(
  listeler: readonly Pick<Yukleyici<never, T[]>, 'veri' | 'degistir'>[],
  yenile: () => Promise<boolean>,
) {
  const { showToast } = useAlert()
  const { mesgul, degistir, topluDegistir, simdiki } = useKayitIslemleri(yenile)
  // What was changed over the list, from the reminder or the patient card; its own changes are written into the rows.
  const tazele = useDebounceFn(yenile, 300)
  // Changes in quick succession lead to one reread, as the call is debounced by 300 ms. None is
  // started while mesgul is set.
  gorevDegisince(() => void (mesgul.value || tazele()))
  // A task may be in several lists; the Map keeps one row for each id. It holds the place of the
  // first occurrence but the content of the last.
  const gorevler = computed(() => [
    ...new Map(listeler.flatMap(({ veri }) => veri.value).map((gorev) => [gorev.id, gorev])).values(),
  ])
  const bul = (id: number) => gorevler.value.find((gorev) => gorev.id === id)
  // Every list gets the same function, which must return a new array and cope with a list that
  // lacks the task.
  const hepsinde = (degisim: (eski: T[]) => T[]) => listeler.forEach((liste) => liste.degistir(degisim))
  /** To which day tasks have been put off here. */
  const ertelenenler = new Map<number, string>()
  const yerlestir = (yeni: T | undefined) =>
    yeni && hepsinde((eski) => eski.map((gorev) => (gorev.id === yeni.id ? yeni : gorev)))

  // gorulenTarih tells the server which day the person saw; the bulk completion sends it, the
  // single one doesn't.
  const tamamla = (id: number, govde: { sonucNotu: string | null; gorulenTarih?: Gun }) =>
    gorevYaz<T>(`${id}/tamamla`, govde)
  const tasi = (id: number, yeniHedefTarih: Gun) => gorevYaz<T>(`${id}/ertele`, { yeniHedefTarih })
  /** The task as it is now. One that has left the lists may be done, deleted or put off by somebody else. */
  const guncel = async ({ id, hastaId }: T): Promise<HtbGorev | undefined> =>
    bul(id) ?? (await listeGetir<HtbGorev>(`/api/v2/htb/gorev/hasta/${hastaId}`)).find((gorev) => gorev.id === id)

  const bitir = (
    gorev: T,
    { sonucNotu = '', olmadi = 'İşlem başarısız.' }: { sonucNotu?: string | null; olmadi?: string } = {},
  ) =>
    degistir({
      gonder: () => tamamla(gorev.id, { sonucNotu }),
      // Asks guncel and not just the lists, since a completed task may have dropped out of them.
      yapildi: async () => (await guncel(gorev))?.durum === 'TAMAM',
      oldu: 'Görev tamamlandı.',
      olmadi,
      sonra: yerlestir,
    })
  const ertele = (
    gorev: T,
    gun: Gun,
    { oldu = gun === bugun() ? 'Bugüne alındı.' : 'Ertelendi.', olmadi = 'İşlem başarısız.' } = {},
  ) =>
    degistir({
      async gonder() {
        // The day is compared before anything is sent. If the person saw the 14th and the row now
        // says the 16th, the error names the 16th and no request goes out.
        const simdi = await simdiki(() => bul(gorev.id))
        if (gunMetni(simdi.hedefTarih) !== gunMetni(gorev.hedefTarih))
          throw new SoylenenHata(`Bu görev bu arada ${tarihGoster(simdi.hedefTarih)} gününe alınmış.`)
        return tasi(gorev.id, gun)
      },
      yapildi: async () => gunMetni((await guncel(gorev))?.hedefTarih) === gun,
      oldu,
      olmadi,
      sonra(yeni) {
        // Keeps the date just as the server returned it, because hepsini compares it with the
        // row's date as a plain string.
        if (yeni) ertelenenler.set(yeni.id, yeni.hedefTarih)
        yerlestir(yeni)
      },
    })
  const sil = (gorev: T) =>
    degistir({
      soru: { title: 'Görevi Sil', message: `"${gorev.baslik}" görevi silinsin mi?`, type: 'danger' },
      gonder: () => gorevYaz(`${gorev.id}/sil`),
      // guncel also looks among the patient's own tasks, so one that merely left the period is not
      // mistaken for deleted.
      yapildi: async () => !(await guncel(gorev)),
      oldu: 'Görev silindi.',
      olmadi: 'Silinemedi.',
      sonra: () => hepsinde((eski) => eski.filter(({ id }) => id !== gorev.id)),
    })

  /** Open tasks one after another. */
  const hepsini = (
    gorulenler: readonly T[],
    gonder: (gorev: T) => Promise<{ data: T }>,
    yapildi: (gorev: T | undefined) => boolean,
    islem: Pick<TopluDegisiklik<T, number>, 'soru' | 'belirleyen' | 'oldu' | 'olmadi' | 'sonra'>,
  ) => {
    // What was put off here leaves the list when that is read anew for its period.
    const bilinenler = new Map<number, T>()
    // Collected before the bulk change starts, while the rows are still in the lists. A row whose
    // date has changed again since it was put off here is left out.
    for (const { id } of gorulenler) {
      const simdi = bul(id)
      if (simdi && ertelenenler.get(id) === simdi.hedefTarih) bilinenler.set(id, simdi)
    }
    return topluDegistir<T, number>({
      ...islem,
      gorulenler,
      // The lists come first, and a remembered row is added just when they no longer hold it, so
      // no id occurs twice.
      simdikiler: () => [...gorevler.value, ...[...bilinenler.values()].filter(({ id }) => !bul(id))],
      // What is done by now is neither moved nor completed once more.
      belirleyen: { Durum: ({ durum }) => (durum === 'ACIK' ? 'Açık' : 'Biten'), ...islem.belirleyen },
      hal: HEDEF,
      yoksa: 'başka güne alınmış ya da silinmiş',
      ad: ({ hastaAd, baslik }) => `${hastaAd}, ${baslik}`,
      async gonder(hedefler) {
        const kalanlar: T[] = []
        // One failure doesn't stop the rest; the task is set aside and judged after the loop.
        for (const gorev of hedefler)
          try {
            const { data } = await gonder(gorev)
            yerlestir(data)
            // The remembered copy has to follow the change too, or it would go on showing the old
            // state once its row is out of the lists.
            if (bilinenler.has(gorev.id)) bilinenler.set(gorev.id, { ...gorev, ...data })
          } catch {
            kalanlar.push(gorev)
          }
        // Of some only the answer got lost.
        const okundu = kalanlar.length > 0 && (await yenile())
        // Of 5 tasks with 2 failures, a reread that shows one of them changed gives 5 - 1 = 4. If
        // the reread fails, both count as not done and the result is 3.
        const biten = hedefler.length - kalanlar.filter(({ id }) => !okundu || !yapildi(bul(id))).length
        // Zero is reported as an error, so the success text is not shown with a count of 0.
        if (!biten) throw new SoylenenHata(islem.olmadi as string)
        return { data: biten }
      },
      yapildi,
      etkilenen: (biten) => biten,
    })
  }
  async function hepsiniBuguneAl(gecikenler: readonly T[]) {
    if (!gecikenler.length) return
    // Read once, so that a run across midnight moves all tasks to the same day and checks them
    // against it.
    const gun = bugun()
    await hepsini(
      gecikenler,
      ({ id }) => tasi(id, gun),
      (gorev) => gunMetni(gorev?.hedefTarih) === gun,
      {
        soru: { title: 'Bugüne Al', message: `${gecikenler.length} gecikmiş görev bugüne alınsın mı?` },
        // What has been put off meanwhile is no longer late.
        belirleyen: HEDEF,
        oldu: (adet) => `${adet} görev bugüne alındı.`,
        olmadi: 'Görevler taşınamadı.',
        // Nothing is left to do afterwards: each moved row was already placed into the lists by
        // hepsini.
        sonra: () => {},
      },
    )
  }
  async function topluBitir(secilenler: readonly T[], sonra: TopluDegisiklik<T, number>['sonra']) {
    // The status is taken from the lists as they are now, not from the chosen rows. Tasks that are
    // gone or done drop out before the question names their number.
    const hedefler = secilenler.filter(({ id }) => bul(id)?.durum === 'ACIK')
    if (!hedefler.length) return showToast('Bitirilecek açık görev seçilmedi.', 'warning')
    await hepsini(
      hedefler,
      ({ id, hedefTarih }) => tamamla(id, { sonucNotu: '', gorulenTarih: gunMetni(hedefTarih) }),
      (gorev) => gorev?.durum === 'TAMAM',
      {
        soru: { title: 'Toplu Bitir', message: `${hedefler.length} görev tamamlandı olarak işaretlensin mi?` },
        oldu: (adet) => (adet === hedefler.length ? 'Seçilen görevler bitirildi.' : `${adet} görev bitirildi.`),
        olmadi: 'İşlem başarısız.',
        sonra,
      },
    )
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
    // The decision dialog works on a plan, so a task without a planId gets a warning and the open
    // dialog, if any, stays as it is.
    if (ad === 'karar' && !gorev.planId) useAlert().showToast('Bu görev için plan bulunamadı.', 'warning')
    else pencere.value = { ad, gorev }
  }
  return reactive({ islemler, pencere, aktifId, ac })
}
export type GorevEkrani = ReturnType<typeof useGorevEkrani>
