/*
 * Finds candidates that share a phone number, decides which record stays and, when asked to,
 * merges the others into it. Both modes of the route build the groups the same way through
 * telefonAnahtari and kararVer; a dry run stops there, a real run passes the chosen groups to
 * birlestir. A group without a kalan is reported but never changed.
 */
import { Hono } from 'hono'
import type { BirlestirmeGrubu, BirlestirmeKarari, BirlestirmeSonucu, Tasinan } from '../../src/crm/lead/birlestirme'
import { grupla, sirala } from '../../src/shared/liste/liste'
import { rakamlar, tamAd } from '../../src/shared/metin'
import { govdeOku, metin, rakam } from '../girdi'
import { reddet } from '../hata'
import { kullaniciAdi, rolGerekli, type Ortam } from '../kimlik'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { adaylariSil } from './aday'
import { adayAcarMi } from './lead'
import type { AdayKaydi } from './tablolar'

interface Grup {
  /**
   * The normalized phone number. The client sends it back to name the groups that are to be
   * merged.
   */
  anahtar: string
  karar: BirlestirmeKarari
  aciklama: string
  adaylar: AdayKaydi[]
  /**
   * The record that stays; null means that the group must not be merged.
   */
  kalan: AdayKaydi | null
}

/**
 * The prefix goes only if a 5 follows: 905443100000 and 05443100000 both become 5443100000, while
 * 02125550199 stays whole and is then judged HATA.
 */
const telefonAnahtari = (telefon: string) => rakamlar(telefon).replace(/^(90)?0?(?=5)/, '')

/** What is to become of candidates with one phone number. */
function kararVer(anahtar: string, adaylar: AdayKaydi[]): Grup {
  const grup = { anahtar, adaylar, aciklama: '', kalan: null }
  if (!/^5\d{9}$/.test(anahtar))
    return { ...grup, karar: 'HATA', aciklama: 'Telefon numarası geçersiz, kayıtlar farklı kişilerin olabilir.' }
  // One record with a clinic patient must be the one that stays, whatever its age, since the link
  // to the patient hangs on it. Two or more are left alone.
  const klinikte = adaylar.filter((a) => a.hastaId)
  if (klinikte.length > 1)
    return { ...grup, karar: 'ATLANDI_IKI_KLINIK', aciklama: `${klinikte.length} kayıt kliniğe girmiş, aile olabilir.` }
  if (klinikte.length) return { ...grup, karar: 'KLINIK', kalan: klinikte[0] }
  const [kalan] = sirala(adaylar, (a) => a.createDate, 'azalan', { metin: 'duz' })
  return { ...grup, karar: 'EN_YENI', kalan }
}

/** Moves all that hangs on the others to the record that stays, and deletes them. */
function birlestir(depo: Depo, kalan: AdayKaydi, gidenler: readonly AdayKaydi[]): Tasinan {
  const idler = new Set(gidenler.map((a) => a.id))
  // Rewrites the owner in the stored rows and returns how many were moved. Rows without a
  // candidate are passed over.
  const tasi = (kayitlar: readonly { adayId: number | null }[]) => {
    const tasinan = kayitlar.filter((k) => k.adayId && idler.has(k.adayId))
    for (const kayit of tasinan) kayit.adayId = kalan.id
    return tasinan.length
  }
  // Two appointments at the same branch and start time count as one. This has to happen before
  // tasi, because afterwards the rows of the kept record and the others can't be told apart.
  const yer = (r: Depo['crmRandevular'][number]) => `${r.subeId} ${r.baslamaTarih}`
  const yerler = new Map(depo.crmRandevular.filter((r) => r.adayId === kalan.id).map((r) => [yer(r), r]))
  const kopyalar = new Set<number>()
  for (const randevu of depo.crmRandevular.filter((r) => idler.has(r.adayId))) {
    const ayni = yerler.get(yer(randevu))
    // A moved appointment takes its place in the map too, so that a double among the others is
    // also found when the kept record has none at that time.
    if (!ayni) yerler.set(yer(randevu), randevu)
    else {
      kopyalar.add(randevu.id)
      // Somebody may have marked the arrival on the copy only.
      if (ayni.durum === 'B') {
        const { durum, durumTarih, sonucSorumluId } = randevu
        Object.assign(ayni, { durum, durumTarih, sonucSorumluId })
      }
    }
  }
  // The copies go before the rows are moved, so randevu below counts only the appointments that
  // survive.
  depo.crmRandevular = depo.crmRandevular.filter((r) => !kopyalar.has(r.id))

  const sonuc = {
    chat: tasi(depo.chatMesajlari),
    gorusme: tasi(depo.gorusmeNotlari),
    randevu: tasi(depo.crmRandevular),
    randevuTekrarSilinen: kopyalar.size,
    call: tasi(depo.aramaKayitlari),
    followup: tasi(depo.followuplar),
  }
  tasi(depo.leadOlaylari)
  // Now that the plans of all records are together, the earliest open one stays open and the rest
  // are closed with status 3. Plans for the 5th, 3rd and 9th leave the 3rd.
  const planli = depo.followuplar.filter((f) => f.adayId === kalan.id && f.status === 0)
  for (const fazla of sirala(planli, (f) => f.planAt, 'artan', { metin: 'duz' }).slice(1)) fazla.status = 3
  // An id of its own is kept; otherwise the first one found among the others is taken over.
  kalan.wpLid ??= gidenler.find((a) => a.wpLid)?.wpLid ?? null
  // An illness may be noted on either record.
  kalan.aciklama = [...new Set([kalan, ...gidenler].map((a) => a.aciklama).filter(Boolean))].join('\n')
  // Deletion comes last, when the rows above already belong to the kept record and its missing
  // fields have been copied.
  adaylariSil(depo, idler)
  return sonuc
}

