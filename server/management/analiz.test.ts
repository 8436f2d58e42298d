/*
 * Checks the management figures against each other rather than against fixed sums. The first test
 * asks for the branches' summary, the doctors' analysis and the treatment prices over the same
 * branches and month, and expects their totals to agree. The second sends requests that must be
 * refused, each with its status and a text.
 */
import { expect, it } from 'vitest'
import type { HekimAnalizi } from '../../src/management/analiz/hekim/types'
import type { TedaviFiyatAnalizi } from '../../src/management/analiz/tedaviFiyat/types'
import type { SubeOzet } from '../../src/management/types'
import { paraTopla } from '../../src/shared/liste/liste'
import { api } from '../../src/shared/api'
import { girisYap, sunucuKur } from '../../test/ekran'

const post = async <T>(yol: string, govde: object) => (await api.post<T>(`/api/v2/ceo/${yol}`, govde)).data
const FIYAT = { durum: 'O', ayAdet: 12, sadeceAna: false }

it('the doctors’ figures and the prices come to what the branches’ summary says', async () => {
  const { depo } = sunucuKur()
  await girisYap('ceo')
  const istek = { subeIds: [1, 2, 3], basTar: '2026-06-01', bitTar: '2026-06-30' }
  const { toplam } = await post<SubeOzet>('sube-ozet/list', istek)
  const hekim = await post<HekimAnalizi>('hekim/analiz', istek)
  const harici = paraTopla(
    depo.odemeHariciler.filter(
      (o) => o.odemeTarihi >= istek.basTar && [1, 2, 3].includes(depo.hastalar.find((h) => h.id === o.hastaId)!.subeId),
    ),
    (o) => o.miktar,
  )
  // Without any such payment the next line would not show that the summary's turnover holds them
  // and the doctors' does not.
  expect(harici).toBeGreaterThan(0)
  expect(hekim.toplam!.ciro + harici).toBeCloseTo(toplam!.ciroMiktar)
  expect(hekim.toplam!.onay).toBeCloseTo(toplam!.anlasmaMiktar + toplam!.anlasmaMiktarOrto)
  expect(hekim.toplam).toMatchObject({
    kesinlesmemis: toplam!.kesinlesmemisMiktar,
    blokede: toplam!.blokedeMiktar,
    takilanImplant: toplam!.takilanImplantAdet,
    baglananImplant: toplam!.implantBaglamaAdet,
  })
  // The field's name stands on both sides so that a failure tells which figure is off.
  for (const alan of ['onay', 'kesinlesmemis', 'ciro', 'donemBorc', 'bakiye', 'takilanImplant'] as const)
    expect([alan, paraTopla(hekim.satirlar, (s) => s[alan])]).toEqual([alan, hekim.toplam![alan]])

  const fiyat = await post<TedaviFiyatAnalizi>('tedavi-fiyat/list', { ...istek, ...FIYAT })
  // The prices look back from the month of bitTar and not from basTar: twelve months ending in
  // June 2026 begin in July 2025.
  expect([fiyat.aylar[0], fiyat.aylar.at(-1), fiyat.basTar]).toEqual(['2025-07', '2026-06', '01.07.2025'])
  expect(paraTopla(fiyat.satirlar, (s) => s.toplamlar.at(-1))).toBeCloseTo(hekim.toplam!.onay)
  for (const s of fiyat.satirlar) {
    expect(paraTopla(s.subeler, (b) => b.adet)).toBe(s.toplamAdet)
    // The change is a percentage from the first month with a price to the last: 1000 and then 1250
    // give 25. With fewer than two such months it is null.
    const dolu = s.ortalamalar.filter((o) => o !== null)
    if (dolu.length > 1) expect(dolu[0] * (1 + s.degisim! / 100)).toBeCloseTo(dolu.at(-1)!)
    else expect(s.degisim).toBeNull()
  }
})

it.each([
  ['mudur', 'hekim/analiz', {}, 403],
  ['ceo', 'hekim/analiz', { subeIds: [] }, 400],
  ['ceo', 'hekim/analiz', { subeIds: [1, 99] }, 403],
  ['ceo', 'hekim/analiz', { bitTar: '2026-05-01' }, 400],
  ['ceo', 'tedavi-fiyat/list', { ...FIYAT, ayAdet: 1200 }, 400],
])('refuses %s at %s with %o', async (kim, yol, ek, durum) => {
  sunucuKur()
  await girisYap(kim)
  // What the case brings replaces the valid fields, so each request is wrong in one point only, or
  // is sent by the wrong user.
  const govde = { subeIds: [1], basTar: '2026-06-01', bitTar: '2026-06-30', ...ek }
  const yanit = await api.post(`/api/v2/ceo/${yol}`, govde, { validateStatus: () => true })
  expect([yanit.status, typeof yanit.data]).toEqual([durum, 'string'])
})
