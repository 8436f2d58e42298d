import { Hono } from 'hono'
import type { Bildirim, BildirimKaynagi } from '../../src/mobile/types'
import type { SurecOlayi } from '../../src/patient/types'
import { denetimNotAd } from '../../src/shared/denetimNot'
import { grupla } from '../../src/shared/liste/liste'
import { simdiMetni } from '../../src/shared/tarih'
import { calistigiSubeler, girebilir, type KullaniciKaydi } from '../cekirdek'
import { yolId } from '../girdi'
import { reddet } from '../hata'
import { kullaniciAdi, type Ortam } from '../kimlik'
import type { DenetimNotKaydi } from '../patient/denetim'
import { soruMuhataplari, sorumluIdler, takipBirimindenMi } from '../patient/muhatap'
import type { SurecKaydi } from '../patient/surec'
import { sonOnce } from '../sira'
import type { Depo } from '../store'
import { bul } from '../tablo'

/** An item in one user's inbox. */
export interface BildirimKaydi {
  id: number
  kullaniciId: number
  kaynak: BildirimKaynagi
  hastaId: number | null
  refId: number | null
  baslik: string
  ozet: string
  link: string | null
  okunduMu: boolean
  /** When that was, where it is known. */
  okumaTarih?: string
  createDate: string
}

const TIP_ADLARI: Record<Exclude<BildirimKaynagi, 'NOT'>, string> = {
  SUREC: 'Hasta Süreci',
  BITIM: 'Bitim Planı',
  BRIFING: 'Günlük Brifing',
  ANKET_SONUC: 'Anket Sonucu',
}
/** Notes to a doctor, a secretary, the CRM, the clinic's supervisor and the laboratory are questions. */
export const CEVAP_BEKLEYEN_TIPLER = [2, 4, 11, 15, 19]

/** Puts an item into a user's inbox: an unread one of this moment, where nothing else is said. */
export function kutuyaKoy(
  depo: Depo,
  kullaniciId: number,
  bildirim: Pick<BildirimKaydi, 'kaynak'> & Partial<BildirimKaydi>,
): void {
  depo.bildirimler.push({
    id: depo.yeniId(),
    kullaniciId,
    hastaId: null,
    refId: null,
    baslik: '',
    ozet: '',
    link: null,
    okunduMu: false,
    createDate: simdiMetni(),
    ...bildirim,
  })
}

/** The first reading counts. */
export function bildirimiOku(bildirim: BildirimKaydi) {
  if (!bildirim.okunduMu) Object.assign(bildirim, { okunduMu: true, okumaTarih: simdiMetni() })
}

/** What the item says is read from the note. */
export const notBildirimi = ({ id, hastaId, createDate }: DenetimNotKaydi) => ({
  kaynak: 'NOT' as const,
  hastaId,
  refId: id,
  createDate,
})

/** Puts a new note into the inboxes of those it is written to: the people named, else whom its kind is meant for. */
export function notuBildir(depo: Depo, not: DenetimNotKaydi, adlilar?: readonly number[]): void {
  const hasta = bul(depo.hastalar, not.hastaId)!
  const hekimId = depo.planlar.findLast((p) => p.hastaId === hasta.id)?.doktorId ?? hasta.muayeneDoktorId
  const rolAd = (id: number) => bul(depo.roller, id)?.ad
  const birimden = (k: KullaniciKaydi | undefined) =>
    !!k && girebilir(k) && takipBirimindenMi(depo, k) && k.subeIdler.includes(hasta.subeId)
  // What somebody who has left the follow-up unit had asked is answered to those who are there now.
  const soru = bul(depo.denetimNotlari, not.parentNoteId)
  const birime = soru?.takipBiriminden && !birimden(bul(depo.kullanicilar, soru.createdBy))
  const alicilar = depo.kullanicilar.filter((k) => {
    if (k.id === not.createdBy) return false
    if (adlilar) return (adlilar.includes(k.id) && !k.silindi) || (birime && birimden(k))
    if (!k.subeIdler.includes(hasta.subeId)) return false
    if (not.noteType === 2) return hekimId != null && k.doktorId === hekimId
    return not.noteType === 4 && k.rolIdler.some((id) => rolAd(id) === 'ROLE_SEKRETER')
  })
  for (const alici of alicilar) kutuyaKoy(depo, alici.id, notBildirimi(not))
}

/** How an event of a patient's process log reads in the inbox. */
const SUREC_BASLIKLARI: Record<SurecOlayi, string> = {
  KAYIT: '🆕 Yeni hasta kaydı',
  PLAN_OLUSTU: '📋 Tedavi planı oluşturuldu',
  PLAN_ONAYLANDI: '✅ Plan onaylandı',
  PLAN_KESINLESMEDI: '⏳ Plan kesinleşmedi',
  PLAN_GERI_CEKILDI: '↩ Plan onayı geri çekildi',
}

