/*
 * Tests the list of undecided patients on three levels: the filter function by itself, the answers
 * of the test server, and the screen as a person uses it. Screen tests start from kur, which
 * narrows the list to one suitable patient, and then compare what is shown with what the server's
 * store holds. Many of them upset a request through araya, to see that a lost answer or a late
 * change by somebody else neither doubles nor overwrites anything. The order of steps within a
 * test matters, since each goes on from the state the last one left.
 */
import { expect, it, test } from 'vitest'
import {
  alan,
  bul,
  girisYap,
  istemci,
  sayfaAc,
  sayfaMetni,
  sec,
  subeyeGec,
  sunucuKur,
  tikla,
  yaz,
} from '../../../test/ekran'
import type { HedefAnlik } from '../../clinic/hedef/hedef'
import type { RaporHastaSatir } from '../../clinic/types'
import { topla } from '../../shared/liste/liste'
import { tamAd } from '../../shared/metin'
import { bosSuzgec, suzgecten, type KesinSatiri, type KesinSuzgeci } from './kesin'
import type { KesinlesmemisOzet, KesinlesmemisSatir } from './types'

const BUGUN = '2026-06-15'
/**
 * The cast lets a case give just the fields it is about; the others stay undefined.
 */
const satir = (alanlar: Partial<KesinSatiri>) =>
  ({ ad: 'YILDIZ', soyad: 'İNAN', notSayisi: 0, ...alanlar }) as KesinSatiri

// Each case holds a filter, a row that stays and one that goes. The values sit on the limits: 7
// silent days count as quiet and 6 as active, and silence without a note counts as neither quiet
// nor kept.
test.each<[Partial<KesinSuzgeci>, kalan: Partial<KesinSatiri>, giden: Partial<KesinSatiri>]>([
  [{ cip: 'soguk' }, { sogumaGun: 30 }, { sogumaGun: null }],
  [{ not: 'sessiz' }, { notSayisi: 1, sessizlikGun: 7 }, { sessizlikGun: 9 }],
  [{ not: 'aktif' }, { notSayisi: 1, sessizlikGun: 6 }, { notSayisi: 1, sessizlikGun: 7 }],
  [
    { takip: 'gecmis' },
    { takipTipi: 'DEVAM', takipSonrakiTarih: '2026-06-14' },
    { takipTipi: 'DEVAM', takipSonrakiTarih: BUGUN },
  ],
  [{ klinik: [0] }, { klinikTakipDurumu: null }, { klinikTakipDurumu: 3 }],
  [
    { crm: [3], htb: [0] },
    { crmTakipDurumu: 3, htbTakipDurumu: null },
    { crmTakipDurumu: 3, htbTakipDurumu: 4 },
  ],
  [{ ara: 'yıldız inan' }, {}, { ad: 'YASEMİN' }],
])('the filter %o keeps %o, not %o', (suzgec, kalan, giden) => {
  // The row to be dropped comes first, so a filter that merely kept the first row would fail.
  const satirlar = [satir(giden), satir(kalan)]
  expect(suzgecten(satirlar, { ...bosSuzgec(), ...suzgec }, BUGUN)).toEqual([satirlar[1]])
})

const DONEM = { subeId: 1, basTar: '2026-03-15', bitTar: BUGUN }
/**
 * Talks to the server directly, past the screen, as whoever logged in last.
 */
const post = async <T>(yol: string, govde: object = DONEM) => (await istemci.post<T>(`/api/v2/${yol}`, govde)).data
const listele = (donem = DONEM) => post<KesinlesmemisSatir[]>('htb/kesinlesmemis/list', donem)

it('lists the patients of the clinic’s own report, with the same amounts', async () => {
  sunucuKur()
  await girisYap('htb_user', 1)
  const liste = await listele()
  const ozet = await post<KesinlesmemisOzet>('htb/kesinlesmemis/ozet')
  // What was agreed and hardly paid is a part of what was agreed, also where nearly all is orthodontics.
  expect(ozet.griTedaviToplam).toBeGreaterThan(0)
  // The second branch is the one where nearly all is orthodontics; the rule has to hold for both.
  const orto = await post<KesinlesmemisOzet>('htb/kesinlesmemis/ozet', { ...DONEM, subeId: 3 })
  for (const o of [ozet, orto]) expect(o.griTedaviToplam).toBeLessThanOrEqual(o.anlasmaTedavi)
  // The clinic's report is read as another user. The list was read before this, as this user is
  // refused it, which the last line of the test checks.
  await girisYap('mudur', 1)
  const rapor = await post<RaporHastaSatir[]>('klinik/rapor/hasta-listesi', {
    ...DONEM,
    subeIds: [1],
    chip: 'KESINLESMEMIS',
  })
  const hedef = await post<HedefAnlik>('klinik/hedef/anlik', { subeId: 1, bas: DONEM.basTar, bit: DONEM.bitTar })
  // Sorts by patient id, so that the two lists may differ in order but not in patients or amounts.
  const tutarlar = (satirlar: [number, unknown][]) => satirlar.sort(([a], [b]) => a - b)
  // Two empty lists would also be equal; this makes sure that something is compared.
  expect(liste.length).toBeGreaterThan(5)
  expect(tutarlar(liste.map((s) => [s.hastaId, s.planUcret]))).toEqual(
    tutarlar(rapor.map((s) => [s.id, s.kesinlesmemisPlanUcret])),
  )
  expect([ozet.kesinlesmemisTedavi, ozet.anlasmaTedavi]).toEqual([hedef.kesinlesmemisMiktar, hedef.anlasmaMiktar])
  expect(topla(liste, (s) => s.planUcret)).toBe(ozet.kesinlesmemisTedavi)
  await expect(listele()).rejects.toMatchObject({ response: { status: 403 } })
})

