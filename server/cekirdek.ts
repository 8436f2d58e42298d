import { randomBytes, scryptSync, timingSafeEqual } from 'node:crypto'
import type { Doktor, LabSube, Rol, Sube } from '../src/shared/types'

interface SubeKaydi extends Sube {
  adres: string
  telefon: string
}
export interface DoktorKaydi extends Doktor {
  subeIdler: number[]
  /** Appointments with this doctor go along when a patient's orthodontics move to another branch. */
  ortoHekim: boolean
}
export interface KullaniciKaydi {
  id: number
  kullaniciAdi: string
  parolaOzeti: string
  name: string
  lastName: string
  phone: string
  address: string
  rolIdler: number[]
  aktifRolId: number
  subeIdler: number[]
  /** The user's own doctor record. */
  doktorId: number | null
  /** The doctors an assistant works for. */
  hekimIdler: number[]
  aktifHekimId: number | null
  labSubeIdler: number[]
}

/** Every role with its label. */
const ROLLER: [ad: string, etiket: string][] = [
  ['ROLE_ADMIN', 'Admin'],
  ['ROLE_CEO', 'CEO'],
  ['ROLE_YONETIM', 'Yönetim'],
  ['ROLE_YONETIM_SUBE', 'Yönetim (Şube)'],
  ['ROLE_DENETIM', 'Denetim'],
  ['ROLE_DENETIM_SUBE', 'Denetim (Şube)'],
  ['ROLE_MUDUR', 'Müdür'],
  ['ROLE_SEKRETER', 'Sekreter'],
  ['ROLE_BASIC', 'Ön Büro'],
  ['ROLE_DOKTOR', 'Hekim'],
  ['ROLE_DOKTOR_STAF', 'Hekim (Staf)'],
  ['ROLE_ASISTAN', 'Asistan'],
  ['ROLE_YARDIMCI', 'Yardımcı'],
  ['ROLE_HTB_USER', 'HTB'],
  ['ROLE_HTB_MANAGER', 'HTB Yönetici'],
  ['ROLE_HTB_ONAYLI', 'HTB · Onaylı'],
  ['ROLE_HTB_KESIN', 'HTB · Kesinleşmemiş'],
  ['ROLE_HTB_DEGERLENDIRME', 'HTB · Değerlendirilmemiş'],
  ['ROLE_KLINIK_SORUMLU', 'Klinik Sorumlu'],
  ['ROLE_DIJITAL_MANAGER', 'Dijital Müdür'],
  ['ROLE_DIJITAL_CONTROL', 'Dijital Kontrol'],
  ['ROLE_DIJITAL_USER', 'Dijital Sorumlu'],
  ['ROLE_LABMANAGER', 'Lab Yönetici'],
  ['ROLE_LABADMIN', 'Lab Admin'],
  ['ROLE_LABKALITE', 'Lab Kalite'],
  ['ROLE_LABISKABUL', 'Lab İş Kabul'],
  ['ROLE_LABTARAMA', 'Lab Tarama'],
  ['ROLE_LABTASARIM', 'Lab Tasarım'],
  ['ROLE_LABFREZE', 'Lab Freze'],
  ['ROLE_LABKAZIMA', 'Lab Kazıma'],
  ['ROLE_LABPKAZIMA', 'Lab Plastik Kazıma'],
  ['ROLE_LABESTETIK', 'Lab Estetik'],
  ['ROLE_LABGLAZE', 'Lab Glaze'],
  ['ROLE_LABKARGO', 'Lab Kargo'],
]
interface RolKaydi extends Rol {
  etiket: string
}

// Hashing is slow on purpose; a process that makes many stores (the tests) does it once per user.
const ozetler = new Map<string, string>()
export function parolaOzetle(parola: string, tuz = randomBytes(16).toString('hex')): string {
  return `${tuz}:${scryptSync(parola, tuz, 32, { N: 4096 }).toString('hex')}`
}
export function parolaDogru(parola: string, ozet: string): boolean {
  const [tuz, beklenen] = ozet.split(':')
  const gelen = parolaOzetle(parola, tuz).split(':')[1]
  return timingSafeEqual(Buffer.from(gelen, 'hex'), Buffer.from(beklenen, 'hex'))
}
function demoOzeti(kullaniciAdi: string, parola: string) {
  const anahtar = `${kullaniciAdi}\n${parola}`
  let ozet = ozetler.get(anahtar)
  if (!ozet) ozetler.set(anahtar, (ozet = parolaOzetle(parola)))
  return ozet
}

const doktor = (id: number, ad: string, soyad: string, uzmanlik: string, ...subeIdler: number[]): DoktorKaydi => ({
  id,
  ad,
  soyad,
  adSoyad: `${ad} ${soyad}`,
  uzmanlik,
  subeIdler,
  ortoHekim: uzmanlik === 'Ortodonti',
})

export const doktorAdi = (depo: { doktorlar: readonly DoktorKaydi[] }, id: number | null | undefined) =>
  depo.doktorlar.find((d) => d.id === id)?.adSoyad ?? ''

