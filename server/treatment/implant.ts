/*
 * Serves the matching of stock implants and abutments to patients' teeth, and the lists around it.
 * A match in `implantEslesmeler` is the only record of use: stock rows are never marked, an item
 * counts as used while some match names it. A match starts as 'A', becomes 'O' by approval, and
 * can turn to 'F' from either; only an 'A' can be removed. The handlers that write read the body
 * first, then check and write without another `await`, so no other request gets in between.
 */
import { Hono } from 'hono'
import { disNoGecerli } from '../../src/treatment/dis/disNo'
import { takiliMi } from '../../src/treatment/implant/implant'
import type { ImplantHasta, ImplantHastaDurum, TakilanImplant } from '../../src/treatment/types'
import { aramaMetni, icerir } from '../../src/shared/metin'
import { htbMi, onBuroMu, yoneticiMi } from '../../src/shared/oturum/roller'
import { doktorAdi, subeDoktorlari } from '../cekirdek'
import { aralikOku, aralikta, govdeOku, gunOku, metin, rakam, yolId } from '../girdi'
import { reddet } from '../hata'
import { subeninki } from '../kayitSahibi'
import { rolGerekli, subeGerekli, type Baglam, type Ortam } from '../kimlik'
import { hastaGerekli } from '../patient/hasta'
import type { Depo } from '../store'
import { bul, gerekli } from '../tablo'
import type { ImplantEslesmeKaydi } from './tablolar'

/**
 * The `Record` type demands a name for each state, so a new state doesn't compile until it has one
 * here.
 */
export const implantDurumAdlari: Record<ImplantHastaDurum, string> = { A: 'Onay Bekliyor', O: 'Onaylandı', F: 'Fail' }
const EN_COK_SONUC = 20

export const implantTedavileri = (depo: Depo) => depo.tedaviler.filter((t) => t.groupTip === 1)

/** The patient's teeth that carry an implant: one is matched to them, or their implant treatment is finished. */
export function implantliDisler(depo: Depo, hastaId: number): Set<string> {
  // The set merges a tooth that qualifies both ways. A failed match no longer counts, but its
  // tooth stays in the set if a finished implant treatment names it.
  return new Set([
    ...depo.implantEslesmeler.filter((e) => e.hastaId === hastaId && takiliMi(e)).map((e) => e.disNo),
    ...implantTedavileri(depo)
      .filter((t) => t.hastaId === hastaId && t.islemDurum === 'C')
      .map((t) => t.disNo),
  ])
}

