/*
 * Checks the performance screen from its period names up to the agreement of its figures with
 * other screens. The first cases call functions directly, the next two work the page as a manager
 * and as an agent, and the last compares the answers of several endpoints for June 2026 after a
 * user has gone. There the order matters: the open leads are noted before the user is removed, and
 * the figures are read afterwards as a manager.
 */
import { expect, it } from 'vitest'
import { girisYap, istemci, sayfaAc, sayfaMetni, sunucuKur, tikla } from '../../../test/ekran'
import { topla } from '../../shared/liste/liste'
import type { IsYuku } from '../cerceve/isYuku'
import type { GorusmeListesi } from '../gorusme/types'
import type { PerformansGunlukListe } from '../karne/types'
import type { PrimListeSatir } from '../prim/prim'
import type { LeadSatir } from '../types'
import { LISTELER } from './listeler'
import { donemAdi } from './performans'
import type { PerformansOzet } from './types'

// 4 January 2026 is a Sunday and ends the week begun on 29 December; the year shown is that of the
// week's end. One day later a new week starts.
it.each([
  ['gunluk', '2026-03-05', '5 Mart 2026 Per'],
  ['haftalik', '2026-01-04', '29 Aralık – 4 Ocak 2026'],
  ['haftalik', '2026-01-05', '5 Ocak – 11 Ocak 2026'],
  ['aylik', '2026-02-28', 'Şubat 2026'],
] as const)('%s %s reads %s', (mod, donem, ad) => {
  expect(donemAdi(mod, donem)).toBe(ad)
})

it('a call that nobody is known for stands by its number', () => {
  const cagri = { id: 1, hastaAd: null, hastaSoyad: null, phoneNumber: '05321234567' }
  expect(LISTELER.arama.sutunlar.find((s) => s.alan === 'hasta')!.deger!(cagri)).toBe('0532 123 45 67')
})

it('a manager asks for the figures; the list behind one has as many rows as it says', async () => {
  sunucuKur()
  await girisYap('dijital_manager')
  await sayfaAc('/crm/performans')
  // No card may stand there before the manager has pressed the load button.
  expect(document.querySelector('article')).toBeNull()
  await tikla('Aylık')
  await tikla('Yükle')
  // Only a card with a button for the agreed amounts will do, so the label is searched for inside
  // each card.
  const kart = [...document.querySelectorAll('article')].find((k) => k.querySelector('[aria-label^="Anlaşma"]'))!
  for (const ad of ['G.Notu', 'Arama Sayısı', 'Randevu']) {
    const dugme = kart.querySelector<HTMLElement>(`[aria-label^="${ad}:"]`)!
    const adet = dugme.textContent!.trim()
    // Other cards can have buttons with the same label, so the press is confined to this card;
    // nth-of-type counts from 1, hence the added one.
    await tikla(
      dugme.getAttribute('aria-label')!,
      `article:nth-of-type(${[...document.querySelectorAll('article')].indexOf(kart) + 1}) button`,
    )
    expect(sayfaMetni()).toContain(`${adet} kayıt`)
    // Closed before the next round, so that its count is not read from the former list.
    await tikla('Kapat')
  }
})

it('an agent sees the own figures at once, and no list of patients behind the amounts', async () => {
  sunucuKur()
  await girisYap('dijital_user')
  await sayfaAc('/crm/performans')
  // The agent's card is there without a press on the load button.
  expect(document.querySelectorAll('article')).toHaveLength(1)
  await tikla('Aylık')
  expect(sayfaMetni()).toContain('Haziran 2026')
  expect(document.querySelector('article [aria-label^="Anlaşma"]')).toBeNull()
})

it.each(['sil', 'block'])(
  'rows add up to the totals after %s; open leads then wait for the managers',
  async (islem) => {
    const { depo } = sunucuKur()
    const giden = depo.kullanicilar.find((k) => k.kullaniciAdi === 'dijital_user')!
    // Open means code 0 or 9. Both lists are fixed now, because the removal below may change who
    // owns the leads.
    const acik = depo.adaylar.filter((a) => a.durumu === 0 || a.durumu === 9)
    const gidenin = acik.filter((a) => a.sorumluId === giden.id)
    // With no open lead of this agent the last check would hold for an empty list and prove
    // nothing.
    expect(gidenin.length).toBeGreaterThan(0)
    await girisYap('admin')
    await istemci.post(`/api/v2/admin/user/${giden.id}/${islem}`)
    const { user } = await girisYap('dijital_manager')
    // Gives the manager a note inside the month, so the rows add up only if work of somebody other
    // than an agent is counted as well.
    depo.gorusmeNotlari.push({
      ...depo.gorusmeNotlari[0],
      id: depo.yeniId(),
      userId: user!.id,
      createDate: '2026-06-15',
    })

    const post = async <T>(yol: string, govde: object = {}) => (await istemci.post<T>(`/api/crm/${yol}`, govde)).data
    const { sorumlular, ozet } = await post<PerformansOzet>('performans/ozet', { mod: 'aylik', donem: '2026-06-15' })
    expect(topla(sorumlular, (s) => s.gorusmeNotu)).toBe(ozet!.toplamGorusme)
    expect(topla(sorumlular, (s) => s.randevu)).toBe(ozet!.toplamRandevu)
    expect(topla(sorumlular, (s) => s.anlasmaTl)).toBe(ozet!.toplamAnlasma)
    // Compared with the number from before the removal: no open lead may drop out along with its
    // owner.
    expect(topla(sorumlular, (s) => s.toplamBekleyen)).toBe(acik.length)
    const prim = await post<PrimListeSatir[]>('prim/skala/tum-liste', { ay: 6, yil: 2026 })
    // The bonus list is a separate request, yet has to arrive at the same agreed amount.
    expect(topla(prim, (s) => s.genelToplam)).toBe(ozet!.toplamAnlasma)

    const aralik = { basTar: '2026-06-01', bitTar: '2026-06-30' }
    const { gunler } = await post<PerformansGunlukListe>('performans-gunluk/liste', aralik)
    expect(topla(gunler, (g) => g.gorusmeNot)).toBe(ozet!.toplamGorusme)
    // The dates are compared as text, which works as they begin with year, month and day. The
    // upper bound is the 16th, so that every time on the 15th still counts.
    const planlanan = depo.followuplar.filter(
      (f) => f.status !== 3 && f.planAt.startsWith('2026-06') && f.planAt < '2026-06-16',
    )
    expect(topla(gunler, (g) => g.takipKuyruk)).toBe(planlanan.length)
    const notlar = await post<GorusmeListesi>('gorusme/list', { bas: aralik.basTar, bit: aralik.bitTar })
    expect(topla(notlar.ozet, (s) => s.toplam)).toBe(notlar.total)

    const { toplam, satirlar } = await post<IsYuku>('is-yuku')
    expect(toplam.aranmayan + toplam.donulecek).toBe(acik.length)
    // The row for leads without an agent has an id of its own, which serves below as the filter
    // for the lead list.
    const sahipsiz = satirlar.find((s) => s.sorumluAd === 'Sorumlusuz')!
    const leadler = await post<LeadSatir[]>('leads', {
      baslamaTarih: '2020-01-01',
      bitisTarih: '2026-06-15',
      sorumluJson: { id: sahipsiz.sorumluId },
    })
    // The leads may come in any order and among others; what counts is that none of the departed
    // agent's is missing.
    expect(leadler.map((l) => l.id)).toEqual(expect.arrayContaining(gidenin.map((a) => a.id)))
  },
)
