/*
 * Runs the real routes under several logins and checks that the same figure reads the same
 * wherever it is shown, and that branch rights and approvals hold. Each test sets up its own
 * server with sunucuKur before anything else and may then change its store directly. A login holds
 * until the next girisYap, so every request depends on the login before it. The helpers inside the
 * tests read a whole set of figures at once, so that the state before and after a change can be
 * compared.
 */
import { expect, it } from 'vitest'
import type { AylikSnapshot } from '../../src/admin/snapshot/types'
import type { Hakedis } from '../../src/clinic/finans/types'
import type { SubeGunSonu } from '../../src/clinic/gunSonu/types'
import type { HedefAnlik } from '../../src/clinic/hedef/hedef'
import type { KesinlesmemisOzet } from '../../src/followup/kesin/types'
import type { HekimAnalizi } from '../../src/management/analiz/hekim/types'
import type { GorusYaniti } from '../../src/management/gorus/types'
import type { GiderKalemi, GunSonuListesi } from '../../src/management/gunSonu/types'
import type { MutabakatListesi } from '../../src/management/mutabakat/types'
import type { SubeOzet, SubeOzetSatir, YonetimSubeleri } from '../../src/management/types'
import type { TahsilatOzet } from '../../src/payments/tahsilat/types'
import { paraTopla } from '../../src/shared/liste/liste'
import { api } from '../../src/shared/api'
import { kurusa } from '../../src/shared/bicim'
import { girisYap, sunucuKur } from '../../test/ekran'

/**
 * Hands back the body alone; the tests that look at a status call api.post themselves.
 */
const post = async <T>(yol: string, govde: object) => (await api.post<T>(`/api/v2/${yol}`, govde)).data
const DUN = '2026-06-14'

/** Branch 1's figures of a closed day, each read from every screen that shows it. */
async function kapaliGun() {
  // Equal ends make a range of one day, which lets the screens that take a range be compared with
  // those that take a single day.
  const gun = { basTar: DUN, bitTar: DUN }
  await girisYap('ceo')
  const liste = await post<GunSonuListesi>('ceo/gunsonu/list', { tarih: DUN })
  const satir = liste.gonderilen.find((s) => s.subeAd === 'Velmer Kadıköy')!
  const giderler = await post<GiderKalemi[]>('ceo/gunsonu/gider', { gunSonuId: satir.id })
  const [ozet] = (await post<SubeOzet>('ceo/sube-ozet/list', { subeIds: [1], ...gun })).satirlar
  const bekleyen = await post<MutabakatListesi>('admin/odeme-mutabakat/list', { durum: 'BEKLEYEN' })
  await girisYap('klinik_sorumlu')
  const nabiz = await post<SubeGunSonu>('klinik/gunsonu/ozet', { subeId: 1, tarih: DUN })
  // A supervisor gets a row for each of their branches, so branch 1 has to be looked up; the
  // request above names its branch and can take the first row.
  const aylik = (await post<SubeOzet>('klinikSorumlu/nabiz/aylik', gun)).satirlar.find((s) => s.subeId === 1)!
  await girisYap('mudur', 1)
  const kapanis = await post<SubeGunSonu>('klinik/gunsonu/ozet', { subeId: 1, tarih: DUN })

  // The closing keeps external payments apart from ciroToplam, while the management's total
  // includes them, so both parts are added before comparing.
  const gelir = (g: SubeGunSonu) => kurusa(g.ciroToplam + g.hariciOdemeToplam)
  const kirilim =
    satir.krediKartiNet +
    satir.sanalNet +
    satir.onlineNet +
    satir.ciroEft +
    satir.ciroNakit +
    satir.ciroHariciOdemeMiktar
  // Each key holds one figure as the different screens give it. Sums go through kurusa or
  // paraTopla because the comparison below is exact, and a floating-point remainder such as that
  // of 0.1 + 0.2 would count as a difference.
  const oku = {
    ciro: [satir.toplamCiro, kurusa(kirilim), gelir(nabiz), gelir(kapanis), ozet.ciroMiktar, aylik.ciroMiktar],
    gider: [satir.toplamGider, paraTopla(giderler, (g) => g.miktar), nabiz.giderToplam, ozet.giderMiktar],
    kar: [kurusa(satir.toplamCiro - satir.toplamGider), nabiz.net, kapanis.net, ozet.kar],
    blokede: [
      satir.onlineBlokajBekleyen,
      nabiz.onlineBlokajBekleyen,
      ozet.blokedeMiktar,
      paraTopla(
        bekleyen.liste.filter((o) => o.subeId === 1),
        (o) => o.borctanDusen,
      ),
    ],
  }
  // A set of equal numbers has size 1: 500, 500, 500 passes, while 500, 500, 499 gives 2. The name
  // and the values stand on both sides only so that a failure prints them.
  for (const [ad, degerler] of Object.entries(oku))
    expect([ad, new Set(degerler).size, degerler]).toEqual([ad, 1, degerler])
  // After the check any entry of a list would do, so the first stands for all. The pending payment
  // is handed on because the test needs its id and amounts.
  return { ciro: oku.ciro[0], blokede: oku.blokede[0], bekleyen: bekleyen.liste.find((o) => o.subeId === 1)! }
}

