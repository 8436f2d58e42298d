/*
 * Drives the whole collection page in a rendered document against a simulated server, and judges
 * it by the text, figures and buttons it shows. Each test gets a fresh server in `s`, signs in
 * through `sayfa`, clicks through the page and may plant a failing answer with `s.araya`. Figures
 * are found by their label with `cip` and turned into numbers with `cipTutari`, so that they can
 * be compared and added. Stored data is looked at directly where the screen alone could not prove
 * that a change was saved.
 */
import { beforeEach, describe, expect, it } from 'vitest'
import { bul, dinlen, girisYap, sayfaAc, sayfaMetni, sec, sunucuKur, tikla, type Sunucu } from '../../../test/ekran'
import { rakamlar } from '../../shared/metin'
import { useUser } from '../../shared/oturum/user'

let s: Sunucu
beforeEach(() => void (s = sunucuKur()))

/**
 * The address follows from the user's name: 'htb_manager' opens /htb/tahsilat-takip, 'mudur' opens
 * /klinik/tahsilat-takip.
 */
async function sayfa(kullanici: string, subeId = 1) {
  await girisYap(kullanici, subeId)
  return sayfaAc(`/${kullanici.startsWith('htb') ? 'htb' : 'klinik'}/tahsilat-takip`)
}
const cip = (ad: string) => [...document.querySelectorAll('[role=listitem]')].find((c) => c.textContent?.includes(ad))
/** The amount that a summary figure shows. */
const cipTutari = (ad: string) => Number(rakamlar(cip(ad)?.querySelector('b')?.textContent ?? ''))

describe('shows in each figure the sum of the patients behind it, also of one doctor', () => {
  // Opens the dialog behind each figure and compares its footer total with the figure. The name
  // goes into both sides of the comparison so that a failure tells which figure is off, and the
  // check above zero keeps two empty amounts from passing as equal. The first figure's amount is
  // returned, for comparing it before and after a doctor is chosen.
  async function tutuyor(...adlar: string[]) {
    for (const ad of adlar) {
      cip(ad)!.querySelector('button')!.click()
      await dinlen()
      const toplam = document.querySelector('[role=dialog] tfoot .font-bold')!.textContent!
      expect([ad, cipTutari(ad)]).toEqual([ad, Number(rakamlar(toplam))])
      expect(cipTutari(ad)).toBeGreaterThan(0)
      await tikla('Kapat', '[role=dialog] button')
    }
    return cipTutari(adlar[0])
  }

  it('above the list', async () => {
    await sayfa('mudur')
    const hepsi = await tutuyor('RÖM Tahsilat', 'Ay Başı Borç', 'Anlık Aktif Borç', 'RÖM Hedef')
    await tikla('İpek Işık')
    expect(await tutuyor('RÖM Tahsilat')).toBeLessThan(hepsi)
  })

  it('above the calendar', async () => {
    await sayfa('mudur')
    await tikla('Takvim')
    const hepsi = cipTutari('RÖM Tahsilat')
    await tikla('Çağrı Öztürk')
    expect(await tutuyor('RÖM Tahsilat')).toBeLessThan(hepsi)
  })

  it('above the new patients, whose plans open from there', async () => {
    await sayfa('mudur')
    await tikla('Yeni Hasta Takip', '[role=tab]')
    const hepsi = await tutuyor('Bu Ay Tahsilat', 'Toplam Aktif Borç')
    await tikla('Şule Yıldırım')
    expect(await tutuyor('Bu Ay Tahsilat')).toBeLessThan(hepsi)

    cip('Bu Ay Tahsilat')!.querySelector('button')!.click()
    await dinlen()
    // The patient is taken from the dialog itself, so the test holds for whoever happens to be
    // listed first.
    const hasta = document.querySelector('[role=dialog] td button')!.textContent!
    await tikla(hasta, '[role=dialog] td button')
    expect(sayfaMetni()).toContain(`💰 Tahsilat — ${hasta}`)
  })
})

