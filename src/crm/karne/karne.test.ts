/*
 * Checks the scorecard sums, the judged cells of the daily table, the texts and groups of the
 * lists behind a figure, and the tempo list, all on plain objects without a server. Small builders
 * fill in an agent and a date and leave the other figures undefined, so a case names just what it
 * is about and also shows how absent figures are read. Several cases sit right at a threshold or
 * on a tie, where a changed comparison shows first.
 */
import { expect, test } from 'vitest'
import {
  BOS_LISTE,
  calismisMi,
  enIyi,
  gununSayilari,
  karneSatirlari,
  karneSirala,
  listeyiOku,
  oranTonu,
  tutar,
} from './karne'
import { cagriSuresi } from '../aday'
import { cipSayilari, aramaGrupla, detayMetni, type DetaySatir } from './detay'
import { komutaSatiri, komutaSirala } from './komuta'
import { dilimi, isisi, panoSirala } from './pano'
import type { TempoSatir } from '../tempo/tempo'
import type { PerformansGunluk } from './types'

/** Servers leave out what is 0. */
const gun = (ek: Partial<PerformansGunluk>) =>
  ({
    tarih: '2026-06-01',
    sorumluId: 1,
    sorumluAdSoyad: 'Ayşe Ak',
    subeAd: 'Şişli',
    ...ek,
  }) as PerformansGunluk

// Each day brings 4 + 1 = 5 leads, so three days make 15; sureliMesaj is no part of that.
test('a range takes its own figures, and sums the days where it has none', () => {
  const gunler = [2, 2, 1].map((randevuVerilen, i) =>
    gun({ tarih: `2026-06-0${i + 1}`, randevuVerilen, gelenData: 4, devralinan: 1, sureliMesaj: 3, onaylananTl: 10 }),
  )
  // The null part is dropped by listeyiOku, so the empty map of BOS_LISTE stays and the lookup by
  // agent finds nothing. The days are then summed: 2 + 2 + 1 = 5, and 5 of 15 is 33 percent.
  const [toplanan] = karneSatirlari(listeyiOku({ gunler, randevuVerilen: null! }))
  expect(toplanan).toMatchObject({ randevuVerilen: 5, gelenMeta: 15, randevuOrani: 33, onaylananTl: 30, gorusmeNot: 0 })
  expect(toplanan.onaylananYeni).toBeUndefined()
  // The map's 4 replaces the sum of 5, while the leads have no map and stay at 15, so the rate
  // becomes 4 of 15, or 27 percent.
  const [satir] = karneSatirlari({
    ...BOS_LISTE,
    gunler,
    randevuVerilen: { 1: [4, 3, 1] },
    onaylananKirilim: { 1: [2, 1, 1] },
  })
  expect(satir).toMatchObject({ randevuVerilen: 4, randevuYeni: 3, randevuEski: 1, randevuOrani: 27, onaylananYeni: 1 })
  expect(gununSayilari(gunler[0])).toMatchObject({ gelenMeta: 5, aramaHasta: 0, gorusmeNot: 0 })
})

// Agent 2 has figures that calismisMi doesn't add up, so the sum is 0 and the row goes. Agent 1
// stays on manuelAtama alone and has no leads, which is why both rates must be 0 and not NaN.
test('who only has timed messages or call minutes is left out', () => {
  const satirlar = karneSatirlari({
    ...BOS_LISTE,
    gunler: [
      gun({ sorumluId: 2, aramaDk: 30, sureliMesaj: 2 }),
      gun({ sorumluId: 1, manuelAtama: 1 }),
      gun({ sorumluId: 3, gorusmeHasta: 1 }),
    ],
  })
  expect(satirlar.filter(calismisMi).map((s) => s.sorumluId)).toEqual([1, 3])
  expect(satirlar[0]).toMatchObject({ randevuOrani: 0, donusumOrani: 0 })
})

// Agents 2 and 3 tie at 5. Sorted downwards by onaylananTl agent 3 stands first, upwards agent 2
// does, so the winner depends on the order of the rows handed in. A column without a figure above
// 0 has no winner.
test('on a tie the trophy goes to whoever stands higher', () => {
  const satirlar = karneSatirlari({
    ...BOS_LISTE,
    gunler: [3, 5, 5].map((randevuVerilen, i) => gun({ sorumluId: i + 1, randevuVerilen, onaylananTl: i })),
  })
  expect(enIyi(karneSirala(satirlar, 'onaylananTl', 'azalan'), 'randevuVerilen')).toBe(3)
  expect(enIyi(karneSirala(satirlar, 'onaylananTl', 'artan'), 'randevuVerilen')).toBe(2)
  expect(enIyi(satirlar, 'aramaDk')).toBeNull()
})

