import { crc32, deflateSync } from 'node:zlib'

const EN = 480
const BOY = 220

function parca(tur: string, veri: Buffer) {
  const govde = Buffer.concat([Buffer.from(tur, 'latin1'), veri])
  const sonuc = Buffer.alloc(govde.length + 8)
  sonuc.writeUInt32BE(veri.length, 0)
  govde.copy(sonuc, 4)
  sonuc.writeUInt32BE(crc32(govde), govde.length + 4)
  return sonuc
}

/** Brightness of a made-up panoramic film at one point: two rows of teeth along a bent jaw. */
function parlaklik(x: number, y: number, eksik: number) {
  const yan = (x - EN / 2) / (EN / 2)
  const cizgi = BOY * 0.44 + 34 * (1 - yan * yan)
  const uzaklik = y - cizgi
  const zemin = 34 + 46 * Math.exp(-((uzaklik / 62) ** 2)) * (1 - 0.5 * yan * yan)
  if (Math.abs(yan) > 0.78) return zemin
  const sira = Math.floor((yan + 0.78) / 0.0975)
  const yer = ((yan + 0.78) / 0.0975 - sira) * 2 - 1
  const derinlik = (Math.abs(uzaklik) - 4) / 46
  if (derinlik < 0 || derinlik > 1 || (uzaklik > 0 && sira === eksik)) return zemin
  // The crown is wide and bright, the root narrow and darker with its canal in the middle.
  const genislik = derinlik < 0.4 ? 0.86 : 0.86 - (derinlik - 0.4) * 1.05
  if (Math.abs(yer) > genislik) return zemin
  const kanal = derinlik > 0.25 && Math.abs(yer) < 0.12 ? 45 : 0
  return (derinlik < 0.4 ? 205 : 165) - 25 * Math.abs(yer) - kanal
}

/** A PNG that looks like a panoramic film, so that the demo needs no picture of a real person. */
export function demoFilm(eksikDis: number): Uint8Array<ArrayBuffer> {
  const satirlar = Buffer.alloc((EN + 1) * BOY)
  for (let y = 0; y < BOY; y++) for (let x = 0; x < EN; x++) satirlar[y * (EN + 1) + 1 + x] = parlaklik(x, y, eksikDis)
  const baslik = Buffer.alloc(13)
  baslik.writeUInt32BE(EN, 0)
  baslik.writeUInt32BE(BOY, 4)
  // 8 bits of grey for each point.
  baslik[8] = 8
  return new Uint8Array(
    Buffer.concat([
      Buffer.from('\x89PNG\r\n\x1a\n', 'latin1'),
      parca('IHDR', baslik),
      parca('IDAT', deflateSync(satirlar)),
      parca('IEND', Buffer.alloc(0)),
    ]),
  )
}
