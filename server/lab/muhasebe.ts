/*
 * Keeps a laboratory's ledger of income and expenses, together with the table of types and the
 * demo lines. Every route first asks for the laboratory's manager. Adding and changing share
 * alanlarOku for the fields whose rules are the same, while each settles the day itself, because
 * an existing line may keep a day that a new one could not have. Lines hold ids of types and
 * payment methods; their names are looked up for each reply.
 */
import { Hono } from 'hono'
import { muhasebeGunuHatasi } from '../../src/lab/isletme/muhasebeGunu'
import type { MuhasebeKayit } from '../../src/lab/isletme/types'
import { bugun, gunEkle } from '../../src/shared/tarih'
import type { GelirGiderTurKaydi } from '../admin/giderTur'
import { yeniGiderTuru } from '../clinic/gider'
import { aralikOku, aralikta, govdeOku, gunOku, metin, rakam, type Govde } from '../girdi'
import { reddet } from '../hata'
import type { Ortam } from '../kimlik'
import { odemeTurAdi } from '../payments/borc'
import { tutar } from '../payments/odeme'
import { rastgele } from '../rastgele'
import { yeniOnce } from '../sira'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { labKaydi, labKayitlari, yeniKaydinLabi } from './labKaydi'
import { labYoneticisiGerekli } from './olcu'

/**
 * The stored form: it has the laboratory, which replies leave out, and lacks the two names that
 * yanit adds.
 */
type MuhasebeKaydi = Omit<MuhasebeKayit, 'turAd' | 'odemeTurAd'> & { labSubeId: number }

/**
 * Position matters: the number given to each type counts up from 881, so a name inserted here
 * shifts all that follow, which stored lines refer to by turId.
 */
const GIDERLER = ['Hammadde', 'Kira', 'Elektrik', 'Maaş', 'Bakım Onarım', 'Kargo', 'Diğer']
/** The others are general. */
const TIPLER: Partial<Record<string, number>> = { Maaş: 2, Kira: 5 }
/**
 * These follow the seven expenses, and an index of 7 or more is what makes a type income. The last
 * name is in both lists and yields two types, numbered 887 and 890.
 */
const GELIRLER = ['Dış Lab İşi', 'Hurda Satışı', 'Diğer']
export function muhasebeTablolari() {
  return {
    /** Income and expense types may share a name. */
    labGiderTurler: [...GIDERLER, ...GELIRLER].map((ad, i): GelirGiderTurKaydi => ({
      ...yeniGiderTuru(881 + i, ad, TIPLER[ad]),
      gelir: i >= GIDERLER.length,
    })),
    muhasebeKayitlari: [] as MuhasebeKaydi[],
  }
}