test.each([
  [30, 'success'],
  [29, 'warning'],
  [15, 'warning'],
  [14, 'error'],
])('a rate of %i is %s', (oran, ton) => expect(oranTonu(oran)).toBe(ton))

// 59.6 seconds must be rounded before it is split into minutes, or it would read as 59 or 60
// seconds instead of a full minute.
test('figures read as the tables write them', () => {
  expect([0, null, 1234.5].map(tutar)).toEqual(['0', '0', '1.235₺'])
  expect([0, 45, 59.6, 125].map(cagriSuresi)).toEqual(['0sn', '45sn', '1dk 0sn', '2dk 5sn'])
})

/** Column by the name of its figure: what it says, the line below, and its colour. */
const hucre = (ek: Partial<PerformansGunluk>, sira: number) => {
  const { yazi, alt, bant } = komutaSatiri(gun(ek)).hucreler[sira]
  return [yazi, alt, bant]
}
/**
 * Positions in the hucreler of komutaSatiri, where 0 is the incoming leads. They have to follow
 * when a column is added or moved.
 */
const [CEVAP, TAKIP, KALITE, KAPANIS] = [1, 2, 3, 5]
// An empty day is judged differently by column: nobody waiting is green, an empty queue or no
// negative talks is grey, but 0 minutes of calls is red. With 11 calls for 10 due the coverage is
// 110 percent and no shortfall is written.
test.each<[number, Partial<PerformansGunluk>, string[]]>([
  [CEVAP, {}, ['✓', 'bekleyen yok', 'yesil']],
  [CEVAP, { cevapZamaninda: 4 }, ['✓', '4 zamanında', 'yesil']],
  [CEVAP, { cevapBekleyen: 2 }, ['2 bekliyor', '0 zamanında · 2 geç', 'sari']],
  [CEVAP, { cevapBekleyen: 3, cevapZamaninda: 1 }, ['3 bekliyor', '1 zamanında · 3 geç', 'kirmizi']],
  [TAKIP, {}, ['–', '0/0', 'gri']],
  [TAKIP, { takipKuyruk: 100, takipAranan: 85 }, ['%85', '85/100 · 15 aranmadı', 'yesil']],
  [TAKIP, { takipKuyruk: 100, takipAranan: 84 }, ['%84', '84/100 · 16 aranmadı', 'sari']],
  [TAKIP, { takipKuyruk: 100, takipAranan: 64 }, ['%64', '64/100 · 36 aranmadı', 'kirmizi']],
  [TAKIP, { takipKuyruk: 10, takipAranan: 11 }, ['%110', '11/10', 'yesil']],
  [KALITE, {}, ['0 dk', '🗣 0 konuşulan', 'kirmizi']],
  [KALITE, { aramaDk: 45 }, ['45 dk', '🗣 0 konuşulan', 'sari']],
  [KALITE, { aramaDk: 60 }, ['60 dk', '🗣 0 konuşulan', 'yesil']],
  [KAPANIS, {}, ['0 ols.', '–', 'gri']],
  [KAPANIS, { gorusmeOlumsuz: 4, olumsuzAramali: 4 }, ['4 ols.', '✓ hepsi aranmış', 'yesil']],
  [KAPANIS, { gorusmeOlumsuz: 4, olumsuzAramali: 1 }, ['4 ols.', '⚠ 3 aramasız', 'sari']],
  [KAPANIS, { gorusmeOlumsuz: 4 }, ['4 ols.', '⚠ 4 aramasız', 'kirmizi']],
])('the day is judged by its thresholds: column %i with %o', (sira, ek, beklenen) =>
  expect(hucre(ek, sira)).toEqual(beklenen),
)
// Agents 1 and 2 both have a hareket of 0, so aktif alone puts 2 ahead, against the order they
// come in.
test('who did not work stands last', () => {
  const satirlar = [
    gun({ sorumluId: 1 }),
    gun({ sorumluId: 2, gorusmeHasta: 1 }),
    gun({ sorumluId: 3, aramaSayisi: 9 }),
  ]
  expect(komutaSirala(satirlar.map(komutaSatiri)).map((s) => s.sorumluId)).toEqual([3, 2, 1])
})

