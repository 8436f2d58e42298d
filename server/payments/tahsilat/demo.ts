/*
 * Puts sample debtors into a store, dated around today, so that the collection screens have varied
 * cases to show. tahsilatDemo has hastalar build them for branches 1 and 2; borcluYap adds each
 * patient with a plan and hands back helpers that plan, pay and put off money in the same store.
 * Then listeYap makes the lists of last month and this one by working out what was owed on their
 * first mornings. The order matters: patients come before the lists that count them, and some
 * plans are pulled back only after.
 */
import { kesintiTutari, taksitOrani } from '../../../src/payments/odeme/komisyon'
import { kurusa } from '../../../src/shared/bicim'
import { topla, paraTopla } from '../../../src/shared/liste/liste'
import { ayBasi, ayEkle, bugun, gunEkle, gunMetni, type Gun } from '../../../src/shared/tarih'
import { hastaDepolari } from '../../patient/dizin'
import { yeniProtokolNo } from '../../patient/kayit'
import { surecKaydet } from '../../patient/surec'
import type { HastaKaydi } from '../../patient/tablolar'
import type { Depo } from '../../store'
import { demoKalemleri } from '../../treatment/planDemo'
import { onayiGeriAl, tedavileriOlustur, yeniPlan } from '../../treatment/planKaydi'
import type { PlanKaydi } from '../../treatment/tablolar'
import { borcTipi, odenenTutar } from '../borc'
import type { PlanlananOdemeKaydi } from '../tablolar'
import { ertele, planKilidiVar, planlanacakBorc, yeniTaksit, type ListedekiHasta } from '../taksitKaydi'
import { ayHesabi, ayinda } from './ayHesabi'
import { takvimdekiYeri } from './takvimSatiri'

const ONLINE = 5
const gunu = (fark: number): Gun => gunEkle(bugun(), fark)

/** A patient who owes six crowns, and what was planned, paid and put off since. All days count from today. */
function borcluYap(depo: Depo, subeId: number, sira: number, ad: string, soyad: string, onay = -70) {
  // Read before the new patient goes in: the first entry is the template for fields not set below,
  // and the last marks the place to insert. The branch must therefore have a patient already.
  const subedekiler = depo.hastalar.filter((h) => h.subeId === subeId)
  // Takes the branch's first two doctors outside orthodontics in turn: sira 0, 2, 4 go to the
  // first, 1, 3, 5 to the second. Both must exist.
  const doktorId = depo.doktorlar.filter((d) => d.subeIdler.includes(subeId) && !d.ortoHekim)[sira % 2].id
  const hasta: HastaKaydi = {
    ...subedekiler[0],
    id: subeId * 1000 + 801 + sira,
    protokolNo: yeniProtokolNo(depo, subeId),
    ad,
    soyad,
    tckimlik: String(30000000146 + subeId * 100 + sira),
    telefon: `0535444${subeId}${100 + sira}`,
    tarih: gunu(onay - 1),
  }
  // The branch's newest patient stays the last one.
  depo.hastalar.splice(depo.hastalar.indexOf(subedekiler.at(-1)!), 0, hasta)
  const plan: PlanKaydi = {
    ...yeniPlan(),
    id: depo.yeniId(),
    hastaId: hasta.id,
    tarih: gunu(onay),
    doktorId,
    aciklama: 'Üst çene ön bölge kronları yenilenecek.',
    detayList: demoKalemleri(depo, subeId, [['Zirkonyum Kron', '13 12 11 21 22 23']]),
  }
  depo.planlar.push(plan)
  // The treatments get the plan's day, which decides whether a list counts them. The default of 70
  // days back is early enough for both lists: the first of last month is at most 61 days ago, as
  // on 31 August, when it is 1 July.
  tedavileriOlustur(depo, plan, `${gunu(onay)} 12:00:00`)

  const kullaniciId = depo.kullanicilar.find((k) => k.kullaniciAdi === (subeId === 1 ? 'sekreter' : 'mudur'))!.id
  return {
    hasta,
    plan,
    // Days count from today, negative for the past. What ek holds is spread last, so it overrides
    // the fields before it.
    taksit: (gun: number, miktar: number, ek: Partial<PlanlananOdemeKaydi> = {}) =>
      yeniTaksit(depo, { hastaId: hasta.id, tarih: gunu(gun), miktar, ...ek }),
    /** One line for all that is not planned yet, or a little less. */
    gerisi: (gun: number, fark = 0) =>
      yeniTaksit(depo, { hastaId: hasta.id, tarih: gunu(gun), miktar: planlanacakBorc(depo, hasta.id) + fark }),
    // Giving cozulme makes the payment an online one: the commission comes off miktar and is kept
    // in kesintiMiktar. A cozulme of 20 holds the money for 20 more days; -1 means it was released
    // yesterday.
    ode(gun: number, tutar: number, satir: PlanlananOdemeKaydi | null, cozulme?: number) {
      const online = cozulme !== undefined
      const kesintiMiktar = online ? kesintiTutari(tutar, taksitOrani(1)) : 0
      depo.odemeler.push({
        id: depo.yeniId(),
        hastaId: hasta.id,
        odemeTarihi: gunu(gun),
        doktorId,
        miktar: kurusa(tutar - kesintiMiktar),
        kesintiMiktar,
        odemeTurId: online ? ONLINE : 1,
        tedaviTip: 2,
        taksitSayisi: online ? 1 : null,
        aciklama: '',
        odemePlaniDetayId: satir?.id ?? null,
        blokajda: online && cozulme > 0,
        blokeCozulmeTarihi: online ? gunu(cozulme) : null,
      })
    },
    /** Puts off what is left of a line, time after time; gives the last one. */
    ertele(satir: PlanlananOdemeKaydi, gunler: readonly number[], devret = false) {
      // Each round puts off the line that the round before created, so the steps form a chain. The
      // ertele called inside is the imported function, not this method.
      return gunler.reduce((onceki, gun) => {
        ertele(depo, onceki, gunu(gun), 'Hasta sonra getirecek', kullaniciId, devret)
        // The history entry just written is moved back to the day the line fell due, or to today
        // if that day is still ahead. A line due 62 days ago is thus put off on that very day. Day
        // strings compare in date order.
        const an = onceki.tarih < bugun() ? onceki.tarih : bugun()
        depo.taksitGecmisi.at(-1)!.tarih = `${an} 00:05:00`
        // Relies on the imported ertele adding the new line at the end.
        return depo.planlananOdemeler.at(-1)!
      }, satir)
    },
    not: (gun: number, icerik: string) =>
      depo.muzakereNotlari.push({
        id: depo.yeniId(),
        hastaId: hasta.id,
        icerik,
        createdBy: kullaniciId,
        createDate: `${gunu(gun)} 00:05:00`,
      }),
  }
}

