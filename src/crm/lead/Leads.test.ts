/*
 * Drives the whole leads page in a simulated browser against an in-memory server, and checks both
 * what the page says and what the server stores. Each test signs somebody in, opens an address,
 * then acts through labels and buttons as a user would. sunucu.depo holds the records, which tests
 * also change directly to play another user, while sunucu.araya puts a failure, a delay or a lost
 * answer in front of a request. Sign-in has to come before opening the page, and interceptions
 * before the action they are meant for.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { aramaPlanla } from '../../../server/crm/aday'
import {
  alan,
  bul,
  dinlen,
  girisYap,
  istemci,
  sayfaAc,
  sayfaMetni,
  sec,
  sunucuKur,
  tikla,
  yaz,
  type Sunucu,
} from '../../../test/ekran'
import { tamAd } from '../../shared/metin'
import { useLeadBildirim } from '../cerceve/useLeadBildirim'

let sunucu: Sunucu
// Storage is emptied because the page keeps things for the tab, such as the call order, which
// would otherwise reach the next test. A new server undoes the direct changes to its records.
beforeEach(() => {
  localStorage.clear()
  sessionStorage.clear()
  sunucu = sunucuKur()
})
/**
 * Queried anew at each call, since loading, filtering and saving change the rows. An element kept
 * from before may no longer be on the page.
 */
const satirlar = () => [...document.querySelectorAll('tbody[data-kayit]')]
const kutu = (sira: number) => satirlar()[sira].querySelector<HTMLInputElement>('input[type=checkbox]')!
/**
 * Compares the whole entry, method and path, so requests to longer paths that merely begin alike
 * are not counted.
 */
const istekSayisi = (yol: string) => sunucu.istekler.filter((i) => i === `POST /api/crm/${yol}`).length
/** On the open card. */
async function notYaz() {
  await sec('Görüşme sonucu', 'KAPSAM DIŞI')
  await yaz('Görüşme notu', 'Başka il için soruyor')
  // The search stays inside the result section, as "+ Ekle" can stand elsewhere too. The click is
  // not waited for, so a caller can still act while the note is on its way; others call dinlen
  // themselves.
  const dugmeler = [...document.querySelectorAll<HTMLElement>('[aria-labelledby=gorusme-sonucu] button')]
  dugmeler.find((dugme) => dugme.textContent === '+ Ekle')!.click()
}
/**
 * Gives the server's own record objects. Changing one of them changes what the next load brings.
 */
const bizimkiler = (userId: number) => sunucu.depo.adaylar.filter((a) => a.sorumluId === userId)

it('shows an agent the own leads of the month; failed loads are told and tried again on the spot', async () => {
  const user = await girisYap('dijital_user')
  sunucu.araya('/api/crm/leads', { durum: 500 })
  await sayfaAc('/crm/leads')
  expect(sayfaMetni()).toContain('Veri yüklenemedi.')
  await tikla('Tekrar dene')
  // Stored times are texts that begin with year, month and day, so comparing them as texts orders
  // them by time.
  const beklenen = bizimkiler(user.user!.id).filter((a) => a.createDate >= '2026-06-01').length
  expect(bul('Toplam').textContent).toContain(String(beklenen))
})

it('a manager\'s choice waits for "Yükle", and an older answer never covers a newer one', async () => {
  await girisYap('dijital_manager')
  await sayfaAc('/crm/leads')
  const once = istekSayisi('leads')
  const agent = sunucu.depo.kullanicilar.find((k) => k.kullaniciAdi === 'dijital_user')!
  await sec('Sorumlu', `${agent.name} ${agent.lastName}`)
  expect(istekSayisi('leads')).toBe(once)
  // The Promise constructor runs its function at once, so birak holds the real release by the time
  // the interception is in place. The empty function only satisfies the type until then.
  let birak = () => {}
  sunucu.araya('/api/crm/leads', { bekle: new Promise<void>((coz) => (birak = coz)) })
  // Clicked without waiting, because this answer is held back and must still be open when "Bugün"
  // is asked for and answered. Releasing it afterwards makes the older answer arrive last.
  bul('Son 3 Ay').click()
  await tikla('Bugün')
  const bugunku = bul('Toplam').textContent
  birak()
  await dinlen()
  expect(bul('Toplam').textContent).toBe(bugunku)
})

