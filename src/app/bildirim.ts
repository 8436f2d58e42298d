import { gunAyGoster, gunMetni, bugun, saatGoster } from '../shared/tarih'

/** 14:05 for today, 31.12 for any other day. */
export const bildirimZamani = (tarih: unknown) => (gunMetni(tarih) === bugun() ? saatGoster(tarih) : gunAyGoster(tarih))

/** A note's title names the patient between the branch and the protocol number. */
export const basliktakiHasta = (baslik: string) => baslik.split(' · ')[1] ?? ''

/** A short tone; browsers without sound, or that forbid it, stay silent. */
export function bip() {
  try {
    const ses = new AudioContext()
    const osilator = ses.createOscillator()
    const guc = ses.createGain()
    const simdi = ses.currentTime
    osilator.type = 'sine'
    osilator.frequency.value = 880
    guc.gain.setValueAtTime(0.18, simdi)
    guc.gain.exponentialRampToValueAtTime(0.001, simdi + 0.32)
    osilator.connect(guc).connect(ses.destination)
    osilator.start(simdi)
    osilator.stop(simdi + 0.32)
    setTimeout(() => ses.close().catch(() => {}), 500)
  } catch {
    // The badge tells it too.
  }
}
