/*
 * Serves the approved treatments of a patient from the in-memory store: listing, adding,
 * correcting and deleting them, and moving payments to a new doctor or kind. A route that writes
 * checks the role, finds the records through their patient, reads the new values and writes last;
 * `reddet` ends the request, so a refusal leaves the treatments and payments as they were. Both
 * update routes go through `degistir`, both delete routes through `sil`. An update may answer with
 * `odemeUyari`, whose payment ids and new values are what `bulk-sync` takes in a later request.
 */
import { Hono } from 'hono'
import { grubunTipi, tedaviTipiAd } from '../../src/payments/odeme/tedaviTipi'
import type { TedaviTipi } from '../../src/payments/types'
import { topla } from '../../src/shared/liste/liste'
import { onBuroMu, yoneticiMi } from '../../src/shared/oturum/roller'
import { bugun, gunMetni } from '../../src/shared/tarih'
import { disNoUzun } from '../../src/treatment/dis/disNo'
import type { IslemDurumu, OdemeUyari, Tedavi } from '../../src/treatment/types'
import { doktorAdi } from '../cekirdek'
import { type Govde, gorulduguGibi, govdeOku, gunOku, idListesi, metin, rakam, yolId } from '../girdi'
import { reddet } from '../hata'
import { rolGerekli, type Baglam, type Ortam } from '../kimlik'
import { hastaGerekli } from '../patient/hasta'
import type { HastaKaydi } from '../patient/tablolar'
import { odenenTutar } from '../payments/borc'
import { borcAzalacak, gorunenPlandaAnlas } from '../payments/taksitKaydi'
import { sonOnce } from '../sira'
import type { Depo } from '../store'
import { bul, gerekli } from '../tablo'
import { disGerekli, listeFiyati, subeDoktoruGerekli, turGerekli } from './katalog'
import { implantsizOlmali, implantTakili } from './planKaydi'
import type { TedaviKaydi } from './tablolar'

/** A patient's approved treatments as the screens read them. */
export const hastaTedavileri = (depo: Depo, hastaId: number): Tedavi[] =>
  depo.tedaviler
    .filter((t) => t.hastaId === hastaId)
    .map(({ hastaId: _, alanSubeId: __, bitisTarihi: ___, bitisSubeId: ____, listeFiyat: _____, ...tedavi }) => ({
      ...tedavi,
      tedaviTurAd: bul(depo.tedaviTurler, tedavi.tedaviTurId)?.ad ?? '',
      doktorAdSoyad: doktorAdi(depo, tedavi.doktorId),
    }))

/** The treatments of a request: all of them exist and belong to one patient of a branch where the user works. */
export function tedavilerGerekli(c: Baglam, depo: Depo, idler: number[]): [HastaKaydi, TedaviKaydi[]] {
  // Has to come first, since the patient is found through `tedaviler[0]`.
  if (!idler.length) reddet(400, 'Tedavi seçiniz.')
  const tedaviler = depo.tedaviler.filter((t) => idler.includes(t.id))
  // Compares counts, so `idler` must not hold an id twice: the filter yields each treatment once,
  // and a repeated id would look like a deleted one.
  if (tedaviler.length < idler.length) reddet(409, 'Seçilen tedavilerden silinenler var. Listeyi yenileyiniz.')
  // The user's right to the patient is checked for the first treatment; the next line extends it
  // to the rest by asking for the same patient.
  const hasta = hastaGerekli(c, depo, tedaviler[0].hastaId)
  if (tedaviler.some((t) => t.hastaId !== hasta.id)) reddet(400, 'Tedaviler aynı hastanın olmalı.')
  return [hasta, tedaviler]
}

/** Many at once are changed as they were seen, or not at all. */
function secilenlerGerekli(c: Baglam, depo: Depo, govde: Govde) {
  // A pair of the patient and the treatments, hence the `[1]` in the loop. The note and the date
  // are not compared, so a change to them in the meantime stops nothing.
  const secilenler = tedavilerGerekli(c, depo, idListesi(govde.ids))
  const ayni = gorulduguGibi(govde)
  for (const { id, disNo, tedaviTurId, doktorId, ucret, islemDurum } of secilenler[1])
    if (!ayni({ id, disNo, tedaviTurId, doktorId, ucret, islemDurum }))
      reddet(409, `${disNoUzun(disNo)} için seçilen tedavi bu arada değişti. Listeyi yenileyiniz.`)
  return secilenler
}

