/*
 * Keeps the follow-up tasks about patients: adding, finishing, postponing, deleting, listing and
 * counting them in depo.htbGorevler. While a task is open, its branch, doctor and agent are
 * derived from the patient and his plan through gorevSahibi; finishing it stores them in bitis, so
 * that the finished task keeps them. Finishing, postponing and the general list answer with the
 * detailed rows of gorevSatirlari, while the frequent query for due tasks takes a lighter path.
 * The demo runs in two steps, tasks first and the owners of finished ones later.
 */
import { Hono } from 'hono'
import { gorevGunuHatasi } from '../../src/followup/gorev'
import { kesinlesmemisAdimlar, onayliAdimlar } from '../../src/followup/htbAdimlar'
import type { BekleyenGorev, HtbGorevSatir } from '../../src/followup/gorev/types'
import type { HtbGorev, HtbGorevSayi } from '../../src/followup/types'
import { topla } from '../../src/shared/liste/liste'
import { tamAd } from '../../src/shared/metin'
import { htbMi } from '../../src/shared/oturum/roller'
import { bugun, gunEkle, simdiMetni } from '../../src/shared/tarih'
import { doktorAdi } from '../cekirdek'
import { aralikOku, aralikta, gelecekGun, govdeOku, gun, idListesi, metin, rakam, yolId } from '../girdi'
import { reddet } from '../hata'
import { gorevSahibi } from '../kayitSahibi'
import { kullaniciAdi, rolGerekli, subeGerekli, type Baglam, type Ortam } from '../kimlik'
import { hastaDepolari } from '../patient/dizin'
import { hastaGerekli, izinliHastalar } from '../patient/hasta'
import type { Depo } from '../store'
import { bul, gerekli } from '../tablo'
import { gorusulmemisPlanlar, hastaninPlanlari, kararsizPlan, planinDurumu } from '../treatment/planKaydi'
import { anketOzeti, hastaNotOzeti, planOzeti, planTakibi } from './ozet'

/** Whose patient it was when a task was finished. */
export interface GorevKaydi extends HtbGorev {
  /**
   * Absent while the task is open; sahibiniYaz fills it on completion.
   */
  bitis?: { subeId: number; doktorId: number | null; sorumluId: number | null }
}
/**
 * Takes bitis out, which is kept for the server's own use and isn't part of HtbGorev.
 */
const gorevYaniti = ({ bitis, ...gorev }: GorevKaydi): HtbGorev => gorev

/** The plan that a patient's tasks are about: what is open before what is approved. */
function gorevPlani(depo: Depo, hastaId: number) {
  // An undecided plan comes first, then the first undiscussed one. Only when neither exists does
  // the last approved plan stand in, and acikPlan then stays undefined.
  const acikPlan = kararsizPlan(depo, hastaId) ?? gorusulmemisPlanlar(depo, hastaId).at(0)
  // An approved plan still tells what the task is about; there is nothing left to decide on it.
  return { acikPlan, plan: acikPlan ?? hastaninPlanlari(depo, hastaId).findLast((p) => planinDurumu(p) === 'O') }
}
function sahibiniYaz(depo: Depo, gorev: GorevKaydi) {
  // The patient must still be in the store, since the lookup is not checked.
  gorev.bitis = gorevSahibi(gorev, bul(depo.hastalar, gorev.hastaId)!, gorevPlani(depo, gorev.hastaId).plan)
}