export function implantRoutes(depo: Depo) {
  const app = new Hono<Ortam>()

  // The `!` relies on stock rows staying in place: removing one that a match names would break
  // both lists of matches.
  const implanti = (e: ImplantEslesmeKaydi) => bul(depo.implantStok, e.implantId)!
  // Looks at matches in any state, so a failed implant stays used, while an undone one is free
  // because its match is gone.
  const kullanildi = (implantId: number) => depo.implantEslesmeler.some((e) => e.implantId === implantId)

  // Without an abutment `bul` gives undefined, and the three fields taken from it become null.
  function takilanYaniti(e: ImplantEslesmeKaydi): ImplantHasta {
    const { seriNo, markaAd, modelAd, boy, cap } = implanti(e)
    const multi = bul(depo.multiUnitStok, e.multiUnitId)
    return {
      id: e.id,
      tarih: e.tarih,
      disNo: e.disNo,
      seriNo,
      markaAd,
      modelAd,
      boy,
      cap,
      doktorAdSoyad: doktorAdi(depo, e.doktorId),
      durum: e.durum,
      durumAd: implantDurumAdlari[e.durum],
      multiUnitUyeId: e.multiUnitId,
      multiUnitSeriNo: multi?.seriNo ?? null,
      multiUnitConnectionAd: multi?.connectionAd ?? null,
      multiUnitBoyAd: multi?.boyAd ?? null,
    }
  }
  function satirYaniti(e: ImplantEslesmeKaydi): TakilanImplant {
    const { seriNo, markaAd, modelAd } = implanti(e)
    const hasta = bul(depo.hastalar, e.hastaId)!
    return {
      id: e.id,
      tarih: e.tarih,
      hastaAdSoyad: `${hasta.ad} ${hasta.soyad}`,
      disNo: e.disNo,
      doktorId: e.doktorId,
      doktorAdSoyad: doktorAdi(depo, e.doktorId),
      baglayanHekimId: e.baglayanHekimId,
      baglayanHekimAdSoyad: doktorAdi(depo, e.baglayanHekimId),
      seriNo,
      marka: markaAd,
      model: modelAd,
      durum: e.durum,
      durumStr: implantDurumAdlari[e.durum],
      aciklama: e.aciklama,
    }
  }

  // Shared by the treatment list, the check on adding and the relinking on correction, so that the
  // three agree on which treatments an implant can belong to.
  const planlananlar = (hastaId: number) => implantTedavileri(depo).filter((t) => t.hastaId === hastaId)

  /** The branch whose stock is asked for, else all where the user works. */
  function stokSubeleri(c: Baglam): number[] {
    const istenen = rakam(c.req.query('subeId'))
    // Gives a list in both cases, so that the callers filter in one way.
    return istenen === null ? c.get('subeIdler') : [subeGerekli(c, istenen)]
  }
  /** The match of a request; its patient must be at a branch where the user works. */
  function eslesmeGerekli(c: Baglam, id: number | null): ImplantEslesmeKaydi {
    const eslesme = gerekli(depo.implantEslesmeler, id, 'Eşleştirme bulunamadı')
    // Called only for its refusal; the patient it returns isn't needed here.
    hastaGerekli(c, depo, eslesme.hastaId)
    return eslesme
  }
  function disOku(ham: unknown): string {
    // Upper case before the check and the storing, because teeth are compared as plain strings
    // later.
    const disNo = metin(ham).toUpperCase()
    return disNoGecerli(disNo) ? disNo : reddet(400, 'Geçerli bir diş numarası giriniz (örn. 11, 26)')
  }
  // Refuses a tooth that already carries an implant; failed matches don't block it. `haric` is
  // compared by identity and must be the stored record itself: without it, a correction that keeps
  // the tooth would collide with its own match.
  function bosDis(hastaId: number, ham: unknown, haric?: ImplantEslesmeKaydi): string {
    const disNo = disOku(ham)
    if (depo.implantEslesmeler.some((e) => e !== haric && e.hastaId === hastaId && e.disNo === disNo && takiliMi(e)))
      reddet(409, `${disNo} no'lu dişte zaten implant takılı.`)
    return disNo
  }
  /** A doctor of the user's branches, or the one whom the record already names: he may have left since. */
  function doktorOku(c: Baglam, ham: unknown, kayitli?: number | null): number | null {
    // An empty choice comes back as null and the caller decides: adding refuses it, correcting
    // stores it. The doctor already named passes without a look at the table or the branches. For
    // anyone else, one branch in common with the user is enough.
    const id = rakam(ham)
    if (id === null || id === kayitli) return id
    const doktor = bul(depo.doktorlar, id) ?? reddet(400, 'Hekim bulunamadı')
    const subeIdler = c.get('subeIdler')
    return doktor.subeIdler.some((s) => subeIdler.includes(s)) ? id : reddet(403, 'Hekim, şubenizde çalışmıyor.')
  }

  app.get('/api/v2/klinik/hasta/:id{[0-9]+}/implant/tedaviler', (c) =>
    c.json(
      planlananlar(hastaGerekli(c, depo).id).map((t) => ({
        id: t.id,
        disNo: t.disNo,
        doktorId: t.doktorId,
        doktorAdSoyad: doktorAdi(depo, t.doktorId),
        tedaviTurAd: bul(depo.tedaviTurler, t.tedaviTurId)!.ad,
      })),
    ),
  )
  app.get('/api/v2/klinik/hasta/:id{[0-9]+}/implant/takilanlar', (c) => {
    const { id } = hastaGerekli(c, depo)
    return c.json(depo.implantEslesmeler.filter((e) => e.hastaId === id).map(takilanYaniti))
  })

  app.get('/api/v2/klinik/implant/ara', (c) => {
    const subeler = stokSubeleri(c)
    const aranan = aramaMetni(c.req.query('term'))
    // One letter would match much of the stock. The branch has been checked by then, so a foreign
    // one is refused even for a short term.
    if (aranan.length < 2) return c.json([])
    return c.json(
      depo.implantStok
        .filter((i) => subeler.includes(i.subeId) && icerir(i.seriNo, aranan) && !kullanildi(i.id))
        .slice(0, EN_COK_SONUC)
        .map(({ subeId, alinmaTarih, yuzey, ...implant }) => ({
          ...implant,
          subeAd: bul(depo.subeler, subeId)!.ad,
        })),
    )
  })
  // Everything from the first check to the write runs in one go: two requests for one implant can't both pass.
  app.post('/api/v2/klinik/hasta/:id{[0-9]+}/implant/ekle', async (c) => {
    const govde = await govdeOku(c)
    const hasta = hastaGerekli(c, depo)
    const implant = bul(depo.implantStok, rakam(govde.implantId)) ?? reddet(400, 'İmplant seçiniz')
    subeGerekli(c, implant.subeId)
    // Comes before the check of the tooth, so a request sent twice is told that the implant is
    // used, not that the tooth is taken.
    if (kullanildi(implant.id)) reddet(409, `${implant.seriNo} seri nolu implant stokta değil, daha önce kullanılmış.`)
    const disNo = bosDis(hasta.id, govde.disNo)
    const tedaviId = rakam(govde.tedaviId)
    // A null `tedaviId` finds nothing and is fine: the implant then belongs to no plan. A given
    // one must be this patient's and for this tooth, so the plan of tooth 21 sent with tooth 22
    // ends in 409.
    const tedavi = planlananlar(hasta.id).find((t) => t.id === tedaviId && t.disNo === disNo)
    if (tedaviId != null && !tedavi) reddet(409, 'Bu dişin onaylı implant tedavisi artık yok. Listeyi yenileyiniz.')
    // The fields are worked out before `push` runs, so a refusal among them stores nothing and
    // merely skips an id. The treatment's own doctor is accepted as `baglayanHekimId` even without
    // a branch in common with the user.
    depo.implantEslesmeler.push({
      id: depo.yeniId(),
      hastaId: hasta.id,
      implantId: implant.id,
      tedaviId,
      disNo,
      doktorId: doktorOku(c, govde.doktorId) ?? reddet(400, 'Cerrah hekim seçiniz'),
      baglayanHekimId: doktorOku(c, govde.baglayanHekimId, tedavi?.doktorId) ?? reddet(400, 'Bağlayan hekim seçiniz'),
      tarih: gunOku(govde.tarih),
      aciklama: metin(govde.aciklama),
      durum: 'A',
      multiUnitId: null,
    })
    return c.json({})
  })
  app.post('/api/v2/klinik/implant-hasta/:id/onayla', (c) => {
    rolGerekli(c, yoneticiMi)
    const eslesme = eslesmeGerekli(c, yolId(c))
    if (eslesme.durum !== 'A') reddet(409, 'Yalnızca onay bekleyen eşleştirme onaylanabilir.')
    eslesme.durum = 'O'
    return c.json({})
  })
  app.post('/api/v2/klinik/implant-hasta/:id/eslestirme-kaldir', (c) => {
    rolGerekli(c, yoneticiMi)
    const eslesme = eslesmeGerekli(c, yolId(c))
    if (eslesme.durum !== 'A') reddet(409, 'Yalnızca onay bekleyen eşleştirme kaldırılabilir.')
    // Removing the match is what returns the implant to stock, along with an abutment if it had
    // one. The record comes from this same array, so `indexOf` finds it; a -1 would make `splice`
    // cut off the last match.
    depo.implantEslesmeler.splice(depo.implantEslesmeler.indexOf(eslesme), 1)
    return c.json({})
  })
  // A failed implant leaves its tooth free for the next one, but is used up: its match stays and keeps it.
  app.post('/api/v2/klinik/implant-hasta/:id/fail', (c) => {
    rolGerekli(c, (rol) => !htbMi(rol))
    const eslesme = eslesmeGerekli(c, yolId(c))
    if (!takiliMi(eslesme)) reddet(409, 'Bu implant zaten fail olarak işaretlenmiş.')
    // `multiUnitId` is left as it is, so the abutment of a failed implant stays used too.
    eslesme.durum = 'F'
    return c.json({})
  })

  app.get('/api/v2/klinik/multiunit/stok', (c) => {
    const subeler = stokSubeleri(c)
    // Matches without an abutment put null into the set, which does no harm because no stock id is
    // null.
    const kullanilan = new Set(depo.implantEslesmeler.map((e) => e.multiUnitId))
    return c.json(
      depo.multiUnitStok
        .filter((m) => subeler.includes(m.subeId) && !kullanilan.has(m.id))
        .map(({ subeId: _, ...multi }) => multi),
    )
  })
  app.post('/api/v2/klinik/multiunit/eslestir', async (c) => {
    const govde = await govdeOku(c)
    rolGerekli(c, (rol) => !htbMi(rol) && !onBuroMu(rol))
    const eslesme = eslesmeGerekli(c, rakam(govde.implantHastaId))
    const multi = bul(depo.multiUnitStok, rakam(govde.abutmentId)) ?? reddet(400, 'Multi unit seçiniz')
    subeGerekli(c, multi.subeId)
    if (!takiliMi(eslesme)) reddet(409, 'Fail olan implanta multi unit eşleştirilemez.')
    // No route here exchanges an abutment: once set, it goes back to stock only when a waiting
    // match is undone.
    if (eslesme.multiUnitId != null) reddet(409, 'Bu implanta multi unit zaten eşleştirilmiş.')
    if (depo.implantEslesmeler.some((e) => e.multiUnitId === multi.id))
      reddet(409, `${multi.seriNo} seri nolu multi unit stokta değil, daha önce kullanılmış.`)
    eslesme.multiUnitId = multi.id
    return c.json({})
  })

  app.post('/api/v2/klinik/implant/takilan-list', async (c) => {
    const govde = await govdeOku(c)
    const subeId = subeGerekli(c, rakam(govde.subeId))
    const aralik = aralikOku(govde.basTar, govde.bitTar)
    // Without a doctor the list holds everyone's matches; with one, those where he is named in
    // either role. Failed matches are listed as well.
    const hekimId = rakam(govde.aktifHekimId)
    const burada = subeninki(depo, subeId)
    return c.json(
      depo.implantEslesmeler
        .filter((e) => burada(e) && aralikta(e.tarih, aralik))
        .filter((e) => hekimId == null || e.doktorId === hekimId || e.baglayanHekimId === hekimId)
        .map(satirYaniti),
    )
  })
  app.get('/api/v2/klinik/implant/hekim-list', (c) => {
    const subeId = subeGerekli(c, rakam(c.req.query('subeId')))
    return c.json(subeDoktorlari(depo, subeId).map(({ id, adSoyad, uzmanlik }) => ({ id, adSoyad, uzmanlik })))
  })
  app.post('/api/v2/klinik/implant/takilan/:id/guncelle', async (c) => {
    const govde = await govdeOku(c)
    rolGerekli(c, (rol) => rol === 'ROLE_MUDUR')
    const eslesme = eslesmeGerekli(c, yolId(c))
    // A match that still holds its tooth may only move to a free one. A failed one just needs a
    // valid number, so it can be corrected from 22 to 21 though 21 carries another implant by now.
    const disNo = takiliMi(eslesme) ? bosDis(eslesme.hastaId, govde.disNo, eslesme) : disOku(govde.disNo)
    // Everything is read and checked before the record is touched, so a refused field leaves it
    // unchanged.
    const yeni = {
      disNo,
      tarih: gunOku(govde.tarih, eslesme.tarih),
      doktorId: doktorOku(c, govde.doktorId, eslesme.doktorId),
      baglayanHekimId: doktorOku(c, govde.baglayanHekimId, eslesme.baglayanHekimId),
      aciklama: metin(govde.aciklama),
    }
    // On another tooth the implant fulfils that tooth's plan, if it has one.
    if (disNo !== eslesme.disNo)
      eslesme.tedaviId = planlananlar(eslesme.hastaId).find((t) => t.disNo === disNo)?.id ?? null
    // Must follow the comparison above, since it overwrites the stored tooth. `Object.assign`
    // changes the record in the store and returns it for the answer.
    return c.json(satirYaniti(Object.assign(eslesme, yeni)))
  })
  return app
}
