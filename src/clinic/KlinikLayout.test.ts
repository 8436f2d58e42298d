/*
 * Checks the frame around the clinic's screens: which menu rows a role and branch get, how a
 * missing branch or doctor is settled on entry, and how the patient search behaves. The menu is
 * tested as a plain function through `gorunenMenu`; the rest runs through the rendered page
 * against the test server.
 */
import { describe, expect, it } from 'vitest'
import { ara, bul, dinlen, girisYap, sayfaAc, sayfaMetni, sunucuKur, tikla, yaz } from '../../test/ekran'
import { useUser } from '../shared/oturum/user'
import { gorunenMenu, type MenuOlcutu } from './menu'

describe('menu', () => {
  // The most permissive branch: not external, with a target and every setting on. Each case
  // overrides only what it is about, so a row that goes missing can be put down to that one
  // change.
  const olcut: MenuOlcutu = { rol: '', subeId: 1, dis: false, hedefVar: true, ayarAktif: () => true }
  const satirlar = (ek: Partial<MenuOlcutu>) => gorunenMenu({ ...olcut, ...ek }).map((s) => s.key)

  it.each([
    ['ROLE_MUDUR', 16],
    ['ROLE_SEKRETER', 15],
    ['ROLE_BASIC', 8],
    ['ROLE_DENETIM', 1],
    ['ROLE_CEO', 0],
  ])('%s sees %i rows', (rol, adet) => expect(satirlar({ rol })).toHaveLength(adet))

  // The last two cases share a branch and differ in the role: there the secretary loses `finans`
  // while the manager keeps it.
  it('follows the branch: its type, target, settings and closed money screens', () => {
    expect(satirlar({ rol: 'ROLE_MUDUR', dis: true })).not.toContain('sikayet')
    expect(satirlar({ rol: 'ROLE_MUDUR', hedefVar: false })).not.toContain('hedef')
    expect(satirlar({ rol: 'ROLE_DOKTOR', ayarAktif: () => false })).not.toContain('bitim-plani')
    expect(satirlar({ rol: 'ROLE_SEKRETER', subeId: 380185 })).not.toContain('finans')
    expect(satirlar({ rol: 'ROLE_MUDUR', subeId: 380185 })).toContain('finans')
  })
})

it('asks for the branch once, then loads its doctors and keeps the choice', async () => {
  const s = sunucuKur()
  const user = await girisYap('mudur')
  // Both storages and `aktifSube` have to be emptied, or a branch remembered from the login could
  // be taken up and the question would not appear.
  localStorage.clear()
  sessionStorage.clear()
  user.setUser({ ...user.user!, aktifSube: null })
  await sayfaAc('/klinik/implant')
  expect(sayfaMetni()).toContain('Şube Seçin')
  // The screen waits, and doesn't complain of the missing branch.
  expect(sayfaMetni()).not.toContain('Aktif şube bulunamadı')
  await tikla('Velmer Şişli')
  expect(sayfaMetni()).toContain('Takılan İmplantlar')
  expect(sayfaMetni()).not.toContain('Şube Seçin')
  expect(user.subeDoktorList.map((d) => d.adSoyad)).toContain('Ilgın Güneş')
  // The choice must outlast the page, so it is looked for in the storage and not just in the
  // user's state.
  expect(localStorage.getItem('velmer_klinik_sube_id')).toBe('2')
  expect(s.istekler).toContain('GET /api/v2/klinik/hedef/var-mi')
})

// The doctor is compared in two places, the page's own state and the user's record on the server,
// as one could change without the other.
it('makes the only doctor of an assistant active on the server', async () => {
  const { depo } = sunucuKur()
  await girisYap('yardimci')
  await sayfaAc('/klinik/sms')
  expect(useUser().aktifDoktor?.id).toBe(13)
  expect(depo.kullanicilar.find((k) => k.kullaniciAdi === 'yardimci')?.aktifHekimId).toBe(13)
})

describe('patient search', () => {
  it('finds a name whatever its i, once per pause, and opens the card', async () => {
    const s = sunucuKur()
    // Copying an existing patient fills the remaining fields; the new id and number make the
    // option and the card's address unmistakable.
    s.depo.hastalar.push({ ...s.depo.hastalar[0], id: 1999, protokolNo: 9001, ad: 'IŞIL', soyad: 'İNCİ' })
    await girisYap('sekreter')
    const { router } = await sayfaAc('/klinik/sms')
    // Three entries follow each other, and the first two are overtaken before they are sent. Just
    // one request may reach the server, the one for the full name.
    await yaz('Hasta ara', ' i ')
    await yaz('Hasta ara', 'isil')
    await ara('Hasta ara', 'ışıl inci')
    expect(s.istekler.filter((i) => i.endsWith('/ara'))).toHaveLength(1)
    bul('IŞIL İNCİ#9001', '[role=option]').click()
    await dinlen()
    expect(router.currentRoute.value.path).toBe('/klinik/hasta/1999')
    expect(sayfaMetni()).toContain('IŞIL İNCİ')
  })
  it('tells when there is nobody, and when the last patient is unknown', async () => {
    const s = sunucuKur()
    await girisYap('sekreter')
    await sayfaAc('/klinik/sms')
    await ara('Hasta ara', 'zzzz')
    expect(sayfaMetni()).toContain('Sonuç bulunamadı')
    // A broken connection must not read as "nobody found", which could lead to a patient being
    // entered twice.
    s.araya('hasta/ara', { kopuk: true })
    await ara('Hasta ara', 'zzz')
    expect(sayfaMetni()).toContain('Arama yapılamadı')
    expect(sayfaMetni()).not.toContain('Sonuç bulunamadı')
    // With no patients left in the store the button has nobody to open and has to say so.
    s.depo.hastalar = []
    await tikla('Son Hasta')
    expect(sayfaMetni()).toContain('Bu şubede henüz kayıtlı hasta yok.')
  })
})
