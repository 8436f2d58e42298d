/** Names are kept in capitals by the Turkish rules: i → İ, ı → I. */
export const buyukHarf = (metin: string) => metin.toLocaleUpperCase('tr-TR')
export const kucukHarf = (metin: string) => metin.toLocaleLowerCase('tr-TR')

/**
 * What two texts are compared by in a search: case and the four forms of i make no difference, and a phone number is
 * found as it reads, with its spaces. The plain lower case comes to the same here, and is ten times as fast as the Turkish
 * one: a long list is searched whole with every letter.
 */
export const aramaMetni = (deger: unknown) =>
  String(deger ?? '')
    .toLowerCase()
    .replace(/i̇|ı/g, 'i')
    .replace(/(\d) (?=\d)/g, '$1')
    .trim()

export const icerir = (deger: unknown, aranan: string) => aramaMetni(deger).includes(aramaMetni(aranan))

/** Notes that record a decision are measured in letters of any alphabet; digits and signs don't count. */
export const harfSayisi = (metin: string) => metin.match(/\p{L}/gu)?.length ?? 0

const sira = new Intl.Collator('tr-TR')
export const trSirala = (a: string, b: string) => sira.compare(a, b)

/** A person's name from its two parts, either of which may be missing. */
export const tamAd = ({ ad, soyad }: { ad?: string | null; soyad?: string | null }) =>
  `${ad ?? ''} ${soyad ?? ''}`.trim()

export const rakamlar = (metin: string) => metin.replace(/\D/g, '')

/** A whole Turkish mobile number as people write it, "+90 535 111 22 34", is 05351112234; anything else stays. */
export function cepOku(metin: string) {
  const [, numara] = /^(?:0|(?:\+|00)?90)(5\d{9})$/.exec(metin.replace(/[\s()-]/g, '')) ?? []
  return numara ? `0${numara}` : metin
}

/** Opens a chat with a phone number; Turkish numbers may lack their country's code. */
export const sohbetAdresi = (telefon: string) =>
  `https://wa.me/${rakamlar(telefon)
    .replace(/^0/, '')
    .replace(/^(?!90)/, '90')}`

export const htmlKacis = (deger: unknown) =>
  String(deger ?? '').replace(
    /[&<>"']/g,
    (k) => ({ '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&#39;' })[k] ?? k,
  )

/** An address from a record is followed only when it can't run code; anything else gives nothing. */
export function guvenliAdres(adres: unknown): string | undefined {
  const metin = String(adres ?? '').trim()
  if (!metin) return undefined
  try {
    const url = new URL(metin, location.origin)
    const izinli = ['http:', 'https:', 'tel:'].includes(url.protocol)
    return izinli ? metin : undefined
  } catch {
    return undefined
  }
}
