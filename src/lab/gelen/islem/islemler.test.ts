/*
 * Drives the dialogs that change orders through the rendered page, against a simulated server, and
 * checks both what is stored and what the page says. `listele` prepares the store, logs in and
 * opens a tab; after that a test plays the colleague by editing `olculer`, which are the store's
 * own objects. The page learns of such an edit when it reads again, so whether "Yenile" comes
 * before or after the edit decides what a case is about. Answers that fail, get lost or are held
 * back are arranged with `sunucu.araya`, which has to precede the press that sends the request.
 */
import { describe, expect, it } from 'vitest'
import {
  alan,
  bul,
  dinlen,
  girisYap,
  sayfaAc,
  sayfaMetni,
  sec,
  sunucuKur,
  tikla,
  yaz,
  type Sunucu,
} from '../../../../test/ekran'
import { asamaBaslat, asamaBitir } from '../../../../server/lab/durumMakinesi'
import type { OlcuKaydi } from '../../../../server/lab/tablolar'
import { acikAsama } from '../../asama'
import type { OlcuDurum } from '../../olcu'

/**
 * Both are filled by `listele`, so a test has to call it before it touches either.
 */
let sunucu: Sunucu
let olculer: OlcuKaydi[]

/** The work list at one stage, which holds the first `adet` of its orders in the demo. */
async function listele(durum: OlcuDurum, sekme: string, adet = 2, kim = 'labadmin') {
  sunucu = sunucuKur()
  // `filter` and `slice` copy the list but not the orders in it, so a change to `olculer[0]` is a
  // change in the store, and what the server stores can be read back from there.
  olculer = sunucu.depo.olculer.filter((o) => o.durum === durum && o.labSubeId === 1).slice(0, adet)
  // Stops at once when the data holds too few such orders, instead of letting later expectations
  // fail for a reason that is hard to see.
  expect(olculer).toHaveLength(adet)
  // Drops the other orders at this stage and keeps those at other stages. "Select all" then ticks
  // just the chosen ones, which the numbers in the expected messages rely on.
  sunucu.depo.olculer = sunucu.depo.olculer.filter((o) => o.durum !== durum || olculer.includes(o))
  await girisYap(kim)
  await sayfaAc('/lab/gelen-olculer')
  await tikla(sekme, '[role=tab]')
}
/**
 * Counts the requests whose text contains the path; the tests use it to show that something was
 * sent once or not at all.
 */
const gidenler = (yol: string) => sunucu.istekler.filter((istek) => istek.includes(yol)).length
/**
 * The box switches between ticking and clearing, so a second call would undo the first.
 */
const secilenler = async () => {
  bul('Tümünü Seç / Kaldır', 'input').click()
  await dinlen()
}

