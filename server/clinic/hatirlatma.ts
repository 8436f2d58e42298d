/*
 * Sums up a branch's open instalments that are due tomorrow, due today or late, with the rows to
 * show for each group. `hatirlatmaOzeti` narrows the patients, turns their instalments into dated
 * rows, sorts these and lets `grup` split them by day. The route decides whose patients are seen
 * by passing either a doctor's id or null for the whole branch.
 */
import { Hono } from 'hono'
import type { HatirlatmaOzet, HatirlatmaSatir } from '../../src/clinic/cerceve/hatirlatma'
import { tahsilatOkurMu } from '../../src/payments/tahsilat/haklar'
import { acikMi, alinacak } from '../../src/payments/taksit/taksit'
import { paraTopla } from '../../src/shared/liste/liste'
import { bugun, gunEkle, gunFarki, simdiMetni, type Gun } from '../../src/shared/tarih'
import { rakam } from '../girdi'
import { rolGerekli, subeGerekli, type Ortam } from '../kimlik'
import { hastaDepolari } from '../patient/dizin'
import { hastaTaksitleri } from '../payments/taksitKaydi'
import type { Depo } from '../store'

/** A branch's instalments that are late or due by tomorrow; a doctor sees those of the own patients. */
function hatirlatmaOzeti(depo: Depo, subeId: number, doktorId: number | null): HatirlatmaOzet {
  const bugunku = bugun()
  const yarin = gunEkle(bugunku, 1)
  const simdi = simdiMetni()
  // A coarse selection, so that instalments are worked out only for patients with something dated
  // by tomorrow. Whether it is still open is tested per instalment below.
  const vadeliler = new Set(depo.planlananOdemeler.filter((s) => s.tarih <= yarin).map((s) => s.hastaId))
  // One treatment by the doctor is enough to make a patient the doctor's own. With a null
  // `doktorId` this set isn't consulted.
  const kendiHastalari = new Set(depo.tedaviler.filter((t) => t.doktorId === doktorId).map((t) => t.hastaId))

  const kendi = hastaDepolari(depo)
  const satirlar = depo.hastalar
    .filter((h) => h.subeId === subeId && !h.silindi && vadeliler.has(h.id))
    .filter((h) => doktorId === null || kendiHastalari.has(h.id))
    .flatMap((hasta) => {
      // The earliest appointment still to come, cut to the minute. Without one it is undefined,
      // and the row then has no `sonrakiRandevuTarih` at all.
      const sonraki = kendi(hasta.id)
        .randevular.filter((r) => r.randevuTipi !== 'ARAMA' && r.baslamaTarih > simdi)
        .map((r) => r.baslamaTarih.slice(0, 16))
        .sort()[0]
      return hastaTaksitleri(kendi(hasta.id), hasta.id)
        .filter((s) => s.tarih <= yarin && acikMi(s) && alinacak(s) > 0.5)
        .map((s) => ({
          tarih: s.tarih,
          satir: {
            detayId: s.id,
            hastaId: hasta.id,
            hastaAd: `${hasta.ad} ${hasta.soyad}`,
            hastaTel: hasta.telefon,
            kalan: alinacak(s),
            ...(sonraki && { sonrakiRandevuTarih: sonraki }),
          } satisfies HatirlatmaSatir,
        }))
    })
    .sort((a, b) => a.tarih.localeCompare(b.tarih))

  // Counts instalments, not patients: someone with 200 and 300 overdue appears twice, giving
  // `sayi` 2 and `tutar` 500.
  const grup = (uygun: (tarih: Gun) => boolean) => {
    const hastalar = satirlar.filter((s) => uygun(s.tarih)).map((s) => s.satir)
    return { hastalar, sayi: hastalar.length, tutar: paraTopla(hastalar, (s) => s.kalan) }
  }
  const yarinki = grup((t) => t === yarin)
  const bugunkuler = grup((t) => t === bugunku)
  const geciken = grup((t) => t < bugunku)
  // `satirlar[0]` is the oldest late instalment only because the rows were sorted by date. With
  // none late, spreading 0 adds no field.
  return {
    yarinSayi: yarinki.sayi,
    yarinTutar: yarinki.tutar,
    yarinHastalar: yarinki.hastalar,
    bugunSayi: bugunkuler.sayi,
    bugunTutar: bugunkuler.tutar,
    bugunHastalar: bugunkuler.hastalar,
    gecikmisSayi: geciken.sayi,
    gecikmisTutar: geciken.tutar,
    gecikmisHastalar: geciken.hastalar,
    ...(geciken.sayi && { enEskiGecikmeGun: gunFarki(satirlar[0].tarih, bugunku) ?? 0 }),
  }
}

export function hatirlatmaRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.get('/api/v2/klinik/tahsilat/hatirlatma-ozet', (c) => {
    rolGerekli(c, tahsilatOkurMu)
    const subeId = subeGerekli(c, rakam(c.req.query('subeId')))
    // A doctor's account without a `doktorId` is given 0 rather than null, because null would open
    // the whole branch's patients.
    return c.json(
      hatirlatmaOzeti(depo, subeId, c.get('rol') === 'ROLE_DOKTOR' ? (c.get('kullanici').doktorId ?? 0) : null),
    )
  })
  return app
}
