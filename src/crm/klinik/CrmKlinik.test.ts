/*
 * Tests the clinic screen and the requests behind it: which patients a list holds, what a role
 * gets to see, and what happens when an answer fails, is lost or comes late. Some tests call the
 * API directly through `post`, while others drive the page, many of them from the state that
 * `kararsizlar` prepares. The server's records are read to see what was really stored and changed
 * to play the part of another user.
 */
import { expect, it } from 'vitest'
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
} from '../../../test/ekran'
import { klinikHastalari } from '../../../server/crm/sayim'
import type { PrimSkala } from '../prim/prim'
import { cevapEtiketleri } from './anket'
import { gorunenler, KITAP_SUTUNLARI } from './sutunlar'
import type { AktifHasta, AktifHastaTipi, SubeOzetSatir } from './types'

const DONEM = { bas: '2026-04-01', bit: '2026-06-15' }
const post = async <T>(yol: string, govde: object) => (await istemci.post<T>(`/api/crm/${yol}`, govde)).data
/**
 * Fields in `ek` are spread last and so replace the default period, as the June range does below.
 */
const listele = (tip: AktifHastaTipi, ek: object = {}) =>
  post<AktifHasta[]>('aktif-hasta/list', { ...DONEM, tip, ...ek })
const TIPLER = ['O', 'G', 'K', 'M'] as const

// Options come as text separated by commas, with stray spaces or empty pieces: "12,,1" gives two
// labels, the 12 without a text of its own reading "Seçenek 12". Kind -1 ignores its options, and
// null gives no label.
it.each([
  [-1, '1,2', ['🦷 Randevu aldı']],
  [3, '1, 2', ['📞 Beni arayın', '🦷 Randevu istiyorum']],
  [5, '12,,1', ['Seçenek 12', 'Fiyat yüksek']],
  [1, null, []],
])('an answer of kind %s with the options %s reads %o', (cevapTip, cevapSecenekler, adlar) => {
  expect(cevapEtiketleri({ cevapTip, cevapSecenekler })).toEqual(adlar)
})

it('puts each patient into one list; the summary counts the lists, and the agreements make the bonus', async () => {
  sunucuKur()
  const { user } = await girisYap('dijital_user')
  // The agent's request names 1 as the agent. Further down the result is compared with what a
  // manager gets for this user's own id, so the id sent must not decide what an agent sees.
  const kendi = await Promise.all(TIPLER.map((tip) => listele(tip, { sorumluId: 1 })))
  const skala = await post<PrimSkala>('prim/skala', { ay: 6, yil: 2026 })
  const haziran = { bas: '2026-06-01', bit: '2026-06-30' }
  const anlasmalar = [...(await listele('O', haziran)), ...(await listele('G', haziran))]
  // The total behind June's bonus must equal the month's agreements in the lists O and G. The
  // check that it is above zero keeps two empty lists from passing.
  expect(anlasmalar.reduce((toplam, s) => toplam + s.buAykiTedaviUcret!, 0)).toBe(skala.genelToplam)
  expect(skala.genelToplam).toBeGreaterThan(0)
  // The amounts paid and owed must be absent from an agent's rows, not merely hidden by the table.
  expect(anlasmalar.some((s) => 'odenen' in s || 'borc' in s)).toBe(false)
  await expect(post('aktif-hasta/sube-ozet', DONEM)).rejects.toMatchObject({ response: { status: 403 } })

  await girisYap('dijital_manager')
  const secilen = await Promise.all(TIPLER.map((tip) => listele(tip, { sorumluId: user!.id })))
  const idler = (listeler: AktifHasta[][]) => listeler.map((l) => l.map((s) => s.id))
  expect(idler(kendi)).toEqual(idler(secilen))

  const hepsi = await Promise.all(TIPLER.map((tip) => listele(tip)))
  expect(hepsi.every((l) => l.length)).toBe(true)
  // A patient who stood in two lists would make the set of ids smaller than the sum of the lists'
  // lengths.
  expect(new Set(idler(hepsi).flat()).size).toBe(hepsi.flat().length)
  const ozet = await post<SubeOzetSatir[]>('aktif-hasta/sube-ozet', DONEM)
  for (const satir of ozet) {
    // The TOPLAM row takes in every patient, another row only those of its branch. The counts come
    // in the order of `TIPLER`, so the summary's fields below must be listed as O, G, K, M.
    const adet = hepsi.map((l) => l.filter((s) => satir.sube === 'TOPLAM' || s.sube === satir.sube).length)
    expect([satir.onaylanan, satir.gri, satir.kesinlesmemis, satir.plansiz]).toEqual(adet)
  }
})

