import type { KlinikHasta } from '../../src/patient/types'
import { yolId } from '../girdi'
import { reddet } from '../hata'
import { kullaniciAdi, type Baglam } from '../kimlik'
import type { Depo } from '../store'
import { bul } from '../tablo'
import type { HastaKaydi } from './tablolar'

/** A patient whose record wasn't deleted. */
export function kayitliHasta(depo: Depo, id: number | null): HastaKaydi {
  const hasta = bul(depo.hastalar, id)
  return hasta && !hasta.silindi ? hasta : reddet(404, 'Hasta bulunamadı')
}

/** The patient of a request: it must exist, and at a branch where the user works. */
export function hastaGerekli(c: Baglam, depo: Depo, id = yolId(c)): HastaKaydi {
  const hasta = kayitliHasta(depo, id)
  if (!c.get('subeIdler').includes(hasta.subeId)) reddet(403, 'Bu hastanın şubesi için yetkiniz yok')
  return hasta
}

/** The patients of a request whose branches the user works for. */
export function izinliHastalar(c: Baglam, depo: Depo, hastaIdler: readonly number[]): number[] {
  const istenen = new Set(hastaIdler)
  const subeIdler = c.get('subeIdler')
  return depo.hastalar.filter((h) => istenen.has(h.id) && !h.silindi && subeIdler.includes(h.subeId)).map((h) => h.id)
}

/** The treatment process lasts from the first work on any treatment until the last treatment is finished. */
export function tedaviSureci(depo: Depo, hastaId: number) {
  const tedaviler = depo.tedaviler.filter((t) => t.hastaId === hastaId)
  const baslayan = tedaviler.filter((t) => t.islemDurum === 'B' || t.islemDurum === 'C')
  const bitti = tedaviler.length > 0 && tedaviler.every((t) => t.islemDurum === 'C')
  const idler = new Set(baslayan.map((t) => t.id))
  const islemGunleri = depo.islemler
    .filter((i) => i.hastaId === hastaId && i.tedaviIdler.some((id) => idler.has(id)))
    .map((i) => i.tarih)
  const bitisler = tedaviler.flatMap((t) => t.bitisTarihi ?? [])
  return {
    tedaviSureciDurumu: bitti ? 1 : baslayan.length ? 0 : null,
    tedaviSureciBaslamaTarihi: islemGunleri.sort()[0] ?? null,
    tedaviSureciBitisTarihi: bitti ? (bitisler.sort().at(-1) ?? null) : null,
  } as const
}

/** The record as the screens read it, with all that follows from the branch and the patient's plans. */
export function hastaYaniti(depo: Depo, hasta: HastaKaydi): KlinikHasta {
  const sube = bul(depo.subeler, hasta.subeId)!
  const planlar = depo.planlar.filter((p) => p.hastaId === hasta.id)
  const { silindi, faturali, muayeneDoktorId, kayitSubeId, sorumluKarttan, ...alanlar } = hasta
  return {
    ...alanlar,
    adSoyad: `${hasta.ad} ${hasta.soyad}`,
    sorumluAd: kullaniciAdi(depo, hasta.sorumluId),
    subeAd: sube.ad,
    subeAdres: sube.adres,
    subeTelefon: sube.telefon,
    subeTip: sube.tip,
    sadeceKesinlesmemis: planlar.length > 0 && planlar.every((p) => p.durum === 'K'),
    ...tedaviSureci(depo, hasta.id),
  }
}
