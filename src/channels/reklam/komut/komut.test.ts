/*
 * Drives the ad screen through its buttons and fields against a fake server, whose store `s.depo`
 * holds the app's own records next to a `meta` part standing for the platform. `beforeEach` builds
 * server, login and page anew, so tests share nothing but the variable `s`. A test opens the
 * dialog of a set or ad, acts, then compares the page text with both sides of the store and
 * sometimes with the number of requests. Failures, lost answers and delays are arranged with
 * `s.araya` before the press that sends the request.
 */
import { beforeEach, expect, it } from 'vitest'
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

let s: Sunucu
beforeEach(async () => {
  s = sunucuKur()
  await girisYap('dijital_manager')
  await sayfaAc('/crm/reklam-metrik')
  // The first one also loads the area.
}, 60_000)
const KADIKOY = 'İmplant Kadıköy'
/**
 * The app's own record of a set; `metaSeti` is the platform's. Tests change one or both behind the
 * screen's back to make it stale. The lookup runs anew at each call, and the name has to exist in
 * the store.
 */
const seti = (ad: string) => s.depo.reklamSetleri.find((x) => x.ad === ad)!
const metaSeti = (ad: string) => s.depo.meta.setler.find((x) => x.ad === ad)!
const metaReklami = (ad: string) => s.depo.meta.reklamlar.find((x) => x.ad === ad)!
/**
 * The last dialog in the document, which is the one opened on top. Runs of white space become one
 * blank, so expected texts need not follow the markup's line breaks.
 */
const pencere = () => [...document.querySelectorAll('[role=dialog]')].at(-1)!.textContent!.replace(/\s+/g, ' ')
async function setAc(ad: string) {
  await tikla('📁 Set', '[aria-label=Detay] button')
  await tikla(`Set komuta: ${ad}`)
}
async function reklamAc(ad: string) {
  await tikla('📢 Reklam', '[aria-label=Detay] button')
  await tikla(ad, 'thead button.reklam')
}
/** Answers the question, whose button may read like that of the dialog below it. */
const onayla = (ad: string) => tikla(ad, '[role=alertdialog] button')
/**
 * Counts the requests sent so far to one path, which shows whether a command with a lost answer
 * was sent a second time.
 */
const yollar = (yol: string) => s.istekler.filter((istek) => istek.endsWith(yol)).length
/**
 * Holds back the answer of `yol` until the returned function is called. The promise runs its
 * callback at once, so `birak` is already the real resolver when the function is handed out.
 */
function beklet(yol: string) {
  let birak = () => {}
  s.araya(yol, { bekle: new Promise<void>((coz) => (birak = coz)) })
  return async () => {
    birak()
    await dinlen()
  }
}

it('a budget is asked about as it stands by now, and shown everywhere once saved; a refused one is taken back', async () => {
  await setAc(KADIKOY)
  // Nothing has been typed yet, so there is nothing to save.
  expect(bul<HTMLButtonElement>('Kaydet').disabled).toBe(true)
  await yaz('Günlük Bütçe', '1200')
  // It outlives its dialog.
  await tikla('Kapat')
  await tikla(`Set komuta: ${KADIKOY}`)
  expect(alan('Günlük Bütçe').value).toBe('1200')

  // Both sides move to 950 while the screen still holds the older budget. The question has to name
  // 950, because the sets are read anew before it is asked.
  seti(KADIKOY).gunlukButce = metaSeti(KADIKOY).gunlukButce = 950
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain(`"${KADIKOY}" günlük bütçesi 950₺ → 1.200₺ olarak Meta'da güncellensin mi?`)
  await onayla('Güncelle')
  expect([metaSeti(KADIKOY).gunlukButce, seti(KADIKOY).gunlukButce]).toEqual([1200, 1200])
  expect(document.querySelector('thead')!.textContent).toContain('1.200₺/gün')

  // The platform's refusal must reach the user with its reason, and the typed 90000 has to give
  // way to the 1200 that still holds.
  s.araya('butce-guncelle', { durum: 400, metin: 'Hesap limiti aşılıyor' })
  await yaz('Günlük Bütçe', '90000')
  await tikla('Kaydet')
  await onayla('Güncelle')
  expect(sayfaMetni()).toContain('Bütçe güncellenemedi: Hesap limiti aşılıyor')
  expect(alan('Günlük Bütçe').value).toBe('1200')
})

it('a set is stopped, and given to an owner, under whom it stands at once', async () => {
  await setAc('Yurt Dışı Hasta')
  await tikla('Durdur')
  expect(sayfaMetni()).toContain(`"Yurt Dışı Hasta" reklam seti Meta'da DURDURULSUN mu?`)
  await onayla('Durdur')
  // In `durum` 0 is running; 1 is stopped.
  expect(metaSeti('Yurt Dışı Hasta').durum).toBe(1)
  expect(pencere()).toContain('● Pasif')

  await sec('Sorumlu', 'Aslı Güneş')
  const sorumlu = s.depo.kullanicilar.find((k) => k.id === seti('Yurt Dışı Hasta').sorumluId)
  expect(sorumlu?.name).toBe('Aslı')
  expect(pencere()).toContain('👤 Aslı')
})

