/*
 * Checks that one fact comes out alike wherever the API reports it: members designed, orders
 * waiting, debts, fitted work and used blocks, and that the reports refuse or narrow what a role
 * may not read. The tests set their scene by writing into s.depo or calling the state machine
 * directly, then ask the API. The signed-in user is shared state: each girisYap decides for whom
 * the following requests are answered, so the order of logins and requests inside the helpers
 * matters.
 */
import { beforeEach, expect, it } from 'vitest'
import type { Bitim } from '../../src/followup/types'
import { alarmda } from '../../src/lab/alarm'
import { acikAsama } from '../../src/lab/asama'
import type { TasarimciFigurleri } from '../../src/lab/cerceve/TasarimciPaneli.vue'
import type { LabHasta } from '../../src/lab/gelen/labHasta'
import { rolSekmeleri } from '../../src/lab/gelen/sekmeler'
import type { LabBlok, LabBlokKullanim } from '../../src/lab/isletme/types'
import type { KlinikOlcuSatir } from '../../src/lab/klinik/klinikOlcu'
import type {
  AkisOzet,
  AsamaKullaniciOzetSatiri,
  HaftalikOzetSatiri,
  OlcuPerformansSatiri,
} from '../../src/lab/rapor/types'
import type { HastaOlcuSatiri, OlcuListeSatiri, OlcuOzetSatiri } from '../../src/lab/types'
import { api, hataDurumu } from '../../src/shared/api'
import { topla } from '../../src/shared/liste/liste'
import type { OlcuTakildiOzet } from '../../src/shared/OlcuTakildiRozet.vue'
import { ayEkle, bugun, gunEkle, gunMetni } from '../../src/shared/tarih'
import { girisYap, sunucuKur, type Sunucu } from '../../test/ekran'
import { hastaBorcu } from '../payments/borc'
import { asamaBaslat, asamaBitir, modelBildir } from './durumMakinesi'
import { islemKategori } from './olcu'

let s: Sunucu
// The server is set up anew each time because the tests change its depo in place. The void keeps
// the hook from returning a value, as Vitest would take a returned function for a cleanup.
beforeEach(() => void (s = sunucuKur()))
const post = async <T>(yol: string, govde: object = {}) => (await api.post<T>(`/api/v2/lab/${yol}`, govde)).data
const al = async <T>(yol: string) => (await api.get<T>(`/api/v2/lab/${yol}`)).data

/** What every screen says of the design stage of laboratory 1. */
async function tasarimRakamlari() {
  // The period is today alone, so a design finished during the test falls into it.
  const gun = { basTarih: bugun(), bitTarih: bugun() }
  await girisYap('labadmin')
  const [haftalik, kisiler, isler, liste, ozet, yuk, bugunku, akis] = [
    await post<HaftalikOzetSatiri[]>('olcu/haftalik-ozet', gun),
    await post<AsamaKullaniciOzetSatiri[]>('olcu/asama-kullanici-ozet', { ...gun, durum: 'E' }),
    await post<OlcuPerformansSatiri[]>('olcu/performans-list', { ...gun, durum: 'E' }),
    await post<OlcuListeSatiri[]>('olcu/list', { labSubeId: 1, durum: 'D' }),
    await post<OlcuOzetSatiri[]>('olcu/ozet'),
    await al<TasarimciFigurleri>('olcu/tasarimci-yuk'),
    await al<TasarimciFigurleri>('olcu/tasarimci-bugun'),
    await post<AkisOzet>('akis/ozet', { basTar: bugun(), bitTar: bugun() }),
  ]
  // The switch of user comes after the figures above, because some of those reports refuse this
  // role. The list below then holds the designer's own work.
  const id = (await girisYap('labtasarim')).user!.id
  const panom = await post<OlcuPerformansSatiri[]>('olcu/performans-list', { ...gun, onlySelf: true })
  const uye = (satirlar: readonly { uyeSayisi: number }[]) => topla(satirlar, (x) => x.uyeSayisi)
  // Waiting designs are orders with status D, while finished ones are stages with code E.
  const tasarim = akis.asamalar.find((a) => a.kod === 'E')
  return {
    biten: [
      uye(haftalik.filter((x) => x.durum === 'E')),
      uye(kisiler),
      topla(isler, (x) => x.uyeAdet),
      bugunku.toplam.uye,
    ],
    kendi: [
      topla(panom, (x) => x.uyeAdet),
      uye(kisiler.filter((x) => x.userId === id)),
      uye(bugunku.items.filter((x) => x.tasarimciId === id)),
    ],
    bekleyen: [topla(liste, (x) => x.uyeAdet), uye(ozet.filter((x) => x.durum === 'D')), yuk.toplam.uye],
    gecen: tasarim ? tasarim.bitimAdet + tasarim.plastikAdet + tasarim.pmmaAdet : 0,
  }
}

