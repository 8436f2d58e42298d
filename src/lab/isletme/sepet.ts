import { shallowRef } from 'vue'
import { api, belirsizMi, listeIste } from '../../shared/api'
import { useUser } from '../../shared/oturum/user'
import { useTekDegisiklik } from '../../shared/tekKayit'
import { gonderilmeyenler } from './depo'
import type { DepoTalep, SepetSatiri } from './types'

interface Deneme {
  satirlar: readonly SepetSatiri[]
  labSubeId: number
  /** Requests that were there before. */
  bilinen: ReadonlySet<number>
}

const yeniSepet = () => ({
  satirlar: shallowRef<readonly SepetSatiri[]>([]),
  supheli: null as Deneme | null,
  giden: null as Promise<void> | null,
})
/**
 * Baskets, by their user and laboratory, of which nobody knows yet whether they have arrived: they are there again with
 * the screen.
 */
const acikSepetler = new Map<string, ReturnType<typeof yeniSepet>>()

/** Requests that wait to be sent together. After an answer that got lost, only those go out that did not arrive. */
export function useSepet() {
  const { user, labSubeId: lab } = useUser()
  const kim = `${user?.id}/${lab}`
  const kayit = acikSepetler.get(kim) ?? yeniSepet()
  const sepet = kayit.satirlar

  async function oku({ satirlar, labSubeId }: Pick<Deneme, 'satirlar' | 'labSubeId'>) {
    const gunler = satirlar.map((s) => s.talepTarihi).sort()
    const govde = { basTarih: gunler[0], bitTarih: gunler.at(-1), labSubeId }
    return listeIste<DepoTalep>('/api/v2/lab/depo/list', govde)
  }
  /** Takes what has arrived out of the basket; true when it was all. */
  async function ayikla(deneme: Deneme) {
    const yeniler = (await oku(deneme)).filter((t) => !deneme.bilinen.has(t.id))
    const kalan = gonderilmeyenler(deneme.satirlar, yeniler)
    sepet.value = sepet.value.filter((s) => kalan.includes(s) || !deneme.satirlar.includes(s))
    return !kalan.length
  }
  async function yolla(labSubeId: number) {
    if (kayit.supheli) await ayikla(kayit.supheli)
    kayit.supheli = null
    const satirlar = sepet.value
    if (!satirlar.length) return
    const deneme = { satirlar, labSubeId, bilinen: new Set((await oku({ satirlar, labSubeId })).map((t) => t.id)) }
    try {
      await useTekDegisiklik()(
        () =>
          api.post('/api/v2/lab/depo/talep-ekle', {
            talepler: satirlar.map(({ no: _, ...talep }) => talep),
            labSubeId,
          }),
        () => ayikla(deneme),
      )
      sepet.value = []
    } catch (hata) {
      if (belirsizMi(hata)) kayit.supheli = deneme
      throw hata
    }
  }
  async function gonder(labSubeId: number) {
    await kayit.giden?.catch(() => {})
    acikSepetler.set(kim, kayit)
    try {
      await (kayit.giden = yolla(labSubeId))
    } finally {
      kayit.giden = null
      if (!kayit.supheli) acikSepetler.delete(kim)
    }
  }
  return { sepet, gonder }
}
