/*
 * Adds the same five calls to every branch, as appointments of type ARAMA on the ordinary
 * appointment list. Branches, patients and users must be in the store beforehand, including the
 * user sekreter, who is entered as their creator.
 */
import { ARAMA_SURESI, bitisSaati } from '../../src/patient/randevu/randevu'
import { bugun, gunEkle, haftaBasi } from '../../src/shared/tarih'
import type { Depo } from '../store'

/** Call-backs still to be made: some at the same hour today, one that was missed on Monday and one yesterday. */
export function aramaDemo(depo: Depo) {
  // On a Monday the first entry falls on today, and on a Tuesday it shares its day with the
  // second.
  const ARAMALAR = [
    [haftaBasi(), '16:00', 'Fiyat için düşünecekti'],
    [gunEkle(bugun(), -1), '17:15', 'Ağrısı geçti mi diye sorulacak'],
    [bugun(), '11:00', 'Tedavi kararı sorulacak'],
    [bugun(), '11:00', 'Kontrole çağrılacak'],
    [bugun(), '11:05', 'Röntgen sonucu anlatılacak'],
  ] as const
  for (const sube of depo.subeler) {
    const hastalar = depo.hastalar.filter((h) => h.subeId === sube.id && !h.silindi)
    ARAMALAR.forEach(([gun, saat, aciklama], i) => {
      // Patients are taken backwards from the last but one, a different one for each call. With
      // five calls, a branch needs at least six patients who are not deleted.
      const hasta = hastalar[hastalar.length - 2 - i]
      depo.randevular.push({
        id: depo.yeniId(),
        subeId: sube.id,
        hastaId: hasta.id,
        doktorId: hasta.muayeneDoktorId ?? null,
        randevuTipi: 'ARAMA',
        baslamaTarih: `${gun} ${saat}:00`,
        bitisTarih: `${gun} ${bitisSaati(saat, ARAMA_SURESI)}:00`,
        aciklama,
        durum: 'B',
        createdBy: depo.kullanicilar.find((k) => k.kullaniciAdi === 'sekreter')!.id,
      })
    })
  }
}
