import { Hono } from 'hono'
import type { Kimlik, Ortam } from '../kimlik'
import type { Depo } from '../store'

export function mobileRoutes(_depo: Depo, _kimlik: Kimlik) {
  const app = new Hono<Ortam>()
  return app
}