it('a command whose answer got lost is told as done when it was; a new branch leaves the owner that another has given', async () => {
  await setAc('Yurt Dışı Hasta')
  // The command is carried out and only its reply is lost. The records, read again, show the set
  // stopped, so success is told instead of a failure.
  s.araya('set-durum', { kopuk: 'yanit' })
  await tikla('Durdur')
  await onayla('Durdur')
  expect(sayfaMetni()).toContain('Set durduruldu')
  expect(sayfaMetni()).not.toContain('Durum değişmedi')
  expect(pencere()).toContain('● Pasif')

  // The owner is given in the store only, so the screen does not know of it. Choosing a branch
  // must not send the screen's outdated owner along.
  const sorumluId = s.depo.kullanicilar.find((k) => k.kullaniciAdi === 'dijital_user')!.id
  seti('Yurt Dışı Hasta').sorumluId = sorumluId
  await sec('Şube', 'Velmer Kadıköy')
  expect(seti('Yurt Dışı Hasta')).toMatchObject({ subeId: 1, sorumluId })
})

it('a targeting that arrives after its dialog was closed does not get into the next set’s', async () => {
  await setAc('Gülüş Tasarımı Şişli')
  // The first set's targeting stays on its way while its dialog is closed and the next set's is
  // opened.
  const birak = beklet('targeting-oku')
  await tikla('Yaş / Cinsiyet')
  expect(pencere()).toContain("Meta'dan okunuyor...")
  await tikla('Vazgeç')
  await tikla('Kapat')
  await tikla(`Set komuta: ${KADIKOY}`)
  await tikla('Yaş / Cinsiyet')
  // The late answer arrives with the second set's form open. Moda belongs to that one; Şişli would
  // come from the first.
  await birak()
  expect(pencere()).toContain('Moda')
  expect(pencere()).not.toContain('Şişli')
})

it('targeting: a place is found, added and written; what changed meanwhile or is there already is not written over', async () => {
  await setAc(KADIKOY)
  await tikla('Yaş / Cinsiyet')
  // Without its dots the word finds nothing; the same letters with them find Üsküdar.
  await yaz('➕ Konum Ekle', 'usku')
  await tikla('Ara')
  expect(sayfaMetni()).toContain('Sonuç bulunamadı')
  await yaz('➕ Konum Ekle', 'üskü')
  await tikla('Ara')
  await tikla('Üsküdar')
  // A removed place is left out of what is written. Two cities and no neighbourhood remain, as a
  // found place that is neither region nor neighbourhood is entered as a city.
  await tikla('kaldır: Moda', 'input')
  // The answer gets lost, and the change is found made.
  s.araya('targeting-yaz', { kopuk: 'yanit' })
  await tikla("Meta'ya Yaz")
  expect(sayfaMetni()).toContain('Yaş 25-60, Hepsi · 0 daire, 2 şehir, 0 bölge, 0 mahalle.')
  await onayla("Meta'ya Yaz")
  expect(sayfaMetni()).toContain('Hedefleme güncellendi')
  await tikla('Yaş / Cinsiyet')
  await tikla("Meta'ya Yaz")
  expect(sayfaMetni()).toContain('zaten böyle')
  // Still one write: the lost answer led to no second one, and the unchanged form was not sent at
  // all.
  expect(yollar('targeting-yaz')).toBe(1)
  expect(seti(KADIKOY).hedefLokasyon).toBe('Kadıköy, Üsküdar')

  await tikla('Yaş / Cinsiyet')
  // The platform's age limit changes after the form was read. Writing the form now would undo
  // that, so the write is refused and `cinsiyet` stays as it was.
  metaSeti(KADIKOY).hedefleme.ageMax = 50
  await sec('Cinsiyet', 'Kadın')
  await tikla("Meta'ya Yaz")
  expect(sayfaMetni()).toContain('Hedefleme bu arada değişmiş')
  expect(metaSeti(KADIKOY).hedefleme.cinsiyet).toBe('Hepsi')
})

it('all sets: one that gets its owner leaves the list of those without', async () => {
  await tikla('🗂 Setler')
  expect(pencere()).toContain('Atama (8)')
  // Capitals without the Turkish dotted İ still have to match.
  await yaz('Set veya kampanya ara…', 'IMPLANT')
  expect(pencere()).toContain('Atama (2)')
  await yaz('Set veya kampanya ara…', '')
  await tikla('Sadece atanmamışlar', 'label')
  expect(pencere()).toContain('Atama (3)')
  // With the filter on, the entry drops out as soon as it has an owner: 3 become 2.
  await sec('Yurt Dışı Hasta sorumlusu', 'Aslı Güneş')
  expect(pencere()).toContain('Atama (2)')
  expect(pencere()).not.toContain('Yurt Dışı Hasta')
})

