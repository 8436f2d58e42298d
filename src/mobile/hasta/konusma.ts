import { api, hataDurumu, hataMetni, listeOku } from '../../shared/api'
import type { DenetimKonusma } from '../../clinic/types'

export const konusmalariOku = async (hastaId: number | string) =>
  listeOku<DenetimKonusma>((await api.get(`/api/v2/klinik/denetim/hasta/${hastaId}/konusmalar`)).data, 'konusmalar')

/** The messages one by one, as a message whose answer got lost is looked for among them. */
export const mesajlar = (konusmalar: readonly DenetimKonusma[]) =>
  konusmalar.flatMap((k) => k.mesajlar.map(({ id, icerik, isCevap }) => ({ id, rootId: k.rootId, icerik, isCevap })))
export type Mesaj = ReturnType<typeof mesajlar>[number]

/** A refusal says why; what a broken server answers helps nobody. */
export const gonderimHatasi = (hata: unknown, yedek: string) =>
  (hataDurumu(hata) ?? 0) >= 500 ? yedek : hataMetni(hata, yedek)
