/*
 * Takes, lists and corrects monthly figures per branch, and makes up past ones for a demo store. A
 * run goes through calistir, which asks rakamlar to compute a branch's month from the live tables
 * and stores the result as a row of its own. From then on the row is independent of those tables
 * and changes only by an edit or a run that overwrites it. Rows hold the branch's id, and its name
 * is added when they are answered.
 */
import { Hono } from 'hono'
import type { AylikSnapshot, SnapshotDegerleri } from '../../src/admin/snapshot/types'
import { ayBasi, ayEkle, aySonu, bugun, gecmisGunHatasi, simdiMetni } from '../../src/shared/tarih'
import { kasa } from '../clinic/kasa'
import { gelenHastalar } from '../clinic/subeRakamlari'
import { aralikta, govdeOku, kayitGunu, metin, rakam, yolId, type Govde } from '../girdi'
import { reddet } from '../hata'
import { subeninki } from '../kayitSahibi'
import type { Baglam, Ortam } from '../kimlik'
import { subeOzeti } from '../management/subeOzet'
import { hastaBorcu, tipBorcu } from '../payments/borc'
import { ayHesabi } from '../payments/tahsilat/ayHesabi'
import { ayOzeti } from '../payments/tahsilat/ozet'
import type { Depo } from '../store'
import { bul, gerekli } from '../tablo'

interface SnapshotKaydi extends Omit<AylikSnapshot, 'subeAd'> {
  subeId: number
}
export const snapshotTablolari = () => ({ aylikSnapshotlar: [] as SnapshotKaydi[] })

/** A branch's month as it stands now: the debt is today's, whichever month is asked for. */
function rakamlar(depo: Depo, subeId: number, donem: string): SnapshotDegerleri {
  const [yil, ay] = donem.split('-').map(Number)
  // A period is text of year and month: one that ends in -03 gives ay 3 and a range that starts on
  // day 01 of that month.
  const aralik = { bas: `${donem}-01`, bit: aySonu(`${donem}-01`) }
  const hesap = ayHesabi(depo, { subeId, yil, ay })
  const rom = ayOzeti(hesap)
  // The total and the debts are counted over this narrower list, but romHastaSayisi over all of
  // hesap.hastalar, so that number need not be a part of the total.
  const hastalar = hesap.hastalar.filter((h) => h.burada)
  const borclar = hastalar.map((h) => hastaBorcu(h.depo, h.hasta.id))
  const burada = subeninki(depo, subeId)
  // Several treatments of one patient in the month count once, through the Set of patient ids
  // below.
  const tedaviler = depo.islemler.filter((i) => burada(i) && aralikta(i.tarih, aralik))
  // Among the debtors, a patient counts only if something is owed beyond type 3: with 500 left,
  // 500 of type 3 leaves them out and 300 counts them in.
  return {
    aktifBorc: subeOzeti(depo, [subeId], aralik).satirlar[0].subeHastaToplamBorc,
    borcluHastaSayisi: borclar.filter((b) => b.kalan > tipBorcu(b, 3)).length,
    // Without the month's list there was nothing to reach.
    romHedef: hesap.liste ? rom.romHedefToplam : null,
    romGerceklesen: hesap.liste ? rom.aylikOdenenToplam : null,
    romHastaSayisi: hesap.hastalar.filter((h) => h.rom).length,
    toplamHastaSayisi: hastalar.length,
    tahsilatToplam: kasa(depo, subeId, aralik.bas, aralik.bit).ciro,
    yeniHastaSayisi: gelenHastalar(depo, subeId, aralik).length,
    tedaviYapilanHastaSayisi: new Set(tedaviler.map((i) => i.hastaId)).size,
    aciklama: '',
  }
}

/**
 * Amounts may have fractions, counts may not: 12.5 is accepted for tahsilatToplam and refused for
 * toplamHastaSayisi. The cast in degerler hides gaps from the compiler, so a new figure has to be
 * added to one of the two lists.
 */
const TUTARLAR = ['aktifBorc', 'romHedef', 'romGerceklesen', 'tahsilatToplam'] as const
const SAYILAR = [
  ...(['borcluHastaSayisi', 'romHastaSayisi', 'toplamHastaSayisi'] as const),
  ...(['yeniHastaSayisi', 'tedaviYapilanHastaSayisi'] as const),
]
function degerler(govde: Govde): SnapshotDegerleri {
  const oku = (alan: string, gecerli: (n: number) => boolean) => {
    // A figure that reads as null is stored as null and replaces the earlier one, so an edit has
    // to send all the figures it wants to keep.
    const n = rakam(govde[alan])
    return [alan, n === null || gecerli(n) ? n : reddet(400, 'Tutarlar ve sayılar eksi, sayılar kesirli olamaz.')]
  }
  return Object.fromEntries([
    ...TUTARLAR.map((alan) => oku(alan, (n) => n >= 0)),
    ...SAYILAR.map((alan) => oku(alan, (n) => n >= 0 && Number.isInteger(n))),
    ['aciklama', metin(govde.aciklama, 1000)],
  ]) as SnapshotDegerleri
}

