import type { BitimErteleme } from '../../src/followup/types'
import { bugun, gunEkle, gunMetni, simdiMetni } from '../../src/shared/tarih'
import { tedaviSureci } from '../patient/hasta'
import type { Depo } from '../store'

/** Days from today of the promises in their order, the last one in force, and what became of it. */
const SOZLER: [gunler: number[], durum: 'ACIK' | 'GERCEKLESTI' | 'IPTAL'][] = [
  [[12], 'ACIK'],
  [[-4], 'ACIK'],
  [[-30, -20, 9], 'ACIK'],
  [[-15], 'GERCEKLESTI'],
  [[-60, -50, -40, -25, -12, -2], 'ACIK'],
  [[-35, -6], 'GERCEKLESTI'],
  [[8], 'IPTAL'],
]

/** Most patients with an approved plan have a promise, kept or not. */
export function bitimDemo(depo: Depo) {
  depo.bitimAylari = [{ subeId: 1, donem: bugun().slice(0, 7), beyanVerildi: false, bitimYok: false, uyariSayisi: 2 }]
  depo.bitimKilitliSubeIdler = [380185]
  const planlilar = depo.hastalar.flatMap(({ id }) => {
    const plan = depo.planlar.find((p) => p.hastaId === id && p.durum === 'O')
    return plan ? [{ hastaId: id, doktorId: plan.doktorId }] : []
  })
  let sira = 0
  planlilar.forEach((kim, i) => {
    const takilmalar = depo.olculer.flatMap((o) => (o.hastaId === kim.hastaId && gunMetni(o.takildiTarih)) || [])
    // Work that was fitted has kept the promise. The others take turns; every eighth has none yet.
    const takildi = takilmalar.sort().at(0)
    const soz = takildi ? SOZLER[i % 3] : SOZLER[sira++ % 8]
    if (!soz) return
    const [gunler, durum] = soz
    const tarihler = gunler.map((g) => gunEkle(bugun(), g))
    const bitti = durum === 'GERCEKLESTI'
    const tedavisiBitti = tedaviSureci(depo, kim.hastaId).tedaviSureciDurumu === 1
    depo.bitimler.push({
      id: depo.yeniId(),
      ...kim,
      sozTarih: `${gunEkle(tarihler[0], -30)} 11:00:00`,
      bitimTarih: tarihler.at(-1)!,
      ertelemeler: tarihler.slice(1).map((yeniTarih, n): BitimErteleme => ({
        eskiTarih: tarihler[n],
        yeniTarih,
        sebep: n ? '' : 'Hasta randevusuna gelemedi',
      })),
      durum: takildi ? 'GERCEKLESTI' : durum,
      gerceklesmeTarih: takildi ?? (bitti ? gunEkle(tarihler.at(-1), -1) : null),
      gerceklesmeKaynak: takildi ? 'OLCU_TAKILDI' : bitti ? (tedavisiBitti ? 'TEDAVI_BITTI' : 'MANUEL') : null,
      aciklama: '',
    })
    if (takildi && i % 2)
      depo.bitimler.push({
        id: depo.yeniId(),
        ...kim,
        sozTarih: simdiMetni(),
        bitimTarih: gunEkle(bugun(), 10 + i),
        ertelemeler: [],
        durum: 'ACIK',
        gerceklesmeTarih: null,
        gerceklesmeKaynak: null,
        aciklama: 'Kalan tedaviler için yeni söz',
      })
  })
}
