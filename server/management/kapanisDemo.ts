import { kesintiOrani, kesintiTutari } from '../../src/payments/odeme/komisyon'
import { kurusa } from '../../src/shared/bicim'
import { bugun, gunEkle, type Gun } from '../../src/shared/tarih'
import { gunuKapat } from '../clinic/gunSonu'
import { subeKasasi } from '../clinic/kasa'
import { hastaDepolari } from '../patient/dizin'
import { hastaBorcu } from '../payments/borc'
import { odemeKaydet } from '../payments/odeme'
import type { Depo } from '../store'

/** What became of today at the branches that have closed already; the others still work, some on open cases. */
const BUGUN: Record<number, 'SUBMITTED' | 'APPROVED'> = {
  3: 'SUBMITTED',
  380185: 'APPROVED',
  5: 'APPROVED',
  6: 'SUBMITTED',
}
/** Yesterday still waits at the largest branches, and one older day was overlooked. */
const bekliyor = (subeId: number, gunOnce: number) => (gunOnce === 1 && subeId <= 2) || (gunOnce === 9 && subeId === 2)

/** A branch that closes early has had its patients in the morning: each pays by another method. */
function sabahTahsilati(depo: Depo, subeId: number, tarih: Gun) {
  const kendi = hastaDepolari(depo)
  const borclular = depo.hastalar
    .filter((h) => h.subeId === subeId && !h.silindi)
    .flatMap((h) => {
      const borc = hastaBorcu(kendi(h.id), h.id).tedaviTipKirilim.find((k) => k.kalan >= 5000)
      return borc ? [{ hastaId: h.id, tip: borc.tip! }] : []
    })
  for (const [i, { hastaId, tip }] of borclular.slice(0, 3).entries()) {
    const tutar = 5000 - i * 750 - (subeId % 4) * 150
    const kesintiMiktar = i === 1 ? kesintiTutari(tutar, kesintiOrani('kredi', null)) : 0
    odemeKaydet(depo, {
      hastaId,
      odemeTarihi: tarih,
      doktorId: depo.tedaviler.find((t) => t.hastaId === hastaId)!.doktorId,
      miktar: kurusa(tutar - kesintiMiktar),
      kesintiMiktar,
      odemeTurId: i + 1,
      tedaviTip: tip,
      taksitSayisi: null,
      aciklama: '',
      blokajda: false,
      blokeCozulmeTarihi: null,
    })
  }
}

/** The branches' closings of the last month; one day was forgotten everywhere. */
export function kapanisDemo(depo: Depo) {
  const kullaniciId = (ad: string) => depo.kullanicilar.find((k) => k.kullaniciAdi === ad)!.id
  const [mudurId, ceoId] = [kullaniciId('mudur'), kullaniciId('ceo')]
  for (const { id: subeId, tip } of depo.subeler) {
    if (tip !== '1') continue
    if (BUGUN[subeId]) sabahTahsilati(depo, subeId, bugun())
    const kasa = subeKasasi(depo, subeId)
    for (let gunOnce = 30; gunOnce >= 0; gunOnce--) {
      if (gunOnce === 4 || (!gunOnce && !BUGUN[subeId])) continue
      const tarih = gunEkle(bugun(), -gunOnce)
      const durum = gunOnce ? (bekliyor(subeId, gunOnce) ? 'SUBMITTED' : 'APPROVED') : BUGUN[subeId]
      const onayli = durum === 'APPROVED'
      depo.gunSonlari.push(
        gunuKapat(kasa, {
          subeId,
          tarih,
          durum,
          gonderimTarihi: `${tarih} ${gunOnce ? '19:10:00' : '00:01:00'}`,
          gonderenId: mudurId,
          onayTarihi: onayli ? `${tarih} ${gunOnce ? '21:30:00' : '00:02:00'}` : null,
          onaylayanId: onayli ? ceoId : null,
          aciklama: gunOnce % 6 === 1 ? 'Kasada 200 ₺ bozuk para bırakıldı.' : '',
        }),
      )
    }
  }
}
