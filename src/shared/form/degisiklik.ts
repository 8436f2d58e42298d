import { buyukHarf } from '../metin'
import type { SoruSecenek } from '../pencere/useAlert'
import { gunMu, tarihGoster } from '../tarih'

// A save writes what the person changed onto the record as it is now. `temel` is the form as the record filled it when
// the person saw it, `simdi` as the record would fill it now.

const metni = (deger: unknown) => String(deger ?? '').trim()
/** The server may trim a text or put it in capitals. */
const ayni = (a: unknown, b: unknown) => buyukHarf(metni(a)) === buyukHarf(metni(b))
const alanlar = <F extends object>(form: F) => Object.keys(form) as (keyof F & string)[]

/** The fields of the first form that differ from the second. */
export const farklar = <F extends object>(form: F, oteki: F) =>
  Object.fromEntries(
    alanlar(form).flatMap((alan) => (String(form[alan]) === String(oteki[alan]) ? [] : [[alan, form[alan]]])),
  ) as Partial<F>

/**
 * `temel` with what this person's own earlier presses have stored, though their answers got lost: a value that is to be
 * corrected, not somebody else's.
 */
export const kendiYazdigiyla = <F extends object>(temel: F, gonderilenler: readonly F[], simdi: F): F => {
  const yazilan = gonderilenler.flatMap((giden) =>
    alanlar(farklar(giden, temel) as F).filter((alan) => ayni(simdi[alan], giden[alan])),
  )
  return { ...temel, ...(Object.fromEntries(yazilan.map((alan) => [alan, simdi[alan]])) as Partial<F>) }
}

/** What the person changed in a form, on the record as it is now. */
export const degisenlerle = <F extends object>(form: F, temel: F, simdi: F): F => ({
  ...simdi,
  ...farklar(form, temel),
})

/** The record shows everything that the person changed. */
export const yazildiMi = <F extends object>(form: F, temel: F, simdi: F) =>
  alanlar(farklar(form, temel) as F).every((alan) => metni(simdi[alan]) === metni(form[alan]))

/** Fields to which this person and somebody else have given different values. */
export const cakisanlar = <F extends object>(form: F, temel: F, simdi: F) =>
  alanlar(farklar(form, temel) as F).filter((alan) => !ayni(simdi[alan], temel[alan]) && !ayni(simdi[alan], form[alan]))

/**
 * A record that was read anew fills the form, but for what was changed there. Where somebody else has changed that too,
 * the save still has to ask.
 */
export function formaAl<F extends object>(form: F, temel: F, simdi: F) {
  const cakisan = cakisanlar(form, temel, simdi).map((alan) => [alan, temel[alan]])
  return {
    form: degisenlerle(form, temel, simdi),
    temel: { ...simdi, ...(Object.fromEntries(cakisan) as Partial<F>) },
  }
}

/** Asks whose value holds in such fields. `goster` reads the record's. */
export function cakismaSorusu<F extends object>(
  form: F,
  temel: F,
  simdi: F,
  goster: (alan: keyof F & string) => string,
): SoruSecenek | null {
  const cakisan = cakisanlar(form, temel, simdi)
  if (!cakisan.length) return null
  return {
    title: 'Kayıt Değişmiş',
    message: `Siz düzenlerken bu kayıt başka bir yerde de değiştirildi. Şimdi kayıtlı olan:\n\n${[...new Set(cakisan.map(goster))].join('\n')}\n\nBunun yerine sizin girdiğiniz kaydedilsin mi?`,
    confirmText: 'Benimkini Kaydet',
    cancelText: 'Vazgeç',
  }
}

/** A field's name; where the form holds a code or an amount, also how the record's value reads. */
export type AlanAdlari<T, F> = { [alan in keyof F]-?: string | readonly [ad: string, deger: (kayit: T) => unknown] }
/** Tells what the record holds in a field, for such a question. */
export const kayittaki =
  <T, F extends object>(formaCevir: (kayit: T) => F, adlar: AlanAdlari<T, F>) =>
  (alan: keyof F & string, kayit: T) => {
    const tanim = adlar[alan]
    const [ad, deger] = typeof tanim === 'string' ? [tanim, formaCevir(kayit)[alan]] : [tanim[0], tanim[1](kayit)]
    return `${ad}: ${gunMu(deger) ? tarihGoster(deger) : metni(deger) || '—'}`
  }

/** Changes that the server's reply lacks: the record still holds what it held before. */
export const alinmayanlar = <F extends object>(gonderilen: Partial<F>, onceki: F, yanit: F) =>
  (Object.keys(gonderilen) as (keyof F & string)[]).filter(
    (alan) => !ayni(gonderilen[alan], onceki[alan]) && ayni(yanit[alan], onceki[alan]),
  )
