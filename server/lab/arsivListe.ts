import { Hono } from 'hono'
import { ARSIV_FILTRELERI, type ArsivFiltresi } from '../../src/lab/gelen/arsiv/filtreler'
import { grupla, topla } from '../../src/shared/liste/liste'
import { aralikOku, aralikta, govdeOku, metin, rakam } from '../girdi'
import { reddet } from '../hata'
import { rolGerekli, type Ortam } from '../kimlik'
import { eskiOnce, yeniOnce } from '../sira'
import type { Depo } from '../store'
import { listeGorur, listeSatirlari } from './liste'
import { labYoneticisiGerekli, olcuGerekli } from './olcu'
import { labSubeleri } from './rakamlar'
import type { OlcuKaydi, UyeKaydi } from './tablolar'

/** Final work of these types replaces one another, with or without an implant, a cut-back or a screw. */
const AYNI_IS = 'Monolitik Zirkonyum'

/**
 * Approved members that were charged more often than may be: on one tooth of a patient as many try-ins as the quota says,
 * and each kind of final work once. The oldest ones are those that may.
 */
function fazlaUyeler(depo: Depo, olculer: readonly OlcuKaydi[], provaKota: number): ReadonlySet<UyeKaydi> {
  const tipler = new Map(depo.labIslemTipler.map((t) => [t.id, t]))
  const onaylilar = olculer.toSorted(eskiOnce).flatMap(({ hastaId, uyeler }) =>
    uyeler
      .filter((u) => u.durum === 'O')
      .map((uye) => {
        const tip = tipler.get(uye.labIslemTipId ?? 0)
        const is = tip?.tip === 2 && tip.ad.startsWith(AYNI_IS) ? AYNI_IS : uye.labIslemTipId
        return { uye, kota: tip?.tip === 1 ? provaKota : 1, anahtar: `${hastaId}/${uye.disNo}/${is}` }
      }),
  )
  const gruplar = grupla(onaylilar, ({ anahtar }) => anahtar)
  return new Set([...gruplar.values()].flatMap((grup) => grup.slice(grup[0].kota).map(({ uye }) => uye)))
}
const kotaOku = (deger: unknown): number => {
  const kota = rakam(deger) ?? 2
  return kota >= 1 && Number.isInteger(kota) ? kota : reddet(400, 'Kota geçersiz')
}

/** Orders as the archive lists them. */
function arsivSatirlari(depo: Depo, olculer: readonly OlcuKaydi[], provaKota: number) {
  const hastalar = new Set(olculer.map((o) => o.hastaId))
  const hepsi = depo.olculer.filter((o) => hastalar.has(o.hastaId))
  const fazlalar = fazlaUyeler(depo, hepsi, provaKota)
  return listeSatirlari(depo, olculer).map((satir, i) => {
    const fazla = olculer[i].uyeler.filter((uye) => fazlalar.has(uye))
    return { ...satir, fazlaUyeSayisi: fazla.length, fazlaUcret: topla(fazla, (uye) => uye.ucret) }
  })
}

export function arsivRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.post('/api/v2/lab/olcu/arsiv-list', async (c) => {
    labYoneticisiGerekli(c)
    const govde = await govdeOku(c)
    const lablar = labSubeleri(c, govde)
    const aralik = aralikOku(govde.basTarih, govde.bitTarih)
    const filtre = metin(govde.filtre)
    if (!Object.hasOwn(ARSIV_FILTRELERI, filtre)) reddet(400, 'Filtre geçersiz')
    const { uyar } = ARSIV_FILTRELERI[filtre as ArsivFiltresi]
    const olculer = depo.olculer
      .filter((o) => lablar.includes(o.labSubeId) && uyar(o.durum) && aralikta(o.tarih, aralik))
      .sort(yeniOnce)
    return c.json(arsivSatirlari(depo, olculer, kotaOku(govde.provaKota)))
  })
  /** One order anew, for whichever list shows it. */
  app.get('/api/v2/lab/olcu/:id/list-item', (c) => {
    rolGerekli(c, listeGorur)
    return c.json(arsivSatirlari(depo, [olcuGerekli(c, depo)], kotaOku(c.req.query('provaKota')))[0])
  })
  return app
}
