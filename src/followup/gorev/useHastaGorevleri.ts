import { reactive } from 'vue'
import { useKayitIslemleri } from '../../shared/kayitIslemi'
import { useAcilis } from '../../shared/pencere/acilis'
import { useAlert, type ToastTipi } from '../../shared/pencere/useAlert'
import { useTekKayit } from '../../shared/tekKayit'
import { useListe } from '../../shared/yukle'
import { gorevOzeti } from '../gorev'
import type { HtbBolge, HtbGorev, HtbGorevOzeti } from '../types'
import { gorevYaz } from './gorevYaz'

export interface YeniGorev {
  bolge: HtbBolge
  baslik: string
  hedefTarih: string
  aciklama: string
}
/** What became of the tasks that a new one replaces. */
const SONUCLAR: Record<'yok' | 'kapandi' | 'kaldi', [metin: string, tip: ToastTipi]> = {
  yok: ['Görev eklendi.', 'success'],
  kapandi: ['Görev eklendi, önceki görev kapatıldı.', 'success'],
  kaldi: ['Görev eklendi, ancak önceki bir görev açık kaldı.', 'warning'],
}
const bosForm = () => ({ baslik: '', hedefTarih: '', aciklama: '' })

/** A patient's tasks and a new one. `degisti` hears how they stand after each change. */
export function useHastaGorevleri(
  hastaId: () => number | string | undefined,
  ilkBolge: () => HtbBolge,
  degisti: (ozet: HtbGorevOzeti) => void,
) {
  const liste = useListe<HtbGorev>((id) => `/api/v2/htb/gorev/hasta/${id}`, { hataMetni: 'Görevler yüklenemedi.' })
  const form: YeniGorev = reactive({ ...bosForm(), bolge: ilkBolge() })

  async function yenile() {
    const id = hastaId()
    return !!id && liste.yukle(id, { sessiz: true })
  }
  const { mesgul, yap, degistir } = useKayitIslemleri(yenile)
  let tekKayit: ReturnType<typeof useTekKayit<HtbGorev>>
  /** What the task under way is to replace. */
  let yerineGecilen: readonly number[] = []
  const formuAc = useAcilis(() => {
    Object.assign(form, bosForm(), { bolge: ilkBolge() })
    yerineGecilen = []
    return useTekKayit(() => liste.veri.value, yenile, {
      anahtar: `htbGorev/${hastaId()}`,
      form,
      bulundu: ({ id }) => void oncekileriKapat(id).then(eklendi),
    })
  })

  function ac() {
    liste.sifirla()
    const id = hastaId()
    if (id) void liste.yukle(id)
    tekKayit = formuAc()
  }
  async function bildir() {
    const id = hastaId()
    // The tasks may be another patient's by now.
    if (id && (await yenile()) && id === hastaId()) degisti(gorevOzeti(id, liste.veri.value))
  }

  const bul = (id: number) => liste.veri.value.find((g) => g.id === id)
  const acikMi = (id: number) => bul(id)?.durum === 'ACIK'
  /** Completes what a new task replaces, and answers what became of it. */
  async function oncekileriKapat(yeniId: number | null): Promise<keyof typeof SONUCLAR> {
    // An earlier attempt may have been stored, and be among them by now.
    const idler = yerineGecilen.filter((eski) => eski !== yeniId)
    yerineGecilen = []
    if (!idler.length) return 'yok'
    let hatali = false
    for (const id of idler)
      await gorevYaz(`${id}/tamamla`, { sonucNotu: 'Yeni görevle otomatik kapatıldı' }).catch(() => (hatali = true))
    // Of some only the answer got lost, or a colleague was faster.
    return hatali && (!(await yenile()) || idler.some(acikMi)) ? 'kaldi' : 'kapandi'
  }
  const { showToast } = useAlert()
  function eklendi(oncekiler: keyof typeof SONUCLAR) {
    showToast(...SONUCLAR[oncekiler])
    void bildir()
  }
  /** With `tek` the new task takes the place of the open ones that the person sees. */
  function ekle({ tek = false } = {}) {
    const { bolge, hedefTarih } = form
    const gorev = { bolge, hedefTarih, baslik: form.baslik.trim(), aciklama: form.aciklama.trim() || null }
    const id = hastaId()
    if (!gorev.baslik || !hedefTarih || !id) return
    yerineGecilen = tek ? liste.veri.value.map((g) => g.id).filter(acikMi) : []
    void yap({
      istek: async () => {
        const yanit = await tekKayit(() => gorevYaz('ekle', { ...gorev, hastaId: id }), gorev)
        return oncekileriKapat('id' in yanit ? yanit.id : null)
      },
      olmadi: 'Görev eklenemedi.',
      sonra: (oncekiler) => {
        Object.assign(form, bosForm())
        eklendi(oncekiler)
      },
    })
  }

  const bitir = ({ id, baslik }: HtbGorev) =>
    degistir({
      soru: { title: 'Görevi Bitir', message: `"${baslik}" tamamlandı mı?`, type: 'info' },
      gonder: () => gorevYaz(`${id}/tamamla`, { sonucNotu: null }),
      yapildi: () => bul(id)?.durum === 'TAMAM',
      oldu: 'Görev tamamlandı.',
      olmadi: 'İşlem başarısız.',
      sonra: bildir,
    })
  const sil = ({ id, baslik }: HtbGorev) =>
    degistir({
      soru: { title: 'Görevi Sil', message: `"${baslik}" silinsin mi?`, type: 'danger' },
      gonder: () => gorevYaz(`${id}/sil`, {}),
      yapildi: () => !bul(id),
      oldu: 'Görev silindi.',
      olmadi: 'Silinemedi.',
      sonra: bildir,
    })
  return { liste, form, mesgul, ac, yenile, ekle, bitir, sil }
}
