import type { HastaEtiketi } from '../../src/patient/etiket/htbEtiket'
import type { GelisTipi, KlinikHasta } from '../../src/patient/types'
import { buyukHarf } from '../../src/shared/metin'
import { bugun, gunEkle } from '../../src/shared/tarih'
import type { Rastgele } from '../rastgele'
import type { Depo } from '../store'
import type { DenetimNotKaydi } from './denetim'
import type { DuzeltmeKaydi } from './duzeltme'
import type { HastaEtiketKaydi } from './etiket'
import type { FotoKaydi } from './foto'
import type { HastaNotKaydi } from './hastaNot'
import { kartDemo } from './kartDemo'
import type { RandevuKaydi } from './randevu'
import type { SmsKaydi } from './sms'
import type { SurecKaydi } from './surec'

/**
 * A patient as it is stored: what follows from other records is computed when it is asked for. `subeId` is the branch of
 * today; whose something is that was done for the patient tells `kayitSahibi.ts`.
 */
export type HastaKaydi = Omit<
  KlinikHasta,
  | 'adSoyad'
  | 'subeAd'
  | 'subeAdres'
  | 'subeTelefon'
  | 'subeTip'
  | 'sadeceKesinlesmemis'
  | 'tedaviSureciDurumu'
  | 'tedaviSureciBaslamaTarihi'
  | 'tedaviSureciBitisTarihi'
> & {
  /** Set when the patient was deleted; the record stays in the archive. */
  silindi?: boolean
  faturali?: boolean
  muayeneDoktorId?: number | null
  /** The branch that the patient came to first, once the patient has moved on. */
  kayitSubeId?: number
  /** The agent was chosen on the card; otherwise the call centre has given the patient to the agent. */
  sorumluKarttan?: boolean
}

export function patientTablolari() {
  return {
    hastalar: [] as HastaKaydi[],
    surecGunlukleri: [] as SurecKaydi[],
    hastaNotlari: [] as HastaNotKaydi[],
    duzeltmeTalepleri: [] as DuzeltmeKaydi[],
    fotolar: [] as FotoKaydi[],
    smsler: [] as SmsKaydi[],
    denetimNotlari: [] as DenetimNotKaydi[],
    htbEtiketler: [] as HastaEtiketi[],
    hastaEtiketleri: [] as HastaEtiketKaydi[],
    randevular: [] as RandevuKaydi[],
  }
}

const KADIN =
  'Ayşe Fatma Zeynep Elif İrem Işıl Çiğdem Şeyma Gülşen Ilgın Özge Buğlem Nurşen Tuğba İclal Hacer Müjde Pınar'
const ERKEK =
  'Mehmet Mustafa İbrahim Işık Çağatay Şükrü Oğuzhan Yiğit Ömer Uğur İsmail Halil Görkem Barış Tarık Kadir Emre Cengiz'
const SOYAD =
  'Yılmaz Kaya Demir Şahin Çelik Yıldız Işık Öztürk Aydın Özdemir Arslan Doğan Kılıç Aslan Çetin Kara Koç Kurt Özkan Şimşek Polat Korkmaz Çakır Erdoğan Yavuz Güneş Iğdır İnan Keskin Bulut Ağaoğlu Taşçı'

/** Patients of each branch. */
const ADETLER: Record<number, number> = { 1: 48, 2: 44, 3: 24, 4: 18, 380185: 14, 5: 18, 6: 16, 7: 14 }

export function patientDemo(depo: Depo, r: Rastgele) {
  const gelisler: (GelisTipi | null)[] = ['1', '2', '3', '4', '5', '6', null]
  let sira = 0
  for (const sube of depo.subeler)
    for (let n = 1; n <= ADETLER[sube.id]; n++) {
      const kadin = r.olasi(0.5)
      const gelisTipi = r.sec(gelisler)
      sira++
      depo.hastalar.push({
        id: sube.id * 1000 + n,
        protokolNo: n,
        ad: buyukHarf(r.sec((kadin ? KADIN : ERKEK).split(' '))),
        soyad: buyukHarf(r.sec(SOYAD.split(' '))),
        tckimlik: String(10000000146 + sira * 7919),
        uyruk: 'TC',
        telefon: `05${r.arasi(30, 59)}${String(1000000 + sira * 3571).slice(0, 7)}`,
        cinsiyet: kadin ? 'Kadın' : 'Erkek',
        dogumTarihi: gunEkle(bugun(), -r.arasi(sube.id === 3 ? 3000 : 6600, sube.id === 3 ? 9000 : 28000)),
        // The newest patients have the highest numbers.
        tarih: gunEkle(bugun(), -Math.round((ADETLER[sube.id] - n) * 5.5)),
        acilDurumKisiTel: '',
        adres: r.olasi(0.7) ? `${r.arasi(1, 90)}. Sok. No: ${r.arasi(1, 60)}, ${sube.adres.split(', ')[1]}` : '',
        aciklama: r.olasi(0.15) ? 'Penisilin alerjisi var' : '',
        gelisTipi,
        referansAdSoyad: gelisTipi === '1' ? 'HACER IŞIK' : '',
        sorumluId: null,
        subeId: sube.id,
        crmNot: r.olasi(0.3) ? 'İmplant fiyatını sordu, eşiyle gelecek.' : '',
      })
    }
  kartDemo(depo)
}
