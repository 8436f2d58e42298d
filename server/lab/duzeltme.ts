import { bekleyenAd, ISLER, ONCELIKLER, type OlcuDurum } from '../../src/lab/olcu'
import { simdiMetni } from '../../src/shared/tarih'
import { disNoGecerli } from '../../src/treatment/dis/disNo'
import { metin, rakam, type Govde } from '../girdi'
import { reddet } from '../hata'
import type { Depo } from '../store'
import { durumDuzelt, takildiYaz } from './durumMakinesi'
import { anOku, tasarimcilar } from './olcu'
import type { AsamaKaydi, OlcuKaydi, UyeKaydi } from './tablolar'

/** What the laboratory corrects on an order by hand, past the order of its stages. A field that is not sent stays. */

/** A code of a vocabulary; nothing for a missing one. A stored code that is no longer offered may stay. */
export function kodOku<K extends string>(
  deger: unknown,
  kodlar: Readonly<Record<K, unknown>>,
  kayitli: K | null,
): K | null {
  const kod = metin(deger) as K
  if (!kod || kod === kayitli) return kod || null
  return Object.hasOwn(kodlar, kod) ? kod : reddet(400, 'Seçim geçersiz')
}
export const oncelikOku = (deger: unknown, { takipTipi }: OlcuKaydi) =>
  kodOku<string>(deger === 'NORMAL' ? null : deger, ONCELIKLER, takipTipi)

/** The order's moment on another day. Screens send the day alone: the hour at which the impression was taken stays. */
export const gunuyle = ({ tarih }: OlcuKaydi, gun: string) => gun + tarih.slice(10)

/** A designer works in the order's laboratory: nobody else would find the order among the own ones. */
export function tasarimciOku(depo: Depo, deger: unknown, { labSubeId, atananTasarimciId }: OlcuKaydi): number | null {
  const id = rakam(deger)
  if (id === null || id === atananTasarimciId) return id
  return tasarimcilar(depo, [labSubeId]).some((k) => k.id === id)
    ? id
    : reddet(400, 'Tasarımcı bu laboratuvarda çalışmıyor')
}

function uyeAlanlari(depo: Depo, govde: Govde): Partial<UyeKaydi> {
  const alanlar: Partial<UyeKaydi> = {}
  if ('disNo' in govde) {
    const disNo = metin(govde.disNo).toUpperCase()
    alanlar.disNo = disNoGecerli(disNo) ? disNo : reddet(400, `Diş no geçersiz: ${disNo || 'boş'}`)
  }
  if ('labIslemTipId' in govde) {
    const id = rakam(govde.labIslemTipId)
    if (id !== null && !depo.labIslemTipler.some((t) => t.id === id)) reddet(400, 'İşlem tipi bulunamadı')
    alanlar.labIslemTipId = id
  }
  if ('durum' in govde) {
    const durum = metin(govde.durum) || 'A'
    alanlar.durum = durum === 'A' || durum === 'O' || durum === 'R' ? durum : reddet(400, 'Üye durumu geçersiz')
  }
  if ('ucret' in govde) {
    const ucret = rakam(govde.ucret) ?? 0
    alanlar.ucret = ucret >= 0 ? ucret : reddet(400, 'Ücret eksi olamaz')
  }
  return alanlar
}
export function uyeEkle(depo: Depo, olcu: OlcuKaydi, govde: Govde) {
  const { disNo, labIslemTipId, durum, ucret } = uyeAlanlari(depo, { disNo: '', durum: '', ucret: 0, ...govde })
  if (!labIslemTipId) return reddet(400, 'Yeni üye için işlem tipi zorunlu')
  olcu.uyeler.push({
    id: depo.yeniId(),
    disNo: disNo!,
    labIslemTipId,
    tedaviId: null,
    durum: durum!,
    ucret: ucret!,
  })
}
export const uyeDuzelt = (depo: Depo, uye: UyeKaydi, govde: Govde) => Object.assign(uye, uyeAlanlari(depo, govde))

export function asamaDuzelt(depo: Depo, asama: AsamaKaydi, govde: Govde) {
  const yeni = { ...asama }
  if ('durum' in govde) yeni.durum = ISLER.find((kod) => kod === govde.durum) ?? reddet(400, 'Aşama seçiniz')
  if ('baslamaTarih' in govde) yeni.baslamaTarih = anOku(govde.baslamaTarih)
  if ('tarih' in govde) yeni.tarih = anOku(govde.tarih)
  if ('aciklama' in govde) yeni.aciklama = metin(govde.aciklama) || null
  if ('userId' in govde) {
    yeni.userId = rakam(govde.userId)
    if (yeni.userId !== null && !depo.kullanicilar.some((k) => k.id === yeni.userId)) reddet(400, 'Kişi bulunamadı')
  }
  if (yeni.baslamaTarih && yeni.tarih && yeni.tarih < yeni.baslamaTarih)
    reddet(400, 'Aşamanın bitişi başlamasından önce olamaz')
  Object.assign(asama, yeni)
}

/** The order waits for another stage. The reason is kept among its notes. */
export function durumDegistir(depo: Depo, olcu: OlcuKaydi, durum: OlcuDurum, neden: string, userId: number) {
  if (neden)
    depo.olcuNotlari.push({
      id: depo.yeniId(),
      olcuId: olcu.id,
      noteTypeId: depo.olcuNotTipler.find((t) => t.ad === 'Lab Notu')!.id,
      icerik: `Aşama değişikliği (${bekleyenAd(olcu.durum)} → ${bekleyenAd(durum)}): ${neden}`,
      createDate: simdiMetni(),
      createdById: userId,
    })
  durumDuzelt(depo, olcu, durum)
}

/** An order goes with everything that was kept for it. */
export function olcuSil(depo: Depo, olcu: OlcuKaydi) {
  // A promise that was kept by fitting it is open again.
  takildiYaz(depo, olcu, false)
  const { id } = olcu
  const digerleri = <T extends { olcuId: number }>(kayitlar: readonly T[]) => kayitlar.filter((k) => k.olcuId !== id)
  depo.olculer = depo.olculer.filter((o) => o.id !== id)
  depo.olcuNotlari = digerleri(depo.olcuNotlari)
  depo.olcuFotolari = digerleri(depo.olcuFotolari)
  depo.olcuStlleri = digerleri(depo.olcuStlleri)
  depo.olcuBloklari = digerleri(depo.olcuBloklari)
  depo.modelTalepler = digerleri(depo.modelTalepler)
}