it('keeps a patient under the newest undecided plan when an older approval is taken back', async () => {
  const { depo } = sunucuKur()
  await girisYap('htb_manager', 1)
  // The patient must have a clinic decision, to see that it survives, and no approved amount that
  // could mix with the approval added below.
  const once = (await listele()).find((s) => s.klinikTakipDurumu && !s.onaylanmisUcret)!
  const plan = depo.planlar.find((p) => p.id === once.planId)!
  // A copy dated January, older than the period, with its decision and first talk cleared, so the
  // two plans can be told apart.
  const eski = { ...plan, id: 1, tarih: '2026-01-05', klinikTakipDurumu: null, onGorusmeTarih: null }
  depo.planlar.unshift({ ...eski, durum: 'O', onaylamaTarih: '2026-01-06', detayList: [] })
  // Taking the approval back makes the old plan undecided as well; the patient now has two such
  // plans and the newer must win.
  await istemci.post('/api/v2/klinik/plan/1/kesinlesmemis-yap', { gorusmeNot: 'Vazgeçtiğini söyledi' })

  const bugunku = { ...DONEM, basTar: BUGUN }
  // One period ends the day before the approval was taken back, the other consists of that day
  // alone. The patient has to be found in both, under the same plan.
  for (const donem of [{ ...DONEM, bitTar: '2026-06-14' }, bugunku]) {
    const satir = (await listele(donem)).find((s) => s.hastaId === once.hastaId)
    expect(satir).toMatchObject({ planId: plan.id, klinikTakipDurumu: once.klinikTakipDurumu, sogumaGun: 0 })
  }
  // The survey list and the clinic's report must agree with the list about who is undecided on
  // that day.
  const anketlik = await post<{ hastaId: number }[]>('htb/anket/kesinlesmemis-list', bugunku)
  expect(anketlik.map((s) => s.hastaId)).toContain(once.hastaId)
  await girisYap('mudur', 1)
  const rapor = await post<RaporHastaSatir[]>('klinik/rapor/hasta-listesi', { ...bugunku, chip: 'KESINLESMEMIS' })
  expect(rapor.find((s) => s.id === once.hastaId)?.kesinlesmemisPlanId).toBe(plan.id)
})

/** The screen, narrowed to one patient who has no tasks. */
async function kur(yalin = true) {
  const sunucu = sunucuKur()
  sunucu.yalin = yalin
  await girisYap('htb_manager', 1)
  // The tests below need a mobile number that can get a survey, somebody responsible whose name
  // the note dialog shows, and no survey sent so far.
  const hasta = (await listele()).find((s) => s.telefon.startsWith('05') && s.sorumluAd && !s.anketGonderildi)!
  // With the store's tasks emptied, any task found later was made by the test itself.
  sunucu.depo.htbGorevler = []
  await sayfaAc('/htb/kesinlesmemis')
  await yaz('Hasta ara', tamAd(hasta))
  // Looks the row up on each call, as the element may have been replaced after a change.
  const satiri = () => document.querySelector('tbody[data-kayit]')!.textContent!
  return { ...sunucu, hasta, satiri }
}

