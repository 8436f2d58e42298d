/*
 * Holds editable copies of an order's attributes, members and stage rows next to the values they
 * started from, and sends the server what differs. ac fills the copies from olcu, kaydet writes
 * attributes, members and stages in that order and then reads the order anew, and kaydedilmemis
 * measures the same differences. A stage row is compared with the record as it is now before it is
 * written, so a change made elsewhere is told before it is overwritten.
 */
import { inject, ref, type InjectionKey } from 'vue'
import { api, SoylenenHata } from '../../shared/api'
import { cakisanlar, degisenlerle, farklar, kayittaki, yazildiMi } from '../../shared/form/degisiklik'
import { useKayitIslemleri } from '../../shared/kayitIslemi'
import { useAlert } from '../../shared/pencere/useAlert'
import { anAlani, gunMetni, tireliZamanGoster } from '../../shared/tarih'
import { useTekDegisiklik } from '../../shared/tekKayit'
import { useListe } from '../../shared/yukle'
import { alinmaTipiAd, isAdi, oncelikAd, oncelikKodu, sonMu, type OlcuDurum } from '../olcu'
import type { LabIslemTip, LabKisi, Olcu, OlcuAsama } from '../types'
import { useUyeDuzenleme } from '../uyeDuzenleme'
import type { OlcuKart } from './useOlcuKart'

/**
 * Null becomes '' so that an untouched empty field equals its starting value; bosuYok turns ''
 * back into null on sending.
 */
const bilgiFormu = (olcu: Olcu) => ({
  tarih: gunMetni(olcu.tarih),
  alinmaTipi: olcu.alinmaTipi ?? '',
  renk: olcu.renk ?? '',
  abutmentTip: olcu.abutmentTip ?? '',
  takipTipi: oncelikKodu(olcu.takipTipi) ?? '',
})

/**
 * Shapes a server stage and an edited row alike, which makes the two comparable. Rows pass through
 * it a second time, so anAlani has to leave its own output unchanged.
 */
const asamaAlanlari = (a: Pick<OlcuAsama, 'durum' | 'baslamaTarih' | 'tarih' | 'aciklama' | 'userId'>) => ({
  durum: a.durum as OlcuDurum,
  baslamaTarih: anAlani(a.baslamaTarih),
  tarih: anAlani(a.tarih),
  aciklama: a.aciklama ?? '',
  userId: a.userId ?? null,
})
type AsamaAlanlari = ReturnType<typeof asamaAlanlari>
interface AsamaSatiri extends AsamaAlanlari {
  id: number
  userAdSoyad: string
  silindi: boolean
  /**
   * The server values this row was last matched with; differences and conflicts are measured from
   * here.
   */
  ilk: AsamaAlanlari
}
const asamaSatiri = (a: OlcuAsama): AsamaSatiri => ({
  ...asamaAlanlari(a),
  id: a.id,
  userAdSoyad: a.userAdSoyad,
  silindi: false,
  ilk: asamaAlanlari(a),
})
const asamadaki = kayittaki<OlcuAsama, AsamaAlanlari>(asamaAlanlari, {
  durum: ['Aşama', (a) => isAdi(a.durum)],
  baslamaTarih: ['Başlama', (a) => tireliZamanGoster(a.baslamaTarih)],
  tarih: ['Bitiş', (a) => tireliZamanGoster(a.tarih)],
  aciklama: 'Açıklama',
  userId: ['Yapan', (a) => a.userAdSoyad],
})
const asamaFarki = (s: AsamaSatiri) => farklar(asamaAlanlari(s), s.ilk)
const doluMu = (fark: object) => Object.keys(fark).length > 0

/** An emptied field clears the value. */
const bosuYok = <F extends object>(form: F) =>
  Object.fromEntries(Object.entries(form).map(([alan, deger]) => [alan, deger === '' ? null : deger]))

/**
 * The manager's edit mode: attributes, members and stage rows are edited on copies and saved together. A save that breaks
 * off leaves it open; the next one sends what is still missing.
 */