/** What a branch's programme can show, each on a patient of its own; gives those whose plans are pulled back later. */
function hastalar(depo: Depo, subeId: number) {
  // Counts up through the branch's patients; ids, phone numbers and the choice of doctor are
  // derived from it, so no two calls may share a value.
  let sira = 0
  const yeni = (ad: string, soyad: string, onay?: number) => borcluYap(depo, subeId, sira++, ad, soyad, onay)

  const vadeli = yeni('SAADET', 'DENİZ')
  for (const gun of [-1, 0, 1]) vadeli.taksit(gun, 5000)
  // Comes after the other lines because it takes whatever debt they leave unplanned. Today plus 32
  // days is beyond this month on any date.
  vadeli.gerisi(32)

  const erkenGec = yeni('VEDAT', 'ÖZ')
  erkenGec.ode(-2, 6000, erkenGec.taksit(8, 6000))
  erkenGec.ode(-1, 4000, erkenGec.taksit(-6, 4000))
  erkenGec.ode(-3, 2500, null)
  erkenGec.gerisi(40)

  const kronik = yeni('HURİYE', 'ÇINAR')
  const ilk = kronik.taksit(-62, 5000)
  kronik.ode(-62, 2000, ilk)
  // Of the 5000, 2000 was paid on the day, so 3000 travels through six dates and ends four days
  // from now. The payment has to be recorded first, or the whole 5000 would move.
  kronik.ertele(ilk, [-52, -41, -30, -21, -11, 4])
  kronik.ertele(kronik.taksit(-35, 3000), [-24, -12, 6])
  kronik.gerisi(35)
  kronik.not(-11, 'Emekli ikramiyesini bekliyor, ay sonunda toplu ödeyecek.')
  kronik.not(-1, 'Arandı, bu hafta içinde uğrayacağını söyledi.')

  // Money that came over from last month; one line was already taken into this month's plan.
  const devreden = yeni('TEVFİK', 'AKAR')
  // Going back by today's day number reaches the last day of the previous month, and four more
  // days stay inside it: on 15 April, -19 gives 27 March.
  const gecenAy = -Number(bugun().slice(8)) - 4
  devreden.ertele(devreden.taksit(gecenAy, 4000), [0])
  const duzeltilen = devreden.ertele(devreden.taksit(gecenAy + 1, 3500), [1])
  duzeltilen.ayBasiBaseTarih = duzeltilen.tarih
  devreden.gerisi(45)

  const herDurum = yeni('NİLÜFER', 'SOYLU')
  herDurum.taksit(-4, 2000, { gercekDurum: 0, aciklama: 'Elden alındı, makbuzu bekleniyor' })
  herDurum.taksit(-5, 1500, { gercekDurum: 2 })
  herDurum.taksit(-3, 1200, { gercekDurum: 3 })
  herDurum.taksit(-2, 1000, { gercekDurum: 4, cevapBekliyor: 1 })
  herDurum.taksit(12, 900, { gercekDurum: 6, olusturmaTipi: 'AYLIK' })
  herDurum.ertele(herDurum.taksit(-2, 2500), [2])
  const kismi = herDurum.taksit(-1, 3000)
  herDurum.ode(-1, 1000, kismi)
  herDurum.ertele(kismi, [3])
  herDurum.ertele(herDurum.taksit(-1, 1800), [5], true)
  herDurum.gerisi(33)

  // These two leave a little of the debt without a line, 250 here and 40 for the next patient.
  yeni('CAFER', 'TOK').gerisi(9, -250)
  yeni('ŞÜKRAN', 'BAL').gerisi(11, -40)

  const online = yeni('MELTEM', 'UYSAL')
  online.ode(-22, 7000, online.taksit(-22, 7000), -1)
  online.ode(-1, 8000, online.taksit(-1, 8000), 20)
  online.gerisi(30)

  // Approved yesterday, so this month's list leaves her out, except when today is the 1st and
  // yesterday still precedes it.
  const yeniBorclu = yeni('YASEMİN', 'KOÇAK', -1)
  yeniBorclu.ode(0, 10000, yeniBorclu.taksit(0, 10000))
  yeniBorclu.taksit(1, 5000)
  yeniBorclu.gerisi(31)

  const donenler = [yeni('KENAN', 'ERGÜN'), yeni('SEVGİ', 'ATEŞ')]
  for (const donen of donenler) donen.taksit(2, 12000)
  donenler[0].ode(0, 3000, null)
  return donenler
}

