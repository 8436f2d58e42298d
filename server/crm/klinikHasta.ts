/*
 * Shows the call centre a clinic patient's card and lets it answer or follow up through notes.
 * Requests pass through klinikHastaGerekli, which checks role and access, before patient data is
 * returned or changed. The card is put together by ozet from many tables of the store. Questions
 * and answers are linked by parentNoteId alone, so acikCrmSorusu works out which question is open
 * each time instead of reading a stored flag.
 */
import { Hono } from 'hono'
import type { KlinikHastaNotu, KlinikHastaOzet } from '../../src/crm/hastaKart/ozet'
import { grupla, sirala, topla } from '../../src/shared/liste/liste'
import { planTarihi } from '../../src/treatment/plan/plan'
import { doktorAdi } from '../cekirdek'
import { govdeOku, metin, rakam } from '../girdi'
import { reddet } from '../hata'
import { kayitliHasta } from '../patient/hasta'
import { rolGerekli, type Baglam, type Ortam } from '../kimlik'
import { beyanOku, denetimNotSil, denetimNotYaz, type DenetimNotKaydi } from '../patient/denetim'
import type { HastaKaydi } from '../patient/tablolar'
import { blokedeMi, hastaBorcu, odemeTurAdi, odenenTutar } from '../payments/borc'
import { yenidenEskiye } from '../sira'
import type { Depo } from '../store'
import { bul, gerekli } from '../tablo'
import { hastaninPlanlari, planinDurumu, planYaniti } from '../treatment/planKaydi'
import { adayiGorur, crmMi, crmYoneticisiMi } from './aday'

export const CRM_FOTO_DOSYASI = '/api/crm/hasta-foto'

/**
 * A question (11) is open until it has kapatma set or another note names it as parent. Answers
 * (13) carry that parent; follow-ups (18) stand alone.
 */
const CRM_SORUSU = 11
const CRM_CEVABI = 13
const CRM_TAKIBI = 18

/** Agents see the clinic patients of the branches where they book, and those whom they brought to another one. */
export function klinikHastasiniGorur(c: Baglam, { sorumluId, subeId }: HastaKaydi): boolean {
  // One of the three conditions is enough, so an agent keeps access to their own patient even in a
  // branch outside the session's list.
  return sorumluId === c.get('kullanici').id || c.get('subeIdler').includes(subeId) || crmYoneticisiMi(c.get('rol'))
}
/** The clinic patient of a request. */
export function klinikHastaGerekli(c: Baglam, depo: Depo, id: number | null): HastaKaydi {
  // The role is checked before the patient is looked up, so callers from outside the call centre
  // are turned away whatever id they send.
  rolGerekli(c, crmMi)
  const hasta = kayitliHasta(depo, id)
  return klinikHastasiniGorur(c, hasta) ? hasta : reddet(403, 'Bu hasta için yetkiniz yok')
}

/** The question to the call centre that has waited longest for its answer. */
export const acikCrmSorusu = (notlar: readonly DenetimNotKaydi[]): DenetimNotKaydi | undefined =>
  sirala(
    notlar.filter(
      (n) => n.noteType === CRM_SORUSU && !n.kapatma && !notlar.some((cevap) => cevap.parentNoteId === n.id),
    ),
    (n) => n.createDate,
    'artan',
    { metin: 'duz' },
  )[0]

/** The call centre takes back its own notes: whoever wrote one, and its managers. */
const silinebilir = (c: Baglam, not: DenetimNotKaydi) =>
  [CRM_CEVABI, CRM_TAKIBI].includes(not.noteType) &&
  (not.createdBy === c.get('kullanici').id || crmYoneticisiMi(c.get('rol')))

/**
 * The silinebilir flag is worked out for the current caller, so the same note can differ between
 * two users. It only informs the screen; the delete route checks again.
 */
const notYaniti = (c: Baglam, not: DenetimNotKaydi): KlinikHastaNotu => ({
  id: not.id,
  tarih: not.createDate,
  noteType: not.noteType,
  icerik: not.icerik,
  takipTipi: not.takipTipi,
  sonrakiTarih: not.sonrakiTarih,
  parentNoteId: not.parentNoteId,
  silinebilir: silinebilir(c, not),
})

/**
 * Treatment lines are grouped by type name: two lines of one type at 500 and 700 become a single
 * entry with adet 2 and toplam 1200.
 */
function planOzeti(depo: Depo, plan: Parameters<typeof planYaniti>[1]): KlinikHastaOzet['planlar'][number] {
  const { id, doktorAdSoyad, toplamMiktar, detayList, gorusmeNotlar } = planYaniti(depo, plan)
  return {
    id,
    durum: planinDurumu(plan),
    hekim: doktorAdSoyad,
    toplamMiktar,
    tarih: planTarihi(plan) ?? '',
    pivot: [...grupla(detayList, (k) => k.tedaviTurAd)].map(([turAd, kalemler]) => ({
      turAd,
      adet: kalemler.length,
      toplam: topla(kalemler, (k) => k.ucret),
    })),
    gorusmeNot: (gorusmeNotlar ?? []).map((n) => n.not).join('\n'),
  }
}

