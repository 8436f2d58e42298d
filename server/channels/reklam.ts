import type { Reklam as AdayReklami } from '../../src/crm/types'
import type { MetaAccount, Reklam, ReklamHedefleme, ReklamSeti } from '../../src/channels/reklam/types'
import { refOku } from '../../src/channels/reklam/ref'
import { reddet } from '../hata'
import { rolGerekli, type Baglam } from '../kimlik'
import type { Depo } from '../store'
import { bul, gerekli } from '../tablo'
import type { MetaHesapKaydi, MetaReklamKaydi, MetaSetKaydi, ReklamKaydi, ReklamSetiKaydi } from './tablolar'

/** Advertising is for those who run the call centre. */
export const reklamYetkisi = (c: Baglam) =>
  rolGerekli(c, (rol) => rol === 'ROLE_DIJITAL_MANAGER' || rol === 'ROLE_DIJITAL_CONTROL')

/** What a candidate's record shows of the ad that it came from. */
export function adayReklami(depo: Depo, reklamId: number | null): AdayReklami | null {
  const reklam = bul(depo.reklamlar, reklamId)
  return reklam ? adayReklamiYaniti(reklam) : null
}
export const adayReklamiYaniti = ({ id, ad, kisaKod, goruntuUrl }: ReklamKaydi): AdayReklami => ({
  id,
  ad,
  kisaKod,
  goruntuUrl,
})

export const setGerekli = (depo: Depo, id: number | null): ReklamSetiKaydi =>
  gerekli(depo.reklamSetleri, id, 'Reklam seti bulunamadı')
export const reklamGerekli = (depo: Depo, id: number | null): ReklamKaydi =>
  gerekli(depo.reklamlar, id, 'Reklam bulunamadı')

const reklamYaniti = ({ setId: _, ...reklam }: ReklamKaydi): Reklam => reklam
export function setYaniti(depo: Depo, set: ReklamSetiKaydi): ReklamSeti {
  const { metaAccountId, subeId, sorumluId, ...alanlar } = set
  const hesap = bul(depo.metaHesaplar, metaAccountId)
  const sube = bul(depo.subeler, subeId)
  const sorumlu = bul(depo.kullanicilar, sorumluId)
  return {
    ...alanlar,
    kampanyaAdi: set.metaCampaignName,
    metaAccount: hesap ? { id: hesap.id, label: hesap.label } : null,
    sube: sube ? { id: sube.id, ad: sube.ad, rumuz: sube.rumuz } : null,
    sorumlu: sorumlu ? { id: sorumlu.id, name: sorumlu.name, lastName: sorumlu.lastName } : null,
    reklamlar: depo.reklamlar.filter((r) => r.setId === set.id).map(reklamYaniti),
  }
}

/** Why the platform doesn't let the account in; nothing when it does. */
export function hesapHatasi(
  depo: Depo,
  { adAccountId, accessToken }: Pick<MetaAccount, 'adAccountId' | 'accessToken'>,
): string | null {
  if (!/^\d{6,20}$/.test(adAccountId)) return 'Böyle bir reklam hesabı yok'
  if (!accessToken.startsWith('EAA')) return 'Erişim anahtarı geçersiz'
  return depo.meta.kapaliHesaplar.includes(adAccountId) ? 'Reklam hesabının yetkisi sona ermiş' : null
}
/** The ad accounts that a request is about: the one it names, else all that are in use. */
export function istenenHesaplar(depo: Depo, accountId: number | null): MetaHesapKaydi[] {
  if (!accountId) return depo.metaHesaplar.filter((h) => h.durum === 0)
  return [gerekli(depo.metaHesaplar, accountId, 'Reklam hesabı bulunamadı')]
}
function acikHesapGerekli(depo: Depo, hesapId: number | null): MetaHesapKaydi {
  const hesap = bul(depo.metaHesaplar, hesapId) ?? reddet(400, 'Setin reklam hesabı tanımlı değil')
  const hata = hesapHatasi(depo, hesap)
  return hata ? reddet(409, `Meta: ${hata}`) : hesap
}

