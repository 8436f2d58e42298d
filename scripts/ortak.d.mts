/**
 * Gives TypeScript callers the types of the helpers in ortak.mjs; a signature changed there has to
 * be changed here too.
 */
export const kok: string
export function calistir(komut: string, args: string[], ek?: object): void
export function arac(ad: string): string
export function paketleriKur(): void
export function chromiumBul(): string | null
export function chromiumKur(): string
export function kapiBosOlmali(port: number): Promise<void>
export function sunucuBaslat(port: number, ek?: Record<string, string>): Promise<{ adres: string; durdur: () => void }>
