/*
 * Turns a doctor's finished figures into short remarks with a severity. The rules are tested one
 * by one, so a row can get several remarks or none, in the order they stand here. A rate that is
 * null raises no remark.
 */
import type { HekimAnalizSatiri, HekimYorumu } from '../../src/management/analiz/hekim/types'
import { para, yuzdeOndalik } from '../../src/shared/bicim'

/** From this difference on a doctor depends on where the patients come from. */
const KAYNAK_FARKI = 20

/** What a manager should ask a doctor about. */
export function hekimYorumlari(satir: Omit<HekimAnalizSatiri, 'yorumlar'>): HekimYorumu[] {
  const { kabulOran, kesinlesmemis, ciroUretimOran, crmKabulOran, direktKabulOran } = satir
  const { gorusulenHasta, ciro, donemBorc, baglananImplant, takilanImplant } = satir
  const yorumlar: HekimYorumu[] = []
  // Blocked money, balances and placed implants don't count here, so the row may still show other
  // figures.
  if (!gorusulenHasta && !ciro && !donemBorc)
    yorumlar.push({ seviye: 'notr', baslik: 'Dönemde kayıt yok', metin: 'Görüşme, üretim ve tahsilat bulunmuyor.' })
  // The limit itself passes: 40 raises nothing, 39.9 does.
  if (kabulOran !== null && kabulOran < 40)
    yorumlar.push({
      seviye: 'kritik',
      baslik: 'Kabul oranı düşük',
      metin: `${yuzdeOndalik(kabulOran)} kabul; ${para(kesinlesmemis)} kesinleşmedi.`,
    })
  if (ciroUretimOran !== null && ciroUretimOran < 80)
    yorumlar.push({
      seviye: 'uyari',
      baslik: 'Tahsilat üretimin gerisinde',
      metin: `${para(donemBorc)} iş üretildi, ${para(ciro)} tahsil edildi.`,
    })
  // Counts in percentage points and in both directions: 70 against 45 is 25 and gets a remark,
  // whichever source is ahead.
  if (crmKabulOran !== null && direktKabulOran !== null && Math.abs(crmKabulOran - direktKabulOran) >= KAYNAK_FARKI)
    yorumlar.push({
      seviye: 'uyari',
      baslik: 'Hasta kaynağına bağımlı',
      metin: `Kabul: CRM ${yuzdeOndalik(crmKabulOran)} · direkt ${yuzdeOndalik(direktKabulOran)}.`,
    })
  if (baglananImplant > takilanImplant)
    yorumlar.push({
      seviye: 'bilgi',
      baslik: 'Takılacak implant var',
      metin: `${baglananImplant} bağlandı, ${takilanImplant} takıldı.`,
    })
  return yorumlar
}
