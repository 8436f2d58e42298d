import { useWebSocket } from '@vueuse/core'
import { computed, ref, shallowRef } from 'vue'
import { telefonGoster } from '../../shared/bicim'
import { useUser } from '../../shared/oturum/user'
import { soketAdresi } from '../../shared/sunucuAdresi'

/** A message that a candidate wrote to one of the clinics' lines. */
export interface LeadBildirim {
  /** Whom it is meant for; without it, everybody. */
  sorumluId?: number
  /** 1 for the clinic's own messages. */
  mesajType: number
  adayHastaId?: number
  adayHastaAdSoyad: string
  /** The name that the person uses on WhatsApp. */
  rumuz: string
  adayHastaTelefon: string
  /** Empty for a picture or a voice message. */
  message: string
  subeAd: string
  time: string
}

const SESSIZLIK = 25_000
const ORTAK_SES = '/audio/alert_1.mp3'

export const yazanAdi = (b: LeadBildirim) =>
  b.adayHastaAdSoyad?.trim() || b.rumuz || telefonGoster(b.adayHastaTelefon, 'Yeni mesaj')

// One channel for the whole page, whoever listens.
const acik = ref(false)
const sonBildirim = shallowRef<LeadBildirim | null>(null)
/** When each candidate was last told of aloud. */
const duyurulan = new Map<unknown, number>()

function adres(): string | undefined {
  const token = acik.value ? useUser().token : null
  return token ? soketAdresi('/ws/notifications', token) : undefined
}
const { status } = useWebSocket(adres, {
  immediate: false,
  autoReconnect: { delay: 3000 },
  heartbeat: { message: 'ping', responseMessage: 'pong', interval: 40_000, pongTimeout: 15_000 },
  onMessage: (_, { data }) => geldi(data),
})

function geldi(veri: unknown) {
  let bildirim: LeadBildirim | null
  try {
    bildirim = JSON.parse(String(veri)) as LeadBildirim | null
  } catch {
    return
  }
  const benim = useUser().user?.id
  if (!bildirim || typeof bildirim !== 'object' || bildirim.mesajType === 1) return
  if (bildirim.sorumluId && benim && bildirim.sorumluId !== benim) return
  sonBildirim.value = bildirim

  const kim = bildirim.adayHastaId || bildirim.adayHastaTelefon || 'bilinmeyen'
  if (Date.now() - (duyurulan.get(kim) ?? -Infinity) < SESSIZLIK) return
  duyurulan.set(kim, Date.now())
  void cal(benim)
  masaustuneYaz(bildirim)
}

/** The agent's own sound, so that each knows whose phone calls in a full room; else the common one. */
async function cal(id: number | undefined) {
  for (const ses of [...(id ? [`/audio/lead/${id}.mp3`] : []), ORTAK_SES])
    try {
      return await new Audio(ses).play()
    } catch {
      // The next one may play.
    }
}
function masaustuneYaz(bildirim: LeadBildirim) {
  try {
    if (Notification.permission !== 'granted') return
    const not = new Notification(`💬 ${yazanAdi(bildirim)}`, {
      body: (bildirim.message ?? '').slice(0, 120),
      tag: `lead-${bildirim.adayHastaId ?? ''}`,
    })
    not.onclick = () => {
      window.focus()
      not.close()
    }
  } catch {
    // Some phones offer notices only to installed apps.
  }
}

/** Browsers play sounds and ask for permissions only after the user has done something on the page. */
let izinAlindi = false
function izinAl() {
  if (izinAlindi) return
  izinAlindi = true
  if ('Notification' in window && Notification.permission === 'default')
    void Promise.resolve(Notification.requestPermission()).catch(() => {})
  const ses = new Audio(ORTAK_SES)
  ses.volume = 0
  void Promise.resolve(ses.play())
    .then(() => {
      ses.pause()
      ses.currentTime = 0
    })
    .catch(() => {})
}

function baslat() {
  acik.value = true
  for (const olay of ['pointerdown', 'keydown']) document.addEventListener(olay, izinAl, { once: true })
}
const durdur = () => void (acik.value = false)
const baglandi = computed(() => status.value === 'OPEN')

/** Messages of candidates as they come in. */
export const useLeadBildirim = () => ({ baslat, durdur, baglandi, sonBildirim })
