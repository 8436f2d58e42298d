/*
 * Writes a mark on an appointment into the list first and to the server second, then adds the time
 * of marking or puts the old value back. Both kinds of mark go through yaz, which replaces rows
 * through liste.degistir and never changes one in place. When an answer is unclear, the list is
 * loaded again to see whether the mark was stored.
 */
import { reactive, type Ref } from 'vue'
import type { GelisDurumu } from '../../patient/randevu/randevu'
import { api } from '../../shared/api'
import { hatayiSoyle } from '../../shared/islem'
import { odagiGeriVer } from '../../shared/pencere/odak'
import { simdiMetni } from '../../shared/tarih'
import { useTekDegisiklik } from '../../shared/tekKayit'
import type { TeyitDurumu } from '../aday'
import type { RandevuSatiri } from './types'

type Isaretli = Pick<RandevuSatiri, 'id' | 'durum' | 'teyitDurum'> &
  Partial<Pick<RandevuSatiri, 'durumTarih' | 'teyitTarih'>>

/** What an empty mark stands for. */
const BOS = { durum: 'B', teyitDurum: 0 } as const

/**
 * Marks arrival and confirmation in a list of appointments. The mark shows at once and is taken back when it is refused;
 * several appointments can be marked one right after the other.
 */
export function useRandevuIsaretleri<T extends Isaretli>(liste: {
  veri: Readonly<Ref<T[]>>
  degistir: (degisim: (eski: T[]) => T[]) => void
  /**
   * Loads the list again; false means that it can't tell what was stored.
   */
  tekrar: () => Promise<boolean>
}) {
  const surenler = reactive(new Set<string>())
  // Read by the key function below, so it has to be set before tekDegisiklik is called.
  let giden = ''
  const tekDegisiklik = useTekDegisiklik(() => `randevu-isareti/${giden}`)

  async function yaz(satir: T, adres: string, govde: Partial<Isaretli>, sonuc: Partial<Isaretli>, olmadi: string) {
    const anahtar = `${adres}${satir.id}`
    // Drops a second mark of the same kind on one appointment while the first is under way.
    // Arrival and confirmation have separate keys, such as durum12 and teyit12, and don't block
    // each other.
    if (surenler.has(anahtar)) return
    const koy = (alanlar: Partial<Isaretli>) =>
      liste.degistir((eski) => eski.map((s) => (s.id === satir.id ? { ...s, ...alanlar } : s)))
    const alanlar = Object.keys(govde) as (keyof typeof BOS)[]
    // Keeps just the fields being changed, so taking a mark back leaves the rest of the row alone.
    const onceki = Object.fromEntries(alanlar.map((alan) => [alan, satir[alan]]))
    surenler.add(anahtar)
    koy(govde)
    giden = `${anahtar}/${JSON.stringify(govde)}`
    try {
      await tekDegisiklik(
        () => api.post(`/api/crm/hasta/randevu/${adres}`, { id: satir.id, ...govde }),
        async () => {
          const simdi = (await liste.tekrar()) && liste.veri.value.find((s) => s.id === satir.id)
          // An empty field counts as its default, or a confirmation reset to 0 would look as if it
          // had not been stored.
          return !!simdi && alanlar.every((alan) => (simdi[alan] || BOS[alan]) === govde[alan])
        },
      )
      koy(sonuc)
    } catch (hata) {
      koy(onceki)
      hatayiSoyle(hata, olmadi)
      // Somebody else may have changed the appointment.
      void liste.tekrar()
    } finally {
      surenler.delete(anahtar)
      void odagiGeriVer()
    }
  }
  return {
    gelisIsaretle: (satir: T, durum: GelisDurumu) =>
      yaz(satir, 'durum', { durum }, { durumTarih: simdiMetni().slice(0, 16) }, 'Geliş durumu güncellenemedi.'),
    teyitIsaretle: (satir: T, teyitDurum: TeyitDurumu) =>
      yaz(
        satir,
        'teyit',
        { teyitDurum },
        { teyitTarih: teyitDurum ? simdiMetni().slice(0, 16) : null },
        'Teyit durumu güncellenemedi.',
      ),
    suruyor: (id: number) => surenler.has(`durum${id}`) || surenler.has(`teyit${id}`),
  }
}
