/*
 * Judges a branch's patients against a fixed table of points that should be in order before a day
 * is closed. Each entry of `KONTROLLER` pairs its texts with a `bak` function, which looks at one
 * patient and gives a case or null. `gunSonuKontrolleri` runs the whole table over the branch's
 * patients and gathers the cases per point, while `vakaMi` puts one point to one patient as of
 * today. Nothing is stored, so a case disappears as soon as the records behind it are put right.
 */
import type { GunSonuKontrol, GunSonuKontrolSatir } from '../../src/clinic/gunSonu/types'
import { acikMi, alinacak } from '../../src/payments/taksit/taksit'
import { para } from '../../src/shared/bicim'
import { paraTopla } from '../../src/shared/liste/liste'
import { bugun, tarihGoster, type Gun } from '../../src/shared/tarih'
import { hastaDepolari } from '../patient/dizin'
import type { HastaKaydi } from '../patient/tablolar'
import { hastaTaksitleri, planlanacakBorc } from '../payments/taksitKaydi'
import type { Depo } from '../store'
import { implantTedavileri } from '../treatment/implant'

interface Vaka {
  satir: string
  tutar?: number
}
interface Kontrol extends Pick<GunSonuKontrol, 'kod' | 'baslik' | 'aciklama' | 'severity' | 'detayUrl' | 'tabKey'> {
  /** What is wrong with one patient, if anything. */
  bak: (depo: Depo, hasta: Pick<HastaKaydi, 'id'>, tarih: Gun) => Vaka | null
}

/** A lira of debt more or less is rounding. */
const KURUS_PAYI = 1

/** The patient report lists the cases of a point that no other screen lists. */
const vakaListesi = (kod: string) => `/klinik/rapor?liste=${kod}`

const KONTROLLER: readonly Kontrol[] = [
  {
    kod: 'VADESI_GELEN',
    baslik: 'Günü gelen taksitler',
    aciklama: 'Gününde ödenmeyen taksitler tahsil edilmeli ya da yeni bir tarihe ertelenmeli.',
    severity: 'BLOCKER',
    detayUrl: '/klinik/tahsilat-takip',
    tabKey: 'odeme',
    // Takes only instalments dated exactly `tarih`; one that fell due the day before makes no case
    // here. Two open ones of 500 and 250 become a single case of 750.
    bak(depo, hasta, tarih) {
      const taksitler = hastaTaksitleri(depo, hasta.id).filter((s) => acikMi(s) && s.tarih === tarih && alinacak(s) > 0)
      const tutar = paraTopla(taksitler, alinacak)
      return tutar ? { satir: `${tarihGoster(tarih)} taksiti: ${para(tutar)} bekliyor`, tutar } : null
    },
  },
  {
    kod: 'PLANSIZ_BORC',
    baslik: 'Taksite bağlanmamış borç',
    aciklama: 'Onaylanan tedavinin borcu ödeme planında görünmüyor.',
    severity: 'WARNING',
    detayUrl: vakaListesi('PLANSIZ_BORC'),
    tabKey: 'odeme',
    // Ignores the day and judges the debt as it stands now. The comparison is strict: 1 is still
    // rounding, 1.01 is a case.
    bak(depo, hasta) {
      const tutar = planlanacakBorc(depo, hasta.id)
      return tutar > KURUS_PAYI ? { satir: `${para(tutar)} için taksit yok`, tutar } : null
    },
  },
  {
    kod: 'IMPLANT_ESLESMEDI',
    baslik: 'Eşleştirilmemiş implantlar',
    aciklama: 'İşlemi başlayan implantların stok kaydı hastayla eşleştirilmeli.',
    severity: 'WARNING',
    detayUrl: vakaListesi('IMPLANT_ESLESMEDI'),
    tabKey: 'implant',
    // One case per patient however many teeth are open, so `count` tells patients, not implants:
    // teeth 14 and 26 share one row. The case has no `tutar`.
    bak(depo, hasta) {
      const disler = implantTedavileri(depo)
        .filter((t) => t.hastaId === hasta.id && (t.islemDurum === 'B' || t.islemDurum === 'C'))
        .filter((t) => !depo.implantEslesmeler.some((e) => e.tedaviId === t.id))
        .map((t) => t.disNo)
      return disler.length ? { satir: `Diş ${disler.join(', ')}: implant seçilmemiş` } : null
    },
  },
]

/** The patient is among the cases of a point. */
export const vakaMi = (depo: Depo, kod: string, hasta: Pick<HastaKaydi, 'id'>) =>
  !!KONTROLLER.find((k) => k.kod === kod)?.bak(depo, hasta, bugun())

/** What a branch has to put in order before it closes the day. */
export function gunSonuKontrolleri(depo: Depo, subeId: number, tarih: Gun): GunSonuKontrol[] {
  const hastalar = depo.hastalar.filter((h) => h.subeId === subeId && !h.silindi)
  const kendi = hastaDepolari(depo)
  // `bak` is split off so that only plain data goes into the answer. A point without cases is
  // still returned, with a count of 0.
  return KONTROLLER.map(({ bak, ...kontrol }) => {
    const vakalar = hastalar.flatMap((hasta) => {
      // The checks also filter by or pass on the patient's id themselves, because `vakaMi` hands
      // them the whole store instead of the one from `kendi`.
      const vaka = bak(kendi(hasta.id), hasta, tarih)
      return vaka ? [{ hasta, ...vaka }] : []
    })
    return {
      ...kontrol,
      count: vakalar.length,
      toplamTutar: paraTopla(vakalar, (v) => v.tutar),
      items: vakalar.map(({ hasta, satir }): GunSonuKontrolSatir => ({
        hastaId: hasta.id,
        hastaAd: `${hasta.ad} ${hasta.soyad}`,
        aciklamaSatiri: satir,
        blocker: kontrol.severity === 'BLOCKER',
      })),
    }
  })
}
