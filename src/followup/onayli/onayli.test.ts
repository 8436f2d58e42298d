/*
 * Checks the follow-up list twice over: first its rules alone, on rows made by hand, then the
 * whole screen against a test server whose store, depo, the tests read and change directly. A list
 * test logs in, reads the rows through the client to choose its patients, then opens a page and
 * works it by the texts a user sees. What a colleague or a broken connection does is played by
 * changing depo or calling sunucu.araya between two clicks, so the order of steps within a test
 * matters. Dates are reckoned from a today of 15 June 2026.
 */
import { beforeEach, describe, expect, it, test, vi } from 'vitest'
import {
  alan,
  bul,
  dinlen,
  girisYap,
  istemci,
  sayfaAc,
  sayfaMetni,
  sec,
  subeyeGec,
  sunucuKur,
  tikla,
  yaz,
  type Sunucu,
} from '../../../test/ekran'
import { hastaBorcu } from '../../../server/payments/borc'
import type { BorcluHasta } from '../../payments/tahsilat/types'
import { tamAd } from '../../shared/metin'
import { bitmisOlabilir, borcToplami, CIPLER, labAsamaAdi, suzgecten, bosSuzgec, type OnayliSatiri } from './onayli'

/**
 * The cast hides missing fields from the compiler, so a rule reads undefined for whatever a case
 * leaves out. A case has to name each field on which its answer depends.
 */
const satir = (alanlar: Partial<OnayliSatiri>) => alanlar as OnayliSatiri

// The first three cases pin the edge of the finished rule: 90 idle days are enough, 89 aren't, and
// a debtor is left out even after 120. A promise already kept, GERCEKLESTI, no longer counts as
// given.
test.each<[string, Partial<OnayliSatiri>, boolean]>([
  ['bitmis', { borclu: false, durumStr: 'Devam', durmusGun: 90 }, true],
  ['bitmis', { borclu: false, durumStr: 'Devam', durmusGun: 89 }, false],
  ['bitmis', { borclu: true, durumStr: 'Devam', durmusGun: 120 }, false],
  ['borcsuz', { borclu: false, borc: 0 }, true],
  ['gecmis', { romGecmis: 500, romBuAyBekleyen: 0 }, true],
  ['sozgecti', { bitim: { durum: 'ACIK', vadesiGecti: false } as OnayliSatiri['bitim'] }, false],
  ['sozlu', { bitim: { durum: 'GERCEKLESTI' } as OnayliSatiri['bitim'] }, false],
  ['sozsuz', { bitim: null }, true],
])('the chip %s of %o: %s', (cip, alanlar, uyar) => {
  // A mistyped chip name finds nothing, and reading kural from undefined then fails the case
  // instead of letting it pass.
  expect(CIPLER.find((c) => c.deger === cip)!.kural(satir(alanlar))).toBe(uyar)
})
test('debts, lab stages and searches read as the unit means them', () => {
  const borclular = [
    satir({ borclu: true, borc: -700, odenen: 300 }),
    satir({ borclu: true, odenen: 50 }),
    satir({ borclu: false, borc: 900, odenen: 900 }),
  ]
  // The first row owes 700, the second has no balance and adds 0, the third isn't a debtor and is
  // left out with its 900. That leaves 300 + 50 = 350 paid, and 700 + 350 = 1050 for the plans.
  expect(borcToplami(borclular)).toEqual({ kalan: 700, odenen: 350, plan: 1050 })
  expect(['A', 'B', 'F', null].map((labAsama) => labAsamaAdi(satir({ labAsama })))).toEqual([
    'Ölçü Alımı',
    'İş Kabul',
    'Şube Teslim',
    'işlemde',
  ])
  const hastalar = [satir({ ad: 'IŞIL', soyad: 'YILDIZ' }), satir({ ad: 'İSMAİL', soyad: 'KAYA' })]
  const bulunan = (ara: string) => suzgecten(hastalar, { ...bosSuzgec(), ara }).map(tamAd)
  expect([bulunan('yıldız'), bulunan('ismail k')]).toEqual([['IŞIL YILDIZ'], ['İSMAİL KAYA']])
})

/**
 * Both are set anew before each test of the list, so changes to the store don't reach the next
 * test.
 */
