/*
 * Checks shared screen parts from three sides: components mounted alone, the loader `useYukleyici`
 * driven by hand-made answers, and whole pages opened after a sign-in. The page tests call
 * `sunucuKur` first, then `girisYap`, then `sayfaAc`, since each step builds on the one before.
 * Time is moved by hand, through the system clock or fake timers, so that minutes of rest or retry
 * pass at once. Tests that would leave the page put a recorder into `sayfaAcici` and take it out
 * again with a call without argument.
 */
import { mount } from '@vue/test-utils'
import { AxiosError } from 'axios'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { defineComponent, effectScope, h, nextTick, reactive } from 'vue'
import { bul, dinlen, girisYap, sayfaAc, sayfaMetni, sunucuKur, tikla } from '../../test/ekran'
import { SoylenenHata } from './api'
import { useUser } from './oturum/user'
import DateRangeFilter from './form/DateRangeFilter.vue'
import { denetimNotAd, denetimNotCevapTipleri, denetimNotYazmaTipleri } from './denetimNot'
import OlcuTakildiRozet from './OlcuTakildiRozet.vue'
import { sayfaAcici } from './sayfa'
import TakipRozet from './TakipRozet.vue'
import { bostaDakika } from './oturum/useInactivity'
import { useYukleyici } from './yukle'

describe('period bar', () => {
  // Just `Date` is faked, so real timers go on running. The time has no zone and is read as local,
  // which makes it 31 March everywhere.
  beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-03-31T09:00') }))

  // The preset `ay` stands for 2026-03-01 to 2026-03-31 here. The start is already filled and must
  // survive, so its event is missing altogether and the end alone is emitted.
  it('fills only empty dates at start, then submits', async () => {
    const w = mount(DateRangeFilter, {
      props: { bas: '2026-02-10', bit: '', defaultPreset: 'ay', autoSubmitOnMount: true },
    })
    await nextTick()
    expect(w.emitted('update:bas')).toBeUndefined()
    expect(w.emitted('update:bit')).toEqual([['2026-03-31']])
    expect(w.emitted('submit')).toHaveLength(1)
  })
  // The 31st is a hard day to count from: one month back by the month number alone would be 31
  // February, which rolls over into March. It is also a Tuesday, so the week runs from Monday the
  // 30th across the month's end to Sunday.
  it.each([
    ['Geçen Ay', '2026-02-01', '2026-02-28'],
    ['Bu Hafta', '2026-03-30', '2026-04-05'],
    ['Bu Ay', '2026-03-01', '2026-03-31'],
  ])('%s is %s to %s', (ad, bas, bit) => {
    const w = mount(DateRangeFilter, { props: { bas: '', bit: '' }, attachTo: document.body })
    bul(ad).click()
    expect([w.emitted('update:bas'), w.emitted('update:bit')]).toEqual([[[bas]], [[bit]]])
    expect(w.emitted('submit')).toHaveLength(1)
  })

  // Filled from the start, so the default preset leaves them alone. The test below recognises this
  // very object and then presses no preset.
  const elle = { bas: '2026-12-15', bit: '2026-12-31' }
  // Columns: preset, dates at the start, range expected on 1 January, range expected on 2 January.
  // "Bu Ay" ends with the current day, so it grows from one day to two, while "Geçen Ay" moves
  // once, from November to December, and then rests.
  it.each([
    ['Bu Ay', {}, ['2027-01-01', '2027-01-01'], ['2027-01-01', '2027-01-02']],
    ['Bugün', {}, ['2027-01-01', '2027-01-01'], ['2027-01-02', '2027-01-02']],
    ['Geçen Ay', {}, ['2026-12-01', '2026-12-31'], ['2026-12-01', '2026-12-31']],
    ['chosen days', elle, Object.values(elle), Object.values(elle)],
  ])('left open over the turn of the year, %s stays what it is', async (ad, secilen, yilbasi, ertesiGun) => {
    // The clock is set before the event, because whoever hears the focus reads the date at that
    // moment.
    const uyan = (an: string) => {
      vi.setSystemTime(new Date(an))
      window.dispatchEvent(new Event('focus'))
    }
    uyan('2026-12-31T23:00')
    const donem = reactive({ bas: '', bit: '', ...secilen })
    let yuklenen = 0
    // Plays the parent: what the bar emits is written into `donem` and comes back as props.
    // Without this round trip the bar would keep its first dates.
    const bar = defineComponent({
      render: () =>
        h(DateRangeFilter, {
          ...donem,
          defaultPreset: 'ay',
          'onUpdate:bas': (gun: string) => (donem.bas = gun),
          'onUpdate:bit': (gun: string) => (donem.bit = gun),
          onSubmit: () => yuklenen++,
        }),
    })
    const w = mount(bar, { attachTo: document.body })
    if (secilen !== elle) bul(ad).click()
    await nextTick()
    for (const [gun, beklenen] of [
      ['2027-01-01', yilbasi],
      ['2027-01-02', ertesiGun],
    ] as const) {
      // Taken before waking, which overwrites `donem`. The counter starts again at 0, so the
      // submit of the pressed preset or of the day before doesn't count.
      const onceki = [donem.bas, donem.bit]
      yuklenen = 0
      uyan(`${gun}T08:00`)
      await nextTick()
      expect([donem.bas, donem.bit]).toEqual(beklenen)
      // A moved range must load once, an unchanged one not at all. Joined as text, the two pairs
      // compare by content rather than by identity.
      expect(yuklenen).toBe(String(onceki) === String(beklenen) ? 0 : 1)
    }
    // A bar left mounted would hear the focus events of the next case too.
    w.unmount()
  })
})

