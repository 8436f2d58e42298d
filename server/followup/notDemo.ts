import { bildirimiOku, notuBildir } from '../mobile/bildirim'
import { denetimNotYaz } from '../patient/denetim'
import { soruMuhataplari } from '../patient/muhatap'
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
    denetimNotYaz(
      depo,
      {
        hastaId,
        noteType: 6,
        createdBy: kullanici('htb_user'),
        icerik: 'Arandı, ödemeyi ay sonunda yapacağını söyledi.',
      },
      [],
    )
}

/** The unit's notes, which every area's demo adds to, reach those they were written to; some have read theirs. */
export function notUlastirmaDemo(depo: Depo) {
  for (const [i, not] of depo.denetimNotlari.filter(birimNotuMu).entries()) {
    const hasta = bul(depo.hastalar, not.hastaId)!
    const idler = soruMuhataplari(depo, hasta, not.noteType)
    const ilk = depo.bildirimler.length
    notuBildir(depo, not, not.noteType === 4 ? idler.slice(0, 1) : idler)
    if (i % 3 === 1) depo.bildirimler.slice(ilk).forEach(bildirimiOku)
  }
}
