/*
 * Runs the day's closing screen against a test server whose store can be changed and whose answers
 * can be disturbed midway. The tests follow a closing from the blocking checks through the
 * question to the stored record, and also cover midnight, a lost answer, other days, a failed load
 * and a role without access. The clock stands at 15 June 2026, and `s` is built anew before each
 * test.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { gunSonuKontrolleri } from '../../../server/clinic/gunSonuKontrol'
import {
  alan,
  bul,
  dinlen,
  girisYap,
  sayfaAc,
  sayfaMetni,
  subeyeGec,
  sunucuKur,
  tikla,
  yaz,
  type Sunucu,
} from '../../../test/ekran'

let s: Sunucu
const GONDER = 'Gün Sonunu Onaya Gönder'
/**
 * ISO dates compare correctly as text. The open end also catches a closing stored for the 16th,
 * which the midnight test needs.
 */
const gonderilenler = () => s.depo.gunSonlari.filter((g) => g.subeId === 1 && g.tarih >= '2026-06-15')
/** No instalment of the branch is due on any day. */
const engelsiz = () => (s.depo.planlananOdemeler = [])
async function ac(kullanici = 'mudur') {
  await girisYap(kullanici, 1)
  await sayfaAc('/klinik/gun-sonu')
}
beforeEach(() => {
  s = sunucuKur()
})

it('opens the case that blocks the closing on the patient card, and lets the day go once it is put in order', async () => {
  const [engel] = gunSonuKontrolleri(s.depo, 1, '2026-06-15')
  expect([engel.severity, engel.count > 0]).toEqual(['BLOCKER', true])
  await ac('sekreter')
  expect(bul<HTMLButtonElement>('Önce kontrolleri tamamlayın').disabled).toBe(true)
  expect(sayfaMetni()).toContain('Önce 1 kontrol noktasını çözmelisiniz.')
  await tikla(`Liste (${engel.items.length})`)
  await tikla(engel.items[0].hastaAd, 'section button')
  expect(bul('Ödeme', '[role=dialog] [role=tab][aria-selected=true]')).toBeTruthy()

  engelsiz()
  await tikla('Kapat', '[role=dialog] > header button')
  expect(sayfaMetni()).toContain('✓ Sorun yok')
  await yaz('Açıklama (opsiyonel)', 'Kasa tam')
  // Two clicks with no wait between them: the second comes while the first is still being handled,
  // and a single record must result.
  bul(GONDER).click()
  bul(GONDER).click()
  await dinlen()
  await tikla('Tamam')
  expect(gonderilenler()).toMatchObject([{ durum: 'SUBMITTED', aciklama: 'Kasa tam' }])
  expect(sayfaMetni()).toContain('Gün sonu onaya gönderildi.')
  expect(bul('Onay Bekliyor', 'header a')).toBeTruthy()
  expect(sayfaMetni()).toMatch(/Gönderim tarihi: 15 Haziran 2026 Pazartesi ?Açıklama: Kasa tam/)
})

// Each check's link must lead to as many rows as the check counted, with every patient named among
// them. The expected cases come from the server's own function, not from fixed numbers.
it.each(['PLANSIZ_BORC', 'IMPLANT_ESLESMEDI'])(
  'leads to a list of the very cases of %s, open to the small front office',
  async (kod) => {
    await ac('basic')
    const { baslik, items } = gunSonuKontrolleri(s.depo, 1, '2026-06-15').find((k) => k.kod === kod)!
    expect(items.length).toBeGreaterThan(0)
    expect(document.querySelector('main [href="/klinik/finans"]')).toBeNull()
    bul(baslik, 'article').querySelector<HTMLElement>('a')!.click()
    await dinlen()
    const satirlar = [...document.querySelectorAll('tbody tr')].map((tr) => tr.textContent ?? '')
    expect(satirlar).toHaveLength(items.length)
    for (const { hastaAd } of items) expect(satirlar.some((satir) => satir.includes(hastaAd))).toBe(true)
  },
)

it('asks on data read at that moment, and never sends a new day in the place of the one that was seen', async () => {
  const planlar = s.depo.planlananOdemeler
  engelsiz()
  await ac()
  // The page was loaded without open cases; they return only now. The refusal therefore proves
  // that the figures are read again on sending.
  s.depo.planlananOdemeler = planlar
  await tikla(GONDER)
  expect(sayfaMetni()).toContain('Çözülmemiş kontrol noktaları var — önce onları tamamlayın.')

  engelsiz()
  await yaz('Tarih:', '2026-06-14')
  await tikla('Bugün', 'header button')
  await tikla(GONDER)
  // The question was asked on the 15th and is answered one minute into the 16th. `gonder` still
  // holds 2026-06-15, the refreshed day is 2026-06-16, so it refuses before anything is posted.
  vi.setSystemTime(new Date('2026-06-16T00:01:00'))
  await tikla('Tamam')
  expect(sayfaMetni()).toContain('Gün değişti.')
  expect(sayfaMetni()).toContain('16 Haziran 2026 Salı')
  expect(gonderilenler()).toEqual([])
})

it('finds out whether a closing whose answer got lost was stored', async () => {
  engelsiz()
  await ac()
  // The server stores the closing but its answer never arrives, so success can only be learnt by
  // asking for the day's state.
  s.araya('onaya-gonder', { kopuk: 'yanit' })
  await tikla(GONDER)
  await tikla('Tamam')
  expect(gonderilenler()).toHaveLength(1)
  expect(sayfaMetni()).toContain('Gün sonu onaya gönderildi.')
})

it('shows other days without the form, an unread one as unread, and no figure of another branch', async () => {
  await ac()
  await yaz('Tarih:', '2026-06-11')
  expect(sayfaMetni()).toContain('⚠ Geçmiş gün görüntüleniyor')
  expect(sayfaMetni()).toContain('Bu gün için gün sonu kaydedilmemiş.')
  await yaz('Tarih:', '2026-06-05')
  expect(sayfaMetni()).toContain('Onay tarihi: 5 Haziran 2026 Cuma')
  await yaz('Tarih:', '2026-06-20')
  expect(sayfaMetni()).toContain('🔮 İleri tarih — onaya gönderim sadece o gün geldiğinde yapılır.')
  // An emptied date falls back to today instead of leaving the screen without a day.
  await yaz('Tarih:', '')
  expect(alan('Tarih:').value).toBe('2026-06-15')
  expect(sayfaMetni()).not.toContain('🔮 İleri tarih')

  // The failure meets the first load of branch 2. Figures of branch 1 must not stay visible under
  // the new branch's name.
  s.araya('gunsonu/ozet', { durum: 500 })
  await subeyeGec(2)
  expect(sayfaMetni()).toContain('Gün sonu verileri yüklenemedi.')
  expect(sayfaMetni()).not.toMatch(/Toplam Gelir|Henüz Gönderilmedi/)
  await tikla('Tekrar dene')
  expect(sayfaMetni()).toContain('Toplam Gelir')
})

it('is closed to doctors, who cause no request', async () => {
  await ac('doktor')
  expect(sayfaMetni()).toContain('Gün Sonu modülüne yalnızca Müdür ve Sekreter rolleri erişebilir.')
  // The message alone would not prove this: the page must not even ask for the figures.
  expect(s.istekler.filter((i) => i.includes('gunsonu'))).toEqual([])
})
