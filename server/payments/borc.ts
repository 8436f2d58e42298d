import type { BorcKirilim, BorcOzet, TedaviTipi } from '../../src/payments/types'
import { kurusa } from '../../src/shared/bicim'
import { grubunTipi, tedaviTipiAd } from '../../src/payments/odeme/tedaviTipi'
import { bugun, type Gun } from '../../src/shared/tarih'
import { doktorAdi } from '../cekirdek'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { kalemGrubu } from '../treatment/planKaydi'
import type { OdemeKaydi } from './tablolar'

/** What the patient paid: the debt falls by the whole of it, also by the part that the bank keeps. */
export const odenenTutar = (odeme: Pick<OdemeKaydi, 'miktar' | 'kesintiMiktar'>) =>
  kurusa(odeme.miktar + odeme.kesintiMiktar)

export const odemeTurAdi = (depo: Depo, id: number | null) => bul(depo.odemeTurler, id)?.ad ?? ''

type Gecis = Pick<OdemeKaydi, 'blokajda' | 'blokeCozulmeTarihi' | 'hesabaGecis'>
/** The card provider still holds the money; on the day that it has named, it lets go. */
export const blokedeMi = ({ blokajda, blokeCozulmeTarihi, hesabaGecis }: Gecis) =>
  blokajda && !hesabaGecis && (blokeCozulmeTarihi ?? '9') > bugun()

/**
 * The day the money reached the clinic's account, by which every period counts it; none while the provider holds an
 * online payment.
 */
export const hesapGunu = (odeme: Gecis & Pick<OdemeKaydi, 'odemeTarihi'>): Gun | null =>
  odeme.hesabaGecis ?? (blokedeMi(odeme) ? null : (odeme.blokeCozulmeTarihi ?? odeme.odemeTarihi))

interface HastaBorcu extends Required<BorcOzet> {
  tedaviTipKirilim: BorcKirilim[]
  hekimKirilim: BorcKirilim[]
}

/** What is still owed. Whoever gets money back owes nothing, and lowers nobody else's debt in a sum. */
export const kalanBorc = ({ kalan }: { kalan: number }) => Math.max(0, kalan)

/** What a patient owes in all, without the breakdown: lists ask it of thousands. */
export function hastaKalani(depo: Depo, hastaId: number): number {
  let kalan = 0
  for (const t of depo.tedaviler) if (t.hastaId === hastaId) kalan += t.ucret
  for (const o of depo.odemeler) if (o.hastaId === hastaId) kalan -= odenenTutar(o)
  return kurusa(kalan)
}

/** A patient's debt from the approved treatments and the payments, also by treatment kind and by doctor. */
export function hastaBorcu(depo: Depo, hastaId: number): HastaBorcu {
  const tipler = new Map<TedaviTipi, BorcKirilim>()
  const hekimler = new Map<number, BorcKirilim>()
  const ozet: Required<BorcOzet> = { toplamBorc: 0, toplamOdeme: 0, kalan: 0, toplamKesinti: 0 }

  function isle(tip: TedaviTipi, doktorId: number, borc: number, odenen: number) {
    if (!tipler.has(tip)) tipler.set(tip, { tip, tipAd: tedaviTipiAd[tip], borc: 0, odenen: 0, kalan: 0 })
    if (!hekimler.has(doktorId)) {
      hekimler.set(doktorId, { doktorId, doktorAdSoyad: doktorAdi(depo, doktorId), borc: 0, odenen: 0, kalan: 0 })
    }
    for (const satir of [tipler.get(tip)!, hekimler.get(doktorId)!]) {
      satir.borc = kurusa(satir.borc + borc)
      satir.odenen = kurusa(satir.odenen + odenen)
      satir.kalan = kurusa(satir.borc - satir.odenen)
    }
    ozet.toplamBorc = kurusa(ozet.toplamBorc + borc)
    ozet.toplamOdeme = kurusa(ozet.toplamOdeme + odenen)
    ozet.kalan = kurusa(ozet.toplamBorc - ozet.toplamOdeme)
  }
  for (const tedavi of depo.tedaviler)
    if (tedavi.hastaId === hastaId) isle(borcTipi(depo, tedavi), tedavi.doktorId, tedavi.ucret, 0)
  for (const odeme of depo.odemeler)
    if (odeme.hastaId === hastaId) {
      isle(odeme.tedaviTip, odeme.doktorId, 0, odenenTutar(odeme))
      ozet.toplamKesinti += odeme.kesintiMiktar
    }
  return {
    ...ozet,
    tedaviTipKirilim: [...tipler.values()].sort((a, b) => a.tip! - b.tip!),
    hekimKirilim: [...hekimler.values()],
  }
}

/** The part of a debt that is for one kind. What was paid too much for another treatment lowers the whole debt. */
export function tipBorcu({ kalan, tedaviTipKirilim }: HastaBorcu, tip: TedaviTipi): number {
  const tipinki = tedaviTipKirilim.find((k) => k.tip === tip)?.kalan ?? 0
  return Math.min(kalanBorc({ kalan }), kalanBorc({ kalan: tipinki }))
}

/** The kind of debt that a treatment or a plan's line makes. */
export const borcTipi = (depo: Depo, kalem: Parameters<typeof kalemGrubu>[1]): TedaviTipi =>
  grubunTipi(kalemGrubu(depo, kalem))
