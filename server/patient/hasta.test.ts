/*
 * Tests the patient routes through the same `api` calls that the screens use. Each test sets up
 * its own server with `sunucuKur` and logs in with `girisYap`; it then works on `depo` directly,
 * to prepare records or to see what was really stored. In the demo data the thousands of a
 * patient's id give the branch, so 1003 belongs to branch 1.
 */
import { expect, it } from 'vitest'
import { girisYap, sunucuKur } from '../../test/ekran'
import { api, hataDurumu } from '../../src/shared/api'
import type { Bildirim } from '../../src/mobile/types'
import type { HastaAramaSonucu, KlinikHasta } from '../../src/patient/types'

/** The status of a refusal; 200 when there was none. */
const durum = (istek: Promise<unknown>) => istek.then(() => 200, hataDurumu)

it('finds a patient by names in either order and by numbers as people write them', async () => {
  const { depo } = sunucuKur()
  await girisYap('sekreter', 1)
  const hasta = depo.hastalar.find((h) => h.id === 1003)!
  Object.assign(hasta, { ad: 'AYŞE NUR', soyad: 'IŞIKLI', telefon: '05311114272', protokolNo: 777 })
  const bulunur = async (term: string) =>
    (await api.get<HastaAramaSonucu[]>('/api/v2/klinik/hasta/ara', { params: { term, subeId: 1 } })).data.some(
      (h) => h.id === hasta.id,
    )
  // The term stands on both sides of the comparison so that a failure shows which one it was.
  for (const term of ['ayşe nur', 'işikli  Ayşe', '0531-111-42-72', '(0531) 111 42', '+90 531 111 42 72', '#777'])
    expect([term, await bulunur(term)]).toEqual([term, true])
  // Each term misses narrowly: one wrong first name, one wrong last digit, only a part of the
  // number 777, and a letter before it.
  for (const term of ['işikli fatma', '0531-111-42-73', '77', 'x-777'])
    expect([term, await bulunur(term)]).toEqual([term, false])
})

it('tells a registration and an approval to the colleagues at the branch, not to the one who did it', async () => {
  const { depo } = sunucuKur()
  // Without the demo's notifications, the lists below hold just what this test causes.
  depo.bildirimler = []
  await girisYap('sekreter', 1)
  const { data: hasta } = await api.post<KlinikHasta>('/api/v2/klinik/hasta/ekle', {
    subeId: 1,
    ad: 'Işık',
    soyad: 'Deniz',
    tckimlik: '12345678901',
    telefon: '05321234567',
    gelisTipi: '4',
    muayeneDoktorId: 11,
  })
  // The second event, by the same secretary, so one person has done both.
  const plan = depo.planlar.find((p) => p.hastaId === 1002)!
  await api.post(`/api/v2/klinik/plan/${plan.id}/onayla`, { gorusmeNot: 'Anlaştık, başlıyoruz.' })

  // Logs in as the reader, which ends the secretary's session; call it only after the requests
  // above.
  const gelenler = async (kullanici: string) => {
    await girisYap(kullanici)
    const { data } = await api.post<Bildirim[]>('/api/v2/mobil/bildirim/list', {})
    return data.map((b) => [b.tipAd, b.baslik, b.hastaId])
  }
  const onaylanan = depo.hastalar.find((h) => h.id === 1002)!
  // The approval came later and is listed first. The name typed as 'Işık Deniz' is stored in
  // capitals.
  expect(await gelenler('doktor')).toEqual([
    ['Hasta Süreci', `✅ Plan onaylandı — ${onaylanan.ad} ${onaylanan.soyad} #2`, 1002],
    ['Hasta Süreci', `🆕 Yeni hasta kaydı — IŞIK DENİZ #${hasta.protokolNo}`, hasta.id],
  ])
  expect(await gelenler('sekreter')).toEqual([])
})

