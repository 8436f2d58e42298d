import { disNoKisa } from '../treatment/dis/disNo'
import type { OlcuHali, OlcuListeSatiri, OlcuListeUyesi } from './types'

/** Members are compared in one order, whichever they came in. */
export const idSirasiyla = <T extends { id: number }>(uyeler: readonly T[]) => uyeler.toSorted((a, b) => a.id - b.id)

const ISARETLER = { O: '✓', A: '⏳', R: '✗' }
/** The clinic's verdicts, tooth by tooth: "✓ 11 12 ✗ 21". */
export const uyeKararlari = ({ uyeList }: { uyeList: readonly OlcuListeUyesi[] }) =>
  Object.entries(ISARETLER)
    .map(([kod, isaret]) => {
      const uyeler = idSirasiyla(uyeList).filter((u) => (u.durum || 'A') === kod)
      return [isaret, ...uyeler.map((u) => disNoKisa(u.disNo))]
    })
    .filter(({ length }) => length > 1)
    .flat()
    .join(' ')

/** The same for the server: each member's id and verdict. */
export const uyeHalleri = (uyeler: readonly Pick<OlcuListeUyesi, 'id' | 'durum'>[]) =>
  idSirasiyla(uyeler)
    .map(({ id, durum }) => `${id}${durum ?? ''}`)
    .join()

/** An order in a message. */
export const olcuAdi = ({ id, hastaAdSoyad }: Pick<OlcuListeSatiri, 'id' | 'hastaAdSoyad'>) =>
  `#${id} ${hastaAdSoyad ?? ''}`.trim()

type Satir = Pick<OlcuListeSatiri, 'id' | 'uyeList'> &
  Pick<OlcuHali, 'durum' | 'tip' | 'tarih' | 'doktorAdSoyad' | 'takildiTarih'> &
  Partial<Pick<OlcuHali, 'aktifAsamaDurum'>>
/** An order of a list, as the server is told that it was seen. */
export const olcuHali = (satir: Satir): Partial<OlcuHali> & { id: number } => ({
  id: satir.id,
  durum: satir.durum,
  aktifAsamaDurum: satir.aktifAsamaDurum,
  tip: satir.tip,
  tarih: satir.tarih,
  doktorAdSoyad: satir.doktorAdSoyad,
  takildiTarih: satir.takildiTarih,
  uyeler: uyeHalleri(satir.uyeList),
})
/** The orders of a change, and how they were seen. */
export const olculerGovdesi = (satirlar: readonly Satir[]) => ({
  olcuIds: satirlar.map(({ id }) => id),
  gorulenler: satirlar.map(olcuHali),
})