it('a finished design moves every figure by its members', async () => {
  // Only a Bitim order of laboratory 1 without an open stage will do, as the test starts the
  // design itself.
  const olcu = s.depo.olculer.find(
    (o) => o.durum === 'D' && o.labSubeId === 1 && islemKategori(s.depo, o) === 'Bitim' && !acikAsama(o.asamalar),
  )!
  const { id: userId } = s.depo.kullanicilar.find((k) => k.kullaniciAdi === 'labtasarim')!
  // The stage is started before the first reading, so that the finishing is the only change
  // between the two.
  asamaBaslat(s.depo, olcu, { userId })
  const once = await tasarimRakamlari()
  // This goes out as labtasarim, whom tasarimRakamlari leaves signed in, so the work counts as
  // that user's own.
  await post(`olcu/${olcu.id}/bitir`, { nextDurum: 'E' })
  const sonra = await tasarimRakamlari()

  const adet = olcu.uyeler.length
  for (const [alan, artis] of [
    ['bekleyen', -adet],
    ['biten', adet],
    ['kendi', adet],
  ] as const) {
    // First the sources must agree among themselves, then each must move by the same amount. With
    // 3 members, biten may go from [4, 4, 4, 4] to [7, 7, 7, 7] and bekleyen from [9, 9, 9] to [6,
    // 6, 6].
    expect(new Set(once[alan]).size, alan).toBe(1)
    expect(sonra[alan]).toEqual(once[alan].map((n) => n + artis))
  }
  // The flow report counts orders rather than members, hence 1 and not adet.
  expect(sonra.gecen).toBe(once.gecen + 1)
})

it('the days of the live status are the sums of the performance list, and finished models', async () => {
  await girisYap('labmanager')
  const model = s.depo.olculer.find((o) => o.labSubeId === 2)!
  modelBildir(s.depo, model, 1, '')
  // The end of the model is written straight into the request's record, which puts it on today's
  // row.
  s.depo.modelTalepler.find((m) => m.olcuId === model.id)!.modelBitimTarihi = `${bugun()} 09:00:00`

  const donem = { basTarih: ayEkle(bugun(), -1), bitTarih: bugun() }
  // Adds up the members under each key, so that both reports can be compared whatever the number
  // and order of their rows: two rows of one key with 3 and 2 members become 5.
  const topluca = (satirlar: readonly (readonly [string, number])[]) => {
    const toplamlar: Record<string, number> = {}
    for (const [anahtar, uye] of satirlar) toplamlar[anahtar] = (toplamlar[anahtar] ?? 0) + uye
    return toplamlar
  }
  const haftalik = await post<HaftalikOzetSatiri[]>('olcu/haftalik-ozet', donem)
  const isler = await post<OlcuPerformansSatiri[]>('olcu/performans-list', donem)
  // Without enough rows the comparison below could hold merely because both sides were nearly
  // empty.
  expect(isler.length).toBeGreaterThan(100)
  const modeller = haftalik.filter((x) => x.durum === 'MODEL')
  expect(modeller.some((x) => x.gun === bugun())).toBe(true)
  // MODEL rows are left out, since they come from the model requests and the performance list is
  // made of stages alone.
  expect(topluca(haftalik.filter((x) => x.durum !== 'MODEL').map((x) => [`${x.gun} ${x.durum}`, x.uyeSayisi]))).toEqual(
    topluca(isler.map((x) => [`${gunMetni(x.tarih)} ${x.durum}`, x.uyeAdet])),
  )
})

