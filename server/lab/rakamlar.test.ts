import { beforeEach, expect, it } from 'vitest'
import { acikAsama } from '../../src/lab/asama'
import type { TasarimciFigurleri } from '../../src/lab/cerceve/TasarimciPaneli.vue'
import type {
  AkisOzet,
  AsamaKullaniciOzetSatiri,
  HaftalikOzetSatiri,
  OlcuPerformansSatiri,
} from '../../src/lab/rapor/types'
import type { OlcuListeSatiri, OlcuOzetSatiri } from '../../src/lab/types'
import { api, hataDurumu } from '../../src/shared/api'
import { topla } from '../../src/shared/liste'
import { ayEkle, bugun, gunMetni } from '../../src/shared/tarih'
import { girisYap, sunucuKur, type Sunucu } from '../../test/ekran'
import { asamaBaslat, modelBildir } from './durumMakinesi'
import { islemKategori } from './olcu'

let s: Sunucu
beforeEach(() => void (s = sunucuKur()))
const post = async <T>(yol: string, govde: object = {}) => (await api.post<T>(`/api/v2/lab/${yol}`, govde)).data
const al = async <T>(yol: string) => (await api.get<T>(`/api/v2/lab/${yol}`)).data

/** What every screen says of the design stage of laboratory 1. */
async function tasarimRakamlari() {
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
  const id = (await girisYap('labtasarim')).user!.id
  const panom = await post<OlcuPerformansSatiri[]>('olcu/performans-list', { ...gun, onlySelf: true })
  const uye = (satirlar: readonly { uyeSayisi: number }[]) => topla(satirlar, (x) => x.uyeSayisi)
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
  const olcu = s.depo.olculer.find(
    (o) => o.durum === 'D' && o.labSubeId === 1 && islemKategori(s.depo, o) === 'Bitim' && !acikAsama(o.asamalar),
  )!
  const { id: userId } = s.depo.kullanicilar.find((k) => k.kullaniciAdi === 'labtasarim')!
  asamaBaslat(s.depo, olcu, { userId })
  const once = await tasarimRakamlari()
  await post(`olcu/${olcu.id}/bitir`, { nextDurum: 'E' })
  const sonra = await tasarimRakamlari()

  const adet = olcu.uyeler.length
  for (const [alan, artis] of [
    ['bekleyen', -adet],
    ['biten', adet],
    ['kendi', adet],
  ] as const) {
    expect(new Set(once[alan]).size, alan).toBe(1)
    expect(sonra[alan]).toEqual(once[alan].map((n) => n + artis))
  }
  expect(sonra.gecen).toBe(once.gecen + 1)
})

it('the days of the live status are the sums of the performance list, and finished models', async () => {
  await girisYap('labmanager')
  const model = s.depo.olculer.find((o) => o.labSubeId === 2)!
  modelBildir(s.depo, model, 1, '')
  s.depo.modelTalepler.find((m) => m.olcuId === model.id)!.modelBitimTarihi = `${bugun()} 09:00:00`

  const donem = { basTarih: ayEkle(bugun(), -1), bitTarih: bugun() }
  const topluca = (satirlar: readonly (readonly [string, number])[]) => {
    const toplamlar: Record<string, number> = {}
    for (const [anahtar, uye] of satirlar) toplamlar[anahtar] = (toplamlar[anahtar] ?? 0) + uye
    return toplamlar
  }
  const haftalik = await post<HaftalikOzetSatiri[]>('olcu/haftalik-ozet', donem)
  const isler = await post<OlcuPerformansSatiri[]>('olcu/performans-list', donem)
  expect(isler.length).toBeGreaterThan(100)
  const modeller = haftalik.filter((x) => x.durum === 'MODEL')
  expect(modeller.some((x) => x.gun === bugun())).toBe(true)
  expect(topluca(haftalik.filter((x) => x.durum !== 'MODEL').map((x) => [`${x.gun} ${x.durum}`, x.uyeSayisi]))).toEqual(
    topluca(isler.map((x) => [`${gunMetni(x.tarih)} ${x.durum}`, x.uyeAdet])),
  )
})

it.each([
  ['labtasarim', 'olcu/haftalik-ozet', {}],
  ['labtasarim', 'akis/ozet', {}],
  ['mudur', 'olcu/performans-list', {}],
  ['labadmin', 'olcu/performans-list', { labSubeId: 2 }],
])('refuses %s %s %o', async (kullanici, yol, ek) => {
  await girisYap(kullanici)
  const donem = { basTarih: bugun(), bitTarih: bugun(), basTar: bugun(), bitTar: bugun() }
  await expect(post(yol, { ...donem, ...ek }).catch((e: unknown) => Promise.reject(hataDurumu(e)))).rejects.toBe(403)
})

it('shows others than managers their own work alone, whatever they ask for', async () => {
  await girisYap('labtasarim')
  const isler = await post<OlcuPerformansSatiri[]>('olcu/performans-list', {
    basTarih: ayEkle(bugun(), -1),
    bitTarih: bugun(),
    onlySelf: false,
  })
  expect([...new Set(isler.map((x) => x.userAdSoyad))]).toEqual(['Tasarım Teknisyen'])
})