describe('one attribute', () => {
  async function tekOlcu() {
    await listele('D', 'Tasarım', 1)
    // Sets the values that the cells' hints depend on: without a screw count the cell offers to
    // add one, with a colour it offers to change it, and `modelExist` 0 makes the model cell
    // pressable. The reload after it brings these onto the page.
    Object.assign(olculer[0], { modelExist: 0, tip: 0, takipTipi: null, renk: '2M2', multiUnitVidaAdet: null })
    await tikla('Yenile')
  }

  // The first text is the hint by which the cell is found, the second the choice's label. The
  // label is not what gets stored: "ACİL!" ends up as `AC`, "NORITAKE" as `NOR`.
  it.each<[hucre: string, secim: string, sonuc: Partial<OlcuKaydi>, mesaj: string]>([
    ["Tip'i değiştirmek için tıkla", 'RPT-Ücretli', { tip: 4 }, 'Tip güncellendi'],
    ['Önceliği değiştirmek için tıkla', 'ACİL!', { takipTipi: 'AC' }, 'Öncelik güncellendi'],
    ['Renk değiştirmek için tıkla', 'NORITAKE', { renk: 'NOR' }, 'Renk güncellendi'],
    ['Atanan tasarımcıyı değiştir', '— Atanmamış —', { atananTasarimciId: null }, 'Atanan tasarımcı güncellendi'],
    ['Aşamayı değiştirmek için tıkla — Tasarım Bekliyor', 'E Kazıma Bekliyor', { durum: 'E' }, 'Aşama güncellendi'],
  ])('%s: "%s" is stored and shown', async (hucre, secim, sonuc, mesaj) => {
    await tekOlcu()
    await tikla(hucre)
    // As long as nothing is chosen, there is nothing to save.
    expect(bul<HTMLButtonElement>('Kaydet').disabled).toBe(true)
    await tikla(secim, '[role=dialog] button')
    await tikla('Kaydet')
    expect(olculer[0]).toMatchObject(sonuc)
    expect(sayfaMetni()).toContain(mesaj)
    expect(document.querySelector('[role=dialog]')).toBeNull()
    // An order that waits for another stage now leaves the tab.
    if (sonuc.durum) expect(sayfaMetni()).toContain('Bu aşamada aktif ölçü yok.')
  })

  // The first save is refused and names the new stage. The second goes through, because by then
  // the user has seen what is being overwritten.
  it('a stage is not set on an order that has moved on meanwhile, before that was seen', async () => {
    await tekOlcu()
    await tikla('Aşamayı değiştirmek için tıkla — Tasarım Bekliyor')
    await tikla('FR Tarama Bekliyor', '[role=dialog] button')
    // Happens after the choice and without a reload, so the dialog still takes the order to be at
    // `D`.
    olculer[0].durum = 'R1'
    await tikla('Kaydet')
    expect(sayfaMetni()).toContain('Ölçü bu arada başka bir aşamaya geçti: RPT.')
    expect(olculer[0].durum).toBe('R1')
    await tikla('Kaydet')
    expect(olculer[0].durum).toBe('FR')
  })

  it('a priority that a colleague has set meanwhile is seen before it is changed', async () => {
    await tekOlcu()
    await tikla('Önceliği değiştirmek için tıkla')
    await tikla('ACİL!', '[role=dialog] button')
    olculer[0].takipTipi = 'CAC'
    await tikla('Kaydet')
    // The colleague's value must survive the first save, and the page must say why; the second
    // save then replaces it.
    expect([olculer[0].takipTipi, sayfaMetni().includes('Bu alan bu arada')]).toEqual(['CAC', true])
    await tikla('Kaydet')
    expect(olculer[0].takipTipi).toBe('AC')
  })

  it('a screw count is a number, or none', async () => {
    await tekOlcu()
    await tikla('Vida sayısı ekle')
    // A negative number and a word are both turned down on the page itself: the count of requests
    // below stays 0.
    for (const kotu of ['-1', 'üç']) {
      await yaz('Multi-Unit Vida Adet', kotu)
      await tikla('Kaydet')
    }
    expect(sayfaMetni()).toContain('Geçerli bir sayı giriniz.')
    expect(gidenler('vida-guncelle')).toBe(0)
    // 0 is stored as a count, not as "none". The next press depends on that, as the cell now
    // offers to edit and no longer to add.
    await yaz('Multi-Unit Vida Adet', '0')
    await tikla('Kaydet')
    expect(olculer[0].multiUnitVidaAdet).toBe(0)
    await tikla('Vida sayısını düzenle')
    // A blank box clears the count. It needs its own handling, since `Number(' ')` would be 0.
    await yaz('Multi-Unit Vida Adet', ' ')
    await tikla('Kaydet')
    expect(olculer[0].multiUnitVidaAdet).toBeNull()
  })

  // Goes through a refusal, a broken connection and a lost answer in turn, and at the end there
  // must be a single request with the note as first typed.
  it('a model is asked for once, also when the answer gets lost; its note stays until then', async () => {
    await tekOlcu()
    await tikla('Model isteği oluşturmak için tıkla')
    await yaz('Açıklama (opsiyonel)', 'Alt çene')
    sunucu.araya('model-iste', { durum: 409, metin: 'Model ekibi kapalı' })
    await tikla('Model İste')
    expect(sayfaMetni()).toContain('Model ekibi kapalı')
    sunucu.araya('model-iste', { kopuk: true })
    await tikla('Model İste')
    await tikla('Vazgeç')
    await tikla('Model isteği oluşturmak için tıkla')
    // Closing the dialog after the failures has not thrown the note away.
    expect(alan('Açıklama (opsiyonel)').value).toBe('Alt çene')
    // Here just the answer is lost: the server has the request already, and the page has to find
    // that out instead of reporting a failure or asking again.
    sunucu.araya('model-iste', { kopuk: 'yanit' })
    await tikla('Model İste')
    expect(sayfaMetni()).toContain('Model isteği oluşturuldu')
    // Narrowed to this order, as the store may hold requests for others. A repeated request would
    // show up as a second note.
    const talepler = sunucu.depo.modelTalepler.filter((m) => m.olcuId === olculer[0].id)
    expect(talepler.map((m) => m.aciklama)).toEqual(['Alt çene'])
    expect(bul('Model istenmiş', 'span').textContent?.trim()).toBe('Model')
  })
})

