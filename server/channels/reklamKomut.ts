/*
 * Carries out commands on one set or ad of the platform. setIstegi and reklamIstegi open the
 * routes: they check the role, read the body, find our record and then its platform twin, refusing
 * when there is no tie or the account is closed. A command then validates its own fields, changes
 * the platform's record and copies that back to ours, so our values come from that record and not
 * from the request. Messages are the exception, being kept on the platform alone. Routes that only
 * read pass the same checks.
 */
import { Hono } from 'hono'
import { refOku, refYaz } from '../../src/channels/reklam/ref'
import type { Cinsiyet, GeoSonuc, PrefilledMesaj, ReklamHedefleme } from '../../src/channels/reklam/types'
import { icerir } from '../../src/shared/metin'
import { govdeOku, metin, rakam, type Govde } from '../girdi'
import { reddet } from '../hata'
import type { Baglam, Ortam } from '../kimlik'
import type { Depo } from '../store'
import {
  metaReklami,
  metaSeti,
  reklamGerekli,
  reklamiKopyala,
  reklamYetkisi,
  setGerekli,
  setiKopyala,
  setiYenile,
  setYaniti,
} from './reklam'

/** The places that the platform knows; [key, name, region, type]. */
const YERLER: readonly GeoSonuc[] = (
  [
    ['3401', 'İstanbul', '', 'region'],
    ['4101', 'Kocaeli', '', 'region'],
    ['1601', 'Bursa', '', 'region'],
    ['7100', 'İstanbul', 'İstanbul', 'city'],
    ['7120', 'İzmit', 'Kocaeli', 'city'],
    ['7121', 'Gebze', 'Kocaeli', 'subcity'],
    ['7101', 'Kadıköy', 'İstanbul', 'subcity'],
    ['7102', 'Şişli', 'İstanbul', 'subcity'],
    ['7103', 'Ataşehir', 'İstanbul', 'subcity'],
    ['7104', 'Üsküdar', 'İstanbul', 'subcity'],
    ['7105', 'Beşiktaş', 'İstanbul', 'subcity'],
    ['9201', 'Moda', 'İstanbul', 'neighborhood'],
    ['9202', 'Kadıköy Merkez', 'İstanbul', 'neighborhood'],
    ['9203', 'Nişantaşı', 'İstanbul', 'neighborhood'],
  ] as const
).map(([key, name, region, type]) => ({ key, name, region, type }))

/**
 * A missing aktif or the text 'true' is refused, so a malformed request can't pause a set or ad by
 * being falsy.
 */
const aktifMi = ({ aktif }: Govde): boolean => (typeof aktif === 'boolean' ? aktif : reddet(400, 'İstek okunamadı'))

const CINSIYETLER: readonly string[] = ['Hepsi', 'Erkek', 'Kadın'] satisfies Cinsiyet[]
const yerYok = () => reddet(409, 'Konumlar bu arada değişmiş, hedeflemeyi yeniden okuyun')

/** The targeting with what a request names, which is all that stays; a place is kept as it was or comes from the search. */
function hedefOku(eski: ReklamHedefleme, govde: Govde): ReklamHedefleme {
  const [ageMin, ageMax] = [rakam(govde.ageMin), rakam(govde.ageMax)]
  // 13 and 65 are both allowed, and so is a single age such as 30 to 30.
  if (!ageMin || !ageMax || ageMin < 13 || ageMax > 65 || ageMin > ageMax) return reddet(400, 'Yaş aralığı geçersiz')
  const cinsiyet = metin(govde.cinsiyet)
  if (!CINSIYETLER.includes(cinsiyet)) return reddet(400, 'Cinsiyet geçersiz')

  function liste(ad: 'locations' | 'cities' | 'regions' | 'neighborhoods'): Govde[] {
    const yerler = govde[ad]
    // A missing list is refused instead of read as empty, as an empty one means that those places
    // go.
    const okunur = Array.isArray(yerler) && yerler.every((yer) => yer && typeof yer === 'object')
    return okunur ? yerler : reddet(400, 'İstek okunamadı')
  }
  const yaricap = (yer: Govde): number => {
    const km = rakam(yer.radius)
    return km && km >= 1 && km <= 80 ? km : reddet(400, 'Yarıçap 1-80 km olmalı')
  }
  // Places in the present targeting come first, so one that YERLER lacks can stay. A new one must
  // be of a fitting type: region 3401 sent under cities is refused unless the cities already hold
  // that key.
  const bul = <T extends { key: string }>(eskiler: readonly T[], turler: readonly string[], { key }: Govde) =>
    eskiler.find((yer) => yer.key === key) ??
    YERLER.find((yer) => yer.key === key && turler.includes(yer.type)) ??
    yerYok()

  const hedef: ReklamHedefleme = {
    ageMin,
    ageMax,
    cinsiyet: cinsiyet as Cinsiyet,
    locations: liste('locations').map((yer, idx) => {
      // Circles go by their old idx and are then numbered anew: keeping just idx 1 of two makes it
      // idx 0. A later write must therefore use freshly read numbers, and no circle can be added
      // this way.
      const daire = eski.locations.find((d) => d.idx === yer.idx) ?? yerYok()
      return { ...daire, idx, radius: yaricap(yer) }
    }),
    cities: liste('cities').map((yer) => {
      const { key, name, region } = bul(eski.cities, ['city', 'subcity'], yer)
      // Name and region come from the known place, not the request; picking the fields leaves out
      // the type of a search result.
      return { key, name, region, radius: yaricap(yer) }
    }),
    regions: liste('regions').map((yer) => {
      const { key, name } = bul(eski.regions, ['region'], yer)
      return { key, name }
    }),
    neighborhoods: liste('neighborhoods').map((yer) => {
      const { key, name, region } = bul(eski.neighborhoods, ['neighborhood'], yer)
      return { key, name, region }
    }),
    korunanGeo: eski.korunanGeo,
  }
  // Counts the four lists together, so one may be emptied while another still has a place.
  const adet = hedef.locations.length + hedef.cities.length + hedef.regions.length + hedef.neighborhoods.length
  return adet ? hedef : reddet(400, 'En az bir konum kalmalı')
}

