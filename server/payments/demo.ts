/*
 * Fills the store with sample payments, payments for other things and payment links. For a patient
 * with treatments, a list of days and amounts is proposed first, then cut down to what is still
 * owed and booked with its bank cut and release day. Patients, branches, treatments, plan lines
 * and payment kinds are read from the store, so they have to be there before `odemeDemo` runs.
 */
import { kesintiOrani, kesintiTutari, odemeYolu, taksitOrani } from '../../src/payments/odeme/komisyon'
import type { OdemeTalep } from '../../src/payments/types'
import { bugun, gunEkle, gunFarki, gunMetni, type Gun } from '../../src/shared/tarih'
import type { HastaKaydi } from '../patient/tablolar'
import type { Rastgele } from '../rastgele'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { borcTipi, hastaBorcu } from './borc'
import { yeniBelirtec } from './talep'

/** A few patients of branch 1 hold what a screen can show; the others live by chance. */
const BORCUN_TAMAMI = 1006
/**
 * Skipped for treatment payments only, so the whole debt stays open; a payment for other things
 * may still turn up.
 */
const HENUZ_ODEMEDI = 1004
const HER_YOL = 1005
const LINKLER = 1007

/**
 * `satirId` is the plan line that the money is booked against. Without `odemeTurId` the kind of
 * payment is drawn by chance.
 */
interface Tahsilat {
  tarih: Gun
  tutar: number
  satirId: number | null
  odemeTurId?: number
}

/** When and how much a patient has paid: by the plan if there is one, else a part each month since the approval. */
function tahsilatlar(depo: Depo, r: Rastgele, hasta: HastaKaydi, borc: number): Tahsilat[] {
  // Goes through the payment kinds in order, one per day; if there are fewer than six, the last
  // one repeats.
  if (hasta.id === HER_YOL)
    return [85, 60, 45, 30, 10, 1].map((gun, i) => ({
      tarih: gunEkle(bugun(), -gun),
      tutar: 12000,
      satirId: null,
      odemeTurId: depo.odemeTurler[Math.min(i, depo.odemeTurler.length - 1)].id,
    }))
  const satirlar = depo.planlananOdemeler.filter((s) => s.hastaId === hasta.id && s.gercekDurum === 1)
  // A patient with open lines never falls back to monthly parts, even if no line is due yet or
  // chance skips them all.
  if (satirlar.length)
    return satirlar
      .filter((s) => s.tarih <= bugun() && !r.olasi(0.15))
      .map((s) => ({ tarih: s.tarih, tutar: r.olasi(0.15) ? Math.round(s.miktar / 2) : s.miktar, satirId: s.id }))

  const onay = gunMetni(depo.tedaviler.find((t) => t.hastaId === hasta.id)!.createDate)
  // A fifth of the debt, rounded up to 500 ₺ and at least 1.000 ₺: 12.300 ₺ give 2.460 ₺, hence
  // 2.500 ₺. Five such parts can exceed the debt, so the amount is capped when it is booked.
  const aylik = Math.max(1000, Math.ceil(borc / 5 / 500) * 500)
  // One on the day of approval and one per full 30 days since, up to five: after 65 days there are
  // three.
  const adet = Math.min(5, 1 + Math.floor((gunFarki(onay, bugun()) ?? 0) / 30))
  return Array.from({ length: adet }, (_, i) => ({ tarih: gunEkle(onay, i * 30), tutar: aylik, satirId: null }))
}

