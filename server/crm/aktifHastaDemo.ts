/*
 * Fills the follow-up fields of the undecided plans and writes survey messages for their patients.
 * The patients are sorted by plan day, and two counters then spread the cases: the overall
 * position picks the states on the plan, the position within the branch picks a message list from
 * ANKETLER. The patients and plans must already be in the store.
 */
import { bugun, gunEkle, simdiMetni } from '../../src/shared/tarih'
import { anketMesajiYaz, bosCevap, type AnketCevapKaydi, type AnketMesajKaydi } from '../followup/anketKaydi'
import { DEMO_KOK, planAnketMetni } from '../followup/anketMetni'
import type { Depo } from '../store'
import { klinikHastalari, planGunu } from './sayim'

type Cevap = Pick<AnketCevapKaydi, 'tip' | 'secenekler'> & Partial<AnketCevapKaydi>
/**
 * gunOnce counts days back from today, so a negative number is a message planned for the future. A
 * missing durum means that the message went out.
 */
type Durum = Pick<AnketMesajKaydi, 'mesajTip' | 'kaynak'> &
  Partial<Pick<AnketMesajKaydi, 'durum' | 'iptalNedeni' | 'islenmedi'>> & { gunOnce: number; cevap?: Cevap }
/** What the messages to the undecided have come to; nothing for those who got none. */
const ANKETLER: Durum[][] = [
  [
    {
      mesajTip: 'ANKET',
      kaynak: 'MANUEL',
      gunOnce: 3,
      cevap: { tip: 1, secenekler: '1,6,2', genel: 'Taksit olursa gelirim.' },
    },
    { mesajTip: 'GERI_KAZANIM', kaynak: 'OTO', gunOnce: -4, durum: 'DURDU', iptalNedeni: 'CEVAP' },
  ],
  [],
  [
    { mesajTip: 'ANKET', kaynak: 'OTO', gunOnce: 2 },
    { mesajTip: 'GERI_KAZANIM', kaynak: 'OTO', gunOnce: -5, durum: 'BEKLIYOR' },
  ],
  [
    { mesajTip: 'BILGI', kaynak: 'MANUEL', gunOnce: 1, cevap: { tip: 3, secenekler: '1, 2' } },
    { mesajTip: 'ANKET', kaynak: 'OTO', gunOnce: 9 },
  ],
  [
    { mesajTip: 'BILGI', kaynak: 'MANUEL', gunOnce: 0 },
    { mesajTip: 'ANKET', kaynak: 'OTO', gunOnce: 12, islenmedi: true },
    { mesajTip: 'GERI_KAZANIM', kaynak: 'OTO', gunOnce: 1, durum: 'IPTAL', iptalNedeni: 'KATEGORI' },
  ],
  [
    { mesajTip: 'ANKET', kaynak: 'OTO', gunOnce: 4, cevap: { tip: -1, secenekler: '' } },
    { mesajTip: 'BILGI', kaynak: 'OTO', gunOnce: 0, durum: 'DURDU', iptalNedeni: 'RANDEVU' },
  ],
  [],
  [
    {
      mesajTip: 'ANKET',
      kaynak: 'MANUEL',
      gunOnce: 5,
      cevap: { tip: 1, secenekler: '8', diger: 'Yurt dışına taşınıyorum' },
    },
  ],
]

/** The undecided patients, the latest first, in every state that the call centre's follow-up knows. */
export function aktifHastaDemo(depo: Depo) {
  // Dates are compared as text, so these two bounds enclose every four-digit year.
  const hepsi = klinikHastalari(depo, { sorumluId: null, aralik: { bas: '0000', bit: '9999' } })
  const kararsizlar = hepsi
    .flatMap(({ hasta, kararsiz }) => (kararsiz ? [{ hasta, plan: kararsiz }] : []))
    .sort((a, b) => planGunu(b.plan).localeCompare(planGunu(a.plan)))
  // Counts per branch: the first patient gets -1 + 1 = 0, the next 1. With eight lists, the ninth
  // patient of a branch starts again at the first.
  const subedeki: Record<number, number> = {}
  for (const [i, { hasta, plan }] of kararsizlar.entries()) {
    // Every branch has them all.
    const sira = (subedeki[hasta.subeId] = (subedeki[hasta.subeId] ?? -1) + 1)
    // Steps through the five values by position, so the sixth patient is again without a state.
    plan.crmTakipDurumu = [null, 4, 1, 2, 3][i % 5]
    // A clinic state that is already set is kept, even if it is 0; only a missing one is filled
    // with 0 to 6.
    plan.klinikTakipDurumu ??= i % 7
    plan.crmTakipNot = plan.crmTakipDurumu === 4 ? 'Maaş gününden sonra gelecek' : null
    if (i % 4 === 2) plan.crmManagerNot = 'İndirim için müdürle görüşülsün, haftaya sonucu yazın.'
    // A landline takes no messages.
    if (i === 6) hasta.telefon = '02125550199'
    // gunOnce and cevap are taken out here so that the spread below passes on only fields of the
    // message record.
    for (const [n, { gunOnce, cevap = null, ...mesaj }] of ANKETLER[sira % ANKETLER.length].entries()) {
      const gun = gunEkle(bugun(), -gunOnce)
      const gitti = !mesaj.durum
      // A message of today gets the present moment, because 11:05 might still lie ahead.
      const an = gunOnce ? `${gun} 11:05:00` : simdiMetni()
      // Messages with a durum keep their planned date but have neither a sending date nor a text.
      // An answer starts from the blank one, is dated 19:40 of the same day, and its own fields
      // win over both.
      anketMesajiYaz(depo, {
        hastaId: hasta.id,
        segment: 'KESIN',
        mesajNo: n + 1,
        ...mesaj,
        kategori: plan.klinikTakipDurumu,
        anchorTarih: planGunu(plan),
        planlananTarih: an,
        gonderimTarih: gitti ? an : null,
        mesajMetni: gitti ? planAnketMetni(mesaj.mesajTip === 'ANKET' ? 'anket' : 'bilgi', hasta, DEMO_KOK) : null,
        cevap: cevap && { ...bosCevap(), tarih: `${gun} 19:40:00`, ...cevap },
      })
    }
  }
}
