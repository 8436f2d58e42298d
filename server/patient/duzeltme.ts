/*
 * Handles requests to correct a record, filed by staff for a whole branch or for one patient. The
 * routes check the role, then the branch, and only then read or change `depo.duzeltmeTalepleri`. A
 * request is pending while `duzeltmeTarih` is null; once that is set, it can be neither marked
 * again nor deleted. Answers about requests go through `duzeltmeYaniti`, which adds names and what
 * the asking user may do with them. `duzeltmeDemo` fills the same table with samples.
 */
import { Hono } from 'hono'
import { bolumdeMi } from '../../src/followup/bolumler'
import type { DuzeltmeTalep } from '../../src/patient/types'
import { htbMi } from '../../src/shared/oturum/roller'
import { bugun, gunEkle, simdiMetni } from '../../src/shared/tarih'
import { aralikOku, aralikta, govdeOku, metin, rakam, yolId } from '../girdi'
import { reddet } from '../hata'
import { kullaniciAdi, rolGerekli, subeGerekli, type Baglam, type Ortam } from '../kimlik'
import { sonOnce } from '../sira'
import type { Depo } from '../store'
import { bul, gerekli } from '../tablo'
import { hastaGerekli } from './hasta'

/** Somebody at a branch asks the centre to correct a record; pending until `duzeltmeTarih` is set. */
export interface DuzeltmeKaydi {
  id: number
  /**
   * Marking, deleting and listing are checked against this branch, not against the one the patient
   * belongs to now.
   */
  subeId: number
  /** Requests about expenses, materials and the like have no patient. */
  hastaId: number | null
  /** The kind as the asking screen names it. */
  tipV2: string
  duzeltme: string
  /** yyyy-mm-dd HH:mm:ss */
  talepTarih: string
  /**
   * The asker may delete a request while it is pending, whatever their role.
   */
  createdById: number
  /**
   * Null while pending, otherwise the time of correction in the same form as `talepTarih`.
   */
  duzeltmeTarih: string | null
}

/** The centre corrects what the branches ask for. */
const merkezMi = (rol: string) => htbMi(rol) || /^ROLE_(ADMIN|YONETIM|DENETIM)/.test(rol)

/** A corrected request stays as the record of what was changed. */
function silinebilir(c: Baglam, t: DuzeltmeKaydi) {
  // The date is tested first, so a corrected request stays even for the centre. While it is
  // pending, a secretary can delete their own request but not a colleague's.
  const rol = c.get('rol')
  return !t.duzeltmeTarih && (t.createdById === c.get('kullanici').id || rol === 'ROLE_MUDUR' || merkezMi(rol))
}

/**
 * The name of a deleted patient still appears, because the lookup doesn't test `silindi`; without
 * a patient it is empty. `canDuzeltildi` and `canSil` apply the same conditions as the two routes,
 * so change them together.
 */
function duzeltmeYaniti(c: Baglam, depo: Depo, t: DuzeltmeKaydi): DuzeltmeTalep {
  const { id, talepTarih, hastaId, duzeltme, duzeltmeTarih } = t
  const hasta = bul(depo.hastalar, hastaId)
  const hastaAdSoyad = hasta ? `${hasta.ad} ${hasta.soyad}` : ''
  const createdByAd = kullaniciAdi(depo, t.createdById)
  return {
    id,
    talepTarih,
    tipAd: t.tipV2 === 'HASTA' ? 'Hasta' : t.tipV2,
    hastaId,
    hastaAdSoyad,
    createdByAd,
    duzeltme,
    duzeltmeTarih,
    durum: duzeltmeTarih ? 'Düzeltildi' : 'Bekliyor',
    canDuzeltildi: !duzeltmeTarih && merkezMi(c.get('rol')),
    canSil: silinebilir(c, t),
  }
}