describe('newest request', () => {
  it('drops the old rows with a new key, ignores the late answer, and keeps rows on a plain refresh', async () => {
    sunucuKur()
    // Holds the resolvers by key, so that the test decides in which order the answers arrive.
    const bekleyen: Record<string, ((v: string[]) => void)[]> = {}
    const { veri, yukle, yukleniyor } = useYukleyici(
      (sube: string) => new Promise<string[]>((coz) => (bekleyen[sube] ??= []).push(coz)),
      () => [],
    )
    const a = yukle('a')
    const b = yukle('b')
    bekleyen.b[0](['b1'])
    expect(await b).toBe(true)
    // `a` was asked first and answers last: its promise gives false and the rows of `b` stay.
    bekleyen.a[0](['a1'])
    expect(await a).toBe(false)
    expect(veri.value).toEqual(['b1'])
    void yukle('b')
    expect([veri.value, yukleniyor.value]).toEqual([['b1'], true])
    // Checked without waiting: the rows go with the call itself, before any answer for `c`.
    void yukle('c')
    expect(veri.value).toEqual([])
  })
  it('reads again by itself what failed, once the connection is back', async () => {
    sunucuKur()
    const getir = vi.fn(async (sube: string) => [sube])
    const { veri, yukle } = useYukleyici(getir, () => [])
    getir.mockRejectedValueOnce(new Error('kopuk'))
    await yukle('a')
    // The first event repeats the failed read. The second finds nothing failed, so two calls
    // remain the total.
    for (let i = 0; i < 2; i++) {
      window.dispatchEvent(new Event('online'))
      await dinlen()
    }
    expect(veri.value).toEqual(['a'])
    expect(getir).toHaveBeenCalledTimes(2)
  })
  it('asks again by itself for a look-up that got no answer, and leaves a refusal at that', async () => {
    vi.useFakeTimers()
    const getir = vi.fn(async (sube: string) => [sube])
    const { veri, hata, yukle } = useYukleyici(getir, () => [], { sessiz: true })
    // An `AxiosError` without a response means that no answer came. Two are queued, for the first
    // read and its first repeat; the third call succeeds.
    getir.mockRejectedValueOnce(new AxiosError('kopuk')).mockRejectedValueOnce(new AxiosError('kopuk'))
    await yukle('a')
    await vi.advanceTimersByTimeAsync(5_000)
    expect([veri.value, hata.value]).toEqual([[], 'Liste yüklenemedi'])
    await vi.advanceTimersByTimeAsync(600_000)
    expect([veri.value, hata.value]).toEqual([['a'], ''])
    expect(getir).toHaveBeenCalledTimes(3)
    // A refusal is an answer: ten minutes later the fourth call is still the last.
    getir.mockRejectedValueOnce(new SoylenenHata('Yetkiniz yok'))
    await yukle('b')
    await vi.advanceTimersByTimeAsync(600_000)
    expect(getir).toHaveBeenCalledTimes(4)
    // Nor does a screen ask on that was left before its answer failed to come.
    const ekran = effectScope()
    // The scope stands for a screen's setup and is stopped while the fifth call is under way, so
    // its failure must start no sixth.
    getir.mockRejectedValueOnce(new AxiosError('kopuk'))
    const son = ekran.run(() => useYukleyici(getir, () => [], { sessiz: true }))!.yukle('c')
    ekran.stop()
    await son
    await vi.advanceTimersByTimeAsync(600_000)
    expect(getir).toHaveBeenCalledTimes(5)
  })
  it('says that an answer is long in coming, and takes it all the same', async () => {
    vi.useFakeTimers()
    // The third argument of `setTimeout` is handed to `coz` as the answer. At 31 seconds the delay
    // is told; at 61 the rows are there and the message is gone.
    const getir = () => new Promise<string[]>((coz) => setTimeout(coz, 60_000, ['a']))
    const { veri, hata, yukle } = useYukleyici(getir, () => [])
    void yukle(1)
    await vi.advanceTimersByTimeAsync(31_000)
    expect([veri.value, hata.value]).toEqual([[], expect.stringContaining('gecikiyor')])
    await vi.advanceTimersByTimeAsync(30_000)
    expect([veri.value, hata.value]).toEqual([['a'], ''])
  })
})

