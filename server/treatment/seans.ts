/*
 * Records the operations done on approved treatments and moves those treatments between planned
 * ('A'), begun ('B') and finished ('C'). Entries live in depo.islemler and name their treatments
 * by id, so one entry can cover several teeth. Adding an entry begins a treatment, and deleting
 * its last one returns it to 'A'. Both ways of finishing end in bitir, which also checks whether
 * the patient as a whole is done. The posting handlers answer with lists built after the change.
 */
import { Hono } from 'hono'
import { doktorMu, htbMi, yoneticiMi } from '../../src/shared/oturum/roller'
import { bugun } from '../../src/shared/tarih'
import { disNoUzun } from '../../src/treatment/dis/disNo'
import type { TedaviIslem } from '../../src/treatment/types'
import { doktorAdi } from '../cekirdek'
import { type Govde, govdeOku, gunOku, idListesi, metin, rakam, yolId } from '../girdi'
import { reddet } from '../hata'
import { rolGerekli, type Baglam, type Ortam } from '../kimlik'
import { sozuGeriAc, sozuTut } from '../followup/bitimKaydi'
import { hastaGerekli, tedaviSureci } from '../patient/hasta'
import type { HastaKaydi } from '../patient/tablolar'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { subeDoktoruGerekli, turGerekli } from './katalog'
import type { IslemKaydi, TedaviKaydi } from './tablolar'
import { hastaTedavileri, tedavilerGerekli } from './tedavi'

/** The operations that may be recorded on a treatment type. */
const turunIslemleri = (depo: Depo, tedaviTurId: number) =>
  depo.tedaviTurIslemler.filter((i) => i.tedaviTurId === tedaviTurId)

/**
 * Treatment ids that no longer exist are dropped from an entry, and an entry with none left is
 * omitted. An entry on 1, 2 and 3 whose treatment 2 was removed lists 1 and 3.
 */
function hastaIslemleri(depo: Depo, hastaId: number): TedaviIslem[] {
  const disler = new Map(depo.tedaviler.filter((t) => t.hastaId === hastaId).map((t) => [t.id, t.disNo]))
  return depo.islemler
    .filter((i) => i.hastaId === hastaId && i.tedaviIdler.some((id) => disler.has(id)))
    .map((i) => ({
      id: i.id,
      tarih: i.tarih,
      islemTurAd: bul(depo.doktorIslemTurler, i.islemTurId)?.ad ?? '',
      tedaviList: i.tedaviIdler
        .filter((id) => disler.has(id))
        .map((tedaviId) => ({ tedaviId, disNo: disler.get(tedaviId)! })),
      aciklama: i.aciklama,
      doktorAdSoyad: doktorAdi(depo, i.doktorId),
    }))
}

/** Finishes treatments at once; those without any entry get the type's usual one, by the treatment's own doctor. */
export function hizliBitir(depo: Depo, tedaviler: TedaviKaydi[], tarih = bugun()) {
  // New entries are gathered here and stored after the loop, so a type without any operation
  // refuses the request before anything is stored or finished.
  const yeniler: IslemKaydi[] = []
  for (const tedavi of tedaviler) {
    if (depo.islemler.some((i) => i.tedaviIdler.includes(tedavi.id))) continue
    const baglar = turunIslemleri(depo, tedavi.tedaviTurId)
    // The marked default wins; without one the first operation tied to the type is taken.
    const bag = baglar.find((b) => b.varsayilan) ?? baglar[0]
    yeniler.push({
      id: depo.yeniId(),
      hastaId: tedavi.hastaId,
      tarih,
      islemTurId: bag?.doktorIslemTurId ?? reddet(409, 'Bu tedavi türüne bağlı işlem türü yok.'),
      doktorId: tedavi.doktorId,
      aciklama: '',
      tedaviIdler: [tedavi.id],
    })
  }
  depo.islemler.push(...yeniler)
  bitir(depo, tedaviler, tarih)
}
/** The last finished treatment finishes the patient. */
function bitir(depo: Depo, tedaviler: TedaviKaydi[], tarih = bugun()) {
  for (const tedavi of tedaviler) {
    // A treatment finished earlier keeps its first finish day and branch, even when it is sent
    // again among others.
    if (tedavi.islemDurum === 'C') continue
    const bitisSubeId = bul(depo.hastalar, tedavi.hastaId)!.subeId
    Object.assign(tedavi, { islemDurum: 'C', bitisTarihi: tarih, bitisSubeId })
  }
  // Runs after all the treatments are updated, since the patient's status depends on them, and
  // once per patient however many treatments were passed.
  for (const hastaId of new Set(tedaviler.map((t) => t.hastaId)))
    if (tedaviSureci(depo, hastaId).tedaviSureciDurumu === 1) sozuTut(depo, hastaId, 'TEDAVI_BITTI', tarih)
}

