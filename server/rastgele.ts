/** The same row of numbers in every run, so that the demo data are the same for everyone. */
export function rastgele(tohum: number) {
  let a = tohum
  const sonraki = () => {
    a = (a + 0x6d2b79f5) | 0
    let t = Math.imul(a ^ (a >>> 15), 1 | a)
    t = (t + Math.imul(t ^ (t >>> 7), 61 | t)) ^ t
    return ((t ^ (t >>> 14)) >>> 0) / 4294967296
  }
  return {
    sonraki,
    /** A whole number from `bas` to `son`, both included. */
    arasi: (bas: number, son: number) => bas + Math.floor(sonraki() * (son - bas + 1)),
    sec: <T>(liste: readonly T[]): T => liste[Math.floor(sonraki() * liste.length)],
    olasi: (pay: number) => sonraki() < pay,
  }
}
export type Rastgele = ReturnType<typeof rastgele>
