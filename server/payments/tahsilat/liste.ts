/*
 * Freezes a branch's debtors into a monthly list, fixes the month's target on it and handles the
 * lock on the branch's plans. A list is first previewed, then created, then given its target,
 * which can be cleared and fixed again. The figures come from ayHesabi, while the results are
 * written into the list's own entries, from where later calls read them back. Before a branch has
 * its first list, its old plans can be cleared in one go.
 */
import { Hono } from 'hono'
import { kilitYonetirMi, listeOlustururMu, planDuzenlerMi } from '../../../src/payments/tahsilat/haklar'
import { acikMi, plandaMi } from '../../../src/payments/taksit/taksit'
import type { BorcluOnizleme } from '../../../src/payments/tahsilat/types'
import { paraTopla } from '../../../src/shared/liste/liste'
import { yoneticiMi } from '../../../src/shared/oturum/roller'
import { bugun, simdiMetni } from '../../../src/shared/tarih'
import { govdeOku, rakam } from '../../girdi'
import { reddet } from '../../hata'
import { rolGerekli, subeGerekli, type Baglam, type Ortam } from '../../kimlik'
import type { Depo } from '../../store'
import {
  ayListesi,
  buAy,
  gecmisYaz,
  hastaTaksitleri,
  hicListeYok,
  planKilidiVar,
  taksitleriSil,
  type AylikListeKaydi,
  type Donem,
} from '../taksitKaydi'
import { ayHesabi, ayinda, donemBasi, kimlik, type AyHastasi } from './ayHesabi'
import { donemOku } from './okuma'

/**
 * Shared by the preview and the creation, so both pick the same patients, largest debt first.
 * Those who left the branch drop out because ayHastasi gives them a debt of 0.
 */
const borclular = (depo: Depo, donem: Donem) =>
  ayHesabi(depo, donem)
    .hastalar.filter((h) => h.kalanBorc > 0)
    .sort((a, b) => b.kalanBorc - a.kalanBorc)

/** What a patient is to pay in the month, paid or not: the patient's part of the target. */
const aylikPlan = ({ taksitler }: AyHastasi, donem: Donem) =>
  paraTopla(
    taksitler.filter((s) => ayinda(donem, s.tarih) && plandaMi(s)),
    (s) => s.odenenMiktar + Math.max(0, s.kalan ?? 0),
  )

/** Fixes the month's target. Whatever becomes of the plans, it stays. */
function hedefiSabitle(depo: Depo, liste: AylikListeKaydi, onaylayanId: number) {
  // Patients outside the list get no target. Listed orthodontic patients are skipped as well and
  // only counted: with 40 listed and 6 of them orthodontic, the answer is 34 and 6.
  const hastalar = ayHesabi(depo, liste).hastalar.filter((h) => h.kayit)
  const rom = hastalar.filter((h) => h.rom)
  // Written straight into the list's entry. An instalment of 3000 with 1000 paid and 2000 left
  // counts as 3000; a negative remainder counts as 0.
  for (const h of rom) h.kayit!.hedef = aylikPlan(h, liste)
  Object.assign(liste, { hedefTarih: simdiMetni(), hedefOnaylayanId: onaylayanId })
  return { kayitSayisi: rom.length, ortoAtlanan: hastalar.length - rom.length }
}

