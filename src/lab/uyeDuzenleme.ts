import { computed, ref } from 'vue'
import { api, belirsizMi, SoylenenHata } from '../shared/api'
import { para, sayi } from '../shared/bicim'
import { cakisanlar, farklar, formaAl, kayittaki } from '../shared/form/degisiklik'
import { useUser } from '../shared/oturum/user'
import { disNoKisa, disNoKodu } from '../treatment/dis/disNo'
import { uyeDurumAd } from './kart/uyeler'
import type { UyeDurum } from './olcu'
import type { Olcu, OlcuUye } from './types'

interface UyeAlanlari {
  disNo: string
  labIslemTipId: number | null
  durum: UyeDurum | ''
  /** An emptied number field holds an empty text. */
  ucret: number | ''
}
type KayitliUye = Pick<OlcuUye, 'id'> & { [A in keyof UyeAlanlari]: OlcuUye[A] | null } & { deleted?: 0 | 1 | null }

/** One member in an editor. */
export interface UyeSatiri extends UyeAlanlari {
  /** Stays the same while the row is edited and after it was saved. */
  anahtar: number
  /** None until the row is known to be on the server. */
  id: number | null
  silindi: boolean
  secili: boolean
  /** The stored member as the person has seen it. */
  ilk: UyeAlanlari | null
  /** What was last sent to add it, and whether the server has said yes to that. */
  gonderilen: UyeAlanlari | null
  eklendi: boolean
}

let sonAnahtar = 0
const satir = (alanlar: Partial<UyeAlanlari>, ek: Partial<UyeSatiri> = {}): UyeSatiri => ({
  anahtar: ++sonAnahtar,
  id: null,
  disNo: '',
  labIslemTipId: null,
  durum: '',
  ucret: 0,
  ...alanlar,
  silindi: false,
  secili: false,
  ilk: null,
  gonderilen: null,
  eklendi: false,
  ...ek,
})

/** The values as they are stored and compared. */
const alanlari = (uye: { [A in keyof UyeAlanlari]?: UyeAlanlari[A] | null }): UyeAlanlari => ({
  disNo: disNoKodu(uye.disNo ?? ''),
  labIslemTipId: uye.labIslemTipId ?? null,
  durum: uye.durum ?? '',
  ucret: sayi(uye.ucret),
})
const kayitliSatir = (uye: KayitliUye) => satir(alanlari(uye), { id: uye.id, ilk: alanlari(uye) })
const ayniMi = (a: UyeAlanlari, b: UyeAlanlari) => !Object.keys(farklar(a, b)).length
const canlilar = (uyeler: readonly KayitliUye[]) => uyeler.filter((uye) => !uye.deleted)
/** Not yet on the server, as far as is known. */
export const yeniMi = (s: UyeSatiri) => s.id === null && !s.eklendi
const gonderilecekMi = (s: UyeSatiri) =>
  s.id === null ? !s.eklendi && !s.silindi : s.silindi || !ayniMi(alanlari(s), s.ilk!)

/**
 * The editor's rows after a save that broke off, on the members as they are stored by then: what was added gets its id
 * and is not added again, what was changed and not yet saved stays as the person left it.
 */
function uzlastir(satirlar: readonly UyeSatiri[], kayitlilar: readonly KayitliUye[]): UyeSatiri[] {
  const bilinen = new Set(satirlar.map((s) => s.id))
  const yabancilar = canlilar(kayitlilar).filter((uye) => !bilinen.has(uye.id))

  const kalanlar = satirlar.flatMap((s): UyeSatiri[] => {
    if (s.id === null && !s.gonderilen) return [s]
    const yer = yabancilar.findIndex((uye) => s.id === null && ayniMi(alanlari(uye), s.gonderilen!))
    const uye = s.id === null ? yabancilar.splice(yer, yer < 0 ? 0 : 1)[0] : kayitlilar.find(({ id }) => id === s.id)
    // Somebody else has deleted it, or the server keeps it in other words: then it stands among those below.
    if (!uye) return s.id === null && !s.eklendi ? [s] : []
    const gorulen = s.ilk ?? s.gonderilen!
    const { form, temel } = formaAl(alanlari(s), gorulen, alanlari(uye))
    const ilk = s.silindi ? gorulen : temel
    return [{ ...s, ...form, id: uye.id, ilk, gonderilen: null, eklendi: false }]
  })
  return [...kalanlar, ...yabancilar.map(kayitliSatir)]
}