/**
 * Debt and payments meet in this pair: a payment counts towards the treatments that have the same
 * doctor and the same kind.
 */
type Sahip = { doktorId: number; tip: TedaviTipi }
/**
 * The kind comes from the group stored on the treatment, not from the catalogue, so regrouping a
 * type later doesn't move debts already agreed.
 */
const sahibi = (t: TedaviKaydi): Sahip => ({ doktorId: t.doktorId, tip: grubunTipi(t.groupTip) })
const ayniSahip = (a: Sahip, b: Sahip) => a.doktorId === b.doktorId && a.tip === b.tip

/**
 * Payments that paid for a debt which has just gone to another doctor or kind. Where some of the debt stays behind,
 * only the newest payments that it no longer needs are named.
 */
function odemeUyarisi(depo: Depo, hastaId: number, onceki: Map<TedaviKaydi, Sahip>): OdemeUyari | undefined {
  // `onceki` holds the owners from before the change while `sahibi` reads the records as they are
  // now, so this must run after the new values are written.
  const gidenler = [...onceki].filter(([tedavi, eski]) => !ayniSahip(sahibi(tedavi), eski))
  if (!gidenler.length) return undefined
  // Several treatments may leave the same owner. Each owner is kept once, or its payments would be
  // named once per treatment.
  const birakilan = gidenler
    .map(([, eski]) => eski)
    .filter((sahip, i, hepsi) => hepsi.findIndex((s) => ayniSahip(s, sahip)) === i)
  const etkilenenler = birakilan.flatMap((sahip) => {
    const odemeler = depo.odemeler
      .filter((o) => o.hastaId === hastaId && ayniSahip({ doktorId: o.doktorId, tip: o.tedaviTip }, sahip))
      .sort(sonOnce('odemeTarihi'))
    const kalanBorc = topla(
      depo.tedaviler.filter((t) => t.hastaId === hastaId && ayniSahip(sahibi(t), sahip)),
      (t) => t.ucret,
    )
    // What was paid beyond the debt that stays, used up from the newest payment on. With 4000
    // still owed and payments of 5000, 2000 and 1000, the surplus is 4000: the 5000 is too large
    // and is passed over, the 2000 and the 1000 are named, and 1000 is left. A payment is never
    // split. Without a surplus no payment above 0 is named.
    let fazla = topla(odemeler, odenenTutar) - kalanBorc
    return odemeler.filter((o) => {
      if (odenenTutar(o) > fazla) return false
      fazla -= odenenTutar(o)
      return true
    })
  })
  if (!etkilenenler.length) return undefined

  const yeniler = gidenler.map(([tedavi]) => sahibi(tedavi))
  // Serves as the sample in `degisti`: a field has a common new value when all the moved
  // treatments agree with this one, and it counts as changed when some former owner had another.
  const [yeni] = yeniler
  // Treatments that differ in it anyway give the payments no common one.
  const degisti = (alan: keyof Sahip) =>
    birakilan.some((s) => s[alan] !== yeni[alan]) && yeniler.every((y) => y[alan] === yeni[alan])
  const uyari: OdemeUyari = {
    etkilenenler: etkilenenler.map((o) => ({
      id: o.id,
      odemeTarihi: o.odemeTarihi,
      miktar: o.miktar,
      tedaviTipAd: tedaviTipiAd[o.tedaviTip],
      doktorAdSoyad: doktorAdi(depo, o.doktorId),
    })),
  }
  // A field that did not change, or has no common value, is left out. `bulk-sync` keeps what the
  // payment has for a field it isn't sent.
  if (degisti('tip')) {
    uyari.yeniTedaviTip = yeni.tip
    uyari.yeniTedaviTipAd = tedaviTipiAd[yeni.tip]
  }
  if (degisti('doktorId')) {
    uyari.yeniDoktorId = yeni.doktorId
    uyari.yeniDoktorAdSoyad = doktorAdi(depo, yeni.doktorId)
  }
  return uyari
}

const duzenleyebilir = (rol: string) => yoneticiMi(rol) || onBuroMu(rol)

