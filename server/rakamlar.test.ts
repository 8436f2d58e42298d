/*
 * Sends twenty days of random work through the app's routes on a fresh store, then holds the
 * figures of the different reports against sums taken straight from the records. calisma sets up
 * the clock, the store, the callers and the kinds of work; its kayitlardan is the second,
 * independent calculation. Since patients change branches on the way, yerlestir has to note after
 * each job where new records arose. The day closings sent during the run are compared at the end
 * with what was true when they were sent.
 */
import { expect, it, vi } from 'vitest'
import { paraTopla } from '../src/shared/liste/liste'
import { kurusa } from '../src/shared/bicim'
import { ayBasi, bugun, gunEkle, gunMetni, type Gun } from '../src/shared/tarih'
import type { TedaviPlan } from '../src/treatment/types'
import { SIMDI } from '../test/ekran'
import { tazeDepo } from '../test/sablon'
import { uygulamaKur } from './app'
import { planliOdenmemis } from '../src/payments/taksit/taksit'
import { hastaBorcu, kalanBorc } from './payments/borc'
import { hastaTaksitleri } from './payments/taksitKaydi'
import { rastgele } from './rastgele'

const SUBELER = [1, 2, 3]
/**
 * With GUNLUK_IS this makes 400 jobs, about 25 for each of the 16 kinds if they are drawn evenly,
 * which leaves room for refusals.
 */
const GUN_SAYISI = 20
const GUNLUK_IS = 20