/** Clinic patients as the call centre follows them after their first visit. */
export function klinikHastaRoutes(depo: Depo) {
  const app = new Hono<Ortam>()

  function ozet(c: Baglam, hasta: HastaKaydi): KlinikHastaOzet {
    const kendi = <T extends { hastaId: number }>(kayitlar: readonly T[]) =>
      kayitlar.filter((k) => k.hastaId === hasta.id)
    // The patient's branch has to exist, as its rumuz is read below without a fallback; the branch
    // of an appointment may be missing and then shows as empty text.
    const sube = bul(depo.subeler, hasta.subeId)!
    // The candidate's id goes out only if adayiGorur allows it, since seeing the patient doesn't
    // imply seeing the candidate.
    const aday = depo.adaylar.find((a) => a.hastaId === hasta.id)
    const borc = hastaBorcu(depo, hasta.id)
    // Both the note list and the open question come from this one selection. acikCrmSorusu needs
    // the patient's answers in it as well, or answered questions would look open.
    const notlar = kendi(depo.denetimNotlari)
    const soru = acikCrmSorusu(notlar)
    return {
      id: hasta.id,
      ad: hasta.ad,
      soyad: hasta.soyad,
      tel: hasta.telefon,
      protokolNo: hasta.protokolNo,
      sube: sube.rumuz,
      createDate: hasta.tarih,
      adayHastaId: aday && adayiGorur(c, aday) ? aday.id : null,
      fotoList: yenidenEskiye(kendi(depo.fotolar), (f) => f.createDate).map(({ id, path, ad }) => ({ id, path, ad })),
      finansal: { anlasmaToplam: borc.toplamBorc, odenenToplam: borc.toplamOdeme, kalan: borc.kalan },
      planlar: yenidenEskiye(hastaninPlanlari(depo, hasta.id), (p) => planTarihi(p) ?? '').map((p) =>
        planOzeti(depo, p),
      ),
      randevular: yenidenEskiye(kendi(depo.randevular), (r) => r.baslamaTarih).map((r) => ({
        id: r.id,
        baslamaTarih: r.baslamaTarih,
        doktor: doktorAdi(depo, r.doktorId),
        sube: bul(depo.subeler, r.subeId)?.rumuz ?? '',
        aciklama: r.aciklama,
      })),
      odemeList: yenidenEskiye(kendi(depo.odemeler), (o) => o.odemeTarihi).map((o) => ({
        id: o.id,
        tarih: o.odemeTarihi,
        hekim: doktorAdi(depo, o.doktorId),
        miktar: odenenTutar(o),
        odemeTur: odemeTurAdi(depo, o.odemeTurId),
        blokajda: blokedeMi(o),
        blokeCozulmeTarihi: o.blokeCozulmeTarihi ?? null,
      })),
      denetimNotlar: yenidenEskiye(notlar, (n) => n.createDate).map((n) => notYaniti(c, n)),
      acikSoru: soru ? { id: soru.id, tarih: soru.createDate, icerik: soru.icerik } : null,
    }
  }

  app.post('/api/crm/klinik-hasta/detail', async (c) =>
    c.json(ozet(c, klinikHastaGerekli(c, depo, rakam((await govdeOku(c)).hastaId)))),
  )
  app.post('/api/crm/klinik-hasta/denetim-not/ekle', async (c) => {
    const govde = await govdeOku(c)
    const hasta = klinikHastaGerekli(c, depo, rakam(govde.hastaId))
    const noteType = rakam(govde.tip)
    // Questions can't be written through this route, only answers and follow-ups.
    if (noteType !== CRM_CEVABI && noteType !== CRM_TAKIBI) return reddet(400, 'Not tipi geçersiz')
    const icerik = metin(govde.icerik, 1000) || reddet(400, 'Not boş olamaz')
    const not = { hastaId: hasta.id, noteType, icerik, createdBy: c.get('kullanici').id, ...beyanOku(govde) }
    // A follow-up needs no open question, so it leaves here, before the search that would reject
    // it with 409.
    if (noteType === CRM_TAKIBI) return c.json(notYaniti(c, denetimNotYaz(depo, not, [])))
    // The question is looked up afresh at the moment of writing, because a colleague may have
    // answered since the card was loaded.
    const soru = acikCrmSorusu(depo.denetimNotlari.filter((n) => n.hastaId === hasta.id))
    if (!soru) return reddet(409, 'Cevaplanacak açık bir HTB sorusu yok.')
    // The client may send the question it was showing. If it showed question 40, which has since
    // been answered, and 52 is now waiting, the answer meant for 40 is refused instead of being
    // attached to 52. Without soruId the oldest open question is taken.
    if (rakam(govde.soruId) != null && rakam(govde.soruId) !== soru.id)
      return reddet(409, 'Bu soru bu arada cevaplanmış. Şimdi bekleyen soruya bakın.')
    // Storing parentNoteId is what closes the question for the next call of acikCrmSorusu. The
    // asker's id is handed over along with the note.
    return c.json(notYaniti(c, denetimNotYaz(depo, { ...not, parentNoteId: soru.id }, [soru.createdBy])))
  })
  app.post('/api/crm/klinik-hasta/denetim-not/sil', async (c) => {
    rolGerekli(c, crmMi)
    const not = gerekli(depo.denetimNotlari, rakam((await govdeOku(c)).id), 'Not bulunamadı')
    // Access to the patient is required in addition to the right to delete, so the writer of a
    // note can't remove it once the patient is out of their reach.
    klinikHastaGerekli(c, depo, not.hastaId)
    if (!silinebilir(c, not)) reddet(403, 'Bu notu silme yetkiniz yok')
    denetimNotSil(depo, not.id)
    return c.json({})
  })
  app.get(CRM_FOTO_DOSYASI, (c) => {
    // The query value is only compared with the paths of stored photos, and the content comes from
    // the record found. It is never used to open a file.
    const foto = depo.fotolar.find((f) => f.path === c.req.query('p')) ?? reddet(404, 'Foto bulunamadı')
    // The photo's owner decides on access, so knowing a path isn't enough to see the picture.
    klinikHastaGerekli(c, depo, foto.hastaId)
    return c.body(foto.icerik(), 200, { 'Content-Type': foto.tur })
  })
  return app
}
