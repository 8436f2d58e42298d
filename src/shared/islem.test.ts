import { flushPromises } from '@vue/test-utils'
import { AxiosError, type AxiosResponse } from 'axios'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { effectScope, reactive, shallowRef } from 'vue'
import { girisYap, sunucuKur } from '../../test/ekran'
import { api, hataMetni, listeOku } from './api'
import { useIslem } from './islem'
import { useUser } from './oturum/user'
import { useAlert } from './pencere/useAlert'
import { sayfaBasi, useTekDegisiklik, useTekKayit } from './tekKayit'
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
        etkilenen: (n) => n,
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
    await vi.waitFor(() => expect(toastlar()[0]).toContain('iki kez'))
    expect(sunucu).toHaveLength(3)
  })
  it('does not let a corrected second attempt hide that the first was stored', async () => {
    const { sunucu, ekle, sakla, kes } = kur()
    await expect(ekle(kes, { tutar: 500 })).rejects.toThrow()
    sakla(500)
    const gonder = vi.fn(async () => sakla(600))
    await expect(ekle(gonder, { tutar: 600 })).rejects.toThrow('Önceki deneme kaydedilmiş')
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
    await sakla()
    await ikinci.ekle(sakla, { tutar: 500 })
    expect(sunucu).toHaveLength(1)
    ikinci.kapsam.stop()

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
  it('is still known after the page was loaded anew, and a late one is told with every reading of the list', async () => {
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
    const uyarilar = () => toastlar().filter((t) => t.includes('iki kez')).length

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
    for (const oku of [yenile, sayfa, yenile]) {
      useAlert().toastlar.value = []
      await oku()
      await flushPromises()
      expect(uyarilar()).toBe(1)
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
    expect(toastlar()).toContain('success: Sonucu belli olmayan son gönderiminiz kaydedilmiş.')
    useUser().logout()
    expect(sessionStorage).toHaveLength(0)
    kapsam.stop()
  })
  it('is found again by a text that the server has trimmed', async () => {
    const kayitlar: { id: number; aciklama: string | null }[] = []
    const ekle = useTekKayit(
      () => kayitlar,
      async () => true,
    )
    for (const [yazilan, saklanan] of [
      ['1. taksit ', '1. taksit'],
      [' ', null],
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

it('a change whose answer was lost is looked for before it is sent again', async () => {
  const degistir = useTekDegisiklik()
  let yapildi = false
  const gonder = vi.fn(() => Promise.reject(kopuk()))
  await expect(degistir(gonder, async () => yapildi)).rejects.toThrow()
  yapildi = true
  await degistir(gonder, async () => yapildi)
  expect(gonder).toHaveBeenCalledOnce()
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