/** Some branches' work in a random order, the same in each run, and what the records say about it. */
function calisma() {
  // Only Date is faked; real timers keep whatever waits on one from hanging.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(SIMDI) })
  const depo = tazeDepo()
  const app = uygulamaKur(depo)
  const r = rastgele(7)
  const belirtecler = new Map<string, string>()
  // A body makes it a POST, and an empty object counts as one. Refusals come back as they are, and
  // nobody is signed in here; oku does both differently.
  async function iste(kim: string, yol: string, govde?: object) {
    const headers = { Authorization: `Bearer ${belirtecler.get(kim)}`, 'Content-Type': 'application/json' }
    return app.request(`/api/${yol}`, govde ? { method: 'POST', headers, body: JSON.stringify(govde) } : { headers })
  }
  async function oku<T>(kim: string, yol: string, govde?: object): Promise<T> {
    if (!belirtecler.has(kim)) {
      const yanit = await iste(kim, 'auth/signin', { username: kim, password: 'demo' })
      belirtecler.set(kim, ((await yanit.json()) as { token: string }).token)
    }
    const yanit = await iste(kim, yol, govde)
    return yanit.ok ? ((await yanit.json()) as T) : Promise.reject(new Error(`${yol}: ${await yanit.text()}`))
  }

  /** Where each payment was taken, each treatment agreed on and each implant placed: it never moves. */
  const yerler = new Map<object, number>()
  function yerlestir() {
    // Keyed by the record object and filled at first sight only, so a later transfer of the
    // patient leaves the entry alone. Deleted patients must still be in depo.hastalar for the
    // lookup.
    for (const kayit of [...depo.odemeler, ...depo.odemeHariciler, ...depo.tedaviler, ...depo.implantEslesmeler])
      if (!yerler.has(kayit)) yerler.set(kayit, depo.hastalar.find((h) => h.id === kayit.hastaId)!.subeId)
  }
  yerlestir()

  const gecmis = () => gunEkle(bugun(), -r.arasi(0, 6))
  const hastalar = () => depo.hastalar.filter((h) => SUBELER.includes(h.subeId) && !h.silindi)
  const hasta = () => r.sec(hastalar())
  /** Mostly one of those that were made here: on the demo's own most changes are refused. */
  const son = <T>(liste: readonly T[]) => r.sec(liste.slice(r.olasi(0.8) ? -40 : 0))
  const brut = (o: { miktar: number; kesintiMiktar: number }) => o.miktar + o.kesintiMiktar
  // Payments count before the cut: 970 booked with a cut of 30 lowers the debt by 1000. Whoever
  // has overpaid gets a negative figure.
  const borcu = ({ id }: { id: number }) =>
    paraTopla(depo.tedaviler, (t) => (t.hastaId === id ? t.ucret : 0)) -
    paraTopla(depo.odemeler, (o) => (o.hastaId === id ? brut(o) : 0))
  const borclu = () => Array.from({ length: 12 }, hasta).find((h) => borcu(h) > 500) ?? hasta()
  /** A plan that may go on to its next state, or back: work on it has not begun. */
  function plani(...durumlar: TedaviPlan['durum'][]) {
    const baslayan = new Set(depo.tedaviler.flatMap((t) => (t.islemDurum === 'A' ? [] : t.planId)))
    return son(depo.planlar.filter((p) => durumlar.includes(p.durum) && !baslayan.has(p.id))).id
  }
  const klinik = (yol: string, govde: object = {}) => iste('mudur', `v2/klinik/${yol}`, govde)

  const isler: Record<string, () => Promise<Response | undefined>> = {
    async odeme() {
      const { id } = borclu()
      const tedavi = r.sec(depo.tedaviler.filter((t) => t.hastaId === id))
      // groupTip 1 gives type 1, groupTip 2 gives type 3, and anything else, or no treatment,
      // gives 2. The added 0.5 brings broken amounts such as 1200.5 into the sums.
      const [tip, miktar] = [tedavi?.groupTip === 1 ? 1 : tedavi?.groupTip === 2 ? 3 : 2, r.arasi(1, 40) * 100 + 0.5]
      const alanlar = { tedaviTip: tip, doktorId: tedavi?.doktorId, miktar, odemeTarihi: gecmis(), odemeTurId: 1 }
      if (r.olasi(0.7)) return klinik(`hasta/${id}/odeme-ekle`, { ...alanlar, kesintiMiktar: 0 })
      const yanit = await klinik(`hasta/${id}/odeme-talep-olustur`, alanlar)
      if (!yanit.ok) return yanit
      const { link } = (await yanit.json()) as { link: string }
      const form = new URLSearchParams({ taksit: '3', sonuc: 'ode' })
      // The link reads /o/ and then the token, so slice(3) leaves the token. The call carries no
      // sign-in, just as the patient's doesn't.
      return app.request(`/api/odeme/${link.slice(3)}/kart`, { method: 'POST', body: form })
    },
    odemeDuzenle() {
      const odeme = son(depo.odemeler)
      const yeni = r.sec([{ miktar: r.arasi(1, 40) * 100 }, { odemeTurId: r.sec(depo.odemeTurler).id }])
      const { doktorId, tedaviTip, odemeTurId } = odeme
      const alanlar = { doktorId, tedaviTip, odemeTurId, odemeTarihi: r.sec([odeme.odemeTarihi, gecmis()]) }
      return klinik(`odeme/${odeme.id}/guncelle`, { ...alanlar, ...yeni })
    },
    odemeSil: () => klinik(`odeme/${son(depo.odemeler).id}/sil`),
    harici: () =>
      klinik(`hasta/${hasta().id}/odeme-harici-ekle`, {
        odemeTarihi: gecmis(),
        hariciTipId: depo.odemeHariciTipler[0].id,
        odemeTurId: 1,
        miktar: 250,
      }),
    hesabaGecti: () =>
      iste('ceo', 'v2/admin/odeme-mutabakat/hesaba-gecti', {
        islemIds: [r.sec(depo.odemeler.filter((o) => o.blokajda)).id],
        tarih: bugun(),
      }),
    plan() {
      const { id, subeId } = hasta()
      const doktorId = r.sec(depo.doktorlar.filter((d) => d.aktif && d.subeIdler.includes(subeId))).id
      const detayList = ['16', '26'].map((disNo) => ({
        disNo,
        tedaviTurId: r.sec(depo.tedaviTurler).id,
        ucret: r.arasi(5, 200) * 100,
      }))
      return klinik(`hasta/${id}/plan/ekle`, { doktorId, detayList, aciklama: 'Muayene planı', tarih: gecmis() })
    },
    gorus: () => klinik(`plan/${plani('A')}/kesinlesmemis`, { gorusmeNot: 'Düşünecek', klinikTakipDurumu: 1 }),
    onayla: () => klinik(`plan/${plani('A', 'K')}/onayla`, { gorusmeNot: 'Kabul etti', onaylamaTarih: gecmis() }),
    geriCek: () => klinik(`plan/${plani('O')}/kesinlesmemis-yap`, { gorusmeNot: 'Vazgeçti' }),
    bitir() {
      const { id, hastaId } = son(depo.tedaviler)
      return klinik(`hasta/${hastaId}/tedavi/hizli-bitir`, { tedaviIds: [id] })
    },
    // Debtors are moved by preference: in the expected figures a move takes the debt to the new
    // branch and leaves the payments behind.
    tasin: () => klinik(`hasta/${borclu().id}/sube-guncelle`, { subeId: r.sec(SUBELER) }),
    // About four of five draws do nothing and give undefined, which isn't counted as done; this
    // keeps the patients from dwindling.
    hastaSil: () => (r.olasi(0.2) ? klinik(`hasta/${hasta().id}/sil`) : Promise.resolve(undefined)),
    gider: () =>
      klinik('finans/gider-ekle', {
        subeId: r.sec(SUBELER),
        tarih: gecmis(),
        miktar: r.arasi(1, 99999) / 100,
        giderTurId: 1,
        odemeTurId: 1,
        aciklama: 'Masraf',
      }),
    giderDuzenle() {
      const gider = son(depo.giderler)
      return klinik(`finans/gider/${gider.id}/${r.sec(['guncelle', 'sil'])}`, { ...gider, tarih: gecmis() })
    },
    // The expected figures read groupTip off the treatment itself, so a report that looked it up
    // in the catalogue could drift away from them after this change.
    katalog() {
      const tur = r.sec(depo.tedaviTurler)
      return iste('admin', `v2/admin/tedavi-tur/${tur.id}/guncelle`, {
        ...tur,
        groupTip: r.arasi(0, 3),
        labaGonderilebilir: 0,
      })
    },
    ayListesi() {
      const [yil, ay] = bugun().split('-').map(Number)
      return klinik('tahsilat/ay-listesi-olustur', { subeId: r.sec(SUBELER), yil, ay })
    },
  }

  /** The figures of a branch and period as the records give them. */
  function kayitlardan(subeId: number, bas: Gun, bit: Gun) {
    const burada = (kayit: object) => yerler.get(kayit) === subeId
    // Days are compared as text, both ends included; a missing day lies in no period.
    const donemde = (gun: string | null) => !!gun && gun >= bas && gun <= bit
    // A missing release day becomes '9', which sorts after a date beginning with 2, so that money
    // is still held. Money released today isn't. The test is against today, not against the
    // period's end.
    const tutulan = depo.odemeler.filter((o) => o.blokajda && !o.hesabaGecis && (o.blokeCozulmeTarihi ?? '9') > bugun())
    // Held money counts on the day it came free: paid on the 3rd and released on the 20th, it
    // belongs to the period with the 20th.
    const gelen = depo.odemeler
      .filter((o) => burada(o) && !tutulan.includes(o))
      .filter((o) => donemde(o.hesabaGecis ?? o.blokeCozulmeTarihi ?? o.odemeTarihi))
    // By where the patients are now, unlike burada, which goes by where a record arose. Debt and
    // waiting plans follow the patient; payments and agreed treatments don't.
    const kendi = hastalar().filter((h) => h.subeId === subeId)
    const planlar = depo.planlar.filter((p) => !depo.hastalar.find((h) => h.id === p.hastaId)!.silindi)
    const onayli = new Set(planlar.flatMap((p) => (donemde(gunMetni(p.onaylamaTarih)) ? p.id : [])))
    const bekleyen = planlar.filter(
      (p) => p.durum === 'K' && kendi.some((h) => h.id === p.hastaId) && donemde(gunMetni(p.onGorusmeTarih ?? p.tarih)),
    )
    const ucret = (k: { ucret: number }) => k.ucret
    const anlasilan = depo.tedaviler.filter((t) => onayli.has(t.planId) && burada(t) && t.groupTip !== 2)
    const miktar = (k: { miktar: number }) => k.miktar
    // The bound is the start of the month of bas, so an earlier treatment from that same month
    // doesn't make the patient an old one.
    const eskiden = new Set(depo.tedaviler.flatMap((t) => (gunMetni(t.createDate) < ayBasi(bas) ? t.hastaId : [])))
    // iceriGiren is what was agreed plus what still waits for a decision. In borc an overpaid
    // patient counts as 0: balances of 1000 and -300 give 1000, not 700.
    return {
      eskiCiro: paraTopla(
        gelen.filter((o) => eskiden.has(o.hastaId)),
        miktar,
      ),
      odeme: paraTopla(gelen, miktar),
      brut: paraTopla(gelen, brut),
      harici: paraTopla(
        depo.odemeHariciler.filter((o) => burada(o) && donemde(o.odemeTarihi)),
        miktar,
      ),
      gider: paraTopla(
        depo.giderler.filter((g) => g.subeId === subeId && donemde(g.tarih)),
        miktar,
      ),
      blokede: paraTopla(tutulan.filter(burada), brut),
      iceriGiren: paraTopla([...anlasilan, ...bekleyen.flatMap((p) => p.detayList)], ucret),
      anlasma: paraTopla(anlasilan, ucret),
      borc: paraTopla(kendi, (h) => Math.max(0, borcu(h))),
    }
  }
  return { depo, r, oku, klinik, isler, yerlestir, kayitlardan }
}

