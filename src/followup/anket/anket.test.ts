/*
 * Follows surveys from the names of messages through the sending dialogs to the reports, the
 * engine and the patient's own answer page. Screens, direct requests and checks all work on the
 * one store in `sunucu`, so a test can change a record behind an open screen and then look at what
 * was stored. Each test starts with a new server and has to log in before it opens a screen or
 * sends a request that needs a role.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import {
  ac,
  alan,
  bul,
  dinlen,
  girisYap,
  istemci,
  sayfaAc,
  sayfaMetni,
  subeyeGec,
  sunucuKur,
  tikla,
  yaz,
  type Sunucu,
} from '../../../test/ekran'
import { uygulamaKur } from '../../../server/app'
import { anketMesajiYaz, bosCevap } from '../../../server/followup/anketKaydi'
import { useAlert } from '../../shared/pencere/useAlert'
import { mesajAdi } from '../anket'
import type { AnketSatiri } from '../types'
import HastaHtbAnket from './HastaHtbAnket.vue'
import { tekrarUyarisi } from './surec'

/**
 * Returns only the body of the answer. A refused request rejects, which the test of the roles
 * relies on.
 */
const htb = async (yol: string, govde: object) => (await istemci.post(`/api/v2/htb/${yol}`, govde)).data
const DONEM = { basTar: '2026-06-01', bitTar: '2026-06-15' }
const toast = () => useAlert().toast.value

let sunucu: Sunucu
beforeEach(() => (sunucu = sunucuKur()))

// The edges of the numbering: 2 to 11 are pulses named one lower, 12 is past the last pulse and
// shows its bare number, and 0 is a number too, unlike null.
it.each([
  [1, 'A · Karşılama'],
  [2, 'B · Nabız 1'],
  [11, 'B · Nabız 10'],
  [12, '#12'],
  [0, '#0'],
  [99, 'C · Kapanış NPS'],
  [null, '—'],
])('names message %s %s', (no, ad) => expect(mesajAdi(no)).toBe(ad))

it('warns before a patient is asked the same again', () => {
  // A sent welcome without an answer; each case changes only the fields that it is about.
  const satir = (alanlar: Partial<AnketSatiri>) =>
    ({ katman: 'A', mesajDurum: 'GONDERILDI', tarih: '2026-05-02 11:00:00', ...alanlar }) as AnketSatiri
  const cevapli = satir({ tarih: '2026-06-03 11:00:00', cevapTarih: '2026-06-04 09:00:00' })
  // A message that still waits has not reached the patient, so there is nothing to warn of.
  expect(tekrarUyarisi([satir({ mesajDurum: 'BEKLIYOR' })], 'A')).toBe('')
  expect(tekrarUyarisi([satir({})], 'A')).toBe(
    'Bu hastaya bu anket daha önce gönderildi (son: 02.05.2026). Henüz cevap yok.',
  )
  // The count covers both sends, while the dates come from the later one: sent on 3 June, answered
  // on 4 June.
  expect(tekrarUyarisi([satir({}), cevapli], 'A')).toBe(
    "Bu hastaya 2 kez bu anket daha önce gönderildi (son: 03.06.2026). Hasta 04.06.2026'da cevapladı.",
  )
  // There is no answer date here: a score alone is enough to count as answered.
  expect(tekrarUyarisi([satir({ katman: 'C', nps: 7 })], 'C')).toContain('Hasta cevapladı — NPS 7/10.')
})

async function kartAc(hastaId: number) {
  const hasta = sunucu.depo.hastalar.find((h) => h.id === hastaId)!
  await ac(HastaHtbAnket, { hasta, hastaId })
  return {
    hasta,
    // Reads the store at each call, so that sends made after the card was opened are counted.
    gidenler: () => sunucu.depo.anketMesajlari.filter((m) => m.hastaId === hastaId && m.durum === 'GONDERILDI'),
  }
}

it('shows the text of the chosen type, whichever answer is late, and sends no type with another one’s text', async () => {
  await girisYap('sekreter')
  const { gidenler } = await kartAc(1005)
  const once = gidenler().length
  let birak = () => {}
  // Holds back the preview until birak is called. The executor of a promise runs at once, so birak
  // is already the real function when this line is done.
  sunucu.araya('onizle', { bekle: new Promise<void>((coz) => (birak = coz)) })
  await tikla('B · Süreç Nabzı')
  // Until the text of the chosen type is there, nothing can be sent.
  expect(bul<HTMLButtonElement>('Gönder').disabled).toBe(true)
  await tikla('C · Kapanış NPS')
  // The preview of B is let go only after C was chosen; the text checked below must still be that
  // of C.
  birak()
  await dinlen()
  await tikla('Gönder')
  expect(alan<HTMLTextAreaElement>('Gönderilecek mesaj').value).toContain('tavsiye eder misiniz')

  // Without its link the message can't be answered; a lost answer is no reason to ask twice.
  await yaz('Gönderilecek mesaj', 'Nasıl buldunuz?')
  expect(sayfaMetni()).toContain('otomatik eklenecek')
  // The server carries out the send, but its answer gets lost. The dialog then has to find out
  // from the patient's earlier messages that it worked.
  sunucu.araya('segment2-gonder', { kopuk: 'yanit' })
  await tikla('Gönder', '[role=dialog] button')
  expect(toast()?.msg).toBe('Anket gönderildi.')
  expect(gidenler()).toHaveLength(once + 1)
  // The typed text had no link, so one was added after a blank.
  expect(gidenler().at(-1)).toMatchObject({ mesajNo: 99, mesajMetni: expect.stringMatching(/^Nasıl buldunuz\? http/) })
})

