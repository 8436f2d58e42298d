/*
 * Drives the mobile pages as a user would, by visible text, against a test server whose store and
 * request log can be inspected. A test usually sets up the server, logs in with a role, opens a
 * path and then clicks and types, checking both the screen and what was stored. Failures are
 * staged with `araya` just before the request that should meet them, and each staged entry serves
 * one request. With `kopuk: true` the request is lost before anything is stored; with `'yanit'` it
 * is stored and the answer alone is lost.
 */
import { afterEach, describe, expect, it, vi } from 'vitest'
import { alan, bul, dinlen, girisYap, sayfaAc, sayfaMetni, sec, sunucuKur, tikla, yaz } from '../../test/ekran'
import { useUser } from '../shared/oturum/user'
import { sayfaAcici } from '../shared/sayfa'
import { sayfaBasi } from '../shared/tekKayit'
import { kabukKoy, type Kabuk, type PushMesaji } from '../shared/kabuk'
import { bildirimGeldi, pushSifirla } from './bildirim/push'

/** A phone whose every event can be fired. */
function telefon(ek: Partial<Kabuk> = {}) {
  // Starts empty and is filled as the app registers its listeners, so an event can be fired only
  // after the page that listens for it has been opened.
  const olay = {} as {
    onPlan: () => void
    guncelleme: () => void
    belirtec: (t: string) => void
    mesaj: (m: PushMesaji) => void
    dokunus: (m: PushMesaji) => void
  }
  const kabuk: Kabuk = {
    platform: 'android',
    acilisiBildir: async () => {},
    geriTusunuDinle: async () => {},
    surum: async () => '4.2.0',
    // Keeps the listener and returns a function that does nothing, in place of the one that would
    // end the listening.
    guncellemeHazirsa: async (f) => ((olay.guncelleme = f), () => {}),
    guncellemeyeGec: vi.fn(async () => {}),
    onPlanaGelince: async (f) => ((olay.onPlan = f), () => {}),
    pushIzniAl: vi.fn(async () => true),
    pushDinle: async (o) => void Object.assign(olay, o),
    // Hands over the device token through the listener stored by `pushDinle`, so the app has to
    // listen before it asks for a token.
    pushBelirteciIste: async () => olay.belirtec('cihaz-1'),
    pil: {
      isIgnoring: async () => ({ ignoring: false }),
      requestIgnore: vi.fn(async () => {}),
      openSettings: vi.fn(async () => {}),
    },
    ...ek,
  }
  // The shell has to be in place before a page is opened, which is why tests call `telefon` ahead
  // of `sayfaAc`.
  kabukKoy(kabuk)
  return { olay, kabuk }
}
// Shell and push state live outside the single test; without this the next one would still run on
// the phone of the last.
afterEach(() => {
  kabukKoy(null)
  pushSifirla()
})

/**
 * Shaped like a JWT: the claims sit Base64-encoded in the middle part, while the outer two are
 * mere filler.
 */
const belirtec = (talepler: object) => `x.${btoa(JSON.stringify(talepler))}.y`
/**
 * Counts backwards from now in whole seconds, as `iat` and `exp` are written. A negative argument
 * lies ahead: `saniye(-999)` is 999 minutes in the future.
 */
const saniye = (dakikaOnce: number) => Math.floor(Date.now() / 1000) - dakikaOnce * 60

describe('session on the phone', () => {
  // The rows sit on the edges of two rules. At 719 minutes the token is left alone and at 720 it
  // is renewed; one whose `exp` equals the current second already counts as expired and leads to
  // the logout instead of a renewal.
  it.each([
    ['719 minutes old', () => ({ iat: saniye(719), exp: saniye(-999) }), false, false],
    ['720 minutes old', () => ({ iat: saniye(720), exp: saniye(-999) }), true, false],
    ['expiring this second', () => ({ iat: saniye(5), exp: saniye(0) }), false, true],
  ])('a token %s', async (_ad, talepler, yenilenir, biter) => {
    const s = sunucuKur()
    useUser().setToken(belirtec(talepler()))
    const acilan: string[] = []
    // Collects the addresses that the app would open, so that leaving for `/logout` can be read
    // from a list.
    sayfaAcici((adres) => acilan.push(adres))
    await sayfaAc('/m/profil')
    sayfaAcici()
    expect(s.istekler.includes('POST /api/v2/mobil/auth/yenile')).toBe(yenilenir)
    expect(acilan.includes('/logout')).toBe(biter)
  })

  it('renews an old token of a real session and goes on', async () => {
    sunucuKur()
    const user = await girisYap('sekreter')
    const eski = user.token
    // The clock moves after the login, so the token was issued under the earlier time and has aged
    // when the page opens.
    vi.setSystemTime(new Date('2026-06-16T10:00:00'))
    await sayfaAc('/m/profil')
    expect(user.token).not.toBe(eski)
    expect(sayfaMetni()).toContain('İrem Yılmaz')
  })
})

