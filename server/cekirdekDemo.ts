/*
 * Fills a store with demo data: branches, their categories and settings, doctors, laboratory
 * branches and user accounts. cekirdekDemo writes into the depo it is given, branches and doctors
 * first, then users through its inner kisi, which draws its defaults from what the store holds by
 * then. The roles are not made here, so depo.roller has to be filled and depo.kullanicilar has to
 * be a list before the call. Branch and doctor records are copied for each store, while password
 * digests sit in a cache that the whole process shares.
 */
import { createHmac } from 'node:crypto'
import type { RolAdi } from '../src/shared/oturum/roller'
import type { DoktorKaydi, KullaniciKaydi, SubeKaydi } from './cekirdek'
import { parolaOzetle } from './parola'
import type { Depo } from './store'

/**
 * Values are the texts 'on' and 'off', not booleans. The keys also become depo.ayarTanimlari,
 * numbered by position, so a key inserted in the middle shifts the ids of those after it.
 */
const AYARLAR = {
  hekim_bitim_beyani: 'on',
  lab_total_goster: 'on',
  hekim_olcu_onay: 'on',
  tahsilat_kilit: 'on',
  randevu_sms_gonder: 'on',
  brifing_gitsin: 'on',
}
/** What most branches share. */
const ORTAK = {
  tip: '1',
  ayarlar: AYARLAR,
  il: 'İstanbul',
  subeKategori: 'istanbul',
  mudurTelefon: '',
  indirimOrani: 10,
  primAltLimit: 250_000,
} as const
/**
 * ORTAK is spread first, so what an entry writes after it wins. Entries without their own ayarlar
 * all point at the one AYARLAR object. Cloning the whole array in a single call would keep that
 * sharing inside the copy, which is why cekirdekDemo clones branch by branch.
 */
const SUBELER: SubeKaydi[] = [
  {
    ...ORTAK,
    id: 1,
    ad: 'Velmer Kadıköy',
    rumuz: 'KDK',
    ucretBelirler: true,
    adres: 'Söğütlüçeşme Cad. No: 12, Kadıköy / İstanbul',
    telefon: '02165550101',
    mudurTelefon: '05335550107',
  },
  {
    ...ORTAK,
    id: 2,
    ad: 'Velmer Şişli',
    rumuz: 'ŞŞL',
    ayarlar: { ...AYARLAR, hekim_bitim_beyani: 'off', lab_total_goster: 'off' },
    adres: 'Halaskargazi Cad. No: 88, Şişli / İstanbul',
    telefon: '02125550102',
  },
  {
    ...ORTAK,
    id: 3,
    ad: 'Velmer Ortodonti',
    rumuz: 'ORTO',
    ortoSube: true,
    ayarlar: { ...AYARLAR, hekim_bitim_beyani: 'off' },
    adres: 'Bağdat Cad. No: 301, Kadıköy / İstanbul',
    telefon: '02165550103',
    indirimOrani: 5,
    primAltLimit: null,
  },
  {
    ...ORTAK,
    id: 4,
    ad: 'Dent Çınar (Ortak)',
    rumuz: 'ÇNR',
    tip: '2',
    ucretBelirler: true,
    ayarlar: {},
    adres: 'Atatürk Bulvarı No: 45, İzmit / Kocaeli',
    telefon: '02625550104',
    il: 'Kocaeli',
    subeKategori: 'franchise',
    indirimOrani: null,
    primAltLimit: null,
  },
  // The one branch whose money screens are closed to its front office.
  {
    ...ORTAK,
    id: 380185,
    ad: 'Velmer Ataşehir',
    rumuz: 'ATŞ',
    ayarlar: { ...AYARLAR, tahsilat_kilit: 'off' },
    adres: 'Ataşehir Bulvarı No: 7, Ataşehir / İstanbul',
    telefon: '02165550105',
    subeKategori: 'dijital',
  },
  {
    ...ORTAK,
    id: 5,
    ad: 'Velmer Bursa',
    rumuz: 'BRS',
    adres: 'Fevzi Çakmak Cad. No: 61, Osmangazi / Bursa',
    telefon: '02245550106',
    // Nobody has entered it yet.
    il: '',
    subeKategori: 'bolge',
  },
  // Its category was deleted while the branch still held it.
  {
    ...ORTAK,
    id: 6,
    ad: 'Velmer Ankara',
    rumuz: 'ANK',
    adres: 'Tunalı Hilmi Cad. No: 94, Çankaya / Ankara',
    telefon: '03125550107',
    il: 'Ankara',
    subeKategori: 'icanadolu',
  },
  {
    ...ORTAK,
    id: 7,
    ad: 'Velmer İzmir',
    rumuz: 'İZM',
    adres: 'Kıbrıs Şehitleri Cad. No: 33, Konak / İzmir',
    telefon: '02325550108',
    il: 'İzmir',
    subeKategori: '',
    indirimOrani: null,
  },
]