it('refuses the manager’s fields of a form whose user lost the role meanwhile, and stores nothing of it', async () => {
  const { depo } = sunucuKur()
  await girisYap('cok_rol', 1)
  const { data: hasta } = await api.get<KlinikHasta>('/api/v2/klinik/hasta/1003')
  // Sends the whole card as it was loaded, as an open form would, with the changes on top.
  const kaydet = (ek: object) => durum(api.post('/api/v2/klinik/hasta/1003/guncelle', { ...hasta, ...ek }))
  const sorumluId = depo.kullanicilar.find((k) => k.kullaniciAdi === 'dijital_user')!.id
  // The role changes in the store without a new login, so the refusal shows that the server goes
  // by the present role and not by the one at login.
  depo.kullanicilar.find((k) => k.kullaniciAdi === 'cok_rol')!.aktifRolId = depo.roller.find(
    (r) => r.ad === 'ROLE_SEKRETER',
  )!.id

  expect(await kaydet({ sorumluId, adres: 'Yeni Sok. 1' })).toBe(403)
  // The address was a field this role may write, yet it isn't stored either: a form is refused as
  // a whole.
  expect(depo.hastalar.find((h) => h.id === 1003)).toMatchObject({ sorumluId: null, adres: hasta.adres })
  // -1 means no owner, which is what the record already has. Nothing of the manager's is changed,
  // so the rest is saved.
  expect(await kaydet({ sorumluId: -1, adres: 'Yeni Sok. 1' })).toBe(200)
})

it('takes lists of ids and branches whole or not at all', async () => {
  sunucuKur()
  await girisYap('htb_user')
  // One bad id refuses the list; leaving it out silently would give an answer that looks complete.
  for (const hastaIds of [[1003, 'x'], [1003, null], [1.5], '1003', undefined])
    expect([hastaIds, await durum(api.post('/api/v2/htb/etiket/hasta-map', { hastaIds }))]).toEqual([hastaIds, 400])
  // Digits in a string count as a number.
  expect(await durum(api.post('/api/v2/htb/etiket/hasta-map', { hastaIds: ['1003', 1004] }))).toBe(200)

  const rapor = { basTar: '2026-01-01', bitTar: '2026-06-15', chip: 'ONAYLI' }
  const subeleri = async (subeIds: unknown) => {
    const { data } = await api.post<{ id: number }[]>('/api/v2/klinik/rapor/hasta-listesi', { ...rapor, subeIds })
    // Gets the branch back from the id: 1003 gives 1 and 2003 gives 2.
    return [...new Set(data.map((h) => Math.floor(h.id / 1000)))].sort()
  }
  await girisYap('yonetim_sube')
  expect(await subeleri([1, 2])).toEqual([1, 2])
  // Branch 3 isn't one of this user's, and the permitted branch 1 doesn't save the request. An
  // empty list is refused rather than read as all branches.
  expect(await durum(subeleri([1, 3]))).toBe(403)
  expect(await durum(subeleri([]))).toBe(400)
})

it('stores no field that it can read only in part', async () => {
  const { depo } = sunucuKur()
  await girisYap('mudur', 1)
  const { data: hasta } = await api.get<KlinikHasta>('/api/v2/klinik/hasta/1003')
  // The whole table as text, so that a change to any patient would show at the end.
  const once = JSON.stringify(depo.hastalar)
  // Wrong types, a text one letter too long, and a number that can't be an id.
  const bozuklar = [{ adres: ['x'] }, { adres: 'x'.repeat(4001) }, { sorumluId: 'x' }, { sorumluId: 1e300 }]
  for (const ek of [...bozuklar, { tarih: '0026-06-05' }, { dogumTarihi: true }])
    expect([ek, await durum(api.post('/api/v2/klinik/hasta/1003/guncelle', { ...hasta, ...ek }))]).toEqual([ek, 400])
  expect(JSON.stringify(depo.hastalar)).toBe(once)
})
