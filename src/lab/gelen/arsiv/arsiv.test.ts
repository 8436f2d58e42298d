/*
 * Tests the archive's calculations on rows made by hand, then the archive page against a store cut
 * down to a few orders. The page tests open it through `arsivAc`, tick rows and apply bulk
 * changes, and look at both the message shown and the store's orders. Some alter the store between
 * ticking and applying, as if the clinic had acted meanwhile.
 */
import { expect, it } from 'vitest'
import { bul, girisYap, sayfaAc, sayfaMetni, sec, sunucuKur, tikla, yaz } from '../../../../test/ekran'
import { onayla, takildiYaz } from '../../../../server/lab/durumMakinesi'
import type { OlcuKaydi } from '../../../../server/lab/tablolar'
import type { Depo } from '../../../../server/store'
import type { OlcuListeSatiri } from '../../types'
import { mukerrerler, subeOzeti } from './arsiv'

/**
 * Rows are alike unless a test says otherwise, so only the fields that it names can make a
 * difference. The cast lets an incomplete row pass for a whole one.
 */
const satir = (alanlar: Partial<OlcuListeSatiri>) =>
  ({ doktorAdSoyad: 'A', hastaAdSoyad: 'B', islemTipAd: 'C', durum: 'O', uyeAdet: 1, uyeList: [], ...alanlar }) as never

it('of orders that are alike all but the latest are duplicates; the day counts, then the number', () => {
  const satirlar: OlcuListeSatiri[] = [
    satir({ id: 9, tarih: '2026-06-01 10:00:00' }),
    satir({ id: 4, tarih: '2026-06-10 17:00:00' }),
    satir({ id: 5, tarih: '2026-06-10 08:00:00' }),
    satir({ id: 2, tarih: '2026-06-05 10:00:00' }),
    satir({ id: 12, tarih: undefined }),
    satir({ id: 7, tarih: '2026-06-12 10:00:00', uyeAdet: 2 }),
  ]
  // Order 7 has two members, so it is alike to none and drops out. Of the rest, 4 and 5 share the
  // latest day; the hour is ignored and the higher number wins, so 5 is the one kept although 4
  // came later that day. The order without a date ranks last.
  expect(mukerrerler(satirlar).map((s) => s.id)).toEqual([4, 2, 9, 12])
})

it('a branch’s approved try-ins and final work are summed apart', () => {
  const uye = (islemTip: number | null, durum: string, ucret: unknown) => ({ islemTip, durum, ucret })
  // The rejected member's 9 is not counted. The member without a kind counts as final work and its
  // missing fee as 0, which gives two final works for 1400.
  const ozet = subeOzeti([
    satir({ subeRumuz: 'KDK', uyeList: [uye(1, 'O', 350), uye(2, 'O', 1400), uye(2, 'R', 9)] as never }),
    satir({ subeRumuz: '', subeAd: 'Şişli', uyeList: [] }),
    satir({ subeRumuz: 'KDK', uyeList: [uye(null, 'O', null)] as never }),
  ])
  // A branch without approved members still gets its row, under its full name where the short one
  // is empty.
  const sifir = { provaAdet: 0, provaUcret: 0, bitimAdet: 0, bitimUcret: 0, toplam: 0 }
  expect(ozet).toEqual([
    { id: 0, sube: 'KDK', provaAdet: 1, provaUcret: 350, bitimAdet: 2, bitimUcret: 1400, toplam: 1750 },
    { id: 1, sube: 'Şişli', ...sifir },
  ])
})

/**
 * Null when the current list doesn't show the order, even if it is still ticked.
 */
