/*
 * Plays the end of the day through the page, first as the agent who sends it and then as the
 * manager who approves it or sends a reminder. A test sets up the server with the time at which it
 * takes place, logs in and then opens the page; after that it changes the server's store directly
 * to stand for what others do meanwhile, and reads the same store to see what was really kept.
 * Through araya it disturbs the answer to a chosen request, and by moving the clock it lets a day
 * pass. One test posts to the server without the page, since the rules must hold there too.
 */
import { expect, it, vi } from 'vitest'
import { crmGunSonu } from '../../../server/crm/gunSonu'
import type { ChatKaydi } from '../../../server/crm/tablolar'
import {
  bul,
  alan,
  dinlen,
  girisYap,
  istemci,
  sayfaAc,
  sayfaMetni,
  sunucuKur,
  tikla,
  yaz,
  type Sunucu,
} from '../../../test/ekran'
import { pencereKapali } from './gunSonu'

const AKSAM = '2026-06-15T18:30:00'
const BUGUN = '2026-06-15'
const DUN = '2026-06-14'
const ACIKLAMA = 'Örn: 40 tanesi'
const GONDER = 'Yöneticiye Gönder'
const gonderButonu = () => bul<HTMLButtonElement>(GONDER)
/**
 * Returns a list and not the first match, so that a day stored twice is noticed.
 */
const gonderilen = (s: Sunucu, sorumluId: number, tarih = BUGUN) =>
  s.depo.crmGunSonlari.filter((g) => g.sorumluId === sorumluId && g.tarih === tarih)

/** An agent's day on which only the pool is left open. */
async function temsilci(simdi = AKSAM) {
  const s = sunucuKur(simdi)
  const id = (await girisYap('dijital_user')).user!.id
  // Whatever could stand in the way besides the pool is cleared before the page loads: days
  // already sent, appointments with status B and chat messages. The bound for the appointments is
  // compared as text, so one with a time on the 16th already lies beyond it.
  s.depo.crmGunSonlari = []
  for (const r of s.depo.crmRandevular) if (r.durum === 'B' && r.baslamaTarih <= '2026-06-16') r.durum = 'R'
  s.depo.chatMesajlari = []
  await sayfaAc('/crm/gun-sonu')
  return { s, id }
}

// The 59 seconds added to each time show that whole minutes count: 17:59:59 is still too early,
// and 23:45:59 is still in time.
it.each([
  ['17:59', "18:00'dan sonra gönderilebilir"],
  ['18:00', ''],
  ['23:45', ''],
  ['23:46', "23:45'ten sonra gönderilemez"],
])('at %s the day can be sent unless "%s"', (saat, neden) =>
  expect(pencereKapali(new Date(`${BUGUN}T${saat}:59`))).toBe(neden),
)

it('is sent once, with the explanation of what is left; its figures stay as they were', async () => {
  const { s, id } = await temsilci()
  expect(sayfaMetni()).toContain('Tarih seçip "Yükle" butonuna basın.')
  await tikla('Yükle')
  expect([gonderButonu().disabled, sayfaMetni().includes('Kalan hastalar için açıklama yaz')]).toEqual([true, true])
  await tikla('Aranmayan / Dönülecek', 'button')
  // Spaces alone are no explanation, so the button must stay disabled.
  await yaz(ACIKLAMA, '  ')
  expect(gonderButonu().disabled).toBe(true)
  await yaz(ACIKLAMA, ' Yarın ilk iş. ')

  // The answer to the sending is lost, and the button is clicked twice with no wait in between.
  // Still the page must report the day as sent, and the store must hold one record; a second would
  // turn up in fazla. The explanation is kept without its outer spaces.
  s.araya('gun-sonu/gonder', { kopuk: 'yanit' })
  gonderButonu().click()
  gonderButonu().click()
  await dinlen()
  await tikla('Tamam')
  expect(sayfaMetni()).toContain('Gün sonunuz gönderildi, onay bekleniyor.')
  const [kayit, ...fazla] = gonderilen(s, id)
  expect([kayit.status, kayit.ozet.kalanIsler?.aciklama, fazla]).toEqual(['SUBMITTED', 'Yarın ilk iş.', []])

  // Emptying the notes and calls takes away the data behind the figures, so the equality shows
  // that a sent day is answered from its record.
  s.depo.gorusmeNotlari = []
  s.depo.aramaKayitlari = []
  expect(crmGunSonu(s.depo, id, BUGUN).surecMetrikler).toEqual(kayit.ozet.surecRenkler)
})

