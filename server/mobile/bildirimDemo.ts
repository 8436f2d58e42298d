/*
 * Fills the demo inboxes: for a user who works in a branch, it takes that branch's patients and
 * puts sample server events, recent process logs and notes about them into the inbox through
 * kutuyaKoy. Users, roles, patients, logs and notes must be in the store before it runs, since the
 * items are built from them. The user's active role decides which notes turn up, and the three
 * steps have their own rules for what counts as read.
 */
import { format, subMinutes } from 'date-fns'
import type { BildirimKaynagi } from '../../src/mobile/types'
import { bugun, gunFarki } from '../../src/shared/tarih'
import { calistigiSubeler } from '../cekirdek'
import { birimNotuMu } from '../followup/not'
import type { HastaKaydi } from '../patient/tablolar'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { kutuyaKoy, notBildirimi, surecBildirimi } from './bildirim'

/** What the server reports by itself: source, minutes ago, event, summary. */
const OLAYLAR: [kaynak: BildirimKaynagi, dk: number, olay: string, ozet: string, link?: string][] = [
  ['BITIM', 60, '🏁 Bugün bitim günü', 'Hekimin söz verdiği gün bugün.', '/klinik/bitim-plani'],
  ['BITIM', 3000, '📅 Bitim tarihi geçti', 'Tedavi söz verilen günde bitmedi.', '/klinik/bitim-plani'],
  ['ANKET_SONUC', 400, 'Anket yanıtı', 'Puan: 9. "Herkes çok ilgiliydi, teşekkürler."'],
]

/** Which notes a role finds in its inbox; managers and the follow-up unit follow all questions. */
const notTipleri = (rol: string) => {
  if (rol.startsWith('ROLE_DOKTOR')) return [2]
  if (rol === 'ROLE_SEKRETER' || rol === 'ROLE_BASIC') return [4]
  if (rol.startsWith('ROLE_DIJITAL')) return [11]
  return rol === 'ROLE_KLINIK_SORUMLU' ? [15] : [2, 4, 5]
}

/** Every user of a clinic branch finds items of every kind, some of them read. */
export function bildirimDemo(depo: Depo) {
  const sonOlaylar = (hastalar: readonly HastaKaydi[]) => {
    const idler = new Set(hastalar.map((h) => h.id))
    // filter returns a new array, so the sort leaves the store's own log in its order.
    return depo.surecGunlukleri
      .filter((s) => idler.has(s.hastaId))
      .sort((a, b) => (a.tarih < b.tarih ? 1 : -1))
      .slice(0, 6)
  }
  for (const kullanici of depo.kullanicilar) {
    const subeId = calistigiSubeler(depo, kullanici)[0]
    if (!subeId) continue
    const hastalar = depo.hastalar.filter((h) => h.subeId === subeId)

    OLAYLAR.forEach(([kaynak, dk, olay, ozet, link], i) => {
      // Picks one of the last ten patients, so the branch needs at least ten. With i = 1 and user
      // id 7, (5 + 7) % 10 is 2 and at(-3) gives the third from the end.
      const hasta = hastalar.at(-1 - ((i * 5 + kullanici.id) % 10))!
      kutuyaKoy(depo, kullanici.id, {
        kaynak,
        hastaId: hasta.id,
        baslik: `${olay} — ${hasta.ad} ${hasta.soyad} #${hasta.protokolNo}`,
        ozet,
        link: link ?? null,
        okunduMu: dk > 1000,
        createDate: format(subMinutes(new Date(), dk), 'yyyy-MM-dd HH:mm:ss'),
      })
    })
    // A day difference that can't be told counts as 0 and leaves the item unread.
    for (const olay of sonOlaylar(hastalar))
      kutuyaKoy(depo, kullanici.id, {
        ...surecBildirimi(depo, olay),
        okunduMu: (gunFarki(olay.tarih, bugun()) ?? 0) > 2,
      })
    const tipler = notTipleri(bul(depo.roller, kullanici.aktifRolId)!.ad)
    const hastaIdler = new Set(hastalar.map((h) => h.id))
    // Root notes in stored order, at most five; those at index 1 and 4 arrive read.
    depo.denetimNotlari
      .filter((n) => n.parentNoteId == null && tipler.includes(n.noteType) && hastaIdler.has(n.hastaId))
      .filter((n) => n.createdBy !== kullanici.id)
      // Those were written to somebody by name.
      .filter((n) => !birimNotuMu(n))
      .slice(0, 5)
      .forEach((n, i) => kutuyaKoy(depo, kullanici.id, { ...notBildirimi(n), okunduMu: i % 3 === 1 }))
  }
}