it('ticks every lead that an agent may change, and unticks them again', async () => {
  await girisYap('dijital_user')
  await sayfaAc('/crm/leads?durum=0')
  // Leads never called can't be ticked by an agent, so the box must fall back to unticked along
  // with the message.
  kutu(0).click()
  await dinlen()
  expect(sayfaMetni()).toContain('Durumu Aranmayan veya Dönülecek olan hastalar seçilemez.')
  expect(kutu(0).checked).toBe(false)
  await sec('Durum filtresi', 'Tüm Durumlar')
  const hepsi = alan('Filtrelenenlerin hepsini seç')
  hepsi.click()
  await dinlen()
  // The number must not begin with 0: "0 seçili" would otherwise pass although nothing had been
  // ticked.
  expect(sayfaMetni()).toMatch(/[1-9]\d* seçili/)
  expect(hepsi.checked).toBe(true)
  hepsi.click()
  await dinlen()
  expect(sayfaMetni()).not.toContain(' seçili')
})

it('changes all ticked leads, also hidden ones, and asks about those that have changed since they were ticked', async () => {
  await girisYap('dijital_manager')
  await sayfaAc('/crm/leads?durum=5')
  const idler = satirlar()
    .slice(0, 3)
    .map((s) => Number((s as HTMLElement).dataset.kayit))
  // The call is planned for 10:30 directly in the store. "Yükle" then brings that state to the
  // page before anything is ticked, so the plan itself doesn't count as a later change.
  const arama = { planAt: '2026-06-15 10:30:00', note: '', hatirlatmaAktif: 0, createdById: 1 } as const
  aramaPlanla(sunucu.depo, { adayId: idler[0], ...arama })
  await tikla('Yükle')
  for (const sira of [0, 1, 2]) kutu(sira).click()
  // A search that matches nobody hides all three rows, yet their ticks must stay and be counted.
  await yaz('Ara', 'kimse yok')
  expect(sayfaMetni()).toContain('3 tanesi filtrede görünmüyor')
  await tikla('Güncelle')
  expect(sayfaMetni()).toContain('En az bir alan seçin.')
  await sec('Yeni durum', 'Olumsuz')
  sunucu.araya('toplu-guncelle', { durum: 500 })
  await tikla('Güncelle')
  expect(sayfaMetni()).toContain('Güncelleme hatası')
  expect(sayfaMetni()).toContain('3 seçili')

  // That a call's time passes is nobody's change. Ticks outlast a reload, and a period that doesn't hold them.
  const randevulu = sunucu.depo.adaylar.find((a) => a.id === idler[1])!
  // Written straight into the store, this is the change by somebody else that the page has to
  // notice. The planned call's time passes as well, at 11:00, but must not be asked about.
  randevulu.durumu = 2
  vi.setSystemTime(new Date('2026-06-15T11:00:00'))
  await tikla('Bugün')
  const durumlar = () => idler.map((id) => sunucu.depo.adaylar.find((a) => a.id === id)!.durumu)
  // Read before the update to fix the starting point: 9 for the lead whose call time has passed, 2
  // for the changed one, 5 for the untouched one.
  expect(durumlar()).toEqual([9, 2, 5])
  await sec('Yeni durum', 'Olumsuz')
  await tikla('Güncelle')
  expect(sayfaMetni()).toContain(
    `Seçtiğinizden beri değişen 1 kayıt: ${tamAd(randevulu)} (Durum: Randevu Verildi). Ona da uygulansın mı?`,
  )
  await tikla('Hayır')
  // "Hayır" spares only the changed lead: 9 and 5 become 4, the 2 stays. That lead alone remains
  // ticked, so a second press concerns nobody else.
  expect(durumlar()).toEqual([4, 2, 4])
  expect(sayfaMetni()).toContain(`${tamAd(randevulu)} (Durum: Randevu Verildi)`)
  expect(sayfaMetni()).toContain('1 seçili')
  // Whoever presses again has seen it.
  sunucu.araya('toplu-guncelle', { kopuk: 'yanit' })
  // The server carries out the change but its answer is lost. The page must find out that it
  // succeeded and clear the tick, and must not ask about the lead a second time.
  await tikla('Güncelle')
  expect(durumlar()).toEqual([4, 4, 4])
  expect(sayfaMetni()).not.toContain(' seçili')
})