it('stays open while a message waits for its answer; the one worked off is gone when its card closes', async () => {
  const { s, id } = await temsilci()
  const aday = s.depo.adaylar.find((a) => a.sorumluId === id && a.durumu === 5)!
  // Type 0 makes it the candidate's message, as 1 marks the clinic's own. It comes a minute before
  // 18:00, up to which messages count for this control point.
  const mesaj: ChatKaydi = {
    id: 1,
    adayId: aday.id,
    mesajType: 0,
    messageFromPhone: aday.telefon,
    content: 'Merhaba',
    createDate: `${BUGUN} 17:59:00`,
    userId: null,
  }
  s.depo.chatMesajlari.push(mesaj)
  await tikla('Yükle')
  await tikla('Aranmayan / Dönülecek', 'button')
  await yaz(ACIKLAMA, 'Yarın')
  // The explanation is already written, so what still blocks the sending is the unanswered
  // message.
  expect([gonderButonu().disabled, sayfaMetni().includes('Blocker hatalar var')]).toEqual([true, true])

  await tikla('Cevapsız Mesaj', 'button')
  await tikla(`${aday.ad} ${aday.soyad}`, 'tr')
  // The reply goes straight into the store while the card is open, so the page can learn of it
  // only by loading again when the card closes.
  s.depo.chatMesajlari.push({ ...mesaj, mesajType: 1, userId: id, content: 'Buyurun', createDate: `${BUGUN} 18:20:00` })
  await tikla('Kapat', '[role=dialog] button')
  expect(sayfaMetni()).toContain('✓ Bu alanda sorun yok')
  expect(gonderButonu().disabled).toBe(false)
})

it('sends the day on screen, not the one chosen since', async () => {
  const { s, id } = await temsilci()
  await tikla('Yükle')
  await tikla('Aranmayan / Dönülecek', 'button')
  await yaz(ACIKLAMA, 'Yarın')
  await tikla(GONDER)
  // Holds back the figures of the newly chosen day until birak is called. The confirmation opened
  // for the 15th is thus answered while the date field already shows the 14th, and the record must
  // still go to the 15th.
  let birak!: () => void
  s.araya('gun-sonu/ozet', { bekle: new Promise<void>((coz) => (birak = coz)) })
  await yaz('Tarih', DUN)
  expect(sayfaMetni()).not.toContain(GONDER)
  await tikla('Tamam')
  birak()
  await dinlen()
  expect([gonderilen(s, id).length, gonderilen(s, id, DUN).length]).toEqual([1, 0])
  expect(sayfaMetni()).toContain(GONDER)
  // What was said about the one is not said about the other.
  await tikla('Aranmayan / Dönülecek', 'button')
  expect(alan(ACIKLAMA).value).toBe('')
})

it('leads to all who were left open, also on the first days of a month', async () => {
  // On 2 January, people created on 20 December belong to the month before, so a list limited to
  // the current month would miss them.
  const { s, id } = await temsilci('2027-01-02T18:30:00')
  // The order matters: the first round moves its people from 0 to 4, so that the second finds none
  // with 0 and the link has to lead to those with 9.
  for (const durumu of [0, 9]) {
    const kalanlar = s.depo.adaylar.filter((a) => a.sorumluId === id && a.durumu === durumu)
    for (const aday of kalanlar) aday.createDate = '2026-12-20 10:00:00'
    await sayfaAc('/crm/gun-sonu')
    await tikla('Yükle')
    await tikla('Aranmayan / Dönülecek', 'button')
    await tikla('Leads', 'section a')
    expect(sayfaMetni()).toContain(`${kalanlar[0].ad} ${kalanlar[0].soyad}`)
    // Once nobody is left uncalled, it begins with those to be called back.
    for (const aday of kalanlar) aday.durumu = 4
  }
})