/**
 * The rest parameter collects the branch ids: 'Cerrahi', 1, 2 gives subeIdler [1, 2], and a call
 * without ids gives an empty list. ortoHekim depends on the exact text 'Ortodonti'; another
 * spelling leaves it false.
 */
const doktor = (id: number, ad: string, soyad: string, uzmanlik: string, ...subeIdler: number[]): DoktorKaydi => ({
  id,
  ad,
  soyad,
  adSoyad: `${ad} ${soyad}`,
  uzmanlik,
  subeIdler,
  ortoHekim: uzmanlik === 'Ortodonti',
  aktif: true,
})
/**
 * The user accounts below refer to some of these ids (11, 13 and 51 as doktorId, 11 to 13 in
 * hekimIdler), so an id changed here has to change there too.
 */
const DOKTORLAR: DoktorKaydi[] = [
  doktor(11, 'İpek', 'Işık', 'Protez', 1),
  doktor(12, 'Çağrı', 'Öztürk', 'Cerrahi', 1, 2),
  doktor(13, 'Şule', 'Yıldırım', 'Endodonti', 1),
  doktor(21, 'Ilgın', 'Güneş', 'Protez', 2),
  doktor(22, 'Oğuz', 'Şimşek', 'Cerrahi', 2),
  doktor(31, 'Gökçe', 'Ünal', 'Ortodonti', 3),
  doktor(32, 'İlker', 'Doğan', 'Ortodonti', 3, 1),
  doktor(41, 'Müge', 'Çınar', 'Genel', 4),
  doktor(51, 'Ümit', 'Sağlam', 'Genel', 380185),
  doktor(61, 'Ferhat', 'Uludağ', 'Genel', 5),
  doktor(62, 'Nilay', 'Ekşi', 'Cerrahi', 5),
  doktor(71, 'Sinan', 'Başkent', 'Protez', 6),
  doktor(81, 'Ezgi', 'Körfez', 'Genel', 7),
]

// Hashing is slow on purpose; a process that makes many stores (the tests) does it once per user.
const ozetler = new Map<string, string>()
/**
 * The cache key joins user name, password and secret with line breaks, so a change in one of them
 * leads to a new digest instead of a stale one.
 */
function demoOzeti(kullaniciAdi: string, parola: string, gizli?: string) {
  const anahtar = [kullaniciAdi, parola, gizli].join('\n')
  let ozet = ozetler.get(anahtar)
  if (!ozet) {
    // The salt is an HMAC of the user name under the secret: the same at each start, yet different
    // for two users with the same password. The 32 hex digits kept are 16 bytes. Without gizli no
    // salt is derived here.
    const tuz = gizli && createHmac('sha256', gizli).update(`tuz/${kullaniciAdi}`).digest('hex').slice(0, 32)
    ozetler.set(anahtar, (ozet = parolaOzetle(parola, tuz)))
  }
  return ozet
}

/**
 * The branches, their doctors and one user per role, who signs in with the role's name. A session holds as long as the
 * password is kept in the same form: with the same `gizli`, which the salts come from, it outlives a restart.
 */
