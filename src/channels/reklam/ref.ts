/** What a message must carry for its sender to be credited to the ad. */
export const refMetni = (kisaKod: string) => `Ref:${kisaKod}`

/** The message names the ad's code, and not a longer one that only begins with it. */
export function refKoduVar(mesaj: string | null | undefined, kisaKod: string | null | undefined): boolean {
  if (!mesaj || !kisaKod) return false
  const kod = kisaKod.replace(/[\\^$.*+?()[\]{}|/]/g, '\\$&')
  return new RegExp(`ref:\\s*${kod}(?![\\p{L}\\p{N}])`, 'iu').test(mesaj)
}

/** The code that a message carries; empty without one. */
export const refOku = (mesaj: string): string => /ref:\s*([\p{L}\p{N}]+)/iu.exec(mesaj)?.[1].toUpperCase() ?? ''

/** The message with the ad's code in it, in the place of another's where it has one. */
export function refYaz(mesaj: string, kisaKod: string): string {
  if (refOku(mesaj) === kisaKod) return mesaj
  const kalan = mesaj.replace(/\s*ref:\s*[\p{L}\p{N}]*/giu, '').trim()
  return `${kalan} ${refMetni(kisaKod)}`.trim()
}
