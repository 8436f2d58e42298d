/**
 * The teeth that a block was milled for: one entry for each chosen member. Two members on one tooth share its number, so
 * that it is the number of entries that tells how many of them are meant.
 */
type DisSecimi = readonly string[]

function cikar(secim: DisSecimi, disler: DisSecimi): string[] {
  const kalan = [...secim]
  for (const dis of disler) {
    const yer = kalan.indexOf(dis)
    if (yer >= 0) kalan.splice(yer, 1)
  }
  return kalan
}
export const disTikla = (secim: DisSecimi, dis: string) => (secim.includes(dis) ? cikar(secim, [dis]) : [...secim, dis])

export const grupSecili = (secim: DisSecimi, grup: DisSecimi) => grup.every((dis) => secim.includes(dis))
/** Fills a group up, or takes it out whole. */
export const grupTikla = (secim: DisSecimi, grup: DisSecimi) =>
  grupSecili(secim, grup) ? cikar(secim, grup) : [...secim, ...cikar(grup, secim)]
