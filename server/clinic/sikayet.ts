/*
 * Lets branches report problems and the follow-up unit answer them, all on
 * `depo.sorunBildirimleri`. A report is open while its `cevap` is empty, and a single answer
 * closes it for good. Each route checks the role first; those that touch an existing report then
 * fetch it through `sorunGerekli`, which also applies the visibility rule of the list. The demo
 * data at the end fills the same table.
 */
import { Hono } from 'hono'
import { sorunTipleri, type SorunBildirim, type SorunListesi, type SorunTipi } from '../../src/clinic/talep/sikayet'
import { bolumdeMi } from '../../src/followup/bolumler'
import { ailedenMi, htbMi } from '../../src/shared/oturum/roller'
import { bugun, gunEkle, simdiMetni } from '../../src/shared/tarih'
import { govdeOku, metin, rakam, type Govde } from '../girdi'
import { reddet } from '../hata'
import { kullaniciAdi, rolGerekli, type Baglam, type Ortam } from '../kimlik'
import type { Depo } from '../store'
import { bul, gerekli } from '../tablo'

/**
 * The stored form of a report. Status, labels and names are not kept but worked out in `yanit`, so
 * they cannot disagree with `cevap`.
 */
export interface SorunKaydi extends Pick<SorunBildirim, 'id' | 'icerik' | 'cevap' | 'cevapTarih'> {
  tarih: string
  tip: SorunTipi
  bildirenId: number
  /** Where the reporter works; nothing for somebody of several branches, since a report names none. */
  subeId: number | null
}

const cevaplar = (rol: string) => bolumdeMi(rol, ['ONAYLI'])
/**
 * For the follow-up unit's roles the right to answer is required; for everybody else `ailedenMi`
 * decides.
 */
const bildirir = (rol: string) => (htbMi(rol) ? cevaplar(rol) : ailedenMi(rol))
/** Managers follow all of their branches' reports, the others their own. */
const tumunuGorur = (rol: string) => cevaplar(rol) || rol === 'ROLE_MUDUR'

/** Problems that branches report to the follow-up unit. */
export function sikayetRoutes(depo: Depo) {
  const app = new Hono<Ortam>().basePath('/api/v2/klinik/sikayet')
  const gorunur = (c: Baglam, s: SorunKaydi) => {
    // One's own reports come first and need no further right. Beyond them, a manager of branches 1
    // and 2 sees a report from 2, but neither one from 3 nor one without a branch, which is left
    // to those who may answer.
    if (s.bildirenId === c.get('kullanici').id) return true
    const subeIdler = c.get('subeIdler')
    return tumunuGorur(c.get('rol')) && (s.subeId === null ? cevaplar(c.get('rol')) : subeIdler.includes(s.subeId))
  }
  /** The reporter takes an open report back; the follow-up unit's manager clears any away. */
  const silinebilir = (c: Baglam, s: SorunKaydi) =>
    c.get('rol') === 'ROLE_HTB_MANAGER' || (s.bildirenId === c.get('kullanici').id && !s.cevap)
  // The result depends on who asks: `silinebilir` is worked out for the current user, so an answer
  // must not be reused for another.
  const yanit = (c: Baglam, s: SorunKaydi): SorunBildirim => ({
    id: s.id,
    tarih: s.tarih,
    subeAd: bul(depo.subeler, s.subeId)?.ad ?? null,
    tip: s.tip,
    tipAd: sorunTipleri[s.tip],
    icerik: s.icerik,
    bildirenAd: kullaniciAdi(depo, s.bildirenId),
    durum: s.cevap ? 'O' : 'A',
    durumAd: s.cevap ? 'Çözüldü' : 'Açık',
    cevap: s.cevap,
    cevapTarih: s.cevapTarih,
    silinebilir: silinebilir(c, s),
  })
  function sorunGerekli(c: Baglam, govde: Govde) {
    // An unknown id is refused as not found, a known but invisible one with 403.
    const sorun = gerekli(depo.sorunBildirimleri, rakam(govde.id), 'Bildirim bulunamadı')
    return gorunur(c, sorun) ? sorun : reddet(403, 'Bu bildirim için yetkiniz yok')
  }

  app.post('/list', async (c) => {
    rolGerekli(c, bildirir)
    const { durum } = await govdeOku(c)
    const items = depo.sorunBildirimleri
      .filter((s) => gorunur(c, s))
      .map((s) => yanit(c, s))
      .filter((s) => !durum || s.durum === durum)
    const rol = c.get('rol')
    return c.json({ items, cevapYetkisi: cevaplar(rol), tumSubeler: tumunuGorur(rol) } satisfies SorunListesi)
  })
  app.post('/ekle', async (c) => {
    rolGerekli(c, bildirir)
    const govde = await govdeOku(c)
    const tip = metin(govde.tip, 20)
    // This check is what justifies the cast to `SorunTipi` below.
    if (!Object.hasOwn(sorunTipleri, tip)) reddet(400, 'Tip seçiniz.')
    const { id: bildirenId, subeIdler } = c.get('kullanici')
    // The object is built completely before it is added, so an empty text ends the request without
    // leaving a record. A reporter with branches [4] gives 4; [1, 2] or none gives null.
    depo.sorunBildirimleri.push({
      id: depo.yeniId(),
      tarih: simdiMetni(),
      tip: tip as SorunTipi,
      icerik: metin(govde.icerik) || reddet(400, 'Açıklama boş olamaz.'),
      bildirenId,
      subeId: subeIdler.length === 1 ? subeIdler[0] : null,
      cevap: '',
      cevapTarih: null,
    })
    return c.json({})
  })
  app.post('/cevap', async (c) => {
    rolGerekli(c, cevaplar)
    const govde = await govdeOku(c)
    const sorun = sorunGerekli(c, govde)
    const cevap = metin(govde.cevap) || reddet(400, 'Çözüm notu boş olamaz.')
    // The first answer stands; a second one would overwrite its text and date.
    if (sorun.cevap) reddet(409, 'Bu bildirime zaten çözüm yazılmış.')
    // Changes the stored record in place, which closes the report and takes from the reporter the
    // right to delete it.
    Object.assign(sorun, { cevap, cevapTarih: simdiMetni() })
    return c.json({})
  })
  app.post('/sil', async (c) => {
    rolGerekli(c, bildirir)
    // Being allowed to delete is not enough: the report must be visible to the user as well.
    const sorun = sorunGerekli(c, await govdeOku(c))
    if (!silinebilir(c, sorun)) reddet(403, 'Bu bildirimi silemezsiniz.')
    // `indexOf` compares by identity, so `sorun` has to be the stored object itself. For a copy it
    // would give -1, and `splice` would take away the last report instead.
    depo.sorunBildirimleri.splice(depo.sorunBildirimleri.indexOf(sorun), 1)
    return c.json({})
  })
  return app
}

