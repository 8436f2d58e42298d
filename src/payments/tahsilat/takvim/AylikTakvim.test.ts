import { expect, it, vi } from 'vitest'
import { defineComponent, h, reactive } from 'vue'
import { ac, bul, dinlen, girisYap, istemci, sayfaMetni, sunucuKur, tikla } from '../../../../test/ekran'
import { useAlert } from '../../../shared/pencere/useAlert'
import AylikTakvim from './AylikTakvim.vue'
import type { TahsilatTakvim } from '../types'

const TAKVIM = '/api/v2/klinik/tahsilat/takvim'

/**
 * The render function reads props anew on each run, so a test changes month or branch by writing
 * to the returned object, not by replacing it. Values in ek come last and win over the defaults,
 * which are branch 1 and June 2026.
 */
async function kur(kullanici = 'mudur', ek: { subeIds?: number[]; ay?: number } = {}) {
  const sunucu = sunucuKur()
  await girisYap(kullanici, 1)
  const props = reactive({ subeId: 1, subeIds: [1], ay: 6, yil: 2026, ...ek })
  const olaylar = { onData: vi.fn(), onSummary: vi.fn(), onOpenDetay: vi.fn() }
  const hazirla = () => ac(defineComponent({ render: () => h(AylikTakvim, { ...props, ...olaylar }) }))
  // Entries are compared whole, without a query, so the requests for different branches and months
  // all count.
  const soruldu = () => sunucu.istekler.filter((istek) => istek === `GET ${TAKVIM}`).length
  return { ...sunucu, props, olaylar, hazirla, soruldu }
}
/**
 * The label must begin with the number and the month, so day 1 does not match 11 or 21, and a hit
 * also proves which month is on screen. An absent day gives null despite the assertion, and the
 * click on it then throws.
 */
const gun = (no: number, ay = 'Haziran') => document.querySelector<HTMLElement>(`.gun[aria-label^="${no} ${ay} "]`)!
const hucre = (no: number) => gun(no).parentElement!.textContent!.replace(/\s+/g, ' ')
const panel = () => document.querySelector('aside')!.textContent!.replace(/\s+/g, ' ')
/** Merged views gather quick changes first. */
const birlesince = () => vi.waitFor(() => expect(document.querySelector('.gun')).toBeTruthy(), 3000)

it('shows what became of a day: its instalments, what was moved into it and payments of other days', async () => {
  const { hazirla, olaylar } = await kur()
  await hazirla()
  expect(olaylar.onSummary).toHaveBeenCalledOnce()
  expect(hucre(13)).toContain('⚠4.5K💰 6K↘ -2.5K⏳ 2K')
  gun(13).click()
  await dinlen()
  expect(panel()).toContain('13 Haziran 2026 Cumartesi')
  await tikla('💰 Erken veya Geç Tahsilat')
  expect(panel()).toContain('23.06.2026 planına bağlı (10 gün erken)')
  await tikla('planına bağlı')
  expect(panel()).toContain('23 Haziran 2026 Salı')

  // Received by hand: nothing was paid, and the opened row says so.
  gun(9).click()
  await dinlen()
  await tikla('📋 İlk Plan Listesi')
  await tikla('VEDAT ÖZ', 'aside td button')
  // The ids depend on the server's data, so only their type is checked.
  expect(olaylar.onOpenDetay).toHaveBeenCalledWith({ hastaId: expect.any(Number), detayId: expect.any(Number) })

  // A figure opens its rows, and they add up to it.
  await tikla('-2.5K')
  // The dialog's total of 2.500 has to match the -2.5K that was pressed in the cell.
  const tablo = document.querySelector('[role=dialog]')!.textContent!.replace(/\s+/g, ' ')
  expect(tablo).toContain('↘ Ertelendi (Aynı Ay) — 13 Haziran 2026')
  expect(tablo).toContain('Toplam (1 satır)2.500 ₺')
})

