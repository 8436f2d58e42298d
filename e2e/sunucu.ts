import type { TestProject } from 'vitest/node'
import { sunucuBaslat } from '../scripts/ortak.mjs'

declare module 'vitest' {
  export interface ProvidedContext {
    adres: string
  }
}

export default async function kur(project: TestProject) {
  const { adres, durdur } = await sunucuBaslat(8097)
  project.provide('adres', adres)
  return durdur
}