it('an ad’s code on the platform is checked and put right; the calendar’s mark follows', async () => {
  const AD = 'Lamine Öncesi Sonrası'
  await reklamAc(AD)
  await tikla('REF Kod Check')
  expect(pencere()).toContain('⚠ Meta: V103 → olması gereken: V104')
  expect(document.querySelector('thead [title="REF uyumsuz"]')).not.toBeNull()
  await tikla('Düzelt')
  // The repair is done but its answer is lost, so the code in the message below has to come from
  // the ad's own `kisaKod`.
  s.araya('ref-duzelt', { kopuk: 'yanit' })
  await onayla('Düzelt')
  expect(sayfaMetni()).toContain('REF düzeltildi: V104')
  expect(metaReklami(AD).mesaj).toContain('Ref:V104')
  expect(pencere()).toContain('✓ V104')
  // A reload knows nothing of the check, and leaves its mark.
  await tikla('↻ Canlıyı Çek')
  expect(pencere()).toContain('✓ V104')
})

it('a repair that found nothing to change shows the ad’s own code, not the old wrong one', async () => {
  const AD = 'Lamine Öncesi Sonrası'
  await reklamAc(AD)
  await tikla('REF Kod Check')
  // The message is put right on the platform after the check, so the repair has nothing to change,
  // while the screen still remembers V103.
  metaReklami(AD).mesaj = 'Merhaba Ref:V104'
  await tikla('Düzelt')
  await onayla('Düzelt')
  expect(sayfaMetni()).toContain('REF zaten doğru')
  expect(pencere()).toContain('✓ V104')
})

it('an ad’s message: warned of while it lacks the code, written as typed; a late one of another ad is dropped', async () => {
  await reklamAc('Zirkonyum Gülüş')
  // The first ad's message is held back until the second ad's dialog is open, where it must not
  // land.
  const birak = beklet('prefilled-oku')
  await tikla('Karşılama Mesajını Düzenle')
  await tikla('Vazgeç')
  await tikla('Kapat')
  await reklamAc('İmplant Tek Seansta')
  await tikla('Karşılama Mesajını Düzenle')
  await birak()
  // `alan` finds a field by its label, so the label's text is read from the page once and used
  // from here on.
  const ETIKET = document.querySelector('textarea')!.labels![0].textContent!.trim()
  expect(alan(ETIKET).value).toContain('Ref:V101')

  await yaz(ETIKET, '   ')
  await tikla("Meta'ya Yaz")
  expect(sayfaMetni()).toContain('Mesaj boş olamaz')
  // Lower case and a blank after the colon still count as the code.
  await yaz(ETIKET, '  Merhaba ref: v101')
  expect(pencere()).toContain('✓ Ref kodu mesajda mevcut')
  // Lacking the code does not forbid writing; it only adds a warning to the question. The leading
  // blanks must arrive on the platform as typed.
  await yaz(ETIKET, '  Merhaba')
  expect(pencere()).toContain('⚠ Mesajda "Ref:V101" yok')
  await tikla("Meta'ya Yaz")
  expect(sayfaMetni()).toContain('attribution çalışmayabilir')
  // The answer gets lost, and the message is found written: the ad comes under no second review.
  s.araya('prefilled-yaz', { kopuk: 'yanit' })
  await onayla("Meta'ya Yaz")
  expect(metaReklami('İmplant Tek Seansta').mesaj).toBe('  Merhaba')
  expect(sayfaMetni()).toContain('Prefilled mesaj güncellendi')
  expect(yollar('prefilled-yaz')).toBe(1)
  expect(pencere()).toContain('⚠ Meta: yok → olması gereken: V101')

  await tikla('Karşılama Mesajını Düzenle')
  // The message changes while the dialog is open. The question then shows what stands there now,
  // and nothing is written over before it is confirmed.
  metaReklami('İmplant Tek Seansta').mesaj = 'Selam Ref:V101'
  await yaz(ETIKET, 'İyi günler')
  await tikla("Meta'ya Yaz")
  expect(sayfaMetni()).toContain("Şimdi Meta'da olan: Selam Ref:V101")
  expect(metaReklami('İmplant Tek Seansta').mesaj).toBe('Selam Ref:V101')
  await onayla("Meta'ya Yaz")
  expect(metaReklami('İmplant Tek Seansta').mesaj).toBe('İyi günler')
})

it('what is not tied to the platform can be assigned, not steered', async () => {
  await setAc('El İlanı QR')
  expect(pencere()).toContain("Bu set Meta'ya bağlı değil")
  // Comparing the pair puts the button's name into the failure message, so it is plain which one
  // was enabled.
  for (const ad of ['↻ Çek', 'Kaydet', 'Durdur', 'Yaş / Cinsiyet'])
    expect([ad, bul<HTMLButtonElement>(ad).disabled]).toEqual([ad, true])
  expect(alan<HTMLSelectElement>('Şube').disabled).toBe(false)
})