it('all screens agree on a closed day, also when the provider pays out for it afterwards', async () => {
  const s = sunucuKur()
  const once = await kapaliGun()
  expect(once.ciro).toBeGreaterThan(0)
  // Taken from the first reading, while the payment is still on the pending list.
  const { islemId, borctanDusen, bankayaGececek } = once.bekleyen
  await girisYap('ceo')
  // Dates the payment itself to the closed day, directly in the store; the payout below gets the
  // same date.
  s.depo.odemeler.find((o) => o.id === islemId)!.odemeTarihi = DUN
  await post('admin/odeme-mutabakat/hesaba-gecti', { islemIds: [islemId], tarih: DUN })
  // Repeats all the comparisons of the first reading, so the screens must also agree after the
  // payout.
  const sonra = await kapaliGun()
  // What leaves the blocked sum is the amount taken off the debt, and what joins the revenue is
  // the amount that reaches the bank. With 1000 off the debt and 970 to the bank, blokede falls by
  // 1000 and ciro rises by 970; the 30 between them shows up in neither.
  expect([kurusa(sonra.ciro - once.ciro), kurusa(once.blokede - sonra.blokede)]).toEqual([bankayaGececek, borctanDusen])
})

it('an older plan’s approval reads the same at the clinic, the follow-up unit and the management', async () => {
  const { depo } = sunucuKur()
  const [bas, bit] = ['2026-06-01', '2026-06-15']
  // Reads the period as four users see it and ends logged in as ceo, so whoever acts next has to
  // log in again.
  async function oku() {
    await girisYap('mudur', 1)
    const h = await post<Required<HedefAnlik>>('klinik/hedef/anlik', { subeId: 1, bas, bit })
    await girisYap('htb_kesin', 1)
    const k = await post<KesinlesmemisOzet>('htb/kesinlesmemis/ozet', { subeId: 1, basTar: bas, bitTar: bit })
    await girisYap('klinik_sorumlu')
    // Takes the first row without looking at its branch. That is branch 1 only as long as it
    // precedes the supervisor's other branches in depo.subeler, whose order subeOzeti keeps.
    const n = (await post<SubeOzet>('klinikSorumlu/nabiz/aylik', { basTar: bas, bitTar: bit })).satirlar[0]
    await girisYap('ceo')
    const s = (await post<SubeOzet>('ceo/sube-ozet/list', { subeIds: [1], basTar: bas, bitTar: bit })).satirlar[0]
    // The lists differ in length because not every screen shows every figure. The last ciro value
    // is a sum: revenue from new and from older agreements must add up to the whole.
    const okunan = {
      iceriGiren: [h.iceriGirenMiktar, k.iceriGirenTedavi, n.iceriGirenMiktar, s.iceriGirenMiktar],
      hedefeGore: [h.iceriGirenOran, n.iceriGirenOran, s.iceriGirenOran],
      anlasma: [h.anlasmaMiktar, k.anlasmaTedavi, n.anlasmaMiktar, s.anlasmaMiktar],
      bekleyen: [h.kesinlesmemisMiktar, k.kesinlesmemisTedavi, n.kesinlesmemisMiktar, s.kesinlesmemisMiktar],
      kabul: [h.kabulOran, k.anlasmaOrani, n.anlasmaOran, s.anlasmaOran],
      ciro: [h.ciroMiktar, n.ciroMiktar, s.ciroMiktar, kurusa(s.yeniAnlasilanCiroMiktar + s.eskiAnlasmaCiro)],
      eskiTahsilat: [h.eskiTahsilatOran, n.eskiTahsilatOran, s.eskiTahsilatOran],
      yeniTahsilat: [h.yeniTahsilatOran, n.yeniTahsilatOran, s.yeniTahsilatOran],
    }
    for (const [ad, degerler] of Object.entries(okunan)) {
      // Without this, screens that all show 0 would count as agreeing.
      expect(degerler[0], ad).toBeGreaterThan(0)
      expect([ad, new Set(degerler).size, degerler]).toEqual([ad, 1, degerler])
    }
    return { iceriGiren: s.iceriGirenMiktar, anlasma: s.anlasmaMiktar, bekleyen: s.kesinlesmemisMiktar }
  }
  const once = await oku()
  const implant = depo.tedaviTurler.find((t) => t.groupTip === 1)!.id
  // The plan must be undecided, belong to a patient of branch 1 and have had its first meeting
  // before the period. Its amount is then not yet among the period's figures, so the approval adds
  // it instead of moving it from pending to agreed. Dates are compared as text, which works
  // because they are written year first.
  const plan = depo.planlar.find(
    (p) =>
      p.durum === 'K' &&
      p.onGorusmeTarih! < bas &&
      p.detayList.some((k) => k.tedaviTurId === implant) &&
      depo.hastalar.some((h) => h.id === p.hastaId && h.subeId === 1),
  )!
  const tutar = paraTopla(plan.detayList, (k) => k.ucret)
  await girisYap('mudur', 1)
  await post(`klinik/plan/${plan.id}/onayla`, { gorusmeNot: 'Karar verdi' })
  const sonra = await oku()
  // Approving a plan of 5000 raises both iceriGiren and anlasma by 5000 and leaves bekleyen as it
  // was. The amount itself is on both sides so that a failure shows it.
  expect({ ...sonra, tutar }).toEqual({
    iceriGiren: kurusa(once.iceriGiren + tutar),
    anlasma: kurusa(once.anlasma + tutar),
    bekleyen: once.bekleyen,
    tutar,
  })
})

