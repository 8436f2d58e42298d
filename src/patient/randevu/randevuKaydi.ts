import { api, listeGetir, SoylenenHata } from '../../shared/api'
import { cakismaSorusu, degisenlerle, yazildiMi } from '../../shared/form/degisiklik'
import { Vazgecildi, type Islem } from '../../shared/islem'
import { useUser } from '../../shared/oturum/user'
import { useAlert } from '../../shared/pencere/useAlert'
import { bugun, saatGoster, tarihSaatGoster } from '../../shared/tarih'
import { useTekDegisiklik } from '../../shared/tekKayit'
import type { Doktor } from '../../shared/types'
import type { KlinikRandevu } from '../types'
import {
  bitisSaati,
  GECMIS_SORUSU,
  gecmisZiyaretMi,
  randevuGovdesi,
  randevuTipAd,
  sureHesapla,
  type RandevuFormu,
} from './randevu'

/** Of an appointment that doesn't say when it ends. */
const OLAGAN_SURE = 30

export function randevuFormu(r: KlinikRandevu): RandevuFormu {
  const baslamaSaati = r.baslamaTarih?.slice(11, 16) || '00:00'
  const bitis = r.bitisTarih?.slice(11, 16) || bitisSaati(baslamaSaati, OLAGAN_SURE)
  const sureDk = sureHesapla(baslamaSaati, bitis)
  return {
    doktorId: r.doktorId || null,
    randevuTipi: r.randevuTipi || 'MUAYENE',
    tarih: r.baslamaTarih?.slice(0, 10) || bugun(),
    baslamaSaati,
    bitisSaati: bitis,
    sureDk: sureDk > 0 ? sureDk : OLAGAN_SURE,
    aciklama: r.aciklama ?? '',
  }
}

/** The choice of doctors for an appointment, whose own doctor may not be one of the branch's. */
export function hekimSecenekleri(
  doktorlar: readonly Pick<Doktor, 'id' | 'adSoyad'>[],
  { doktorId: id, doktorAdSoyad: adSoyad }: Pick<KlinikRandevu, 'doktorId' | 'doktorAdSoyad'>,
) {
  return !id || doktorlar.some((d) => d.id === id) ? doktorlar : [...doktorlar, { id, adSoyad }]
}

/** An appointment's time is one thing: who moves it decides on its day, start and end together. */
function parcalar(form: RandevuFormu) {
  const { baslamaTarih, bitisTarih, ...kalan } = randevuGovdesi(form)
  return { ...kalan, zaman: [baslamaTarih, bitisTarih] }
}

const gecmisMi = ({ tarih, bitisSaati }: RandevuFormu) => gecmisZiyaretMi(tarih, bitisSaati)
/** A visit moved to a time that is over; one that was over before may change its hours within the day. */
const gecmiseAlindiMi = (temel: RandevuFormu, form: RandevuFormu) =>
  gecmisMi(form) && !(form.tarih === temel.tarih && gecmisMi(temel))

/**
 * Writes what a form has changed in an appointment onto the record as it is by then. Where somebody else has changed the
 * same, it asks first. `temel` is the form as the record had filled it.
 */
export function randevuDegisikligi(
  randevu: KlinikRandevu,
  temel: RandevuFormu,
  form: RandevuFormu,
): Pick<Islem<unknown>, 'soru' | 'istek'> {
  const [ilk, yeni] = [parcalar(temel), parcalar(form)]
  let simdi = ilk
  async function oku() {
    const [bas, bit] = [temel.tarih, form.tarih].sort()
    const kayitlar = await (randevu.hastaId
      ? listeGetir<KlinikRandevu>(`/api/v2/klinik/hasta/${randevu.hastaId}/randevular`)
      : // One that names no patient is in the branch's book only.
        listeGetir<KlinikRandevu>('/api/v2/klinik/randevu/liste', {
          params: { subeId: useUser().aktifSube?.id, bas: `${bas} 00:00:00`, bit: `${bit} 23:59:59` },
        }))
    const kayitli = kayitlar.find((r) => r.id === randevu.id)
    if (!kayitli) throw new SoylenenHata('Randevu bulunamadı; bu arada silinmiş olabilir.')
    return kayitli
  }
  return {
    async soru() {
      // The patient came then, or tomorrow's visit has slipped there.
      if (gecmiseAlindiMi(temel, form) && !(await useAlert().showConfirm(GECMIS_SORUSU))) throw new Vazgecildi()
      const kayitli = await oku()
      simdi = parcalar(randevuFormu(kayitli))
      return cakismaSorusu(yeni, ilk, simdi, (alan) => {
        if (alan === 'doktorId') return `Hekim: ${kayitli.doktorAdSoyad || '—'}`
        if (alan === 'randevuTipi') return `Randevu Tipi: ${randevuTipAd(kayitli.randevuTipi)}`
        if (alan === 'zaman') return `Tarih: ${tarihSaatGoster(simdi.zaman[0])} - ${saatGoster(simdi.zaman[1])}`
        return `Açıklama: ${kayitli.aciklama}`
      })
    },
    istek() {
      const { zaman, ...kalan } = degisenlerle(yeni, ilk, simdi)
      const govde = { ...kalan, baslamaTarih: zaman[0], bitisTarih: zaman[1] }
      return useTekDegisiklik()(
        () => api.post(`/api/v2/klinik/randevu/${randevu.id}/guncelle`, govde),
        async () => yazildiMi(yeni, ilk, parcalar(randevuFormu(await oku()))),
      )
    },
  }
}
