/*
 * Drives the pages for problem reports and correction requests as a user would, against a
 * simulated server. A case sets up the server, signs in with a role and, except where it posts
 * directly, opens a page; then it compares what the screen says with what the server's depo holds.
 * Lost or delayed answers are arranged through araya before the click that sends the request.
 */
import { describe, expect, it } from 'vitest'
import {
  alan,
  ara,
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
} from '../../../test/ekran'

/**
 * Reads the table afresh on every call, so a result taken before an action can be compared with
 * one taken after it.
 */
const satirlar = () => [...document.querySelectorAll('tbody tr')].map((tr) => tr.textContent ?? '')

describe('problem reports', () => {
  it('are sent once, also when the answer gets lost and the list shows other ones', async () => {
    const s = sunucuKur()
    await girisYap('sekreter')
    await sayfaAc('/klinik/sikayet')
    expect(sayfaMetni()).toContain('Bildirimlerim')
    // With solved reports listed, the new open one won't appear there, so the list can't serve as
    // proof that it was sent.
    await tikla('Çözülmüş')
    await sec('Tip', 'Arıza')
    await yaz('Açıklama', '  ')
    expect(bul<HTMLButtonElement>('Bildir', '[type=submit]').disabled).toBe(true)
    await yaz('Açıklama', ' Röntgen açılmıyor ')
    s.araya('sikayet/ekle', { kopuk: 'yanit' })
    await tikla('Bildir', '[type=submit]')
    expect(sayfaMetni()).toContain('Bildiriminiz iletildi.')
    expect(s.depo.sorunBildirimleri.filter((b) => b.icerik === 'Röntgen açılmıyor')).toHaveLength(1)
  })
  it('are answered side by side, each once; an answer that is being typed survives a reload', async () => {
    const s = sunucuKur()
    await girisYap('htb_manager')
    await sayfaAc('/htb/sorun-bildirim')
    // These are the server's own records, so the answers read from them at the end are what it
    // stored.
    const [ilk, ikinci] = s.depo.sorunBildirimleri.filter((b) => !b.cevap)
    // The second note is typed first and left unsent, so it has to outlast what happens when the
    // first is submitted.
    await yaz(`Çözüm notu: ${ikinci.icerik}`, 'Yarın')
    await yaz(`Çözüm notu: ${ilk.icerik}`, ' Servis geldi ')
    let birak = () => {}
    // The executor runs at once, so birak already holds the resolver when the form is submitted;
    // the answer is held back until it is called.
    s.araya('sikayet/cevap', { bekle: new Promise<void>((coz) => (birak = coz)) })
    const form = alan(`Çözüm notu: ${ilk.icerik}`).form!
    form.requestSubmit()
    form.requestSubmit()
    await dinlen()
    alan(`Çözüm notu: ${ikinci.icerik}`).form!.requestSubmit()
    await dinlen()
    // A third submit while the first is still pending. With the double one above, it must add
    // nothing: two reports, two requests.
    form.requestSubmit()
    birak()
    await dinlen()
    expect([ilk.cevap, ikinci.cevap]).toEqual(['Servis geldi', 'Yarın'])
    expect(s.istekler.filter((i) => i.endsWith('sikayet/cevap'))).toHaveLength(2)
  })
  it('are found whatever their i, and sorted by open before solved', async () => {
    sunucuKur()
    await girisYap('mudur')
    await sayfaAc('/klinik/sikayet')
    // The label starts with a dotted capital İ, which plain lowercasing doesn't turn into a simple
    // i.
    await yaz('Tip filtresi', 'implant')
    expect(satirlar()).toHaveLength(2)
    await tikla('Durum', 'th button')
    expect(satirlar().map((s) => s.includes('Çözüldü'))).toEqual([false, true])
  })
  it('are open to those concerned only', async () => {
    const { depo } = sunucuKur()
    await girisYap('sekreter')
    const [kendi, baskasinin] = ['İrem', 'Özge'].map(
      (ad) => depo.sorunBildirimleri.find((b) => depo.kullanicilar.find((k) => k.id === b.bildirenId)!.name === ad)!.id,
    )
    // Posts directly, past the page and its hidden buttons, to see the server's own checks;
    // success counts as 200 and a refusal gives its status.
    const dene = (yol: string, govde: object) =>
      istemci.post(`/api/v2/klinik/sikayet/${yol}`, govde).then(
        () => 200,
        (e) => e.response.status,
      )
    expect(await dene('cevap', { id: kendi, cevap: 'x' })).toBe(403)
    expect(await dene('sil', { id: baskasinin })).toBe(403)
    // Every plain object inherits toString, so a type looked up without regard to own keys would
    // be accepted.
    expect(await dene('ekle', { tip: 'toString', icerik: 'x' })).toBe(400)
    // Has to come last, since it removes the report that the first call needs.
    expect(await dene('sil', { id: kendi })).toBe(200)
  })
})