it('receives messages, leads a tap to its item, offers the update and ties the phone to the user', async () => {
  const s = sunucuKur()
  await girisYap('sekreter')
  const { olay, kabuk } = telefon()
  const { router } = await sayfaAc('/m/hastalar')
  // 'cihaz-1' is what the fake shell handed over, so finding it in the store shows the whole way
  // from listener to server.
  expect(s.depo.cihazlar).toMatchObject([{ token: 'cihaz-1', platform: 'android' }])
  expect(sayfaMetni()).toContain('v4.2.0')

  olay.mesaj({ title: '✅ Plan onaylandı — IŞIL İNCİ', body: 'Az önce', data: {} })
  await dinlen()
  // The page text comes without separators between elements, hence the icon, title and body run
  // together.
  expect(sayfaMetni()).toContain('✅Plan onaylandı — IŞIL İNCİAz önce')
  olay.guncelleme()
  await dinlen()
  await tikla('Yeniden başlat')
  expect(kabuk.guncellemeyeGec).toHaveBeenCalledOnce()

  // Has to belong to the logged-in user, since the tap is expected to open it in this user's own
  // inbox.
  const not = s.depo.bildirimler.find((b) => b.kullaniciId === useUser().user!.id && b.kaynak === 'NOT')!
  olay.dokunus({ data: { bildirimId: String(not.id) } })
  await dinlen()
  // The tap leads to an address with `?b=` and the item's number. The bare path here shows that
  // the parameter is gone again once the item is open.
  expect(router.currentRoute.value.fullPath).toBe('/m/bildirimler')
  expect(not.okunduMu).toBe(true)
  expect(sayfaMetni()).toContain('Kapat')
})

