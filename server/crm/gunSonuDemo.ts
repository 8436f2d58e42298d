/*
 * Fills the demo with sent days and open points that the end-of-day screens can show. acikIsler
 * prepares cases for two of the controls, and gonderilenler writes past days for each agent, using
 * the real metric and verdicti so that colours and verdicts agree. Everything is derived from an
 * agent's position and the day's distance, without chance, so the pattern is the same at each
 * start.
 */
import type { Renk } from '../../src/crm/gunSonu/gunSonu'
import { VERDICTLER } from '../../src/crm/gunSonu/gunSonu'
import { bugun, gunEkle, simdiMetni } from '../../src/shared/tarih'
import { temsilciler } from '../cekirdek'
import { denetimNotYaz } from '../patient/denetim'
import type { Depo } from '../store'
import { metrik, verdicti } from './gunSonu'
import { kesinlesmemisTakipleri } from './sayim'

const RENKLER: Renk[] = ['yesil', 'yesil', 'sari', 'kirmizi']

/** The last days as agents left them: approved, waiting for the manager, or never sent. */
function gonderilenler(depo: Depo) {
  // Text times compare like clock times. Until 18:30 today is left open and the newest sent day is
  // yesterday.
  const sonuncu = simdiMetni().slice(11) > '18:30' ? 0 : 1
  for (const [i, { id: sorumluId }] of temsilciler(depo).entries())
    for (let geri = sonuncu; geri <= 5; geri++) {
      // Days more than two back are all approved. For newer ones the remainder decides: 0 is never
      // sent, 1 approved, 2 waiting. The agent at position 1 waits for yesterday and never sent
      // the day before.
      const hal = geri > 2 ? 1 : (i + geri) % 3
      if (!hal || (!geri && !i)) continue
      // For position 1 and yesterday the indexes are 0, 1 and 2: green, green, yellow, hence one
      // point and 'İyi gün'.
      const surecRenkler = ['cevap-hizi', 'gorusme-kalitesi', 'Tempo'].map((key, n) =>
        metrik(key, RENKLER[(i * 3 + geri + n * i) % RENKLER.length]),
      )
      const verdict = verdicti(surecRenkler)
      const { renk: verdictRenk, performans } = VERDICTLER[verdict]
      depo.crmGunSonlari.push({
        id: depo.yeniId(),
        sorumluId,
        tarih: gunEkle(bugun(), -geri),
        status: hal === 1 ? 'APPROVED' : 'SUBMITTED',
        ozet: {
          verdict,
          verdictRenk,
          surecRenkler,
          ...(i % 4 && {
            kalanIsler: { aranmayan: i + 2, donulecek: 3, aciklama: 'Öğleden sonra atandı, yarın ilk iş aranacak.' },
          }),
          ...(hal === 1 && {
            yonetici: {
              performans,
              yarinOdak: i % 2 ? 'takip' : 'hiz',
              yorum: i % 3 ? 'Eline sağlık. Yarın güne takip aramalarıyla başlayalım.' : '',
            },
          }),
        },
      })
    }
}

/** A question nobody has answered, and a lead given up without a contact. */
function acikIsler(depo: Depo) {
  const [sorulan] = kesinlesmemisTakipleri(depo, temsilciler(depo)[0].id)
  if (sorulan) {
    const yazan = depo.kullanicilar.find((k) => k.kullaniciAdi === 'htb_user')!.id
    const icerik = 'Hasta taksit seçeneklerini soruyor, arar mısınız?'
    denetimNotYaz(depo, { hastaId: sorulan.hasta.id, noteType: 11, icerik, createdBy: yazan }, [])
  }

  // Ten days is longer than the seven that the control looks back, so the chosen lead is sure to
  // have no recent contact.
  const eski = gunEkle(bugun(), -10)
  const sessiz = depo.adaylar.find(
    (a) =>
      a.durumu === 4 &&
      !depo.aramaKaydiOlmayanlar.includes(a.sorumluId!) &&
      !depo.aramaKayitlari.some((x) => x.adayId === a.id && x.callDate > eski) &&
      !depo.chatMesajlari.some((m) => m.adayId === a.id && m.createDate > eski),
  )
  if (!sessiz) return
  // This reason isn't among those that excuse a missing contact. Together with today's note of
  // status 2 it makes the lead appear under 'aramasiz-olumsuz'.
  sessiz.olumsuzKategori = 'FIYAT_PAHALI'
  depo.gorusmeNotlari.push({
    id: depo.yeniId(),
    adayId: sessiz.id,
    userId: sessiz.sorumluId!,
    durumu: 2,
    icerik: '',
    olumsuzKategori: sessiz.olumsuzKategori,
    createDate: simdiMetni(),
  })
}

export function crmGunSonuDemo(depo: Depo) {
  acikIsler(depo)
  gonderilenler(depo)
}
