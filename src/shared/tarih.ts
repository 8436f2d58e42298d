import {
  addMonths,
  differenceInCalendarDays,
  endOfMonth,
  format,
  formatISO,
  isValid,
  startOfMonth,
  startOfWeek,
} from 'date-fns'

/**
 * A day travels as yyyy-mm-dd made from local parts. Records may also carry a local date-time or a moment in UTC;
 * both are read as the local day they fall on.
 */
export type Gun = string

export function tarihOku(deger: unknown): Date | null {
  if (deger == null || deger === '') return null
  let tarih: Date
  if (deger instanceof Date) tarih = deger
  else if (typeof deger === 'number') tarih = new Date(deger)
  else {
    const metin = String(deger)
    // Browsers make a date of nearly any text: "05.06.2026" would be 6 May, and 31 February a day in March.
    const gun = /^(\d{4})-(\d{2})-(\d{2})(?=$|[T ])/.exec(metin)
    // A year typed with two digits arrives as 0026, which would become 1926; after 9999 days can't be compared as texts.
    if (!gun || +gun[1] < 1900 || +gun[1] > 2100) return null
    const gunBasi = new Date(+gun[1], +gun[2] - 1, +gun[3])
    if (gunBasi.getMonth() !== +gun[2] - 1 || gunBasi.getDate() !== +gun[3]) return null
    tarih = metin.length === 10 ? gunBasi : new Date(metin.replace(' ', 'T'))
  }
  return isValid(tarih) ? tarih : null
}

const gunYaz = (tarih: Date): Gun => formatISO(tarih, { representation: 'date' })
export const gunMetni = (deger: unknown): Gun => {
  const tarih = tarihOku(deger)
  return tarih ? gunYaz(tarih) : ''
}
export const bugun = (): Gun => gunYaz(new Date())
export const simdiMetni = () => format(new Date(), 'yyyy-MM-dd HH:mm:ss')
export const gunMu = (metin: unknown): metin is Gun =>
  typeof metin === 'string' && /^\d{4}-\d{2}-\d{2}$/.test(metin) && tarihOku(metin) !== null

const yaz = (deger: unknown, kalip: string, bos: string) => {
  const tarih = tarihOku(deger)
  return tarih ? format(tarih, kalip) : bos
}
/** 31.12.2026 */
export const tarihGoster = (deger: unknown, bos = '') => yaz(deger, 'dd.MM.yyyy', bos)
/** 5.6.2026 */
export const yalinTarihGoster = (deger: unknown, bos = '') => yaz(deger, 'd.M.yyyy', bos)
/** 05 Mart 2026 */
export const uzunTarihGoster = (deger: unknown, bos = '') =>
  tarihOku(deger)?.toLocaleDateString('tr-TR', { day: '2-digit', month: 'long', year: 'numeric' }) ?? bos
/** 31.12.26 */
export const ikiHaneYilGoster = (deger: unknown, bos = '') => yaz(deger, 'dd.MM.yy', bos)
/** 31.12.26 14:05 */
export const kisaTarihSaatGoster = (deger: unknown, bos = '') => yaz(deger, 'dd.MM.yy HH:mm', bos)
/** 31.12.2026 14:05 */
export const tarihSaatGoster = (deger: unknown, bos = '') => yaz(deger, 'dd.MM.yyyy HH:mm', bos)
/** 31-12-2026 14:05 */
export const tireliZamanGoster = (deger: unknown, bos = '') => yaz(deger, 'dd-MM-yyyy HH:mm', bos)
/** 2026-12-31T14:05, as a date-time field holds it */
export const anAlani = (deger: unknown) => yaz(deger, "yyyy-MM-dd'T'HH:mm", '')
/** 31.12 */
export const gunAyGoster = (deger: unknown, bos = '') => yaz(deger, 'dd.MM', bos)
/** 14:05 */
export const saatGoster = (deger: unknown, bos = '') => yaz(deger, 'HH:mm', bos)

const AYLAR = 'Ocak Şubat Mart Nisan Mayıs Haziran Temmuz Ağustos Eylül Ekim Kasım Aralık'.split(' ')
const GUNLER = 'Pazar Pazartesi Salı Çarşamba Perşembe Cuma Cumartesi'.split(' ')
const KISA_GUNLER = 'Paz Pzt Sal Çar Per Cum Cmt'.split(' ')
const adiyla = (deger: unknown, yazan: (tarih: Date) => string, bos: string) => {
  const tarih = tarihOku(deger)
  return tarih ? yazan(tarih) : bos
}
const kisaAy = (tarih: Date) => AYLAR[tarih.getMonth()].slice(0, 3)

