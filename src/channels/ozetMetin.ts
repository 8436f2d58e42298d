/** A message in one line, cut after so many characters; an emoji counts as one and is never halved. */
export function ozetMetin(metin: string | null | undefined, boy: number): string {
  const harfler = [...(metin ?? '').replace(/\s+/g, ' ').trim()]
  return harfler.length > boy ? `${harfler.slice(0, boy).join('')}…` : harfler.join('')
}
