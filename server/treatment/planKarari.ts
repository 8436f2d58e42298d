/*
 * Moves a treatment plan between new ('A'), unconfirmed ('K') and approved ('O') over HTTP, and
 * keeps the record of talks and follow-up that goes with it. The posting handlers check the role
 * first, then find the plan, then read the body, and change the plan's record in the shared depo
 * directly. For that reason refusals belong before the first assignment. The three moves between
 * states each add a talk note and a line in the patient's process log. Approval turns plan lines
 * into treatments and withdrawal turns them back, both through planKaydi.
 */
import { Hono } from 'hono'
import { raporOkurMu, yoneticiMi } from '../../src/shared/oturum/roller'
import { bugun, gunMetni, simdiMetni } from '../../src/shared/tarih'
import { klinikTakip, notYeterli } from '../../src/treatment/plan/plan'
import { govdeOku, metin, rakam } from '../girdi'
import { reddet } from '../hata'
import { rolGerekli, tamAd, type Baglam, type Ortam } from '../kimlik'
import { gorunenPlandaAnlas } from '../payments/taksitKaydi'
import type { Depo } from '../store'
import {
  anOku,
  hastaninPlanlari,
  onayiGeriAl,
  planGerekli,
  planiGunlugeYaz,
  planinDurumu,
  planYaniti,
  subeMi,
  tedavileriOlustur,
} from './planKaydi'
import type { PlanKaydi } from './tablolar'

/** The note that goes with a move between states. */
function gorusmeNotuGerekli(deger: unknown) {
  // reddet stands where a string is expected, so callers rely on it ending the request rather than
  // returning.
  const not = metin(deger)
  return notYeterli(not) ? not : reddet(400, 'Görüşme notu zorunlu (en az 5 harf).')
}
function takipKategorisiGerekli(deger: unknown) {
  // Both null and 0 are refused before the category is looked up, so a caller that accepts "no
  // category" has to handle 0 itself, as takip-guncelle does.
  const kod = rakam(deger)
  return kod && klinikTakip(kod) ? kod : reddet(400, 'Takip kategorisi zorunludur.')
}