/** Payments for approved treatments: never more than what is owed for their kind. */
function tedaviOdemeleri(depo: Depo, r: Rastgele, hasta: HastaKaydi) {
  // Read once. The loop below lowers `kalan` in these rows itself, so they stay current without
  // adding up the debt again.
  const { kalan: borc, tedaviTipKirilim } = hastaBorcu(depo, hasta.id)
  const sube = { subeId: hasta.subeId, subeTip: bul(depo.subeler, hasta.subeId)!.tip }
  const odemeler = tahsilatlar(depo, r, hasta, borc)
  if (hasta.id === BORCUN_TAMAMI) {
    const satirId = depo.planlananOdemeler.find((s) => s.hastaId === hasta.id)?.id ?? null
    for (const { kalan } of tedaviTipKirilim) odemeler.push({ tarih: bugun(), tutar: kalan, satirId })
  }

  for (const { tarih, tutar, satirId, odemeTurId } of odemeler) {
    // Sorted on a copy and picked anew each time, as the kind with the most left changes with what
    // has been booked.
    const tip = [...tedaviTipKirilim].sort((a, b) => b.kalan - a.kalan)[0]
    // With 2.500 ₺ proposed and 1.800 ₺ left, 1.800 ₺ are booked; the other 700 ₺ are dropped, not
    // moved to another kind.
    const odenen = Math.min(tutar, tip.kalan)
    if (odenen <= 0) break
    tip.kalan -= odenen

    const tur = bul(depo.odemeTurler, odemeTurId) ?? r.sec(depo.odemeTurler)
    const yol = odemeYolu(tur.ad, sube)
    const taksitSayisi = yol === 'taksitli' || yol === 'online' ? r.sec([1, 1, 3, 6]) : null
    const oran = yol === 'online' ? taksitOrani(taksitSayisi) : kesintiOrani(yol, taksitSayisi)
    // Taken out of the amount, not added to it: `miktar` and `kesintiMiktar` together lower the
    // debt by `odenen`.
    const kesintiMiktar = kesintiTutari(odenen, oran)
    // The provider releases card money after some weeks, and names the day a few days after the payment.
    const cozulme = gunEkle(tarih, 21)
    // An online payment from yesterday is held without a named day, one from 10 days ago is held
    // with its day known, and one from 30 days ago has been released.
    const blokajda = yol === 'online' && cozulme > bugun()
    depo.odemeler.push({
      id: depo.yeniId(),
      hastaId: hasta.id,
      odemeTarihi: tarih,
      doktorId: r.sec(depo.tedaviler.filter((t) => t.hastaId === hasta.id && borcTipi(depo, t) === tip.tip)).doktorId,
      miktar: odenen - kesintiMiktar,
      kesintiMiktar,
      odemeTurId: tur.id,
      tedaviTip: tip.tip!,
      taksitSayisi,
      aciklama: r.olasi(0.15) ? 'Eşinin kartıyla ödedi' : '',
      odemePlaniDetayId: satirId,
      blokajda,
      blokeCozulmeTarihi: yol === 'online' && gunEkle(tarih, 3) <= bugun() ? cozulme : null,
    })
  }
}

function linkler(depo: Depo, hasta: HastaKaydi, durumlar: readonly [OdemeTalep['durum'], OdemeTalep['kanal']][]) {
  const tedavi = depo.tedaviler.find((t) => t.hastaId === hasta.id)
  // Doctor and kind of the link come from a treatment, so without one there is nothing to make.
  if (!tedavi) return
  for (const [durum, kanal] of durumlar) {
    // An expired link is stored as `BEKLIYOR` too; only its creation four days ago tells it from
    // one that still waits.
    const createDate = `${gunEkle(bugun(), durum === 'BEKLIYOR' ? 0 : -4)} 00:05:00`
    depo.odemeTalepler.push({
      id: depo.yeniId(),
      hastaId: hasta.id,
      token: yeniBelirtec(),
      borcIcin: true,
      borcVardi: true,
      doktorId: tedavi.doktorId,
      tedaviTip: borcTipi(depo, tedavi),
      miktar: kanal === 'SMS' ? 3000 : 5000,
      aciklama: 'Tedavi taksidi',
      durum: durum === 'SURESI_DOLDU' ? 'BEKLIYOR' : durum,
      kanal,
      createDate,
      smsGonderimTarih: kanal === 'SMS' ? createDate : null,
      taksitSayisi: null,
      komisyonTutar: null,
      kartOzet: null,
    })
  }
}

export function odemeDemo(depo: Depo, r: Rastgele) {
  const borclular = new Set(depo.tedaviler.map((t) => t.hastaId))
  for (const hasta of depo.hastalar) {
    if (borclular.has(hasta.id) && hasta.id !== HENUZ_ODEMEDI) tedaviOdemeleri(depo, r, hasta)
    // Drawn for patients without treatments as well.
    if (!r.olasi(0.2)) continue
    depo.odemeHariciler.push({
      id: depo.yeniId(),
      hastaId: hasta.id,
      odemeTarihi: gunEkle(bugun(), -r.arasi(0, 60)),
      hariciTipId: r.sec(depo.odemeHariciTipler).id,
      odemeTurId: r.sec(depo.odemeTurler.slice(0, 3)).id,
      miktar: r.arasi(2, 30) * 50,
      aciklama: r.olasi(0.3) ? 'Faturası kesildi' : '',
    })
  }
  const hasta = (id: number) => bul(depo.hastalar, id)!
  linkler(depo, hasta(LINKLER), [
    ['BEKLIYOR', 'QR'],
    ['BEKLIYOR', 'SMS'],
    ['SURESI_DOLDU', 'SMS'],
    ['IPTAL', 'QR'],
  ])
}
