import type { Cinsiyet, GeoSonuc, ReklamHedefleme } from '../types'

/** The kinds of places, by the names of their lists. */
type YerTuru = 'locations' | 'cities' | 'regions' | 'neighborhoods'
export const YER_TURLERI: readonly [tur: YerTuru, baslik: string, sayimda: string][] = [
  ['locations', '📍 Özel Daireler (yarıçap km)', 'daire'],
  ['cities', '🏙 Şehirler (yarıçap km)', 'şehir'],
  ['regions', '🗺 Bölge / İl (tüm il)', 'bölge'],
  ['neighborhoods', '🏘 Mahalleler', 'mahalle'],
]

interface HedefYeri {
  tur: YerTuru
  /** A circle's is its place in the platform's list. */
  key: string | number
  ad: string
  bolge?: string
  /** Of circles and cities alone. */
  yaricap?: number | ''
  yeni?: boolean
  kaldir: boolean
}
/** Whom a set is shown to, while that is edited. */
export interface HedefFormu {
  ageMin: number | ''
  ageMax: number | ''
  cinsiyet: Cinsiyet
  yerler: HedefYeri[]
}

export const bosHedef = (): HedefFormu => ({ ageMin: '', ageMax: '', cinsiyet: 'Hepsi', yerler: [] })

export function hedefFormu(okunan: Partial<ReklamHedefleme>): HedefFormu {
  const { locations = [], cities = [], regions = [], neighborhoods = [] } = okunan
  const kaldir = false
  return {
    ageMin: okunan.ageMin || 18,
    ageMax: okunan.ageMax || 65,
    cinsiyet: okunan.cinsiyet || 'Hepsi',
    yerler: [
      ...locations.map(({ idx, latitude, longitude, radius }) => {
        const ad = `${latitude.toFixed(4)}, ${longitude.toFixed(4)}`
        return { tur: 'locations' as const, key: idx, ad, yaricap: radius, kaldir }
      }),
      ...cities.map(({ key, name, region, radius }) => {
        return { tur: 'cities' as const, key, ad: name, bolge: region, yaricap: radius, kaldir }
      }),
      ...regions.map(({ key, name }) => ({ tur: 'regions' as const, key, ad: name, kaldir })),
      ...neighborhoods.map(({ key, name, region }) => {
        return { tur: 'neighborhoods' as const, key, ad: name, bolge: region, kaldir }
      }),
    ],
  }
}

/** A found place as an entry of the form; nothing when it is there already. */
export function yeniYer({ yerler }: HedefFormu, { key, name, region, type }: GeoSonuc): HedefYeri | null {
  const tur = type === 'region' ? 'regions' : type === 'neighborhood' ? 'neighborhoods' : 'cities'
  if (yerler.some((yer) => yer.tur === tur && yer.key === key && !yer.kaldir)) return null
  const yaricap = type === 'city' || type === 'subcity' ? { yaricap: 25 } : {}
  return { tur, key, ad: name, ...(tur !== 'regions' && { bolge: region }), ...yaricap, yeni: true, kaldir: false }
}

/** What the set is to keep, each place once: one that was removed, added anew and then kept after all stands twice. */
const kalanlar = ({ yerler }: HedefFormu): HedefYeri[] => [
  ...new Map(yerler.filter((yer) => !yer.kaldir).map((yer) => [`${yer.tur} ${yer.key}`, yer])).values(),
]

const arasinda = (deger: number | '' | undefined, enAz: number, enCok: number) =>
  typeof deger === 'number' && deger >= enAz && deger <= enCok
export const yaricapUygun = ({ tur, yaricap }: HedefYeri) =>
  (tur !== 'locations' && tur !== 'cities') || arasinda(yaricap, 1, 80)

/** Why the targeting can't be written; empty when it can. */
export function hedefHatasi(form: HedefFormu): string {
  const { ageMin, ageMax } = form
  if (!arasinda(ageMin, 13, 65) || !arasinda(ageMax, 13, 65) || ageMin > ageMax) return 'Yaş aralığı geçersiz'
  const kalan = kalanlar(form)
  if (!kalan.length) return 'En az bir konum kalmalı'
  const yanlis = kalan.find((yer) => !yaricapUygun(yer))
  return yanlis ? `${yanlis.ad}: yarıçap 1-80 km olmalı` : ''
}

/** The lists are complete: what they leave out is removed on the platform. */
export function hedefGovdesi(form: HedefFormu) {
  const kalan = kalanlar(form)
  const turu = (tur: YerTuru) => kalan.filter((yer) => yer.tur === tur)
  return {
    ageMin: form.ageMin,
    ageMax: form.ageMax,
    cinsiyet: form.cinsiyet,
    locations: turu('locations').map(({ key, yaricap }) => ({ idx: key, radius: yaricap })),
    cities: turu('cities').map(({ key, yaricap }) => ({ key, radius: yaricap })),
    regions: turu('regions').map(({ key }) => ({ key })),
    neighborhoods: turu('neighborhoods').map(({ key }) => ({ key })),
  }
}

export function hedefOzeti(form: HedefFormu): string {
  const kalan = kalanlar(form)
  const sayilar = YER_TURLERI.map(([tur, , ad]) => `${kalan.filter((yer) => yer.tur === tur).length} ${ad}`)
  return `Yaş ${form.ageMin}-${form.ageMax}, ${form.cinsiyet} · ${sayilar.join(', ')}`
}

/** Two forms mean the same people; circles are told by where they lie, for their numbers move up. */
export function ayniHedef(a: HedefFormu, b: HedefFormu): boolean {
  const izi = (form: HedefFormu) =>
    JSON.stringify([
      form.ageMin,
      form.ageMax,
      form.cinsiyet,
      kalanlar(form)
        .map(({ tur, key, ad, yaricap }) => `${tur} ${tur === 'locations' ? ad : key} ${yaricap ?? ''}`)
        .sort(),
    ])
  return izi(a) === izi(b)
}
