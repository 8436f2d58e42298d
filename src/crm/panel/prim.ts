import type { PrimSkala, PrimSkalaSube } from '../prim/prim'

/** The branch where the next step of the ladder is nearest. */
export const sonrakiBasamak = ({ subeler }: PrimSkala): PrimSkalaSube | null =>
  subeler.reduce<PrimSkalaSube | null>((yakin, s) => {
    const kalan = s.sonrakiKalan ?? 0
    return kalan > 0 && (!yakin || kalan < (yakin.sonrakiKalan ?? 0)) ? s : yakin
  }, null)

/** How much of it has been reached, in whole percent. */
export const basamagaKadar = ({ toplam, sonrakiAltLimit }: PrimSkalaSube) =>
  sonrakiAltLimit ? Math.min(100, Math.round((toplam / sonrakiAltLimit) * 100)) : 0