describe('inbox', () => {
  it('marks what is opened, and sends an answer into the conversation', async () => {
    const s = sunucuKur()
    const user = await girisYap('sekreter')
    // An unread item is needed, or the later check that opening marks it as read would prove
    // nothing.
    const [bildirim] = s.depo.bildirimler.filter(
      (b) => b.kullaniciId === user.user!.id && b.kaynak === 'NOT' && !b.okunduMu,
    )
    const not = s.depo.denetimNotlari.find((n) => n.id === bildirim.refId)!
    not.icerik = 'Öğleden sonra arar mısınız?'
    await sayfaAc('/m/bildirimler')
    // The item can lie under either of two tabs. The one that held it is remembered, because the
    // test returns to it at the end.
    let sekmesi = 'Kes'
    await tikla(sekmesi, '[role=tab]')
    if (!sayfaMetni().includes(not.icerik)) await tikla((sekmesi = 'Onay'), '[role=tab]')
    bul(not.icerik, 'article').click()
    await dinlen()
    expect(bildirim.okunduMu).toBe(true)
    expect(bul<HTMLButtonElement>('Cevapla').disabled).toBe(true)
    await yaz('Hızlı cevap', ' Aradım, geliyor. ')
    // The answer does not reach the store. The box must keep its text and the screen must leave
    // the outcome open, so that the second press can send it.
    s.araya('/cevap', { kopuk: true })
    await tikla('Cevapla')
    expect(alan('Hızlı cevap').value).toContain('Aradım')
    expect(sayfaMetni()).toContain('henüz belli değil')
    await tikla('Cevapla')
    expect(sayfaMetni()).toContain('✓ Cevabınız gönderildi')
    // The spaces typed around the text are gone in the stored note.
    expect(s.depo.denetimNotlari.at(-1)).toMatchObject({
      icerik: 'Aradım, geliyor.',
      noteType: 5,
      hastaId: not.hastaId,
    })
    // Going to another tab and back must not lose the confirmation below the answered item.
    await tikla('Muayene', '[role=tab]')
    await tikla(sekmesi, '[role=tab]')
    expect(sayfaMetni()).toContain('✓ Cevabınız gönderildi')
  })

  it('tells that a screen could not be fetched without a connection', async () => {
    sunucuKur()
    await girisYap('sekreter')
    const { router } = await sayfaAc('/m/bildirimler')
    // Set after the inbox has loaded, so the broken connection meets the new screen and not the
    // page it is opened from.
    const baglanti = vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('Failed to fetch'))
    const yok = new TypeError('Failed to fetch dynamically imported module: /assets/x.js')
    router.addRoute({ path: '/m/yeni', component: () => Promise.reject(yok) })
    // `push` rejects when the component of a route can not be loaded; the rejection is swallowed
    // here because the message on the screen is what counts.
    await router.push('/m/yeni').catch(() => {})
    await dinlen()
    baglanti.mockRestore()
    expect(sayfaMetni()).toContain('Bağlantı yok, ekran yüklenemedi.')
  })

  it('leaves the item whose answer is being written in its place when a message arrives', async () => {
    const s = sunucuKur()
    await girisYap('doktor')
    await sayfaAc('/m/bildirimler')
    const kartlar = () => [...document.querySelectorAll('article')]
    // Tries both ends of the list, where a reordering on reload would show. The positions are
    // fixed before the first click.
    for (const sira of [0, kartlar().length - 1]) {
      kartlar()[sira].click()
      await dinlen()
      // The log runs on through both rounds, so a count of one in the second means that opening
      // the last card sent no further request.
      expect(s.istekler.filter((i) => i.endsWith('/oku'))).toHaveLength(1)
      bildirimGeldi()
      await dinlen()
      // The open card is the one with a text box, so its index tells whether the reload moved it
      // or closed it.
      expect(kartlar().findIndex((kart) => kart.querySelector('textarea'))).toBe(sira)
    }
  })

  it('tells a failed load, and keeps the rows of the last one', async () => {
    const s = sunucuKur()
    await girisYap('sekreter')
    s.araya('bildirim/list', { kopuk: true })
    await sayfaAc('/m/bildirimler')
    expect(sayfaMetni()).toContain('Liste yüklenemedi')
    // An arriving message makes the inbox load again, this time without a staged failure.
    bildirimGeldi()
    await dinlen()
    const okunan = sayfaMetni()
    expect(okunan).not.toContain('Liste yüklenemedi')
    s.araya('bildirim/list', { kopuk: true })
    bildirimGeldi()
    await dinlen()
    // With the notice cut out, the text must equal that of the good load to the letter: the failed
    // reload adds a line and takes no row away.
    expect(sayfaMetni().replace('Liste güncel değil: Liste yüklenemediTekrar dene', '')).toBe(okunan)
  })

  it('lets whoever a note was written to answer it, in whichever unit', async () => {
    const s = sunucuKur()
    // Type 11 is what the CRM channel sends. The note is picked before the login because two users
    // in turn will answer it.
    const not = s.depo.denetimNotlari.find((n) => n.noteType === 11)!
    await girisYap('dijital_user')
    const crm = await sayfaAc(`/m/hasta/${not.hastaId}?not=${not.id}`)
    await yaz('Cevap', 'Bilgi verildi')
    await tikla('Gönder')
    expect(s.depo.denetimNotlari.at(-1)).toMatchObject({ parentNoteId: not.id, noteType: 5, icerik: 'Bilgi verildi' })
    // Takes the owner away while the page is open, so the channel is still offered and the refusal
    // has to come from the server.
    s.depo.hastalar.find((h) => h.id === not.hastaId)!.sorumluId = null
    await tikla('Yeni not')
    await tikla("📞 CRM'e Not")
    await yaz('Not içeriği', 'Kime gider?')
    await tikla('Gönder')
    expect(sayfaMetni()).toContain('Bu hastanın CRM sorumlusu yok.')
    // The first page is taken down before the second user logs in, so that texts are looked for in
    // one page.
    crm.w.unmount()

    // The laboratory works in no branch.
    const lab = await girisYap('labmanager')
    // Serves as a pattern: the copy gets its own number, the laboratory user as receiver and the
    // CRM note as its subject, which puts an item into an inbox that need not have one.
    const ornek = s.depo.bildirimler.find((b) => b.kaynak === 'NOT')!
    s.depo.bildirimler.push({ ...ornek, id: s.depo.yeniId(), kullaniciId: lab.user!.id, refId: not.id })
    await sayfaAc('/m/bildirimler')
    bul(not.icerik, 'article').click()
    await dinlen()
    await yaz('Hızlı cevap', 'Hazır')
    await tikla('Cevapla')
    expect(s.depo.denetimNotlari.at(-1)).toMatchObject({ parentNoteId: not.id, icerik: 'Hazır' })
  })
})

