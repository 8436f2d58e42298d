/*
 * Sends odd values to every address of the laboratory's routes and checks that each refusal is a
 * proper one. The addresses are read from the router itself, so a new route is tested without
 * being listed here. Each is called once without a sign-in and then, by a user of its area, with
 * each odd value in all known fields at once. The tables are compared as text before and after
 * every request.
 */
import { expect, it } from 'vitest'
import { girisYap, istemci, sunucuKur } from '../../test/ekran'
import { labRoutes } from './routes'
import { labTablolari } from './tablolar'

// prettier-ignore
const ALANLAR = [
  'id', 'olcuIds', 'hastaIds', 'uyeIds', 'rptTipIds', 'labSubeId', 'subeId', 'doktorId', 'durum', 'nextDurum', 'hedefDurum',
  'silinecekAsama', 'karar', 'takildi', 'tip', 'tarih', 'basTarih', 'bitTarih', 'basTar', 'bitTar', 'filtre', 'provaKota',
  'uyeDurum', 'uyeList', 'uyeNoList', 'disNo', 'ucret', 'ad', 'lotNo', 'marka', 'icerik', 'aciklama', 'talepler', 'miktar',
  'isGelir', 'turId', 'modelExist', 'multiUnitVidaAdet', 'takipTipi', 'onayTarihi', 'limit',
]
const DEGERLER = [null, 'x', -1, 1.5, {}, [{}]]

it('every address answers odd requests with a text, and stores nothing of them', async () => {
  const { depo } = sunucuKur()
  const olcu = depo.olculer.find((o) => o.durum === 'G' && o.subeId === 1)!
  depo.olculer = [olcu]
  const tablolar = Object.keys(labTablolari()) as (keyof ReturnType<typeof labTablolari>)[]
  const kayitlar = () => JSON.stringify([...tablolar.map((ad) => depo[ad]), depo.bitimler])
  const adresler = [...new Set(labRoutes(depo).routes.map((r) => `${r.method} ${r.path}`))]
  expect(adresler.length).toBeGreaterThan(100)

  let once = kayitlar()
  /** How the address answers, and whether that is an answer as it should be. */
  async function dene(adres: string, deger: unknown) {
    const [method, yol] = adres.split(' ')
    // Puts the order's id in place of the parameter along with any pattern behind it, so both :id
    // and :id{[0-9]+} are filled.
    const { status, data } = await istemci.request({
      method,
      url: yol.replace(/:id(\{.*?\})?/, String(olcu.id)),
      data: method === 'GET' ? undefined : Object.fromEntries(ALANLAR.map((alan) => [alan, deger])),
      validateStatus: () => true,
    })
    const sonra = kayitlar()
    // A refusal must be below 500, carry a text and leave the tables as they were. An answer below
    // 400 passes as it is.
    const reddedildi = status < 500 && typeof data === 'string' && data !== '' && sonra === once
    // Moved on after each request, so that a change is charged to the address that made it and not
    // to those after it.
    once = sonra
    return { status, dogru: status < 400 || reddedildi }
  }

  const hatali: string[] = []
  for (const adres of adresler) {
    const { status, dogru } = await dene(adres, null)
    if (status !== 401 || !dogru) hatali.push(`${adres}: ${status}`)
  }
  for (const [kim, onun] of [
    ['mudur', /klinik/],
    ['htb_manager', /htb/],
    ['labmanager', /v2\/lab/],
  ] as const) {
    await girisYap(kim)
    for (const adres of adresler.filter((a) => onun.test(a)))
      for (const deger of DEGERLER) {
        const { status, dogru } = await dene(adres, deger)
        if (!dogru) hatali.push(`${adres} ${JSON.stringify(deger)}: ${status}`)
      }
  }
  // Failures are gathered first, so one run shows all the faulty addresses.
  expect(hatali).toEqual([])
}, 60_000)
