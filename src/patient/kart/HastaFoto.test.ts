/*
 * Checks the photo tab and the dialog for correction requests against a test server. The photo
 * tests choose a file as the browser would, press the button and then look into the store, and
 * also call the server directly, because its limits and access rules must hold without the page.
 * The dialog's test follows one request through a refusal and a second attempt.
 */
import { expect, it, vi } from 'vitest'
import { ac, alan, bul, dinlen, girisYap, sayfaMetni, sunucuKur, tikla, yaz } from '../../../test/ekran'
import { uygulamaKur } from '../../../server/app'
import { api } from '../../shared/api'
import DuzeltmeTalepModal from './DuzeltmeTalepModal.vue'
import HastaFoto from './HastaFoto.vue'

/**
 * Enough for the server to store a file as 'image/png'. The files made from it state no type of
 * their own.
 */
const PNG = [0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a, 0, 0, 0, 13, 0x49, 0x48, 0x44, 0x52]
const MB = 1024 * 1024

async function sec(dosya: File) {
  // Script can't put a plain array into a file input, so the property is defined over the
  // element's own. `configurable` allows another choice on the same input.
  const secici = document.querySelector<HTMLInputElement>('input[type=file]')!
  Object.defineProperty(secici, 'files', { value: [dosya], configurable: true })
  secici.dispatchEvent(new Event('change'))
  await dinlen()
}

it('uploads a real image and deletes it after a question', async () => {
  const { depo } = sunucuKur()
  await girisYap('sekreter')
  await ac(HastaFoto, { hastaId: 1002 })
  expect(sayfaMetni()).toContain('Henüz foto yok.')
  await sec(new File([new Uint8Array(PNG)], 'ağız & diş.png'))
  await tikla('Foto Ekle')
  expect(sayfaMetni()).toContain('Foto eklendi.')
  const foto = depo.fotolar.at(-1)!
  expect(foto).toMatchObject({ hastaId: 1002, ad: 'ağız & diş.png', tur: 'image/png' })
  expect([...foto.icerik()]).toEqual(PNG)
  const resim = document.querySelector('img')!
  // Reading the parameter decodes it, so this holds only if the image's address carries the path
  // unharmed.
  expect(new URL(resim.src).searchParams.get('p')).toBe(foto.path)

  await tikla('Sil')
  await tikla('Tamam')
  expect(depo.fotolar).not.toContain(foto)
  expect(sayfaMetni()).toContain('Henüz foto yok.')
})

it('stores nothing that only calls itself an image, and keeps the choice', async () => {
  const { depo } = sunucuKur()
  await girisYap('sekreter')
  await ac(HastaFoto, { hastaId: 1002 })
  const once = depo.fotolar.length
  // Name and type both claim an image and only the content doesn't, so the refusal must come from
  // looking at the bytes.
  await sec(new File(['<script>alert(1)</script>'], 'foto.png', { type: 'image/png' }))
  await tikla('Foto Ekle')
  expect(sayfaMetni()).toContain('Yalnızca JPEG, PNG, GIF veya WebP resimleri yüklenebilir.')
  expect(depo.fotolar).toHaveLength(once)
  expect(sayfaMetni()).toContain('foto.png')
})

// The limit itself is still allowed: 15 * 1024 * 1024 = 15728640 bytes pass, and one more is
// refused.
it.each([
  [15 * MB, true],
  [15 * MB + 1, false],
])('a file of %i bytes: taken %s', async (boy, alinir) => {
  const { depo } = sunucuKur()
  await girisYap('sekreter')
  await ac(HastaFoto, { hastaId: 1002 })
  const veri = new Uint8Array(boy)
  // A valid beginning followed by zeros, so nothing but the size can be the reason for a refusal.
  veri.set(PNG)
  await sec(new File([veri], 'buyuk.png'))
  expect(bul('Foto Ekle').matches(':disabled')).toBe(!alinir)
  expect(sayfaMetni().includes("Foto boyutu 15 MB'ı geçemez.")).toBe(!alinir)

  // The server counts for itself.
  const govde = new FormData()
  govde.append('file', new File([veri], 'buyuk.png'))
  // With `validateStatus: null` axios doesn't throw on an error status, and the refusal's text can
  // be read below.
  const { data } = await api.post('/api/v2/klinik/hasta/1002/foto/ekle', govde, { validateStatus: null })
  // The page has only chosen the file and its button was never pressed, so a photo of this patient
  // can come only from the direct request.
  expect(depo.fotolar.some((f) => f.hastaId === 1002)).toBe(alinir)
  if (!alinir) expect(data).toBe("Foto boyutu 15 MB'ı geçemez.")
})

