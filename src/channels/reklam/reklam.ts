import { api, belirsizMi, BelirsizYazim, hataMetni, listeIste, SoylenenHata } from '../../shared/api'
import { useTekDegisiklik } from '../../shared/tekKayit'
import type { ReklamSeti } from './types'

/** What a lead costs, judged: below 200 lira is good, from 400 on it is bad. */
export type CplSinifi = 'cpl-iyi' | 'cpl-orta' | 'cpl-kotu'
export function cplSinifi(harcama: number | null, sonuc: number | null): CplSinifi | '' {
  if (!harcama || !sonuc) return ''
  const cpl = harcama / sonuc
  return cpl < 200 ? 'cpl-iyi' : cpl < 400 ? 'cpl-orta' : 'cpl-kotu'
}

/** The sets with their ads; the server may leave out a list of ads that would be empty. */
export const setleriOku = async (): Promise<ReklamSeti[]> =>
  (await listeIste<ReklamSeti>('/api/crm/reklam-seti/list', {})).map((s) => ({
    ...s,
    ad: s.ad ?? '',
    reklamlar: s.reklamlar ?? [],
  }))

/** Gives each ad on the platform that has none a short code, and answers what is told of it. */
export function useKisaKodAtama() {
  const tekDegisiklik = useTekDegisiklik()
  return async () => {
    let metin = ''
    await tekDegisiklik(
      async () => void (metin = (await api.post<string>('/api/crm/reklam/kisa-kod-ata', {})).data),
      async () => (await setleriOku()).every((set) => set.reklamlar.every((r) => r.kisaKod || !r.metaAdId)),
    )
    return metin || 'Kısa kodlar atandı'
  }
}

/** Why a command failed, in the server's words where it gave any. */
export const komutSebebi = (hata: unknown): string =>
  hataMetni(hata, belirsizMi(hata) ? 'Sunucudan yanıt alınamadı' : 'Sunucu hatası')
/** The request of a command; its failure names the command before the reason. */
export async function komut<T>(olmadi: string, istek: () => Promise<T>): Promise<T> {
  try {
    return await istek()
  } catch (hata) {
    if (hata instanceof BelirsizYazim) throw hata
    throw new SoylenenHata(`${olmadi}: ${komutSebebi(hata)}`)
  }
}