it('a month that is over stays with those who did its work, whoever has the patients and plans now', async () => {
  const { depo } = sunucuKur()
  const mayis = { basTar: '2026-05-01', bitTar: '2026-05-31' }
  // A full date is greater than its own month as text: '2026-05-03' passes and '2026-04-30' does
  // not. Later months pass too, which is why the next line moves the plan into May.
  const plan = depo.planlar.find((p) => p.onay?.subeId === 1 && p.onay.sorumluId && p.onaylamaTarih! > '2026-05')!
  Object.assign(plan, { tarih: '2026-05-11', onaylamaTarih: '2026-05-12' })
  const hasta = depo.hastalar.find((h) => h.id === plan.hastaId)!
  // The patient also has to be new in May and examined by the plan's doctor, so that the later
  // changes have figures of that month to disturb.
  Object.assign(hasta, { tarih: '2026-05-11', muayeneDoktorId: plan.doktorId })
  const eskiHekim = depo.doktorlar.find((d) => d.id === plan.doktorId)!
  const hesap = depo.kullanicilar.find((k) => k.doktorId === eskiHekim.id)!
  const atama = depo.giderTurSubeler.find((a) => a.doktorId === eskiHekim.id && a.subeId === 1)!
  atama.hakedisYontemi = 2
  // Gives May a review by this patient, so that the review summaries are put to the test as well.
  depo.hastaGorusleri.push({ ...depo.hastaGorusleri[0], id: depo.yeniId(), hastaId: plan.hastaId, tarih: '2026-05-20' })

  async function oku() {
    await girisYap('ceo')
    // Branch 2 is read along with branch 1 because the patient moves there later: a figure that
    // wandered would be missing in one and turn up in the other. The parallel requests share the
    // ceo's login, so no girisYap may run among them.
    const subeler = await Promise.all(
      [1, 2].map(async (id) => {
        const istek = { subeIds: [id], ...mayis }
        const [s] = (await post<SubeOzet>('ceo/sube-ozet/list', istek)).satirlar
        const hekim = await post<HekimAnalizi>('ceo/hekim/analiz', istek)
        return {
          hastalar: [s.iceriGirenHasta, s.muayeneEdilenHasta],
          tutarlar: [s.anlasmaMiktar, s.dijitalOnaylananPlanMiktar, s.ciroMiktar],
          // The screen sorts them; those who work there today are listed with or without figures.
          hekimler: hekim.satirlar
            .map((h) => [h.hekim, h.onay, h.crmOnay, h.ciro, h.donemBorc, h.takilanImplant])
            .filter((h) => h.slice(1).some(Boolean))
            .sort(),
        }
      }),
    )
    const { subeOzet, hekimOzet } = await post<GorusYaniti>('ceo/gorus/list', mayis)
    // The pay request names a branch and dates but no doctor, so the login decides whose pay is
    // read.
    await girisYap(hesap.kullaniciAdi)
    return {
      subeler,
      subeOzet,
      hekimOzet,
      hakedis: await post<Hakedis>('klinik/hekim-hakedis/hakedis', { subeId: 1, ...mayis }),
    }
  }
  /** What the month's snapshot says now, and how many patients the branch has. */
  async function snapshot() {
    await girisYap('admin')
    // The test takes this month's snapshot twice; overwrite asks for the second run to replace the
    // first.
    await post('admin/snapshot/calistir-sube', { subeId: 1, donem: '2026-05', overwrite: true })
    const { data } = await api.get<AylikSnapshot[]>('/api/v2/admin/snapshot/list', {
      params: { subeId: 1, donemBas: '2026-05', donemBit: '2026-05' },
    })
    const { yeniHastaSayisi, tahsilatToplam, tedaviYapilanHastaSayisi, toplamHastaSayisi } = data[0]
    // The patient count comes first so that the caller can split it off: it is the one value here
    // that is expected to change.
    return [toplamHastaSayisi!, yeniHastaSayisi, tahsilatToplam, tedaviYapilanHastaSayisi] as const
  }
  const [hastaSayisi, ...ay] = await snapshot()
  const once = await oku()
  // Makes sure that the pay is worked out by the method set above and rests on real amounts;
  // otherwise the comparisons below would prove little.
  expect(once.hakedis).toMatchObject({ yontem: 2 })
  expect(once.hakedis.gerceklesenAnlasma).toBeGreaterThan(0)

  const baskasi = depo.doktorlar.find((d) => d.aktif && d.subeIdler.includes(1) && d !== eskiHekim)!
  await girisYap('mudur', 1)
  await post(`klinik/plan/${plan.id}/hekim-guncelle/${baskasi.id}`, {})
  await post(`klinik/hasta/${plan.hastaId}/sube-guncelle`, { subeId: 2 })
  hasta.sorumluId = null
  // In June the patient agrees with somebody else.
  const onay = { subeId: 2, doktorId: baskasi.id, sorumluId: null }
  // The copy gets its own id and its own onay object, so the May approval on the first plan stays
  // untouched. The treatment list is shared between the two.
  depo.planlar.push({ ...plan, id: depo.yeniId(), tarih: '2026-06-10', onaylamaTarih: '2026-06-11', onay })
  await girisYap('admin')
  await post(`admin/gider/sube/atama/${atama.id}/sil`, {})
  // Leaves the doctor's account with branch 2 alone, yet oku goes on asking for its May pay at
  // branch 1.
  await post(`admin/user/${hesap.id}/subeler`, { subeIds: [2], aktifSubeId: 2 })
  // Shows that the requests did reach this plan; unchanged figures would mean nothing if they had
  // not.
  expect(plan.doktorId).toBe(baskasi.id)
  expect(await oku()).toEqual(once)
  // The patient has moved away, so a branch of 40 now counts 39, while what was done in May stays.
  expect(await snapshot()).toEqual([hastaSayisi - 1, ...ay])
  // Paid there again, the doctor is paid by what is agreed now; the months before keep theirs.
  await girisYap('admin')
  await post('admin/gider/sube/atama-ekle', { giderTurId: atama.giderTurId, subeId: 1, doktorHakedisYontemi: 1 })
  // The first reading holds method 2, so equality also shows that the new assignment's method 1
  // does not reach back into May.
  expect(await oku()).toEqual(once)
})