it('only shows to the follow-up unit, and serves files to signed-in users of the branch', async () => {
  const { depo } = sunucuKur()
  await girisYap('htb_user')
  await ac(HastaFoto, { hastaId: 1003 })
  expect(document.querySelectorAll('img')).toHaveLength(3)
  expect(document.querySelector('button, input')).toBeNull()

  // A second app on the same store, called without the page. Its key is its own, so users have to
  // sign in here again.
  const app = uygulamaKur(depo, { jwtAnahtari: 'gizli' })
  const girisli = async (username: string) => {
    const yanit = await app.request('/api/auth/signin', {
      method: 'POST',
      body: JSON.stringify({ username, password: 'demo' }),
    })
    // Keeps the cookie's name and value and drops the attributes after the first semicolon, which
    // a browser doesn't send back.
    return { Cookie: yanit.headers.get('Set-Cookie')!.split(';')[0] }
  }
  const dosya = (path: string, headers = {}) =>
    app.request(`/api/v2/klinik/hasta/foto/dosya?p=${encodeURIComponent(path)}`, { headers })
  // In the test data the thousands of a patient's id give the branch: 1003 belongs to 1, 2001 to
  // 2.
  const [kendi, baska] = [1, 2].map((sube) => depo.fotolar.find((f) => Math.floor(f.hastaId / 1000) === sube)!)
  const sekreter = await girisli('sekreter')
  const yanit = await dosya(kendi.path, sekreter)
  expect([yanit.status, yanit.headers.get('Content-Type')]).toEqual([200, 'image/png'])
  expect((await dosya(kendi.path)).status).toBe(401)
  expect((await dosya(baska.path, sekreter)).status).toBe(403)
  expect((await dosya('../../package.json', sekreter)).status).toBe(404)
})

it('sends a correction request; a refusal keeps the dialog and its text', async () => {
  const { depo, araya } = sunucuKur()
  await girisYap('sekreter')
  const alert = vi.fn()
  vi.stubGlobal('alert', alert)
  // Both events go into one list, so their order is checked as well: 'sent' comes before the
  // dialog asks to be closed.
  const olaylar: unknown[] = []
  await ac(DuzeltmeTalepModal, {
    modelValue: true,
    hastaId: 1002,
    onSent: () => olaylar.push('sent'),
    'onUpdate:modelValue': (acik: boolean) => olaylar.push(acik),
  })
  await yaz('Düzeltme Talebi', '   ')
  expect(bul('Gönder').matches(':disabled')).toBe(true)
  await yaz('Düzeltme Talebi', '  Soyadı yanlış ')
  araya('duzeltme-talep', { durum: 500 })
  await tikla('Gönder')
  expect(alert).toHaveBeenCalledWith('Hata oluştu.')
  expect(olaylar).toEqual([])
  // The field keeps the spaces as typed; only the stored request is trimmed.
  expect(alan('Düzeltme Talebi').value).toBe('  Soyadı yanlış ')

  await tikla('Gönder')
  expect(olaylar).toEqual(['sent', false])
  expect(depo.duzeltmeTalepleri.at(-1)).toMatchObject({
    hastaId: 1002,
    duzeltme: 'Soyadı yanlış',
    tipV2: 'HASTA',
    duzeltmeTarih: null,
  })
})