it('writes decision, note and tasks into the row, and reads the long list for none of them', async () => {
  const { depo, hasta, satiri, istekler, araya } = await kur()
  await tikla('HTB kararını yaz/düzenle')
  await tikla('Kapat', '[role=dialog] form button')
  // A reason of blanks is to be stored as null, not as blanks.
  await yaz('Gerekçe / not', '  ')
  await tikla('Kaydet')
  expect(depo.planlar.find((p) => p.id === hasta.planId)).toMatchObject({ htbTakipDurumu: 4, htbTakipNot: null })
  expect(satiri()).toContain('Kapat')

  await tikla('Not ekle / geçmiş')
  expect(sayfaMetni()).toContain(`→ ${hasta.sorumluAd} (CRM sorumlusu)`)
  await yaz('Not içeriği', 'Fiyatı yeniden görüşelim')
  await tikla('Not Ekle')
  expect(satiri()).toMatch(/bugün.*💬1.*Fiyatı yeniden görüşelim/s)
  await tikla('Notu düzenle')
  await yaz('Notun yeni metni', 'İndirim sunulsun')
  await tikla('Kaydet')
  expect(satiri()).toContain('İndirim sunulsun')
  await tikla('Notu düzenle')
  await yaz('Notun yeni metni', 'Taksit de olur')
  // The note vanishes from the store while its new text is being typed. Saving must say so and
  // keep the typed text in the field.
  depo.denetimNotlari = depo.denetimNotlari.filter((n) => n.hastaId !== hasta.hastaId)
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('Bu kayıt artık listede yok')
  expect(alan('Notun yeni metni').value).toBe('Taksit de olur')
  await tikla('Vazgeç')
  expect(sayfaMetni()).toContain('Henüz not yok.')

  // Stored late, then put back to what it was; and deleted while it is being edited.
  await yaz('Not içeriği', 'Salı ara')
  await tikla('Not Ekle')
  await tikla('Notu düzenle')
  await yaz('Notun yeni metni', 'Cuma ara')
  // The save is answered with 504, and the next lines put the new text into the store by hand, as
  // if it had arrived late. Going back to "Salı ara" must still be sent, though it equals the text
  // the screen last knew.
  araya('/guncelle', { durum: 504 })
  await tikla('Kaydet')
  const not = depo.denetimNotlari.at(-1)!
  not.icerik = 'Cuma ara'
  await yaz('Notun yeni metni', 'Salı ara')
  await tikla('Kaydet')
  expect(not.icerik).toBe('Salı ara')
  await tikla('Notu düzenle')
  await tikla('Notu sil')
  await tikla('Tamam')
  expect(sayfaMetni()).toContain('Henüz not yok.')

  await tikla('📌 Görev / Hatırlatma')
  await tikla('Tekrar ara')
  await yaz('Hedef Tarih', '2026-06-16')
  await tikla('Görev Ekle')
  await tikla('Kapat')
  await tikla('Kapat')
  await tikla('Görev Ajandası')
  // The agenda opens without the new task, which is due on the 16th; it shows up after that day is
  // pressed.
  expect(sayfaMetni()).toContain('Sonuç yok.')
  await tikla('Sal 16')
  expect(satiri()).toContain('Tekrar ara · 🔴 Açık')
  await tikla('Açık görevi bitir')
  // The change is stored but its answer is lost. The screen has to find out that the task is done
  // and report success instead of an error.
  araya('tamamla', { kopuk: 'yanit' })
  await tikla('Bitir')
  expect(depo.htbGorevler).toMatchObject([{ durum: 'TAMAM', bolge: 'KESINLESMEMIS' }])
  expect(satiri()).toContain('Tekrar ara · ✓ Bitti')
  expect(sayfaMetni()).toContain('Görev tamamlandı.')
  // One of the two requests is made by kur itself, the other by the page when it opens. A third
  // would mean that some change had read the whole list again.
  expect(istekler.filter((i) => i.endsWith('kesinlesmemis/list'))).toHaveLength(2)
})

it('a decision leaves the reason that a colleague has written since, and is never written over a newer one', async () => {
  // A patient's plans tell the unit's decision only with some back ends.
  const { depo, hasta, araya } = await kur(false)
  const plan = depo.planlar.find((p) => p.id === hasta.planId)!
  // Both fields start empty, so what is found later was written during the test.
  Object.assign(plan, { htbTakipDurumu: null, htbTakipNot: null })
  await tikla('HTB kararını yaz/düzenle')
  await tikla('Kapat', '[role=dialog] form button')
  // A colleague writes the reason while the dialog is open. The person changed the status alone,
  // so both changes must end up in the plan, even with the answer lost.
  plan.htbTakipNot = 'Bütçesi yok'
  araya('takip-guncelle', { kopuk: 'yanit' })
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('HTB kararı kaydedildi.')
  expect(plan).toMatchObject({ htbTakipDurumu: 4, htbTakipNot: 'Bütçesi yok' })

  await tikla('HTB kararını yaz/düzenle')
  await yaz('Gerekçe / not', 'Vazgeçti')
  // This time both sides changed the same field. The first save shows the colleague's text and
  // stores nothing; the person's own text replaces it after a second, explicit press.
  plan.htbTakipNot = 'Teklif istedi'
  // With this day the patient leaves the list behind the dialog.
  plan.onGorusmeTarih = '2025-03-03T10:00:00'
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('Gerekçe / not: Teklif istedi')
  expect(plan.htbTakipNot).toBe('Teklif istedi')
  await tikla('Benimkini Kaydet')
  expect(plan.htbTakipNot).toBe('Vazgeçti')
})

