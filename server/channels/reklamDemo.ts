/*
 * Fills the store with two sides of the same advertising: our sets and ads in depo, and the
 * platform's records in depo.meta. For each tied set in SETLER the ads and their daily figures
 * come first, then the targeting, and setiYenile finally copies the platform's values into ours.
 * Our figures are derived from the platform's after the loop. Last come an ad and a day's figures
 * that exist on the platform alone, which leaves something for an import and a sync to find. The
 * users must be in the store beforehand.
 */
import { refMetni } from '../../src/channels/reklam/ref'
import type { ReklamHedefleme } from '../../src/channels/reklam/types'
import { bugun, gunEkle } from '../../src/shared/tarih'
import { rastgele } from '../rastgele'
import type { Depo } from '../store'
import { setiYenile } from './reklam'
import { REKLAM_GORSELI } from './reklamGorseli'
import type { MetaSetKaydi, ReklamSetiKaydi } from './tablolar'

const GUN_SAYISI = 60
/** The account whose rights ran out; until then it brought figures. */
const KAPANALI = 12

const yer = (key: string, name: string, region: string) => ({ key, name, region })
/**
 * Sets take these in turn by i % 4, so the fifth has the same targeting as the first; what a
 * pattern leaves out comes from the defaults in reklamDemo.
 */
const HEDEFLER: Partial<ReklamHedefleme>[] = [
  { cities: [{ ...yer('7101', 'Kadıköy', 'İstanbul'), radius: 15 }], neighborhoods: [yer('9201', 'Moda', 'İstanbul')] },
  { cities: [{ ...yer('7102', 'Şişli', 'İstanbul'), radius: 10 }], korunanGeo: ['Türkiye (ikamet edenler)'] },
  { locations: [{ idx: 0, latitude: 40.9632, longitude: 29.0635, radius: 8 }], cinsiyet: 'Kadın' },
  { regions: [{ key: '3401', name: 'İstanbul' }], ageMin: 30 },
]

/** [ad's name, its short code, results a day, lira a day]; a passive ad ends with the day on which it was paused. */
type ReklamTaslagi = [ad: string, kisaKod: string, sonuc: number, harcama: number, kapandi?: number]
/**
 * hesap and sorumlu are positions in the lists of accounts and agents that reklamDemo builds, not
 * ids, whereas subeId is stored as it stands. metasiz marks a set that the platform knows nothing
 * of.
 */
interface SetTaslagi {
  ad: string
  kampanya: string
  hesap: number
  subeId: number | null
  sorumlu: number | null
  butce: number
  durum?: 1
  metasiz?: true
  reklamlar: ReklamTaslagi[]
}
const SETLER: SetTaslagi[] = [
  {
    ad: 'İmplant Kadıköy',
    kampanya: 'İmplant 2026',
    hesap: 0,
    subeId: 1,
    sorumlu: 0,
    butce: 900,
    reklamlar: [
      ['İmplant Kampanya', 'IMP', 3.2, 430],
      ['İmplant Tek Seansta', 'V101', 1.4, 260],
      ['İmplant Hasta Hikâyesi', 'V102', 0, 140],
      ['İmplant Yaz Görseli', 'V103', 0.8, 170, 35],
    ],
  },
  {
    ad: 'Gülüş Tasarımı Şişli',
    kampanya: 'Gülüş Tasarımı',
    hesap: 0,
    subeId: 2,
    sorumlu: 1,
    butce: 750,
    reklamlar: [
      ['Zirkonyum Gülüş', 'ZIR', 2.1, 390],
      ['Lamine Öncesi Sonrası', 'V104', 1.1, 310],
      ['Gülüşünü Seç (video)', 'V105', 2.6, 280],
      ['Gülüş Tasarımı Story', '', 0.3, 90],
    ],
  },
  {
    ad: 'Şeffaf Plak Ortodonti',
    kampanya: 'Ortodonti',
    hesap: 1,
    subeId: 3,
    sorumlu: 2,
    butce: 600,
    reklamlar: [
      ['Şeffaf Plak', 'PLK', 1.9, 300],
      ['Telsiz Ortodonti', 'V106', 0.9, 250],
      ['Ortodonti Taksit', 'V107', 0, 75],
    ],
  },
  {
    ad: 'Yurt Dışı Hasta',
    kampanya: 'Yurt Dışı',
    hesap: 0,
    subeId: null,
    sorumlu: null,
    butce: 1200,
    reklamlar: [
      ['Yurt Dışı Hasta', 'YD', 1.3, 620],
      ['Gurbetçi Yaz Dönemi', 'V108', 0.7, 340],
      ['Havalimanı Karşılama', 'V109', 0, 230],
    ],
  },
  {
    ad: 'Ücretsiz Muayene Ataşehir',
    kampanya: 'Muayene',
    hesap: 1,
    subeId: 380185,
    sorumlu: null,
    butce: 450,
    reklamlar: [
      ['Ücretsiz Muayene', '', 2.8, 220],
      ['Hafta Sonu Açığız', 'V110', 1.6, 180],
      ['Çocuk Diş Taraması', 'V111', 1.2, 95],
      ['Muayene Karusel', '', 0.2, 60],
    ],
  },
  {
    ad: 'Diş Beyazlatma Yaz',
    kampanya: 'Beyazlatma',
    hesap: 0,
    subeId: 1,
    sorumlu: 1,
    butce: 300,
    durum: 1,
    reklamlar: [
      ['Beyazlatma %20', 'V112', 1.5, 160, 9],
      ['Düğün Öncesi Beyazlatma', 'V113', 0.6, 130, 9],
      ['Beyazlatma Reels', 'V114', 0.4, 110, 20],
    ],
  },
  {
    ad: 'İmplant Anadolu (eski ajans)',
    kampanya: 'İmplant Anadolu',
    hesap: 2,
    subeId: 4,
    sorumlu: null,
    butce: 350,
    reklamlar: [
      ['İmplant İzmit', 'V115', 0.9, 190],
      ['Protez İzmit', 'V116', 0.5, 120],
    ],
  },
  {
    ad: 'El İlanı QR',
    kampanya: '',
    hesap: 0,
    subeId: 2,
    sorumlu: 3,
    butce: 0,
    metasiz: true,
    reklamlar: [
      ['QR Broşür Şişli', 'V117', 0, 0],
      ['QR Vitrin', 'V118', 0, 0],
    ],
  },
]

