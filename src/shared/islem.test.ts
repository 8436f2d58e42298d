import { flushPromises } from '@vue/test-utils'
import { AxiosError, type AxiosResponse } from 'axios'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { effectScope, reactive, shallowRef } from 'vue'
import { girisYap, sunucuKur } from '../../test/ekran'
import { api, hataMetni, listeOku, sunucuAni } from './api'
import { useIslem } from './islem'
import { useUser } from './oturum/user'
import { useAlert } from './pencere/useAlert'
import { kayitAdi } from './kayitAdi'
import { useKayitIslemleri } from './kayitIslemi'
import { sayfaBasi, useListesizTekKayit, useTekDegisiklik, useTekKayit } from './tekKayit'
import { useListe, useYukleyici } from './yukle'

const kopuk = () => new AxiosError('Network Error')
const red = (durum: number, metin: string) =>
  new AxiosError('', '', undefined, undefined, { status: durum, data: metin } as AxiosResponse)
const toastlar = () => useAlert().toastlar.value.map((t) => `${t.type}: ${t.msg}`)

beforeEach(() => void sunucuKur())

describe('one change', () => {
  it('is sent once per press, and tells success or refusal', async () => {
    const { mesgul, yap } = useIslem()
    const istek = vi.fn(async () => 7)
    const sonra = vi.fn()
    const ilk = yap({ istek, oldu: (n) => `${n} silindi`, olmadi: 'Silinemedi', sonra })
    expect(mesgul.value).toBe(true)
    expect(await yap({ istek, olmadi: 'Silinemedi' })).toBe(false)
    expect(await ilk).toBe(true)
    expect([istek.mock.calls.length, sonra.mock.calls]).toEqual([1, [[7]]])

    const olmayinca = vi.fn()
    await yap({ istek: () => Promise.reject(red(409, 'Başkası sildi')), olmadi: 'Silinemedi', olmayinca })
    await yap({ istek: () => Promise.reject(kopuk()), olmadi: 'Silinemedi' })
    expect(olmayinca).toHaveBeenCalledOnce()
    expect(toastlar()).toEqual(['success: 7 silindi', 'error: Başkası sildi', 'error: Silinemedi'])
  })
  it('is no success where it changed nothing, and no failure where nobody knows', async () => {
    const { yap } = useIslem()
    const onayla = (istek: () => Promise<number>) =>
      yap({
        istek,
        oldu: (n) => `${n} onaylandı`,
        eksik: (n) => !n,
        olmadi: 'Onaylanamadı',
        belirsiz: 'Belli değil',
      })
    for (const adet of [2, 0]) await onayla(async () => adet)
    await onayla(() => Promise.reject(red(504, '')))
    await onayla(() => Promise.reject(red(500, '')))
    expect(toastlar()).toEqual([
      'success: 2 onaylandı',
      'warning: 0 onaylandı',
      'warning: Belli değil',
      'error: Onaylanamadı',
    ])
  })
  it('asks first, and does nothing without a yes', async () => {
    const { yap } = useIslem()
    const istek = vi.fn(async () => {})
    const bekleyen = yap({ soru: { message: 'Silinsin mi?' }, istek, olmadi: '' })
    useAlert().resolveConfirm(false)
    expect(await bekleyen).toBe(false)
    // What the question is about can't be read.
    expect(await yap({ soru: () => Promise.reject(kopuk()), istek, olmadi: 'Fiyat okunamadı' })).toBe(false)
    expect(toastlar()).toEqual(['error: Fiyat okunamadı'])
    expect(istek).not.toHaveBeenCalled()
  })
})

