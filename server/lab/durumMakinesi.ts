import { acikAsama } from '../../src/lab/asama'
import {
  asamasiGecti,
  gecildiMi,
  klinikAsamaAd,
  klinikteMi,
  SONRAKI_ASAMALAR,
  sonMu,
  takilirMi,
  type OlcuDurum,
  type OlcuKarar,
} from '../../src/lab/olcu'
import { gunMetni, simdiMetni } from '../../src/shared/tarih'
import { guncelBitim, sozuGeriAc, sozuTut } from '../followup/bitimKaydi'
import { reddet } from '../hata'
import { olcuHastasininSubesi, olcuSubesi } from '../kayitSahibi'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { onayliPlan } from '../treatment/planKaydi'
import type { AsamaKaydi, OlcuKaydi, UyeKaydi } from './tablolar'

/** Who does it and when; the demo data are made by the same rules on earlier days. */
interface Yapan {
  userId: number
  an?: string
}

/** The work that is recorded on an order which waits for a stage. */
const YAPILACAK_IS: Partial<Record<OlcuDurum, OlcuDurum>> = {
  B: 'C',
  C: 'FR',
  FR: 'D',
  D: 'E',
  E: 'E1',
  PR: 'PR',
  E1: 'M',
  M: 'N',
  N1: 'N1',
  KK: 'KK',
  N: 'F',
}

function asamaEkle(
  depo: Depo,
  olcu: OlcuKaydi,
  durum: OlcuDurum,
  { userId, an = simdiMetni() }: Yapan,
  alanlar: Partial<AsamaKaydi> = {},
): AsamaKaydi {
  const asama = { id: depo.yeniId(), durum, baslamaTarih: null, tarih: an, aciklama: null, userId, ...alanlar }
  olcu.asamalar.push(asama)
  return asama
}

/** What a member costs unless somebody says otherwise. */
export const tarife = (depo: Depo, labSubeId: number, labIslemTipId: number | null) =>
  depo.labFiyatlar.find((f) => f.labSubeId === labSubeId && f.labIslemTipId === labIslemTipId)?.ucret ?? 0

export type YeniUye = Pick<UyeKaydi, 'disNo' | 'labIslemTipId' | 'tedaviId'>
type YeniOlcu = Omit<
  OlcuKaydi,
  | 'id'
  | 'tarih'
  | 'durum'
  | 'multiUnitVidaAdet'
  | 'modelExist'
  | 'atananTasarimciId'
  | 'implantMarkaId'
  | 'kazimaBaslamaTarih'
  | 'kazimaBitisTarih'
  | 'takildiTarih'
  | 'isteyenDoktorId'
  | 'kararSubeId'
  | 'uyeler'
  | 'asamalar'
>
/** A new order waits for its shipment; its first row is the impression, with the doctor's note. */
export function olcuAc(depo: Depo, alanlar: YeniOlcu, uyeler: readonly YeniUye[], aciklama: string, yapan: Yapan) {
  const olcu: OlcuKaydi = {
    ...alanlar,
    id: depo.yeniId(),
    tarih: yapan.an ?? simdiMetni(),
    durum: 'A',
    multiUnitVidaAdet: null,
    modelExist: null,
    atananTasarimciId: null,
    implantMarkaId: null,
    kazimaBaslamaTarih: null,
    kazimaBitisTarih: null,
    takildiTarih: null,
    isteyenDoktorId: alanlar.doktorId,
    kararSubeId: null,
    uyeler: uyeler.map((uye) => ({
      ...uye,
      id: depo.yeniId(),
      durum: 'A',
      ucret: tarife(depo, alanlar.labSubeId, uye.labIslemTipId),
    })),
    asamalar: [],
  }
  asamaEkle(depo, olcu, 'A', yapan, { aciklama })
  depo.olculer.push(olcu)
  return olcu
}

const KLINIK_GECISLERI: Partial<Record<OlcuDurum, OlcuDurum>> = { A: 'B', F: 'G' }
/** The clinic ships an order, or takes it in. The day is the clinic's; today's moves also have their time. */
export function klinikGecisi(
  depo: Depo,
  olcu: OlcuKaydi,
  durum: unknown,
  { gun, aciklama }: { gun?: string | null; aciklama: string },
  { userId, an = simdiMetni() }: Yapan,
) {
  const hedef = KLINIK_GECISLERI[olcu.durum]
  if (!hedef || durum !== hedef) return reddet(409, asamasiGecti(klinikAsamaAd(olcu.durum)))
  asamaEkle(
    depo,
    olcu,
    hedef,
    {
      userId,
      an: gun && gun !== gunMetni(an) ? `${gun} 00:00:00` : an,
    },
    { aciklama },
  )
  olcu.durum = hedef
}

/** Opens the row of the work that the order waits for. */
export function asamaBaslat(depo: Depo, olcu: OlcuKaydi, { userId, an = simdiMetni() }: Yapan) {
  if (acikAsama(olcu.asamalar)) return reddet(409, 'Aşama zaten başlatılmış')
  const is = YAPILACAK_IS[olcu.durum]
  if (!is) return reddet(409, 'Bu aşamada başlatılacak iş yok')
  asamaEkle(depo, olcu, is, { userId }, { baslamaTarih: an, tarih: null })
}