it('left open overnight, it goes on with the new day', async () => {
  await temsilci()
  await tikla('Yükle')
  vi.setSystemTime(new Date('2026-06-16T18:30:00'))
  // The page notices the new date when its window gets the focus again.
  window.dispatchEvent(new Event('focus'))
  await dinlen()
  expect(alan('Tarih').value).toBe('2026-06-16')
  expect(sayfaMetni()).toContain('Bugün · Salı')
})

it('refuses on the server what the screen would not send', async () => {
  const { s, id } = await temsilci(`${BUGUN}T17:59:00`)
  // Accepting every status keeps the client from throwing on a refusal, so the codes can be
  // compared.
  const gonder = async (yol: string, govde: object) =>
    (await istemci.post(`/api/crm/gun-sonu/${yol}`, govde, { validateStatus: () => true })).status
  // One minute before the window opens, even a day with an explanation is refused.
  expect(await gonder('gonder', { tarih: BUGUN, kalanAciklama: 'x' })).toBe(400)
  vi.setSystemTime(new Date(AKSAM))
  expect(await gonder('gonder', { tarih: BUGUN, kalanAciklama: ' ' })).toBe(400)
  expect(await gonder('gonder', { tarih: '2026-06-16', kalanAciklama: 'x' })).toBe(400)
  expect(await gonder('gonder', { tarih: BUGUN, kalanAciklama: 'x' })).toBe(200)
  expect(await gonder('gonder', { tarih: BUGUN, kalanAciklama: 'x' })).toBe(409)
  const gunSonuId = gonderilen(s, id)[0].id
  for (const yol of ['onayla', 'hatirlat', 'yonetici-liste'])
    expect(await gonder(yol, { gunSonuId, sorumluId: id, tarih: BUGUN })).toBe(403)

  await girisYap('dijital_manager')
  expect(await gonder('gonder', { tarih: BUGUN, kalanAciklama: 'x' })).toBe(403)
  // Objects inherit a member called toString, so a careless lookup among the permitted codes would
  // find it; the server must refuse it all the same.
  expect(await gonder('onayla', { gunSonuId, performans: 'toString' })).toBe(400)
  expect(await gonder('onayla', { gunSonuId, yorum: 'İyi' })).toBe(200)
  expect(await gonder('onayla', { gunSonuId, yorum: 'İyi' })).toBe(409)
  // The second approval was refused with 409 and must not have sent the agent another message.
  expect(s.depo.temsilciMesajlari.map((m) => m.sorumluId)).toEqual([id])
})

/**
 * Forms hidden by their style are passed over, as they may hold drafts on other agents. Despite
 * its type the result is undefined when no form is visible, which one test relies on.
 */
const kutu = () =>
  [...document.querySelectorAll<HTMLTextAreaElement>('form textarea')].find(
    (k) => k.closest('form')!.style.display !== 'none',
  )!
/**
 * Setting the value alone goes unnoticed by Vue; the input event passes the text on.
 */
async function yorumla(metin: string) {
  kutu().value = metin
  kutu().dispatchEvent(new Event('input'))
  await dinlen()
}
/**
 * Looks for the button inside the visible form, by a part of its text or by its exact title.
 */
const formda = async (ad: string) => {
  const butonlar = [...kutu().closest('form')!.querySelectorAll('button')]
  butonlar.find((b) => b.textContent!.includes(ad) || b.title === ad)!.click()
  await dinlen()
}

it('approves one agent’s day without losing the drafts on others, and tells the agent once', async () => {
  const s = sunucuKur(AKSAM)
  const [ilk, ikinci] = s.depo.crmGunSonlari.filter((g) => g.tarih === DUN && g.status === 'SUBMITTED')
  const adi = (id: number) => s.depo.kullanicilar.find((k) => k.id === id)!.name
  await girisYap('dijital_manager')
  await sayfaAc('/crm/gun-sonu')
  await yaz('Tarih', DUN)
  await tikla(adi(ikinci.sorumluId), 'li button')
  await yorumla('Taslak')
  await tikla(adi(ilk.sorumluId), 'li button')
  expect(kutu().value).toBe('')
  await yorumla('Eline sağlık')
  // The approval is stored but its answer is lost; the agent must still get one message, not two.
  s.araya('gun-sonu/onayla', { kopuk: 'yanit' })
  await formda('Onayla')
  expect(ilk.ozet.yonetici).toEqual({ performans: '', yarinOdak: '', yorum: 'Eline sağlık' })
  expect(s.depo.temsilciMesajlari.map((m) => m.icerik)).toEqual(['Eline sağlık'])
  expect(sayfaMetni()).toContain('✅ Onaylandı "Eline sağlık"')
  await tikla(adi(ikinci.sorumluId), 'li button')
  expect(kutu().value).toBe('Taslak')
  // A colleague is faster: the comment can still be read.
  ikinci.status = 'APPROVED'
  await formda('Onayla')
  expect(sayfaMetni()).toContain('Bu gün sonu zaten onaylanmış.')
  expect(kutu().value).toBe('Taslak')
  await tikla('Yükle')
  expect(kutu()).toBeUndefined()
})

