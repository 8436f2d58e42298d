/*
 * Measures each agent's day from the calls, notes, messages and appointments in the store, and
 * serves it over three POST routes. One function builds the board, with a row per agent and the
 * team's averages; the single agent's answer and the workload list are both derived from it, so a
 * change to a row reaches them too. The board counts on the compared agents standing first in its
 * list, as it cuts the team off the front by number. Verdicts come in a second pass, because they
 * need the average score of rows already built.
 */
import { Hono } from 'hono'
import { IS_YUKU_SAYILARI, type IsYuku, type IsYukuSatir } from '../../src/crm/cerceve/isYuku'
import { dilimSkoru, type TempoMola, type TempoSatir, type TempoYaniti } from '../../src/crm/tempo/tempo'
import { grupla, sutunToplamlari, topla } from '../../src/shared/liste/liste'
import { bugun, gunMetni, saatGoster, simdiMetni, type Gun } from '../../src/shared/tarih'
import { govdeOku, rakam } from '../girdi'
import { reddet } from '../hata'
import { rolGerekli, type Ortam } from '../kimlik'
import type { Depo } from '../store'
import { crmMi, crmYoneticisiMi } from './aday'
import {
  aramalar,
  calisanlar,
  donemTemsilcileri,
  dusenRandevular,
  farkliKisi,
  gorusmeler,
  havuz,
  konusmaDk,
  konusulduMu,
  mesajCevaplari,
  planArandi,
  planlananAramalar,
  verilenRandevular,
} from './sayim'

/**
 * The hours are cut out of these labels and compared as text, so both need two digits. The order
 * counts as well: the verdict compares the last two finished slots.
 */
const DILIMLER = ['10-14', '14-16', '16-18']
/**
 * A past day is read as if it were this hour, which makes all its slots finished.
 */
const GUN_BITIMI = '18:00'
const MOLA_DK = 15

/**
 * Gives 0 for an empty list instead of NaN, so a day without agents still yields numbers.
 */
const ortalama = (degerler: readonly number[]) => (degerler.length ? topla(degerler, (d) => d) / degerler.length : 0)
const birHane = (deger: number) => Math.round(deger * 10) / 10

/** Gaps between what the agent did. A call lasts until it is hung up. */
function molalar(isler: readonly { bas: string; saniye: number }[]): TempoMola[] {
  // Only gaps between two actions are found: neither the time before the first one nor the time
  // since the last one is a break.
  const sonuc: TempoMola[] = []
  let son = 0
  for (const { bas, saniye } of [...isler].sort((a, b) => (a.bas < b.bas ? -1 : 1))) {
    const an = Date.parse(bas)
    const dk = son ? Math.floor((an - son) / 60_000) : 0
    // Whole minutes must exceed the limit: a gap of 15 minutes and 50 seconds is floored to 15 and
    // left out, 16 minutes are reported.
    if (dk > MOLA_DK) sonuc.push({ bas: saatGoster(new Date(son)), bit: saatGoster(bas), dk })
    // The later end wins, as a note may be written during a call. With a call from 10:00 lasting
    // 1800 seconds and a note at 10:05, the agent stays busy until 10:30, so the next action at
    // 10:50 gives a break of 20 minutes, not 45.
    son = Math.max(son, an + saniye * 1000)
  }
  return sonuc
}