/** How an event of the process log stands in an inbox. */
export function surecBildirimi(depo: Depo, surec: SurecKaydi) {
  const hasta = bul(depo.hastalar, surec.hastaId)!
  return {
    kaynak: 'SUREC' as const,
    hastaId: hasta.id,
    refId: surec.id,
    baslik: `${SUREC_BASLIKLARI[surec.olay]} — ${hasta.ad} ${hasta.soyad} #${hasta.protokolNo}`,
    ozet: surec.aciklama,
    createDate: surec.tarih,
  }
}
/** Tells everybody who works at the patient's branch, except the one who did it. */
export function sureciBildir(depo: Depo, surec: SurecKaydi): void {
  const bildirim = surecBildirimi(depo, surec)
  const { subeId } = bul(depo.hastalar, surec.hastaId)!
  for (const kullanici of depo.kullanicilar)
    if (kullanici.id !== surec.aktorId && calistigiSubeler(depo, kullanici).includes(subeId))
      kutuyaKoy(depo, kullanici.id, bildirim)
}

/**
 * Hands on what the follow-up unit has asked and nobody has answered, where none of those who were asked would be asked
 * now: they have left, or the patient has gone to another branch or agent.
 */
function acikSorulariDevret(depo: Depo) {
  const cevaplananlar = new Set(depo.denetimNotlari.map((n) => n.parentNoteId))
  const sorular = depo.denetimNotlari.filter(
    (n) => n.takipBiriminden && n.parentNoteId == null && !n.kapatma && !cevaplananlar.has(n.id),
  )
  const gidenler = grupla(
    depo.bildirimler.filter((b) => b.kaynak === 'NOT'),
    (b) => b.refId,
  )
  for (const soru of sorular) {
    const eskiler = gidenler.get(soru.id)
    const hasta = bul(depo.hastalar, soru.hastaId)!
    if (!eskiler || hasta.silindi) continue
    const muhataplar = soruMuhataplari(depo, hasta, soru.noteType)
    if (!muhataplar.length || eskiler.some((b) => muhataplar.includes(b.kullaniciId))) continue
    // The clinic's supervisors may have got a copy.
    const kalanlar = sorumluIdler(depo, hasta)
    const cekilenler = new Set(eskiler.filter((b) => !kalanlar.includes(b.kullaniciId)))
    depo.bildirimler = depo.bildirimler.filter((b) => !cekilenler.has(b))
    for (const id of muhataplar) kutuyaKoy(depo, id, notBildirimi(soru))
  }
}

/** A user's inbox, the newest item first. */
function gelenKutusu(depo: Depo, kullaniciId: number): Bildirim[] {
  acikSorulariDevret(depo)
  const kayitlar = depo.bildirimler.filter((b) => b.kullaniciId === kullaniciId).sort(sonOnce('createDate'))
  const cevaplananlar = new Set(depo.denetimNotlari.map((n) => n.parentNoteId))

  return kayitlar.flatMap(({ kullaniciId: _, okumaTarih: __, ...kayit }): Bildirim[] => {
    const hasta = bul(depo.hastalar, kayit.hastaId)
    // There is no card left to open.
    if (hasta?.silindi) return []
    const ortak = {
      ...kayit,
      subeId: hasta?.subeId ?? null,
      onayli: !!hasta && depo.planlar.some((p) => p.hastaId === hasta.id && p.durum === 'O'),
    }
    if (kayit.kaynak !== 'NOT')
      return [{ ...ortak, tipAd: TIP_ADLARI[kayit.kaynak], gonderenAd: '', cevapBekler: false, cevaplandiMi: false }]

    const not = bul(depo.denetimNotlari, kayit.refId)
    if (!not || !hasta) return []
    const sube = bul(depo.subeler, hasta.subeId)
    return [
      {
        ...ortak,
        baslik: `${sube?.rumuz} · ${hasta.ad} ${hasta.soyad} · #${hasta.protokolNo}`,
        ozet: not.icerik,
        tipAd: denetimNotAd(not.noteType),
        gonderenAd: kullaniciAdi(depo, not.createdBy),
        cevapBekler: CEVAP_BEKLEYEN_TIPLER.includes(not.noteType),
        cevaplandiMi: cevaplananlar.has(not.id),
      },
    ]
  })
}

/** The inbox behind the desktop's bell and the pocket app. */
export function bildirimRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.get('/api/v2/mobil/bildirim/sayi', (c) => {
    const liste = gelenKutusu(depo, c.get('kullanici').id)
    return c.json({
      okunmamis: liste.filter((b) => !b.okunduMu).length,
      acik: liste.filter((b) => b.cevapBekler && !b.cevaplandiMi).length,
    })
  })
  app.post('/api/v2/mobil/bildirim/list', (c) => c.json(gelenKutusu(depo, c.get('kullanici').id)))
  app.post('/api/v2/mobil/bildirim/:id/oku', (c) => {
    const id = yolId(c)
    const kullaniciId = c.get('kullanici').id
    const bildirim = depo.bildirimler.find((b) => b.id === id && b.kullaniciId === kullaniciId)
    if (!bildirim) return reddet(404, 'Bildirim bulunamadı')
    bildirimiOku(bildirim)
    return c.json({})
  })
  return app
}
