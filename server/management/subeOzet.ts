/*
 * Works out the summary of several branches, a row for each and one for their total, and serves it
 * to managers. Amounts are collected per branch first, then added up, and only then turned into
 * rates, so the total's rates come from summed amounts.
 */
import { Hono } from 'hono'
import type { SubeOzet, SubeOzetSatir } from '../../src/management/types'
import { paraTopla } from '../../src/shared/liste/liste'
import { kurusa } from '../../src/shared/bicim'
import { bugun, gunFarki, tarihGoster, tarihOku } from '../../src/shared/tarih'
import { blokajdakiler } from '../clinic/kasa'
import { hedefOranlari, subeOranlari, subeRakamlari, yuzde, type SubeRakamlari } from '../clinic/subeRakamlari'
import { aralikOku, govdeOku, type Aralik } from '../girdi'
import type { Ortam } from '../kimlik'
import { ayHesabi } from '../payments/tahsilat/ayHesabi'
import { ayOzeti } from '../payments/tahsilat/ozet'
import type { Depo } from '../store'
import { grupSubeleri, istenenSubeler } from './yetki'

/** A branch's figures with those that only the management sees. */
interface Toplanan extends SubeRakamlari {
  /**
   * All fields must be amounts or counts that can be added across branches, because birlestir sums
   * every one of them.
   */
  blokedeMiktar: number
  blokedeAdet: number
  romTahsilat: number
  ayBasiBorcu: number
}
function subeToplami(depo: Depo, subeId: number, aralik: Aralik): Toplanan {
  const blokaj = blokajdakiler(depo, subeId)
  // Takes the month of the range's end, or the current one if the range runs into the future: on
  // 2026-06-15 a range up to 2026-07-31 gives June.
  const [yil, ay] = (aralik.bit < bugun() ? aralik.bit : bugun()).split('-').map(Number)
  const rom = ayOzeti(ayHesabi(depo, { subeId, yil, ay }))
  return {
    ...subeRakamlari(depo, subeId, aralik),
    blokedeMiktar: blokaj.toplam,
    blokedeAdet: blokaj.odemeler.length,
    romTahsilat: rom.aylikOdenenToplam,
    ayBasiBorcu: kurusa(rom.ayBasiAktifBorc - rom.ayBasiOrtoBorc),
  }
}

const hedefliMi = (t: Toplanan) => t.beklenenCiroHedef > 0

/**
 * Used for single branches and for the total, which has no subeId.
 */
const satirYap = (t: Toplanan, subeAd: string, subeId?: number): SubeOzetSatir => ({
  subeId,
  subeAd,
  ...t,
  ...subeOranlari(t),
  romOran: yuzde(t.romTahsilat, t.ayBasiBorcu),
  ...hedefOranlari(t),
  hedefVar: hedefliMi(t),
  giderOran: yuzde(t.giderMiktar, t.ciroMiktar),
  karMarji: yuzde(t.kar, t.ciroMiktar),
})

/**
 * Needs at least one branch, as the first supplies the field names. Collections of 50 from 100 and
 * 10 from 300 become 60 from 400, so the rate is 15, not the average of both rates.
 */
const birlestir = (subeler: readonly Toplanan[]) =>
  Object.fromEntries(
    (Object.keys(subeler[0]) as (keyof Toplanan)[]).map((ad) => [ad, paraTopla(subeler, (t) => t[ad])]),
  ) as unknown as Toplanan

/** The figures of several branches, each and together. Every management screen that shows them takes them from here. */
export function subeOzeti(depo: Depo, subeIdler: readonly number[], aralik: Aralik): SubeOzet {
  // Rows follow the store's order, and an id named twice still gives one row.
  const subeler = depo.subeler.filter((s) => subeIdler.includes(s.id))
  const toplananlar = subeler.map((s) => subeToplami(depo, s.id, aralik))
  // If none has a target, the length 0 spreads to nothing below and the total keeps its first
  // rates.
  const hedefliler = toplananlar.filter(hedefliMi)
  const gunSayisi = gunFarki(aralik.bas, aralik.bit)! + 1
  // Counts Sundays by adding the days since Monday. For Sunday 2026-06-14 alone, (1 + 6) / 7 gives
  // 1; for the Saturday before, 6 / 7 rounds down to 0.
  const pazarGun = Math.floor((gunSayisi + ((tarihOku(aralik.bas)!.getDay() + 6) % 7)) / 7)
  return {
    satirlar: subeler.map((s, i) => satirYap(toplananlar[i], s.ad, s.id)),
    toplam: toplananlar.length
      ? {
          ...satirYap(birlestir(toplananlar), 'TOPLAM'),
          // What a branch without targets earned is no part of reaching the others'.
          ...(hedefliler.length && hedefOranlari(birlestir(hedefliler))),
        }
      : null,
    basTar: tarihGoster(aralik.bas),
    bitTar: tarihGoster(aralik.bit),
    farkGun: gunSayisi - pazarGun,
    pazarGun,
  }
}

export function subeOzetRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.post('/api/v2/ceo/sube-ozet/list', async (c) => {
    const govde = await govdeOku(c)
    // Only a missing or null subeIds falls back to the group; an empty list goes to
    // istenenSubeler, which refuses it.
    const subeler = govde.subeIds == null ? grupSubeleri(c, depo, govde.kategori) : istenenSubeler(c, depo, govde)
    return c.json(subeOzeti(depo, subeler, aralikOku(govde.basTar, govde.bitTar)))
  })
  return app
}
