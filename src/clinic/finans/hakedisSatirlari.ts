/*
 * Turns a doctor's entitlement into labelled lines of ready-made text. The method decides which
 * set of lines is built; the figures are taken as they come and nothing is calculated here. Main
 * figures keep their line even when missing, whereas those passed through `varsa` disappear.
 */
import { ondalik, paraKuruslu, tamSayi } from '../../shared/bicim'
import type { Hakedis } from './types'

interface HakedisSatiri {
  ad: string
  deger: string
  /** How the figure comes about. */
  formul?: string
  vurgulu?: boolean
  /** A line is drawn above it. */
  ayrik?: boolean
}
const tutar = (deger: number | undefined) => paraKuruslu(deger, '—')
const yuzde = (deger: number | undefined) => `%${ondalik(deger, 2, '—')}`
const varsa = (ad: string, deger: number | undefined, ek: Partial<HakedisSatiri> = {}): HakedisSatiri[] =>
  deger ? [{ ad, deger: tutar(deger), ...ek }] : []

function yeniYontem(h: Hakedis): HakedisSatiri[] {
  return [
    { ad: '1. Toplam Hakediş', deger: tutar(h.toplamHakedis), formul: '((2+3) × % yüzde) + 10 − 5', vurgulu: true },
    { ad: '2. Hastalardan Alınan Tedavi Ödemesi', deger: tutar(h.tedaviCiro) },
    { ad: '3. Hastalardan Alınan İmplant Ödemesi', deger: tutar(h.implantCiro) },
    ...varsa('4. Hastalardan Alınan Orto Ödemesi', h.ortodontiCiro),
    { ad: '5. İmplant Borcu (Dış Cerrah Ücreti)', deger: tutar(h.implantCerrahBorcu) },
    { ad: '6. Eşleştirilen İmplant Sayısı', deger: tamSayi(h.implantSay) },
    { ad: '7. Takılan İmplant Sayısı', deger: tamSayi(h.implantCerrahSay) },
    { ad: '8. Takılan İmplant (Dış Cerrah)', deger: tamSayi(h.implantYapilmayanCerrahSay) },
    { ad: '9. Hakediş Yüzdesi', deger: yuzde(h.hakedisHesapYuzdesi) },
    { ad: '10. Dış Cerrah Kazanımı', deger: tutar(h.implantCerrahDisKazanimi) },
    ...varsa('11. Hedef Anlaşma', h.hedefAnlasma, { ayrik: true }),
    ...varsa('12. Gerçekleşen Anlaşma', h.gerceklesenAnlasma, { ayrik: !h.hedefAnlasma }),
  ]
}
/**
 * Reads its percentage from `ciroYuzde`, not from the new method's field.
 */
function eskiYontem(h: Hakedis): HakedisSatiri[] {
  return [
    { ad: 'Toplam Hakediş', deger: tutar(h.toplamHakedis), vurgulu: true },
    { ad: 'Tedavi Hakedişi', deger: tutar(h.tedaviHakedis) },
    { ad: 'İmplant Hakedişi', deger: tutar(h.implantHakedis) },
    ...varsa('Orto Hakedişi', h.ortoHakedis),
    { ad: 'Hastalardan Alınan Tedavi Ödemesi', deger: tutar(h.tedaviCiro), ayrik: true },
    { ad: 'Hastalardan Alınan İmplant Ödemesi', deger: tutar(h.implantCiro) },
    ...varsa('Hastalardan Alınan Orto Ödemesi', h.ortodontiCiro),
    { ad: 'Eşleştirilen İmplant Sayısı', deger: tamSayi(h.implantSay) },
    { ad: 'Hakediş Yüzdesi', deger: yuzde(h.ciroYuzde) },
  ]
}
/**
 * Any value but 2 falls to the old method; `Number` also lets a text `'2'` pass.
 */
export const yeniYontemMi = (h: Hakedis) => Number(h.yontem) === 2
/** The entitlement line by line, as its method makes it up. */
export const hakedisSatirlari = (h: Hakedis) => (yeniYontemMi(h) ? yeniYontem(h) : eskiYontem(h))