it('a branch’s figures follow from one another, and the sum from the branches', async () => {
  const { depo } = sunucuKur()
  // Leaves branch 3 without a target, which the check of the overall rate further down depends on.
  depo.subeHedefleri = depo.subeHedefleri.filter((h) => h.subeId !== 3)
  await girisYap('ceo')
  const ay = { basTar: '2026-06-01', bitTar: '2026-06-30' }
  const { satirlar, toplam, farkGun, pazarGun } = await post<SubeOzet>('ceo/sube-ozet/list', { kategori: 1, ...ay })
  // June 2026 starts on a Monday and has 30 days. Its Sundays are the 7th, 14th, 21st and 28th,
  // which leaves 26 other days.
  expect([farkGun, pazarGun]).toEqual([26, 4])
  // The total goes through the same checks as the branches, so its amounts must fit together too.
  for (const s of [...satirlar, toplam!]) {
    expect(s.iceriGirenMiktar).toBeCloseTo(s.anlasmaMiktar + s.kesinlesmemisMiktar)
    expect(s.anlasmaMiktar + s.anlasmaMiktarOrto).toBeCloseTo(
      s.onayTedaviMiktar + s.onayImplantMiktar + s.onayOrtoMiktar,
    )
    expect(s.netAnlasma).toBeCloseTo(s.anlasmaMiktar - s.tedaviBaslmayanHastaTedaviMiktar)
    expect(s.kar).toBeCloseTo(s.ciroMiktar - s.giderMiktar)
    expect(s.muayeneEdilenHasta).toBeLessThanOrEqual(s.iceriGirenHasta)
  }
  const eklenen: (keyof SubeOzetSatir)[] = ['ciroMiktar', 'anlasmaMiktar', 'giderMiktar', 'blokedeMiktar']
  for (const alan of eklenen) expect(toplam![alan]).toBeCloseTo(paraTopla(satirlar, (s) => s[alan]))
  // Branches without a target earn nothing towards the others'.
  const hedefli = satirlar.filter((s) => s.hedefVar)
  expect(hedefli.length).toBeLessThan(satirlar.length)
  // Two branches with targets that earn 900 of an expected 1000 give 0.9. Counting in the 500 of a
  // branch without a target would make it 1.4.
  expect(toplam!.ciroOran).toBeCloseTo(
    paraTopla(hedefli, (s) => s.ciroMiktar) / paraTopla(hedefli, (s) => s.beklenenCiroHedef),
  )

  await girisYap('mudur', 1)
  const { data: rom } = await api.get<Required<TahsilatOzet>>('/api/v2/klinik/tahsilat/ozet', {
    params: { subeId: 1, ay: 6, yil: 2026 },
  })
  // With 300 collected and an opening debt of 1200, of which 200 is orthodontic, the rate is 300 /
  // 1000 * 100 = 30.
  expect(satirlar.find((s) => s.subeId === 1)!.romOran).toBeCloseTo(
    (rom.aylikOdenenToplam / (rom.ayBasiAktifBorc - rom.ayBasiOrtoBorc)) * 100,
  )
})

