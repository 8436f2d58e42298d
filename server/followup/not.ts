/*
 * Lets the follow-up unit write notes about a patient to the clinic, the call centre, the
 * laboratory, a secretary or the doctor, or keep them for itself, and shows what became of them.
 * The channel of a note decides both its note type and its recipients, who are settled before the
 * note is stored. Inbox items point back to a note by refId and answers by parentNoteId, and the
 * tracking views join them on these. The same routes also keep the list of clinic supervisors, on
 * which the clinic channel and the copies depend.
 */
import { Hono } from 'hono'
import { hatCalisir } from '../channels/hat'
import { bolumdeMi } from '../../src/followup/bolumler'
import { NOT_KANALLARI, type NotKanali, type NotSonucu, type PlanHekimi } from '../../src/followup/not/kanallar'
import type { HtbBildirimKonusma, HtbBildirimTakip } from '../../src/followup/not/types'
import { notGrubu } from '../../src/followup/notlar'
import { denetimNotAd } from '../../src/shared/denetimNot'
import { grupla } from '../../src/shared/liste/liste'
import { tamAd as hastaAdi } from '../../src/shared/metin'
import { ailedenMi, htbMi } from '../../src/shared/oturum/roller'
import type { KullaniciKaydi } from '../cekirdek'
import { aralikOku, aralikta, govdeOku, metin, rakam, yolId } from '../girdi'
import { reddet } from '../hata'
import { kullaniciAdi, rolGerekli, subeGerekli, tamAd, type Baglam, type Ortam } from '../kimlik'
import type { BildirimKaydi } from '../mobile/bildirim'
import { denetimNotSil, denetimNotYaniti, denetimNotYaz, type DenetimNotKaydi } from '../patient/denetim'
import { hastaGerekli } from '../patient/hasta'
import {
  crmGerekli,
  crmSorumlusu,
  hekimHesaplari,
  kisiYaniti,
  klinikSorumlulari,
  labMuhataplari,
  planHekimi,
  rolAdlari,
  sekreterMi,
  sorumluIdler,
  subeKullanicilari,
  takipBirimindenMi,
} from '../patient/muhatap'
import type { HastaKaydi } from '../patient/tablolar'
import { sonOnce } from '../sira'
import type { Depo } from '../store'
import { bul, gerekli } from '../tablo'

const EN_UZUN = 1000
const kesinMi = (rol: string) => bolumdeMi(rol, ['KESIN'])
const yeniOnce = sonOnce('createDate')
/**
 * Looks at own keys only, so an inherited name such as "toString" in a request is not taken for a
 * channel. The lookup of the note type further down relies on this.
 */
const kanalMi = (kanal: string): kanal is NotKanali => Object.hasOwn(NOT_KANALLARI, kanal)
/**
 * Lets a stored note be recognised as a channel note by its type alone, since birimNotuMu doesn't
 * look for a channel name.
 */
const KANAL_TIPLERI = Object.values(NOT_KANALLARI).map((k) => k.noteType)

/** What the follow-up unit has written to others or for itself, without the answers. */
export const birimNotuMu = ({ parentNoteId, noteType, takipBiriminden }: DenetimNotKaydi) =>
  parentNoteId == null && KANAL_TIPLERI.includes(noteType) && takipBiriminden