it('finds the question for somebody undecided, and sends nothing to a landline', async () => {
  await girisYap('sekreter')
  const { hasta } = await kartAc(1003)
  expect(bul('Red Nedeni (Olumsuz)').getAttribute('aria-pressed')).toBe('true')
  await tikla('Gönder')
  // The number changes after the dialog was opened, so only the outcome of the send can tell that
  // nobody was reached.
  hasta.telefon = '02165550000'
  await tikla('Gönder', '[role=dialog] button')
  expect(toast()).toMatchObject({ msg: '⚠️ Gönderilemedi (telefon/şube uygun değil).', type: 'warning' })
  expect(document.querySelector('[role=dialog]')).not.toBeNull()
})

it('counts who was skipped in a bulk send, and forgets the chosen ones with their branch', async () => {
  await girisYap('htb_manager', 1)
  await sayfaAc('/htb/anket')
  const satirlar = () => [...document.querySelectorAll<HTMLElement>('tbody tr')]
  for (const sira of [0, 1]) {
    satirlar()[sira].click()
    await dinlen()
  }
  // The row is matched to its record by name, so the test doesn't depend on the table and the
  // server having the same order.
  const [ilk] = (await htb('anket/aktif-list', { subeId: 1 })).filter((s: { ad: string; soyad: string }) =>
    satirlar()[0].textContent!.includes(`${s.ad} ${s.soyad}`),
  )
  sunucu.depo.hastalar.find((h) => h.id === ilk.hastaId)!.telefon = '02165550000'
  await tikla('📩 Anket Gönder (2)')
  await tikla('Gönder', '[role=dialog] button')
  // Two were chosen and one has a landline now. The message names those whose number doesn't start
  // with 05.
  expect(toast()).toMatchObject({
    msg: `1 anket gönderildi, 1 atlandı (telefon/şube).\nCep telefonu yok: ${ilk.ad} ${ilk.soyad}.`,
    type: 'success',
  })
  expect(sayfaMetni()).toContain('0 hasta seçili')

  // A colleague wrote to one of them in the evening. Who was skipped stood in the answer that got lost.
  for (const sira of [1, 2]) {
    satirlar()[sira].click()
    await dinlen()
  }
  const yazilan = (await htb('anket/aktif-list', { subeId: 1 })).find((s: { ad: string; soyad: string }) =>
    satirlar()[1].textContent!.includes(`${s.ad} ${s.soyad}`),
  )
  vi.setSystemTime(new Date('2026-06-15T18:10:00'))
  // Sent past the screen, whose rows still show what was known when they were chosen.
  await htb('anket/segment2-gonder', { subeId: 1, hastaIds: [yazilan.hastaId], tip: 'A' })
  vi.setSystemTime(new Date('2026-06-16T09:00:00'))
  await tikla('📩 Anket Gönder (2)')
  sunucu.araya('segment2-gonder', { kopuk: 'yanit' })
  await tikla('Gönder', '[role=dialog] button')
  const degisen = `${yazilan.ad} ${yazilan.soyad} (Son anket: A · Karşılama · 15.06.2026 18:10).`
  // The row that changed since it was chosen is asked about before anything goes to that patient.
  expect(sayfaMetni()).toContain(`Seçtiğinizden beri değişen 1 kayıt: ${degisen}`)
  await tikla('Hayır')
  // One recipient is left after the refusal. For a single one, finding the message is enough to
  // report 1 sent although the answer was lost.
  expect(toast()).toMatchObject({
    msg: `1 anket gönderildi.\nBu arada değişen 1 kayıt olduğu gibi bırakıldı: ${degisen}`,
    type: 'warning',
  })
  // The patient who was left out stays chosen, so the user can decide again.
  expect(sayfaMetni()).toContain('1 hasta seçili')

  satirlar()[0].click()
  await dinlen()
  await subeyeGec(2)
  expect(sayfaMetni()).toContain('0 hasta seçili')
  expect(satirlar().some((satir) => satir.textContent!.includes(`${ilk.ad} ${ilk.soyad}`))).toBe(false)
})

