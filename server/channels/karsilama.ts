/*
 * Manages the automatic greetings of the messaging lines and sends them. The routes list, save and
 * delete the records, which belong to a line through hatId. karsila reads the same records when a
 * candidate writes: it finds the agent's line, checks that it can send and that the waiting days
 * are over, then adds the greeting to depo.chatMesajlari and counts it on the record.
 * karsilamaDemo replaces the whole list and needs the lines to exist first.
 */
import { Hono } from 'hono'
import type { Karsilama } from '../../src/channels/hat/types'
import { gunFarki, simdiMetni, gunEkle, bugun } from '../../src/shared/tarih'
import type { AdayKaydi } from '../crm/tablolar'
import { govdeOku, metin, rakam } from '../girdi'
import { reddet } from '../hata'
import { kullaniciAdi, rolGerekli, type Baglam, type Ortam } from '../kimlik'
import type { Depo } from '../store'
import { bul, gerekli } from '../tablo'
import { hatCalisir } from './hat'

/** What a line answers by itself to whoever writes to it. */
export interface KarsilamaKaydi {
  id: number
  /**
   * The save route looks a record up by this id and changes it, instead of adding a second one for
   * the same line.
   */
  hatId: number
  aktif: 0 | 1
  /**
   * Whole days, 0 to 365, that must have passed since the last outgoing message to the candidate.
   * With 0 even an answer sent today does not hold the greeting back.
   */
  beklemeGun: number
  metin: string
  /**
   * Null until the first greeting. karsila sets it together with gonderimSayisi.
   */
  sonGonderim: string | null
  gonderimSayisi: number
}

const yetki = (c: Baglam) => rolGerekli(c, (rol) => rol === 'ROLE_ADMIN' || rol === 'ROLE_DIJITAL_MANAGER')

export function karsilamaRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.post('/api/crm/hat-karsilama/list', (c) => {
    yetki(c)
    return c.json(
      depo.wpHatlar.map((hat): Karsilama => {
        // A line without a record still gets a row, switched off. Its id is undefined, which JSON
        // leaves out, so the caller can tell it from a saved one.
        const { id, ...karsilama } = depo.karsilamalar.find((k) => k.hatId === hat.id) ?? {
          id: undefined,
          hatId: hat.id,
          aktif: 0,
          beklemeGun: null,
          metin: '',
          sonGonderim: null,
          gonderimSayisi: 0,
        }
        return {
          id,
          ...karsilama,
          sorumluAd: kullaniciAdi(depo, hat.sorumluId),
          subeAd: bul(depo.subeler, hat.subeId)?.ad ?? '',
          telefonNo: hat.telefonNo,
          hatAktif: hat.active,
        }
      }),
    )
  })
  app.post('/api/crm/hat-karsilama/kaydet', async (c) => {
    yetki(c)
    const govde = await govdeOku(c)
    const hat = gerekli(depo.wpHatlar, rakam(govde.hatId), 'Hat bulunamadı')
    const aktif = rakam(govde.aktif) === 1 ? 1 : 0
    const yazi = metin(govde.metin)
    // An empty text is accepted while the greeting is off. The waiting days below are checked in
    // both cases.
    if (aktif && !yazi) reddet(400, 'Karşılama açıkken metin boş olamaz.')
    const beklemeGun = rakam(govde.beklemeGun)
    if (beklemeGun === null || !Number.isInteger(beklemeGun) || beklemeGun < 0 || beklemeGun > 365)
      return reddet(400, 'Bekleme günü 0-365 arasında olmalı.')
    const alanlar = { aktif, beklemeGun, metin: yazi } as const
    const eski = depo.karsilamalar.find((k) => k.hatId === hat.id)
    // alanlar holds neither id nor the sending figures, so an edited greeting keeps its history;
    // only a first save starts at 0.
    if (eski) Object.assign(eski, alanlar)
    else depo.karsilamalar.push({ id: depo.yeniId(), hatId: hat.id, ...alanlar, sonGonderim: null, gonderimSayisi: 0 })
    return c.json({})
  })
  app.post('/api/crm/hat-karsilama/sil', async (c) => {
    yetki(c)
    const id = rakam((await govdeOku(c)).id)
    if (!depo.karsilamalar.some((k) => k.id === id)) reddet(404, 'Karşılama kaydı bulunamadı')
    depo.karsilamalar = depo.karsilamalar.filter((k) => k.id !== id)
    return c.json({})
  })
  return app
}

/** Greets who has just written, unless the agent is already in a conversation with them. */
export function karsila(depo: Depo, aday: AdayKaydi): void {
  // Takes the agent's first line in store order. If that one cannot send or has no active
  // greeting, no other line is tried.
  const hat = depo.wpHatlar.find((h) => h.sorumluId === aday.sorumluId)
  const karsilama = hat && hatCalisir(hat) && depo.karsilamalar.find((k) => k.hatId === hat.id && k.aktif)
  if (!karsilama) return
  // The last in store order, whether an agent wrote it or it was itself a greeting.
  const sonGiden = depo.chatMesajlari.findLast((m) => m.adayId === aday.id && m.mesajType === 1)
  // With beklemeGun 14, an answer from 5 days ago keeps the line silent (5 < 14), and one from 14
  // days ago lets it greet again. A candidate who was never answered is greeted at once.
  if (sonGiden && gunFarki(sonGiden.createDate, bugun())! < karsilama.beklemeGun) return
  karsilama.sonGonderim = simdiMetni()
  karsilama.gonderimSayisi++
  depo.chatMesajlari.push({
    id: depo.yeniId(),
    adayId: aday.id,
    mesajType: 1,
    messageFromPhone: hat.telefonNo,
    content: karsilama.metin,
    createDate: karsilama.sonGonderim,
    userId: null,
  })
}

/** Greetings that are at work, silent for days, never sent and switched off; the last line has none. */
export function karsilamaDemo(depo: Depo) {
  const SELAM =
    'Merhaba 👋 Diş kliniğimize yazdığınız için teşekkür ederiz.\n\nSize en hızlı şekilde yardımcı olabilmemiz için hangi tedaviyi düşündüğünüzü yazar mısınız? 🦷'
  // Columns: aktif, beklemeGun, days since the last greeting (null for never) and the number sent.
  const durumlar = [
    [1, 14, 0, 128],
    [1, 7, 5, 41],
    [1, 14, null, 0],
    [0, 30, 60, 12],
  ] as const
  // Row i goes to line i, and a row without a line is dropped, so a store with fewer lines gets
  // fewer greetings.
  depo.karsilamalar = durumlar.flatMap(([aktif, beklemeGun, gunOnce, gonderimSayisi], i) => {
    const hat = depo.wpHatlar[i]
    // slice(11) keeps the time of day, so a 5 means five days ago at the present hour.
    const sonGonderim = gunOnce === null ? null : `${gunEkle(bugun(), -gunOnce)} ${simdiMetni().slice(11)}`
    return hat
      ? [{ id: depo.yeniId(), hatId: hat.id, aktif, beklemeGun, metin: SELAM, sonGonderim, gonderimSayisi }]
      : []
  })
}
