/*
 * Checks how orthodontic patients are moved or copied to another branch: first the filter and the
 * question texts as plain functions, then the page as a user works it. The page tests start with
 * `kur`, press controls by their labels and compare the page text with the records in `depo`.
 * Through `araya` a test delays, breaks or replaces the answer to a request, so it has to be
 * called before the press that sends it.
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
import { useAlert } from '../../shared/pencere/useAlert'
import type { OrtoTasimaAday, OrtoTasimaLog } from '../types'
import { adaySuz, bosFiltre, donemMetni, geriAlSorusu, tasimaSorusu } from './ortoTasima'

/**
 * The cast lets a test name only the fields it is about; the others stay undefined, as in a sparse
 * answer.
 */
const aday = (ek: Partial<OrtoTasimaAday>) =>
  ({ adSoyad: 'IŞIL İNAN', telefon: '05321112233', planDurumlar: 'OK', ortoTutar: 1000, ...ek }) as OrtoTasimaAday
const yerler = { hedefAd: 'Velmer Ortodonti', subeAd: 'KDK' }

it('filters by name in any case, phone, plan state and warnings', () => {
  // Candidate 2 warns through a coming appointment and candidate 3 through open rows, while 1 has
  // nothing to warn of.
  const liste = [aday({ id: 1 }), aday({ id: 2, gelecekRandevu: 1 }), aday({ id: 3, planDurumlar: 'A', acikRom: 2 })]
  const kalan = (filtre: object) => adaySuz(liste, { ...bosFiltre(), ...filtre }).map((a) => a.id)
  expect(kalan({ hasta: ' ışıl ' })).toEqual([1, 2, 3])
  expect(kalan({ hasta: 'inan', plan: 'K' })).toEqual([1, 2])
  expect(kalan({ telefon: '9' })).toEqual([])
  // Spaces are dropped before comparing: ' 0532 111' becomes 0532111, with which 05321112233
  // begins.
  expect(kalan({ telefon: ' 0532 111' })).toEqual([1, 2, 3])
  expect(kalan({ uyari: 'var' })).toEqual([2, 3])
  expect(kalan({ uyari: 'yok' })).toEqual([1])
})

it('tells before a move or copy what it will do, and warns in red where it is risky', () => {
  // Two candidates of 1000 each give 2.000 ₺. Lines about appointments, open rows and duplicates
  // drop out, the blank ones stay.
  const sade = tasimaSorusu('saf', [aday({}), aday({})], yerler)
  expect(sade).toMatchObject({ type: 'info' })
  expect(sade.message).toBe(
    '2 hasta "Velmer Ortodonti" şubesine taşınacak.\n\nOrto tutarı: 2.000 ₺\n\nTaşıma geri alınabilir.',
  )
  // The duplicate alone turns the question red. In the pattern below a dot does not match a line
  // break, so the three notes must follow each other line by line.
  const riskli = tasimaSorusu('saf', [aday({ hedefCiftKayitId: 5, gelecekRandevu: 2, acikRom: 3 })], yerler)
  expect(riskli).toMatchObject({ type: 'danger' })
  expect(riskli.message).toMatch(/randevu: 2 .*\n.*satırı: 3 .*\n⚠ 1 hastanın/)

  // With the second candidate the appointments are 4 + 2 = 6, of which 1 + 0 go with the copy and
  // 5 stay. `as const` keeps the 1 of `tahsilatTutarsiz` a literal instead of widening it to
  // number.
  const karma = { karisikPlanSay: 1, tahsilatTutarsiz: 1, acikRom: 2, ortoRandevuSay: 1, randevuSay: 4 } as const
  const kopya = tasimaSorusu('karma', [aday(karma), aday({ randevuSay: 2, ortoRandevuSay: 0 })], yerler)
  expect(kopya.type).toBe('danger')
  for (const satir of [
    'plan: 1 (',
    'satırı: 2 — SİLİNECEK',
    'geçecek randevu: 1 (',
    'kalacak randevu: 5',
    '⚠ 1 hastada',
  ])
    expect(kopya.message).toContain(satir)

  const log = { tip: 2, hastaAdSoyad: 'IŞIL İNAN', kaynakSubeAd: 'Kadıköy', silinenRomSay: 0 } as OrtoTasimaLog
  // The end anchor proves that nothing about deleted rows follows when their number is 0.
  expect(geriAlSorusu(log).message).toMatch(/bölünen plan tekrar birleşir\.$/)
  expect(geriAlSorusu({ ...log, silinenRomSay: 2 }).message).toMatch(/birleşir, silinen 2 RÖM satırı geri açılır\.$/)
  expect([donemMetni({}), donemMetni({ donemAy: 6, donemYil: 2026 })]).toEqual(['bu ayın', 'Haziran 2026 ayının'])
})