/** The tasks with what is shown beside them; what concerns the patient is worked out once for all tasks about him. */
function gorevSatirlari(depo: Depo, gorevler: readonly GorevKaydi[]): HtbGorevSatir[] {
  const hastalar = new Map(depo.hastalar.map((h) => [h.id, h]))
  const subeAdlari = new Map(depo.subeler.map((s) => [s.id, s.ad]))
  const kendiDeposu = hastaDepolari(depo)
  // Keyed by distinct patient: five tasks about two patients need the summaries only twice.
  const hastalarin = new Map(
    [...new Set(gorevler.map((g) => g.hastaId))].map((id) => {
      const hasta = hastalar.get(id)!
      const kendi = kendiDeposu(id)
      const { acikPlan, plan } = gorevPlani(kendi, id)
      // The follow-up fields come from acikPlan alone, whereas date and groups come from plan. A
      // patient with only an approved plan therefore shows that plan's date without its follow-up
      // state.
      const alanlar = {
        hastaAd: tamAd(hasta),
        ...planTakibi(acikPlan),
        planTarih: plan?.tarih ?? null,
        onayliTutar: topla(kendi.tedaviler, (t) => t.ucret),
        kesinTutar: topla(
          kendi.planlar.filter((p) => planinDurumu(p) === 'K'),
          (p) => planOzeti(kendi, p).tutar,
        ),
        gruplar: plan ? planOzeti(kendi, plan).gruplar : [],
        ...hastaNotOzeti(kendi, id),
        ...anketOzeti(kendi, id),
      }
      // The const assertion keeps this a fixed pair, which the Map constructor needs for its
      // types.
      return [id, { hasta, plan, alanlar }] as const
    }),
  )
  // Pulling bitis out here keeps it from slipping into the row with the rest of the task.
  return gorevler.map(({ id, bitis, ...g }): HtbGorevSatir => {
    const { hasta, plan, alanlar } = hastalarin.get(g.hastaId)!
    // bitis is handed back for the owner alone: a finished task shows whom it was recorded for, an
    // open one the patient's present branch, doctor and agent.
    const { subeId, doktorId, sorumluId } = gorevSahibi({ bitis }, hasta, plan)
    return {
      id,
      ...g,
      ...alanlar,
      subeId,
      subeAd: subeAdlari.get(subeId) ?? '',
      hekimAd: doktorAdi(depo, doktorId),
      sorumluAd: kullaniciAdi(depo, sorumluId),
    }
  })
}

/**
 * Days written as yyyy-mm-dd sort correctly as text. The id settles ties, so tasks of the same day
 * keep a fixed order.
 */
const gunSirasi = (a: HtbGorev, b: HtbGorev) => a.hedefTarih.localeCompare(b.hedefTarih) || a.id - b.id

