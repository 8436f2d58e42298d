/*
 * Runs the commands for an ad set: reading it live from the platform, saving its budget, starting
 * or stopping it, and giving it a branch and owner. The sets live in `setler`; answers are merged
 * there through `setDegisti`, and `yenidenOku` loads them anew where a fresh state is needed.
 * Typed budgets are kept apart in `butceler`, so a reload does not wipe them and a draft outlives
 * its dialog. A draft goes once its saving has succeeded or failed, or the set was refreshed on
 * its own.
 */
import { reactive } from 'vue'
import { SoylenenHata } from '../../../shared/api'
import { tamSayi } from '../../../shared/bicim'
import { useAlert } from '../../../shared/pencere/useAlert'
import type { ReklamVerisi } from '../metrik/useReklamVerisi'
import type { ReklamSeti } from '../types'
import { atamaYazimi, type AtamaSecimi } from './atama'
import { komutGonder, komutIste, useKomutIslemleri, yayinSorusu } from './komutIslemleri'

const lira = (tutar: unknown) => `${tamSayi(tutar, '—')}₺`

/** What can be done with an ad set; each answer goes into the screen's own record of it. */
export function useSetKomutlari({ setler, bas, bit, setDegisti }: ReklamVerisi) {
  const yenidenOku = () => setler.yukle(null, { sessiz: true })
  // Finds the current record by id; a set object handed in at the press may be outdated after a
  // reload.
  const bul = (id: number) => setler.veri.value.find((set) => set.id === id)
  const islem = useKomutIslemleri<'tazele' | 'butce' | 'durum' | 'atama'>(yenidenOku)
  /** Budgets that were typed and not saved yet, by set. */
  const butceler = reactive(new Map<number, number | ''>())
  // The draft comes before the saved budget. `??` lets an emptied field ('') stay empty, where
  // `||` would bring the saved figure back while the user is typing.
  const butce = ({ id, gunlukButce }: ReklamSeti) => butceler.get(id) ?? gunlukButce ?? ''
  const donem = () => ({ bas: bas.value, bit: bit.value })

  function tazele({ id }: ReklamSeti) {
    const olmadi = 'Set çekilemedi'
    return islem('tazele', id).yap({
      istek: () => komutGonder<ReklamSeti>('set-canliyi-cek', { reklamSetiId: id, ...donem() }, olmadi),
      oldu: "Set Meta'dan tazelendi",
      olmadi,
      // The answer is the whole set, so a typed budget is dropped in favour of the one just read.
      sonra(yeni) {
        setDegisti(id, yeni)
        butceler.delete(id)
      },
    })
  }

  function butceKaydet(set: ReklamSeti) {
    const { id, ad } = set
    // An empty field becomes 0 and text that is no number becomes NaN; neither is above 0, so both
    // end at the warning before anything is asked or sent.
    const yeniButce = Number(butce(set))
    if (!(yeniButce > 0)) return useAlert().showToast('Geçerli bütçe girin', 'warning')
    const olmadi = 'Bütçe güncellenemedi'
    void islem('butce', id).degistir({
      soru: async () => {
        // Somebody else may have changed it since this screen was opened.
        if (!(await yenidenOku())) throw new SoylenenHata(`${olmadi}: ${setler.hata.value || 'Set okunamadı'}`)
        // The old budget is taken after the reload. If it has become 950 meanwhile, the question
        // reads 950₺ → 1.200₺.
        return {
          title: 'Bütçe Değişikliği',
          message: `"${ad}" günlük bütçesi ${lira(bul(id)?.gunlukButce)} → ${lira(yeniButce)} olarak Meta'da güncellensin mi?`,
          type: 'warning',
          confirmText: 'Güncelle',
        }
      },
      gonder: () => komutIste<Pick<ReklamSeti, 'gunlukButce'>>('butce-guncelle', { reklamSetiId: id, yeniButce }),
      // Decides after a lost answer whether the budget was saved, by the records as read anew.
      yapildi: () => bul(id)?.gunlukButce === yeniButce,
      oldu: 'Bütçe güncellendi',
      olmadi,
      sonra(yanit) {
        if (yanit) setDegisti(id, { gunlukButce: yanit.gunlukButce })
        butceler.delete(id)
      },
      // Falls back to the saved budget and reads the sets again, as the refused figure must not
      // look like the valid one.
      olmayinca() {
        butceler.delete(id)
        void yenidenOku()
      },
    })
  }

  function durumDegistir({ id, ad, durum }: ReklamSeti) {
    const aktif = durum !== 0
    void islem('durum', id).degistir({
      soru: yayinSorusu(ad, aktif, ['Seti', 'reklam seti']),
      gonder: () => komutIste<Pick<ReklamSeti, 'durum'>>('set-durum', { reklamSetiId: id, aktif }),
      // True when the set runs and a start was asked for, or does not run and a stop was.
      yapildi: () => (bul(id)?.durum === 0) === aktif,
      oldu: aktif ? 'Set başlatıldı' : 'Set durduruldu',
      olmadi: 'Durum değişmedi',
      sonra: (yanit) => yanit && setDegisti(id, { durum: yanit.durum }),
    })
  }

  /** Answers whether the set has its new branch and owner. */
  function ata(set: ReklamSeti, secim: AtamaSecimi): Promise<boolean> {
    // Both come from the same run of this set, the one whose `mesgul` is read by `ataniyor`.
    const { degistir, formuYaz } = islem('atama', set.id)
    return degistir({
      ...atamaYazimi(formuYaz, set, () => bul(set.id), secim),
      oldu: 'Atama kaydedildi',
      olmadi: 'Atama hatası',
      sonra: (yanit) => yanit && setDegisti(set.id, { sube: yanit.sube ?? null, sorumlu: yanit.sorumlu ?? null }),
    })
  }
  const ataniyor = ({ id }: ReklamSeti) => islem('atama', id).mesgul.value

  return { islem, butce, butceler, tazele, butceKaydet, durumDegistir, ata, ataniyor, donem, setDegisti, yenidenOku }
}
export type SetKomutlari = ReturnType<typeof useSetKomutlari>