describe('a record that is added once', () => {
  interface Kayit {
    id: number
    tutar: number
  }
  /** A list on screen, and the server's, which the screen reads when `okunur`. */
  function kur() {
    const sunucu: Kayit[] = [{ id: 1, tutar: 500 }]
    const durum = { ekran: [...sunucu], okunur: true }
    const ekle = useTekKayit(
      () => durum.ekran,
      async () => {
        if (durum.okunur) durum.ekran = [...sunucu]
        return durum.okunur
      },
    )
    const sakla = (tutar: number) => sunucu.push({ id: sunucu.length + 1, tutar })
    const kes = () => Promise.reject(kopuk())
    return { sunucu, durum, ekle, sakla, kes }
  }

  it('counts as stored when it is there although its answer was lost', async () => {
    const { sunucu, ekle, sakla, kes } = kur()
    const yanit = await ekle(() => (sakla(500), kes()), { tutar: 500 })
    expect([yanit, sunucu.length]).toEqual([{ id: 2, tutar: 500 }, 2])
  })
  it('is looked for again before the next attempt, also when the server stored it late', async () => {
    const { sunucu, durum, ekle, sakla, kes } = kur()
    await expect(ekle(kes, { tutar: 500 })).rejects.toThrow()
    await expect(ekle(kes, { tutar: 500 })).rejects.toThrow()
    sakla(500)
    durum.okunur = false
    const gonder = vi.fn(async () => sakla(500))
    await expect(ekle(gonder, { tutar: 500 })).rejects.toThrow('kayıt gönderilmedi')
    durum.okunur = true
    await ekle(gonder, { tutar: 500 })
    expect([gonder.mock.calls.length, sunucu.length]).toEqual([0, 2])
    // The doubt is over: the same amount once more is another payment.
    await ekle(gonder, { tutar: 500 })
    expect(sunucu).toHaveLength(3)
  })
  it('tells when the server stored the first attempt only after the second', async () => {
    const { sunucu, ekle, sakla, kes } = kur()
    await expect(ekle(kes, { tutar: 500 })).rejects.toThrow()
    await ekle(async () => (sakla(500), sakla(500)), { tutar: 500 })
    await vi.waitFor(() => expect(toastlar()[0]).toContain('Önceki deneme de'))
    expect(sunucu).toHaveLength(3)
  })
  it('does not let a corrected second attempt hide that the first was stored', async () => {
    const { sunucu, ekle, sakla, kes } = kur()
    await expect(ekle(kes, { tutar: 500 })).rejects.toThrow()
    sakla(500)
    const gonder = vi.fn(async () => sakla(600))
    await expect(ekle(gonder, { tutar: 600 })).rejects.toThrow('Önceki deneme (500 ₺) kaydedilmiş')
    expect(sunucu).toHaveLength(2)
    await ekle(gonder, { tutar: 600 })
    expect(sunucu).toHaveLength(3)
  })
  it('is not taken for one that somebody else has added since the list was opened', async () => {
    const { sunucu, ekle, sakla, kes } = kur()
    sakla(500)
    await expect(ekle(kes, { tutar: 500 })).rejects.toThrow()
    await ekle(async () => sakla(500), { tutar: 500 })
    expect(sunucu).toHaveLength(3)
  })
  it('outlives the form that sent it: what was typed comes back, and one record is stored', async () => {
    const sunucu: Kayit[] = []
    /** The form is opened, and later left. */
    function ac() {
      const form = reactive({ tutar: 0 })
      let ekran: Kayit[] = []
      const kapsam = effectScope()
      const ekle = kapsam.run(() =>
        useTekKayit(
          () => ekran,
          async () => ((ekran = [...sunucu]), true),
          { anahtar: 'odeme/1', form },
        ),
      )!
      return { form, ekle, kapsam }
    }
    const sakla = async () => void sunucu.push({ id: sunucu.length + 1, tutar: 500 })

    const ilk = ac()
    ilk.form.tutar = 500
    await expect(ilk.ekle(() => Promise.reject(kopuk()), { tutar: 500 })).rejects.toThrow()
    ilk.kapsam.stop()
    const ikinci = ac()
    expect(ikinci.form.tutar).toBe(500)
    await flushPromises()
    expect(toastlar().at(-1)).toContain('yazdıklarınız duruyor')
    ikinci.form.tutar = 0
    ikinci.kapsam.stop()
    const bosaltilan = ac()
    await flushPromises()
    expect(toastlar().at(-1)).toMatch(/henüz belli değil\. Yeniden/)
    await sakla()
    await bosaltilan.ekle(sakla, { tutar: 500 })
    expect(sunucu).toHaveLength(1)
    bosaltilan.kapsam.stop()

    // Left while the request was still under way, and pressed again before its answer.
    const ucuncu = ac()
    expect(ucuncu.form.tutar).toBe(0)
    ucuncu.form.tutar = 500
    let bitir = () => {}
    const suren = ucuncu.ekle(() => new Promise<void>((coz) => (bitir = () => void sakla().then(coz))), { tutar: 500 })
    await flushPromises()
    ucuncu.kapsam.stop()
    const dorduncu = ac()
    const tekrar = dorduncu.ekle(sakla, { tutar: 500 })
    bitir()
    await Promise.all([suren, tekrar])
    expect([sunucu.length, dorduncu.form.tutar]).toEqual([2, 0])
  })
  it('is still known after the page was loaded anew, and a late one is told once by each form', async () => {
    await girisYap('sekreter')
    const sunucu: Kayit[] = []
    const ekran = shallowRef<Kayit[]>([])
    const yenile = async () => ((ekran.value = [...sunucu]), true)
    let kapsam = effectScope()
    /** The page begins with what the session has kept, and with an empty form. */
    async function sayfa() {
      kapsam.stop()
      sayfaBasi()
      kapsam = effectScope()
      const form = reactive({ tutar: 0 })
      const ekle = kapsam.run(() => useTekKayit(() => ekran.value, yenile, { anahtar: 'odeme/1', form }))!
      await flushPromises()
      return ekle
    }
    const sakla = async () => void sunucu.push({ id: sunucu.length + 1, tutar: 500 })
    const uyarilar = () => toastlar().filter((t) => t.includes('Önceki deneme de')).length

    // Left while the server was still storing it; it does so only after the second attempt.
    let ekle = await sayfa()
    void ekle(() => new Promise(() => {}), { tutar: 500 })
    await flushPromises()
    ekle = await sayfa()
    expect(toastlar().join()).toContain('henüz belli değil')
    await ekle(sakla, { tutar: 500 })
    await flushPromises()
    expect(uyarilar()).toBe(0)
    await sakla()
    for (const [oku, kez] of [
      [yenile, 1],
      [yenile, 0],
      [sayfa, 1],
      [yenile, 0],
    ] as const) {
      useAlert().toastlar.value = []
      await oku()
      await flushPromises()
      expect(uyarilar()).toBe(kez)
    }
    // One of them is deleted; another payment like it is none of the pair.
    sunucu.shift()
    useAlert().toastlar.value = []
    await ekle(async () => void sunucu.push({ id: 9, tutar: 500 }), { tutar: 500 })
    await yenile()
    await flushPromises()
    expect(uyarilar()).toBe(0)

    // Left while the question about it was open: nothing was sent.
    void ekle(sakla, { tutar: 600 }, () => new Promise(() => {}))
    await flushPromises()
    useAlert().toastlar.value = []
    ekle = await sayfa()
    expect(toastlar()).toEqual([])

    // Stored after the page was left: found, and not sent again.
    void ekle(() => new Promise(() => {}), { tutar: 700 })
    await flushPromises()
    sunucu.push({ id: 10, tutar: 700 })
    await sayfa()
    expect(toastlar()).toContain('success: Sonucu belli olmayan son gönderiminiz (700 ₺) kaydedilmiş.')
    useUser().logout()
    expect(sessionStorage).toHaveLength(0)
    kapsam.stop()
  })
  it('is found again in the form that the server gives it', async () => {
    const kayitlar: { id: number; aciklama: string | null }[] = []
    const ekle = useTekKayit(
      () => kayitlar,
      async () => true,
    )
    for (const [yazilan, saklanan] of [
      ['1. taksit ', '1. taksit'],
      [' ', null],
      ['2026-06-15', '2026-06-15T00:00:00'],
      ['2026-06-15 14:30', '2026-06-15T14:30:00'],
      ['2026-06-15T14:30:00', '2026-06-15 14:30'],
    ] as const) {
      const id = kayitlar.length + 1
      const kopan = () => (kayitlar.push({ id, aciklama: saklanan }), Promise.reject(kopuk()))
      expect(await ekle(kopan, { aciklama: yazilan })).toEqual({ id, aciklama: saklanan })
    }
    // Without the blank it is the same attempt once more, not a second record.
    await expect(ekle(() => Promise.reject(kopuk()), { aciklama: '2. taksit ' })).rejects.toThrow()
    await ekle(async () => kayitlar.push({ id: 9, aciklama: '2. taksit' }), { aciklama: '2. taksit' })
    await flushPromises()
    expect(toastlar()).toEqual([])
  })
  it('tells in the server’s words why the list can’t be read', async () => {
    const s = sunucuKur()
    s.araya('aday', { durum: 403, metin: 'Bu aday hasta size atanmamış' })
    const liste = useListe<Kayit>((id) => `/api/aday/${id}`, { sessiz: true })
    const ekle = useTekKayit(
      () => liste.veri.value,
      () => liste.yukle(1),
    )
    await expect(ekle(vi.fn(), { tutar: 1 })).rejects.toThrow('Bu aday hasta size atanmamış')
  })
  it('is sent again without a search after a plain refusal', async () => {
    const { sunucu, ekle, sakla } = kur()
    await expect(ekle(() => Promise.reject(red(400, 'Tutar yok')), { tutar: 500 })).rejects.toThrow()
    sakla(500)
    await ekle(async () => sakla(500), { tutar: 500 })
    expect(sunucu).toHaveLength(3)
  })
})

