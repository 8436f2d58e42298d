import {
  ABUTMENT_TIPLERI,
  OKLUZYONLAR,
  OLCU_MALZEMELERI,
  bekleyenAd,
  isAdi,
  labYoneticisiMi,
  sonMu,
} from '../../src/lab/olcu'
import type { Olcu, OlcuListeUyesi, OlcuNot, OlcuUye } from '../../src/lab/types'
import { sirala } from '../../src/shared/liste/liste'
import type { RolAdi } from '../../src/shared/oturum/roller'
import { gunFarki, simdiMetni, tarihOku } from '../../src/shared/tarih'
import { format } from 'date-fns'
import { doktorAdi, girebilir } from '../cekirdek'
import { gecmisGun, metin, yolId } from '../girdi'
import { reddet } from '../hata'
import { olcuSubeleri, olcuSubesi } from '../kayitSahibi'
import { kullaniciAdi, rolGerekli, type Baglam } from '../kimlik'
import { izinliHastalar } from '../patient/hasta'
import type { Depo } from '../store'
import { bul, gerekli } from '../tablo'
import type { LabIslemTipKaydi, OlcuKaydi, OlcuNotKaydi, UyeKaydi } from './tablolar'

export const labMi = (rol: string) => rol.startsWith('ROLE_LAB')

/** The order of a request. */
export function olcuGerekli(c: Baglam, depo: Depo, id: number | null = yolId(c)): OlcuKaydi {
  const olcu = gerekli(depo.olculer, id, 'Ölçü bulunamadı')
  return acabilir(c, depo, olcu) ? olcu : reddet(403, 'Bu ölçü için yetkiniz yok')
}
/** Whoever may open a patient's card may open the patient's orders, also those that another branch has sent. */
export const acabilir = (c: Baglam, depo: Depo, olcu: OlcuKaydi): boolean =>
  gorebilir(c, depo, olcu) || (!labMi(c.get('rol')) && izinliHastalar(c, depo, [olcu.hastaId]).length > 0)
/** Lists hold what was sent to the user's laboratories or, for everybody else, what concerns the user's branches. */
export const gorebilir = (c: Baglam, depo: Depo, olcu: OlcuKaydi): boolean =>
  labMi(c.get('rol'))
    ? c.get('kullanici').labSubeIdler.includes(olcu.labSubeId)
    : c.get('subeIdler').some((id) => olcuSubeleri(depo, olcu).includes(id))

/** The people of these laboratories. */
export function labCalisanlari(depo: Depo, labSubeIdler: readonly number[], uygun: (rol: RolAdi) => boolean) {
  const rolIdler = depo.roller.filter((r) => uygun(r.ad)).map((r) => r.id)
  return depo.kullanicilar
    .filter((k) => k.rolIdler.some((id) => rolIdler.includes(id)))
    .filter((k) => k.labSubeIdler.some((id) => labSubeIdler.includes(id)))
}
export const tasarimcilar = (depo: Depo, labSubeIdler: readonly number[]) =>
  labCalisanlari(depo, labSubeIdler, (rol) => rol === 'ROLE_LABTASARIM').filter(girebilir)

export const labGerekli = (c: Baglam) => rolGerekli(c, labMi)
export const labYoneticisiGerekli = (c: Baglam) => rolGerekli(c, (rol: RolAdi) => labYoneticisiMi(rol))

/** When something was done, as the records hold it; nothing for a missing moment. */
export const anOku = (deger: unknown): string | null =>
  gecmisGun(deger) && format(tarihOku(metin(deger))!, 'yyyy-MM-dd HH:mm:ss')

const islemTip = (depo: Depo, id: number | null): LabIslemTipKaydi | undefined => bul(depo.labIslemTipler, id)
/** The kinds of work in the order in which they are chosen. */
export const islemTipleri = (depo: Depo) => sirala(depo.labIslemTipler, (t) => t.sira)
const KATEGORI = { 1: 'Plastik', 2: 'Bitim' } as const

/** The order's kinds of work in one text, each once. */
export const islemTipAd = (depo: Depo, { uyeler }: OlcuKaydi) =>
  [...new Set(uyeler.flatMap((u) => islemTip(depo, u.labIslemTipId)?.ad ?? []))].join(', ')
/** The order's kind of work; that of its first member where an order holds both. */
export const islemKategori = (depo: Depo, { uyeler }: OlcuKaydi) => {
  const tip = islemTip(depo, uyeler[0]?.labIslemTipId ?? null)?.tip
  return tip ? KATEGORI[tip] : ''
}

/** Whole days since the impression; they stop with the clinic's decision. */
export function gecenGun({ tarih, durum, asamalar }: OlcuKaydi): number {
  const bitis = sonMu(durum) ? asamalar.findLast((a) => a.durum === durum)?.tarih : null
  return Math.max(0, gunFarki(tarih, bitis ?? simdiMetni()) ?? 0)
}