it('asks about a lead that was changed on its own card; what only the list tells stays in the row', async () => {
  await girisYap('dijital_manager')
  await sayfaAc('/crm/leads?durum=2')
  // Demands a total that doesn't begin with 0, so that the later comparison can't succeed on a row
  // without calls. It gives undefined where nothing matches, which findIndex passes over.
  const cagrilari = (satir: Element) => /Sorumlu: \d+ \/ Toplam: [1-9]/.exec(satir.innerHTML)?.[0]
  const sira = satirlar().findIndex(cagrilari)
  const satir = satirlar()[sira] as HTMLElement
  const aday = sunucu.depo.adaylar.find((a) => a.id === Number(satir.dataset.kayit))!
  const randevu = /(Bekliyor|Geldi|Gelmedi) [\d.]+ [\d:]+/.exec(satir.textContent!)![0]
  const cagrilar = cagrilari(satir)
  kutu(sira).click()
  satir.querySelector<HTMLElement>('td.ad button')!.click()
  await dinlen()
  // It is given a day that the loaded period doesn't hold. What is empty, a server may leave out, and send what it doesn't
  // tell as null.
  const kesici = istemci.interceptors.response.use((yanit) => {
    // Only the answer to the card's save is altered; lists and other requests come through as they
    // are. The appointment and call counts seen before must survive these gaps.
    if (yanit.config.url?.endsWith('hasta/guncelle'))
      Object.assign(yanit.data as object, { reklam: undefined, callCountTotal: null, sonGorusmeNotList: null })
    return yanit
  })
  await yaz('Kayıt Tarihi', '2026-05-04T10:00')
  await sec('Durum', 'Takipte')
  await tikla('Güncelle')
  // Removed before the bulk update, so that later answers are no longer touched.
  istemci.interceptors.response.eject(kesici)
  await tikla('Kapat')
  await sec('Durum filtresi', 'Tüm Durumlar')
  await yaz('Ara', tamAd(aday))
  const yeni = document.querySelector(`[data-kayit="${aday.id}"]`)!
  expect(yeni.textContent).toContain(randevu)
  expect(cagrilari(yeni)).toBe(cagrilar)
  // With reklam absent from the saved answer, the sixth cell is expected to show the campaign
  // name.
  expect(yeni.querySelectorAll('td')[5].textContent).toBe(aday.kampanyaAd)
  await sec('Yeni durum', 'Olumsuz')
  await tikla('Güncelle')
  expect(sayfaMetni()).toContain(`Seçtiğinizden beri değişen 1 kayıt: ${tamAd(aday)} (Durum: Takipte Ara)`)
  await tikla('Evet')
  expect(aday).toMatchObject({ durumu: 4, createDate: '2026-05-04 10:00:00' })
})

it('goes back to the last page there is when a reload brings fewer leads', async () => {
  await girisYap('dijital_manager')
  await sayfaAc('/crm/leads?durum=5')
  // Small pages make sure there is a last page far enough back. Today's leads then fit on one
  // page, where the pager is gone; staying on the old page number would show an empty table.
  await sec('Sayfa boyu', '50')
  await tikla('Son sayfa')
  await tikla('Bugün')
  expect(sayfaMetni()).not.toContain('Son sayfa')
  expect(satirlar().length).toBeGreaterThan(0)
})

it('puts the reason back when its change fails, not when only the answer got lost', async () => {
  await girisYap('dijital_manager')
  await sayfaAc('/crm/leads?durum=4')
  // Looked up at each use, because the cell is drawn again after a change and an old element could
  // keep its former text.
  const ilk = () => satirlar()[0].querySelector<HTMLElement>('[title="Kategoriyi değiştirmek için tıkla"]')!
  const eski = ilk().textContent
  const degistir = async () => {
    ilk().click()
    await dinlen()
    await sec('Olumsuz kategorisi', 'Vefat')
  }
  sunucu.araya('olumsuz-kategori', { durum: 500 })
  await degistir()
  expect(sayfaMetni()).toContain('Kategori güncellenemedi')
  expect(ilk().textContent).toBe(eski)
  // Unlike the 500 before, the change has been stored here and only the answer is missing, so the
  // new reason must stay and success be told.
  sunucu.araya('olumsuz-kategori', { kopuk: 'yanit' })
  await degistir()
  expect(ilk().textContent).toContain('Vefat')
  expect(sayfaMetni()).toContain('Kategori güncellendi.')
})

