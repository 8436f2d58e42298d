/*
 * Checks the tempo figures at three levels: the pure calculations, the text of the mounted card,
 * and the server's working out of a day from raw records. All of it runs on a frozen clock and one
 * store, emptied of activity before the first test. The last test fills that store, so tests that
 * need an empty day belong before it.
 */
import { mount } from '@vue/test-utils'
import { beforeAll, expect, it, vi } from 'vitest'
import { sorumluTemposu, tempoPanosu } from '../../../server/crm/tempo'
import { depoKur, type Depo } from '../../../server/store'
import { cubukBoyu, dilimSkoru, gorusmeSonuclari, molaOzeti, type TempoDilim, type TempoSatir } from './tempo'
import TempoKart from './TempoKart.vue'

/**
 * Lies inside the 14-16 slice, which is why the last test expects that slice to be unfinished.
 */
const SIMDI = '2026-06-15T15:20:00'
let depo: Depo
let satir: TempoSatir
/**
 * Starts from the idle agent's row, so a test names only the figures it is about.
 */
const gun = (ek: Partial<TempoSatir>) => ({ ...satir, ...ek })
/** Nobody has done anything yet. */
beforeAll(() => {
  // Only Date is faked; timers and promises run as usual.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(SIMDI) })
  depo = depoKur()
  depo.gorusmeNotlari = []
  depo.aramaKayitlari = []
  depo.chatMesajlari = []
  depo.crmRandevular = []
  satir = tempoPanosu(depo).sorumlular[0]
})

// 10-14 gives (3 + 5) / 4 = 2. Without call reports, 14-16 gives 2 * 3 / 2 = 3. A label without an
// end, or with an end equal to its start, counts as two hours: 2 / 2 = 1.
it.each([
  ['10-14', 3, 5, false, 2],
  ['14-16', 2, 0, true, 3],
  ['14', 1, 1, false, 1],
  ['16-16', 1, 1, false, 1],
])('scores the slice %s by the hour', (label, gorusme, arama, callLoggerYok, skor) => {
  const dilim: TempoDilim = { label, gorusme, arama, dk: 0, tam: true }
  expect(dilimSkoru({ callLoggerYok }, dilim)).toBe(skor)
})

it('draws a bar for whoever did anything, and none without a scale', () => {
  // In turn: half the scale; 0.25 percent raised to the minimum of 4; no work; no scale; and 225
  // percent cut to 100.
  expect([cubukBoyu(2, 4), cubukBoyu(0.01, 4), cubukBoyu(0, 4), cubukBoyu(2, 0), cubukBoyu(9, 4)]).toEqual([
    50, 4, 0, 0, 100,
  ])
})

it('tells lunch from idle time', () => {
  // Lunch runs from 12:30 to 13:30. The first break shares 30 of its 60 minutes, exactly half, and
  // is lunch; the second shares 10 of 30 and is not. The empty start gives NaN, which counts as no
  // overlap, so all 20 minutes are idle.
  const ozet = molaOzeti([
    { bas: '12:00', bit: '13:00', dk: 60 },
    { bas: '13:20', bit: '13:50', dk: 30 },
    { bas: '', bit: '15:00', dk: 20 },
  ])
  expect(ozet.satirlar.map((m) => [m.yemek, m.yemekDk, m.bostaDk])).toEqual([
    [true, 30, 30],
    [false, 10, 20],
    [false, 0, 20],
  ])
  expect([ozet.yemekDk, ozet.bostaDk]).toEqual([40, 70])
})

it('shows notes without a known result as "diğer"', () => {
  // The known results add up to 7 of 10 notes, which leaves 3 for the rest.
  const s = gun({ gorusmeToplam: 10, funnelRandevu: 4, funnelTakip: 2, funnelOlumsuz: 1 })
  expect(gorusmeSonuclari(s).map((x) => `${x.adet} ${x.ad}`)).toEqual(['4 randevu', '2 takip', '1 olumsuz', '3 diğer'])
})

