/*
 * Connects the phone shell's push messages to the app. pushKur asks for permission, installs the
 * listeners once and requests the token, which belirtecKaydet sends to the server; later calls
 * merely request the token again. Incoming messages and taps are passed on as window events, to
 * which bildirimDinle subscribes. Outside the shell pushKur does nothing.
 */
import type { Router } from 'vue-router'
import { api } from '../../shared/api'
import { bip } from '../../shared/bip'
import { kabukBul, type PushMesaji } from '../../shared/kabuk'
import { batteryAskOnce } from '../battery'

export interface BildirimGeldi {
  baslik: string
  ozet: string
  bildirimId: string | number | null
}
const OLAY = 'bildirim-geldi'
/**
 * Called without a detail, the event carries null, which tells listeners that something changed
 * but not what.
 */
export const bildirimGeldi = (detail?: BildirimGeldi) => window.dispatchEvent(new CustomEvent(OLAY, { detail }))
/**
 * Returns the function that unsubscribes; the caller has to call it, or the listener stays on the
 * window.
 */
export function bildirimDinle(islem: (detay: BildirimGeldi | null) => void): () => void {
  const dinleyici = (olay: Event) => islem((olay as CustomEvent<BildirimGeldi | null>).detail)
  window.addEventListener(OLAY, dinleyici)
  return () => window.removeEventListener(OLAY, dinleyici)
}

/**
 * Zero, empty text and other types all become null, so callers need just one test.
 */
const kimlik = (deger: unknown) => (typeof deger === 'string' || typeof deger === 'number' ? deger || null : null)

/** Where a tap on a message leads. */
export function mesajYolu({ data = {} }: PushMesaji): string {
  // The inbox item takes precedence over the patient, and a note counts only with a patient:
  // patient 7 with note 3 leads to /m/hasta/7?not=3.
  const [bildirimId, hastaId, noteId] = [data.bildirimId, data.hastaId, data.noteId].map(kimlik)
  const parca = (deger: string | number) => encodeURIComponent(deger)
  if (bildirimId) return `/m/bildirimler?b=${parca(bildirimId)}`
  if (hastaId) return `/m/hasta/${parca(hastaId)}${noteId ? `?not=${parca(noteId)}` : ''}`
  return '/m/bildirimler'
}

// These belong to the run of the app, not to one opening of its frame.
let kuruldu = false
/**
 * Registrations under way, by token. An entry goes when its request ends, even in failure, so the
 * same token can be registered again for the next user.
 */
const kayitlar = new Map<string, Promise<unknown>>()

function belirtecKaydet(token: string) {
  if (!token || kayitlar.has(token)) return
  const istek = api
    .post('/api/v2/mobil/push/kayit', { token, platform: kabukBul()?.platform })
    .catch(() => {})
    .finally(() => kayitlar.delete(token))
  kayitlar.set(token, istek)
}

/** Ties the phone to whoever is signed in now. */
export async function pushYenidenKaydet() {
  if (kuruldu)
    await kabukBul()
      ?.pushBelirteciIste()
      .catch(() => {})
}

export async function pushKur(router: Router) {
  const kabuk = kabukBul()
  if (!kabuk) return
  if (kuruldu) return pushYenidenKaydet()
  // Set before the first wait, so a second call during the permission question installs no second
  // set of listeners. Refusal or failure resets it, and a later call tries again.
  kuruldu = true
  try {
    if (!(await kabuk.pushIzniAl())) {
      kuruldu = false
      return
    }
    // Listening starts before the token is requested, because the token arrives through belirtec.
    await kabuk.pushDinle({
      belirtec: belirtecKaydet,
      mesaj(mesaj) {
        bip()
        bildirimGeldi({
          baslik: mesaj.title ?? '',
          ozet: mesaj.body ?? '',
          bildirimId: kimlik(mesaj.data?.bildirimId),
        })
      },
      // The event follows the navigation, so a page opened by the tap can already be listening.
      dokunus: (mesaj) => void router.push(mesajYolu(mesaj)).then(() => bildirimGeldi()),
    })
    await pushYenidenKaydet()
    setTimeout(() => void batteryAskOnce(), 1200)
  } catch {
    kuruldu = false
  }
}
/** For tests, which run the app many times in one page. */
export const pushSifirla = () => (kuruldu = false)
