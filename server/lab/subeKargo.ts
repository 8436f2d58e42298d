/*
 * Keeps the shipping costs that a laboratory books on branches: listing with a total, adding,
 * changing and deleting, each behind the check for a laboratory manager. The records live in
 * depo.subeKargoGiderler and carry the laboratory they belong to, through which labKayitlari and
 * labKaydi pick what a request concerns. The same table is filled with sample costs by
 * subeKargoDemo.
 */
import { Hono } from 'hono'
import type { SubeKargoGider } from '../../src/lab/isletme/types'
import { paraTopla } from '../../src/shared/liste/liste'
import { bugun, gunEkle } from '../../src/shared/tarih'
import { aralikOku, aralikta, gecmisGun, govdeOku, metin, rakam, type Govde } from '../girdi'
import { reddet } from '../hata'
import type { Ortam } from '../kimlik'
import { tutar } from '../payments/odeme'
import { rastgele } from '../rastgele'
import { yeniOnce } from '../sira'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { labKaydi, labKayitlari, yeniKaydinLabi } from './labKaydi'
import { labYoneticisiGerekli } from './olcu'

/**
 * The branch's names aren't stored but looked up for each answer, so a renamed branch shows its
 * new name on old costs too.
 */
type KargoKaydi = Omit<SubeKargoGider, 'subeAd' | 'subeRumuz'> & { labSubeId: number }

export const subeKargoTablolari = () => ({ subeKargoGiderler: [] as KargoKaydi[] })

/** What it cost to ship the branches' work. */
export function subeKargoRoutes(depo: Depo) {
  const app = new Hono<Ortam>()

  // Shared by adding and changing, so both refuse an unknown branch in the same way.
  const alanlarOku = (govde: Govde) => ({
    subeId: bul(depo.subeler, rakam(govde.subeId))?.id ?? reddet(400, 'Şube seçiniz'),
    miktar: tutar(govde.miktar),
    aciklama: metin(govde.aciklama, 500),
  })

  app.get('/api/v2/lab/sube-kargo/subeler', (c) => {
    labYoneticisiGerekli(c)
    return c.json(depo.subeler.map(({ id, ad }) => ({ id, ad })))
  })
  app.post('/api/v2/lab/sube-kargo/list', async (c) => {
    labYoneticisiGerekli(c)
    const govde = await govdeOku(c)
    const aralik = aralikOku(govde.basTarih, govde.bitTarih)
    const subeId = rakam(govde.subeId)
    const giderler = labKayitlari(c, depo.subeKargoGiderler, govde)
      .filter((g) => (subeId === null || g.subeId === subeId) && aralikta(g.tarih, aralik))
      .sort(yeniOnce)
    // Takes the laboratory's id out of the answer. A branch that is no longer found gives empty
    // names instead of losing the cost.
    const items = giderler.map(({ labSubeId: _, ...gider }): SubeKargoGider => {
      const sube = bul(depo.subeler, gider.subeId)
      return { ...gider, subeAd: sube?.ad ?? '', subeRumuz: sube?.rumuz ?? '' }
    })
    return c.json({ items, toplam: paraTopla(giderler, (g) => g.miktar), adet: giderler.length })
  })
  app.post('/api/v2/lab/sube-kargo/ekle', async (c) => {
    labYoneticisiGerekli(c)
    const govde = await govdeOku(c)
    depo.subeKargoGiderler.push({
      ...alanlarOku(govde),
      // A cost without a day would be in no period's list.
      tarih: gecmisGun(govde.tarih) ?? bugun(),
      labSubeId: yeniKaydinLabi(c, govde),
      id: depo.yeniId(),
    })
    return c.json({})
  })
  app.post('/api/v2/lab/sube-kargo/:id{[0-9]+}/guncelle', async (c) => {
    labYoneticisiGerekli(c)
    const govde = await govdeOku(c)
    const gider = labKaydi(c, depo.subeKargoGiderler)
    // The new values are read in full before Object.assign runs, so a refused field leaves the
    // record as it was. Without a usable day the old one stays.
    Object.assign(gider, alanlarOku(govde), { tarih: gecmisGun(govde.tarih, gider.tarih) ?? gider.tarih })
    return c.json({})
  })
  app.post('/api/v2/lab/sube-kargo/:id{[0-9]+}/sil', (c) => {
    labYoneticisiGerekli(c)
    // The lookup has to return the stored object itself, as indexOf compares by identity. For a
    // copy it would give -1, and splice would remove the last cost.
    depo.subeKargoGiderler.splice(depo.subeKargoGiderler.indexOf(labKaydi(c, depo.subeKargoGiderler)), 1)
    return c.json({})
  })
  return app
}

export function subeKargoDemo(depo: Depo) {
  const r = rastgele(722)
  // Walks back from today in uneven steps, staying under 90 days. Where i divides by 3 the amount
  // gets an extra 0.5, so i = 6 gives a half and i = 7 a whole number.
  for (const { id: labSubeId } of depo.labSubeler)
    for (let i = 0; i < 90; i += r.arasi(1, 4))
      depo.subeKargoGiderler.push({
        id: depo.yeniId(),
        labSubeId,
        tarih: gunEkle(bugun(), -i),
        subeId: r.sec(depo.subeler).id,
        miktar: r.arasi(90, 480) + (i % 3 ? 0 : 0.5),
        aciklama: r.sec(['', '', 'Acil gönderi', 'İade kargo', '2 koli']),
      })
}