export function duzeltmeRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.use('/api/v2/klinik/duzeltme/*', async (c, next) => {
    // Roles of `htbMi` get in only with the section ONAYLI or KESIN. The pattern doesn't cover the
    // route under `/hasta/:id`, which therefore has a role check of its own.
    rolGerekli(c, (rol) => !htbMi(rol) || bolumdeMi(rol, ['ONAYLI', 'KESIN']))
    await next()
  })
  // Both ways of asking end here. An empty text is refused while the record is still being built,
  // so nothing reaches the table.
  function talepYaz(c: Baglam, alanlar: Pick<DuzeltmeKaydi, 'subeId' | 'hastaId' | 'tipV2' | 'duzeltme'>) {
    const kayit: DuzeltmeKaydi = {
      id: depo.yeniId(),
      ...alanlar,
      duzeltme: alanlar.duzeltme || reddet(400, 'Düzeltme metni boş olamaz'),
      talepTarih: simdiMetni(),
      createdById: c.get('kullanici').id,
      duzeltmeTarih: null,
    }
    depo.duzeltmeTalepleri.push(kayit)
    return kayit
  }
  // The branch can be checked only after the lookup, since the path names just the request.
  function talepGerekli(c: Baglam) {
    const talep = gerekli(depo.duzeltmeTalepleri, yolId(c), 'Talep bulunamadı')
    subeGerekli(c, talep.subeId)
    return talep
  }
  app.post('/api/v2/klinik/hasta/:id/duzeltme-talep', async (c) => {
    rolGerekli(c, (rol) => !htbMi(rol))
    const hasta = hastaGerekli(c, depo)
    const govde = await govdeOku(c)
    // A request from the patient's card without a kind counts as 'HASTA', which the answer shows
    // as 'Hasta'.
    const tipV2 = metin(govde.tipV2, 30) || 'HASTA'
    const { id } = talepYaz(c, { subeId: hasta.subeId, hastaId: hasta.id, tipV2, duzeltme: metin(govde.duzeltme) })
    return c.json({ id })
  })
  app.post('/api/v2/klinik/duzeltme/ekle', async (c) => {
    const govde = await govdeOku(c)
    const subeId = subeGerekli(c, rakam(govde.subeId))
    const hastaId = rakam(govde.hastaId)
    // `hastaGerekli` accepts a patient of any branch of the user. Without the comparison, somebody
    // working at branches 1 and 2 could file a request about patient 2003 under branch 1.
    if (hastaId !== null && hastaGerekli(c, depo, hastaId).subeId !== subeId)
      reddet(400, 'Seçilen hasta bu şubede kayıtlı değil.')
    const tipV2 = hastaId === null ? 'Diğer' : 'Hasta'
    return c.json(duzeltmeYaniti(c, depo, talepYaz(c, { subeId, hastaId, tipV2, duzeltme: metin(govde.duzeltme) })))
  })
  app.post('/api/v2/klinik/duzeltme/:id/duzeltildi', (c) => {
    // This comes on top of the check for the whole path; a role must pass both.
    rolGerekli(c, merkezMi)
    const talep = talepGerekli(c)
    // A second marking would overwrite the time of the first.
    if (talep.duzeltmeTarih) reddet(409, 'Bu talep zaten düzeltilmiş.')
    talep.duzeltmeTarih = simdiMetni()
    return c.json(duzeltmeYaniti(c, depo, talep))
  })
  app.post('/api/v2/klinik/duzeltme/:id/sil', (c) => {
    const talep = talepGerekli(c)
    if (!silinebilir(c, talep)) reddet(403, 'Bu talebi silemezsiniz.')
    // `talep` is the object from this very table, so `indexOf` finds it by identity.
    depo.duzeltmeTalepleri.splice(depo.duzeltmeTalepleri.indexOf(talep), 1)
    return c.json({})
  })
  app.post('/api/v2/klinik/duzeltme/list', async (c) => {
    const govde = await govdeOku(c)
    const subeId = subeGerekli(c, rakam(govde.subeId))
    const aralik = aralikOku(govde.basTar, govde.bitTar)
    // Only the scope 'tum' includes corrected requests; any other value, or none, gives the
    // pending ones. `filter` makes a new array, so sorting leaves the table's order alone.
    const liste = depo.duzeltmeTalepleri
      .filter(
        (t) => t.subeId === subeId && aralikta(t.talepTarih, aralik) && (govde.scope === 'tum' || !t.duzeltmeTarih),
      )
      .sort(sonOnce('talepTarih'))
    return c.json(liste.map((t) => duzeltmeYaniti(c, depo, t)))
  })
  return app
}

/** Branch, who asked, patient, days ago, text and after how many days it was corrected. */
const TALEPLER: [
  subeId: number,
  isteyen: string,
  hastaId: number | null,
  gun: number,
  metin: string,
  sonra?: number,
][] = [
  [1, 'sekreter', 1005, 0, 'Dünkü 4.000 ₺ nakit ödeme kredi kartı olarak girilmiş, nakit olacak.'],
  [1, 'sekreter', null, 0, 'Kargo gideri iki kez girilmiş, biri silinsin.'],
  [1, 'doktor', 1007, 2, '46 nolu dişe takılan implantın seri numarası yanlış eşleşti.'],
  [1, 'mudur', null, 4, 'Laboratuvar faturası yanlış aya yazılmış.', 1],
  [1, 'sekreter', 1012, 6, 'Hastanın doğum yılı 1958 olacak.', 2],
  [1, 'basic', 1003, 34, 'Hasta iki kez kaydedilmiş, eski kayıt kapatılsın.', 3],
  [2, 'mudur', 2003, 1, 'Onaylanan plana çekim kalemi fazladan eklenmiş.'],
  [2, 'mudur', null, 8, 'Sarf malzeme iadesi gider olarak görünüyor.', 5],
]
/**
 * The users named in `TALEPLER` must already be in the store, or reading `.id` fails. The row's
 * position gives the minute: the fourth row is asked four days ago at 00:13 and corrected one day
 * later at 10:15. Keep `sonra` below `gun`, or the correction would fall on today or later.
 */
export function duzeltmeDemo(depo: Depo) {
  TALEPLER.forEach(([subeId, isteyen, hastaId, gunOnce, duzeltme, sonra], i) => {
    const tarih = gunEkle(bugun(), -gunOnce)
    depo.duzeltmeTalepleri.push({
      id: depo.yeniId(),
      subeId,
      hastaId,
      tipV2: hastaId === null ? 'Diğer' : 'Hasta',
      duzeltme,
      talepTarih: `${tarih} 00:${10 + i}:00`,
      createdById: depo.kullanicilar.find((k) => k.kullaniciAdi === isteyen)!.id,
      duzeltmeTarih: sonra === undefined ? null : `${gunEkle(tarih, sonra)} 10:15:00`,
    })
  })
}
