/*
 * Plans survey messages for fresh decisions, settles or sends the waiting ones, makes up some
 * answers and reports unhappy patients to managers. The steps share `depo.anketMesajlari`:
 * planning adds waiting rows, and a run moves them to sent, stopped or cancelled. `motoruCalistir`
 * fixes the order, so that a row planned late can go out in the same run and an answer made in a
 * run is reported in it.
 */
import {
  katmanNo,
  mesajKatmani,
  type AnketCevapDurumu,
  type AnketIptalNedeni,
  type AnketMesajDurumu,
} from '../../src/followup/anket'
import { anketGiderMi } from '../../src/followup/takip'
import { bugun, gunEkle, gunMetni, simdiMetni } from '../../src/shared/tarih'
import { rolundekiler } from '../cekirdek'
import { kutuyaKoy } from '../mobile/bildirim'
import { hastaDepolari } from '../patient/dizin'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { kararsizPlan } from '../treatment/planKaydi'
import { telUygun } from './anketGonderim'
import {
  anketMesajiYaz,
  bosCevap,
  cevapDurumu,
  gonderildiMi,
  mesajiSonuclandir,
  sorunMu,
  type AnketCevapKaydi,
  type AnketMesajKaydi,
} from './anketKaydi'
import { katmanMetni, planAnketMetni } from './anketMetni'

/** Approved patients are greeted on the next day, asked every second week, and asked for a score in the end. */
export const onayliAkisi = (onay: string, nabizlar: number) =>
  [katmanNo('A'), ...Array.from({ length: nabizlar }, (_, i) => katmanNo('B', i + 1)), katmanNo('C')].map(
    (mesajNo, i) => ({ mesajNo, planlananTarih: `${gunEkle(onay, 1 + i * 14)} 11:00:00` }),
  )
/**
 * With three rounds an approved patient gets five messages, on days 1, 15, 29, 43 and 57 after the
 * approval.
 */
const NABIZ_ADEDI = 3
/** The undecided are asked for their reason, and later offered help. */
const KESIN_AKISI = [
  { mesajTip: 'ANKET', gun: 1 },
  { mesajTip: 'GERI_KAZANIM', gun: 8 },
  { mesajTip: 'BILGI', gun: 21 },
] as const
/**
 * Compared with the messages already sent. It equals the number of steps in `KESIN_AKISI`, so a
 * single flow passes with 0, 1 and 2 sent before it.
 */
const EN_COK_KESIN = 3
/** Plans that were decided on before are not written to out of the blue. */
const YENI_PLAN_GUN = 14

/**
 * Writes one flow per patient and segment. Any earlier row of that segment blocks another flow,
 * even a cancelled one, so running this again adds no duplicates.
 */
function planla(depo: Depo) {
  const yazilanlar = new Set(depo.anketMesajlari.map((m) => `${m.segment} ${m.hastaId}`))
  const ilkGun = gunEkle(bugun(), -YENI_PLAN_GUN)
  for (const { durum, hastaId, onaylamaTarih, onGorusmeTarih } of [...depo.planlar]) {
    const segment = durum === 'O' ? 'ONAYLI' : 'KESIN'
    const anchorTarih = segment === 'ONAYLI' ? onaylamaTarih : onGorusmeTarih
    const gun = gunMetni(anchorTarih)
    // Statuses other than 'O' and 'K' were provisionally labelled KESIN above and drop out here.
    // The days are compared as text, which needs the year-first form.
    if (!['O', 'K'].includes(durum ?? '') || gun < ilkGun || yazilanlar.has(`${segment} ${hastaId}`)) continue
    const kategori = segment === 'KESIN' ? kararsizPlan(depo, hastaId)!.klinikTakipDurumu : null
    // Skips before the patient is marked as written to, so a later run can still start the flow if
    // the category changes while the plan is recent enough.
    if (segment === 'KESIN' && !anketGiderMi(kategori)) continue
    // Marked inside the loop too: of two fresh approved plans of one patient, the first in the
    // table sets the dates.
    yazilanlar.add(`${segment} ${hastaId}`)
    const ortak = { hastaId, segment, anchorTarih, durum: 'BEKLIYOR', kaynak: 'OTO' } as const
    // For a talk on 1 March the undecided get rows for 2, 9 and 22 March, numbered 1 to 3. These
    // numbers are separate from those that `katmanNo` gives to the approved.
    if (segment === 'ONAYLI')
      for (const adim of onayliAkisi(gun, NABIZ_ADEDI)) anketMesajiYaz(depo, { ...ortak, ...adim })
    else
      KESIN_AKISI.forEach(({ mesajTip, gun: sonra }, i) =>
        anketMesajiYaz(depo, {
          ...ortak,
          mesajTip,
          mesajNo: i + 1,
          kategori,
          planlananTarih: `${gunEkle(gun, sonra)} 11:00:00`,
        }),
      )
  }
}

