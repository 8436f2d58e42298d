import type { AxiosError } from 'axios'
import { expect, it } from 'vitest'
import { girisYap, istemci, sunucuKur } from '../../test/ekran'

it.each<[neden: string, kim: string, doktorId: number, fark: object, durum: number]>([
  ['another doctor', 'doktor', 12, {}, 403],
  ['a doctor whom the assistant does not work with', 'asistan', 13, {}, 403],
  ['a doctor of another branch', 'sekreter', 21, {}, 409],
  ['the follow-up unit', 'htb_manager', 11, {}, 403],
  ['another branch', 'sekreter_ortak', 41, {}, 403],
  ['no member', 'doktor', 11, { uyeList: [] }, 400],
  ['a try-in and final work together', 'doktor', 11, { isler: [801, 804] }, 400],
  ['the same work twice on one tooth', 'doktor', 11, { isler: [804, 804] }, 400],
  ['another patient’s treatment', 'doktor', 11, { yabanci: true }, 400],
  ['an unknown shade', 'doktor', 11, { renk: '<b>' }, 400],
  ['an analog impression without its material', 'doktor', 11, { alinmaTipi: 'A' }, 400],
])('takes no order for %s', async (_, kim, doktorId, fark, durum) => {
  const { depo } = sunucuKur()
  await girisYap(kim)
  const { isler, yabanci, ...alanlar } = { isler: [804], yabanci: false, ...fark }
  const kron = depo.tedaviler.find((t) => (t.hastaId === 1005) !== yabanci && t.tedaviTurId === 510)!
  const govde = {
    renk: '2M2',
    alinmaTipi: 'D',
    abutmentTip: 'NO',
    videoVar: 0,
    aciklama: 'Acele',
    uyeList: isler.map((labIslemTipId) => ({ disNo: kron.disNo, tedaviId: kron.id, labIslemTipId })),
    ...alanlar,
  }
  const once = depo.olculer.length
  const hata = (await istemci
    .post('/api/v2/klinik/lab-olcu/hasta/1005/gonder', govde, { params: { doktorId } })
    .catch((e) => e)) as AxiosError
  expect([hata.response?.status, typeof hata.response?.data]).toEqual([durum, 'string'])
  expect(depo.olculer).toHaveLength(once)
})

it('shows a patient who has moved with the orders of the old branch, which still ships them', async () => {
  const { depo } = sunucuKur()
  const olcu = depo.olculer.find((o) => o.subeId === 1 && o.durum === 'A')!
  const durumu = async (istek: Promise<{ status: number }>) =>
    (await istek.catch((e: AxiosError) => e.response!)).status
  const okunur = async (kim: string) => {
    await girisYap(kim)
    const yollar = ['detay', 'notlar', 'fotolar', 'hasta-gecmis'].map((yol) => `/api/v2/lab/olcu/${olcu.id}/${yol}`)
    return [...new Set(await Promise.all(yollar.map((yol) => durumu(istemci.get(yol)))))]
  }
  expect(await okunur('sekreter_ortak')).toEqual([403])
  await girisYap('mudur')
  await istemci.post(`/api/v2/klinik/hasta/${olcu.hastaId}/sube-guncelle`, { subeId: 4 })

  expect(await okunur('sekreter_ortak')).toEqual([200])
  const kargola = () =>
    durumu(istemci.post('/api/v2/klinik/laboratuvar/durum-degistir', { id: olcu.id, durum: 'B', aciklama: 'Kargo' }))
  expect(await kargola()).toBe(403)
  expect(await okunur('sekreter')).toEqual([200])
  expect(await kargola()).toBe(200)
})