it('has one NPS score, of each patient’s latest answer, on all screens', async () => {
  await girisYap('htb_manager', 1)
  const { depo } = sunucu
  // Without the messages that were there before, the figures below come from these five answers
  // alone.
  depo.anketMesajlari = []
  const cevapla = (hastaId: number, gun: string, nps: number) =>
    anketMesajiYaz(depo, {
      hastaId,
      segment: 'ONAYLI',
      mesajNo: 99,
      gonderimTarih: `${gun} 11:00:00`,
      cevap: { ...bosCevap(), tarih: `${gun} 19:00:00`, nps },
    })
  cevapla(1005, '2026-06-02', 3)
  cevapla(1005, '2026-06-10', 10)
  cevapla(1006, '2026-06-11', 9)
  cevapla(1007, '2026-06-12', 5)
  cevapla(1008, '2026-06-12', 9)
  const nps = await htb('anket-oto/nps-rapor', { ...DONEM, subeId: 1 })
  // The latest answers are 10, 9, 5 and 9; the 3 of patient 1005 was replaced by the 10. Three
  // promoters less one detractor, out of four, make 50, and 33 / 4 is the mean of 8.25.
  expect(nps.ozet).toEqual({ npsSkoru: 50, ortalama: 8.25, promoter: 3, pasif: 0, detraktor: 1, toplamCevap: 4 })
  const { subeler, sorunlar } = await htb('anket-oto/komuta', DONEM)
  expect(subeler[0]).toMatchObject({ subeId: 1, npsSkoru: 50, npsToplam: 4, sorunAcik: 1 })
  // Both low answers are listed, but only the 5 is still current; the 3 is marked as old.
  expect(sorunlar.map((s: { guncelMi: number }) => s.guncelMi)).toEqual([1, 0])

  await sayfaAc('/htb/anket-komuta')
  await tikla('Velmer Kadıköy', 'tbody tr')
  await tikla('📉 NPS Detraktör')
  expect(sayfaMetni()).toContain('Aksiyon Gerektiren Sinyaller 1 +1 geçmiş')
  // Which answers are old is told there only by some back ends.
  sunucu.yalin = false
  await sayfaAc('/htb/anket-nps')
  expect(sayfaMetni()).toContain('Ortalama (0-10)8,25')
  expect(sayfaMetni()).toContain('02.06.2026 19:00 eski Hepsi')
  await subeyeGec(2)
  expect(sayfaMetni()).toContain('NPS Skoru0')
  expect(sayfaMetni()).toContain('Kayıt yok.')
})

it('the engine sends what is due, and stops what no longer fits', async () => {
  await girisYap('htb_manager', 1)
  const { depo } = sunucu
  depo.anketMesajlari = []
  // Due on 14 June unless told otherwise, which has passed when the engine runs.
  const planla = (hastaId: number, segment: 'ONAYLI' | 'KESIN', planlananTarih = '2026-06-14 11:00:00') =>
    anketMesajiYaz(depo, { hastaId, segment, mesajNo: 1, mesajTip: 'ANKET', durum: 'BEKLIYOR', planlananTarih })
  // One message for each outcome: sent, not due yet, landline, no approved plan, and a category
  // that no longer fits.
  const [gelen, ileri, sabit, onaysiz, kategorisiz] = [
    planla(1005, 'ONAYLI'),
    planla(1006, 'ONAYLI', '2026-06-20 11:00:00'),
    planla(1007, 'ONAYLI'),
    planla(1001, 'ONAYLI'),
    planla(1008, 'KESIN'),
  ]
  depo.hastalar.find((h) => h.id === 1007)!.telefon = '02165550000'
  depo.planlar.find((p) => p.hastaId === 1008 && p.durum === 'K')!.klinikTakipDurumu = 3
  await htb('anket-oto/tetikle', {})
  // These are the stored records themselves, so they show what the engine did without being read
  // again.
  expect(gelen).toMatchObject({ durum: 'GONDERILDI', mesajMetni: expect.stringContaining('/api/anket/1005-') })
  expect(ileri.durum).toBe('BEKLIYOR')
  expect(sabit.iptalNedeni).toBe('TELEFON')
  expect(onaysiz.iptalNedeni).toBe('PLAN_DEGISTI')
  expect(kategorisiz.iptalNedeni).toBe('KATEGORI')
  // The card tells what will still come, not what was stopped.
  const surec = async (id: number) => (await istemci.get(`/api/v2/htb/anket-oto/hasta-surec/${id}`)).data
  expect(await surec(1006)).toMatchObject([{ mesajDurum: 'BEKLIYOR' }])
  expect(await surec(1007)).toEqual([])
})

