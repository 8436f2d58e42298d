import type { ContentfulStatusCode } from 'hono/utils/http-status'

/** A refusal that the screens show as it stands. */
export class Red extends Error {
  constructor(
    readonly durum: ContentfulStatusCode,
    metin: string,
  ) {
    super(metin)
  }
}
export const reddet = (durum: ContentfulStatusCode, metin: string): never => {
  throw new Red(durum, metin)
}