it('leaves out what an agent without call reports has not, and what the host tells elsewhere', () => {
  const metin = (s: TempoSatir, ek = {}) => mount(TempoKart, { props: { s, ...ek } }).text()
  const olculen = gun({ callLoggerYok: false, ortDkHasta: 3.25, flagNot: 'ekip altı', donulecekKuyruk: 2 })
  // The s flag lets the dots cross line breaks, so the pattern also fixes the order of the parts.
  expect(metin(olculen, { ekipOrtDk: 4 })).toMatch(/ekip ortalamasının altında.*3,3dk \/ hasta.*ekip ⌀ 4.*dönülecek/s)
  const olculmeyen = metin(gun({ callLoggerYok: true, flagNot: 'ekip altı' }), { gunSonu: true })
  expect(olculmeyen).toMatch(/arama verisi yok.*CallLogger/s)
  expect(olculmeyen).not.toMatch(/arama ·|dk \/ hasta|Şimdi yapılacak|kuyruk temiz/)
})

it("works the day out of the agent's own records", () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(SIMDI) })
  const [ilk, ikinci] = depo.kullanicilar.filter((k) => k.kullaniciAdi.startsWith('dijital_user')).map((k) => k.id)
  const [a, b] = depo.adaylar.filter((x) => x.sorumluId === ilk).map((x) => x.id)
  const not = (userId: number, adayId: number, saat: string, durumu: number) =>
    depo.gorusmeNotlari.push({
      id: depo.yeniId(),
      adayId,
      userId,
      durumu,
      olumsuzKategori: null,
      icerik: '',
      createDate: `2026-06-15 ${saat}:00`,
    })
  // The duration is in seconds, and each call belongs to the first agent.
  const ara = (adayId: number, saat: string, duration: number) =>
    depo.aramaKayitlari.push({
      id: depo.yeniId(),
      adayId,
      sorumluId: ilk,
      callType: 'OUTGOING',
      duration,
      sesVar: false,
      callDate: `2026-06-15 ${saat}:00`,
      phoneNumber: '',
      responsibleNumber: '',
    })
  const yaz = (adayId: number, saat: string) =>
    depo.chatMesajlari.push({
      id: depo.yeniId(),
      adayId,
      mesajType: 0,
      messageFromPhone: '',
      content: '?',
      userId: null,
      createDate: `2026-06-15 ${saat}:00`,
    })
  yaz(a, '10:50')
  ara(a, '11:00', 600)
  not(ilk, a, '11:10', 3)
  not(ilk, a, '11:20', 12)
  // Three seconds count as a call but not as a talk: two calls, one patient spoken to. They also
  // shorten the break until 14:30 from 170 to 169 whole minutes.
  ara(b, '11:40', 3)
  not(ilk, b, '14:30', 10)
  // Nothing follows this message, so it is the one still waiting for an answer.
  yaz(b, '15:00')
  // A colleague's note on the same candidate, which must not enter the first agent's three.
  not(ikinci, b, '10:05', 1)

  const { kart, sira, saat, ekipOrtDkHasta } = sorumluTemposu(depo, ilk)
  expect([sira, saat, ekipOrtDkHasta]).toEqual([1, '15:20', 10])
  // Fields not listed here are not compared, but the arrays must have exactly these entries.
  expect(kart).toMatchObject({
    gorusmeToplam: 3,
    gorusmeFarkliHasta: 2,
    aramaToplam: 2,
    konusulanHasta: 1,
    dkToplam: 10,
    ortDkHasta: 10,
    funnelTakip: 1,
    funnelRandevu: 1,
    cevapZamaninda: 1,
    cevapGec: 0,
    cevapsizBekleyen: 1,
    molalar: [
      { bas: '11:20', bit: '11:40', dk: 20 },
      { bas: '11:40', bit: '14:30', dk: 169 },
    ],
    dilimler: [
      { label: '10-14', gorusme: 2, arama: 2, dk: 10, tam: true },
      { label: '14-16', gorusme: 1, arama: 0, dk: 0, tam: false },
    ],
  })
})
