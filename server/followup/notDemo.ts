import { simdiMetni } from '../../src/shared/tarih'
import { bildirimiOku, notuBildir } from '../mobile/bildirim'
import { crmSorumlusu, planHekimi, sekreterMi, sorumluIdler, subeKullanicilari } from '../patient/muhatap'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { birimNotuMu } from './not'

/** The first branch has two clinic supervisors, the second one, the others none. */
const SORUMLULAR: [subeId: number, kullaniciAdi: string][] = [
  [1, 'klinik_sorumlu'],
  [1, 'mudur'],
  [2, 'klinik_sorumlu'],
]

/** Who supervises which clinic, and notes that the unit wrote for itself. */
export function notDemo(depo: Depo) {
  const kullanici = (ad: string) => depo.kullanicilar.find((k) => k.kullaniciAdi === ad)!.id
  depo.subeKlinikSorumlulari = SORUMLULAR.map(([subeId, ad]) => ({
    id: depo.yeniId(),
    subeId,
    kullaniciId: kullanici(ad),
  }))
  const onayliIdler = new Set(depo.planlar.filter((p) => p.durum === 'O').map((p) => p.hastaId))
  for (const hastaId of [...onayliIdler].filter((_, i) => i % 9 === 4))
    depo.denetimNotlari.push({
      id: depo.yeniId(),
      hastaId,
      noteType: 6,
      createdBy: kullanici('htb_user'),
      parentNoteId: null,
      takipTipi: null,
      sonrakiTarih: null,
      createDate: simdiMetni(),
      icerik: 'Arandı, ödemeyi ay sonunda yapacağını söyledi.',
    })
}

/** The unit's notes, which every area's demo adds to, reach those they were written to; some have read theirs. */
export function notUlastirmaDemo(depo: Depo) {
  for (const [i, not] of depo.denetimNotlari.filter((n) => birimNotuMu(depo, n)).entries()) {
    const hasta = bul(depo.hastalar, not.hastaId)!
    const alicilar: Record<number, () => (number | undefined)[]> = {
      2: () => {
        const hekimId = planHekimi(depo, hasta)?.id ?? hasta.muayeneDoktorId
        return depo.kullanicilar.filter((k) => hekimId != null && k.doktorId === hekimId).map((k) => k.id)
      },
      4: () => [subeKullanicilari(depo, hasta.subeId).find((k) => sekreterMi(depo, k))?.id],
      11: () => [crmSorumlusu(depo, hasta)?.id],
      15: () => sorumluIdler(depo, hasta),
    }
    const idler = (alicilar[not.noteType]?.() ?? []).flatMap((id) => id ?? [])
    const ilk = depo.bildirimler.length
    notuBildir(depo, not, idler)
    if (i % 3 === 1) depo.bildirimler.slice(ilk).forEach(bildirimiOku)
  }
}