describe('a doubtful record that the list shows later', () => {
  interface Odeme {
    id: number
    tarih: string
    tutar: number
  }
  const TARIH = '2026-06-15'
  const bos = { tutar: 0, tarih: TARIH }
  /** A form beside its list. With `listesiz` the form looks for its records by itself. */
  function kur({ listesiz = false } = {}) {
    const sunucu: Odeme[] = [{ id: 1, tarih: TARIH, tutar: 500 }]
    const ekran = shallowRef<Odeme[]>([])
    const yenile = async () => ((ekran.value = [...sunucu]), true)
    const form = reactive({ ...bos })
    const kapsam = effectScope()
    const kalici = { anahtar: 'odeme/1', form }
    const tekKayit = kapsam.run(() =>
      listesiz
        ? useListesizTekKayit(async () => sunucu.filter((o) => o.tarih === form.tarih), {
            ...kalici,
            ekran: () => ekran.value,
          })
        : useTekKayit(() => ekran.value, yenile, kalici),
    )!
    const sakla = async (odeme: Omit<Odeme, 'id'>) => void sunucu.push({ id: sunucu.length + 1, ...odeme })
    /** Sends what stands in the form; the answer is lost, and the server may store it later. */
    const kaybet = async (yazilan: Partial<typeof bos> = {}) => {
      const odeme = { ...Object.assign(form, yazilan) }
      await expect(tekKayit(() => Promise.reject(red(504, '')), odeme)).rejects.toThrow('belli değil')
      return () => sakla(odeme)
    }
    const ekle = (yazilan: Partial<typeof bos>) => {
      const odeme = { ...Object.assign(form, yazilan) }
      return tekKayit(() => sakla(odeme), odeme)
    }
    /** The screen's list is read: by the user, a poll, or after another write. */
    const oku = async () => {
      await yenile()
      await flushPromises()
    }
    return { sunucu, form, kapsam, kaybet, ekle, oku }
  }
  it('closes the dialog that has sent it, not the one that is opened for the next', async () => {
    const ekran = shallowRef<Odeme[]>([])
    const yenile = async () => true
    const bulundu = vi.fn()
    const ac = () => {
      const kapsam = effectScope()
      const kalici = { anahtar: 'odeme/2', form: reactive({ tutar: 0 }), bulundu }
      return { kapsam, form: kalici.form, ekle: kapsam.run(() => useTekKayit(() => ekran.value, yenile, kalici))! }
    }
    for (const kapatilir of [false, true]) {
      const { kapsam, form, ekle } = ac()
      form.tutar = 700
      await expect(ekle(() => Promise.reject(kopuk()), { tutar: 700 })).rejects.toThrow()
      if (kapatilir) kapsam.stop()
      ekran.value = [...ekran.value, { id: ekran.value.length + 1, tarih: TARIH, tutar: 700 }]
      await flushPromises()
      const sonraki = ac()
      await flushPromises()
      expect([bulundu.mock.calls.length, sonraki.form.tutar]).toEqual([1, 0])
      for (const k of [kapsam, sonraki.kapsam]) k.stop()
    }
  })
  it('leaves a form that was opened yesterday with today’s date', async () => {
    const { form, kapsam, kaybet, oku } = kur()
    vi.setSystemTime('2026-06-16T09:00:00')
    await (
      await kaybet({ tutar: 500, tarih: '2026-06-16' })
    )()
    await oku()
    expect(form).toEqual({ tutar: 0, tarih: '2026-06-16' })
    kapsam.stop()
  })
  const BULUNDU = 'success: Sonucu belli olmayan son gönderiminiz (500 ₺ · 15.06.2026) kaydedilmiş.'

  it.each([false, true])('is told once, and the next like it is a second one (own list: %s)', async (listesiz) => {
    const { sunucu, form, kapsam, kaybet, ekle, oku } = kur({ listesiz })
    const gelsin = await kaybet({ tutar: 500 })
    await oku()
    expect([toastlar(), form.tutar]).toEqual([[], 500])
    await gelsin()
    await oku()
    expect([toastlar(), form]).toEqual([[BULUNDU], bos])
    useAlert().toastlar.value = []
    await ekle({ tutar: 500 })
    await oku()
    expect([toastlar(), sunucu.length]).toEqual([[], 3])
    kapsam.stop()
  })
  it('is not sent again by a press that comes before any reading, which says so', async () => {
    const { sunucu, kapsam, kaybet, ekle } = kur()
    await (
      await kaybet({ tutar: 500 })
    )()
    await ekle({})
    expect(toastlar()).toEqual(['warning: Önceki deneme (500 ₺ · 15.06.2026) kaydedilmiş, bir daha gönderilmedi.'])
    await ekle({})
    expect(sunucu).toHaveLength(3)
    kapsam.stop()
  })
  it('leaves alone what has been typed since, and tells of the other attempts by name', async () => {
    const { sunucu, form, kapsam, kaybet, ekle, oku } = kur()
    const ilki = await kaybet({ tutar: 500 })
    const ikincisi = await kaybet({ tutar: 600 })
    await ilki()
    await oku()
    expect([toastlar(), form.tutar]).toEqual([[BULUNDU], 600])
    await ekle({})
    await ikincisi()
    useAlert().toastlar.value = []
    await oku()
    expect(toastlar()).toEqual(['warning: Önceki deneme de kaydedilmiş (600 ₺ · 15.06.2026): fazlaysa silinmeli.'])
    expect(sunucu).toHaveLength(4)
    kapsam.stop()
  })
  it('takes the corrected attempt for the record when both were stored, and the first for the one too many', async () => {
    const { sunucu, form, kapsam, kaybet, ekle, oku } = kur()
    for (const okunur of [true, false]) {
      const gelenler = [await kaybet({ tutar: 500 }), await kaybet({ tutar: 600 })]
      for (const gelsin of gelenler) await gelsin()
      await (okunur ? oku() : ekle({}))
      await flushPromises()
      expect(toastlar().at(-1)).toBe('warning: Önceki deneme de kaydedilmiş (500 ₺ · 15.06.2026): fazlaysa silinmeli.')
      useAlert().toastlar.value = []
      expect(form.tutar).toBe(okunur ? 0 : 600)
    }
    expect(sunucu).toHaveLength(5)
    kapsam.stop()
  })
  it('is not taken for another day’s that was there before the second attempt', async () => {
    const { sunucu, kapsam, kaybet } = kur({ listesiz: true })
    sunucu.push({ id: 2, tarih: '2026-06-14', tutar: 500 })
    await kaybet({ tutar: 500 })
    await kaybet({ tarih: '2026-06-14' })
    kapsam.stop()
  })
  it.each([
    [{ odemeTurId: 2, miktar: 1500.4, odemeTarihi: '2026-06-15', durum: 'A' }, '1.500 ₺ · 15.06.2026'],
    [{ baslamaTarih: '2026-06-16 09:00', bitisTarih: '2026-06-16 09:30', aciklama: '' }, '16.06.2026 09:00'],
    [{ ad: 'Ayşe', soyad: 'Demir', telefon: '05321234567' }, 'Ayşe Demir'],
    [{ noteType: 3, icerik: 'a'.repeat(50) }, `${'a'.repeat(40)}…`],
    [{ katman: 'K1', uyeAdet: 2 }, ''],
  ])('is named by what a person knows it by: %j', (alanlar, ad) => expect(kayitAdi(alanlar)).toBe(ad))
})

