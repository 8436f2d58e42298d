/*
 * Serves the routes that record, move, fulfil and withdraw the day promised for finishing a
 * patient's treatment, along with a branch's monthly declaration and entry lock. State sits in the
 * shared Depo: promises in bitimler, months in bitimAylari, locks in bitimKilitliSubeIdler. The
 * order of bitimler carries meaning, because a patient's last record is the one that counts: a new
 * promise is appended, an open one is edited in place, and a withdrawn one stays where it is.
 * Handlers finish their checks before they write, so a refused request leaves promises and months
 * as they were.
 */
import { Hono } from 'hono'
import type { AyDurumu, Bitim } from '../../src/followup/types'
import { kilitYonetirMi, tahsilatOkurMu } from '../../src/payments/tahsilat/haklar'
import { doktorMu, htbMi } from '../../src/shared/oturum/roller'
import { bugun, simdiMetni } from '../../src/shared/tarih'
import { gelecekGun, govdeOku, gun, idListesi, metin, rakam } from '../girdi'
import { reddet } from '../hata'
import { rolGerekli, subeGerekli, type Baglam, type Ortam } from '../kimlik'
import { hastaGerekli, izinliHastalar } from '../patient/hasta'
import type { HastaKaydi } from '../patient/tablolar'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { subeDoktoruGerekli } from '../treatment/katalog'
import { onayliPlan } from '../treatment/planKaydi'
import { acikBitim, bitimYaniti, guncelBitim, sozuTut, type BitimAyKaydi } from './bitimKaydi'

/** The one promise in force of each patient. */
function bitimHaritasi(depo: Depo, hastaIdler: readonly number[]): Record<string, Bitim> {
  const istenen = new Set(hastaIdler)
  // A Map built from pairs keeps the last value of a repeated key, so the newest record of a
  // patient wins, as in guncelBitim.
  const sonlar = new Map(depo.bitimler.filter((b) => istenen.has(b.hastaId)).map((b) => [b.hastaId, b]))
  // Withdrawn promises are dropped only after the newest was picked. Filtering them earlier would
  // bring an older promise back: a kept one followed by an IPTAL one must give no entry.
  return Object.fromEntries([...sonlar].flatMap(([id, b]) => (b.durum === 'IPTAL' ? [] : [[id, bitimYaniti(depo, b)]])))
}