/** The advertising of the last two months, ours and the platform's; candidates are told apart by these ads. */
export function reklamDemo(depo: Depo) {
  const r = rastgele(910)
  const { meta } = depo
  // SETLER counts up to position 3 here, so at least four such users have to exist, or reading the
  // id throws.
  const temsilciler = depo.kullanicilar.filter((k) => k.kullaniciAdi.startsWith('dijital_user'))
  // Numbers and keys are built to get past hesapHatasi: 15 digits lie within its 6 to 20, and the
  // key begins with EAA.
  depo.metaHesaplar = ['Ana Hesap', 'İstanbul Anadolu Hesabı', 'Eski Ajans Hesabı'].map((label, i) => ({
    id: 961 + i,
    label,
    adAccountId: `48021573960${1427 + i * 1313}`,
    accessToken: `EAADemo${String(7 ** (12 + i))}${['kQ7x', 'Zp3w', 'M9tL'][i]}`,
    durum: 0,
    updateDate: `${gunEkle(bugun(), -20 * (i + 1))} 10:${15 + i}:00`,
  }))
  meta.kapaliHesaplar = [depo.metaHesaplar[2].adAccountId]

  // Raised before use, so the ads are 901 to 925 across the sets; the remainders below pick ads by
  // this number.
  let reklamId = 900
  for (const [i, taslak] of SETLER.entries()) {
    const hesap = depo.metaHesaplar[taslak.hesap]
    const metaAdSetId = taslak.metasiz ? null : `1202140${55001 + i * 37}`
    // The first set starts 60 days ago and each later one six days earlier, so no figure is older
    // than its set.
    const baslangicTarih = gunEkle(bugun(), -GUN_SAYISI - i * 6)
    const set: ReklamSetiKaydi = {
      id: 951 + i,
      ad: taslak.ad,
      durum: taslak.durum ?? 0,
      metaAdSetId,
      metaAccountId: taslak.metasiz ? null : hesap.id,
      metaCampaignName: taslak.kampanya || null,
      gunlukButce: taslak.butce || null,
      baslangicTarih,
      hedefLokasyon: null,
      yasMin: null,
      yasMax: null,
      cinsiyet: null,
      subeId: taslak.subeId,
      sorumluId: taslak.sorumlu === null ? null : temsilciler[taslak.sorumlu].id,
    }
    depo.reklamSetleri.push(set)
    for (const [ad, kisaKod, sonuc, harcama, kapandi] of taslak.reklamlar) {
      reklamId++
      const metaAdId = metaAdSetId && `1202141${80001 + reklamId * 13}`
      const durum = kapandi ? 1 : 0
      // Ads 906, 912, 918 and 924 have no heading. The platform holds '' for the first three, and
      // setiYenile copies that over our null.
      const icerikBasligi = reklamId % 6 ? `${ad} için WhatsApp'tan yazın` : null
      const goruntuUrl = metaAdId && reklamId % 5 ? `${REKLAM_GORSELI}?id=${metaAdId}` : null
      depo.reklamlar.push({
        id: reklamId,
        setId: set.id,
        ad,
        kisaKod,
        durum,
        metaAdId,
        icerikBasligi,
        goruntuUrl,
      })
      if (!metaAdId || !metaAdSetId) continue
      // One ad was built with the code of another, which is closed by now.
      const metadakiKod = kisaKod === 'V104' ? 'V103' : kisaKod
      // An empty short code adds nothing to the message, so such an ad has no ref to read back.
      // Ads 903, 910 and 917 carry a 'greeting', being divisible by 7.
      meta.reklamlar.push({
        metaAdId,
        metaAdSetId,
        ad,
        durum,
        icerikBasligi: icerikBasligi ?? '',
        goruntuUrl,
        alan: reklamId % 7 ? 'autofill' : 'greeting',
        mesaj: `Merhaba, bilgi almak istiyorum.${metadakiKod && ` ${refMetni(metadakiKod)}`}`,
        kilitSebebi: kisaKod === 'V114' ? 'Reklam, hazır bir gönderiden oluşturulmuş' : '',
      })
      // Figures stop at the ad's pause or the account's closing, whichever came first, counted in
      // days back from today. V103, paused at 35, gets days 59 to 35, which is 25 rows; the closed
      // account's ads get 48.
      const son = Math.max(kapandi ?? 0, taslak.hesap === 2 ? KAPANALI : 0)
      for (let g = GUN_SAYISI - 1; g >= son; g--) {
        const pay = 0.6 + r.sonraki() * 0.8
        const harcananTutar = Math.round(harcama * pay * 100) / 100
        const gosterim = Math.round(harcananTutar * (7 + r.sonraki() * 6))
        const erisim = Math.round(gosterim / (1.05 + r.sonraki() * (sonuc < 1 ? 0.7 : 0.25)))
        // With both draws at 0.5, 3.2 results a day give floor(3.2 * 1 + 0.5) = 3, while an ad at
        // 0 gets none. siklik is null without any reach, as there is nothing to divide by.
        meta.metrikler.push({
          metaAdId,
          tarih: gunEkle(bugun(), -g),
          gosterim,
          erisim,
          sonuclar: Math.floor(sonuc * (0.4 + r.sonraki() * 1.2) + r.sonraki() * Math.min(sonuc, 1)),
          harcananTutar,
          siklik: erisim ? Math.round((gosterim / erisim) * 100) / 100 : null,
        })
      }
    }
    if (!metaAdSetId) continue
    // The clone keeps sets with the same pattern from sharing nested lists, so changing one
    // targeting leaves the other alone.
    const hedefleme: ReklamHedefleme = {
      ageMin: 25,
      ageMax: 60,
      cinsiyet: 'Hepsi',
      locations: [],
      cities: [],
      regions: [],
      neighborhoods: [],
      korunanGeo: [],
      ...structuredClone(HEDEFLER[i % HEDEFLER.length]),
    }
    const { ad, durum } = set
    const metaSet: MetaSetKaydi = {
      metaAdSetId,
      adAccountId: hesap.adAccountId,
      ad,
      kampanya: taslak.kampanya,
      durum,
      gunlukButce: taslak.butce,
      baslangicTarih,
      hedefleme,
    }
    meta.setler.push(metaSet)
    // Has to follow the pushes to meta.reklamlar, which it goes through. Our ads are matched by
    // metaAdId, so none is added here; the first set's hedefLokasyon becomes 'Kadıköy, Moda'.
    setiYenile(depo, set, metaSet)
  }

  // Our figures were last fetched this morning: today's are half a day's.
  const kimin = new Map(depo.reklamlar.map((x) => [x.metaAdId, x.id]))
  // Must run before the new ad's figures are pushed: until then each metaAdId belongs to an ad of
  // ours, which the ! relies on. The rows are new objects, so ours can change without the
  // platform's.
  depo.reklamMetrikleri = meta.metrikler.map(({ metaAdId, ...m }) => {
    const satir = { reklamId: kimin.get(metaAdId)!, ...m }
    if (m.tarih < bugun()) return satir
    const yarisi = (n: number) => Math.floor(n / 2)
    return {
      ...satir,
      gosterim: yarisi(m.gosterim),
      erisim: yarisi(m.erisim),
      sonuclar: yarisi(m.sonuclar),
      harcananTutar: yarisi(m.harcananTutar),
    }
  })

  // Since the last import an ad was added on the platform.
  const yeni = `1202149${90017}`
  // V119 is the first code above the seeded V118. The next setiYenile of the first set creates our
  // record of this ad, with that code if it is still free.
  meta.reklamlar.push({
    metaAdId: yeni,
    metaAdSetId: meta.setler[0].metaAdSetId,
    ad: 'İmplant Yılbaşı',
    durum: 0,
    icerikBasligi: 'Yeni yıla yeni gülüş',
    goruntuUrl: `${REKLAM_GORSELI}?id=${yeni}`,
    alan: 'autofill',
    mesaj: `Merhaba, kampanya için yazıyorum. ${refMetni('V119')}`,
    kilitSebebi: '',
  })
  // Until that ad is imported, metrikleriAl counts this row as eslestirilmedi instead of storing
  // it.
  meta.metrikler.push({
    metaAdId: yeni,
    tarih: bugun(),
    gosterim: 1840,
    erisim: 1610,
    sonuclar: 2,
    harcananTutar: 212.4,
    siklik: 1.14,
  })
}
