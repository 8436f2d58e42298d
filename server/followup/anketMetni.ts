import { createHmac, randomBytes, timingSafeEqual } from 'node:crypto'
import type { AnketKatmani, LinkTipi } from '../../src/followup/anket'
import type { Baglam } from '../kimlik'
import type { HastaKaydi } from '../patient/tablolar'

/** What a page asks: one of the approved patients' layers, or one of the two questions to the undecided. */
export type AnketSayfasi = AnketKatmani | LinkTipi
/** How a link names its page. */
const SAYFA_NUMARALARI: Record<AnketSayfasi, string> = { anket: '1', bilgi: '2', C: '3', A: '4', B: '5' }
export const sayfaBul = (t: string | undefined) =>
  (Object.keys(SAYFA_NUMARALARI) as AnketSayfasi[]).find((sayfa) => SAYFA_NUMARALARI[sayfa] === t)

export const SABLONLAR: Record<AnketKatmani, string> = {
  A: 'Sayın {ad}, Velmer Diş ailesine hoş geldiniz. İlk izleniminizi bizimle paylaşır mısınız: {link}',
  B: 'Sayın {ad}, tedaviniz nasıl gidiyor? Bir dokunuşla bize yazın: {link}',
  C: 'Sayın {ad}, tedaviniz tamamlandı. Bizi tavsiye eder misiniz: {link}',
}
/** What the undecided are written, before their name and link are added. */
export const LINK_GOVDELERI: Record<LinkTipi, string> = {
  anket: 'tedavi planınıza karar verirken sizi düşündüren neydi? Bir dakikanızı ayırıp bize yazar mısınız:',
  bilgi: 'tedavi planınızla ilgili bilgi almak, sizi aramamızı ya da randevu istemek için:',
}

// Patients' ids follow one another: without a signature anyone could answer for anybody.
const anahtar = randomBytes(32)
const imza = (hastaId: number) => createHmac('sha256', anahtar).update(String(hastaId)).digest('base64url').slice(0, 12)
/** The patient whose personal link it is. */
export function kodunHastasi(kod: string): number | null {
  const [, id, gelen] = /^(\d{1,12})-([\w-]{12})$/.exec(kod) ?? []
  return id && timingSafeEqual(Buffer.from(gelen), Buffer.from(imza(+id))) ? +id : null
}

/** In the texts of the demo data, which are written before anybody knows under which address this server is reached. */
export const DEMO_KOK = 'https://velmer.example'
/** Under which the pages are reached. */
export const kok = (c: Baglam) => new URL(c.req.url).origin
export const anketLinki = (sayfa: AnketSayfasi, hastaId: number, kok: string) =>
  `${kok}/api/anket/${hastaId}-${imza(hastaId)}?t=${SAYFA_NUMARALARI[sayfa]}`

/** Without its link a message can't be answered. */
export const linkli = (metin: string, link: string) => (metin.includes(link) ? metin : `${metin} ${link}`)
const doldur = (metin: string, ad: string, link: string) =>
  linkli(
    metin.replaceAll('{ad}', () => ad).replaceAll('{link}', () => link),
    link,
  )

export const katmanMetni = (
  katman: AnketKatmani,
  { id, ad }: Pick<HastaKaydi, 'id' | 'ad'>,
  kok: string,
  sablon = SABLONLAR[katman],
) => doldur(sablon, ad, anketLinki(katman, id, kok))

/** The whole text of a message to somebody undecided. */
export const planAnketMetni = (
  tip: LinkTipi,
  { id, ad, soyad }: Pick<HastaKaydi, 'id' | 'ad' | 'soyad'>,
  kok: string,
  govde = LINK_GOVDELERI[tip],
) => `Sayın ${ad} ${soyad}, ${govde} ${anketLinki(tip, id, kok)}`