/** The set on the platform; refuses a set that isn't tied to it, or whose account it doesn't let in. */
export function metaSeti(depo: Depo, set: ReklamSetiKaydi): MetaSetKaydi {
  if (!set.metaAdSetId) return reddet(400, "Bu set Meta'ya bağlı değil")
  acikHesapGerekli(depo, set.metaAccountId)
  return depo.meta.setler.find((m) => m.metaAdSetId === set.metaAdSetId) ?? reddet(404, "Set Meta'da bulunamadı")
}
/** The ad on the platform, likewise. */
export function metaReklami(depo: Depo, reklam: ReklamKaydi): MetaReklamKaydi {
  if (!reklam.metaAdId) return reddet(400, "Bu reklam Meta'ya bağlı değil")
  acikHesapGerekli(depo, setGerekli(depo, reklam.setId).metaAccountId)
  return depo.meta.reklamlar.find((m) => m.metaAdId === reklam.metaAdId) ?? reddet(404, "Reklam Meta'da bulunamadı")
}

const hedefMetni = ({ cities, regions, neighborhoods, locations }: ReklamHedefleme) =>
  [
    ...[...cities, ...regions, ...neighborhoods].map((yer) => yer.name),
    ...(locations.length ? [`${locations.length} özel daire`] : []),
  ].join(', ')

/** Whether anything of the record changed. */
export function degistir<T extends object>(kayit: T, yeni: Partial<T>): boolean {
  const degisti = (Object.keys(yeni) as (keyof T)[]).some((alan) => kayit[alan] !== yeni[alan])
  Object.assign(kayit, yeni)
  return degisti
}
/** Our copy of a set takes over what the platform holds; who looks after it is ours alone. */
export const setiKopyala = (set: ReklamSetiKaydi, meta: MetaSetKaydi): boolean =>
  degistir(set, {
    ad: meta.ad,
    durum: meta.durum,
    metaCampaignName: meta.kampanya,
    gunlukButce: meta.gunlukButce,
    baslangicTarih: meta.baslangicTarih,
    hedefLokasyon: hedefMetni(meta.hedefleme),
    yasMin: meta.hedefleme.ageMin,
    yasMax: meta.hedefleme.ageMax,
    cinsiyet: meta.hedefleme.cinsiyet,
  })
/** Likewise for an ad, whose short code is ours. */
export const reklamiKopyala = (reklam: ReklamKaydi, meta: MetaReklamKaydi): boolean =>
  degistir(reklam, {
    ad: meta.ad,
    durum: meta.durum,
    icerikBasligi: meta.icerikBasligi,
    goruntuUrl: meta.goruntuUrl,
  })

/** Brings a set and its ads in line with the platform; an ad that was built with a free code in its message keeps it. */
export function setiYenile(depo: Depo, set: ReklamSetiKaydi, meta: MetaSetKaydi) {
  const sayi = { degisti: setiKopyala(set, meta), yeniAd: 0, guncellenenAd: 0 }
  for (const metaReklam of depo.meta.reklamlar.filter((m) => m.metaAdSetId === meta.metaAdSetId)) {
    const reklam = depo.reklamlar.find((r) => r.metaAdId === metaReklam.metaAdId)
    if (reklam) {
      if (reklamiKopyala(reklam, metaReklam)) sayi.guncellenenAd++
      continue
    }
    const kod = refOku(metaReklam.mesaj)
    const { metaAdId, ad, durum, icerikBasligi, goruntuUrl } = metaReklam
    const kisaKod = depo.reklamlar.some((r) => r.kisaKod === kod) ? '' : kod
    depo.reklamlar.push({
      id: depo.yeniId(),
      setId: set.id,
      metaAdId,
      ad,
      durum,
      icerikBasligi,
      goruntuUrl,
      kisaKod,
    })
    sayi.yeniAd++
  }
  return sayi
}