export function uyeYaniti(depo: Depo, { id, disNo, labIslemTipId, durum, ucret }: UyeKaydi): OlcuUye {
  const tip = islemTip(depo, labIslemTipId)
  return {
    id,
    disNo,
    labIslemTipId,
    islemTipAd: tip?.ad ?? '',
    islemTipTip: tip?.tip ?? null,
    islemTipKategori: tip ? KATEGORI[tip.tip] : '',
    durum,
    ucret,
  }
}
/** A member as the lists carry it. */
export function listeUyesi(depo: Depo, uye: UyeKaydi): OlcuListeUyesi {
  const { islemTipAd: islemAd, islemTipTip: islemTip, islemTipKategori: _, ...alanlar } = uyeYaniti(depo, uye)
  return { ...alanlar, islemAd, islemTip }
}
/** By its priority, or from the start. */
export const riskliMi = ({ takipTipi, tip }: OlcuKaydi) => takipTipi === 'R' || tip === 3

export const notYaniti = (depo: Depo, not: OlcuNotKaydi): OlcuNot => ({
  id: not.id,
  noteTypeAd: bul(depo.olcuNotTipler, not.noteTypeId)?.ad ?? '',
  icerik: not.icerik,
  createDate: not.createDate,
  createdByAd: kullaniciAdi(depo, not.createdById),
})
/** An order's notes, the newest first. */
export const olcuNotlari = (depo: Depo, olcuId: number) =>
  depo.olcuNotlari.filter((n) => n.olcuId === olcuId).sort((a, b) => b.id - a.id)

/** The orders that this one repeats or corrects, the latest first. */
function oncekiOlculer(depo: Depo, { oncekiOlcuId }: OlcuKaydi): OlcuKaydi[] {
  const onceki = bul(depo.olculer, oncekiOlcuId)
  return onceki ? [onceki, ...oncekiOlculer(depo, onceki)] : []
}

export const hastaAdi = (depo: Depo, hastaId: number) => {
  const hasta = bul(depo.hastalar, hastaId)
  return hasta ? `${hasta.ad} ${hasta.soyad}` : ''
}

/** Whose order it is, and where it belongs. */
export const olcuKunyesi = (depo: Depo, olcu: OlcuKaydi) => kunye(depo, olcu, olcu.doktorId, olcuSubesi(depo, olcu))
/** For whom work was done. */
export const isteyenKunyesi = (depo: Depo, olcu: OlcuKaydi) => kunye(depo, olcu, olcu.isteyenDoktorId, olcu.subeId)
function kunye(depo: Depo, { hastaId }: OlcuKaydi, doktorId: number, subeId: number) {
  const sube = bul(depo.subeler, subeId)
  return {
    hastaAdSoyad: hastaAdi(depo, hastaId),
    doktorAdSoyad: doktorAdi(depo, doktorId),
    subeAd: sube?.ad ?? '',
    subeRumuz: sube?.rumuz ?? '',
  }
}

/** The order whole, as the laboratory's card, the clinic's page and the patient card read it. */
export function olcuYaniti(depo: Depo, olcu: OlcuKaydi): Olcu {
  const { uyeler, asamalar, takildiTarih, oncekiOlcuId, rptTipIdler, isteyenDoktorId, kararSubeId, ...alanlar } = olcu
  return {
    ...alanlar,
    ...olcuKunyesi(depo, olcu),
    durumAd: bekleyenAd(olcu.durum),
    olcuMalzemesiStr: olcu.olcuMalzemesi ? OLCU_MALZEMELERI[olcu.olcuMalzemesi] : '',
    okluzyonStr: olcu.okluzyon ? OKLUZYONLAR[olcu.okluzyon] : '',
    abutmentTipStr: olcu.abutmentTip ? ABUTMENT_TIPLERI[olcu.abutmentTip] : '',
    atananTasarimciAdSoyad: kullaniciAdi(depo, olcu.atananTasarimciId),
    implantMarkaAd: bul(depo.implantMarkalar, olcu.implantMarkaId)?.ad ?? '',
    labSubeAd: bul(depo.labSubeler, olcu.labSubeId)?.ad ?? '',
    uyeList: uyeler.map((u) => uyeYaniti(depo, u)),
    asamaList: asamalar.map((a) => ({
      ...a,
      durumAd: isAdi(a.durum),
      userAdSoyad: kullaniciAdi(depo, a.userId),
    })),
    notlar: olcuNotlari(depo, olcu.id).map((n) => notYaniti(depo, n)),
    eskiRiskNotlari: oncekiOlculer(depo, olcu).flatMap(({ id: olcuId }) =>
      olcuNotlari(depo, olcuId).map((n) => ({ ...notYaniti(depo, n), olcuId })),
    ),
    bloklar: depo.olcuBloklari
      .filter((e) => e.olcuId === olcu.id)
      .flatMap((e) => {
        const blok = bul(depo.labBloklar, e.blokId)
        return blok ? [{ id: e.id, marka: blok.marka, renk: blok.renk, lotNo: blok.lotNo }] : []
      }),
  }
}
