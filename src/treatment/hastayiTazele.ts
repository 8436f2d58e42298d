import type { KlinikHasta } from '../patient/types'
import { api } from '../shared/api'

/** The patient's own record follows from the plans and treatments; when it can't be read, the card keeps the one it has. */
export async function hastayiTazele(hastaId: number | string, guncelle: (hasta: KlinikHasta) => void) {
  try {
    guncelle((await api.get<KlinikHasta>(`/api/v2/klinik/hasta/${hastaId}`)).data)
  } catch {
    // Only what follows from the change is then as old as the card.
  }
}