it('sends the survey once to those who were chosen, and to nobody of the branch before', async () => {
  const { depo, hasta, araya } = await kur()
  // Counts in the store and not on the screen, so a survey sent twice can't go unnoticed.
  const gidenler = () => depo.anketMesajlari.filter((m) => m.hastaId === hasta.hastaId && m.durum === 'GONDERILDI')
  const gonder = () => bul('Kesin Anketi Gönder (')
  await tikla(`${tamAd(hasta)} seç`, 'input')
  // Changing the branch and coming back must clear the choice. The button with the count is then
  // gone, and looking for it throws.
  await subeyeGec(2)
  await subeyeGec(1)
  expect(gonder).toThrow()

  await tikla(`${tamAd(hasta)} seç`, 'input')
  await tikla('Kesin Anketi Gönder (')
  await yaz('Mesaj gövdesi', 'Kısa anketimiz:')
  araya('link-gonder', { kopuk: 'yanit' })
  await tikla('Gönder (1)')
  // The answer was lost, yet the message counts one survey and the store holds exactly one.
  expect(sayfaMetni()).toContain('1 anket gönderildi.')
  expect(gidenler()).toHaveLength(1)
  expect(gonder).toThrow()

  // The gateway gives up, the server sends it after all, and the dialog is closed and opened again.
  await tikla('Kesin anketi gönder')
  await yaz('Mesaj gövdesi', 'İki soruluk anketimiz:')
  araya('link-gonder', { durum: 504 })
  await tikla('Gönder (1)')
  await tikla('Vazgeç')
  // Plays the server that sends after the gateway gave up, by posting the same survey directly.
  await post('htb/anket/link-gonder', { subeId: 1, hastaIds: [hasta.hastaId], mesaj: 'x', linkTipi: 'anket' })
  await tikla('Kesin anketi gönder')
  // The text typed before the failure has to be there again after the dialog was closed.
  expect(alan('Mesaj gövdesi').value).toBe('İki soruluk anketimiz:')
  // Not every server tells which message it was.
  const surec = gidenler().map((m) => ({ katman: null, mesajDurum: m.durum, tarih: m.gonderimTarih }))
  // Replaces the answer about the patient's surveys by one without the message text, so the screen
  // can't recognise its own survey by that.
  araya('hasta-surec', { durum: 200, metin: JSON.stringify(surec) })
  await tikla('Gönder (1)')
  // The first survey and the late one make two. Pressing again must notice the late one and add no
  // third.
  expect(gidenler()).toHaveLength(2)

  // A number that doesn't begin with 05 can't get the survey. It has to be counted as skipped, and
  // the dialog offers its standard text again now that the last sending is settled.
  depo.hastalar.find((h) => h.id === hasta.hastaId)!.telefon = '02125550101'
  await tikla('Kesin anketi gönder')
  expect(alan('Mesaj gövdesi').value).toContain('1 dakikalık kısa anketimiz:')
  await tikla('Gönder (1)')
  expect(sayfaMetni()).toContain('0 anket gönderildi, 1 atlandı (telefon/şube).')
  expect(gidenler()).toHaveLength(2)
})

it('names a clinic supervisor once, and does not call a failed list empty', async () => {
  const { depo, araya } = await kur()
  depo.subeKlinikSorumlulari = []
  // The first read of the supervisors fails, and the screen must offer another try instead of
  // claiming that there are none.
  araya('klinik-sorumlu/list', { durum: 500 })
  await tikla('🔑 Klinik Sorumluları')
  expect(sayfaMetni()).not.toContain('Henüz klinik sorumlusu yok.')
  await tikla('Tekrar dene')
  expect(sayfaMetni()).toContain('Henüz klinik sorumlusu yok.')
  // The second option is taken, as the first is not a person to choose.
  const aday = [...alan<HTMLSelectElement>('Personel').options][1].text.trim()
  await sec('Personel', aday)
  araya('klinik-sorumlu/ekle', { kopuk: 'yanit' })
  await tikla('Ekle')
  // Although the answer was lost, the supervisor is stored once, and the next line checks that the
  // same person is no longer offered.
  expect(depo.subeKlinikSorumlulari).toHaveLength(1)
  expect([...alan<HTMLSelectElement>('Personel').options].map((o) => o.text.trim())).not.toContain(aday)
  await tikla('Kaldır')
  await tikla('Tamam')
  expect(depo.subeKlinikSorumlulari).toEqual([])
})