type Rakamlar = Record<string, number>
interface Listeler {
  liste: Rakamlar[]
  gunler: Rakamlar[]
}

it('after weeks of random changes every area counts what the records say', async () => {
  const { depo, r, oku, klinik, isler, yerlestir, kayitlardan } = calisma()
  const miktar = (k: Rakamlar) => k.miktar
  // Most jobs call through iste, which doesn't sign in, so the tokens have to be fetched here
  // first.
  for (const kim of ['mudur', 'ceo', 'admin', 'htb_manager']) await oku(kim, 'v2/profile/me')

  const kapanislar = new Map<number, number[]>()
  const yapilanlar = new Set<string>()
  for (let gun = 0; gun < GUN_SAYISI; gun++) {
    vi.setSystemTime(new Date(`${gunEkle(SIMDI, gun)}T11:00:00`))
    for (let i = 0; i < GUNLUK_IS; i++) {
      const [ad, yap] = r.sec(Object.entries(isler))
      const yanit = await yap()
      if (yanit && yanit.status < 400) yapilanlar.add(ad)
      // Has to come before the next job, which could move the patient and blur where the new
      // record arose.
      yerlestir()
    }
    const subeId = r.sec(SUBELER)
    // Taken before the day is sent, because later jobs may still book payments or expenses back
    // onto it.
    const { odeme, harici, gider } = kayitlardan(subeId, bugun(), bugun())
    if ((await klinik('gunsonu/onaya-gonder', { subeId })).ok)
      kapanislar.set(depo.gunSonlari.at(-1)!.id, [kurusa(odeme + harici), gider])
  }

  // Refusals are part of the work, but a kind of change that is always refused would test nothing.
  expect([...yapilanlar].sort()).toEqual(Object.keys(isler).sort())

  const bit = bugun()
  // Both periods end on the run's last day: one begins with that day's month, the other with the
  // first day of the run.
  for (const bas of [ayBasi(), SIMDI.slice(0, 10)])
    for (const subeId of SUBELER) {
      const k = kayitlardan(subeId, bas, bit)
      const donem = { subeId, subeIds: [subeId], basTar: bas, bitTar: bit }
      const ceo = async (yol: string) => oku<Rakamlar & Listeler & { toplam: Rakamlar }>('ceo', `v2/${yol}`, donem)
      const [sube, gider, tahsilat] = [
        await ceo('ceo/sube-ozet/list'),
        await ceo('ceo/gider/list'),
        await ceo('ceo/odeme/list'),
      ]
      const { toplam: hekim } = await ceo('ceo/hekim/analiz')
      const hedef = await oku<Rakamlar>('mudur', 'v2/klinik/hedef/anlik', { subeId, bas, bit })
      const takip = await oku<Rakamlar>('htb_manager', 'v2/htb/kesinlesmemis/ozet', donem)
      const finans = await oku<Listeler>('mudur', 'v2/klinik/finans/odeme-list', donem)
      const giderler = await oku<Rakamlar[]>('mudur', 'v2/klinik/finans/gider-list', donem)
      const [yil, ay] = bit.split('-')
      const ozet = await oku<Rakamlar>('mudur', `v2/klinik/tahsilat/ozet?subeId=${subeId}&yil=${yil}&ay=${ay}`)
      // Under each name stand the answers of the different areas for one figure; each has to equal
      // the one worked out from the records.
      const okunan: Record<string, number[]> = {
        odeme: [paraTopla(finans.liste, miktar), tahsilat.toplamMiktar, hekim.ciro],
        ciro: [sube.toplam.ciroMiktar, hedef.ciroMiktar, gider.ciro],
        eskiCiro: [sube.toplam.eskiAnlasmaCiro, hedef.eskiAnlasmaCiroMiktar],
        gider: [paraTopla(giderler, miktar), sube.toplam.giderMiktar, gider.toplamGider],
        blokede: [sube.toplam.blokedeMiktar, tahsilat.blokedeToplam, hekim.blokede],
        iceriGiren: [sube.toplam.iceriGirenMiktar, hedef.iceriGirenMiktar, takip.iceriGirenTedavi],
        anlasma: [sube.toplam.anlasmaMiktar, hedef.anlasmaMiktar, takip.anlasmaTedavi],
        borc: [hedef.subeHastaToplamBorc, ozet.subeAktifBorc],
      }
      // The calendar shows one month, so it is held only against the period that starts with it.
      // The outcome of making the list isn't looked at, since a job may have made it before.
      if (bas === ayBasi()) {
        await klinik('tahsilat/ay-listesi-olustur', { subeId, yil, ay })
        const { gunler } = await oku<Listeler>(
          'mudur',
          `v2/klinik/tahsilat/takvim?subeId=${subeId}&yil=${yil}&ay=${ay}`,
        )
        okunan.brut = [paraTopla(gunler, (g) => g.odenenToplam)]
      }
      const beklenen: Rakamlar = { ...k, ciro: kurusa(k.odeme + k.harici) }
      for (const [ad, degerler] of Object.entries(okunan))
        expect([subeId, bas, ad, degerler]).toEqual([subeId, bas, ad, degerler.map(() => beklenen[ad])])
    }

  // Nobody is asked for more than is owed.
  const fazla = depo.hastalar.filter(
    ({ id }) => planliOdenmemis(hastaTaksitleri(depo, id)) > kalanBorc(hastaBorcu(depo, id)),
  )
  // Compared with an empty list rather than counted, so that a failure prints the patients.
  expect(fazla).toEqual([])

  // A closed day stays as it was sent.
  const bekleyenler = await oku<Rakamlar[]>('ceo', 'v2/ceo/gunsonu/onaylanmayan', {})
  const kendi = bekleyenler.filter((g) => kapanislar.has(g.id))
  // Without this the next comparison would also pass on two empty lists.
  expect(kendi.length).toBeGreaterThan(5)
  expect(kendi.map((g) => [g.toplamCiro, g.toplamGider])).toEqual(kendi.map((g) => kapanislar.get(g.id)))
}, 60_000)
