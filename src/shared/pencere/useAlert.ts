import { computed, reactive, ref } from 'vue'
import { ciftTiktaMi } from './ciftBasis'

export type ToastTipi = 'success' | 'error' | 'warning' | 'info'
export type SoruTipi = 'warning' | 'danger' | 'info' | 'primary' | 'success'

export interface SoruSecenek {
  title?: string
  message?: string
  confirmText?: string
  cancelText?: string
  type?: SoruTipi
  hideCancel?: boolean
  /** Escape answers "no"; to other questions it answers nothing. */
  escapeHayir?: boolean
}

interface Toast {
  id: number
  msg: string
  type: ToastTipi
}

// Toasts and one question for the whole page.
const toastlar = ref<readonly Toast[]>([])
/** The newest one. */
const toast = computed(() => toastlar.value.at(-1) ?? null)
const confirmState = reactive({
  visible: false,
  title: 'Onay',
  message: '',
  confirmText: 'Tamam',
  cancelText: 'Vazgec',
  type: 'warning' as SoruTipi,
  hideCancel: false,
  escapeHayir: false,
})
let cevapla: ((cevap: boolean) => void) | null = null
let sonId = 0

/** A text that names records takes longer to read than the usual one. */
const okumaSuresi = (msg: string) => (msg.length > 120 ? msg.length * 50 : 3000)
/** Messages that come together stand below each other, each for its own time; a repeated one stands once. */
function showToast(msg: string, type: ToastTipi = 'success') {
  // The first half of a double click has already done it, and may have emptied the form that the second finds fault with.
  if (type !== 'success' && ciftTiktaMi()) return
  const yeni = { id: ++sonId, msg, type }
  toastlar.value = [...toastlar.value.filter((t) => t.msg !== msg || t.type !== type), yeni]
  setTimeout(() => (toastlar.value = toastlar.value.filter((t) => t.id !== yeni.id)), okumaSuresi(msg))
}

function showConfirm(secenek: SoruSecenek): Promise<boolean> {
  // The question that is replaced is answered "no": its caller must not wait for ever.
  cevapla?.(false)
  Object.assign(confirmState, {
    visible: true,
    title: secenek.title || 'Onay',
    message: secenek.message || '',
    confirmText: secenek.confirmText || 'Tamam',
    cancelText: secenek.cancelText || 'Vazgec',
    type: secenek.type || 'warning',
    hideCancel: !!secenek.hideCancel,
    escapeHayir: !!secenek.escapeHayir,
  })
  return new Promise((coz) => (cevapla = coz))
}

const showInfo = (secenek: Omit<SoruSecenek, 'cancelText' | 'hideCancel'>) =>
  showConfirm({ ...secenek, title: secenek.title || 'Bilgi', type: secenek.type || 'info', hideCancel: true })

function resolveConfirm(cevap: boolean) {
  const bekleyen = cevapla
  cevapla = null
  confirmState.visible = false
  bekleyen?.(cevap)
}

export const useAlert = () => ({ toast, toastlar, showToast, confirmState, showConfirm, showInfo, resolveConfirm })
