/*
 * Adds message templates for each agent account, then sets WhatsApp ids and nicknames on
 * candidates that are already in the store, and marks the owner of one line as having a sleeping
 * phone.
 */
import type { SablonTipi } from '../../src/crm/aday'
import { kucukHarf, tamAd } from '../../src/shared/metin'
import type { Depo } from '../store'

const SABLONLAR: [tip: SablonTipi, baslik: string, icerik: string][] = [
  ['CHAT', 'Karşılama', 'Merhaba, diş kliniğimizden yazıyoruz. Size ne zaman ulaşabiliriz?'],
  ['CHAT', 'Ulaşılamadı', 'Merhaba, sizi aradık ama ulaşamadık. Müsait olduğunuzda dönüş yapabilir misiniz?'],
  ['GORUSME_NOT', 'Fiyat sordu', 'Fiyat sordu, muayenede verileceği anlatıldı.'],
]

/** What only the candidate's card shows: texts that agents keep, contacts known to WhatsApp alone, sleeping phones. */
export function kartDemo(depo: Depo) {
  // Agents are recognised by the prefix of their account name, not by their role.
  const temsilciler = depo.kullanicilar.filter((k) => k.kullaniciAdi.startsWith('dijital_')).map((k) => k.id)
  for (const userId of temsilciler)
    for (const [tip, baslik, icerik] of SABLONLAR)
      depo.crmSablonlari.push({ id: depo.yeniId(), userId, tip, baslik, icerik })
  depo.adaylar.forEach((aday, i) => {
    if (i % 5 === 0) aday.wpLid = `${aday.id}${aday.telefon.slice(4)}@lid`
    if (aday.hastaId) aday.rumuz = kucukHarf(tamAd(aday))
  })
  // Takes the owner of the second line only; with fewer than two lines the list becomes empty.
  depo.uyuyanTelefonlar = depo.wpHatlar.slice(1, 2).map((h) => h.sorumluId)
}