let sunucu: Sunucu
let depo: Sunucu['depo']
describe('the list', () => {
  beforeEach(() => {
    sunucu = sunucuKur()
    depo = sunucu.depo
  })
  // Needs a login that may read the list, and always asks for branch 1. The id is copied from
  // hastaId because the tests look patients up in the store by id.
  const liste = async () =>
    (await istemci.post<OnayliSatiri[]>('/api/v2/htb/onayli/list', { subeId: 1 })).data.map((s) => ({
      ...s,
      id: s.hastaId,
    }))
  // The client rejects on an error status, so both outcomes are turned into the bare number. A
  // request that fails without any response still throws here.
  const durumu = (yol: string, govde: object) =>
    istemci.post(yol, govde).then(
      (y) => y.status,
      (e) => e.response.status,
    )

  it('tells the same figures as the patient card and the collections board', async () => {
    sunucu.yalin = false
    await girisYap('htb_onayli', 1)
    const satirlar = await liste()
    const idler = satirlar.map((s) => s.id)
    const [{ data: gorevler }, { data: bitimler }] = await Promise.all([
      istemci.post('/api/v2/htb/gorev/sayi-map', { hastaIds: idler }),
      istemci.post('/api/v2/htb/bitim/map', { hastaIds: idler }),
    ])
    const { data } = await istemci.get('/api/v2/klinik/tahsilat/borclu-liste?subeId=1&yil=2026&ay=6')
    const borclular = new Map((data.hastalar as BorcluHasta[]).map((h) => [h.hastaId, h]))
    // The loop below compares collection figures only for patients found on the board. With an
    // empty board it would pass without having compared any.
    expect(borclular.size).toBeGreaterThan(5)
    for (const s of satirlar) {
      // The card counts a debt as positive, the list as negative. Subtracting from 0 matters for
      // who owes nothing: a plain minus would give -0, which toEqual holds to be different from 0.
      expect([s.borc, s.odenen]).toEqual([0 - hastaBorcu(depo, s.id).kalan, hastaBorcu(depo, s.id).toplamOdeme])
      // The map may have no entry for a patient without tasks, whereas the row must then say 0.
      expect(s.acikGorevSayisi).toBe(gorevler[s.id]?.acik ?? 0)
      expect(s.bitim).toEqual(bitimler[s.id] ?? null)
      const borclu = borclular.get(s.id)
      if (borclu) expect([s.romBuAyBekleyen, s.romGecmis]).toEqual([borclu.buAyPlanliKalan, borclu.gecmisVadeliKalan])
    }
    expect(satirlar.filter(bitmisOlabilir).length).toBeGreaterThan(0)
    await girisYap('sekreter', 1)
    expect(await durumu('/api/v2/htb/onayli/list', { subeId: 1 })).toBe(403)
  })

  it('closes the chosen treatments as of the last payment, leaves out who never paid, and keeps their promises', async () => {
    await girisYap('htb_onayli', 1)
    const satirlar = await liste()
    // The open promise is part of the choice, since the test ends by checking that closing the
    // treatment also fulfils it.
    const odeyen = satirlar.find((s) => s.sonOdemeTarih && s.durumStr !== 'Bitti' && s.bitim?.durum === 'ACIK')!
    const odemeyen = satirlar.find((s) => !s.sonOdemeTarih)!
    await sayfaAc('/htb/onayli')
    await tikla(`${tamAd(odeyen)} seç`, 'input')
    // A search that hides the ticked row must not untick it: the button further down still counts
    // two patients.
    await yaz('Hasta ara', 'olmayan ad')
    expect(sayfaMetni()).toContain('Sonuç yok.')
    await yaz('Hasta ara', '')
    await tikla(`${tamAd(odemeyen)} seç`, 'input')
    // A colleague has one more treatment approved after the patient was ticked.
    const yeni = {
      ...depo.tedaviler.find((t) => t.hastaId === odeyen.id)!,
      id: depo.yeniId(),
      islemDurum: 'A' as const,
    }
    // The page has already noted this patient's treatments as they were when he was ticked. One
    // more approved now makes his row differ from what the user saw.
    depo.tedaviler.push(yeni)
    await tikla('🏁 Tedaviyi Bitir (2)')
    // The preview skips the one who never paid, since there is no last payment to take the closing
    // date from.
    expect(sayfaMetni()).toContain('✅ 1 hasta bitirilecek · 🚫 1 atlanacak')
    await tikla('🏁 Onayla (1)')
    expect(sayfaMetni()).toContain(`Bu arada değişen 1 kayıt olduğu gibi bırakıldı: ${tamAd(odeyen)} (Tedavi: `)
    expect(yeni.islemDurum).toBe('A')
    // The patient left alone stays ticked, so a second try needs no new choice. This time the
    // added treatment is known, and he is closed.
    await tikla('🏁 Tedaviyi Bitir (1)')
    await tikla('🏁 Onayla (1)')
    expect(sayfaMetni()).toContain('🏁 1 hastanın tedavisi bitirildi.')
    const biten = (await liste()).find((s) => s.id === odeyen.id)!
    // The promise is fulfilled as of the last payment, not as of today, and its source tells that
    // closing the treatment did it.
    expect(biten).toMatchObject({
      durumStr: 'Bitti',
      bitim: { durum: 'GERCEKLESTI', gerceklesmeKaynak: 'TEDAVI_BITTI', gerceklesmeTarih: odeyen.sonOdemeTarih },
    })
    expect(sayfaMetni()).not.toContain('seçili')
  })

  it('closes a treatment whose payment was taken after the patient was chosen, and nothing while the list can’t be read', async () => {
    await girisYap('htb_onayli', 1)
    const hasta = (await liste()).find((s) => !s.sonOdemeTarih && s.durumStr !== 'Bitti')!
    await sayfaAc('/htb/onayli')
    await tikla(`${tamAd(hasta)} seç`, 'input')
    // When he was ticked this patient had no payment and would have been skipped. Only a list read
    // anew when the dialog opens can know of this one.
    depo.odemeler.push({ ...depo.odemeler[0], id: depo.yeniId(), hastaId: hasta.id, odemeTarihi: '2026-06-15' })
    sunucu.araya('onayli/list', { durum: 500 })
    await tikla('🏁 Tedaviyi Bitir (1)')
    // Without a fresh list the number to be closed is unknown. The button shows a dash and stays
    // disabled, so that old rows can't decide who gets closed.
    expect(bul<HTMLButtonElement>('🏁 Onayla (—)').disabled).toBe(true)
    await tikla('Tekrar dene', '[role=dialog] button')
    await tikla('🏁 Onayla (1)')
    expect(sayfaMetni()).toContain('🏁 1 hastanın tedavisi bitirildi.')
  })

  it('tells how many treatments were closed, though one of them can’t be', async () => {
    await girisYap('htb_onayli', 1)
    const tur = (hastaId: number) =>
      depo.tedaviler.find((t) => t.hastaId === hastaId && t.islemDurum === 'A')?.tedaviTurId
    const hastalar = (await liste()).filter((s) => s.sonOdemeTarih && tur(s.id))
    const bitmeyen = hastalar.at(-1)!
    const bozuk = depo.yeniId()
    // The last patient's treatment now points to a type with a fresh id that no type has, so
    // closing it has to fail while the others go through.
    depo.tedaviler.find((t) => t.hastaId === bitmeyen.id && t.islemDurum === 'A')!.tedaviTurId = bozuk
    const { data } = await istemci.post('/api/v2/htb/onayli/tedaviyi-bitir', {
      subeId: 1,
      hastaIds: hastalar.map((s) => s.id),
      // Of the first the sender has seen other treatments.
      gorulenler: [{ id: hastalar[0].id, tedaviOzet: '1 Muayene' }],
    })
    // Two are missing from the count: the first, whose treatments differ from those the sender
    // reports to have seen, and the last with its unknown type. Neither stops the rest.
    expect(data).toEqual({ basarili: hastalar.length - 2, atlanan: 2 })
  })

  it('marks only those who got a survey, and forgets the choice with the branch', async () => {
    await girisYap('htb_onayli', 1)
    depo.anketMesajlari = []
    const [sabit, cep, yazilan] = await liste()
    // A landline number can't get the survey, so this patient has to be counted as skipped and
    // must not be marked afterwards.
    depo.hastalar.find((h) => h.id === sabit.id)!.telefon = '02165550000'
    await sayfaAc('/htb/onayli')
    // The search is changed before each tick, and the choice has to gather across the three
    // searches.
    for (const hasta of [sabit, cep, yazilan]) {
      await yaz('Hasta ara', tamAd(hasta))
      await tikla(`${tamAd(hasta)} seç`, 'input')
    }
    await tikla('📩 Toplu Anket Gönder (3)')
    // A colleague has just written to one of them.
    await istemci.post('/api/v2/htb/anket/segment2-gonder', { subeId: 1, hastaIds: [yazilan.id], tip: 'C' })
    await tikla('Gönder (3)')
    // The message sent meanwhile changed this patient's row, so the page names what is new and
    // asks before writing to him as well.
    expect(sayfaMetni()).toContain(`${tamAd(yazilan)} (Anket: C). Ona da uygulansın mı?`)
    await tikla('Evet')
    expect(sayfaMetni()).toContain('2 anket gönderildi, 1 atlandı (telefon/şube).')
    // The first entry is the colleague's, the other two come from the page. The landline patient
    // has none.
    expect(depo.anketMesajlari.map((m) => m.hastaId)).toEqual([yazilan.id, cep.id, yazilan.id])
    for (const [hasta, isaretli] of [
      [cep, true],
      [sabit, false],
    ] as const) {
      await yaz('Hasta ara', tamAd(hasta))
      // The mark is looked for in the text of the whole page, which works only because the search
      // has narrowed the table to this patient.
      expect(sayfaMetni().includes('A✓')).toBe(isaretli)
    }
    await yaz('Hasta ara', tamAd(cep))
    await tikla(`${tamAd(cep)} seç`, 'input')
    expect(sayfaMetni()).toContain('1 seçili')
    // Ticks belong to the rows of one branch. Carried over, they would let an action reach
    // patients who are no longer on the screen.
    await subeyeGec(2)
    expect(sayfaMetni()).not.toContain('seçili')
  })

  it('sends a survey once though its answer got lost, and asks nothing about what it has changed itself', async () => {
    await girisYap('htb_onayli', 1)
    depo.anketMesajlari = []
    const gonder = (hastaIds: number[]) =>
      istemci.post('/api/v2/htb/anket/segment2-gonder', { subeId: 1, hastaIds, tip: 'A' })
    const hastalar = (await liste()).filter(({ telefon }) => telefon?.startsWith('05')).slice(0, 2)
    // The second patient already has an A message before the page opens. Merely finding one later
    // therefore doesn't prove that the lost send went through; it has to be a new one.
    await gonder([hastalar[1].id])
    // The first of them can't be reached, and has no message by which the send could be known.
    depo.hastalar.find(({ id }) => id === hastalar[0].id)!.telefon = ''
    await sayfaAc('/htb/onayli')
    // Ticks both patients and sends, but the answer is a 504. The dialog stays open, so the caller
    // can first decide what the server really did and then press the same button again.
    async function kaybet() {
      for (const hasta of hastalar) {
        await yaz('Hasta ara', tamAd(hasta))
        await tikla(`${tamAd(hasta)} seç`, 'input')
      }
      await tikla('📩 Toplu Anket Gönder (2)')
      sunucu.araya('segment2-gonder', { durum: 504 })
      await tikla('Gönder (2)')
    }
    await kaybet()
    // The gateway gave up, the server sends it after all.
    await gonder(hastalar.map(({ id }) => id))
    await tikla('Gönder (2)')
    expect(sayfaMetni()).not.toContain('Seçtiğinizden beri')
    expect(sayfaMetni()).toContain('Anketler gönderildi')
    // One message from the start and one from the send whose answer was lost. The second press
    // must not add a third, nor ask about the change that the first attempt made.
    expect(depo.anketMesajlari).toHaveLength(2)

    // This time it never arrived.
    await kaybet()
    // Nothing was sent behind the 504 this time, so the same press must now really send: the
    // patient with a number gets his message, the one without is skipped, and the total goes from
    // 2 to 3.
    await tikla('Gönder (2)')
    expect(sayfaMetni()).toContain('1 anket gönderildi, 1 atlandı')
    expect(sayfaMetni()).not.toContain('Önceki deneme de')
    expect(depo.anketMesajlari).toHaveLength(3)
  })

  it('shows what was written and planned at once in the row', async () => {
    await girisYap('htb_onayli', 1)
    // With notes and tasks emptied, the texts found later can only come from what this test
    // enters.
    depo.denetimNotlari = []
    depo.htbGorevler = []
    const [hasta] = (await liste()).filter((s) => s.hekimId)
    await sayfaAc('/htb')
    await yaz('Hasta ara', tamAd(hasta))
    await tikla('Not')
    await tikla('✅ Takip')
    await yaz('Not içeriği', 'Pazartesi aranacak')
    await tikla('Not Ekle')
    await tikla('📌 Görev / Hatırlatma')
    await yaz('Başlık', 'Hastayı ara')
    await yaz('Hedef Tarih', '2026-06-15')
    await tikla('Görev Ekle')
    // Only the table's text is read, as the note and the date could also stand in the open dialog.
    // The row must show them without the page being opened again.
    const tablo = document.querySelector('table')!.textContent
    expect(tablo).toContain('Pazartesi aranacak')
    expect(tablo).toContain('15.06.26')
    expect(depo.htbGorevler).toMatchObject([{ hastaId: hasta.id, bolge: 'ONAYLI' }])
  })

  // Takes the last promise stored for the patient, or undefined when there is none.
  const soz = (hastaId: number) => depo.bitimler.findLast((b) => b.hastaId === hastaId)
  it('takes a doctor’s promise once, counts its moves, and says how the month stands', async () => {
    await girisYap('doktor', 1)
    depo.bitimler = []
    const hasta = (await liste())[0]
    await sayfaAc('/klinik/bitim-plani')
    expect(sayfaMetni()).toContain('Bu ayın bitim planı bekleniyor.')
    expect(sayfaMetni()).toContain('2/5 hatırlatma gitti')
    const ac = () => tikla(`Bitim sözü ver / değiştir: ${tamAd(hasta)}`)
    await ac()
    await tikla('+7g')
    // The connection breaks while the answer is on its way. The page must still report the promise
    // as saved, and the empty list of moves checked later shows that it wasn't counted twice.
    sunucu.araya('bitim/kaydet', { kopuk: 'yanit' })
    await tikla('Kaydet')
    expect(sayfaMetni()).toContain('Bitim sözü kaydedildi.')
    expect(sayfaMetni()).toContain('✅ Bu ayın bitim planı verildi')
    await ac()
    await yaz('Not', 'Prova bekleniyor')
    // Back ends list a patient's promises in any order.
    const geriAlinan = { ...soz(hasta.id)!, id: 1, durum: 'IPTAL' }
    // The withdrawn promise comes last in this answer, so a page that simply took the last or the
    // first by habit could edit the wrong one. The open one has to be found by its state.
    sunucu.araya('bitim/hasta', { durum: 200, metin: JSON.stringify([soz(hasta.id), geriAlinan]) })
    await tikla('Kaydet')
    // A new note on the same day isn't a postponement, so the list of moves stays empty.
    expect(soz(hasta.id)).toMatchObject({ bitimTarih: '2026-06-22', ertelemeler: [], aciklama: 'Prova bekleniyor' })
    await ac()
    await tikla('+14g')
    await tikla('Kaydet')
    expect(sayfaMetni()).toContain('Bitim tarihi güncellendi (1. erteleme).')
    expect(sayfaMetni()).toContain('✗ 22.06.26 yapılmadı')
    await ac()
    await yaz('Not', 'Yurt dışında')
    // The day is moved in the store while the dialog is open. Saving only a note must keep 10 July
    // and not write back the day the dialog was opened with.
    soz(hasta.id)!.bitimTarih = '2026-07-10'
    await tikla('Kaydet')
    expect(soz(hasta.id)).toMatchObject({ bitimTarih: '2026-07-10', aciklama: 'Yurt dışında' })
    await ac()
    await tikla('Sözü kaldır')
    await tikla('Tamam')
    // Taking a promise back keeps its record as IPTAL. There is a single one, so the moves before
    // changed that record and added no others.
    expect(depo.bitimler.map((b) => b.durum)).toEqual(['IPTAL'])

    // Left open over the month's end, the screen speaks of the new month.
    vi.setSystemTime(new Date('2026-07-01T08:00:00'))
    window.dispatchEvent(new Event('focus'))
    await dinlen()
    // The first of the month has changed, which makes useBitimPlani load again. June's promise
    // must not answer for July.
    expect(sayfaMetni()).toContain('Bu ayın bitim planı bekleniyor.')
  })

  it('lets doctors only keep promises while the entry is locked, and says nothing of a month it doesn’t know', async () => {
    await girisYap('doktor', 1)
    const [sozlu, sozsuz] = await liste()
    // The promise was due on 10 June and is already missed, which the checks on past days below
    // rely on.
    depo.bitimler = [{ ...depo.bitimler[0], hastaId: sozlu.id, durum: 'ACIK', bitimTarih: '2026-06-10' }]
    depo.bitimKilitliSubeIdler = [1]
    await sayfaAc('/klinik/bitim-plani')
    expect(sayfaMetni()).toContain('Bitim planı girişi kilitli.')
    expect(bul<HTMLButtonElement>(`Bitim sözü ver / değiştir: ${tamAd(sozsuz)}`).disabled).toBe(true)
    await tikla('🔒')
    expect(sayfaMetni()).toContain('müdür veya HTB açmadan söz verilemez.')
    await tikla(`Bitim sözü ver / değiştir: ${tamAd(sozlu)}`)
    // While locked, an existing promise can still be opened and marked as done, but neither its
    // day nor its note can be saved.
    expect([alan('Bitim tarihi').disabled, bul<HTMLButtonElement>('Kaydet').disabled]).toEqual([true, true])
    await tikla('✅ Bitim yapıldı')
    await tikla('Tamam')
    expect(soz(sozlu.id)).toMatchObject({ durum: 'GERCEKLESTI', gerceklesmeKaynak: 'MANUEL' })

    const govde = { subeId: 1, hastaId: sozsuz.id, tarih: '2026-06-20', doktorId: sozsuz.hekimId }
    // The server guards the lock itself, with 409, and doesn't rely on the disabled buttons.
    expect(await durumu('/api/v2/klinik/bitim/kaydet', govde)).toBe(409)
    depo.bitimKilitliSubeIdler = []
    // With the lock lifted, a new promise for yesterday is still refused.
    expect(await durumu('/api/v2/klinik/bitim/kaydet', { ...govde, tarih: '2026-06-14' })).toBe(400)
    // The note of a promise that was missed may change, its day stays.
    depo.bitimler[0].durum = 'ACIK'
    const gecen = { ...govde, hastaId: sozlu.id, tarih: '2026-06-10', aciklama: 'Yurt dışında' }
    expect(await durumu('/api/v2/klinik/bitim/kaydet', gecen)).toBe(200)
    const yabanci = depo.planlar.find((p) => p.durum === 'O' && p.doktorId === 13)!.hastaId
    // A doctor may promise only for his own patients; this one's plan belongs to doctor 13.
    expect(await durumu('/api/v2/klinik/bitim/kaydet', { ...govde, hastaId: yabanci })).toBe(403)
    await girisYap('sekreter', 1)
    expect(await durumu('/api/v2/klinik/bitim/kaydet', govde)).toBe(403)

    await girisYap('doktor', 1)
    sunucu.araya('bitim/ay-durum', { durum: 500 })
    // Clears what the earlier page left in the document, so that the last two checks read only the
    // page opened next.
    document.body.innerHTML = ''
    await sayfaAc('/klinik/bitim-plani')
    await dinlen()
    expect(sayfaMetni()).toContain('Bitim Planım')
    // After a failed load the state of the month is unknown, and the page must not claim that a
    // plan is still awaited.
    expect(sayfaMetni()).not.toContain('bekleniyor')
  })

  it('filters by doctor and by silence', async () => {
    await girisYap('htb_onayli', 1)
    const satirlar = await liste()
    await sayfaAc('/htb/onayli')
    const hekim = satirlar.find((s) => s.hekimAd)!.hekimAd
    await sec('Hekim', hekim)
    expect(sayfaMetni()).toContain(`${satirlar.filter((s) => s.hekimAd === hekim).length} hasta`)
    await sec('Notlar filtresi', 'Notsuz')
    // Both filters hold together: the doctor chosen before stays in force when the note filter is
    // added.
    expect(sayfaMetni()).toContain(`${satirlar.filter((s) => s.hekimAd === hekim && !s.notSayisi).length} hasta`)
  })
})
