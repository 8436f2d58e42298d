/*
 * Serves audit notes as conversations: a root note with its answers, one level deep. The notes
 * themselves lie in the patient area's table; only the reading marks are kept here. Whether a
 * conversation is unread is worked out anew for each user by okumaTarihi, from the marks and the
 * user's own messages. Handlers check the role or the patient first, then change the stored
 * records in place.
 */
import { Hono } from 'hono'
import { cevapTipiUygun, konusmaOzeti } from '../../src/clinic/denetim/konusma'
import type { DenetimKonusma, DenetimSatir, KonusmaMesaji } from '../../src/clinic/types'
import { sirala } from '../../src/shared/liste/liste'
import { tamAd } from '../../src/shared/metin'
import { raporOkurMu } from '../../src/shared/oturum/roller'
import { gunMetni, simdiMetni } from '../../src/shared/tarih'
import { planTarihi } from '../../src/treatment/plan/plan'
import { aralikta, govdeOku, metin, rakam, yolId, type Govde } from '../girdi'
import { reddet } from '../hata'
import { kullaniciAdi, rolGerekli, type Baglam, type Ortam } from '../kimlik'
import { denetimNotSil, denetimNotYaniti, denetimNotYaz, type DenetimNotKaydi } from '../patient/denetim'
import { hastaDepolari } from '../patient/dizin'
import { hastaGerekli } from '../patient/hasta'
import { hastaBorcu } from '../payments/borc'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { donemOku } from './finans'

/** How far a user has read a conversation: messages have rising ids. */
interface OkumaKaydi {
  rootId: number
  kullaniciId: number
  /**
   * The highest message id in the conversation at the time of reading.
   */
  sonMesajId: number
  tarih: string
}
export const denetimTablolari = () => ({ denetimOkumalari: [] as OkumaKaydi[] })

const EN_UZUN = 1000
const mudurMu = (rol: string) => rol === 'ROLE_MUDUR'

/**
 * Leaves out who created the note by id, and reduces the parent's id to a flag for answers.
 */
function mesajYaniti(depo: Depo, not: DenetimNotKaydi): KonusmaMesaji {
  const { noteTypeAd: tipAd, createdBy: _, parentNoteId, ...mesaj } = denetimNotYaniti(depo, not)
  return { ...mesaj, tipAd, isCevap: parentNoteId != null }
}

/** When the user read the conversation; nothing while it holds a newer message of somebody else. */
function okumaTarihi(depo: Depo, kullaniciId: number, notlar: readonly DenetimNotKaydi[]): string | null {
  // The root must come first in notlar, as marks are filed under its id; konusmalar builds the
  // list that way.
  const okuma = depo.denetimOkumalari.find((o) => o.rootId === notlar[0].id && o.kullaniciId === kullaniciId)
  const yazdigi = notlar.findLast((n) => n.createdBy === kullaniciId)
  // Writing counts as reading up to one's own message. With a mark at 12 and an own message 15,
  // everything up to 15 is seen, and a message 16 makes the result null.
  const gorulen = Math.max(okuma?.sonMesajId ?? 0, yazdigi?.id ?? 0)
  if (notlar.some((n) => n.id > gorulen)) return null
  // The date belongs to whichever reached further, the mark or the own message. If there were
  // neither, gorulen would be 0 and the check above would have returned already, so yazdigi exists
  // here.
  return okuma && okuma.sonMesajId === gorulen ? okuma.tarih : yazdigi!.createDate
}

/** The conversations among a patient's notes, the one written to last first. */
function konusmalar(c: Baglam, depo: Depo, notlar: readonly DenetimNotKaydi[]): DenetimKonusma[] {
  const liste = notlar
    .filter((n) => n.parentNoteId == null)
    .map((kok): DenetimKonusma => {
      const cevaplar = notlar.filter((n) => n.parentNoteId === kok.id)
      // Only the answers are sorted; the root stays in front, because rootTipAd and okumaTarihi
      // rely on the first element.
      const hepsi = [kok, ...sirala(cevaplar, (n) => n.createDate, 'artan', { metin: 'duz' })]
      const mesajlar = hepsi.map((n) => mesajYaniti(depo, n))
      return {
        rootId: kok.id,
        rootNoteType: kok.noteType,
        rootTipAd: mesajlar[0].tipAd,
        rootTarih: kok.createDate,
        durum: kok.kapatma ? 'KAPATILDI' : 'ACIK',
        mesajSayisi: mesajlar.length,
        cevapSayisi: cevaplar.length,
        sonMesajTarih: mesajlar.at(-1)!.createDate,
        okumaDate: okumaTarihi(depo, c.get('kullanici').id, hepsi),
        kapatilmaDate: kok.kapatma?.tarih ?? null,
        kapatanAd: kok.kapatma ? kullaniciAdi(depo, kok.kapatma.kullaniciId) : null,
        canCevapla: !kok.kapatma,
        canKapat: !kok.kapatma && mudurMu(c.get('rol')),
        mesajlar,
      }
    })
  return sirala(liste, (k) => k.sonMesajTarih, 'azalan', { metin: 'duz' })
}

