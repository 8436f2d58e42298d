/*
 * Answers which undecided patients are due to be asked again today or have been overdue for up to
 * ESKI_GUN days, and seeds such patients for the demo. Both functions start from
 * kesinlesmemisTakipleri: the route reads the follow-up day in beyan, while the demo writes notes
 * for patients that have no beyan yet.
 */
import { Hono } from 'hono'
import type { KesinlesmemisTakip } from '../../src/crm/cerceve/takip'
import { sirala } from '../../src/shared/liste/liste'
import { tamAd } from '../../src/shared/metin'
import { bugun, gunEkle, gunFarki } from '../../src/shared/tarih'
import { kullaniciAdi, type Ortam } from '../kimlik'
import { denetimNotYaz } from '../patient/denetim'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { crmYoneticisiMi, sorumluKapsami } from './aday'
import { kesinlesmemisTakipleri } from './sayim'

/** Whatever is overdue for longer is the managers' to decide. */
const ESKI_GUN = 30

/** The frame's indicator of the patients to be asked again. */
export function gostergeRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.post('/api/crm/kesinlesmemis-takip/list', (c) => {
    const gunu = bugun()
    const hepsi = kesinlesmemisTakipleri(depo, sorumluKapsami(c, null)).flatMap(({ hasta, beyan }) => {
      // Days run from the follow-up day to today: three days ago gives 3, today 0, tomorrow -1. A
      // patient without a follow-up day also gets -1 and drops out.
      const gecikmeGun = gunFarki(beyan?.sonrakiTarih, gunu) ?? -1
      if (gecikmeGun < 0) return []
      return [
        {
          hastaId: hasta.id,
          adSoyad: tamAd(hasta),
          subeAd: bul(depo.subeler, hasta.subeId)?.ad ?? '',
          gecikmeGun,
          sonrakiTarih: beyan!.sonrakiTarih!,
          sorumluAd: kullaniciAdi(depo, hasta.sorumluId),
        },
      ]
    })
    const satirlar = sirala(
      hepsi.filter((s) => s.gecikmeGun <= ESKI_GUN),
      (s) => s.gecikmeGun,
      'azalan',
    )
    const bugunSayi = satirlar.filter((s) => !s.gecikmeGun).length
    const yanit: KesinlesmemisTakip = { gecmisSayi: satirlar.length - bugunSayi, bugunSayi, satirlar }
    // The count of those left out above goes to managers alone; for other roles the field is
    // absent.
    if (crmYoneticisiMi(c.get('rol'))) yanit.otuzGunEskiSayi = hepsi.length - satirlar.length
    return c.json(yanit)
  })
  return app
}

/** Patients whose follow-up day is today, has passed, or has long been forgotten. */
export function gostergeDemo(depo: Depo) {
  const sessizler = kesinlesmemisTakipleri(depo, null).filter(({ beyan }) => !beyan)
  for (const [i, { hasta }] of sessizler.filter((_, n) => n % 3 === 0).entries()) {
    // The four offsets give one due today, one 4 days late, one past the 30-day limit and one
    // still to come, which the list leaves out.
    const sonrakiTarih = gunEkle(bugun(), [0, -4, -41, 6][i % 4])
    denetimNotYaz(
      depo,
      {
        hastaId: hasta.id,
        noteType: 18,
        createdBy: hasta.sorumluId!,
        icerik: 'Karar vermedi, yeniden aranacak.',
        createDate: `${gunEkle(sonrakiTarih, -7)} 11:30:00`,
        takipTipi: 'DEVAM',
        sonrakiTarih,
      },
      [],
    )
  }
}
