/*
 * Answers the clinic's requests about its laboratory orders: the list by view, stage changes, the
 * fitted mark, and the verdict on one order or many. A handler reads and checks the body, settles
 * whether the user may act, and leaves the change itself to the functions of durumMakinesi, so no
 * order is written to directly here. Single and bulk actions reach an order through the same role
 * check and lookup. A refusal throws, so the lines after a check can count on it. Bulk actions
 * skip orders that are gone or no longer fit and report how many.
 */
import { Hono } from 'hono'
import {
  GORUNUMLER,
  kararVerir,
  takildiIsaretler,
  type Gorunum,
  type KlinikOlcuSatir,
} from '../../src/lab/klinik/klinikOlcu'
import { ABUTMENT_TIPLERI, type AbutmentTip, type OlcuKarar } from '../../src/lab/olcu'
import { topla } from '../../src/shared/liste/liste'
import { panelYolu } from '../../src/shared/oturum/roller'
import { doktorAdi, subeDoktorlari } from '../cekirdek'
import { aralikOku, aralikta, gecmisGun, gorulduguGibi, govdeOku, idListesi, metin, rakam, type Govde } from '../girdi'
import { reddet } from '../hata'
import { olcuAcikMi, olcuSubeleri, olcuSubesi } from '../kayitSahibi'
import { rolGerekli, subeGerekli, type Baglam, type Ortam } from '../kimlik'
import { hastaDepolari } from '../patient/dizin'
import { hekimHesaplari } from '../patient/muhatap'
import { hastaBorcu, kalanBorc } from '../payments/borc'
import { yeniOnce } from '../sira'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { kararBekler, kararVer, klinikGecisi, onayla, takilacakMi, takildiYaz } from './durumMakinesi'
import { degismeNedeni, gorulduguGibiOlmali } from './gorulen'
import { gecenGun, hastaAdi, islemTipAd, islemTipleri, listeUyesi, olcuGerekli, riskliMi, uyeYaniti } from './olcu'
import type { OlcuKaydi } from './tablolar'

/** The stages that each view of the list holds; the first holds all. */
const GORUNUM_DURUMLARI: Record<Gorunum, readonly string[] | null> = {
  Z: null,
  F: ['F'],
  G: ['G'],
  O: ['O'],
  R: ['R1', 'R2', 'H', 'R'],
}
/**
 * Object.hasOwn lets only the table's own keys through. An inherited name such as toString is
 * refused here and never reaches the lookups by view.
 */
const gorunumOku = (deger: unknown) =>
  Object.hasOwn(GORUNUM_DURUMLARI, metin(deger)) ? (deger as Gorunum) : reddet(400, 'Liste seçiniz.')

/**
 * The balance comes in from the caller because it belongs to the patient, not to the order: three
 * orders of one patient carry the same figure, computed once. The takildi flag is derived from its
 * date, so the two can't disagree within a row.
 */
function satirYaniti(depo: Depo, olcu: OlcuKaydi, kalanBorc: number): KlinikOlcuSatir {
  const { id, tarih, hastaId, tip, durum, renk, takildiTarih } = olcu
  return {
    id,
    tarih,
    doktorAdSoyad: doktorAdi(depo, olcu.doktorId),
    hastaId,
    hastaAdSoyad: hastaAdi(depo, hastaId),
    tip,
    durum,
    islemTipAd: islemTipAd(depo, olcu),
    renk,
    uyeAdet: olcu.uyeler.length,
    toplamUyeUcret: topla(olcu.uyeler, (u) => u.ucret),
    gecenGunSayisi: gecenGun(olcu),
    kalanBorc,
    takildi: Boolean(takildiTarih),
    takildiTarih,
    riskli: riskliMi(olcu),
    uyeList: olcu.uyeler.map((uye) => listeUyesi(depo, uye)),
  }
}

/** An order that the clinic changes: by the people of the branches that it concerns. */
function klinikOlcusu(c: Baglam, depo: Depo, id?: number): OlcuKaydi {
  // The role is checked before the lookup, so a user from another panel is refused whether or not
  // the order exists.
  rolGerekli(c, (rol) => panelYolu(rol) === '/klinik')
  return olcuGerekli(c, depo, id)
}
/**
 * The setting of the order's own branch decides, not that of the user's. If the branch isn't
 * found, ayarlar is undefined and the setting counts as not switched on.
 */