it('the management sees a branch that was opened today, and approves its closed day', async () => {
  const { depo } = sunucuKur()
  await girisYap('admin')
  const yeni = { ad: 'Velmer Adana', rumuz: 'ADN', tip: '1', subeKategori: 'bolge' }
  await post('admin/sube/ekle', yeni)
  const { id: subeId } = depo.subeler.at(-1)!
  // A sent closing of another branch serves as the model; its own id, branch and date make it a
  // separate record.
  const hazir = { ...depo.gunSonlari.find((g) => g.durum === 'SUBMITTED')!, id: depo.yeniId(), subeId, tarih: DUN }
  depo.gunSonlari.push(hazir)

  // Whoever looks after some branches only may still approve every day.
  const bolgeMuduru = depo.kullanicilar.find((k) => k.kullaniciAdi === 'ceo')!
  // With branch 1 alone the manager does not see the new branch, while an empty list stands for
  // all branches. The closed day must be listed in both cases.
  for (const [kendi, gorulen] of [
    [[1], false],
    [[], true],
  ] as const) {
    bolgeMuduru.subeIdler = [...kendi]
    await girisYap('ceo')
    const { subeler } = await post<YonetimSubeleri>('ceo/sube-list', {})
    expect(subeler.some((s) => s.id === subeId)).toBe(gorulen)
    const { gonderilen } = await post<GunSonuListesi>('ceo/gunsonu/list', { tarih: DUN })
    expect(gonderilen.find((s) => s.id === hazir.id)).toMatchObject({ subeAd: yeni.ad, durum: 0 })
  }
  await post('ceo/gunsonu/onayla', { id: hazir.id })
  // Looks at the very object pushed into the store, so the approval has to change that record in
  // place.
  expect(hazir.durum).toBe('APPROVED')
})