it('never shows a month that could not be read as an empty one, nor the former month in its place', async () => {
  const { hazirla, props, araya, olaylar } = await kur()
  await hazirla()
  gun(13).click()
  // Set up after the first load, so the failure meets the request for May and not the one for
  // June.
  araya(TAKVIM, { durum: 500 })
  props.ay = 5
  await dinlen()
  expect(document.querySelector('.gun')).toBeNull()
  expect(sayfaMetni()).toContain('Takvim alınamadı')
  await tikla('Tekrar dene')
  expect(gun(1, 'Mayıs')).toBeTruthy()
  expect(olaylar.onData.mock.lastCall?.[0]).toMatchObject({ donemAy: 5 })
  // 13 June was chosen before, but May has no such date, so the selection is empty again.
  expect(panel()).toContain('Bir güne tıklayın')

  // The answer for July comes after that for June.
  let birak = () => {}
  // A promise runs its callback at once, so birak already holds the resolver when it is called
  // below. July is released only after June is back, and its late answer must not replace June.
  araya(TAKVIM, { bekle: new Promise<void>((coz) => (birak = coz)) })
  props.ay = 7
  await dinlen()
  props.ay = 6
  await dinlen()
  birak()
  await dinlen()
  expect(olaylar.onData.mock.lastCall?.[0]).toMatchObject({ donemAy: 6 })
  expect(gun(13)).toBeTruthy()
})

it('a doctor’s chip narrows the figures, and goes with the branch that has no such doctor', async () => {
  const { hazirla, props, olaylar } = await kur()
  await hazirla()
  // Reads the latest onData payload at each call, so the same function serves before the chip,
  // after it and after the change of branch.
  const sayisi = () => (olaylar.onData.mock.lastCall![0] as TahsilatTakvim).hastaAdet
  const hepsi = sayisi()
  await tikla('İlker Doğan')
  expect(sayisi()).toBeLessThan(hepsi)
  props.subeId = 2
  props.subeIds = [2]
  await dinlen()
  // The expected count is asked for directly and without a doctor, so equality shows that the
  // filter did not survive the move to branch 2.
  const { data } = await istemci.get(TAKVIM, { params: { subeId: 2, ay: 6, yil: 2026 } })
  expect(sayisi()).toBe(data.hastaAdet)
})

it('merges branches: names the one that is missing, asks only for it again, and joins new patients of all', async () => {
  const { hazirla, araya, soruldu, props } = await kur('htb_manager', { subeIds: [1, 2] })
  // Matches branch 2 alone, so branch 1 still answers and the merged month can be shown in part.
  araya('subeId=2', { durum: 500 })
  await hazirla()
  await birlesince()
  expect(sayfaMetni()).toContain('Verisi alınamayan şube(ler): ŞŞL — toplamlar eksik')
  expect(sayfaMetni()).not.toContain('Ay Başı Düzeltmesi')
  await tikla('Tekrar dene')
  // Two requests at first, one for each branch, and one more for the branch that failed.
  expect(soruldu()).toBe(3)
  expect(hucre(15)).toContain('🆕 +20K (2)')
  await tikla('🆕 +20K (2)')
  expect(sayfaMetni()).toContain('Toplam (2 satır)20.000 ₺')

  // Two months chosen quickly are one load, and a month seen before needs none.
  props.ay = 7
  await dinlen()
  props.ay = 5
  await dinlen()
  await birlesince()
  // Three requests so far plus two for May, one for each branch; July was passed over too quickly
  // to be asked for.
  expect(soruldu()).toBe(5)
  props.ay = 6
  await dinlen()
  await birlesince()
  expect(soruldu()).toBe(5)
})

