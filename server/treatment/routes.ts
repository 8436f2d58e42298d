import { Hono } from 'hono'
import type { Ortam } from '../kimlik'
import type { Depo } from '../store'

export function treatmentRoutes(_depo: Depo) {
  const app = new Hono<Ortam>()
  return app
}