export function bitimRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.post('/api/v2/htb/bitim/map', async (c) => {
    rolGerekli(c, htbMi)
    return c.json(bitimHaritasi(depo, izinliHastalar(c, depo, idListesi((await govdeOku(c)).hastaIds))))
  })
  app.post('/api/v2/klinik/bitim/map', async (c) => {
    const { subeId, hastaIds } = await govdeOku(c)
    const sube = subeGerekli(c, rakam(subeId))
    // Ids of patients registered in another branch drop out silently instead of failing the whole
    // request.
    const subedekiler = new Set(depo.hastalar.filter((h) => h.subeId === sube).map((h) => h.id))
    return c.json(
      bitimHaritasi(
        depo,
        izinliHastalar(c, depo, idListesi(hastaIds)).filter((id) => subedekiler.has(id)),
      ),
    )
  })
  app.get('/api/v2/klinik/bitim/hasta/:id', (c) => {
    const { id } = hastaGerekli(c, depo)
    // The full history in the order of entry, withdrawn promises included, unlike the maps above.
    return c.json(depo.bitimler.filter((b) => b.hastaId === id).map((b) => bitimYaniti(depo, b)))
  })

  function planKullanilmali(subeId: number) {
    // Only the exact value 'on' counts, so a branch without the setting is refused as well. The id
    // must belong to an existing branch, since the lookup is not checked for null.
    if (bul(depo.subeler, subeId)!.ayarlar.hekim_bitim_beyani !== 'on')
      reddet(409, 'Bu şubede bitim planı kullanılmıyor')
  }
  const kilitliMi = (subeId: number) => depo.bitimKilitliSubeIdler.includes(subeId)
  function girisAcikOlmali(subeId: number) {
    // The setting is tested before the lock, so a branch that doesn't use plans hears that reason
    // and not that it is locked.
    planKullanilmali(subeId)
    if (kilitliMi(subeId)) reddet(409, 'Bitim planı girişi kilitli — müdür veya HTB açabilir.')
  }
  app.post('/api/v2/klinik/bitim/kilit', async (c) => {
    // The lock stands on the collections board.
    rolGerekli(c, (rol) => kilitYonetirMi(rol) && tahsilatOkurMu(rol))
    const { subeId, acik } = await govdeOku(c)
    const sube = subeGerekli(c, rakam(subeId))
    planKullanilmali(sube)
    // A missing value would otherwise pass for false and lock the branch.
    if (typeof acik !== 'boolean') return reddet(400, 'İstek okunamadı')
    // Removing the id before adding it keeps it in the list at most once, so locking twice still
    // takes a single unlock to undo.
    depo.bitimKilitliSubeIdler = depo.bitimKilitliSubeIdler.filter((id) => id !== sube)
    if (!acik) depo.bitimKilitliSubeIdler.push(sube)
    return c.json({ bitimGirisAcik: acik ? 1 : 0 })
  })

  /** This month's record, which begins with the first word about the month. */
  function buAy(subeId: number): BitimAyKaydi {
    // The first seven characters of the day are its month, yyyy-mm.
    const donem = bugun().slice(0, 7)
    const varolan = depo.bitimAylari.find((a) => a.subeId === subeId && a.donem === donem)
    if (varolan) return varolan
    const yeni = { subeId, donem, beyanVerildi: false, bitimYok: false, uyariSayisi: 0 }
    depo.bitimAylari.push(yeni)
    // Callers get the stored object itself, so assigning to its fields changes the month's record.
    return yeni
  }
  const ayYaniti = ({ beyanVerildi, bitimYok, uyariSayisi }: BitimAyKaydi): AyDurumu => ({
    beyanVerildi,
    bitimYok,
    uyariSayisi,
  })
  app.post('/api/v2/klinik/bitim/ay-durum', async (c) => {
    const subeId = subeGerekli(c, rakam((await govdeOku(c)).subeId))
    // Even this query may add the month's record, with both flags false and no warnings.
    return c.json({ ayDurum: ayYaniti(buAy(subeId)), girisAcik: !kilitliMi(subeId) })
  })
  app.post('/api/v2/klinik/bitim/bu-ay-yok', async (c) => {
    rolGerekli(c, doktorMu)
    const subeId = subeGerekli(c, rakam((await govdeOku(c)).subeId))
    girisAcikOlmali(subeId)
    // Object.assign writes into the stored record and returns it; ayYaniti then leaves out the
    // branch and the month.
    return c.json(ayYaniti(Object.assign(buAy(subeId), { beyanVerildi: true, bitimYok: true })))
  })

  /** Doctors answer for their own patients. */
  function hekiminHastasi(c: Baglam, id: unknown): HastaKaydi {
    // Role, access to the patient, approved plan and ownership are checked in that order.
    // Ownership is judged by the doctor of the approved plan, and a user without a doktorId passes
    // for any patient that the earlier checks let through.
    rolGerekli(c, doktorMu)
    const hasta = hastaGerekli(c, depo, rakam(id) ?? 0)
    const plan = onayliPlan(depo, hasta.id) ?? reddet(409, 'Hastanın onaylı planı yok')
    const { doktorId } = c.get('kullanici')
    return doktorId == null || plan.doktorId === doktorId ? hasta : reddet(403, 'Bu hasta başka bir hekimin')
  }
  app.post('/api/v2/klinik/bitim/kaydet', async (c) => {
    const govde = await govdeOku(c)
    const hasta = hekiminHastasi(c, govde.hastaId)
    if (subeGerekli(c, rakam(govde.subeId)) !== hasta.subeId) reddet(400, 'Hasta bu şubede değil')
    girisAcikOlmali(hasta.subeId)
    let soz = acikBitim(depo, hasta.id)
    const bitimTarih = gun(govde.tarih) ?? reddet(400, 'Bitim tarihi seçiniz.')
    // Of a promise that was missed the note may still change.
    if (bitimTarih !== soz?.bitimTarih) gelecekGun(bitimTarih)
    const aciklama = metin(govde.aciklama, 1000)
    // A doctor named in the request comes before the user's own doktorId, and either has to pass
    // the branch check.
    const doktorId = subeDoktoruGerekli(depo, hasta.subeId, govde.doktorId ?? c.get('kullanici').doktorId)

    // No open promise starts a new record, another day postpones the open one, and the same day
    // changes only the note. A kept or withdrawn promise is not open, so saving after it starts
    // afresh.
    if (!soz) {
      soz = {
        id: depo.yeniId(),
        hastaId: hasta.id,
        doktorId,
        sozTarih: simdiMetni(),
        bitimTarih,
        aciklama,
        ertelemeler: [],
        durum: 'ACIK',
        gerceklesmeTarih: null,
        gerceklesmeKaynak: null,
      }
      depo.bitimler.push(soz)
    } else if (soz.bitimTarih !== bitimTarih) {
      // The old day must be noted before the assignment below overwrites it. A promise moved from
      // day 10 to 15 and then to 20 holds 10→15 and 15→20, from which bitimYaniti reads 10 as the
      // first day and 2 as the count.
      soz.ertelemeler.push({ eskiTarih: soz.bitimTarih, yeniTarih: bitimTarih, sebep: aciklama })
      // Whoever names the day answers for it.
      soz.doktorId = doktorId
    }
    Object.assign(soz, { bitimTarih, aciklama })

    const ay = buAy(hasta.subeId)
    ay.beyanVerildi = true
    // A promise for a later month leaves this one without any.
    if (bitimTarih.startsWith(ay.donem)) ay.bitimYok = false
    return c.json(bitimYaniti(depo, soz))
  })
  app.post('/api/v2/klinik/bitim/yapildi', async (c) => {
    const hasta = hekiminHastasi(c, (await govdeOku(c)).hastaId)
    // Only the setting is checked here, not the lock: a promise can be marked as kept while entry
    // is closed.
    planKullanilmali(hasta.subeId)
    // sozuTut does nothing when no promise is open, so the refusal has to come from here.
    if (!acikBitim(depo, hasta.id)) reddet(409, 'Hastanın açık bir bitim sözü yok')
    sozuTut(depo, hasta.id, 'MANUEL', bugun())
    // The promise is no longer open, so acikBitim would miss it. It is still the patient's last
    // record and not withdrawn, which is why guncelBitim surely finds it.
    return c.json(bitimYaniti(depo, guncelBitim(depo, hasta.id)!))
  })
  app.post('/api/v2/klinik/bitim/iptal', async (c) => {
    const hasta = hekiminHastasi(c, (await govdeOku(c)).hastaId)
    girisAcikOlmali(hasta.subeId)
    const soz = acikBitim(depo, hasta.id) ?? reddet(409, 'Hastanın açık bir bitim sözü yok')
    // The record stays as the patient's last one and so hides the earlier promises too, until a
    // new one is saved.
    soz.durum = 'IPTAL'
    return c.json({})
  })
  return app
}