/** Commands to the advertising platform: each changes the set or ad there, then our copy of it. */
export function reklamKomutRoutes(depo: Depo) {
  const app = new Hono<Ortam>().basePath('/api/crm/reklam-komuta')
  /** The set that a command is about. */
  async function setIstegi(c: Baglam) {
    reklamYetkisi(c)
    const govde = await govdeOku(c)
    const set = setGerekli(depo, rakam(govde.reklamSetiId))
    return { govde, set, meta: metaSeti(depo, set) }
  }
  async function reklamIstegi(c: Baglam) {
    reklamYetkisi(c)
    const govde = await govdeOku(c)
    const reklam = reklamGerekli(depo, rakam(govde.reklamId))
    return { govde, reklam, meta: metaReklami(depo, reklam) }
  }

  app.post('/set-canliyi-cek', async (c) => {
    const { set, meta } = await setIstegi(c)
    setiYenile(depo, set, meta)
    return c.json(setYaniti(depo, set))
  })
  app.post('/butce-guncelle', async (c) => {
    const { govde, set, meta } = await setIstegi(c)
    const butce = rakam(govde.yeniButce)
    // reddet ends the request before the assignment, so a budget of 0, 0.5 or -5 leaves the old
    // one standing.
    meta.gunlukButce = butce && butce >= 1 ? butce : reddet(400, 'Geçerli bütçe girin')
    // Copies all the shared fields, so a name that changed on the platform arrives together with
    // the budget.
    setiKopyala(set, meta)
    return c.json({ gunlukButce: set.gunlukButce })
  })
  app.post('/set-durum', async (c) => {
    const { govde, set, meta } = await setIstegi(c)
    meta.durum = aktifMi(govde) ? 0 : 1
    setiKopyala(set, meta)
    return c.json({ durum: set.durum })
  })
  app.post('/targeting-oku', async (c) => {
    const { meta } = await setIstegi(c)
    return c.json(meta.hedefleme)
  })
  app.post('/geo-ara', async (c) => {
    const { govde } = await setIstegi(c)
    const aranan = metin(govde.q)
    if (aranan.length < 2) reddet(400, 'En az 2 karakter girin')
    return c.json(YERLER.filter((yer) => icerir(yer.name, aranan)))
  })
  app.post('/targeting-yaz', async (c) => {
    const { govde, set, meta } = await setIstegi(c)
    // hedefOku builds a whole new object, so a refusal halfway leaves the targeting as it was.
    meta.hedefleme = hedefOku(meta.hedefleme, govde)
    setiKopyala(set, meta)
    return c.json(setYaniti(depo, set))
  })

  app.post('/ad-durum', async (c) => {
    const { govde, reklam, meta } = await reklamIstegi(c)
    meta.durum = aktifMi(govde) ? 0 : 1
    reklamiKopyala(reklam, meta)
    return c.json({ durum: reklam.durum })
  })
  app.post('/ref-duzelt', async (c) => {
    const { reklam, meta } = await reklamIstegi(c)
    const { kisaKod } = reklam
    if (!kisaKod) reddet(400, 'Reklamın kısa kodu yok')
    // Stands before the lock check: the locked V114 ad already carries its code and so gets
    // degisti false instead of a 409.
    if (refOku(meta.mesaj) === kisaKod) return c.json({ degisti: false, yeniRef: kisaKod })
    if (meta.kilitSebebi) reddet(409, meta.kilitSebebi)
    meta.mesaj = refYaz(meta.mesaj, kisaKod)
    return c.json({ degisti: true, yeniRef: kisaKod })
  })
  app.post('/prefilled-oku', async (c) => {
    const { reklam, meta } = await reklamIstegi(c)
    return c.json({
      kisaKod: reklam.kisaKod,
      duzenlenebilir: !meta.kilitSebebi,
      mesaj: meta.mesaj,
      alan: meta.alan,
      sebep: meta.kilitSebebi,
    } satisfies PrefilledMesaj)
  })
  app.post('/prefilled-yaz', async (c) => {
    const { govde, meta } = await reklamIstegi(c)
    if (meta.kilitSebebi) reddet(409, meta.kilitSebebi)
    // Ad 903 holds a 'greeting', so a request with 'autofill' is refused; this route can't change
    // the kind.
    if (govde.alan !== meta.alan) reddet(409, 'Mesajın türü bu arada değişmiş, yeniden açın')
    // metin serves only as a check here; its result is not what gets stored.
    if (!metin(govde.mesaj, 1000)) reddet(400, 'Mesaj boş olamaz')
    // As it was typed, blanks at its ends included.
    meta.mesaj = String(govde.mesaj)
    // The new text may drop or change the ref, while our kisaKod stays as it is until the codes
    // are aligned.
    return c.body(null, 204)
  })
  return app
}
