import type { Rastgele } from '../rastgele'
import type { Depo } from '../store'

export function odemeDemo(_depo: Depo, _r: Rastgele) {}