/** 2026-06 */
export const donemMetni = (yil: number, ay: number) => `${yil}-${String(ay).padStart(2, '0')}`
/** Haziran, of the number 6 */
export const ayAdi = (ay: unknown) => AYLAR[Number(ay) - 1] ?? ''
/** Haziran 2026 */
export const ayYilGoster = (deger: unknown, bos = '') =>
  adiyla(deger, (t) => `${AYLAR[t.getMonth()]} ${t.getFullYear()}`, bos)
/** Haz 2026 */
export const kisaAyYilGoster = (deger: unknown, bos = '') =>
  adiyla(deger, (t) => `${kisaAy(t)} ${t.getFullYear()}`, bos)
/** 5 Haz */
export const gunKisaAyGoster = (deger: unknown, bos = '') => adiyla(deger, (t) => `${t.getDate()} ${kisaAy(t)}`, bos)
/** Pazartesi */
export const gunAdi = (deger: unknown, bos = '') => adiyla(deger, (t) => GUNLER[t.getDay()], bos)
/** Pzt */
export const kisaGunAdi = (deger: unknown, bos = '') => adiyla(deger, (t) => KISA_GUNLER[t.getDay()], bos)
/** 5 Haziran 2026 Cuma */
export const gunluTarihGoster = (deger: unknown, bos = '') =>
  adiyla(deger, (t) => `${t.getDate()} ${ayYilGoster(t)} ${gunAdi(t)}`, bos)
/** 05 Haz 26 Cum 14:30 */
export const kisaZamanGoster = (deger: unknown, bos = '') =>
  adiyla(deger, (t) => `${format(t, 'dd')} ${kisaAy(t)} ${format(t, 'yy')} ${kisaGunAdi(t)} ${saatGoster(t)}`, bos)

/** Whole days from the first day to the second; nothing when either is unreadable. */
export function gunFarki(ilk: unknown, son: unknown): number | null {
  const a = tarihOku(ilk)
  const b = tarihOku(son)
  return a && b ? differenceInCalendarDays(b, a) : null
}

export const gunEkle = (gun: unknown, adet: number): Gun => {
  const tarih = tarihOku(gun)
  return tarih ? gunMetni(new Date(tarih.getFullYear(), tarih.getMonth(), tarih.getDate() + adet)) : ''
}
/** Months are counted from the first day, so that 31 January goes on to 28 February and then to 31 March. */
export const ayEkle = (gun: unknown, adet: number): Gun => {
  const tarih = tarihOku(gun)
  return tarih ? gunMetni(addMonths(tarih, adet)) : ''
}
export const ayBasi = (gun: unknown = new Date()): Gun => gunMetni(startOfMonth(tarihOku(gun) ?? new Date()))
export const aySonu = (gun: unknown = new Date()): Gun => gunMetni(endOfMonth(tarihOku(gun) ?? new Date()))
export const haftaBasi = (gun: unknown = new Date()): Gun =>
  gunMetni(startOfWeek(tarihOku(gun) ?? new Date(), { weekStartsOn: 1 }))

/**
 * Why nothing can have been paid or done on this day; empty when it can. One wrong digit in the year takes a day further
 * away than anybody enters it late.
 */
export function gecmisGunHatasi(gun: Gun): string {
  if (!gunMu(gun)) return 'Tarih giriniz'
  if (gun > bugun()) return 'Tarih bugünden sonra olamaz.'
  return gun < ayEkle(bugun(), -60) ? 'Tarih en çok beş yıl öncesi olabilir.' : ''
}

/** Why nothing can be planned for this day: it would be missed at once, or its year is a slip. */
export function gelecekGunHatasi(gun: Gun): string {
  if (!gunMu(gun)) return 'Tarih giriniz'
  if (gun < bugun()) return 'Tarih bugünden önce olamaz.'
  return gun > gunEkle(bugun(), 730) ? 'Tarih en çok iki yıl sonrası olabilir.' : ''
}

/** Age on the calendar: one year more only from the birthday on. */
export function yas(dogumTarihi: unknown): number | null {
  const dogum = tarihOku(dogumTarihi)
  if (!dogum) return null
  const simdi = new Date()
  const once = simdi.getMonth() * 31 + simdi.getDate() < dogum.getMonth() * 31 + dogum.getDate()
  const sonuc = simdi.getFullYear() - dogum.getFullYear() - (once ? 1 : 0)
  return sonuc >= 0 ? sonuc : null
}
