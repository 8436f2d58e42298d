/*
 * Checks the report calculations with small hand-made rows, then drives the report pages against a
 * test server set up by `sunucuKur`. The page tests set up the server, sign in, open a page, then
 * act on it and read its text. Prepared failures and changed data have to be in place before the
 * step that makes the page ask for them.
 */
import { describe, expect, it, vi } from 'vitest'
import { bul, dinlen, girisYap, sayfaAc, sayfaMetni, sec, sunucuKur, tikla, yaz } from '../../../test/ekran'
import { fark, gecikti, kapidanKapiya } from './akis'
import { akisAdimlari, haftalikTablo, isGunleri, oncekiDonem, tasarimcilar, trend } from './anlikDurum'
import { klinigeGore, yapanaGore } from './performans'
import type { AkisBlokSatiri, HaftalikOzetSatiri, OlcuPerformansSatiri } from './types'

const is = (alanlar: Partial<OlcuPerformansSatiri>) => ({ uyeAdet: 1, olcuTip: 0, ...alanlar }) as OlcuPerformansSatiri
const biten = (durum: string, gun: string, uyeSayisi: number) => ({ durum, gun, uyeSayisi }) as HaftalikOzetSatiri

it('splits members by person and clinic; work of neither kind counts in the person alone', () => {
  const isler = [
    is({ userAdSoyad: 'Ali', subeRumuz: 'KDK', islemTipKategori: 'Plastik', olcuTip: 3, uyeAdet: 2 }),
    is({ userAdSoyad: 'Ali', subeAd: 'Şişli', islemTipKategori: 'Plastik', olcuTip: 4, uyeAdet: 3 }),
    is({ userAdSoyad: '', subeRumuz: 'KDK', islemTipKategori: '', uyeAdet: 9 }),
  ]
  // `olcuTip` 3 is new work and 4 a repeat, so Ali's members split into 2 and 3. The nameless row
  // comes first because 9 is more than 5.
  expect(yapanaGore(isler)).toEqual([
    { ad: '—', plastikYeni: 0, plastikTekrar: 0, bitimYeni: 0, bitimTekrar: 0, toplam: 9 },
    { ad: 'Ali', plastikYeni: 2, plastikTekrar: 3, bitimYeni: 0, bitimTekrar: 0, toplam: 5 },
  ])
  // KDK has 2 + 9 members, but the 9 have no category and drop out of its total, which puts it
  // behind Şişli with 3.
  expect(klinigeGore(isler).map((k) => [k.ad, k.toplam])).toEqual([
    ['Şişli', 3],
    ['KDK', 2],
  ])
})