function kararGerekli(c: Baglam, depo: Depo, olcu: OlcuKaydi) {
  const ayarlar = bul(depo.subeler, olcuSubesi(depo, olcu))?.ayarlar
  rolGerekli(c, (rol) => kararVerir(rol, ayarlar?.hekim_olcu_onay === 'on'))
}
/** The orders of a bulk action; the laboratory may have deleted or changed some of them meanwhile. */
async function topluOlculer(c: Baglam, depo: Depo, govde: Govde) {
  // Ids that are no longer in the table are dropped before klinikOlcusu looks them up. Orders that
  // changed since the user saw them go afterwards. adet still counts all ids that were read: with
  // 4, 5 and 6 sent, 5 deleted and 6 changed, one order and adet 3 come back, from which the
  // callers work out two skipped.
  const idler = idListesi(govde.olcuIds)
  const ayni = gorulduguGibi(govde)
  const olculer = idler.filter((id) => depo.olculer.some((o) => o.id === id)).map((id) => klinikOlcusu(c, depo, id))
  return { olculer: olculer.filter((o) => !degismeNedeni(depo, o, ayni)), adet: idler.length }
}

const KARARLAR: readonly OlcuKarar[] = ['ONAY', 'RPT', 'DUZELTME']
const kararOku = (deger: unknown) => KARARLAR.find((k) => k === deger) ?? reddet(400, 'Karar seçiniz.')

/**
 * The first type category found among the members stands for the whole order. It is undefined when
 * no member has one.
 */
const kategori = (depo: Depo, olcu: OlcuKaydi) =>
  olcu.uyeler.map((uye) => uyeYaniti(depo, uye).islemTipTip).find(Boolean)

/** The work that takes the place of what wasn't accepted: a try-in follows a try-in, final work follows final work. */
function yeniIsOku(depo: Depo, olcu: OlcuKaydi, govde: Govde) {
  const isTipId = rakam(govde.labIslemTipId)
  const yeni = bul(depo.labIslemTipler, isTipId) ?? reddet(400, 'Yeni iş tipi seçiniz.')
  // An order without a category falls back to the new type's own, which then equals itself, so any
  // type passes. An order of category 2 refuses a type of category 1.
  if ((kategori(depo, olcu) ?? yeni.tip) !== yeni.tip) reddet(400, 'Yeni iş tipi ölçünün kategorisinden olmalı.')
  const rptTipIdler = idListesi(govde.rptTipIds)
  // At least one reason is needed and each must exist: a single unknown id among three refuses the
  // request.
  if (!rptTipIdler.length || rptTipIdler.some((id) => !depo.rptTipler.some((t) => t.id === id)))
    reddet(400, 'Sebep seçiniz.')
  const abutmentTip = metin(govde.abutmentTip)
  if (!Object.hasOwn(ABUTMENT_TIPLERI, abutmentTip)) reddet(400, 'Abutment tipi seçiniz.')
  return {
    labIslemTipId: yeni.id,
    rptTipIdler,
    renk: metin(govde.renk, 50) || reddet(400, 'Renk zorunlu.'),
    abutmentTip: abutmentTip as AbutmentTip,
    aciklama: metin(govde.aciklama, 600),
  }
}