/** The laboratory's own income and expenses. */
export function muhasebeRoutes(depo: Depo) {
  const app = new Hono<Ortam>()

  // Taking labSubeId out of the rest keeps it from the reply. A type that no longer exists shows
  // as an empty name.
  function yanit({ labSubeId: _, ...kayit }: MuhasebeKaydi): MuhasebeKayit {
    return {
      ...kayit,
      turAd: bul(depo.labGiderTurler, kayit.turId)?.ad ?? '',
      odemeTurAd: odemeTurAdi(depo, kayit.odemeTurId),
    }
  }
  function alanlarOku(govde: Govde) {
    const { isGelir } = govde
    // A missing choice must not pass for an expense, so only a real boolean is accepted.
    if (typeof isGelir !== 'boolean') return reddet(400, 'Gelir veya gider seçiniz')
    const [turId, odemeTurId, kasaSubeId] = [govde.turId, govde.odemeTurId, govde.kasaSubeId].map(rakam)
    // The type must be of the chosen side: an expense type sent as income is refused even though
    // its id exists.
    if (!depo.labGiderTurler.some((t) => t.id === turId && t.gelir === isGelir)) reddet(400, 'Tür seçiniz')
    if (!depo.odemeTurler.some((t) => t.id === odemeTurId)) reddet(400, 'Ödeme şekli seçiniz')
    // The cash box is optional, but one that is given must be an existing branch.
    if (kasaSubeId !== null && !depo.subeler.some((s) => s.id === kasaSubeId)) reddet(400, 'Kasa bulunamadı')
    // A durum other than 1, a missing one included, is stored as 0.
    return {
      isGelir,
      miktarMutlak: tutar(govde.miktar),
      turId,
      odemeTurId,
      kasaSubeId,
      durum: rakam(govde.durum) === 1 ? (1 as const) : (0 as const),
      aciklama: metin(govde.aciklama, 500),
    }
  }

  app.get('/api/v2/lab/muhasebe/turler', (c) => {
    labYoneticisiGerekli(c)
    const turler = (gelir: boolean) =>
      depo.labGiderTurler.filter((t) => t.gelir === gelir).map(({ id, ad }) => ({ id, ad }))
    return c.json({ gelirTurler: turler(true), giderTurler: turler(false), odemeTurler: depo.odemeTurler })
  })
  app.get('/api/v2/lab/muhasebe/subeler', (c) => {
    labYoneticisiGerekli(c)
    // All branches, since alanlarOku accepts any of them as the cash box.
    return c.json(depo.subeler.map(({ id, ad, rumuz }) => ({ id, ad, rumuz })))
  })
  app.post('/api/v2/lab/muhasebe/list', async (c) => {
    labYoneticisiGerekli(c)
    const govde = await govdeOku(c)
    const aralik = aralikOku(govde.basTarih, govde.bitTarih)
    // labKayitlari returns a filtered copy, so sorting leaves the stored order alone.
    return c.json(
      labKayitlari(c, depo.muhasebeKayitlari, govde)
        .filter((k) => aralikta(k.tarih, aralik))
        .sort(yeniOnce)
        .map(yanit),
    )
  })
  app.post('/api/v2/lab/muhasebe/ekle', async (c) => {
    labYoneticisiGerekli(c)
    const govde = await govdeOku(c)
    const yeni = alanlarOku(govde)
    // The day and the laboratory may still be refused while this object is built. The id is drawn
    // last and the line is stored only afterwards, so a refused request leaves nothing behind.
    const kayit: MuhasebeKaydi = {
      ...yeni,
      // A line without a day would be in no period's list.
      tarih: gunOku(metin(govde.tarih) || bugun(), null, (gun) => muhasebeGunuHatasi(gun, yeni.durum)),
      kasaLegacy: null,
      labSubeId: yeniKaydinLabi(c, govde),
      id: depo.yeniId(),
    }
    depo.muhasebeKayitlari.push(kayit)
    return c.json(yanit(kayit))
  })
  app.post('/api/v2/lab/muhasebe/:id{[0-9]+}/guncelle', async (c) => {
    labYoneticisiGerekli(c)
    const govde = await govdeOku(c)
    const kayit = labKaydi(c, depo.muhasebeKayitlari)
    const yeni = alanlarOku(govde)
    // A bill that is paid before its day has to be given the day of the payment.
    const kalir = yeni.durum === kayit.durum || kayit.tarih <= bugun()
    // The new values are worked out before the first is assigned, so a refused day leaves the line
    // untouched and kayit still holds its old state. A bill with durum 0 due next Friday and set
    // to 1 today has kalir false, and its old day isn't passed on as one to keep. The laboratory
    // isn't among the fields and stays.
    Object.assign(kayit, yeni, {
      tarih: gunOku(metin(govde.tarih) || kayit.tarih, kalir ? kayit.tarih : null, (gun) =>
        muhasebeGunuHatasi(gun, yeni.durum),
      ),
      // The form knows no old cash boxes: choosing none leaves theirs.
      kasaLegacy: yeni.kasaSubeId ? null : kayit.kasaLegacy,
    })
    return c.json({})
  })
  app.post('/api/v2/lab/muhasebe/:id{[0-9]+}/sil', (c) => {
    labYoneticisiGerekli(c)
    // labKaydi runs before splice and refuses an unknown id, so indexOf isn't left to return -1,
    // which would remove the last line.
    depo.muhasebeKayitlari.splice(depo.muhasebeKayitlari.indexOf(labKaydi(c, depo.muhasebeKayitlari)), 1)
    return c.json({})
  })
  return app
}

const ACIKLAMALAR = ['', '', 'Fatura bekleniyor', 'Ay sonu ödemesi', 'Zirkonyum blok alımı, 3 koli', 'Elden teslim']

/** Three months of both laboratories: paid and unpaid, old cash boxes, a type name that income and expenses share. */
export function muhasebeDemo(depo: Depo) {
  const r = rastgele(721)
  for (const { id: labSubeId } of depo.labSubeler)
    for (let i = 0; i < 90; i += r.arasi(1, 3)) {
      // The type is drawn first and also sets isGelir, so the two agree as alanlarOku demands.
      const tur = r.sec(depo.labGiderTurler)
      // Expenses more than 45 days back carry an old cash box letter and no branch.
      const eski = !tur.gelir && i > 45
      // A draw of 12 on day 8 gives 1249.9, as 8 is divisible by 4; on day 9 it gives 1200, and
      // that line has durum 0 because 9 leaves 2 when divided by 7. Rent has a fixed amount.
      depo.muhasebeKayitlari.push({
        id: depo.yeniId(),
        labSubeId,
        tarih: gunEkle(bugun(), -i),
        isGelir: tur.gelir,
        miktarMutlak: tur.ad === 'Kira' ? 42_000 : r.arasi(3, 250) * 100 + (i % 4 ? 0 : 49.9),
        turId: tur.id,
        odemeTurId: r.sec(depo.odemeTurler.slice(0, 3)).id,
        kasaSubeId: tur.gelir || eski || i % 5 === 0 ? null : r.sec(depo.subeler).id,
        kasaLegacy: eski ? r.sec([...'ASD']) : null,
        durum: i % 7 === 2 ? 0 : 1,
        aciklama: r.sec(ACIKLAMALAR),
      })
    }
}