/** The month's list, the branch's lock on it, and its target. */
export function listeRoutes(depo: Depo) {
  const app = new Hono<Ortam>()

  app.get('/api/v2/klinik/tahsilat/borclu-liste-preview', (c) => {
    rolGerekli(c, planDuzenlerMi)
    // Always the current month, and nothing is stored.
    const hastalar = borclular(depo, buAy(subeGerekli(c, rakam(c.req.query('subeId')))))
    const yanit: BorcluOnizleme = {
      items: hastalar.map(({ hasta, orto, kalanBorc, toplamTedavi }) => ({
        ...kimlik(hasta),
        ortoVar: orto,
        kalanBorc,
        toplamTedavi,
      })),
      hastaSayisi: hastalar.length,
      toplamBorc: paraTopla(hastalar, (h) => h.kalanBorc),
      toplamTedavi: paraTopla(hastalar, (h) => h.toplamTedavi),
      ortoSayisi: hastalar.filter((h) => h.orto).length,
    }
    return c.json(yanit)
  })

  app.post('/api/v2/klinik/tahsilat/ay-listesi-olustur', async (c) => {
    rolGerekli(c, listeOlustururMu)
    const donem = donemOku(c, await govdeOku(c))
    // Checked before the month is, so repeating the request is harmless and a past month that has
    // a list answers ZATEN_VAR rather than an error.
    const varolan = ayListesi(depo, donem)
    if (varolan) return c.json({ status: 'ZATEN_VAR', kayitSayisi: varolan.hastalar.length })
    // Today's debts say nothing about another month's beginning.
    if (!ayinda(donem, bugun())) return reddet(409, 'Liste yalnız içinde bulunulan ay için oluşturulabilir')
    // A snapshot: later payments or approvals don't alter these values. ayHastasi prefers this
    // orto to the present one and needs this onayli to notice a plan pulled back.
    const hastalar = borclular(depo, donem).map((h) => ({
      hastaId: h.hasta.id,
      borc: h.kalanBorc,
      orto: h.orto,
      onayli: !!h.planOnayTarih,
      hedef: null,
    }))
    depo.aylikListeler.push({ ...donem, hastalar, hedefTarih: null, hedefOnaylayanId: null })
    return c.json({ status: 'OK', kayitSayisi: hastalar.length })
  })

  app.post('/api/v2/klinik/tahsilat/admin/eski-planlari-temizle', async (c) => {
    rolGerekli(c, yoneticiMi)
    const subeId = subeGerekli(c, rakam((await govdeOku(c)).subeId))
    // Once any list exists, its figures rest on the plans, so clearing them all is no longer
    // allowed.
    if (!hicListeYok(depo, subeId)) reddet(409, 'Şubenin tahsilat listesi var; planları artık topluca temizlenemez')
    const silinecek = ayHesabi(depo, buAy(subeId))
      .hastalar.filter((h) => h.burada)
      .flatMap(({ hasta, depo: kendi }) => {
        // Collects the ids to keep, those of lines no longer open; open ones contribute just a 0.
        // Everything stored for the patient but not in this set is deleted.
        const kalanlar = new Set(hastaTaksitleri(kendi, hasta.id).map((s) => (acikMi(s) ? 0 : s.id)))
        // Also those that the present debt doesn't ask for.
        return kendi.planlananOdemeler.filter((s) => !kalanlar.has(s.id))
      })
    taksitleriSil(depo, silinecek)
    // The records are still held in silinecek after their removal, so the history can take their
    // amounts.
    for (const satir of silinecek)
      gecmisYaz(depo, satir, c.get('kullanici').id, 'delete', satir.miktar, null, 'Eski planlar temizlendi')
    return c.json({ silinenSayisi: silinecek.length })
  })

  // Both routes share one handler and differ only in whether the branch ends up among the unlocked
  // ones.
  for (const [yol, acik] of [
    ['plan-unlock', true],
    ['plan-lock', false],
  ] as const)
    app.post(`/api/v2/klinik/tahsilat/${yol}`, async (c) => {
      rolGerekli(c, kilitYonetirMi)
      const subeId = subeGerekli(c, rakam((await govdeOku(c)).subeId))
      if (!planKilidiVar(depo, subeId)) reddet(409, 'Bu şubede plan kilidi kullanılmıyor')
      // Removed first in either case, so unlocking twice still leaves a single entry.
      depo.planiAcikSubeIdler = depo.planiAcikSubeIdler.filter((id) => id !== subeId)
      if (acik) depo.planiAcikSubeIdler.push(subeId)
      return c.json({})
    })

  async function hedefListesi(c: Baglam) {
    rolGerekli(c, yoneticiMi)
    const donem = donemOku(c, await govdeOku(c))
    // First days compare as text in date order. The current month passes, and a later one then
    // fails for want of a list.
    if (donemBasi(donem) < donemBasi(buAy(donem.subeId))) reddet(409, 'Geçmiş ayların hedefi değiştirilemez')
    return ayListesi(depo, donem) ?? reddet(409, 'Bu ay için tahsilat listesi oluşturulmamış')
  }
  app.post('/api/v2/klinik/tahsilat/rom-hedef-onayla', async (c) => {
    const liste = await hedefListesi(c)
    // A fixed target isn't recalculated; it has to be reset first.
    if (liste.hedefTarih) return c.json({ status: 'ZATEN_ONAY' })
    return c.json({ status: 'OK', ...hedefiSabitle(depo, liste, c.get('kullanici').id) })
  })
  app.post('/api/v2/klinik/tahsilat/rom-hedef-sifirla', async (c) => {
    const liste = await hedefListesi(c)
    if (!liste.hedefTarih) reddet(409, 'Bu ayın onaylı hedefi yok')
    // Clears each patient's share along with the approval, so that the next approval starts from
    // the plans as they are then.
    for (const h of liste.hastalar) h.hedef = null
    Object.assign(liste, { hedefTarih: null, hedefOnaylayanId: null })
    return c.json({})
  })
  return app
}
