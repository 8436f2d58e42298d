/*
 * Opens a candidate's card, adds an incoming message to the server's records and announces it
 * through the shared notification state. The card must then show the message and leave the
 * half-typed reply alone.
 */
import { expect, it } from 'vitest'
import { ac, alan, dinlen, girisYap, sayfaMetni, sunucuKur, yaz } from '../../../test/ekran'
import { useLeadBildirim } from '../cerceve/useLeadBildirim'
import AdayHastaKart from './AdayHastaKart.vue'

it('shows what the candidate writes while the card is open, and keeps the answer being typed', async () => {
  const { depo } = sunucuKur()
  const { user } = await girisYap('dijital_user')
  const aday = depo.adaylar.find((a) => a.sorumluId === user!.id)!
  await ac(AdayHastaKart, { hastaId: aday.id })
  await yaz('Mesaj', 'Bugün 15:00 uygun mu?')
  depo.chatMesajlari.push({
    id: depo.yeniId(),
    adayId: aday.id,
    mesajType: 0,
    messageFromPhone: aday.telefon,
    userId: null,
    content: 'Yarın gelebilir miyim?',
    createDate: '2026-06-15 10:00:00',
  })
  // Carries the candidate's id and the same `mesajType` as the message added above; the cast lets
  // the notification's other fields be left out.
  useLeadBildirim().sonBildirim.value = { adayHastaId: aday.id, mesajType: 0 } as never
  await dinlen()
  expect(sayfaMetni()).toContain('Yarın gelebilir miyim?')
  expect(alan('Mesaj').value).toBe('Bugün 15:00 uygun mu?')
})
