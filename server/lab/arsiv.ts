import { promisify } from 'node:util'
import { gzip } from 'node:zlib'
import { Zip, type ZipInputFile } from 'fflate'
import { ayriAdlar } from '../../src/shared/cikti/zip'

const sikistir = promisify(gzip)

/**
 * Files as one ZIP, made while it is fetched. Compressing and checksums are left to the thread pool, so that the server
 * goes on answering: a gzip file holds both, between its head of 10 bytes and its tail of 8.
 */
export function arsivAkisi(
  dosyalar: readonly (readonly [ad: string, icerik: () => Uint8Array])[],
): ReadableStream<Uint8Array> {
  const adlar = ayriAdlar(dosyalar.map(([ad]) => ad))
  let sira = 0
  let zip: Zip
  return new ReadableStream({
    start(akis) {
      zip = new Zip((hata, parca, son) => {
        if (hata) return akis.error(hata)
        akis.enqueue(parca)
        if (son) akis.close()
      })
    },
    async pull() {
      if (sira === dosyalar.length) return zip.end()
      const icerik = dosyalar[sira][1]()
      const gz = await sikistir(icerik, { level: 1 })
      const giris: ZipInputFile = {
        filename: adlar[sira++],
        size: icerik.length,
        crc: gz.readUInt32LE(gz.length - 8),
        compression: 8,
      }
      zip.add(giris)
      giris.ondata!(null, gz.subarray(10, -8), true)
    },
  })
}