export function kartDuzenlemeKur({ olcuId, olcu, degisti, yenile }: Omit<OlcuKart, 'rol' | 'ac'>) {
  const acik = ref(false)
  const bilgi = ref(bilgiFormu({} as Olcu))
  let ilkBilgi = bilgi.value
  const uyeler = useUyeDuzenleme()
  const asamalar = ref<AsamaSatiri[]>([])

  const islemTipleri = useListe<LabIslemTip>((id) => `/api/v2/lab/olcu/lab-islem-tipler?olcuId=${id}`, {
    hataMetni: 'İşlem tipleri yüklenemedi',
  })
  const kisiler = useListe<LabKisi>(() => '/api/v2/lab/olcu/lab-user-list', { sessiz: true })

  function ac() {
    // A second call keeps the edits already made, which disAc relies on when the mode is open.
    if (acik.value) return
    bilgi.value = bilgiFormu(olcu.value)
    // A separate copy: the form writes into bilgi.value, and with a shared object no difference
    // would ever show.
    ilkBilgi = { ...bilgi.value }
    uyeler.ac(olcuId, olcu.value.uyeList)
    asamalar.value = olcu.value.asamaList.map(asamaSatiri)
    if (!islemTipleri.geldi.value) void islemTipleri.yukle(olcuId)
    if (!kisiler.geldi.value) void kisiler.yukle(olcuId)
    acikUye.value = null
    acik.value = true
  }

  /** The member whose dialog is open, by its row's key. */
  const acikUye = ref<number | null>(null)
  function disAc(no: number) {
    ac()
    acikUye.value = uyeler.satirlar.value.find((s) => !s.silindi && s.disNo === String(no))?.anahtar ?? null
  }

  const { mesgul, yap, oku, birKez, formuSorarakYaz } = useKayitIslemleri(yenile)
  const tekBilgi = useTekDegisiklik()
  const kayitliAsama = (id: number) => olcu.value.asamaList.find((a) => a.id === id)

  /** What was done on a stage meanwhile is told before it is written over; a deletion rests on all of it. */
  function asamaGorulmusOlmali(s: AsamaSatiri) {
    const kayitli = kayitliAsama(s.id)
    if (!kayitli) return
    const simdi = asamaAlanlari(kayitli)
    const bizimki = asamaAlanlari(s)
    // An edit clashes on fields that both sides changed, a deletion on any field changed since
    // ilk.
    const cakisan = s.silindi ? Object.keys(farklar(simdi, s.ilk)) : cakisanlar(bizimki, s.ilk, simdi)
    // Done before the throw, so that a repeated save goes through: with ilk 'a', ours 'b' and
    // theirs 'c' in aciklama, the first save warns and sets ilk to 'c'; the second finds no
    // further change and sends 'b'.
    Object.assign(s, degisenlerle(bizimki, s.ilk, simdi), { ilk: simdi })
    if (!cakisan.length) return
    const neler = (cakisan as (keyof AsamaAlanlari)[]).map((alan) => asamadaki(alan, kayitli)).join(', ')
    throw new SoylenenHata(
      `“${isAdi(simdi.durum)}” aşaması bu arada değişti (${neler}). Yeniden kaydederseniz sizin girdiğiniz geçerli olur.`,
    )
  }
  async function asamaKaydet(s: AsamaSatiri) {
    if (!s.silindi && !doluMu(asamaFarki(s))) return
    asamaGorulmusOlmali(s)
    const adres = `/api/v2/lab/olcu/asama/${s.id}`
    if (s.silindi) {
      // The second function looks the stage up in the order, so a deletion already carried out is
      // recognised by the stage's absence.
      await birKez(
        () => api.post(`${adres}/sil`),
        () => !kayitliAsama(s.id),
      )
      // Dropped only after the request succeeded; until then the mark stays for the next save.
      asamalar.value = asamalar.value.filter(({ id }) => id !== s.id)
      return
    }
    await birKez(
      () => api.post(`${adres}/guncelle`, bosuYok(asamaFarki(s))),
      () => {
        const kayitli = kayitliAsama(s.id)
        return !!kayitli && yazildiMi(asamaAlanlari(s), s.ilk, asamaAlanlari(kayitli))
      },
    )
    // Moves the starting point up, so that a later save after a break-off skips this row.
    s.ilk = asamaAlanlari(s)
  }
  async function kaydet() {
    // Checked before the first request, so nothing is stored while a member is incomplete.
    const eksik = uyeler.eksik()
    if (eksik) return useAlert().showToast(eksik, 'warning')
    const bilgiYazimi = formuSorarakYaz(
      { form: bilgi.value, ilk: ilkBilgi },
      () => olcu.value,
      bilgiFormu,
      (govde) => api.post(`/api/v2/lab/olcu/${olcuId}/meta-guncelle`, bosuYok(govde)),
      kayittaki(bilgiFormu, {
        tarih: 'Tarih',
        alinmaTipi: ['Alınma Tipi', (o) => alinmaTipiAd(o.alinmaTipi)],
        renk: 'Renk',
        abutmentTip: ['Abutment Tip', (o) => o.abutmentTipStr],
        takipTipi: ['Öncelik', (o) => oncelikAd(o.takipTipi)],
      }),
    )
    await yap({
      soru: bilgiYazimi.soru,
      async istek() {
        await tekBilgi(bilgiYazimi.gonder, () => oku().then(bilgiYazimi.yapildi))
        await uyeler.kaydet()
        // One at a time: a conflict in one row stops those after it, while the rows before it keep
        // their new ilk.
        for (const s of [...asamalar.value]) await asamaKaydet(s)
        await yenile()
      },
      oldu: 'Kaydedildi',
      olmadi: 'Kayıt hatası',
      sonra: () => (acik.value = false),
      olmayinca: () => void yenile(),
    })
    // A part of it may have been stored all the same.
    degisti()
  }
  /** Leaving now would lose what was edited. */
  const kaydedilmemis = () =>
    acik.value &&
    (doluMu(farklar(bilgi.value, ilkBilgi)) ||
      uyeler.bekleyenVar() ||
      asamalar.value.some((s) => s.silindi || doluMu(asamaFarki(s))))
  return {
    acik,
    bilgi,
    uyeler,
    asamalar,
    /** What the clinic has decided keeps its history. */
    asamalarKilitli: () => sonMu(olcu.value.durum),
    islemTipleri,
    kisiler,
    mesgul,
    acikUye,
    ac,
    disAc,
    kaydedilmemis,
    vazgec: () => (acik.value = false),
    kaydet,
  }
}
type KartDuzenleme = ReturnType<typeof kartDuzenlemeKur>
export const KART_DUZENLEME: InjectionKey<KartDuzenleme> = Symbol('kartDuzenleme')
/**
 * Works only below a component that provides KART_DUZENLEME; elsewhere inject yields undefined,
 * although the type says otherwise.
 */
export const useKartDuzenleme = () => inject(KART_DUZENLEME)!