it('reloads once when people write who are not on the list yet', async () => {
  await girisYap('dijital_user')
  await sayfaAc('/crm/leads')
  // Only these three are faked, so promises still settle by themselves. Starting at Date.now()
  // keeps the clock where the test had it.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'], now: Date.now() })
  const once = istekSayisi('leads')
  const { sonBildirim } = useLeadBildirim()
  for (const adayHastaId of [987654, 987655]) {
    // Two notices come 1500 ms apart, and awaiting a resolved promise lets the page react to each
    // before time moves on. After 3000 ms nothing may have been loaded; 1100 ms later, 2600 ms
    // after the second notice, exactly one load must have gone out for both.
    sonBildirim.value = { adayHastaId, mesajType: 0 } as never
    await Promise.resolve()
    vi.advanceTimersByTime(1500)
  }
  expect(istekSayisi('leads')).toBe(once)
  vi.advanceTimersByTime(1100)
  vi.useRealTimers()
  await dinlen()
  expect(istekSayisi('leads')).toBe(once + 1)
})

it('keeps the call order for the tab and marks who was called since; an answer that could not be read leaves it', async () => {
  await girisYap('dijital_manager')
  const ekran = await sayfaAc('/crm/leads')
  await tikla('Öncelik Planı')
  await tikla('Analiz Et')
  // Kept as text to compare with after leaving and returning: the failed second analysis must not
  // have replaced the first one's result.
  const ozet = /\d+ hasta · \d+ analizlendi/.exec(sayfaMetni())![0]
  sunucu.araya('oncelik-plani', { durum: 500, metin: 'Kota doldu' })
  await tikla('Analiz Et')
  expect(sayfaMetni()).toContain('Kota doldu')
  expect(sayfaMetni()).not.toContain('✓ Görüşüldü')
  document.querySelector<HTMLElement>('aside li button')!.click()
  await dinlen()
  await notYaz()
  await dinlen()
  await tikla('Kapat')
  expect(sayfaMetni()).toContain('✓ Görüşüldü')
  // Leaving the page drops its components, so what the second opening shows was kept outside them.
  ekran.w.unmount()
  await sayfaAc('/crm/leads')
  expect(sayfaMetni()).toContain(ozet)
  // Splitting into two parts means that the mark occurs exactly once: only the person who was
  // called carries it.
  expect(sayfaMetni().split('✓ Görüşüldü')).toHaveLength(2)
})

it('takes the link to the open address once more: its filter, and the newest leads', async () => {
  await girisYap('dijital_user')
  const { router } = await sayfaAc('/crm/leads?durum=5')
  const kayitSayisi = () => /\d+ kayıt/.exec(sayfaMetni())![0]
  const suzulen = kayitSayisi()
  await sec('Durum filtresi', 'Tüm Durumlar')
  expect(kayitSayisi()).not.toBe(suzulen)
  const once = istekSayisi('leads')
  // The address is already the open one, since choosing a filter by hand left it as it was for
  // this purpose. The link must nevertheless bring one new load and its filter back.
  await router.push('/crm/leads?durum=5')
  await dinlen()
  expect(istekSayisi('leads')).toBe(once + 1)
  expect(kayitSayisi()).toBe(suzulen)
})

it('lists everybody whom a waiting count has counted, however long ago they came in', async () => {
  const user = await girisYap('dijital_user')
  const bekleyenler = bizimkiler(user.user!.id).filter((a) => a.durumu === 0)
  // Moves one waiting lead far outside the current month. If the page opened with its usual
  // period, the list would hold one fewer than the count that led there.
  bekleyenler[0].createDate = '2025-11-20 10:00:00'
  await sayfaAc('/crm/dashboard')
  await tikla('Aranmayan Lead')
  expect(sayfaMetni()).toContain(`${bekleyenler.length} kayıt`)
})

it("leads a manager to all of an agent's leads, whatever the page was narrowed to", async () => {
  // The agent signs in only to learn the id; the manager's sign-in then replaces that session. The
  // open page is narrowed to status 5, which the link to the agent has to lift.
  const { user } = await girisYap('dijital_user')
  const leadler = bizimkiler(user!.id)
  leadler[0].createDate = '2025-11-20 10:00:00'
  await girisYap('dijital_manager')
  const { router } = await sayfaAc('/crm/leads?durum=5')
  await router.push(`/crm/leads?sorumluId=${user!.id}`)
  await dinlen()
  expect(sayfaMetni()).toContain(`${leadler.length} kayıt`)
})

