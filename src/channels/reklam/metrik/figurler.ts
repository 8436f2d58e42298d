import { sayi, tamSayi } from '../../../shared/bicim'
import type { Ton } from '../../../shared/renk'
import { gunEkle, gunMetni, gunMu, type Gun } from '../../../shared/tarih'
import { cplSinifi, type CplSinifi } from '../reklam'
import type { ReklamMetrikSatir } from '../types'

/** What one or several ads brought on one or several days. */
export interface Figur {
  gosterim: number
  erisim: number
  sonuc: number
  harcama: number
}

/** The daily figures by ad and day, so that each cell is found at once. */
export type MetrikDizini = ReadonlyMap<number, ReadonlyMap<Gun, ReklamMetrikSatir>>

export function dizinle(satirlar: readonly ReklamMetrikSatir[]): MetrikDizini {
  const dizin = new Map<number, Map<Gun, ReklamMetrikSatir>>()
  for (const satir of satirlar) {
    const gunleri = dizin.get(satir.reklamId)
    const gun = gunMetni(satir.tarih)
    if (gunleri) gunleri.set(gun, satir)
    else dizin.set(satir.reklamId, new Map([[gun, satir]]))
  }
  return dizin
}

/** Every day of a period; none while an end is missing or the ends are the wrong way round. */
export function gunListesi(bas: string, bit: string): Gun[] {
  if (!gunMu(bas) || !gunMu(bit)) return []
  const gunler: Gun[] = []
  for (let gun = bas; gun <= bit; gun = gunEkle(gun, 1)) gunler.push(gun)
  return gunler
}

const satirFiguru = (satir: ReklamMetrikSatir): Figur => ({
  gosterim: sayi(satir.gosterim),
  erisim: sayi(satir.erisim),
  sonuc: sayi(satir.sonuclar),
  harcama: sayi(satir.harcananTutar),
})

export function figurTopla(dizin: MetrikDizini, reklamlar: readonly { id: number }[], gunler: readonly Gun[]): Figur {
  const toplam = { gosterim: 0, erisim: 0, sonuc: 0, harcama: 0 }
  for (const { id } of reklamlar) {
    const gunleri = dizin.get(id)
    if (!gunleri) continue
    for (const gun of gunler) {
      const satir = gunleri.get(gun)
      if (!satir) continue
      const figur = satirFiguru(satir)
      toplam.gosterim += figur.gosterim
      toplam.erisim += figur.erisim
      toplam.sonuc += figur.sonuc
      toplam.harcama += figur.harcama
    }
  }
  return toplam
}

/** Cost per lead; nothing without a lead. */
export const cpl = ({ harcama, sonuc }: Pick<Figur, 'harcama' | 'sonuc'>) => (sonuc ? harcama / sonuc : null)

/** How a judged price of a lead is written, and the ground it stands on in cards and pills. */
const CPL_RENKLERI = {
  '': { yazi: '', ton: undefined },
  'cpl-iyi': { yazi: 'text-success', ton: 'success' },
  'cpl-orta': { yazi: 'yazi-sari', ton: 'warning' },
  'cpl-kotu': { yazi: 'text-error', ton: 'error' },
} as const satisfies Record<CplSinifi | '', { yazi: string; ton: Ton | undefined }>
export const cplRengi = ({ harcama, sonuc }: Pick<Figur, 'harcama' | 'sonuc'>) =>
  CPL_RENKLERI[cplSinifi(harcama, sonuc)]

/** 1.234, and a dash for nothing: amounts that the screen follows with their own sign */
export const tutar = (deger: unknown) => (sayi(deger) ? tamSayi(deger) : '—')
export const cplMetni = (figur: Pick<Figur, 'harcama' | 'sonuc'>) => {
  const deger = cpl(figur)
  return deger === null ? '—' : `${tutar(deger)}₺`
}
const gosterimErisim = ({ gosterim, erisim }: Pick<Figur, 'gosterim' | 'erisim'>) =>
  `${tutar(gosterim)} / ${tutar(erisim)}`

/** What a cell of the calendar reads. */
export interface Hucre {
  gosterim: string
  sonuc: string
  harcama: string
  cpl: string
  cplYazisi: string
  /** There was a result or a cost. */
  dolu: boolean
}
export const toplamHucresi = (figur: Figur): Hucre => ({
  gosterim: gosterimErisim(figur),
  sonuc: figur.sonuc ? String(figur.sonuc) : '—',
  harcama: `${tutar(figur.harcama)}₺`,
  cpl: cplMetni(figur),
  cplYazisi: cplRengi(figur).yazi,
  dolu: Boolean(figur.sonuc || figur.harcama),
})
/** One ad on one day: a day without a result reads 0, a day without figures nothing. */
export function gunHucresi(satir: ReklamMetrikSatir | undefined): Hucre | null {
  if (!satir) return null
  const figur = satirFiguru(satir)
  return {
    ...toplamHucresi(figur),
    sonuc: satir.sonuclar == null ? '—' : String(satir.sonuclar),
    cpl: figur.harcama ? cplMetni(figur) : '—',
    dolu: true,
  }
}
