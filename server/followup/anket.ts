/*
 * Sends surveys by hand to patients of a branch, previews them and lists what a patient was sent
 * or will get. Both sending routes check the body first, then hand a callback to one shared
 * function, which picks the patients and counts those left out; the callback writes each patient's
 * text and stores the message. Approved patients get layer messages, undecided ones a link. The
 * role check in the middle covers the routes registered after it under its path, so a new one
 * there must stand below it.
 */
import { Hono } from 'hono'
import type { AnketKatmani, LinkTipi } from '../../src/followup/anket'
import { bolumdeMi } from '../../src/followup/bolumler'
import type { AnketGonderimSonucu, AnketOnizleme } from '../../src/followup/anket/types'
import { raporOkurMu } from '../../src/shared/oturum/roller'
import { bugun, gunEkle, gunMetni } from '../../src/shared/tarih'
import { govdeOku, idListesi, metin, rakam, type Govde } from '../girdi'
import { reddet } from '../hata'
import { rolGerekli, subeGerekli, type Baglam, type Ortam } from '../kimlik'
import { hastaGerekli } from '../patient/hasta'
import type { HastaKaydi } from '../patient/tablolar'
import type { Depo } from '../store'
import { kararsizPlan } from '../treatment/planKaydi'
import { katmanGonder, linkGonder, telUygun } from './anketGonderim'
import { gonderildiMi, surecSatiri, type AnketMesajKaydi } from './anketKaydi'
import { anketLinki, DEMO_KOK, katmanMetni, kok, LINK_GOVDELERI, linkli, planAnketMetni, SABLONLAR } from './anketMetni'

/** A message may fill several text messages, not a letter. */
const EN_UZUN = 1000
/**
 * `hasOwn` accepts only the table's own keys; a plain lookup would let inherited names such as
 * `toString` through.
 */
const katmanOku = (tip: unknown) =>
  Object.hasOwn(SABLONLAR, metin(tip)) ? (metin(tip) as AnketKatmani) : reddet(400, 'Anket tipi geçersiz')
const linkTipiOku = (tip: unknown) =>
  Object.hasOwn(LINK_GOVDELERI, metin(tip)) ? (metin(tip) as LinkTipi) : reddet(400, 'Anket tipi geçersiz')