async function kur() {
  const sunucu = sunucuKur()
  await girisYap('mudur', 1)
  await sayfaAc('/klinik/orto-tasima')
  return sunucu
}
const satirlar = () => document.querySelector('table')!.querySelectorAll('tbody tr')
/**
 * Counts in the server's records, so a page that merely claims success does not pass.
 */
const subede = (depo: { hastalar: { id: number; subeId: number }[] }, subeId: number) =>
  depo.hastalar.filter((h) => h.subeId === subeId).length

it('moves the ticked patients, also those that a filter hides, and takes a move back', async () => {
  const { depo } = await kur()
  // The only orthodontics branch is chosen at once.
  expect(alan<HTMLSelectElement>('Hedef ortodonti şubesi').value).toBe('3')
  const once = subede(depo, 3)
  const [ilk, ikinci] = [...satirlar()].map((s) => s.querySelector('button')!.textContent!.trim())
  await yaz('Hasta ara', ilk)
  // Ticks only the first patient, since the filter hides the rest. The second is ticked under
  // another filter, and the count of 2 shows that the hidden tick has held.
  alan('Görünenlerin hepsini seç').click()
  await dinlen()
  await yaz('Hasta ara', ikinci)
  expect(satirlar()).toHaveLength(1)
  expect(alan('Görünenlerin hepsini seç').checked).toBe(false)
  alan(`${ikinci} seç`).click()
  await dinlen()
  expect(sayfaMetni()).toMatch(/2 seçili/)
  await tikla('Seçilenleri Taşı (2)')
  await tikla('Taşı')
  expect(sayfaMetni()).toContain('2 hasta taşındı.')
  expect(subede(depo, 3)).toBe(once + 2)

  // The first press opens the question, the second confirms it; both buttons carry the same text.
  // One of the two moves is taken back, which leaves `once + 1`.
  await tikla('Geri Al')
  await tikla('Geri Al')
  expect(sayfaMetni()).toContain('Taşıma geri alındı.')
  expect(subede(depo, 3)).toBe(once + 1)
})

it('drops the rows at once when the mode changes; what fails leaves all as it was', async () => {
  const { depo, araya } = await kur()
  alan('Görünenlerin hepsini seç').click()
  await dinlen()
  // The promise runs its callback at once, so `birak` already holds the real release when the
  // request is made. Until it is called, the list stays on its way and the page can be looked at
  // while loading.
  let birak = () => {}
  araya('aday-liste', { bekle: new Promise<void>((coz) => (birak = coz)) })
  await tikla('Karma (Kopya)')
  expect(sayfaMetni()).toContain('Yükleniyor…')
  expect(document.querySelector('[aria-label="Görünenlerin hepsini seç"]')).toBeNull()
  expect(bul<HTMLButtonElement>('Kopya Oluştur (0)').disabled).toBe(true)
  birak()
  await dinlen()
  expect(sayfaMetni()).not.toContain('seçili')

  const adet = depo.hastalar.length
  satirlar()[0].querySelector('input')!.click()
  await dinlen()
  await tikla('Kopya Oluştur (1)')
  // Set after the question has opened, so that the failure meets the confirmed copy. The tick must
  // outlast it, for another try.
  araya('kopyala', { durum: 500 })
  await tikla('Kopya Oluştur')
  expect(sayfaMetni()).toContain('Kopya oluşturulamadı')
  expect(depo.hastalar).toHaveLength(adet)
  expect(sayfaMetni()).toContain('1 seçili')
})