const detay = (ek: Partial<DetaySatir>) => ({ id: 0, adayHastaId: null, ad: 'Ali', telefon: '1', ...ek }) as DetaySatir
// The two calls of candidate 7 add up to 40 seconds and show the later date. Those without a
// candidate id join when name and phone agree, so the other phone number makes a third group. A
// missing duration adds 0, and a missing date leaves an empty text.
test('calls stand together by candidate, else by name and phone', () => {
  const gruplar = aramaGrupla([
    detay({ adayHastaId: 7, duration: 10, callDate: '2026-06-02 10:00' }),
    detay({ duration: 5 }),
    detay({ adayHastaId: 7, duration: 30, callDate: '2026-06-01 10:00' }),
    detay({}),
    detay({ telefon: '2' }),
  ])
  expect(gruplar.map((g) => [g.duration, g.cagriSayisi, g.sonAramaTarih])).toEqual([
    [40, 2, '2026-06-02 10:00'],
    [5, 2, ''],
    [0, 1, ''],
  ])
  expect(detayMetni(gruplar[0], 'ARAMA')).toBe('2 çağrı · son: 02.06.2026 10:00')
})
// 3 occurs twice and leads. 2 and 10 tie and go by number, as a comparison of texts would put 10
// first; 'Notsuz' ties with them too but still goes last.
test('chips: the most frequent first, then by code, and what has none last', () =>
  expect(cipSayilari(['Notsuz', 10, 2, 3, 3]).map((c) => c.deger)).toEqual([3, 2, 10, 'Notsuz']))
// A source code without a known name is shown as it is, and a missing one as a dash.
test.each([
  ['GELEN_META', { tur: 'GELEN_DATA' }, ''],
  ['GELEN_META', { tur: 'DEVRALINAN', bumpKaynak: 'WP' }, 'kaynak: WhatsApp reaktivasyon'],
  ['MANUEL_ATAMA', { bumpKaynak: 'X9' }, 'kaynak: X9'],
  ['MANUEL_ATAMA', {}, 'kaynak: —'],
  ['SURELI_MESAJ', {}, ''],
  ['CEVAP_BEKLEYEN', { mesajSaat: '2026-06-01 09:30:00' }, '01.06.2026 09:30 yazdı · dönülmedi'],
  [
    'RANDEVU_SONUC',
    { randevuVerilme: '2026-06-01 09:30:00', randevuTarih: '2026-06-03 14:15:00', randevuDurum: 'A' },
    'Verildi: 01.06.2026 · Randevu: 03.06 14:15 · Gelmedi',
  ],
  ['GORUSME', { gorusmeDurumu: 2, olumsuzKategori: 'DIGER', icerik: 'yok' }, 'Olumsuz [Diğer] · yok'],
  ['ONAYLANAN', { planTarih: '2026-06-01', tutar: 1500 }, 'Plan: 01.06.2026 · 1.500₺'],
  ['ARAMA', { callType: 'WA_MISSED', callDate: '2026-06-01 09:30:00' }, '💬 Cevapsız · 01.06.2026 09:30'],
] as const)('%s tells %o as "%s"', (kategori, ek, metin) => expect(detayMetni(detay(ek), kategori)).toBe(metin))

test('the tempo list colours by the best hour of the team, and sorts by a part of the day', () => {
  // A negative gorusme is the sign for an agent without any part of the day, which is different
  // from a part with 0 in it.
  const kisi = (adSoyad: string, gorusme: number, arama: number) =>
    ({
      adSoyad,
      callLoggerYok: false,
      dilimler: gorusme < 0 ? [] : [{ label: '10-14', gorusme, arama, dk: 0, tam: true }],
    }) as unknown as TempoSatir
  const ekip = [kisi('İrem', 0, 0), kisi('Ali', 4, 8), kisi('Can', 1, 2), kisi('Ece', -1, 0)]
  // A part with nothing done is 'bos', while an agent who lacks the part gets no colour at all.
  expect(ekip.map((s) => isisi(s, '10-14', 3))).toEqual(['bos', 'cok', 'az', ''])
  expect(dilimi(ekip[3], '10-14')).toBeUndefined()
  expect(panoSirala(ekip, '10-14', 'azalan')[0].adSoyad).toBe('Ali')
  expect(panoSirala(ekip, 'adSoyad', 'artan').map((s) => s.adSoyad)).toEqual(['Ali', 'Can', 'Ece', 'İrem'])
})
