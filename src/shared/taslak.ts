import { onScopeDispose, shallowReactive, watch } from 'vue'
import { useAlert } from './pencere/useAlert'
import { supheBul, type Anahtar } from './supheler'

/**
 * What was typed for a write that nobody knows the outcome of, while no form shows it. It may hold a password: it stays
 * here.
 */
const taslaklar = shallowReactive(new Map<Anahtar, object>())
export const taslagiSil = (anahtar: Anahtar) => void taslaklar.delete(anahtar)
export const taslaklariSil = () => taslaklar.clear()

/** The write that a form is for. */
interface Yazim {
  anahtar: () => Anahtar
  /** It is under way. */
  suruyor: () => boolean
  yenile: () => Promise<boolean>
  /** The list, as read last, shows it. */
  kaydedildi: () => boolean
}

/** The form takes over what an earlier one had left open, and leaves behind what is open when it goes. */
export function taslakTut(form: object, yazim: Yazim) {
  const { anahtar, suruyor, yenile } = yazim
  const bos = { ...form }
  const sakli = taslaklar.get(anahtar())
  onScopeDispose(() => {
    if (supheBul(anahtar()) || suruyor()) taslaklar.set(anahtar(), { ...form })
    else taslagiSil(anahtar())
  })
  if (sakli) Object.assign(form, sakli)
  if (supheBul(anahtar()) && !suruyor()) void sakliyiSor(yazim, !!sakli)
  if (!sakli) return
  watch(
    () => taslaklar.has(anahtar()),
    (duruyor) => {
      if (duruyor || JSON.stringify(form) !== JSON.stringify(sakli)) return
      Object.assign(form, bos)
      void yenile()
    },
  )
}
async function sakliyiSor({ anahtar, yenile, kaydedildi }: Yazim, duruyor: boolean) {
  if ((await yenile()) && kaydedildi()) useAlert().showToast('Sonucu belli olmayan son gönderiminiz kaydedilmiş.')
  else if (supheBul(anahtar()))
    useAlert().showToast(
      `Son gönderiminizin kaydedildiği henüz belli değil${duruyor ? ', yazdıklarınız duruyor' : ''}. Yeniden gönderdiğinizde önce buna bakılır.`,
      'warning',
    )
}
