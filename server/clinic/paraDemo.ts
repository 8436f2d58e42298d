/*
 * Builds the demo spending of the clinic in two stages. First the doctors get agreements and, with
 * the staff of a single branch, become payees; then each branch gets about eleven weeks of
 * expenses, wages in advance and refunds. The second stage looks payees up among the expense
 * types, so it depends on the first having run.
 */
import { kurusa } from '../../src/shared/bicim'
import { bugun, gunEkle } from '../../src/shared/tarih'
import type { Rastgele } from '../rastgele'
import type { Depo } from '../store'
import { hekimAnlasmasi, iadeYuzdesi, odenecekKisi, odenirMi, yeniAnlasma } from './gider'

const NOTLAR: Record<string, string> = {
  'Elektrik / Su / Doğalgaz': 'Fatura ödemesi',
  Temizlik: 'Temizlik malzemesi',
  Mutfak: 'Su, çay ve kahve',
  Kırtasiye: 'Yazıcı kâğıdı ve toner',
  Kargo: 'Laboratuvar kargosu',
  'Sarf Malzeme': 'Eldiven ve maske',
  'Bakım Onarım': 'Ünit bakımı',
}

/**
 * The agreements are stored before the loop below, which reads each one back and relies on finding
 * it. Shares of turnover run 25, none, 35, 25, 30 for the first five doctors.
 */
function personel(depo: Depo) {
  depo.hekimAnlasmalari = depo.doktorlar.map((d, i) =>
    yeniAnlasma(d.id, {
      // One has none, and bears the usual share of a refund.
      ciroYuzde: i === 1 ? null : 25 + (i % 3) * 5,
      ortodontiYuzde: d.ortoHekim ? 30 : null,
      implantBirimFiyat: 1500,
      hedefAnlasma: 400_000,
      ...(i % 2 ? {} : { hedefAltYuzde: 80, hedefUstYuzde: 120, indirimOrani: 10, hesapAd: d.adSoyad }),
      hesapNo: i % 2 ? '' : `TR33 0006 1005 1978 6457 84${String(d.id).padStart(4, '0')}`,
    }),
  )
  for (const [i, d] of depo.doktorlar.entries()) {
    const tur = odenecekKisi(depo, d.adSoyad, d.subeIdler, { doktorId: d.id, hakedisYontemi: i % 3 ? 1 : 2 })
    const { hesapNo, hesapAd } = hekimAnlasmasi(depo, d.id)!
    // Account details are copied onto the payee, and resmi follows from whether there is an
    // account number.
    Object.assign(tur, { hesapNo, hesapAd, resmi: hesapNo ? '1' : '2' })
  }
  for (const k of depo.kullanicilar)
    if (k.subeIdler.length === 1 && k.doktorId === null) odenecekKisi(depo, `${k.name} ${k.lastName}`, k.subeIdler)
}

/** Small branches spend little; the orthodontic one, as much as the largest, lives beyond its means. */
const giderOlcegi = (subeId: number) => (subeId <= 3 ? 1 : 0.2)

function giderler(depo: Depo, r: Rastgele, subeId: number) {
  // The keys of NOTLAR choose the everyday expense types as well as their notes, so a type without
  // a note is never drawn here.
  const genel = depo.giderTurler.filter((t) => t.ad in NOTLAR)
  const iade = depo.giderTurler.find((t) => t.ad.includes('İADE'))!
  const kira = depo.giderTurler.find((t) => t.ad === 'Kira')!
  // This list must not be empty: the remainder by its length picks the payee, and with no payee
  // reading the id would throw.
  const kisiler = depo.giderTurler.filter((t) => odenirMi(depo, t.id, subeId))
  // Amounts are given at full size and scaled on saving: a rent of 45,000 becomes 9,000 in a
  // branch numbered above 3. Without a payee for the refund, the percentage stays null too.
  const ekle = (gunOnce: number, turId: number, miktar: number, aciklama: string, iadeTurId: number | null = null) => {
    const tarih = gunEkle(bugun(), -gunOnce)
    depo.giderler.push({
      id: depo.yeniId(),
      subeId,
      tarih,
      miktar: kurusa(miktar * giderOlcegi(subeId)),
      aciklama,
      giderTurId: turId,
      odemeTurId: r.sec(depo.odemeTurler.slice(0, 3)).id,
      iadeTurId,
      iadeYuzde: iadeTurId && iadeYuzdesi(depo, iadeTurId, tarih),
    })
  }
  for (let gunOnce = 75; gunOnce >= 0; gunOnce--) {
    // Counting down to and including 0 gives one expense more than the number drawn, so no day is
    // left without any.
    for (let n = r.arasi(0, 2); n >= 0; n--) {
      const tur = r.sec(genel)
      ekle(gunOnce, tur.id, r.arasi(2, 60) * 25 + 0.5 * r.arasi(0, 1), NOTLAR[tur.ad])
    }
    if (gunEkle(bugun(), -gunOnce).endsWith('-05')) ekle(gunOnce, kira.id, 45_000, 'Aylık kira')
    // Each payee is paid in turn, and each has refunds to bear.
    const kisi = kisiler[gunOnce % kisiler.length]
    if (gunOnce % 4 === 0) ekle(gunOnce, kisi.id, r.arasi(2, 12) * 500, 'Avans')
    if (gunOnce % 9 === 0) ekle(gunOnce, iade.id, r.arasi(2, 16) * 500, 'Vazgeçilen tedavinin iadesi', kisi.id)
  }
}

/** What the branches have spent. */
export function paraDemo(depo: Depo, r: Rastgele) {
  personel(depo)
  for (const { id } of depo.subeler) giderler(depo, r, id)
}
