/** The start of a visit. */
export interface LandingInit {
  /** Every event of the visit carries it. */
  sessionId?: string
  /** Chat links by what the visitor wants to know. */
  waUrls?: Record<string, string | undefined>
}
export const sohbetAnahtari = (bolge: string, niyet: string) => `${bolge}_IMPLANT_${niyet}`
