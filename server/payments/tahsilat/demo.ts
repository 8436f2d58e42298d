import { kurusa } from '../../../src/payments/taksit'
import { topla } from '../../../src/shared/liste'
import { ayBasi, ayEkle, gunMetni, type Gun } from '../../../src/shared/tarih'
import { hastaDepolari } from '../../patient/dizin'
import type { Depo } from '../../store'
import { borcTipi, odenenTutar } from '../borc'
import { planKilidiVar, type ListedekiHasta } from '../taksitKaydi'
import { ayHesabi, ayinda } from './ayHesabi'
import { takvimdekiYeri } from './takvimSatiri'

/** The debtors of a branch as a day's morning found them. */
function gununBorclulari(depo: Depo, subeId: number, gun: Gun): ListedekiHasta[] {
  const kendiDeposu = hastaDepolari(depo)
  return depo.hastalar.flatMap((hasta) => {
    if (hasta.subeId !== subeId || hasta.silindi) return []
    const { odemeler, ...kendi } = kendiDeposu(hasta.id)
    const tedaviler = kendi.tedaviler.filter((t) => gunMetni(t.createDate) < gun)
    const odenen = topla(
      odemeler.filter((o) => o.odemeTarihi < gun),
      odenenTutar,
    )
    const borc = kurusa(topla(tedaviler, (t) => t.ucret) - odenen)
    const orto = tedaviler.some((t) => borcTipi(depo, t.tedaviTurId) === 3)
    return borc > 0 ? [{ hastaId: hasta.id, borc, orto, onayli: true, hedef: null }] : []
  })
}

export function tahsilatDemo(depo: Depo) {
  const mudurId = depo.kullanicilar.find((k) => k.kullaniciAdi === 'mudur')!.id
  for (const { id: subeId } of depo.subeler) {
    if (!planKilidiVar(depo, subeId)) continue
    for (const geri of [1, 0]) {
      const gun = ayEkle(ayBasi(), -geri)
      const [yil, ay] = gun.split('-').map(Number)
      const liste = {
        subeId,
        yil,
        ay,
        hastalar: gununBorclulari(depo, subeId, gun),
        hedefTarih: null as string | null,
        hedefOnaylayanId: null as number | null,
      }
      depo.aylikListeler.push(liste)
      if (!geri && subeId !== 1) continue
      // The target was fixed before anything was put off.
      for (const { rom, kayit, taksitler } of ayHesabi(depo, liste).hastalar)
        if (rom)
          kayit!.hedef = kurusa(
            topla(taksitler, (s) => {
              const [ilk, pay] = takvimdekiYeri(s).plan ?? []
              return pay && ayinda(liste, ilk!) ? pay.miktar : 0
            }),
          )
      Object.assign(liste, { hedefTarih: `${gun} 09:30:00`, hedefOnaylayanId: mudurId })
    }
  }
}
