/** What a sign-in token tells of itself: whose it is, and when it was given. Nothing when it can't be read. */
export function belirtecOku(token: string | null): { sub?: unknown; iat?: number; exp?: number } {
  try {
    const govde = token!.split('.')[1].replaceAll('-', '+').replaceAll('_', '/')
    const veri: unknown = JSON.parse(atob(govde))
    return veri && typeof veri === 'object' ? veri : {}
  } catch {
    return {}
  }
}
/** Whether both tokens are of one person, as far as they tell it. */
export function ayniKisininMi(a: string | null, b: string | null): boolean {
  const { sub } = belirtecOku(a)
  return a === b || (sub !== undefined && sub === belirtecOku(b).sub)
}