it('approves a sent day once, and tells its branch', async () => {
  const { depo } = sunucuKur()
  await girisYap('ceo')
  const [satir] = (await post<GunSonuListesi>('ceo/gunsonu/list', { tarih: DUN })).gonderilen.filter((s) => !s.durum)
  // Accepting every status lets the refusal come back as an answer instead of an exception.
  const onayla = () => api.post('/api/v2/ceo/gunsonu/onayla', { id: satir.id }, { validateStatus: () => true })
  // The second request starts only after the first has been answered, so it meets a day that is
  // already approved.
  expect([(await onayla()).status, (await onayla()).status]).toEqual([200, 409])
  const sms = depo.smsler.filter((m) => m.mesaj.includes('gün sonu onaylandı'))
  // An array must match in length too, so two requests may leave only one message.
  expect(sms).toMatchObject([{ mesaj: expect.stringContaining(satir.subeAd) as string }])
  const { gonderilen } = await post<GunSonuListesi>('ceo/gunsonu/list', { tarih: DUN })
  expect(gonderilen.find((s) => s.id === satir.id)).toMatchObject({ durum: 1, onaylayanAd: 'Kemal Velioğlu' })
})

// Each row gives the login, the path, the body and the expected status. Category 9 lies beyond the
// four groups, and the second date range ends before it starts.
it.each([
  ['mudur', 'ceo/gunsonu/list', {}, 403],
  ['klinik_sorumlu', 'ceo/gunsonu/onaylanmayan', {}, 403],
  ['ceo', 'ceo/gunsonu/onayla', { id: 'x' }, 400],
  ['ceo', 'ceo/gunsonu/gider', {}, 404],
  ['ceo', 'ceo/sube-ozet/list', { kategori: 9, basTar: DUN, bitTar: DUN }, 400],
  ['ceo', 'ceo/sube-ozet/list', { kategori: 1, basTar: DUN, bitTar: '2026-06-01' }, 400],
  ['ceo', 'klinikSorumlu/nabiz/subeler', {}, 403],
  ['klinik_sorumlu', 'klinik/gunsonu/ozet', { subeId: 3 }, 403],
  ['klinik_sorumlu', 'klinik/gunsonu/onaya-gonder', { subeId: 1 }, 403],
])('refuses %s at %s with %o', async (kim, yol, govde, durum) => {
  sunucuKur()
  await girisYap(kim)
  const yanit = await api.post(`/api/v2/${yol}`, govde, { validateStatus: () => true })
  // A refusal carries its message as plain text, not as an object.
  expect([yanit.status, typeof yanit.data]).toEqual([durum, 'string'])
})
