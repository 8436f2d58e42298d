/*
 * Fills the stock of each branch with implants and abutments, then matches part of it to patients.
 * Branches, doctors, patients and treatments must be in the store already, because the matches are
 * drawn from them. Everything takes its numbers from the one `r`, so an added or moved draw
 * changes all the demo data that follow it.
 */
import { bugun, gunEkle } from '../../src/shared/tarih'
import type { ImplantHastaDurum } from '../../src/treatment/types'
import type { Rastgele } from '../rastgele'
import type { Depo } from '../store'
import { implantTedavileri } from './implant'

/**
 * Drawn as a whole row, so that brand, serial prefix, price and models belong together.
 */
const MARKALAR: [marka: string, onEk: string, fiyat: number, modeller: string[]][] = [
  ['Ardıç', 'AR', 4200, ['Konik', 'Silindirik']],
  ['Meridyen', 'MR', 5600, ['M1', 'M2 Kısa']],
  ['Poyraz', 'PZ', 3100, ['Standart', 'Dar Boyun']],
]
/**
 * A brand may be absent, as Poyraz is; its implants get an empty text.
 */
const YUZEYLER: Record<string, string> = { Ardıç: 'Kumlanmış', Meridyen: 'Hidrofilik' }
const BOYLAR = ['8', '10', '11.5', '13']
const CAPLAR = ['3.5', '4.1', '4.8']
/**
 * Must stay at 44 or more: a branch can get 30 planned and 14 unplanned matches, each taking the
 * next implant.
 */
const IMPLANT_ADEDI = 60
const MULTI_ADEDI = 14

export function implantDemo(depo: Depo, r: Rastgele) {
  for (const sube of depo.subeler) {
    // `n` keeps the serial numbers apart: in branch 1 they run from 10037 to 12220 after the
    // prefix. It also sets the purchase date, from 4 to 240 days ago.
    for (let n = 1; n <= IMPLANT_ADEDI; n++) {
      const [markaAd, onEk, birimFiyat, modeller] = r.sec(MARKALAR)
      depo.implantStok.push({
        id: depo.yeniId(),
        seriNo: `${onEk}-${sube.id}${String(n * 37).padStart(4, '0')}`,
        markaAd,
        modelAd: r.sec(modeller),
        boy: r.sec(BOYLAR),
        cap: r.sec(CAPLAR),
        birimFiyat: r.olasi(0.9) ? birimFiyat : null,
        subeId: sube.id,
        alinmaTarih: gunEkle(bugun(), -n * 4),
        yuzey: YUZEYLER[markaAd] ?? '',
      })
    }
    for (let n = 1; n <= MULTI_ADEDI; n++)
      depo.multiUnitStok.push({
        id: depo.yeniId(),
        seriNo: `MU-${sube.id}${String(n * 13).padStart(3, '0')}`,
        markaAd: r.sec(MARKALAR)[0],
        connectionAd: r.sec(['Konik', 'İç Altıgen', 'Dış Altıgen']),
        boyAd: r.sec(['1.5 mm', '2.5 mm', '3.5 mm']),
        tipAd: r.sec(['Düz', '17° Açılı', '30° Açılı']),
        subeId: sube.id,
      })
  }
  // Only after the loop, since the matches pick from the filled stock by position.
  eslesmeDemo(depo, r)
}

/** Implants in every state: for two of three planned teeth, and in the last weeks some beside any plan. */
function eslesmeDemo(depo: Depo, r: Rastgele) {
  const durumlar: ImplantHastaDurum[] = ['A', 'O', 'O', 'F', 'O', 'A']
  for (const sube of depo.subeler) {
    const hastalar = depo.hastalar.filter((h) => h.subeId === sube.id).map((h) => h.id)
    const doktorlar = depo.doktorlar.filter((d) => d.subeIdler.includes(sube.id))
    const cerrahlar = doktorlar.filter((d) => d.uzmanlik === 'Cerrahi')
    const implantlar = depo.implantStok.filter((i) => i.subeId === sube.id)
    const multiler = depo.multiUnitStok.filter((m) => m.subeId === sube.id)

    // `i` counts the implant treatments of all branches together, before the patients are
    // filtered. The spread makes a copy, so the new date doesn't end up in the treatment itself.
    const planli = implantTedavileri(depo)
      .filter((t, i) => i % 3 < 2 && hastalar.includes(t.hastaId))
      .map((t) => ({ ...t, tedaviId: t.id, tarih: gunEkle(t.createDate, r.arasi(0, 10)) }))
    // One match for each of the first 14 patients, so these can't clash over a tooth among
    // themselves.
    const plansiz = Array.from({ length: sube.tip === '1' && !sube.ortoSube ? 14 : 0 }, (_, i) => ({
      hastaId: hastalar[i],
      disNo: r.sec(['15', '25', '36', '45']),
      doktorId: r.sec(doktorlar).id,
      tedaviId: null,
      tarih: gunEkle(bugun(), -r.arasi(0, 35)),
    }))
    for (const [sira, kayit] of [...planli.slice(0, 30), ...plansiz].entries()) {
      const { hastaId, disNo, doktorId, tedaviId, tarih } = kayit
      const durum = durumlar[sira % durumlar.length]
      // A date beyond today is cut to today, as for a plan of yesterday with ten days added.
      // Abutments go to positions 1, 13, 25 and 37, where the state is 'O' and the remainder by 4
      // is 1; they take `multiler` 0, 3, 6 and 9, so none is used twice.
      depo.implantEslesmeler.push({
        id: depo.yeniId(),
        hastaId,
        implantId: implantlar[sira].id,
        tedaviId,
        disNo,
        // One of the older records names no surgeon.
        doktorId: sira === 4 ? null : r.sec(cerrahlar.length ? cerrahlar : doktorlar).id,
        baglayanHekimId: doktorId,
        tarih: tarih > bugun() ? bugun() : tarih,
        aciklama: r.olasi(0.2) ? 'Tork 35 Ncm' : '',
        durum,
        multiUnitId: durum === 'O' && sira % 4 === 1 ? multiler[Math.floor(sira / 4)].id : null,
      })
    }
  }
}