describe('correction requests', () => {
  it('name a patient only when one was picked, and take their text alone to another branch', async () => {
    const s = sunucuKur()
    await girisYap('mudur', 1)
    await sayfaAc('/klinik/duzeltme')
    const once = satirlar().length
    await ara('Hasta (opsiyonel)', 'fatma iğdir')
    await tikla('FATMA IĞDIR', '[role=option]')
    await yaz('Talep İçeriği *', ' Adres yanlış ')
    await tikla('Talep Oluştur')
    expect(sayfaMetni()).toContain('FATMA IĞDIR hastası için aşağıdaki düzeltme talebi oluşturulacak: "Adres yanlış"')
    s.araya('duzeltme/ekle', { kopuk: 'yanit' })
    await tikla('Oluştur', '[role=alertdialog] button')
    expect(sayfaMetni()).toContain('Talep oluşturuldu.')
    expect(satirlar()).toHaveLength(once + 1)
    // The request is stored although its answer was lost, with the spaces around the text trimmed.
    expect(s.depo.duzeltmeTalepleri.at(-1)).toMatchObject({ hastaId: 1005, tipV2: 'Hasta', duzeltme: 'Adres yanlış' })

    await ara('Hasta (opsiyonel)', 'fatma iğdir')
    await tikla('FATMA IĞDIR', '[role=option]')
    await yaz('Talep İçeriği *', 'Gider iki kez girilmiş')
    // The text moves along to branch 2 but the picked patient doesn't, so the request below is
    // stored with hastaId null and the type Diğer.
    await subeyeGec(2)
    expect(satirlar().join()).not.toContain('Adres yanlış')
    expect(alan('Talep İçeriği *').value).toBe('Gider iki kez girilmiş')
    await tikla('Talep Oluştur')
    expect(sayfaMetni()).toContain('Hasta bağlanmadan aşağıdaki')
    await tikla('Oluştur', '[role=alertdialog] button')
    expect(s.depo.duzeltmeTalepleri.at(-1)).toMatchObject({ subeId: 2, hastaId: null, tipV2: 'Diğer' })

    // Nobody knows whether this one was stored: it waits at its branch.
    await yaz('Talep İçeriği *', 'Kasa eksik')
    await tikla('Talep Oluştur')
    // Here the call itself is cut off, not just its answer as above. The text must then stay with
    // branch 2, while branch 1 starts empty and keeps its own draft.
    s.araya('duzeltme/ekle', { kopuk: true })
    await tikla('Oluştur', '[role=alertdialog] button')
    await subeyeGec(1)
    expect(alan('Talep İçeriği *').value).toBe('')
    await yaz('Talep İçeriği *', 'Fiş kayıp')
    await subeyeGec(2)
    expect(alan('Talep İçeriği *').value).toBe('Kasa eksik')
    await subeyeGec(1)
    expect(alan('Talep İçeriği *').value).toBe('Fiş kayıp')
  })
  it('are closed by the centre, and stay in the list of all', async () => {
    const { depo } = sunucuKur()
    await girisYap('denetim', 1)
    await sayfaAc('/klinik/duzeltme')
    const once = satirlar().length
    await tikla('✓ Düzeltildi')
    await tikla('Tamam')
    expect(satirlar()).toHaveLength(once - 1)
    await tikla('Tüm Talepler')
    // Dates compare as text: "2026-06-01" is greater than its prefix "2026-06", so June counts
    // from its first day.
    expect(satirlar()).toHaveLength(
      depo.duzeltmeTalepleri.filter((t) => t.subeId === 1 && t.talepTarih > '2026-06').length,
    )
    await tikla('✓ Düzeltildi')
    await tikla('Tamam')
    // Both requests closed in this case must be among the rows, hence more than one.
    expect(satirlar().filter((s) => s.includes('15.06.2026') && s.includes('Düzeltildi')).length).toBeGreaterThan(1)
  })
})
