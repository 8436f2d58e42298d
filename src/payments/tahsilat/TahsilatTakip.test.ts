import { beforeEach, expect, it } from 'vitest'
import {
  bul,
  dinlen,
  girisYap,
  istemci,
  sayfaAc,
  sayfaMetni,
  sec,
  sunucuKur,
  tikla,
  type Sunucu,
} from '../../../test/ekran'
import { topla } from '../../shared/liste'
import { rakamlar } from '../../shared/metin'
import { useUser } from '../../shared/user'
import type { ChipHasta, TahsilatChip } from './types'

let s: Sunucu
beforeEach(() => void (s = sunucuKur()))

async function sayfa(kullanici: string, subeId = 1) {
  await girisYap(kullanici, subeId)
  return sayfaAc(`/${kullanici.startsWith('htb') ? 'htb' : 'klinik'}/tahsilat-takip`)
}
const cip = (ad: string) => [...document.querySelectorAll('[role=listitem]')].find((c) => c.textContent?.includes(ad))
/** The amount that a summary figure shows. */
const cipTutari = (ad: string) => Number(rakamlar(cip(ad)?.querySelector('b')?.textContent ?? ''))

it('shows in each figure the sum of the patients behind it', async () => {
  await sayfa('mudur')
  const arkasindakiler = async (tip: string): Promise<ChipHasta[]> =>
    (await istemci.get('/api/v2/klinik/tahsilat/chip-hastalar', { params: { subeId: 1, ay: 6, yil: 2026, tip } })).data
  async function tutuyor(ad: string, tip: TahsilatChip) {
    const toplam = topla(await arkasindakiler(tip), (h) => h.miktar)
    expect(toplam).toBeGreaterThan(0)
    expect([ad, cipTutari(ad)]).toEqual([ad, Math.round(toplam)])
  }
  await tutuyor('Ay Başı Borç', 'AYBASI')
  await tutuyor('Anlık Aktif Borç', 'AKTIF')
  await tutuyor('RÖM Hedef', 'ROMHEDEF')
  await tutuyor('RÖM Tahsilat', 'ROMTAHSILAT')
  await tikla('Yeni Hasta Takip', '[role=tab]')
  await tutuyor('Toplam Aktif Borç', 'YENIBORC')
  await tutuyor('Bu Ay Tahsilat', 'YENITAHSILAT')

  cip('Bu Ay Tahsilat')!.querySelector('button')!.click()
  await dinlen()
  const [ilk] = await arkasindakiler('YENITAHSILAT')
  await tikla(ilk.hastaAd, '[role=dialog] td button')
  expect(sayfaMetni()).toContain(`💰 Tahsilat — ${ilk.hastaAd}`)
})

it('opens the branch to its secretaries, who could not edit before', async () => {
  async function sekreterDuzenler() {
    const { w } = await sayfa('sekreter')
    await tikla('Tahsilat detayı')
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

it('fixes and resets the target of the month on screen, and of no month that has not arrived', async () => {
  const hedef = () => s.depo.aylikListeler.find((l) => l.subeId === 2 && l.ay === 6)?.hedefTarih
  await sayfa('mudur', 2)
  await tikla('RÖM hedefini onayla')
  await tikla('Tamam')
  expect(hedef()).toBeTruthy()
  expect(sayfaMetni()).toContain('RÖM Hedefi onaylandı (')
  const tutar = cipTutari('RÖM Hedef')
  expect(tutar).toBeGreaterThan(0)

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
  await dinlen()
  expect(cipTutari('Anlık Aktif Borç')).toBe(kdk + ssl)
  expect(sayfaMetni()).toContain('2 şube birleşik')
  expect(sayfaMetni()).not.toContain('🔒 Kapalı')

  s.araya('chip-hastalar?subeId=1', { durum: 500 })
  cip('Anlık Aktif Borç')!.querySelector('button')!.click()
  await dinlen()
  expect(sayfaMetni()).toContain('Yüklenemeyen şubeler listede ve toplamda yok: KDK')
})