describe('live status', () => {
  // Monday to Sunday, on the Thursday.
  const hafta = { bas: '2026-06-15', bit: '2026-06-21' }
  const persembe = '2026-06-18'

  it('averages over working days that are over', () => {
    expect(isGunleri(hafta, persembe)).toEqual(['2026-06-15', '2026-06-16', '2026-06-17'])
    expect(isGunleri({ bas: persembe, bit: persembe }, persembe)).toEqual([persembe])
    expect(oncekiDonem(hafta)).toEqual({ bas: '2026-06-08', bit: '2026-06-14' })
  })
  // A previous average of 0 gives null like a missing one, since there is nothing to divide by.
  it.each([
    [104, 100, 4],
    [95, 100, -5],
    [100, 100, 0],
    [5, 0, null],
    [5, undefined, null],
  ])('%d after %s is a trend of %s', (simdi, onceki, sonuc) => expect(trend(simdi, onceki)).toBe(sonuc))

  it('counts every day in totals, working days in averages, and keeps the order of the stages', () => {
    // E has 6 + 4 = 10 members in total, but Thursday's 4 stay out of the average: 6 / 3 = 2. C2
    // is not among the grid's named stages, so it comes last under its code.
    const satirlar = [
      biten('C2', '2026-06-15', 1),
      biten('E', '2026-06-15T00:00:00', 6),
      biten('E', persembe, 4),
      biten('A', '2026-06-16', 9),
    ]
    // The working days before are the six from 8 to 13 June. The 50 fall on a Sunday and are
    // ignored, so E averaged 6 / 6 = 1 and its rise to 2 is 100 percent.
    const oncekiler = [biten('E', '2026-06-08', 6), biten('E', '2026-06-14', 50), biten('KK', '2026-06-09', 6)]
    const { tablo, ort, trend: genel } = haftalikTablo({ satirlar, oncekiler }, hafta, persembe)
    expect(tablo.map(({ ad, toplam, ort, trend }) => [ad, toplam, ort, trend])).toEqual([
      ['Alınan Ölçüler', 9, 3, null],
      ['Tasarım', 10, 2, 100],
      ['C2', 1, 1 / 3, null],
    ])
    expect(ort).toBeCloseTo(16 / 3)
    // KK has no row this week but still counts in the earlier average: (6 + 6) / 6 = 2, and from 2
    // to 16 / 3 is a rise of 167 percent.
    expect(genel).toBe(167)
  })

  it('marks the first of the largest pile-ups', () => {
    const adimlar = (...sayilar: [string, number][]) =>
      akisAdimlari(
        haftalikTablo({ satirlar: sayilar.map(([k, n]) => biten(k, hafta.bas, n)), oncekiler: [] }, hafta, persembe)
          .tablo,
      ).map(({ ad, fark, darbogaz }) => [ad, fark, darbogaz])
    // E1 and PR form one step with 4 members, so 10 to 7 and 7 to 4 both lose 3 and the earlier
    // step is marked. M is not on the main line, and steps without rows are skipped.
    expect(adimlar(['A', 10], ['C', 7], ['E1', 2], ['PR', 2], ['M', 90])).toEqual([
      ['Alınan Ölçüler', null, false],
      ['İş Kabul', 3, true],
      ['Kazıma', 3, false],
    ])
    expect(adimlar(['A', 5], ['B', 5], ['C', 8]).some(([, , darbogaz]) => darbogaz)).toBe(false)
  })

  it('tells namesakes apart', () => {
    const kisiler = ['Elif Arslan', 'Elif Korkmaz', 'Elif', 'Ömer Yıldız', ''].map((adSoyad, userId) => ({
      userId,
      adSoyad,
      gun: hafta.bas,
      uyeSayisi: 9 - userId,
    }))
    expect(tasarimcilar(kisiler).map((t) => t.kisaAd)).toEqual(['Elif A.', 'Elif K.', 'Elif', 'Ömer', 'Bilinmiyor'])
  })

  it('keeps the figures when only the comparison fails, and can be tried again when they fail', async () => {
    const s = sunucuKur('2026-06-18T10:00:00')
    localStorage.setItem('velmer_lab_sube_id', '1')
    await girisYap('labmanager')
    // Of the two answers prepared before the page opens, it is the second, failing one that costs
    // only the comparison.
    s.araya('haftalik-ozet', {})
    s.araya('haftalik-ozet', { durum: 500 })
    await sayfaAc('/lab/anlik-durum')
    expect(sayfaMetni()).toContain('Akış Darboğazı')
    expect(sayfaMetni()).not.toContain('▲ %')
    s.araya('haftalik-ozet', { durum: 500 })
    await tikla('Bu Ay')
    expect(sayfaMetni()).toContain('Liste yüklenemedi')
    // A failed load must not pass for a period without data.
    expect(sayfaMetni()).not.toContain('Bu aralıkta veri yok')
    await tikla('Tekrar dene')
    expect(sayfaMetni()).toContain('Günlük Toplam')
  })
})