it('knows the note kinds, and who may write or answer with which', () => {
  // `toString` is a name that plain objects inherit: it must get the fallback like an unknown
  // code, not the inherited function.
  expect([denetimNotAd('7'), denetimNotAd(0), denetimNotAd('toString')]).toEqual([
    'Marketing Takip',
    'Diğer (0)',
    'Diğer (toString)',
  ])
  const kodlar = (liste: { val: number }[]) => liste.map((t) => t.val)
  expect(kodlar(denetimNotYazmaTipleri('ROLE_MUDUR'))).toEqual([1, 2, 3, 4, 5, 8, 10])
  expect(kodlar(denetimNotYazmaTipleri('ROLE_HTB_USER'))).toEqual([])
  expect(kodlar(denetimNotCevapTipleri('ROLE_MUDUR'))).toEqual([5, 3])
  expect(kodlar(denetimNotCevapTipleri('ROLE_YARDIMCI'))).toEqual([3])
})

it('badges name who declared, and what has not been fitted', () => {
  const takip = (props: object) => {
    const el = mount(TakipRozet, { props }).element as HTMLElement
    return `${el.textContent ?? ''}|${el.title ?? ''}`
  }
  expect(takip({ tip: 'DEVAM', tarih: '2026-07-04', noteType: '18' })).toBe(
    '🔄 04.07|CRM sorumlusu takibe devam ediyor — sonraki arama 04.07',
  )
  expect(takip({ tip: 'DEVAM' })).toContain('🔄 —|Takip takibe')
  expect(takip({ tip: 'BIRAKILDI', noteType: 5 })).toBe(
    '⏹ bırakıldı|Klinik (sekreter/hekim) bu hastanın takibini bıraktı',
  )
  const olcu = (ozet: object) => mount(OlcuTakildiRozet, { props: { ozet } }).text()
  // A count of 1 is left out and a higher one is appended. Pieces not fitted win, even against
  // three fitted ones.
  expect(olcu({ takilmadiAdet: 1, takiliAdet: 3 })).toBe('TAKILMADI')
  expect(olcu({ takilmadiAdet: 2 })).toBe('TAKILMADI2')
  expect(olcu({ takiliAdet: 1, sonTakildiTarih: '2026-05-09' })).toBe('🦷 TAKILDI 09.05.2026')
  expect(olcu({})).toBe('')
})