const uyedeki = kayittaki<OlcuUye, UyeAlanlari>(alanlari, {
  disNo: ['Diş', (uye) => disNoKisa(uye.disNo)],
  labIslemTipId: ['İşlem', (uye) => uye.islemTipAd],
  durum: ['Durum', (uye) => uyeDurumAd(uye.durum)],
  ucret: ['Ücret', (uye) => para(uye.ucret)],
})
/** What somebody else has done to a member that the person is about to change; a deletion rests on all of it. */
function baskasininki(s: UyeSatiri, uye: OlcuUye | undefined): string[] {
  if (!uye) return s.silindi ? [] : ['silindi']
  const simdi = alanlari(uye)
  const alanlar = s.silindi ? Object.keys(farklar(simdi, s.ilk!)) : cakisanlar(alanlari(s), s.ilk!, simdi)
  return (alanlar as (keyof UyeAlanlari)[]).map((alan) => uyedeki(alan, uye))
}

interface Duzenleme {
  olcuId: number
  satirlar: UyeSatiri[]
  yarimKaldi: boolean
}
/** Edits, by their order, that broke off without anybody knowing what was stored: the next editor goes on with them. */
const acikDuzenlemeler = new Map<string, Duzenleme>()
const anahtari = (olcuId: number) => `${useUser().user?.id}/${olcuId}`

/** The members of one order while they are edited together; `kaydet` sends what has changed, step by step. */
export function useUyeDuzenleme() {
  const duzenleme = ref<Duzenleme>({ olcuId: 0, satirlar: [], yarimKaldi: false })
  const satirlar = computed(() => duzenleme.value.satirlar)
  const secilenler = computed(() => satirlar.value.filter((s) => s.secili && !s.silindi))

  function ac(olcuId: number, uyeler: readonly KayitliUye[]) {
    const acik = acikDuzenlemeler.get(anahtari(olcuId))
    duzenleme.value = acik ?? { olcuId, satirlar: canlilar(uyeler).map(kayitliSatir), yarimKaldi: false }
    if (acik) void uzlas(duzenleme.value).catch(() => {})
  }
  /** Adds a row at the end, or right after another one, and answers it. */
  function ekle(alanlar: Partial<UyeAlanlari> = {}, sonra?: UyeSatiri): UyeSatiri {
    const yer = sonra ? satirlar.value.findIndex((s) => s.anahtar === sonra.anahtar) + 1 : satirlar.value.length
    satirlar.value.splice(yer, 0, satir(alanlar))
    return satirlar.value[yer]
  }
  /** A row that was never sent goes at once, a stored one when the editor is saved. */
  function sil(s: UyeSatiri) {
    if (s.id === null && !s.gonderilen) cikar(duzenleme.value, s)
    else Object.assign(s, { silindi: true, secili: false })
  }
  /** Why the rows can't be saved as they are. */
  function eksik(): string {
    const ilk = satirlar.value.find((s) => yeniMi(s) && !s.silindi && (!s.disNo.trim() || !s.labIslemTipId))
    if (!ilk) return ''
    return ilk.disNo.trim() ? 'Yeni üye için işlem tipi zorunlu' : 'Yeni üye için diş no zorunlu'
  }
  /** Something here is not stored yet. */
  const bekleyenVar = () => satirlar.value.some(gonderilecekMi)
  /** Fails with the first request that fails; the next call sends only what is still missing. */
  async function kaydet() {
    // Another order may be opened meanwhile: this save goes on with its own.
    const d = duzenleme.value
    if (d.yarimKaldi || bekleyenVar()) await gorulmusOlmali(d)
    for (let s = d.satirlar.find(gonderilecekMi); s; s = d.satirlar.find(gonderilecekMi)) {
      const { anahtar } = s
      try {
        await gonder(d, s)
      } catch (hata) {
        d.yarimKaldi = true
        const belirsiz = belirsizMi(hata)
        if (!belirsiz) s.gonderilen = null
        const okundu = await uzlas(d).then(
          () => true,
          () => false,
        )
        const bekliyor = d.satirlar.some((kalan) => kalan.anahtar === anahtar && gonderilecekMi(kalan))
        // An answer that got lost is no failure when the change is there.
        if (belirsiz && okundu && !bekliyor) continue
        if (belirsiz) acikDuzenlemeler.set(anahtari(d.olcuId), d)
        throw hata
      }
    }
    d.yarimKaldi = false
    acikDuzenlemeler.delete(anahtari(d.olcuId))
  }
  return { satirlar, secilenler, ac, ekle, sil, eksik, bekleyenVar, kaydet }
}

