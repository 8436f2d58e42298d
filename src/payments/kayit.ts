import { SoylenenHata } from '../shared/api'
import { useTekKayit } from '../shared/islem'

type Kayit = { id: number }

/** Reads a list anew. Nothing about money is asked or changed on figures that may be old. */
export async function tazele(yukle: () => Promise<boolean>) {
  if (!(await yukle()))
    throw new SoylenenHata('Liste okunamadığı için işlem yapılmadı. Bağlantıyı kontrol edip yeniden deneyin.')
}
/** Finds a record as it is at this moment. */
export const tazeBul =
  <T extends Kayit>(liste: () => readonly T[], yukle: () => Promise<boolean>) =>
  async (id: number): Promise<T | undefined> => {
    await tazele(yukle)
    return liste().find((k) => k.id === id)
  }

/** Like `useTekKayit`, but every press begins with the list as it is by now. */
export function useTazeTekKayit<T extends Kayit>(liste: () => readonly T[], yukle: () => Promise<boolean>) {
  let okundu = false
  const tekKayit = useTekKayit(
    () => (okundu ? liste() : null),
    async () => (okundu = await yukle()),
  )
  return <Y>(gonder: () => Promise<Y>, icerik: Partial<T>) => {
    okundu = false
    return tekKayit(gonder, icerik)
  }
}

/**
 * For a change that does no harm when it is sent twice: a refusal, too, may only mean that an earlier attempt, whose
 * answer got lost, has worked.
 */
export async function olduysaTamam(istek: () => Promise<unknown>, olduMu: () => Promise<boolean>) {
  try {
    await istek()
  } catch (hata) {
    if (!(await olduMu().catch(() => false))) throw hata
  }
}

/**
 * What an edit sends: the record as it is by now, and on it what the person changed in the form. `ilk` is the form as it
 * was filled.
 */
export function uzerine<F extends object>(form: F, ilk: F, simdi: F | undefined): F {
  if (!simdi) throw new SoylenenHata('Bu kayıt bu arada silinmiş.')
  const degisen = Object.entries(form).filter(([ad, deger]) => deger !== ilk[ad as keyof F])
  return { ...simdi, ...Object.fromEntries(degisen) }
}