// Saving is pressed three times: the first fails on a missing tooth number, the second on 99, and
// the third succeeds.
it('the member editor sends what changed, and goes on where a save broke off', async () => {
  await listele('D', 'Tasarım', 1)
  const [ilk] = olculer[0].uyeler
  // Leaves one member, so that the two rows added later make exactly 3 in the cell at the end.
  olculer[0].uyeler = [ilk]
  await tikla('Yenile')
  await tikla('Üyeleri düzenle')
  await yaz('Ücret', '250')
  await tikla('+ Satır')
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('Yeni üye için diş no zorunlu')
  await yaz('Diş No', '48')
  await sec('İşlem', 'Gece Plağı')
  // No work is chosen for the copy, just a tooth number, so it relies on taking over the work of
  // the row it was copied from.
  await tikla('Kopyala')
  await yaz('Diş No', '99')
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('Diş no geçersiz: 99')
  await yaz('Diş No', '38')
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('Üyeler güncellendi')
  // 48 stands here once, although "Kaydet" was pressed again after 99 had been refused; a save
  // that began from the start each time could add it twice.
  expect(olculer[0].uyeler.map((u) => [u.disNo, u.ucret, u.durum])).toEqual([
    [ilk.disNo, 250, 'A'],
    ['48', 0, 'A'],
    ['38', 0, 'A'],
  ])
  expect(bul('Üyeleri düzenle').textContent?.trim()).toBe('3')
})