it('exports nobody more than the table shows', () => {
  const basliklar = (mudur: boolean) =>
    gorunenler(KITAP_SUTUNLARI, 'O', { mudur, yonetici: true }).map((sutun) => sutun.baslik)
  expect(basliklar(true)).toEqual(expect.arrayContaining(['Bu Ay Anlaşma ₺', 'Ödenen ₺', 'Kalan ₺']))
  // `yonetici` is true in both calls, so `mudur` alone decides whether the paid and remaining
  // amounts are exported.
  expect(basliklar(false).filter((ad) => ad.endsWith('₺'))).toEqual(['Bu Ay Anlaşma ₺'])
})

/** The manager's list of the undecided since April, and one of them who has had no message yet. */
async function kararsizlar() {
  const sunucu = sunucuKur()
  await girisYap('dijital_manager')
  await sayfaAc('/crm/klinik')
  await yaz('Başlangıç tarihi', DONEM.bas)
  await tikla('Kesinleşmemişler')
  // Worked out from the server's records, so the page's total is checked against a count that
  // doesn't come from the page.
  const liste = klinikHastalari(sunucu.depo, { sorumluId: null, aralik: DONEM }).filter((h) => h.tip === 'K')
  // Looks for a number starting with 05 and no earlier survey message, so that the sending test
  // can begin with a first message.
  const gitmeyen = liste.find(
    ({ hasta }) => hasta.telefon.startsWith('05') && !sunucu.depo.anketMesajlari.some((a) => a.hastaId === hasta.id),
  )!
  // Narrows the table to this one patient, so the tests can take the first matching button in its
  // body.
  await yaz('Hasta filtresi', gitmeyen.hasta.telefon)
  // `hasta` and `plan` are the server's own records; a save shows in them, and a change to them
  // reaches the next read.
  return { ...sunucu, liste, hasta: gitmeyen.hasta, plan: gitmeyen.kararsiz! }
}

it('writes category and note into the row; a refused change keeps what was typed', async () => {
  const { araya, plan, liste } = await kararsizlar()
  expect(sayfaMetni()).toContain(`Toplam: 1 / ${liste.length}`)
  // Looks the badge up on each call, so the check after the save doesn't rely on an element that
  // may have been replaced.
  const satirdaki = () => document.querySelector<HTMLElement>('tbody button.badge')!
  satirdaki().click()
  await dinlen()
  await tikla('Randevu Verildi')
  await yaz('Not (opsiyonel)', 'Cuma 14:00')
  // Applies to one request: the first save fails and leaves the note in its box, the second goes
  // through.
  araya('takip-guncelle', { durum: 500 })
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('Kaydedilemedi')
  expect(alan('Not (opsiyonel)').value).toBe('Cuma 14:00')
  await tikla('Kaydet')
  expect(plan).toMatchObject({ crmTakipDurumu: 2, crmTakipNot: 'Cuma 14:00' })
  expect(satirdaki().textContent).toContain('Randevu Verildi')

  // What undecided patients are filtered by rests in the other lists.
  await sec('Anket Cevabı filtresi', '✅ Cevaplı')
  expect(sayfaMetni()).toContain(`Toplam: 0 / ${liste.length}`)
  await yaz('Hasta filtresi', '')
  await tikla('Plansız Hastalar')
  expect(sayfaMetni()).toMatch(/Toplam: [1-9]\d*(?! \/)/)
})

