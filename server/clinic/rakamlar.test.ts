/*
 * Checks that the same sum of money reads the same on every screen that shows it. One helper
 * collects the figures over the API as the manager and as a doctor, demands that all readings of
 * each figure agree, and hands back one number per figure. The tests take these numbers before and
 * after an event and compare the differences, undo mistakes and expect the old numbers back, or
 * move the clock to the edges of a month or a day.
 */
import { expect, it, vi } from 'vitest'
import type { HatirlatmaOzet } from '../../src/clinic/cerceve/hatirlatma'
import type { FinansOdeme } from '../../src/clinic/finans/types'
import type { GunSonuRakamlari, SubeGunSonu } from '../../src/clinic/gunSonu/types'
import type { HedefAnlik } from '../../src/clinic/hedef/hedef'
import type { RaporHastaSatir } from '../../src/clinic/types'
import type {
  TahsilatHastaDetay,
  TahsilatListesi,
  TahsilatOzet,
  TahsilatTakvim,
} from '../../src/payments/tahsilat/types'
import { planliOdenmemis } from '../../src/payments/taksit/taksit'
import type { PlanlananOdeme } from '../../src/payments/types'
import { paraTopla } from '../../src/shared/liste/liste'
import { api } from '../../src/shared/api'
import { kurusa } from '../../src/shared/bicim'
import { bugun, gunEkle } from '../../src/shared/tarih'
import { girisYap, sunucuKur, type Sunucu } from '../../test/ekran'

/** Branch 1, on the month's list: instalments of 5.000 ₺ yesterday, today and tomorrow. */
const VADELI = 1801
/**
 * Each test replaces this with a fresh server before doing anything else; taksitId reads whichever
 * one is current.
 */
let s: Sunucu
const al = async <T>(yol: string, params: object = {}) => (await api.get<T>(`/api/v2/klinik/${yol}`, { params })).data
const post = async <T>(yol: string, govde: object) => (await api.post<T>(`/api/v2/klinik/${yol}`, govde)).data

/** Branch 1's figures, each read from every screen that shows it. */
async function rakamlar() {
  // The helper logs in by itself and ends as the doctor, so a test must log in as the manager
  // again before it changes anything.
  await girisYap('mudur', 1)
  const gun = bugun()
  const [yil, ay] = gun.split('-').map(Number)
  const bugunku = { subeId: 1, basTar: gun, bitTar: gun }
  const finans = await post<{ liste: FinansOdeme[]; blokedeToplam: number }>('finans/odeme-list', bugunku)
  const giderler = await post<{ miktar: number }[]>('finans/gider-list', bugunku)
  const kapanis = await post<SubeGunSonu & GunSonuRakamlari>('gunsonu/ozet', { subeId: 1 })
  const hedef = await post<Required<HedefAnlik>>('hedef/anlik', { subeId: 1, bas: gun, bit: gun })
  const takvim = await al<TahsilatTakvim>('tahsilat/takvim', { subeId: 1, ay, yil })
  const ozet = await al<Required<TahsilatOzet>>('tahsilat/ozet', { subeId: 1, ay, yil })
  const liste = await al<TahsilatListesi>('tahsilat/borclu-liste', { subeId: 1, ay, yil })
  const vadeler = await al<Required<HatirlatmaOzet>>('tahsilat/hatirlatma-ozet', { subeId: 1 })
  // The period is wide and the chip empty so that the debts of all the branch's patients can be
  // summed, not just those of one month.
  const herkes = { subeId: 1, basTar: '1990-01-01', bitTar: '2100-01-01', chip: '' }
  const hastalar = await post<RaporHastaSatir[]>('rapor/hasta-listesi', herkes)
  const kart = await al<{ kalan: number }>(`hasta/${VADELI}/odeme-list`)
  const plan = await al<{ items: PlanlananOdeme[] }>(`hasta/${VADELI}/planlanan-odeme-list`)
  const detay = await al<TahsilatHastaDetay>(`tahsilat/hasta/${VADELI}/detay`)
  // Read last because it changes the session. The request names no doctor; the answer is compared
  // with the manager's list filtered by that doctor's name.
  await girisYap('doktor')
  const hakedis = await post<{ liste: FinansOdeme[] }>('hekim-hakedis/odeme-list', bugunku)

  // Adds up what is still open on instalments due on one day, in the four states that count here,
  // over all patients of the report.
  const taksitler = (tarih: string) =>
    paraTopla(
      hastalar.flatMap((h) => h.taksitler ?? []).filter((t) => t.tarih === tarih && [1, 3, 4, 8].includes(t.durum)),
      (t) => t.kalan,
    )
  const gunu = takvim.gunler.find((g) => g.tarih === gun)!
  // The gross amount is what the patient paid, with the commission put back: 963 and 37 make 1000.
  const brut = (o: FinansOdeme) => Number(o.miktar) + Number(o.kesintiMiktar)
  // Each entry holds one figure as read from different screens. Sums made here must be rounded
  // like the server's, since the comparison below allows no tolerance.
  const oku: Record<string, number[]> = {
    ciro: [paraTopla(finans.liste, (o) => o.miktar), kapanis.ciroToplam, hedef.ciroMiktar],
    brut: [paraTopla(finans.liste, brut), gunu.odenenToplam, kurusa(hedef.ciroMiktar + hedef.ciroKesinti)],
    hekim: [
      paraTopla(
        finans.liste.filter((o) => o.doktorAdSoyad === 'İpek Işık'),
        (o) => o.miktar,
      ),
      paraTopla(hakedis.liste, (o) => o.miktar),
    ],
    blokede: [finans.blokedeToplam, kapanis.onlineBlokedeBugun, hedef.ciroBlokede],
    rom: [ozet.aylikOdenenToplam, paraTopla(takvim.gunler, (g) => g.romOdenenToplam), liste.buAyOdenen],
    gider: [paraTopla(giderler, (g) => g.miktar), kapanis.giderToplam],
    borc: [ozet.subeAktifBorc, hedef.subeHastaToplamBorc, paraTopla(hastalar, (h) => Math.max(0, Number(h.kalanBorc)))],
    hastaBorcu: [
      kart.kalan,
      liste.hastalar.find((h) => h.hastaId === VADELI)!.kalanBorc,
      Number(hastalar.find((h) => h.id === VADELI)?.kalanBorc),
    ],
    taksitler: [
      planliOdenmemis(plan.items),
      planliOdenmemis(detay.gecmisDetayList!.map((t) => ({ ...t, gercekDurum: t.durum }))),
      liste.hastalar.find((h) => h.hastaId === VADELI)!.tumPlanlanmisKalan!,
      paraTopla(hastalar.find((h) => h.id === VADELI)!.taksitler!, (t) => t.kalan),
    ],
    bugunVade: [
      vadeler.bugunTutar,
      taksitler(gun),
      Number(kapanis.kontroller!.find((k) => k.kod === 'VADESI_GELEN')!.toplamTutar),
    ],
    yarinVade: [vadeler.yarinTutar, taksitler(gunEkle(gun, 1))],
  }
  // A set of size 1 means that all readings are equal. The name and the readings are part of the
  // comparison so that a failure shows which figure is split and how.
  for (const [ad, degerler] of Object.entries(oku))
    expect([ad, new Set(degerler).size, degerler]).toEqual([ad, 1, degerler])
  return Object.fromEntries(Object.entries(oku).map(([ad, [deger]]) => [ad, deger]))
}

