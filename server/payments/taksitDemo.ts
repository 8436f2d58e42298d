import { ilkAyar, onizle } from '../../src/payments/taksit/planSihirbazi'
import { ayBasi, ayEkle, bugun, gunEkle, gunMetni, type Gun } from '../../src/shared/tarih'
import type { Rastgele } from '../rastgele'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { hastaBorcu, odenenTutar } from './borc'
import type { PlanlananOdemeKaydi } from './tablolar'
import { ertele, hastaTaksitleri, planlanacakBorc, yeniTaksit } from './taksitKaydi'

/** One patient whose plan has a line of every kind, and one whose whole debt still has to be planned. */
const HER_DURUM = 1005
const PLANSIZ = 1004

const NEDENLER = ['Hasta sonra getirecek', 'Maaş gününü bekliyor', 'Kartının limiti yetmedi']

/** Plans as they were made at the approval, before anything was paid. */
export function taksitDemo(depo: Depo, r: Rastgele) {
  for (const hastaId of new Set(depo.tedaviler.map((t) => t.hastaId))) {
    if (hastaId === HER_DURUM || hastaId === PLANSIZ || r.olasi(0.25)) continue
    const onay = gunMetni(depo.tedaviler.find((t) => t.hastaId === hastaId)!.createDate)
    const borc = hastaBorcu(depo, hastaId).kalan
    const satirlar = onizle(borc, {
      ...ilkAyar(borc),
      sayi: r.arasi(2, 6),
      baslangicTarih: gunEkle(onay, r.arasi(0, 9)),
    })
    satirlar.forEach(({ tarih, miktar }, i) =>
      yeniTaksit(depo, { hastaId, tarih, miktar: Number(miktar), aciklama: `${i + 1}/${satirlar.length} taksit` }),
    )
  }
}

/** What became of the plans since: postponed lines, and plans that no longer fit the debt. */
export function taksitSonrasiDemo(depo: Depo, r: Rastgele) {
  const sekreterId = depo.kullanicilar.find((k) => k.kullaniciAdi === 'sekreter')!.id
  const borclular = [...new Set(depo.tedaviler.map((t) => t.hastaId))]
  for (const hastaId of borclular) {
    if (hastaId === HER_DURUM) herDurum(depo, sekreterId)
    for (const { id, gercekDurum, tarih } of hastaTaksitleri(depo, hastaId)) {
      const satir = bul(depo.planlananOdemeler, id)!
      if (hastaId === HER_DURUM || (gercekDurum !== 1 && gercekDurum !== 8)) continue
      if (tarih < bugun() && r.olasi(0.5))
        ertele(depo, satir, gunEkle(bugun(), r.arasi(3, 25)), r.sec(NEDENLER), sekreterId)
      else if (tarih > bugun() && r.olasi(0.08)) satir.miktar -= Math.min(2000, satir.miktar / 2)
    }
  }
}

function herDurum(depo: Depo, kullaniciId: number) {
  const odemeler = depo.odemeler.filter((o) => o.hastaId === HER_DURUM)
  const gun = (ayFarki: number, no: string): Gun => ayEkle(ayBasi(), ayFarki).slice(0, 8) + no
  const satir = (tarih: Gun, miktar: number, ek: Partial<PlanlananOdemeKaydi> = {}, odemeSirasi?: number) => {
    const yeni = yeniTaksit(depo, { hastaId: HER_DURUM, tarih, miktar, ...ek })
    const odeme = odemeSirasi === undefined ? undefined : odemeler[odemeSirasi]
    if (odeme) odeme.odemePlaniDetayId = yeni.id
    return yeni
  }
  const odenen = odemeler.length ? odenenTutar(odemeler[0]) : 10_000
  const sonSatir = () => depo.planlananOdemeler.at(-1)!

  // Paid: an adjusted amount from earlier times, and one that was taken early.
  satir(gun(-3, '12'), odenen, { orijinalMiktar: odenen - 2000, olusturmaTipi: 'MIGRATION' }, 0)
  satir(gun(-3, '28'), odenen, { orijinalTarih: gun(-2, '05'), odemeTipi: 2 }, 1)
  satir(gun(-3, '15'), 5000, { gercekDurum: 5, olusturmaTipi: 'MIGRATION', aciklama: 'Eski plandan' })

  // A chain: partly paid, then moved within its month, then twice into the next one.
  const bas = satir(gun(-2, '08'), odenen + 6000, { aciklama: 'Kron ödemesi' }, 2)
  ertele(depo, bas, gun(-2, '20'), NEDENLER[0], kullaniciId)
  ertele(depo, sonSatir(), gun(-1, '10'), NEDENLER[1], kullaniciId)
  ertele(depo, sonSatir(), gun(0, '27'), NEDENLER[2], kullaniciId)

  // Two lines that ended up in one, and a link whose chain was deleted.
  satir(gun(1, '05'), 9000, { aciklama: 'İmplant üstü kron' })
  ertele(depo, satir(gun(1, '01'), 4000), gun(1, '05'), NEDENLER[1], kullaniciId)
  satir(gun(1, '15'), 3000, { orijinalTarih: gun(-1, '15'), rolloverSayisi: 3, olusturmaTipi: 'ROLLOVER' })

  // Partly paid and open, overdue, and the marks that the collections board can set.
  satir(gunEkle(bugun(), 4), odenen + 8000, { odemeTipi: 2 }, 3)
  satir(gunEkle(bugun(), -1), 4000)
  satir(gunEkle(bugun(), -3), 1500, { gercekDurum: 3, aciklama: 'Aranacak' })
  satir(gunEkle(bugun(), -2), 1000, { gercekDurum: 4, aciklama: 'Çek verecek' })
  satir(gun(2, '20'), 2500, { gercekDurum: 6, odemeTipi: null, olusturmaTipi: 'AYLIK' })

  const kalan = planlanacakBorc(depo, HER_DURUM)
  if (kalan > 0) satir(gun(2, '28'), kalan, { odemeTipi: 3, aciklama: 'Bitim ödemesi' })
}
