import { reactive } from 'vue'
import { api, SoylenenHata } from '../../../shared/api'
import { tamSayi } from '../../../shared/bicim'
import { useAlert } from '../../../shared/useAlert'
import type { ReklamVerisi } from '../metrik/useReklamVerisi'
import { komut } from '../reklam'
import type { ReklamSeti } from '../types'
import { komutGonder, useKomutIslemleri, yayinSorusu } from './komutIslemleri'

type Atama = Pick<ReklamSeti, 'sube' | 'sorumlu'>
const lira = (tutar: unknown) => `${tamSayi(tutar, '—')}₺`

/** What can be done with an ad set; each answer goes into the screen's own record of it. */
export function useSetKomutlari({ setler, bas, bit, setDegisti }: ReklamVerisi) {
  const islem = useKomutIslemleri<'tazele' | 'butce' | 'durum' | 'atama'>()
  /** Budgets that were typed and not saved yet, by set. */
  const butceler = reactive(new Map<number, number | ''>())
  const butce = ({ id, gunlukButce }: ReklamSeti) => butceler.get(id) ?? gunlukButce ?? ''
  /** After a failure: what was sent may have been carried out all the same. */
  const yenidenOku = () => setler.yukle(null, { sessiz: true })
  const donem = () => ({ bas: bas.value, bit: bit.value })

  function tazele({ id }: ReklamSeti) {
    const olmadi = 'Set çekilemedi'
    return islem('tazele', id).yap({
      istek: () => komutGonder<ReklamSeti>('set-canliyi-cek', { reklamSetiId: id, ...donem() }, olmadi),
      oldu: "Set Meta'dan tazelendi",
      olmadi,
      sonra(yeni) {
        setDegisti(id, yeni)
        butceler.delete(id)
      },
    })
  }

  function butceKaydet(set: ReklamSeti) {
    const { id, ad } = set
    const yeniButce = Number(butce(set))
    if (!(yeniButce > 0)) return useAlert().showToast('Geçerli bütçe girin', 'warning')
    const olmadi = 'Bütçe güncellenemedi'
    void islem('butce', id).yap({
      soru: async () => {
        // Somebody else may have changed it since this screen was opened.
        if (!(await yenidenOku())) throw new SoylenenHata(`${olmadi}: ${setler.hata.value || 'Set okunamadı'}`)
        const simdiki = setler.veri.value.find((s) => s.id === id)?.gunlukButce
        return {
          title: 'Bütçe Değişikliği',
          message: `"${ad}" günlük bütçesi ${lira(simdiki)} → ${lira(yeniButce)} olarak Meta'da güncellensin mi?`,
          type: 'warning',
          confirmText: 'Güncelle',
        }
      },
      istek: () =>
        komutGonder<Pick<ReklamSeti, 'gunlukButce'>>('butce-guncelle', { reklamSetiId: id, yeniButce }, olmadi),
      oldu: 'Bütçe güncellendi',
      olmadi,
      sonra({ gunlukButce }) {
        setDegisti(id, { gunlukButce })
        butceler.delete(id)
      },
      olmayinca() {
        butceler.delete(id)
        void yenidenOku()
      },
    })
  }

  function durumDegistir({ id, ad, durum }: ReklamSeti) {
    const aktif = durum !== 0
    const olmadi = 'Durum değişmedi'
    void islem('durum', id).yap({
      soru: yayinSorusu(ad, aktif, ['Seti', 'reklam seti']),
      istek: () => komutGonder<Pick<ReklamSeti, 'durum'>>('set-durum', { reklamSetiId: id, aktif }, olmadi),
      oldu: aktif ? 'Set başlatıldı' : 'Set durduruldu',
      olmadi,
      sonra: (yanit) => setDegisti(id, { durum: yanit.durum }),
      olmayinca: yenidenOku,
    })
  }

  /** Answers whether the set has its new branch and owner. */
  function ata({ id }: ReklamSeti, secim: { subeId: number | null; sorumluId: number | null }): Promise<boolean> {
    const olmadi = 'Atama hatası'
    return islem('atama', id).yap({
      istek: () =>
        komut(
          olmadi,
          async () => (await api.post<Partial<Atama>>('/api/crm/reklam-seti/ata', { reklamSetiId: id, ...secim })).data,
        ),
      oldu: 'Atama kaydedildi',
      olmadi,
      sonra: ({ sube = null, sorumlu = null }) => setDegisti(id, { sube, sorumlu }),
      olmayinca: yenidenOku,
    })
  }

  return { islem, butce, butceler, tazele, butceKaydet, durumDegistir, ata, donem, setDegisti, yenidenOku }
}
export type SetKomutlari = ReturnType<typeof useSetKomutlari>