it('moves a lead on although its card was closed before the note was stored', async () => {
  await girisYap('dijital_manager')
  await sayfaAc('/crm/leads?durum=5')
  const id = (satirlar()[0] as HTMLElement).dataset.kayit
  satirlar()[0].querySelector<HTMLElement>('td.ad button')!.click()
  await dinlen()
  let birak = () => {}
  // Holds the note's answer until the card is closed. The result must still reach the list: with
  // its new status the lead no longer fits the filter for 5 and leaves the table.
  sunucu.araya('gorusme-not', { bekle: new Promise<void>((coz) => (birak = coz)) })
  await notYaz()
  bul('Kapat').click()
  birak()
  await dinlen()
  expect(satirlar().some((s) => (s as HTMLElement).dataset.kayit === id)).toBe(false)
})

it('shows the reason of the newest negative note, and whether it really ends the lead', async () => {
  await girisYap('dijital_manager')
  await sayfaAc('/crm/leads?durum=4')
  const sira = satirlar().findIndex((s) => s.textContent!.includes('Şüpheli'))
  const { kayit } = (satirlar()[sira] as HTMLElement).dataset
  satirlar()[sira].querySelector<HTMLElement>('td.ad button')!.click()
  await dinlen()
  vi.setSystemTime(new Date('2026-06-15T10:05:00'))
  await sec('Görüşme sonucu', 'OLUMSUZ')
  // The selector restricts the search to the reasons on the card, as the same word can also stand
  // on buttons of the list.
  await tikla('Vefat', '[aria-label="Olumsuz nedeni"] button')
  await tikla('+ Ekle', '[aria-labelledby=gorusme-sonucu] button')
  await tikla('Kapat')
  // Found by id and not by position, because the row may have moved after the note.
  const satir = document.querySelector(`[data-kayit="${kayit}"]`)!.textContent
  expect(satir).toContain('✓ Geçerli')
  expect(satir).toContain('Vefat')
})

it('loads no days that are only half typed: last December, typed in January', async () => {
  vi.setSystemTime('2027-01-04T09:00:00')
  await girisYap('dijital_user')
  await sayfaAc('/crm/leads')
  const once = istekSayisi('leads')
  const bas = alan('Başlangıç tarihi')
  // The steps of typing a year digit by digit. On 4 January 2027, December 2027 lies after the end
  // of the period, and 0002, 0020 and 0202 are the year 2026 half typed. None may cause a load or
  // be overwritten in the field; the complete date then causes exactly one.
  for (const yarim of ['2027-12-01', '0002-12-01', '0020-12-01', '0202-12-01']) await yaz('Başlangıç tarihi', yarim)
  expect([istekSayisi('leads'), bas.value]).toEqual([once, '0202-12-01'])
  expect(sayfaMetni()).toContain('Başlangıç tarihi bitişten sonra olamaz.')
  await yaz('Başlangıç tarihi', '2026-12-01')
  expect(istekSayisi('leads')).toBe(once + 1)
  expect(sayfaMetni()).not.toContain('bitişten sonra')
})

it('keeps what the board is narrowed to through the next load, also where nothing is left; a link to an agent drops it', async () => {
  const { user } = await girisYap('dijital_user')
  await girisYap('dijital_manager')
  const { router } = await sayfaAc('/crm/leads')
  await tikla('KDK', '[aria-label="Şube"] button')
  await sec('Durum', 'Ulaşılmadı')
  // With no leads left, all counts fall to 0. The chosen branch and status must stay selectable
  // and selected, or the page would silently widen to everybody.
  sunucu.depo.adaylar = []
  await tikla('Bugün')
  const secilenler = () => [
    document.querySelector('[aria-label="Şube"] [aria-pressed="true"]')!.textContent!.replace(/\s+/g, ' ').trim(),
    alan<HTMLSelectElement>('Durum').selectedOptions[0].text.trim(),
  ]
  expect(secilenler()).toEqual(['KDK 0', 'Ulaşılmadı 0'])
  await router.push(`/crm/leads?sorumluId=${user!.id}`)
  await dinlen()
  expect(secilenler()).toEqual(['Toplam 0', 'Tümü 0'])
})
