/*
 * Covers two icons of the CRM header: the state of the messaging lines and the patients whose
 * follow-up day has come. The state and the masking of numbers are checked as plain functions, the
 * icons on a test server. Both icon tests first cut the stored data down to what they need, so
 * that the counts and buttons on the screen are unambiguous.
 */
import { expect, it, vi } from 'vitest'
import { kesinlesmemisTakipleri } from '../../../server/crm/sayim'
import { ac, bul, dinlen, girisYap, sayfaMetni, sunucuKur, tikla, yaz } from '../../../test/ekran'
import { bugun, gunEkle } from '../../shared/tarih'
import { gizliTelefon, hatDurumu, type WpHealth } from './hatSagligi'
import KesinlesmemisTakipIkon from './KesinlesmemisTakipIkon.vue'
import WpHatDurum from './WpHatDurum.vue'

const bagli: WpHealth = { status: 'ok', state: 'CONNECTED', isReady: true }
// Silence begins after 1200 seconds, so 1200 is still active and 1201 isn't. Being online
// outweighs an old age, but not a line that isn't ready, and an empty state falls back to the last
// known one.
it.each<[WpHealth | undefined, string]>([
  [{ ...bagli, ackAgeSec: 1200 }, 'aktif'],
  [{ ...bagli, ackAgeSec: 1201 }, 'sessiz'],
  [bagli, 'sessiz'],
  [{ ...bagli, online: true, ackAgeSec: 9999 }, 'aktif'],
  [{ ...bagli, online: true, isReady: false }, 'kopuk'],
  [{ ...bagli, state: '', lastStateVal: 'OPENING' }, 'kopuk'],
  [{ ...bagli, stateStatus: 'error' }, 'bilinmiyor'],
  [{ status: 'error' }, 'bilinmiyor'],
  [undefined, 'bilinmiyor'],
])('a line with %j is "%s"', (saglik, durum) => expect(hatDurumu(saglik)).toBe(durum))

it('hides the middle of a phone number', () => {
  // The first number loses its 90 and gains a 0, giving 08503330100, of which the first five and
  // last four digits stay. Fewer than seven digits are left as they are.
  expect(['+90 850 333 01 00', '05321234567', '123456'].map(gizliTelefon)).toEqual([
    '08503**•0100',
    '05321**•4567',
    '123456',
  ])
})

it('asks to pair a line anew only when its link can not be restored', async () => {
  const sunucu = sunucuKur()
  await girisYap('dijital_manager')
  const eslesmemis = sunucu.depo.wpHatlar.find((h) => !h.eslesti)!
  sunucu.depo.wpHatlar = [eslesmemis]
  await ac(WpHatDurum)
  await tikla('WhatsApp hat durumları')
  expect(sayfaMetni()).toContain('UNPAIRED / not-ready')

  // Faked timers let six seconds of waiting pass at once. setTimeout is real again before the page
  // is left to settle, while the date stays faked.
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout'], now: Date.now() })
  const sayfa = vi.spyOn(window, 'open').mockReturnValue(null)
  ;[...document.querySelectorAll('button')].find((b) => b.textContent?.trim() === 'Bağla')!.click()
  await vi.waitFor(() => expect(eslesmemis.baslatildi).toBeTruthy())
  await vi.waitFor(() => expect(sayfaMetni()).toContain('...'))
  await vi.advanceTimersByTimeAsync(6000)
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() })
  await dinlen()
  expect(sayfaMetni()).toContain('Oturum geri yüklenemedi.')
  // The pairing page may open only after the user has agreed to the question.
  expect(sayfa).not.toHaveBeenCalled()
  await tikla('Tamam')
  expect(sayfa).toHaveBeenCalledWith(`/qr/${eslesmemis.id}`, '_blank', 'noopener')
})

it('lets a patient leave the list when a new follow-up day is given, and keeps what is long overdue from agents', async () => {
  const { depo } = sunucuKur()
  const user = await girisYap('dijital_user')
  const benim = kesinlesmemisTakipleri(depo, user.user!.id)
  expect(benim.length).toBeGreaterThan(1)
  // Old notes are removed, so the two promises below alone decide who is due.
  depo.denetimNotlari = []
  const sozVer = (hastaId: number, gunSonra: number) =>
    depo.denetimNotlari.push({
      id: depo.yeniId(),
      hastaId,
      noteType: 18,
      createdBy: user.user!.id,
      parentNoteId: null,
      takipBiriminden: false,
      icerik: '',
      createDate: '2026-06-01 10:00:00',
      takipTipi: 'DEVAM',
      sonrakiTarih: gunEkle(bugun(), gunSonra),
    })
  // Four days overdue is listed, while 31 is past the limit of 30 and hidden from the agent
  // without even a hint.
  sozVer(benim[0].hasta.id, -4)
  sozVer(benim[1].hasta.id, -31)
  await ac(KesinlesmemisTakipIkon)
  await tikla('Takip günü gelen kesinleşmemiş hastalar')
  expect(sayfaMetni()).toMatch(/Günü geçmiş \(1\).*11\.06 · 4 gün geçti/)
  expect(sayfaMetni()).not.toContain('30 günden eski')

  const rozet = () => bul('Takip günü gelen kesinleşmemiş hastalar').textContent
  expect(rozet()).toContain('1')
  await tikla('4 gün geçti')
  await tikla('+7g')
  await yaz('Not', 'Haftaya arayacağım')
  await tikla('Ekle')
  expect(rozet()).not.toContain('1')
  // Opening the list again shows that the patient is really gone, not just hidden in the open
  // view.
  await tikla('Kapat')
  await tikla('Takip günü gelen kesinleşmemiş hastalar')
  expect(sayfaMetni()).toContain('✓ Takip günü gelen hasta yok')

  await girisYap('dijital_manager')
  await tikla('Yenile')
  // The same old promise is now counted for the manager, with the note that agents don't see it.
  expect(sayfaMetni()).toContain('+1 kayıt 30 günden eski — sorumlulara gösterilmiyor')
})