/** The clinic's side of its orders: it ships them, takes them in, judges them and fits them. */
export function klinikOlcuRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  const yapan = (c: Baglam) => ({ userId: c.get('kullanici').id })

  app.post('/api/v2/klinik/laboratuvar/list', async (c) => {
    const govde = await govdeOku(c)
    const subeId = subeGerekli(c, rakam(govde.subeId))
    const hekimId = rakam(govde.aktifHekimId)
    const gorunum = gorunumOku(govde.durum)
    const durumlar = GORUNUM_DURUMLARI[gorunum]
    // Views without a period ignore the dates in the body altogether, so even unreadable ones
    // don't matter there.
    const donem = GORUNUMLER[gorunum].donemli ? aralikOku(govde.basTar, govde.bitTar) : null
    // Doctors of this branch for whom hekimHesaplari finds an account. The open order of a doctor
    // outside this set shows up in every doctor's list; once closed, it shows only under its own
    // doctor or when no doctor is chosen.
    const hekimler = new Set(
      subeDoktorlari(depo, subeId).flatMap((d) => (hekimHesaplari(depo, d.id).length ? d.id : [])),
    )
    // What is left to do for a doctor who can't see to it here is everybody's.
    const hekiminMi = (o: OlcuKaydi) =>
      !hekimId || o.doktorId === hekimId || (olcuAcikMi(o) && !hekimler.has(o.doktorId))
    const olculer = depo.olculer
      .filter((o) => olcuSubeleri(depo, o).includes(subeId) && hekiminMi(o))
      .filter((o) => (!durumlar || durumlar.includes(o.durum)) && (!donem || aralikta(o.tarih, donem)))
      .sort(yeniOnce)
    const hastaDepo = hastaDepolari(depo)
    // One balance for each distinct patient of the list. The keys come from the same orders that
    // are mapped below, which is why the lookup there can't miss.
    const borclar = new Map(
      [...new Set(olculer.map((o) => o.hastaId))].map((id) => [id, kalanBorc(hastaBorcu(hastaDepo(id), id))]),
    )
    return c.json(olculer.map((o) => satirYaniti(depo, o, borclar.get(o.hastaId)!)))
  })
  app.get('/api/v2/klinik/laboratuvar/rpt-tipler', (c) => c.json(depo.rptTipler))
  app.get('/api/v2/klinik/lab-olcu/is-tipleri', (c) => c.json(islemTipleri(depo)))

  app.post('/api/v2/klinik/laboratuvar/durum-degistir', async (c) => {
    const govde = await govdeOku(c)
    // This route has no id in its path. A missing one becomes 0, not undefined, which would mean
    // that klinikOlcusu got no id at all.
    const olcu = klinikOlcusu(c, depo, rakam(govde.id) ?? 0)
    const ayrinti = { gun: gecmisGun(govde.tarih), aciklama: metin(govde.aciklama) }
    klinikGecisi(depo, olcu, govde.durum, ayrinti, yapan(c))
    return c.json({})
  })

  app.post('/api/v2/klinik/laboratuvar/:id{[0-9]+}/takildi', async (c) => {
    const olcu = klinikOlcusu(c, depo)
    // Narrower than the panel check in klinikOlcusu: only some of the clinic's roles may set or
    // clear the mark.
    rolGerekli(c, takildiIsaretler)
    const { takildi } = await govdeOku(c)
    // A missing value or the text "false" must not be read as yes or no, so only a real boolean
    // goes on.
    if (typeof takildi !== 'boolean') return reddet(400, 'İstek okunamadı')
    // Only marking needs work that can be fitted; this check lets a mark be taken back in whatever
    // state the order is.
    if (takildi && !takilacakMi(olcu)) reddet(409, 'Bu ölçüde hastaya takılacak iş yok')
    takildiYaz(depo, olcu, takildi)
    return c.json({ takildi: Boolean(olcu.takildiTarih), takildiTarih: olcu.takildiTarih })
  })
  app.post('/api/v2/klinik/laboratuvar/toplu-takildi', async (c) => {
    rolGerekli(c, takildiIsaretler)
    const govde = await govdeOku(c)
    const { olculer, adet } = await topluOlculer(c, depo, govde)
    // Many at once are marked, never unmarked.
    if (govde.takildi !== true) reddet(400, 'İstek okunamadı')
    // Orders with nothing to fit are skipped, not refused. Of ten ids with one deleted and two
    // unfit, islenen is 7 and atlanan 3.
    const uygun = olculer.filter(takilacakMi)
    for (const olcu of uygun) takildiYaz(depo, olcu, true)
    return c.json({ islenen: uygun.length, atlanan: adet - uygun.length })
  })

  app.post('/api/v2/klinik/laboratuvar/toplu-onay', async (c) => {
    const { olculer, adet } = await topluOlculer(c, depo, await govdeOku(c))
    // The right to decide depends on each order's branch, so all are checked before the first is
    // approved. Checking inside the loop below could refuse halfway, with some orders already
    // approved.
    for (const olcu of olculer) kararGerekli(c, depo, olcu)
    const uygun = olculer.filter(kararBekler)
    for (const olcu of uygun) onayla(depo, olcu, yapan(c))
    return c.json({ onaylanan: uygun.length, atlanan: adet - uygun.length })
  })
  app.post('/api/v2/klinik/laboratuvar/:id{[0-9]+}/karar', async (c) => {
    const olcu = klinikOlcusu(c, depo)
    kararGerekli(c, depo, olcu)
    const govde = await govdeOku(c)
    gorulduguGibiOlmali(depo, olcu, govde)
    const karar = kararOku(govde.karar)
    const uyeIdler = idListesi(govde.uyeIds)
    if (kategori(depo, olcu) === 1 && karar !== 'ONAY') reddet(400, 'Plastik prova için yalnızca onay verilebilir.')
    // Approval is complete only if each member is named. Approving two of three leaves one not
    // accepted, and new work has to be read for it.
    const tamOnay = karar === 'ONAY' && olcu.uyeler.every((u) => uyeIdler.includes(u.id))
    // An order that awaits no verdict gets null too, so the user isn't asked for a colour or a
    // reason in vain; kararVer still receives the call.
    const yeniIs = tamOnay || !kararBekler(olcu) ? null : yeniIsOku(depo, olcu, govde)
    // When kararVer returns nothing, id is undefined, JSON leaves it out and the reply is an empty
    // object.
    return c.json({ id: kararVer(depo, olcu, karar, uyeIdler, yeniIs, yapan(c))?.id })
  })
  return app
}