/** What is agreed about a plan: the talks, the follow-up while the patient is undecided, approval and its withdrawal. */
export function planKarariRoutes(depo: Depo) {
  const app = new Hono<Ortam>().basePath('/api/v2/klinik')

  // The older single note is copied only while the list is empty. The push that follows makes the
  // list non-empty, so the copy happens once per plan.
  const notEkle = (c: Baglam, plan: PlanKaydi, not: string, kaynak: string) => {
    // The single note of an older plan stays the first one.
    if (!plan.gorusmeNotlar.length && plan.gorusmeNot)
      plan.gorusmeNotlar.push({ id: depo.yeniId(), not: plan.gorusmeNot, kaynak: 'ESKI', yazarAd: '', tarih: null })
    const yazarAd = tamAd(c.get('kullanici'))
    plan.gorusmeNotlar.push({ id: depo.yeniId(), not, kaynak, yazarAd, tarih: new Date().toISOString() })
  }

  app.post('/plan/:id/gorusme-not', async (c) => {
    rolGerekli(c, subeMi)
    const { plan } = planGerekli(c, depo)
    // A note outside a state change only has to be non-empty; the length rule of
    // gorusmeNotuGerekli is for the moves.
    const not = metin((await govdeOku(c)).gorusmeNot) || reddet(400, 'Not boş olamaz.')
    notEkle(c, plan, not, 'NOT')
    return c.json({})
  })
  function takipYaz(plan: PlanKaydi, yeniDurum: number, takipNot: string | null) {
    // The previous category must be read before the assignment below, or the log would show the
    // new one on both sides.
    const { id: planId, klinikTakipDurumu: oncekiDurum } = plan
    const degisimTarih = simdiMetni()
    depo.klinikTakipLoglari.push({ id: depo.yeniId(), planId, degisimTarih, oncekiDurum, yeniDurum, takipNot })
    Object.assign(plan, { klinikTakipDurumu: yeniDurum, klinikTakipNot: takipNot })
  }
  app.get('/plan/:id/takip-log', (c) => {
    rolGerekli(c, raporOkurMu)
    const { plan } = planGerekli(c, depo)
    // filter and map build a new array, so reversing it for newest-first order leaves the stored
    // log as it was.
    const loglar = depo.klinikTakipLoglari.filter((l) => l.planId === plan.id).map(({ planId: _, ...log }) => log)
    return c.json(loglar.reverse())
  })
  // The patient report offers it to all who read there; the plan tab to fewer.
  app.post('/plan/:id/takip-guncelle', async (c) => {
    rolGerekli(c, raporOkurMu)
    const { plan } = planGerekli(c, depo)
    const govde = await govdeOku(c)
    if (plan.durum !== 'K') reddet(409, 'Klinik takip yalnız kesinleşmemiş planda tutulur.')
    // A note alone may be saved on a plan without a category.
    const kategorisiz = !plan.klinikTakipDurumu && rakam(govde.klinikTakipDurumu) === 0
    // With no category on the plan, a sent 0 is stored as 0; with category 3 on it, the same 0 is
    // refused. A note key that is present but blank clears the note to null, while an absent key
    // keeps the old one.
    takipYaz(
      plan,
      kategorisiz ? 0 : takipKategorisiGerekli(govde.klinikTakipDurumu),
      // Lists send the category alone.
      'klinikTakipNot' in govde ? metin(govde.klinikTakipNot) || null : plan.klinikTakipNot,
    )
    return c.json({})
  })

  app.get('/plan/:id/cakisma-kontrol', (c) => {
    const { plan } = planGerekli(c, depo)
    // The plan's own treatments are left out because an approved plan's lines are those
    // treatments, and each would clash with itself.
    const onayli = depo.tedaviler.filter((t) => t.hastaId === plan.hastaId && t.planId !== plan.id)
    const cakismalar = planYaniti(depo, plan)
      .detayList.filter((k) => onayli.some((t) => t.disNo === k.disNo && t.tedaviTurId === k.tedaviTurId))
      .map(({ id, disNo, tedaviTurAd, ucret }) => ({ detayId: id, disNo, tedaviTurAd, ucret }))
    return c.json({ cakismalar })
  })
  app.post('/plan/:id/onayla', async (c) => {
    rolGerekli(c, subeMi)
    const { plan } = planGerekli(c, depo)
    const govde = await govdeOku(c)
    const not = gorusmeNotuGerekli(govde.gorusmeNot)
    // This check comes before the one for lines: approval empties detayList, so an approved plan
    // would otherwise be told that it has no treatments.
    if (plan.durum === 'O') reddet(409, 'Bu plan zaten onaylanmış.')
    if (!plan.detayList.length) reddet(409, 'Planda tedavi yok, onaylanamaz.')
    const indirimOran = rakam(govde.indirimOran)
    const hekimIndirimi = rakam(govde.hekimIndirimi)
    // A missing discount counts as 0 here but is stored as null. A rate of 0 or 100 passes, 101 or
    // -1 does not.
    if ((indirimOran ?? 0) < 0 || (indirimOran ?? 0) > 100 || (hekimIndirimi ?? 0) < 0) reddet(400, 'Geçersiz indirim.')
    const onaylamaTarih = anOku(govde.onaylamaTarih)
    Object.assign(plan, { indirimOran, hekimIndirimi })
    // Instalments of an earlier agreement don't ask for the new debt, unless its withdrawal was a slip.
    if (gunMetni(plan.geriCekme?.tarih) !== bugun()) gorunenPlandaAnlas(depo, plan.hastaId)
    tedavileriOlustur(depo, plan, onaylamaTarih)
    notEkle(c, plan, not, 'ONAY')
    planiGunlugeYaz(c, depo, plan, 'PLAN_ONAYLANDI')
    return c.json({})
  })
  app.post('/plan/:id/kesinlesmemis', async (c) => {
    rolGerekli(c, subeMi)
    const { plan } = planGerekli(c, depo)
    const govde = await govdeOku(c)
    const not = gorusmeNotuGerekli(govde.gorusmeNot)
    const kategori = takipKategorisiGerekli(govde.klinikTakipDurumu)
    if (planinDurumu(plan) !== 'A') reddet(409, 'Yalnız yeni bir plan kesinleşmemiş olarak işaretlenir.')
    // The plan itself is still new at this point, so a 'K' found here belongs to another plan of
    // the patient. Withdrawing an approval has no such limit.
    if (hastaninPlanlari(depo, plan.hastaId).some((p) => p.durum === 'K'))
      reddet(409, 'En fazla bir plan kesinleşmemiş olabilir.')
    Object.assign(plan, { durum: 'K', onGorusmeTarih: anOku(govde.onGorusmeTarih) })
    takipYaz(plan, kategori, plan.klinikTakipNot)
    notEkle(c, plan, not, 'KESINLESMEMIS')
    planiGunlugeYaz(c, depo, plan, 'PLAN_KESINLESMEDI')
    return c.json({})
  })
  app.post('/plan/:id/kesinlesmemis-yap', async (c) => {
    rolGerekli(c, yoneticiMi)
    const { plan } = planGerekli(c, depo)
    const not = gorusmeNotuGerekli((await govdeOku(c)).gorusmeNot)
    if (plan.durum !== 'O') reddet(409, 'Bu plan onaylı değil.')
    // Built before onayiGeriAl, which sets onaylamaTarih to null; afterwards the old approval date
    // would be lost.
    const geriCekme = {
      tarih: simdiMetni(),
      kullaniciId: c.get('kullanici').id,
      eskiOnaylamaTarih: plan.onaylamaTarih,
    }
    // This refuses when a treatment has begun or holds an implant, so it runs before the note, the
    // log and the new dates are written.
    onayiGeriAl(depo, plan)
    // The talk that undid the approval is the plan's latest: lists and surveys go by its day.
    const onGorusmeTarih = new Date().toISOString()
    Object.assign(plan, { onGorusmeTarih, geriCekme })
    notEkle(c, plan, not, 'KESINLESMEMIS')
    planiGunlugeYaz(c, depo, plan, 'PLAN_GERI_CEKILDI')
    return c.json({})
  })
  return app
}
