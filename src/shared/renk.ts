/** Tones of the theme. */
export type Ton = 'primary' | 'neutral' | 'info' | 'success' | 'warning' | 'error' | 'accent'
/** A tone, or the colour that a vocabulary gives a code. */
export type Renk = Ton | `#${string}`

function parlaklik(hex: string) {
  const tam = hex.length === 4 ? hex.replace(/\w/g, '$&$&') : hex
  const [k, y, m] = [1, 3, 5].map((i) => {
    const deger = parseInt(tam.slice(i, i + 2), 16) / 255
    return deger <= 0.04045 ? deger / 12.92 : ((deger + 0.055) / 1.055) ** 2.4
  })
  return 0.2126 * k + 0.7152 * y + 0.0722 * m
}

/** White or black, whichever can be read on the colour. */
export const uzerineRenk = (hex: string) => (parlaklik(hex) > 0.179 ? '#000000' : '#ffffff')

/** The colour as letters, legible on light and dark grounds. */
export const yaziRengi = (renk: string) => `color-mix(in oklab, ${renk} 50%, var(--color-base-content))`

/** A filled ground and the letters on it. */
export const zemin = (renk: Renk) =>
  renk.startsWith('#')
    ? { background: renk, color: uzerineRenk(renk) }
    : { background: `var(--color-${renk})`, color: `var(--color-${renk}-content)` }
