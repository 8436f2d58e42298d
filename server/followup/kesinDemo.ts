/*
 * Gives the demo's undecided plans a verdict from the follow-up unit and, for some, a declaration
 * by the clinic or the call centre. Both tables are walked by the plan's position and start over
 * at their end, so neighbouring plans show different cases.
 */
import type { HtbKarar } from '../../src/followup/takip'
import { bugun, gunEkle } from '../../src/shared/tarih'
import { denetimNotYaz } from '../patient/denetim'
import type { Depo } from '../store'

/**
 * Both tables have six rows, so the seventh plan gets the same pair as the first. The null rows
 * leave plans without a verdict.
 */
const KARARLAR: HtbKarar[] = [
  { htbTakipDurumu: 1, htbTakipNot: 'Yüksek potansiyel, bu hafta kapanır.' },
  { htbTakipDurumu: null, htbTakipNot: null },
  { htbTakipDurumu: 2, htbTakipNot: 'Yüzde on indirimle ikna olur.' },
  { htbTakipDurumu: 3, htbTakipNot: null },
  { htbTakipDurumu: null, htbTakipNot: null },
  { htbTakipDurumu: 4, htbTakipNot: 'Başka şehre taşındı.' },
]
/**
 * gunOnce counts back from today and sonraki forward, so a sonraki of -2 makes a call that was due
 * two days ago.
 */
type Beyan = [yazan: string, noteType: number, gunOnce: number, icerik: string, sonraki?: number]
/** Who has declared what about a patient, and in how many days the next call is due; without one he was dropped. */
const BEYANLAR: (Beyan | null)[] = [
  ['sekreter', 5, 4, 'Eşiyle konuşup karar verecek.', 3],
  null,
  ['sekreter', 5, 9, 'İki kez arandı, açmadı.', -2],
  null,
  ['sekreter', 5, 12, 'Artık aranmak istemiyor.'],
  ['dijital_user', 18, 8, 'Tedaviyi ertelemiş, takip bırakıldı.'],
]

/** What the follow-up unit and the others make of the undecided plans. */
export function kesinDemo(depo: Depo) {
  depo.planlar
    .filter((p) => p.durum === 'K')
    .forEach((plan, i) => {
      Object.assign(plan, KARARLAR[i % KARARLAR.length])
      const beyan = BEYANLAR[i % BEYANLAR.length]
      if (!beyan) return
      // Only a missing sonraki means dropped; a 0 would still be a call due today.
      const [yazan, noteType, gunOnce, icerik, sonraki] = beyan
      denetimNotYaz(
        depo,
        {
          hastaId: plan.hastaId,
          noteType,
          icerik,
          takipTipi: sonraki === undefined ? 'BIRAKILDI' : 'DEVAM',
          sonrakiTarih: sonraki === undefined ? null : gunEkle(bugun(), sonraki),
          createdBy: depo.kullanicilar.find((k) => k.kullaniciAdi === yazan)!.id,
          createDate: `${gunEkle(bugun(), -gunOnce)} 15:10:00`,
        },
        [],
      )
    })
}
