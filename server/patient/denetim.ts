import { Hono } from 'hono'
import type { DenetimNot } from '../../src/patient/types'
import { denetimNotAd, denetimNotYazmaTipleri } from '../../src/shared/denetimNot'
import { raporOkurMu } from '../../src/shared/oturum/roller'
import { simdiMetni } from '../../src/shared/tarih'
import { gelecekGun, govdeOku, metin, rakam, type Govde } from '../girdi'
import { reddet } from '../hata'
import { kullaniciAdi, rolGerekli, type Ortam } from '../kimlik'
import { CEVAP_BEKLEYEN_TIPLER, notuBildir } from '../mobile/bildirim'
import { sonOnce } from '../sira'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { hastaGerekli, hastaYaniti } from './hasta'
import { takipBirimindenMi } from './muhatap'

export interface DenetimNotKaydi extends Omit<DenetimNot, 'noteTypeAd' | 'createdByAd'> {
  hastaId: number
  /** Its writer belonged to the follow-up unit, which answers for the note whatever becomes of the account. */
  takipBiriminden: boolean
  /** On a root note: its conversation takes no more answers. */
  kapatma?: { tarih: string; kullaniciId: number }
}

export const denetimNotYaniti = (
  depo: Depo,
  { hastaId, kapatma, takipBiriminden, ...not }: DenetimNotKaydi,
): DenetimNot => ({
  ...not,
  noteTypeAd: denetimNotAd(not.noteType),
  createdByAd: kullaniciAdi(depo, not.createdBy),
})

/** Stores a note and puts it into the inboxes of those it is written to. */
export function denetimNotYaz(
  depo: Depo,
  not: Pick<DenetimNotKaydi, 'hastaId' | 'noteType' | 'icerik' | 'createdBy'> & Partial<DenetimNotKaydi>,
  alicilar?: readonly number[],
): DenetimNotKaydi {
  const kayit: DenetimNotKaydi = {
    id: depo.yeniId(),
    takipTipi: null,
    sonrakiTarih: null,
    createDate: simdiMetni(),
    parentNoteId: null,
    takipBiriminden: takipBirimindenMi(depo, bul(depo.kullanicilar, not.createdBy)),
    ...not,
  }
  depo.denetimNotlari.push(kayit)
  notuBildir(depo, kayit, alicilar)
  return kayit
}

/** A note takes its replies along, and is withdrawn from the inboxes it was sent to. */
export function denetimNotSil(depo: Depo, id: number) {
  const gidenler = new Set(depo.denetimNotlari.filter((n) => n.id === id || n.parentNoteId === id).map((n) => n.id))
  depo.denetimNotlari = depo.denetimNotlari.filter((n) => !gidenler.has(n.id))
  depo.bildirimler = depo.bildirimler.filter((b) => b.kaynak !== 'NOT' || !gidenler.has(b.refId!))
}

/** The follow-up declaration of a note, checked. */
export function beyanOku(govde: Govde): Pick<DenetimNot, 'takipTipi' | 'sonrakiTarih'> {
  if (govde.takipTipi === 'BIRAKILDI') return { takipTipi: 'BIRAKILDI', sonrakiTarih: null }
  if (govde.takipTipi !== 'DEVAM') return reddet(400, 'Takip durumu seçiniz.')
  const sonrakiTarih = gelecekGun(govde.sonrakiTarih) ?? reddet(400, 'Sonraki arama günü zorunlu.')
  return { takipTipi: 'DEVAM', sonrakiTarih }
}

/** The kind of question that each kind of answer is written to. */
const SORUSU: Record<number, number> = { 3: 2, 5: 4 }
/** Who waits for an answer from the writer or the writer's side: a note on the patient's card may tell what they asked. */
function soranlar(depo: Depo, hastaId: number, noteType: number, yazanId: number) {
  if (!SORUSU[noteType]) return undefined
  const cevaplananlar = new Set(depo.denetimNotlari.map((n) => n.parentNoteId))
  const yazanaGelenler = new Set(
    depo.bildirimler.filter((b) => b.kaynak === 'NOT' && b.kullaniciId === yazanId).map((b) => b.refId),
  )
  const sorular = depo.denetimNotlari.filter(
    (n) =>
      n.hastaId === hastaId &&
      n.parentNoteId == null &&
      !n.kapatma &&
      !cevaplananlar.has(n.id) &&
      (n.noteType === SORUSU[noteType] || (CEVAP_BEKLEYEN_TIPLER.includes(n.noteType) && yazanaGelenler.has(n.id))),
  )
  return sorular.map((n) => n.createdBy)
}

export function denetimRoutes(depo: Depo) {
  const app = new Hono<Ortam>()

  app.get('/api/v2/klinik/hasta/:id/denetim-notlar', (c) => {
    rolGerekli(c, raporOkurMu)
    const hasta = hastaGerekli(c, depo)
    const notlar = depo.denetimNotlari.filter((n) => n.hastaId === hasta.id)
    notlar.sort(sonOnce('createDate'))
    return c.json(notlar.map((n) => denetimNotYaniti(depo, n)))
  })
  app.post('/api/v2/klinik/hasta/:id/denetim-not/ekle', async (c) => {
    const hasta = hastaGerekli(c, depo)
    const govde = await govdeOku(c)
    const noteType = rakam(govde.noteType)
    if (!denetimNotYazmaTipleri(c.get('rol')).some((t) => t.val === noteType))
      reddet(403, 'Bu tipte not yazma yetkiniz yok')
    const icerik = metin(govde.icerik) || reddet(400, 'Not boş olamaz')
    const createdBy = c.get('kullanici').id
    const not = denetimNotYaz(
      depo,
      {
        hastaId: hasta.id,
        noteType: noteType!,
        icerik,
        createdBy,
        // The patient card asks for a declaration; the branch's report writes without one.
        ...('takipTipi' in govde && hastaYaniti(depo, hasta).sadeceKesinlesmemis && beyanOku(govde)),
      },
      soranlar(depo, hasta.id, noteType!, createdBy),
    )
    return c.json(denetimNotYaniti(depo, not))
  })
  return app
}