it.each(['labmanager', 'labadmin', 'labtasarim', 'labkalite', 'htb_manager'])(
  'the tabs of %s count what their lists hold, also the alarms, after orders have moved',
  async (kim) => {
    const rol = (await girisYap(kim)).user!.role!.ad
    const { id: userId } = s.depo.kullanicilar.find((k) => k.kullaniciAdi === 'labtasarim')!
    const olcu = s.depo.olculer.find((o) => o.durum === 'FR' && o.labSubeId === 1 && !acikAsama(o.asamalar))!
    // Compares each tab's counts with the list behind it, and returns the moved order as often as
    // the lists hold it.
    const sayilar = async () => {
      const ozet = await post<OlcuOzetSatiri[]>('olcu/ozet')
      // TUMLAB is left out of the comparison, which asks for one list per remaining status.
      const asamalar = rolSekmeleri(rol).sekmeler.filter((kod) => kod !== 'TUMLAB')
      const listeler = await Promise.all(asamalar.map((durum) => post<OlcuListeSatiri[]>('olcu/list', { durum })))
      const toplam = (satirlar: OlcuListeSatiri[]) => [satirlar.length, topla(satirlar, (x) => x.uyeAdet)]
      expect(
        asamalar.map((kod) => {
          // A status without orders may have no row in the summary, which then has to match an
          // empty list: 0 for all four counts.
          const x = ozet.find(({ durum }) => durum === kod)
          return [kod, x?.olcuSayisi ?? 0, x?.uyeSayisi ?? 0, x?.alarmOlcuSayisi ?? 0, x?.alarmUyeSayisi ?? 0]
        }),
      ).toEqual(asamalar.map((kod, i) => [kod, ...toplam(listeler[i]), ...toplam(listeler[i].filter(alarmda))]))
      return listeler.flat().filter((x) => x.id === olcu.id)
    }
    // The result is dropped here; the call matters for the comparison inside it, made before
    // anything moves.
    await sayilar()
    asamaBaslat(s.depo, olcu, { userId })
    // The order goes from FR to D and is assigned to labtasarim, so the counts of two statuses
    // change.
    asamaBitir(s.depo, olcu, 'D', { atananTasarimciId: userId }, { userId })
    // On the last day that a design may take, and a day later.
    olcu.tarih = `${gunEkle(bugun(), -3)} 09:00:00`
    // A single element also proves that the order stands on exactly one of the role's tabs.
    expect((await sayilar()).map(alarmda)).toEqual([false])
    olcu.tarih = `${gunEkle(bugun(), -4)} 09:00:00`
    expect((await sayilar()).map(alarmda)).toEqual([true])
  },
)