/** Work on approved treatments, visit by visit. Each change answers with both lists as they are now. */
export function seansRoutes(depo: Depo) {
  const app = new Hono<Ortam>().basePath('/api/v2/klinik')
  const listeler = (hasta: HastaKaydi) => ({
    tedaviler: hastaTedavileri(depo, hasta.id),
    islemler: hastaIslemleri(depo, hasta.id),
  })
  function istenenler(c: Baglam, govde: Govde): [HastaKaydi, TedaviKaydi[]] {
    // The patient is derived from the treatments and then compared with the id in the path, so the
    // ids in the body cannot reach into another patient's record.
    const [hasta, tedaviler] = tedavilerGerekli(c, depo, idListesi(govde.tedaviIds))
    return hasta.id === yolId(c) ? [hasta, tedaviler] : reddet(400, 'Tedaviler bu hastanın değil.')
  }

  app.get('/hasta/:id{[0-9]+}/tedaviler', (c) => c.json(hastaTedavileri(depo, hastaGerekli(c, depo).id)))
  app.get('/hasta/:id{[0-9]+}/islemler', (c) => c.json(hastaIslemleri(depo, hastaGerekli(c, depo).id)))
  app.get('/tedavitur/:id{[0-9]+}/islem-turler', (c) => {
    const idler = turunIslemleri(depo, yolId(c)).map((i) => i.doktorIslemTurId)
    // An operation missing from the catalogue becomes an empty array, which flatMap removes from
    // the answer.
    return c.json(idler.flatMap((id) => bul(depo.doktorIslemTurler, id) ?? []))
  })

  app.post('/hasta/:id{[0-9]+}/islem/ekle', async (c) => {
    rolGerekli(c, (rol) => !htbMi(rol))
    const govde = await govdeOku(c)
    const [hasta, tedaviler] = istenenler(c, govde)
    // One entry holds one operation for all its treatments, so the first treatment sets the type
    // and the rest must match it.
    const tur = turGerekli(depo, tedaviler[0].tedaviTurId)
    if (tedaviler.some((t) => t.tedaviTurId !== tur.id)) reddet(400, 'Seçilen tedaviler aynı türden olmalı.')
    const islemTurId = rakam(govde.islemTurId)
    // The explicit return lets TypeScript treat islemTurId as a number in the record below.
    if (islemTurId === null || !turunIslemleri(depo, tur.id).some((i) => i.doktorIslemTurId === islemTurId))
      return reddet(400, `Bu işlem türü ${tur.ad} tedavisine girilemez.`)
    const doktorId = subeDoktoruGerekli(depo, hasta.subeId, govde.doktorId)
    const { aktifHekimId } = c.get('kullanici')
    // Roles other than doctor may enter work in the name of another doctor, as long as
    // subeDoktoruGerekli accepts that doctor for the patient's branch.
    if (doktorMu(c.get('rol')) && aktifHekimId && aktifHekimId !== doktorId)
      reddet(403, 'Hekimler yalnızca kendi adlarına işlem girebilir.')
    depo.islemler.push({
      id: depo.yeniId(),
      hastaId: hasta.id,
      tarih: gunOku(govde.tarih),
      islemTurId,
      doktorId,
      aciklama: metin(govde.aciklama),
      tedaviIdler: idListesi(govde.tedaviIds),
    })
    // A finished treatment stays finished when a further entry is added to it.
    for (const tedavi of tedaviler) if (tedavi.islemDurum !== 'C') tedavi.islemDurum = 'B'
    return c.json(listeler(hasta))
  })
  app.post('/hasta/:id{[0-9]+}/islem/:islemId{[0-9]+}/sil', (c) => {
    rolGerekli(c, (rol) => !htbMi(rol))
    const hasta = hastaGerekli(c, depo)
    const id = yolId(c, 'islemId')
    const islem =
      depo.islemler.find((i) => i.id === id && i.hastaId === hasta.id) ?? reddet(404, 'İşlem kaydı bulunamadı.')
    // The remaining entries are worked out first and stored only after the check below. If the
    // entry covers treatments 1 and 2, and 2 has another entry, only 1 goes back to 'A'.
    const kalanlar = depo.islemler.filter((i) => i !== islem)
    const islemsizler = depo.tedaviler.filter(
      (t) => islem.tedaviIdler.includes(t.id) && !kalanlar.some((i) => i.tedaviIdler.includes(t.id)),
    )
    const biten = islemsizler.find((t) => t.islemDurum === 'C')
    if (biten)
      reddet(409, `${disNoUzun(biten.disNo)}: biten tedavinin tek işlemi silinemez. Önce tedavi geri alınmalı.`)
    depo.islemler = kalanlar
    for (const tedavi of islemsizler) tedavi.islemDurum = 'A'
    return c.json(listeler(hasta))
  })

  app.post('/hasta/:id{[0-9]+}/tedavi/bitir', async (c) => {
    const [hasta, tedaviler] = istenenler(c, await govdeOku(c))
    // Finished treatments pass, as bitir skips them; a single one that has not begun refuses the
    // whole request.
    const baslamayan = tedaviler.filter((t) => t.islemDurum !== 'B' && t.islemDurum !== 'C')
    if (baslamayan.length) reddet(409, `${baslamayan.length} dişe henüz işlem girilmedi — önce onlara işlem ekleyin`)
    bitir(depo, tedaviler)
    return c.json(listeler(hasta))
  })
  app.post('/hasta/:id{[0-9]+}/tedavi/hizli-bitir', async (c) => {
    const [hasta, tedaviler] = istenenler(c, await govdeOku(c))
    hizliBitir(depo, tedaviler)
    return c.json(listeler(hasta))
  })
  app.post('/hasta/:id{[0-9]+}/tedavi/geri-al', async (c) => {
    rolGerekli(c, yoneticiMi)
    const [hasta, tedaviler] = istenenler(c, await govdeOku(c))
    // The entries are kept, so the treatment returns to 'B'. Those that were not finished are left
    // as they are.
    for (const tedavi of tedaviler)
      if (tedavi.islemDurum === 'C') Object.assign(tedavi, { islemDurum: 'B', bitisTarihi: null })
    // The event name must be the one that bitir passes to sozuTut.
    sozuGeriAc(depo, hasta.id, 'TEDAVI_BITTI')
    return c.json(listeler(hasta))
  })
  return app
}
