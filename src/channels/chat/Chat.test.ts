import { expect, it } from 'vitest'
import { girisYap, istemci, sayfaAc, sayfaMetni, sec, sunucuKur, tikla, yaz } from '../../../test/ekran'
import { buyukHarf, tamAd } from '../../shared/metin'

const satirlar = () => [...document.querySelectorAll('tbody tr')].map((tr) => tr.textContent ?? '')

it('finds names in capitals however they are typed, and takes in what the card changed', async () => {
  const { depo } = sunucuKur()
  await girisYap('dijital_manager')
  const [ilk, ikinci] = depo.adaylar.filter((a) => depo.chatMesajlari.some((m) => m.adayId === a.id))
  Object.assign(ilk, { ad: 'İSMAİL', soyad: 'YILDIZ', durumu: 3, reklamId: depo.reklamlar[0].id })
  Object.assign(ikinci, { ad: 'IŞIL', soyad: 'KARA' })
  const an = '2026-06-15 09:30:00'
  for (const { id: adayId } of [ilk, ikinci])
    depo.chatMesajlari.push({
      id: depo.yeniId(),
      adayId,
      mesajType: 0,
      messageFromPhone: '',
      content: 'Yarın uğrarım',
      createDate: an,
      userId: null,
    })
  await sayfaAc('/crm/chat')
  expect(sayfaMetni()).toContain('Bugün 09:30')
  for (const [aranan, ad] of [
    ['yıldız', 'İSMAİL YILDIZ'],
    ['ismail', 'İSMAİL YILDIZ'],
    ['ışıl', 'IŞIL KARA'],
  ]) {
    await yaz('Ad, telefon, şube, mesaj', aranan)
    expect(satirlar().some((s) => s.includes(ad))).toBe(true)
  }
  await yaz('Ad, telefon, şube, mesaj', ilk.telefon.slice(-6))
  expect(satirlar()).toHaveLength(1)
  await tikla('İSMAİL YILDIZ')
  await sec('Durum', 'Tekrar Aranacak')
  await tikla('Güncelle')
  expect(satirlar()[0]).toContain('Tekrar Aranacak')
})

it('says that a period could not be loaded, not that nobody wrote', async () => {
  const { araya } = sunucuKur()
  await girisYap('dijital_user')
  araya('/chat/list', { durum: 500 })
  await sayfaAc('/crm/chat')
  expect(sayfaMetni()).toContain('Liste yüklenemedi')
  expect(sayfaMetni()).not.toContain('Sonuç bulunamadı')
})

it('gives an agent the own conversations only', async () => {
  const { depo } = sunucuKur()
  const user = await girisYap('dijital_user')
  const govde = { startDate: '2026-06-01', endDate: '2026-06-15', sorumluId: 0 }
  const { data } = await istemci.post('/api/crm/chat/list', govde)
  const sahipler = data.map((s: { adayHastaId: number }) => depo.adaylar.find((a) => a.id === s.adayHastaId)!.sorumluId)
  expect(new Set(sahipler)).toEqual(new Set([user.user!.id]))
  expect(depo.adaylar.filter((a) => tamAd(a) === buyukHarf(tamAd(a)) && /[İI]/.test(tamAd(a))).length).toBeGreaterThan(
    29,
  )
})