it('a patient owes the same on every list, and nothing after paying too much', async () => {
  // The clinic's list is asked for branch 1 and status G, so the order must fit both to be found
  // there.
  const { id, hastaId } = s.depo.olculer.find((o) => o.durum === 'G' && o.labSubeId === 1 && o.subeId === 1)!
  const tedavi = s.depo.tedaviler.find((t) => t.hastaId === hastaId)!
  // Reads the patient's debt from the laboratory's list and patient card, then from the clinic's
  // list and payment page, changing user in between.
  const borclar = async () => {
    await girisYap('labmanager')
    const liste = await post<OlcuListeSatiri[]>('olcu/list', { durum: 'G' })
    const { borcOzeti } = await al<LabHasta>(`hasta/${hastaId}`)
    await girisYap('mudur', 1)
    const govde = { subeId: 1, durum: 'G' }
    const klinik = (await api.post<KlinikOlcuSatir[]>('/api/v2/klinik/laboratuvar/list', govde)).data
    const pano = (await api.get<{ kalanBorc: number }>(`/api/v2/klinik/tahsilat/hasta/${hastaId}/detay`)).data
    const satirda = (satirlar: readonly { id: number; kalanBorc: number | null }[]) =>
      satirlar.find((x) => x.id === id)!.kalanBorc
    return [satirda(liste), borcOzeti!.kalanBorc, satirda(klinik), pano.kalanBorc]
  }
  const odenen = hastaBorcu(s.depo, hastaId).toplamOdeme
  // One treatment replaces all of the patient's others, priced at what was paid plus 750. With
  // 2000 paid it costs 2750, which leaves 750.
  s.depo.tedaviler = s.depo.tedaviler.filter((t) => t.hastaId !== hastaId).concat({ ...tedavi, ucret: odenen + 750 })
  expect(await borclar()).toEqual([750, 750, 750, 750])
  s.depo.odemeler.push({ ...s.depo.odemeler[0], hastaId, miktar: 1000, kesintiMiktar: 0 })
  // The further 1000 exceeds the remaining 750 by 250, and the lists must show 0 rather than -250.
  expect(await borclar()).toEqual([0, 0, 0, 0])
})

it('work is fitted, or not, on every screen at once, and so is the promise kept', async () => {
  const olcu = s.depo.olculer.find((o) => o.durum === 'G' && o.labSubeId === 1 && o.subeId === 1)!
  const { id, hastaId } = olcu
  // The badge speaks for the whole patient and the card is read at its first row, so the patient's
  // other orders would blur the result.
  s.depo.olculer = s.depo.olculer.filter((o) => o === olcu || o.hastaId !== hastaId)
  olcu.takildiTarih = null
  // An open promise, the only one the patient keeps, so that sozler[0] is sure to be this one.
  const soz = { ...s.depo.bitimler[0], hastaId, durum: 'ACIK' as const, gerceklesmeKaynak: null }
  s.depo.bitimler = s.depo.bitimler.filter((b) => b.hastaId !== hastaId).concat(soz)
  const klinik = '/api/v2/klinik/laboratuvar'
  const isaretler = async () => {
    await girisYap('labmanager')
    const lab = await al<OlcuListeSatiri>(`olcu/${id}/list-item`)
    await girisYap('htb_manager')
    const rozet = (
      await api.post<Record<string, OlcuTakildiOzet>>('/api/v2/htb/olcu/takildi-map', { hastaIds: [hastaId] })
    ).data[hastaId]
    await girisYap('mudur', 1)
    const donem = { basTar: ayEkle(bugun(), -12), bitTar: bugun() }
    const sayfa = (await api.post<KlinikOlcuSatir[]>(`${klinik}/list`, { subeId: 1, durum: 'Z', ...donem })).data
    const kart = (await api.get<HastaOlcuSatiri[]>(`${klinik}/hasta/${hastaId}/olculer`)).data
    const sozler = (await api.get<Bitim[]>(`/api/v2/klinik/bitim/hasta/${hastaId}`)).data
    // The first four are the fitted marks and the last is the promise. A patient missing from the
    // badge map counts as not fitted.
    return [
      lab.takildi,
      sayfa.find((x) => x.id === id)!.takildi,
      kart[0].takildi,
      Boolean(rozet?.takiliAdet),
      sozler[0].durum === 'GERCEKLESTI',
    ]
  }
  // Five equal flags, one for each entry that isaretler returns.
  const hepsi = (takildi: boolean) => Array<boolean>(5).fill(takildi)
  const isaretle = (takildi: boolean) => api.post(`${klinik}/${id}/takildi`, { takildi })
  expect(await isaretler()).toEqual(hepsi(false))
  await isaretle(true)
  expect(await isaretler()).toEqual(hepsi(true))
  await isaretle(false)
  expect(await isaretler()).toEqual(hepsi(false))
  // The bulk address must have the same effect as the single one, so it starts again from
  // unfitted.
  await api.post(`${klinik}/toplu-takildi`, { olcuIds: [id], takildi: true })
  expect(await isaretler()).toEqual(hepsi(true))
  // The laboratory takes the work back onto the bench.
  await girisYap('labmanager')
  // Sending the order back to E1 has to clear the mark and reopen the promise as well, without a
  // call to takildi.
  await post('olcu/durum-degistir', { id, durum: 'E1' })
  expect(await isaretler()).toEqual(hepsi(false))
})