it('a change whose answer was lost is looked for before it is sent again', async () => {
  const degistir = useTekDegisiklik()
  let yapildi = false
  const gonder = vi.fn(() => Promise.reject(kopuk()))
  await expect(degistir(gonder, async () => yapildi)).rejects.toThrow()
  yapildi = true
  await degistir(gonder, async () => yapildi)
  expect(gonder).toHaveBeenCalledOnce()
})

it('a change of many rows counts those that the list shows as done, whatever the server has counted', async () => {
  const liste = [1, 2, 3].map((id) => ({ id, durum: 'G' }))
  const { topluDegistir } = useKayitIslemleri(async () => true)
  await topluDegistir({
    gorulenler: [...liste],
    simdikiler: () => liste,
    ad: ({ id }) => `#${id}`,
    gonder: async () => {
      for (const satir of liste.slice(0, 2)) satir.durum = 'O'
      return { data: { onaylanan: 0, atlanan: 3 } }
    },
    yapildi: (satir) => satir?.durum === 'O',
    etkilenen: ({ onaylanan }) => onaylanan,
    oldu: (adet, yanit) => `${adet} ölçü onaylandı.${yanit?.atlanan ? ` ${yanit.atlanan} ölçü atlandı.` : ''}`,
    olmadi: '',
    sonra: () => {},
  })
  expect(toastlar()).toEqual(['warning: 2 ölçü onaylandı.\nYapılamayan 1 kayıt: #3.'])
})

