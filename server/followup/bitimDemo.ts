import type { BitimErteleme } from '../../src/followup/types'
import { bugun, gunEkle, gunMetni, simdiMetni } from '../../src/shared/tarih'
import type { Depo } from '../store'

/** Days from today of the promises in their order, the last one in force, and what became of it. */
const SOZLER: [gunler: number[], durum: 'ACIK' | 'GERCEKLESTI' | 'IPTAL'][] = [
  [[12], 'ACIK'],
  [[-4], 'ACIK'],
  [[-20, 9], 'ACIK'],
  [[-15], 'GERCEKLESTI'],
  [[-40, -25, -2], 'ACIK'],
  [[-35, -6], 'GERCEKLESTI'],
  [[8], 'IPTAL'],
]

/** Most patients with an approved plan have a promise, kept or not. */
export function bitimDemo(depo: Depo) {
  const planlilar = depo.hastalar.flatMap(({ id }) => {
    const plan = depo.planlar.find((p) => p.hastaId === id && p.durum === 'O')
    return plan ? [{ hastaId: id, doktorId: plan.doktorId }] : []
  })
  planlilar.forEach((kim, i) => {
    // Every eighth patient has no promise yet.
    const soz = SOZLER[i % 8]
    if (!soz) return
    const [gunler, durum] = soz
    const tarihler = gunler.map((g) => gunEkle(bugun(), g))
    const bitti = durum === 'GERCEKLESTI'
    const takilmalar = depo.olculer.flatMap((o) => (o.hastaId === kim.hastaId && gunMetni(o.takildiTarih)) || [])
    // Work that was fitted has kept the promise.
    const takildi = durum === 'ACIK' ? takilmalar.sort()[0] : undefined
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
      gerceklesmeKaynak: takildi ? 'OLCU_TAKILDI' : bitti ? 'TEDAVI_BITTI' : null,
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
