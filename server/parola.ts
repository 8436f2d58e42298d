/*
 * Turns a password into "salt:digest" with scrypt, and checks one by hashing it again with the
 * stored salt and comparing in constant time.
 */
import { randomBytes, scryptSync, timingSafeEqual } from 'node:crypto'

export function parolaOzetle(parola: string, tuz = randomBytes(16).toString('hex')): string {
  return `${tuz}:${scryptSync(parola, tuz, 32, { N: 4096 }).toString('hex')}`
}
export function parolaDogru(parola: string, ozet: string): boolean {
  const [tuz, beklenen] = ozet.split(':')
  const gelen = parolaOzetle(parola, tuz).split(':')[1]
  return timingSafeEqual(Buffer.from(gelen, 'hex'), Buffer.from(beklenen, 'hex'))
}