it('a manager takes open lines of last month into the plan, and gives one back', async () => {
  const { hazirla, depo, araya } = await kur()
  // Counts in the server's store rather than on the page, so it shows what was really saved.
  const duzeltilen = () => depo.planlananOdemeler.filter((s) => s.ayBasiBaseTarih?.startsWith('2026-06')).length
  await hazirla()
  const once = duzeltilen()
  // The button's own number is the expectation for the rest of the test, which thus does not
  // depend on how many lines the sample data holds.
  const aday = Number(/Düzeltmesi (\d+)/.exec(sayfaMetni())?.[1])
  araya('ay-basi-duzeltme/preview', { durum: 500 })
  await tikla('Ay Başı Düzeltmesi')
  // A preview that failed must not read as a preview with nothing in it.
  expect(sayfaMetni()).not.toContain('normalleştirilecek bir şey yok')
  await tikla('Tekrar dene')
  araya('ay-basi-duzeltme/onayla', { durum: 500 })
  await tikla(`Onayla (${aday})`)
  expect(sayfaMetni()).toContain('Onaylama başarısız')
  await tikla(`Onayla (${aday})`)
  expect(sayfaMetni()).toContain(`${aday} satır onaylandı`)
  // Approval was pressed twice, but the refused attempt may add nothing: the rise is exactly aday.
  expect(duzeltilen()).toBe(once + aday)
  expect(bul('Ay Başı Düzeltmesi').title).toBe('Önceki aydan ertelenmiş açık satır yok')

  // Corrected lines may be sent again, whether or not the back end counts them.
  await tikla('Ay Başı Düzeltmesi')
  await tikla('Tümünü seç')
  // The body is the bare text 1, and the toast has to report that number.
  araya('ay-basi-duzeltme/onayla', { durum: 200, metin: '1' })
  await tikla('Onayla (')
  expect(useAlert().toastlar.value.at(-1)).toMatchObject({ msg: '1 satır onaylandı', type: 'success' })

  const satir = depo.planlananOdemeler.findLast((s) => s.ayBasiBaseTarih?.startsWith('2026-06'))!
  // Characters from the ninth on are the day: 2026-06-05 gives 5. That day must be open before its
  // line offers the removal.
  gun(Number(satir.ayBasiBaseTarih!.slice(8))).click()
  await dinlen()
  await tikla('Ay başı onayını kaldır')
  await tikla('Evet, onayı kaldır')
  expect(duzeltilen()).toBe(once + aday - 1)
  expect(bul('Ay Başı Düzeltmesi').textContent).toContain('1')
})

it('the front office has no month-start correction; a month without a list says how to make it', async () => {
  const { hazirla, props } = await kur('sekreter')
  await hazirla()
  expect(sayfaMetni()).not.toContain('Ay Başı Düzeltmesi')
  props.yil = 2025
  await dinlen()
  expect(sayfaMetni()).toContain('Bu Ay İçin Tahsilat Listesi Yok')
  expect(document.querySelector('.gun')).toBeNull()
})

it('prints the four lists with every name as text', async () => {
  const { hazirla, depo } = await kur()
  // Changed in the store before mounting, so the markup arrives with the month like any other
  // surname.
  for (const hasta of depo.hastalar) if (hasta.ad === 'VEDAT') hasta.soyad = '<img src=x>'
  const yaz = vi.fn()
  // The print view gets a minimal window whose write is a spy, so the whole page can be read as a
  // string.
  vi.spyOn(window, 'open').mockReturnValue({ document: { write: yaz, close: vi.fn() }, closed: true } as never)
  await hazirla()
  gun(13).click()
  await dinlen()
  await tikla('4 kategoriyi yazıcı/PDF olarak al')
  const sayfa = String(yaz.mock.calls[0]).replace(/\s+/g, ' ')
  expect(sayfa).toContain('VEDAT &lt;img src=x&gt;')
  expect(sayfa).toContain('<title>Tahsilat Detayı — 13 Haziran 2026 Cumartesi</title>')
  // A list without rows is still printed, with a sentence in place of its rows.
  expect(sayfa).toContain('— bu güne ertelenmiş satır yok')
})
