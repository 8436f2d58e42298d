/** Opens an address as a new page, so that everything starts afresh. Tests replace the opener. */
const varsayilan = (adres: string) => location.assign(adres)
let ac = varsayilan
export const sayfayiAc = (adres: string) => ac(adres)
export const sayfaAcici = (yeni?: (adres: string) => void) => (ac = yeni ?? varsayilan)