const secim = (id: number) => document.querySelector<HTMLInputElement>(`[aria-label="#${id} seç"]`)
/** The archive of the last three months, which holds only these orders. */
async function arsivAc(sec: (depo: Depo) => OlcuKaydi[]) {
  // In this function `sec` is the caller's choice of orders and hides the imported helper of that
  // name. The store is cut down before the page opens, so that the page never sees the other
  // orders.
  const sunucu = sunucuKur()
  sunucu.depo.olculer = sec(sunucu.depo)
  await girisYap('labadmin')
  await sayfaAc('/lab/gelen-olculer')
  await tikla('📊 Arşiv & Rapor')
  return sunucu
}
/** Three try-ins on each of two teeth of a patient, and the final work made twice, as a variant the second time. */
function fazlalar({ olculer }: Depo): OlcuKaydi[] {
  // One approved order serves as the pattern for five, numbered 90 to 94 and dated 10 to 14 May.
  // Member ids stay unique too: the second tooth of the third order gets 900 + 20 + 1 = 921.
  const ornek = olculer.find((o) => o.durum === 'O' && o.labSubeId === 1)!
  return [801, 801, 801, 804, 806].map((labIslemTipId, i) => ({
    ...ornek,
    id: 90 + i,
    tarih: `2026-05-1${i} 10:00:00`,
    uyeler: ['11', '12'].map((disNo, n) => ({
      ...ornek.uyeler[0],
      id: 900 + 10 * i + n,
      disNo,
      labIslemTipId,
      ucret: labIslemTipId === 801 ? 350 : 1400,
    })),
  }))
}

it('what was charged above the quota is found and ticked', async () => {
  const { araya } = await arsivAc(fazlalar)
  await tikla('O Onaylanan', '[role=tab]')
  // Prepared just before the press that loads the list, so it is this load that fails; a failure
  // must not read as an empty period.
  araya('arsiv-list', { durum: 500, metin: '<html>' })
  await tikla('Son 3 Ay')
  expect(sayfaMetni()).not.toContain('Bu aralıkta kayıt yok.')
  await tikla('Tekrar dene')
  expect(sayfaMetni()).toContain('Klinik Şubeye Göre Onaylanan Özeti')

  // Above the quota are the third try-in and the second final work, each on two teeth: 2 × 350 + 2
  // × 1400 = 3.500.
  await tikla('⚠ Fazla Olanları Seç')
  expect(sayfaMetni()).toContain('2 ölçü seçildi — 4 fazla üye / 3.500 ₺')
  // With three try-ins allowed only the repeated final work is left, 2 × 1400 = 2.800. The new
  // choice replaces the earlier ticks.
  await sec('Plastik kota:', '3')
  await tikla('⚠ Fazla Olanları Seç')
  expect(sayfaMetni()).toContain('1 ölçü seçildi — 2 fazla üye / 2.800 ₺')
})

it('ticked orders that the list no longer shows still count, with their branch', async () => {
  const { depo } = await arsivAc((depo) => {
    const [ilk] = fazlalar(depo)
    return [ilk, depo.olculer.find((o) => o.durum === 'R1' && o.labSubeId === 1 && o.subeId !== ilk.subeId)!]
  })
  const [onayli, rpt] = depo.olculer
  // Differs from the value chosen below, so that the change to 0 can be seen on this order.
  rpt.tip = 2
  await tikla('O Onaylanan', '[role=tab]')
  await tikla('Son 3 Ay')
  const hekimDugmesi = () => bul<HTMLButtonElement>('🩺 Hekim Değiştir')
  await tikla(`#${onayli.id} seç`, 'input')
  expect(hekimDugmesi().disabled).toBe(false)
  await tikla('R1 RPT Edilen', '[role=tab]')
  expect(secim(onayli.id)).toBeNull()
  await tikla(`#${rpt.id} seç`, 'input')
  // The two orders belong to different branches. The button can only know this if the branch of
  // the ticked order that is off the list is remembered.
  expect(hekimDugmesi().disabled).toBe(true)

  await tikla('⚙ Toplu Düzeltme')
  // Nothing has been chosen to change yet.
  expect(bul<HTMLButtonElement>('Uygula').disabled).toBe(true)
  await sec('Ölçü Tipi', 'Yeni Ölçü')
  await tikla('Uygula')
  expect(sayfaMetni()).toContain('2 ölçü, 0 üye güncellendi')
  expect(rpt.tip).toBe(0)
  expect(sayfaMetni()).not.toContain('ölçü seçildi')
})