/** Reporter, days ago, kind, text and the answer where there is one. */
const SORUNLAR: [bildiren: string, gun: number, tip: SorunTipi, icerik: string, cevap?: string][] = [
  ['sekreter', 0, 'DEPO', '2 nolu ünitin aspiratörü sabahtan beri çekmiyor.'],
  ['doktor', 0, 'IMPLANT', '4.1 mm iyileşme başlığı kalmadı, yarın iki cerrahi var.'],
  ['sekreter', 3, 'HASTA', 'Hasta, randevusunun iki kez ertelendiğini söyleyip yönetimle görüşmek istedi.'],
  [
    'asistan',
    5,
    'DEPO',
    'Otoklav test çıktısı vermiyor.',
    'Servis çağrıldı, kartı değişti. Test çıktısı kontrol edildi.',
  ],
  [
    'basic',
    9,
    'ISLETME',
    'Cumartesi günleri resepsiyonda tek kişi kalıyoruz.',
    'Cumartesi nöbetine ikinci kişi yazıldı.',
  ],
  ['doktor_staf', 12, 'IMPLANT', 'Multi unit anahtarı kayıp.', 'Yenisi kargoya verildi.'],
  ['mudur', 1, 'ISLETME', 'Personel kartı okuyucusu girişleri kaydetmiyor.'],
  ['yardimci', 26, 'DEPO', 'Işıklı dolgu cihazının pili bir hasta bile dayanmıyor.', 'Pil değiştirildi.'],
]
export function sikayetDemo(depo: Depo) {
  // The row number becomes the minute, from 00:10 upwards, which gives each report its own time.
  // Answers are dated the day after the report, so a row from today should have none: it would be
  // answered tomorrow.
  SORUNLAR.forEach(([bildiren, gunOnce, tip, icerik, cevap = ''], i) => {
    // The user must already exist, or taking the result apart throws.
    const { id: bildirenId, subeIdler } = depo.kullanicilar.find((k) => k.kullaniciAdi === bildiren)!
    depo.sorunBildirimleri.push({
      id: depo.yeniId(),
      // Today's came in before the day began to be worked on.
      tarih: `${gunEkle(bugun(), -gunOnce)} 00:${String(10 + i)}:00`,
      tip,
      icerik,
      bildirenId,
      subeId: subeIdler.length === 1 ? subeIdler[0] : null,
      cevap,
      cevapTarih: cevap ? `${gunEkle(bugun(), -gunOnce + 1)} 11:30:00` : null,
    })
  })
}
