/*
 * Adds two dated notes and a landline number to patients of the first branch.
 */
import { bugun, gunEkle } from '../../src/shared/tarih'
import { denetimNotYaz } from '../patient/denetim'
import type { Depo } from '../store'

/** Patients written about just under and a full week ago, and one without a mobile phone. */
export function onayliDemo(depo: Depo) {
  const onayliIdler = new Set(depo.planlar.filter((p) => p.durum === 'O').map((p) => p.hastaId))
  const notluIdler = new Set(depo.denetimNotlari.map((n) => n.hastaId))
  // Patients who already have a note are left out, so the new one is their latest. At least three
  // must remain.
  const [alti, yedi, sabit] = depo.hastalar
    .filter((h) => h.subeId === 1 && onayliIdler.has(h.id) && !notluIdler.has(h.id))
    .reverse()
  sabit.telefon = '02165550199'
  const createdBy = depo.kullanicilar.find((k) => k.kullaniciAdi === 'htb_user')!.id
  // At five past midnight, six days back is under a week all day long, while seven days back is a
  // full week from 00:05 today.
  for (const [{ id: hastaId }, gun] of [
    [alti, 6],
    [yedi, 7],
  ] as const)
    denetimNotYaz(
      depo,
      {
        hastaId,
        noteType: 6,
        createdBy,
        createDate: `${gunEkle(bugun(), -gun)} 00:05:00`,
        icerik: 'Arandı, tedavisinin gidişinden memnun.',
      },
      [],
    )
}