/** Writes an answer and tells everybody who took part in the conversation. */
export function cevapYaz(c: Baglam, depo: Depo, not: DenetimNotKaydi, noteType: number, govde: Govde): KonusmaMesaji {
  const icerik = metin(govde.icerik, EN_UZUN) || reddet(400, 'Not boş olamaz')
  // An answer to an answer is attached to the root. Deeper nesting would drop it from konusmalar,
  // which collects only direct answers of a root.
  const asil = bul(depo.denetimNotlari, not.parentNoteId) ?? not
  if (asil.kapatma) reddet(409, 'Bu konuşma kapatılmış, cevap yazılamaz.')
  // Root and answers together name the participants; the Set below lists a person with several
  // messages once.
  const katilanlar = depo.denetimNotlari.filter((n) => n.id === asil.id || n.parentNoteId === asil.id)
  const cevap = denetimNotYaz(
    depo,
    { hastaId: asil.hastaId, noteType, icerik, createdBy: c.get('kullanici').id, parentNoteId: asil.id },
    [...new Set(katilanlar.map((n) => n.createdBy))],
  )
  return mesajYaniti(depo, cevap)
}

/** Audit notes as conversations. Whoever may see the patient takes part in them; the manager keeps them in order. */
export function denetimKonusmaRoutes(depo: Depo) {
  const app = new Hono<Ortam>().basePath('/api/v2/klinik/denetim')
  // With sadeceKok the id of an answer gives 404 as well, since marks and closing belong to roots.
  // The patient check runs for every note found, so callers need not repeat it.
  function notGerekli(c: Baglam, sadeceKok = false) {
    const id = yolId(c)
    const not = depo.denetimNotlari.find((n) => n.id === id && !(sadeceKok && n.parentNoteId))
    if (!not) return reddet(404, 'Not bulunamadı')
    hastaGerekli(c, depo, not.hastaId)
    return not
  }

  app.post('/list', async (c) => {
    rolGerekli(c, raporOkurMu)
    const donem = donemOku(c, await govdeOku(c))
    // The period only chooses the patients. The summary of each row then covers the patient's
    // conversations without regard to the period.
    const yazilanlar = new Set(depo.denetimNotlari.filter((n) => aralikta(n.createDate, donem)).map((n) => n.hastaId))
    const kendiDeposu = hastaDepolari(depo)
    return c.json(
      depo.hastalar
        .filter((h) => h.subeId === donem.subeId && !h.silindi && yazilanlar.has(h.id))
        .map((hasta): DenetimSatir => {
          const kendi = kendiDeposu(hasta.id)
          const borc = hastaBorcu(kendi, hasta.id)
          // The last plan with status O wins over later ones with another status; without such a
          // plan the last one is taken, and without any plan the date is null.
          const plan = kendi.planlar.findLast((p) => p.durum === 'O') ?? kendi.planlar.at(-1)
          return {
            id: hasta.id,
            label: tamAd(hasta),
            planTarih: plan ? gunMetni(planTarihi(plan)) : null,
            tedaviUcret: borc.toplamBorc,
            borc: borc.kalan,
            ...konusmaOzeti(konusmalar(c, depo, kendi.denetimNotlari)),
          }
        }),
    )
  })
  app.get('/hasta/:id/konusmalar', (c) => {
    const hasta = hastaGerekli(c, depo)
    const notlar = depo.denetimNotlari.filter((n) => n.hastaId === hasta.id)
    return c.json(konusmalar(c, depo, notlar))
  })
  app.post('/hasta/:id/not-ekle', async (c) => {
    const hasta = hastaGerekli(c, depo)
    const govde = await govdeOku(c)
    const kokId = rakam(govde.parentNoteId)
    // The note must belong to the patient in the path, or access to one patient would open
    // another's conversation. A missing note is refused only after type and role, so those errors
    // come first.
    const not = depo.denetimNotlari.find((n) => n.id === kokId && n.hastaId === hasta.id)
    const noteType = rakam(govde.noteType)
    if (noteType !== 3 && noteType !== 5) return reddet(400, 'Cevap tipi geçersiz')
    if (!cevapTipiUygun(c.get('rol'), noteType)) reddet(403, 'Bu tipte cevap yazma yetkiniz yok')
    return c.json(cevapYaz(c, depo, not ?? reddet(404, 'Not bulunamadı'), noteType, govde))
  })
  app.post('/not/:id/oku', (c) => {
    const kok = notGerekli(c, true)
    const kullaniciId = c.get('kullanici').id
    // A root 10 with answers 14 and 12 gives 14. The root's own id covers a conversation without
    // answers.
    const sonMesajId = Math.max(...depo.denetimNotlari.flatMap((n) => (n.parentNoteId === kok.id ? n.id : [])), kok.id)
    // The old mark is removed first, since okumaTarihi takes the first match and would keep
    // finding it. This puts a new array in the store, so a reference to the former one goes stale.
    depo.denetimOkumalari = depo.denetimOkumalari.filter((o) => o.rootId !== kok.id || o.kullaniciId !== kullaniciId)
    depo.denetimOkumalari.push({ rootId: kok.id, kullaniciId, sonMesajId, tarih: simdiMetni() })
    return c.json({})
  })

  app.post('/konusma/:id/kapat', (c) => {
    rolGerekli(c, mudurMu)
    const kok = notGerekli(c, true)
    // Refusing a second closing keeps the first date and person.
    if (kok.kapatma) reddet(409, 'Konuşma zaten kapatılmış')
    kok.kapatma = { tarih: simdiMetni(), kullaniciId: c.get('kullanici').id }
    return c.json({})
  })
  app.post('/not/:id/guncelle', async (c) => {
    rolGerekli(c, mudurMu)
    const not = notGerekli(c)
    // An empty text is refused before the assignment, so the old one stays. The id doesn't change,
    // and so an edit makes no conversation unread.
    not.icerik = metin((await govdeOku(c)).icerik, EN_UZUN) || reddet(400, 'Not boş olamaz')
    return c.json(mesajYaniti(depo, not))
  })
  app.post('/not/:id/sil', (c) => {
    rolGerekli(c, mudurMu)
    denetimNotSil(depo, notGerekli(c).id)
    return c.json({})
  })
  return app
}