/**
 * The extra fields come last and override the defaults, which is how a cash payment becomes one by
 * card with a commission.
 */
const ode = (miktar: number, ek: object = {}) =>
  post(`hasta/${VADELI}/odeme-ekle`, {
    odemeTarihi: bugun(),
    odemeTurId: 1,
    tedaviTip: 2,
    doktorId: 11,
    miktar,
    kesintiMiktar: 0,
    ...ek,
  })
/** The patient's payment page on the internet, down to the provider's answer. */
async function onlineOde(miktar: number) {
  const istek = { doktorId: 11, tedaviTip: 2, miktar, aciklama: '' }
  const { link } = await post<{ link: string }>(`hasta/${VADELI}/odeme-talep-olustur`, istek)
  const form = new URLSearchParams({ taksit: '1', sonuc: 'ode' })
  // The first three characters of the link are cut off and the rest goes into the address. Any
  // status is accepted, because the outcome is judged by the figures afterwards.
  await api.post(`/api/odeme/${link.slice(3)}/kart`, form, { validateStatus: () => true })
}
/**
 * Looks in the store directly and needs an instalment on exactly that day; once it is postponed,
 * the old date no longer finds it.
 */
const taksitId = (gun: string) => s.depo.planlananOdemeler.find((t) => t.hastaId === VADELI && t.tarih === gun)!.id

/**
 * Each event lists every figure it may change. Payments settle the oldest instalment first: of
 * 5700, yesterday's takes 5000 and today's 700. A payment of 1000 stays within yesterday's and
 * leaves today's sum alone. A held payment lowers the debt but is not yet turnover.
 */