/** Why a waiting message must not go out any more. `depo` holds the patient's own records. */
function engel(
  depo: Depo,
  mesaj: AnketMesajKaydi,
): { durum: AnketMesajDurumu; iptalNedeni: AnketIptalNedeni } | undefined {
  const hasta = bul(depo.hastalar, mesaj.hastaId)!
  if (!telUygun(hasta)) return { durum: 'IPTAL', iptalNedeni: 'TELEFON' }
  // One approved plan of any date keeps the flow alive, and an answer does not end it, unlike for
  // the undecided below.
  if (mesaj.segment === 'ONAYLI')
    return depo.planlar.some((p) => p.durum === 'O') ? undefined : { durum: 'IPTAL', iptalNedeni: 'PLAN_DEGISTI' }
  const plan = kararsizPlan(depo, hasta.id)
  if (!plan) return { durum: 'IPTAL', iptalNedeni: 'PLAN_DEGISTI' }
  if (!anketGiderMi(plan.klinikTakipDurumu)) return { durum: 'IPTAL', iptalNedeni: 'KATEGORI' }
  // No patient id is compared, because `depo` is already narrowed to one patient. With the whole
  // store, the answers and the cap of others would count.
  const gidenler = depo.anketMesajlari.filter((m) => m.segment === 'KESIN' && m.durum === 'GONDERILDI')
  const cevap = gidenler.findLast((m) => m.cevap)?.cevap
  // An answer outranks the cap: after three sent messages and a reply the reason is still the
  // reply.
  if (cevap) return { durum: 'DURDU', iptalNedeni: cevap.tip === -1 ? 'RANDEVU' : 'CEVAP' }
  return gidenler.length >= EN_COK_KESIN ? { durum: 'DURDU', iptalNedeni: 'CAP' } : undefined
}

const YORUMLAR: Record<AnketCevapDurumu, string> = {
  1: 'Ekip çok ilgiliydi.',
  2: 'Randevu saatleri biraz sarkıyor.',
  3: 'Ağrım geçmedi, aranmak istiyorum.',
}
/** What a patient might answer to a message. */
export function olasiCevap(mesaj: Pick<AnketMesajKaydi, 'segment' | 'mesajNo' | 'mesajTip'>, n: number) {
  // `n` alone picks the variant by remainder, so the same message and number give the same answer.
  const cevap: AnketCevapKaydi = bosCevap()
  if (mesaj.segment === 'KESIN')
    return mesaj.mesajTip === 'ANKET'
      ? { ...cevap, tip: 1 as const, secenekler: ['1,6', '2', '3,5'][n % 3], genel: 'Biraz daha düşüneceğim.' }
      : { ...cevap, tip: 3 as const, secenekler: ['1', '2,3', '4'][n % 3] }
  if (mesajKatmani(mesaj.mesajNo) !== 'C') {
    // The less happy values sit at even positions and so come with a comment: `n` = 4 gives 3 with
    // its text, `n` = 3 gives 1 without one.
    const durum = ([1, 1, 2, 1, 3, 1] as const)[n % 6]
    return { ...cevap, durum, yorum: n % 2 ? null : YORUMLAR[durum] }
  }
  // Scores of 7 and 8 fill both texts below; `n` = 7 gives 3, which fills only `gelisme`.
  const nps = [10, 9, 8, 9, 6, 10, 7, 3][n % 8]
  const durum = cevapDurumu({ durum: null, nps })!
  return {
    ...cevap,
    nps,
    yorum: YORUMLAR[durum],
    memnun: nps >= 7 ? 'Hekimin ilgisi' : null,
    gelisme: nps < 9 ? 'Bekleme süresi' : null,
  }
}

