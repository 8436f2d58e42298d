/*
 * Drives the fee page of a clinic manager against a test server, from the edit button to the
 * stored price. One test saves real changes and then switches branch. The other feeds the page a
 * made-up list and checks that saving without a change sends nothing. In both, the server has to
 * be set up before the sign-in, and the sign-in before the page opens.
 */
import { expect, it } from 'vitest'
import {
  alan,
  bul,
  dinlen,
  girisYap,
  istemci,
  sayfaAc,
  sayfaMetni,
  subeyeGec,
  sunucuKur,
  tikla,
  yaz,
} from '../../../test/ekran'

const kart = (ad: string) => document.querySelector(`section[aria-label="${ad}"]`)!

it('changes a fee for the whole clinic, and refuses what the centre prices', async () => {
  const s = sunucuKur()
  await girisYap('mudur', 1)
  await sayfaAc('/klinik/ucret')
  await tikla('Kanal Tedavisi: ücreti düzenle')
  await tikla('Kompozit Dolgu: ücreti düzenle')
  const kaydet = async (ucret: string) => {
    await yaz('Kompozit Dolgu ücreti', ucret)
    alan('Kompozit Dolgu ücreti').dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }))
    await dinlen()
  }
  // Empty text is refused, while 0 is a valid fee that is stored and shown as ₺0, so the two must
  // not be treated alike.
  await kaydet('')
  expect(sayfaMetni()).toContain('Geçerli bir ücret giriniz.')
  s.araya('guncelle', { kopuk: 'yanit' })
  await kaydet('0')
  expect(sayfaMetni()).toContain('Ücret güncellendi.')
  expect(kart('Endodonti').textContent).toContain('₺0')
  expect(document.activeElement).toBe(bul('Kompozit Dolgu: ücreti düzenle'))
  const { data } = await istemci.get('/api/v2/klinik/tedavi-tur/sube/1')
  expect(data[1].turler[0]).toMatchObject({ ad: 'Kompozit Dolgu', subeUcret: 0 })

  await tikla('Kompozit Dolgu: ücreti düzenle')
  // The editor is left open on purpose: a draft typed for branch 1 must not survive into branch 2.
  await subeyeGec(2)
  expect(document.querySelector('main input')).toBeNull()
  expect(kart('Endodonti').textContent).toContain('₺3.500')
  expect(kart('İmplant').textContent).toContain('🔒')
  const liste = (await istemci.get('/api/v2/klinik/ucret/list?subeId=2')).data as { id: number; groupTip: number }[]
  const implant = liste.find((u) => u.groupTip === 1)!
  // Posting past the page shows that the server itself refuses the fee, not just the lock on the
  // card.
  await expect(istemci.post(`/api/v2/klinik/ucret/${implant.id}/guncelle`, { ucret: 1 })).rejects.toMatchObject({
    response: { status: 403 },
  })
})

it('leaves a fee that was never set, or that was not changed, as it is', async () => {
  const s = sunucuKur()
  await girisYap('mudur', 1)
  const satir = { groupTip: 0, canEdit: true }
  const liste = [
    { id: 1, tedaviTurAd: 'Dolgu', ucret: null, ...satir },
    { id: 2, tedaviTurAd: 'Kanal', ucret: 3500, ...satir },
  ]
  s.araya('ucret/list', { durum: 200, metin: JSON.stringify(liste) })
  await sayfaAc('/klinik/ucret')
  for (const ad of ['Dolgu', 'Kanal']) {
    await tikla(`${ad}: ücreti düzenle`)
    await tikla('Kaydet (Enter)')
  }
  expect(document.querySelector('main input')).toBeNull()
  // Had the unset fee been sent, null could have turned into a price.
  expect(s.istekler.filter((i) => i.endsWith('/guncelle'))).toEqual([])
})