describe('patient lists', () => {
  it('are as they were left when one comes back from a patient, and begin anew from another tab', async () => {
    sunucuKur()
    await girisYap('sekreter')
    const { router } = await sayfaAc('/m/hastalar')
    await tikla('Onaylanan')
    await tikla('Tümü')
    // The whole text is kept as the measure, so filter, chosen kind and rows must all be the same
    // after the way back.
    const liste = sayfaMetni()
    const kart = bul('Kalan', 'a.m-kart')
    const ad = kart.querySelector('b')!.textContent!
    kart.click()
    await dinlen()
    expect(bul(ad, 'h1')).toBeTruthy()
    await tikla('Geri')
    expect(router.currentRoute.value.path).toBe('/m/hastalar')
    expect(sayfaMetni()).toBe(liste)
    await router.push('/m/profil')
    await router.push('/m/hastalar')
    await dinlen()
    // 'Kesinleşmemiş' is the kind the list begins with; seeing it pressed again shows that the
    // choice of 'Onaylanan' was dropped on the way through the profile.
    expect(bul('Kesinleşmemiş').getAttribute('aria-pressed')).toBe('true')
  })
  it('shows the rows of the chosen kind only, whichever answer is late', async () => {
    const s = sunucuKur()
    await girisYap('sekreter')
    // Holds back the first list's answer until `coz` is called. The second kind is asked for and
    // shown meanwhile, and the late answer must then change nothing.
    let coz = () => {}
    s.araya('hasta-listesi', { bekle: new Promise<void>((c) => (coz = c)) })
    await sayfaAc('/m/hastalar')
    await tikla('Onaylanan')
    const onaylilar = sayfaMetni()
    coz()
    await dinlen()
    expect(sayfaMetni()).toBe(onaylilar)
    expect(onaylilar).toContain('Kalan')
  })
  it('tells a missing right from a failure, and asks for a branch first', async () => {
    const s = sunucuKur()
    await girisYap('dijital_user')
    await sayfaAc('/m/hastalar')
    expect(sayfaMetni()).toContain('Bu liste için yetkiniz yok.')
    // The same user now meets a lost connection in place of a refusal, and the message must change
    // with the cause.
    s.araya('hasta-listesi', { kopuk: true })
    await tikla('Tümü')
    expect(sayfaMetni()).toContain('Liste yüklenemedi. Tekrar deneyin.')
    useUser().setUser({ ...useUser().user!, aktifSube: null })
    await dinlen()
    expect(sayfaMetni()).toContain('Devam etmek için üstten 🏥 şube seçin.')
  })
})

