import { sayi } from '../../shared/bicim'
import { grupla, topla } from '../../shared/liste/liste'
import { gunEkle, gunMetni, tarihOku, type Gun } from '../../shared/tarih'
import { gelenMeta, gelisToplami } from '../karne/karne'
import type { PerformansGunlukListe } from '../karne/types'

const ALANLAR = [
  'randevuVerilen',
  'randevuGeldi',
  'randevuGelmedi',
  'randevuBekleniyor',
  'aramaDk',
  'gorusmeHasta',
] as const
export type GunlukAktivite = { tarih: Gun; gelenMeta: number } & Record<(typeof ALANLAR)[number], number>

const EN_COK_GUN = 400

/** One entry for every day of the period, also for those without a figure. */
export function gunSerisi({ gunler }: Pick<PerformansGunlukListe, 'gunler'>, bas: Gun, bit: Gun): GunlukAktivite[] {
  const gruplar = grupla(gunler, (g) => gunMetni(g.tarih))
  const seri: GunlukAktivite[] = []
  for (let tarih = bas; tarih && tarih <= bit && seri.length < EN_COK_GUN; tarih = gunEkle(tarih, 1)) {
    const kendi = gruplar.get(tarih) ?? []
    const sayilar = Object.fromEntries(ALANLAR.map((alan) => [alan, topla(kendi, (g) => g[alan])]))
    seri.push({ tarih, gelenMeta: topla(kendi, gelenMeta), ...sayilar } as GunlukAktivite)
  }
  return seri
}

/** The period's figures. People count once in it, so the agent's own entry goes before the sum of the days. */
export function aktiviteToplami(seri: readonly GunlukAktivite[], liste: PerformansGunlukListe, sorumluId: number) {
  const toplam = (alan: keyof Omit<GunlukAktivite, 'tarih'>) => topla(seri, (g) => g[alan])
  const [verilen, verilenYeni = 0, verilenEski = 0] = liste.randevuVerilen[sorumluId] ?? []
  const [gorusmeHasta, gorusmeNot = 0] = liste.gorusmeStats[sorumluId] ?? []
  const [
    randevuGeldi = toplam('randevuGeldi'),
    randevuGelmedi = toplam('randevuGelmedi'),
    randevuBekleniyor = toplam('randevuBekleniyor'),
    gelisYeni = 0,
  ] = liste.randevuSonuc[sorumluId] ?? []
  const gelis = gelisToplami({ randevuGeldi, randevuGelmedi, randevuBekleniyor })
  return {
    gelenMeta: toplam('gelenMeta'),
    randevuVerilen: verilen ?? toplam('randevuVerilen'),
    verilenYeni,
    verilenEski,
    randevuGeldi,
    randevuGelmedi,
    randevuBekleniyor,
    gelis,
    gelisYeni,
    gelisEski: gelis - gelisYeni,
    aramaDk: toplam('aramaDk'),
    ulasilan: sayi(liste.aramaHasta[sorumluId]),
    konusulan: sayi(liste.aramaKonusulan[sorumluId]),
    gorusmeHasta: gorusmeHasta ?? toplam('gorusmeHasta'),
    gorusmeNot,
  }
}
export type AktiviteToplami = ReturnType<typeof aktiviteToplami>

const birHane = (n: number) => Math.floor(n * 10 + 0.5) / 10
/** 123.00000000000001 tenths are still 12.3. */
const birHaneYukari = (n: number) => Math.ceil(Number((n * 10).toFixed(6))) / 10

/** Daily averages. Leads come in on Sundays too; the agents' work is spread over the working days. */
export function ortalamalar(
  seri: readonly GunlukAktivite[],
  t: Pick<AktiviteToplami, 'gelenMeta' | 'randevuVerilen' | 'aramaDk' | 'gorusmeHasta'>,
  yonetici: boolean,
) {
  const isGunu = seri.filter((g) => tarihOku(g.tarih)?.getDay() !== 0).length
  const isGunuBasi = (toplam: number) => (isGunu ? toplam / isGunu : 0)
  const gelen = seri.length ? t.gelenMeta / seri.length : 0
  return {
    gelenMeta: yonetici ? birHane(gelen) : Math.ceil(gelen),
    randevuVerilen: birHane(isGunuBasi(t.randevuVerilen)),
    aramaDk: birHaneYukari(isGunuBasi(t.aramaDk)),
    gorusmeHasta: birHaneYukari(isGunuBasi(t.gorusmeHasta)),
  }
}

export const GRAFIK = { en: 660, boy: 56, taban: 52, enUzun: 37 }
interface Parca {
  renk: string
  y: number
  boy: number
}
interface Cubuk {
  tarih: Gun
  x: number
  en: number
  toplam: number
  parcalar: Parca[]
  /** Where the value stands: the middle in percent of the width, and from the top. */
  etiketX: number
  etiketY: number
}
/** The bars of a chart, scaled to its own highest day; several series stand on top of each other. */
export function cubuklar(
  seri: readonly GunlukAktivite[],
  seriler: readonly { alan: keyof Omit<GunlukAktivite, 'tarih'>; renk: string }[],
): Cubuk[] {
  const yer = GRAFIK.en / (seri.length || 1)
  const en = Math.max(2, 0.64 * yer)
  const toplami = (g: GunlukAktivite) => topla(seriler, (s) => g[s.alan])
  const enCok = Math.max(1, ...seri.map(toplami))
  return seri.map((gun, i) => {
    let y = GRAFIK.taban
    const parcalar = seriler.map(({ alan, renk }): Parca => {
      const boy = (GRAFIK.enUzun * gun[alan]) / enCok
      y -= boy
      return { renk, y, boy }
    })
    return {
      tarih: gun.tarih,
      x: i * yer + (yer - en) / 2,
      en,
      toplam: toplami(gun),
      parcalar,
      etiketX: ((i + 0.5) * 100) / seri.length,
      etiketY: Math.max(0, y - 12),
    }
  })
}

const EKSEN_ARASI = 18
/** Every fifth day is named on the axis, and the last; fewer where a day is so narrow that they would touch. */
export function eksendeMi(sira: number, adet: number, gunEni = Infinity) {
  const adim = 5 * Math.ceil(Math.max(1, EKSEN_ARASI / (5 * gunEni)))
  return sira === adet - 1 || (sira % adim === 0 && (adet - 1 - sira) * gunEni >= EKSEN_ARASI)
}