describe('all ticked orders', () => {
  it('are finished together; what a colleague has moved on is left at its next stage and told', async () => {
    await listele('E1', 'Fırın', 3)
    // Does nothing to an order that already has an open stage, so it can be run over a list whose
    // orders are in mixed states.
    const baslat = (olcu: OlcuKaydi) =>
      !acikAsama(olcu.asamalar) && asamaBaslat(sunucu.depo, olcu, { userId: 1, an: '2026-06-15 09:00:00' })
    // Plays the colleague: finishes the open stage towards `M` and starts the work there. The
    // order matters, as `baslat` would skip an order whose stage is still open.
    const tepimde = (olcu: OlcuKaydi) => {
      asamaBitir(sunucu.depo, olcu, 'M', {}, { userId: 1 })
      baslat(olcu)
    }
    // A stage must be open before it can be finished, and the page has to know of it, hence the
    // reload before ticking.
    olculer.forEach(baslat)
    await tikla('Yenile')
    await secilenler()
    // Comes after the ticking and without a reload, so the page goes by an outdated state of this
    // order.
    tepimde(olculer[1])
    await tikla('✓ Toplu Bitir')
    await sec('Sonraki Aşama', 'Glaze/Makyaj/Bitim')
    let birak = () => {}
    // Holds the request back until `birak` is called. The function given to `Promise` runs at
    // once, so `birak` is the real release before the button is pressed.
    sunucu.araya('toplu-bitir', { bekle: new Promise<void>((coz) => (birak = coz)) })
    await tikla('✓ Bitir', '[role=dialog] button')
    // Another one is moved on while the request is under way.
    tepimde(olculer[2])
    // Lets the request go on now that the third order has moved, so it meets a stage other than
    // the one that was on the page when it was sent.
    birak()
    await dinlen()
    // The first order gets the chosen next stage; the other two stay where the colleague put them.
    expect(olculer.map((o) => o.durum)).toEqual(['N1', 'M', 'M'])
    // Their work at `M` must still be open: the bulk finish was meant for the stage before and
    // must not close this one.
    expect(olculer.map((o) => !!acikAsama(o.asamalar))).toEqual([false, true, true])
    expect(sayfaMetni()).toMatch(/Kısmen Tamamlandı ?1 başarılı, 2 hata:/)
    // The two reasons are worded differently. The second order's is a state compared with what was
    // seen at ticking, in the words of `ASAMA_HALI`; the third's speaks of the stage it moved to
    // while the request was under way. The parentheses are escaped because the text becomes part
    // of a pattern.
    for (const [i, neden] of [
      [2, 'Ölçü bu arada başka bir aşamaya geçti: Porselen Tepim'],
      [1, 'bu arada değişti (Aşama: Porselen Tepim, başlanmış)'],
    ] as const)
      expect(sayfaMetni()).toMatch(new RegExp(`#${olculer[i].id} [^•]+: ${neden.replace(/[()]/g, '\\$&')}`))
    // The refused orders have left this tab, so they don't stay ticked either.
    expect(sayfaMetni()).not.toContain('ölçü seçildi')
  })

  it('are started once, when the answer gets lost', async () => {
    await listele('KK', 'Kalite')
    // Fills the date of the last stage row where it is missing and leaves an existing one alone,
    // so that the orders can be started.
    for (const olcu of olculer) olcu.asamalar.at(-1)!.tarih ??= '2026-06-15 09:00:00'
    await tikla('Yenile')
    await secilenler()
    await tikla('▶ Toplu Başla')
    sunucu.araya('toplu-basla', { kopuk: 'yanit' })
    await tikla('▶ Başlat')
    expect(sayfaMetni()).toContain('2 ölçü başarıyla işlendi.')
    // Success is reported although the answer never came, and without sending the request a second
    // time.
    expect(gidenler('toplu-basla')).toBe(1)
  })

  it('stay in the dialog when an answer got lost and the list shows that they have moved on', async () => {
    await listele('KK', 'Kalite')
    for (const olcu of olculer)
      if (!acikAsama(olcu.asamalar)) asamaBaslat(sunucu.depo, olcu, { userId: 1, an: '2026-06-15 09:30:00' })
    await tikla('Yenile')
    await secilenler()
    await tikla('✓ Toplu Bitir')
    sunucu.araya('toplu-bitir', { durum: 504 })
    await tikla('✓ Bitir', '[role=dialog] button')
    // The gateway gave up, the server does it after all.
    for (const olcu of olculer) olcu.durum = 'N'
    // The list behind the dialog now shows the orders at `N`, while the dialog keeps the ones it
    // was opened for.
    await tikla('Yenile')
    await tikla('✓ Bitir', '[role=dialog] button')
    expect(sayfaMetni()).toContain('2 ölçü başarıyla işlendi.')
    // The second press finds the work done and reports it as such; the count stays at the one
    // request that timed out.
    expect(gidenler('toplu-bitir')).toBe(1)
  })

  it('that a colleague has started meanwhile are told of, and not left ready to be finished', async () => {
    await listele('KK', 'Kalite')
    for (const olcu of olculer) olcu.asamalar.at(-1)!.tarih ??= '2026-06-15 09:00:00'
    await tikla('Yenile')
    await secilenler()
    await tikla('▶ Toplu Başla')
    // The dialog is open by now, so the page still takes both orders to be waiting for a start.
    asamaBaslat(sunucu.depo, olculer[1], { userId: 1, an: '2026-06-15 09:30:00' })
    await tikla('▶ Başlat')
    expect(sayfaMetni()).toContain('1 başarılı, 1 hata:')
    expect(sayfaMetni()).toMatch(new RegExp(`#${olculer[1].id} [^•]+: bu arada değişti \\(Aşama: [^)]+, başlanmış`))
    // If the order stayed ticked, the next bulk finish would close work that the colleague has
    // only just begun.
    expect(sayfaMetni()).not.toContain('ölçü seçildi')
  })

  it('are those on the tab; one begun by own hand is finished with the others', async () => {
    await listele('KK', 'Kalite', 3)
    // One is started from the outset, one will be started from its own row, and one will leave the
    // tab.
    const [baslanan, kalan, giden] = olculer
    for (const olcu of olculer) olcu.asamalar.at(-1)!.tarih ??= '2026-06-15 09:00:00'
    asamaBaslat(sunucu.depo, baslanan, { userId: 1, an: '2026-06-15 09:30:00' })
    await tikla('Yenile')
    await secilenler()
    // This order was ticked with the others; after the reload the selection has to shrink from 3
    // to 2.
    giden.durum = 'D'
    await tikla('Yenile')
    expect(sayfaMetni()).toContain('☑ 2 ölçü seçildi')
    // The selector limits the search to this order's row, as other rows may have a button with the
    // same text.
    await tikla('Başla', `[data-kayit="${kalan.id}"] button`)
    await tikla('Tamam')
    await tikla('Kapat', '[role=dialog] button')
    await tikla('✓ Toplu Bitir')
    await tikla('✓ Bitir', '[role=dialog] button')
    expect(sayfaMetni()).toContain('2 ölçü başarıyla işlendi.')
    expect(olculer.map((o) => o.durum)).toEqual(['N', 'N', 'D'])
  })

  it("keep the clinic's decision on one of them", async () => {
    await listele('G', 'Hekim Değ.')
    await secilenler()
    // Happens after the ticking but before the dialog opens, so the change has to be judged by
    // what was seen when the order was ticked.
    olculer[0].durum = 'R1'
    await tikla('⚙ Üye Durum Güncelle')
    await sec('Üye Durumu', 'Onaylı (O)')
    await tikla('Uygula')
    expect(sayfaMetni()).toContain('1 ölçü, ')
    expect(sayfaMetni()).toContain('Bu arada değişen 1 kayıt olduğu gibi bırakıldı')
    // The order that was moved on keeps its members' decisions, even though "O" was applied to the
    // selection.
    expect(olculer[0].uyeler.map((u) => u.durum)).not.toContain('O')
  })

  it('get another doctor of their branch', async () => {
    await listele('G', 'Hekim Değ.')
    const hastalari = olculer.map((o) => sunucu.depo.hastalar.find((h) => h.id === o.hastaId)!)
    // Brings the patients into one branch, because the doctors on offer depend on it.
    for (const hasta of hastalari) hasta.subeId = 1
    // Gives the orders a common starting doctor, so that the new one is sure to differ and an
    // untouched order can be recognised by 11.
    for (const olcu of olculer) olcu.doktorId = 11
    await tikla('Yenile')
    await secilenler()
    await tikla('🩺 Hekim Değiştir')
    // Skips the first option, the empty choice. Both sides are sorted below, so the order of the
    // names is not part of the test.
    const hekimler = [...alan<HTMLSelectElement>('Yeni Hekim').options].slice(1).map((o) => o.text)
    const subedekiler = sunucu.depo.doktorlar.filter((d) => d.subeIdler.includes(1))
    expect(hekimler.toSorted()).toEqual(subedekiler.map((d) => d.adSoyad).toSorted())
    const yeni = subedekiler.find((d) => d.id !== 11)!
    await sec('Yeni Hekim', yeni.adSoyad)
    // One of the patients moves to another branch meanwhile.
    hastalari[1].subeId = 4
    await tikla('Uygula')
    expect(sayfaMetni()).toMatch(/1 ölçünün hekimi değiştirildi\. Bu arada değişen 1 kayıt .+\(Klinik: /)
    // The second order keeps doctor 11: its patient is at branch 4 by now, and the chosen doctor
    // was offered for branch 1.
    expect(olculer.map((o) => o.doktorId)).toEqual([yeni.id, 11])
  })
})