describe('patient view', () => {
  it('claims nothing about a section that could not be read, and reads it again on the spot', async () => {
    const s = sunucuKur()
    await girisYap('sekreter')
    // Narrows the plans to patients of branch 1, so the chosen patient is one the secretary can
    // open.
    const subedeki = new Set(s.depo.hastalar.filter((h) => h.subeId === 1).map((h) => h.id))
    const plan = s.depo.planlar.find((p) => p.durum === 'O' && subedeki.has(p.hastaId))!
    // Each section loses its first answer. An empty list would read as 'none', which is a claim
    // that a failed load can not support.
    for (const yol of ['plan-list', 'randevular', 'konusmalar']) s.araya(yol, { kopuk: true })
    await sayfaAc(`/m/hasta/${plan.hastaId}`)
    expect(sayfaMetni()).not.toMatch(/Plan yok|Randevu yok|Not yok/)
    const bolum = bul('📋 Tedavi Planı', 'section')
    // The first button of the failed section loads it again. Nothing is staged for this second
    // request, so the plan appears without the page being reopened.
    bolum.querySelector('button')!.click()
    await dinlen()
    expect(bolum.textContent).toContain('Onaylı')
  })

  it('sends the follow-up unit’s note to the approved patients’ list even if the plans came late', async () => {
    const s = sunucuKur()
    await girisYap('htb_manager')
    const { hastaId } = s.depo.planlar.find((p) => p.durum === 'O')!
    // Staged twice because the plans are asked for twice: by the page when it opens, and again
    // when the first note is begun. With both lost, the receivers count as incomplete.
    s.araya('plan-list', { kopuk: true })
    s.araya('plan-list', { kopuk: true })
    await sayfaAc(`/m/hasta/${hastaId}`)
    await tikla('Yeni not')
    expect(sayfaMetni()).toContain('Alıcılar yüklenemedi.')
    // This channel needs no receiver, so the note can be sent although the receivers could not be
    // loaded.
    await tikla('✅ Takip')
    await yaz('Not içeriği', 'Arandı')
    await tikla('Gönder')
    // Exactly one request, and to the approved list: the plans must have been read by the time of
    // sending, or the patient would have passed for one without an approved plan.
    expect(s.istekler.filter((i) => i.endsWith('not-ekle'))).toEqual(['POST /api/v2/htb/onayli/not-ekle'])
  })

  it('offers no answer to a closed conversation, also to whom the server would let answer', async () => {
    const s = sunucuKur()
    await girisYap('sekreter')
    // Both conversations carry `canCevapla: true` and differ in `durum`, so the missing answer
    // button can come from the closed state alone.
    const konusma = { rootId: 1, durum: 'KAPATILDI', canCevapla: true, mesajlar: [] }
    s.araya('konusmalar', { durum: 200, metin: JSON.stringify([konusma, { ...konusma, rootId: 2, durum: 'ACIK' }]) })
    await sayfaAc('/m/hasta/1003')
    const konusmalar = [...document.querySelectorAll('[data-konusma]')]
    expect(konusmalar.map((k) => k.textContent!.includes('Cevapla'))).toEqual([false, true])
  })

  it('begins each note with the secretaries where nobody can be named', async () => {
    sunucuKur()
    await girisYap('klinik_sorumlu')
    await sayfaAc('/m/hasta/1003')
    // The second round shows that the preselection belongs to each new note and is not used up by
    // cancelling the first.
    for (let kez = 0; kez < 2; kez++) {
      await tikla('Yeni not')
      expect(bul('🏢 Sekretere Not').getAttribute('aria-pressed')).toBe('true')
      await tikla('Vazgeç')
    }
  })

  it('offers nobody himself as a receiver', async () => {
    sunucuKur()
    const user = await girisYap('sekreter')
    await sayfaAc('/m/hasta/1003')
    await tikla('Yeni not')
    await tikla('🏢 Sekreter')
    const adlar = [...alan<HTMLSelectElement>('Sekreter').options].map((o) => o.text)
    // Guards the next check: in a list without names the user's own would be missing as well.
    expect(adlar.length).toBeGreaterThan(1)
    expect(adlar).not.toContain(user.adSoyad)
  })

  /** Stored, but the answer is lost, and so is the first look for it. */
  it.each([
    [
      'a new note',
      'not-baslat',
      async () => {
        await tikla('Yeni not')
        await tikla('🔑 Klinik Sorumlu')
        await yaz('Not içeriği', 'Bir kez')
        return 'Gönder'
      },
    ],
    [
      'an answer',
      'not-ekle',
      async () => {
        await tikla('Cevapla')
        await yaz('Cevap', 'Bir kez')
        return 'Gönder'
      },
    ],
    [
      'a quick answer from the inbox',
      '/cevap',
      async () => {
        bul('Açık', 'article').click()
        await dinlen()
        await yaz('Hızlı cevap', 'Bir kez')
        return 'Cevapla'
      },
    ],
  ])('stores %s once, however often it is pressed after a lost answer', async (_ad, yol, yazdir) => {
    const s = sunucuKur()
    const user = await girisYap('sekreter')
    // An open first note of the secretaries' type, so that its conversation still takes an answer.
    const acik = s.depo.denetimNotlari.find((n) => n.noteType === 4 && !n.kapatma && n.parentNoteId == null)!
    await sayfaAc(yol === '/cevap' ? '/m/bildirimler' : `/m/hasta/${acik.hastaId}`)
    const dugme = await yazdir()
    const yazilan = () => s.depo.denetimNotlari.filter((n) => n.icerik === 'Bir kez' && n.createdBy === user.user!.id)
    // Staged after the page has loaded and the text is typed, so the page's own reading does not
    // use up these entries.
    s.araya(yol, { kopuk: 'yanit' })
    // The conversation is read before anything is written.
    s.araya('konusmalar', {})
    // The empty entry above lets the reading before the send pass; this one breaks the look for
    // the message afterwards. Its fate stays open until the next press.
    s.araya('konusmalar', { kopuk: true })
    await tikla(dugme)
    expect(sayfaMetni()).toContain('henüz belli değil')
    await tikla(dugme)
    // The second press finds the text in the conversation and reports success without writing
    // again.
    expect(yazilan()).toHaveLength(1)
    expect(sayfaMetni()).not.toContain('henüz belli değil')
  })

  it.each([
    ['an answer', 'Cevap', '/not-ekle'],
    ['a new note', 'Not içeriği', '/not-baslat'],
  ])('keeps %s that may not have arrived when its page is left, and sends none twice', async (_ad, kutu, yol) => {
    const s = sunucuKur()
    await girisYap('sekreter')
    const not = s.depo.denetimNotlari.find((n) => n.noteType === 4 && !n.kapatma && n.parentNoteId == null)!
    // The link to a note opens the box for its answer.
    const sayfasi = `/m/hasta/${not.hastaId}${kutu === 'Cevap' ? `?not=${not.id}` : ''}`
    const { router } = await sayfaAc(sayfasi)
    const yazilan = () => s.depo.denetimNotlari.filter((n) => n.icerik === 'Bir kez')
    // Leaves for the profile and returns to the same address; `arada` runs while the patient's
    // page is closed.
    const gidipGel = async (arada = () => {}) => {
      await router.push('/m/profil')
      await dinlen()
      arada()
      await router.push(sayfasi)
      await dinlen()
    }
    if (kutu !== 'Cevap') {
      await tikla('Yeni not')
      await tikla('🔑 Klinik Sorumlu')
    }
    await yaz(kutu, 'Bir kez')
    s.araya(yol, { kopuk: true })
    await tikla('Gönder')
    await gidipGel()
    // The first attempt was lost on its way: the text waits in the box and the store holds
    // nothing.
    expect([alan(kutu).value, yazilan().length]).toEqual(['Bir kez', 0])

    s.araya(yol, { kopuk: 'yanit' })
    s.araya('konusmalar', {})
    s.araya('konusmalar', { kopuk: true })
    await tikla('Gönder')
    // The second attempt was stored, but neither the answer nor the look for it came through, so
    // the box still keeps its text.
    expect([alan(kutu).value, yazilan().length]).toEqual(['Bir kez', 1])
    // Loading the page anew forgets what was typed, but not that it was sent.
    await gidipGel(sayfaBasi)
    // With the typed text forgotten, the notice is what keeps the user from writing the same
    // message a second time.
    expect(alan(kutu).value).toBe('')
    expect(sayfaMetni()).toContain('son gönderiminiz (Bir kez) kaydedilmiş')
  })

  it('starts over for another patient: nothing typed for the first is sent for the second', async () => {
    const s = sunucuKur()
    await girisYap('sekreter')
    const { router } = await sayfaAc('/m/hasta/1003')
    await tikla('Yeni not')
    await yaz('Not içeriği', 'Birinciye')
    // Changes nothing but the patient's number in the path, so the same screen has to drop its
    // draft by itself.
    await router.push('/m/hasta/1004')
    await dinlen()
    const h = s.depo.hastalar.find((x) => x.id === 1004)!
    expect(sayfaMetni()).toContain(`${h.ad} ${h.soyad}`)
    await tikla('Yeni not')
    expect(alan('Not içeriği').value).toBe('')
  })

  it('writes to a named person, who finds it in the inbox; the server’s refusal is shown', async () => {
    const s = sunucuKur()
    await girisYap('sekreter')
    await sayfaAc('/m/hasta/1003')
    await tikla('Yeni not')
    await yaz('Not içeriği', 'Film çekildi')
    await tikla('Gönder')
    // The text is there but no channel is chosen, so `notKusuru` stops the note before it is sent.
    expect(sayfaMetni()).toContain('Lütfen bir birim seçin.')
    await tikla('🩺 Hekim')
    const hekim = s.depo.kullanicilar.find((k) => k.kullaniciAdi === 'doktor_staf')!
    await sec('Hekim', 'Şule')
    // Serves for one request, so the next press sends the unchanged note and succeeds.
    s.araya('not-baslat', { durum: 403, metin: 'Bu birime yazamazsınız' })
    await tikla('Gönder')
    expect(sayfaMetni()).toContain('Bu birime yazamazsınız')
    await tikla('Gönder')
    expect(sayfaMetni()).toContain('✓ Not eklendi.')
    const not = s.depo.denetimNotlari.at(-1)!
    expect(not).toMatchObject({ hastaId: 1003, noteType: 2, icerik: 'Film çekildi' })
    // Comparing the complete list shows that the chosen doctor was notified and nobody else.
    expect(s.depo.bildirimler.filter((b) => b.refId === not.id).map((b) => b.kullaniciId)).toEqual([hekim.id])
  })

  it('counts the implants that are still in the mouth', async () => {
    const s = sunucuKur()
    const durumlar = s.depo.implantEslesmeler.filter((e) => e.hastaId === 1005).map((e) => e.durum)
    // Makes sure that the patient has an implant in state F; otherwise counting all of them would
    // give the same number and the test would pass regardless.
    expect(durumlar).toContain('F')
    await girisYap('sekreter')
    await sayfaAc('/m/hasta/1005')
    expect(sayfaMetni()).toContain(`İmplant (${durumlar.filter((d) => d !== 'F').length})`)
  })

  it('tells a patient who can not be read', async () => {
    sunucuKur()
    await girisYap('sekreter')
    await sayfaAc('/m/hasta/2001')
    expect(sayfaMetni()).toContain('Hasta yüklenemedi')
  })
})

