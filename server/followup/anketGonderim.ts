import { katmanNo, mesajKatmani, type AnketKatmani, type LinkTipi } from '../../src/followup/anket'
import { simdiMetni } from '../../src/shared/tarih'
import type { HastaKaydi } from '../patient/tablolar'
import type { Depo } from '../store'
import { kararsizPlan } from '../treatment/planKaydi'
import { anketMesajiYaz, mesajiSonuclandir, type AnketMesajKaydi } from './anketKaydi'

/** Only mobile numbers get messages. */
export const telUygun = ({ telefon }: Pick<HastaKaydi, 'telefon'>) => /^05\d{9}$/.test(telefon)

const EN_COK_NABIZ = 10

/** What goes out by hand takes the place of the same message planned for later: nobody is asked twice. */
function gonder(
  depo: Depo,
  bekleyen: AnketMesajKaydi | undefined,
  mesaj: Parameters<typeof anketMesajiYaz>[1],
): AnketMesajKaydi {
  if (!bekleyen) return anketMesajiYaz(depo, mesaj)
  const { mesajNo, kaynak, ...alanlar } = { kaynak: 'MANUEL' as const, ...mesaj }
  return mesajiSonuclandir(depo, bekleyen, {
    ...alanlar,
    kaynak,
    durum: 'GONDERILDI',
    gonderimTarih: simdiMetni(),
  })
}

/** Sends an approved patient a layer's message; pulses are counted. */
export function katmanGonder(depo: Depo, hastaId: number, katman: AnketKatmani, mesajMetni: string) {
  const ayni = depo.anketMesajlari.filter(
    (m) => m.hastaId === hastaId && m.segment === 'ONAYLI' && mesajKatmani(m.mesajNo) === katman,
  )
  const bekleyen = ayni.find((m) => m.durum === 'BEKLIYOR')
  const mesajNo = katmanNo(katman, Math.min(EN_COK_NABIZ, ayni.length + 1))
  return gonder(depo, bekleyen, { hastaId, segment: 'ONAYLI', mesajNo, mesajMetni })
}

/** Sends somebody undecided the link to the reason survey or to the information page. */
export function linkGonder(depo: Depo, hastaId: number, linkTipi: LinkTipi, mesajMetni: string) {
  const mesajlar = depo.anketMesajlari.filter((m) => m.hastaId === hastaId && m.segment === 'KESIN')
  const mesajTip = linkTipi === 'bilgi' ? 'BILGI' : 'ANKET'
  const bekleyen = mesajlar.find((m) => m.durum === 'BEKLIYOR' && m.mesajTip === mesajTip)
  const plan = kararsizPlan(depo, hastaId)
  return gonder(depo, bekleyen, {
    hastaId,
    segment: 'KESIN',
    mesajNo: mesajlar.length + 1,
    mesajTip,
    kategori: plan?.klinikTakipDurumu ?? null,
    anchorTarih: plan?.onGorusmeTarih ?? null,
    mesajMetni,
  })
}
