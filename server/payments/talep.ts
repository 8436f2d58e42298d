/*
 * Carries a card payment request from the clerk who makes it to the patient who pays it. The staff
 * routes store a record in depo.odemeTalepler with a random token, and the public routes find the
 * same record by that token. Both sides judge it through talepDurumu, which works out expiry and a
 * vanished debt at each reading instead of storing them. Paying marks the request ODENDI and books
 * the money through odemeKaydet.
 */
import { randomBytes } from 'node:crypto'
import { differenceInHours } from 'date-fns'
import { Hono } from 'hono'
import { html } from 'hono/html'
import { kesintiTutari, taksitOrani, taksitSecenekleri } from '../../src/payments/odeme/komisyon'
import type { OdemeTalep, OdemeTalepDurum, OdemeTalepOzet } from '../../src/payments/types'
import { para } from '../../src/shared/bicim'
import { icerir } from '../../src/shared/metin'
import { bugun, simdiMetni, tarihOku } from '../../src/shared/tarih'
import { formOku, govdeOku, rakam, yolId } from '../girdi'
import { reddet } from '../hata'
import { rolGerekli, type Baglam, type Ortam } from '../kimlik'
import { hastaGerekli } from '../patient/hasta'
import type { Depo } from '../store'
import { bul, gerekli } from '../tablo'
import { hastaBorcu, hastaKalani, tipBorcu } from './borc'
import { islemYapar, odemeHedefi, odemeKaydet, tutar } from './odeme'
import { duzSayfa } from './sayfa'
import { iptalIadeKosullari, mesafeliSatisSozlesmesi } from './sozlesme'
import type { OdemeTalepKaydi } from './tablolar'

/**
 * Counted in full hours from createDate: at 23 hours 59 minutes a request can still be paid, at 24
 * hours it can't.
 */
const GECERLI_SAAT = 24

export const yeniBelirtec = () => randomBytes(18).toString('base64url')

/**
 * Equality counts: a request for 500 passes against a debt of 500 but not against 499. It is asked
 * at the making and again at later readings.
 */
const borcuVar = (
  depo: Depo,
  { hastaId, tedaviTip, miktar }: Pick<OdemeTalepKaydi, 'hastaId' | 'tedaviTip' | 'miktar'>,
) => miktar <= tipBorcu(hastaBorcu(depo, hastaId), tedaviTip)

function talepDurumu(depo: Depo, talep: OdemeTalepKaydi): OdemeTalepDurum {
  // A stored end state wins. Without this a paid request would go on to the debt test below, could
  // find the debt gone by its own payment, and would read as IPTAL.
  if (talep.durum !== 'BEKLIYOR') return talep.durum
  if (differenceInHours(new Date(), tarihOku(talep.createDate)!) >= GECERLI_SAAT) return 'SURESI_DOLDU'
  // Paid at the desk or by another link meanwhile.
  const odendi =
    (talep.borcIcin && !borcuVar(depo, talep)) || (talep.borcVardi && hastaKalani(depo, talep.hastaId) <= 0)
  // Example: 1000 was asked for a debt of 1000, then 300 is paid at the desk; 1000 no longer fits
  // into 700, so the link lapses. A request larger than the debt at its making lapses only when
  // nothing at all is owed. As the result isn't stored, a debt that grows back within the 24 hours
  // reopens the link.
  return odendi ? 'IPTAL' : 'BEKLIYOR'
}
// The page's address is relative: only the browser knows by which name the clinic reaches this server.
function talepYaniti(depo: Depo, kayit: OdemeTalepKaydi): OdemeTalep {
  // The token leaves only inside the link. The computed durum must follow the spread, or the
  // stored one would win.
  const { hastaId, token, borcIcin, borcVardi, ...talep } = kayit
  return { ...talep, durum: talepDurumu(depo, kayit), link: `/o/${token}` }
}

/** Online payment requests as the branch makes and follows them. */
export function talepRoutes(depo: Depo) {
  const app = new Hono<Ortam>()

  // Gate for changes to an existing request. It relies on reddet not returning; paid is tested
  // apart only for its own message.
  function talepGerekli(c: Baglam): OdemeTalepKaydi {
    const talep = gerekli(depo.odemeTalepler, yolId(c), 'Ödeme linki bulunamadı')
    hastaGerekli(c, depo, talep.hastaId)
    if (talepDurumu(depo, talep) === 'ODENDI') reddet(409, 'Bu link zaten ödendi')
    if (talepDurumu(depo, talep) !== 'BEKLIYOR') reddet(409, 'Bu link artık geçerli değil')
    return talep
  }

  app.get('/api/v2/klinik/hasta/:id/odeme-talep-liste', (c) => {
    const hasta = hastaGerekli(c, depo)
    return c.json(depo.odemeTalepler.filter((t) => t.hastaId === hasta.id).map((t) => talepYaniti(depo, t)))
  })
  app.post('/api/v2/klinik/hasta/:id/odeme-talep-olustur', async (c) => {
    rolGerekli(c, islemYapar)
    const hasta = hastaGerekli(c, depo)
    const govde = await govdeOku(c)
    const istenen = { hastaId: hasta.id, ...odemeHedefi(depo, hasta, govde), miktar: tutar(govde.miktar) }
    // borcIcin and borcVardi keep how the debt stood at this moment. With both false talepDurumu
    // passes over the debt, so only payment, cancelling or the clock ends the request.
    const talep: OdemeTalepKaydi = {
      id: depo.yeniId(),
      ...istenen,
      borcIcin: borcuVar(depo, istenen),
      borcVardi: hastaKalani(depo, hasta.id) > 0,
      token: yeniBelirtec(),
      durum: 'BEKLIYOR',
      kanal: 'QR',
      createDate: simdiMetni(),
      smsGonderimTarih: null,
      taksitSayisi: null,
      komisyonTutar: null,
      kartOzet: null,
    }
    depo.odemeTalepler.push(talep)
    return c.json(talepYaniti(depo, talep))
  })
  app.post('/api/v2/klinik/odeme-talep/:id/sms-gonder', (c) => {
    const talep = talepGerekli(c)
    const { telefon } = hastaGerekli(c, depo, talep.hastaId)
    if (!/^05\d{9}$/.test(telefon)) reddet(409, 'Hastanın kayıtlı cep telefonu yok')
    Object.assign(talep, { kanal: 'SMS', smsGonderimTarih: simdiMetni() })
    return c.json(talepYaniti(depo, talep))
  })
  app.post('/api/v2/klinik/odeme-talep/:id/iptal', (c) => {
    // This IPTAL is stored, so unlike the computed one it stays even if the debt grows back.
    talepGerekli(c).durum = 'IPTAL'
    return c.json({})
  })
  return app
}