describe('profile', () => {
  it('works on the branch that the server names for the new role, not on an earlier choice', async () => {
    const s = sunucuKur()
    const user = await girisYap('cok_rol', 1)
    await sayfaAc('/m/profil')
    const { subeList } = user.user!
    // The server's answer names the second branch while the login chose the first, so the two
    // possible outcomes can be told apart.
    const yeni = { ...user.user, role: { id: 999, ad: 'ROLE_SEKRETER' }, aktifSube: subeList![1] }
    s.araya('klinik/me', { durum: 200, metin: JSON.stringify(yeni) })
    await tikla('değiştir ▾')
    await tikla('Sekreter')
    expect(user.aktifSube?.id).toBe(subeList![1].id)
  })
  it('the back key closes the sheet and stays on the page', async () => {
    sunucuKur()
    await girisYap('cok_rol')
    const { router } = await sayfaAc('/m/profil')
    await tikla('değiştir ▾')
    expect(sayfaMetni()).toContain('Rol Değiştir')
    // The sheet has to have its own entry in the history, so that one step back uses that up and
    // the path stays.
    history.back()
    await dinlen()
    expect(sayfaMetni()).not.toContain('Rol Değiştir')
    expect(router.currentRoute.value.path).toBe('/m/profil')
  })
  it('switches the role, also when the answer got lost, settles the branch at once and opens the inbox', async () => {
    const s = sunucuKur()
    const user = await girisYap('cok_rol')
    // With a single branch left there is nothing to choose, so it must be set without a question.
    user.setUser({ ...user.user!, subeList: user.user!.subeList!.slice(0, 1) })
    const { router } = await sayfaAc('/m/profil')
    await tikla('değiştir ▾')
    // The server has already changed the role when the connection breaks, so the app has to find
    // out the new role instead of reporting a failure.
    s.araya('rol-degistir', { kopuk: 'yanit' })
    await tikla('Sekreter')
    expect(router.currentRoute.value.path).toBe('/m/bildirimler')
    expect([user.rolAd, user.aktifSube?.id]).toEqual(['ROLE_SEKRETER', 1])
  })
  it('shows the battery card on Android only, and asks for the exemption', async () => {
    sunucuKur()
    await girisYap('sekreter')
    const { kabuk } = telefon()
    await sayfaAc('/m/profil')
    await tikla('Pil optimizasyonunu kapat')
    expect(kabuk.pil.requestIgnore).toHaveBeenCalledOnce()
    telefon({ platform: 'ios' })
    // The first page is still in the document and shows the battery card; without emptying it the
    // last check would find that text.
    document.body.innerHTML = ''
    await sayfaAc('/m/profil')
    expect(sayfaMetni()).not.toContain('Pil optimizasyonu')
  })
})