it('opens the branch to its secretaries, who could not edit before', async () => {
  // Opens the page anew and returns whether the first row's button can be used. The page is
  // unmounted before the next one opens because the queries search the whole document; the
  // button's state can still be read from the detached element.
  async function sekreterDuzenler() {
    const { w } = await sayfa('sekreter')
    document.querySelector<HTMLButtonElement>('button[title="Tahsilat detayı"]')!.click()
    await dinlen()
    const dugme = document.querySelector<HTMLButtonElement>('[role=dialog] li button')!
    w.unmount()
    return !dugme.disabled
  }
  expect(await sekreterDuzenler()).toBe(false)
  const { w } = await sayfa('mudur')
  await tikla('Şube düzenlemeye aç')
  await tikla('Tamam')
  expect(sayfaMetni()).toContain('🔓 Açık')
  w.unmount()
  expect(await sekreterDuzenler()).toBe(true)
})

it('lets the frame count late instalments anew after a change in the list', async () => {
  // The number comes from the text of the page, as the digits in front of "gecikmiş".
  const gecikmis = () => Number(sayfaMetni().match(/(\d+) gecikmiş/)?.[1])
  await sayfa('mudur')
  const once = gecikmis()
  await tikla('14.06 5K Ara')
  await tikla('Sil')
  await tikla('Tamam')
  expect(gecikmis()).toBe(once - 1)
})

it('fixes and resets the target of the month on screen, and of no month that has not arrived', async () => {
  // Reads the stored June record of branch 2, so approval and reset are proved on the server's
  // side too.
  const hedef = () => s.depo.aylikListeler.find((l) => l.subeId === 2 && l.ay === 6)?.hedefTarih
  await sayfa('mudur', 2)
  await tikla('RÖM hedefini onayla')
  await tikla('Tamam')
  expect(hedef()).toBeTruthy()
  expect(sayfaMetni()).toContain('RÖM Hedefi onaylandı (')
  const tutar = cipTutari('RÖM Hedef')
  expect(tutar).toBeGreaterThan(0)

  // Both sources of the target fail for May. June's figure must then vanish instead of standing
  // under May, and the single target button must be disabled.
  s.araya('borclu-liste', { durum: 500 })
  s.araya('tahsilat/ozet', { durum: 500 })
  await sec('Ay', 'Mayıs')
  expect(cip('RÖM Hedef')).toBeUndefined()
  expect([...document.querySelectorAll<HTMLButtonElement>('[title^="RÖM hedefini"]')].map((d) => d.disabled)).toEqual([
    true,
  ])
  await sec('Ay', 'Haziran')
  await tikla('RÖM hedefini sıfırla')
  await tikla('Tamam')
  // Null means that the record is still there without a date; undefined would mean that no June
  // list was found.
  expect(hedef()).toBeNull()
  expect(sayfaMetni()).toContain('🎯 Onay bekliyor')
})

it('lets the follow-up unit read several branches as one, and write on a single one', async () => {
  await sayfa('htb_manager')
  expect(bul('Şube düzenlemeye aç')).toBeTruthy()
  const kdk = cipTutari('Anlık Aktif Borç')
  await tikla('ŞŞL')
  const ssl = cipTutari('Anlık Aktif Borç')
  expect(useUser().aktifSube?.id).toBe(2)
  await tikla('🔀')
  await tikla('KDK')
  // Loads of merged branches wait for the choice to be complete.
  await new Promise((coz) => setTimeout(coz, 450))
  // The timer above outlasts the 400 ms of `BEKLEME`; only after it are the merged requests sent
  // whose answers are awaited here.
  await dinlen()
  // The merged debt must be exactly the two amounts read one by one before, with neither branch
  // left out or counted twice.
  expect(cipTutari('Anlık Aktif Borç')).toBe(kdk + ssl)
  expect(sayfaMetni()).toContain('2 şube birleşik')
  expect(sayfaMetni()).not.toContain('🔒 Kapalı')

  // Only branch 1 fails when the patients behind the figure are asked for, so the dialog has to
  // name KDK as missing.
  s.araya('chip-hastalar?subeId=1', { durum: 500 })
  cip('Anlık Aktif Borç')!.querySelector('button')!.click()
  await dinlen()
  expect(sayfaMetni()).toContain('Verisi alınamayan şube(ler): KDK')
})
