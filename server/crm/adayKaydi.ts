import { bugun, simdiMetni } from '../../src/shared/tarih'
import { temsilciler } from '../cekirdek'
import type { Depo } from '../store'
import { bul } from '../tablo'
import type { AdayKaydi, LeadOlayKaydi } from './tablolar'

type Zorunlu = 'ad' | 'soyad' | 'telefon' | 'createDate'

/** Adds a candidate of whom no more is known than what is given. */
export function adayEkle(depo: Depo, bilinen: Pick<AdayKaydi, Zorunlu> & Partial<AdayKaydi>): AdayKaydi {
  const aday: AdayKaydi = {
    id: depo.yeniId(),
    rumuz: '',
    wpLid: null,
    aciklama: '',
    durumu: 0,
    updateDate: bilinen.createDate,
    sorumluId: null,
    oncekiSorumlular: [],
    subeId: null,
    reklamId: null,
    kampanyaAd: '',
    olumsuzKategori: null,
    donulecekSayisi: 0,
    donusumTarihi: null,
    donusumSorumluId: null,
    donusumSubeId: null,
    hastaId: null,
    ...bilinen,
  }
  depo.adaylar.push(aday)
  return aday
}

/** Hands a candidate over. The patient who came of it goes along: all that is still open has one agent. */
export function devret(depo: Depo, aday: AdayKaydi, sorumluId: number) {
  const onceki = temsilciler(depo).find((k) => k.id === aday.sorumluId)
  aday.oncekiSorumlular.push({ sorumluId: onceki?.id ?? null, gun: bugun() })
  aday.sorumluId = sorumluId
  const hasta = bul(depo.hastalar, aday.hastaId)
  if (hasta) Object.assign(hasta, { sorumluId, sorumluKarttan: false })
}

/**
 * An agent leaves the team, whose candidates then wait for the managers, or comes back to them. The days until now stay
 * with whoever was to answer.
 */
export function ekipDegisti(depo: Depo, temsilciId: number, ayrildi: boolean) {
  for (const aday of depo.adaylar)
    if (aday.sorumluId === temsilciId)
      aday.oncekiSorumlular.push({ sorumluId: ayrildi ? temsilciId : null, gun: bugun() })
}

/** An agent got the candidate. */
export function leadGeldi(
  depo: Depo,
  adayId: number,
  sorumluId: number,
  tur: LeadOlayKaydi['tur'],
  { an = simdiMetni(), bumpKaynak = null }: Partial<Pick<LeadOlayKaydi, 'an' | 'bumpKaynak'>> = {},
) {
  depo.leadOlaylari.push({ id: depo.yeniId(), adayId, sorumluId, tur, bumpKaynak, an })
}