it('a roll-back leaves what the clinic has decided and fitted since the orders were ticked, until that was told', async () => {
  const { depo } = await arsivAc(({ olculer }) =>
    olculer.filter((o) => o.durum === 'G' && o.labSubeId === 1).slice(0, 2),
  )
  // The first stays as it was ticked; the second is decided and marked as fitted after the
  // ticking, behind the page's back.
  const [ilk, karara] = depo.olculer
  for (const olcu of depo.olculer) olcu.takildiTarih = null
  await tikla('Son 3 Ay')
  await tikla('Tümünü Seç / Kaldır', 'input')
  onayla(depo, karara, { userId: 1 })
  takildiYaz(depo, karara, true)
  // The list now shows the decision, or another outcome's orders; neither was ticked.
  await tikla('R1 RPT Edilen', '[role=tab]')
  // Run twice with the same choices: the first run skips the changed order and reports its new
  // state, the second rolls it back as well.
  const geriAl = async () => {
    await tikla('↶ Aşama Geri Al')
    await sec('Hedef Durum', 'KK —')
    await tikla('Uygula')
  }
  await geriAl()
  expect([ilk.durum, karara.durum, !!karara.takildiTarih]).toEqual(['KK', 'O', true])
  expect(sayfaMetni()).toMatch(
    /1 ölçü güncellendi.+ silindi Bu arada değişen 1 kayıt olduğu gibi bırakıldı: .+\(Aşama: Onaylandı, Üyeler: ✓ .+Takıldı: 15\.06/,
  )
  // The skipped order stays ticked, ready for the second run.
  expect(sayfaMetni()).toContain('1 ölçü seçildi')
  await geriAl()
  expect([karara.durum, karara.takildiTarih]).toEqual(['KK', null])
})

it('many ticked orders of another period are changed with few requests, also while no period is typed', async () => {
  const { depo, istekler } = await arsivAc(({ olculer }) => {
    const ornek = olculer.find((o) => o.durum === 'O' && o.labSubeId === 1)!
    // All begin with `tip` 1, so the 29 that change to 0 can be told from the one that is set to 2
    // after the ticking.
    return Array.from({ length: 30 }, (_, i) => ({ ...ornek, id: 90 + i, tip: 1, tarih: '2026-05-10 10:00:00' }))
  })
  await tikla('Son 3 Ay')
  await tikla('Tümünü Seç / Kaldır', 'input')
  // Moves the list to another period; the ticks must outlive it, and the emptied start date too.
  await tikla('Bu Ay')
  expect(sayfaMetni()).toContain('30 ölçü seçildi')
  await yaz('Başlangıç', '')
  depo.olculer[0].tip = 2
  // Empties the log in place, so that only the requests of the bulk change are counted.
  istekler.length = 0
  await tikla('⚙ Toplu Düzeltme')
  await sec('Ölçü Tipi', 'Yeni Ölçü')
  await tikla('Uygula')
  await tikla('Hayır')
  expect(sayfaMetni()).toContain('29 ölçü, 0 üye güncellendi Bu arada değişen 1 kayıt')
  expect(depo.olculer.filter(({ tip }) => tip === 0)).toHaveLength(29)
  // One request for each of the 30 orders would break this limit.
  expect(istekler.length).toBeLessThan(10)
})

it('stages are rolled back, and the row leaves an outcome that it no longer has', async () => {
  const { depo } = await arsivAc(({ olculer }) => [olculer.find((o) => o.durum === 'R2' && o.labSubeId === 1)!])
  const [olcu] = depo.olculer
  await tikla('R2 Düzeltme', '[role=tab]')
  await tikla('Son 3 Ay')
  await tikla(`#${olcu.id} seç`, 'input')
  await tikla('↶ Aşama Geri Al')
  await sec('Hedef Durum', 'G —')
  // Rows are named by the work that they hold.
  await sec('Silinecek Aşama', 'E — Tasarım')
  // The warning follows the choice of stage; another one is chosen before anything is applied.
  expect(sayfaMetni()).toContain('aşama listesinden E — Tasarım kaydı silinecek')
  await sec('Silinecek Aşama', 'R2 —')
  await tikla('Uygula')
  expect(sayfaMetni()).toContain(`1 ölçü güncellendi, 1 aşama satırı silindi, ${olcu.uyeler.length} üye 'A' yapıldı`)
  // With the `R2` entry gone, `G` is the last stage again and agrees with the order's own state.
  expect([olcu.durum, olcu.asamalar.at(-1)!.durum]).toEqual(['G', 'G'])
  expect(sayfaMetni()).toContain('Bu aralıkta kayıt yok.')
})
