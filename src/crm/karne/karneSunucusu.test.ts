/*
 * Holds the test server to one promise: a figure on the screen equals the number of rows in the
 * list behind it, for a day as well as for a range. Each test sets up the server, logs in with a
 * role and then asks 'liste' for the figures and 'detay' for the rows. The last test covers what
 * the roles may see and do.
 */
import { describe, expect, test } from 'vitest'
import { girisYap, istemci, sunucuKur } from '../../../test/ekran'
import { KATEGORILER, type PerformansKategori } from './kategori'
import type { PerformansDetay, PerformansGunluk, PerformansGunlukListe } from './types'

/**
 * Accepting any status keeps a refusal from throwing, so its message comes back as the data and
 * can be compared. T is not checked at run time.
 */
const al = async <T>(yol: string, govde: object) =>
  (await istemci.post<T>(`/api/crm/performans-gunluk/${yol}`, govde, { validateStatus: () => true })).data

/** The figure on the screen, by the code with which its list is asked for. */
const GUNLUK_SAYI: Record<PerformansKategori, (g: PerformansGunluk) => number> = {
  GELEN_META: (g) => g.gelenData + g.devralinan + g.tekrarGelen + g.devirGelen,
  TEKRAR_TIKLAMA: (g) => g.tekrarGelen,
  SURELI_MESAJ: (g) => g.sureliMesaj,
  MANUEL_ATAMA: (g) => g.manuelAtama,
  RANDEVU_VERILEN: (g) => g.randevuVerilen,
  RANDEVU_SONUC: (g) => g.randevuGeldi + g.randevuGelmedi + g.randevuBekleniyor,
  RANDEVU_GELDI: (g) => g.randevuGeldi,
  RANDEVU_GELMEDI: (g) => g.randevuGelmedi,
  RANDEVU_BEKLENIYOR: (g) => g.randevuBekleniyor,
  GORUSME: (g) => g.gorusmeHasta,
  ARAMA: (g) => g.aramaSayisi,
  ONAYLANAN: (g) => g.onaylananSayi,
  KESINLESMEMIS: (g) => g.kesinlesmemisSayi,
  CEVAP_BEKLEYEN: (g) => g.cevapBekleyen,
  // The list holds what was left undone, so the figure is a difference and not a field of its own.
  ARANMAYAN_TAKIP: (g) => g.takipKuyruk - g.takipAranan,
  ARAMASIZ_OLUMSUZ: (g) => g.gorusmeOlumsuz - g.olumsuzAramali,
}
const kategoriler = Object.keys(KATEGORILER) as PerformansKategori[]
const ARALIK = { basTar: '2026-03-01', bitTar: '2026-06-15' }

describe('figures and the lists behind them', () => {
  test('a day: every figure has as many rows', async () => {
    sunucuKur()
    await girisYap('dijital_manager')
    const { gunler } = await al<PerformansGunlukListe>('liste', ARALIK)
    // The fullest day of each category is compared. The check before reduce makes a category
    // without data fail by name, where reduce would throw on an empty array.
    for (const kategori of kategoriler) {
      const dolu = gunler.filter((g) => GUNLUK_SAYI[kategori](g) > 0)
      expect(dolu.length, `${kategori} is never seen`).toBeGreaterThan(0)
      const enDolu = dolu.reduce((a, b) => (GUNLUK_SAYI[kategori](b) > GUNLUK_SAYI[kategori](a) ? b : a))
      const { sorumluId, tarih } = enDolu
      const satirlar = await al<PerformansDetay[]>('detay', { sorumluId, kategori, tarih })
      expect(satirlar.length, kategori).toBe(GUNLUK_SAYI[kategori](enDolu))
    }
  })

  test('a range: a person counts once, in the figure and in the list', async () => {
    sunucuKur()
    await girisYap('dijital_manager')
    const liste = await al<PerformansGunlukListe>('liste', ARALIK)
    // Collects by how much the sums of the days exceed the range totals. It must end above 0, or
    // no person was counted on more than one day and the test would prove nothing about counting
    // once.
    let fark = 0
    for (const [id, [toplam]] of Object.entries(liste.randevuVerilen)) {
      const sorumluId = Number(id)
      const kac = async (kategori: PerformansKategori) =>
        (await al<PerformansDetay[]>('detay', { sorumluId, kategori, ...ARALIK })).length
      // The fourth number counts new leads among the other three and has no list here, hence the
      // slice.
      const sonuc = liste.randevuSonuc[id]
      expect(await kac('RANDEVU_VERILEN')).toBe(toplam)
      expect([await kac('RANDEVU_GELDI'), await kac('RANDEVU_GELMEDI'), await kac('RANDEVU_BEKLENIYOR')]).toEqual(
        sonuc.slice(0, 3),
      )
      expect(await kac('GORUSME')).toBe(liste.gorusmeStats[id][0])
      const onayli = await al<PerformansDetay[]>('detay', { sorumluId, kategori: 'ONAYLANAN', ...ARALIK })
      const gunler = liste.gunler.filter((g) => g.sorumluId === sorumluId)
      expect(onayli.length).toBe(liste.onaylananKirilim[id][0])
      // Money is compared with the sum of the days, as the range maps carry no amounts.
      expect(onayli.reduce((t, s) => t + (s.tutar ?? 0), 0)).toBe(gunler.reduce((t, g) => t + g.onaylananTl, 0))
      fark += gunler.reduce((t, g) => t + g.randevuVerilen, 0) - toplam
    }
    expect(fark).toBeGreaterThan(0)
  })
})

test('an agent sees the own days only; recomputing and notes are the managers’', async () => {
  sunucuKur()
  const { user } = await girisYap('dijital_user')
  // Any id but the user's own will do: the server is expected to answer with the user's days
  // regardless. Comparing sets also fails on an empty list.
  const digeri = user!.id + 1
  const { gunler } = await al<PerformansGunlukListe>('liste', { ...ARALIK, sorumluId: digeri })
  expect(new Set(gunler.map((g) => g.sorumluId))).toEqual(new Set([user!.id]))
  for (const yol of ['hesapla', 'hesapla-durum', 'komuta-not/liste', 'komuta-not/kaydet', 'komuta-not/sil'])
    expect(await al(yol, ARALIK), yol).toBe('Bu işlem için yetkiniz yok')
  // From here on the requests go out as this role, which is refused even the list itself.
  await girisYap('sekreter')
  expect(await al('liste', ARALIK)).toBe('Bu işlem için yetkiniz yok')
  expect(await al('detay', { kategori: 'ARAMA', ...ARALIK })).toBe('Bu işlem için yetkiniz yok')
})
