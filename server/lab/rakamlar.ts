import type { OlcuDurum } from '../../src/lab/olcu'
import { rakam, type Aralik, aralikta, type Govde } from '../girdi'
import { reddet } from '../hata'
import type { Baglam } from '../kimlik'
import type { Depo } from '../store'
import type { AsamaKaydi, OlcuKaydi } from './tablolar'

/** The laboratories that a request is about: the one it names, else all of the user's. */
export function labSubeleri(c: Baglam, { labSubeId }: Govde = {}): readonly number[] {
  const { labSubeIdler } = c.get('kullanici')
  const id = rakam(labSubeId)
  if (id === null) return labSubeIdler
  return labSubeIdler.includes(id) ? [id] : reddet(403, 'Bu laboratuvar için yetkiniz yok')
}

export interface BitenIs {
  olcu: OlcuKaydi
  asama: AsamaKaydi & { tarih: string }
  uyeAdet: number
}
/** A repeated or corrected order may hold members that were accepted. */
const kapsananUyeler = ({ uyeler }: OlcuKaydi, durum: OlcuDurum) =>
  durum === 'R1' || durum === 'R2' ? uyeler.filter((u) => u.durum === 'R') : uyeler

/** Every work that was finished in these laboratories on these days. All reports of finished work count from here. */
export function bitenIsler(depo: Depo, labSubeIdler: readonly number[], aralik: Aralik): BitenIs[] {
  return depo.olculer
    .filter((olcu) => labSubeIdler.includes(olcu.labSubeId))
    .flatMap((olcu) =>
      olcu.asamalar
        .filter((asama): asama is BitenIs['asama'] => aralikta(asama.tarih, aralik))
        .map((asama) => ({ olcu, asama, uyeAdet: kapsananUyeler(olcu, asama.durum).length })),
    )
}

export interface Adetler {
  olcuSayisi: number
  uyeSayisi: number
}
/** Sums by what the rows share, in the order in which they first come. */
export function ozetle<T, A extends object>(
  satirlar: readonly T[],
  anahtar: (satir: T) => A,
  adet: (satir: T) => number,
): (A & Adetler)[] {
  const gruplar = new Map<string, A & Adetler>()
  for (const satir of satirlar) {
    const alanlar = anahtar(satir)
    const ad = JSON.stringify(alanlar)
    const grup = gruplar.get(ad) ?? { ...alanlar, olcuSayisi: 0, uyeSayisi: 0 }
    grup.olcuSayisi++
    grup.uyeSayisi += adet(satir)
    gruplar.set(ad, grup)
  }
  return [...gruplar.values()]
}