it('a second attempt that is refused because the first was stored meanwhile has worked', async () => {
  const kayitlar: { id: number; disNo: string }[] = []
  const yenile = async () => true
  const reddet = async () => {
    kayitlar.push({ id: 1, disNo: '46' })
    throw red(409, 'Bu dişte zaten var')
  }
  const ekle = useTekKayit(() => kayitlar, yenile)
  await expect(ekle(() => Promise.reject(kopuk()), { disNo: '46' })).rejects.toThrow()
  expect(await ekle(reddet, { disNo: '46' })).toEqual(kayitlar[0])

  kayitlar.length = 0
  const degistir = useTekDegisiklik()
  const yapildi = async () => kayitlar.length > 0
  await expect(degistir(() => Promise.reject(kopuk()), yapildi)).rejects.toThrow()
  await degistir(reddet, yapildi)
  await expect(degistir(reddet, yapildi)).rejects.toThrow()
})

it('a page in place of data is a failure, also with status 200', async () => {
  const s = sunucuKur()
  s.araya('hasta/1004', { durum: 200, metin: '<!doctype html><title>Giriş</title>' })
  const hata = await api.get('/api/v2/klinik/hasta/1004').catch((e: unknown) => e)
  expect(hataMetni(hata, 'Hasta yüklenemedi.')).toBe('Hasta yüklenemedi.')
})

