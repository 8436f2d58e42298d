/** A short tone for something new. Silent where the device offers no audio. */
export function bip() {
  try {
    const ses = new AudioContext()
    const ton = ses.createOscillator()
    const guc = ses.createGain()
    ton.type = 'sine'
    ton.frequency.value = 880
    guc.gain.setValueAtTime(0.18, ses.currentTime)
    guc.gain.exponentialRampToValueAtTime(0.001, ses.currentTime + 0.32)
    ton.connect(guc).connect(ses.destination)
    ton.start()
    ton.stop(ses.currentTime + 0.32)
    setTimeout(() => void ses.close().catch(() => {}), 500)
  } catch {
    // No audio here.
  }
}