/** The whole team's day up to the moment: one row per agent, and what they are compared with. */
export function tempoPanosu(depo: Depo, gun: Gun = bugun(), an = simdiMetni()) {
  const aralik = { bas: gun, bit: gun }
  const saat = gun < gunMetni(an) ? GUN_BITIMI : an.slice(11, 16)
  // Grouped once for the whole team, then looked up by agent below. In the next grouping,
  // greetings sent by the line itself fall under null, which no agent's id matches.
  const cevaplar = grupla(mesajCevaplari(depo, { sorumluId: null, aralik }, an), (m) => m.sahibi)
  const yazilanlar = grupla(
    depo.chatMesajlari.filter((m) => m.mesajType === 1 && gunMetni(m.createDate) === gun),
    (m) => m.userId,
  )

  const satirlar = calisanlar(depo, aralik, { bekleyenler: true }).map((kisi): TempoSatir => {
    const kapsam = { sorumluId: kisi.id, aralik }
    const notlar = gorusmeler(depo, kapsam)
    const cagrilar = aramalar(depo, kapsam)
    const konusulanHasta = farkliKisi(cagrilar.filter(konusulduMu))
    const mesajlar = cevaplar.get(kisi.id) ?? []
    // Notes and messages count as moments, calls with their length. Leaving one source out would
    // show somebody working through it as idle.
    const bosluklar = molalar([
      ...notlar.map((n) => ({ bas: n.createDate, saniye: 0 })),
      ...cagrilar.map((a) => ({ bas: a.callDate, saniye: a.duration })),
      ...(yazilanlar.get(kisi.id) ?? []).map((m) => ({ bas: m.createDate, saniye: 0 })),
    ])
    // Counts notes, not people: two notes with the same result on one candidate make two.
    const sonuclu = (durumu: number) => notlar.filter((n) => n.durumu === durumu).length
    return {
      sorumluId: kisi.id,
      adSoyad: kisi.adSoyad,
      renk: 'notr',
      flagNot: null,
      callLoggerYok: depo.aramaKaydiOlmayanlar.includes(kisi.id),
      gorusmeToplam: notlar.length,
      gorusmeFarkliHasta: farkliKisi(notlar),
      aramaToplam: cagrilar.length,
      dkToplam: konusmaDk(cagrilar),
      konusulanHasta,
      ortDkHasta: konusulanHasta ? birHane(konusmaDk(cagrilar) / konusulanHasta) : 0,
      verilenRandevu: farkliKisi(verilenRandevular(depo, kapsam)),
      cevapZamaninda: mesajlar.filter((m) => m.zamaninda).length,
      cevapGec: mesajlar.filter((m) => m.cevapSaat && !m.zamaninda).length,
      dilimler: DILIMLER.filter((label) => `${label.slice(0, 2)}:00` <= saat).map((label) => {
        // A slot is listed once it has begun. At 15:20 the row has 10-14 as finished and 14-16 as
        // still running, while 16-18 is absent.
        const [bas, bit] = label.split('-').map((s) => `${s}:00`)
        // The start belongs to the slot and the end doesn't, so a call at 14:00 falls only into
        // 14-16. Work before 10:00 or from 18:00 on is in no slot, but still in the day's totals.
        const icinde = (zaman: string) => zaman.slice(11, 16) >= bas && zaman.slice(11, 16) < bit
        const dilimCagrilari = cagrilar.filter((a) => icinde(a.callDate))
        return {
          label,
          gorusme: notlar.filter((n) => icinde(n.createDate)).length,
          arama: dilimCagrilari.length,
          dk: konusmaDk(dilimCagrilari),
          tam: saat >= bit,
        }
      }),
      funnelRandevu: sonuclu(10),
      funnelTakip: sonuclu(3),
      funnelKararsiz: sonuclu(13),
      funnelUlasilamadi: sonuclu(1),
      funnelOlumsuz: sonuclu(2),
      cevapsizBekleyen: mesajlar.filter((m) => !m.cevapSaat).length,
      aranmayanKuyruk: havuz(depo, kisi.id, 0).length,
      donulecekKuyruk: havuz(depo, kisi.id, 9).length,
      takipKalan: planlananAramalar(depo, kapsam).filter((f) => !planArandi(depo, f)).length,
      molalar: bosluklar,
      molaEnUzunDk: Math.max(0, ...bosluklar.map((m) => m.dk)),
      molaToplamDk: topla(bosluklar, (m) => m.dk),
    }
  })

  // A manager's few notes are neither judged nor part of what the agents are compared with.
  const ekip = satirlar.slice(0, donemTemsilcileri(depo, aralik).length)
  const ortSkor = ortalama(ekip.map(gunSkoru))
  // Agents whose phones report no calls would bring zeros into the averages of minutes, so those
  // are taken over the others only.
  const olculen = ekip.filter((s) => !s.callLoggerYok)
  // Minutes per patient are total over total: 60 minutes with 10 patients and 30 with 2 give 7.5,
  // where averaging the two agents' own rates would give 10.5.
  const konusulan = topla(olculen, (s) => s.konusulanHasta)
  // Averages cover the compared agents, but the three totals at the end take in the managers' rows
  // too. Rows beyond the team keep the neutral colour.
  return {
    saat,
    sorumlular: satirlar.map((s, i) => (i < ekip.length ? { ...s, ...hukum(s, ortSkor) } : s)),
    ekipSayisi: ekip.length,
    ekipOrtDk: Math.round(ortalama(olculen.map((s) => s.dkToplam))),
    ekipOrtGorusme: Math.round(ortalama(ekip.map((s) => s.gorusmeToplam))),
    ekipOrtDkHasta: konusulan ? birHane(topla(olculen, (s) => s.dkToplam) / konusulan) : 0,
    ekipToplamGorusme: topla(satirlar, (s) => s.gorusmeToplam),
    ekipToplamArama: topla(satirlar, (s) => s.aramaToplam),
    ekipToplamRandevu: topla(satirlar, (s) => s.verilenRandevu),
  }
}

/** Calls and notes; where calls are not measured, notes stand for them. */
const gunSkoru = (s: TempoSatir) => (s.callLoggerYok ? s.gorusmeToplam * 3 : s.aramaToplam + s.gorusmeToplam)

