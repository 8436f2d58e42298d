import { useKayitIslemleri } from '../../shared/kayitIslemi'
import { satirSilme } from '../katalog'
import { LAB_YOLU, type LabKatalogYukleyici } from './katalog'
import type { LabKatalogu } from './types'

const YOLLAR = { subeler: 'sube', tipler: 'islem-tip', fiyatlar: 'sube-islem' } as const

/** Deletes a record of one of the three lists, once `message` was answered with yes. */
export function useSilme(katalog: LabKatalogYukleyici, liste: keyof LabKatalogu) {
  const yukle = () => katalog.yukle(null)
  const { mesgul, kaydiSil } = useKayitIslemleri(yukle)
  const sil = (id: number, message: string) =>
    kaydiSil({
      title: 'Sil',
      message,
      ...satirSilme(`${LAB_YOLU}/${YOLLAR[liste]}`, id, () => katalog.veri.value[liste]),
      oldu: 'Silindi.',
    })
  return { mesgul, sil }
}