it('knows the server’s time by its replies, whatever this computer’s clock says', async () => {
  const cevapla = (date: string) =>
    api.get('/', { adapter: async (config) => ({ config, data: '', status: 200, statusText: '', headers: { date } }) })
  const an = new Date('2026-06-15T10:03:00')
  await cevapla(an.toUTCString())
  expect(sunucuAni()).toEqual(an)
  await cevapla('')
  expect(sunucuAni()).toEqual(an)
})

it('reads lists, bare or inside a record, without entries that are no records', () => {
  const bildir = vi.spyOn(console, 'error').mockImplementation(() => {})
  expect([listeOku([{ id: 1 }, null, 'x']), listeOku({ liste: [{ id: 2 }] }, 'satirlar', 'liste')]).toEqual([
    [{ id: 1 }],
    [{ id: 2 }],
  ])
  expect([listeOku('x'), listeOku(null, 'liste')]).toEqual([[], []])
  expect(bildir).toHaveBeenCalledOnce()
  bildir.mockRestore()
})

it('a changed row is not undone by an answer that was asked for before the change', async () => {
  const sunucu = ['eski']
  const bekleyen: (() => void)[] = []
  const yukleyici = useYukleyici(
    (_: string) => {
      const okunan = [...sunucu]
      return new Promise<string[]>((coz) => bekleyen.push(() => coz(okunan)))
    },
    () => [],
  )
  const yukleme = yukleyici.yukle('a')
  sunucu[0] = 'yeni'
  yukleyici.degistir(() => ['yeni'])
  for (const coz of bekleyen) coz()
  expect([await yukleme, yukleyici.veri.value, yukleyici.taze.value]).toEqual([true, ['yeni'], true])
})