export function notRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  // Membership of the unit is asked of the store for the current user, unlike rolGerekli, which
  // goes by a test on the role.
  const yazarGerekli = (c: Baglam) => {
    if (!takipBirimindenMi(depo, c.get('kullanici'))) reddet(403, 'Bu işlem için yetkiniz yok')
  }

  // Whom one can write to
  app.get('/api/v2/htb/onayli/hasta/:id/plan-hekim', (c) => {
    yazarGerekli(c)
    const hasta = hastaGerekli(c, depo)
    // Neither a plan doctor nor a call centre agent need exist. The answer then carries null,
    // empty names and sorumluAktif false instead of an error.
    const hekim = planHekimi(depo, hasta)
    const crm = crmSorumlusu(depo, hasta)
    const yanit: PlanHekimi = {
      hekimId: hekim?.id ?? null,
      hekimAd: hekim?.adSoyad ?? '',
      sorumluAd: crm ? tamAd(crm) : '',
      sorumluAktif: !!crm,
    }
    return c.json(yanit)
  })
  app.post('/api/v2/htb/onayli/lab-muhatap/list', async (c) => {
    yazarGerekli(c)
    // A missing id is passed on as -1, so the lookup still gets a number.
    const hasta = hastaGerekli(c, depo, rakam((await govdeOku(c)).hastaId) ?? -1)
    return c.json(labMuhataplari(depo, hasta).map((k) => ({ ad: tamAd(k) })))
  })
  // Takes the first fitting role of a user. Its result is used both as the role to show and as the
  // test of whether someone counts as clinic staff, so a change here also changes who can be made
  // a supervisor.
  const klinikRolu = (k: KullaniciKaydi) =>
    rolAdlari(depo, k).find((rol) => (ailedenMi(rol) && !htbMi(rol)) || rol === 'ROLE_KLINIK_SORUMLU')
  app.post('/api/v2/htb/kesinlesmemis/sube-personel', async (c) => {
    yazarGerekli(c)
    const subeId = subeGerekli(c, rakam((await govdeOku(c)).subeId))
    return c.json(
      subeKullanicilari(depo, subeId).flatMap((k) => {
        const rol = klinikRolu(k)
        return rol ? [{ ...kisiYaniti(k), rol, sekreter: sekreterMi(depo, k) }] : []
      }),
    )
  })

  // The clinic supervisors of a branch
  app.post('/api/v2/htb/kesinlesmemis/klinik-sorumlu/list', async (c) => {
    yazarGerekli(c)
    const subeId = subeGerekli(c, rakam((await govdeOku(c)).subeId))
    return c.json(
      klinikSorumlulari(depo, subeId).map(({ kayitId, kullanici }) => ({
        kayitId,
        ...kisiYaniti(kullanici),
        rol: klinikRolu(kullanici) ?? '',
      })),
    )
  })
  app.post('/api/v2/htb/kesinlesmemis/klinik-sorumlu/ekle', async (c) => {
    rolGerekli(c, kesinMi)
    const govde = await govdeOku(c)
    const subeId = subeGerekli(c, rakam(govde.subeId))
    const kullaniciId = rakam(govde.userId)
    // A missing userId equals no user's id and is refused here, which is what makes the non-null
    // assertion at the push below hold.
    if (!subeKullanicilari(depo, subeId).some((k) => k.id === kullaniciId && klinikRolu(k)))
      return reddet(400, 'Seçilen kişi bu şubede çalışmıyor')
    // Keeps a person from being listed twice for one branch. The same person may still supervise
    // several branches.
    if (klinikSorumlulari(depo, subeId).some((s) => s.kullanici.id === kullaniciId))
      return reddet(409, 'Bu kişi zaten klinik sorumlusu')
    depo.subeKlinikSorumlulari.push({ id: depo.yeniId(), subeId, kullaniciId: kullaniciId! })
    return c.json({})
  })
  app.post('/api/v2/htb/kesinlesmemis/klinik-sorumlu/sil', async (c) => {
    rolGerekli(c, kesinMi)
    const kayit = gerekli(depo.subeKlinikSorumlulari, rakam((await govdeOku(c)).id), 'Kayıt bulunamadı')
    // The branch is known only from the record, so access to it can't be checked before the record
    // has been found.
    subeGerekli(c, kayit.subeId)
    // The list is replaced by a new one, so a reference to the old array taken earlier would still
    // hold the removed entry.
    depo.subeKlinikSorumlulari = depo.subeKlinikSorumlulari.filter((s) => s !== kayit)
    return c.json({})
  })

  // Notes
  function alicilar(hasta: HastaKaydi, kanal: NotKanali, muhatap: number | null): number[] {
    // Turns a channel into user ids. A channel that is meant for somebody either yields at least
    // one id or refuses the request, so such a note is never stored without a reader. Only "takip"
    // gives an empty list, because the unit writes those for itself.
    switch (kanal) {
      case 'klinik': {
        const idler = sorumluIdler(depo, hasta)
        return idler.length ? idler : reddet(400, 'Bu şubede klinik sorumlusu tanımlı değil.')
      }
      case 'crm':
        return [crmGerekli(depo, hasta)]
      case 'lab': {
        const idler = labMuhataplari(depo, hasta).map((k) => k.id)
        return idler.length ? idler : reddet(400, 'Bu hastanın laboratuvarda işi yok.')
      }
      case 'sekreter': {
        // The chosen secretary is looked for among the staff of the patient's own branch, so an id
        // from another branch or of someone who is not a secretary is refused just like a missing
        // one.
        const sekreter = subeKullanicilari(depo, hasta.subeId).find((k) => k.id === muhatap && sekreterMi(depo, k))
        return [sekreter?.id ?? reddet(400, 'Lütfen sekreter seçin.')]
      }
      case 'hekim': {
        const hekim = planHekimi(depo, hasta)
        if (!hekim) return reddet(400, 'Bu hastanın plan hekimi yok — hekime not gönderilemez.')
        // A doctor and his user accounts are separate records. He may have several accounts, and
        // all of them receive the note, or none, which is refused with its own message.
        const idler = hekimHesaplari(depo, hekim.id).map((k) => k.id)
        return idler.length ? idler : reddet(400, `${hekim.adSoyad} adına açık kullanıcı hesabı yok — not ulaşmaz.`)
      }
      case 'takip':
        return []
    }
  }
  /** The messages go out over the lines of the patient's branch. */
  function whatsappGonder(hasta: HastaKaydi, aliciIdler: readonly number[]): NotSonucu {
    // Counting over the users rather than the ids means that someone named twice counts once. With
    // three recipients of whom two have a phone, wpHedef is 2, and wpGonderilen is 2 if the branch
    // has a working line and 0 if not.
    const wpHedef = depo.kullanicilar.filter((k) => aliciIdler.includes(k.id) && k.phone).length
    const hatVar = depo.wpHatlar.some((h) => h.subeId === hasta.subeId && hatCalisir(h))
    return { wpDenendi: true, wpGonderilen: hatVar ? wpHedef : 0, wpHedef }
  }
  // Both areas get the same two routes, so notes read and written from either screen behave alike.
  for (const bolge of ['onayli', 'kesinlesmemis']) {
    app.get(`/api/v2/htb/${bolge}/hasta/:id/notlar`, (c) => {
      yazarGerekli(c)
      const hasta = hastaGerekli(c, depo)
      const notlar = depo.denetimNotlari.filter((n) => n.hastaId === hasta.id)
      // The filter above has made a new array, so sorting in place leaves the stored order alone.
      return c.json(notlar.sort(yeniOnce).map((n) => denetimNotYaniti(depo, n)))
    })
    app.post(`/api/v2/htb/${bolge}/not-ekle`, async (c) => {
      yazarGerekli(c)
      const govde = await govdeOku(c)
      const hasta = hastaGerekli(c, depo, rakam(govde.hastaId) ?? -1)
      const kanal = metin(govde.kanal, 20)
      if (!kanalMi(kanal)) return reddet(400, 'Birim geçersiz')
      const icerik = metin(govde.icerik, EN_UZUN) || reddet(400, 'Not boş olamaz')
      // A copy to the clinic supervisors is made only for notes to the doctor or a secretary; on
      // other channels the wish is ignored.
      const kopyali = govde.ccKlinik === true && (kanal === 'hekim' || kanal === 'sekreter')
      // Must come before the note is written: a refusal in here leaves nothing behind. Missing
      // supervisors refuse the clinic channel, but for a copy they only mean that nobody is added.
      const aliciIdler = [
        ...alicilar(hasta, kanal, rakam(govde.muhatapUserId)),
        ...(kopyali ? sorumluIdler(depo, hasta) : []),
      ]
      const { noteType } = NOT_KANALLARI[kanal]
      const createdBy = c.get('kullanici').id
      const { id } = denetimNotYaz(depo, { hastaId: hasta.id, noteType, icerik, createdBy }, aliciIdler)
      const sonuc: NotSonucu =
        govde.wpGonder === true && kanal !== 'takip'
          ? whatsappGonder(hasta, aliciIdler)
          : { wpDenendi: false, wpGonderilen: 0, wpHedef: 0 }
      return c.json({ id, ...sonuc })
    })
  }
  /** A note belongs to whoever wrote it, and to the unit's manager. */
  function kendiNotu(c: Baglam): DenetimNotKaydi {
    yazarGerekli(c)
    const not = gerekli(depo.denetimNotlari, yolId(c), 'Not bulunamadı')
    hastaGerekli(c, depo, not.hastaId)
    // The patient's access check above applies to the manager as well; only authorship is waived
    // for that role.
    return not.createdBy === c.get('kullanici').id || c.get('rol') === 'ROLE_HTB_MANAGER'
      ? not
      : reddet(403, 'Başkasının yazdığı not değiştirilemez')
  }
  app.post('/api/v2/htb/kesinlesmemis/not/:id/guncelle', async (c) => {
    const not = kendiNotu(c)
    // An empty text is refused before the assignment takes place, so the old text survives.
    not.icerik = metin((await govdeOku(c)).icerik, EN_UZUN) || reddet(400, 'Not boş olamaz')
    return c.json(denetimNotYaniti(depo, not))
  })
  app.post('/api/v2/htb/kesinlesmemis/not/:id/sil', (c) => {
    denetimNotSil(depo, kendiNotu(c).id)
    return c.json({})
  })

  // What became of them
  /** The inbox items and the answers of each note. */
  function sonrasi() {
    // Both groupings are built once per request, which spares a search through all items and notes
    // for each note shown. Only items of source NOT are taken, since their refId is what is looked
    // up by note id.
    const gidenler = grupla(
      depo.bildirimler.filter((b) => b.kaynak === 'NOT'),
      (b) => b.refId,
    )
    // Notes that answer nothing are grouped under their empty parent, a key no lookup by note id
    // asks for.
    const cevaplar = grupla(depo.denetimNotlari, (n) => n.parentNoteId)
    return {
      hedefleri: (id: number) => gidenler.get(id) ?? [],
      cevaplari: (id: number) => cevaplar.get(id) ?? [],
    }
  }
  // Relies on the user of every inbox item still being in the store.
  const alici = (b: BildirimKaydi) => bul(depo.kullanicilar, b.kullaniciId)!

  app.get('/api/v2/htb/onayli/hasta/:id/bildirim-takip', (c) => {
    yazarGerekli(c)
    const hasta = hastaGerekli(c, depo)
    const { hedefleri, cevaplari } = sonrasi()
    // Answers are left out at the top level, as birimNotuMu wants no parent; they appear within
    // the note they belong to.
    const notlar = depo.denetimNotlari.filter((n) => n.hastaId === hasta.id && birimNotuMu(n))
    return c.json(
      notlar.sort(yeniOnce).map((not): HtbBildirimTakip => ({
        noteId: not.id,
        noteTypeAd: denetimNotAd(not.noteType),
        kanal: notGrubu(not.noteType),
        cevaplandiMi: cevaplari(not.id).length > 0,
        createDate: not.createDate,
        gonderenAd: kullaniciAdi(depo, not.createdBy),
        icerik: not.icerik,
        hedefler: hedefleri(not.id).map((b) => ({
          ad: tamAd(alici(b)),
          okundu: b.okunduMu,
          okumaTarih: b.okumaTarih ?? null,
        })),
        cevaplar: cevaplari(not.id).map((n) => ({
          noteId: n.id,
          noteTypeAd: denetimNotAd(n.noteType),
          yazanAd: kullaniciAdi(depo, n.createdBy),
          createDate: n.createDate,
          icerik: n.icerik,
        })),
      })),
    )
  })

  app.post('/api/v2/htb/bildirim/list', async (c) => {
    rolGerekli(c, htbMi)
    const { basTar, bitTar } = await govdeOku(c)
    const donem = aralikOku(basTar, bitTar)
    const subeIdler = c.get('subeIdler')
    // Doubles as the access filter: a note whose patient is deleted or outside the user's branches
    // finds no entry here and is dropped below.
    const hastalar = new Map(
      depo.hastalar.filter((h) => !h.silindi && subeIdler.includes(h.subeId)).map((h) => [h.id, h]),
    )
    const { hedefleri, cevaplari } = sonrasi()
    // Starts with the present members of the unit and grows while the threads are built. Someone
    // who wrote as a member and is no longer one is thus still among htbUsers.
    const yazanlar = new Set(depo.kullanicilar.flatMap((k) => (takipBirimindenMi(depo, k) ? k.id : [])))
    // This starts from the stored list itself, so it needs a sorted copy where the other routes
    // can sort their filtered one.
    const threads = depo.denetimNotlari.toSorted(yeniOnce).flatMap((not): HtbBildirimKonusma[] => {
      const hasta = hastalar.get(not.hastaId)
      // A follow-up record is written to nobody, who therefore owes no answer.
      if (!hasta || !aralikta(not.createDate, donem) || notGrubu(not.noteType) === 'Takip' || !birimNotuMu(not))
        return []
      yazanlar.add(not.createdBy)
      const muhataplar = hedefleri(not.id).map(alici)
      // The role is shown only where all recipients share one: two secretaries give their role, a
      // secretary and a supervisor give an empty text.
      const roller = new Set(muhataplar.flatMap((k) => bul(depo.roller, k.aktifRolId)?.ad ?? []))
      // Takes the last answer in stored order; the dates are not compared.
      const cevap = cevaplari(not.id).at(-1)
      return [
        {
          rootNotId: not.id,
          tarih: not.createDate,
          tipAd: denetimNotAd(not.noteType),
          gonderenAd: kullaniciAdi(depo, not.createdBy),
          muhatapAd: muhataplar.map(tamAd).join(', '),
          muhatapRol: roller.size === 1 ? [...roller][0] : '',
          hastaId: hasta.id,
          hastaAd: hastaAdi(hasta),
          subeAd: bul(depo.subeler, hasta.subeId)!.ad,
          notIcerik: not.icerik,
          cevaplandi: !!cevap,
          cevapIcerik: cevap?.icerik ?? null,
          cevapEden: cevap ? kullaniciAdi(depo, cevap.createdBy) : null,
          cevapTarih: cevap?.createDate ?? null,
        },
      ]
    })
    // Has to follow the building of the threads, which adds authors to yazanlar.
    const htbUsers = depo.kullanicilar.filter((k) => yazanlar.has(k.id)).map(kisiYaniti)
    return c.json({ threads, htbUsers })
  })
  return app
}
