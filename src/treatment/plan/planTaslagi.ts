import { topla } from '../../shared/liste/liste'
import { aramaMetni, kucukHarf } from '../../shared/metin'
import { ayniDis } from '../dis/disNo'
import type { SubeTedaviKategori, SubeTedaviTur, TedaviPlanDetay } from '../types'
import { turUcreti } from './fiyat'

/** The lines picked so far, before they become a plan. */
export type TaslakSatiri = Omit<TedaviPlanDetay, 'id'>
export type SecilenTur = Pick<SubeTedaviTur, 'id' | 'ad' | 'groupTip'> & { ucret: number }

export const turSec = (tur: SubeTedaviTur): SecilenTur => ({
  id: tur.id,
  ad: tur.ad,
  groupTip: tur.groupTip,
  ucret: turUcreti(tur),
})

/** Puts a treatment on teeth or on a whole jaw; a tooth that already has it is passed over. */
export function tedaviEkle(satirlar: readonly TaslakSatiri[], tur: SecilenTur, disler: readonly string[]) {
  const yeniler = disler
    .filter((dis) => !satirlar.some((s) => s.tedaviTurId === tur.id && ayniDis(s.disNo, dis)))
    .map((disNo): TaslakSatiri => ({
      disNo,
      tedaviTurId: tur.id,
      tedaviTurAd: tur.ad,
      groupTip: tur.groupTip,
      ucret: tur.ucret,
      listeFiyat: tur.ucret,
    }))
  return { satirlar: [...satirlar, ...yeniler], eklenen: yeniler.length, atlanan: disler.length - yeniler.length }
}

/** The lines as the server takes them. */
export const taslakGovdesi = (satirlar: readonly TaslakSatiri[]) =>
  satirlar.map(({ disNo, tedaviTurId, ucret, listeFiyat }) => ({ disNo, tedaviTurId, ucret, listeFiyat }))

export const taslakToplami = (satirlar: readonly TaslakSatiri[]) => topla(satirlar, (s) => s.ucret)

const IMPLANT = 'İmplant İthal'
const IMPLANT_KRONU = 'Monolitik Zirkonyum İmplant Üstü Oklüzalden Vidalı'
const KRON = 'Monolitik Zirkonyum'
/** The first teeth of the given quadrants, from the midline to the back. */
const ceyrekler = (adet: number, ...numaralar: number[]) =>
  numaralar.flatMap((ceyrek) => Array.from({ length: adet }, (_, i) => `${ceyrek}${i + 1}`))
const ALTI_IMPLANT = '12 14 16 22 24 26 32 34 36 42 44 46'.split(' ')

export interface PlanSablonu {
  key: string
  ad: string
  satirlar: readonly (readonly [tur: string, disler: readonly string[]])[]
}
/** The plans that doctors make most often. */
export const SABLONLAR: readonly PlanSablonu[] = [
  {
    key: 'allon4',
    ad: 'ALL-ON-4',
    satirlar: [
      [IMPLANT, '12 15 22 25 32 35 42 45'.split(' ')],
      [IMPLANT_KRONU, ceyrekler(6, 1, 2, 3, 4)],
    ],
  },
  {
    key: 'allon6',
    ad: 'ALL-ON-6 (28)',
    satirlar: [
      [IMPLANT, ALTI_IMPLANT],
      [IMPLANT_KRONU, ceyrekler(7, 1, 2, 3, 4)],
    ],
  },
  {
    key: 'allon6-24',
    ad: 'ALL-ON-6 (24)',
    satirlar: [
      [IMPLANT, ALTI_IMPLANT],
      [IMPLANT_KRONU, ceyrekler(6, 1, 2, 3, 4)],
    ],
  },
  { key: 'ust-kaplama', ad: 'Üst Çene Kaplama', satirlar: [[KRON, ceyrekler(7, 1, 2)]] },
  { key: 'alt-kaplama', ad: 'Alt Çene Kaplama', satirlar: [[KRON, ceyrekler(7, 3, 4)]] },
]

const ayniAd = (a: string, b: string) => kucukHarf(a.trim()) === kucukHarf(b.trim())

/** A template's lines at the branch's prices, and the names of the types that the branch doesn't offer. */
export function sablondanTaslak(sablon: PlanSablonu, kategoriler: readonly SubeTedaviKategori[]) {
  const turler = kategoriler.flatMap((k) => k.turler)
  let satirlar: TaslakSatiri[] = []
  const bulunamayan: string[] = []
  for (const [ad, disler] of sablon.satirlar) {
    const tur = turler.find((t) => ayniAd(t.ad, ad))
    if (tur) satirlar = tedaviEkle(satirlar, turSec(tur), disler).satirlar
    else bulunamayan.push(ad)
  }
  return { satirlar, bulunamayan }
}

/** Typed without Turkish letters, a name is found all the same. */
const duzMetin = (metin: string) => aramaMetni(metin).normalize('NFD').replace(/\p{M}/gu, '')

interface TurSatiri {
  tur: SubeTedaviTur
  /** Named while a search runs through all categories. */
  kategori?: string
}
/** The types to choose from: those of the open category or, while searching, of all. */
export function turSatirlari(
  kategoriler: readonly SubeTedaviKategori[],
  aktifKategoriId: number | undefined,
  aranan: string,
): TurSatiri[] {
  const parca = duzMetin(aranan)
  if (!parca) return (kategoriler.find((k) => k.id === aktifKategoriId)?.turler ?? []).map((tur) => ({ tur }))
  return kategoriler.flatMap((k) =>
    k.turler.filter((tur) => duzMetin(tur.ad).includes(parca)).map((tur) => ({ tur, kategori: k.ad })),
  )
}