/** What may be recorded on the order when a stage is finished. */
type BitisAlanlari = Partial<
  Pick<
    OlcuKaydi,
    'atananTasarimciId' | 'takipTipi' | 'modelExist' | 'implantMarkaId' | 'kazimaBaslamaTarih' | 'kazimaBitisTarih'
  >
>
/** Closes the open row and sends the order on to one of the stages that may follow. */
export function asamaBitir(
  depo: Depo,
  olcu: OlcuKaydi,
  nextDurum: unknown,
  { aciklama = null, modelNot = '', ...alanlar }: BitisAlanlari & { aciklama?: string | null; modelNot?: string },
  { userId, an = simdiMetni() }: Yapan,
) {
  const acik = acikAsama(olcu.asamalar)
  if (!acik) return reddet(409, 'Başlatılmış aşama yok')
  const sonraki = SONRAKI_ASAMALAR[olcu.durum]?.find(({ kod }) => kod === nextDurum)
  if (!sonraki) return reddet(400, 'Ölçü bu aşamaya gönderilemez')
  const { modelExist, ...digerleri } = alanlar
  // Work that is reported later was begun, at the latest, when it ended.
  if (acik.baslamaTarih! > an) acik.baslamaTarih = an
  // A note may have been written on the stage while it was under way.
  const notlar = [acik.aciklama, aciklama].filter(Boolean).join('\n')
  Object.assign(acik, { tarih: an, aciklama: notlar || null, userId })
  Object.assign(olcu, digerleri, { durum: sonraki.kod })
  if (modelExist != null) modelBildir(depo, olcu, modelExist, modelNot, an)
}

/** Asks for a model; a request that is still open takes the note along. */
export function modelIste(depo: Depo, olcu: OlcuKaydi, aciklama: string, an = simdiMetni()) {
  olcu.modelExist = 1
  const acik = depo.modelTalepler.find((m) => m.olcuId === olcu.id && m.durum !== 2)
  if (acik) {
    // The same note sent twice stands there once.
    if (!`\n${acik.aciklama}\n`.includes(`\n${aciklama}\n`))
      acik.aciklama = [acik.aciklama, aciklama].filter(Boolean).join('\n')
    return
  }
  depo.modelTalepler.push({
    id: depo.yeniId(),
    olcuId: olcu.id,
    durum: 0,
    modelTalepTarihi: an,
    modelBaslamaTarihi: null,
    modelBitimTarihi: null,
    aciklama,
  })
}
/** Acceptance and design each say whether a model is wanted. The same yes once more asks for another only with a note. */
export function modelBildir(depo: Depo, olcu: OlcuKaydi, modelExist: 0 | 1, aciklama: string, an = simdiMetni()) {
  if (modelExist) {
    if (olcu.modelExist !== 1 || aciklama) modelIste(depo, olcu, aciklama, an)
    return
  }
  olcu.modelExist = 0
  depo.modelTalepler = depo.modelTalepler.filter((m) => m.olcuId !== olcu.id || m.durum === 2)
}

type YeniIs = Pick<OlcuKaydi, 'renk' | 'abutmentTip' | 'rptTipIdler'> & { labIslemTipId: number; aciklama: string }

/** Only an order that has come back can be judged. */
export const kararBekler = ({ durum }: OlcuKaydi) => durum === 'G'

export function onayla(depo: Depo, olcu: OlcuKaydi, yapan: Yapan) {
  for (const uye of olcu.uyeler) uye.durum = 'O'
  asamaEkle(depo, olcu, 'O', yapan)
  Object.assign(olcu, { kararSubeId: olcuSubesi(depo, olcu), durum: 'O' })
}

/** Who goes on with a patient's work: its doctor, unless the patient has gone where that one doesn't work. */
function devralanHekim(depo: Depo, { hastaId, doktorId }: OlcuKaydi, subeId: number, { userId }: Yapan): number {
  const adaylar = [doktorId, bul(depo.kullanicilar, userId)?.doktorId, onayliPlan(depo, hastaId)?.doktorId]
  return adaylar.find((id) => id && bul(depo.doktorlar, id)?.subeIdler.includes(subeId)) || doktorId
}

