import { onScopeDispose, shallowReactive, watch } from 'vue'
import { useAlert } from './pencere/useAlert'
import { supheBul, type Anahtar } from './supheler'
import { bugun } from './tarih'

/**
 * What was typed for a write that nobody knows the outcome of, while no form shows it. It may hold a password: it stays
 * here.
 */
const taslaklar = shallowReactive(new Map<Anahtar, Taslak>())
interface Taslak {
  alanlar: object
  /** The fields that the doubtful attempt had filled in. */
  dolular: readonly string[]
}
export const taslagiSil = (anahtar: Anahtar) => void taslaklar.delete(anahtar)
export const taslaklariSil = () => taslaklar.clear()

/** The write that a form is for. */
interface Yazim {
  anahtar: () => Anahtar
  /** It is under way. */
  suruyor: () => boolean
  /** It was sent from this very form, whose own business is what becomes of it. */
  buradan: () => boolean
  yenile: () => Promise<boolean>
  /** Ends the doubt about it if the list, as read last, shows it. */
  supheyiBitir: () => void
}

/** The form takes over what an earlier one had left open, and leaves behind what is open when it goes. */
export function taslakTut(form: object, yazim: Yazim) {
  const { anahtar, suruyor, yenile } = yazim
  const [bos, ilkGun] = [{ ...form }, bugun()]
  /** As the form began, but what was today then is today now. */
  const bastanBasla = () =>
    Object.assign(form, ...Object.entries(bos).map(([ad, deger]) => ({ [ad]: deger === ilkGun ? bugun() : deger })))
  const doluMu = (ad: string) => !!form[ad as keyof typeof form]
  const taslak = taslaklar.get(anahtar())
  const sakli = taslak?.alanlar
  let dolular = taslak?.dolular ?? []
  onScopeDispose(() => {
    if (supheBul(anahtar()) || suruyor()) taslaklar.set(anahtar(), { alanlar: { ...form }, dolular })
    else taslagiSil(anahtar())
  })
  if (sakli) Object.assign(form, sakli)
  /** The form as it was with the last doubtful attempt. */
  let denenen = sakli && JSON.stringify(sakli)
  /** Takes the attempt out of the form, and answers whether it is out; what else has been typed since stays. */
  function bosalt() {
    if (JSON.stringify(form) === denenen) bastanBasla()
    return JSON.stringify(form) !== denenen
  }
  // Who has emptied it since isn't told that it is still there.
  if (supheBul(anahtar()) && !suruyor()) void sakliyiSor(yazim, !!sakli && dolular.every(doluMu))
  if (sakli)
    watch(
      () => taslaklar.has(anahtar()),
      (duruyor) => {
        if (duruyor || yazim.buradan() || JSON.stringify(form) !== JSON.stringify(sakli)) return
        bastanBasla()
        void yenile()
      },
    )
  function hatirla() {
    denenen = JSON.stringify(form)
    dolular = Object.keys(form).filter(doluMu)
  }
  return { hatirla, bosalt }
}
async function sakliyiSor({ anahtar, suruyor, yenile, supheyiBitir }: Yazim, duruyor: boolean) {
  if (await yenile()) supheyiBitir()
  if (supheBul(anahtar()) && !suruyor())
    useAlert().showToast(
      `Son gönderiminizin kaydedildiği henüz belli değil${duruyor ? ', yazdıklarınız duruyor' : ''}. Yeniden gönderdiğinizde önce buna bakılır.`,
      'warning',
    )
}