export function cekirdekDemo(depo: Depo, demoParola: string, gizli?: string) {
  // Each store changes its own, and each branch its own settings.
  depo.subeler = SUBELER.map((s) => structuredClone(s))
  // Branches refer to a category by kod, not by id. İzmir has an empty one, so a lookup by kod can
  // find nothing even for a branch whose category was never deleted.
  depo.subeKategoriler = [
    { id: 1, kod: 'istanbul', ad: 'İstanbul', sira: 1 },
    { id: 2, kod: 'bolge', ad: 'Bölge', sira: 2 },
    { id: 3, kod: 'dijital', ad: 'Dijital', sira: 3 },
    { id: 4, kod: 'franchise', ad: 'Franchise', sira: 4 },
  ]
  // Ids start at 1 and follow the key order: hekim_bitim_beyani is 1, brifing_gitsin is 6.
  depo.ayarTanimlari = Object.keys(AYARLAR).map((ad, i) => ({ id: i + 1, ad }))
  // The two doctors pushed at the end go into this copy, so DOKTORLAR keeps its thirteen entries
  // for the next store.
  depo.doktorlar = structuredClone(DOKTORLAR)
  depo.labSubeler = [
    { id: 1, ad: 'Velmer Lab Merkez', adres: 'Bağdat Cad. 214, Kadıköy', telefon: '0216 555 40 10' },
    { id: 2, ad: 'Velmer Lab Anadolu', adres: '', telefon: '' },
  ]

  // Needs depo.subeler to be set. kisi spreads this list for each user, so changing one user's
  // default branches leaves the others alone.
  const tumSubeler = depo.subeler.map((s) => s.id)
  // The assertion only quiets the type checker: if depo.roller lacks the name, reading id throws
  // and the filling stops there.
  const rolId = (ad: RolAdi) => depo.roller.find((r) => r.ad === ad)!.id
  // Adds one user made of defaults, which ek overrides because it is spread last. Without
  // ek.rolIdler the user name decides the role: 'yonetim_sube' looks up ROLE_YONETIM_SUBE. A user
  // whose name is not a role has to bring rolIdler along.
  const kisi = (kullaniciAdi: string, name: string, lastName: string, ek: Partial<KullaniciKaydi> = {}) => {
    // toUpperCase ignores the locale, so 'dijital_user' gives DIJITAL_USER with a plain I. Turkish
    // casing would give a dotted İ and match no role.
    const rolIdler = ek.rolIdler ?? [rolId(`ROLE_${kullaniciAdi.toUpperCase()}` as RolAdi)]
    // Counted before the push: in an empty list the first user gets id 100 and a phone ending in
    // 00, the second 101 and 01. A kisi call inserted in the middle therefore shifts the ids of
    // the users after it.
    const sira = depo.kullanicilar.length
    depo.kullanicilar.push({
      id: 100 + sira,
      kullaniciAdi,
      parolaOzeti: demoOzeti(kullaniciAdi, demoParola, gizli),
      name,
      lastName,
      phone: `0533 555 01 ${String(sira).padStart(2, '0')}`,
      address: '',
      rolIdler,
      aktifRolId: rolIdler[0],
      subeIdler: [...tumSubeler],
      doktorId: null,
      hekimIdler: [],
      aktifHekimId: null,
      labSubeIdler: [],
      aktifSubeId: null,
      bolge: '',
      isDijital: kullaniciAdi.startsWith('dijital_'),
      blocked: false,
      blockMessage: '',
      silindi: false,
      ...ek,
    })
  }
  // The empty list replaces the default. Leaving subeIdler out would give this user all eight
  // branches, as it does for 'yonetim'.
  kisi('admin', 'Ayşe', 'Kılıç', { subeIdler: [] })
  kisi('ceo', 'Kemal', 'Velioğlu', { subeIdler: [] })
  kisi('yonetim', 'Nazlı', 'Erdem')
  kisi('yonetim_sube', 'Tuğba', 'Aksoy', { subeIdler: [1, 2] })
  kisi('denetim', 'Işıl', 'Koç')
  kisi('denetim_sube', 'Barış', 'Çetin', { subeIdler: [1, 2] })
  kisi('mudur', 'Gülşen', 'Aydın')
  kisi('sekreter', 'İrem', 'Yılmaz', { subeIdler: [1] })
  kisi('basic', 'Çiğdem', 'Kaya', { subeIdler: [1] })
  // Setting doktorId here keeps the loop over depo.doktorlar further down from making a second
  // account for doctor 11.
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
  // slice(5) cuts off 'ROLE_', so ROLE_LABTASARIM becomes the user labtasarim, and kisi builds the
  // same role name from it again.
  for (const rol of depo.roller.filter((r) => r.ad.startsWith('ROLE_LAB')))
    kisi(rol.ad.slice(5).toLowerCase(), rol.etiket.replace('Lab ', ''), 'Teknisyen', {
      subeIdler: [],
      labSubeIdler: rol.ad === 'ROLE_LABMANAGER' ? [1, 2] : [1],
    })
  // kisi makes the first listed role the active one, so this user starts as ROLE_MUDUR.
  kisi('cok_rol', 'Deniz', 'Uzun', {
    rolIdler: [rolId('ROLE_MUDUR'), rolId('ROLE_SEKRETER'), rolId('ROLE_HTB_MANAGER')],
    subeIdler: [1, 2, 380185],
  })
  // Two of the laboratory's designers share a first name.
  ;['Elif Arslan', 'Elif Korkmaz', 'Burak Şen', 'Çağla Işık', 'İlker Tunç', 'Ömer Yıldız'].forEach((adSoyad, i) => {
    const [ad, soyad] = adSoyad.split(' ')
    // Numbers start at 2 because the loop over the laboratory roles has already made labtasarim.
    // Index 5, the last name, is the one who works in laboratory 2.
    kisi(`labtasarim_${i + 2}`, ad, soyad, {
      rolIdler: [rolId('ROLE_LABTASARIM')],
      subeIdler: [],
      labSubeIdler: i === 5 ? [2] : [1],
    })
  })
  ;[
    'Aslı Güneş',
    'Berk Aydın',
    'İrem Çınar',
    'Deniz Işık',
    'Gizem Önal',
    'Kaan Şahin',
    'Naz Ergin',
    'Tolga Ünlü',
  ].forEach((adSoyad, i) => {
    const [ad, soyad] = adSoyad.split(' ')
    // Gives dijital_user_2 to dijital_user_9. The role is passed because kisi would otherwise look
    // for ROLE_DIJITAL_USER_2. Branches stay at the default, all of them.
    kisi(`dijital_user_${i + 2}`, ad, soyad, { rolIdler: [rolId('ROLE_DIJITAL_USER')] })
  })
  kisi('mudur_sube', 'Hakan', 'Işıldak', { rolIdler: [rolId('ROLE_MUDUR')], subeIdler: [1, 2] })
  // Passed explicitly since doktor_atasehir and names like doktor_12 are not roles. The account
  // for doctor 51 has to come before the loop, or that doctor would get doktor_51 as well.
  const hekimRolu = [rolId('ROLE_DOKTOR')]
  kisi('doktor_atasehir', 'Ümit', 'Sağlam', {
    rolIdler: hekimRolu,
    subeIdler: [380185],
    doktorId: 51,
    aktifHekimId: 51,
  })
  kisi('sekreter_ortak', 'Nehir', 'Tuna', { rolIdler: [rolId('ROLE_SEKRETER')], subeIdler: [4] })
  // A note to a doctor needs somebody who finds it.
  for (const { id, ad, soyad, subeIdler } of depo.doktorlar)
    if (!depo.kullanicilar.some((k) => k.doktorId === id))
      kisi(`doktor_${id}`, ad, soyad, { rolIdler: hekimRolu, subeIdler, doktorId: id, aktifHekimId: id })
  kisi('bloklu', 'Rüya', 'Kaplan', {
    rolIdler: [rolId('ROLE_YARDIMCI')],
    subeIdler: [1, 2],
    blocked: true,
    blockMessage: 'Hesabınız izin dönemi boyunca kapalıdır. Şube müdürünüze başvurun.',
  })
  kisi('subesiz', 'Tarık', 'Bozkurt', { rolIdler: [rolId('ROLE_SEKRETER')], subeIdler: [] })
  // A surgeon who only visits has no account, and one has left.
  depo.doktorlar.push(doktor(91, 'Suat', 'Ergün', 'Cerrahi'))
  // Both doctors are added after the loop that hands out accounts; before it, each would have
  // received one. aktif stands after the spread because doktor sets it to true.
  depo.doktorlar.push({ ...doktor(92, 'Leman', 'Ilgaz', 'Genel'), aktif: false })
}
