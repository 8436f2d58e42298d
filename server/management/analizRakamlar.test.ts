/*
 * Checks that the tabs of the management analysis tell the same figures for one month, and that
 * assigned branches limit the patient list. `ay` asks each endpoint for the same branches and
 * dates, compares what must be equal and returns what the test needs next. The first test runs it
 * twice and moves a payment between the runs, so the tabs have to agree before and after. The
 * server must be set up and the user signed in before any request.
 */
import { expect, it } from 'vitest'
import type { GiderAnalizi } from '../../src/management/analiz/gider/types'
import type { HekimAnalizi } from '../../src/management/analiz/hekim/types'
import type { TahsilatAnalizi } from '../../src/management/analiz/tahsilat/types'
import type { MutabakatListesi } from '../../src/management/mutabakat/types'
import type { SubeOzet } from '../../src/management/types'
import { paraTopla } from '../../src/shared/liste/liste'
import { api } from '../../src/shared/api'
import { kurusa } from '../../src/shared/bicim'
import { girisYap, sunucuKur } from '../../test/ekran'

const post = async <T>(yol: string, govde: object) => (await api.post<T>(`/api/v2/${yol}`, govde)).data
const HAZIRAN = { subeIds: [1, 2, 3], basTar: '2026-06-01', bitTar: '2026-06-30' }

/** The branches' month, as every tab of the analysis tells it. */
async function ay() {
  const { toplam } = await post<SubeOzet>('ceo/sube-ozet/list', HAZIRAN)
  const gider = await post<GiderAnalizi>('ceo/gider/list', HAZIRAN)
  const tahsilat = await post<TahsilatAnalizi>('ceo/odeme/list', HAZIRAN)
  const hekim = await post<HekimAnalizi>('ceo/hekim/analiz', HAZIRAN)
  const bekleyen = await post<MutabakatListesi>('admin/odeme-mutabakat/list', { durum: 'BEKLEYEN' })
  // The request names no branches, so the answer is cut down to those the other figures cover.
  const blokede = bekleyen.liste.filter((o) => HAZIRAN.subeIds.includes(o.subeId))
  const miktar = (o: { miktar: number }) => o.miktar
  // Each list holds one figure as told by several tabs or summed again from their rows. All values
  // of a list must equal its first.
  const esit = {
    gider: [toplam!.giderMiktar, gider.toplamGider, paraTopla(gider.satirlar, miktar)],
    kategoriler: [gider.toplamGider, paraTopla(gider.kategoriler, (k) => k.tutar)],
    ciro: [toplam!.ciroMiktar, gider.ciro, kurusa(tahsilat.toplamMiktar + tahsilat.hariciToplam)],
    tahsilat: [
      tahsilat.toplamMiktar,
      paraTopla(tahsilat.satirlar, miktar),
      paraTopla(tahsilat.pivot, (d) => d.toplam),
      tahsilat.pivotToplam!.toplam,
      paraTopla(tahsilat.pivotToplam!.tutarlar, (tutar) => tutar),
      hekim.toplam!.ciro,
    ],
    harici: [tahsilat.hariciToplam, paraTopla(tahsilat.hariciSatirlar, miktar)],
    blokede: [
      toplam!.blokedeMiktar,
      tahsilat.blokedeToplam,
      paraTopla(tahsilat.blokedeSatirlar, miktar),
      paraTopla(blokede, (o) => o.borctanDusen),
    ],
  }
  for (const [ad, degerler] of Object.entries(esit)) {
    // Zeros would agree as well, so a figure has to be above zero for the comparison to prove
    // anything.
    expect(degerler[0], ad).toBeGreaterThan(0)
    // The name stands on both sides so that a failure tells which figure differs.
    expect([ad, ...degerler]).toEqual([ad, ...degerler.map(() => degerler[0])])
  }
  // All of one month, so the days alone tell the newest.
  const gunler = tahsilat.hariciSatirlar.map((o) => o.tarih)
  expect(gunler).toEqual(gunler.toSorted().reverse())
  return { tahsilat, odeme: blokede[0] }
}

it('the tabs of the analysis agree, also on money that was charged in an earlier month', async () => {
  const s = sunucuKur()
  await girisYap('ceo')
  const once = await ay()
  const { islemId, bankayaGececek } = once.odeme
  // Moves the charge into the month before, directly in the store, while the payment is still
  // blocked.
  s.depo.odemeler.find((o) => o.id === islemId)!.odemeTarihi = '2026-05-30'
  // The money arrives within the month, so the charge and the day it counts for now lie in
  // different months.
  await post('admin/odeme-mutabakat/hesaba-gecti', { islemIds: [islemId], tarih: '2026-06-10' })
  const { tahsilat } = await ay()
  expect(tahsilat.satirlar.find((o) => o.id === islemId)).toMatchObject({ tarih: '10.06.2026', gecGelen: true })
  // Other late payments may already be in the total, so its growth is compared, with the amount
  // the pending list had announced.
  expect(kurusa(tahsilat.gecGelenToplam - once.tahsilat.gecGelenToplam)).toBe(bankayaGececek)
})

it('a manager lists the patients of all branches when none was assigned, and only the own ones otherwise', async () => {
  const { depo } = sunucuKur()
  const user = await girisYap('ceo')
  const ceo = depo.kullanicilar.find((k) => k.id === user.user!.id)!
  // Every status is accepted, or the client would throw on the 403 before it could be compared.
  const liste = () =>
    api.post('/api/v2/klinik/rapor/hasta-listesi', { ...HAZIRAN, chip: 'BORCLU' }, { validateStatus: () => true })
  // An empty list stands for no limit, not for no branch.
  ceo.subeIdler = []
  expect((await liste()).status).toBe(200)
  // The request still names branches 1, 2 and 3, so a single assigned branch is enough to have it
  // refused.
  ceo.subeIdler = [1]
  expect((await liste()).status).toBe(403)
})
