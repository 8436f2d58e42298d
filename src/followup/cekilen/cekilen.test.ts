/*
 * Follows a pulled-back plan through the page, from a failed first load to a stored category and a
 * change of branch, and compares the screen with the test server's store.
 */
import { expect, it } from 'vitest'
import { girisYap, sayfaAc, sayfaMetni, sec, sunucuKur, tikla } from '../../../test/ekran'

it('gives a pulled-back plan its category after a question, and shows another branch without moving the frame', async () => {
  const { depo, araya } = sunucuKur()
  await girisYap('htb_manager', 1)
  // After a failed load the count has to read as unknown, a dash, not as 0.
  araya('kesinlesmemise-cekilenler', { durum: 500 })
  await sayfaAc('/htb/kesinlesmemise-cekilenler')
  expect(sayfaMetni()).toContain('Kategorisiz —')
  await tikla('Son 3 Ay')
  const subedekiler = new Set(depo.hastalar.filter((h) => h.subeId === 1).map((h) => h.id))
  const bos = depo.planlar.filter(
    (p) => subedekiler.has(p.hastaId) && (p.geriCekme?.tarih ?? '') > '2026-04' && !p.klinikTakipDurumu,
  )
  expect(bos.length).toBeGreaterThan(0)
  const hasta = depo.hastalar.find((h) => h.id === bos[0].hastaId)!
  // Read beforehand, because the server changes this same object.
  const not = bos[0].klinikTakipNot
  await sec(`${hasta.ad} ${hasta.soyad} için K kategorisi`, 'İndirim Talebi')
  expect(sayfaMetni()).toContain('"İndirim Talebi" kategorisi atanacak. Devam?')
  expect(bos[0].klinikTakipDurumu).toBeFalsy()
  await tikla('Tamam')
  expect(bos[0]).toMatchObject({ klinikTakipDurumu: 2, klinikTakipNot: not })
  // `bos` was filtered before the change, so its length is still the old count.
  expect(sayfaMetni()).toContain(`Kategorisiz ${bos.length - 1}`)

  await tikla('ŞŞL', '[aria-label=Şube] button')
  expect(sayfaMetni()).not.toContain(`${hasta.ad} ${hasta.soyad}`)
  // The frame stays in branch 1.
  expect(localStorage.getItem('velmer_htb_sube_id')).toBe('1')
})