export function gorevRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  function gorevGerekli(c: Baglam): GorevKaydi {
    rolGerekli(c, htbMi)
    // The task has to be found first, because access is judged by its patient. What is returned is
    // the stored object, so handlers change the task by assigning to it.
    const gorev = gerekli(depo.htbGorevler, yolId(c), 'Görev bulunamadı')
    hastaGerekli(c, depo, gorev.hastaId)
    return gorev
  }

  app.get('/api/v2/htb/gorev/hasta/:id', (c) => {
    rolGerekli(c, htbMi)
    const hasta = hastaGerekli(c, depo)
    const gorevler = depo.htbGorevler.filter((g) => g.hastaId === hasta.id)
    // Years of finished tasks don't push down what is still to be done.
    const sirali = [
      ...gorevler.filter((g) => g.durum === 'ACIK').sort(gunSirasi),
      ...gorevler.filter((g) => g.durum === 'TAMAM').sort((a, b) => gunSirasi(b, a)),
    ]
    return c.json(sirali.map(gorevYaniti))
  })
  app.post('/api/v2/htb/gorev/ekle', async (c) => {
    rolGerekli(c, htbMi)
    const govde = await govdeOku(c)
    const hasta = hastaGerekli(c, depo, rakam(govde.hastaId) ?? 0)
    const { bolge } = govde
    // Comparing with the two literals also narrows the type, so that bolge fits the record below.
    if (bolge !== 'ONAYLI' && bolge !== 'KESINLESMEMIS') return reddet(400, 'Bölge seçiniz')
    const hedefTarih = gun(govde.hedefTarih) ?? reddet(400, 'Hedef tarih zorunlu.')
    const gunHatasi = gorevGunuHatasi(hedefTarih)
    if (gunHatasi) reddet(400, gunHatasi)
    // The title is checked while the object is being built. A missing one ends the request before
    // the push, so nothing is stored.
    const gorev: HtbGorev = {
      id: depo.yeniId(),
      hastaId: hasta.id,
      bolge,
      baslik: metin(govde.baslik, 200) || reddet(400, 'Başlık giriniz'),
      aciklama: metin(govde.aciklama, 500) || null,
      hedefTarih,
      durum: 'ACIK',
      tamamlanmaTarih: null,
      sonucNotu: null,
    }
    depo.htbGorevler.push(gorev)
    return c.json(gorev)
  })
  app.post('/api/v2/htb/gorev/:id/tamamla', async (c) => {
    const gorev = gorevGerekli(c)
    if (gorev.durum === 'TAMAM') return reddet(409, 'Bu görev zaten tamamlanmış')
    const govde = await govdeOku(c)
    // The caller sends the due day that was on his screen. If a colleague has moved the task from
    // day 3 to day 8 meanwhile, finishing it with day 3 is refused. Without a readable day the
    // comparison is skipped.
    if ((gun(govde.gorulenTarih) ?? gorev.hedefTarih) !== gorev.hedefTarih) reddet(409, 'Bu görev bu arada ertelenmiş.')
    const sonucNotu = metin(govde.sonucNotu) || null
    Object.assign(gorev, { durum: 'TAMAM', tamamlanmaTarih: simdiMetni(), sonucNotu })
    // Has to come before the row is built, which reads the owner from bitis.
    sahibiniYaz(depo, gorev)
    return c.json(gorevSatirlari(depo, [gorev])[0])
  })
  app.post('/api/v2/htb/gorev/:id/ertele', async (c) => {
    const gorev = gorevGerekli(c)
    const yeni = gelecekGun((await govdeOku(c)).yeniHedefTarih) ?? reddet(400, 'Yeni hedef tarih giriniz')
    if (gorev.durum === 'TAMAM') return reddet(400, 'Tamamlanmış görev ertelenemez')
    // The new day replaces the old one and no trace of the postponement is kept.
    gorev.hedefTarih = yeni
    return c.json(gorevSatirlari(depo, [gorev])[0])
  })
  app.post('/api/v2/htb/gorev/:id/sil', (c) => {
    const gorev = gorevGerekli(c)
    // The array is replaced, not altered, so a reference taken earlier would still hold the
    // deleted task.
    depo.htbGorevler = depo.htbGorevler.filter((g) => g !== gorev)
    return c.json({})
  })

  // Tasks in the given branches that pass the test, leaving out deleted patients. gorevSahibi is
  // called without a plan because only the branch is needed here, which spares looking up plans
  // for each task.
  const gorevler = (subeIdler: readonly number[], uygun: (gorev: HtbGorev) => boolean) => {
    const hastalar = new Map(depo.hastalar.filter((h) => !h.silindi).map((h) => [h.id, h]))
    return depo.htbGorevler.filter((g) => {
      const hasta = hastalar.get(g.hastaId)
      return hasta && subeIdler.includes(gorevSahibi(g, hasta).subeId) && uygun(g)
    })
  }
  // Overdue tasks and those due today count: days -2 and 0 are in, day 1 is not.
  const vaktiGeldi = (g: HtbGorev) => g.durum === 'ACIK' && g.hedefTarih <= bugun()
  // Asked for every few minutes, and by the end of the day: no more than these need.
  app.post('/api/v2/htb/gorev/bekleyen', async (c) => {
    rolGerekli(c, htbMi)
    const subeId = subeGerekli(c, rakam((await govdeOku(c)).subeId))
    const hastalar = new Map(depo.hastalar.map((h) => [h.id, h]))
    // gorevler returns a fresh array, so sorting it in place doesn't disturb the order in the
    // store.
    return c.json(
      gorevler([subeId], vaktiGeldi)
        .sort(gunSirasi)
        .map((g): BekleyenGorev => ({
          ...g,
          hastaAd: tamAd(hastalar.get(g.hastaId)!),
          subeId,
        })),
    )
  })
  /** The tasks of all branches where the user works. */
  app.post('/api/v2/htb/gorev/list', async (c) => {
    rolGerekli(c, htbMi)
    const govde = await govdeOku(c)
    const subeIdler = c.get('subeIdler')
    // This mode ignores any period in the request, so old overdue tasks are not cut off.
    if (govde.mode === 'bekleyen') return c.json(gorevSatirlari(depo, gorevler(subeIdler, vaktiGeldi)))
    const aralik = aralikOku(govde.basTar, govde.bitTar)
    return c.json(
      gorevSatirlari(
        depo,
        gorevler(subeIdler, (g) => aralikta(g.hedefTarih, aralik)),
      ),
    )
  })
  app.post('/api/v2/htb/gorev/sayi-map', async (c) => {
    rolGerekli(c, htbMi)
    const istenen = new Set(izinliHastalar(c, depo, idListesi((await govdeOku(c)).hastaIds)))
    // Counters come into being with a patient's first task. Two open tasks and a finished one give
    // acik 2 and biten 1; a patient without tasks has no key at all, so readers must allow for
    // that.
    const harita: Record<string, HtbGorevSayi> = {}
    for (const { hastaId, durum } of depo.htbGorevler)
      if (istenen.has(hastaId)) (harita[hastaId] ??= { acik: 0, biten: 0 })[durum === 'ACIK' ? 'acik' : 'biten']++
    return c.json(harita)
  })
  return app
}