it('shows nothing of the branch that was left, and offers the only target again', async () => {
  const { araya } = await kur()
  expect(sayfaMetni()).toContain('Geri Al')
  let birak = () => {}
  araya('aday-liste', { bekle: new Promise<void>((coz) => (birak = coz)) })
  await subeyeGec(3)
  expect(sayfaMetni()).not.toContain('Geri Al')
  expect(sayfaMetni()).toContain('Saf Orto —')
  // Branch 3 is itself the only target, so once the user works there the choice falls back to its
  // placeholder.
  expect(alan<HTMLSelectElement>('Hedef ortodonti şubesi').selectedOptions[0].text).toBe('— seçiniz —')
  birak()
  await subeyeGec(1)
  expect(alan<HTMLSelectElement>('Hedef ortodonti şubesi').value).toBe('3')
})

it('does not move patients twice whose move was answered too late', async () => {
  const { depo, araya, istekler } = await kur()
  alan(`${satirlar()[0].querySelector('button')!.textContent!.trim()} seç`).click()
  await dinlen()
  // The move is carried out but its answer gets lost. One more patient in branch 3 and a single
  // request show that the success was found out without sending again.
  araya('/tasi', { kopuk: 'yanit' })
  const once = subede(depo, 3)
  await tikla('Seçilenleri Taşı (1)')
  await tikla('Taşı')
  expect(useAlert().toastlar.value.map((t) => t.msg)).toEqual(['1 hasta taşındı.'])
  expect([subede(depo, 3), istekler.filter((i) => i.endsWith('/tasi')).length]).toEqual([once + 1, 1])
})

it('does not copy a patient again who stays in the list after a copy that was answered too late', async () => {
  const { araya, istekler } = await kur()
  await tikla('Karma (Kopya)')
  const sorgu = { subeId: 1, hedefSubeId: 3, mod: 'karma' }
  // Asked for directly, to find a patient who has no copy yet and to have a real answer from which
  // to build the later one.
  const { data } = await istemci.post('/api/v2/klinik/orto-tasima/aday-liste', sorgu)
  const secilen = data.liste.find((a: OrtoTasimaAday) => !a.kopyaVar)
  alan(`${secilen.adSoyad} seç`).click()
  await dinlen()
  await tikla('Kopya Oluştur (1)')
  araya('/kopyala', { kopuk: 'yanit' })
  araya('aday-liste', {})
  // The second list after the press shows the same patient with `kopyaVar` 1. As the patient stays
  // in the list after a copy, only this mark can tell that it was made.
  araya('aday-liste', { durum: 200, metin: JSON.stringify({ ...data, liste: [{ ...secilen, kopyaVar: 1 }] }) })
  await tikla('Kopya Oluştur')
  expect(useAlert().toastlar.value.map((t) => t.msg)).toEqual(['1 kopya kayıt oluşturuldu.'])
  expect(istekler.filter((i) => i.endsWith('/kopyala'))).toHaveLength(1)
})

it('asks about the ticked patients as they are now, then about those who have changed since', async () => {
  const { depo } = await kur()
  const adlar = [...satirlar()].slice(0, 2).map((s) => s.querySelector('button')!.textContent!.trim())
  for (const ad of adlar) {
    alan(`${ad} seç`).click()
    await dinlen()
  }
  // This is the record in the store itself, so its `subeId` can be read again after the move.
  const odeyen = depo.hastalar.find((h) => h.subeId === 1 && `${h.ad} ${h.soyad}` === adlar[0])!
  const { doktorId } = depo.tedaviler.find((t) => t.hastaId === odeyen.id)!
  const odeme = { odemeTarihi: '2026-06-15', odemeTurId: 1, tedaviTip: 3, miktar: 100, kesintiMiktar: 0, doktorId }
  // Sent past the page, which still shows the old collection. On confirming, only this patient is
  // named as changed, with the collection as the reason; after the second consent both are moved.
  await istemci.post(`/api/v2/klinik/hasta/${odeyen.id}/odeme-ekle`, odeme)

  await tikla('Seçilenleri Taşı (2)')
  expect(sayfaMetni()).toContain('2 hasta "Velmer Ortodonti" şubesine taşınacak.')
  await tikla('Taşı')
  expect(sayfaMetni()).toContain(`Seçtiğinizden beri değişen 1 kayıt: ${adlar[0]} (Tahsilat: `)
  await tikla('Evet')
  expect(sayfaMetni()).toContain('2 hasta taşındı.')
  expect(odeyen.subeId).toBe(3)
})