it('writes only what was changed, nothing over a newer value, and finds a lost answer’s change', async () => {
  const { depo, araya, plan } = await kararsizlar()
  const ac = async (secici: string) => {
    document.querySelector<HTMLElement>(`tbody ${secici}`)!.click()
    await dinlen()
  }
  await ac('button.badge')
  // Changed after the dialog was opened, which therefore holds the older note. The user changes
  // only the category, so the save must leave this note as it is.
  plan.crmTakipNot = 'Eşiyle konuşacak'
  await tikla('Randevu Verildi')
  // The change is stored but its reply is lost, so the page must find it in the records instead of
  // reporting a failure.
  araya('takip-guncelle', { kopuk: 'yanit' })
  await tikla('Kaydet')
  expect(sayfaMetni()).not.toContain('Kaydedilemedi')
  expect(plan).toMatchObject({ crmTakipDurumu: 2, crmTakipNot: 'Eşiyle konuşacak' })

  await ac('button.line-clamp-3')
  // Here the user edits the very field that has changed meanwhile. The save must show the newer
  // text and write nothing before the user decides.
  plan.crmManagerNot = 'Fiyat onaylandı'
  await yaz('Bu hasta için takip notu...', 'Arayın')
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('Not: Fiyat onaylandı')
  expect(plan.crmManagerNot).toBe('Fiyat onaylandı')
  await tikla('Vazgeç')

  // Approved meanwhile, the last patient leaves the list, not what was typed.
  for (const p of depo.planlar) if (p.durum === 'K') p.durum = 'O'
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('Hasta bulunamadı.')
  expect(alan('Bu hasta için takip notu...').value).toBe('Arayın')
})

it('sends one message a day, also when the answer gets lost', async () => {
  const { depo, hasta, araya } = await kararsizlar()
  // The dialog has a button with the same label, so the selector holds this click to the table.
  await tikla('📨 Gönder', 'tbody button')
  expect(sayfaMetni()).toContain('Bu hastaya daha önce anket gönderilmemiş.')
  await tikla('Bilgi Sayfası')
  // The message goes out although its reply is lost. The page must report it as sent and block a
  // second one that day.
  araya('anket-gonder', { kopuk: 'yanit' })
  await tikla('📨 Gönder')
  expect(sayfaMetni()).toContain('Anket SMS ile gönderildi.')
  expect(sayfaMetni()).toContain('aynı gün ikinci gönderim yapılamaz')
  expect(bul<HTMLButtonElement>('📨 Gönder', '[role=dialog] button').disabled).toBe(true)
  expect(depo.anketMesajlari.filter((a) => a.hastaId === hasta.id)).toMatchObject([{ mesajTip: 'BILGI' }])
  await tikla('Vazgeç')
  expect(document.querySelector('tbody')!.textContent).toContain('15.06.26 · Bilgi')
  // Asks the server without the page and its disabled button: the day's second message is refused
  // with 409, a number starting with 0212 with 400.
  const gonder = (hastaId: number) => post('aktif-hasta/anket-gonder', { hastaId, linkTipi: 'anket' })
  await expect(gonder(hasta.id)).rejects.toMatchObject({ response: { status: 409 } })
  const sabit = depo.hastalar.find((h) => h.telefon.startsWith('0212'))!
  await expect(gonder(sabit.id)).rejects.toMatchObject({ response: { status: 400 } })
})

it('shows the list that was asked for last, and a failed one as failed', async () => {
  const { araya } = await kararsizlar()
  let birak = () => {}
  // Holds the approved list back while another one is asked for. Its late answer must not replace
  // the newer list; the column "Bu Ay Anlaşma" would give it away.
  araya('aktif-hasta/list', { bekle: new Promise<void>((coz) => (birak = coz)) })
  bul('Onaylanan Hastalar').click()
  await tikla('Plansız Hastalar')
  birak()
  await dinlen()
  expect(sayfaMetni()).not.toContain('Bu Ay Anlaşma')
  araya('aktif-hasta/list', { durum: 500 })
  await tikla('Gri Hastalar')
  expect(sayfaMetni()).toContain('Hastalar yüklenemedi.')
  // The text for an empty list would say that there are no patients, when in fact none could be
  // read.
  expect(sayfaMetni()).not.toContain('Hasta bulunamadı.')
})

it('shows a manager the bonus of the agent who was chosen, whatever the server leaves out beside it', async () => {
  const { araya } = sunucuKur()
  await girisYap('dijital_manager')
  await sayfaAc('/crm/klinik')
  await tikla('Onaylanan Hastalar')
  expect(sayfaMetni()).not.toContain('Toplam Prim')
  // The reply holds `genelPrim` and nothing else of the scale, yet 1250 must still appear as
  // "1.250 ₺".
  araya('prim/skala', { durum: 200, metin: JSON.stringify({ genelPrim: 1250 }) })
  await sec('Sorumlu', 'Aslı Güneş')
  expect(sayfaMetni()).toContain('Toplam Prim: 1.250 ₺')
})