const OLAYLAR: [string, () => Promise<unknown>, Record<string, number>][] = [
  ['a cash payment', () => ode(5700), { ciro: 5700, brut: 5700, hekim: 5700, rom: 5700, borc: -5700, bugunVade: -700 }],
  [
    'a card payment with the bank’s commission',
    () => ode(963, { odemeTurId: 2, taksitSayisi: 1, kesintiMiktar: 37 }),
    { ciro: 963, brut: 1000, hekim: 963, rom: 1000, borc: -1000 },
  ],
  ['an online payment that is held', () => onlineOde(1000), { blokede: 1000, borc: -1000 }],
  [
    'a postponement',
    () => post(`tahsilat/detay/${taksitId('2026-06-15')}/kismi-ertele`, { yeniTarih: '2026-06-16', aciklama: 'Maaş' }),
    { bugunVade: -5000, yarinVade: 5000 },
  ],
  [
    'an expense',
    () =>
      post('finans/gider-ekle', {
        subeId: 1,
        tarih: bugun(),
        miktar: 33.35,
        giderTurId: 1,
        odemeTurId: 1,
        aciklama: 'Kira farkı',
      }),
    { gider: 33.35 },
  ],
]
it.each(OLAYLAR)('all screens count %s alike', async (_ad, yap, degisen) => {
  s = sunucuKur()
  const once = await rakamlar()
  await girisYap('mudur', 1)
  await yap()
  const sonra = await rakamlar()
  // Only figures that moved are kept, so an unexpected change appears as an extra key and fails
  // the test. Rounding removes the remainders of decimal subtraction, as with 33.35.
  const farklar = Object.entries(sonra).flatMap(([ad, deger]) => {
    const fark = kurusa(deger - once[ad])
    return fark ? [[ad, fark]] : []
  })
  // The patient's own debt and open instalments must move by the same sum as the branch's debt,
  // and this is added only for events that touch the debt.
  expect(Object.fromEntries(farklar)).toEqual({
    ...degisen,
    ...('borc' in degisen && { hastaBorcu: degisen.borc, taksitler: degisen.borc }),
  })
})

it('all screens follow a slip with the price, a treatment or a payment, and its correction', async () => {
  s = sunucuKur()
  await girisYap('mudur', 1)
  // This payment is made before the first reading, so it belongs to the state that every
  // correction must restore. It is also the newest in the store, where it is picked up below.
  await ode(7000)
  const once = await rakamlar()
  const odeme = s.depo.odemeler.at(-1)!
  const odemeYaz = (miktar: number) => post(`odeme/${odeme.id}/guncelle`, { ...odeme, miktar })
  const tedavi = s.depo.tedaviler.find((t) => t.hastaId === VADELI)!
  const fiyat = (sonFiyat: number) => post(`plan/${tedavi.planId}/son-fiyat`, { sonFiyat })
  // Each pair is a mistake and the step that undoes it. Deleting the payment must come last: its
  // correction books a new payment, and the id used by the pair before it is then gone.
  const sapmalar: [yanlis: () => Promise<unknown>, dogru: () => Promise<unknown>][] = [
    [() => fiyat(7000), () => fiyat(60_000)],
    [() => fiyat(12_000), () => fiyat(60_000)],
    [() => post(`tedavi/${tedavi.id}/sil`, {}), () => post('tedavi/ekle', tedavi)],
    [() => odemeYaz(60_000), () => odemeYaz(7000)],
    [() => post(`odeme/${odeme.id}/sil`, {}), () => ode(7000)],
  ]
  for (const [yanlis, dogru] of sapmalar) {
    await girisYap('mudur', 1)
    await yanlis()
    const sonra = await rakamlar()
    // After the mistake the instalments must add up to the new debt. The next check makes sure
    // that the mistake had an effect at all.
    expect(sonra.taksitler).toBe(sonra.hastaBorcu)
    expect(sonra.taksitler).not.toBe(once.taksitler)
    await girisYap('mudur', 1)
    await dogru()
    expect(await rakamlar()).toEqual(once)
  }
})

// These moments lie just after a month begins, just before one ends, and in another year.
// Requiring a sum above zero keeps the screens from agreeing merely because all of them are empty.
it.each(['2026-07-01T00:01', '2026-06-30T23:58', '2027-03-01T09:00'])('all screens agree on %s', async (an) => {
  s = sunucuKur(an)
  expect((await rakamlar()).rom).toBeGreaterThan(0)
})

it('counts a held payment from the midnight on which the provider lets it go', async () => {
  s = sunucuKur('2026-06-15T23:59')
  await girisYap('mudur', 1)
  // Demo payments released on the same day are removed, so that only the payment made here can
  // change the figures at midnight.
  s.depo.odemeler = s.depo.odemeler.filter((o) => o.blokeCozulmeTarihi !== '2026-06-16')
  await onlineOde(1000)
  const odeme = s.depo.odemeler.at(-1)!
  odeme.blokeCozulmeTarihi = '2026-06-16'
  const { rom } = await rakamlar()
  // Two minutes pass and nothing else is done, so the change must come from comparing the release
  // date with the clock. The 1000 leaves the held sum and enters the day's and the month's.
  vi.setSystemTime(new Date('2026-06-16T00:01'))
  expect(await rakamlar()).toMatchObject({ ciro: odeme.miktar, brut: 1000, blokede: 0, rom: rom + 1000 })
})