it('stores a patient’s own answer once, behind a link that nobody can guess, and tells the manager of an unhappy one', async () => {
  await girisYap('sekreter')
  const { link } = await htb('anket/onizle', { hastaId: 1005, tip: 'B' })
  await htb('anket/segment2-gonder', { subeId: 1, hastaIds: [1005], tip: 'B' })
  // The patient's page is called on the same store directly, without the login of the screens.
  const sayfa = uygulamaKur(sunucu.depo)
  const cevapla = (adres: string, durum: string) =>
    sayfa.request(adres, { method: 'POST', body: new URLSearchParams({ durum, yorum: 'Kronum düştü' }) })
  // The rest of the link belongs to one patient: with another id in front, it leads nowhere.
  expect((await cevapla(link.replace('1005-', '1006-'), '3')).status).toBe(404)
  // Only 1 to 3 are answers. The refused 7 must not use up the link, since the 3 sent next has to
  // count.
  expect((await cevapla(link, '7')).status).toBe(400)
  await cevapla(link, '3')
  // The second answer is ignored: the stored one stays 3, and the manager gets one notification,
  // not two.
  await cevapla(link, '1')
  const mesaj = sunucu.depo.anketMesajlari.findLast((m) => m.hastaId === 1005 && m.cevap?.yorum === 'Kronum düştü')
  expect(mesaj?.cevap?.durum).toBe(3)
  await girisYap('mudur')
  const { data } = await istemci.post('/api/v2/mobil/bildirim/list', {})
  expect(data.filter((b: { ozet: string }) => b.ozet === 'Kronum düştü')).toHaveLength(1)
})

it('keeps bulk lists, reports and the engine to the follow-up unit', async () => {
  await girisYap('sekreter')
  const govde = { subeId: 1, ...DONEM }
  for (const yol of [
    'anket/aktif-list',
    'anket/kesinlesmemis-list',
    'anket/segment2-backfill-bugun',
    'anket/kesin-backfill',
    'anket-oto/komuta',
    'anket-oto/rapor',
    'anket-oto/nps-rapor',
    'anket-oto/surec-rapor',
    'anket-oto/tetikle',
  ])
    await expect(htb(yol, govde), yol).rejects.toMatchObject({ response: { status: 403 } })
})

it('leaves answers and finished tasks with the branch that they were about; what is to come goes with the patient', async () => {
  const { depo } = sunucu
  const gorev = depo.htbGorevler.find(
    (g) => g.durum === 'TAMAM' && depo.hastalar.some((h) => h.id === g.hastaId && h.subeId === 1),
  )!
  const { hastaId } = gorev
  anketMesajiYaz(depo, { hastaId, segment: 'ONAYLI', mesajNo: 99, cevap: { ...bosCevap(), nps: 3 } })
  anketMesajiYaz(depo, { hastaId, segment: 'ONAYLI', mesajNo: 99, durum: 'BEKLIYOR' })
  // A copy that differs only in being open, so whatever differs after the move comes from its
  // state.
  const acik = { ...gorev, id: depo.yeniId(), durum: 'ACIK' as const, bitis: undefined }
  depo.htbGorevler.push(acik)
  const genis = { basTar: '2026-01-01', bitTar: '2026-12-31' }
  // Logs in by itself each time, because the move between the two readings is made by another
  // user.
  const rakamlar = async () => {
    await girisYap('htb_manager')
    const nps = await Promise.all([1, 2].map((subeId) => htb('anket-oto/nps-rapor', { ...genis, subeId })))
    const gorevler = await htb('gorev/list', genis)
    const satiri = (id: number) => gorevler.find((g: { id: number }) => g.id === id)
    const { subeAd, hekimAd, sorumluAd } = satiri(gorev.id)
    // Keeps apart what must stay as it was and what must move with the patient.
    return {
      biten: [nps.map((r) => [r.ozet, r.gonderimOzet.gonderildi]), subeAd, hekimAd, sorumluAd],
      acik: [...nps.map((r) => r.gonderimOzet.bekleyen), satiri(acik.id).subeId],
    }
  }
  const once = await rakamlar()
  await girisYap('mudur')
  await istemci.post(`/api/v2/klinik/hasta/${hastaId}/sube-guncelle`, { subeId: 2 })
  // The finished task must go on naming the person who was responsible, even when the patient no
  // longer has one.
  depo.hastalar.find((h) => h.id === hastaId)!.sorumluId = null
  const sonra = await rakamlar()
  expect(sonra.biten).toEqual(once.biten)
  // Counts every waiting message of the patient, in case there are others besides the one written
  // above.
  const tasinan = depo.anketMesajlari.filter((m) => m.hastaId === hastaId && m.durum === 'BEKLIYOR').length
  // Branch 1 loses as many waiting messages as branch 2 gains, and the open task now belongs to
  // branch 2.
  expect(sonra.acik).toEqual([once.acik[0] - tasinan, once.acik[1] + tasinan, 2])
})
