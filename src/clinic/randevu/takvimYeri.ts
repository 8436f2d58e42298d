import { watch, type Ref } from 'vue'
import { jsonCoz } from '../../shared/depo'
import { bugun } from '../../shared/tarih'

/**
 * Whoever comes "back" from a patient finds the appointments as they were left: what was chosen is kept with this step of
 * the browser's history. The menu begins anew, and so does the next day.
 */
export function yeriTut(secimler: Record<string, Ref<unknown>>) {
  const adim = history.state as { randevular?: string } | null
  const kayitli = jsonCoz(adim?.randevular ?? null) as Record<string, unknown> | null
  if (kayitli?.bugun === bugun())
    for (const [ad, secim] of Object.entries(secimler)) if (ad in kayitli) secim.value = kayitli[ad]
  const simdiki = () =>
    JSON.stringify({ bugun: bugun(), ...Object.fromEntries(Object.entries(secimler).map(([ad, s]) => [ad, s.value])) })
  watch(simdiki, (randevular) => history.replaceState({ ...history.state, randevular }, ''))
}
