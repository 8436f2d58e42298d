const BILINMEYEN = '#5a6772'
/** A category's colour goes into styles, so nothing but a colour is let through. */
export const rengi = (renk: string) => (/^#[0-9a-f]{6}$/i.test(renk) ? renk : BILINMEYEN)