/** Branches, doctors and users: what every area stands on. */
export function cekirdekTablolari(demoParola: string) {
  const ayarlar = {
    hekim_bitim_beyani: 'on',
    lab_total_goster: 'on',
    hekim_olcu_onay: 'on',
    tahsilat_kilit: 'on',
    randevu_sms_gonder: 'on',
    brifing_gitsin: 'on',
  }
  const subeler: SubeKaydi[] = [
    {
      id: 1,
      ad: 'Velmer Kadıköy',
      rumuz: 'KDK',
      tip: '1',
      ayarlar,
      adres: 'Söğütlüçeşme Cad. No: 12, Kadıköy / İstanbul',
      telefon: '02165550101',
    },
    {
      id: 2,
      ad: 'Velmer Şişli',
      rumuz: 'ŞŞL',
      tip: '1',
      ayarlar: { ...ayarlar, hekim_bitim_beyani: 'off', lab_total_goster: 'off' },
      adres: 'Halaskargazi Cad. No: 88, Şişli / İstanbul',
      telefon: '02125550102',
    },
    {
      id: 3,
      ad: 'Velmer Ortodonti',
      rumuz: 'ORTO',
      tip: '1',
      ortoSube: true,
      ayarlar: { ...ayarlar, hekim_bitim_beyani: 'off' },
      adres: 'Bağdat Cad. No: 301, Kadıköy / İstanbul',
      telefon: '02165550103',
    },
    {
      id: 4,
      ad: 'Dent Çınar (Ortak)',
      rumuz: 'ÇNR',
      tip: '2',
      ayarlar: {},
      adres: 'Atatürk Bulvarı No: 45, İzmit / Kocaeli',
      telefon: '02625550104',
    },
  ]
  const doktorlar: DoktorKaydi[] = [
    doktor(11, 'İpek', 'Işık', 'Protez', 1),
    doktor(12, 'Çağrı', 'Öztürk', 'Cerrahi', 1, 2),
    doktor(13, 'Şule', 'Yıldırım', 'Endodonti', 1),
    doktor(21, 'Ilgın', 'Güneş', 'Protez', 2),
    doktor(22, 'Oğuz', 'Şimşek', 'Cerrahi', 2),
    doktor(31, 'Gökçe', 'Ünal', 'Ortodonti', 3),
    doktor(32, 'İlker', 'Doğan', 'Ortodonti', 3, 1),
    doktor(41, 'Müge', 'Çınar', 'Genel', 4),
  ]
  const roller: RolKaydi[] = ROLLER.map(([ad, etiket], i) => ({ id: i + 1, ad, etiket }))
  const labSubeler: LabSube[] = [
    { id: 1, ad: 'Velmer Lab Merkez' },
    { id: 2, ad: 'Velmer Lab Anadolu' },
  ]

  const tumSubeler = subeler.map((s) => s.id)
  const rolId = (ad: string) => roller.find((r) => r.ad === ad)!.id
  const kullanicilar: KullaniciKaydi[] = []
  const kisi = (kullaniciAdi: string, name: string, lastName: string, ek: Partial<KullaniciKaydi> = {}) => {
    const rolIdler = ek.rolIdler ?? [rolId(`ROLE_${kullaniciAdi.toUpperCase()}`)]
    kullanicilar.push({
      id: 100 + kullanicilar.length,
      kullaniciAdi,
      parolaOzeti: demoOzeti(kullaniciAdi, demoParola),
      name,
      lastName,
      phone: `0533 555 01 ${String(kullanicilar.length).padStart(2, '0')}`,
      address: '',
      rolIdler,
      aktifRolId: rolIdler[0],
      subeIdler: tumSubeler,
      doktorId: null,
      hekimIdler: [],
      aktifHekimId: null,
      labSubeIdler: [],
      ...ek,
    })
  }
  kisi('admin', 'Ayşe', 'Kılıç')
  kisi('ceo', 'Kemal', 'Velioğlu')
  kisi('yonetim', 'Nazlı', 'Erdem')
  kisi('yonetim_sube', 'Tuğba', 'Aksoy', { subeIdler: [1, 2] })
  kisi('denetim', 'Işıl', 'Koç')
  kisi('denetim_sube', 'Barış', 'Çetin', { subeIdler: [1, 2] })
  kisi('mudur', 'Gülşen', 'Aydın')
  kisi('sekreter', 'İrem', 'Yılmaz', { subeIdler: [1] })
  kisi('basic', 'Çiğdem', 'Kaya', { subeIdler: [1] })
  kisi('doktor', 'İpek', 'Işık', { subeIdler: [1], doktorId: 11, aktifHekimId: 11 })
  kisi('doktor_staf', 'Şule', 'Yıldırım', { subeIdler: [1], doktorId: 13, aktifHekimId: 13 })
  kisi('asistan', 'Özge', 'Demir', { subeIdler: [1], hekimIdler: [11, 12] })
  kisi('yardimci', 'Umut', 'Şahin', { subeIdler: [1], hekimIdler: [13] })
  kisi('htb_user', 'Seda', 'Güler')
  kisi('htb_manager', 'Yiğit', 'Özkan')
  kisi('htb_onayli', 'Pınar', 'Taş')
  kisi('htb_kesin', 'Ceren', 'Uçar')
  kisi('htb_degerlendirme', 'Eren', 'Işıklı')
  kisi('klinik_sorumlu', 'Figen', 'Sarı', { subeIdler: [1, 2] })
  kisi('dijital_manager', 'Mert', 'Ateş')
  kisi('dijital_control', 'Buse', 'Çelik')
  kisi('dijital_user', 'Onur', 'Kurt')
  for (const rol of roller.filter((r) => r.ad.startsWith('ROLE_LAB')))
    kisi(rol.ad.slice(5).toLowerCase(), rol.etiket.replace('Lab ', ''), 'Teknisyen', {
      subeIdler: [],
      labSubeIdler: rol.ad === 'ROLE_LABMANAGER' ? [1, 2] : [1],
    })
  kisi('cok_rol', 'Deniz', 'Uzun', {
    rolIdler: [rolId('ROLE_MUDUR'), rolId('ROLE_SEKRETER'), rolId('ROLE_HTB_MANAGER')],
    subeIdler: [1, 2],
  })
  return { subeler, doktorlar, roller, labSubeler, kullanicilar }
}
