import { expect, it, vi } from 'vitest'
import { bul, dinlen, girisYap, istemci, sayfaAc, sayfaMetni, sec, sunucuKur, tikla, yaz } from '../../../test/ekran'
import type { WpHealth } from '../../crm/cerceve/hatSagligi'
import { telefonGoster } from '../../shared/bicim'
import { gecenSure, hatDurumu } from './hat'

it('reads lengths of time as asked for', () => {
  expect([null, 59, 60, 3599, 3600, 90_061].map(gecenSure)).toEqual([
    ...['-', '59 sn', '1 dk 0 sn', '59 dk 59 sn', '1 sa 0 dk', '25 sa 1 dk'],
  ])
})
it.each<[Partial<WpHealth> | null, string]>([
  [null, '⚫ INIT YOK'],
  [{ state: 'CONNECTED', ackAgeSec: 3600 }, '🟢 ONLINE'],
  [{ state: 'CONNECTED', ackAgeSec: 3601 }, '🟡 PASİF'],
  [{ state: 'CONNECTED', online: true }, '🟡 PASİF'],
  [{ state: 'UNPAIRED' }, '🔵 QR BEKLİYOR'],
  [{ state: 'OPENING' }, '⚫ OPENING'],
  [{}, '⚫ BILINMIYOR'],
])('a line with %j is "%s"', (saglik, ad) => expect(hatDurumu(saglik && { status: 'ok', ...saglik }).ad).toBe(ad))

const satir = (telefon: string) =>
  [...document.querySelectorAll('tbody tr')].find((tr) => tr.textContent?.includes(telefonGoster(telefon)))!

it('shows how each line stands, and leads a line without a pairing back to work', async () => {
  const { depo, istekler } = sunucuKur()
  await girisYap('dijital_manager')
  await sayfaAc('/crm/hat')
  expect(sayfaMetni()).toMatch(/Toplam Hat ?5 ?Online ?1 ?Offline\/Pasif ?4/)
  const metinler = depo.wpHatlar.map((hat) => satir(hat.telefonNo).textContent)
  ;['🟢 ONLINE', '🟡 PASİF', '🔵 QR BEKLİYOR', '🔴 ÇAKIŞMA', '⚫ INIT YOK'].forEach((durum, i) =>
    expect(metinler[i]).toContain(durum),
  )

  const hat = depo.wpHatlar[2]
  const { data: onceki } = await istemci.get(`/api/wp/health/${hat.id}`)
  expect(onceki.qrReady).toBe(false)
  satir(hat.telefonNo).querySelector<HTMLElement>('[title="WP Başlat"]')!.click()
  await dinlen()
  expect(sayfaMetni()).toContain(`"${telefonGoster(hat.telefonNo)}" için WP bağlantısı başlatılsın mı?`)
  await tikla('Tamam')
  vi.setSystemTime(Date.now() + 4000)
  expect((await istemci.get(`/api/wp/health/${hat.id}`)).data).toMatchObject({ state: 'UNPAIRED', qrReady: true })

  await istemci.get(`/api/wp/qr/${hat.id}?okundu=1`, { responseType: 'arraybuffer' }).catch(() => {})
  await tikla('↻ Yenile')
  expect(satir(hat.telefonNo).textContent).toContain('🟢 ONLINE')
  expect(istekler).toContain(`GET /api/wp/start-client/${hat.id}`)

  await istemci.get(`/api/wp/manual-reset/${hat.id}`)
  expect((await istemci.get(`/api/wp/health/${hat.id}`)).data.state).toBe('DISCONNECTED')
  await istemci.get(`/api/wp/start-client/${hat.id}`)
  vi.setSystemTime(Date.now() + 4000)
  expect((await istemci.get(`/api/wp/health/${hat.id}`)).data.state).toBe('CONNECTED')
  await istemci.get(`/api/wp/hard-reset-client/${hat.id}`)
  expect((await istemci.get(`/api/wp/health/${hat.id}`)).data.state).toBe('UNPAIRED')
})

it('adds a line once, refuses a number that is taken, and writes only what was changed', async () => {
  const { depo, araya } = sunucuKur()
  await girisYap('dijital_manager')
  await sayfaAc('/crm/hat')
  await tikla('+ Hat Ekle')
  await yaz('Telefon No', '   ')
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('Telefon zorunlu')
  await sec('Sorumlu', 'Onur Kurt')
  await sec('Şube', depo.subeler[0].rumuz)
  await yaz('Telefon No', '0850 333 01 00')
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('Bu telefon numarası zaten kayıtlı')

  await yaz('Telefon No', '05321112233')
  araya('/hat/kaydet', { kopuk: 'yanit' })
  await tikla('Kaydet')
  expect(depo.wpHatlar).toHaveLength(6)
  expect(document.querySelector('[role=dialog]')).toBeNull()
  expect(satir('0532 111 22 33')).toBeTruthy()

  satir('0532 111 22 33').querySelector<HTMLElement>('[title="Düzenle"]')!.click()
  await dinlen()
  depo.wpHatlar[5].subeId = depo.subeler[1].id
  await sec('Tip', 'Sistem')
  await tikla('Kaydet')
  expect(depo.wpHatlar[5]).toMatchObject({ tip: 'SISTEM', subeId: depo.subeler[1].id, active: true })
})