/** Candidates that were recorded twice under one phone number. */
export function birlestirRoutes(depo: Depo) {
  const app = new Hono<Ortam>()

  // kazanan compares object identity, so adaylar and kalan must be the same stored objects.
  // Without a kalan no record is marked and loserIds is empty.
  const grupYaniti = ({ anahtar, karar, aciklama, adaylar, kalan }: Grup): BirlestirmeGrubu => ({
    telefonAnahtar: anahtar,
    karar,
    aciklama,
    kayitlar: adaylar.map((a) => ({
      id: a.id,
      adSoyad: tamAd(a),
      klinik: !!a.hastaId,
      kazanan: a === kalan,
      durumu: a.durumu,
      subeAd: bul(depo.subeler, a.subeId)?.rumuz ?? '',
      sorumluAd: kullaniciAdi(depo, a.sorumluId),
      createDate: a.createDate,
    })),
    loserIds: kalan ? adaylar.filter((a) => a !== kalan).map((a) => a.id) : [],
  })

  app.post('/api/crm/admin/merge-telefon', async (c) => {
    rolGerekli(c, adayAcarMi)
    const { dryRun, subeId, sorumluId, anahtarlar } = await govdeOku(c)
    // A missing flag is refused and not read as false, since false is what changes the data.
    if (typeof dryRun !== 'boolean') reddet(400, 'İstek okunamadı')
    const [sube, sorumlu] = [rakam(subeId), rakam(sorumluId)]
    const uyar = (a: AdayKaydi) => (!sube || a.subeId === sube) && (!sorumlu || a.sorumluId === sorumlu)
    // Candidates without a digit in their phone are left out, or they would all fall into one
    // group under an empty key.
    const ayniNumara = grupla(
      depo.adaylar.filter((a) => rakamlar(a.telefon)),
      (a) => telefonAnahtari(a.telefon),
    )
    // The filters are applied to whole groups after the decision, so a duplicate at another branch
    // is still seen. Where a record stays, only that one has to match.
    const gruplar = [...ayniNumara]
      .filter(([, adaylar]) => adaylar.length > 1)
      .map(([anahtar, adaylar]) => kararVer(anahtar, adaylar))
      .filter(({ kalan, adaylar }) => (kalan ? uyar(kalan) : adaylar.some(uyar)))
    if (dryRun) return c.json(sonucYaniti(true, gruplar.map(grupYaniti)))

    // The groups were computed anew above, so a key that no longer has duplicates is silently
    // ignored.
    const istenen = Array.isArray(anahtarlar) ? anahtarlar.map((a) => metin(a, 20)) : reddet(400, 'İstek okunamadı')
    const satirlar = gruplar
      .filter(({ anahtar }) => istenen.includes(anahtar))
      .map((grup): BirlestirmeGrubu => {
        // The answer names the records as they were.
        const yanit = grupYaniti(grup)
        const { kalan, adaylar } = grup
        if (!kalan) return yanit
        const gidenler = adaylar.filter((a) => a !== kalan)
        return { ...yanit, ...birlestir(depo, kalan, gidenler) }
      })
    return c.json(sonucYaniti(false, satirlar))
  })
  return app
}

/**
 * A merged group is recognised by its loserIds. A dry run reports 0 here although its rows list
 * who would go.
 */
const sonucYaniti = (dryRun: boolean, satirlar: BirlestirmeGrubu[]): BirlestirmeSonucu => ({
  dryRun,
  grupSayisi: satirlar.length,
  hatali: satirlar.filter((s) => s.karar === 'HATA').length,
  birlestirilen: dryRun ? 0 : satirlar.filter((s) => s.loserIds.length).length,
  satirlar,
})
