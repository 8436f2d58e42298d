/*
 * Fills the store with demo stock data: the catalogue of consumables, then for each branch its
 * consumable requests, implant requests and side parts on the shelf. The three constant tables
 * feed both the catalogue and the requests, which copy names and prices from them instead of
 * pointing at catalogue ids. Ids come from the store and varying values from the passed random
 * source, so the order of the calls decides what each record gets. The branches must already be in
 * the store, since the main loop runs over them.
 */
import type { ImplantTalepDurum, MalzemeTalepDurum } from '../../src/clinic/malzeme/types'
import { bugun, gunEkle, simdiMetni } from '../../src/shared/tarih'
import type { Rastgele } from '../rastgele'
import type { Depo } from '../store'

/**
 * The last entry has no brands and no price. It must stay last, because the requests below leave
 * out exactly that position and draw a brand from the list of whichever kind they pick.
 */
const CINSLER: [cins: string, markalar: string[], fiyat: number][] = [
  ['Eldiven (S)', ['Kardelen', 'Pamuk'], 145],
  ['Eldiven (M)', ['Kardelen', 'Pamuk'], 145],
  ['Cerrahi Maske', ['Pamuk'], 60],
  ['İğne Ucu', ['Sivri', 'Kardelen'], 95],
  ['Anestezik Ampul', ['Durgun', 'Uysal'], 780],
  ['Kompozit A2', ['Mercan', 'Sedef'], 1250],
  ['Kompozit A3', ['Mercan', 'Sedef'], 1250],
  ['Bonding', ['Mercan'], 1980],
  ['Ölçü Maddesi', ['Kalıp', 'Sedef'], 890],
  ['İplik (Sütur)', ['Sivri'], 320],
  ['Tükürük Emici', ['Kardelen'], 40],
  ['Işık Koruyucu Gözlük', [], 0],
]
/**
 * The implant must stay first: the shelf stock skips position 0, and the price rule compares with
 * this exact spelling.
 */
const TIPLER = ['İmplant', 'İyileşme Başlığı', 'Ölçü Parçası', 'Abutment', 'Analog', 'Multi Unit Kapak']
const MARKALAR: [string, number][] = [
  ['Ardıç', 4200],
  ['Meridyen', 5600],
  ['Poyraz', 3100],
]
const DETAYLAR = ['Ø4.1 / 10 mm konik', 'Ø3.5 / 11.5 mm', '5 adet 2 mm, 5 adet 4 mm', 'Geniş platform']

/** The depot's catalogue, requests of the last weeks in every state, and the branches' side parts. */
export function malzemeDemo(depo: Depo, r: Rastgele) {
  for (const [ad, markalar] of CINSLER) {
    const cinsId = depo.yeniId()
    depo.malzemeCinsler.push({ id: cinsId, ad })
    for (const marka of markalar) depo.malzemeMarkalar.push({ id: depo.yeniId(), ad: marka, cinsId })
  }
  depo.yanParcaTipler = TIPLER.map((ad) => ({ id: depo.yeniId(), ad }))
  depo.yanParcaMarkalar = MARKALAR.map(([ad]) => ({ id: depo.yeniId(), ad }))

  /** The steps of a request, days ago; today's was made before now. */
  const an = (gunOnce: number, saat: string) => {
    // The two moments are compared as text, which works only while both are written date first
    // with padded parts. A time later today is replaced by the present moment.
    const zaman = `${gunEkle(bugun(), -gunOnce)} ${saat}`
    return zaman < simdiMetni() ? zaman : simdiMetni()
  }
  // Hours and minutes are drawn from 10 upwards, so they need no padding. Supply comes two days
  // after the request and receipt four, never later than today: a request of 6 days ago is
  // supplied 4 days ago and received 2 days ago.
  const ortak = (gunOnce: number, gonderildi: boolean, alindi: boolean) => ({
    id: depo.yeniId(),
    talepTarihi: an(gunOnce, `${r.arasi(10, 17)}:${r.arasi(10, 59)}:00`),
    tedarikTarihi: gonderildi ? an(Math.max(0, gunOnce - 2), '15:30:00') : null,
    onayTarihi: alindi ? an(Math.max(0, gunOnce - 4), '11:15:00') : null,
  })

  for (const { id: subeId } of depo.subeler) {
    // The position sets the age at two days a step, so the open states stand mostly at the front
    // and the finished ones at the back.
    const sarf: MalzemeTalepDurum[] = ['A', 'A', 'F', 'B', 'A', 'B', 'C', 'F', 'C', 'B', 'C', 'C', 'C', 'C', 'C', 'C']
    sarf.forEach((durum, i) => {
      // Steps of 5 through 11 kinds meet each kind once before repeating. In branch 1, request 0
      // takes position 1 and request 1 takes position 6.
      const [cinsAd, markalar, fiyat] = CINSLER[(i * 5 + subeId) % (CINSLER.length - 1)]
      const adet = r.arasi(1, 20)
      const fiyatli = durum !== 'A'
      const gonderildi = durum === 'B' || durum === 'C'
      depo.malzemeTalepleri.push({
        ...ortak(i * 2, gonderildi, durum === 'C'),
        subeId,
        durum,
        cinsAd,
        markaAd: r.sec(markalar),
        adet,
        depoFiyat: fiyatli ? fiyat : null,
        toplamFiyat: fiyatli ? fiyat * adet : null,
        talepAciklama: i % 4 === 0 ? 'Hafta sonuna kadar yetmeyecek' : '',
        tedarikAciklama: durum === 'F' ? 'Firmadan fiyat bekleniyor' : '',
        kargoNo: gonderildi ? `KRG${r.arasi(100000, 999999)}` : '',
      })
    })
    const implant: ImplantTalepDurum[] = ['A', 'T', 'A', 'B', 'T', 'O', 'B', 'O', 'O', 'O']
    implant.forEach((durum, i) => {
      const [markaAd, fiyat] = r.sec(MARKALAR)
      const tipAd = TIPLER[i % TIPLER.length]
      // Anything but the implant itself costs an eighth of the brand's price, rounded: 3100 gives
      // 388. An unpriced request keeps null here and in its debt.
      const birimFiyat = durum === 'A' ? null : tipAd === 'İmplant' ? fiyat : Math.round(fiyat / 8)
      const adet = r.arasi(1, 10)
      const gonderildi = durum === 'T' || durum === 'O'
      depo.implantTalepleri.push({
        ...ortak(i * 3, gonderildi, durum === 'O'),
        subeId,
        durum,
        tipAd,
        markaAd,
        adet,
        birimFiyat,
        klinikBorc: birimFiyat && birimFiyat * adet,
        pesinOdeme: i % 5 === 4,
        talepAciklama: r.sec(DETAYLAR),
        tedarikAciklama: gonderildi ? `Kargo ${r.arasi(10000, 99999)}, ${adet} adet` : '',
      })
    })
    // Rows 12 and 25 get no type name, so screens also meet stock without one.
    for (let i = 0; i < 26; i++)
      depo.yanParcaStok.push({
        id: depo.yeniId(),
        subeId,
        createDate: an(r.arasi(1, 200), '10:00:00'),
        tipAd: i % 13 === 12 ? '' : TIPLER[1 + (i % (TIPLER.length - 1))],
        baglantiAd: r.sec(['Konik', 'İç Altıgen', 'Dış Altıgen']),
        seviyeAd: r.sec(['Kemik', 'Diş Eti', '']),
        markaAd: r.sec(MARKALAR)[0],
        adet: r.arasi(1, 30),
        aciklama: i % 7 === 0 ? 'Alt çekmecede' : '',
      })
  }
}