describe('flow times', () => {
  it('compares the kinds of work leg by leg and from door to door', () => {
    const blok = (kod: AkisBlokSatiri['kod'], plastikGun: number | null, bitimGun: number | null) =>
      ({ kod, plastikGun, bitimGun, pmmaGun: null }) as AkisBlokSatiri
    // In floating point 3.3 - 1.1 is 2.1999999999999997; `toBe` passes because `fark` rounds to
    // two decimals.
    expect(fark(blok('LAB_URETIM', 1.1, 3.3))).toBe(2.2)
    expect(fark(blok('LAB_URETIM', 1.1, null))).toBeNull()
    // A leg without an average adds 0, so `plastikGun` is 1 + 0. With no legs at all the result is
    // null instead of zeros.
    expect(kapidanKapiya([blok('KARGO_GIDIS', 1, 1.5), blok('LAB_URETIM', null, 4)])).toEqual({
      plastikGun: 1,
      bitimGun: 5.5,
      pmmaGun: 0,
    })
    expect(kapidanKapiya([])).toBeNull()
    expect([4.99, 5].map(gecikti)).toEqual([false, true])
  })
  it('asks for the current month at once, and anew for another branch', async () => {
    const s = sunucuKur()
    await girisYap('htb_manager')
    await sayfaAc('/htb/akis-suresi')
    const adet = () => s.istekler.filter((i) => i.endsWith('akis/ozet')).length
    const [sube] = s.depo.subeler.filter((x) => s.depo.olculer.some((o) => o.subeId === x.id))
    const bos = s.depo.subeler[1]
    s.depo.olculer = s.depo.olculer.filter((o) => o.subeId !== bos.id)
    expect(adet()).toBe(1)
    await sec('Şube', bos.rumuz)
    expect(sayfaMetni()).toContain('Bu aralıkta ölçü yok.')
    await sec('Şube', sube.rumuz)
    // One request on opening and one for each of the two branches chosen.
    expect(adet()).toBe(3)
    expect(sayfaMetni()).toContain('Klinikten çıkış → kliniğe varış')
  })
})

it('the personal board saves the rows on screen, and keeps the opened order marked', async () => {
  const s = sunucuKur()
  await girisYap('labtasarim')
  const benim = s.depo.kullanicilar.find((k) => k.kullaniciAdi === 'labtasarim')!.id
  const olcu = s.depo.olculer.find(
    (o) => o.labSubeId === 1 && o.asamalar.some((a) => a.userId === benim && a.tarih?.startsWith('2026-06')),
  )!
  // A leading = would make a spreadsheet read the name as a formula, and the semicolon is the
  // file's separator, so one name tries both.
  Object.assign(
    s.depo.hastalar.find((h) => h.id === olcu.hastaId)!,
    { ad: '=1+1;', soyad: 'FORMÜL' },
  )
  let dosya: Blob | undefined
  vi.spyOn(URL, 'createObjectURL').mockImplementation((blob) => ((dosya = blob as Blob), 'blob:x'))

  await sayfaAc('/lab/panom')
  await yaz('Takip filtresi', String(olcu.id))
  await tikla('CSV')
  const satirlar = (await dosya!.text()).split('\n')
  expect(satirlar).toHaveLength(2)
  expect(satirlar[1]).toContain(`;#${olcu.id};`)
  expect(satirlar[1]).toContain(`;"'=1+1; FORMÜL";`)

  await tikla(`#${olcu.id}`)
  bul('Kapat').click()
  await dinlen()
  expect(document.querySelector('.vurgulu')?.textContent).toContain(String(olcu.id))
})

it('the performance list is narrowed by stage without losing the other counts', async () => {
  const s = sunucuKur()
  localStorage.setItem('velmer_lab_sube_id', '1')
  await girisYap('labmanager')
  await sayfaAc('/lab/performans')
  await tikla('Bu Ay')
  const sekme = (ad: string) => bul(ad, '[role=tab]').textContent!.replace(/\s+/g, ' ').trim()
  const kargo = sekme('Kargo')
  // Needs a figure above zero, or the unchanged tab text below would prove little.
  expect(kargo).toMatch(/[1-9]/)
  await tikla('Tasarım', '[role=tab]')
  expect(sekme('Kargo')).toBe(kargo)
  // Another laboratory's work takes the place of this one's at once.
  s.araya('performans-list', { durum: 500 })
  await sec('Laboratuvar', 'Velmer Lab Anadolu')
  // The failed request leaves a dash, not the previous laboratory's total.
  expect(sayfaMetni()).toContain('Toplam Üye (Diş)—')
})
