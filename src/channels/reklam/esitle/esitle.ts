/*
 * Carries commands out over the chosen ad accounts and words their outcome and the questions
 * around aligning codes. Pulling the structure and fetching figures share one sequential runner,
 * whose partial answers are then added up column by column. With several accounts a failure
 * becomes a counted answer of its own; with one or none it rejects and is left to the caller. The
 * requests themselves are passed in, so nothing here talks to the server.
 */
import { sutunToplamlari } from '../../../shared/liste/liste'
import type { SoruSecenek } from '../../../shared/pencere/useAlert'
import type { CanliCekSonuc, MetaAccount, MetaSyncHesap, MetaSyncSonuc, MetaSyncToplam, RefHizalama } from '../types'

/** Runs over the chosen accounts one after another; an account that fails doesn't stop the others. */
async function hesapHesap<T>(
  hesaplar: readonly Pick<MetaAccount, 'id' | 'label'>[],
  iste: (hesap: { accountId?: number }) => Promise<T>,
  olmadi: (hesap: Pick<MetaAccount, 'id' | 'label'>, hata: unknown) => T,
): Promise<T[]> {
  // A single failure is the whole command's.
  if (hesaplar.length < 2) return [await iste(hesaplar.length ? { accountId: hesaplar[0].id } : {})]
  // Holds one answer for each account in the order of choice. A failed one is represented by what
  // olmadi makes of it, so the answers can be added up without a special case.
  const yanitlar: T[] = []
  for (const hesap of hesaplar)
    yanitlar.push(await iste({ accountId: hesap.id }).catch((hata: unknown) => olmadi(hesap, hata)))
  return yanitlar
}

/**
 * The columns to add up. An answer may lack some: a failed account brings nothing but hataliHesap.
 */
const CANLI = ['yeniSet', 'guncellenenSet', 'yeniAd', 'basariliHesap', 'hataliHesap'] as const
/**
 * With two accounts of which one fails, the sum has hataliHesap 1 beside the figures of the other.
 * A lone account that fails rejects instead, so the caller must handle that as well.
 */
export async function canliyiCek(
  hesaplar: readonly Pick<MetaAccount, 'id' | 'label'>[],
  iste: (hesap: { accountId?: number }) => Promise<Partial<CanliCekSonuc>>,
): Promise<CanliCekSonuc> {
  return sutunToplamlari(await hesapHesap(hesaplar, iste, () => ({ hataliHesap: 1 })), CANLI)
}
/** Without an account that could be read there is nothing to tick off. */
export function canliCekMetni(sonuc: CanliCekSonuc, secili: number): string {
  // Nothing chosen adds no words, one gives "(seçili hesap) " and two give "(2 hesap) ".
  const kapsam = secili > 1 ? `(${secili} hesap) ` : secili ? '(seçili hesap) ' : ''
  return (
    `${sonuc.basariliHesap ? '✓ ' : ''}${kapsam}${sonuc.basariliHesap} hesap · yeni set ${sonuc.yeniSet} · güncellenen ${sonuc.guncellenenSet} · yeni reklam ${sonuc.yeniAd}` +
    (sonuc.hataliHesap ? ` · ${sonuc.hataliHesap} hata` : '')
  )
}

const SYNC = ['yeni', 'guncellendi', 'eslestirilmedi', 'basariliHesap', 'hataliHesap'] as const
/**
 * Besides the sums it keeps a row for each account that reported one. A failed account gets its
 * row here, with the error as text and "#7" for a name if account 7 has no label.
 */
export async function metrikCek(
  hesaplar: readonly Pick<MetaAccount, 'id' | 'label'>[],
  iste: (hesap: { accountId?: number }) => Promise<Partial<MetaSyncToplam> & { hesaplar?: MetaSyncHesap[] }>,
  hataMetni: (hata: unknown) => string,
): Promise<MetaSyncSonuc> {
  const yanitlar = await hesapHesap(hesaplar, iste, ({ id, label }, hata) => ({
    hataliHesap: 1,
    hesaplar: [{ id, label: label || `#${id}`, ok: false, mesaj: hataMetni(hata) }],
  }))
  // The rows follow the order of the accounts; an answer without rows adds none.
  return { ...sutunToplamlari(yanitlar, SYNC), hesaplar: yanitlar.flatMap((y) => y.hesaplar ?? []) }
}

/**
 * Cuts without a word: of 15 records with a limit of 12 it gives 12 bullets, so a caller that
 * wants the rest mentioned must add that line.
 */
const maddeler = <T>(kayitlar: readonly T[], enCok: number, yaz: (kayit: T) => string) =>
  kayitlar.slice(0, enCok).map((kayit) => `• ${yaz(kayit)}`)
const cakisma = ({ reklamAd, not }: { reklamAd: string; not: string }) => `${reklamAd}: ${not}`

/** What is told when no code would change. */
export function hizasizBilgi({ taranan, cakisanlar = [], refsizler = [] }: RefHizalama): SoruSecenek {
  const satirlar = [
    'Hizalanacak kayıt yok.',
    '',
    `Taranan: ${taranan}`,
    `Çakışan: ${cakisanlar.length}`,
    `Meta'da REF'i olmayan: ${refsizler.length}`,
  ]
  // At most six are listed, while the count above tells the full number.
  if (cakisanlar.length) satirlar.push('', 'Çakışanlar:', ...maddeler(cakisanlar, 6, cakisma))
  return { title: 'REF Hizalama', message: satirlar.join('\n') }
}
/** What is asked before codes change. */
export function hizalamaSorusu({ degisenler = [], cakisanlar = [], devralinanlar = [] }: RefHizalama): SoruSecenek {
  const satirlar = [
    "Meta'daki REF kodları sistemdeki reklam kayıtlarına yazılacak. Meta'ya hiçbir şey yazılmaz.",
    '',
    ...maddeler(degisenler, 12, ({ reklamAd, eskiKod, yeniKod }) => `${reklamAd}: ${eskiKod || '—'} → ${yeniKod}`),
  ]
  if (degisenler.length > 12) satirlar.push(`… ve ${degisenler.length - 12} kayıt daha`)
  if (devralinanlar.length) {
    // Listed without a limit, since each of these ads loses the code shown in brackets.
    const kapananlar = devralinanlar.map(({ reklamAd, eskiKod }) => `${reklamAd} (${eskiKod})`).join(', ')
    satirlar.push('', `↺ ${devralinanlar.length} kapalı reklamın kodu serbest bırakılacak: ${kapananlar}`)
  }
  if (cakisanlar.length)
    satirlar.push('', `⚠ ${cakisanlar.length} kayıt çakışma nedeniyle atlanacak (Meta'da düzeltilmeli).`)
  // The title counts the changes alone; conflicts and released codes are told in the message.
  return {
    title: `${degisenler.length} reklamın kodu güncellenecek`,
    message: satirlar.join('\n'),
    type: 'warning',
  }
}