/** Half of what the team does is too little; so is half of what one did earlier in the day. */
function hukum(s: TempoSatir, ortSkor: number): Pick<TempoSatir, 'renk' | 'flagNot'> {
  // An average of zero means that nobody has done anything yet, so there is nothing to judge by.
  if (!ortSkor) return { renk: 'notr', flagNot: null }
  // Checked before the drop in tempo, so red wins over yellow. With an average of 40, a score of
  // 19 is red and 20 is not.
  if (gunSkoru(s) < ortSkor / 2) return { renk: 'kirmizi', flagNot: 'ekip altı' }
  // The running slot is left out, since it would look like a drop. Until two slots are finished,
  // `son` is undefined and the check below is passed over.
  const [ilk, son] = s.dilimler.filter((d) => d.tam).slice(-2)
  const dustu = son && dilimSkoru(s, son) < dilimSkoru(s, ilk) / 2
  return dustu ? { renk: 'sari', flagNot: 'tempo düştü' } : { renk: 'yesil', flagNot: null }
}

/** One agent's day beside the team's, with the place in its ranking. */
export function sorumluTemposu(depo: Depo, sorumluId: number, gun?: Gun): TempoYaniti {
  const { saat, sorumlular, ekipSayisi, ekipOrtDk, ekipOrtGorusme, ekipOrtDkHasta } = tempoPanosu(depo, gun)
  // The slice is a copy, so sorting it leaves the board's own order alone.
  const siralama = sorumlular.slice(0, ekipSayisi).sort((a, b) => gunSkoru(b) - gunSkoru(a))
  const onculer = siralama.slice(0, 2)
  // Filtered before cutting: if the second in the ranking has no call records, the third takes
  // that place here.
  const olculenOnculer = siralama.filter((s) => !s.callLoggerYok).slice(0, 2)
  // Somebody outside the ranking, such as a manager, gets place 0, because the index is then -1.
  // An id without a row gives a null card, not an error.
  return {
    kart: sorumlular.find((s) => s.sorumluId === sorumluId) ?? null,
    saat,
    sira: siralama.findIndex((s) => s.sorumluId === sorumluId) + 1,
    ekipSayisi,
    ekipOrtDk,
    ekipOrtGorusme,
    ekipOrtDkHasta,
    oncuOrtDk: Math.round(ortalama(olculenOnculer.map((s) => s.dkToplam))),
    oncuOrtHasta: Math.round(ortalama(olculenOnculer.map((s) => s.konusulanHasta))),
    oncuOrtGorusme: Math.round(ortalama(onculer.map((s) => s.gorusmeToplam))),
  }
}

/** Every agent's open work and the day's appointments. */
function isYuku(depo: Depo): IsYuku {
  const pano = tempoPanosu(depo)
  const aralik = { bas: bugun(), bit: bugun() }
  const satirlar = pano.sorumlular.map((s): IsYukuSatir => {
    const randevular = dusenRandevular(depo, { sorumluId: s.sorumluId, aralik })
    // The letters must stay in the order of the three names on the left: waiting, came, didn't
    // come.
    const [bekleyen, gelen, gelmeyen] = ['B', 'R', 'A'].map((d) => randevular.filter((r) => r.durum === d).length)
    // Only waiting appointments are open work: 4 never called, 3 to call back and 5 appointments
    // with 2 still waiting make 9.
    return {
      sorumluId: s.sorumluId,
      sorumluAd: s.adSoyad,
      aranmayan: s.aranmayanKuyruk,
      donulecek: s.donulecekKuyruk,
      randevuToplam: randevular.length,
      randevuBekliyor: bekleyen,
      randevuGeldi: gelen,
      randevuGelmedi: gelmeyen,
      toplamIs: s.aranmayanKuyruk + s.donulecekKuyruk + bekleyen,
      callLoggerYok: s.callLoggerYok,
      dkToplam: s.dkToplam,
      konusulanHasta: s.konusulanHasta,
      gorusmeToplam: s.gorusmeToplam,
      verilenRandevu: s.verilenRandevu,
    }
  })
  return {
    tarih: bugun(),
    tempoSaat: pano.saat,
    ekipOrtDk: pano.ekipOrtDk,
    ekipOrtGorusme: pano.ekipOrtGorusme,
    satirlar,
    toplam: sutunToplamlari(satirlar, IS_YUKU_SAYILARI),
  }
}

export function tempoRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  // The id comes from the session and not from the body, so agents can ask only for their own day.
  app.post('/api/crm/tempo-panosu/benim', (c) => {
    rolGerekli(c, crmMi)
    return c.json(sorumluTemposu(depo, c.get('kullanici').id))
  })
  app.post('/api/crm/tempo-panosu/sorumlu', async (c) => {
    rolGerekli(c, crmYoneticisiMi)
    const id = rakam((await govdeOku(c)).sorumluId) ?? reddet(400, 'Sorumlu seçilmedi')
    return c.json(sorumluTemposu(depo, id))
  })
  app.post('/api/crm/is-yuku', (c) => {
    rolGerekli(c, crmYoneticisiMi)
    return c.json(isYuku(depo))
  })
  return app
}