/**
 * At least two stars, so that the shortest names don't show their length: Al and Ali both become
 * A**, Ayşe becomes A***. An empty name stays empty.
 */
const maskele = (ad: string) => ad && `${ad[0]}${'*'.repeat(Math.max(2, ad.length - 1))}`

/** What a patient reaches from a payment link, without signing in. The token is the only key. */
export function acikOdemeRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.get('/mesafeli-satis-sozlesmesi', (c) => c.html(mesafeliSatisSozlesmesi))
  app.get('/iptal-iade-kosullari', (c) => c.html(iptalIadeKosullari))

  function linkBul(c: Baglam) {
    const talep = depo.odemeTalepler.find((t) => t.token === c.req.param('token'))
    // Nobody pays for a patient whose record was deleted.
    const hasta = depo.hastalar.find((h) => h.id === talep?.hastaId && !h.silindi)
    return talep && hasta ? { talep, hasta } : reddet(404, 'Bağlantı bulunamadı')
  }

  app.get('/api/odeme/:token', (c) => {
    const { talep, hasta } = linkBul(c)
    const sube = bul(depo.subeler, hasta.subeId)!
    const yanit: OdemeTalepOzet = {
      durum: talepDurumu(depo, talep),
      subeAd: sube.ad,
      hastaMaskeAd: `${maskele(hasta.ad)} ${maskele(hasta.soyad)}`,
      miktar: talep.miktar,
      aciklama: talep.aciklama,
      subeTelefon: sube.telefon,
    }
    return c.json(yanit)
  })
  app.post('/api/odeme/:token/basla', (c) => {
    const { talep } = linkBul(c)
    if (talepDurumu(depo, talep) !== 'BEKLIYOR') reddet(409, 'Bu bağlantıdan ödeme yapılamaz')
    return c.json({ odemeSayfasiUrl: `/api/odeme/${talep.token}/kart` })
  })

  // The stand-in for the card provider's own page: no card is asked for and no money moves.
  app.get('/api/odeme/:token/kart', (c) => {
    const { talep } = linkBul(c)
    if (talepDurumu(depo, talep) !== 'BEKLIYOR') return c.redirect(`/o/${talep.token}`, 303)
    return c.html(
      duzSayfa(
        'Kartla Ödeme',
        html`<p class="uyari">Deneme sayfası: kart bilgisi istenmez, para çekilmez.</p>
          <p class="tutar">${para(talep.miktar)}</p>
          <form method="post">
            <label for="taksit">Taksit</label>
            <select id="taksit" name="taksit">
              ${taksitSecenekleri.map((s) => html`<option value="${s.taksit}">${s.ad}</option>`)}
            </select>
            <button class="ode" name="sonuc" value="ode">Öde</button>
            <button name="sonuc" value="reddet">Reddet</button>
          </form>`,
        'kart',
      ),
    )
  })
  app.post('/api/odeme/:token/kart', async (c) => {
    const form = await formOku(c)
    const { talep } = linkBul(c)
    const taksitSayisi = rakam(form.taksit)
    const oran = taksitOrani(taksitSayisi)
    // From here to the end nothing waits: of two windows that pay at once, the second finds the request paid.
    if (talepDurumu(depo, talep) !== 'BEKLIYOR') return c.redirect(`/o/${talep.token}`, 303)
    // The request stays BEKLIYOR, so the patient can try again from the same link.
    if (form.sonuc !== 'ode' || !oran) return c.redirect(`/o/${talep.token}?hata=1`, 303)

    const komisyonTutar = kesintiTutari(talep.miktar, oran)
    Object.assign(talep, { durum: 'ODENDI', taksitSayisi, komisyonTutar, kartOzet: 'Deneme Kartı •••• 0001' })
    // The two amounts add up to what was asked: of 1000 with a cut of 30, 970 goes into miktar and
    // 30 into kesintiMiktar. The money is booked as held, with no release day known yet.
    odemeKaydet(depo, {
      hastaId: talep.hastaId,
      doktorId: talep.doktorId,
      tedaviTip: talep.tedaviTip,
      aciklama: talep.aciklama,
      odemeTarihi: bugun(),
      odemeTurId: depo.odemeTurler.find((t) => icerir(t.ad, 'online'))!.id,
      miktar: talep.miktar - komisyonTutar,
      kesintiMiktar: komisyonTutar,
      taksitSayisi,
      blokajda: true,
      blokeCozulmeTarihi: null,
    })
    return c.redirect(`/o/${talep.token}`, 303)
  })
  return app
}