/** Whole lira above 0. */
function ucretOku(deger: unknown): number {
  // `rakam` gives null for what it can't read, and that is refused like 0, 12.5 or anything above
  // 1e9.
  const ucret = rakam(deger)
  return ucret !== null && Number.isInteger(ucret) && ucret > 0 && ucret <= 1e9
    ? ucret
    : reddet(400, 'Ücret, 0’dan büyük tam lira olmalı.')
}
/**
 * Upper case comes before the check, so `ust` is accepted and stored as `UST`.
 */
const disOku = (deger: unknown) => disGerekli(metin(deger).toUpperCase())

/** Approved treatments: the list and its corrections. Debts and plan totals are computed from the same records. */
export function tedaviRoutes(depo: Depo) {
  const app = new Hono<Ortam>()

  // What makes an item unique within a plan. Doctor and fee don't count, so the same work on one
  // tooth can't be entered twice under two doctors.
  const ayniKalem = (a: TedaviKaydi, b: Pick<TedaviKaydi, 'planId' | 'disNo' | 'tedaviTurId'>) =>
    a.planId === b.planId && a.disNo === b.disNo && a.tedaviTurId === b.tedaviTurId
  const ciftKalem = (disNo: string) => reddet(409, `Planda ${disNoUzun(disNo)} için bu tedavi zaten var.`)

  type Degisiklik = Partial<
    Pick<TedaviKaydi, 'disNo' | 'tedaviTurId' | 'doktorId' | 'ucret' | 'createDate' | 'aciklama'>
  >
  /** Changes all of the treatments or, when one of them can't be changed, none. */
  function degistir(hasta: HastaKaydi, tedaviler: TedaviKaydi[], degisiklik: Degisiklik) {
    // The new values go into copies, keyed by the original records. The checks below run on the
    // copies, so a refusal at the last treatment leaves the first untouched.
    const yeniler = new Map(tedaviler.map((t) => [t, { ...t, ...degisiklik }]))
    // All treatments of the patient as they would stand afterwards, so that changed ones are
    // compared with each other as well as with the rest.
    const sonra = depo.tedaviler.filter((t) => t.hastaId === hasta.id).map((t) => yeniler.get(t) ?? t)
    for (const [eski, yeni] of yeniler) {
      // With plan, tooth and type unchanged there is nothing to check here, which is why a
      // treatment with an implant can still get another doctor or fee.
      if (ayniKalem(eski, yeni)) continue
      if (implantTakili(depo, eski))
        reddet(409, `${disNoUzun(eski.disNo)} nolu dişe implant takılı: diş ve tedavi türü değiştirilemez.`)
      // `sonra` contains the new version itself, so one match is normal and a second is a
      // duplicate. A root canal and a crown on tooth 36 set to one type give two.
      if (sonra.filter((t) => ayniKalem(t, yeni)).length > 1) ciftKalem(yeni.disNo)
      // A new tooth alone keeps the kind and the list price that the treatment was agreed with.
      if (eski.tedaviTurId === yeni.tedaviTurId) continue
      const tur = turGerekli(depo, yeni.tedaviTurId)
      Object.assign(yeni, { groupTip: tur.groupTip, listeFiyat: listeFiyati(depo, hasta.subeId, tur, yeni.ucret) })
    }
    // Compares with the fees still in the records, so it must precede the writing. Without a new
    // fee each one is compared with itself and nothing falls.
    if (tedaviler.some((t) => (degisiklik.ucret ?? t.ucret) < t.ucret)) borcAzalacak(depo, hasta.id)
    // Has to be read before the next line, which overwrites doctor and kind in these same objects.
    const onceki = new Map(tedaviler.map((t) => [t, sahibi(t)]))
    // Writes into the existing objects instead of replacing them, so `onceki` still points at the
    // records in the store.
    for (const [eski, yeni] of yeniler) Object.assign(eski, yeni)
    return odemeUyarisi(depo, hasta.id, onceki)
  }
  function sil([hasta, tedaviler]: [HastaKaydi, TedaviKaydi[]]) {
    // Runs before anything is removed, so one placed implant keeps the whole selection.
    implantsizOlmali(depo, tedaviler)
    borcAzalacak(depo, hasta.id)
    // The debt goes with the treatment; money that was received stays with the patient.
    depo.tedaviler = depo.tedaviler.filter((t) => !tedaviler.includes(t))
    // What was done on it is no visit any more, unless it was done on others too.
    const duran = new Set(depo.tedaviler.map((t) => t.id))
    depo.islemler = depo.islemler.filter((i) => i.tedaviIdler.some((id) => duran.has(id)))
    return tedaviler.length
  }

  app.get('/api/v2/klinik/hasta/:id{[0-9]+}/tedavi-list', (c) =>
    c.json(hastaTedavileri(depo, hastaGerekli(c, depo).id)),
  )

  app.post('/api/v2/klinik/tedavi/ekle', async (c) => {
    const govde = await govdeOku(c)
    rolGerekli(c, yoneticiMi)
    // The patient is taken from the plan, never from the request, so a treatment can't end up with
    // a patient other than the plan's.
    const plan = gerekli(depo.planlar, rakam(govde.planId), 'Plan bulunamadı')
    const hasta = hastaGerekli(c, depo, plan.hastaId)
    if (plan.durum !== 'O') reddet(409, 'Tedavi yalnızca onaylı plana eklenebilir.')
    const tur = turGerekli(depo, govde.tedaviTurId)
    const ucret = ucretOku(govde.ucret)
    // No status means `A`. The cast is a mere claim until the next line has checked the value.
    const islemDurum = (metin(govde.islemDurum) || 'A') as IslemDurumu
    if (!['A', 'B', 'C'].includes(islemDurum)) reddet(400, 'Geçersiz tedavi durumu')
    const createDate = gunOku(govde.tarih ?? bugun())
    const yeni: TedaviKaydi = {
      id: depo.yeniId(),
      hastaId: hasta.id,
      planId: plan.id,
      disNo: disOku(govde.disNo),
      tedaviTurId: tur.id,
      groupTip: tur.groupTip,
      doktorId: subeDoktoruGerekli(depo, hasta.subeId, govde.doktorId),
      ucret,
      listeFiyat: listeFiyati(depo, hasta.subeId, tur, ucret),
      islemDurum,
      createDate,
      bitisTarihi: islemDurum === 'C' ? createDate : null,
      aciklama: metin(govde.aciklama),
    }
    // The new record isn't in the store yet, so a single match is already a duplicate, unlike in
    // `degistir`.
    if (depo.tedaviler.some((t) => ayniKalem(t, yeni))) ciftKalem(yeni.disNo)
    // Instalments that had lost their debt don't ask for a new treatment, only for one that is put back at once.
    if (depo.borcuAzalanGunler[hasta.id] !== bugun()) gorunenPlandaAnlas(depo, hasta.id)
    depo.tedaviler.push(yeni)
    return c.json({})
  })

  /** Only what differs from the record is a change, and only that is judged. */
  function degisiklikOku(c: Baglam, hasta: HastaKaydi, tedavi: TedaviKaydi, govde: Govde): Degisiklik {
    // The note is written every time, even when it is the same; a role that may edit at all may
    // change it.
    const degisiklik: Degisiklik = { aciklama: metin(govde.aciklama) }
    // An unchanged type or doctor skips the lookup, so an old record can be corrected in other
    // fields without its type and doctor being judged again.
    if (rakam(govde.tedaviTurId) !== tedavi.tedaviTurId) degisiklik.tedaviTurId = turGerekli(depo, govde.tedaviTurId).id
    if (rakam(govde.doktorId) !== tedavi.doktorId)
      degisiklik.doktorId = subeDoktoruGerekli(depo, hasta.subeId, govde.doktorId)

    // Kept apart from the fields that the front office may change, so that the role is asked for
    // just when one of these really differs. A front office form can thus send the whole row back:
    // the same fee passes, another fee gives 403.
    const yoneticinin: Degisiklik = {}
    if (metin(govde.disNo) !== tedavi.disNo) yoneticinin.disNo = disOku(govde.disNo)
    if (rakam(govde.ucret) !== tedavi.ucret) yoneticinin.ucret = ucretOku(govde.ucret)
    const tarih = gunOku(govde.tarih, tedavi.createDate)
    if (tarih !== gunMetni(tedavi.createDate)) yoneticinin.createDate = tarih
    if (Object.keys(yoneticinin).length && !yoneticiMi(c.get('rol')))
      reddet(403, 'Diş, ücret ve tarihi yalnızca yönetici değiştirebilir. Liste eskiyse sayfayı yenileyiniz.')
    return { ...degisiklik, ...yoneticinin }
  }
  app.post('/api/v2/klinik/tedavi/:id{[0-9]+}/guncelle', async (c) => {
    const govde = await govdeOku(c)
    rolGerekli(c, duzenleyebilir)
    const [hasta, tedaviler] = tedavilerGerekli(c, depo, [yolId(c)])
    const odemeUyari = degistir(hasta, tedaviler, degisiklikOku(c, hasta, tedaviler[0], govde))
    // Without affected payments `odemeUyari` is undefined, and JSON leaves the key out.
    return c.json({ odemeUyari })
  })
  app.post('/api/v2/klinik/tedavi/toplu-guncelle', async (c) => {
    const govde = await govdeOku(c)
    rolGerekli(c, duzenleyebilir)
    const [hasta, tedaviler] = secilenlerGerekli(c, depo, govde)
    const degisiklik: Degisiklik = {}
    // Null and a missing field both mean that the value stays. Tooth, date and note aren't read
    // here, so they can't be changed in bulk.
    if (govde.doktorId != null) degisiklik.doktorId = subeDoktoruGerekli(depo, hasta.subeId, govde.doktorId)
    if (govde.tedaviTurId != null) degisiklik.tedaviTurId = turGerekli(depo, govde.tedaviTurId).id
    if (govde.ucret != null) {
      // The front office got past the first role check; a fee needs a manager, and this is asked
      // before any record is written.
      rolGerekli(c, yoneticiMi)
      degisiklik.ucret = ucretOku(govde.ucret)
    }
    if (!Object.keys(degisiklik).length) reddet(400, 'Değiştirilecek alan seçilmedi.')
    const odemeUyari = degistir(hasta, tedaviler, degisiklik)
    return c.json({ mesaj: `${tedaviler.length} tedavi güncellendi.`, odemeUyari })
  })

  app.post('/api/v2/klinik/tedavi/:id{[0-9]+}/sil', (c) => {
    rolGerekli(c, yoneticiMi)
    // The single delete reads no body, so the record isn't compared with what the user saw, as it
    // is in bulk.
    sil(tedavilerGerekli(c, depo, [yolId(c)]))
    return c.json({})
  })
  app.post('/api/v2/klinik/tedavi/toplu-sil', async (c) => {
    const govde = await govdeOku(c)
    rolGerekli(c, yoneticiMi)
    return c.text(`${sil(secilenlerGerekli(c, depo, govde))} tedavi silindi.`)
  })

  app.post('/api/v2/klinik/odeme/bulk-sync', async (c) => {
    const govde = await govdeOku(c)
    rolGerekli(c, duzenleyebilir)
    const idler = idListesi(govde.ids)
    const odemeler = depo.odemeler.filter((o) => idler.includes(o.id))
    // The empty case is caught too, because the next line reads the first payment.
    if (!odemeler.length || odemeler.length < idler.length) reddet(409, 'Ödeme kayıtlarından silinenler var.')
    const hasta = hastaGerekli(c, depo, odemeler[0].hastaId)
    if (odemeler.some((o) => o.hastaId !== hasta.id)) reddet(400, 'Ödemeler aynı hastanın olmalı.')
    // Null stands for no new kind, and the loop below then keeps the one that each payment has.
    const tedaviTip = rakam(govde.yeniTedaviTip) as TedaviTipi | null
    if (tedaviTip !== null && !(tedaviTip in tedaviTipiAd)) reddet(400, 'Tedavi tipi bulunamadı')
    const doktorId = govde.yeniDoktorId == null ? null : subeDoktoruGerekli(depo, hasta.subeId, govde.yeniDoktorId)
    // By now every value has been checked, so the payments change together. Amount and date stay
    // as they are.
    for (const odeme of odemeler) {
      odeme.tedaviTip = tedaviTip ?? odeme.tedaviTip
      odeme.doktorId = doktorId ?? odeme.doktorId
    }
    return c.json({})
  })
  return app
}