/** Surveys sent by hand, and what a patient's own process shows. */
export function anketRoutes(depo: Depo) {
  const app = new Hono<Ortam>()

  app.get('/api/v2/htb/anket-oto/hasta-surec/:id', (c) => {
    const { id } = hastaGerekli(c, depo)
    // What was stopped will not come any more.
    const mesajlar = depo.anketMesajlari.filter((m) => m.hastaId === id && (gonderildiMi(m) || m.durum === 'BEKLIYOR'))
    // Sent messages are placed by when they went out, waiting ones by their plan, so both sort
    // into one timeline.
    const an = (m: AnketMesajKaydi) => m.gonderimTarih ?? m.planlananTarih
    // Demo texts were stored with a fixed root in their links; it is exchanged for that of the
    // request on a copy, and the stored text stays as it is.
    return c.json(
      mesajlar
        .sort((a, b) => an(a).localeCompare(an(b)))
        .map((m) => surecSatiri({ ...m, mesajMetni: m.mesajMetni?.replace(DEMO_KOK, kok(c)) ?? null })),
    )
  })

  // The patient card sends surveys as well, whoever opens it.
  app.use('/api/v2/htb/anket/*', async (c, next) => {
    rolGerekli(c, raporOkurMu)
    await next()
  })
  app.get('/api/v2/htb/anket/segment2-sablonlar', (c) => c.json(SABLONLAR))

  /** Sends to those patients of the branch who can be reached, and counts the others. */
  function topluGonder(c: Baglam, govde: Govde, gonder: (hasta: HastaKaydi) => unknown): AnketGonderimSonucu {
    const subeId = subeGerekli(c, rakam(govde.subeId))
    // A set, so that an id given twice is sent to once and doesn't distort the count of those left
    // out.
    const istenen = new Set(idListesi(govde.hastaIds))
    const uygunlar = depo.hastalar.filter((h) => istenen.has(h.id) && h.subeId === subeId && !h.silindi && telUygun(h))
    uygunlar.forEach(gonder)
    // Unknown, deleted and unreachable patients and those of another branch are all counted here
    // without a reason. For ids 5, 5 and 7, where 7 has no mobile number, the answer is 1 sent and
    // 1 left out.
    return { gonderilen: uygunlar.length, atlanan: istenen.size - uygunlar.length }
  }
  app.post('/api/v2/htb/anket/segment2-gonder', async (c) => {
    const govde = await govdeOku(c)
    const katman = katmanOku(govde.tip)
    // An empty text becomes undefined, which equals leaving the argument out, as the preview does.
    const sablon = metin(govde.mesaj, EN_UZUN) || undefined
    return c.json(
      topluGonder(c, govde, (hasta) =>
        katmanGonder(depo, hasta.id, katman, katmanMetni(katman, hasta, kok(c), sablon)),
      ),
    )
  })
  app.post('/api/v2/htb/anket/link-gonder', async (c) => {
    const govde = await govdeOku(c)
    const tip = linkTipiOku(govde.linkTipi)
    const mesaj = metin(govde.mesaj, EN_UZUN)
    const tamMesaj = metin(govde.tamMesaj, EN_UZUN)
    // Either text is enough. If both come, the full one wins and gets the patient's own link; the
    // other is only a body for `planAnketMetni` to build on.
    if (!mesaj && !tamMesaj) return reddet(400, 'Mesaj zorunlu.')
    return c.json(
      topluGonder(c, govde, (hasta) =>
        linkGonder(
          depo,
          hasta.id,
          tip,
          tamMesaj ? linkli(tamMesaj, anketLinki(tip, hasta.id, kok(c))) : planAnketMetni(tip, hasta, kok(c), mesaj),
        ),
      ),
    )
  })

  app.post('/api/v2/htb/anket/onizle', async (c) => {
    const govde = await govdeOku(c)
    const hasta = hastaGerekli(c, depo, rakam(govde.hastaId) ?? 0)
    const ortak = { telUygun: telUygun(hasta), telefon: hasta.telefon }
    const tip = metin(govde.tip)
    // One approved plan is enough, and it outweighs any undecided one the patient also has.
    const onayli = depo.planlar.some((p) => p.hastaId === hasta.id && p.durum === 'O')
    // Without either kind of plan there is no stream to preview, but the card still learns whether
    // the number can get messages.
    if (!onayli && !kararsizPlan(depo, hasta.id))
      return c.json({ ...ortak, segment: null, segmentAd: '', mesaj: '', link: '' } satisfies AnketOnizleme)
    if (onayli) {
      // Anything but B or C is previewed as the first layer, not refused as it is when sending.
      const katman = tip === 'B' || tip === 'C' ? tip : 'A'
      return c.json({
        ...ortak,
        segment: 'ONAYLI',
        segmentAd: 'Onaylı Süreç',
        mesaj: ortak.telUygun ? katmanMetni(katman, hasta, kok(c)) : '',
        link: anketLinki(katman, hasta.id, kok(c)),
      } satisfies AnketOnizleme)
    }
    // The preview takes this type in capitals, while sending expects the lower-case keys of
    // `LINK_GOVDELERI`. Other values fall back to the reason survey.
    const linkTipi = tip === 'BILGI' ? 'bilgi' : 'anket'
    return c.json({
      ...ortak,
      segment: 'KESIN',
      segmentAd: 'Kesinleşmemiş',
      mesaj: ortak.telUygun ? planAnketMetni(linkTipi, hasta, kok(c)) : '',
      link: anketLinki(linkTipi, hasta.id, kok(c)),
      mesajGovde: LINK_GOVDELERI[linkTipi],
      linkTipi,
    } satisfies AnketOnizleme)
  })

  /** Shows messages of a branch on lists and cards that were sent without being noted there. */
  function isle(subeId: number, hangileri: (m: AnketMesajKaydi) => boolean) {
    const islenecekler = depo.anketMesajlari.filter((m) => m.islenmedi && m.subeId === subeId && hangileri(m))
    // The filter hands out the stored records themselves, so removing the mark here is what makes
    // `gonderildiMi` true for them. A second run finds none and reports 0.
    for (const mesaj of islenecekler) delete mesaj.islenmedi
    return { eklendi: islenecekler.length }
  }
  app.post('/api/v2/htb/anket/segment2-backfill-bugun', async (c) => {
    rolGerekli(c, (rol) => bolumdeMi(rol, ['ONAYLI']))
    const subeId = subeGerekli(c, rakam((await govdeOku(c)).subeId))
    return c.json(isle(subeId, (m) => m.segment === 'ONAYLI' && gunMetni(m.gonderimTarih) === bugun()))
  })
  app.post('/api/v2/htb/anket/kesin-backfill', async (c) => {
    rolGerekli(c, (rol) => bolumdeMi(rol, ['KESIN']))
    const govde = await govdeOku(c)
    const subeId = subeGerekli(c, rakam(govde.subeId))
    // The first day is included: with 7 on the 10th, messages from the 3rd on are taken, which is
    // eight calendar days.
    const ilkGun = gunEkle(bugun(), -(rakam(govde.gunSayisi) ?? 365))
    return c.json(isle(subeId, (m) => m.segment === 'KESIN' && gunMetni(m.gonderimTarih) >= ilkGun))
  })
  return app
}
