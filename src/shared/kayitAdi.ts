import { para } from './bicim'
import { tarihGoster, tarihSaatGoster } from './tarih'

const TUTAR = /^(miktar|miktarMutlak|tutar)$/
const AD = /^(ad|soyad|name|lastName|email|label|telefonNo|originalName|subeAd)$/
const METIN = /^(baslik|lotNo|icerik|note|aciklama|content|duzeltme)$/
const EN_COK = 40

function goster(alan: string, deger: unknown): string {
  if (TUTAR.test(alan)) return para(deger, '')
  if (typeof deger !== 'string') return ''
  if (/^\d{4}-\d\d-\d\d/.test(deger)) return deger.length > 10 ? tarihSaatGoster(deger) : tarihGoster(deger)
  if (!AD.test(alan) && !METIN.test(alan)) return ''
  return deger.length > EN_COK ? `${deger.slice(0, EN_COK).trim()}…` : deger
}

/**
 * Names a record by those of its fields that a person knows it by, as "15.06.2026 · 500 ₺": day, amount, name or text.
 * Codes and ids say nothing. Empty when there is none of them.
 */
export function kayitAdi(alanlar: object): string {
  return Object.entries(alanlar)
    .filter(([alan]) => alan !== 'bitisTarih')
    .map(([alan, deger]) => [/^(soyad|lastName)$/.test(alan) ? ' ' : ' · ', goster(alan, deger)])
    .map(([ara, metin]) => metin && ara + metin)
    .join('')
    .replace(/^ · /, '')
}
