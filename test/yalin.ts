import liste from './yanitlar.txt?raw'

/** The fields of a record that stay: whole (1), or with these of their own. Those with a `?` go when they are empty. */
interface Kalan {
  [alan: string]: Kalan | 1
}
/** `a{b c} d` */
const alanlariOku = (metin: string): Kalan =>
  JSON.parse(
    `{${metin.replace(/([^\s{}]+)(\{?)/g, (_, ad, ac) => `"${ad}":${ac || '1,'}`).replaceAll('}', '},')}}`.replace(
      /,\s*(?=\})/g,
      '',
    ),
  )

const yanitlar = liste
  .split('\n')
  .filter((satir) => satir && !satir.startsWith('#'))
  .map((satir) => {
    const [istek, alanlar] = satir.split(/ {2,}/)
    return { istek, desen: new RegExp(`^${istek.replace(/:\w+/g, '[^/]+')}$`), alanlar }
  })
  // An address of its own goes before one that an id stands in.
  .sort((a, b) => a.istek.split(':').length - b.istek.split(':').length)

const bos = (deger: unknown) => !deger || (Array.isArray(deger) && !deger.length)

function kes(deger: unknown, kalan: Kalan | 1): unknown {
  if (kalan === 1 || typeof deger !== 'object' || deger === null) return deger
  if (Array.isArray(deger)) return deger.map((kayit) => kes(kayit, kalan))
  const alanlar = Object.entries(deger).map(
    ([ad, d]) => [ad, d, kalan['#'] ?? kalan[ad] ?? (bos(d) ? undefined : kalan[`${ad}?`])] as const,
  )
  return Object.fromEntries(alanlar.flatMap(([ad, d, icindeki]) => (icindeki ? [[ad, kes(d, icindeki)]] : [])))
}

/** The reply as a back end gives it that sends no more than it has to (`yanitlar.txt`). */
export async function yalinYanit({ method, url }: Request, yanit: Response): Promise<Response> {
  const istek = `${method} ${new URL(url).pathname}`
  const satir = yanitlar.find(({ desen }) => desen.test(istek))
  if (!satir || satir.alanlar === '*' || !yanit.ok) return yanit
  const { status, headers } = yanit
  headers.delete('content-length')
  if (satir.alanlar === '-') return new Response('', { status, headers })
  return new Response(JSON.stringify(kes(await yanit.json(), alanlariOku(satir.alanlar))), { status, headers })
}