function cikar(d: Duzenleme, { anahtar }: UyeSatiri) {
  d.satirlar = d.satirlar.filter((s) => s.anahtar !== anahtar)
}
async function uzlas(d: Duzenleme): Promise<OlcuUye[]> {
  const { data } = await api.get<Olcu>(`/api/v2/lab/olcu/${d.olcuId}/detay`)
  d.satirlar = uzlastir(d.satirlar, data.uyeList)
  return data.uyeList
}
/** Nothing is written over what a colleague or the clinic has changed since, before that was told. */
async function gorulmusOlmali(d: Duzenleme) {
  const onceki = d.satirlar
  const uyeler = await uzlas(d).catch(() => {
    throw new SoylenenHata('Üyelerin son hali okunamadı, bu yüzden hiçbir şey gönderilmedi. Yeniden deneyin.')
  })
  const uyesi = ({ id }: UyeSatiri) => uyeler.find((uye) => uye.id === id)
  const yabancilar = d.satirlar.filter((s) => !onceki.some(({ anahtar }) => anahtar === s.anahtar))
  const eklendiMi = ({ disNo, labIslemTipId }: UyeSatiri) =>
    yabancilar.some((y) => y.disNo === disNoKodu(disNo) && y.labIslemTipId === labIslemTipId)
  const degisenler = onceki.filter(gonderilecekMi).flatMap((s) => {
    const neler = s.id !== null ? baskasininki(s, uyesi(s)) : eklendiMi(s) ? ['başkası da ekledi'] : []
    return neler.length ? `${disNoKisa(disNoKodu(s.ilk?.disNo ?? s.disNo))} (${neler.join(', ')})` : []
  })
  if (!degisenler.length) return
  for (const s of d.satirlar) {
    const uye = uyesi(s)
    if (uye) s.ilk = alanlari(uye)
  }
  throw new SoylenenHata(
    `Bu arada değişen üyeler: ${degisenler.join('; ')}. Üyeler henüz kaydedilmedi; yeniden kaydederseniz sizin girdiğiniz geçerli olur.`,
  )
}
async function gonder(d: Duzenleme, s: UyeSatiri) {
  if (s.id === null) {
    const yeni = alanlari(s)
    yeni.durum ||= 'A'
    Object.assign(s, yeni, { gonderilen: yeni })
    await api.post(`/api/v2/lab/olcu/${d.olcuId}/uye/ekle`, yeni)
    s.eklendi = true
  } else if (s.silindi) {
    await api.post(`/api/v2/lab/olcu/uye/${s.id}/sil`)
    cikar(d, s)
  } else {
    const simdi = alanlari(s)
    await api.post(`/api/v2/lab/olcu/uye/${s.id}/guncelle`, farklar(simdi, s.ilk!))
    s.ilk = simdi
  }
}

/** What a toolbar or a group's dialog sets on several members; an empty field changes nothing. */
interface TopluUyeDegisimi {
  labIslemTipId: number | null
  durum: UyeDurum | ''
  ucret: number | ''
}
export const bosDegisim = (): TopluUyeDegisimi => ({ labIslemTipId: null, durum: '', ucret: '' })
/** Answers false when there is nothing to set. */
export function uyelereYaz(satirlar: readonly UyeSatiri[], degisim: TopluUyeDegisimi): boolean {
  const dolu = Object.fromEntries(Object.entries(degisim).filter(([, deger]) => deger !== null && deger !== ''))
  for (const s of satirlar) if (!s.silindi) Object.assign(s, dolu)
  return Object.keys(dolu).length > 0
}