/** The debtors of a branch as a day's morning found them. */
function gununBorclulari(depo: Depo, subeId: number, gun: Gun): ListedekiHasta[] {
  const kendiDeposu = hastaDepolari(depo)
  return depo.hastalar.flatMap((hasta) => {
    if (hasta.subeId !== subeId || hasta.silindi) return []
    const kendi = kendiDeposu(hasta.id)
    // Strictly before the day: treatments and payments of the morning itself don't count yet.
    const tedaviler = kendi.tedaviler.filter((t) => gunMetni(t.createDate) < gun)
    const odenen = topla(
      kendi.odemeler.filter((o) => o.odemeTarihi < gun),
      odenenTutar,
    )
    const borc = kurusa(topla(tedaviler, (t) => t.ucret) - odenen)
    const orto = tedaviler.some((t) => borcTipi(depo, t) === 3)
    // Settled or overpaid patients are left out. Setting onayli for everyone listed lets ayHastasi
    // recognise a plan that is pulled back later.
    return borc > 0 ? [{ hastaId: hasta.id, borc, orto, onayli: true, hedef: null }] : []
  })
}

function listeYap(depo: Depo, subeId: number, gun: Gun, onaylayanId: number | null) {
  const [yil, ay] = gun.split('-').map(Number)
  const liste = {
    subeId,
    yil,
    ay,
    hastalar: gununBorclulari(depo, subeId, gun),
    hedefTarih: null,
    hedefOnaylayanId: null,
  }
  // Has to be stored before ayHesabi runs, which looks the list up in the store; otherwise kayit
  // would be null and no patient would count for the target.
  depo.aylikListeler.push(liste)
  if (!onaylayanId) return
  // The target was fixed before anything was put off.
  for (const { rom, kayit, taksitler } of ayHesabi(depo, liste).hastalar)
    if (rom)
      kayit!.hedef = paraTopla(taksitler, (s) => {
        // A line without a plan yields an empty pair and adds 0, as does one whose planned day
        // falls outside the list's month.
        const [ilk, pay] = takvimdekiYeri(s).plan ?? []
        return pay && ayinda(liste, ilk!) ? pay.miktar : 0
      })
  Object.assign(liste, { hedefTarih: `${gun} 00:05:00`, hedefOnaylayanId: onaylayanId })
}

/** The lists of this month and the last one; this month's target is fixed at branch 1 alone. */
export function tahsilatDemo(depo: Depo) {
  const mudurId = depo.kullanicilar.find((k) => k.kullaniciAdi === 'mudur')!.id
  const donenler = [1, 2].flatMap((subeId) => hastalar(depo, subeId))
  for (const { id } of depo.subeler) {
    if (!planKilidiVar(depo, id)) continue
    listeYap(depo, id, ayEkle(ayBasi(), -1), mudurId)
    listeYap(depo, id, ayBasi(), id === 1 ? mudurId : null)
  }
  for (const { plan, hasta } of donenler) {
    // ayHastasi reports a patient as donen when three things meet: listed as approved, no approved
    // plan now, and a PLAN_GERI_CEKILDI entry within the month. The list gave the first; these two
    // calls supply the others.
    onayiGeriAl(depo, plan)
    surecKaydet(depo, { hastaId: hasta.id, olay: 'PLAN_GERI_CEKILDI', aktorId: mudurId, doktorId: plan.doktorId })
  }
}