/** Days from today, in turn; what is done was due by today. */
const ACIK_GUNLER = [-9, 0, -2, 1, 0, 3, 8]
/**
 * No day lies ahead, since the demo also takes the due day as the day of completion.
 */
const BITEN_GUNLER = [0, -3, -1]
/** Every third patient with a treatment or an undecided plan has one to three tasks, of which the second is done. */
export function gorevDemo(depo: Depo) {
  const tedavililer = new Set(depo.tedaviler.map((t) => t.hastaId))
  const kararsizlar = depo.planlar.filter((p) => planinDurumu(p) === 'K').map((p) => p.hastaId)
  // The Set drops patients who appear in both groups. Treated patients come first, and positions
  // 0, 3, 6 and so on are kept.
  const hastaIdler = [...new Set([...tedavililer, ...kararsizlar])].filter((_, i) => i % 3 === 0)
  hastaIdler.forEach((hastaId, i) => {
    // A patient with both a treatment and an undecided plan counts as treated, which decides the
    // region and the titles of his tasks.
    const onayli = tedavililer.has(hastaId)
    const adimlar = onayli ? onayliAdimlar : kesinlesmemisAdimlar
    // The count follows i % 3: patient 0 gets one task, patient 1 two, patient 2 three, then it
    // starts over.
    for (let n = 0; n <= i % 3; n++) {
      const bitti = n === 1
      const gunler = bitti ? BITEN_GUNLER : ACIK_GUNLER
      // For patient 1 the open task takes ACIK_GUNLER[1], today, and the finished one
      // BITEN_GUNLER[2], yesterday.
      const hedefTarih = gunEkle(bugun(), gunler[(i + n) % gunler.length])
      // Finished tasks are stored without bitis here; gorevSahipleriDemo adds it and so has to run
      // afterwards.
      depo.htbGorevler.push({
        id: depo.yeniId(),
        hastaId,
        bolge: onayli ? 'ONAYLI' : 'KESINLESMEMIS',
        baslik: adimlar[(i + n) % adimlar.length],
        aciklama: n === 2 ? 'Öğleden sonra aranmak istiyor' : null,
        hedefTarih,
        durum: bitti ? 'TAMAM' : 'ACIK',
        tamamlanmaTarih: bitti ? `${hedefTarih} 09:20:00` : null,
        sonucNotu: bitti ? 'Görüşüldü' : null,
      })
    }
  })
}
/** Once the patients have their agents. */
export const gorevSahipleriDemo = (depo: Depo) =>
  depo.htbGorevler.filter((g) => g.durum === 'TAMAM').forEach((g) => sahibiniYaz(depo, g))