/** Nobody reads the messages of this back end, so every fifth patient is made to answer. */
function cevaplat(depo: Depo) {
  // Every fifth is counted among the messages still open, so each run takes a new share: of ten
  // open ones the first and sixth are answered, and the next run starts from the remaining eight.
  const ilkGun = gunEkle(bugun(), -30)
  depo.anketMesajlari
    .filter((m) => gonderildiMi(m) && !m.cevap && gunMetni(m.gonderimTarih) >= ilkGun)
    .filter((_, i) => i % 5 === 0)
    .forEach((mesaj, i) => (mesaj.cevap = olasiCevap(mesaj, mesaj.id + i)))
}

/** Tells the branch's managers of patients who are unhappy. */
export function sorunlariBildir(depo: Depo, mesajlar: readonly AnketMesajKaydi[]) {
  // Called with all messages by the engine and with a single one by the survey page.
  // `bildirimYapildi` keeps the two from reporting the same answer twice.
  const mudurler = rolundekiler(depo, 'ROLE_MUDUR')
  for (const { hastaId, id, cevap } of mesajlar) {
    if (!cevap || cevap.bildirimYapildi || !sorunMu(cevap)) continue
    cevap.bildirimYapildi = true
    const hasta = bul(depo.hastalar, hastaId)!
    // Goes by the branch the patient belongs to now. A score of 0 still appears in the text, since
    // only a missing score is left out.
    for (const kullanici of mudurler)
      if (kullanici.subeIdler.includes(hasta.subeId))
        kutuyaKoy(depo, kullanici.id, {
          kaynak: 'ANKET_SONUC',
          hastaId,
          refId: id,
          baslik: `😟 Anket yanıtı — ${hasta.ad} ${hasta.soyad} #${hasta.protokolNo}`,
          ozet: [cevap.nps == null ? '' : `Puan: ${cevap.nps}.`, cevap.yorum ?? ''].join(' ').trim(),
        })
  }
}

/** One run of the survey engine: plans, stops, sends what is due, and takes in answers. */
export function motoruCalistir(depo: Depo, kok: string) {
  planla(depo)
  const kendi = hastaDepolari(depo)
  const simdi = simdiMetni()
  const yazilanlar = new Set<number>()
  // The filter makes a list of its own, so changing `durum` inside the loop doesn't disturb the
  // walk.
  for (const mesaj of depo.anketMesajlari.filter((m) => m.durum === 'BEKLIYOR')) {
    const neden = engel(kendi(mesaj.hastaId), mesaj)
    // Checked before the due date, so a message planned for next week can be cancelled today.
    if (neden) mesajiSonuclandir(depo, mesaj, neden)
    // Whoever was forgotten for a while isn't sent everything at once.
    else if (mesaj.planlananTarih <= simdi && !yazilanlar.has(mesaj.hastaId)) {
      const hasta = bul(depo.hastalar, mesaj.hastaId)!
      // Without a layer the message is for the undecided, where GERI_KAZANIM and BILGI both lead
      // to the `bilgi` page.
      const katman = mesaj.segment === 'ONAYLI' ? mesajKatmani(mesaj.mesajNo) : null
      const mesajMetni = katman
        ? katmanMetni(katman, hasta, kok)
        : planAnketMetni(mesaj.mesajTip === 'ANKET' ? 'anket' : 'bilgi', hasta, kok)
      mesajiSonuclandir(depo, mesaj, { durum: 'GONDERILDI', gonderimTarih: simdi, mesajMetni })
      yazilanlar.add(mesaj.hastaId)
    }
  }
  cevaplat(depo)
  sorunlariBildir(depo, depo.anketMesajlari)
  // A patient gets at most one message per run, so the number of patients is the number of
  // messages sent.
  return { gonderilen: yazilanlar.size }
}