describe('frame', () => {
  it.each([
    [null, 30],
    ['ROLE_MUDUR', 420],
    ['ROLE_DOKTOR_STAF', 9000],
    ['ROLE_HTB_MANAGER', 30],
    ['ROLE_LABKALITE', 6000],
    ['ROLE_CEO', 30],
  ])('lets %s rest for %i minutes', (rol, dakika) => expect(bostaDakika(rol)).toBe(dakika))

  it('signs out after the rest, unless another tab was active', async () => {
    const acilan: string[] = []
    sayfaAcici((adres) => acilan.push(adres))
    sunucuKur()
    await girisYap('basic')
    await sayfaAc('/klinik/sms')
    // Browsers send `storage` to the other tabs, not to the one that wrote, so the event is made
    // by hand. A plain event takes the fields as its own properties.
    const kur = (an: number) => {
      const olay = new Event('storage') as StorageEvent
      Object.assign(olay, { key: 'velmer_last_activity', newValue: String(an) })
      window.dispatchEvent(olay)
    }
    kur(Date.now() - 29 * 60_000)
    expect(useUser().isLoggedIn).toBe(true)
    // The limit belongs to the rest: 29 minutes keep the session, exactly 30 end it.
    kur(Date.now() - 30 * 60_000)
    await nextTick()
    expect(useUser().isLoggedIn).toBe(false)
    expect(sayfaMetni()).toContain('Oturum Sonlandı')
    await tikla('Tamam')
    sayfaAcici()
    expect(acilan).toEqual(['/login'])
  })

  it('is not woken by the first move after a rest that the timers slept through', async () => {
    sayfaAcici(() => {})
    sunucuKur()
    await girisYap('basic')
    await sayfaAc('/klinik/sms')
    // Setting the clock fires no timers, as on a sleeping device. The move after 29 minutes counts
    // as activity and starts the rest anew; the one 30 minutes later comes too late and must not
    // renew it.
    const bekle = (dakika: number) => {
      vi.setSystemTime(Date.now() + dakika * 60_000)
      window.dispatchEvent(new Event('mousemove'))
    }
    bekle(29)
    expect(useUser().isLoggedIn).toBe(true)
    bekle(30)
    await nextTick()
    expect(useUser().isLoggedIn).toBe(false)
    await nextTick()
    await tikla('Tamam')
    sayfaAcici()
  })

  it('switches the role and loads its panel; a refusal is told and changes nothing', async () => {
    const acilan: string[] = []
    sayfaAcici((adres) => acilan.push(adres))
    const s = sunucuKur()
    const user = await girisYap('cok_rol')
    await sayfaAc('/klinik/sms')
    await tikla('● Müdür')
    // The prepared answer serves one request: the same button is refused first and works the
    // second time. `acilan` then holds a single address, so the refusal opened nothing.
    s.araya('rol-degistir', { durum: 409, metin: 'Şimdi olmaz' })
    await tikla('HTB Yönetici')
    expect(sayfaMetni()).toContain('Şimdi olmaz')
    await tikla('HTB Yönetici')
    expect(user.rolAd).toBe('ROLE_HTB_MANAGER')
    expect(acilan).toEqual(['/htb'])
    sayfaAcici()
  })

  it('follows a role that was switched in another window', async () => {
    const { depo } = sunucuKur()
    const user = await girisYap('cok_rol')
    const kayit = depo.kullanicilar.find((k) => k.kullaniciAdi === 'cok_rol')!
    // Changed in the server's records after the sign-in, so the client still holds the old role
    // until the page is opened.
    kayit.aktifRolId = depo.roller.find((r) => r.ad === 'ROLE_SEKRETER')!.id
    await sayfaAc('/klinik/sms')
    expect(user.rolAd).toBe('ROLE_SEKRETER')
    expect(sayfaMetni()).not.toContain('Orto Taşıma')
  })

  // The first three lead to another host, since browsers read a backslash in a web address as a
  // slash; the last is no path. The switch itself succeeds, and the start page opens instead.
  it.each(['//baska.site', 'https://baska.site', '/\\\\baska.site', null])(
    'follows no panel path like %s',
    async (yol) => {
      const acilan: string[] = []
      sayfaAcici((adres) => acilan.push(adres))
      const s = sunucuKur()
      await girisYap('cok_rol')
      await sayfaAc('/klinik/sms')
      await tikla('● Müdür')
      s.araya('rol-degistir', { durum: 200, metin: JSON.stringify({ panelYolu: yol }) })
      await tikla('HTB Yönetici')
      sayfaAcici()
      expect(acilan).toEqual(['/'])
    },
  )
})
