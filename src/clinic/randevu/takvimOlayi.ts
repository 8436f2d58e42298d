import type { EventInput } from '@fullcalendar/core'
import { saatGoster } from '../../shared/tarih'
import { hastaAdi, hekimAdi, kalemRengi, saatAraligi, tipAdi, type Kalem } from './takvim'
import './takvimOlayi.css'

/** How an appointment looks in the grid, which calls it an event. */

const DURUM_ISARETI: Record<string, string> = { R: ' ✓', A: ' ✕' }

/** The appointment behind an event. */
export const kalemi = (olay: { extendedProps: Record<string, unknown> }) => olay.extendedProps.kalem as Kalem

/** Stays the same when the appointment changes, by which its element is found again. */
export const olayId = ({ tur, kayit }: Kalem) => `${tur === 'crm' ? 'x' : 'c'}${kayit.id}`

export function olay(kalem: Kalem, tumHekimler: boolean, tasiniyor: (id: number) => boolean) {
  const { tur, kayit } = kalem
  const { zemin, kenar, yazi } = kalemRengi(kalem, tumHekimler)
  const alanlar = {
    start: kayit.baslamaTarih.replace(' ', 'T'),
    end: kayit.bitisTarih?.replace(' ', 'T'),
    backgroundColor: zemin,
    borderColor: kenar,
    textColor: yazi,
    editable: tur === 'crm' || !tasiniyor(kayit.id),
    extendedProps: { kalem },
  }
  // What keeps its id keeps its element: only what has changed is drawn anew.
  return { ...alanlar, id: JSON.stringify(alanlar) } satisfies EventInput
}

/** Texts become text nodes, so that a name is never markup. */
function parca(ad: string, metin: string) {
  const el = document.createElement(ad)
  el.textContent = metin
  return el
}
export function icerik(olay: { start: Date | null; extendedProps: Record<string, unknown> }, tumHekimler: boolean) {
  const kalem = kalemi(olay)
  const { tur, kayit } = kalem
  const isaret = DURUM_ISARETI[kayit.durum ?? ''] ?? ''
  const kutu = parca('div', '')
  if (tur === 'crm')
    kutu.append(parca('b', hastaAdi(kalem) + isaret), parca('small', kayit.doktorAdSoyad || kayit.sorumluAd || ''))
  else
    kutu.append(
      // While it is dragged, the time at which it would land.
      parca('time', saatGoster(olay.start) + isaret),
      ...(tumHekimler && kayit.doktorAdSoyad ? [parca('i', kayit.doktorAdSoyad)] : []),
      parca('b', hastaAdi(kalem)),
    )
  return kutu
}
export const ipucu = (kalem: Kalem) =>
  [saatAraligi(kalem.kayit), hastaAdi(kalem), hekimAdi(kalem), tipAdi(kalem.kayit.randevuTipi), kalem.kayit.aciklama]
    .filter(Boolean)
    .join(' · ')
