/** Fractions are refused by the server; what is no count at all is told beside the field. */
export const adetHatasi = (adet: number | '' | null): string | false => (!adet || adet < 1 ? 'Adet zorunlu.' : false)