/** The clinic's decision on the chosen members. Members that aren't accepted go into a new order, which is returned. */
export function kararVer(
  depo: Depo,
  olcu: OlcuKaydi,
  karar: OlcuKarar,
  uyeIdler: readonly number[],
  yeniIs: YeniIs | null,
  yapan: Yapan,
): OlcuKaydi | null {
  if (!kararBekler(olcu)) return reddet(409, 'Bu ölçü değerlendirme beklemiyor')
  if (!uyeIdler.length || uyeIdler.some((id) => !olcu.uyeler.some((u) => u.id === id)))
    return reddet(400, 'En az bir üye seçilmeli.')
  const kalanlar = olcu.uyeler.filter((u) => uyeIdler.includes(u.id) !== (karar === 'ONAY'))
  if (!kalanlar.length) {
    onayla(depo, olcu, yapan)
    return null
  }
  // The laboratory may have taken an earlier decision back: the order that came of it must not be made twice.
  const yenisi = depo.olculer.find((o) => o.oncekiOlcuId === olcu.id)
  if (yenisi) return reddet(409, `Bu ölçünün yerine #${yenisi.id} açılmış. Önce laboratuvar onu silmeli.`)
  if (!yeniIs) return reddet(400, 'Yeni iş tipi seçiniz.')
  const duzeltme = karar === 'DUZELTME'
  for (const uye of olcu.uyeler) uye.durum = kalanlar.includes(uye) ? 'R' : 'O'
  const subeId = olcuSubesi(depo, olcu)
  Object.assign(olcu, { kararSubeId: subeId, durum: duzeltme ? 'R2' : 'R1' })
  const { labIslemTipId, renk, abutmentTip, rptTipIdler } = yeniIs
  // The technician reads the notes alone.
  const sebepler = depo.rptTipler.filter(({ id }) => rptTipIdler.includes(id)).map(({ ad }) => ad)
  const aciklama = [sebepler.join(', '), yeniIs.aciklama].filter(Boolean).join(' — ')
  asamaEkle(depo, olcu, olcu.durum, yapan, { aciklama })
  if (!takilacakMi(olcu)) takildiYaz(depo, olcu, false)

  const { hastaId, labSubeId } = olcu
  return olcuAc(
    depo,
    {
      hastaId,
      doktorId: devralanHekim(depo, olcu, subeId, yapan),
      subeId,
      labSubeId,
      tip: duzeltme ? 2 : 1,
      takipTipi: null,
      alinmaTipi: duzeltme ? 'A' : 'D',
      olcuMalzemesi: null,
      okluzyon: null,
      renk,
      abutmentTip,
      videoVar: null,
      eskiOlcuTasarimId: olcu.atananTasarimciId ?? olcu.eskiOlcuTasarimId,
      oncekiOlcuId: olcu.id,
      rptTipIdler,
    },
    kalanlar.map(({ disNo, tedaviId }) => ({ disNo, tedaviId, labIslemTipId })),
    aciklama,
    yapan,
  )
}

/** There is work on it that the clinic can fit to the patient. */
export const takilacakMi = ({ durum, uyeler }: OlcuKaydi) => takilirMi({ durum, uyeList: uyeler })
/** The fitted mark of the clinic. Fitting the work keeps the promise of the day by which the patient is finished. */
export function takildiYaz(depo: Depo, olcu: OlcuKaydi, takildi: boolean, an = simdiMetni()) {
  if (takildi === Boolean(olcu.takildiTarih)) return
  olcu.takildiTarih = takildi ? an : null
  if (takildi) olcu.kararSubeId = olcuHastasininSubesi(depo, olcu)
  if (takildi) return sozuTut(depo, olcu.hastaId, 'OLCU_TAKILDI', gunMetni(an))
  const tutulan = guncelBitim(depo, olcu.hastaId)?.gerceklesmeTarih
  // Other work that was fitted on the same day keeps it as well.
  if (!depo.olculer.some((o) => o.hastaId === olcu.hastaId && gunMetni(o.takildiTarih) === tutulan))
    sozuGeriAc(depo, olcu.hastaId, 'OLCU_TAKILDI')
}

/**
 * The laboratory's managers send an order anywhere. Work that was begun is done when the order goes on past it, by whoever
 * began it; otherwise it is broken off. Left open, it would be finished by the next one in place of their own. Work that
 * goes back to the bench is not in the patient's mouth.
 */
export function durumDuzelt(depo: Depo, olcu: OlcuKaydi, durum: OlcuDurum) {
  const acik = durum === olcu.durum ? undefined : acikAsama(olcu.asamalar)
  if (acik && gecildiMi(olcu.durum, durum)) acik.tarih = simdiMetni()
  else if (acik) olcu.asamalar = olcu.asamalar.filter((a) => a !== acik)
  olcu.durum = durum
  if (!klinikteMi(durum)) takildiYaz(depo, olcu, false)
}

/**
 * The rows of a work go, and the order waits for an earlier stage again. Back before the clinic's decision the members
 * wait for it again too; their number is returned.
 */
export function asamaGeriAl(
  depo: Depo,
  olcu: OlcuKaydi,
  { hedefDurum, silinecekAsama }: { hedefDurum: OlcuDurum | null; silinecekAsama: OlcuDurum | null },
) {
  const once = olcu.asamalar.length
  olcu.asamalar = olcu.asamalar.filter((a) => a.durum !== silinecekAsama)
  if (hedefDurum) durumDuzelt(depo, olcu, hedefDurum)
  const silinen = once - olcu.asamalar.length
  if (!hedefDurum) return { silinen, uye: 0 }
  const geriAlinan = sonMu(hedefDurum) ? [] : olcu.uyeler.filter((u) => u.durum !== 'A')
  for (const uye of geriAlinan) uye.durum = 'A'
  return { silinen, uye: geriAlinan.length }
}