it('pairs a line only for somebody who is signed in and may use it', async () => {
  const { depo } = sunucuKur()
  const [kendi, baska] = depo.wpHatlar
  const sor = (id: number) =>
    istemci.get(`/api/wp/qr/${id}?okundu=1`).then(
      () => 200,
      (e) => e.response?.status ?? 200,
    )
  expect(await sor(kendi.id)).toBe(401)
  const user = await girisYap('dijital_user')
  kendi.sorumluId = user.user!.id
  expect([await sor(kendi.id), await sor(baska.id)]).toEqual([200, 403])
  await girisYap('sekreter')
  expect(await sor(kendi.id)).toBe(403)
})

it('switches a greeting on only with a text, and marks one that has long not been sent', async () => {
  const { depo, araya } = sunucuKur()
  await girisYap('dijital_manager')
  await sayfaAc('/crm/hat-karsilama')
  expect(sayfaMetni()).toContain('3 hatta açık · 5 hat')
  expect(document.querySelectorAll('[title="3 gündür karşılama gitmedi"]')).toHaveLength(2)

  const yok = depo.wpHatlar[4]
  const duzenle = async () => {
    ;[...satir(yok.telefonNo).querySelectorAll('button')].find((b) => b.textContent?.includes('Düzenle'))!.click()
    await dinlen()
  }
  await duzenle()
  bul<HTMLInputElement>('', 'input[type=checkbox]').click()
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('Karşılama açıkken metin boş olamaz.')
  await yaz('Mesaj metni', 'Merhaba 👋')
  for (const gun of ['366', '-1', '']) {
    await yaz('Aynı kişiye tekrar gönderme aralığı', gun)
    await tikla('Kaydet')
    expect(sayfaMetni()).toContain('Bekleme günü 0-365 arasında olmalı.')
  }
  await yaz('Aynı kişiye tekrar gönderme aralığı', '0')
  araya('hat-karsilama/kaydet', { kopuk: 'yanit' })
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('Kaydedildi.')
  expect(depo.karsilamalar.at(-1)).toMatchObject({ hatId: yok.id, aktif: 1, beklemeGun: 0, metin: 'Merhaba 👋' })
  expect(sayfaMetni()).toContain('4 hatta açık · 5 hat')
})

it('greets who writes first, and stays out of a conversation', async () => {
  const { depo } = sunucuKur()
  await girisYap('dijital_manager')
  const [hat] = depo.wpHatlar
  const aday = depo.adaylar.find(
    (a) => a.sorumluId === hat.sorumluId && !depo.chatMesajlari.some((m) => m.adayId === a.id),
  )!
  const yazar = () => istemci.post('/api/crm/deneme/gelen-mesaj', { adayHastaId: aday.id, message: 'Merhaba' })
  await yazar()
  await yazar()
  expect(depo.chatMesajlari.filter((m) => m.adayId === aday.id).map((m) => m.mesajType)).toEqual([0, 1, 0])
})

it('finds out what became of a deletion whose answer got lost', async () => {
  const { depo, araya } = sunucuKur()
  await girisYap('dijital_manager')
  const [hat, oteki] = depo.wpHatlar
  const sil = async (telefon: string) => {
    satir(telefon).querySelector<HTMLElement>('[title="Sil"]')!.click()
    await dinlen()
    await tikla('Tamam')
  }
  const kopan = await sayfaAc('/crm/hat-karsilama')
  araya('/hat-karsilama/sil', { kopuk: 'yanit' })
  await sil(hat.telefonNo)
  expect(sayfaMetni()).toContain('Silindi.')
  expect(satir(hat.telefonNo).textContent).toContain('Kapalı')
  kopan.w.unmount()

  await sayfaAc('/crm/hat')
  expect(bul('WhatsApp hat durumları').textContent).toContain('+2')
  araya('/hat/sil', { kopuk: 'yanit' })
  await sil(oteki.telefonNo)
  // The frame forgets the line, too.
  expect(bul('WhatsApp hat durumları').textContent).toContain('+1')
  expect(satir(oteki.telefonNo)).toBeUndefined()
  expect(sayfaMetni()).not.toContain('Hata')
})