it('the stock counts of a block what its usage lists', async () => {
  await girisYap('labmanager')
  // The order needs at least two members, because two of them are put on the block below.
  const olcu = s.depo.olculer.find((o) => o.labSubeId === 1 && o.uyeler.length > 1)!
  const { id: blokId } = s.depo.labBloklar.find((b) => b.labSubeId === 1 && b.durum === 'B')!
  const adetler = async () => {
    const bloklar = await post<LabBlok[]>('blok/list', { durum: 'Z' })
    // The long period is meant to take in each use of a block, as the stock counts know no period.
    const kullanim = await post<LabBlokKullanim[]>('blok/analiz', { basTarih: '2000-01-01', bitTarih: bugun() })
    for (const blok of bloklar) {
      const onun = kullanim.filter((k) => k.blokId === blok.id)
      // An order that uses a block twice counts once in olcuAdet, while its members add up in
      // uyeAdet.
      expect([blok.olcuAdet, blok.uyeAdet]).toEqual([
        new Set(onun.map((k) => k.olcuId)).size,
        topla(onun, (k) => k.uyeSayisi),
      ])
    }
    return bloklar.find((b) => b.id === blokId)!.uyeAdet
  }
  const once = await adetler()
  const uyeNoList = olcu.uyeler.slice(0, 2).map((u) => u.disNo)
  await post(`olcu/${olcu.id}/blok/ekle`, { blokId, uyeNoList })
  expect(await adetler()).toBe(once + 2)
  // Read before the deletion, and including the 2 just added. If the block stood at 10 with 1 from
  // this order, it goes to 12, eskiler is 3, and deleting the order leaves 9.
  const eskiler = topla(
    s.depo.olcuBloklari.filter((e) => e.olcuId === olcu.id && e.blokId === blokId),
    (e) => e.uyeNoList.length,
  )
  await post(`olcu/${olcu.id}/sil`)
  expect(await adetler()).toBe(once + 2 - eskiler)
})

// The first three are refused for their role, the last for naming a laboratory that isn't among
// the user's own.
it.each([
  ['labtasarim', 'olcu/haftalik-ozet', {}],
  ['labtasarim', 'akis/ozet', {}],
  ['mudur', 'olcu/performans-list', {}],
  ['labadmin', 'olcu/performans-list', { labSubeId: 2 }],
])('refuses %s %s %o', async (kullanici, yol, ek) => {
  await girisYap(kullanici)
  // Both spellings of the period are sent, because akis/ozet reads other names than the order
  // reports.
  const donem = { basTarih: bugun(), bitTarih: bugun(), basTar: bugun(), bitTar: bugun() }
  // The error is turned into its status first, so that the test can expect a plain 403.
  await expect(post(yol, { ...donem, ...ek }).catch((e: unknown) => Promise.reject(hataDurumu(e)))).rejects.toBe(403)
})

it('shows others than managers their own work alone, whatever they ask for', async () => {
  await girisYap('labtasarim')
  const isler = await post<OlcuPerformansSatiri[]>('olcu/performans-list', {
    basTarih: ayEkle(bugun(), -1),
    bitTarih: bugun(),
    onlySelf: false,
  })
  // The one name also proves that the list isn't empty, which would give [].
  expect([...new Set(isler.map((x) => x.userAdSoyad))]).toEqual(['Tasarım Teknisyen'])
})