/** What the branches' months ended with, kept as it was then. */
export function snapshotRoutes(depo: Depo) {
  const app = new Hono<Ortam>().basePath('/api/v2/admin/snapshot')
  const yanit = ({ subeId, ...kayit }: SnapshotKaydi): AylikSnapshot => ({
    ...kayit,
    subeAd: bul(depo.subeler, subeId)?.ad ?? '',
  })
  function donemOku(deger: unknown): string {
    const donem = metin(deger)
    // Year and month have fixed widths, so comparing periods as text also puts them in order of
    // time. Months 00 and 13 are refused.
    return /^\d{4}-(0[1-9]|1[0-2])$/.test(donem) ? donem : reddet(400, 'Dönem seçiniz.')
  }
  const snapshotGerekli = (c: Baglam) => {
    return gerekli(depo.aylikSnapshotlar, yolId(c), 'Snapshot bulunamadı')
  }
  /** One per branch and month: an existing one stays, or its figures are taken again. */
  function calistir(subeIdler: readonly number[], { donem: istenen, overwrite }: Govde) {
    const donem = donemOku(istenen)
    const hata = gecmisGunHatasi(`${donem}-01`)
    if (hata) reddet(400, hata)
    for (const subeId of subeIdler) {
      const eski = depo.aylikSnapshotlar.find((s) => s.subeId === subeId && s.donem === donem)
      // Only the boolean true overwrites; otherwise the existing row is left and the run goes on
      // with the next branch.
      if (eski && overwrite !== true) continue
      const yeni = { ...rakamlar(depo, subeId, donem), kaynak: 'manuel', snapshotTarih: simdiMetni() }
      // The row keeps its id, branch and period. Its note is lost, though, because rakamlar
      // returns an empty aciklama, and kaynak becomes 'manuel' whatever it was.
      if (eski) Object.assign(eski, yeni)
      else depo.aylikSnapshotlar.push({ ...yeni, id: depo.yeniId(), subeId, donem })
    }
  }

  app.get('/list', (c) => {
    const { subeId, donemBas, donemBit } = c.req.query()
    // A bound that is absent or empty skips donemOku and leaves that side of the range open.
    const [sube, bas, bit] = [rakam(subeId), donemBas && donemOku(donemBas), donemBit && donemOku(donemBit)]
    if (bas && bit && bas > bit) reddet(400, 'Başlangıç tarihi bitişten sonra olamaz.')
    // Within a month the rows follow the order of the branch table. The lookup counts on each
    // row's branch being there, which holds because deleting a branch removes its snapshots too.
    const sira = new Map(depo.subeler.map((s, i) => [s.id, i]))
    return c.json(
      depo.aylikSnapshotlar
        .filter((s) => (sube === null || s.subeId === sube) && (!bas || s.donem >= bas) && (!bit || s.donem <= bit))
        .sort((a, b) => b.donem.localeCompare(a.donem) || sira.get(a.subeId)! - sira.get(b.subeId)!)
        .map(yanit),
    )
  })
  app.post('/calistir', async (c) => {
    const acik = depo.subeler.filter((s) => !s.deleted)
    calistir(
      acik.map((s) => s.id),
      await govdeOku(c),
    )
    return c.json({})
  })
  app.post('/calistir-sube', async (c) => {
    const govde = await govdeOku(c)
    const subeId = rakam(govde.subeId)
    const sube = depo.subeler.find((s) => s.id === subeId && !s.deleted) ?? reddet(400, 'Şube bulunamadı')
    calistir([sube.id], govde)
    return c.json({})
  })
  app.post('/:id{[0-9]+}/guncelle', async (c) => {
    const kayit = snapshotGerekli(c)
    Object.assign(kayit, degerler(await govdeOku(c)))
    return c.json(yanit(kayit))
  })
  app.post('/:id{[0-9]+}/sil', (c) => {
    const kayit = snapshotGerekli(c)
    depo.aylikSnapshotlar = depo.aylikSnapshotlar.filter((s) => s !== kayit)
    return c.json({})
  })
  return app
}

/** The store without what has been agreed and paid since. */
const ozamanki = (depo: Depo, gun: string): Depo =>
  Object.assign(Object.create(depo) as Depo, {
    hastalar: depo.hastalar.filter((h) => (h.tarih ?? '') <= gun),
    tedaviler: depo.tedaviler.filter((t) => kayitGunu(t.createDate) <= gun),
    odemeler: depo.odemeler.filter((o) => o.odemeTarihi <= gun),
  })

/** The last three months that have ended; in the second, one branch was missed. */
function gecmisSnapshotlar(depo: Depo): SnapshotKaydi[] {
  const KAYNAKLAR = ['cron', 'cron_yedek', 'startup']
  return KAYNAKLAR.flatMap((kaynak, i) => {
    // The index steps back in time: 0 is the month before the current one, 1 the one before that,
    // and 2 a further month back.
    const son = aySonu(ayEkle(ayBasi(bugun()), -1 - i))
    const donem = son.slice(0, 7)
    // Three tables are replaced by filtered ones on an object that inherits everything else from
    // depo, so rakamlar sees the past while the real store stays untouched.
    const oGun = ozamanki(depo, son)
    return depo.subeler
      .filter((s) => !(i === 1 && s.id === 2))
      .map(({ id: subeId }) => ({
        ...rakamlar(oGun, subeId, donem),
        id: depo.yeniId(),
        subeId,
        donem,
        kaynak,
        snapshotTarih: `${son} 23:50:00`,
      }))
  })
}
/** They are counted when they are first looked at, for few who start a store ever do. */
export function snapshotDemo(depo: Depo) {
  let kayitlar: SnapshotKaydi[] | undefined
  Object.defineProperty(depo, 'aylikSnapshotlar', {
    enumerable: true,
    configurable: true,
    // The first read computes the rows and keeps them, so later reads and pushes meet the same
    // array. gecmisSnapshotlar must not read this table itself, or the getter would call itself
    // without end.
    get: () => (kayitlar ??= gecmisSnapshotlar(depo)),
    // Needed because deletions assign a filtered array to the table; with a getter alone, that
    // assignment would fail.
    set: (yeni: SnapshotKaydi[]) => (kayitlar = yeni),
  })
}