it('left open overnight, it stays on its day until the evaluation that was begun is approved', async () => {
  const s = sunucuKur(AKSAM)
  const kayit = s.depo.crmGunSonlari.find((g) => g.tarih === DUN && g.status === 'SUBMITTED')!
  // The one record left is moved to today, so that midnight can pass over an evaluation already
  // begun.
  s.depo.crmGunSonlari = [kayit]
  kayit.tarih = BUGUN
  await girisYap('dijital_manager')
  await sayfaAc('/crm/gun-sonu')
  await tikla('Yükle')
  await tikla(s.depo.kullanicilar.find((k) => k.id === kayit.sorumluId)!.name, 'li button')
  await yorumla('Yarım')
  const odaklan = async () => {
    window.dispatchEvent(new Event('focus'))
    await dinlen()
    return alan('Tarih').value
  }
  vi.setSystemTime(new Date('2026-06-16T00:10:00'))
  // Ten minutes after midnight the focus returns, but moving to the new day now would lose the
  // draft.
  expect([await odaklan(), kutu().value]).toEqual([BUGUN, 'Yarım'])
  await formda('Onayla')
  expect(kayit.ozet.yonetici?.yorum).toBe('Yarım')
  expect(await odaklan()).toBe('2026-06-16')
})

it('suggests a comment only from the figures of the chosen agent and day', async () => {
  const s = sunucuKur(AKSAM)
  const [{ sorumluId }, { sorumluId: digeri }] = s.depo.crmGunSonlari.filter(
    (g) => g.tarih === DUN && g.status === 'SUBMITTED',
  )
  const kisi = (id: number) => s.depo.kullanicilar.find((k) => k.id === id)!
  await girisYap('dijital_control')
  await sayfaAc('/crm/gun-sonu')
  await yaz('Tarih', DUN)
  // The other agent's figures are loaded first, so that figures of the wrong person are at hand
  // while those of the chosen one are held back. The suggestion must then neither use them nor
  // replace the text typed by hand.
  await tikla(kisi(digeri).name, 'li button')
  let birak!: () => void
  s.araya('gun-sonu/ozet', { bekle: new Promise<void>((coz) => (birak = coz)) })
  await tikla(kisi(sorumluId).name, 'li button')
  await yorumla('Elle yazılan')
  await formda('💡')
  expect([kutu().value, sayfaMetni().includes('Değerlendirme verisi henüz yüklenmedi')]).toEqual(['Elle yazılan', true])
  birak()
  await dinlen()
  await formda('💡')
  expect(kutu().value).toContain(`${kisi(sorumluId).name} ${kisi(sorumluId).lastName}\n· `)
})

it('reminds whoever has not sent the day, and does not take a failed load for an empty team', async () => {
  const s = sunucuKur()
  await girisYap('admin')
  await sayfaAc('/crm/gun-sonu')
  // A failed load must offer another try instead of claiming that there is no data.
  s.araya('yonetici-liste', { durum: 500 })
  await tikla('Yükle')
  expect([sayfaMetni().includes('Veri yüklenemedi.'), sayfaMetni().includes('Veri yok.')]).toEqual([true, false])
  await tikla('Tekrar dene')
  await tikla('Onur Kurt', 'li button')
  await tikla('Hatırlat →')
  expect(sayfaMetni()).toContain('Hatırlatma gönderildi.')
  expect(s.depo.temsilciMesajlari).toHaveLength(1)
  expect(alan('Tarih').value).toBe(BUGUN)
})
