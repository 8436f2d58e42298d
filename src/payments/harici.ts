import { api, hataMetni } from '../shared/api'
import { sayi } from '../shared/bicim'
import { bugun } from '../shared/tarih'
import { useAlert } from '../shared/useAlert'

export const bosHariciForm = () => ({
  odemeTarihi: bugun(),
  hariciTipId: null as number | null,
  odemeTurId: null as number | null,
  /** An emptied number field gives an empty text. */
  miktar: '' as number | '',
  aciklama: '',
})
export type HariciForm = ReturnType<typeof bosHariciForm>

function hariciEksigi(form: HariciForm): string {
  if (!form.hariciTipId) return 'Tip seçiniz'
  if (!form.odemeTurId) return 'Ödeme tür seçiniz'
  return sayi(form.miktar) <= 0 ? 'Miktar giriniz' : ''
}

/** Stores a new or an edited payment and says how it went; answers true when it is stored. */
export async function hariciKaydet(
  yol: string,
  form: HariciForm,
  tamam: string,
  gonder = (istek: () => Promise<unknown>) => istek(),
): Promise<boolean> {
  const { showToast } = useAlert()
  const eksik = hariciEksigi(form)
  if (eksik) {
    showToast(eksik, 'error')
    return false
  }
  try {
    await gonder(() => api.post(`/api/v2/klinik/${yol}`, form))
  } catch (e) {
    showToast(hataMetni(e, 'Hata olustu'), 'error')
    return false
  }
  showToast(tamam)
  return true
}
